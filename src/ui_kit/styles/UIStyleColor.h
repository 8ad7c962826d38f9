#pragma once

#include <string>

#include "engine/core/Ref.h"
#include "engine/maths/Color.h"

namespace orlax {

class StylePresetInfos;

/// A colour of the style file, for components that are given one. Without an id, or with one that the file lacks, it is
/// the last known colour.
class UIStyleColor {
 public:
  UIStyleColor() = default;
  UIStyleColor(const orlax::Color& p_color) : _color(p_color) {}
  explicit UIStyleColor(std::string p_id, Ref<const Referable> p_context = {})
      : idColorSelected(std::move(p_id)), _context(std::move(p_context)) {}

  std::string idColorSelected;

  orlax::Color Color() const { return GetRuntimeColor(); }
  orlax::Color GetRuntimeColor() const;
  /// The colour of a preset for pictures or graphics; all others leave it as it is.
  static void TryGetPresetColor(const StylePresetInfos& p_preset, orlax::Color& p_color);

 private:
  mutable orlax::Color _color;
  Ref<const Referable> _context;  // named in warnings
};

}  // namespace orlax
