/*
 * Builds a page with canvases that stand in the scene: a scoreboard, a word on the ground and name
 * tags above two athletes. AddBoard makes each canvas, and the other helpers fill it with the same
 * parts that flat pages use. Everything but the court hangs on one turned stage, so places are
 * given relative to it.
 */
#include "engine/interface/Canvas.h"
#include "scenes/GalleryPages.h"
#include "scenes/GalleryParts.h"
#include "scenes/TennisCourtTemplate.h"

namespace orlax {

using namespace Gallery;

namespace {

/// A canvas in the scene with 100 units to a metre.
Canvas& AddBoard(SceneObject& p_stage, Vector3 p_place, Vector2 p_size) {
  auto& board = SceneObject::Create("Board", &p_stage).AddComponent<Canvas>(CanvasSpace::World);
  // Makes a unit a centimetre: the scoreboard's 420 by 168 become 4.2 by 1.68 m.
  board.Object().SetLocalScale(Vector3::One() * 0.01f);
  board.Object().SetLocalPosition(p_place);
  board.GetRectangle().SetSize(p_size);
  return board;
}

void AddScore(SceneObject& p_stage) {
  Picture& panel = AddPanel(AddBoard(p_stage, {0, 1.75f, 1.4f}, {420, 168}).Object(), Night.WithAlpha(0.92f), 18);
  panel.GetRectangle().Fill();
  panel.SetBorder(1.5f, Color::White().WithAlpha(0.14f));
  auto& rows = panel.Object().AddComponent<VerticalGroup>();
  rows.SetPadding({20, 12, 12, 12});
  rows.SetSpacing(8);
  rows.SetStretchesChildren(true, true);
  const struct {
    const char* name;
    const char* sets[3];
    const char* points;
    bool serves;
  } players[] = {{"HOLMQVIST", {"6", "3", "5"}, "40", true}, {"RINALDI", {"4", "6", "4"}, "30", false}};
  for (const auto& player : players) {
    SceneObject& row = AddRow(panel.Object(), 12);
    Label& name = AddText(row, player.name, 30, Ink, Fonts::DisplayBold);
    name.SetWrap(false);
    // The one who does not serve gets a clear ball, not none, so that both rows keep the same
    // layout.
    Picture& ball = AddPanel(row, player.serves ? Accent : Color::Clear(), 5);
    SetWish(ball, {10, 10});
    AddSpace(row);
    for (int set = 0; set < 3; ++set) {
      // The last of the three sets is the one being played and is written brighter.
      Label& games = AddText(row, player.sets[set], 28, set == 2 ? Ink : SoftInk, Fonts::SemiBold);
      games.SetAlignment(TextAlignment::Centre());
      SetWish(games, {28, 0});
    }
    Picture& box = AddPanel(row, player.serves ? Accent : Raised, 10);
    SetWish(box, {64, 60});
    AddCaption(box, player.points, 32, player.serves ? OnAccent : Ink, Fonts::DisplayBlack);
  }
}

void AddName(SceneObject& p_stage, Vector3 p_place, const char* p_name, const Color& p_color) {
  Picture& tag = AddPanel(AddBoard(p_stage, p_place, {96, 28}).Object(), Night.WithAlpha(0.85f), 14);
  tag.GetRectangle().Fill();
  tag.SetBorder(1.5f, p_color);
  AddCaption(tag, p_name, 16);
}

}  // namespace

void BuildBoardsPage() {
  TennisPitchTemplates()->Templates.front().PitchTemplate.Make();
  SceneObject& stage = SceneObject::Create("Stage");  // its z runs along the court
  stage.SetLocalPosition({-6, 0, 0});
  // A quarter turn about the vertical lays the stage's z along the world's x, the length of the
  // court.
  stage.SetLocalEulerAngles({0, 90, 0});
  AddCamera(&stage, {-2.4f, 2.3f, -8.5f}, {0.1f, 1.2f, 0}, 34, 40);
  AddScore(stage);

  // Tipped to lie flat, and 2 cm up so that it does not flicker against the ground.
  Canvas& ground = AddBoard(stage, {0, 0.02f, -1.8f}, {560, 100});
  ground.Object().SetLocalEulerAngles({90, 0, 0});
  AddCaption(AddPanel(ground.Object(), Color::Clear()), "CHANGEOVER", 84, Color::White().WithAlpha(0.9f),
             Fonts::DisplayBlack);

  AthleteLook left, right;
  left.shirt = Color::Hex(0x1f5fbf);
  right.shirt = Color::Hex(0xc8372d);
  right.headwear = AthleteHeadwear::Cap;
  AddAthlete(left, &stage, {-3.1f, 0, 1.2f}, 150, 0);
  AddAthlete(right, &stage, {3.1f, 0, 1.2f}, 210, 1.7f);
  // Shares x and z with the athlete and floats at 2.2 m.
  AddName(stage, {-3.1f, 2.2f, 1.2f}, "Holmqvist", Blue);
  AddName(stage, {3.1f, 2.2f, 1.2f}, "Rinaldi", Coral);
}

}  // namespace orlax
