#include <optional>
#include <string>

#include "engine/interface/Canvas.h"
#include "engine/interface/Hand.h"
#include "engine/interface/Label.h"
#include "engine/interface/ScrollView.h"
#include "match_data/DatabaseWorld.h"
#include "match_data/receivers/MatchInfosController.h"
#include "sample_match/MatchDocuments.h"
#include "screens/TimelineTemplates.h"
#include "tennis_experience/KrondoSynchroController.h"
#include "timeline/PointController.h"
#include "timeline/TimelineController.h"
#include "timeline/TimelineView.h"
#include "ui_kit/kit/Kit.h"
#include "ui_kit/translations/MivoLocalization.h"
#include "ui_kit/translations/TranslationsTemplate.h"

namespace orlax {
namespace {

/// The sample match in a database in memory, as somebody sees it who follows it in the timeline.
class TimelineTest : public DatabaseWorld {
 public:
  TimelineTest() {
    Screen::Current().SetSize(812, 375);
    TranslationsTemplate.Make();
    TranslationsApiManager::SetTranslationsConfig({"English", {"English"}});
    TranslationsApiManager::BuildApi({TranslationsApiManager::FileLocationType::Relative_To_Streaming_Assets});
    EXPECT_TRUE(AdvanceUntil([] { return TranslationsApiManager::AreTranslationsReady(true, true); }));
    MatchInfosController::StartReception({});
    GoToPoint(4);
    SceneObject::Create("Synchro").AddComponent<KrondoSynchroController>();
    Open();
  }

  void Open() {
    if (screen) screen->DestroyNow();
    screen = SceneObject::Create("Screen");
    timeline = AddTimeline(Kit::ScreenOn(screen, 1));
    timeline->Init();
  }

  /// The documents as they stand at a time.
  void GoTo(std::int64_t p_time) {
    const auto set = [&](const std::string& p_path) {
      if (const auto document = documents.Document(p_path, p_time)) database->Set(At("/" + p_path), *document);
    };
    set("matchInfo/live");
    for (int i = 1; i <= 5; ++i) set("pointByPoint/sets/" + std::to_string(i) + "/live");
  }
  /// Right after a point of the match.
  void GoToPoint(std::size_t p_index) { GoTo(played.Points()[p_index].end + 1); }
  std::size_t LastPointOfSet(int p_set) const {
    std::size_t last = 0;
    for (const SamplePoint& point : played.Points()) {
      if (point.set == p_set) last = static_cast<std::size_t>(point.index);
    }
    return last;
  }

  void ShowSet(const std::string& p_set) {
    timeline->SelectCurrentSet();
    Advance(0.7);
    Hand::Tap("Set" + p_set);
    Advance(1);
  }

  /// Everything that can be read on the panel, from the top down, with its place.
  static std::string Seen(const Ref<TimelineController>& p_timeline) {
    std::string seen;
    for (const Ref<Label>& label : p_timeline->Object().GetComponentsInTree<Label>()) {
      const Vector3 place = p_timeline->Object().ToLocal(label->Object().Position());
      seen += label->Text() + " @" + std::to_string(std::lround(place.x)) + "," +
              std::to_string(std::lround(place.y + 0.2f)) + "\n";
    }
    return seen;
  }
  Ref<Label> Find(const std::string& p_text) const {
    for (const Ref<Label>& label : timeline->Object().GetComponentsInTree<Label>()) {
      if (label->Text().find(p_text) != std::string::npos) return label;
    }
    return {};
  }

  const SampleMatch played;
  const sample::MatchDocuments documents{played.Plan(), {"7", "", "", {"1001", "1002"}}};
  Ref<SceneObject> screen;
  Ref<TimelineController> timeline;
};

TEST_F(TimelineTest, APanelThatGrewWithTheMatchEqualsOneOpenedAfresh) {
  ShowSet("1");
  const std::size_t end = LastPointOfSet(2) + 5;
  for (std::size_t point = 5; point < end; ++point) {
    GoToPoint(point);
    Frame();
    if (point % 9 != 5) continue;
    Hand::Tap(point % 2 || point < 60 ? "Set1" : "Key points");
    Advance(point % 4 ? 0.9 : 0.4);
    if (point % 4 == 0) Advance(0.5);
  }
  if (timeline->IsKeyPointsFilterOn()) Hand::Tap("Key points");
  Advance(1);
  for (const char* set : {"1", "2"}) {
    ShowSet(set);
    const std::string grown = Seen(timeline);
    Open();
    ShowSet(set);
    EXPECT_EQ(grown, Seen(timeline)) << "set " << set;
  }
}

TEST_F(TimelineTest, WhatIsReadKeepsItsPlaceWhilePointsArrive) {
  GoToPoint(60);
  ShowSet("1");
  const auto heightOf = [&](const Ref<SceneObject>& p_row) { return p_row->Position().y; };
  Hand::Drag({0.8f, 0.8f}, {0.8f, 0.3f});
  Advance(6);
  Ref<SceneObject> read;
  for (const Hand::Target& target : Hand::Targets()) {
    if (target.object->Name() == "Point" && target.place.y > 150) read = target.object;
  }
  ASSERT_TRUE(read);
  const float before = heightOf(read);
  for (std::size_t point = 61; point < 75; ++point) {
    GoToPoint(point);
    Advance(0.1);
  }
  EXPECT_NEAR(heightOf(read), before, 1);
}

TEST_F(TimelineTest, TheChosenSetIsShownThoughAnotherAnswersLater) {
  GoToPoint(LastPointOfSet(2) + 3);
  timeline->SelectCurrentSet();
  Advance(0.7);
  Hand::Tap("Set1");
  Advance(0.35);
  database->Set(At("/pointByPoint/sets/3/live"), *documents.Document("pointByPoint/sets/3/live", played.End()));
  Advance(1);
  EXPECT_TRUE(Find("wins the 1st set"));
}

TEST_F(TimelineTest, ATieBreakHasSideAOnTheLeftInAllLanguages) {
  for (const char* language : {"English", "Arabic"}) {
    MivoLocalization::SetCurrentLanguage(language);
    GoToPoint(LastPointOfSet(1));
    ShowSet("1");
    int points = 0;
    for (const auto& row : timeline->Object().GetComponentsInTree<PointController>()) {
      const bool isAServing = row->_ServerServingIcon->GetColor().a > 0;
      if (!isAServing && row->_ReceiverServingIcon->GetColor().a == 0) continue;  // of another game
      ++points;
      EXPECT_EQ(isAServing, row->GamePoint().server.team == "A") << language;
      EXPECT_EQ(row->_ServerScore->Text(), row->GamePoint().score.contestantA) << language;
      EXPECT_LT(row->_ServerServingIcon->Object().Position().x, row->_ServerScore->Object().Position().x) << language;
      EXPECT_LT(row->_ServerScore->Object().Position().x, row->_ReceiverScore->Object().Position().x) << language;
    }
    EXPECT_GT(points, 6) << language;
  }
}

TEST_F(TimelineTest, APartnerServesForHisPair) {
  match::GamePoint point;
  point.server = {"1006", "B"};
  point.score = {"15", "40"};
  EXPECT_EQ(PointController::ScoreOf({}, point), "40 – 15");
}

TEST_F(TimelineTest, ATimelineThatIsSwitchedOffCanBeClosed) {
  ShowSet("1");
  timeline->_View->SetDeactivated(true);
  Frame();
  EXPECT_TRUE(Find("takes a break"));
  EXPECT_NO_THROW(Hand::Find("Close timeline"));
}

TEST_F(TimelineTest, ThePointThatIsReplayedStaysMarkedWhileTheNextArrives) {
  GoToPoint(9);
  ShowSet("1");
  const auto marked = [&] {
    int marks = 0;
    for (const auto& row : timeline->Object().GetComponentsInTree<PointController>())
      marks += row->_PlayingRoot->IsActive();
    return marks;
  };
  const auto first = timeline->_TimelineInfosReception->GetFirstPoint("1", false);
  PointInfos newest = *first;
  while (const auto next = timeline->GetNextPoint(newest)) newest = *next;
  KrondoSynchroController::Instance()->StartReplayPoint(newest.GamePoint);
  EXPECT_EQ(marked(), 1);
  GoToPoint(10);
  Advance(0.5);
  EXPECT_EQ(marked(), 1);
  EXPECT_TRUE(timeline->GetNextPoint(newest));
  KrondoSynchroController::Instance()->GoToLive();
  EXPECT_EQ(marked(), 0);
}

}  // namespace
}  // namespace orlax
