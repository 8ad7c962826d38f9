/*
 * Draws a club's crest as a PNG: a shield in the club's two colours with an emblem on it. Shapes
 * are functions that are negative inside and positive outside, so std::min joins them, std::max
 * keeps what they share, and std::abs less a width leaves an outline. DrawCrest lays them over
 * each other, and Emblem chooses by sport and side.
 */
#include "sample_match/teams/Crests.h"

#include "sample_match/InkCanvas.h"
#include "sample_match/teams/TeamSheet.h"

namespace orlax::sample {

namespace {

/// A shield with its point below.
float Shield(Vector2 p, float p_half) {
  const float side = std::abs(p.x) - p_half;
  // The ellipse is as wide as the shield at the height where the straight sides begin, so they
  // meet without a step.
  const float round = Ellipse(p, {0, 0.18f * p_half}, {p_half, 1.12f * p_half});
  return p.y > 0.18f * p_half ? std::max(side, p.y - p_half * 0.95f) : std::max(round, side);
}

/// The plane folded into one of a star's points.
float Star(Vector2 p, float p_radius, int p_points) {
  // Angles are measured from straight up and folded around the nearest point: with five points,
  // 100 degrees become 28.
  const float angle = std::remainder(std::atan2(p.x, p.y), 2 * Pi / static_cast<float>(p_points));
  const float radius = p.Length();
  // Dropping the sign of x folds the halves of a point together, so a single edge from tip to
  // notch stands for both.
  const Vector2 q{std::abs(radius * std::sin(angle)), radius * std::cos(angle)};
  const float half = Pi / static_cast<float>(p_points);
  const Vector2 tip{0, p_radius}, notch = Vector2{std::sin(half), std::cos(half)} * (p_radius * 0.45f);
  const Vector2 edge = notch - tip;
  // Turned this way, the normal points outwards, which makes the star's middle negative.
  return Dot(q - tip, Vector2{-edge.y, edge.x}.Normalised());
}

/// What tells the clubs of a sport apart, beside their colours.
float Emblem(int p_sport, int p_side, Vector2 p) {
  // Two numbers for each sport, so a change to the order of TeamSport would give the clubs other
  // emblems.
  switch (p_sport * 2 + p_side) {
    case 0:  // a star over waves
      return std::min(Star(p - Vector2{0, 0.18f}, 0.34f, 5),
                      std::abs(p.y + 0.42f + 0.05f * std::sin(p.x * 14)) - 0.04f);
    case 1:  // a lighthouse
      // The tower narrows towards the top: half its width is 0.17 at -0.5 and about 0.11 at 0.3.
      return std::min({Box(p, {0, -0.1f}, {0.13f - p.y * 0.08f, 0.4f}), Box(p, {0, 0.4f}, {0.2f, 0.05f}),
                       Circle(p, {0, 0.53f}, 0.09f)});
    case 2:  // a paw
      return std::min({Ellipse(p, {0, -0.16f}, {0.28f, 0.23f}), Ellipse(p, {-0.32f, 0.14f}, {0.1f, 0.14f}),
                       Ellipse(p, {-0.11f, 0.28f}, {0.1f, 0.15f}), Ellipse(p, {0.11f, 0.28f}, {0.1f, 0.15f}),
                       Ellipse(p, {0.32f, 0.14f}, {0.1f, 0.14f})});
    case 3: {  // an owl's eyes
      const Vector2 q{std::abs(p.x), p.y};
      // One eye is drawn and mirrored: a ring between the radii 0.15 and 0.25 with a pupil inside.
      return std::min({std::abs(Circle(q, {0.23f, 0.12f}, 0.2f)) - 0.05f, Circle(q, {0.23f, 0.12f}, 0.08f),
                       Ellipse(p, {0, -0.22f}, {0.08f, 0.17f})});
    }
    case 4:  // wings
      return std::min(Line({std::abs(p.x), p.y}, {0, -0.3f}, {0.5f, 0.3f}, 0.14f),
                      Line({std::abs(p.x), p.y}, {0, -0.02f}, {0.34f, 0.44f}, 0.12f));
    case 5:  // a comet
      return std::min({Circle(p, {0.2f, 0.22f}, 0.2f), Line(p, {0.1f, 0.2f}, {-0.42f, -0.2f}, 0.07f),
                       Line(p, {0.2f, 0.08f}, {-0.22f, -0.42f}, 0.07f),
                       Line(p, {0.16f, 0.16f}, {-0.38f, -0.42f}, 0.07f)});
    case 6: {  // horns
      const Vector2 q{std::abs(p.x), p.y};
      // The second part of std::max cuts away what lies below a slanting line, which opens the
      // ring into a horn.
      return std::min(std::max(std::abs(Circle(q, {0.25f, 0.1f}, 0.24f)) - 0.07f, -q.y - 0.12f + (q.x - 0.25f) * 0.4f),
                      Ellipse(p, {0, -0.1f}, {0.12f, 0.36f}));
    }
    default:  // a wing of three feathers
      return std::min({Line(p, {-0.4f, -0.25f}, {0.42f, 0.35f}, 0.13f), Line(p, {-0.3f, -0.35f}, {0.4f, 0.08f}, 0.12f),
                       Line(p, {-0.2f, -0.44f}, {0.3f, -0.18f}, 0.11f)});
  }
}

}  // namespace

std::optional<std::string> DrawCrest(std::string_view p_club, int p_size) {
  for (const auto& [sport, match] : TeamSports) {
    for (const int side : {0, 1}) {
      const Club& club = TeamSheetOf(sport).clubs[static_cast<std::size_t>(side)];
      // Ids are compared across the sports, and the first club that has it is drawn. Without one,
      // there is no picture.
      if (club.id != p_club) continue;
      const Ink first = Ink::Of(club.color), second = Ink::Of(club.secondColor);
      InkCanvas canvas(p_size, p_size);
      // Later fills cover earlier ones. The smaller shield leaves a border of the second colour.
      canvas.Fill(second, [](Vector2 p) { return Shield(p, 0.96f); });
      canvas.Fill(first, [](Vector2 p) { return Shield(p, 0.86f); });
      // The limit at x = 0 darkens the right half only.
      canvas.Fill(first.Darker(0.22f), [](Vector2 p) { return std::max(Shield(p, 0.86f), -p.x); });
      canvas.Fill(second,
                  [&](Vector2 p) { return std::max(Emblem(static_cast<int>(sport), side, p), Shield(p, 0.86f)); });
      return canvas.ToPng();
    }
  }
  return std::nullopt;
}

}  // namespace orlax::sample
