/*
 * Builds a page with a plot for each ease but the first, and below them four looping
 * demonstrations of sequences. Place, MakeCard, MakeDisc and MakeText lay out elements by shares
 * of their parent, and the functions for plots and demonstrations then attach tweens to them. The
 * tweens go on running after the builders have returned, so the lambdas given to them hold
 * references to scene elements and copies of everything else.
 */
#include <algorithm>
#include <array>
#include <string>

#include "engine/animation/Tween.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "engine/render/Camera.h"
#include "scenes/GalleryPages.h"

namespace orlax {

namespace {

constexpr Color Night = Color::Hex(0x0B1220);
constexpr Color CardColor = Color::Hex(0x15203A);
constexpr Color Text = Color::Hex(0xE8EEFC);
constexpr Color Quiet = Color::Hex(0x8FA0C4);
constexpr Color BallColor = Color::Hex(0xD9F03A);

/// A rectangle between two points, which are shares of the parent.
template <class T>
T& Place(const char* p_name, SceneObject& p_parent, Vector2 p_min, Vector2 p_max) {
  T& element = CreateElement<T>(p_name, &p_parent);
  Rectangle& rectangle = element.GetRectangle();
  rectangle.SetAnchors(p_min, p_max);
  // With no size beyond the anchors, the element fills the space between the two points and
  // follows the parent when that is resized.
  rectangle.SetSizeDelta({0, 0});
  return element;
}

Picture& MakeCard(SceneObject& p_parent, Vector2 p_min, Vector2 p_max) {
  Picture& card = Place<Picture>("Card", p_parent, p_min, p_max);
  card.SetColor(CardColor);
  card.SetCornerRadius(14);
  // Replaces the zero that Place has set: the card is 10 units smaller than its share each way,
  // which leaves a gap between neighbours whose shares touch.
  card.GetRectangle().SetSizeDelta({-10, -10});
  return card;
}

/// A disc of a size in units, about a point of the parent.
Picture& MakeDisc(SceneObject& p_parent, Vector2 p_anchor, float p_size, const Color& p_color) {
  Picture& disc = CreateElement<Picture>("Disc", &p_parent);
  disc.GetRectangle().SetAnchors(p_anchor);
  disc.GetRectangle().SetSizeDelta({p_size, p_size});
  // Half the size as radius makes the square a circle. A caller that wants another shape sets the
  // radius again, as MakePulse does.
  disc.SetCornerRadius(p_size / 2);
  disc.SetColor(p_color);
  return disc;
}

Label& MakeText(SceneObject& p_parent, Vector2 p_min, Vector2 p_max, const std::string& p_text, float p_size,
                const Color& p_color) {
  Label& label = Place<Label>("Text", p_parent, p_min, p_max);
  label.SetText(p_text);
  label.SetFontSize(p_size);
  label.SetAlignment(TextAlignment::Centre());
  label.SetColor(p_color);
  return label;
}

// --- Eases

Vector2 PointOnPlot(Ease p_ease, float p_share) {
  // Share 0 lies at x = 0.12 and share 1 at x = 0.88. An eased value of 0 gives y = 0.32 and 1
  // gives 0.82, so an ease that overshoots leaves that band for a while. The space below it is for
  // the name.
  return {0.12f + 0.76f * p_share, 0.32f + 0.5f * Eased(p_ease, p_share)};
}

void MakePlot(SceneObject& p_card, Ease p_ease, const Color& p_color) {
  MakeText(p_card, {0, 0}, {1, 0.2f}, NameOf(p_ease), 17, Quiet);
  constexpr int steps = 26;
  // Both ends count, so 26 steps make 27 dots.
  for (int i = 0; i <= steps; ++i) {
    const float share = static_cast<float>(i) / steps;
    MakeDisc(p_card, PointOnPlot(p_ease, share), 4, p_color.WithAlpha(0.8f));
  }
  Picture& ball = MakeDisc(p_card, PointOnPlot(p_ease, 0), 15, BallColor);
  ball.SetShadow(16, BallColor.WithAlpha(0.6f));
  // Holds the rectangle by reference and the ease by value. The ball must therefore outlive the
  // tween, while p_ease may go out of scope.
  const auto move = [&rectangle = ball.GetRectangle(), p_ease](float p_share) {
    rectangle.SetAnchors(PointOnPlot(p_ease, p_share));
  };
  // The tween runs linearly because PointOnPlot applies the ease itself; a second ease here would
  // bend the motion away from the dots. One round takes 0.4 + 1.6 + 0.5 = 2.5 seconds.
  Sequence().Wait(0.4f).Append(Tween::Run(ball, 0, 1, 1.6f, move).With(Ease::Linear)).Wait(0.5f).Loop().OwnedBy(ball);
}

void MakeEases(SceneObject& p_page) {
  const auto eases = EnumNamesOf(Ease()).subspan(1);  // without the plain line
  // Three plots stand in each column, so the number of eases has to be a multiple of three to fit
  // the width. With 27 of them there are 9 columns, and i = 26 lands in column 8, row 2.
  const int columns = static_cast<int>(eases.size()) / 3;
  constexpr float top = 0.88f;
  constexpr float bottom = 0.29f;
  for (int i = 0; i < static_cast<int>(eases.size()); ++i) {
    const int column = i / 3;
    const int row = i % 3;
    // The left edge of a column. The right edge is that of the next one, so neighbours meet
    // exactly: with 9 columns the edges run from 0.02 to 0.98.
    const auto share = [&](int p_column) {
      return 0.02f + 0.96f * static_cast<float>(p_column) / static_cast<float>(columns);
    };
    // The top edge of a row. Shares grow upwards while rows count downwards, so row + 1 gives the
    // lower edge: row 0 starts at 0.88 and row 2 ends at 0.29.
    const auto height = [&](int p_row) { return top - (top - bottom) * static_cast<float>(p_row) / 3.0f; };
    const Color color = Lerp(Color::Hex(0x37D5F2), Color::Hex(0xB78CFF), static_cast<float>(column) / 8.0f);
    Picture& card = MakeCard(p_page, {share(column), height(row + 1)}, {share(column + 1), height(row)});
    MakePlot(card.Object(), eases[static_cast<std::size_t>(i)].value, color);
  }
}

// --- Sequences

void MakePulse(SceneObject& p_card) {
  Picture& box = MakeDisc(p_card, {0.5f, 0.58f}, 84, Color::Hex(0x2A6BFF));
  // Turns the disc of 84 units into a square with round corners.
  box.SetCornerRadius(18);
  Picture& flash = Place<Picture>("Flash", box.Object(), {0, 0}, {1, 1});
  flash.SetCornerRadius(18);
  // Starts out invisible; the sequence raises the alpha to 0.6 and takes it back to 0.
  flash.SetColor(Color::White().WithAlpha(0));
  Label& points = MakeText(box.Object(), {0, 0}, {1, 1}, "0", 40, Color::White());

  const auto count = [&points] {
    constexpr std::array<const char*, 4> scores{"0", "15", "30", "40"};
    // The label itself holds the state. "15" is found at 1 and leads to 2, "30"; "40" leads to 4,
    // which wraps round to "0". A text that is not in the list gives 5 and so goes on with "15".
    const auto next = static_cast<std::size_t>(std::ranges::find(scores, points.Text()) - scores.begin() + 1);
    points.SetText(scores[next % scores.size()]);
  };
  constexpr Vector3 large{1.15f, 1.15f, 1};
  // Join starts a tween together with the one appended before it, so the flash follows the growing
  // and shrinking. The score changes just before the box grows, and a round takes 0.9 + 0.15 +
  // 0.25 = 1.3 seconds.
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
    Picture& dot = MakeDisc(p_card, {0.38f + 0.12f * place, 0.58f}, 20, BallColor.WithAlpha(0.2f));
    // Alpha and scale share duration, ease and delay, so that a dot brightens as it grows. The
    // delays of 0, 0.15 and 0.3 seconds make a wave from left to right.
    Tween::To(dot, Animated::Alpha, 1, 0.4f).With(Ease::InOutSine).After(0.15f * place).BackAndForth();
    Tween::To(dot, Animated::LocalScale, {1.35f, 1.35f, 1}, 0.4f)
        .With(Ease::InOutSine)
        .After(0.15f * place)
        .BackAndForth();
  }
}

void MakeDealtCards(SceneObject& p_card) {
  // One sequence holds all three cards, so that they repeat together and keep their distance in
  // time.
  Sequence deal;
  for (int i = 0; i < 3; ++i) {
    const float place = static_cast<float>(i);
    Picture& card = CreateElement<Picture>("Dealt", &p_card);
    Rectangle& rectangle = card.GetRectangle();
    rectangle.SetAnchors({0.28f + 0.22f * place, 0.58f});
    rectangle.SetSizeDelta({54, 76});
    card.SetCornerRadius(9);
    card.SetColor(Lerp(Color::Hex(0x37D5F2), Color::Hex(0xB78CFF), place / 2.0f));
    auto& group = card.Object().AddComponent<CanvasGroup>();
    // Insert takes a time from the start of the sequence, not from the last tween. The third card
    // comes at 0.3 and leaves at 2.2, so the last fade ends at 2.5, and the wait makes a round of
    // 2.8 seconds.
    const float start = 0.15f * place;
    deal.Insert(start,
                Tween::To(rectangle, Animated::AnchoredPosition, {0, 0}, 0.55f).From({0, -46}).With(Ease::OutBack));
    deal.Insert(start, Tween::To(group, Animated::Alpha, 1, 0.3f).From(0));
    deal.Insert(start + 1.9f, Tween::To(group, Animated::Alpha, 0, 0.3f));
    deal.Insert(start + 1.9f, Tween::To(rectangle, Animated::AnchoredPosition, {0, 40}, 0.3f).With(Ease::InCubic));
  }
  deal.Wait(0.3f).Loop().OwnedBy(p_card);
}

/// The height of a ball that is dropped: 0 at the top, 1 on the ground.
Curve Bounces() {
  // A key holds time, value, slope before and slope after. The slope at the ground is twice the
  // mean slope of the arc beside it, as in a free fall: 1 / 0.25 is 4, hence 8, and 0.6 / 0.2 is
  // 3, hence -6. The top of an arc has slope 0. Whoever moves a key has to work out the slopes
  // next to it again.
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
  Picture& ground = Place<Picture>("Ground", p_card, {0.12f, 0.33f}, {0.88f, 0.345f});
  ground.SetColor(Quiet.WithAlpha(0.5f));
  // Owns its curve, and is copied into move below, so nothing refers to a local once this function
  // has returned. The curve counts downwards, hence the minus: 0 gives a height of 0.9 and 1 gives
  // 0.41, with the ball's centre above the ground strip.
  const auto point = [curve = Bounces()](float p_share) {
    return Vector2{0.18f + 0.64f * p_share, 0.9f - 0.49f * curve.At(p_share)};
  };
  constexpr int steps = 60;
  for (int i = 0; i <= steps; ++i) {
    MakeDisc(p_card, point(static_cast<float>(i) / steps), 3.5f, Quiet.WithAlpha(0.5f));
  }
  Picture& ball = MakeDisc(p_card, point(0), 24, BallColor);
  ball.SetShadow(20, BallColor.WithAlpha(0.5f));
  const auto move = [&rectangle = ball.GetRectangle(), point](float p_share) { rectangle.SetAnchors(point(p_share)); };
  auto& group = ball.Object().AddComponent<CanvasGroup>();
  // The run is linear since the curve already holds the timing of the fall. A round takes 0.2 +
  // 2.2 + 0.3 = 2.7 seconds.
  Sequence()
      .Append(Tween::To(group, Animated::Alpha, 1, 0.2f).From(0))
      .Append(Tween::Run(ball, 0, 1, 2.2f, move).With(Ease::Linear))
      .Append(Tween::To(group, Animated::Alpha, 0, 0.3f))
      .Loop()
      .OwnedBy(ball);
}

}  // namespace

void BuildMotionPage() {
  SceneObject& eye = SceneObject::Create("Camera");
  eye.SetTag("MainCamera");
  eye.AddComponent<Camera>().background = Camera::Background::Color;
  SceneObject& screen = CreateRectangle("Screen", nullptr).Object();
  screen.AddComponent<Canvas>();
  // Font sizes, radii and disc sizes on this page are units of this resolution, while places are
  // shares.
  screen.AddComponent<CanvasScaler>().SetReferenceResolution({1600, 900});

  Picture& ground = Place<Picture>("Motion", screen, {0, 0}, {1, 1});
  ground.SetColor(Night);
  SceneObject& page = ground.Object();
  MakeText(page, {0, 0.89f}, {1, 1}, "Eases and sequences", 40, Text);
  MakeEases(page);

  // Pairs a caption with the function that fills the card. A new entry also needs room: four cards
  // of 0.24 already reach from 0.02 to 0.98.
  struct Demonstration {
    const char* name;
    void (*make)(SceneObject& p_card);
  };
  constexpr std::array<Demonstration, 4> demonstrations{
      {{"Points", MakePulse}, {"Waiting", MakeWaitingDots}, {"Cards", MakeDealtCards}, {"Curve", MakeBounce}}};
  for (std::size_t i = 0; i < demonstrations.size(); ++i) {
    const float left = 0.02f + 0.24f * static_cast<float>(i);
    Picture& card = MakeCard(page, {left, 0.02f}, {left + 0.24f, 0.27f});
    MakeText(card.Object(), {0, 0}, {1, 0.2f}, demonstrations[i].name, 17, Quiet);
    demonstrations[i].make(card.Object());
  }
}

}  // namespace orlax
