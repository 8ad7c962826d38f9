#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "engine/interface/Mask.h"
#include "engine/interface/Picture.h"
#include "engine/render/Drawing.h"
#include "engine/render/Screen.h"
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
      const Color color = image.ColorAt(static_cast<int>(point.x), image.height - 1 - static_cast<int>(point.y));
      const int bits = (color.r > 0.9f) * 4 + (color.g > 0.9f) * 2 + (color.b > 0.9f);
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
  picture.Object().SetParent(nullptr, KeepPlacement::World);
  EXPECT_EQ(Look({{150, 75}}), "k");
  picture.Object().SetParent(&folder, KeepPlacement::World);
  EXPECT_EQ(Look({{150, 75}}), "r");
  picture.Object().DestroyNow();
  EXPECT_EQ(Look({{150, 75}}), "k");
}

TEST_F(InterfaceDrawingTest, CornersMasksAndHoles) {
  auto& round = Add(*canvas, {0, 0, 100, 100}, Red);
  round.SetCornerRadius(50);
  EXPECT_EQ(Look({{50, 50}, {3, 3}, {97, 97}}), "rkk");
  round.Object().AddComponent<Mask>();
  auto& inside = Add(round.Object(), {0, 0, 200, 50}, Green);
  EXPECT_EQ(Look({{50, 25}, {50, 75}, {3, 3}, {150, 25}}), "grkk");
  inside.SetCutOut(true);
  EXPECT_EQ(Look({{50, 25}, {50, 75}, {3, 3}, {150, 25}}), "rrgg");
}

TEST_F(InterfaceDrawingTest, AHoleInACoverStaysWithinTheMasksAbove) {
  auto& window = Add(*canvas, {0, 0, 100, 100}, Red);
  window.Object().AddComponent<Mask>();
  auto& hole = Add(window.Object(), {0, 0, 50, 100}, Blue);
  hole.Object().AddComponent<Mask>().SetShowsPicture(false);
  Add(hole.Object(), {0, 0, 200, 100}, Green).SetCutOut(true);
  Add(hole.Object(), {60, 0, 30, 20}, Blue).SetCutOut(true);  // touches the hole nowhere
  EXPECT_EQ(Look({{25, 50}, {75, 50}, {75, 10}, {150, 50}}), "rgbk");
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
  EXPECT_EQ(Look({{bounds.x + bounds.width / 4, 50}, {bounds.x + bounds.width * 3 / 4, 50}, {100, 50}}), "wwk");
  label.SetText("a much longer text than before");
  label.SetText("I");
  EXPECT_EQ(Look({{100, 50}, {70, 50}, {130, 50}}), "wkk");
}

}  // namespace
}  // namespace orlax
