/*
 * Provides the frame that gallery pages are built in: camera, canvas, scrolling column, cards, and
 * the panels and texts within. The helpers nest, each giving back what the next one fills, from
 * the safe area of the canvas down to the room in a card. Camera and canvas fit themselves to the
 * screen once when made and again whenever it changes. Cards are laid out in rows by width first,
 * and the heights follow from that.
 */
#include "gallery/GalleryParts.h"

#include <algorithm>
#include <cmath>

#include "engine/interface/Canvas.h"
#include "engine/interface/Fitters.h"
#include "engine/interface/ScrollView.h"
#include "engine/render/Screen.h"
#include "ui_kit/controls/SafeCorners.h"

namespace orlax::Gallery {

namespace {

/// Places cards in rows, as many in each as there is room for. Cards of one width stand in a grid.
class CardRows final : public LayoutGroup {
 public:
  void MeasureLayout(Axis p_axis) override {
    // The rows take whatever width they are given. The height depends on how many cards fit in it,
    // so the width must be settled before the vertical pass.
    if (p_axis == Axis::Horizontal) return;
    float height = 0;
    for (const Row& row : Rows()) height += row.height + Gap;
    // Takes back the gap after the last row: heights of 100 and 120 give 236. Without cards the
    // sum would be -16, hence the floor of 0.
    height = std::max(0.0f, height - Gap);
    _wish[1] = {height, height, -1};
  }

  void ApplyLayout(Axis p_axis) override {
    const std::vector<Row> rows = Rows();
    const float surplus = std::max(0.0f, RoomAlong(p_axis) - _wish[1].preferred);
    float top = 0;
    for (const Row& row : rows) {
      const float height = row.height + surplus / static_cast<float>(rows.size());
      // Shared among places, not cards, so a short last row keeps the card width of the others.
      // Four cards of 205 need 868 with gaps; in a room of 1000 each gets 33 more. A single card
      // wider than the room gets a negative share and shrinks to fit.
      const float more = (RoomAlong(p_axis) - row.width) / static_cast<float>(row.places);
      float left = 0;
      for (Rectangle* card : row.cards) {
        if (p_axis == Axis::Horizontal) {
          const float width = WidthOf(*card) + more;
          Place(*card, p_axis, left, width);
          left += width + Gap;
        } else {
          Place(*card, p_axis, top, height);
        }
      }
      top += height + Gap;
    }
  }

 private:
  struct Row {
    std::vector<Rectangle*> cards;
    std::size_t places = 0;  // the last row may leave some free
    float width = 0;         // the least one of all places, with gaps
    float height = 0;
  };

  static float WidthOf(const Rectangle& p_card) { return LayoutSizeOf(p_card, Axis::Horizontal).minimum; }

  std::vector<Row> Rows() const {
    const std::vector<Rectangle*> cards = Children();
    // A little slack, so that rounding doesn't push a card that just fits into the next row.
    const float room = RoomAlong(Axis::Horizontal) + 0.01f;
    std::vector<Row> rows;
    const auto fill = [&](std::size_t p_mostPlaces) {
      rows.clear();
      for (Rectangle* card : cards) {
        const float width = WidthOf(*card) + Gap;
        // The check for no rows must come first, as back() needs one. A new row takes its card
        // without a look at the room, so a card that is too wide still gets a place.
        if (rows.empty() || rows.back().width + width > room || rows.back().places == p_mostPlaces) {
          // Starting at minus one gap cancels the gap counted with the first card: two cards of
          // 205 come to 426, not 442.
          rows.push_back({{}, 0, -Gap, 0});
        }
        Row& row = rows.back();
        row.cards.push_back(card);
        ++row.places;
        row.width += width;
        row.height = std::max(row.height, LayoutSizeOf(*card, Axis::Vertical).preferred);
      }
    };
    // This first pass packs the rows as full as the width allows, which tells how few rows will
    // do.
    fill(cards.size());
    // With no cards the test is never called, so cards[0] isn't touched, and the next line returns
    // the empty rows.
    const bool isGrid =
        std::ranges::all_of(cards, [&](const Rectangle* p_card) { return WidthOf(*p_card) == WidthOf(*cards[0]); });
    if (!isGrid || rows.size() < 2) return rows;
    // Rounds up to spread the cards evenly over the same number of rows. Where four of five cards
    // fit, the first pass gives 4 and 1; (5 + 2 - 1) / 2 = 3 makes it 3 and 2.
    fill((cards.size() + rows.size() - 1) / rows.size());  // nobody stands alone in the last row
    // The last row takes the places and width of the first, so its cards line up with those above
    // and the free places stay empty.
    rows.back().places = rows.front().places;
    rows.back().width = rows.front().width;
    return rows;
  }
};

}  // namespace

Camera& AddCamera(SceneObject* p_parent, const View& p_wide, const View& p_tall) {
  auto& camera = SceneObject::Create("Camera", p_parent).AddComponent<Camera>();
  camera.Object().SetTag("MainCamera");
  // The views are copied because this runs again long after the call has ended. A square picture
  // counts as wide.
  const auto fit = [&camera, p_wide, p_tall] {
    Look(camera, camera.PixelWidth() < camera.PixelHeight() ? p_tall : p_wide);
  };
  Screen::Current().Changed.Add(camera, fit);
  fit();
  return camera;
}

SceneObject& AddCanvas(const char* p_name, int p_sortingOrder) {
  auto& canvas = SceneObject::Create(p_name).AddComponent<Canvas>();
  canvas.SetSortingOrder(p_sortingOrder);
  auto& scaler = canvas.Object().AddComponent<CanvasScaler>();
  Rectangle& safe = CreateRectangle("Safe area", &canvas.Object());
  safe.SetSizeDelta({});
  const auto fit = [&scaler, &safe] {
    const Screen& screen = Screen::Current();
    const auto width = static_cast<float>(screen.Width());
    const auto height = static_cast<float>(screen.Height());
    // Long screens belong to phones: small, so that fewer units fit.
    const bool isPhone = std::max(width, height) > 1.9f * std::min(width, height);
    // A screen of 844 by 390 counts as a phone, as 844 is more than 1.9 × 390 = 741; one of 1920
    // by 1080 doesn't.
    const float units = isPhone ? 460.0f : 720.0f;
    // The scale follows the shorter side, so that side measures 460 or 720 units: 1920 by 1080
    // becomes 1280 by 720.
    scaler.SetMatchHeight(width > height ? 1 : 0);
    scaler.SetReferenceResolution({units, units});
    FitToSafeArea(safe, SafeCorners::OfScreen());
  };
  Screen::Current().Changed.Add(scaler, fit);
  fit();
  return safe.Object();
}

SceneObject& AddPage() {
  SceneObject& safe = AddCanvas("Page", 0);
  // Put beside the safe area and not into it, so that the colour also reaches behind a notch.
  // Index 0 then keeps it behind the content.
  auto& ground = CreateElement<Picture>("Ground", safe.Parent());
  ground.Object().SetSiblingIndex(0);
  ground.GetRectangle().Fill();
  ground.SetGradient(Gradient(Paint::Night, Color::Hex(0x111b2e)), 90);
  Rectangle& page = CreateRectangle("Content", &safe);
  page.Fill(Gap, BarHeight, Gap, Gap);
  return page.Object();
}

SceneObject& AddScrollingPage() {
  Rectangle& page = *AddPage().FindComponent<Rectangle>();
  // Drops the margins set by AddPage, so that cards can scroll up to the screen's edges. The
  // column gets the same margins back as padding.
  page.Fill();
  // An unseen picture that takes touches, so that a drag between the cards scrolls too.
  auto& touched = page.Object().AddComponent<Picture>();
  touched.SetColor(Color::Clear());
  touched.SetTouchTarget(true);
  Rectangle& column = *Column(page.Object(), {.gap = Gap}).FindComponent<Rectangle>();
  // Tied to the top edge with the pivot there, so the column grows downwards as its content does.
  column.SetAnchors({0, 1}, {1, 1});
  column.SetPivot({0.5f, 1});
  column.SetSizeDelta({});
  column.SetAnchoredPosition({});
  column.GetComponent<VerticalGroup>()->SetPadding({Gap, BarHeight, Gap, Gap});
  column.Object().AddComponent<SizeFitter>().SetVerticalFit(SizeFit::Preferred);
  auto& wish = column.Object().AddComponent<LayoutElement>();
  // Keeps the column at least as tall as the page. Otherwise it would shrink to its content and
  // leave stretched cards no height to share.
  const auto fill = [&wish, &page] { wish.SetMinHeight(page.Height()); };
  page.Resized.Add(wish, fill);
  fill();
  page.Object().AddComponent<ScrollView>().SetContent(column);
  return column.Object();
}

SceneObject& AddCards(SceneObject& p_page, bool p_stretch) {
  auto& cards = CreateElement<CardRows>("Cards", &p_page);
  cards.Object().AddComponent<LayoutElement>().SetFlexibleHeight(p_stretch ? 1 : 0);
  return cards.Object();
}

SceneObject& AddCard(SceneObject& p_cards, const std::string& p_title, float p_leastWidth) {
  Picture& card = AddPanel(p_cards, Paint::Card, 20);
  card.SetBorder(1, Color::White().WithAlpha(0.06f));
  ColumnOn(card, {.pad = Inset, .gap = 12});
  // This is the width that CardRows reads. Cards with equal ones form a grid; one that differs
  // turns the grid off for all its neighbours.
  card.Object().AddComponent<LayoutElement>().SetMinWidth(p_leastWidth);
  // No label is made for an empty title, which AddSpecimen relies on to put the name at the bottom
  // instead.
  if (!p_title.empty()) AddText(card.Object(), p_title, 14, Paint::Soft, Fonts::SemiBold);
  return card.Object();
}

SceneObject& AddSpecimen(SceneObject& p_cards, const std::string& p_name, Vector2 p_leastSize) {
  SceneObject& card = AddCard(p_cards, "", p_leastSize.x);
  auto& column = *card.FindComponent<VerticalGroup>();
  column.SetPadding({14, 14, 14, 12});
  column.SetSpacing(10);
  // Added before the name, so that the column places it on top. It is clear and only holds what
  // the caller puts in.
  Picture& room = AddPanel(card, Color::Clear());
  SetSize(room, 0, p_leastSize.y);
  Share(room);
  AddText(card, p_name, 13, Paint::Soft, Fonts::SemiBold).SetAlignment(TextAlignment::Centre());
  return room.Object();
}

Label& AddText(SceneObject& p_parent, const std::string& p_text, float p_size, const Color& p_color,
               std::string_view p_font) {
  auto& label = CreateElement<Label>("Text", &p_parent);
  label.SetFont(p_font);
  label.SetFontSize(p_size);
  label.SetColor(p_color);
  label.SetText(p_text);
  return label;
}

Picture& AddPanel(SceneObject& p_parent, const Color& p_color, float p_radius) {
  auto& picture = CreateElement<Picture>("Panel", &p_parent);
  picture.SetColor(p_color);
  picture.SetCornerRadius(p_radius);
  return picture;
}

Label& AddCaption(Graphic& p_element, const std::string& p_text, float p_size, const Color& p_color,
                  std::string_view p_font) {
  Label& label = AddText(p_element.Object(), p_text, p_size, p_color, p_font);
  label.GetRectangle().Fill();
  label.SetAlignment(TextAlignment::Centre());
  // A long caption stays on one line instead of breaking.
  label.SetWrap(false);
  return label;
}

}  // namespace orlax::Gallery
