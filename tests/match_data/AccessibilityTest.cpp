/*
 * Checks how a match document and the clock decide whether a match may be entered. Each test
 * builds the controller over the database in memory, sets the match document or moves time on with
 * Frame, and compares the flags that Verdict joins to one text. Two counters tell how often ready
 * and change were announced. The controller lives behind a namespace, not in the fixture, so loops
 * destroy it or build over it.
 */
#include "match_data/DatabaseWorld.h"
#include "match_data/receivers/MatchAccessibilityReceiverController.h"

namespace orlax {
namespace {

namespace Accessibility = MatchAccessibilityReceiverController;

class AccessibilityTest : public DatabaseWorld {
 public:
  void SetMatch(const std::string& p_json) { database->Set(At(""), Json(p_json)); }
  void Build(const AppAccessOptions& p_options = {}) {
    Accessibility::Build(match, p_options, {.StatusHandler = std::make_shared<DefaultMatchStatusHandler>()},
                         [this] { ++ready; });
    // Build has to come first, since the event belongs to what GetAccessibility gives afterwards.
    // A change told while Build still runs isn't counted.
    Accessibility::GetAccessibility()->AccessibilityChangedEvent.Add([this](auto&) { ++changes; });
  }
  /// The flags that are set, as letters.
  static std::string Verdict() {
    const auto match = Accessibility::GetAccessibility();
    return std::string(match->IsMatchBlocked() ? "blocked " : "") + (match->IsMatchForbidden() ? "forbidden " : "") +
           (match->IsMatchTooEarly() ? "early " : "") + (match->IsMatchTooLate() ? "late " : "") +
           (match->IsWaitingForLive() ? "waiting " : "") + (match->IsLiveAvailable() ? "live " : "") +
           (match->IsCatchupAvailable() ? "replay " : "") + (match->IsTrackingAvailable() ? "tracking" : "");
  }

  int ready = 0;
  int changes = 0;
};

TEST_F(AccessibilityTest, OneWordSaysItAll) {
  Build();
  EXPECT_EQ(Verdict(), "blocked forbidden early ");
  EXPECT_EQ(ready, 0);
  SetMatch("{'accessibility': {'status': {'default': 'live-upcoming'}}}");
  EXPECT_EQ(Verdict(), "waiting tracking");
  EXPECT_EQ(ready, 1);
  SetMatch("{'accessibility': {'status': {'default': 'live-open-no-audio'}}}");
  // Only the winner is new, so no change is told: upcoming and open make the 2 changes, the
  // refusal adds none.
  SetMatch("{'accessibility': {'status': {'default': 'live-open-no-audio'}}, 'winner': 'A'}");
  database->Refuse(At(""));
  EXPECT_EQ(Verdict(), "live tracking");  // nobody is sent away because the service has trouble
  EXPECT_EQ(changes, 2);
  SetMatch("{'accessibility': {'status': {'default': 'Blocked'}}}");
  EXPECT_EQ(Verdict(), "forbidden tracking");  // an unknown word opens nothing
  EXPECT_EQ(ready, 1);
}

TEST_F(AccessibilityTest, WithoutAWordTheMatchOpensBeforeItsKickoffUnlessItIsBlockedByThen) {
  const auto document = [&](const char* p_blocked) {
    // Kickoff is 30 minutes ahead and the match opens 15 minutes before it, which leaves 900
    // seconds to wait.
    const auto kickoff = Timestamp::FromMilliseconds(Time::UtcNow() + 30 * 60'000).ToIso();
    return "{'accessibility': {'lineupsAvailable': true, 'accessBlocked': " + std::string(p_blocked) +
           "}, 'kickoff': {'dateTime': '" + kickoff + "'}}";
  };
  for (const bool isBlockedMeanwhile : {false, true}) {
    database->documents.clear();
    Build({.nbMinutesBeforeOpeningMatch = 15});
    SetMatch(document("false"));
    EXPECT_EQ(Verdict(), "early tracking");
    if (isBlockedMeanwhile) SetMatch(document("true"));
    // 905 seconds lead past the opening, yet the verdict is expected to hold through this frame.
    // It turns with the frames below, and not at all if accessBlocked came meanwhile.
    Frame(15 * 60 + 5);
    EXPECT_EQ(Verdict(), isBlockedMeanwhile ? "blocked early tracking" : "early tracking");
    Frame(10);
    Frame();
    EXPECT_EQ(Verdict(), isBlockedMeanwhile ? "blocked early tracking" : "tracking");
  }
}

TEST_F(AccessibilityTest, WithoutAWordTheMatchWaitsForItsPlayersOnly) {
  // An empty document or status counts like no document. With lineups available, a kickoff that is
  // absent or unreadable holds nothing back.
  const std::pair<const char*, const char*> cases[] = {
      {"{}", "blocked forbidden early "},
      {"{'accessibility': 7}", "early tracking"},
      {"{'accessibility': {'status': {}}}", "blocked forbidden early "},
      {"{'accessibility': {'lineupsAvailable': false}}", "early tracking"},
      {"{'accessibility': {'lineupsAvailable': true}, 'start': {'time': '12:00'}}", "tracking"},
      {"{'accessibility': {'lineupsAvailable': true}, 'kickoff': {'dateTime': 'soon'}}", "tracking"}};
  for (const auto& [document, verdict] : cases) {
    database->documents.clear();
    Build();
    SetMatch(document);
    EXPECT_EQ(Verdict(), verdict) << document;
    Accessibility::Destroy();
  }
}

TEST_F(AccessibilityTest, AMatchThatIsOverStaysOpenForItsMinutes) {
  Value document = Json("{'accessibility': {'lineupsAvailable': true}}");
  document.Set("period", Value::Map({{"id", match::MatchInfosModel::PERIOD_ID_FULL_TIME}}));
  // With 30 minutes granted after the end, a match that ended 10 minutes ago is open and one that
  // ended 40 minutes ago is late.
  for (const auto& [minutes, verdict] : {std::pair(10, "tracking"), std::pair(40, "late tracking")}) {
    const auto end = Timestamp::FromMilliseconds(Time::UtcNow() - minutes * 60'000);
    document.Set("end", Value::Map({{"timestamp", end}}));
    Build({.nbMinutesBeforeClosingMatch = 30});
    database->Set(At(""), document);
    EXPECT_EQ(Verdict(), verdict) << minutes;
    Accessibility::Destroy();
  }
}

TEST_F(AccessibilityTest, MayEndInItsOwnEvents) {
  Build();
  // The change is told before ready, so ending here keeps ready at 0.
  Accessibility::GetAccessibility()->AccessibilityChangedEvent.Add([](auto&) { Accessibility::Destroy(); });
  SetMatch("{'accessibility': {'status': {'default': 'live-open-stats'}}}");
  EXPECT_EQ(ready, 0);
  EXPECT_EQ(database->ListenerCount(), 0u);

  // The document is known already, so that it ends within the call that starts it.
  Accessibility::Build(match, {}, {}, [] { Accessibility::Destroy(); });
  EXPECT_EQ(database->ListenerCount(), 0u);
}

}  // namespace
}  // namespace orlax
