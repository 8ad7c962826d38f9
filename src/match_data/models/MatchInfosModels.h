#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "match_data/models/CommonModels.h"

namespace orlax::match {

struct VideoAccessibility {
  bool isDefault = false;
  std::string language, countryCode;
  bool catalogAvailable = false, liveAvailable = false, live180Available = false, catchUpAvailable = false;
  ORLAX_RECORD(VideoAccessibility, isDefault, language, countryCode, catalogAvailable, liveAvailable, live180Available,
               catchUpAvailable)
};

struct VideoTypeAvailable {
  std::vector<std::string> catchUpAvailable, liveAvailable, catalogAvailable;
  ORLAX_RECORD(VideoTypeAvailable, catchUpAvailable, liveAvailable, catalogAvailable)
};

struct Accessibility {
  bool accessBlocked = false, accessForbidden = false, lineupsAvailable = false, vodAvailable = false,
       vod360Available = false, video180Available = false, trackingAvailable = false;
  std::vector<VideoAccessibility> videos;
  std::map<std::string, VideoTypeAvailable> videosAvailable;
  std::optional<bool> isPremium;
  std::optional<std::map<std::string, std::string>> status;  // in one word for each context, such as "default"
  ORLAX_RECORD(Accessibility, accessBlocked, accessForbidden, lineupsAvailable, vodAvailable, vod360Available,
               video180Available, trackingAvailable, videos, videosAvailable, isPremium, status)
};

struct PlayerIdName {
  std::string id, name;
  std::vector<Image> images;
  ORLAX_RECORD(PlayerIdName, id, name, images)
};

/// One side of a tennis match.
struct Contestant {
  PlayerIdName player1, player2;  // the second one in doubles
  Given<Score> score;
  bool leftToRight = false;  // direction of play on the court
  std::string seed, entryStatus;
  ORLAX_RECORD(Contestant, player1, player2, score, leftToRight, seed, entryStatus)

  bool HasPlayer(const std::string& p_id) const { return !p_id.empty() && (p_id == player1.id || p_id == player2.id); }
};

struct CurrentScore {
  std::string set;
  bool isTiebreak = false, isMatchPoint = false, isSetPoint = false, isBreakPoint = false;
  std::string serverId;
  Given<IdName> timeoutType;
  ORLAX_RECORD(CurrentScore, set, isTiebreak, isMatchPoint, isSetPoint, isBreakPoint, serverId, timeoutType)
};

struct VideoHighlights {
  std::string thumbnailUrl, videoId;
  bool disabledIOS = false, disabledAndroid = false;
  ORLAX_RECORD(VideoHighlights, thumbnailUrl, videoId, disabledIOS, disabledAndroid)
};

struct Session {
  std::string id, name, order, time;
  ORLAX_RECORD(Session, id, name, order, time)
};

struct Schedule {
  static constexpr std::string_view MATCH_NOT_BEFORE = "Match_Not_Before";
  static constexpr std::string_view MATCH_DUE_AT = "Match_Due_At";
  static constexpr std::string_view MATCH_START_AT = "Match_Start_At";

  std::string date;
  Session session;
  std::string timeType, time;
  ORLAX_RECORD(Schedule, date, session, timeType, time)
};

struct Site : IdName {
  int priority = 0;
  ORLAX_RECORD_FROM(Site, IdName, priority)
};

/// What the infos document of any sport has.
struct MatchInfosModel {
  // Period ids of the two-team sports.
  static constexpr int PERIOD_ID_FIRST_PERIOD = 1;
  static constexpr int PERIOD_ID_SECOND_PERIOD = 2;
  static constexpr int PERIOD_ID_THIRD_PERIOD = 3;
  static constexpr int PERIOD_ID_FOURTH_PERIOD = 4;
  static constexpr int PERIOD_ID_OVERTIME = 4;
  static constexpr int PERIOD_ID_FIRST_PERIOD_OVERTIME = 3;
  static constexpr int PERIOD_ID_SECOND_PERIOD_OVERTIME = 4;
  static constexpr int PERIOD_ID_PENALTY_SHOOTOUT = 5;
  static constexpr int PERIOD_ID_NBA_OVERTIME = 5;
  static constexpr float PERIOD_ID_LIVE_THRESHOLD = 9.5f;
  static constexpr int PERIOD_ID_HALF_TIME = 10;
  static constexpr int PERIOD_ID_BEFORE_OVERTIME = 11;
  static constexpr int PERIOD_ID_HALF_TIME_OVERTIME = 12;
  static constexpr int PERIOD_ID_BEFORE_PENALTY_SHOOTOUT = 13;
  static constexpr int PERIOD_ID_FULL_TIME = 14;
  static constexpr int PERIOD_ID_PRE_GAME = 16;
  /// Stands for all breaks that no other id is for. Documents name those.
  static constexpr int PERIOD_ID_OTHER_BREAK = -1;
  static constexpr int STATUS_ID_FIXTURE = 0;
  static constexpr int STATUS_ID_PLAYING = 1;
  static constexpr int STATUS_ID_PLAYED = 2;
  static constexpr int STATUS_ID_POSTPONED = 4;

  // Translation keys.
  static constexpr std::string_view HALF_TIME_TRANSLATION = "HalfTime";
  static constexpr std::string_view FULL_TIME_TRANSLATION = "FullTime";
  static constexpr std::string_view PREGAME_TRANSLATION = "Pregame";
  static constexpr std::string_view LIVE_TRANSLATION = "Live";
  static constexpr std::string_view FINISHED_TRANSLATION = "Finished";
  static constexpr std::string_view PREGAME_FULL_TRANSLATION = "Pregame_Full";
  static constexpr std::string_view HALF_TIME_FULL_TRANSLATION = "HalfTime_Full";
  static constexpr std::string_view HALF_TIME_TRUNCATED_LEFT_TRANSLATION = "Animations_HalfTime_Truncated_Left";
  static constexpr std::string_view HALF_TIME_TRUNCATED_RIGHT_TRANSLATION = "Animations_HalfTime_Truncated_Right";
  static constexpr std::string_view FULL_TIME_FULL_TRANSLATION = "FullTime_Full";
  static constexpr std::string_view FULL_TIME_TRUNCATED_LEFT_TRANSLATION = "Animations_FullTime_Truncated_Left";
  static constexpr std::string_view FULL_TIME_TRUNCATED_RIGHT_TRANSLATION = "Animations_FullTime_Truncated_Right";
  static constexpr std::string_view EXTRA_TIME_FULL_TRANSLATION = "ExtraTime_Full";
  static constexpr std::string_view EXTRA_TIME_TRUNCATED_LEFT_TRANSLATION = "Animations_ExtraTime_Truncated_Left";
  static constexpr std::string_view EXTRA_TIME_TRUNCATED_RIGHT_TRANSLATION = "Animations_ExtraTime_Truncated_Right";
  static constexpr std::string_view PENALTIES_FULL_TRANSLATION = "Penalties_Full";
  static constexpr std::string_view PENALTIES_TRUNCATED_LEFT_TRANSLATION = "Animations_Penalties_Truncated_Left";
  static constexpr std::string_view PENALTIES_TRUNCATED_RIGHT_TRANSLATION = "Animations_Penalties_Truncated_Right";
  static constexpr std::string_view END_PANEL_FULL_TIME = "Animations_EndPanel_FullTime";

  std::string id;
  IdName competitionStage;
  ORLAX_RECORD(MatchInfosModel, id, competitionStage)

  virtual ~MatchInfosModel() = default;
  /// Unix milliseconds; 0 while it isn't known.
  virtual std::int64_t GetKickoff() const { return 0; }
  virtual bool IsMatchOver() const { return false; }
};

/// The infos document of a tennis match, in its live and its static form. What any sport's document tells is read from
/// it, too: when the match begins, and whether it is over.
struct TennisMatchInfosModel final : MatchInfosModel {
  Accessibility accessibility;
  Given<Contestant> contestantA, contestantB;
  IdName category;  // 1 is a men's match
  IdName status;
  Given<CurrentScore> current;
  Date start, end;
  // What sports with two teams have in place of these two
  Date kickoff;
  IdName period;
  VideoHighlights videoHighlights;
  Schedule schedule;
  Site site;
  IdName type;
  std::string winner;  // "A", "B", or anything else while there is none
  ORLAX_RECORD_FROM(TennisMatchInfosModel, MatchInfosModel, accessibility, contestantA, contestantB, category, status,
                    current, start, end, kickoff, period, videoHighlights, schedule, site, type, winner)

  std::int64_t GetKickoff() const override {
    const std::int64_t time = start.timestamp.ToMilliseconds();
    return time != 0 ? time : kickoff.timestamp.ToMilliseconds();
  }
  /// A match that nobody has played has no end.
  bool IsMatchOver() const override {
    return end.timestamp.ToMilliseconds() > 0 || period.id == PERIOD_ID_FULL_TIME || IsOver();
  }
  /// Nobody has played yet. The kickoff decides where the document tells nothing else.
  bool IsAhead(std::int64_t p_now) const;
  /// What the status says: played to its end, given up or not played at all.
  bool IsOver() const;
  /// "A" or "B" once the match is over, and by the sets where nobody is named. Empty otherwise.
  std::string Winner() const;
  /// "A" or "B" of a set that is over: by its games where the document doesn't say so. Empty otherwise, and for a set
  /// in which somebody gave up.
  std::string WinnerOfSet(std::string_view p_setId) const;
  bool IsIncoming() const { return status.id == 1 || status.id == 2; }
  bool IsSuspended() const { return status.id == 6 || status.id == 7; }
  /// Some services leave them out between games.
  bool ArePointsTold() const { return !contestantA.score.point.empty() || !contestantB.score.point.empty(); }
  bool IsMaleGame() const { return category.id == 1; }
  /// Where the document doesn't name it, the latest that has begun by the score; "1" before the first one.
  std::string GetCurrentSetNumber() const;
  /// The first player of side "A", or of the other one for any other text.
  const PlayerIdName& GetContestant(std::string_view p_team) const {
    return p_team == "A" ? contestantA.player1 : contestantB.player1;
  }
  /// Whether an id, in any case, is that of side A's first player.
  bool IsContestantA(std::string_view p_contestantId) const;
};

// --- Sports with two teams

struct DirectionOfPlay {
  bool leftToRight = false;
  IdName period;
  int extraOvertime = 0;
  ORLAX_RECORD(DirectionOfPlay, leftToRight, period, extraOvertime)
};

struct PenaltyShootout {
  std::string score, total;
  ORLAX_RECORD(PenaltyShootout, score, total)
};

struct Team {
  static constexpr int Small = 1;
  static constexpr int Medium = 2;
  static constexpr int Big = 3;
  enum class TeamLogoType { Logo, Flag };

  std::string color, colorSecondary, formation, code, id;
  std::vector<Image> images;
  std::string name, officialName;
  int score = 0;
  std::string shortName;
  std::vector<DirectionOfPlay> directionOfPlay;
  std::vector<SkeletonTextures> textures;
  std::string city;
  PenaltyShootout penaltyShootout;
  ORLAX_RECORD(Team, color, colorSecondary, formation, code, id, images, name, officialName, score, shortName,
               directionOfPlay, textures, city, penaltyShootout)

  // Where a service leaves one out, the next longer one stands for it, or else the longest that there is.
  const std::string& Code() const { return !code.empty() ? code : !shortName.empty() ? shortName : Name(); }
  const std::string& ShortName() const { return shortName.empty() ? Code() : shortName; }
  const std::string& Name() const {
    return !name.empty() ? name : !officialName.empty() ? officialName : !shortName.empty() ? shortName : code;
  }
  std::string GetImageUrl(TeamLogoType p_type, int p_size, bool p_allowOtherSize) const {
    return FindImageUrl(images, static_cast<int>(p_type), p_size, p_allowOtherSize);
  }
};

struct TwoTeamsMatchInfosModel : MatchInfosModel {
  Team away, home;
  std::string calendarId;
  IdName period;
  Date kickoff;
  std::string winner;
  ORLAX_RECORD_FROM(TwoTeamsMatchInfosModel, MatchInfosModel, away, home, calendarId, period, kickoff, winner)

  std::int64_t GetKickoff() const override { return kickoff.timestamp.ToMilliseconds(); }
  bool IsMatchOver() const override { return period.id == PERIOD_ID_FULL_TIME; }
};

struct FootballMatchInfosModel final : TwoTeamsMatchInfosModel {
  std::string exceptionalStatus;
  ORLAX_RECORD_FROM(FootballMatchInfosModel, TwoTeamsMatchInfosModel, exceptionalStatus)
};
struct BasketballMatchInfosModel final : TwoTeamsMatchInfosModel {};
struct USFootballMatchInfosModel final : TwoTeamsMatchInfosModel {};
struct HockeyMatchInfosModel final : TwoTeamsMatchInfosModel {};

}  // namespace orlax::match
