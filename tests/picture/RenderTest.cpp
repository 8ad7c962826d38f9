/*
 * Builds small scenes in the running engine, draws them and compares single pixels with the
 * colours that blending, lighting or masking must give. The fixture sets up screen, camera and
 * Drawing; a test adds objects, then calls Look, which runs a frame and reads one pixel. Seen
 * reads a pixel without a new frame, so a change to the scene shows only after the next Look or
 * Frame. Screen and Drawing are reached through Current, so tests change the same state that the
 * engine draws with. The two Image tests at the end need no scene and check decoding alone.
 */
#include <epoxy/gl.h>

#include <array>
#include <cmath>

#include "engine/core/Hash.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawing.h"
#include "engine/render/Light.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/Screen.h"
#include "engine/render/SpriteRenderer.h"
#include "support/TestWorld.h"

namespace orlax {
namespace {

// Bytes for filling the pixels of an image; the Color constants below are the same colours as
// fractions, for materials and expectations.
constexpr std::array<std::uint8_t, 4> s_red{255, 0, 0, 255}, s_green{0, 255, 0, 255};
constexpr Color Red{1, 0, 0, 1}, Green{0, 1, 0, 1}, Blue{0, 0, 1, 1};

/// A small picture, seen from the start of the z axis: 8 x 8 metres around the origin, 8 pixels each.
class RenderTest : public TestWorld {
 public:
  RenderTest() : camera(SceneObject::Create("Camera").AddComponent<Camera>()) {
    Screen::Current().SetSize(64, 64);
    camera.Object().SetPosition({0, 0, -20});
    camera.orthographic = true;
    // This is half the height of the view, so 64 pixels show 8 metres. Seen relies on that scale:
    // a test that moves the camera or resizes the screen has to work out its places anew.
    camera.orthographicSize = 4;
    camera.background = Camera::Background::Color;
    Drawing::Current().shadowSize = 512;
    Drawing::Current().Start();
  }

  static MeshRenderer& Add(std::shared_ptr<Mesh> p_mesh, Vector3 p_place, const Color& p_color,
                           const char* p_shader = "Unlit") {
    SceneObject& object = SceneObject::Create("Thing");
    object.SetPosition(p_place);
    auto& renderer = object.AddComponent<MeshRenderer>();
    renderer.mesh = std::move(p_mesh);
    renderer.SetMaterial(Material::Create(p_shader));
    // Goes to this renderer's own material, so two things made with the same shader can differ in
    // colour.
    renderer.OwnMaterial().SetColor("_Color", p_color);
    return renderer;
  }
  /// A translucent or opaque rectangle of 2 x 2 metres.
  static MeshRenderer& AddSheet(Vector3 p_place, const Color& p_color, const char* p_shader = "Unlit") {
    MeshRenderer& sheet = Add(Shapes::Quad(), p_place, p_color, p_shader);
    // The quad has edges of length 1 around its centre, so the sheet reaches 1 metre from its
    // place to each side.
    sheet.Object().SetLocalScale({2, 2, 1});
    return sheet;
  }

  /// The colour at a place in the x-y plane of the next frame.
  Color Look(float p_x, float p_y) {
    Frame();
    return Seen(p_x, p_y);
  }
  // Takes places relative to the middle of the picture. Image rows count from the top while y
  // points up, hence the minus: (-2, 0) is pixel (16, 32) and (3, 2) is pixel (56, 16). Places
  // must stay within -4 and 4, and 4 itself is already outside on the right.
  static Color Seen(float p_x, float p_y) {
    const Image image = Drawing::Current().Capture();
    return image.ColorAt(static_cast<int>(32 + p_x * 8), static_cast<int>(32 - p_y * 8));
  }
  static float Brightness(const Color& p_color) { return (p_color.r + p_color.g + p_color.b) / 3; }

  Camera& camera;
};

// Alpha isn't compared. The default tolerance lies just above one step of an 8-bit channel, 1 /
// 255 = 0.0039, so rounding by one step passes.
void ExpectColor(const Color& p_color, const Color& p_expected, float p_tolerance = 0.004f) {
  EXPECT_NEAR(p_color.r, p_expected.r, p_tolerance);
  EXPECT_NEAR(p_color.g, p_expected.g, p_tolerance);
  EXPECT_NEAR(p_color.b, p_expected.b, p_tolerance);
}

TEST_F(RenderTest, UnlitColorsComeOutExactlyInAnyLight) {
  SceneObject::Create("Sun").AddComponent<Light>().intensity = 10;
  SceneObject::Create("Sky").AddComponent<Sky>().exposure = 3;
  const Color odd = Color::Hex(0xD8512D);
  AddSheet({-2, 0, 0}, odd);
  // Place and size are in pixels here: 16 pixels around (48, 32), which is where Seen(2, 0) looks.
  auto& onScreen = Add(Shapes::Quad(), {48, 32, 0}, odd);
  onScreen.onScreen = true;
  onScreen.Object().SetLocalScale({16, 16, 1});
  // A tolerance this far below one 8-bit step demands the very same byte, so neither the strong
  // sun nor the sky's exposure may touch the colour.
  ExpectColor(Look(-2, 0), odd, 0.0001f);
  ExpectColor(Seen(2, 0), odd, 0.0001f);
  ExpectColor(Seen(0, 3), Color::Black(), 0.0001f);
}

TEST_F(RenderTest, OnlyCounterClockwiseTrianglesShow) {
  auto triangle = std::make_shared<Mesh>();
  // Seen from the camera, with x to the right and y up, the order 0, 1, 2 runs counter-clockwise
  // and 0, 2, 1 clockwise.
  triangle->positions = {{-1, -1, 0}, {1, -1, 0}, {0, 1, 0}};
  triangle->Indices() = {0, 1, 2};
  triangle->ComputeBounds();
  MeshRenderer& renderer = Add(triangle, {}, Red);
  ExpectColor(Look(0, 0), Red);
  renderer.OwnMesh().Indices() = {0, 2, 1};
  // The indices are edited in place, so Changed has to follow before the next frame is drawn.
  renderer.OwnMesh().Changed();
  ExpectColor(Look(0, 0), Color::Black());
  // A mirrored thing still shows its outside.
  renderer.Object().SetLocalScale({-1, 1, 1});
  ExpectColor(Look(0, 0), Color::Black());
  renderer.OwnMesh().Indices() = {0, 1, 2};
  renderer.OwnMesh().Changed();
  ExpectColor(Look(0, 0), Red);
}

TEST_F(RenderTest, AMirroredMeshIsLitLikeItsPicture) {
  SceneObject& sun = SceneObject::Create("Sun");
  sun.SetEulerAngles({30, 60, 0});  // from the left
  sun.AddComponent<Light>().shadows = false;
  MeshRenderer& ball = Add(Shapes::Sphere(2), {}, Color::White(), "Lit");
  const Color left = Look(-1, 0), right = Seen(1, 0);
  EXPECT_GT(Brightness(left), Brightness(right) + 0.1f);
  // A mirrored ball has the same shape, so only wrongly turned normals could change the picture.
  // They would swap the bright and the dark side, which differ by more than 0.1 and so can't pass
  // the tolerance of 0.02.
  ball.Object().SetLocalScale({-1, 1, 1});
  ExpectColor(Look(-1, 0), left, 0.02f);
  ExpectColor(Seen(1, 0), right, 0.02f);
}

TEST_F(RenderTest, ShadowsFallAwayFromTheSun) {
  camera.Object().SetPosition({0, 20, 0});
  // From here on the second argument of Look and Seen stands for z.
  camera.Object().SetEulerAngles({90, 0, 0});  // from above: x to the right, z up
  SceneObject& sun = SceneObject::Create("Sun");
  sun.SetEulerAngles({45, 90, 0});  // shines toward +x and down
  auto& light = sun.AddComponent<Light>();
  Add(Shapes::Plane(20, 20), {}, Color::White(), "Lit").castsShadow = false;
  // The sun falls at 45 degrees toward +x, so a box 2 metres up at x = -1 throws its shadow around
  // x = 1. The later places lie beside that shadow in z and beyond it in x.
  MeshRenderer& box = Add(Shapes::Box({1, 1, 1}), {-1, 2, 0}, Red, "Lit");
  const float lit = Brightness(Look(-2.5f, 0));
  EXPECT_LT(Brightness(Seen(1, 0)), lit * 0.8f);  // 2 metres high, so 2 metres away
  EXPECT_NEAR(Brightness(Seen(1, 2)), lit, 0.02f);
  EXPECT_NEAR(Brightness(Seen(3.5f, 0)), lit, 0.02f);
  // Beyond the area of shadows everything is lit.
  light.shadowArea = {{-15, 0, 0}, {2, 2, 2}};
  EXPECT_NEAR(Brightness(Look(1, 0)), lit, 0.02f);
  // The area takes in the box and its shadow again, so the light measured below can only come from
  // castsShadow being off.
  light.shadowArea = {{0, 2, 0}, {10, 4, 10}};
  box.castsShadow = false;
  EXPECT_NEAR(Brightness(Look(1, 0)), lit, 0.02f);
}

TEST_F(RenderTest, TranslucentThingsAreDrawnFromFarToNear) {
  MeshRenderer& near = AddSheet({0, 0, -1}, Red.WithAlpha(0.5f), "Sprite");
  AddSheet({0, 0, 1}, Blue.WithAlpha(0.5f), "Sprite");
  AddSheet({0, 0, 2}, Green);
  // Solid green first, then half blue gives (0, 0.5, 0.5), then half red gives (0.5, 0.25, 0.25).
  ExpectColor(Look(0, 0), {0.5f, 0.25f, 0.25f, 1}, 0.01f);
  // Red now blends before blue although it is nearer: green and half red give (0.5, 0.5, 0), and
  // half blue over that gives (0.25, 0.25, 0.5).
  near.order = -1;  // goes before the distance
  ExpectColor(Look(0, 0), {0.25f, 0.25f, 0.5f, 1}, 0.01f);
  // The depth test drops red altogether, which leaves the half blue over green.
  near.Object().SetPosition({0, 0, 3});  // behind the solid one
  ExpectColor(Look(0, 0), {0, 0.5f, 0.5f, 1}, 0.01f);
}

TEST_F(RenderTest, AMarkOnTheGroundNeverCoversTheSolesOfWhoStandsThere) {
  MeshRenderer& mark = AddSheet({0, 0, 0}, Green.WithAlpha(1), "Sprite");
  // Only the render state comes from PitchMarks; the shader stays Sprite.
  mark.OwnMaterial().state = Material::Create("PitchMarks")->state;
  MeshRenderer& sole = AddSheet({0, 0, -0.02f}, Red, "Lit");
  // At 75 degrees the depth changes by about 0.47 metres per pixel (0.125 * tan 75), far more than
  // the 0.02 between the sheets. A depth offset that grows with the slope could thus lift the mark
  // over the sole.
  for (MeshRenderer* sheet : {&mark, &sole}) sheet->Object().SetEulerAngles({-75, 0, 0});  // seen at a low angle
  const Color seen = Look(0, 0);
  // The sole is lit, so its exact red isn't known; it only has to outweigh the green.
  EXPECT_GT(seen.r, seen.g);
}

TEST_F(RenderTest, AStencilMaskCutsOthers) {
  // The mask writes neither colour nor depth, only the 6 in the stencil buffer. Its queue puts it
  // before the sheet that tests for that value; drawn later, it would cut nothing.
  MeshRenderer& mask = AddSheet({-1, 0, 1}, Red);
  mask.OwnMaterial().state.colorWrite = false;
  mask.OwnMaterial().state.depthWrite = false;
  mask.OwnMaterial().state.stencil = {.pass = Stencil::Action::Replace, .reference = 6};
  mask.OwnMaterial().state.queue = Queue::Background;
  MeshRenderer& cut = AddSheet({0, 0, 0}, Green);
  cut.OwnMaterial().state.stencil = {.compare = Compare::NotEqual, .reference = 6};
  // The mask covers x from -2 to 0 and the green sheet from -1 to 1, so the sheet loses its left
  // half.
  ExpectColor(Look(-0.5f, 0), Color::Black());
  ExpectColor(Seen(0.5f, 0), Green);
}

TEST_F(RenderTest, ASkinFollowsItsBones) {
  auto sheet = Shapes::Quad();
  sheet->boneWeights = {{{0}, {1}}, {{0}, {1}}, {{1}, {1}}, {{1}, {1}}};  // the upper edge hangs on the second bone
  sheet->bindPoses = {{}, {}};
  SceneObject& object = SceneObject::Create("Figure");
  auto& renderer = object.AddComponent<SkinnedMeshRenderer>();
  renderer.mesh = sheet;
  renderer.SetMaterial(Material::Create("Unlit"));
  SceneObject& hip = SceneObject::Create("Hip");
  SceneObject& head = SceneObject::Create("Head", &hip);
  renderer.bones = {hip, head};
  ExpectColor(Look(0, 2), Color::Black());
  // Only the upper edge moves, from y = 0.5 to 3.5, and the sheet stretches over y = 2 while its
  // lower edge stays at -0.5.
  head.SetLocalPosition({0, 3, 0});
  ExpectColor(Look(0, 2), Color::White());
  ExpectColor(Seen(0, -0.25f), Color::White());
  // The head is a child of the hip, so both edges go along to x = 3, although the figure's own
  // object stays where it is.
  hip.SetPosition({3, 0, 0});
  ExpectColor(Look(0, 2), Color::Black());
  ExpectColor(Seen(3, 2), Color::White());
  hip.DestroyNow();  // bones may end before their figure
  Frame();
  EXPECT_EQ(CountLog("", LogLevel::Error), 0);
}

TEST_F(RenderTest, CamerasSeeTheirLayersAndDrawIntoTextures) {
  constexpr int Hidden = 12;
  // Layers are a mask with one bit for each layer: this camera sees all but layer 12, and the
  // second one sees that layer alone.
  camera.layers = ~(1u << Hidden);
  MeshRenderer& filmed = AddSheet({0, 0, 0}, Red);
  filmed.Object().SetLayer(Hidden);
  auto& film = SceneObject::Create("Second camera").AddComponent<Camera>();
  film.Object().SetPosition({0, 0, -5});
  film.orthographic = true;
  // The view is 2 metres high, so the filmed sheet fills the texture to its edges.
  film.orthographicSize = 1;
  film.layers = 1u << Hidden;
  // Eight times as fine as it is seen, so that its smaller forms count too.
  film.target = std::make_shared<RenderTexture>(128, 128, PixelFormat::Color8, TextureOptions());
  MeshRenderer& shown = AddSheet({2, 0, 0}, Color::White());
  shown.OwnMaterial().SetTexture("_MainTex", film.target);
  ExpectColor(Look(0, 0), Color::Black());
  // The texture already shows this frame's red, so the second camera has drawn before the sheet
  // that uses its target.
  ExpectColor(Seen(2, 0), Red);
  // Disabled cameras draw when they are asked to.
  film.SetEnabled(false);
  filmed.OwnMaterial().SetColor("_Color", Blue);
  // The target keeps its last picture while the camera is off, so the sheet stays red although the
  // filmed material is blue by now.
  ExpectColor(Look(2, 0), Red);
  // Draws into the target at once, without a frame; the main picture follows with the next Look.
  film.Render();
  ExpectColor(film.target->Read().ColorAt(8, 8), Blue);
  ExpectColor(Look(2, 0), Blue);
}

TEST_F(RenderTest, ABandRepeatsAndScrollsWhatACameraDrew) {
  constexpr int Hidden = 12;
  camera.layers = ~(1u << Hidden);
  auto& film = SceneObject::Create("Text camera").AddComponent<Camera>();
  film.Object().SetPosition({0, 0, -5});
  film.orthographic = true;
  film.orthographicSize = 1;
  film.layers = 1u << Hidden;
  film.background = Camera::Background::Color;
  film.backgroundColor = Color::Clear();
  film.target = std::make_shared<RenderTexture>(16, 16, PixelFormat::Color8,
                                                TextureOptions{TextureWrap::Repeat, TextureFilter::Point});
  // The sheet spans x from -2 to 0 and the camera sees -1 to 1, so the right half of the texture
  // stays clear.
  AddSheet({-1, 0, 0}, Red.WithAlpha(0.5f), "Sprite").Object().SetLayer(Hidden);  // its left half
  AddSheet({0, 0, 1}, Blue).Object().SetLocalScale({8, 2, 1});
  MeshRenderer& band = Add(Shapes::Quad(), {}, Color::White(), "TextBand");
  band.Object().SetLocalScale({8, 2, 1});
  band.OwnMaterial().SetTexture("_RenderText", film.target);
  // Two repetitions on 8 metres make each 4 metres long, red in its first half: from -4 to -2 and
  // from 0 to 2. Elsewhere the blue sheet behind shows through.
  band.OwnMaterial().SetVector("_Tiling", {2, 1, 0, 0});
  band.OwnMaterial().SetFloat("_Scroll_Speed", 0);
  const Color half{0.5f, 0, 0.5f, 1};
  ExpectColor(Look(-3, 0), half, 0.01f);
  ExpectColor(Seen(-1, 0), Blue);
  ExpectColor(Seen(1, 0), half, 0.01f);
  // The loop stops when the fraction of the time is between 0.5 and 0.6. The band has then moved
  // by 2 to 2.4 metres, which swaps red and blue at both places. Steps of 0.05 can't jump over a
  // window of 0.1.
  band.OwnMaterial().SetFloat("_Scroll_Speed", 1);
  while (std::fmod(Time::Now(), 1.0) < 0.5 || std::fmod(Time::Now(), 1.0) > 0.6) Frame(0.05);
  ExpectColor(Seen(-1, 0), half, 0.01f);
  ExpectColor(Seen(1, 0), Blue);
}

TEST_F(RenderTest, ScreenAndWorldFitTogether) {
  Screen::Current().SetSize(64, 32);
  camera.Object().SetPosition({3, 4, -10});
  camera.Object().LookAt({1, 0, 2});
  for (const bool orthographic : {false, true}) {
    camera.orthographic = orthographic;
    const Vector3 point{1.5f, 0.5f, 1};
    const Vector3 onScreen = camera.WorldToScreen(point);
    EXPECT_EQ(camera.ScreenToWorld(onScreen), point);
    const Ray ray = camera.ScreenRay({onScreen.x, onScreen.y});
    // With a direction of length 1, the length of this product is the distance of the point from
    // the ray.
    EXPECT_LT(Cross(ray.direction, point - ray.origin).Length(), 0.001f);
    MeshRenderer& mark = Add(Shapes::Sphere(0.4f), point, Red);
    Frame();
    const Image image = Drawing::Current().Capture();
    // Screen places count y from the bottom but image rows from the top: in a picture 32 pixels
    // high, y = 10 is row 21.
    ExpectColor(image.ColorAt(static_cast<int>(onScreen.x), 31 - static_cast<int>(onScreen.y)), Red);
    // Without this the mark of the first projection would still be there when the second is
    // tested.
    mark.Object().DestroyNow();
  }
}

TEST_F(RenderTest, ValuesOfOneRendererLeaveTheMaterialAlone) {
  const auto material = Material::Create("Unlit");
  material->SetColor("_Color", Red);
  MeshRenderer& one = AddSheet({-2, 0, 0}, Red);
  MeshRenderer& other = AddSheet({2, 0, 0}, Red);
  one.SetMaterial(material);
  other.SetMaterial(material);
  // Values lie over the shared material for this renderer only, so the other sheet stays red.
  one.Values().SetColor("_Color", Green);
  ExpectColor(Look(-2, 0), Green);
  ExpectColor(Seen(2, 0), Red);
  // Cleared first, so that the blue can only come from the material.
  one.Values().Clear();
  one.OwnMaterial().SetColor("_Color", Blue);
  ExpectColor(Look(-2, 0), Blue);
  ExpectColor(Seen(2, 0), Red);
  // Reaches just the sheet that still uses the shared material; the first has had its own since
  // OwnMaterial.
  material->SetColor("_Color", Green);
  ExpectColor(Look(2, 0), Green);
}

TEST_F(RenderTest, TexturesStandUprightAndGoWhenReleased) {
  Image image(2, 2);  // rows from the top: red, blue
  image.pixels = {255, 0, 0, 255, 255, 0, 0, 255, 0, 0, 255, 255, 0, 0, 255, 255};
  const auto texture = std::make_shared<Texture>(image, TextureOptions{.filter = TextureFilter::Point});
  auto& sprite = SceneObject::Create("Sprite").AddComponent<SpriteRenderer>();
  // One pixel per metre makes the sprite 2 x 2 metres, so each texel covers one quarter around the
  // origin. Point filtering keeps neighbours from mixing.
  sprite.SetSprite({.texture = texture, .pixelsPerUnit = 1});
  ExpectColor(Look(0, 0.5f), Red);
  ExpectColor(Seen(0, -0.5f), Blue);
  Image part(1, 1);
  part.pixels = {0, 255, 0, 255};
  texture->UpdatePart(0, 0, part);
  ExpectColor(Look(-0.5f, 0.5f), Green);
  ExpectColor(Seen(0.5f, 0.5f), Red);

  // Read before the release, as the figures are those of the last frame drawn; Look below draws
  // the frame to compare with.
  const auto held = Drawing::Current().LastFrame().textureBytes;
  const Ref<Texture> seen(*texture);
  texture->Release();
  // The test still holds the shared pointer, so the Ref goes null because of Release and not
  // because the object has ended.
  EXPECT_EQ(seen, nullptr);
  ExpectColor(Look(0, 0.5f), Color::Black());
  EXPECT_LT(Drawing::Current().LastFrame().textureBytes, held);
}

TEST_F(RenderTest, AFinePatternIsGreyFromAfar) {
  // Sizes that aren't powers of two don't halve evenly, and a side of 1 can't shrink further;
  // smaller levels must still average to the same grey.
  for (const auto& [width, height] : {std::pair{64, 64}, {100, 37}, {1, 40}}) {
    SCOPED_TRACE(std::to_string(width) + " x " + std::to_string(height));
    Image image(width, height);
    for (int y = 0; y < height; ++y) {
      for (int x = 0; x < width; ++x) std::fill_n(image.At(x, y), 4, std::uint8_t((x + y) % 2 ? 255 : 0));
    }
    // The fill above also wrote the alpha bytes, which would have left every other texel
    // transparent.
    for (std::size_t i = 3; i < image.pixels.size(); i += 4) image.pixels[i] = 255;
    MeshRenderer& sheet = AddSheet({0, 0, 0}, Color::White());
    sheet.OwnMaterial().SetTexture(
        "_MainTex", std::make_shared<Texture>(std::move(image), TextureOptions{.filter = TextureFilter::Mipmaps}));
    Frame();
    for (const float place : {-0.4f, 0.05f, 0.4f}) ExpectColor(Seen(place, place), {0.5f, 0.5f, 0.5f, 1}, 0.05f);
    // Hides this sheet, so that the next size isn't measured on it.
    sheet.Object().SetActive(false);
  }
}

TEST_F(RenderTest, WhatHasNotChangedIsNotSentAgain) {
  AddSheet({0, 0, 0}, Red);
  auto& line = SceneObject::Create("Line").AddComponent<LineRenderer>();
  line.SetPoints({{-3, -2, 0}, {3, -2, 0}});
  line.SetWidth(0.5f);
  line.SetColors(Green, Green);
  ExpectColor(Look(0, -2), Green);
  Frame();
  // A moved camera is no reason to send meshes again, not even that of the line.
  camera.Object().SetPosition({1, 0, -20});
  Frame();
  EXPECT_EQ(Drawing::Current().LastFrame().uploadedBytes, 0);
  line.SetPoint(1, {3, 2, 0});
  // The camera stands at x = 1, so this looks at x = 1.8 in the world. The line now runs from (-3,
  // -2) to (3, 2) and passes there at 1.8 * 2 / 3 = 1.2.
  ExpectColor(Look(0.8f, 1.2f), Green);
  EXPECT_GT(Drawing::Current().LastFrame().uploadedBytes, 0);
}

TEST_F(RenderTest, ATrailStaysForItsLifetime) {
  SceneObject& ball = SceneObject::Create("Ball");
  auto& trail = ball.AddComponent<TrailRenderer>();
  trail.startWidth = trail.endWidth = 1;
  trail.gradient = Gradient(Red, Red);
  // Half steps are exact in a float, so the loop does reach 3. Each step needs its own frame for
  // the trail to take up the new place.
  for (float x = -3; x <= 3; x += 0.5f) {
    ball.SetPosition({x, 0, 0});
    Frame(0.01);
  }
  ExpectColor(Look(0, 0), Red);
  // 1.2 seconds in all, by which time the trail must have faded out.
  for (int i = 0; i < 4; ++i) Frame(0.3);
  ExpectColor(Look(0, 0), Color::Black());

  // Once it has stopped, the trail doesn't follow its object.
  ball.SetPosition({-3, 0, 0});
  trail.Clear();
  Frame(0.01);
  ball.SetPosition({-2, 0, 0});
  Frame(0.01);
  // Switched off before the jump, so the trail ends at x = -2 and nothing is drawn at 0.
  trail.emitting = false;
  ball.SetPosition({3, 0, 0});
  ExpectColor(Look(-2.5f, 0), Red);
  ExpectColor(Look(0, 0), Color::Black());
}

TEST_F(RenderTest, DrawsWithWhatTheDeviceHas) {
  Drawing::Current().samples = 1000;  // more than any has
  ExpectColor(Look(0, 0), Color::Black());
  Image wide(40'000, 2);  // the same
  for (int x = 0; x < wide.width; ++x) {
    for (int y = 0; y < 2; ++y) std::ranges::copy(x < 20'000 ? s_red : s_green, wide.At(x, y));
  }
  const auto texture = std::make_shared<Texture>(std::move(wide));
  AddSheet({0, 0, 0}, Color::White()).OwnMaterial().SetTexture("_MainTex", texture);
  ExpectColor(Look(-0.5f, 0), Red);
  ExpectColor(Seen(0.5f, 0), Green);
  // The part covers columns 29,999 to 40,000, the last quarter, which is x from 0.5 to 1 on the
  // sheet. Its odd start and width don't fall on whole texels once the texture is made smaller,
  // hence the wider tolerance below.
  Image part(10'001, 2);
  for (int x = 0; x < part.width * 2; ++x) std::ranges::copy(s_red, &part.pixels[static_cast<std::size_t>(x) * 4]);
  texture->UpdatePart(29'999, 0, part);
  ExpectColor(Look(0.25f, 0), Green, 0.05f);
  ExpectColor(Seen(0.75f, 0), Red, 0.05f);
  EXPECT_EQ(CountLog("graphics library", LogLevel::Error), 0);
}

TEST_F(RenderTest, ClosesWhenTheGraphicsDriverRestarts) {
  AddSheet({0, 0, 0}, Red);
  Frame();
  // epoxy calls OpenGL through function pointers that can be assigned, so the test can stand in
  // for the driver. The real function is put back before the checks, so that a failing one can't
  // leave the replacement in place.
  const auto glGetErrorBefore = std::exchange(epoxy_glGetError, [] { return GLenum{GL_CONTEXT_LOST}; });
  Frame();
  epoxy_glGetError = glGetErrorBefore;
  EXPECT_TRUE(Screen::Current().IsQuitWanted());
  EXPECT_EQ(CountLog("driver has restarted", LogLevel::Error), 1);
  Frame();  // still harmless
  // glGetError answers truly again by now, so the loss must have been remembered.
  EXPECT_THROW(Drawing::Current().Capture(), Error);
}

TEST_F(RenderTest, OneFailingRendererLeavesTheOthers) {
  struct Broken : Renderer {
    Bounds LocalBounds() const override { return {}; }
    void Draw(DrawList&) override { throw Error("no idea"); }
  };
  SceneObject::Create("Broken").AddComponent<Broken>();
  AddSheet({0, 0, 0}, Red);
  // Look runs a single frame, hence the single log entry expected below.
  ExpectColor(Look(0, 0), Red);
  EXPECT_EQ(CountLog("no idea", LogLevel::Error), 1);
}

TEST(Image, DamagedFilesGiveNothing) {
  Image image(3, 2);
  // 3 x 2 pixels have 24 bytes, so the values end at 230 and don't wrap.
  for (std::size_t i = 0; i < image.pixels.size(); ++i) image.pixels[i] = static_cast<std::uint8_t>(i * 10);
  const std::vector<std::uint8_t> encoded = image.EncodePng();
  // Stops the test on failure, since the next line dereferences the result.
  ASSERT_TRUE(Image::Decode(encoded));
  EXPECT_EQ(Image::Decode(encoded)->pixels, image.pixels);
  const std::span<const std::uint8_t> all(encoded);
  EXPECT_FALSE(Image::Decode({}));
  EXPECT_FALSE(Image::Decode(all.first(20)));
  EXPECT_FALSE(Image::Decode(all.first(encoded.size() / 2)));
  EXPECT_FALSE(Image::Decode(all.subspan(1)));
  const std::uint8_t brokenJpeg[] = {0xFF, 0xD8, 0xFF, 0xE0, 0, 16, 'J', 'F', 'I', 'F', 0, 1, 1, 0};
  EXPECT_FALSE(Image::Decode(brokenJpeg));
}

TEST(Image, AFileOfAThousandScansIsRefused) {
  // Eight by eight pixels in six scans; the last one may be repeated.
  const std::string jpeg = FromBase64(
      "/9j/4AAQSkZJRgABAQAAAQABAAD/2wBDAKBueIx4ZKCMgoy0qqC+8P//8Nzc8P//////////////////////////////////////////////////"
      "////////wgALCAAIAAgBAREA/8QAFAABAAAAAAAAAAAAAAAAAAAAAP/aAAgBAQAAAAF//8QAFRABAQAAAAAAAAAAAAAAAAAAABH/2gAIAQEAAQUC"
      "j//EABQQAQAAAAAAAAAAAAAAAAAAAAD/2gAIAQEABj8Cf//EABQQAQAAAAAAAAAAAAAAAAAAAAD/2gAIAQEAAT8hf//aAAgBAQAAABB//8QAFBAB"
      "AAAAAAAAAAAAAAAAAAAAAP/aAAgBAQABPxA//9k=");
  constexpr std::size_t end = 2, lastScan = 11;
  // Builds a file with the given number of scans by repeating the last 11 bytes before the closing
  // two. The file has six to begin with, so 60 adds 54 copies and 1000 adds 994, which is still
  // only about 11 kB but asks for a thousand passes over the picture.
  const auto decode = [&](int p_scans) {
    std::string file = jpeg.substr(0, jpeg.size() - end);
    for (int i = 6; i < p_scans; ++i) file += jpeg.substr(jpeg.size() - end - lastScan, lastScan);
    file += jpeg.substr(jpeg.size() - end);
    return Image::Decode({reinterpret_cast<const std::uint8_t*>(file.data()), file.size()});
  };
  EXPECT_TRUE(decode(6));
  // Many scans alone are no reason to refuse; the limit lies somewhere between 60 and 1000.
  EXPECT_TRUE(decode(60));
  EXPECT_FALSE(decode(1000));
}

}  // namespace
}  // namespace orlax
