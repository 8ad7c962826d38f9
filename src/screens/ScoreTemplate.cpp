/*
 * Builds the tennis scoreboard as a row of columns: names, five sets and points, with player A's
 * cell above player B's in each. The two row controllers sit on the name cells and are given
 * references to their cells in the other columns, while the scoreboard controller holds both rows.
 * The running score and the final score share this board; the running one adds badges for the
 * match's state and changes its layout when the screen is turned.
 */
#include "screens/ScoreTemplate.h"

#include "screens/TimelineTemplates.h"
#include "tennis_experience/PlayerRowScoreboardController.h"
#include "tennis_experience/ScoreboardController.h"
#include "ui_kit/controls/Accessibility.h"
#include "ui_kit/controls/AdaptiveSize.h"
#include "ui_kit/controls/MaxValueLayoutGroup.h"
#include "ui_kit/kit/BadgeView.h"
#include "ui_kit/kit/Kit.h"

namespace orlax {

using namespace Kit;

namespace {

constexpr float s_rowHeight = 26;  // low enough to leave the player on the far side in sight
constexpr float s_corner = 8;
constexpr float s_longestName = 156;  // with it, a score of five sets ends before the open timeline
constexpr float s_gap = 5;

/// Both players' cells of one kind: the wider one gives the width.
struct Cells {
  SceneObject& a;
  SceneObject& b;
};
// Two rows of 26 and the gap of 1 make the board 53 high. ScoreEndUpright counts on that sum, so a
// change of the row's height or the gap has to be made there too.
Cells AddCells(SceneObject& p_board, const Room& p_room) {
  SceneObject& column = Column(p_board, {.gap = 1});
  Room room = p_room;
  room.height = s_rowHeight;
  SceneObject& a = Row(column, room);
  return {a, Row(column, room)};
}

PlayerRowScoreboardController::PlayerName AddName(SceneObject& p_parent, Type p_type, Vector2 p_flag, float p_height) {
  SceneObject& row = Row(p_parent, {.gap = 7, .height = p_height});
  Picture& flag = CreateElement<Picture>("Flag", &row);
  flag.SetCornerRadius(p_flag.y / 8);
  SetSize(flag, p_flag.x, p_flag.y);
  Label& name = Text(row, p_type);
  // The format is read, changed and set again, so that whatever else the text's type defines stays
  // as it is.
  TextFormat format = name.Format();
  format.overflow = TextOverflow::Ellipsis;
  name.SetFormat(format);
  Shrink(name);
  // Caps the name at the longest width allowed; the ellipsis set above shows where it was cut.
  name.Object().AddComponent<MaxValueLayoutGroup>(Axis::Horizontal, s_longestName);
  return {row, flag, name};
}

void BuildNames(SceneObject& p_cell, PlayerRowScoreboardController& p_row) {
  SceneObject& names = Column(p_cell, {.align = Spot::MiddleLeft});
  p_row._Player = AddName(names, Type::Strong, {22, 15}, s_rowHeight);
  // At a height of 12 two names of a pair need 24 and fit into the row's 26.
  for (auto& name : p_row._Pair) name = AddName(names, Type::Small, {14, 9}, 12);
  p_row._RankTxt = Text(p_cell, Type::Small, Paint::Soft);
  // Takes the spare width, so the server's marks of both rows stand below each other at the right
  // end.
  Space(p_cell);
  Picture& server = Photo(p_cell, 7);
  server.SetColor(Paint::Accent);
  p_row._ServerIcon = server;
}

void BuildPoints(SceneObject& p_cell, PlayerRowScoreboardController& p_row, const std::array<float, 4>& p_corners) {
  Picture& ground = GroundOn(p_cell, Ground::Accent);
  ground.SetCornerRadii(p_corners);
  // Made after the ground and before the figures, so a flash brightens the cell without hiding the
  // score. It starts fully transparent.
  Picture& flash = CreateElement<Picture>("Flash", &p_cell);
  Cover(flash);
  flash.SetCornerRadii(p_corners);
  flash.SetColor(Color::White().WithAlpha(0));
  p_row._LiveScoreFlashEffect = flash;
  p_row._ScoreObj = {p_cell, Text(p_cell, Type::Score, Paint::OnAccent)};
}

void BuildBoard(SceneObject& p_parent, ScoreboardController& p_score) {
  SceneObject& board = Row(p_parent, {.ground = Ground::Night});
  board.FindComponent<Picture>()->SetCornerRadius(s_corner);
  const Cells names = AddCells(board, {.pad = {10, 0, 6, 0}, .gap = 6});
  auto& a = names.a.AddComponent<PlayerRowScoreboardController>();
  auto& b = names.b.AddComponent<PlayerRowScoreboardController>();
  p_score._ContestantARow = a;
  p_score._ContestantBRow = b;
  BuildNames(names.a, a);
  BuildNames(names.b, b);

  SceneObject& sets = Row(board, {.pad = {0, 0, 4, 0}});
  // The same index in both lists means the same set, and both cells share one column, so the
  // figures stay aligned.
  for (int i = 0; i < 5; ++i) {
    const Cells set = AddCells(sets, {.pad = {4, 0}, .align = Spot::MiddleCentre});
    // Without a tie-break a set may take ten games and more.
    for (SceneObject* cell : {&set.a, &set.b}) cell->GetOrAddComponent<LayoutElement>().SetMinWidth(20);
    a._Sets.push_back({set.a, Text(set.a, Type::Score)});
    b._Sets.push_back({set.b, Text(set.b, Type::Score)});
  }
  const Cells points = AddCells(board, {.width = 38, .align = Spot::MiddleCentre});
  // The points are the last column, so A's cell rounds the board's upper right corner and B's the
  // lower right one. Square cells would stick out of the rounded ground.
  BuildPoints(points.a, a, {0, s_corner, 0, 0});
  BuildPoints(points.b, b, {0, 0, s_corner, 0});

  // Never drawn: the inactive label merely holds the sentence that the accessibility element reads
  // instead of the single figures.
  Label& spoken = Text(board, Type::Plain);
  spoken.Object().SetActive(false);
  p_score._Spoken = spoken;
  board.AddComponent<AccessibilityElement>()._LabelOverride = spoken;

  Picture& line = CreateElement<Picture>("Line", &board);
  line.SetColor(Paint::Raised);
  // Insets of 26 at the top and the bottom leave 1 of the board's 53, which is exactly the gap
  // between the rows.
  Cover(line, {0, s_rowHeight, 0, s_rowHeight});
}

Ref<SceneObject> State(SceneObject& p_parent, TextKey p_text, Paint p_ground, Paint p_ink) {
  BadgeView& badge = Badge(p_parent);
  badge.Show(p_text, p_ground, p_ink);
  badge.Object().SetActive(false);
  return badge.Object();
}

const Template<ScoreboardController> s_score("Score", [](SceneObject& p_root, ScoreboardController& p_score) {
  ColumnOn(p_root, {.gap = s_gap, .align = Spot::UpperLeft});
  p_score._ScoreBoardCanvasGroup = p_root.AddComponent<CanvasGroup>();
  BuildBoard(p_root, p_score);
  SceneObject& states = Row(p_root);
  // Upright, the reversed column puts the states above the board. Their height of 46 - 5 = 41 and
  // the gap of 5 make the board begin at ScoreTopUpright. Otherwise they are a line of 16 beneath
  // it.
  Arrange(states, [&states, &column = *p_root.GetComponent<LinearGroup>()](bool p_isUpright) {
    SetSize(states, 0, p_isUpright ? ScoreTopUpright - s_gap : 16);
    column.SetReversed(p_isUpright);
  });
  p_score._LiveState = State(states, "Score_Live", Paint::Live, Paint::Ink);
  p_score._ReplayState = State(states, "Score_Replay", Paint::Replay, Paint::OnAccent);
  p_score._SuspendedState = State(states, "Breaktime_Suspended", Paint::BreakPoint, Paint::OnAccent);
});

const Template<ScoreboardController> s_finalScore("Final score",
                                                  [](SceneObject& p_root, ScoreboardController& p_score) {
                                                    RowOn(p_root);
                                                    p_score._ScoreBoardCanvasGroup = p_root.AddComponent<CanvasGroup>();
                                                    BuildBoard(p_root, p_score);
                                                  });

}  // namespace

ScoreboardController& AddScore(SceneObject& p_room) {
  Rectangle& place = CreateRectangle("Score", &p_room);
  // On a wide screen the place ends 4 before the timeline, so the score is laid out in the room
  // that is left beside it.
  Arrange(place, [&place](bool p_isUpright) { Cover(place, {0, 0, p_isUpright ? 0 : TimelineWidth + 4, 0}); });
  ScoreboardController& score = s_score(place.Object());
  PlaceAt(score, Spot::UpperLeft);
  score.Object().AddComponent<AdaptiveRectScale>();
  return score;
}

ScoreboardController& AddFinalScore(SceneObject& p_room) {
  return s_finalScore(p_room);
}

}  // namespace orlax
