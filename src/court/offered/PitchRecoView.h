#pragma once

#include "engine/animation/Curve.h"
#include "engine/core/EnumNames.h"
#include "engine/core/Event.h"
#include "engine/scene/Template.h"
#include "foundation/QuillmarSingleton.h"

namespace orlax {

class Button;

/// Asks a person to scan the real court, for views through the device's camera. This one has a button and nothing to
/// say about how it went.
class PitchRecoView : public Component {
 public:
  /// Why a photo didn't tell where the real court is.
  enum class FailDescription { ErrorClient, ErrorServer, ErrorCPUImage, Timeout };

  Event<> TakePhotoClickedEvent;
  Event<> ContinueAnywayClickedEvent;

  // Set by the scene
  Ref<SceneObject> _Root;
  Ref<Button> _ButtonScan;

  virtual void Show();
  virtual void Hide();
  virtual void ShowStartPRView() { Show(); }
  virtual void ShowPROnGoingView() {}
  virtual void ShowPRSuccessView(Callback<> p_callback) { p_callback(); }
  virtual void ShowPRFailedView(FailDescription) {}
  virtual void SetActiveHelpPage(bool) {}
  virtual void OnTakePhotoClicked() { TakePhotoClickedEvent.Raise(); }
  virtual void OnContinueAnywayClicked() { ContinueAnywayClickedEvent.Raise(); }

  void OnWake() override;
};
ORLAX_ENUM_NAMES(PitchRecoView::FailDescription, ErrorClient, ErrorServer, ErrorCPUImage, Timeout)

/// Shows one page at a time: the button, the wait, the success, or what went wrong.
class TemplatePitchRecoView final : public PitchRecoView {
 public:
  // Set by the scene
  Ref<Button> _ButtonScanAgain;
  Ref<SceneObject> _ButtonPage, _WaitForResponsePage, _SuccessPage, _FailPage;
  Ref<SceneObject> _FailClient, _FailServer, _FailTimeout;  // texts on the last page

  void ShowStartPRView() override;
  void ShowPROnGoingView() override { ShowPage(_WaitForResponsePage); }
  /// Calls back after two seconds, also when it is hidden meanwhile.
  void ShowPRSuccessView(Callback<> p_callback) override;
  void ShowPRFailedView(FailDescription p_reason) override;

  void OnWake() override;

 private:
  void ShowPage(const Ref<SceneObject>& p_page);
};

/// Where the view comes from, and where it goes.
class PitchRecoData final : public QuillmarSingleton<PitchRecoData> {
 public:
  Template<PitchRecoView> PitchRecoViewTemplate;
  Ref<SceneObject> PitchRecoViewRoot;
  Curve PitchRecoAnimationCurve;

  bool HasView() const { return static_cast<bool>(PitchRecoViewTemplate); }
};

}  // namespace orlax
