/*
 * Builds interface elements on scene objects: rows, columns and scrolling lists, places at a spot
 * or an edge, texts, pictures and buttons. The functions add components to an element or make a
 * child and return it, and the larger ones are put together from the smaller. Sizes go through
 * LayoutElement wishes for a parent's group to read, while elements placed at a spot or an edge
 * leave that group and fit themselves to their content. Order matters: an element needs its parent
 * before Share or PlaceAt, its ground before Contour, and its children before Colored.
 */
#include "ui_kit/kit/Kit.h"

#include <utility>

#include "engine/animation/Animated.h"
#include "engine/core/Error.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Fitters.h"
#include "engine/interface/Mask.h"
#include "engine/interface/ScrollView.h"
#include "engine/render/Screen.h"
#include "ui_kit/controls/Accessibility.h"
#include "ui_kit/controls/AdaptiveSize.h"
#include "ui_kit/kit/BadgeView.h"
#include "ui_kit/kit/Fold.h"
#include "ui_kit/kit/ScreenFrame.h"
#include "ui_kit/translations/MivoLocalizedBehaviour.h"

namespace orlax::Kit {

namespace {

// Returns the rectangle an element already has, so it can be called again; the parent's layer is
// taken over only when one is first made.
Rectangle& RectangleOf(Element p_element) {
  SceneObject& object = p_element.Object();
  if (auto* known = object.FindComponent<Rectangle>()) return *known;
  if (object.Parent()) object.SetLayer(object.Parent()->Layer());
  auto& rectangle = object.AddComponent<Rectangle>();
  rectangle.OnTreeChange();  // an inactive one doesn't wake, but has its place all the same
  return rectangle;
}

template <class T>
T& Add(const char* p_name, Element p_parent) {
  return CreateElement<T>(p_name, &p_parent.Object());
}

LayoutElement& WishOf(Element p_element) {
  return p_element.Object().GetOrAddComponent<LayoutElement>();
}

// Looks at the direct parent only; null means that no group there sets this element's place.
const LinearGroup* GroupAround(Element p_element) {
  const SceneObject* parent = p_element.Object().Parent();
  return parent ? parent->FindComponent<LinearGroup>() : nullptr;
}

/// Stands by itself from now on, whatever group its parent has.
Rectangle& Free(Element p_element) {
  Rectangle& rectangle = RectangleOf(p_element);
  if (GroupAround(p_element)) WishOf(p_element).SetIgnoresLayout(true);
  return rectangle;
}

// Sets both axes, so a later placement replaces what an earlier one fitted.
void FitInto(Element p_element, bool p_width, bool p_height, SizeFit p_widthFit = SizeFit::Preferred) {
  auto& fitter = p_element.Object().GetOrAddComponent<SizeFitter>();
  fitter.SetHorizontalFit(p_width ? p_widthFit : SizeFit::Unconstrained);
  fitter.SetVerticalFit(p_height ? SizeFit::Preferred : SizeFit::Unconstrained);
}

Vector2 AnchorOf(Spot p_spot) {
  // Relies on Spot running from the upper left, row by row: 5 gives column 2 and row 1, thus the
  // anchor (1, 0.5) in the middle of the right side.
  const int place = static_cast<int>(p_spot);
  return {static_cast<float>(place % 3) * 0.5f, 1 - static_cast<float>(place / 3) * 0.5f};
}

template <class Group>
Group& GroupOn(Element p_element, const Room& p_room) {
  RectangleOf(p_element);
  if (p_room.ground) GroundOn(p_element, p_room.ground);
  auto& group = p_element.Object().AddComponent<Group>();
  group.SetPadding(p_room.pad);
  group.SetSpacing(p_room.gap);
  SetSize(p_element, p_room.width, p_room.height);
  if (p_room.keepsSides) p_element.Object().AddComponent<KeepsSides>();
  return group;
}

/// A window on a row or a column that scrolls behind it.
SceneObject& Scrolling(Element p_parent, Axis p_axis, const Room& p_room) {
  // The window keeps ground, size and mask; the content within carries padding, gap and alignment
  // and moves.
  auto& window = Add<Picture>("List", p_parent);
  window.SetColor(Color::Clear());
  if (p_room.ground) GroundOn(window, p_room.ground);
  window.SetTouchTarget(true);  // also takes drags that begin between the rows
  window.Object().AddComponent<Mask>();
  SetSize(window, p_room.width, p_room.height);
  const bool isLevel = p_axis == Axis::Horizontal;
  if (!isLevel && p_room.height == 0) Share(window);
  if (isLevel && p_room.width == 0) WishOf(window).SetFlexibleWidth(1);  // no higher in a column either

  // The ground would be drawn twice, and a fixed size would keep the content from growing with its
  // rows.
  Room inner = p_room;
  inner.ground = Ground::None;
  inner.width = inner.height = 0;
  SceneObject& content = isLevel ? Row(window, inner) : Column(window, inner);
  Rectangle& place = RectangleOf(content);
  // A column spans the window's width and hangs from its top; a row spans the height and starts at
  // the left. The pivot lies on that starting side, so content grows away from it.
  place.SetAnchors({0, isLevel ? 0.0f : 1.0f}, {isLevel ? 0.0f : 1.0f, 1});
  place.SetPivot({isLevel ? 0.0f : 0.5f, isLevel ? 0.5f : 1.0f});
  place.SetSizeDelta({});
  place.SetAnchoredPosition({});
  FitInto(content, isLevel, !isLevel);
  auto& scroll = window.Object().AddComponent<ScrollView>();
  scroll.SetAxes(isLevel, !isLevel);
  scroll.SetContent(place);
  return content;
}

}  // namespace

// --- Places

void RowOn(Element p_element, const Room& p_room) {
  GroupOn<HorizontalGroup>(p_element, p_room).SetChildAlignment(p_room.align.value_or(Spot::MiddleLeft));
}

void ColumnOn(Element p_element, const Room& p_room) {
  auto& group = GroupOn<VerticalGroup>(p_element, p_room);
  group.SetChildAlignment(p_room.align.value_or(Spot::UpperLeft));
  // Without an alignment children fill the column's width; with one they keep their own and stand
  // where it says.
  group.SetStretchesChildren(!p_room.align, false);
}

SceneObject& Row(Element p_parent, const Room& p_room) {
  Rectangle& row = CreateRectangle("Row", &p_parent.Object());
  RowOn(row, p_room);
  return row.Object();
}

SceneObject& Column(Element p_parent, const Room& p_room) {
  Rectangle& column = CreateRectangle("Column", &p_parent.Object());
  ColumnOn(column, p_room);
  return column.Object();
}

SceneObject& List(Element p_parent, const Room& p_room) {
  return Scrolling(p_parent, Axis::Vertical, p_room);
}

SceneObject& Strip(Element p_parent, const Room& p_room) {
  return Scrolling(p_parent, Axis::Horizontal, p_room);
}

// Takes spare room along the parent's group, so the element must already stand there. With no
// group around it, the wish goes to the width.
void Share(Element p_element) {
  const LinearGroup* group = GroupAround(p_element);
  if (group && group->Direction() == Axis::Vertical) {
    WishOf(p_element).SetFlexibleHeight(1);
  } else {
    WishOf(p_element).SetFlexibleWidth(1);
  }
}

void Space(Element p_parent) {
  Share(CreateRectangle("Space", &p_parent.Object()));
}

// A size of 0 leaves that axis as it was. Otherwise minimum and preferred size are equal and
// nothing is flexible, so the wish is for exactly this size.
void SetSize(Element p_element, float p_width, float p_height) {
  if (p_width > 0) {
    LayoutElement& wish = WishOf(p_element);
    wish.SetMinWidth(p_width);
    wish.SetPreferredWidth(p_width);
    wish.SetFlexibleWidth(0);
  }
  if (p_height > 0) {
    LayoutElement& wish = WishOf(p_element);
    wish.SetMinHeight(p_height);
    wish.SetPreferredHeight(p_height);
    wish.SetFlexibleHeight(0);
  }
}

// The ground lies on the outer object, outside the safe area, while the returned room inside is
// where content belongs.
SceneObject& ScreenOn(Element p_element, int p_order, Paint p_ground) {
  SceneObject& object = p_element.Object();
  object.AddComponent<Canvas>().SetSortingOrder(p_order);
  RectangleOf(object);
  if (p_ground != Paint::Clear) object.AddComponent<Picture>().SetColor(p_ground);
  Rectangle& room = CreateRectangle("Safe area", &object);
  object.AddComponent<ScreenFrame>(room);
  return room.Object();
}

void PlaceAt(Element p_element, Spot p_spot, Vector2 p_distance) {
  Rectangle& place = Free(p_element);
  const Vector2 anchor = AnchorOf(p_spot);
  if (anchor.x != 0.5f && p_element.Object().FindComponent<KeepsSides>()) {
    throw ArgumentError(p_element.Object().Name() +
                        " keeps its sides and so turns about its middle: put it into a row " +
                        "that is placed at the side");
  }
  place.SetPivot(anchor);
  place.SetAnchors(anchor);
  // Distances count inwards: {16, 8} at the upper right becomes (-16, -8). On a centred axis they
  // count right and up.
  place.SetAnchoredPosition(
      {anchor.x > 0.5f ? -p_distance.x : p_distance.x, anchor.y > 0.5f ? -p_distance.y : p_distance.y});
  FitInto(p_element, true, true, SizeFit::Within);
}

// Undoes a free placement. A fitter left at work would set the size against the row's group.
void PlaceInRow(Element p_element) {
  if (auto* fitter = p_element.Object().FindComponent<SizeFitter>()) {
    fitter->SetHorizontalFit(SizeFit::Unconstrained);
    fitter->SetVerticalFit(SizeFit::Unconstrained);
  }
  WishOf(p_element).SetIgnoresLayout(false);
}

// Stretches along the edge and takes its thickness from the content. With ends of 16 in a parent
// 400 wide, the width is 400 - 32 = 368.
void PlaceAt(Element p_element, Edge p_edge, float p_distance, float p_ends) {
  Rectangle& place = Free(p_element);
  const bool isLevel = p_edge == Edge::Top || p_edge == Edge::Bottom;
  const float side = p_edge == Edge::Top || p_edge == Edge::Right ? 1.0f : 0.0f;
  const float inward = side > 0 ? -p_distance : p_distance;
  place.SetPivot(isLevel ? Vector2{0.5f, side} : Vector2{side, 0.5f});
  place.SetAnchors(isLevel ? Vector2{0, side} : Vector2{side, 0}, isLevel ? Vector2{1, side} : Vector2{side, 1});
  place.SetSizeDelta(isLevel ? Vector2{-2 * p_ends, 0} : Vector2{0, -2 * p_ends});
  place.SetAnchoredPosition(isLevel ? Vector2{0, inward} : Vector2{inward, 0});
  FitInto(p_element, !isLevel, isLevel);
}

void Cover(Element p_element, Padding p_margins) {
  Free(p_element).Fill(p_margins.left, p_margins.top, p_margins.right, p_margins.bottom);
}

// Runs at once and again when the screen changes, with true for upright; a square screen counts as
// level. The subscription is tied to the owner's object.
void Arrange(Element p_owner, std::function<void(bool)> p_arrange) {
  const auto arrange = [arranged = std::move(p_arrange)] {
    arranged(Screen::Current().Height() > Screen::Current().Width());
  };
  Screen::Current().Changed.Add(p_owner.Object(), arrange);
  arrange();
}

Fold& FoldOn(Element p_column) {
  SceneObject& column = p_column.Object();
  Rectangle& window = CreateRectangle("Fold", column.Parent());
  // The window takes the column's index before the column moves into it, so the fold stands where
  // the column stood.
  window.Object().SetSiblingIndex(column.SiblingIndex());
  column.SetParent(&window.Object());
  Rectangle& place = RectangleOf(column);
  // Hung from the top, the column keeps its full height while the masked window shrinks over it
  // from below.
  place.SetPivot({0.5f, 1});
  place.SetAnchors({0, 1}, {1, 1});
  place.SetSizeDelta({});
  place.SetAnchoredPosition({});
  FitInto(column, false, true);
  window.Object().AddComponent<Mask>();
  return window.Object().AddComponent<Fold>(place);
}

// --- What is seen

Label& Text(Element p_parent, Type p_type, Paint p_paint) {
  auto& label = Add<Label>("Text", p_parent);
  p_type.ApplyTo(label);
  label.SetColor(p_paint);
  // Within a column that has its content in the middle or at its end, lines stand there, too.
  const auto* column = p_parent.Object().FindComponent<VerticalGroup>();
  // The same numbering as in AnchorOf: spot 8 leaves 2, so TextColumn must run from left to right,
  // too.
  const int side = column ? static_cast<int>(column->ChildAlignment()) % 3 : 0;
  label.SetAlignment({TextRow::Middle, static_cast<TextColumn>(side)});
  return label;
}

Label& Text(Element p_parent, Type p_type, TextKey p_key, Paint p_paint) {
  Label& label = Text(p_parent, p_type, p_paint);
  Translate(label, p_key);
  return label;
}

// The present size becomes the upper limit, so give the label its type before. Text that doesn't
// fit at p_least ends in an ellipsis.
void Shrink(Label& p_label, float p_least) {
  TextFormat format = p_label.Format();
  format.overflow = TextOverflow::Ellipsis;
  format.autoSize = true;
  format.minSize = p_least;
  format.maxSize = format.size;
  p_label.SetFormat(format);
}

// One component per label: a second call changes the key instead of adding another.
void Translate(Label& p_label, TextKey p_key) {
  p_label.Object().GetOrAddComponent<MivoLocalizedRichText>().SetTranslationName(std::string(p_key.Key()));
}

Pictogram& Icon(Element p_parent, const IconShape& p_icon, float p_size, Paint p_paint) {
  auto& icon = Add<Pictogram>("Icon", p_parent);
  icon.SetIcon(p_icon);
  icon.SetSize(p_size);
  icon.SetColor(p_paint);
  SetSize(icon, p_size, p_size);
  return icon;
}

Picture& GroundOn(Element p_element, Ground p_ground) {
  RectangleOf(p_element);
  auto& picture = p_element.Object().GetOrAddComponent<Picture>();
  p_ground.ApplyTo(picture);
  return picture;
}

Picture& Photo(Element p_parent, float p_size) {
  auto& photo = Add<Picture>("Photo", p_parent);
  // Half the side makes a circle: 20 for a photo of 40.
  photo.SetCornerRadius(p_size / 2);
  SetSize(photo, p_size, p_size);
  return photo;
}

void WaitingDots(Element p_row, float p_size, Paint p_paint) {
  // The dots start 0.15 seconds apart within a swing of 0.4, so the fading runs along the row.
  for (const float delay : {0.0f, 0.15f, 0.3f}) {
    Picture& dot = Photo(p_row, p_size);
    dot.SetColor(p_paint);
    Tween::To(dot, Animated::Alpha, 0.3f, 0.4f).With(Ease::InOutSine).After(delay).BackAndForth();
  }
}

Picture& Contour(Element p_element, Paint p_paint) {
  auto& line = Add<Picture>("Contour", p_element);
  Cover(line);
  line.SetColor(Color::Clear());
  line.SetBorder(2, p_paint);
  // Copied once: a ground that gets other corners later doesn't change the line.
  if (const auto* ground = p_element.Object().FindComponent<Picture>()) line.SetCornerRadii(ground->CornerRadii());
  return line;
}

BadgeView& Badge(Element p_parent) {
  // The ground gives the row the picture that BadgeView colours in Show.
  SceneObject& badge = Row(p_parent, {.ground = Ground::Badge, .pad = {6, 2}});
  badge.SetName("Badge");
  badge.SetActive(false);
  return badge.AddComponent<BadgeView>(Text(badge, Type::Caps));
}

// --- What is pressed

namespace {

struct PressLook {
  Ground ground;
  Paint paint, ink;
  float height;
};

constexpr PressLook LookOf(Press p_press) {
  switch (p_press) {
    case Press::Main:
      return {Ground::Accent, Paint::Accent, Paint::OnAccent, 44};
    case Press::Quiet:
      return {Ground::Raised, Paint::Raised, Paint::Ink, 40};
    case Press::Bare:
      // Bare goes on to the return below, whose clear paint shows no ground until the button is
      // lit or selected.
      break;
  }
  return {Ground::Raised, Paint::Clear, Paint::Ink, 40};
}

/// A button whose ground and ink show its state.
CustomHoverButton& Colored(SceneObject& p_row, const PressLook& p_look) {
  // Scales the ground's own alpha, so a clear ground stays clear when disabled: 0 * 0.4 = 0.
  constexpr float Unusable = 0.4f;
  CustomHoverButton& button = ButtonOn(p_row);
  button._BounceEffect = true;
  button._BounceSize = 1.05f;
  const Color ground = p_look.paint, ink = p_look.ink;
  const Color lit = p_look.paint == Paint::Accent ? Lerp(ground, Color::White(), 0.25f) : Color(Paint::KeyPoint);
  button.entries.push_back({.targetGraphicToColor = p_row.FindComponent<Picture>(),
                            .normalColor = ground,
                            .highlightedColor = lit,
                            .pressedColor = lit,
                            .selectedColor = Paint::Accent,
                            .disabledColor = ground.WithAlpha(ground.a * Unusable)});
  // Children added after this get no entry and don't change colour, so icon and text must be made
  // first.
  for (int i = 0; i < p_row.ChildCount(); ++i) {
    button.entries.push_back({.targetGraphicToColor = p_row.Child(i).FindComponent<Graphic>(),
                              .normalColor = ink,
                              .selectedColor = Paint::OnAccent,
                              .disabledColor = ink.WithAlpha(Unusable)});
  }
  button.UpdateColor();
  return button;
}

}  // namespace

CustomHoverButton& ButtonOn(Element p_element) {
  SceneObject& object = p_element.Object();
  if (auto* known = object.FindComponent<CustomHoverButton>()) return *known;
  RectangleOf(p_element);
  // The button takes a graphic as its target; a clear picture serves where the element has none.
  if (!object.FindComponent<Graphic>()) object.AddComponent<Picture>().SetColor(Color::Clear());
  auto& button = object.AddComponent<CustomHoverButton>();
  button.SetTargetGraphic(object.FindComponent<Graphic>());
  return button;
}

CustomHoverButton& ChoiceOn(Element p_element, Label& p_text, Paint p_ground, std::optional<Paint> p_underPointer) {
  CustomHoverButton& button = ButtonOn(p_element);
  button.entries = {{.targetGraphicToColor = p_element.Object().FindComponent<Picture>(),
                     .normalColor = p_ground,
                     .selectedColor = Paint::Accent},
                    {.targetGraphicToColor = p_text, .normalColor = Paint::Ink, .selectedColor = Paint::OnAccent}};
  // The ground's entry must stay first, since front() picks it.
  if (p_underPointer) button.entries.front().highlightedColor = *p_underPointer;
  return button;
}

CustomHoverButton& TextButton(Element p_parent, Press p_press, TextKey p_key, const IconShape& p_icon) {
  const PressLook look = LookOf(p_press);
  SceneObject& row = Row(p_parent, {.ground = look.ground, .pad = {20, 0}, .gap = 8, .align = Spot::MiddleCentre});
  row.SetName(std::string(p_key.Key()));  // the same in all languages
  SetSize(row, 0, look.height);
  if (p_press == Press::Main) row.AddComponent<AdaptiveButtonSize>().ResizeInHeightOnly = true;
  if (p_icon) Icon(row, p_icon, 18);
  Shrink(Text(row, Type::Strong, p_key));
  return Colored(row, look);
}

CustomHoverButton& IconButton(Element p_parent, Press p_press, const IconShape& p_icon, TextKey p_spoken) {
  const PressLook look = LookOf(p_press);
  SceneObject& row = Row(p_parent, {.ground = look.ground, .align = Spot::MiddleCentre});
  SetSize(row, look.height, look.height);
  Icon(row, p_icon);
  row.AddComponent<AccessibilityElement>(std::string(p_spoken.Key()));
  return Colored(row, look);
}

}  // namespace orlax::Kit
