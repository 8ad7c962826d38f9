/*
 * Checks the older timeline strip against a sample match: following new points, filtering, leaving
 * a replay and marking the replayed card. GoToPoint writes the match as it stood after a given
 * point into the database, Open builds the strip on it, and the tests then act through taps, drags
 * or direct calls. Each test fills the database before opening the strip, and compares cards with
 * the points the documents were made from.
 */
#include <algorithm>

#include "engine/interface/Hand.h"
#include "match_data/DatabaseWorld.h"
#include "match_data/receivers/MatchInfosController.h"
#include "sample_match/MatchDocuments.h"
#include "screens/OlderTimelineTemplate.h"
#include "tennis_experience/KrondoSynchroController.h"
#include "timeline/offered/DebugFilterTimelineUI.h"
#include "timeline/older/OldTimelineController.h"
#include "timeline/older/TimelineControllerUI.h"
#include "ui_kit/kit/Kit.h"

namespace orlax {
namespace {

/// The sample match in a database in memory, in the strip of a host.
class OlderTimelineTest : public DatabaseWorld {
 public:
  // The synchro controller is created here because the tests reach it through Instance().
  OlderTimelineTest() {
    Screen::Current().SetSize(812, 375);
    SceneObject::Create("Synchro").AddComponent<KrondoSynchroController>();
    MatchInfosController::StartReception({});
  }

  void GoToPoint(std::size_t p_index) {
    // One millisecond past the end, so the point itself is already over. Indexes start at 0 while
    // card ids start at 1: index 80 makes 0081 the newest card.
    const std::int64_t now = played.Points()[p_index].end + 1;
    database->Set(At("/matchInfo/live"), *documents.Document("matchInfo/live", now));
    DataCollection points;
    // Named so that the collection outlives the loop; before C++23 a range-for does not keep the
    // temporary behind value() alive.
    const auto listed = documents.Collection("points", now);
    for (const Value& item : listed.value()) points.Documents.emplace_back(item["_id"].AsText(), item["content"]);
    database->SetCollection(At("/points"), points);
  }
  // Needs the database filled by GoToPoint, and lets the fade run before a test looks at the
  // cards.
  void Open() {
    strip = AddOlderTimeline(Kit::ScreenOn(SceneObject::Create("Screen"), 1));
    strip->Init();
    strip->_TimelineControllerUI->FadeInTimeline();
    Advance(1.5);
  }
  std::vector<Ref<TimelinePointController>> Cards() const {
    return strip->Object().GetComponentsInTree<TimelinePointController>();
  }
  /// How far the newest card is from the right edge of the strip's window.
  float DistanceFromEnd() const {
    // Needs at least one card, as back() on an empty list is undefined. The result is negative
    // while the card's position lies left of the edge.
    const TimelineControllerUI& view = *strip->_TimelineControllerUI;
    const Rectangle& window = *view._ScrollRect->Object().FindComponent<Rectangle>();
    return Cards().back()->Object().Position().x - window.WorldCorners()[3].x;
  }

  // Must stay above documents: members are initialized in the order of declaration, and documents
  // is built from played.Plan().
  const SampleMatch played;
  const sample::MatchDocuments documents{played.Plan(), {{"7", "", ""}, {"1001", "1002"}}};
  // Empty until Open has run.
  Ref<OldTimelineController> strip;
};

TEST_F(OlderTimelineTest, FollowsNewPointsAtItsEndOnly) {
  GoToPoint(80);
  Open();
  EXPECT_EQ(std::ranges::count_if(Cards(), [](const auto& p_card) { return p_card->CurrentPoint().id == "0081"; }), 1);
  const float atEnd = DistanceFromEnd();
  EXPECT_LT(atEnd, 0);
  GoToPoint(84);
  Advance(0.5);
  EXPECT_NEAR(DistanceFromEnd(), atEnd, 40);

  // Dragging to the right moves the strip away from its newest end; the seconds after it let the
  // movement die down before the position is noted.
  Hand::Drag({0.4f, 0.9f}, {0.7f, 0.9f});
  Advance(6);
  const float read = Cards()[50]->Object().Position().x;
  GoToPoint(90);
  Advance(0.5);
  // New cards join at the end, so index 50 still means the same card, and it may not shift under a
  // reader.
  EXPECT_NEAR(Cards()[50]->Object().Position().x, read, 1);
}

TEST_F(OlderTimelineTest, TheLatestFilterCountsThoughAnotherIsBeingApplied) {
  GoToPoint(played.Points().size() - 1);
  Open();
  TimelineControllerUI& view = *strip->_TimelineControllerUI;
  view.OnApplyFilters({.Set = FilterSetId::Set1});
  // A single frame lies between the two filters, so the second arrives while the first is still
  // being worked on. Any card of set 1 left over would fail the check below.
  Frame();
  view.OnApplyFilters({.Set = FilterSetId::Set2, .TypePoint = TypePointFilter::BreakPoints});
  Advance(2);
  const auto isExpected = [](const SamplePoint& p_point) { return p_point.set == 2 && p_point.before.isBreakPoint; };
  int breakPoints = 0;
  for (const auto& card : Cards()) {
    EXPECT_EQ(card->CurrentPoint().set, 2);
    // The strip can hold cards that are not points, so only those with this name are counted,
    // though all of them must belong to set 2.
    breakPoints += card->Object().Name() == "Point card";
  }
  EXPECT_EQ(breakPoints, std::ranges::count_if(played.Points(), isExpected));
}

TEST_F(OlderTimelineTest, LeadsBackFromItsFiltersAndFromAReplay) {
  GoToPoint(20);
  Open();
  TimelineControllerUI& view = *strip->_TimelineControllerUI;
  auto& debug = strip->Object().AddComponent<DebugFilterTimelineUI>();
  debug._Filters.TypePoint = TypePointFilter::Aces;
  // The flag is acted on in a later frame, hence the time played before the filters are read.
  debug.Apply = true;
  Advance(0.5);
  EXPECT_EQ(view.AppliedFilters().GetNbFiltersOn(), 1);
  Hand::Tap("Clear filters");
  Advance(0.5);
  EXPECT_EQ(view.AppliedFilters().GetNbFiltersOn(), 0);
  EXPECT_THROW(Hand::Find("Clear filters"), ArgumentError);

  const auto synchro = KrondoSynchroController::Instance();
  // Both buttons must lead back to live. Each round starts live again, which the check of the
  // disabled button relies on.
  for (const char* back : {"End replay", "Back to live"}) {
    EXPECT_FALSE(view._BackToLiveBtn->IsInteractable()) << "there is no way back from now";
    synchro->StartReplayPoint(match::GamePoint());
    // Gives the strip a frame to react to the replay before the button is tapped.
    Frame();
    Hand::Tap(back);
    Advance(0.1);
    EXPECT_EQ(synchro->CurrentSynchroMode(), SynchroMode::Live) << back;
  }
}

TEST_F(OlderTimelineTest, OneCardShowsTheReplay) {
  GoToPoint(20);
  Open();
  // Joins the ids of all marked cards, so a second marked card would show up in the text: "0005
  // 0006 " instead of "0006 ".
  const auto replayed = [&] {
    std::string ids;
    for (const auto& card : Cards()) ids += card->IsReplayed() ? card->CurrentPoint().id + " " : "";
    return ids;
  };
  const auto play = [&](std::size_t p_index) {
    match::GamePoint point;  // as the other list names it
    point.id = "3";
    // The id 3 fits none of the expected cards, so the card has to be found by its start time:
    // index 4 leads to 0005.
    point.start.timestamp = Timestamp::FromMilliseconds(played.Points()[p_index].start);
    KrondoSynchroController::Instance()->StartReplayPoint(point);
    Advance(0.5);
  };
  play(4);
  EXPECT_EQ(replayed(), "0005 ");
  play(5);
  EXPECT_EQ(replayed(), "0006 ");
  KrondoSynchroController::Instance()->GoToLive();
  // Read without letting time pass, so the mark has to go within the call to GoToLive.
  EXPECT_EQ(replayed(), "");
}

}  // namespace
}  // namespace orlax
