/*
 * Makes a court from the template that fits the sport and the type, then answers for its styles
 * and sizes. `Init` has to come first, as the other methods work on the data and root that it
 * stores. Without a court, size queries log an error and give nothing, and the ratios fall back to
 * a default vector.
 */
#include "court/PitchController.h"

#include <algorithm>

#include "engine/core/Log.h"

namespace orlax {

bool PitchOptions::Equals(const Options* p_other) const {
  // Null and options of another type both come out of the cast as null, and so count as different.
  const auto* other = dynamic_cast<const PitchOptions*>(p_other);
  return other && other->Sport == Sport && other->Type == Type && other->Style == Style;
}

void PitchController::Init(const Options* p_options) {
  const auto& options = OptionsAs<PitchOptions>(p_options);
  const auto& templates = options.Templates->Templates;
  const auto found = std::ranges::find_if(templates, [&](const PitchTemplatesAsset::PitchTemplates& p_entry) {
    return p_entry.Sport == options.Sport && p_entry.Type == options.Type;
  });
  if (found == templates.end()) {
    Log::Error("Could not find a pitch to instantiate for sport = " + NameOf(options.Sport) +
               " and type = " + NameOf(options.Type));
    return;
  }
  _pitchData = found->PitchTemplate.Make(options.Root.Get());
  _root = _pitchData->Object();
  if (!options.PitchSize) {
    Log::Error("[PitchController] InitializationError: Real pitch size has not been specified !");
    return;
  }
  _realPitchSize = options.PitchSize;
  _trackedShare = options.TrackedShare;
  _pitchData->PitchType = options.Type;
  _pitchData->PitchSport = options.Sport;
  SetStyle(options.Style);
  SetActive(false);
}

void PitchController::OnDestroy() {
  // The court hangs under the root from the options, so it has to be ended here explicitly.
  if (_root) _root->Destroy();
}

void PitchController::SetStyle(Style p_style) {
  if (!HasPitchData()) return;
  Ref<SceneObject> fallback;
  bool found = false;
  for (const PitchData::PitchStyle& entry : _pitchData->Styles) {
    const bool wanted = entry.Style == p_style;
    entry.StyleObject->SetActive(wanted);
    found = found || wanted;
    // Remembered only when another style is wanted. Asking for a missing default therefore leaves
    // no style shown.
    if (!wanted && entry.Style == Style::Default) fallback = entry.StyleObject;
  }
  if (found) return;
  Log::Warning("Could not find requested style " + NameOf(p_style) + ". Displaying default style instead");
  // The loop has just hidden it, so it has to be switched on again.
  if (fallback) fallback->SetActive(true);
}

bool PitchController::HasPitchData() const {
  if (!_pitchData) Log::Error("PitchData is null !");
  return _pitchData != nullptr;
}

std::optional<Vector2> PitchController::GetFieldSizeScaled() const {
  return HasPitchData() ? std::optional(_pitchData->FieldSizeScaled()) : std::nullopt;
}

std::optional<Vector2> PitchController::GetFieldSizeUnScaled() const {
  return HasPitchData() ? std::optional(_pitchData->FieldSizeUnScaled()) : std::nullopt;
}

Vector3 PitchController::RatioOf(const std::optional<Vector2>& p_fieldSize) const {
  // A missing size or a zero side would leave nothing to divide by.
  if (!p_fieldSize || !_realPitchSize || _realPitchSize->x == 0 || _realPitchSize->y == 0) return {};
  const float x = p_fieldSize->x / _realPitchSize->x;
  const float z = p_fieldSize->y / _realPitchSize->y;
  // A field of 20 by 10 for a real court of 10 by 10 gives 2 along x, 1 along z and 1.5 for
  // heights.
  return {x, (x + z) / 2, z};  // heights take the mean
}

}  // namespace orlax
