#include "screens/CourtCameras.h"

#include "court/BaseCamera.h"
#include "court/KrondoCameraInteractionHandler.h"
#include "court/angles/AngleViews.h"
#include "court/angles/MultiAnglesController.h"
#include "engine/interface/CanvasGroup.h"
#include "foundation/touch/TouchInputManager.h"
#include "tennis_experience/TennisCameraFOVController.h"
#include "tennis_experience/UIManager.h"
#include "ui_kit/controls/Accessibility.h"
#include "ui_kit/kit/Kit.h"

namespace orlax {

namespace {

struct Sight {
  Vector3 from, to;
};
constexpr Sight s_television{{-28.5f, 10.6f, 0}, {-4, 0, 0}};
constexpr Sight s_closer{{-24, 11.5f, 0}, {-3, 0, 0}};  // for upright screens, with little room beside the court
constexpr float s_lens = 34;                            // the free camera has the same, or the first touch would zoom

void Look(SceneObject& p_place, Vector3 p_from, Vector3 p_to) {
  p_place.SetPositionAndRotation(p_from, Quaternion::LookRotation(p_to - p_from));
}

VirtualCamera& MakePlace(SceneObject& p_angle, Vector3 p_from, Vector3 p_to) {
  SceneObject& place = SceneObject::Create("Place", &p_angle);
  Look(place, p_from, p_to);
  auto& camera = place.AddComponent<VirtualCamera>();
  camera.fieldOfView = s_lens;
  return camera;
}

AngleVirtualCamera MakeAngle(SceneObject& p_parent, const char* p_name, Vector3 p_from, Vector3 p_to) {
  SceneObject& angle = SceneObject::Create(p_name, &p_parent);
  auto& base = angle.AddComponent<BaseCameraAngle>();
  base.VirtualCameraBase = MakePlace(angle, p_from, p_to);
  return {p_name, base, std::string("Angle_") + p_name};
}

/// Lets the cameras go with what the screen shows.
class FollowsScreen final : public Component {
 public:
  explicit FollowsScreen(MultiAnglesController& p_controller) : _controller(p_controller) {}

  void OnStart() override {
    if (const auto screen = UIManager::Instance()) screen->UIModeChangedEvent.Add(*this, &FollowsScreen::OnModeChanged);
  }

 private:
  /// The statistics are seen from beside the net, where left and right belong to the players.
  void OnModeChanged(UIMode p_mode) {
    const Ref<BaseCameraAngle>& first = _controller->_VirtualCameras.front().VirtualCamera;
    if (!_television) {
      _television = first->VirtualCameraBase;
      _besideNet = MakePlace(first->Object(), {0, 24.5f, -25.5f}, {0, 0, 0.6f});
      _besideNet->Object().SetActive(false);
    }
    first->SetVirtualCamera(p_mode == UIMode::ThreeDStats ? _besideNet : _television);
  }

  Ref<MultiAnglesController> _controller;
  Ref<VirtualCamera> _television;
  Ref<VirtualCamera> _besideNet;
};

// The court from above, and who stands where: television, the far end, above, the near end.
constexpr IconShape s_icons[] = {
    {"M3 5h18v12h-18ZM8 21h8"},
    {"M5 8h14v14h-14ZM5 15h14M11 3a1 1 0 1 0 2 0a1 1 0 1 0 -2 0Z"},
    {"M4 3h16v18h-16ZM4 12h16M12 7v10"},
    {"M5 2h14v14h-14ZM5 9h14M11 21a1 1 0 1 0 2 0a1 1 0 1 0 -2 0Z"},
};

}  // namespace

void AddAngleButtons(SceneObject& p_root, MultiAnglesController& p_controller, std::span<const IconShape> p_icons) {
  auto& view = p_root.AddComponent<MultipleButtonsMultiAngleView>();
  SceneObject& screen = Kit::ScreenOn(p_root, 0);
  SceneObject& row = Kit::Row(screen, {.gap = 8});
  Kit::Arrange(row, [&group = *row.GetComponent<LayoutGroup>()](bool p_isUpright) {
    group.SetChildAlignment(p_isUpright ? Kit::Spot::UpperLeft : Kit::Spot::LowerLeft);  // clear of other buttons
  });
  Kit::PlaceAt(row, Kit::Spot::LowerLeft);
  SceneObject& buttons = Kit::Column(row, {.ground = Ground::Night, .pad = 4, .gap = 2});
  SceneObject& name =
      Kit::Row(row, {.ground = Ground::Night, .pad = {12, 0}, .height = 32, .align = Kit::Spot::MiddleLeft});
  PassingName shown;
  shown.Text = Kit::Text(name, Type::Strong);
  shown.CanvasGroup = name.AddComponent<CanvasGroup>();
  for (std::size_t i = 0; i < p_controller._VirtualCameras.size(); ++i) {
    CustomHoverButton& button = Kit::IconButton(buttons, Kit::Press::Bare, p_icons[i]);
    button.Object().SetName(p_controller._VirtualCameras[i].Name);
    button.Object().AddComponent<AccessibilityElement>(p_controller._VirtualCameras[i].TranslationKey);
    view._Angles.push_back({p_controller._VirtualCameras[i].Name, button, shown});
  }
  view._ButtonRoot = buttons.GetComponent<Rectangle>();
  p_controller.View = view;
  p_controller.CanvasGroup = row.AddComponent<CanvasGroup>();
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
  controller._VirtualCameras = {
      MakeAngle(root, "POV1", s_television.from, s_television.to),
      MakeAngle(root, "POV2", {23, 5.2f, 0}, {2, 0.4f, 0}),    // behind the player on the right
      MakeAngle(root, "POV3", {0, 29.5f, -10.7f}, {0, 0, 0}),  // over the court
      MakeAngle(root, "POV4", {-23, 5.2f, 0}, {-2, 0.4f, 0}),  // behind the player on the left
  };
  auto& lenses = root.AddComponent<TennisCameraFOVController>();
  lenses.ReferenceFOV = s_lens;
  for (const AngleVirtualCamera& angle : controller._VirtualCameras) {
    lenses.Cameras.push_back(angle.VirtualCamera->VirtualCameraBase);
  }
  SceneObject& television = controller._VirtualCameras[0].VirtualCamera->VirtualCameraBase->Object();
  Kit::Arrange(television, [&television](bool p_isUpright) {
    const Sight& sight = p_isUpright ? s_closer : s_television;
    Look(television, sight.from, sight.to);
  });
  AddAngleButtons(SceneObject::Create("Angle buttons", p_buttons), controller, s_icons);
  root.AddComponent<FollowsScreen>(controller);
  return controller;
}

}  // namespace orlax
