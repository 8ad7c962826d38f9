/*
 * Chooses the matches to show from one database document. GetMatchId starts the coroutine Find,
 * which reads the document and passes it to Select for a known method name, or else to
 * MatchConfigAutomatic, which goes through the methods until one gives matches. A method builds a
 * MatchSelection from fields of the document and, where it uses them, the ids of the host. Select
 * puts each result through OnlyUsable and turns an Error thrown by a method into a selection that
 * has an error text and no matches.
 */
#include "match_data/MatchConfigController.h"

#include <algorithm>
#include <string_view>
#include <utility>

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "match_data/DatabaseManager.h"
#include "match_data/Listening.h"

namespace orlax::MatchConfigController {

namespace {

// One entry of the document's "eventList". Its id becomes the matchId of a MatchConfig in
// ListedEvents.
struct EventConfig {
  std::string competitionId, calendarId, id, sportId;
  ORLAX_RECORD(EventConfig, competitionId, calendarId, id, sportId)
};

// Leaving the matches empty is what makes this a failure: Succeeded looks at them, not at the
// error.
MatchSelection Failure(std::string p_error) {
  return {.error = std::move(p_error)};
}

/// Leaves out the matches whose ids can't be used, and fails when there are no others.
MatchSelection OnlyUsable(MatchSelection p_selection) {
  // Keeps the text for the last match dropped. It stays empty when nothing was dropped, so a
  // selection that came in without matches passes through with its own error.
  std::string unusable;
  std::erase_if(p_selection.matches, [&](const MatchConfig& p_match) {
    // One bad id is enough to drop the match. The sportId isn't checked, as it fills no
    // placeholder of a path.
    for (const std::string* id : {&p_match.competitionId, &p_match.calendarId, &p_match.matchId}) {
      if (DatabaseManager::IsIdValid(*id)) continue;
      unusable = "\"" + *id + "\" can't be the id of a match, a calendar or a competition";
      Log::Warning("One match is left out: " + unusable);
      return true;
    }
    return false;
  });
  if (p_selection.matches.empty() && !unusable.empty()) return Failure(unusable);
  // The match to start with must be one of the matches, so it goes when its entry was dropped
  // above. The other matches stay.
  auto& first = p_selection.matchToStartWith;
  if (first && std::ranges::find(p_selection.matches, *first) == p_selection.matches.end()) first.reset();
  return p_selection;
}

/// A match of the document's own competition.
MatchConfig MatchOf(const DataDocument& p_document, const std::string& p_matchId) {
  return {.competitionId = p_document.GetValue<std::string>("competitionId"),
          .calendarId = p_document.GetValue<std::string>("calendarId"),
          .matchId = p_matchId,
          .sportId = p_document.GetValue<std::string>("sportId")};
}

std::vector<std::string> MatchIds(const DataDocument& p_document) {
  return p_document.GetClassValueOrSetDefault<std::vector<std::string>>("matchIds");
}

MatchSelection MatchConfigMatchId(const DataDocument& p_document) {
  std::vector<std::string> ids = MatchIds(p_document);
  // The single "matchId" counts only when "matchIds" gives nothing: with "matchIds" 7 and 8 and
  // "matchId" 9, the result is 7 and 8.
  if (ids.empty()) ids.push_back(p_document.GetValue<std::string>("matchId"));
  MatchSelection selection;
  for (const std::string& id : ids) selection.matches.push_back(MatchOf(p_document, id));
  return selection;
}

std::vector<MatchConfig> ListedEvents(const DataDocument& p_document) {
  std::vector<MatchConfig> matches;
  for (const EventConfig& event : p_document.GetClassValueOrSetDefault<std::vector<EventConfig>>("eventList")) {
    matches.push_back({.competitionId = event.competitionId,
                       .calendarId = event.calendarId,
                       .matchId = event.id,
                       .sportId = event.sportId});
  }
  return matches;
}

MatchSelection MatchConfigEventList(const DataDocument& p_document, const ParentAppInfos& p_parentApp) {
  std::vector<MatchConfig> listed = ListedEvents(p_document);
  // Without a list, the document's own match stands in as the only entry, so the code below has
  // one to take the competition and calendar from.
  if (listed.empty()) listed.push_back(MatchOf(p_document, p_document.GetValueOrSetDefault<std::string>("matchId")));
  // Filtered here already, so that an entry with unusable ids can't lend them to the host's match
  // below. Select filters once more, which checks the host's id too.
  MatchSelection selection = OnlyUsable({.matches = std::move(listed)});
  const std::string& wanted = p_parentApp.ParentMatchId;
  if (wanted.empty() || !selection.Succeeded()) return selection;
  const auto found = std::ranges::find(selection.matches, wanted, &MatchConfig::matchId);
  // One that isn't listed may be another day's. If nobody knows it, the viewer is told so, and sees no other match.
  MatchConfig match = found == selection.matches.end() ? selection.matches.front() : *found;
  // Changes nothing for a listed match. Otherwise only the match id is replaced: with 7 and 8
  // listed and 9 wanted, the result is 9 with the competition, calendar and sport of 7.
  match.matchId = wanted;
  return {.matches = {match}, .matchToStartWith = match};
}

/// The host's competition with all its matches.
MatchSelection FromParentCompetition(const DataDocument& p_document, const ParentAppInfos& p_parentApp) {
  const std::string& competition = p_parentApp.ParentCompetitionId;
  if (!p_document.ContainsField("Competitions")) {
    return Failure("no Competitions array found in config to check if connection to competition " + competition +
                   " is allowed");
  }
  const auto entries = p_document.GetValueOrSetDefault<std::vector<Value>>("Competitions");
  const auto textOf = [](const Value& p_entry, const char* p_field) {
    return ReadRecord<std::string>(p_entry[p_field]);
  };
  // The first entry with this competition decides; a later one with the same id isn't looked at.
  const auto entry = std::ranges::find_if(
      entries, [&](const Value& p_entry) { return textOf(p_entry, "competitionId") == competition; });
  if (entry == entries.end()) {
    return Failure("competition id " + competition +
                   " is not valid because it does not correspond to a competition id written in the config");
  }
  if (!entry->Find("calendarId") || !entry->Find("sportId")) {
    return Failure("no calendar Id or sport Id present for the given competition Id");
  }
  std::vector<std::string> ids;
  // A "matchId" goes before "matchIds" when the entry has both.
  if (entry->Find("matchId")) {
    ids.push_back(textOf(*entry, "matchId"));
    if (ids.front().empty()) return Failure("no matchId present in the config");
  } else if (entry->Find("matchIds")) {
    ids = ReadRecord<std::vector<std::string>>((*entry)["matchIds"]);
  } else {
    return Failure("no matchId found in config to check if connection to match " + p_parentApp.ParentMatchId +
                   " is allowed");
  }
  MatchSelection selection;
  for (const std::string& id : ids) {
    selection.matches.push_back({.competitionId = competition,
                                 .calendarId = textOf(*entry, "calendarId"),
                                 .matchId = id,
                                 .sportId = textOf(*entry, "sportId")});
    // Stays unset when the host named no match or one that isn't in the entry. That is no failure
    // here: all matches of the competition are given back either way.
    if (id == p_parentApp.ParentMatchId) selection.matchToStartWith = selection.matches.back();
  }
  return selection;
}

MatchSelection MatchConfigParentApp(const DataDocument& p_document, const ParentAppInfos& p_parentApp) {
  if (!p_parentApp.ParentCompetitionId.empty()) return FromParentCompetition(p_document, p_parentApp);
  const std::string& id = p_parentApp.ParentMatchId;
  // The host asked for nothing, so there is neither a match nor an error. It still counts as not
  // succeeded, and MatchConfigAutomatic goes on to the next method.
  if (id.empty()) return {};
  // A "matchId" field settles it alone, and "matchIds" isn't read then. MatchConfigMatchId prefers
  // them the other way round.
  if (p_document.ContainsField("matchId")) {
    if (p_document.GetValue<std::string>("matchId") != id) {
      return Failure("match id " + id +
                     " is not valid because it does not correspond to the match id written in the config");
    }
  } else if (p_document.ContainsField("matchIds")) {
    const auto ids = MatchIds(p_document);
    if (std::ranges::find(ids, id) == ids.end()) {
      return Failure("match id " + id +
                     " is not valid because it does not correspond to any match id written in the config");
    }
  } else {
    return Failure("no matchId found in config to check if connection to match " + id + " is allowed");
  }
  return {.matches = {MatchOf(p_document, id)}};
}

// Takes the host's match id without comparing it to the document, which gives only the
// competition, calendar and sport. The id still has to pass OnlyUsable in Select.
MatchSelection MatchConfigParentAppUnsafe(const DataDocument& p_document, const ParentAppInfos& p_parentApp) {
  if (p_parentApp.ParentMatchId.empty()) return Failure("No matchId provided");
  const MatchConfig match{.competitionId = p_document.GetValueOrSetDefault<std::string>("competitionId"),
                          .calendarId = p_document.GetValueOrSetDefault<std::string>("calendarId"),
                          .matchId = p_parentApp.ParentMatchId,
                          .sportId = p_document.GetValueOrSetDefault<std::string>("sportId")};
  return {.matches = {match}, .matchToStartWith = match};
}

// A name that isn't one of the first three ends up at MatchConfigParentAppUnsafe, so callers pass
// only names from s_methods.
MatchSelection Select(std::string_view p_method, const DataDocument& p_document, const ParentAppInfos& p_parentApp) {
  // Catching here lets MatchConfigAutomatic try the next method after one that couldn't read its
  // fields.
  try {
    return OnlyUsable(p_method == "matchId"     ? MatchConfigMatchId(p_document)
                      : p_method == "eventList" ? MatchConfigEventList(p_document, p_parentApp)
                      : p_method == "parentApp" ? MatchConfigParentApp(p_document, p_parentApp)
                                                : MatchConfigParentAppUnsafe(p_document, p_parentApp));
  } catch (const Error& error) {
    return Failure((p_method == "eventList" ? "[MatchConfigEventList] Error parsing match config: " : "") +
                   std::string(error.what()));
  }
}

// Serves two purposes: Find looks up here which names are methods, and MatchConfigAutomatic tries
// them in this order.
constexpr std::string_view s_methods[] = {"parentApp", "parentAppUnsafe", "eventList", "matchId"};

/// The host's match of the event list, else the methods in turn.
MatchSelection MatchConfigAutomatic(const DataDocument& p_document, const ParentAppInfos& p_parentApp) {
  const std::vector<MatchConfig> events = ListedEvents(p_document);
  const bool isListed = std::ranges::find(events, p_parentApp.ParentMatchId, &MatchConfig::matchId) != events.end();
  // An event may belong to another competition than the document.
  if (isListed) return Select("eventList", p_document, p_parentApp);
  for (const std::string_view method : s_methods) {
    MatchSelection selection = Select(method, p_document, p_parentApp);
    // The error of this method is dropped. When all of them fail, the caller gets only the general
    // text below.
    if (!selection.Succeeded()) continue;
    Log::Info("The match was chosen by the method " + std::string(method));
    return selection;
  }
  return Failure("no matchId found from method Automatic");
}

// Takes its parameters by value because the coroutine goes on after the read, when what the
// references of GetMatchId stood for may be gone.
Task<MatchSelection> Find(std::string p_method, std::string p_path, ParentAppInfos p_parentApp) {
  const auto document = co_await ReadPath<DataDocument>(p_path);
  // Must come before the next check: a document that couldn't be read also counts as none, and
  // would be reported as not found.
  if (!document.error.empty()) co_return Failure("Match config document could not be read: " + document.error);
  if (!document) co_return Failure("Match config document not found at the specified path.");
  if (p_method == "eventList") p_parentApp = {};  // whoever chose the list doesn't leave it to the host
  // The host's infos were emptied only for "eventList" asked for by name; MatchConfigAutomatic
  // still passes them to that method.
  if (std::ranges::find(s_methods, p_method) != std::end(s_methods)) co_return Select(p_method, *document, p_parentApp);
  co_return MatchConfigAutomatic(*document, p_parentApp);
}

}  // namespace

// With empty infos, "parentApp" and "parentAppUnsafe" find nothing, so a match can come only from
// "eventList" or "matchId".
Task<MatchSelection> GetMatchId(const std::string& p_method, const std::string& p_path) {
  return Find(p_method, p_path, ParentAppInfos());
}
Task<MatchSelection> GetMatchId(const std::string& p_method, const std::string& p_path,
                                const ParentAppInfos& p_parentApp) {
  return Find(p_method, p_path, p_parentApp);
}

}  // namespace orlax::MatchConfigController
