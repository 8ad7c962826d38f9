/*
 * Checks that redrawing just the changed part of the screen gives the same picture, byte for byte,
 * as drawing all of it. The fixture builds one scene with lit, skinned, transparent and filmed
 * objects, lines, a trail, text in the scene and an interface on the screen. The tests change
 * something, run a frame, capture the result and compare it with a frame drawn wholly anew. They
 * also read the counts of the last frame to see how much was drawn, and set the drawing's patience
 * to watch new things being made ready over several frames.
 */
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawing.h"
#include "engine/render/Light.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/Screen.h"
#include "engine/render/SpriteRenderer.h"
#include "support/TestWorld.h"

namespace orlax {
namespace {

// The layer that the main camera leaves out and the film camera alone looks at.
constexpr int Filmed = 9;

/// A court with a bit of everything that can be drawn. Only what changes is drawn again, and nobody may see that.
class PartialDrawingTest : public TestWorld {
 public:
  PartialDrawingTest() : camera(MakeCamera("Camera", {-9, 6, -7}, {0, 0, 0})) {
    Screen::Current().SetSize(240, 160);
    camera.Object().SetTag("MainCamera");
    camera.layers = ~(1u << Filmed);
    Drawing::Current().shadowSize = 512;
    Drawing::Current().Start();
    sun.Object().SetEulerAngles({40, 30, 0});
    sun.shadowArea = {{0, 1, 0}, {8, 1.5f, 8}};
    sky.top = Color::Hex(0x3060A0);

    ground.castsShadow = false;
    ground.SetMaterial(Material::Create("TennisCourt"));
    ground.mesh->SetBounds({{}, {19, 0, 10}});
    // The second bone is a child of the first. Its 0.8 upwards cancels the 0.8 downwards, so the
    // joint lies in the middle of the figure.
    for (int i = 0; i < 2; ++i) {  // a figure that bends
      SceneObject& bone = SceneObject::Create("Bone", i ? figure.bones.back().Get() : &figure.Object());
      bone.SetLocalPosition({0, i ? 0.8f : -0.8f, 0});
      figure.bones.emplace_back(bone);
      // The pose comes from the world, so the figure must still stand at the origin here. It is
      // moved to its place after this loop; moved earlier, that offset would be part of the bind
      // poses.
      figure.mesh->bindPoses.push_back(bone.LocalToWorld().Inverse());
    }
    // Each corner follows one bone with full weight: the lower half the first bone, the upper half
    // the second.
    for (const Vector3& point : figure.mesh->positions) {
      figure.mesh->boneWeights.push_back({{static_cast<std::uint8_t>(point.y < 0 ? 0 : 1)}, {1}});
    }
    // The weights were written straight into the mesh, so it has to be told.
    figure.mesh->Changed();
    figure.Object().SetPosition({-2, 1, 1});

    // The film camera draws the star into a small texture that the screen object shows. A change
    // of the star thus reaches the main picture only through that texture.
    film.layers = 1u << Filmed;
    film.background = Camera::Background::Color;
    film.target =
        std::make_shared<RenderTexture>(32, 32, PixelFormat::Color8, TextureOptions{.filter = TextureFilter::Mipmaps});
    star.Object().SetLayer(Filmed);
    screen.OwnMaterial().SetTexture("_MainTex", film.target);

    line.SetPoints({{1, 0.1f, -3}, {4, 1.5f, -3}});
    line.SetWidth(0.2f);
    glass.OwnMaterial().SetColor("_Color", {0.2f, 0.9f, 0.4f, 0.5f});
    trail.startWidth = 0.4f;

    SceneObject& panel = SceneObject::Create("Panel");
    // At the scale of 0.01 set below, this canvas is 3 by 1 in the scene.
    panel.AddComponent<Canvas>(CanvasSpace::World).GetRectangle().SetSize({300, 100});
    panel.SetPosition({3, 2, 3});
    panel.SetLocalScale({0.01f, 0.01f, 0.01f});
    name = CreateElement<Label>("Name", &panel);
    name->SetText("Ada");
    hud.AddComponent<Canvas>();
    score = CreateElement<Label>("Score", &hud);
    score->SetText("15");
    score->GetRectangle().SetAnchoredPosition({-60, 40});
    bar = CreateElement<Picture>("Bar", &hud);
    bar->GetRectangle().SetSize({90, 12});
    bar->GetRectangle().SetAnchoredPosition({50, -50});
  }

  static Camera& MakeCamera(const char* p_name, Vector3 p_from, Vector3 p_to) {
    auto& made = SceneObject::Create(p_name).AddComponent<Camera>();
    made.Object().SetPosition(p_from);
    made.Object().LookAt(p_to);
    return made;
  }
  template <class T = MeshRenderer>
  static T& Add(std::shared_ptr<Mesh> p_mesh, Vector3 p_place, const char* p_shader = "Lit") {
    auto& renderer = SceneObject::Create("Thing").AddComponent<T>();
    renderer.mesh = std::move(p_mesh);
    renderer.SetMaterial(Material::Create(p_shader));
    renderer.Object().SetPosition(p_place);
    return renderer;
  }

  // These members are set in the order they stand in, before the constructor's body runs. The
  // trail must come after the ball, since it is added to the ball's object.
  Camera& camera;
  Light& sun = SceneObject::Create("Sun").AddComponent<Light>();
  Sky& sky = SceneObject::Create("Sky").AddComponent<Sky>();
  MeshRenderer& ground = Add(Shapes::Plane(1, 1), {});
  MeshRenderer& box = Add(Shapes::Box({1, 1, 1}), {2, 0.5f, -1});
  MeshRenderer& ball = Add(Shapes::Sphere(0.3f, 12), {0, 3, -2});
  MeshRenderer& glass = Add(Shapes::Quad(), {-3, 1, -3}, "Sprite");
  SkinnedMeshRenderer& figure = Add<SkinnedMeshRenderer>(Shapes::Capsule(0.3f, 2, 12), {});
  Camera& film = MakeCamera("Film", {0, 0, -2}, {});
  MeshRenderer& star = Add(Shapes::Sphere(0.5f, 8), {}, "Unlit");
  MeshRenderer& screen = Add(Shapes::Quad(), {-2, 2, 4}, "Unlit");
  LineRenderer& line = SceneObject::Create("Line").AddComponent<LineRenderer>();
  TrailRenderer& trail = ball.Object().AddComponent<TrailRenderer>();
  SceneObject& hud = SceneObject::Create("Hud");
  Ref<Label> name, score;
  Ref<Picture> bar;
};

TEST_F(PartialDrawingTest, EachPictureIsTheSameAsAWholeOne) {
  // Filled by one change and used again by a later one, so it has to live outside the list.
  Ref<SceneObject> added;
  // The changes build on each other, so their order matters: the box is a cylinder by the time its
  // corners move. isLocal tells whether less than three quarters of the pixels may be drawn again.
  const struct {
    const char* what;
    std::function<void()> change;
    bool isLocal = true;
  } changes[] = {
      {"the ball flies",
       [&] {
         ball.Object().SetPosition({1, 3.5f, -1});
       }},
      {"a box is pushed",
       [&] {
         box.Object().SetPosition({2.4f, 0.5f, -0.8f});
       }},
      {"the figure bends",
       [&] {
         figure.bones[1]->SetLocalEulerAngles({70, 0, 20});
       }},
      {"a colour in a shared material", [&] { box.SharedMaterial()->SetColor("_Color", Color::Hex(0xD03020)); }},
      {"values of one renderer", [&] { figure.Values().SetColor("_Color", Color::Hex(0x20A040)); }},
      {"a mesh of another form", [&] { box.mesh = Shapes::Cylinder(0.6f, 1.6f, 9); }},
      {"corners that move",
       [&] {
         for (Vector3& point : box.mesh->positions) point.y *= 1.3f;
         // The bounds must follow the corners before the change is reported, since the shape is
         // now taller than before.
         box.mesh->ComputeBounds();
         box.mesh->Changed();
       }},
      {"glass before the figure",
       [&] {
         glass.Object().SetPosition({-3, 1, 0});
       }},
      {"glass behind it",
       [&] {
         glass.Object().SetPosition({-1, 1, 2});
       }},
      {"a wider line", [&] { line.SetWidth(0.5f); }},
      {"something in a texture", [&] { star.OwnMaterial().SetColor("_Color", Color::Hex(0xFFE020)); }},
      {"a sign in front of a picture, from further away",
       [&] {
         // The sign goes to z 6.2, behind the picture at z 4 as seen from the camera at z -7, and
         // must show in front of it all the same. The next change then alters the picture beneath
         // it.
         Canvas::Of(name->Object())->SetInFront(true);
         name->Object().Parent()->SetPosition({-0.6f, 1.2f, 6.2f});
       }},
      {"another colour of the picture below it",
       [&] { screen.OwnMaterial().SetColor("_Color", Color::Hex(0x6080FF)); }},
      {"glass before a picture",
       [&] {
         // This point is on the line from the camera to the middle of the picture, six sevenths of
         // the way, so the glass covers it. The next change has to show through the glass.
         glass.Object().SetPosition({-3, 2.57f, 2.43f});
       }},
      {"another colour of the picture behind it",
       [&] { screen.OwnMaterial().SetColor("_Color", Color::Hex(0x60FFC0)); }},
      {"a longer text in the scene", [&] { name->SetText("Ada Lovelace"); }},
      {"a text on the screen", [&] { score->SetText("30"); }},
      {"a picture on the screen",
       [&] {
         bar->GetRectangle().SetAnchoredPosition({40, -30});
       }},
      {"a renderer without a shadow", [&] { ball.castsShadow = false; }},
      {"one that is new",
       [&] {
         // Kept for the next change, which moves it to the layer that the main camera doesn't
         // draw. It must vanish from the picture as if it had ended.
         added = Add(Shapes::Box({0.5f, 2, 0.5f}), {-4, 1, -1}).Object();
       }},
      {"one that moves to a hidden layer", [&] { added->SetLayer(Filmed); }},
      {"one that ends", [&] { figure.Object().DestroyNow(); }},
      {"one that is switched off", [&] { box.Object().SetActive(false); }},
      {"the sun",
       [&] {
         // Turning the light changes shading and shadows all over, so this is not expected to stay
         // local; nor are the camera and the size.
         sun.Object().SetEulerAngles({60, 80, 0});
       },
       false},
      {"the camera",
       [&] {
         camera.Object().SetPosition({-8, 5, -8});
       },
       false},
      {"the size", [&] { Screen::Current().SetSize(200, 170); }, false},
  };
  Drawing& drawing = Drawing::Current();
  Advance(2);  // until the trail rests
  std::vector<std::uint8_t> last = drawing.Capture().pixels;
  for (const auto& [what, change, isLocal] : changes) {
    SCOPED_TRACE(what);
    change();
    Frame();
    const Image partial = drawing.Capture();
    const int pixels = drawing.LastFrame().pixels;
    // Without a visible change, the comparison further down would prove nothing.
    EXPECT_TRUE(partial.pixels != last);
    // At 240 by 160 there are 38400 pixels, so a local change must stay below 28800.
    EXPECT_EQ(pixels < partial.width * partial.height * 3 / 4, isLocal) << pixels;
    drawing.DrawAllAnew();
    // No time passes in this frame, so both pictures show the same moment and can differ only by
    // the way they were drawn.
    Frame(0);
    EXPECT_EQ(drawing.LastFrame().pixels, partial.width * partial.height);
    const Image whole = drawing.Capture();
    int different = 0;
    for (std::size_t i = 0; i < whole.pixels.size(); ++i) different += whole.pixels[i] != partial.pixels[i];
    EXPECT_EQ(different, 0);
    // The next change is compared with this picture, which already holds all the changes so far.
    last = whole.pixels;
  }
}

TEST_F(PartialDrawingTest, WhatRestsCostsNothing) {
  Advance(2);
  trail.SetEnabled(false);
  // Switching the trail off is itself a change that may be drawn, so the frame after this one is
  // the one that counts.
  Frame();
  Frame();
  EXPECT_EQ(Drawing::Current().LastFrame().draws, 0);
  score->SetText("40");  // the scene below it is kept
  Frame();
  // The pixels count the scene and not the interface: the new score takes some draws while no
  // pixel of the scene is drawn again.
  EXPECT_EQ(Drawing::Current().LastFrame().pixels, 0);
  EXPECT_GT(Drawing::Current().LastFrame().draws, 0);
}

TEST_F(PartialDrawingTest, WhatHasNoTrianglesIsNowhere) {
  // An empty mesh has no place on the screen, so moving it must not cause a single draw.
  MeshRenderer& nothing = Add(std::make_shared<Mesh>(), {});
  Advance(2);
  trail.SetEnabled(false);
  Frame();
  Frame();
  nothing.Object().SetPosition({1, 0, 0});
  Frame();
  EXPECT_EQ(Drawing::Current().LastFrame().draws, 0);
}

TEST_F(PartialDrawingTest, NewThingsComeAllAtOnceAsSoonAsTheyAreReady) {
  Drawing& drawing = Drawing::Current();
  Advance(2);  // until the trail rests
  // Without patience, a frame doesn't wait for what isn't ready, and the scene is held back until
  // it is.
  drawing.patience = 0;
  // Runs at least one frame and returns how many it took. It gives up at 100, so a scene that
  // never gets ready fails the test instead of hanging it.
  const auto waitForScene = [&] {
    int frames = 1;
    for (Frame(); !drawing.ShowsScene() && frames < 100; ++frames) Frame();
    return frames;
  };
  // The fixture's own things have to be ready first, or they would hold up the scene instead of
  // the two new boxes.
  waitForScene();
  const Image before = drawing.Capture();
  for (const char* shader : {"Unlit", "Lit"}) {
    MeshRenderer& added = Add(Shapes::Box({1, 1, 1}), {0, 0.5f, 2}, shader);
    // A state not used before and a fresh texture of 600 by 600 make sure that there is something
    // to get ready.
    added.OwnMaterial().state.cull = Cull::None;  // not drawn like this before
    added.OwnMaterial().SetTexture("_MainTex", std::make_shared<Texture>(Image(600, 600)));
  }
  Frame();
  EXPECT_FALSE(drawing.ShowsScene());
  // The old picture stays unchanged, without one of the boxes showing up before the other.
  EXPECT_EQ(drawing.Capture().pixels, before.pixels);
  score->SetText("40");  // the interface goes on
  Frame();
  EXPECT_FALSE(drawing.ShowsScene());
  EXPECT_NE(drawing.Capture().pixels, before.pixels);

  EXPECT_GT(waitForScene(), 1);
  const Image shown = drawing.Capture();
  // With endless patience, one frame gives the complete picture to compare with. It shows that
  // nothing was missing when the scene came back.
  drawing.patience = Drawing::Endless;
  drawing.DrawAllAnew();
  Frame(0);
  EXPECT_EQ(drawing.Capture().pixels, shown.pixels);
  EXPECT_NE(before.pixels, shown.pixels);

  // What changes all the time holds up nothing.
  drawing.patience = 0;
  // Within this test, the name hides the fixture's film camera.
  const auto film = std::make_shared<Texture>(Image(600, 600));
  Add(Shapes::Box({1, 1, 1}), {0, 0.5f, 2}, "Lit").OwnMaterial().SetTexture("_MainTex", film);
  waitForScene();
  for (int i = 0; i < 3; ++i) {
    // New content for a texture already in use must not hold the scene back again, or something
    // like a video would freeze the picture.
    film->Update(Image(600, 600));
    Frame();
    EXPECT_TRUE(drawing.ShowsScene());
  }
}

TEST_F(PartialDrawingTest, TheFirstPictureIsWholeThoughItWasMadeReadyInParts) {
  Drawing& drawing = Drawing::Current();
  trail.SetEnabled(false);
  drawing.patience = 0;
  // Starts at 1 because the loop runs its first frame before it looks. More than five frames show
  // that the work really was spread out.
  int frames = 1;
  for (Frame(); !drawing.ShowsScene() && frames < 100; ++frames) Frame();
  EXPECT_GT(frames, 5);
  const Image shown = drawing.Capture();
  drawing.patience = Drawing::Endless;
  drawing.DrawAllAnew();
  Frame(0);
  EXPECT_EQ(drawing.Capture().pixels, shown.pixels);
}

TEST_F(PartialDrawingTest, OnlyAMovingCameraMayDrawRoughEdges) {
  Drawing& drawing = Drawing::Current();
  // Rough allows cheaper edges in a frame in which the camera moves; with Smooth, such a frame
  // must look like one at rest.
  drawing.edgesInMotion = Drawing::InMotion::Rough;
  trail.SetEnabled(false);
  Frame();
  // Runs one frame and returns its bytes, so two calls in a row show the frame with the movement
  // and then the first one at rest.
  const auto picture = [&] {
    Frame();
    return drawing.Capture().pixels;
  };
  const auto still = picture();
  camera.Object().SetPosition({-8, 5, -8});
  const auto moving = picture();
  const auto after = picture();
  // The camera stands in the same place in both, so the edges make the difference.
  EXPECT_TRUE(moving != after);
  drawing.edgesInMotion = Drawing::InMotion::Smooth;
  camera.Object().SetPosition({-9, 6, -7});
  // The camera has just jumped back, and yet the picture must equal the one taken at rest.
  EXPECT_TRUE(picture() == still);
  camera.Object().SetPosition({-8, 5, -8});
  EXPECT_TRUE(picture() == after);
}

}  // namespace
}  // namespace orlax
