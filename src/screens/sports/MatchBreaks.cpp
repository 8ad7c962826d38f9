/*
 * Builds the screens that cover the pitch in the breaks of a match, one kind for the pauses and
 * one for before and after it. Each builder makes a screen that is switched off, hands its parts
 * to a view and gives an animator two states. The first state switches the screen on, brings its
 * layout up to date and plays it in; the second plays it out and switches it off. AddMatchBreaks
 * makes a view for each period and lists the two together.
 */
#include "screens/sports/MatchBreaks.h"

#include <cmath>

#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/text/Font.h"
#include "match_data/models/MatchInfosModels.h"
#include "multisport/breaks/HalftimeBreakAnimation.h"
#include "multisport/breaks/PregameBreakAnimation.h"
#include "ui_kit/AnimatorHelper.h"
#include "ui_kit/controls/Accessibility.h"
#include "ui_kit/controls/LayoutGroupsHelper.h"
#include "ui_kit/controls/MaxValueLayoutGroup.h"
#include "ui_kit/kit/Kit.h"

namespace orlax {

using namespace Kit;

namespace {

constexpr int s_order = -1;  // behind all buttons and panels, before the players' labels
constexpr float s_crest = 104;

Label& BigText(Element p_parent, float p_size) {
  Label& text = Text(p_parent, Type::Plain);
  text.SetFont(Fonts::DisplayBlack);
  text.SetFontSize(p_size);
  return text;
}

Picture& Crest(Element p_parent, float p_size) {
  auto& crest = CreateElement<Picture>("Crest", &p_parent.Object());
  SetSize(crest, p_size, p_size);
  crest.SetKeepsAspect(true);
  return crest;
}

/// A crest with the team's name below it, on two lines at most.
std::pair<Picture&, Label&> AddTeam(Element p_parent) {
  // Both teams get the same fixed width, so what stands between them stays in the middle, however
  // long a name is.
  SceneObject& team = Column(p_parent, {.gap = 10, .width = 150, .align = Spot::UpperCentre});
  Picture& crest = Crest(team, s_crest);
  Label& name = Text(team, Type::Strong);
  name.SetFont(Fonts::Bold);
  name.SetFontSize(20);
  Shrink(name, 15);  // on a phone that is held upright, all of it is smaller
  name.SetWrap(true);
  constexpr float twoLines = 52;
  // Two lines of the text of size 20, at 26 each.
  name.Object().AddComponent<MaxValueLayoutGroup>(Axis::Vertical, twoLines);
  return {crest, name};
}

/// A ground for what belongs to one of the teams, which keep to their sides in all languages.
SceneObject& AddSides(SceneObject& p_screen) {
  SceneObject& sides = CreateRectangle("Sides", &p_screen).Object();
  Cover(sides);
  sides.AddComponent<KeepsSides>();
  return sides;
}

/// As large as fits into the room of a screen. What is mirrored stays so.
Vector3 FittingScale(const SceneObject& p_part, const SceneObject& p_room) {
  const auto& room = *p_room.GetComponent<Rectangle>();
  const float margin = room.Width() > room.Height() ? 56 : 12;  // the way out stands beside a title
  const float width = room.Width() - 2 * margin;
  // A room of 390 by 800 leaves 390 - 24 = 366, so a part 500 wide is scaled to 0.732. Smaller
  // parts are never enlarged, and the inner limit prevents a division by zero when a part has no
  // width.
  const float scale = std::min(width / std::max(p_part.GetComponent<Rectangle>()->Width(), 1.0f), 1.0f);
  // Only the sign of the present scale is used, and only for x. Fitting a part again therefore
  // starts afresh instead of shrinking it further.
  return {std::copysign(scale, p_part.LocalScale().x), scale, scale};
}

/// Keeps them so when a phone is turned.
void KeepFitting(const std::vector<SceneObject*>& p_parts, SceneObject& p_room) {
  // The callback outlives this call, so it holds its own copy of the list. The parts themselves
  // are only pointed to and have to live as long as the callback can run.
  p_room.GetComponent<Rectangle>()->Resized.Add(p_room, [p_parts, &p_room] {
    for (SceneObject* part : p_parts) part->SetLocalScale(FittingScale(*part, p_room));
  });
}

// --- Half time, extra time, penalties

/// A word beside the title, cut by the edge of the screen.
Label& AddCutWord(Label& p_title, float p_side) {
  // As a child of the title, the word slides and scales along with it.
  Label& word = BigText(p_title, p_title.FontSize());
  word.SetAlpha(0.13f);
  PlaceAt(word, Spot::MiddleCentre);
  Rectangle& place = word.GetRectangle();
  // Side 0 ties the word's right edge to the title's left edge, 28 further out; side 1 is the
  // mirror image. The gap stays the same whatever the length of either text.
  place.SetAnchors({p_side, 0.5f}, {p_side, 0.5f});
  place.SetPivot({1 - p_side, 0.5f});
  place.SetAnchoredPosition({p_side > 0.5f ? 28.0f : -28.0f, 0});
  return word;
}

Picture& AddGlow(SceneObject& p_screen, float p_side) {
  auto& glow = CreateElement<Picture>("Glow", &p_screen);
  Cover(glow);
  // Side 0 covers the screen's width from 0 to 0.4 and side 1 from 0.6 to 1, so the middle fifth
  // stays free of both.
  glow.GetRectangle().SetAnchors({p_side * 0.6f, 0}, {0.4f + p_side * 0.6f, 1});
  // The light fades out in two steps, from 0.55 over 0.2 to nothing. Half a turn for side 1 makes
  // the two glows mirror each other.
  glow.SetGradient(Gradient({{Color::White(), 0}}, {{0.55f, 0}, {0.2f, 0.5f}, {0, 1}}), p_side * 180);
  return glow;
}

void BuildHalfTime(SceneObject& p_root, HalftimeBreakAnimation& p_view) {
  SceneObject& screen = SceneObject::Create("Screen", &p_root);
  SceneObject& room = ScreenOn(screen, s_order, Paint::Night);
  // Replaces the full ground with one that lets a little of the pitch through.
  screen.GetComponent<Picture>()->SetColor(Paint::Night.WithAlpha(0.88f));
  auto& group = screen.AddComponent<CanvasGroup>();
  SceneObject& sides = AddSides(screen);
  p_view._GlowHome = AddGlow(sides, 0);
  p_view._GlowAway = AddGlow(sides, 1);
  // The room was made along with the screen, before the glows. It has to become the last child to
  // be drawn over them.
  room.SetSiblingIndex(screen.ChildCount() - 1);

  SceneObject& column = Column(room, {.gap = 18, .align = Spot::UpperCentre});
  PlaceAt(column, Spot::MiddleCentre);
  Label& title = BigText(column, 84);
  auto& words = title.Object().AddComponent<MainBreakAnimController>();
  words._Texts = {title};
  // The row of titles goes on: before this one ends another, and the next one begins after it.
  words._TruncatedRight = {AddCutWord(title, 0)};
  words._TruncatedLeft = {AddCutWord(title, 1)};
  p_view._MainBreakAnimController = words;

  SceneObject& teams = Row(column, {.gap = 12, .align = Spot::MiddleCentre, .keepsSides = true});
  teams.AddComponent<AccessibilityElement>();
  const auto [homeLogo, homeName] = AddTeam(teams);
  Label& score = BigText(teams, 68);
  const auto [awayLogo, awayName] = AddTeam(teams);
  p_view._HomeLogo = homeLogo;
  p_view._HomeName = homeName;
  p_view._AwayLogo = awayLogo;
  p_view._AwayName = awayName;
  p_view._Score = score;
  p_view._LayoutGroupsHelper = teams.AddComponent<LayoutGroupsHelper>();

  SceneObject& below = Row(column, {.height = 38, .align = Spot::MiddleCentre});
  SceneObject& timer = Row(below, {.ground = Ground::Raised, .pad = {14, 0}, .gap = 8, .height = 38});
  Icon(timer, Icons::Clock, 18, Paint::Soft);
  p_view._Timer = Text(timer, Type::Score);
  p_view._TimerRoot = timer;
  SceneObject& soon = Row(below, {.ground = Ground::Raised, .pad = {16, 0}, .height = 38});
  p_view._RestartSoon = Text(soon, Type::Strong);
  p_view._RestartSoonRoot = soon;
  screen.SetActive(false);
  // The row below is left out, because its own animation ends at a scale of one.
  KeepFitting({&title.Object(), &teams}, room);

  auto& animator = p_root.AddComponent<Animator>();
  animator.AddState(
      HalftimeBreakAnimation::ANIM_NAME_HALF_TIME, [&screen, &room, &group, &title, &teams, &below]() -> Tween {
        screen.SetActive(true);
        // The lines below read widths and a position from the layout. It must be refreshed after
        // the screen is switched on and before they run, or the title would slide to an outdated
        // place.
        RefreshLayout(screen);
        // The title gets its scale at once, as only its position is animated. The scale of the
        // teams is where their tween ends.
        title.Object().SetLocalScale(FittingScale(title.Object(), room));
        const Vector3 scale = FittingScale(teams, room);
        const Vector3 place = title.Object().LocalPosition();
        Sequence play;
        // The parts overlap: the title slides from 0 to 1.1 seconds, the teams grow from 0.3 to
        // 0.9 and the row below unfolds from 0.8 to 1.1.
        play.Insert(0, Tween::To(group, Animated::Alpha, 1, 0.35f).From(0));
        play.Insert(0, Tween::To(title, Animated::LocalPosition, place, 1.1f)
                           .From(place + Vector3{900, 0, 0})
                           .With(Ease::OutQuint));
        // The start is a fraction of the end, sign included, so a mirrored row does not flip over
        // on its way.
        play.Insert(0.3f, Tween::To(teams, Animated::LocalScale, scale, 0.6f).From(scale * 0.7f).With(Ease::OutBack));
        play.Insert(0.8f,
                    Tween::To(below, Animated::LocalScale, Vector3::One(), 0.3f).From({1, 0, 1}).With(Ease::OutCubic));
        return play;
      });
  animator.AddState(HalftimeBreakAnimation::ANIM_NAME_END, [&screen, &group]() -> Tween {
    // No start value is given, so the fade goes on from the present alpha. The screen is switched
    // off only after it, or there would be nothing to see of the fade.
    return Sequence().Append(Tween::To(group, Animated::Alpha, 0, 0.4f).With(Ease::InCubic)).Call(screen, [&screen] {
      screen.SetActive(false);
    });
  });
  p_view._AnimatorHelperHalfTime = p_root.AddComponent<AnimatorHelper>();
}

// --- Before and after the match

constexpr float s_half = 1000;  // as wide and as high as half of any screen

/// Light that spreads behind the winner's crest, so far from the middle of the screen.
std::shared_ptr<Texture> Rays(float p_side) {
  constexpr int size = 512, rays = 18;
  constexpr float toCrest = 0.19f;
  Image image(size, size);
  for (int y = 0; y < size; ++y) {
    for (int x = 0; x < size; ++x) {
      // The crest's place is measured from the inner edge of a half. The left picture has that
      // edge at its right, so its light starts at 0.81 of the width, the other one's at 0.19.
      const float right = static_cast<float>(x) / size - (p_side > 0 ? toCrest : 1 - toCrest);
      const float up = 0.48f - static_cast<float>(y) / size;
      // The sine makes 18 full waves around the crest, one for each ray. The count must be whole,
      // or the pattern would break where the angle jumps from pi to -pi. The factor 2.5 makes the
      // edges crisp: beyond a wave of 0.2 either way, the clamped value is already 1 or 0.
      const float wave = std::sin(std::atan2(up, right) * rays), soft = 0.5f + 2.5f * wave;
      // The rays lie between 0.80 and 1. The added glow is 0.12 at the crest and about 0.036 at a
      // distance of 0.1.
      const float light = LerpUnclamped(0.80f, 1.0f, Clamp01(soft)) + 0.12f * std::exp(-12 * std::hypot(right, up));
      std::uint8_t* pixel = image.At(x, y);
      // Ray and glow can add up to 1.12, which would not fit into a byte after the multiplication,
      // hence the limit.
      std::fill_n(pixel, 3, static_cast<std::uint8_t>(std::min(light, 1.0f) * 255));
      pixel[3] = 255;
    }
  }
  return std::make_shared<Texture>(std::move(image));
}

/// Half of the screen, beyond its edges, up to a slant in the middle.
Picture& AddHalf(SceneObject& p_screen, float p_side) {
  constexpr float slant = -14;
  auto& half = CreateElement<Picture>("Half", &p_screen);
  Rectangle& place = half.GetRectangle();
  place.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  // The pivot is the inner edge, so a half turns and grows from the middle of the screen outwards.
  // Both turn by the same angle, which keeps their edges parallel.
  place.SetPivot({1 - p_side, 0.5f});
  place.SetSize({s_half, s_half});
  // The two offsets leave a gap of 6 between the halves. The slide ends at the same 3, named
  // `together` in BuildPregame.
  place.SetAnchoredPosition({p_side > 0.5f ? 3.0f : -3.0f, 0});
  half.Object().SetLocalEulerAngles({0, 0, slant});
  return half;
}

void BuildPregame(SceneObject& p_root, PregameBreakAnimation& p_view) {
  SceneObject& screen = SceneObject::Create("Screen", &p_root);
  SceneObject& room = ScreenOn(screen, s_order, Paint::Night);
  auto& group = screen.AddComponent<CanvasGroup>();
  SceneObject& sides = AddSides(screen);
  Picture &home = AddHalf(sides, 0), &away = AddHalf(sides, 1);
  p_view._BackgroundHome = home;
  p_view._BackgroundAway = away;
  auto& shade = CreateElement<Picture>("Shade", &screen);
  Cover(shade);
  shade.SetColor(Paint::Night.WithAlpha(0.45f));
  shade.SetGradient(Gradient({{Color::White(), 0}}, {{1, 0}, {0, 0.55f}}), 90);
  // Sides and shade were added after the room, which has to come to the front again.
  room.SetSiblingIndex(screen.ChildCount() - 1);
  p_view._BackgroundLoser = {Texture::FromColor({0.30f, 0.34f, 0.44f, 1})};

  SceneObject& row = Row(room, {.gap = 34, .align = Spot::MiddleCentre, .keepsSides = true});
  PlaceAt(row, Spot::MiddleCentre);
  row.AddComponent<AccessibilityElement>();
  const auto [homeLogo, homeName] = AddTeam(row);
  SceneObject& card = Column(row, {.ground = Ground::Night, .pad = {24, 14}, .gap = 4, .align = Spot::MiddleCentre});
  card.GetComponent<Picture>()->SetColor(Paint::Night.WithAlpha(0.94f));
  p_view._Score = BigText(card, 44);
  p_view._Time = Text(card, Type::Strong, Paint::Soft);
  p_view._Time->SetFontSize(18);  // on a phone that is held upright, all of the row is smaller
  p_view._Shootout = Text(card, Type::Strong);
  const auto [awayLogo, awayName] = AddTeam(row);
  p_view._LogoHome = homeLogo;
  p_view._NameHome = homeName;
  p_view._LogoAway = awayLogo;
  p_view._NameAway = awayName;
  screen.SetActive(false);
  // The captured names are references to objects of the scene, so this stays valid after the
  // builder returns. It runs on each resize and at each show; only the show uses the result, as
  // the end of its tween.
  const auto fit = [&room, &row, &home, &away] {
    const Vector3 scale = FittingScale(row, room);
    row.SetLocalScale(scale);
    // The light begins behind the crests, which stand closer together on a phone that is held upright.
    for (Picture* half : {&home, &away}) half->GetRectangle().SetSize({s_half * scale.y, s_half});
    return scale;
  };
  room.GetComponent<Rectangle>()->Resized.Add(room, fit);

  auto& animator = p_root.AddComponent<Animator>();
  const auto slide = [&home, &away](Sequence& p_play, float p_from, float p_to, Ease p_ease) {
    for (Picture* half : {&home, &away}) {
      // The home half moves on the negative side and the away half on the positive one, so one
      // pair of distances serves both.
      const float side = half == &home ? -1.0f : 1.0f;
      p_play.Insert(0, Tween::To(half->GetRectangle(), Animated::AnchoredPosition, {side * p_to, 0}, 0.6f)
                           .From({side * p_from, 0})
                           .With(p_ease));
    }
  };
  constexpr float together = 3, apart = 900;
  // `fit` and `slide` are locals of the builder, so the state keeps copies of them.
  animator.AddState(PregameBreakAnimation::ANIM_SHOW, [&screen, &group, &row, fit, slide]() -> Tween {
    screen.SetActive(true);
    RefreshLayout(screen);
    // This also sets the width of the halves, and needs the fresh layout of the row.
    const Vector3 scale = fit();
    Sequence play;
    play.Insert(0, Tween::To(group, Animated::Alpha, 1, 0.2f).From(0));
    slide(play, apart, together, Ease::OutCubic);
    play.Insert(0.25f, Tween::To(row, Animated::LocalScale, scale, 0.55f).From(scale * 0.6f).With(Ease::OutBack));
    return play;
  });
  animator.AddState(PregameBreakAnimation::ANIM_HIDE, [&screen, &group, slide]() -> Tween {
    Sequence play;
    slide(play, together, apart, Ease::InCubic);
    // Ends at 0.6 seconds, together with the slide; then the screen is switched off.
    play.Insert(0.1f, Tween::To(group, Animated::Alpha, 0, 0.5f));
    return play.Call(screen, [&screen] { screen.SetActive(false); });
  });
  p_view._Animator = p_root.AddComponent<AnimatorHelper>();
}

}  // namespace

BreakAnimations& AddMatchBreaks(SceneObject& p_overlay) {
  // Both templates are made once, at the first call, and serve later calls too.
  static const Template<HalftimeBreakAnimation> halfTime("Half time", &BuildHalfTime);
  static const Template<PregameBreakAnimation> pregame("Before and after the match", &BuildPregame);
  using Period = match::MatchInfosModel;
  auto& breaks = SceneObject::Create("Breaks", &p_overlay).AddComponent<BreakAnimations>();
  for (const int period :
       {Period::PERIOD_ID_HALF_TIME, Period::PERIOD_ID_BEFORE_OVERTIME, Period::PERIOD_ID_HALF_TIME_OVERTIME,
        Period::PERIOD_ID_BEFORE_PENALTY_SHOOTOUT, Period::PERIOD_ID_OTHER_BREAK}) {
    // Each pass builds a screen of its own, so the five periods share no state.
    breaks._BreakAnimations.push_back({period, Ref<BreakAnimation>(halfTime(breaks))});
  }
  breaks._BreakAnimations.push_back({Period::PERIOD_ID_PRE_GAME, Ref<BreakAnimation>(pregame(breaks))});
  // A second instance, apart from the one for before the match. Only this one gets the rays for a
  // winner.
  PregameBreakAnimation& end = pregame(breaks);
  end._HomeBackgroundWinner = {Rays(-1)};
  end._AwayBackgroundWinner = {Rays(1)};
  breaks._BreakAnimations.push_back({Period::PERIOD_ID_FULL_TIME, Ref<BreakAnimation>(end)});
  return breaks;
}

}  // namespace orlax
