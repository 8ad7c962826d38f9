/*
 * Builds a scrolling page of small animations that repeat by themselves: four cards with composed
 * motions, then a plot for each ease but the first. Each builder makes its pictures in the card it
 * is given, starts the motion and returns, so whatever the motion calls later must outlive the
 * builder. The plots and the bounce use one function for both the dotted line and the ball, which
 * keeps the ball on its line.
 */
#include <algorithm>
#include <array>
#include <string>

#include "engine/animation/Tween.h"
#include "engine/interface/CanvasGroup.h"
#include "gallery/GalleryPages.h"
#include "gallery/GalleryParts.h"

namespace orlax {

using namespace Gallery;

namespace {

constexpr Color Cyan = Color::Hex(0x37d5f2);
constexpr Color Lilac = Color::Hex(0xb78cff);

/// A disc of a size in units, about a point of the parent.
Picture& MakeDisc(SceneObject& p_parent, Vector2 p_anchor, float p_size, const Color& p_color) {
  Picture& disc = CreateElement<Picture>("Disc", &p_parent);
  disc.GetRectangle().SetAnchors(p_anchor);
  disc.GetRectangle().SetSizeDelta({p_size, p_size});
  // Half the side as radius makes the square a disc. MakePulse sets a smaller one afterwards to
  // get a rounded box.
  disc.SetCornerRadius(p_size / 2);
  disc.SetColor(p_color);
  return disc;
}

// --- Eases

Vector2 PointOnPlot(Ease p_ease, float p_share) {
  // Runs from (0.08, 0.2) to (0.92, 0.8) in shares of the parent. The margin above and below is
  // for eases that overshoot: an eased value of 1.1 lands at 0.86, still inside.
  return {0.08f + 0.84f * p_share, 0.2f + 0.6f * Eased(p_ease, p_share)};
}

void AddPlot(SceneObject& p_cards, Ease p_ease, const Color& p_color) {
  SceneObject& plot = AddSpecimen(p_cards, std::string(NameOf(p_ease)), {118, 84});
  constexpr int steps = 40;
  // Both ends are included, so 40 steps give 41 dots.
  for (int i = 0; i <= steps; ++i) {
    const float share = static_cast<float>(i) / steps;
    MakeDisc(plot, PointOnPlot(p_ease, share), 3, p_color.WithAlpha(0.75f));
  }
  Picture& ball = MakeDisc(plot, PointOnPlot(p_ease, 0), 13, Paint::Accent);
  ball.SetShadow(16, Paint::Accent.WithAlpha(0.6f));
  // Holds a reference to the ball's rectangle, so it must not run once the ball is gone; that is
  // why the sequence is owned by the ball.
  const auto move = [&rectangle = ball.GetRectangle(), p_ease](float p_share) {
    rectangle.SetAnchors(PointOnPlot(p_ease, p_share));
  };
  // Linear, because PointOnPlot already applies the ease; another one here would bend the motion
  // twice and the ball's pace would no longer fit the curve. A round takes 0.4 + 1.6 + 0.5 = 2.5
  // seconds.
  Sequence().Wait(0.4f).Append(Tween::Run(ball, 0, 1, 1.6f, move).With(Ease::Linear)).Wait(0.5f).Loop().OwnedBy(ball);
}

// --- Sequences

void MakePulse(SceneObject& p_card) {
  Picture& box = MakeDisc(p_card, {0.5f, 0.5f}, 84, Paint::SetPoint);
  box.SetCornerRadius(18);
  Picture& flash = AddPanel(box.Object(), Color::White().WithAlpha(0), 18);
  flash.GetRectangle().Fill();
  Label& points = AddCaption(box, "0", 40, Color::White(), Fonts::DisplayBold);

  // The label's text is the only record of the score. "15" is found at 1, so 2 gives "30"; "40" is
  // at 3, and 4 % 4 leads back to "0". A text that isn't in the list would give 5 % 4 = 1, which
  // is "15".
  const auto count = [&points] {
    constexpr std::array<const char*, 4> scores{"0", "15", "30", "40"};
    const auto next = static_cast<std::size_t>(std::ranges::find(scores, points.Text()) - scores.begin() + 1);
    points.SetText(scores[next % scores.size()]);
  };
  constexpr Vector3 large{1.15f, 1.15f, 1};
  // Join runs beside the tween appended before it, so box and flash swell together for 0.15
  // seconds and settle for 0.25. The points change just as the swelling starts.
  Sequence()
      .Wait(0.9f)
      .Call(points, count)
      .Append(Tween::To(box, Animated::LocalScale, large, 0.15f).From(Vector3::One()))
      .Join(Tween::To(flash, Animated::Alpha, 0.6f, 0.15f).From(0))
      .Append(Tween::To(box, Animated::LocalScale, Vector3::One(), 0.25f).With(Ease::OutBack))
      .Join(Tween::To(flash, Animated::Alpha, 0, 0.25f).With(Ease::InQuad))
      .Loop()
      .OwnedBy(box);
}

void MakeWaitingDots(SceneObject& p_card) {
  for (int i = 0; i < 3; ++i) {
    const float place = static_cast<float>(i);
    Picture& dot = MakeDisc(p_card, {0.5f, 0.5f}, 20, Paint::Accent.WithAlpha(0.2f));
    dot.GetRectangle().SetAnchoredPosition({(place - 1) * 36, 0});
    // The dots stand at -36, 0 and 36 and start 0.15 seconds apart. Alpha and scale share delay,
    // length and ease, so they stay in step; change them together.
    Tween::To(dot, Animated::Alpha, 1, 0.4f).With(Ease::InOutSine).After(0.15f * place).BackAndForth();
    Tween::To(dot, Animated::LocalScale, {1.35f, 1.35f, 1}, 0.4f)
        .With(Ease::InOutSine)
        .After(0.15f * place)
        .BackAndForth();
  }
}

void MakeDealtCards(SceneObject& p_card) {
  Sequence deal;
  for (int i = 0; i < 3; ++i) {
    const float place = static_cast<float>(i);
    Picture& card = CreateElement<Picture>("Dealt", &p_card);
    Rectangle& rectangle = card.GetRectangle();
    const float x = (place - 1) * 58;
    rectangle.SetSizeDelta({48, 70});
    card.SetCornerRadius(9);
    card.SetColor(Lerp(Cyan, Lilac, place / 2.0f));
    auto& group = card.Object().AddComponent<CanvasGroup>();
    // Insert takes times from the start of the sequence, so the cards can overlap. The third one
    // starts at 0.3, has arrived by 0.85, leaves at 2.2 and is gone at 2.5.
    const float start = 0.15f * place;
    deal.Insert(start,
                Tween::To(rectangle, Animated::AnchoredPosition, {x, 0}, 0.55f).From({x, -46}).With(Ease::OutBack));
    deal.Insert(start, Tween::To(group, Animated::Alpha, 1, 0.3f).From(0));
    deal.Insert(start + 1.9f, Tween::To(group, Animated::Alpha, 0, 0.3f));
    deal.Insert(start + 1.9f, Tween::To(rectangle, Animated::AnchoredPosition, {x, 40}, 0.3f).With(Ease::InCubic));
  }
  // The wait comes after all inserts, as a pause between the last card's exit and the next deal.
  deal.Wait(0.3f).Loop().OwnedBy(p_card);
}

/// The height of a ball that is dropped: 0 at the top, 1 on the ground.
Curve Bounces() {
  // Each key holds time, value, and the slopes in and out. On the ground the slope flips sign,
  // which makes the sharp bounce; at the tops it is 0. The tops at 0.4, 0.79 and 0.956 mean
  // rebounds to 0.6, 0.21 and 0.044 of the drop.
  return Curve({{0, 0, 0, 0},
                {0.25f, 1, 8, -6},
                {0.45f, 0.4f, 0, 0},
                {0.65f, 1, 6, -3.5f},
                {0.77f, 0.79f, 0, 0},
                {0.89f, 1, 3.5f, -1.6f},
                {0.945f, 0.956f, 0, 0},
                {1, 1, 1.6f, 0}});
}

void MakeBounce(SceneObject& p_card) {
  Picture& ground = AddPanel(p_card, Paint::Soft.WithAlpha(0.5f), 1);
  ground.GetRectangle().SetAnchors({0.1f, 0.14f}, {0.9f, 0.14f});
  ground.GetRectangle().SetSizeDelta({0, 2});
  const auto point = [curve = Bounces()](float p_share) {
    // The curve counts downwards and anchors upwards, hence the minus. On the ground the ball's
    // centre is at 0.24, above the line at 0.14: in a room 150 high that is 15 units, enough for
    // its radius of 12.
    return Vector2{0.18f + 0.64f * p_share, 0.84f - 0.6f * curve.At(p_share)};
  };
  constexpr int steps = 60;
  for (int i = 0; i <= steps; ++i) {
    MakeDisc(p_card, point(static_cast<float>(i) / steps), 3.5f, Paint::Soft.WithAlpha(0.5f));
  }
  Picture& ball = MakeDisc(p_card, point(0), 24, Paint::Accent);
  ball.SetShadow(20, Paint::Accent.WithAlpha(0.5f));
  // Takes a copy of point, curve included, since the tween still calls it after this function has
  // returned.
  const auto move = [&rectangle = ball.GetRectangle(), point](float p_share) { rectangle.SetAnchors(point(p_share)); };
  auto& group = ball.Object().AddComponent<CanvasGroup>();
  Sequence()
      .Append(Tween::To(group, Animated::Alpha, 1, 0.2f).From(0))
      .Append(Tween::Run(ball, 0, 1, 2.2f, move).With(Ease::Linear))
      .Append(Tween::To(group, Animated::Alpha, 0, 0.3f))
      .Loop()
      .OwnedBy(ball);
}

}  // namespace

void BuildMotionPage() {
  SceneObject& page = AddScrollingPage();
  SceneObject& cards = AddCards(page, true);
  MakePulse(AddSpecimen(cards, "A point is won", {205, 150}));
  MakeWaitingDots(AddSpecimen(cards, "Waiting", {205, 150}));
  MakeDealtCards(AddSpecimen(cards, "Cards are dealt", {205, 150}));
  MakeBounce(AddSpecimen(cards, "A curve of its own", {205, 150}));
  SceneObject& plots = AddCards(page, true);
  const auto eases = EnumNamesOf(Ease()).subspan(1);  // without the plain line
  for (std::size_t i = 0; i < eases.size(); ++i) {
    // Spreads the colours from the first plot to the last. It needs two eases or more, as a single
    // one would divide by zero.
    const float share = static_cast<float>(i) / static_cast<float>(eases.size() - 1);
    AddPlot(plots, eases[i].value, Lerp(Cyan, Lilac, share));
  }
}

}  // namespace orlax
