/*
 * Shows the kit's letters, colours, icons, buttons and badges on one page, in four titled cards.
 * The first three cards are filled from the constant tables at the top, so a new entry in a table
 * appears on the page without further code. The colours and icons pass through a shared grid
 * helper that breaks a table into rows and leaves the drawing of each entry to its caller. The
 * buttons and badges are written out directly.
 */
#include <array>

#include "gallery/GalleryPages.h"
#include "ui_kit/kit/BadgeView.h"
#include "ui_kit/kit/Kit.h"

namespace orlax {

using namespace Kit;

namespace {

struct Swatch {
  const char* name;
  Paint paint;
};
// The array's size is deduced from its entries, so no count needs changing. The 12 entries fill
// four rows of three.
constexpr std::array Swatches{
    Swatch{"Accent", Paint::Accent},
    Swatch{"Ink", Paint::Ink},
    Swatch{"Soft", Paint::Soft},
    Swatch{"Night", Paint::Night},
    Swatch{"Card", Paint::Card},
    Swatch{"Raised", Paint::Raised},
    Swatch{"Key point", Paint::KeyPoint},
    Swatch{"Live", Paint::Live},
    Swatch{"Break point", Paint::BreakPoint},
    Swatch{"Set point", Paint::SetPoint},
    Swatch{"Match point", Paint::MatchPoint},
    Swatch{"Replay", Paint::Replay},
};

struct Specimen {
  const char* name;
  Type type;
};
// The sizes in these names are plain text. The size drawn comes from the type, so a change there
// has to be repeated here by hand.
constexpr std::array Specimens{
    Specimen{"Large 28", Type::Headline}, Specimen{"Title 22", Type::Title}, Specimen{"Score 18", Type::Score},
    Specimen{"Strong 14", Type::Strong},  Specimen{"Plain 13", Type::Plain}, Specimen{"Small 11", Type::Small},
    Specimen{"CAPS 9", Type::Caps},
};

// The 42 icons make six full rows of seven.
constexpr std::array Drawings{
    Icons::Play,      Icons::Pause,      Icons::Previous,    Icons::Next,      Icons::Replay,   Icons::Live,
    Icons::Timeline,  Icons::Statistics, Icons::Camera,      Icons::Target,    Icons::Activity, Icons::Layers,
    Icons::ArrowLeft, Icons::ArrowRight, Icons::ChevronDown, Icons::ChevronUp, Icons::Close,    Icons::Check,
    Icons::Plus,      Icons::Minus,      Icons::Search,      Icons::Settings,  Icons::Info,     Icons::Help,
    Icons::User,      Icons::Users,      Icons::Star,        Icons::Pin,       Icons::Eye,      Icons::Zap,
    Icons::Clock,     Icons::Globe,      Icons::Lock,        Icons::Alert,     Icons::Offline,  Icons::Reload,
    Icons::Sound,     Icons::SoundOff,   Icons::Maximize,    Icons::Share,     Icons::Exit,     Icons::ExternalLink,
};

/// As many rows as needed, with so many in each.
template <class List, class F>
void AddGrid(Element p_parent, const List& p_things, std::size_t p_inRow, float p_gap, F p_add) {
  Ref<SceneObject> row;
  for (std::size_t i = 0; i < p_things.size(); ++i) {
    // Index 0 always opens a row, so the reference is set before its first use. With 12 things and
    // 3 in a row, rows open at 0, 3, 6 and 9. An empty list makes no row, and p_inRow must not be
    // 0, as it is the divisor.
    if (i % p_inRow == 0) row = Row(p_parent, {.gap = p_gap});
    p_add(*row, p_things[i]);
  }
}

// Returns the column itself, so whatever the caller adds comes below the title.
SceneObject& AddCard(Element p_parent, const char* p_title, float p_width) {
  SceneObject& card = Column(p_parent, {.ground = Ground::Card, .pad = 14, .gap = 10, .width = p_width});
  Text(card, Type::Caps, Paint::Soft).SetText(p_title);
  return card;
}

}  // namespace

void BuildStylePage() {
  SceneObject& screen = ScreenOn(SceneObject::Create("Style"), 0, Paint::Night);
  SceneObject& page = Strip(screen, {.pad = {0, 48, 0, 0}, .gap = 12, .align = Spot::UpperLeft});
  Cover(*page.Parent());

  SceneObject& letters = AddCard(page, "LETTERS", 196);
  for (const Specimen& specimen : Specimens) Text(letters, specimen.type).SetText(specimen.name);

  SceneObject& paints = AddCard(page, "COLOURS", 236);
  AddGrid(paints, Swatches, 3, 8, [](SceneObject& p_row, const Swatch& p_swatch) {
    SceneObject& swatch = Column(p_row, {.gap = 3, .width = 64});
    Picture& color = GroundOn(Row(swatch, {.height = 30}), Ground::Row);
    color.SetColor(p_swatch.paint);
    // The thin border keeps the edge visible when a paint is close to the colour of the card
    // behind it.
    color.SetBorder(1, Paint::Ink.WithAlpha(0.12f));
    Text(swatch, Type::Small, Paint::Soft).SetText(p_swatch.name);
  });

  SceneObject& icons = AddCard(page, "ICONS", 282);
  AddGrid(icons, Drawings, 7, 14, [](SceneObject& p_row, const IconShape& p_icon) { Icon(p_row, p_icon, 24); });

  SceneObject& presses = AddCard(page, "BUTTONS", 0);
  // State 1 selects the button, 2 disables it, and any other value leaves it at rest.
  const auto state = [](CustomHoverButton& p_button, int p_state) {
    if (p_state == 1) p_button.SelectManually();
    if (p_state == 2) p_button.DisableButton();
  };
  for (const Press press : {Press::Main, Press::Quiet, Press::Bare}) {
    SceneObject& row = Row(presses, {.gap = 8});
    // The index doubles as the state, so each kind of button appears at rest, selected and
    // disabled, in that order.
    for (int i = 0; i < 3; ++i) {
      state(TextButton(row, press, "Retry_Btn"), i);
    }
    state(IconButton(row, press, Icons::Play, "Replay_Next_Point"), 0);
  }
  // The word stays the same on all five badges, so that only the paints differ.
  SceneObject& badges = Row(presses, {.gap = 6});
  Badge(badges).Show("Live", Paint::Live, Paint::Ink);
  Badge(badges).Show("Live", Paint::BreakPoint);
  Badge(badges).Show("Live", Paint::SetPoint);
  Badge(badges).Show("Live", Paint::MatchPoint);
  Badge(badges).Show("Live", Paint::Replay);
}

}  // namespace orlax
