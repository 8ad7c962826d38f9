/*
 * Renders small scenes and reads single pixels of the result. The fixture sets up a screen of 200
 * by 100 pixels with one canvas, so in the flat tests a canvas unit is a pixel and points count
 * from the lower left corner. Look runs a frame, captures it and turns each point into a letter,
 * so an expectation reads as a short word. Some tests count draws, remade graphics or glyphs in
 * the atlas instead, where pixels wouldn't tell the difference.
 */
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "engine/interface/Mask.h"
#include "engine/interface/Pictogram.h"
#include "engine/interface/Picture.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawing.h"
#include "engine/render/Screen.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/TextLayout.h"
#include "support/TestWorld.h"

namespace orlax {
namespace {

/// Looks at the pixels that come out.
class InterfaceDrawingTest : public TestWorld {
 public:
  InterfaceDrawingTest() {
    Screen::Current().SetSize(200, 100);
    canvas = SceneObject::Create("Canvas");
    canvas->AddComponent<Canvas>();
    Drawing::Current().Start();
  }

  // Anchor and pivot lie at the lower left, so p_place counts from the parent's lower left corner:
  // {50, 0, 100, 100} on the canvas covers x from 50 to 150.
  Picture& Add(SceneObject& p_parent, Rect p_place, const Color& p_color) {
    auto& picture = CreateElement<Picture>("Picture", &p_parent);
    Rectangle& rectangle = picture.GetRectangle();
    rectangle.SetAnchors({0, 0});
    rectangle.SetPivot({0, 0});
    rectangle.SetSize(p_place.Size());
    rectangle.SetAnchoredPosition(p_place.Min());
    picture.SetColor(p_color);
    return picture;
  }
  /// The colours at some points of the next frame: r, g, b, w(hite), k (black), or ? for anything between.
  std::string Look(std::initializer_list<Vector2> p_points) {
    Frame();
    const Image image = Drawing::Current().Capture();
    std::string seen;
    for (const Vector2 point : p_points) {
      // Points count upwards but image rows downwards: y = 25 of 100 reads row 74.
      const Color color = image.ColorAt(static_cast<int>(point.x), image.height - 1 - static_cast<int>(point.y));
      // Red weighs 4, green 2 and blue 1, which indexes the letters below: pure green is 2 and
      // gives g, white is 7 and gives w. Two full colours together fall on a question mark.
      const int bits = (color.r > 0.9f) * 4 + (color.g > 0.9f) * 2 + (color.b > 0.9f);
      // Red and green must lie below 0.1 or above 0.9. Blue isn't tested, so a half faded blue on
      // black reads as k.
      const bool isClear = std::abs(color.r - 0.5f) > 0.4f && std::abs(color.g - 0.5f) > 0.4f;
      seen += isClear ? "kbg?r??w"[bits] : '?';
    }
    return seen;
  }

  static constexpr Color Red{1, 0, 0, 1}, Green{0, 1, 0, 1}, Blue{0, 0, 1, 1};
  Ref<SceneObject> canvas;
};

TEST_F(InterfaceDrawingTest, LaterElementsLieInFront) {
  auto& red = Add(*canvas, {0, 0, 100, 100}, Red);
  auto& green = Add(*canvas, {50, 0, 100, 100}, Green);
  EXPECT_EQ(Look({{25, 50}, {75, 50}, {125, 50}, {175, 50}}), "rggk");
  red.Object().SetSiblingIndex(1);
  EXPECT_EQ(Look({{75, 50}}), "r");
  green.GetRectangle().SetAnchoredPosition({100, 0});
  EXPECT_EQ(Look({{75, 50}, {175, 50}}), "rg");
  red.Object().SetActive(false);
  EXPECT_EQ(Look({{75, 50}, {175, 50}}), "kg");
  green.SetColor(Blue);
  EXPECT_EQ(Look({{175, 50}}), "b");
  green.Object().DestroyNow();
  red.Object().SetActive(true);
  EXPECT_EQ(Look({{75, 50}, {175, 50}}), "rk");
}

TEST_F(InterfaceDrawingTest, APictureShowsItsShare) {
  auto& bar = Add(*canvas, {0, 0, 200, 100}, Red);
  // 0.4 of 200 units are 80, so x = 20 is filled and 120 isn't; from the top, 40 of 100 units
  // reach down to y = 60. Clockwise starts at the top, so half of it is the right side.
  bar.SetFillAmount(0.4f);
  EXPECT_EQ(Look({{20, 80}, {120, 80}, {120, 20}, {20, 20}}), "rkkr");
  bar.SetFillMethod(FillMethod::TopToBottom);
  EXPECT_EQ(Look({{20, 80}, {120, 80}, {120, 20}, {20, 20}}), "rrkk");
  bar.SetFillMethod(FillMethod::Clockwise);
  bar.SetFillAmount(0.5f);
  EXPECT_EQ(Look({{20, 80}, {120, 80}, {120, 20}, {20, 20}}), "krrk");
  bar.SetFillAmount(1);
  EXPECT_EQ(Look({{20, 80}, {120, 80}, {120, 20}, {20, 20}}), "rrrr");
}

TEST_F(InterfaceDrawingTest, WhatLeavesTheCanvasIsNoLongerDrawn) {
  SceneObject& folder = SceneObject::Create("Folder", canvas.Get());
  auto& picture = Add(folder, {0, 0, 100, 100}, Red);
  EXPECT_EQ(Look({{150, 75}}), "r");  // the folder stands in the middle
  // Its place in the world is kept, so the picture still stands at the same point; only the
  // missing canvas above it makes it vanish.
  picture.Object().SetParent(nullptr, KeepPlacement::World);
  EXPECT_EQ(Look({{150, 75}}), "k");
  picture.Object().SetParent(&folder, KeepPlacement::World);
  EXPECT_EQ(Look({{150, 75}}), "r");
  picture.Object().DestroyNow();
  EXPECT_EQ(Look({{150, 75}}), "k");
}

TEST_F(InterfaceDrawingTest, WhatHasScrolledOutOfAListIsNoLongerDrawn) {
  auto& window = Add(*canvas, {0, 0, 100, 100}, Color::Clear());
  window.Object().AddComponent<Mask>();
  auto& column = CreateElement<Rectangle>("Column", &window.Object());
  for (int i = 0; i < 20; ++i) {
    const Rect place{0, 50.0f * static_cast<float>(i), 100, 40};
    Add(column.Object(), place, Color::White()).SetTexture(Texture::FromColor(Red));  // each is a draw of its own
  }
  const auto draws = [&](float p_scrolled) {
    column.SetAnchoredPosition({0, -p_scrolled});
    Frame();
    return Drawing::Current().LastFrame().draws;
  };
  draws(0);
  // Rows that stayed in the drawing after leaving the window would add draws with each scroll. The
  // rows repeat every 50 units and the compared scrolls are multiples of 50, so the window shows
  // the same pattern each time.
  const int seen = draws(200);
  for (const float scrolled : {400.0f, 600.0f, 800.0f}) EXPECT_EQ(draws(scrolled), seen);
}

TEST_F(InterfaceDrawingTest, CornersMasksAndHoles) {
  auto& round = Add(*canvas, {0, 0, 100, 100}, Red);
  round.SetCornerRadius(50);
  EXPECT_EQ(Look({{50, 50}, {3, 3}, {97, 97}}), "rkk");
  round.Object().AddComponent<Mask>();
  auto& inside = Add(round.Object(), {0, 0, 200, 50}, Green);
  EXPECT_EQ(Look({{50, 25}, {50, 75}, {3, 3}, {150, 25}}), "grkk");
  // A cut-out is drawn where the mask isn't, so the picture is turned inside out: green outside
  // the circle, red within.
  inside.SetCutOut(true);
  EXPECT_EQ(Look({{50, 25}, {50, 75}, {3, 3}, {150, 25}}), "rrgg");
  inside.SetCutOut(false);
  round.SetCornerRadius(0);
  // The mask's own picture becomes clear so that only the green is seen. A fade of 20 across
  // leaves next to nothing at x = 1, about half at 10 and all at 50; the 0 means no fade upwards,
  // so (50, 1) is full.
  round.SetColor(Color::Clear());
  round.GetComponent<Mask>()->SetFade({20, 0});
  EXPECT_EQ(Look({{1, 25}, {10, 25}, {50, 25}, {90, 25}, {50, 1}}), "k?g?g");
}

TEST_F(InterfaceDrawingTest, AHoleInACoverStaysWithinTheMasksAbove) {
  auto& window = Add(*canvas, {0, 0, 100, 100}, Red);
  window.Object().AddComponent<Mask>();
  auto& hole = Add(window.Object(), {0, 0, 50, 100}, Blue);
  hole.Object().AddComponent<Mask>().SetShowsPicture(false);
  // Only the nearest mask is turned inside out: green fills x from 50 to 100, and the window still
  // ends it there. The red at (25, 50) is the window's own picture, since the hole doesn't show
  // its blue.
  Add(hole.Object(), {0, 0, 200, 100}, Green).SetCutOut(true);
  Add(hole.Object(), {60, 0, 30, 20}, Blue).SetCutOut(true);  // touches the hole nowhere
  EXPECT_EQ(Look({{25, 50}, {75, 50}, {75, 10}, {150, 50}}), "rgbk");
}

TEST_F(InterfaceDrawingTest, MasksCutWhereTheyStandHoweverTheyAreTurned) {
  // A diamond, and in it a window that is larger.
  auto& diamond = Add(*canvas, {65, 15, 70, 70}, Color::Clear());
  diamond.GetRectangle().SetPivot({0.5f, 0.5f});
  diamond.GetRectangle().SetAnchoredPosition({100, 50});
  diamond.Object().SetLocalEulerAngles({0, 0, 45});
  diamond.Object().AddComponent<Mask>();
  auto& window = Add(diamond.Object(), {-30, -30, 130, 130}, Color::Clear());
  window.Object().AddComponent<Mask>();
  Add(window.Object(), {0, 0, 130, 130}, Red);
  // Half the diamond's diagonal is 70 / √2, about 49.5. (100, 92) is 42 above the middle and
  // inside; (70, 80) is 30 + 30 = 60 away along the axes and outside, though an upright square of
  // 70 would contain it.
  EXPECT_EQ(Look({{100, 50}, {100, 92}, {58, 50}, {70, 80}, {130, 20}}), "rrrkk");
  diamond.Object().DestroyNow();

  // A board in the scene, seen nearly from its edge.
  auto& camera = SceneObject::Create("Camera").AddComponent<Camera>();
  camera.Object().SetTag("MainCamera");
  camera.orthographic = true;
  camera.orthographicSize = 50;
  camera.background = Camera::Background::Color;
  auto& board = SceneObject::Create("Board").AddComponent<Canvas>(CanvasSpace::World);
  board.GetRectangle().SetSize({1000, 100});
  board.Object().SetPositionAndRotation({0, 0, 200}, Quaternion::Euler(0, 84, 0));
  // A unit is one pixel high here, as 2 x 50 units fill 100 pixels. The lower half of the board
  // therefore ends at y = 50, between the two points looked at.
  auto& half = Add(board.Object(), {0, 0, 1000, 50}, Color::Clear());
  half.Object().AddComponent<Mask>();
  auto& inner = Add(half.Object(), {0, 0, 1000, 100}, Color::Clear());
  inner.Object().AddComponent<Mask>();
  Add(inner.Object(), {0, 0, 1000, 100}, Red);
  EXPECT_EQ(Look({{100, 46}, {100, 54}}), "rk") << "sharp at its edge";
}

TEST_F(InterfaceDrawingTest, PlainColorsStayPlainBesideATexture) {
  Add(*canvas, {0, 0, 100, 100}, Color::White()).SetTexture(Texture::FromColor(Red));
  Add(*canvas, {100, 0, 50, 100}, Green);
  Add(*canvas, {150, 0, 50, 100}, Green).SetCornerRadius(5);
  EXPECT_EQ(Look({{50, 50}, {125, 50}, {175, 50}}), "rgg");
}

TEST_F(InterfaceDrawingTest, GroupsFadeAllThatTheyHold) {
  auto& panel = Add(*canvas, {0, 0, 200, 100}, Red);
  auto& group = panel.Object().AddComponent<CanvasGroup>();
  Add(panel.Object(), {0, 0, 50, 100}, Green);
  EXPECT_EQ(Look({{25, 50}, {100, 50}}), "gr");
  group.SetAlpha(0.5f);
  EXPECT_EQ(Look({{100, 50}}), "?");
  group.SetAlpha(0);
  EXPECT_EQ(Look({{25, 50}, {100, 50}}), "kk");
}

TEST_F(InterfaceDrawingTest, AMirroredCanvasTurnsBackWhatIsRead) {
  // Both shapes have their ink in the left half; the extra true marks the second as pointing to a
  // side, so a mirrored canvas flips that one alone.
  constexpr IconShape leftHalf{"M1 1H11V23H1Z", true};
  constexpr IconShape toTheLeft{"M1 1H11V23H1Z", true, true};
  Image halves(2, 1);
  std::ranges::copy(std::array<std::uint8_t, 8>{255, 0, 0, 255, 0, 255, 0, 255}, halves.pixels.begin());
  Add(*canvas, {0, 50, 40, 50}, Color::White()).SetTexture(std::make_shared<Texture>(halves));
  const auto addIcon = [&](const IconShape& p_icon, float p_left) {
    auto& icon = CreateElement<Pictogram>("Icon", canvas.Get());
    icon.GetRectangle().SetInset(Edge::Left, p_left, 40);
    icon.GetRectangle().SetInset(Edge::Bottom, 50, 40);
    icon.SetSize(40);
    icon.SetIcon(p_icon);
  };
  addIcon(leftHalf, 40);
  addIcon(toTheLeft, 80);
  auto& label = CreateElement<Label>("Text", canvas.Get());
  label.GetRectangle().Fill(0, 60, 0, 0);
  label.SetFontSize(40);
  label.SetMargins({10, 0, 40, 0});
  label.SetText("▌");  // ink at its left
  // Bounds count from the pivot at x = 100. Four pixels further lies within the ink, and 15 more
  // are past it.
  const float ink = label.TextBounds().x + 100 + 4;
  const std::initializer_list<Vector2> pictures{{10, 75}, {30, 75}, {50, 70}, {70, 70}, {90, 70}, {110, 70}};
  EXPECT_EQ(Look(pictures), "rgwkwk");
  EXPECT_EQ(Look({{ink, 20}, {ink + 15, 20}}), "wk");

  // What covered x from 0 to 40 now covers 160 to 200, with red still left of green. The icon at
  // 80 to 120 is mirrored onto its own place, so just its ink changes sides.
  canvas->GetComponent<Canvas>()->SetMirrored(true);
  // Each stands at the other side, and looks as before; only what points to a side points to the other one.
  EXPECT_EQ(Look({{170, 75}, {190, 75}, {130, 70}, {150, 70}, {90, 70}, {110, 70}}), "rgwkkw");
  const float width = label.TextBounds().width;
  // The left margin of 10 is now kept at the right, so the text ends at 190, while its ink is
  // still on the left.
  EXPECT_EQ(Look({{200 - 10 - width + 4, 20}, {200 - 10 - width + 19, 20}}), "wk");
}

/// Counts how often it is made.
struct Counted final : Graphic {
  void Draw(Quads&) override { ++times; }
  int times = 0;
};

TEST_F(InterfaceDrawingTest, WhatStandsInTheSceneIsMadeOnceHoweverItTurns) {
  auto& camera = SceneObject::Create("Camera").AddComponent<Camera>();
  camera.Object().SetTag("MainCamera");
  auto& board = SceneObject::Create("Board").AddComponent<Canvas>(CanvasSpace::World);
  board.GetRectangle().SetSize({2, 2});
  auto& column = CreateElement<Mask>("Column", &board.Object());
  column.Object().SetLocalEulerAngles({0, 0, 20});
  auto& graphic = CreateElement<Counted>("Graphic", &column.Object());
  for (int i = 0; i < 10; ++i) {
    // The board moves and turns by up to 63 degrees, with a turned mask between it and the
    // graphic. Only a change within the canvas, as further down, calls for a second Draw.
    board.Object().SetPositionAndRotation({0.01f * static_cast<float>(i), 0, 5}, Quaternion::Euler(0, 7.0f * i, 0));
    Frame();
  }
  EXPECT_EQ(graphic.times, 1);
  graphic.GetRectangle().SetAnchoredPosition({0.1f, 0});
  Frame();
  EXPECT_EQ(graphic.times, 2);
}

TEST_F(InterfaceDrawingTest, LettersAreAsSharpAsTheirOwnCameraNeeds) {
  auto& main = SceneObject::Create("Camera").AddComponent<Camera>();
  main.Object().SetTag("MainCamera");
  main.Object().SetPosition({0, 0, -200});
  main.layers = 1;
  auto& film = SceneObject::Create("Film").AddComponent<Camera>();
  // The main camera draws layer 0 alone and the film layer 9 alone, so the film's scale has to
  // decide.
  film.layers = 1 << 9;
  film.orthographic = true;
  film.orthographicSize = 1;
  film.target = std::make_shared<RenderTexture>(256, 256);
  auto& board = SceneObject::Create("Board").AddComponent<Canvas>(CanvasSpace::World);
  board.Object().SetLayer(9);
  board.Object().SetPosition({0, 0, 5});
  auto& label = CreateElement<Label>("Text", &board.Object());
  label.SetFontSize(1);  // 128 pixels in the film, and one for the main camera
  label.SetText("R");
  Frame();
  const ShapedText text = ShapeText("R", label.Format());
  const int before = GlyphAtlas::Current().Count();
  // Get adds a glyph that isn't there yet, so an unchanged count proves that the frame had made
  // this form.
  GlyphAtlas::Current().Get(*text.glyphs.front().file, text.glyphs.front().index, true);
  EXPECT_EQ(GlyphAtlas::Current().Count(), before) << "the finer form is there already";
}

TEST_F(InterfaceDrawingTest, ABoardInFrontIsSeenThroughWalls) {
  auto& camera = SceneObject::Create("Camera").AddComponent<Camera>();
  camera.Object().SetTag("MainCamera");
  auto& board = SceneObject::Create("Board").AddComponent<Canvas>(CanvasSpace::World);
  board.Object().SetPosition({0, 0, 10});
  // At one pixel per unit the board is 40 pixels wide around x = 100: 83 and 117 lie on it, 77 and
  // 123 beside it.
  board.Object().AddComponent<SteadySize>([] { return 1.0f; });
  board.GetRectangle().SetSize({40, 40});
  Add(board.Object(), {0, 0, 40, 40}, Red);
  auto& wall = SceneObject::Create("Wall").AddComponent<MeshRenderer>();
  wall.Object().SetPosition({0, 0, 5});
  wall.Object().SetLocalScale({20, 20, 1});
  wall.mesh = Shapes::Quad();
  wall.SetMaterial(Material::Create("Unlit"));
  wall.OwnMaterial().SetColor("_Color", Green);
  EXPECT_EQ(Look({{100, 50}}), "g");
  board.SetInFront(true);
  EXPECT_EQ(Look({{100, 50}, {83, 50}, {117, 50}, {77, 50}, {123, 50}}), "rrrgg");
  board.Object().SetPosition({0, 0, 40});
  EXPECT_EQ(Look({{100, 50}, {83, 50}, {117, 50}, {77, 50}, {123, 50}}), "rrrgg") << "of one size, however far";
}

TEST_F(InterfaceDrawingTest, LettersStandWhereTheirMeasuresSay) {
  auto& label = CreateElement<Label>("Text", canvas.Get());
  label.GetRectangle().Fill();
  label.SetFontSize(80);
  label.SetWrap(false);
  label.SetAlignment(TextAlignment::Centre());
  label.SetText("I");
  EXPECT_EQ(Look({{100, 50}, {70, 50}, {130, 50}}), "wkk");
  label.SetText("II");
  Rect bounds = label.TextBounds();
  bounds.x += 100;  // it is seen from the pivot
  // The quarter points hit the two strokes, and x = 100 the gap between them.
  EXPECT_EQ(Look({{bounds.x + bounds.width / 4, 50}, {bounds.x + bounds.width * 3 / 4, 50}, {100, 50}}), "wwk");
  // No frame runs between the two texts; nothing of the longer one may be left over.
  label.SetText("a much longer text than before");
  label.SetText("I");
  EXPECT_EQ(Look({{100, 50}, {70, 50}, {130, 50}}), "wkk");
}

}  // namespace
}  // namespace orlax
