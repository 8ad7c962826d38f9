/*
 * Works out a gradient's colour at a place, blending colour and alpha from separate lists of keys.
 */
#include "engine/maths/Gradient.h"

namespace orlax {

namespace {

/// The value between the two keys around a place.
template <class Key, class Read>
auto Between(const std::vector<Key>& p_keys, float p_place, Read p_read) {
  // Needs keys in ascending order of place. The key before then lies strictly below the place, so
  // the two blended never share one.
  std::size_t next = 0;
  while (next < p_keys.size() && p_keys[next].place < p_place) ++next;
  // Places beyond the end keys take the nearest key's value.
  if (next == 0) return p_read(p_keys.front());
  if (next == p_keys.size()) return p_read(p_keys.back());
  const Key& before = p_keys[next - 1];
  const Key& after = p_keys[next];
  return LerpUnclamped(p_read(before), p_read(after), InverseLerp(before.place, after.place, p_place));
}

}  // namespace

Color Gradient::At(float p_place) const {
  Color color = Color::White();
  if (!_colors.empty()) color = Between(_colors, p_place, [](const ColorKey& p_key) { return p_key.color; });
  // Replaces whatever alpha the colour keys carried.
  color.a = _alphas.empty() ? 1.0f : Between(_alphas, p_place, [](const AlphaKey& p_key) { return p_key.alpha; });
  return color;
}

}  // namespace orlax
