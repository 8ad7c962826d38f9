/*
 * Lays one repeat of the message out on a canvas, has a camera film it into a texture of exactly
 * that width, and sets the band's tiling, offset and scroll speed to match. Refresh runs the whole
 * chain, whose order counts: the mesh scale gives the font size, the font size the width _cycle,
 * and _cycle the film and the material's values. RefreshTexts only rewrites the labels, which is
 * enough while the width stays. Both just mark the film as old; OnLateStep does the filming.
 * OnDisable puts _cycle back to 0, which keeps OnLateStep idle until the next Refresh.
 */
#include "tennis_experience/writing/TextAroundPitch.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/core/Log.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"

namespace orlax {

namespace {

constexpr float s_smallest = 0.0001f;  // of a scale

// Drops the sign as well, so a mirrored scale of -2 counts as 2, and 0 becomes 0.0001, by which
// one can still divide.
float Safe(float p_scale) {
  return std::max(std::abs(p_scale), s_smallest);
}
Vector3 Safe(Vector3 p_scale) {
  return {Safe(p_scale.x), Safe(p_scale.y), Safe(p_scale.z)};
}

/// Half of the band's way around the court, as a share of the reference's.
float PerimeterRatio(Vector3 p_scale, Vector3 p_reference) {
  // Half is enough, as the factor of two cancels out: a band of 80 by 34 against a reference of 40
  // by 17 gives 114 / 57 = 2.
  return Safe(p_scale.x + p_scale.z) / Safe(p_reference.x + p_reference.z);
}

std::string Pixels(int p_count) {
  return std::to_string(p_count) + "px";
}

}  // namespace

// --- Messages

void TextAroundPitch::SetMessage(const std::string& p_text) {
  (ActiveMessageIndex == 0 ? PrimaryMessage : SecondaryMessage) = p_text;
  // At 0 the active message is opaque and the film is measured for it. A progress left at 0.7
  // would keep the new text invisible while another target is set.
  TransitionProgress = 0;
  Refresh();
}

void TextAroundPitch::SetPrimaryMessage(const std::string& p_text) {
  PrimaryMessage = p_text;
  // The full Refresh, since another text may need a film of another width.
  Refresh();
}

void TextAroundPitch::SetSecondaryMessage(const std::string& p_text) {
  SecondaryMessage = p_text;
  Refresh();
}

void TextAroundPitch::SetActiveMessage(bool p_useSecondary) {
  TransitionProgress = 0;
  ActiveMessageIndex = p_useSecondary ? 1 : 0;
  Refresh();
}

void TextAroundPitch::SetTransitionTarget(bool p_useSecondary) {
  // The film is measured for one message at a time. A new one is needed only if this call changes
  // which message that is.
  const bool before = UsesTargetLayout();
  TransitionToSecondary = p_useSecondary;
  if (before != UsesTargetLayout()) {
    Refresh();
  } else {
    RefreshTexts();
  }
}

// Cheap enough to be called by a tween on each step: only crossing 0.5 lays out anew. At that
// point both alphas are 0, so the change of width isn't seen.
void TextAroundPitch::SetTransitionProgress(float p_progress) {
  const bool before = UsesTargetLayout();
  TransitionProgress = Clamp01(p_progress);
  if (before != UsesTargetLayout()) {
    Refresh();
  } else {
    RefreshTexts();
  }
}

// From a progress of 1 nothing visible jumps: the film already has the target's width, and the
// main label takes over the text that the second one showed.
void TextAroundPitch::CompleteTransition() {
  ActiveMessageIndex = GetTargetMessageIndex();
  TransitionProgress = 0;
  Refresh();
}

float TextAroundPitch::GetOutgoingAlpha() const {
  // The two fades follow each other and don't overlap: at a progress of 0.25 the old text has an
  // alpha of 0.5 and the new one 0, at 0.75 it is the other way round.
  return HasDifferentTarget() ? std::max(0.0f, 1 - 2 * TransitionProgress) : 1;
}

float TextAroundPitch::GetIncomingAlpha() const {
  return HasDifferentTarget() ? std::max(0.0f, 2 * TransitionProgress - 1) : 0;
}

// --- Layout

bool TextAroundPitch::FindParts() {
  const SceneObject& object = Object();
  if (!Canvas3DText) {
    if (const SceneObject* canvas = object.FindChild("Canvas_3DText")) Canvas3DText = canvas->GetComponent<Rectangle>();
  }
  if (!BandText && Canvas3DText) BandText = Canvas3DText->Object().GetComponentInTree<Label>(true);
  if (!OrthographicCamera) OrthographicCamera = object.GetComponentInTree<Camera>(true);
  if (!MeshRenderer) {
    if (const SceneObject* band = object.FindChild("3DText_Cube")) MeshRenderer = band->GetComponent<Renderer>();
    // The qualified name is needed because the member MeshRenderer hides the type of that name.
    if (!MeshRenderer) MeshRenderer = object.GetComponentInTree<orlax::MeshRenderer>(true);
  }
  // After a Refresh the camera films into _film. Without the comparison that would be taken for
  // the template, and its width for the reference width.
  if (!RenderTextureTemplate && OrthographicCamera && OrthographicCamera->target != _film) {
    RenderTextureTemplate = OrthographicCamera->target;
  }
  if (!Canvas3DText || !BandText || !OrthographicCamera || !MeshRenderer) return false;
  TargetMaterialIndex = std::clamp(TargetMaterialIndex, 0, MeshRenderer->MaterialCount() - 1);
  return MeshRenderer->SharedMaterial(TargetMaterialIndex) != nullptr;
}

// Each flag is raised by the same step that tests it, so later calls don't overwrite messages or
// speed set since. Needs the renderer and the material that FindParts has checked.
void TextAroundPitch::Upgrade() {
  if (!std::exchange(LegacyMessagesUpgraded, true)) {
    if (!LegacyMessages.empty()) {
      // Makes both reads below valid; a list of one message leaves the second one empty.
      LegacyMessages.resize(2);
      PrimaryMessage = LegacyMessages[0];
      SecondaryMessage = LegacyMessages[1];
    } else if (!LegacyMessageLayers.empty()) {
      LegacyMessageLayers.resize(2);
      const LegacyTextLayerState &a = LegacyMessageLayers[0], &b = LegacyMessageLayers[1];
      PrimaryMessage = a.Message;
      SecondaryMessage = b.Message;
      // The second layer becomes active only if it was the target and outweighs the first. The
      // smaller weight becomes the progress: 0.7 and 0.3 give message 0 at 0.3.
      ActiveMessageIndex = LegacyTransitionTargetMessageIndex == 1 && a.Weight < b.Weight ? 1 : 0;
      TransitionProgress = std::min(a.Weight, b.Weight);
    }
  }
  const Material& material = *MeshRenderer->SharedMaterial(TargetMaterialIndex);
  if (!std::exchange(BaseScrollSpeedUpgraded, true) && material.Has(ScrollSpeedProperty)) {
    BaseScrollSpeed = material.GetFloat(ScrollSpeedProperty);
  }
}

void TextAroundPitch::Clamp() {
  TransitionProgress = Clamp01(TransitionProgress);
  FontSize = std::max(1.0f, FontSize);
  GapPixels = std::max(0, GapPixels);
  HorizontalPaddingPixels = std::max(0, HorizontalPaddingPixels);
  PixelsPerMetre = std::max(1.0f, PixelsPerMetre);
  RenderTextureHeight = std::max(1, RenderTextureHeight);
  MinRenderTextureWidth = std::max(1, MinRenderTextureWidth);
  // Comes after the minimum is settled, as std::clamp in CycleWidth requires a lower bound that
  // isn't above the upper one. A minimum of 1200 with a maximum of 800 ends as 1200 for both.
  MaxRenderTextureWidth = std::max(MinRenderTextureWidth, MaxRenderTextureWidth);
  ActiveMessageIndex = ActiveMessageIndex > 0 ? 1 : 0;
  ReferenceMeshLocalScale = Safe(ReferenceMeshLocalScale);
  ReferenceVerticalTiling = std::max(s_smallest, ReferenceVerticalTiling);
}

// A call that arrives while another Refresh is running is dropped, and so is one for which a part
// is lacking.
void TextAroundPitch::Refresh() {
  if (_isRefreshing || !FindParts()) return;
  // Lowers the flag however the function is left; if it stayed up, all later refreshes would be
  // ignored.
  const struct Refreshing {
    explicit Refreshing(bool& p_flag) : flag(p_flag) { flag = true; }
    ~Refreshing() { flag = false; }
    bool& flag;
  } refreshing(_isRefreshing);
  Upgrade();
  Clamp();
  // Has to come before WriteTexts, whose font size is reckoned from this scale.
  _lastScale = MeshScale();
  WriteTexts();
  // Measures with the format that WriteTexts has just put into the label.
  _cycle = CycleWidth();

  const float metre = PixelsPerMetre;
  Canvas3DText->SetSize({static_cast<float>(_cycle), static_cast<float>(RenderTextureHeight)});
  // One unit of the canvas is one pixel of the film. At 800 pixels and 100 per metre the canvas is
  // 8 high, and the orthographic size, which is half the height, is 4: the camera sees the canvas
  // from edge to edge.
  Canvas3DText->Object().SetLocalScale(Vector3::One() / metre);
  OrthographicCamera->orthographic = true;
  OrthographicCamera->orthographicSize = static_cast<float>(RenderTextureHeight) / (2 * metre);
  PlaceTexts();

  // The film is kept while its size fits. It has to wrap by repeating, as the material runs over
  // its edge.
  if (!_film || _film->Width() != _cycle || _film->Height() != RenderTextureHeight) {
    const auto filter = RenderTextureTemplate ? RenderTextureTemplate->Filter() : TextureFilter::Linear;
    _film = std::make_shared<RenderTexture>(_cycle, RenderTextureHeight, PixelFormat::Color8,
                                            TextureOptions{TextureWrap::Repeat, filter});
  }
  OrthographicCamera->target = _film;
  WriteMaterial();
}

void TextAroundPitch::RefreshTexts() {
  if (_isRefreshing || !FindParts()) return;
  Upgrade();
  Clamp();
  WriteTexts();
  // Before the first Refresh there is no width yet, and the labels would shrink to nothing.
  if (_cycle > 0) PlaceTexts();
}

void TextAroundPitch::WriteTexts() {
  TextFormat format = BandText->Format();
  format.size = FontSize * FontScaleRatio();
  // With automatic size or line breaks the measured width would no longer be that of one line at
  // the wanted size.
  format.autoSize = false;
  format.wrap = false;
  format.overflow = TextOverflow::Overflow;
  BandText->SetFormat(format);
  BandText->SetText(GetActiveMessage());
  BandText->SetAlpha(GetOutgoingAlpha());
  _isFilmOld = true;

  const bool changes = HasDifferentTarget();
  // The second label is made for the first transition and then kept. Once it exists it is written
  // even without a target, which empties it.
  if (!changes && !_transitionBandText) return;
  if (!_transitionBandText) {
    const SceneObject& text = BandText->Object();
    _transitionBandText = CreateElement<Label>(text.Name() + "_Transition", text.Parent());
    _transitionBandText->Object().SetLayer(text.Layer());
    _transitionBandText->Object().SetSiblingIndex(text.SiblingIndex() + 1);
  }
  _transitionBandText->SetFormat(format);
  _transitionBandText->SetMaterial(BandText->GetMaterial());
  _transitionBandText->SetColor(BandText->GetColor().WithAlpha(GetIncomingAlpha()));
  _transitionBandText->SetText(changes ? GetTargetMessage() : "");
}

// Both labels fill the whole film, so the texts of a transition share one centre.
void TextAroundPitch::PlaceTexts() {
  const auto padding = static_cast<float>(HorizontalPaddingPixels);
  for (const auto& text : {BandText, _transitionBandText}) {
    if (!text) continue;
    Rectangle& place = text->GetRectangle();
    place.SetAnchors({0.5f, 0.5f});
    place.SetPivot({0.5f, 0.5f});
    place.SetAnchoredPosition({});
    place.SetSize({static_cast<float>(_cycle), static_cast<float>(RenderTextureHeight)});
    text->SetMargins({padding, 0, padding, 0});
  }
}

// Text plus gap, within the bounds: a text 1500.2 wide needs 1501 + 240 = 1741 pixels, while one
// of 500 gets the minimum of 1200 instead of 740. Measures the target from the middle of a
// transition on.
int TextAroundPitch::CycleWidth() const {
  const std::string& message = UsesTargetLayout() ? GetTargetMessage() : GetActiveMessage();
  const float width = BandText->PreferredSizeOf(message.empty() ? " " : message).x;
  // A width that isn't finite can't be turned into an int, so it counts as 1.
  const int text = std::isfinite(width) ? std::max(1, static_cast<int>(std::ceil(width))) : 1;
  // The padding lies on both sides: 150 of it raises a gap of 240 to 300.
  const int gap = std::max(GapPixels, 2 * HorizontalPaddingPixels);
  if (gap > GapPixels) {
    Log::Warning("[TextAroundPitch] Gap increased from " + Pixels(GapPixels) + " to " + Pixels(gap) + " so " + Name() +
                 " can honor " + Pixels(HorizontalPaddingPixels) + " horizontal padding without clipping.");
  }
  const int needed = text + gap;
  if (needed > MaxRenderTextureWidth) {
    Log::Warning("[TextAroundPitch] Displayed text needs " + Pixels(needed) + " but is clamped to " +
                 Pixels(MaxRenderTextureWidth) + " on " + Name() + ".");
  }
  return std::clamp(needed, MinRenderTextureWidth, MaxRenderTextureWidth);
}

void TextAroundPitch::WriteMaterial() {
  const Material& material = *MeshRenderer->SharedMaterial(TargetMaterialIndex);
  const float ownTiling = material.Has(TilingProperty) ? material.GetVector(TilingProperty).x : 0;
  const int referenceWidth = RenderTextureTemplate ? RenderTextureTemplate->Width() : MinRenderTextureWidth;
  // Makes up for the film's width: with a reference of 1200, a film of 2400 gives 0.5. It is then
  // repeated half as often, so the letters keep their size, and at half the speed in repeats they
  // also keep their pace.
  const float film = static_cast<float>(std::max(1, referenceWidth)) / static_cast<float>(_cycle);
  const float along = AdaptTilingToMeshScale ? PerimeterRatio(_lastScale, ReferenceScale()) : 1;
  const float up = AdaptTilingToMeshScale ? _lastScale.y / ReferenceScale().y : 1;

  PropertyValues& values = MeshRenderer->Values(TargetMaterialIndex);
  if (!RenderTextureProperty.empty()) values.SetTexture(RenderTextureProperty, _film);
  if (!TilingProperty.empty()) {
    values.SetVector(TilingProperty,
                     {film * (ownTiling > 0 ? ownTiling : 1) * along, up * ReferenceVerticalTiling, 0, 0});
  }
  if (AdaptScrollSpeed && !ScrollSpeedProperty.empty()) values.SetFloat(ScrollSpeedProperty, film * BaseScrollSpeed);
  if (!VerticalOffsetProperty.empty()) {
    // Keeps half the vertical tiling plus the offset constant, so that the text stays at
    // mid-height. With the defaults and a band 1.5 times as high, the tiling goes from 2 to 3 and
    // the offset from 0.1 to -0.4: 1 + 0.1 = 1.5 - 0.4.
    values.SetFloat(VerticalOffsetProperty, ReferenceVerticalOffset + ReferenceVerticalTiling * (1 - up) / 2);
  }
}

Vector3 TextAroundPitch::MeshScale() const {
  return Safe(MeshRenderer->Object().WorldScale());
}

Vector3 TextAroundPitch::ReferenceScale() const {
  const SceneObject* parent = MeshRenderer->Object().Parent();
  // The parent's scale goes into the reference as well, so a parent that grows evenly cancels out
  // and only the band's own scale counts.
  const Vector3 above = parent ? Safe(parent->WorldScale()) : Vector3::One();
  const Vector3& own = ReferenceMeshLocalScale;
  return Safe({own.x * above.x, own.y * above.y, own.z * above.z});
}

// For a band twice as long and 1.5 times as high, Average gives 1.75, GeometricMean about 1.73 and
// LargestAxis 2.
float TextAroundPitch::FontScaleRatio() const {
  if (!AdaptFontSizeToMeshScale) return 1;
  const float along = PerimeterRatio(_lastScale, ReferenceScale());
  const float up = _lastScale.y / ReferenceScale().y;
  switch (FontScaleMode) {
    case FontScaleMode::Vertical:
      return up;
    case FontScaleMode::HorizontalPerimeter:
      return along;
    case FontScaleMode::Average:
      return (along + up) / 2;
    case FontScaleMode::GeometricMean:
      return std::sqrt(along * up);
    case FontScaleMode::LargestAxis:
      return std::max(along, up);
  }
  return 1;
}

void TextAroundPitch::OnLateStep() {
  if (_cycle > 0 && (AdaptTilingToMeshScale || AdaptFontSizeToMeshScale) && FindParts()) {
    const Vector3 scale = MeshScale();
    if (!Approximately(scale.x, _lastScale.x) || !Approximately(scale.y, _lastScale.y) ||
        !Approximately(scale.z, _lastScale.z)) {
      _lastScale = scale;
      // Another font size changes the text's width and so the film; otherwise new values in the
      // material will do.
      if (AdaptFontSizeToMeshScale) {
        Refresh();
      } else {
        WriteMaterial();
      }
    }
  }
  // A fade changes the canvas's alpha without writing any text, so each step of it has to be
  // filmed.
  if (_cycle > 0 && (_isFilmOld || _fade.IsPlaying())) FilmNow();
}

/// Films only when something has changed.
void TextAroundPitch::FilmNow() {
  _isFilmOld = false;
  OrthographicCamera->SetEnabled(true);
  OrthographicCamera->Render();
  OrthographicCamera->SetEnabled(false);
}

// --- Coming and going

void TextAroundPitch::OnEnable() {
  _fade.Kill();
  if (CanvasGroup) CanvasGroup->SetAlpha(0);
  Refresh();
  FadeIn();
}

void TextAroundPitch::FadeIn() {
  // The delay holds for one fade only; a later enabling that doesn't come from Show starts at
  // once.
  const float delay = std::exchange(_fadeDelay, 0.0f);
  if (!CanvasGroup) return;
  _fade = Tween::To(*CanvasGroup, Animated::Alpha, 1, ShowFadeDuration).With(ShowFadeEase).After(delay);
  // By then the fade no longer counts as playing, so the final alpha needs this to get onto the
  // film.
  _fade.OnDone(*this, [this] { _isFilmOld = true; });
}

void TextAroundPitch::Show() {
  // Set before the object is activated, since OnEnable runs FadeIn, which uses it up.
  _fadeDelay = 1.5f;
  if (!Object().IsActive()) {
    Object().SetActive(true);  // fades in by that
    return;
  }
  _fade.Kill();
  if (CanvasGroup) CanvasGroup->SetAlpha(0);
  _isFilmOld = true;
  FadeIn();
}

void TextAroundPitch::Hide(bool p_anim) {
  _fadeDelay = 0;
  _fade.Kill();
  if (p_anim && CanvasGroup) {
    _fade = Tween::To(*CanvasGroup, Animated::Alpha, 0, ShowFadeDuration).With(ShowFadeEase);
    // The object stays active until the fade is over, as filming stops with OnDisable.
    _fade.OnDone(*this, [this] { Object().SetActive(false); });
    return;
  }
  if (CanvasGroup) CanvasGroup->SetAlpha(0);
  Object().SetActive(false);
}

void TextAroundPitch::OnDisable() {
  _fade.Kill();
  _fadeDelay = 0;
  if (MeshRenderer) MeshRenderer->Values(TargetMaterialIndex).Clear();
  // Gives the camera its template back, but only if it still films into this film; a target set by
  // others stays.
  if (OrthographicCamera && OrthographicCamera->target == _film) OrthographicCamera->target = RenderTextureTemplate;
  _film = nullptr;
  _cycle = 0;
  if (_transitionBandText) _transitionBandText->Object().Destroy();
  _transitionBandText = nullptr;
}

}  // namespace orlax
