/*
 * Holds the parts that the templates share: the roots and marked places of a pitch, words painted
 * on it, goal nets, and the fading of what stands before the camera. `AddRoots` comes first,
 * because spots hang below `PitchRoot` and the landmarks are such spots. Words and nets gather
 * their faces in a sketch and become a mesh in one go. The fading works by itself once it is
 * added, as it follows the camera.
 */
#include "venues/pitches/PitchParts.h"

#include "engine/render/Camera.h"
#include "engine/render/CameraFollower.h"
#include "venues/ArenaPictures.h"

namespace orlax {

void AddRoots(PitchData& p_data) {
  const auto child = [&](const char* p_name, SceneObject& p_parent) {
    return Ref<SceneObject>(SceneObject::Create(p_name, &p_parent));
  };
  // Has to be set before `StylesRoot`, which hangs below it.
  p_data.PitchRoot = child("Pitch", p_data.Object());
  p_data.VisualisationsRoot = child("Visualisations", p_data.Object());
  p_data.TrackingRoot = child("Tracking", p_data.Object());
  p_data.StylesRoot = child("Styles", *p_data.PitchRoot);
  // Templates and `AddArena` reach for the first style, so the list must not stay empty.
  p_data.Styles.push_back({Style::Default, child("Default", *p_data.StylesRoot), {}});
}

Ref<SceneObject> AddSpot(PitchData& p_data, const char* p_name, Vector3 p_place) {
  SceneObject& spot = SceneObject::Create(p_name, p_data.PitchRoot.Get());
  spot.SetLocalPosition(p_place);
  return spot;
}

void AddLandmarks(TeamPitchData& p_data, Vector2 p_field) {
  const Vector2 half = p_field * 0.5f;
  // Corners come in the order of z, then x: for 105 by 68 they are (-52.5, -34), (52.5, -34),
  // (-52.5, 34) and (52.5, 34). The middles follow the same order of z.
  for (const float z : {-half.y, half.y}) {
    for (const float x : {-half.x, half.x}) p_data._Corners.push_back(AddSpot(p_data, "Corner", {x, 0, z}));
    p_data._MiddlePoints.push_back(AddSpot(p_data, "Middle", {0, 0, z}));
  }
}

void AddTurningRoots(TeamPitchData& p_data) {
  p_data._PitchRootTarget = p_data.PitchRoot;
  // Root and target are one and the same spot, in the middle of the pitch.
  p_data._Rotate180Root = p_data._Rotate180RootTarget = AddSpot(p_data, "Centre", {});
}

// --- Words

PitchWords::PitchWords(const std::vector<const char*>& p_words)
    : _count(static_cast<int>(p_words.size())), _paint(Painted(0.7f)) {
  // One picture holds the words, one below the other, and `Add` cuts out a row.
  _paint->SetTexture("_MainTex", ArenaPictures::Words(p_words));
  _paint->state.blend = Blend::Alpha;
  _paint->state.queue = Queue::Ground + 2;  // over the lines
  _paint->state.depthWrite = false;
  _paint->state.depthOffset = -4;
}

void PitchWords::Add(int p_word, Vector3 p_middle, Vector3 p_right, Vector3 p_up, const Color& p_color) {
  const float height = 1 / static_cast<float>(_count);
  // Rows are counted from the top, but the picture is measured from the bottom: of four words the
  // first starts at 0.75 and the last at 0. `p_word` has to be below the number of words.
  const Rect part{0, 1 - height * static_cast<float>(p_word + 1), 1, height};
  _sketch.AddPicture(p_middle - p_right - p_up, p_middle + p_right - p_up, p_middle + p_right + p_up,
                     p_middle - p_right + p_up, p_color, part);
}

// Words added after this do not get into the mesh, so it comes last.
void PitchWords::Finish(SceneObject& p_parent) {
  AddMesh(p_parent, "Words", _sketch.Finish(), _paint).castsShadow = false;
}

// --- What stands in the way

namespace {

class GivesView final : public CameraFollower {
 public:
  // Notes how the part looks now, so its material must be complete before this is added.
  GivesView(MeshRenderer& p_part, float p_begins, float p_ends, float p_over)
      : _part(p_part),
        _usual(p_part.SharedMaterial()->state),
        _color(p_part.SharedMaterial()->GetColor("_Color")),
        _begins(p_begins),
        _ends(p_ends),
        _over(p_over) {}

 private:
  void FollowCamera(const Camera& p_camera) override {
    constexpr float least = 0.12f, higher = 3;  // metres in which it comes back
    const Vector3 eye = p_camera.Object().Position();
    // Dividing by the signed distance lets it work at both ends of the field: from -52.5 to -54.5,
    // a camera at -53.5 is halfway. The two places must differ. They are compared with the
    // camera's own position, not one relative to the goal.
    const float behind = SmoothStep(0, 1, (eye.x - _begins) / (_ends - _begins));
    // Right behind and low, 0.12 is left. With `p_over` at 4, a camera at 5.5 gets 0.56, and from
    // 7 metres up the part is whole.
    const float alpha = 1 - (1 - least) * behind * (1 - SmoothStep(0, 1, (eye.y - _over) / higher));
    if (alpha == _alpha) return;
    _alpha = alpha;
    // The shared material stays as it is, for others may use it.
    Material& paint = _part->OwnMaterial();
    paint.SetColor("_Color", _color.WithAlpha(_color.a * alpha));
    // Back to the usual state first, so that a part which is whole again does not stay
    // translucent.
    paint.state = _usual;
    if (alpha == 1) return;
    paint.state.blend = Blend::Alpha;
    paint.state.queue = Queue::Translucent;
  }

  Ref<MeshRenderer> _part;
  DrawState _usual;
  Color _color;
  float _begins, _ends, _over, _alpha = 1;
};

}  // namespace

void GiveViewFromBehind(MeshRenderer& p_part, float p_begins, float p_ends, float p_over) {
  p_part.Object().AddComponent<GivesView>(p_part, p_begins, p_ends, p_over);
}

// --- Goals

MeshRenderer& AddGoalNet(SceneObject& p_goal, Vector3 p_corner, float p_backAbove, float p_backBelow, float p_square) {
  // How far the picture runs in a metre: for squares of 0.12 metres it is 0.375, so that one
  // square takes up 0.045.
  const float square = 0.045f / p_square;  // in which the shader's cords run
  const float top = p_corner.y, half = p_corner.z;
  MeshSketch net;
  // The corners go around the sheet. Its picture is measured by the lengths of the first two
  // sides, so that squares keep their size on sheets of different sizes.
  const auto sheet = [&](Vector3 p_a, Vector3 p_b, Vector3 p_c, Vector3 p_d) {
    const Vector2 size{Distance(p_a, p_b) * square, Distance(p_b, p_c) * square};
    net.AddFace({{{p_a, {}, Color::White(), {0, 0}},
                  {p_b, {}, Color::White(), {size.x, 0}},
                  {p_c, {}, Color::White(), size},
                  {p_d, {}, Color::White(), {0, size.y}}}});
  };
  // The roof, then the slope at the back and the two sides; the front stays open.
  sheet({0, top, -half}, {0, top, half}, {p_backAbove, top, half}, {p_backAbove, top, -half});
  sheet({p_backBelow, 0, -half}, {p_backBelow, 0, half}, {p_backAbove, top, half}, {p_backAbove, top, -half});
  for (const float z : {-half, half}) sheet({0, 0, z}, {p_backBelow, 0, z}, {p_backAbove, top, z}, {0, top, z});
  auto cords = Material::Create("TennisNet");
  cords->SetColor("_Color", Color::Hex(0xf2f5f6).WithAlpha(0.9f));
  MeshRenderer& hung = AddMesh(p_goal, "Net", net.Finish(), cords);
  hung.castsShadow = false;
  return hung;
}

}  // namespace orlax
