#include <optional>
#include <string>

#include "engine/interface/Canvas.h"
#include "engine/interface/Hand.h"
#include "engine/interface/Label.h"
#include "engine/interface/ScrollView.h"
#include "match_data/DatabaseWorld.h"
#include "match_data/receivers/MatchInfosController.h"
#include "sample_match/MatchDocuments.h"
#include "scenes/TimelineTemplates.h"
#include "tennis_experience/KrondoSynchroController.h"
#include "timeline/TimelineController.h"
#include "timeline/TimelineView.h"
#include "ui_kit/kit/Kit.h"

namespace orlax {
namespace {

/// The sample match in a database in memory, as somebody sees it who follows it in the timeline.
class TimelineTest : public DatabaseWorld {
 public:
  TimelineTest() {
    Screen::Current().SetSize(812, 375);
    MatchInfosController::StartReception({});
    GoTo(match.Start());
    SceneObject::Create("Synchro").AddComponent<KrondoSynchroController>();
    timeline = Open();
  }

  static Ref<TimelineController> Open() {
    SceneObject& screen = SceneObject::Create("Screen");
    TimelineController& timeline = AddTimeline(Kit::ScreenOn(screen, 1));
    timeline.Init();
    return timeline;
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
  void GoToPoint(std::size_t p_index) { GoTo(match.Points()[p_index].end + 1); }
  std::size_t LastPointOfSet(int p_set) const {
    std::size_t last = 0;
    for (const SamplePoint& point : match.Points()) {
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
      seen += label->Text() + " @" + std::to_string(std::lround(place.x)) + "," + std::to_string(std::lround(place.y)) + "\n";
    }
    return seen;
  }
  Ref<Label> Find(const std::string& p_text) const {
    for (const Ref<Label>& label : timeline->Object().GetComponentsInTree<Label>()) {
      if (label->Text().find(p_text) != std::string::npos) return label;
    }
    return {};
  }

  const SampleMatch match;
  const sample::MatchDocuments documents{match.Plan(), {.id = "7", .players = {"1001", "1002"}}};
  Ref<TimelineController> timeline;
};

TEST_F(TimelineTest, APanelThatGrewWithTheMatchEqualsOneOpenedAfresh) {
  ShowSet("1");
  const std::size_t end = LastPointOfSet(2) + 5;
  for (std::size_t point = 0; point < end; ++point) {
    GoToPoint(point);
    Frame();
    if (point % 17 == 5) Hand::Tap("Set1");
    if (point % 23 == 7 && point > 30) Hand::Tap("Key points");
    if (point % 13 == 3) Advance(0.9);
  }
  Advance(1);
  for (const char* set : {"1", "2"}) {
    ShowSet(set);
    const std::string grown = Seen(timeline);
    timeline->Object().Root().DestroyNow();
    timeline = Open();
    ShowSet(set);
    EXPECT_EQ(grown, Seen(timeline)) << "set " << set;
  }
}

}  // namespace
}  // namespace orlax
