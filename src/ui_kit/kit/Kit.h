#pragma once

#include <concepts>
#include <functional>
#include <optional>
#include <type_traits>

#include "engine/interface/Label.h"
#include "engine/interface/LayoutGroups.h"
#include "engine/interface/Pictogram.h"
#include "engine/interface/Picture.h"
#include "engine/scene/Template.h"
#include "ui_kit/controls/CustomHoverButton.h"
#include "ui_kit/kit/Icons.h"
#include "ui_kit/kit/TextKey.h"
#include "ui_kit/styles/Styles.h"

namespace orlax {
class BadgeView;
class Fold;
}  // namespace orlax

/// What screens are built from. A function adds one thing below an element, or with `On` to the element itself, and
/// gives back what it added; a recipe keeps what its view needs:
///
///   using namespace Kit;
///
///   const Template<PointRow> PointRowTemplate("Point", [](SceneObject& p_row, PointRow& p_view) {
///     RowOn(p_row, {.ground = Ground::Row, .pad = {12, 0}, .gap = 8, .height = 40});
///     p_view._score = Text(p_row, Type::Strong);
///     Share(p_view._score);
///     Text(p_row, Type::Small, "Score_Replay", Paint::Soft);
///     Icon(p_row, Icons::Play);
///     OnTap(p_row, p_view, &PointRow::Play);
///   });
///
///   SceneObject& screen = ScreenOn(object, 10);
///   SceneObject& panel = Column(screen, {.ground = Ground::Night, .pad = 16, .gap = 8, .width = 316});
///   PlaceAt(panel, Spot::MiddleCentre);
///   Text(panel, Type::Title, "MainView_Timeline_Button");
///   SceneObject& points = List(panel, {.gap = 4, .height = 240});
///   for (const Point& point : set.points) PointRowTemplate(points).Show(point);
///
/// Sizes are units: the screen's short side has 375 or more, its long side 680 or more. Screens are mirrored by
/// themselves in languages that are written from right to left, and "left" then means where lines begin.
namespace orlax::Kit {

/// Where something goes. Scene objects, components and references to either stand for the element.
class Element {
 public:
  Element(SceneObject& p_object) : _object(&p_object) {}
  Element(const Component& p_component) : _object(&p_component.Object()) {}
  template <class T>
  Element(const Ref<T>& p_reference) : Element(*p_reference) {}

  SceneObject& Object() const { return *_object; }

 private:
  SceneObject* _object;
};

using Spot = ChildAlignment;

// --- Places

struct Room {
  Ground ground = Ground::None;
  Padding pad = {};
  float gap = 0;                // between those within
  float width = 0, height = 0;  // 0 goes by what is within
  /// Where those within stand. In a column without one, they take its whole width.
  std::optional<Spot> align = {};
  /// Left and right stay as they are in all languages, for what belongs to a player's side.
  bool keepsSides = false;
};
SceneObject& Row(Element, const Room& = {});
SceneObject& Column(Element, const Room& = {});
void RowOn(Element, const Room& = {});
void ColumnOn(Element, const Room& = {});
/// A column that scrolls, in the room that is left. Gives back the column; its ScrollView is on the parent.
SceneObject& List(Element, const Room& = {});
/// The same from left to right.
SceneObject& Strip(Element, const Room& = {});
/// Takes what is left in its row or column.
void Share(Element);
/// Pushes apart what stands beside it.
void Space(Element);
/// Gives an element a size, whatever is within; 0 leaves a side as it is.
void SetSize(Element, float p_width, float p_height);

/// A canvas on the element, with a colour over the whole screen. Gives back the room that no notch covers, 12 from its
/// edges. Higher orders lie in front.
SceneObject& ScreenOn(Element, int p_order, Paint = Paint::Clear);
/// As large as its content, at a place within its parent and so far from there towards the middle. It gets no wider
/// than the parent has room: then texts break into lines or shrink, where they can. Rows and columns leave it alone.
void PlaceAt(Element, Spot, Vector2 p_distance = {});
/// Back among its neighbours in a row or a column, for what stands elsewhere only on some screens.
void PlaceInRow(Element);
/// Along a whole edge of the parent, but for that much at both ends.
void PlaceAt(Element, Edge, float p_distance = 0, float p_ends = 0);
/// Over the whole parent but for margins.
void Cover(Element, Padding = {});
/// For what has another place on a screen that is held upright. Called now, and whenever the screen changes:
///
///   Arrange(button, [&button](bool p_isUpright) { PlaceAt(button, Spot::LowerRight, {0, p_isUpright ? 52.0f : 0}); });
void Arrange(Element p_owner, std::function<void(bool p_isUpright)>);

/// Opens and closes a column; it is open at the start.
Fold& FoldOn(Element p_column);

// --- What is seen

/// A text that follows the language.
Label& Text(Element, Type, TextKey, Paint = Paint::Ink);
/// One for names and figures, which the view writes.
[[nodiscard]] Label& Text(Element, Type, Paint = Paint::Ink);
void Translate(Label&, TextKey);
/// Gives a text of one line smaller letters where it has no room, down to a size; then it ends with "…".
void Shrink(Label&, float p_least = 9);
Pictogram& Icon(Element, const IconShape&, float p_size = 20, Paint = Paint::Ink);
Picture& GroundOn(Element, Ground);
/// A round picture of somebody, to be given its texture.
[[nodiscard]] Picture& Photo(Element, float p_size);
/// Three dots in a row, which pulse in turn while something is on its way.
void WaitingDots(Element p_row, float p_size = 7, Paint = Paint::Ink);
/// A line around an element, over all that is within.
[[nodiscard]] Picture& Contour(Element, Paint = Paint::Accent);
/// A word on its colour, such as "BREAK POINT"; hidden until it has one.
[[nodiscard]] BadgeView& Badge(Element);

// --- What is pressed

/// How much a button wants to be seen.
enum class Press : std::uint8_t { Main, Quiet, Bare };
/// Main ones are 44 high; one main button a screen is enough. Marked as selected, the others look like it. Long texts
/// get smaller before a button leaves its room.
[[nodiscard]] CustomHoverButton& TextButton(Element, Press, TextKey, const IconShape& = {});
/// The text is what a screen reader says in place of the icon.
[[nodiscard]] CustomHoverButton& IconButton(Element, Press, const IconShape&, TextKey p_spoken);
/// Makes an element a button, which looks as before.
CustomHoverButton& ButtonOn(Element);
/// Makes a row one of several to choose from: in the accent's colours, with its text, while it is the selected one.
CustomHoverButton& ChoiceOn(Element, Label& p_text, Paint p_ground = Paint::Raised,
                            std::optional<Paint> p_underPointer = {});

/// What a tap on an element does. Any element can be tapped:
///
///   OnTap(card, p_view, &GameCard::Expand);
///   OnTap(button, p_view, &Menu::Choose, StatisticsMode::Serves);
///   OnTap(TextButton(panel, Press::Main, "Close_Btn"), p_view, [&p_view] { p_view.CloseClicked.Raise(); });
template <class View, class Operation, class... Values>
CustomHoverButton& OnTap(Element p_element, View& p_view, Operation p_operation, Values... p_values) {
  CustomHoverButton& button = ButtonOn(p_element);
  if constexpr (sizeof...(Values) == 0) {
    button.Clicked.Add(p_view, p_operation);
  } else {
    button.Clicked.Add(p_view, [&p_view, p_operation, p_values...] { std::invoke(p_operation, p_view, p_values...); });
  }
  return button;
}

}  // namespace orlax::Kit
