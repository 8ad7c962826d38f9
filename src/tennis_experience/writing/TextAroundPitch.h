#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/animation/Ease.h"
#include "engine/animation/Tween.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"

namespace orlax {

class Camera;
class CanvasGroup;
class Label;
class Rectangle;
class Renderer;
class RenderTexture;

/// How the size of the band's mesh turns into the size of its letters.
enum class FontScaleMode { Vertical, HorizontalPerimeter, Average, GeometricMean, LargestAxis };

/// Runs a message around the court, on a band whose material repeats what a camera films. The film is as wide as one
/// repeat. Another message can take its place bit by bit:
///
///   band.SetSecondaryMessage("MATCH POINT");
///   Tween::Run(band, 0, 1, 0.6f, &TextAroundPitch::SetTransitionProgress)
///       .OnDone(band, &TextAroundPitch::CompleteTransition);
class TextAroundPitch final : public Component {
 public:
  // --- Parts. Those that aren't set are looked for below the object: the canvas "Canvas_3DText" with a label, a
  // camera, and the band "3DText_Cube".

  Ref<Rectangle> Canvas3DText;
  Ref<Label> BandText;
  Ref<Camera> OrthographicCamera;
  std::shared_ptr<RenderTexture> RenderTextureTemplate;
  Ref<Renderer> MeshRenderer;
  Ref<orlax::CanvasGroup> CanvasGroup;

  // --- Settings

  int TargetMaterialIndex = 0;
  std::string PrimaryMessage = "WATCH ON TALVEX SPORTS";
  std::string SecondaryMessage;
  int ActiveMessageIndex = 0;
  bool TransitionToSecondary = true;
  float TransitionProgress = 0;
  float FontSize = 160;  // at the reference scale
  int GapPixels = 240;   // after the text
  int HorizontalPaddingPixels = 0;
  float PixelsPerMetre = 100;
  int RenderTextureHeight = 800;
  int MinRenderTextureWidth = 1200, MaxRenderTextureWidth = 4096;
  std::string RenderTextureProperty = "_RenderText";
  std::string TilingProperty = "_Tiling";
  std::string VerticalOffsetProperty = "_Offset_Y";
  std::string ScrollSpeedProperty = "_Scroll_Speed";
  bool AdaptScrollSpeed = true;
  float BaseScrollSpeed = -0.1f;  // repeats a second of a film that is as wide as the reference
  float ShowFadeDuration = 0.2f;
  Ease ShowFadeEase = Ease::Linear;
  bool AdaptTilingToMeshScale = true;
  bool AdaptFontSizeToMeshScale = true;
  orlax::FontScaleMode FontScaleMode = orlax::FontScaleMode::Average;
  /// Of the band for which font size and tiling are right.
  Vector3 ReferenceMeshLocalScale{40, 8, 17};
  float ReferenceVerticalTiling = 2;
  float ReferenceVerticalOffset = 0.1f;

  // --- Settings of older scenes, which are taken over once: a list of messages, or two that fade into each other

  struct LegacyTextLayerState {
    std::string Message;
    float Weight = 1;
  };
  std::vector<std::string> LegacyMessages;
  std::vector<LegacyTextLayerState> LegacyMessageLayers;
  int LegacyTransitionTargetMessageIndex = 0;
  bool LegacyMessagesUpgraded = false;
  bool BaseScrollSpeedUpgraded = false;  // until then the material's own speed counts

  // --- Messages

  void SetMessage(const std::string& p_text);  // of the active slot
  void SetPrimaryMessage(const std::string& p_text);
  void SetSecondaryMessage(const std::string& p_text);
  void SetActiveMessage(const std::string& p_text) { SetMessage(p_text); }
  void SetActiveMessage(const char* p_text) { SetMessage(p_text); }  // which would count as a flag
  void SetActiveMessage(bool p_useSecondary);

  void SetTransitionTarget(bool p_useSecondary);
  void SetTransitionProgress(float p_progress);
  /// The target is the active message from now on.
  void CompleteTransition();
  void ResetTransition() { TransitionProgress = 0; }

  int GetTargetMessageIndex() const { return TransitionToSecondary ? 1 : 0; }
  bool HasDifferentTarget() const { return GetTargetMessageIndex() != ActiveMessageIndex; }
  /// Whether the film is as wide as the target needs.
  bool UsesTargetLayout() const { return HasDifferentTarget() && TransitionProgress >= 0.5f; }
  const std::string& GetMessageByIndex(int p_index) const { return p_index == 0 ? PrimaryMessage : SecondaryMessage; }
  const std::string& GetActiveMessage() const { return GetMessageByIndex(ActiveMessageIndex); }
  const std::string& GetTargetMessage() const { return GetMessageByIndex(GetTargetMessageIndex()); }
  float GetOutgoingAlpha() const;
  float GetIncomingAlpha() const;

  // --- Coming and going

  void Show();
  void Hide(bool p_anim);

  void OnStart() override { Refresh(); }
  void OnEnable() override;
  void OnLateStep() override;
  void OnDisable() override;

 private:
  bool FindParts();
  void Upgrade();
  void Clamp();
  void Refresh();
  void RefreshTexts();
  void WriteTexts();
  void PlaceTexts();
  int CycleWidth() const;
  void WriteMaterial();
  void FadeIn();
  void FilmNow();

  Vector3 MeshScale() const;
  Vector3 ReferenceScale() const;
  float FontScaleRatio() const;

  Ref<Label> _transitionBandText;
  std::shared_ptr<RenderTexture> _film;
  int _cycle = 0;  // width of the film; 0 before the first one
  Vector3 _lastScale = Vector3::One();
  bool _isRefreshing = false;
  bool _isFilmOld = false;
  Tween _fade;
  float _fadeDelay = 0;
};

}  // namespace orlax
