/*
 * Reads the interface as it is laid out and drawn, not as it is built. `Words()` collects the
 * visible labels with their places on the screen, and `Lines()` joins those into rows.
 * `Contrast()` instead measures the pixels of a captured picture.
 */
#include "support/Eye.h"

#include <algorithm>
#include <cmath>

#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "engine/render/Drawing.h"
#include "engine/scene/Scenes.h"

namespace orlax {

// The graphic's own alpha is multiplied by that of the groups over it, so either one at 0 hides
// it. The faintest rest still counts as seen.
bool Eye::IsSeen(const Graphic& p_graphic) {
  return p_graphic.IsActiveAndEnabled() && p_graphic.GetColor().a * CanvasGroup::Over(p_graphic.Object()).alpha > 0;
}

bool Eye::IsSeen(const std::string& p_text) {
  const auto labels = Scenes::Current().FindAll<Label>();
  return std::ranges::any_of(labels,
                             [&](const auto& p_label) { return p_label->Text() == p_text && IsSeen(*p_label); });
}

float Eye::Contrast(const Label& p_text) {
  const Image picture = Drawing::Current().Capture();
  const Rect letters = p_text.TextBounds();
  const Vector3 low = p_text.Object().ToWorld({letters.x, letters.y, 0});
  const Vector3 high = p_text.Object().ToWorld({letters.Max().x, letters.Max().y, 0});
  std::vector<float> lights;
  for (int y = static_cast<int>(low.y); y < static_cast<int>(high.y); ++y) {
    for (int x = static_cast<int>(low.x); x < static_cast<int>(high.x); ++x) {
      // The picture's rows count from the top, the screen's y from the bottom: at a height of 375,
      // y = 0 is row 374.
      const Color color = picture.ColorAt(x, picture.height - 1 - y);
      const auto light = [](float p_part) { return std::pow(p_part, 2.2f); };
      // The added 0.05 keeps the quotient below finite on pure black.
      lights.push_back(0.21f * light(color.r) + 0.72f * light(color.g) + 0.07f * light(color.b) + 0.05f);
    }
  }
  if (lights.empty()) return 1;
  std::ranges::sort(lights);
  // Tenths from either end stand for letters and ground, so a few stray pixels don't decide: of
  // 200 values, numbers 180 and 20. An even area gives 1.
  return lights[lights.size() * 9 / 10] / lights[lights.size() / 10];
}

std::vector<Eye::Text> Eye::Words(const SceneObject& p_object) {
  std::vector<Text> words;
  for (const Ref<Label>& label : p_object.GetComponentsInTree<Label>()) {
    if (label->Text().empty() || !IsSeen(*label)) continue;
    const Rect letters = label->TextBounds();
    const Vector3 low = label->Object().ToWorld({letters.x, letters.y, 0});
    const Vector3 high = label->Object().ToWorld({letters.Max().x, letters.Max().y, 0});
    words.push_back({label->Text(),
                     {(low.x + high.x) / 2, (low.y + high.y) / 2},
                     std::abs(high.x - low.x),
                     std::abs(high.y - low.y)});
  }
  std::ranges::stable_sort(words, {}, [](const Text& p_word) { return p_word.place.x; });
  return words;
}

std::vector<Eye::Text> Eye::Lines(const SceneObject& p_object) {
  std::vector<Text> lines;
  for (const Text& word : Words(p_object)) {
    // A line keeps the y of its first word. A word 20 high joins it if their middles are less than
    // 10 apart.
    const auto line = std::ranges::find_if(
        lines, [&](const Text& p_line) { return std::abs(p_line.place.y - word.place.y) < word.height / 2; });
    if (line == lines.end()) {
      lines.push_back(word);
    } else {
      // For a line from 30 to 70 and a word 20 high from 75 to 95, the gap is 5. That is more than
      // 20 / 8 = 2.5, so a blank goes between. The line then is 65 wide with its middle at 62.5.
      // This relies on words coming from left to right.
      const float start = line->place.x - line->width / 2, gap = word.place.x - word.width / 2 - start - line->width;
      line->text += (gap < word.height / 8 ? "" : " ") + word.text;
      line->width += gap + word.width;
      line->place.x = start + line->width / 2;
    }
  }
  std::ranges::stable_sort(lines, std::greater(), [](const Text& p_line) { return p_line.place.y; });
  return lines;
}

}  // namespace orlax
