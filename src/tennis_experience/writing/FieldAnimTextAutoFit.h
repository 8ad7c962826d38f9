#pragma once

#include <string>

#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"

namespace orlax {

class Camera;
class Label;
class Renderer;

enum class TilingCalibrationMode { LegacyPower, TwoPointLinear };

/// Fits a short text onto a field of the court. A camera films the label into a texture, which the field's material
/// repeats and moves along. The letters are made as large as the film allows; how often the text is repeated, how high
/// it stands and how fast it moves follow from their size, along a line through two texts for which that was set by
/// hand.
class FieldAnimTextAutoFit final : public Component {
 public:
  // Set by the template
  Ref<Label> text;
  Ref<Camera> textCamera;
  Ref<Renderer> cubeRenderer;

  std::string displayText = "Full time";
  float fixedOrthoSize = 400;
  float targetTextWidth = 840;  // in units of the label
  float minFontSize = 1, maxFontSize = 500;

  std::string tilingProperty = "_Tiling";
  Vector2 tiling{12.68008f, 1};  // only x is used
  std::string yOffsetProperty = "_Y_offset";
  float yOffset = -0.1569166f;
  std::string scrollSpeedProperty = "_Scroll_Speed";
  float scrollSpeed = -0.15f;

  // What isn't computed stays as it is set above.
  bool autoComputeTiling = true;
  TilingCalibrationMode tilingCalibrationMode = TilingCalibrationMode::TwoPointLinear;
  float tilingMultiplier = 0.12f, tilingPower = 1;  // without two texts to go by
  bool autoComputeYOffset = true;
  float yOffsetMultiplier = 0, yOffsetBias = 0;  // the same
  std::string referenceTextA = "long word for testing stuff";
  float referenceTilingA = 4.070245f, referenceYOffsetA = -0.03607839f;
  std::string referenceTextB = "TBD";
  float referenceTilingB = 30, referenceYOffsetB = -0.4f;
  bool autoComputeScrollSpeed = true;
  float referenceScrollTiling = 12.68008f, referenceScrollSpeed = -0.15f;

  void SetText(const std::string& p_newText);
  void Apply();

  // --- Results

  float FittedFontSize() const { return _fittedFontSize; }
  float FittedTextWidth() const { return _fittedTextWidth; }
  float ComputedTilingX() const { return _computedTilingX; }
  float ComputedYOffset() const { return _computedYOffset; }
  float ComputedScrollSpeed() const { return scrollSpeed; }

  // --- Calibration: keeps the present values for the text that is shown

  void CalibrateMultiplierFromCurrentTiling();
  void UseCurrentTextAsReferenceA();
  void UseCurrentTextAsReferenceB();
  void CalibrateYOffsetBiasFromCurrentValue() { yOffsetBias = yOffset - tiling.x * yOffsetMultiplier; }
  void UseCurrentTilingAsScrollSpeedReference();

  void OnEnable() override { Apply(); }

 private:
  struct Fit {
    float size = 0, width = 0;
  };
  /// Leaves the text in the label, at that size.
  Fit Measure(const std::string& p_text) const;
  void MeasureReferences();
  float TilingFor(float p_fontSize) const;
  float YOffsetFor(float p_tiling) const;

  float _fittedFontSize = 0, _fittedTextWidth = 0;
  float _computedTilingX = 0, _computedYOffset = 0;

  float _referenceFontSizeA = 0, _referenceFontSizeB = 0;
  /// What the references were measured with.
  struct Measured {
    std::string textA, textB;
    float width = 0, minSize = 0, maxSize = 0;
    bool isValid = false;
  } _measured;
};

}  // namespace orlax
