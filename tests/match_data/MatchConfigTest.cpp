/*
 * Runs MatchConfigController::GetMatchId over a table of methods, config documents and host ids,
 * and compares the matches or the error that come back. A document is put into the test database,
 * the controller looks it up by its path, and the selection is joined to one line of text. A
 * separate test gives strings to DatabaseManager::IsIdValid, which decides whether they can serve
 * as document ids.
 */
#include "match_data/DatabaseWorld.h"
#include "match_data/MatchConfigController.h"

namespace orlax {
namespace {

TEST_F(DatabaseWorld, TheDocumentAndTheHostChooseTheMatches) {
  const char* open = "'competitionId': 'c', 'calendarId': 'k', 'sportId': 's'";
  const std::string one = std::string("{") + open + ", 'matchId': 'm1'}";
  const std::string two = std::string("{") + open + ", 'matchIds': ['m1', 'm2']}";
  const std::string events = "{'eventList': [{'competitionId': 'd', 'calendarId': 'l', 'id': 'm3'}]}";
  const std::string competitions =
      "{'Competitions': [{'competitionId': 'e', 'calendarId': 'l', 'sportId': 's', 'matchIds': ['m4', 'm5', 'm6']}]}";
  const std::string day = std::string("{") + open +
                          ", 'eventList': [{'competitionId': 'd', 'calendarId': 'l', 'id': 'm3'}, "
                          "{'competitionId': 'e', 'calendarId': 'l', 'id': 'm4'}]}";
  struct Case {
    const char* method;
    std::string document;
    MatchConfigController::ParentAppInfos host;
    std::string expected;  // matches, and after ">" the one to start with; or a part of the error
  };
  // An event's own competition and calendar win over those around it: with eventList, m3 gives
  // d.l.m3 although the document names c and k. parentApp takes just an id that it finds listed,
  // while parentAppUnsafe also takes the unlisted MS001, but not a string that can't be an id.
  // Automatic with the unlisted m9 borrows d and l from the event.
  const Case cases[] = {
      {"matchId", one, {}, "c.k.m1"},
      {"matchId", two, {}, "c.k.m1 c.k.m2"},
      {"matchId", std::string("{") + open + ", 'matchIds': ['m1', 'a/b', {}, '', 'm2']}", {}, "c.k.m1 c.k.m2"},
      {"matchId", events, {}, "Error in Data document"},
      {"eventList", events, {}, "d.l.m3"},
      {"eventList", "{'eventList': [{}, {'competitionId': 'd', 'calendarId': 'l', 'id': 'm3'}, 5]}", {}, "d.l.m3"},
      {"eventList", "{'eventList': [{'id': 'm3'}]}", {}, "can't be the id"},
      {"eventList", one, {}, "c.k.m1"},
      {"eventList", day, {.ParentMatchId = "m4"}, "d.l.m3 e.l.m4"},
      {"parentApp", two, {.ParentMatchId = "m2"}, "c.k.m2"},
      {"parentApp", two, {.ParentMatchId = "m3"}, "match id m3 is not valid"},
      {"parentApp", competitions, {.ParentCompetitionId = "e", .ParentMatchId = "m5"}, "e.l.m4 e.l.m5 e.l.m6>m5"},
      {"parentApp", competitions, {.ParentCompetitionId = "f"}, "competition id f is not valid"},
      {"parentApp", day, {.ParentMatchId = "m4"}, "no matchId found"},
      {"parentAppUnsafe", one, {.ParentMatchId = "MS001"}, "c.k.MS001>MS001"},
      {"parentAppUnsafe", one, {.ParentMatchId = "../../x"}, "can't be the id"},
      {"parentAppUnsafe", one, {.ParentMatchId = ".."}, "can't be the id"},
      {"parentAppUnsafe", one, {}, "No matchId provided"},
      {"", one, {}, "c.k.m1"},
      {"Automatic", one, {.ParentMatchId = "MS001"}, "c.k.MS001>MS001"},
      {"Automatic", day, {.ParentMatchId = "m4"}, "e.l.m4"},
      {"Automatic", events, {.ParentMatchId = "m9"}, "d.l.m9>m9"},
      {"Automatic", "{}", {}, "no matchId found from method Automatic"},
      {"matchId", "", {}, "not found"},
  };
  for (const Case& test : cases) {
    // Without this the last case, which stores no document, would find the one of the case before
    // it.
    database->documents.clear();
    if (!test.document.empty()) database->Set("orlaxConfig/match", Json(test.document));
    const auto answer = MatchConfigController::GetMatchId(test.method, "orlaxConfig/match", test.host);
    const auto& selection = answer.Result();
    std::string found;
    for (const MatchConfig& match : selection.matches) {
      found += (found.empty() ? "" : " ") + match.competitionId + "." + match.calendarId + "." + match.matchId;
    }
    if (selection.matchToStartWith) found += ">" + selection.matchToStartWith->matchId;
    if (!selection.Succeeded()) found = selection.error;
    // A part is enough, so the error cases needn't repeat the whole message.
    EXPECT_NE(found.find(test.expected), std::string::npos) << test.method << " of " << test.document << ": " << found;
  }
}

TEST(DatabasePathTest, AnIdLeadsToNoOtherDocument) {
  using namespace std::literals;
  for (const auto id : {"1001"sv, "MS001"sv, "rg:match:7~b"sv, "{3F2504E0-4F89}"sv, "US Open 2025"sv, "..é"sv}) {
    EXPECT_TRUE(DatabaseManager::IsIdValid(id)) << id;
  }
  // The sv suffix keeps the length of a\0 at two; as a plain C string it would end before the null
  // and test just the letter a. Two dots are refused as a whole id but not as the start of one, as
  // ..é above shows.
  for (const auto id : {""sv, "."sv, ".."sv, "a/b"sv, "/"sv, "..\\x"sv, "a\nb"sv, "a\0"sv, "\x7f"sv}) {
    EXPECT_FALSE(DatabaseManager::IsIdValid(id)) << id;
  }
}

}  // namespace
}  // namespace orlax
