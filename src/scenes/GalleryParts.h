#pragma once

#include <string>
#include <string_view>

#include "engine/interface/Label.h"
#include "engine/interface/LayoutGroups.h"
#include "engine/interface/Picture.h"
#include "engine/render/Camera.h"
#include "engine/text/Font.h"
#include "scenes/View.h"

// What the gallery's pages are made of: one look, and layouts that fit any screen.
namespace orlax::Gallery {

inline constexpr Color Night = Color::Hex(0x0a0f1a);
inline constexpr Color CardColor = Color::Hex(0x141d2d);
inline constexpr Color Raised = Color::Hex(0x243350);
inline constexpr Color Ink = Color::Hex(0xf4f7fb);
inline constexpr Color SoftInk = Color::Hex(0x9fb0c8);
inline constexpr Color Accent = Color::Hex(0xc9f24d);  // a tennis ball's
inline constexpr Color OnAccent = Color::Hex(0x121a08);
inline constexpr Color Blue = Color::Hex(0x3d7bff);
inline constexpr Color Violet = Color::Hex(0x8a5cff);
inline constexpr Color Coral = Color::Hex(0xff6f61);

inline constexpr float Gap = 16;        // between cards
inline constexpr float Inset = 20;      // within them
inline constexpr float BarHeight = 64;  // of the pages' names, at the top

/// The main camera of a page that shows the scene, with a view for wide screens and one for tall ones.
Camera& AddCamera(SceneObject* p_parent, const View& p_wide, const View& p_tall);
inline Camera& AddCamera(SceneObject* p_parent, const View& p_view) {
  return AddCamera(p_parent, p_view, p_view);
}

/// A canvas whose units look alike on all screens, and in it the part that no notch covers.
SceneObject& AddCanvas(const char* p_name, int p_sortingOrder);
/// The room of a page, below the bar.
SceneObject& AddPage();
/// The same as a column that scrolls when it needs more room than there is.
SceneObject& AddScrollingPage();
/// Room for cards: as many in a row as fit. Stretched ones share the height that is left on the page.
SceneObject& AddCards(SceneObject& p_page, bool p_stretch);
/// A column with a title. Cards in a row share what their least widths leave.
SceneObject& AddCard(SceneObject& p_cards, const std::string& p_title, float p_leastWidth);

/// A card that shows one thing, with its name below. Gives back the room for it.
SceneObject& AddSpecimen(SceneObject& p_cards, const std::string& p_name, Vector2 p_leastSize);

SceneObject& AddColumn(SceneObject& p_parent, float p_spacing);
SceneObject& AddRow(SceneObject& p_parent, float p_spacing);
/// Pushes apart what stands beside it in a row.
void AddSpace(SceneObject& p_row);

Label& AddText(SceneObject& p_parent, const std::string& p_text, float p_size, const Color& p_color = Ink,
               std::string_view p_font = Fonts::Medium);
Picture& AddPanel(SceneObject& p_parent, const Color& p_color, float p_radius = 0);
/// The size that a group gives to an element; 0 leaves a side to the content.
void SetWish(Graphic& p_element, Vector2 p_size);
/// Takes what is left in its group.
void Stretch(Graphic& p_element, Axis p_axis = Axis::Horizontal);
/// A text in the middle of an element.
Label& AddCaption(Graphic& p_element, const std::string& p_text, float p_size, const Color& p_color = Ink,
                  std::string_view p_font = Fonts::SemiBold);

}  // namespace orlax::Gallery
