#include "screens/CourtCameras.h"

#include <algorithm>
#include <cmath>

#include "court/BaseCamera.h"
#include "court/KrondoCameraInteractionHandler.h"
#include "court/angles/AngleViews.h"
#include "court/angles/MultiAnglesController.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/render/Screen.h"
#include "foundation/touch/TouchInputManager.h"
#include "screens/StatisticsTemplates.h"
#include "stats3d/IStatisticsChoices.h"
#include "tennis_experience/TennisCameraFOVController.h"
#include "tennis_experience/UIManager.h"
#include "ui_kit/kit/Kit.h"

namespace orlax {

namespace {

struct Sight {
  Vector3 from, to;
};
/// Where a camera stands: on a screen that lies, and on one that is held upright. There the court leads up the picture.
struct Sights {
  Sight lying, upright;
};
constexpr float s_lens = 34;  // the free camera has the same, or the first touch would zoom

constexpr struct {
  const char* name;
  Sights sights;
} s_angles[] = {
    // Television: the score lies above the player on the far side.
    {"POV1", {{{-29.8f, 11.4f, 0}, {-3.8f, 0, 0}}, {{-24.5f, 28, 0}, {-1.5f, 0, 0}}}},
    {"POV2", {{{24, 6.5f, 0}, {5, 0, 0}}, {{24.5f, 20, 0}, {2.5f, 0, 0}}}},      // behind the player on the right
    {"POV3", {{{0, 29.5f, -10.7f}, {0, 0, 0}}, {{-9, 36, 0}, {-2.2f, 0, 0}}}},   // over the court
    {"POV4", {{{-24, 6.5f, 0}, {-5, 0, 0}}, {{-24.5f, 20, 0}, {-2.5f, 0, 0}}}},  // behind the player on the left
};
/// Of the statistics: from beside the net, where left and right belong to the players.
constexpr Sights s_besideNet{{{0, 27.5f, -23}, {0, 0, 0.6f}}, {{-9, 39, 0}, {-3.5f, 0, 0}}};
/// Of the serves: nothing is drawn behind the baselines, and an upright screen can come closer.
constexpr Sights s_overServes{s_besideNet.lying, {{-6.5f, 28, 0}, {-2.5f, 0, 0}}};

/// Shows the court as large as an upright screen has room for, in width or in height.
float UprightLens(float p_leastAspect) {
  constexpr float across = 0.31f, along = 0.66f;  // half of what is seen a metre away
  const Screen& screen = Screen::Current();
  const float shape = static_cast<float>(screen.Width()) / static_cast<float>(screen.Height());
  const float half = std::max(across, along * shape) / p_leastAspect;
  return 2 * std::atan(half) * RadiansToDegrees;
}

/// How much farther away an upright screen shows the same between its notch and its lower edge.
float BesideNotch() {
  const Screen& screen = Screen::Current();
  return static_cast<float>(screen.Height()) / std::max(screen.SafeArea().height, 1.0f);
}

VirtualCamera& MakePlace(SceneObject& p_angle, const Sights& p_sights, bool p_isBesideNotch = false) {
  SceneObject& place = SceneObject::Create("Place", &p_angle);
  auto& camera = place.AddComponent<VirtualCamera>();
  camera.fieldOfView = s_lens;
  Kit::Arrange(place, [&place, sights = p_sights, p_isBesideNotch](bool p_isUpright) {
    const auto& [from, to] = p_isUpright ? sights.upright : sights.lying;
    const float way = p_isUpright && p_isBesideNotch ? BesideNotch() : 1;
    place.SetPositionAndRotation(to + (from - to) * way, Quaternion::LookRotation(to - from));
  });
  return camera;
}

AngleVirtualCamera MakeAngle(SceneObject& p_parent, const char* p_name, const Sights& p_sights) {
  SceneObject& angle = SceneObject::Create(p_name, &p_parent);
  auto& base = angle.AddComponent<BaseCameraAngle>();
  base.VirtualCameraBase = MakePlace(angle, p_sights);
  return {p_name, base, std::string("Angle_") + p_name};
}

/// Lets the cameras go with what the screen shows: the first angle has other places for the statistics.
class FollowsScreen final : public Component {
 public:
  FollowsScreen(BaseCameraAngle& p_first, VirtualCamera& p_statistics, VirtualCamera& p_serves)
      : _first(p_first), _television(p_first.VirtualCameraBase), _statistics(p_statistics), _serves(p_serves) {}

  void OnStart() override {
    if (!UIManager::Instance()) return;
    UIManager::Instance()->UIModeChangedEvent.Add(*this, [this](UIMode p_mode) {
      _showsStatistics = p_mode == UIMode::ThreeDStats;
      Choose();
    });
    TennisStatisticsChoices()->StatisticChanged().Add(*this, [this](const std::string&) { Choose(); });
  }

 private:
  void Choose() {
    if (!_showsStatistics) return _first->SetVirtualCamera(_television);
    _first->SetVirtualCamera(IsOfServes(TennisStatisticsChoices()->Statistic()) ? _serves : _statistics);
  }

  Ref<BaseCameraAngle> _first;
  Ref<VirtualCamera> _television;
  Ref<VirtualCamera> _statistics, _serves;
  bool _showsStatistics = false;
};

// The court from above, and who stands where: television, the far end, above, the near end.
constexpr IconShape s_icons[] = {
    {"M3 5h18v12h-18ZM8 21h8"},
    {"M5 8h14v14h-14ZM5 15h14M11 3a1 1 0 1 0 2 0a1 1 0 1 0 -2 0Z"},
    {"M4 3h16v18h-16ZM4 12h16M12 7v10"},
    {"M5 2h14v14h-14ZM5 9h14M11 21a1 1 0 1 0 2 0a1 1 0 1 0 -2 0Z"},
};

}  // namespace

MultipleButtonsMultiAngleView& AddAngleButtons(SceneObject& p_root, MultiAnglesController& p_controller,
                                               std::span<const IconShape> p_icons) {
  auto& view = p_root.AddComponent<MultipleButtonsMultiAngleView>();
  SceneObject& screen = Kit::ScreenOn(p_root, 0);
  SceneObject& row = Kit::Row(screen, {.gap = 8});
  Kit::Arrange(row, [&group = *row.GetComponent<LayoutGroup>()](bool p_isUpright) {
    group.SetChildAlignment(p_isUpright ? Kit::Spot::UpperLeft : Kit::Spot::LowerLeft);  // clear of other buttons
  });
  Kit::PlaceAt(row, Kit::Spot::LowerLeft);
  SceneObject& buttons = Kit::Column(row, {.ground = Ground::Night, .pad = 4, .gap = 2});
  SceneObject& texts = Kit::Column(row, {.gap = 4, .align = Kit::Spot::LowerLeft});
  SceneObject& name =
      Kit::Row(texts, {.ground = Ground::Night, .pad = {12, 0}, .height = 32, .align = Kit::Spot::MiddleLeft});
  PassingName shown;
  shown.Text = Kit::Text(name, Type::Strong);
  shown.CanvasGroup = name.AddComponent<CanvasGroup>();
  for (std::size_t i = 0; i < p_controller._VirtualCameras.size(); ++i) {
    const AngleVirtualCamera& angle = p_controller._VirtualCameras[i];
    CustomHoverButton& button =
        Kit::IconButton(buttons, Kit::Press::Bare, p_icons[i], TextKey::Unchecked(angle.TranslationKey));
    button.Object().SetName(angle.Name);
    view._Angles.push_back({angle.Name, button, shown});
  }
  view._ButtonRoot = buttons.GetComponent<Rectangle>();
  p_controller.View = view;
  p_controller.CanvasGroup = row.AddComponent<CanvasGroup>();
  return view;
}

std::shared_ptr<const CameraTemplatesAsset> CourtCameraTemplates() {
  const Template<BaseCamera> camera("Camera", [](SceneObject& p_root) -> BaseCamera& {
    p_root.AddComponent<Camera>().fieldOfView = s_lens;
    return p_root.AddComponent<BaseCamera>();
  });
  return std::make_shared<CameraTemplatesAsset>(std::vector<CameraTemplate>{{CameraMode::NoAR, camera}});
}

MultiAnglesController& MakeCourtCameras(SceneObject* p_buttons) {
  TouchInputManager::WithAllGestures().Make();
  SceneObject& root = SceneObject::Create("Cameras");
  root.AddComponent<KrondoCameraInteractionHandler>().MenuName = [] {
    const auto screen = UIManager::Instance();
    return screen ? NameOf(screen->CurrentUIMode()) : std::string();
  };
  auto& controller = root.AddComponent<MultiAnglesController>();
  controller._GlobalConfig.BaseCameraFOV = s_lens;
  for (const auto& [name, sights] : s_angles) {
    controller._VirtualCameras.push_back(MakeAngle(root, name, sights));
  }
  BaseCameraAngle& first = *controller._VirtualCameras.front().VirtualCamera;
  VirtualCamera& statistics = MakePlace(first.Object(), s_besideNet, true);
  VirtualCamera& serves = MakePlace(first.Object(), s_overServes, true);
  for (VirtualCamera* camera : {&statistics, &serves}) camera->Object().SetActive(false);
  root.AddComponent<FollowsScreen>(first, statistics, serves);

  auto& lenses = root.AddComponent<TennisCameraFOVController>();
  lenses.Cameras = {statistics, serves};
  for (const AngleVirtualCamera& angle : controller._VirtualCameras) {
    lenses.Cameras.push_back(angle.VirtualCamera->VirtualCameraBase);
  }
  Kit::Arrange(root, [&lenses, least = controller._GlobalConfig.LeastAspect](bool p_isUpright) {
    const float lens = p_isUpright ? UprightLens(least) : s_lens;
    lenses.BigFOV = lens;  // a large screen shows the same, only larger
    lenses.SetReferenceFOV(lens);
  });
  AddAngleButtons(SceneObject::Create("Angle buttons", p_buttons), controller, s_icons);
  return controller;
}

}  // namespace orlax
