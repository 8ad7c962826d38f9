#pragma once

#include <string>
#include <string_view>

#include "engine/render/Camera.h"
#include "engine/text/Font.h"
#include "screens/View.h"
#include "ui_kit/kit/Kit.h"

// What the gallery's pages have beside the kit: cards that fit any screen, texts and panels of any size and colour.
namespace orlax::Gallery {

using namespace Kit;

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

Label& AddText(SceneObject& p_parent, const std::string& p_text, float p_size, const Color& p_color = Paint::Ink,
               std::string_view p_font = Fonts::Medium);
Picture& AddPanel(SceneObject& p_parent, const Color& p_color, float p_radius = 0);
/// A text in the middle of an element.
Label& AddCaption(Graphic& p_element, const std::string& p_text, float p_size, const Color& p_color = Paint::Ink,
                  std::string_view p_font = Fonts::SemiBold);

}  // namespace orlax::Gallery
