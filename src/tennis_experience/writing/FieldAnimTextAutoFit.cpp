/*
 * Fits a text to a target width and derives from the font size how a material shows it. The values
 * form a chain: font size gives tiling, tiling gives the vertical offset and the scroll speed.
 * Apply runs the chain and writes the results to the renderer; a link whose automatic is off keeps
 * its set value, and the next one builds on that. The calibration methods go the other way and
 * turn the current values into references for later runs.
 */
#include "tennis_experience/writing/FieldAnimTextAutoFit.h"

#include <algorithm>
#include <cmath>

#include "engine/interface/Label.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

namespace {

bool IsBlank(const std::string& p_text) {
  return p_text.find_first_not_of(" \t\r\n") == std::string::npos;
}

/// The value of a straight line through two points.
float OnLine(float p_place, float p_placeA, float p_valueA, float p_placeB, float p_valueB) {
  // Places outside the two points are continued along the line: through (50, 2) and (100, 4), 75
  // gives 3 and 150 gives 6. The two places must differ, which the callers check, since their
  // distance is the divisor.
  return p_valueA + (p_place - p_placeA) / (p_placeB - p_placeA) * (p_valueB - p_valueA);
}

}  // namespace

void FieldAnimTextAutoFit::SetText(const std::string& p_newText) {
  // The same text doesn't run the fit again, so changed settings need a call of Apply.
  if (p_newText == displayText) return;
  displayText = p_newText;
  Apply();
}

void FieldAnimTextAutoFit::Apply() {
  if (!text) return;
  if (textCamera) {
    textCamera->orthographic = true;
    textCamera->orthographicSize = fixedOrthoSize;
  }
  // Has to come before the text itself, because measuring writes the references into the same
  // label, and the last text written is the one that stays.
  MeasureReferences();
  const Fit fit = Measure(displayText);
  _fittedFontSize = fit.size;
  _fittedTextWidth = fit.width;
  if (autoComputeTiling) tiling.x = TilingFor(fit.size);
  if (autoComputeYOffset) yOffset = YOffsetFor(tiling.x);
  if (autoComputeScrollSpeed) {
    // Speed grows with tiling: 0.5 at a reference tiling of 2 becomes 0.75 at a tiling of 3. A
    // reference of about zero can't be divided by, so the speed then stays as referenced.
    const float ratio = Approximately(referenceScrollTiling, 0) ? 1 : tiling.x / referenceScrollTiling;
    scrollSpeed = referenceScrollSpeed * ratio;
  }
  _computedTilingX = tiling.x;
  _computedYOffset = yOffset;

  // Without a renderer or material the computed values are still kept in the fields.
  if (!cubeRenderer || !cubeRenderer->SharedMaterial()) return;
  const Material& material = *cubeRenderer->SharedMaterial();
  const auto write = [&](const std::string& p_property, float p_value) {
    // The shared material is only asked whether it has the property; the value goes to this
    // renderer.
    if (material.Has(p_property)) cubeRenderer->Values().SetFloat(p_property, p_value);
  };
  write(tilingProperty, tiling.x);
  write(yOffsetProperty, yOffset);
  write(scrollSpeedProperty, scrollSpeed);
}

// Measures once at a probe size and scales from there: if the text is 400 wide at size 100 and the
// target is 200, the size is 50. The label is left with this text and size.
FieldAnimTextAutoFit::Fit FieldAnimTextAutoFit::Measure(const std::string& p_text) const {
  constexpr float probeFontSize = 100;
  const Fit none{std::min(minFontSize, maxFontSize), 0};
  if (p_text.empty()) return none;
  TextFormat format = text->Format();
  // Automatic size, wrapping or cutting off would change the measured width, and the proportion
  // would no longer hold.
  format.autoSize = false;
  format.wrap = false;
  format.overflow = TextOverflow::Overflow;
  format.alignment = TextAlignment::Centre();
  format.size = probeFontSize;
  text->SetFormat(format);
  Write(*text, p_text);
  const float width = text->TextBounds().width;
  if (width <= 0) return none;
  // The upper limit is raised to the lower one if need be, because std::clamp requires them in
  // order.
  const float size =
      std::clamp(targetTextWidth / width * probeFontSize, minFontSize, std::max(minFontSize, maxFontSize));
  text->SetFontSize(size);
  // Measured again, since the limits may have kept the text from reaching the target width.
  return {size, text->TextBounds().width};
}

void FieldAnimTextAutoFit::MeasureReferences() {
  // The references are measured again only when a text, the target width or a size limit has
  // changed, or after a calibration has cleared isValid.
  const bool isKnown = _measured.isValid && _measured.textA == referenceTextA && _measured.textB == referenceTextB &&
                       Approximately(_measured.width, targetTextWidth) &&
                       Approximately(_measured.minSize, minFontSize) && Approximately(_measured.maxSize, maxFontSize);
  if (isKnown) return;
  _referenceFontSizeA = IsBlank(referenceTextA) ? 0 : Measure(referenceTextA).size;
  _referenceFontSizeB = IsBlank(referenceTextB) ? 0 : Measure(referenceTextB).size;
  _measured = {referenceTextA, referenceTextB, targetTextWidth, minFontSize, maxFontSize, true};
}

float FieldAnimTextAutoFit::TilingFor(float p_fontSize) const {
  const bool hasTwoPoints = tilingCalibrationMode == TilingCalibrationMode::TwoPointLinear &&
                            !IsBlank(referenceTextA) && !IsBlank(referenceTextB) &&
                            !Approximately(_referenceFontSizeA, _referenceFontSizeB);
  // Without two usable references a power of the size is taken: multiplier 0.04, power 1 and size
  // 50 give a tiling of 2. References of nearly equal size end here too, as no line can be drawn
  // through them.
  if (!hasTwoPoints) return tilingMultiplier * std::pow(p_fontSize, tilingPower);
  return OnLine(p_fontSize, _referenceFontSizeA, referenceTilingA, _referenceFontSizeB, referenceTilingB);
}

float FieldAnimTextAutoFit::YOffsetFor(float p_tiling) const {
  // Equal reference tilings would divide by zero in OnLine, so bias and multiplier take over.
  if (Approximately(referenceTilingA, referenceTilingB)) return yOffsetBias + p_tiling * yOffsetMultiplier;
  return OnLine(p_tiling, referenceTilingA, referenceYOffsetA, referenceTilingB, referenceYOffsetB);
}

// --- Calibration

void FieldAnimTextAutoFit::CalibrateMultiplierFromCurrentTiling() {
  // The reverse of the power in TilingFor: tiling 2 at size 50 with power 1 gives 0.04, so the
  // same size leads to the same tiling again. Before a first fit the size isn't above zero, and
  // nothing changes.
  if (_fittedFontSize > 0) tilingMultiplier = tiling.x / std::pow(_fittedFontSize, tilingPower);
}

void FieldAnimTextAutoFit::UseCurrentTextAsReferenceA() {
  referenceTextA = displayText;
  referenceTilingA = tiling.x;
  referenceYOffsetA = yOffset;
  _referenceFontSizeA = _fittedFontSize;
  // Makes the next Apply measure both references afresh.
  _measured.isValid = false;
}

// The second point of the line. It needs a text whose fitted size differs from that of A, or
// TilingFor falls back on the power.
void FieldAnimTextAutoFit::UseCurrentTextAsReferenceB() {
  referenceTextB = displayText;
  referenceTilingB = tiling.x;
  referenceYOffsetB = yOffset;
  _referenceFontSizeB = _fittedFontSize;
  _measured.isValid = false;
}

// From here on this tiling has the ratio 1 and gives back the present speed.
void FieldAnimTextAutoFit::UseCurrentTilingAsScrollSpeedReference() {
  referenceScrollTiling = tiling.x;
  referenceScrollSpeed = scrollSpeed;
}

}  // namespace orlax
