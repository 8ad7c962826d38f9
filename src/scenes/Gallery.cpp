/*
 * Shows one gallery page at a time, with a bar of names above it to change to another. The chosen
 * number lives in the process-wide s_choice, so it outlasts the scene: a click stores the new
 * number through Choose and loads the scene again, and Build then reads it. Choose keeps the
 * number within the list, which is why Build and the bar can use it as an index unchecked.
 */
#include "scenes/Gallery.h"

#include <algorithm>

#include "engine/core/ProcessWide.h"
#include "engine/interface/Button.h"
#include "engine/interface/Fitters.h"
#include "engine/interface/ScrollView.h"
#include "engine/scene/Scenes.h"
#include "scenes/GalleryPages.h"
#include "scenes/GalleryParts.h"

namespace orlax {

namespace {

struct Choice {
  int page = 0;
};
ProcessWide<Choice> s_choice;

/// The pages' names, which can be dragged where there is no room for all.
class PageBar final : public Component {
 public:
  void OnWake() override {
    using namespace Gallery;
    Object().FindComponent<Rectangle>()->SetInset(Edge::Top, 0, BarHeight);
    // An invisible picture that takes touches, so that a drag may also begin between the names.
    auto& touched = Object().AddComponent<Picture>();
    touched.SetColor(Color::Clear());
    touched.SetTouchTarget(true);
    Rectangle& row = *AddRow(Object(), 4).FindComponent<Rectangle>();
    // Anchored to the middle of the bar at full height; the width comes from the fitter, which
    // follows the names.
    row.SetAnchors({0.5f, 0}, {0.5f, 1});
    row.SetSizeDelta({});
    row.Object().AddComponent<SizeFitter>().SetHorizontalFit(SizeFit::Preferred);
    row.GetComponent<HorizontalGroup>()->SetPadding({Gap, 0, Gap, 0});
    for (int i = 0; i < static_cast<int>(Pages().size()); ++i) {
      const bool isShown = i == s_choice->page;
      Picture& pill = AddPanel(row.Object(), isShown ? Accent : Color::White().WithAlpha(0.0f), 18);
      SetWish(pill, {0, 36});
      auto& inside = pill.Object().AddComponent<HorizontalGroup>();
      inside.SetPadding({16, 0, 16, 0});
      inside.SetStretchesChildren(false, true);
      Label& name = AddText(pill.Object(), Pages()[static_cast<std::size_t>(i)].name, 15, isShown ? OnAccent : Ink,
                            Fonts::SemiBold);
      name.SetAlignment(TextAlignment::Centre());
      pill.Object().AddComponent<Button>().Clicked.Add(*this, [i] {
        Choose(i);
        Scenes::Current().LoadAsync("gallery");
      });
    }
    auto& scroll = Object().AddComponent<ScrollView>();
    scroll.SetAxes(true, false);
    scroll.SetContent(row);
  }

  void OnStart() override {
    const float last = static_cast<float>(Gallery::Pages().size()) - 1;
    // Runs from 0 for the first page to 1 for the last, so with ten pages number 4 scrolls to 4/9.
    // This keeps the chosen name in view after the reload.
    GetComponent<ScrollView>()->SetNormalizedPosition(Axis::Horizontal, static_cast<float>(s_choice->page) / last);
  }
};

}  // namespace

const std::vector<Gallery::Page>& Gallery::Pages() {
  // The order here is the order in the bar and gives each page the number that Choose expects.
  static const std::vector<Page> pages{{"Light", &BuildLightPage},     {"Text", &BuildTextPage},
                                       {"List", &BuildListPage},       {"Controls", &BuildControlsPage},
                                       {"Masks", &BuildMaskPage},      {"Boards", &BuildBoardsPage},
                                       {"Motion", &BuildMotionPage},   {"Court", &BuildCourtPage},
                                       {"Figures", &BuildFiguresPage}, {"Night", &BuildNightPage}};
  return pages;
}

void Gallery::Choose(int p_page) {
  s_choice->page = std::clamp(p_page, 0, static_cast<int>(Pages().size()) - 1);
}

void Gallery::Build() {
  // The page is built before the bar, whose canvas has the order 10.
  Pages()[static_cast<std::size_t>(s_choice->page)].build();
  SceneObject& safe = AddCanvas("Bar", 10);
  // Darkens what lies behind the names, so that they can be read on any picture.
  auto& shade = CreateElement<Picture>("Shade", safe.Parent());
  // The first sibling is drawn first, so the shade stays behind the names.
  shade.Object().SetSiblingIndex(0);
  shade.GetRectangle().SetAnchors({0, 1}, {1, 1});
  shade.GetRectangle().SetPivot({0.5f, 1});
  shade.GetRectangle().SetSizeDelta({0, BarHeight * 1.6f});
  shade.GetRectangle().SetAnchoredPosition({});
  // The second list pairs alpha with position: clear at one end, 0.75 halfway and 0.9 at the
  // other.
  shade.SetGradient(Gradient({{Night, 0}}, {{0, 0}, {0.75f, 0.5f}, {0.9f, 1}}), 90);
  CreateElement<PageBar>("Pages", &safe);
}

}  // namespace orlax
