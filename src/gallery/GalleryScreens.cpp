/*
 * Lays out a sample screen with a panel of three identical game cards at the lower left and a
 * message with two buttons at the lower right. In each game card a tap on the head folds the
 * points below it. The point rows come from a template that builds the parts and wires the tap,
 * after which the caller fills in the texts.
 */
#include <array>

#include "gallery/GalleryPages.h"
#include "ui_kit/kit/BadgeView.h"
#include "ui_kit/kit/Fold.h"
#include "ui_kit/kit/Kit.h"
#include "ui_kit/kit/ScreenFrame.h"

namespace orlax {

using namespace Kit;

namespace {

struct PointRow final : Component {
  Ref<Label> score, text;
  Ref<BadgeView> badge;
  Ref<Picture> contour;

  // The contour's own active flag is the only record of the choice, so a second tap takes it back,
  // and choosing one row leaves the others as they are.
  void Choose() { contour->Object().SetActive(!contour->Object().IsActiveSelf()); }
};

const Template<PointRow> PointRowTemplate("Point", [](SceneObject& p_row, PointRow& p_view) {
  RowOn(p_row, {.ground = Ground::Row, .pad = {12, 0}, .gap = 8, .height = 36});
  p_view.score = Text(p_row, Type::Strong);
  p_view.text = Text(p_row, Type::Small, Paint::Soft);
  Share(p_view.text);
  p_view.badge = Badge(p_row);
  Icon(p_row, Icons::Play, 14);
  p_view.contour = Contour(p_row);
  // Hidden at first, so that the first Choose shows it.
  p_view.contour->Object().SetActive(false);
  OnTap(p_row, p_view, &PointRow::Choose);
});

void AddGame(SceneObject& p_list) {
  SceneObject& game = Column(p_list, {.ground = Ground::Card, .pad = {8, 8}, .gap = 4});
  SceneObject& head = Row(game, {.pad = {6, 0}, .gap = 10, .height = 34});
  Text(head, Type::Caps, Paint::Accent).SetText("GAME 7");
  Space(head);
  Text(head, Type::Score).SetText("4 – 3");
  Icon(head, Icons::ChevronDown, 18, Paint::Soft);
  SceneObject& points = Column(game, {.gap = 4});
  const std::array<const char*, 4> scores{"15 – 0", "15 – 15", "30 – 40", "40 – 40"};
  for (const char* score : scores) {
    PointRow& row = PointRowTemplate(points);
    row.score->SetText(score);
    row.text->SetText("Ace, 204 km/h");
    // This compares pointers, not text. It holds because the loop variable is a copy of the
    // array's own element; an equal text from elsewhere need not match.
    if (score == scores[2]) row.badge->Show("Live", Paint::BreakPoint);
    // Uses the same toggle as a tap, which shows the contour because the template has just hidden
    // it.
    if (score == scores[1]) row.Choose();
  }
  // The head stands beside the points and not among them, so it can still be tapped to unfold
  // them.
  OnTap(head, FoldOn(points), &Fold::Toggle);
}

}  // namespace

void BuildScreensPage() {
  SceneObject& screen = ScreenOn(SceneObject::Create("Screen"), 0, Paint::Night);
  SceneObject& panel = Column(screen, {.ground = Ground::Night, .pad = 12, .gap = 10, .width = 300, .height = 290});
  PlaceAt(panel, Spot::LowerLeft);
  Text(panel, Type::Title, "MainView_3DStats_Button");
  SceneObject& games = List(panel, {.gap = 8});
  for (int i = 0; i < 3; ++i) AddGame(games);

  SceneObject& message = Column(screen, {.ground = Ground::Card, .pad = 20, .gap = 12, .width = 336});
  PlaceAt(message, Spot::LowerRight);
  Icon(message, Icons::Offline, 28, Paint::Accent);
  Text(message, Type::Title, "Geoblocking_Title");
  Text(message, Type::Body, "Loading_Too_Early_Desc", Paint::Soft);
  SceneObject& buttons = Row(message, {.gap = 8});
  Share(TextButton(buttons, Press::Main, "Retry_Btn", Icons::Reload));
  Share(TextButton(buttons, Press::Quiet, "Geoblocking_Button"));
}

}  // namespace orlax
