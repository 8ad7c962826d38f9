/*
 * Rewrites the general data of a sample match so that facts are missing, renamed or told in one
 * document alone. Each function changes a document in place, and the table at the end says for
 * which sports and paths; OddInfos hands it out. Several functions belong together: what one takes
 * from the match document, such as scores, is left in those under matchInfo, and what another
 * takes there, such as names, is left in the match. Changing one of such a pair can lose a fact
 * altogether.
 */
#include <string>

#include "sample_match/odd/Oddity.h"

namespace orlax::sample {

namespace {

constexpr const char *s_sides[] = {"contestantA", "contestantB"}, *s_players[] = {"player1", "player2"};

/// What no screen needs, and what no client can know.
void HasOtherFields(Value& p_infos, const OddOccasion&) {
  Remove(p_infos, {"schedule", "site", "videoHighlights"});
  // Any other status is kept, as it tells something.
  if (p_infos.Find("exceptionalStatus") && p_infos["exceptionalStatus"] == Value("NONE")) {
    p_infos.Remove("exceptionalStatus");
  }
  ChangeAt(p_infos, "accessibility", [](Value& p_access) {
    Remove(p_access, {"status", "videos", "videosAvailable"});
  });
  // The sides lose different fields, so that neither can be read just like the other.
  ChangeAt(p_infos, "contestantA", [](Value& p_side) { p_side.Remove("seed"); });
  ChangeAt(p_infos, "contestantB", [](Value& p_side) { p_side.Remove("entryStatus"); });
  // Set whether or not there was an umpire before. The badge is there but null, which is not the
  // same as a missing field.
  p_infos.Set("umpire", Value::Map({{"name", "N. N."}, {"badge", nullptr}}));
}

/// Neither of the match nor of its sets, also once they are over: the score tells.
void NamesNoWinner(Value& p_infos, const OddOccasion&) {
  // The field stays, with nothing in it, but is not added where there was none.
  if (p_infos.Find("winner")) p_infos.Set("winner", "");
  for (const char* side : s_sides) {
    ChangeAt(p_infos, std::string(side) + ".score.set", [](Value& p_sets) {
      for (Value& set : p_sets.ChangeItems()) set.Remove("isWinner");
    });
  }
  // An end marks the match as over, and then nothing is current any more.
  if (p_infos.Find("end")) p_infos.Remove("current");
}

// --- Tennis

/// Neither men's nor women's: the lineups tell.
void HasNoCategory(Value& p_infos, const OddOccasion&) {
  p_infos.Remove("category");
}

/// Also those that are yet to be played, or never will be.
void TellsFiveSets(Value& p_infos, const OddOccasion&) {
  for (const char* side : s_sides) {
    ChangeAt(p_infos, std::string(side) + ".score.set", [](Value& p_sets) {
      // Two sets played give new ones with the ids 3, 4 and 5; with five or more nothing is added.
      // The first id is taken once, before the list grows, and fits only if the ids there run from
      // 1 without gaps.
      for (std::size_t id = p_sets.Items().size() + 1; id <= 5; ++id) {
        p_sets.Append(Value::Map({{"id", std::to_string(id)}, {"games", "0"}}));
      }
    });
  }
}

// Its only row is for the match document, so the scores in matchInfo outlast it.
void LeavesScoreToLive(Value& p_match, const OddOccasion&) {
  for (const char* side : s_sides) ChangeAt(p_match, side, [](Value& p_side) { p_side.Remove("score"); });
  p_match.Remove("current");
}

// Has rows for the match and for matchInfo, so neither is left with photos of players.
void LeavesPhotosToLineups(Value& p_infos, const OddOccasion&) {
  for (const char* side : s_sides) {
    for (const char* player : s_players) {
      ChangeAt(p_infos, std::string(side) + "." + player, [](Value& p_player) { p_player.Remove("images"); });
    }
  }
}

// Has a row for matchInfo only: the match document must keep the names, or they would be told in
// neither.
void LeavesNamesToMatch(Value& p_live, const OddOccasion&) {
  for (const char* side : s_sides) {
    for (const char* player : s_players) {
      ChangeAt(p_live, std::string(side) + "." + player, [](Value& p_player) { p_player.Remove("name"); });
    }
  }
}

// --- Teams

/// Of each team a single name is told, and it is long.
void HasSomeNames(Value& p_match, const OddOccasion&) {
  ChangeAt(p_match, "home", [](Value& p_team) {
    // The name has to be read before it is removed below. Home keeps only officialName and away
    // only shortName, so a reader has to try both fields.
    p_team.Set("officialName", p_team["name"].AsText() + " Athletic Association");
    Remove(p_team, {"name", "shortName", "code", "city", "formation", "score"});
  });
  ChangeAt(p_match, "away", [](Value& p_team) {
    p_team.Set("shortName", p_team["name"].AsText() + " United");
    Remove(p_team, {"name", "officialName", "code", "city", "formation", "score"});
  });
}

/// Only what holds now, which is ahead of the picture.
void HasNoCopies(Value& p_times, const OddOccasion& p_occasion) {
  // The whole document becomes an empty Value while the match is live; afterwards it is left as it
  // is.
  if (p_occasion.isLive) p_times = Value();
}

void BothPlayInWhite(Value& p_match, const OddOccasion&) {
  ChangeAt(p_match, "home", [](Value& p_team) { p_team.Set("color", "#FFFFFF"); });
  // Nearly white, but not equal to the home color: red, green and blue are lower by 34, 30 and 25
  // of 255.
  ChangeAt(p_match, "away", [](Value& p_team) { p_team.Set("color", "#DDE1E6"); });
}

void PlayInBrightColors(Value& p_match, const OddOccasion&) {
  ChangeAt(p_match, "home", [](Value& p_team) { p_team.Set("color", "#FFE600"); });
  ChangeAt(p_match, "away", [](Value& p_team) { p_team.Set("color", "#87CEEB"); });
}

void TellsSmallCrestsFirst(Value& p_match, const OddOccasion&) {
  for (const char* side : {"home", "away"}) ChangeAt(p_match, side, TurnPictureSizes);
}

/// Each has one, and goes on until the next begins: only long breaks are told.
void NamesPeriods(Value& p_infos, const OddOccasion&) {
  ChangeAt(p_infos, "period", [](Value& p_period) {
    constexpr int shortBreaks = 20, longBreaks = 10;  // their first ids
    // Folds a short break into the period with the same last figure: 22 becomes 2 and is named
    // "Period 2", just as 2 itself is. 12 stays 12, which is not below longBreaks, so a long break
    // keeps its id and name.
    const int id = static_cast<int>(p_period["id"].AsInteger()) % shortBreaks;
    if (id < longBreaks) p_period = Named(id, ("Period " + std::to_string(id)).c_str());
  });
}

// The score is not in this list, as HasSomeNames removes it from the match document and it would
// be told nowhere else.
void LeavesTeamsToMatch(Value& p_live, const OddOccasion&) {
  for (const char* side : {"home", "away"}) {
    ChangeAt(p_live, side, [](Value& p_team) {
      Remove(p_team,
             {"name", "officialName", "shortName", "code", "city", "formation", "color", "colorSecondary", "images"});
    });
  }
}

// The empty path stands for the match document itself. HasOtherFields sets an umpire on whatever
// it is given, so its rows name the live document and the copies; a wider path would put one into
// each document that it matches.
constexpr Oddity s_all[] = {
    {OddIn::All, "", HasOtherFields},
    {OddIn::All, "matchInfo/live", HasOtherFields},
    {OddIn::All, "matchInfo/synchro/data/*", HasOtherFields},
    {OddIn::All, "", NamesNoWinner},
    {OddIn::All, "matchInfo/*", NamesNoWinner},
    {OddIn::Tennis, "", HasNoCategory},
    {OddIn::Tennis, "matchInfo/*", HasNoCategory},
    {OddIn::Tennis, "", TellsFiveSets},
    {OddIn::Tennis, "matchInfo/*", TellsFiveSets},
    {OddIn::Tennis, "", LeavesScoreToLive},
    {OddIn::Tennis, "", LeavesPhotosToLineups},
    {OddIn::Tennis, "matchInfo/*", LeavesPhotosToLineups},
    {OddIn::Tennis, "matchInfo/*", LeavesNamesToMatch},
    {OddIn::Football, "*/synchro", HasNoCopies},
    {OddIn::Teams, "", HasSomeNames},
    {OddIn::Football | OddIn::AmericanFootball, "", BothPlayInWhite},
    {OddIn::IceHockey | OddIn::Basketball, "", PlayInBrightColors},
    {OddIn::Teams, "", TellsSmallCrestsFirst},
    {OddIn::Teams, "", NamesPeriods},
    {OddIn::Teams, "matchInfo/*", NamesPeriods},
    {OddIn::Teams, "matchInfo/*", LeavesTeamsToMatch},
};

}  // namespace

Oddities OddInfos() {
  return s_all;
}

}  // namespace orlax::sample
