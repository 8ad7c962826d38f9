#include "engine/scene/Scenes.h"
#include "gallery/GalleryPages.h"
#include "screens/MatchMode.h"
#include "screens/OlderTimelineTemplate.h"
#include "tennis_experience/ReplayPointController.h"
#include "tennis_experience/UIManager.h"
#include "timeline/older/OldTimelineController.h"
#include "timeline/older/TimelineControllerUI.h"
#include "ui_kit/kit/Kit.h"

namespace orlax {

namespace {

/// What a host application does that places the strip: it starts it, shows it, and replays one point after the other.
class StripHost final : public Component {
 public:
  Ref<OldTimelineController> strip;

  /// The match's screen comes with the match, and so does its host's panel.
  void OnStart() override {
    strip->Init();
    strip->_TimelineControllerUI->FadeInTimeline();
    // The strip takes the place of the timeline and of the replay's own buttons.
    const auto manager = UIManager::Instance();
    manager->TimelineController->ShowHideBtn(false);
    manager->ReplayPointController->Object().SetActive(false);
  }
  void ReplayNext() {
    const auto manager = UIManager::Instance();
    if (!manager || !manager->TimelineController) return;
    ITimelineController& points = *manager->TimelineController;
    if (_point) {
      _point = points.GetNextPoint(*_point);
      if (_point) manager->OnPointClicked(*_point);
    } else {
      points.GetFirstPointOfMatch({*this, [this](const std::optional<PointInfos>& p_first) {
                                     _point = p_first;
                                     if (_point) UIManager::Instance()->OnPointClicked(*_point);
                                   }});
    }
  }

 private:
  std::optional<PointInfos> _point;
};

void AddStrip(SceneObject& p_room) {
  using namespace Kit;
  auto& host = p_room.AddComponent<StripHost>();
  Rectangle& place = CreateRectangle("Strip", &p_room);
  Cover(place, {60, 0, 0, 0});  // beside the buttons of the angles
  host.strip = AddOlderTimeline(place.Object());
  SceneObject& next = Row(p_room, {.ground = Ground::Raised, .pad = {16, 0}, .gap = 8, .height = 40});
  next.SetName("Replay next point");
  PlaceAt(next, Spot::UpperCentre);
  Icon(next, Icons::Next, 16);
  Text(next, Type::Strong, "Replay_Next_Point");
  OnTap(next, host, &StripHost::ReplayNext);
}

}  // namespace

void BuildStripPage() {
  SetHostPanel(&AddStrip);
  Scenes::Current().LoadAsync("First");
}

}  // namespace orlax
