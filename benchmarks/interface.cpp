/*
 * Measures what the interface costs in a frame: rows of elements that are made, stand still,
 * change in one place or scroll behind a mask. Each frame steps the loop and then collects the
 * canvas's draw list. The cost of an empty canvas or of still rows is subtracted, so that the
 * figures show the part in question alone, which requires the measurements to stay in this order.
 */
#include <string>

#include "Figures.h"
#include "engine/files/Files.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasRenderer.h"
#include "engine/interface/Fitters.h"
#include "engine/interface/Label.h"
#include "engine/interface/LayoutGroups.h"
#include "engine/interface/Mask.h"
#include "engine/interface/Picture.h"
#include "engine/loop/FrameLoop.h"

using namespace orlax;

namespace {

/// Rows of four elements in a column: a background, a mark, a name and a score.
std::vector<Label*> AddRows(SceneObject& p_parent, int p_count) {
  p_parent.AddComponent<VerticalGroup>();
  std::vector<Label*> scores;
  for (int i = 0; i < p_count; ++i) {
    auto& row = CreateElement<Picture>("Row", &p_parent);
    row.Object().AddComponent<HorizontalGroup>().SetSpacing(10);
    auto& mark = CreateElement<Picture>("Mark", &row.Object());
    mark.SetCornerRadius(4);
    mark.Object().AddComponent<LayoutElement>().SetPreferredWidth(20);
    CreateElement<Label>("Name", &row.Object()).SetText("Player " + std::to_string(i));
    // The label belongs to its scene object; the list just points to it.
    scores.push_back(&CreateElement<Label>("Score", &row.Object()));
    scores.back()->SetText("100");
  }
  return scores;
}

}  // namespace

int main() {
  Files::SetAssetFolder(ORLAX_ASSETS);
  auto& canvas = SceneObject::Create("Canvas").AddComponent<Canvas>();
  FrameLoop::Current().Step();
  DrawList list;
  // All that the interface does in a frame, up to the batches that are handed to the graphics library.
  const auto frame = [&] {
    FrameLoop::Current().Step();
    // The list is used again for each frame and would otherwise grow with every one.
    list.items.clear();
    canvas.GetRenderer().Draw(list);
  };
  const double empty = MedianMilliseconds(500, frame);

  Figures figures;
  Rectangle& page = CreateRectangle("Page", &canvas.Object());
  page.SetSize({800, 1000});
  page.Object().AddComponent<SizeFitter>().SetVerticalFit(SizeFit::Preferred);
  std::vector<Label*> scores;
  const double making = MedianMilliseconds(1, [&] {
    // Can be timed just once, since another run would add 500 more rows.
    scores = AddRows(page.Object(), 500);
    frame();
  });
  figures.AtMost("2,000 elements, made and drawn first", making, "ms", 60);
  // Lets the layout settle before still frames are measured.
  for (int i = 0; i < 5; ++i) frame();
  const double still = MedianMilliseconds(1000, frame);
  figures.AtMost("2,000 still elements, for each frame", still - empty, "ms", 0.3);

  int number = 100;
  const double digits = MedianMilliseconds(1000, [&] {
    // Stays between 100 and 999, so that the digits change but not their number: 101 gives "201".
    scores[250]->SetText(std::to_string(100 + ++number % 900));
    frame();
  });
  figures.AtMost("one score among them changes", digits - still, "ms", 0.1);
  const double wider = MedianMilliseconds(1000, [&] {
    // Between 1 and 20 digits, one more in each frame and then back to one, so that the row has to
    // be laid out again.
    scores[250]->SetText(std::string(static_cast<std::size_t>(++number % 20 + 1), '8'));
    frame();
  });
  figures.AtMost("one text among them takes more or less room", wider - still, "ms", 0.1);
  const double hidden = MedianMilliseconds(1000, [&] {
    // Hides the element in one frame and shows it in the next, so both directions are in the
    // median.
    scores[100]->Object().SetActive(++number % 2 == 0);
    frame();
  });
  figures.AtMost("one element among them comes or goes", hidden - still, "ms", 0.3);
  // Empties the canvas again, so that the time of the empty one fits the list below. The pointers
  // in scores must not be used from here on.
  page.Object().DestroyNow();

  auto& view = CreateElement<Picture>("View", &canvas.Object());
  view.GetRectangle().SetSize({400, 600});
  view.Object().AddComponent<Mask>();
  Rectangle& content = CreateRectangle("Content", &view.Object());
  content.SetSize({400, 1000});
  content.Object().AddComponent<SizeFitter>().SetVerticalFit(SizeFit::Preferred);
  AddRows(content.Object(), 1000);
  for (int i = 0; i < 5; ++i) frame();
  float place = 0;
  const double scrolled = MedianMilliseconds(500, [&] {
    // Moves on in each frame, so that no frame finds the list where it was.
    content.SetAnchoredPosition({0, place += 7});
    frame();
  });
  // Compared with the empty canvas, since the 2,000 elements behind still are gone.
  figures.AtMost("a list of 1,000 rows that scrolls, for each frame", scrolled - empty, "ms", 1);
  return figures.Result();
}
