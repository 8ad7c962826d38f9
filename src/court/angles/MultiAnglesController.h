#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "app_shell/views/ITipsable.h"
#include "app_shell/views/ViewController.h"
#include "court/CameraInteractionHandler.h"
#include "court/angles/BaseCameraAngle.h"
#include "court/angles/MultiAngleView.h"

namespace orlax {

class CameraBrain;
class SelectionInfo;
class UnselectionInfo;

/// Lets a person choose from where to see the court: one of several angles, or anywhere, once a gesture has left the
/// angle for the free camera. What somebody has chosen on a screen that lies would show little on one that is held
/// upright, so turning it leads back to the angle. `View` has to be a `MultiAngleView`.
///
///   controller._VirtualCameras = {{"Broadcast", tv, "Angle_Broadcast"}, {"Tactical", above, "Angle_Tactical"}};
///   controller.Initialize(MainViewOptions(Instances::Match));
///   controller.ShowNextCameraAngle();
class MultiAnglesController final : public ViewController, public ITipsable {
 public:
  // Set by the scene
  std::vector<AngleVirtualCamera> _VirtualCameras;  // in the order of "next"
  MultiAnglesConfig _GlobalConfig;
  bool _HasPlayerAngleView = false;  // the selected player goes to the angles that follow one
  bool _ActivateAnalytics = true;
  Ref<orlax::CanvasGroup> _LittleCanvasGroup;  // a small panel of the scene's own; may be missing

  // --- Of the controller in use, for everybody

  /// Empty while the free camera is in use, and without any angle.
  static std::string CurrentAngleName();
  static bool IsInNoAngleMode();
  /// The angle that is shown now; one without a name while an off-time camera stands in.
  static Event<const AngleVirtualCamera&>& CameraAngleChangedEvent();
  /// True: the free camera is in use.
  static Event<bool>& IsInNoAngleChanged();
  static Event<>& PlayerAngleViewClicked();
  /// The selected player has left the pitch for good.
  static Event<>& SelectedPlayerTrackingLost();

  // --- Choosing. An angle that can't be used isn't shown.

  void ShowNextCameraAngle();
  void ShowSpecificCameraAngle(int p_index);
  void ShowSpecificCameraAngle(std::string_view p_angleId);
  /// None for an unknown name.
  const AngleVirtualCamera* GetAngle(std::string_view p_name) const;
  void SetAngleUsable(std::string_view p_angleName, bool p_usable);

  void ChangeYOffset(float p_offset, float p_animationTime, Ease p_ease);
  // The small panel
  void LittleShow();
  void LittleHide();
  void ShowTip(float p_animationTime) override;
  void HideTip(float p_animationTime) override;

  void Initialize(const IViewOptions& p_options) override;
  void DestroyView() override;
  void Show(bool p_anim, Callback<> p_callbackDone) override;
  void Hide(bool p_anim, Callback<> p_callbackDone) override;
  void SetCanvasValue(float p_alpha) override;
  void Activate() override;
  void Deactivate() override;
  void OnStart() override;

 private:
  using CameraState = CameraInteractionHandler::CameraState;

  void ShowCamera(int p_index);
  void HideCurrent();
  AngleVirtualCamera& At(int p_index) { return _VirtualCameras[static_cast<std::size_t>(p_index)]; }
  int IndexOf(std::string_view p_name) const;
  void ListenToInteraction(bool p_listen);
  void ListenToSelection(bool p_listen);
  void OnCameraInteractionChanged(const CameraState& p_old, const CameraState& p_new);
  void SetInNoAngleMode(bool p_isInNoAngleMode);
  void OnSwitchedToOffTime(bool p_switched);
  void OnResetClicked();
  void OnScreenChanged();
  void OnPlayerSelected(const Ref<TrackingPlayer>& p_player, const SelectionInfo& p_info);
  void OnPlayerUnselected(const Ref<TrackingPlayer>& p_player, const UnselectionInfo& p_info);
  void OnPlayerOnPitchRemoved(const Ref<TrackingPlayer>& p_player);
  void OnPlayerOnPitchAdded(const Ref<TrackingPlayer>&) { FollowAgain(); }
  Task<> ForgetLostPlayer(Ref<TrackingPlayer> p_player);
  /// Once he is back and the match goes on: players change every minute in some sports, and all leave in a break.
  void FollowAgain() {
    if (_missed && !_comingBack.IsRunning()) _comingBack = ComeBack();
  }
  Task<> ComeBack();

  Ref<MultiAngleView> _viewMultiangle;
  Ref<CameraBrain> _brain;
  Ref<VirtualCamera> _mainCameraVirtualCamera;  // the free camera
  Ref<TrackingPlayersController> _trackingPlayersController;
  std::optional<int> _current;
  /// Whom the picture has followed until he left the pitch. It goes back to him, unless a person does something else.
  struct Followed {
    std::string playerId;
    int angle;
  };
  std::optional<Followed> _missed;
  Task<> _comingBack;
  int _nextAngleIndex = 0;
  bool _isFirstAngle = true;  // or another one that nobody has chosen
  bool _isUpright = false;    // the screen
  bool _isInOfftimeMode = false;
  bool _isInit = false;
};

}  // namespace orlax
