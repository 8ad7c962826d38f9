/*
 * Builds the chosen page and above it a bar with a pill for each page. The choice lives in s_page
 * alone: a pill stores its number there and loads the scene again, and the next Build reads it.
 * PageBar::Build must run before OnStart, which scrolls to the shown pill and needs the row. After
 * that Fit follows changes of size, and ShowFades follows the scrolling.
 */
#include "gallery/Gallery.h"

#include <algorithm>

#include "engine/core/ProcessWide.h"
#include "engine/interface/Button.h"
#include "engine/interface/Fitters.h"
#include "engine/interface/Mask.h"
#include "engine/interface/ScrollView.h"
#include "engine/scene/Scenes.h"
#include "gallery/GalleryPages.h"
#include "gallery/GalleryParts.h"
#include "ui_kit/translations/TranslationsTemplate.h"

namespace orlax {

namespace {

// Index into Pages(), kept in range by Choose. It has to outlast the scene, which is replaced
// right after a pill writes it.
ProcessWide<int> s_page;  // to show

/// The pages' names, which can be dragged where there is no room for all.
class PageBar final : public Component {
 public:
  void Build() {
    using namespace Gallery;
    auto& ground = Object().AddComponent<Picture>();
    ground.SetColor(Paint::Night.WithAlpha(0.86f));
    ground.SetCornerRadius(22);
    ground.SetBorder(1, Color::White().WithAlpha(0.1f));
    ground.SetTouchTarget(true);
    Object().AddComponent<Mask>();
    _row = Row(Object(), {.gap = 2}).GetComponent<Rectangle>();
    // Both anchors share one x, so the row's width comes from the fitter and not from the bar. Fit
    // can therefore derive the bar's width from the row's without the two chasing each other.
    _row->SetAnchors({0.5f, 0}, {0.5f, 1});
    _row->SetSizeDelta({});
    _row->Object().AddComponent<SizeFitter>().SetHorizontalFit(SizeFit::Preferred);
    _row->GetComponent<HorizontalGroup>()->SetPadding({4, 0});
    for (int i = 0; i < static_cast<int>(Pages().size()); ++i) AddPill(i);
    auto& scroll = Object().AddComponent<ScrollView>();
    scroll.SetAxes(true, false);
    scroll.SetContent(_row);
    for (const float side : {0.0f, 1.0f}) {
      Picture& fade = AddPanel(Object(), Color::White());
      fade.GetRectangle().SetAnchors({side, 0}, {side, 1});
      fade.GetRectangle().SetPivot({side, 0.5f});
      // Two less than the bar's height leaves its border of 1 visible above and below.
      fade.GetRectangle().SetSizeDelta({48, -2});
      fade.SetGradient(Gradient({{Paint::Night, 0}}, {{1, 0}, {0.9f, 0.4f}, {0, 1}}), side * 180);
      _fades.push_back(fade);
    }
    scroll.Changed.Add(*this, &PageBar::ShowFades);
    _row->Resized.Add(*this, &PageBar::Fit);
    // The row's parent is the bar, so this is the area around the bar, whose width limits it in
    // Fit.
    _row->Parent()->Parent()->Resized.Add(*this, &PageBar::Fit);
  }

  void OnStart() override {
    // In the language of the device, as the application is.
    using Translations = TranslationsApiManager;
    Translations::SetTranslationsConfig({"English", {"English", "French", "Arabic"}});
    Translations::BuildApi({Translations::FileLocationType::Relative_To_Streaming_Assets});
    // The widths below are not settled until the layout has run.
    Layout::UpdateAll();
    // What doesn't fit into the bar; at zero or less there is nothing to scroll, and the division
    // below is avoided.
    const float hidden = _row->Width() - Object().FindComponent<Rectangle>()->Width();
    if (hidden <= 0) return;
    // The shown page's name in the middle, as far as there is more at both sides.
    const float place = _row->Object().Child(*s_page).LocalPosition().x;
    // Place counts from the row's middle. With a row of 1000 in a bar of 600, 400 are hidden: a
    // pill at 100 gives 0.75, while one at 300 would give 1.25 and stops at the end, 1.
    GetComponent<ScrollView>()->SetNormalizedPosition(Axis::Horizontal, Clamp01(0.5f + place / hidden));
  }

 private:
  void AddPill(int p_page) {
    using namespace Gallery;
    const bool isShown = p_page == *s_page;
    Picture& pill = AddPanel(_row->Object(), isShown ? Paint::Accent : Color::Clear(), 18);
    SetSize(pill, 0, 36);
    auto& inside = pill.Object().AddComponent<HorizontalGroup>();
    inside.SetPadding({16, 0});
    inside.SetStretchesChildren(false, true);
    AddText(pill.Object(), Pages()[static_cast<std::size_t>(p_page)].name, 15, isShown ? Paint::OnAccent : Paint::Ink,
            Fonts::SemiBold)
        .SetAlignment(TextAlignment::Centre());
    // The page is captured by value, as the click comes long after this call. Choosing stands
    // before loading, so that the new scene finds the new page.
    pill.Object().AddComponent<Button>().Clicked.Add(*this, [p_page] {
      Choose(p_page);
      Scenes::Current().LoadAsync("gallery");
    });
  }

  void Fit() {
    auto& own = *Object().FindComponent<Rectangle>();
    own.SetAnchors({0.5f, 1});
    own.SetPivot({0.5f, 1});
    own.SetAnchoredPosition({0, -10});
    own.SetSize({std::min(_row->Width(), own.Parent()->Width() - 2 * Gallery::Gap), 44});
  }

  void ShowFades(Vector2 p_position) {
    // The spare unit, like the hundredth at either end below, keeps rounding from showing a fade
    // where nothing is hidden.
    const bool isLonger = _row->Width() > Object().FindComponent<Rectangle>()->Width() + 1;
    _fades.front()->SetEnabled(isLonger && p_position.x > 0.01f);
    _fades.back()->SetEnabled(isLonger && p_position.x < 0.99f);
  }

  Ref<Rectangle> _row;
  std::vector<Ref<Picture>> _fades;  // at both ends, where names go on beyond them
};

}  // namespace

const std::vector<Gallery::Page>& Gallery::Pages() {
  static const std::vector<Page> pages{
      {"Light", &BuildLightPage},         {"Text", &BuildTextPage},       {"List", &BuildListPage},
      {"Controls", &BuildControlsPage},   {"Masks", &BuildMaskPage},      {"Boards", &BuildBoardsPage},
      {"Motion", &BuildMotionPage},       {"Court", &BuildCourtPage},     {"Figures", &BuildFiguresPage},
      {"Night", &BuildNightPage},         {"Style", &BuildStylePage},     {"Screens", &BuildScreensPage},
      {"Languages", &BuildLanguagesPage}, {"Marks", &BuildMarksPage},     {"Breaks", &BuildBreaksPage},
      {"Strip", &BuildStripPage},         {"Pitches", &BuildPitchesPage}, {"Match breaks", &BuildMatchBreaksPage},
      {"Touch", &BuildTouchPage},         {"Grounds", &BuildGroundsPage}};
  return pages;
}

// Numbers outside the list go to its nearest end: with 20 pages, -3 gives 0 and 99 gives 19.
void Gallery::Choose(int p_page) {
  *s_page = std::clamp(p_page, 0, static_cast<int>(Pages().size()) - 1);
}

void Gallery::Build() {
  TranslationsTemplate.Make();
  Pages()[static_cast<std::size_t>(*s_page)].build();
  SceneObject& safe = AddCanvas("Bar", 10);
  CreateElement<PageBar>("Pages", &safe).Build();
}

}  // namespace orlax
