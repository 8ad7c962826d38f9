/*
 * Shows interface boards that stand in the scene: a score, writing on the ground and a name above
 * each of two athletes, beside a tennis court. AddBoard makes the canvases, and AddScore and
 * AddPlayer fill theirs and return the object to be moved. These objects hang on one turned stage,
 * so their places are in its axes and not the world's. BuildBoardsPage creates score and players
 * without a place; its arrange gives them one, at once and again when the screen changes.
 */
#include "engine/interface/Canvas.h"
#include "engine/render/Screen.h"
#include "gallery/GalleryPages.h"
#include "gallery/GalleryParts.h"
#include "venues/TennisCourtTemplate.h"

namespace orlax {

using namespace Gallery;

namespace {

/// A canvas in the scene with 100 units to a metre.
Canvas& AddBoard(SceneObject& p_stage, Vector3 p_place, Vector2 p_size) {
  auto& board = SceneObject::Create("Board", &p_stage).AddComponent<Canvas>(CanvasSpace::World);
  // A size of 470 by 168 thus becomes 4.7 by 1.68 metres. Whoever sets another scale later, as
  // arrange does, changes the size in metres and not the layout inside.
  board.Object().SetLocalScale(Vector3::One() * 0.01f);
  board.Object().SetLocalPosition(p_place);
  board.GetRectangle().SetSize(p_size);
  return board;
}

SceneObject& AddScore(SceneObject& p_stage) {
  SceneObject& board = AddBoard(p_stage, {}, {470, 168}).Object();
  Picture& panel = AddPanel(board, Paint::Night.WithAlpha(0.92f), 18);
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
    SceneObject& row = Row(panel.Object(), {.gap = 12});
    Label& name = AddText(row, player.name, 30, Paint::Ink, Fonts::DisplayBold);
    name.SetWrap(false);
    // The receiver gets the dot too, only clear: without it the two rows would be laid out
    // differently.
    Picture& ball = AddPanel(row, player.serves ? Paint::Accent : Color::Clear(), 5);
    SetSize(ball, 10, 10);
    Space(row);
    for (int set = 0; set < 3; ++set) {
      Label& games = AddText(row, player.sets[set], 28, set == 2 ? Paint::Ink : Paint::Soft, Fonts::SemiBold);
      games.SetAlignment(TextAlignment::Centre());
      // A fixed width keeps the games of both players in columns.
      SetSize(games, 28, 0);
    }
    Picture& box = AddPanel(row, player.serves ? Paint::Accent : Paint::Raised, 10);
    SetSize(box, 64, 60);
    AddCaption(box, player.points, 32, player.serves ? Paint::OnAccent : Paint::Ink, Fonts::DisplayBlack);
  }
  return board;
}

/// An athlete with the name overhead.
SceneObject& AddPlayer(SceneObject& p_stage, const AthleteLook& p_look, const char* p_name, const Color& p_color,
                       float p_turn) {
  SceneObject& player = SceneObject::Create("Player", &p_stage);
  // The turn goes to the athlete and not to the player object, so the name above doesn't turn with
  // it.
  AddAthlete(p_look, &player, {}, p_turn, p_turn);
  Picture& tag = AddPanel(AddBoard(player, {0, 2.2f, 0}, {118, 30}).Object(), Paint::Night.WithAlpha(0.85f), 15);
  tag.GetRectangle().Fill();
  tag.SetBorder(1.5f, p_color);
  AddCaption(tag, p_name, 16);
  return player;
}

}  // namespace

void BuildBoardsPage() {
  TennisPitchTemplates()->Templates.front().PitchTemplate.Make();
  SceneObject& stage = SceneObject::Create("Stage");  // its z runs along the court
  stage.SetLocalPosition({-6, 0, 0});
  stage.SetLocalEulerAngles({0, 90, 0});
  AddCamera(&stage, {{-2.4f, 2.3f, -8.5f}, {0.1f, 1.2f, 0}, 34, 52}, {{0, 2.3f, -8.5f}, {0, 1.9f, 1.2f}, 58});
  SceneObject& score = AddScore(stage);
  // Two centimetres up, so that the writing doesn't share a plane with a surface at height 0.
  Canvas& ground = AddBoard(stage, {0, 0.02f, -1.8f}, {560, 100});
  ground.Object().SetLocalEulerAngles({90, 0, 0});
  AddCaption(AddPanel(ground.Object(), Color::Clear()), "CHANGEOVER", 84, Color::White().WithAlpha(0.9f),
             Fonts::DisplayBlack);

  AthleteLook blue, red;
  blue.shirt = Color::Hex(0x1f5fbf);
  red.shirt = Color::Hex(0xc8372d);
  red.headwear = AthleteHeadwear::Cap;
  // The turns lie 30 degrees to either side of 180, so the two stand as mirror images.
  SceneObject& left = AddPlayer(stage, blue, "Holmqvist", Paint::SetPoint, 150);
  SceneObject& right = AddPlayer(stage, red, "Rinaldi", Paint::Live, 210);

  // On a tall screen the score stands above the players, else between them.
  const auto arrange = [&score, &ground, &left, &right] {
    // A square screen counts as wide. There the score is 4.7 metres across and reaches 2.35 to
    // each side, which fits between players at 3.1. On a tall one they stand at 1.2, so it goes up
    // to 3.6, above the names at 2.2, and shrinks to about 4 metres.
    const bool isTall = Screen::Current().Height() > Screen::Current().Width();
    score.SetLocalPosition({0, isTall ? 3.6f : 1.75f, 1.4f});
    score.SetLocalScale(Vector3::One() * (isTall ? 0.0085f : 0.01f));
    ground.Object().SetLocalScale(Vector3::One() * (isTall ? 0.0048f : 0.01f));
    left.SetLocalPosition({isTall ? -1.2f : -3.1f, 0, 1.2f});
    right.SetLocalPosition({isTall ? 1.2f : 3.1f, 0, 1.2f});
  };
  Screen::Current().Changed.Add(ground, arrange);
  // Without this call score and players would stay at the stage's origin until the screen first
  // changes.
  arrange();
}

}  // namespace orlax
