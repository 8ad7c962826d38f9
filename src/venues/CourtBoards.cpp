/*
 * Hangs a scoreboard above the far wall and runs a band of text around the court in breaks. For
 * the board, labels and pictures are built first and handed to a Scoreboard3DController, which a
 * small component opens at the start if there is a match. The band is a mesh of unit size scaled
 * to the room, and its text stands on a stage of canvas and camera far below the court. A
 * component on the parent follows the breaks and shows or hides the band. It reads the band's
 * material when it is made, so it must be added last.
 */
#include "venues/CourtBoards.h"

#include <cmath>

#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/text/Font.h"
#include "match_data/receivers/MatchInfosController.h"
#include "tennis_experience/board/Scoreboard3DController.h"
#include "tennis_experience/breaks/BreaksController.h"
#include "tennis_experience/writing/TextAroundPitch.h"
#include "ui_kit/controls/LayoutGroupsHelper.h"
#include "ui_kit/controls/MaxValueLayoutGroup.h"
#include "ui_kit/kit/Kit.h"
#include "venues/CourtWriting.h"

namespace orlax {

using namespace Kit;

namespace {

// --- The scoreboard

constexpr float s_unitsOfAMetre = 14;
// Shared by names, check marks and figures, so that each player's parts stay on one line across
// the columns.
constexpr float s_rowHeight = 26;

/// Starts with its match; a court without one has no board.
class BoardOpens final : public Component {
 public:
  explicit BoardOpens(Scoreboard3DController& p_board) : _board(p_board) {}

  void OnStart() override {
    if (!TennisMatchInfosController::TennisMatchInfos()) return;
    // BuildBoard leaves the board at an opacity of 0, so without this call nothing of it is seen.
    _board->Init();
    _board->Show();
  }

 private:
  Ref<Scoreboard3DController> _board;
};

// Makes one column of two figures, the first player's above the second's. The controller lives on
// the column, and the caller puts the returned reference where the board looks for it.
SetScoreboardController& AddFigures(SceneObject& p_row, float p_width, Paint p_paint) {
  SceneObject& column = Column(p_row, {.width = p_width});
  auto& view = column.AddComponent<SetScoreboardController>();
  // Goes over the addresses of the members, so that one body fills both.
  for (auto* score : {&view.Player1Score, &view.Player2Score}) {
    SceneObject& cell = Row(column, {.height = s_rowHeight, .align = Spot::MiddleCentre});
    *score = Text(cell, Type::Score, p_paint);
  }
  return view;
}

Ref<SceneObject> AddState(SceneObject& p_row, Paint p_paint) {
  Picture& strip = CreateElement<Picture>("State", &p_row);
  strip.SetColor(p_paint);
  SetSize(strip, 4, 2 * s_rowHeight);
  // All three strips begin hidden, as which state holds is not known while building.
  strip.Object().SetActive(false);
  return strip.Object();
}

/// A player's line, up to the sets.
struct Line {
  Ref<Label> name, seed;
  Ref<CanvasGroup> seedGroup;
  Ref<SceneObject> ball;
};

Line AddLine(SceneObject& p_column) {
  constexpr float longestName = 150;
  SceneObject& row = Row(p_column, {.gap = 6, .height = s_rowHeight});
  Line line;
  Label& name = Text(row, Type::Strong);
  // The format is a copy and takes effect only through SetFormat. The ellipsis belongs with the
  // limit of 150 units set below, for names that are longer.
  TextFormat format = name.Format();
  format.overflow = TextOverflow::Ellipsis;
  name.SetFormat(format);
  name.Object().AddComponent<MaxValueLayoutGroup>(Axis::Horizontal, longestName);
  line.name = name;
  line.seed = Text(row, Type::Small, Paint::Soft);
  line.seedGroup = line.seed->Object().AddComponent<CanvasGroup>();
  Space(row);
  Picture& ball = Photo(row, 8);
  ball.SetColor(Paint::Accent);
  line.ball = ball.Object();
  return line;
}

// Fills the references of p_view while it builds, from left to right: states, names, check marks,
// sets, current score. p_face needs nothing but to exist, while the row needs its ground, since
// the Picture that is styled next comes with it.
void BuildBoard(SceneObject& p_face, Scoreboard3DController& p_view) {
  SceneObject& board = Row(p_face, {.ground = Ground::Night, .gap = 8});
  board.GetComponent<Picture>()->SetColor(Paint::Night.WithAlpha(1));
  board.GetComponent<Picture>()->SetCornerRadius(0);
  board.GetComponent<Picture>()->SetBorder(1.5f, Paint::Raised);
  PlaceAt(board, Spot::LowerCentre);
  p_view.LayoutGroupsHelper = board.AddComponent<LayoutGroupsHelper>();
  p_view.ScoreBoardCanvasGroup = board.AddComponent<CanvasGroup>();
  p_view.ScoreBoardCanvasGroup->SetAlpha(0);
  p_view.LiveState = AddState(board, Paint::Live);
  p_view.EndState = AddState(board, Paint::Soft);
  p_view.SuspendedState = AddState(board, Paint::BreakPoint);

  SceneObject& names = Column(board);
  // The order counts: a becomes the upper line and must match Player1Score and PlayerACheckMark,
  // which are also made first.
  const Line a = AddLine(names), b = AddLine(names);
  p_view.LeftPlayerName = a.name;
  p_view.RightPlayerName = b.name;
  p_view.PlayerASeed = a.seed;
  p_view.PlayerBSeed = b.seed;
  p_view.PlayerASeedCanvasGroup = a.seedGroup;
  p_view.PlayerBSeedCanvasGroup = b.seedGroup;
  p_view.LeftPlayerBall = a.ball;
  p_view.RightPlayerBall = b.ball;

  SceneObject& checkMarks = Column(board);
  checkMarks.SetActive(false);
  p_view.PlayerCheckMarkRoot = checkMarks;
  for (auto* mark : {&p_view.PlayerACheckMark, &p_view.PlayerBCheckMark}) {
    SceneObject& cell = Row(checkMarks, {.height = s_rowHeight, .align = Spot::MiddleCentre});
    *mark = Icon(cell, Icons::Check, 16, Paint::Accent).Object();
  }

  SceneObject& sets = Row(board);
  // Sets count from 1, and all five columns are made at once, however long the match is.
  for (int set = 1; set <= 5; ++set) {
    SetScoreboardController& cell = AddFigures(sets, 20, Paint::Ink);
    cell.SetId = set;
    p_view.SetsObjects.push_back(cell);
  }
  // Uses the same kind of column as a set, but leaves SetId as it is.
  p_view.CurrentScoreObject = AddFigures(board, 34, Paint::Accent);
}

}  // namespace

void AddScoreboard3D(SceneObject& p_parent, float p_wallX) {
  constexpr float behindWall = 20.1f, above = 17.9f;  // on the wall over the last row, below the roof
  SceneObject& end = SceneObject::Create("Scoreboard", &p_parent);
  // The distance is negative, which puts the board on the other side of the net from the camera.
  // With p_wallX 18 it is -38.1, so a camera at negative x has the board at x = 38.1.
  end.AddComponent<ReadFromCamera>(-p_wallX - behindWall);
  auto& face = SceneObject::Create("Face", &end).AddComponent<Canvas>(CanvasSpace::World);
  // Lets the layout work in units of 1/14 m: the face is 280 by 52 units, which is 20 by about 3.7
  // m.
  face.Object().SetLocalScale(Vector3::One() / s_unitsOfAMetre);
  // The pivot is in the middle of the lower edge, so the height given below is that of the board's
  // bottom.
  face.GetRectangle().SetPivot({0.5f, 0});
  face.GetRectangle().SetSize({20 * s_unitsOfAMetre, 2 * s_rowHeight});
  face.Object().SetLocalPosition({0, above, 0});
  auto& view = end.AddComponent<Scoreboard3DController>();
  BuildBoard(face.Object(), view);
  end.AddComponent<BoardOpens>(view);
}

// --- The ribbon

namespace {

/// Four sides of a room, seen from within, with pictures that run around it. In stretches, since all of it moves in
/// each frame, and a box around the whole room holds most of the picture.
std::shared_ptr<Mesh> Ribbon(float p_length, float p_width) {
  // Corners lie at 0.5 from the middle and heights at 0 and 1, so the object's scale gives the
  // real size. The two parameters only share out the picture along the way.
  auto mesh = std::make_shared<Mesh>();
  mesh->submeshes.clear();
  // The first corner is repeated at the end, so that the fourth side finds its end at side + 1.
  const Vector2 corners[] = {{-0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, -0.5f}, {-0.5f, -0.5f}, {-0.5f, 0.5f}};
  constexpr int stretches = 8;  // of a side
  const float around = 2 * (p_length + p_width);
  float start = 0;
  for (int i = 0; i < 4 * stretches; ++i) {
    const int side = i / stretches;
    // Each stretch takes its real share of the way, or letters would be wider on one pair of
    // sides. For 40 by 20 m the way is 120 m, so a stretch has 40 / 120 / 8 = 0.042 on the long
    // sides and 0.021 on the short ones.
    const float end = start + (side % 2 == 0 ? p_length : p_width) / around / stretches;
    const auto first = static_cast<std::uint32_t>(mesh->positions.size());
    for (const auto& [step, along] : {std::pair{i, start}, std::pair{i + 1, end}}) {
      // Place within the side, from 0 to 1. The end step of the eighth stretch gives 8 / 8,
      // exactly the next corner.
      const float share = static_cast<float>(step - side * stretches) / stretches;
      const Vector2 place = corners[side] + (corners[side + 1] - corners[side]) * share;
      for (const float up : {0.0f, 1.0f}) {
        mesh->positions.push_back({place.x, up, place.y});
        mesh->uvs.push_back({along, up});
      }
    }
    // Each stretch has four points of its own: low and high at its start, then low and high at its
    // end. The order of the corners makes the faces look inwards.
    mesh->submeshes.push_back({first, first + 2, first + 3, first, first + 3, first + 1});
    start = end;
  }
  mesh->ComputeBounds();
  return mesh;
}

/// The message comes with the first quiet moment and goes when the players are back.
class RunsInBreaks final : public Component {
 public:
  // Remembers how the material mixes with what is behind it, so the ribbon must already have its
  // renderer and material.
  explicit RunsInBreaks(TextAroundPitch& p_ribbon)
      : _ribbon(p_ribbon), _seeThrough(p_ribbon.MeshRenderer->OwnMaterial().state) {}

  void OnStart() override {
    const auto breaks = BreaksController::Instance();
    if (!breaks) return;
    // Subscribes first and then takes over the present status, since the event tells only of
    // changes.
    breaks->BreakStatusChangedEvent.Add(*this, &RunsInBreaks::OnBreakChanged);
    OnBreakChanged(breaks->CurrentBreakStatus());  // the match may be known before the court stands
  }
  /// It moves in each frame, and what is solid can be drawn over itself.
  void OnLateStep() override {
    const bool isSolid = _ribbon->CanvasGroup->Alpha() >= 1;
    // Below full opacity the remembered state returns, so that fading still shows what is behind.
    _ribbon->MeshRenderer->OwnMaterial().state = isSolid ? DrawState() : _seeThrough;
  }

 private:
  void OnBreakChanged(BreakStatus p_status) {
    if (p_status != BreakStatus::None) {
      // Hide is called only on a ribbon that is active, so a first status of None leaves the
      // hidden one alone.
      _ribbon->Show();
    } else if (_ribbon->Object().IsActiveSelf()) {
      _ribbon->Hide(true);
    }
  }

  Ref<TextAroundPitch> _ribbon;
  DrawState _seeThrough;
};

}  // namespace

void AddRibbon(SceneObject& p_parent, float p_wallX, float p_wallZ) {
  constexpr float low = 1.8f, height = 0.7f, behind = 0.45f;
  constexpr int pixels = 64;  // that the film is high
  // Both walls lie at the same distance from the middle, and the band hangs 0.45 m behind each.
  const float length = 2 * (p_wallX + behind), width = 2 * (p_wallZ + behind);

  SceneObject& root = SceneObject::Create("Ribbon", &p_parent);
  root.SetActive(false);
  SceneObject& canvas = SceneObject::Create("Canvas_3DText", &root);
  canvas.SetLocalPosition({0, -1100, 0});  // where nothing else is
  canvas.AddComponent<Canvas>(CanvasSpace::World);
  auto& group = canvas.AddComponent<CanvasGroup>();
  Picture& ground = CreateElement<Picture>("Ground", &canvas);
  Cover(ground);
  ground.SetColor(Paint::Night.WithAlpha(1));
  Label& text = Text(canvas, Type::Plain);
  text.SetFont(Fonts::DisplayBlack);
  SetWordsApart(text);
  text.SetAlignment(TextAlignment::Centre());
  auto& camera = SceneObject::Create("Camera", &root).AddComponent<Camera>();
  // Same depth as the canvas and 10 in front of it; move the two together.
  camera.Object().SetLocalPosition({0, -1100, -10});
  // Sees only the layer of films, which the canvas gets below.
  camera.layers = 1u << FilmedLabel::Layer;
  camera.background = Camera::Background::Color;
  camera.backgroundColor = Color::Clear();
  camera.SetEnabled(false);
  // After the ground and the text are made, so that both are included.
  canvas.SetLayerOfTree(FilmedLabel::Layer);

  auto& band = SceneObject::Create("3DText_Cube", &root).AddComponent<MeshRenderer>();
  band.mesh = Ribbon(length, width);
  band.castsShadow = false;
  band.Object().SetLocalPosition({0, low, 0});
  band.Object().SetLocalScale({length, height, width});

  auto& ribbon = root.AddComponent<TextAroundPitch>();
  ribbon.CanvasGroup = group;
  ribbon.MeshRenderer = band;
  ribbon.PrimaryMessage = "ORLAX OPEN";
  ribbon.TransitionToSecondary = false;
  ribbon.FontSize = 42;
  ribbon.GapPixels = 200;
  ribbon.RenderTextureHeight = pixels;
  ribbon.MinRenderTextureWidth = 512;
  ribbon.BaseScrollSpeed = 0.08f;
  ribbon.BaseScrollSpeedUpgraded = true;
  // Must equal the band's scale above.
  ribbon.ReferenceMeshLocalScale = {length, height, width};
  ribbon.ReferenceVerticalTiling = 1;
  ribbon.ReferenceVerticalOffset = 0;
  // Metres that one film covers with undistorted letters: 512 * 0.7 / 64 = 5.6.
  const float repeat = static_cast<float>(ribbon.MinRenderTextureWidth) * height / pixels;
  band.SetMaterial(Material::Create("TextBand"));
  // Rounded to whole repeats, so that the end of the way joins its start: 113 m / 5.6 m is 20.2
  // and becomes 20, with letters barely wider.
  band.OwnMaterial().SetVector("_Tiling", {std::round(2 * (length + width) / repeat), 1, 0, 0});
  // On the parent, as the ribbon's own root begins inactive.
  p_parent.AddComponent<RunsInBreaks>(ribbon);
}

}  // namespace orlax
