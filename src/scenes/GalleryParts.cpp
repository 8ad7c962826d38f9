/*
 * Provides the shared building blocks of the gallery pages: cameras, canvases, scrolling cards and
 * small interface elements. AddCards builds on AddPage, which builds on AddCanvas; AddCard then
 * adds to the result, and CardRows arranges it. Camera and canvas both register a fit function
 * with the screen's Changed and run it once themselves, so that they suit the screen before it
 * first changes.
 */
#include "scenes/GalleryParts.h"

#include <algorithm>
#include <cmath>

#include "engine/interface/Canvas.h"
#include "engine/interface/Fitters.h"
#include "engine/interface/ScrollView.h"
#include "engine/render/Screen.h"

namespace orlax::Gallery {

namespace {

/// Places cards in rows, and gives the rows what height is left.
class CardRows final : public LayoutGroup {
 public:
  void MeasureLayout(Axis p_axis) override {
    // The height depends on how many cards fit beside each other, so the vertical pass needs the
    // width to be settled already.
    if (p_axis == Axis::Horizontal) return;
    float height = PaddingAlong(Axis::Vertical);
    for (const Row& row : Rows()) height += row.height + Gap;
    // The loop adds a Gap after the last row too, which is taken off here. Without any rows the
    // sum could drop below zero, hence the limit.
    const float whole = std::max(0.0f, height - Gap);
    _wish[1] = {whole, whole, -1};
  }

  void ApplyLayout(Axis p_axis) override {
    const std::vector<Row> rows = Rows();
    if (p_axis == Axis::Horizontal) {
      for (const Row& row : rows) {
        float left = _padding.left;
        // Shares the spare width equally: 1000 of room and a row of 900 with three cards give each
        // 33.3 more. A card that is too wide stands alone in its row and gets a negative share:
        // 400 in a room of 300 shrinks to 300.
        const float more = (RoomAlong(p_axis) - PaddingAlong(p_axis) - row.width) / static_cast<float>(row.cards.size());
        for (Rectangle* card : row.cards) {
          const float width = LayoutSizeOf(*card, p_axis).minimum + more;
          Place(*card, p_axis, left, width);
          left += width + Gap;
        }
      }
      return;
    }
    // Room and wish both include the padding, so the difference is what is left over: 600 against
    // 500 with two rows gives each 50 more. If room is short the rows keep their height, and the
    // lower limit of 1 avoids a division by zero without cards.
    const float more = std::max(0.0f, RoomAlong(p_axis) - _wish[1].preferred) / std::max(1.0f, static_cast<float>(rows.size()));
    float top = _padding.top;
    for (const Row& row : rows) {
      for (Rectangle* card : row.cards) Place(*card, p_axis, top, row.height + more);
      top += row.height + more + Gap;
    }
  }

 private:
  // Made anew for each pass; the card pointers are borrowed from the layout's children.
  struct Row {
    std::vector<Rectangle*> cards;
    float width = 0;  // the least one, with gaps
    float height = 0;
  };
  std::vector<Row> Rows() const {
    const float room = RoomAlong(Axis::Horizontal) - PaddingAlong(Axis::Horizontal);
    std::vector<Row> rows;
    for (Rectangle* card : Children()) {
      const float width = LayoutSizeOf(*card, Axis::Horizontal).minimum;
      // A card opens a new row when it no longer fits with its gap. The check for empty has to
      // come first, because back() needs a row, and the 0.01 keeps rounding errors from breaking a
      // row that just fits. The card is added below in either case, so a row holds at least one.
      if (rows.empty() || rows.back().width + Gap + width > room + 0.01f) {
        rows.push_back({{}, width});
      } else {
        rows.back().width += Gap + width;
      }
      rows.back().cards.push_back(card);
      rows.back().height = std::max(rows.back().height, LayoutSizeOf(*card, Axis::Vertical).preferred);
    }
    return rows;
  }
};

}  // namespace

float FieldOfView(const Camera& p_camera, float p_height, float p_leastWidth) {
  const float aspect = static_cast<float>(p_camera.PixelWidth()) / static_cast<float>(p_camera.PixelHeight());
  // Turns an angle across the width into one along the height, by way of tan(height / 2) =
  // tan(width / 2) / aspect. With a height of 35 and a least width of 40, an aspect of 16:9 needs
  // 23.1, so 35 stays; an aspect of 0.5 needs 72.1, which wins.
  const float forWidth = 2 * std::atan(std::tan(p_leastWidth / 2 * DegreesToRadians) / aspect) / DegreesToRadians;
  return std::max(p_height, forWidth);
}

Camera& AddCamera(SceneObject* p_parent, Vector3 p_from, Vector3 p_to, float p_height, float p_leastWidth) {
  auto& camera = SceneObject::Create("Camera", p_parent).AddComponent<Camera>();
  camera.Object().SetTag("MainCamera");
  camera.Object().SetLocalPosition(p_from);
  // With a parent, both points are given in its space. SetLocalPosition takes that as it is, but
  // LookAt needs a point in the world.
  camera.Object().LookAt(p_parent ? p_parent->ToWorld(p_to) : p_to);
  // Runs again long after this function has returned, so the angles are copied and the camera is
  // held by reference.
  const auto fit = [&camera, p_height, p_leastWidth] {
    camera.fieldOfView = FieldOfView(camera, p_height, p_leastWidth);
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
  const auto fit = [&scaler, &canvas, &safe] {
    const Screen& screen = Screen::Current();
    const auto width = static_cast<float>(screen.Width());
    const auto height = static_cast<float>(screen.Height());
    // Long screens belong to phones: small, so that fewer units fit.
    const bool isPhone = std::max(width, height) > 1.9f * std::min(width, height);
    // A screen of 2400 by 1080 has a ratio of 2.22 and gets 460 units; 1920 by 1080 has 1.78 and
    // gets 720.
    const float units = isPhone ? 460.0f : 720.0f;
    // Counts the units along the shorter side, whichever way the screen is turned: 720 units over
    // 1080 pixels make a scale of 1.5.
    scaler.SetMatchHeight(width > height ? 1 : 0);
    scaler.SetReferenceResolution({units, units});
    const Rect area = screen.SafeArea();
    // Read after the scaler is set, since it turns the pixels of the safe area into units: at 1.5,
    // an inset of 90 pixels becomes 60 units.
    const float scale = canvas.ScaleFactor();
    safe.Fill(area.x / scale, (height - area.Max().y) / scale, (width - area.Max().x) / scale, area.y / scale);
  };
  Screen::Current().Changed.Add(scaler, fit);
  fit();
  return safe.Object();
}

SceneObject& AddPage() {
  SceneObject& safe = AddCanvas("Page", 0);
  // Belongs to the canvas instead of the safe area, so that it reaches the edges of the screen.
  // Index 0 puts it behind the content.
  auto& ground = CreateElement<Picture>("Ground", safe.Parent());
  ground.Object().SetSiblingIndex(0);
  ground.GetRectangle().Fill();
  ground.SetGradient(Gradient(Night, Color::Hex(0x111b2e)), 90);
  Rectangle& page = CreateRectangle("Content", &safe);
  page.Fill(Gap, BarHeight, Gap, Gap);
  return page.Object();
}

SceneObject& AddCards() {
  Rectangle& page = *AddPage().FindComponent<Rectangle>();
  // Takes back the insets from AddPage, so that cards can scroll through the whole page. The same
  // distances return as padding of the CardRows below.
  page.Fill();
  // Invisible, but it takes touches in the gaps between cards, where dragging would otherwise find
  // nothing to hit.
  auto& touched = page.Object().AddComponent<Picture>();
  touched.SetColor(Color::Clear());
  touched.SetTouchTarget(true);
  Rectangle& cards = CreateRectangle("Cards", &page.Object());
  // Hangs from the top edge at full width, with the pivot there as well, so that more height grows
  // downwards.
  cards.SetAnchors({0, 1}, {1, 1});
  cards.SetPivot({0.5f, 1});
  cards.SetSizeDelta({});
  cards.SetAnchoredPosition({});
  cards.Object().AddComponent<CardRows>().SetPadding({Gap, BarHeight, Gap, Gap});
  cards.Object().AddComponent<SizeFitter>().SetVerticalFit(SizeFit::Preferred);
  auto& wish = cards.Object().AddComponent<LayoutElement>();
  // The list is at least as high as the page. That gives CardRows spare height to hand out when
  // there are few cards, and it has to follow each change of the page's size.
  const auto fill = [&wish, &page] { wish.SetMinHeight(page.Height()); };
  page.Resized.Add(wish, fill);
  fill();
  page.Object().AddComponent<ScrollView>().SetContent(cards);
  return cards.Object();
}

SceneObject& AddCard(SceneObject& p_cards, const std::string& p_title, float p_leastWidth) {
  Picture& card = AddPanel(p_cards, CardColor, 20);
  card.SetBorder(1, Color::White().WithAlpha(0.06f));
  auto& column = card.Object().AddComponent<VerticalGroup>();
  column.SetStretchesChildren(true, false);
  column.SetPadding(Padding::All(Inset));
  column.SetSpacing(12);
  // CardRows reads this minimum to decide how many cards go in a row, and then widens them.
  card.Object().AddComponent<LayoutElement>().SetMinWidth(p_leastWidth);
  if (!p_title.empty()) AddText(card.Object(), p_title, 14, SoftInk, Fonts::SemiBold);
  return card.Object();
}

SceneObject& AddColumn(SceneObject& p_parent, float p_spacing) {
  auto& column = CreateElement<VerticalGroup>("Column", &p_parent);
  column.SetStretchesChildren(true, false);
  column.SetSpacing(p_spacing);
  return column.Object();
}

SceneObject& AddRow(SceneObject& p_parent, float p_spacing) {
  auto& row = CreateElement<HorizontalGroup>("Row", &p_parent);
  row.SetChildAlignment(ChildAlignment::MiddleLeft);
  row.SetSpacing(p_spacing);
  return row.Object();
}

void AddSpace(SceneObject& p_row) {
  // Takes up the free width of the row, which pushes the elements after it to the far end.
  CreateElement<LayoutElement>("Space", &p_row).SetFlexibleWidth(1);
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

void SetWish(Graphic& p_element, Vector2 p_size) {
  // Reuses a LayoutElement that is already there, so SetWish and Stretch can be combined in either
  // order. A size of 0 or less leaves that axis as it was: {0, 165} sets just the height.
  auto& wish = p_element.Object().GetOrAddComponent<LayoutElement>();
  if (p_size.x > 0) {
    wish.SetMinWidth(p_size.x);
    wish.SetPreferredWidth(p_size.x);
  }
  if (p_size.y > 0) {
    wish.SetMinHeight(p_size.y);
    wish.SetPreferredHeight(p_size.y);
  }
}

void Stretch(Graphic& p_element) {
  p_element.Object().GetOrAddComponent<LayoutElement>().SetFlexibleWidth(1);
}

Label& AddCaption(Graphic& p_element, const std::string& p_text, float p_size, const Color& p_color,
                  std::string_view p_font) {
  Label& label = AddText(p_element.Object(), p_text, p_size, p_color, p_font);
  // Lies over the whole element, so that the centred text sits in its middle.
  label.GetRectangle().Fill();
  label.SetAlignment(TextAlignment::Centre());
  label.SetWrap(false);
  return label;
}

}  // namespace orlax::Gallery
