/*
 * Draws one court scene twice, through the engine and through plain OpenGL calls, and compares
 * both the pictures and the times. Trial builds each object as a scene object and as a bare thing
 * from the same mesh, colour and place, so that a difference comes from the drawing and not from
 * the content. The bare side takes its matrices and places once, while the scene is built, so
 * nothing in the scene may move afterwards.
 */
#include <cmath>

#include "BareDrawing.h"
#include "Figures.h"
#include "engine/core/ProcessWide.h"
#include "engine/loop/Clock.h"
#include "engine/loop/FrameLoop.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawing.h"
#include "engine/render/Light.h"
#include "engine/render/Screen.h"
#include "engine/scene/SceneObject.h"

using namespace orlax;

namespace {

constexpr int Width = 1280, Height = 720, BoneCount = 21;

/// Sends all its triangles anew in each frame.
struct BatchRenderer : Renderer {
  Bounds LocalBounds() const override { return {}; }
  void Draw(DrawList& p_list) override {
    batch.Changed();
    p_list.Add(MakeItem(batch));
  }
  Batch batch;
};

/// A capsule for each bone, in one mesh.
std::shared_ptr<Mesh> MakeFigure() {
  // All bones share this one shape, whose vertices are copied once for each of them.
  const auto part = Shapes::Capsule(0.08f, 0.35f, 16);
  auto figure = std::make_shared<Mesh>();
  for (std::uint8_t bone = 0; bone < BoneCount; ++bone) {
    // The number of vertices before this part. The part's indices count from 0 and are shifted by
    // it, or all parts would draw the first capsule.
    const auto first = static_cast<std::uint32_t>(figure->positions.size());
    figure->positions.insert(figure->positions.end(), part->positions.begin(), part->positions.end());
    figure->normals.insert(figure->normals.end(), part->normals.begin(), part->normals.end());
    // Fills just the new vertices and binds them fully to this bone; those of earlier bones keep
    // theirs.
    figure->boneWeights.resize(figure->positions.size(), {{bone}, {1}});
    for (const std::uint32_t index : part->Indices()) figure->Indices().push_back(first + index);
    figure->bindPoses.emplace_back();
  }
  figure->ComputeBounds();
  return figure;
}

// Spans the quad from p_low by two edges, and gives the corners in order around it with texture
// coordinates from 0 to 1.
void AddQuad(Batch& p_batch, Vector3 p_low, Vector3 p_right, Vector3 p_up, const Color& p_color) {
  const auto corner = [&](float x, float y) {
    return BatchVertex{p_low + p_right * x + p_up * y, {x, y}, p_color, {}, {}, {}};
  };
  p_batch.AddQuad(corner(0, 0), corner(1, 0), corner(1, 1), corner(0, 1));
}

/// The court of the first trials: lines, net, ball, two figures, a translucent map and 650 quads of interface. Built
/// twice from the same parts: as a scene, and for plain calls.
class Trial {
 public:
  // The order matters: MakeBare reads the camera and the sun, so both are placed before it, and it
  // makes the programs that Add and AddFigure copy into their things.
  Trial() {
    SceneObject& sunObject = SceneObject::Create("Sun");
    sunObject.SetEulerAngles({45, 30, 0});
    sunObject.AddComponent<Light>();
    _camera.Object().SetPosition({-25, 10, 0});
    _camera.Object().LookAt({-2, 0, 0});
    _camera.fieldOfView = 32;
    _camera.background = Camera::Background::Color;
    Drawing::Current().Start();
    _bare = MakeBare(sunObject);

    // Lies 1 cm below the court, so that the two planes don't compete for the same depth.
    Add(Shapes::Plane(36, 18), {0, -0.01f, 0}, Color::Hex(0x2f6f5f));
    Add(Shapes::Plane(23.77f, 10.97f), {}, Color::Hex(0x2d62a8));
    // Mirrors the lines about the middle: 5.485 is half the width of 10.97, and 11.885 half the
    // length of 23.77.
    for (const float side : {-1.0f, 1.0f}) {
      Add(Shapes::Box({23.77f, 0.02f, 0.05f}), {0, 0, side * 5.485f}, Color::White());
      Add(Shapes::Box({23.77f, 0.02f, 0.05f}), {0, 0, side * 4.115f}, Color::White());
      Add(Shapes::Box({0.05f, 0.02f, 10.97f}), {side * 11.885f, 0, 0}, Color::White());
      Add(Shapes::Box({0.05f, 0.02f, 8.23f}), {side * 6.4f, 0, 0}, Color::White());
    }
    Add(Shapes::Box({0.03f, 1, 12.8f}), {0, 0.5f, 0}, Color::Hex(0x30343a));
    Add(Shapes::Sphere(0.1f), {-4, 1, 1}, Color::Hex(0xd8f040));
    const auto figure = MakeFigure();
    for (const float side : {-1.0f, 1.0f}) AddFigure(figure, {side * 10, 0, side});

    // 40 by 28 quads just above the court, 10 long and 8.4 wide, from -4 to 4.4 across.
    BatchRenderer& heat = AddBatch("Sprite");
    for (int x = 0; x < 40; ++x) {
      for (int z = 0; z < 28; ++z) {
        AddQuad(heat.batch, {static_cast<float>(x) * 0.25f, 0.03f, static_cast<float>(z) * 0.3f - 4}, {0.25f, 0, 0},
                {0, 0, 0.3f}, {1, static_cast<float>(z) / 28, 0.1f, 0.4f});
      }
    }
    BatchRenderer& interface = AddBatch("Sprite");
    interface.onScreen = true;
    for (int i = 0; i < 650; ++i) {
      // 50 quads in a row, so 13 rows: number 649 is in column 49 and row 12, at 902 and 284. The
      // division has to stay in whole numbers to give the row.
      AddQuad(interface.batch, {static_cast<float>(20 + i % 50 * 18), static_cast<float>(20 + i / 50 * 22), 0},
              {14, 0, 0}, {0, 18, 0}, {1, 1, 1, 0.7f});
    }
    // Comes after both batches are filled, since MakeThing reads them here.
    AddToBare(heat, _bare->inScene);
    AddToBare(interface, _bare->onScreen);
  }

  void DrawByEngine() {
    FrameLoop::Current().Step();
    // Waits until the graphics card is done, so that a measured time covers the drawing and not
    // just the handing over of commands.
    glFinish();
  }
  void DrawBare() {
    _bare->Draw();
    glFinish();
  }
  /// The mean difference of both pictures, as a share of white.
  double Difference() {
    DrawByEngine();
    const Image ours = Drawing::Current().Capture();
    DrawBare();
    Image bare(Width, Height);
    glReadPixels(0, 0, Width, Height, GL_RGBA, GL_UNSIGNED_BYTE, bare.pixels.data());
    // OpenGL reads the rows from the bottom up; turned over, they match those of Capture.
    bare.TurnOver();
    double sum = 0;
    for (std::size_t i = 0; i < ours.pixels.size(); ++i) {
      // Leaves out every fourth byte, the alpha, which isn't part of the visible difference.
      if (i % 4 != 3) sum += std::abs(ours.pixels[i] - bare.pixels[i]);
    }
    // Three colours of at most 255 for each pixel: if each were off by 51, the result would be
    // 0.2.
    return sum / (3.0 * 255 * Width * Height);
  }

 private:
  std::unique_ptr<BareDrawing> MakeBare(SceneObject& p_sun) {
    // Turns a colour into linear light with the exponent 2.2 and scales it; p_w is passed on as it
    // is.
    const auto linear = [](unsigned p_rgb, float p_factor, float p_w) {
      const Color c = Color::Hex(p_rgb);
      return Vector4{std::pow(c.r, 2.2f) * p_factor, std::pow(c.g, 2.2f) * p_factor, std::pow(c.b, 2.2f) * p_factor,
                     p_w};
    };
    // Has the default values, as has the sun's own light, which Trial adds without changing it. A
    // change there would have to be made here too.
    const Light light;
    // Turns directions of the world into those of the sun, along whose axes the shadow map lies.
    const Quaternion turn = p_sun.Rotation().Inverse();
    // Starts at the centre of the area, so that the box doesn't reach out to the origin, and then
    // grows to hold all eight turned corners.
    Bounds inLight{turn * light.shadowArea.centre, {}};
    for (const float x : {-1.0f, 1.0f}) {
      for (const float y : {-1.0f, 1.0f}) {
        for (const float z : {-1.0f, 1.0f}) {
          inLight.Include(turn * (light.shadowArea.centre + light.shadowArea.extents * Vector3{x, y, z}));
        }
      }
    }
    const Vector3 low = inLight.Min(), high = inLight.Max();
    // Fits the map to that box, with some room in depth beyond it.
    const Matrix4 sun = Matrix4::Orthographic(low.x, high.x, low.y, high.y, low.z - 20, high.z + 1) *
                        Matrix4::Placement({}, turn, Vector3::One());
    ViewValues view;
    // Brings the range from -1 to 1 into that of a texture: -1 becomes 0, 0 becomes 0.5 and 1
    // stays 1.
    view.shadowMatrix = Matrix4::Placement({0.5f, 0.5f, 0.5f}, {}, {0.5f, 0.5f, 0.5f}) * sun;
    view.contactPlace = {1 / 44.0f, 1 / 26.0f, 0.5f, 0.5f};
    // The light shines along its object's forward direction, so the way to the sun is the
    // opposite.
    const Vector3 eye = _camera.Object().Position(), toSun = -p_sun.Forward();
    view.cameraPosition = {eye.x, eye.y, eye.z, 1};
    view.sunDirection = {toSun.x, toSun.y, toSun.z, 1};
    view.sunColor = linear(0xffffff, light.intensity, 1);
    const float grey[] = {std::pow(0.55f, 2.2f), std::pow(0.58f, 2.2f), std::pow(0.62f, 2.2f)};
    // The same grey above, around and below, so that the sky lights evenly from all sides.
    view.skyTop = view.skyHorizon = view.skyGround = {grey[0], grey[1], grey[2], 1};
    auto bare =
        std::make_unique<BareDrawing>(Width, Height, _camera.ProjectionMatrix() * _camera.ViewMatrix(), sun, view);
    _lit = BareDrawing::MakeProgram("Lit");
    _litShadow = BareDrawing::MakeProgram("Lit", "#define SHADOW\n");
    _skinned = BareDrawing::MakeProgram("Lit", "#define SKINNED\n");
    _skinnedShadow = BareDrawing::MakeProgram("Lit", "#define SKINNED\n#define SHADOW\n");
    _flat = BareDrawing::MakeProgram("Sprite");
    return bare;
  }

  // Adds a mesh to the scene and its twin to the bare things. The object is placed first, because
  // the twin copies its transform here and doesn't follow it later.
  void Add(const std::shared_ptr<Mesh>& p_mesh, Vector3 p_place, const Color& p_color) {
    SceneObject& object = SceneObject::Create("Thing");
    object.SetPosition(p_place);
    auto& renderer = object.AddComponent<MeshRenderer>();
    renderer.mesh = p_mesh;
    renderer.OwnMaterial().SetColor("_Color", p_color);
    BareDrawing::Thing thing = BareDrawing::MakeThing(*p_mesh);
    thing.program = _lit;
    thing.shadowProgram = _litShadow;
    thing.color = {p_color.r, p_color.g, p_color.b, 1};
    thing.transform = object.LocalToWorld();
    _bare->inScene.push_back(thing);
  }

  // The twin gets no transform of its own: the bones are children of the placed object, so their
  // world matrices already hold its place.
  void AddFigure(const std::shared_ptr<Mesh>& p_mesh, Vector3 p_place) {
    SceneObject& object = SceneObject::Create("Figure");
    object.SetPosition(p_place);
    auto& renderer = object.AddComponent<SkinnedMeshRenderer>();
    renderer.mesh = p_mesh;
    BareDrawing::Thing thing = BareDrawing::MakeThing(*p_mesh);
    for (int i = 0; i < BoneCount; ++i) {
      SceneObject& bone = SceneObject::Create("Bone", &object);
      // Runs from 0 to 20/21, so that the bones rise from 0.2 to about 1.63, swaying to the side
      // and turning further with height.
      const float height = static_cast<float>(i) / BoneCount;
      bone.SetLocalPosition({0, 0.2f + height * 1.5f, std::sin(height * 20) * 0.25f});
      bone.SetLocalEulerAngles({height * 300, 0, 0});
      renderer.bones.emplace_back(bone);
      thing.bones.push_back(bone.LocalToWorld());
    }
    thing.program = _skinned;
    thing.shadowProgram = _skinnedShadow;
    _bare->inScene.push_back(thing);
  }

  static BatchRenderer& AddBatch(const char* p_shader) {
    auto& renderer = SceneObject::Create("Batch").AddComponent<BatchRenderer>();
    // The bare things get no shadow program for their batches either.
    renderer.castsShadow = false;
    renderer.SetMaterial(Material::Create(p_shader));
    return renderer;
  }
  void AddToBare(const BatchRenderer& p_renderer, std::vector<BareDrawing::Thing>& p_things) const {
    p_things.push_back(BareDrawing::MakeThing(p_renderer.batch));
    p_things.back().program = _flat;
  }

  // Made before the constructor's body runs, which places it at once.
  Camera& _camera = SceneObject::Create("Camera").AddComponent<Camera>();
  std::unique_ptr<BareDrawing> _bare;
  GLuint _lit = 0, _litShadow = 0, _skinned = 0, _skinnedShadow = 0, _flat = 0;
};

}  // namespace

int main() {
  Figures figures;
  Files::SetAssetFolder(ORLAX_ASSETS);
  ManualClock clock;
  // The clock is not moved on in this program, so that the frames being compared show the same
  // moment.
  Time::UseClock(clock);
  Screen::Current().SetSize(Width, Height);
  {
    // In a block of its own, so that its bare drawing is destroyed before the shared state is
    // reset.
    Trial trial;
    figures.AtMost("render: picture beside that of bare calls, difference", trial.Difference() * 100, "%", 0.5);
    // In turns, so that a busy machine slows both.
    std::vector<double> engine, bare;
    for (int round = 0; round < 9; ++round) {
      // Nine medians of nine runs for each side; index 4 of the sorted medians below is the middle
      // one.
      engine.push_back(MedianMilliseconds(9, [&] { trial.DrawByEngine(); }));
      bare.push_back(MedianMilliseconds(9, [&] { trial.DrawBare(); }));
    }
    std::ranges::sort(engine);
    std::ranges::sort(bare);
    figures.AtMost("render: court trial beside bare drawing calls", engine[4] / bare[4], "x", 1.3);
  }
  ResetProcessWideState();
  return figures.Result();
}
