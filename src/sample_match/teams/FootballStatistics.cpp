/*
 * Makes up the figures of a finished football match from a team sheet, with the same result on
 * each call for the same input. All of it rests on one table of average places, s_posts:
 * formations give these places directly, heat maps scatter visits around them, and the player's
 * figures use how far forward he stands. A player's position in his club's member list is also his
 * row in that table, so the two orders must match. The random numbers are seeded by side and
 * player, which lets each player be asked for alone and in any order.
 */
#include "sample_match/teams/FootballStatistics.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <vector>

#include "engine/maths/Vector.h"
#include "sample_match/DocumentParts.h"
#include "sample_match/Random.h"

namespace orlax::sample {

namespace {

// A club needs at least fourteen members, because Find and Lineup read them by index up to these
// counts.
constexpr int s_starters = 11, s_players = 14;  // with those who came on
// An index like those in s_posts. This player gets no heat map and at most one minute in his
// figures.
constexpr int s_lateComer = 12;                 // in the last minute
constexpr int s_columns = 42, s_rows = 27;

/// Where they stand with the ball, in the order of the sheet: shares of the pitch from the own goal and from the right
/// wing.
constexpr Vector2 s_posts[2][s_players] = {{{0.08f, 0.5f},
                                            {0.43f, 0.86f},
                                            {0.29f, 0.62f},
                                            {0.28f, 0.37f},
                                            {0.45f, 0.13f},
                                            {0.46f, 0.5f},
                                            {0.61f, 0.69f},
                                            {0.59f, 0.32f},
                                            {0.8f, 0.87f},
                                            {0.85f, 0.52f},
                                            {0.78f, 0.13f},
                                            {0.75f, 0.78f},
                                            {0.6f, 0.42f},
                                            {0.86f, 0.4f}},
                                           {{0.1f, 0.5f},
                                            {0.4f, 0.87f},
                                            {0.27f, 0.63f},
                                            {0.28f, 0.38f},
                                            {0.42f, 0.13f},
                                            {0.64f, 0.86f},
                                            {0.5f, 0.6f},
                                            {0.52f, 0.39f},
                                            {0.66f, 0.15f},
                                            {0.81f, 0.63f},
                                            {0.83f, 0.36f},
                                            {0.63f, 0.8f},
                                            {0.5f, 0.5f},
                                            {0.8f, 0.5f}}};

/// Without the ball all stand deeper, and closer together.
Vector2 PostOf(int p_side, int p_player, bool p_withBall) {
  const Vector2 post = s_posts[p_side][p_player];
  // The keeper keeps his place. The home player at (0.85, 0.52) drops back to x = 0.05 + 0.85 *
  // 0.64 = 0.594, while y moves to about 0.515, nearer to the middle.
  if (p_withBall || p_player == 0) return post;
  return {0.05f + post.x * 0.64f, 0.5f + (post.y - 0.5f) * 0.76f};
}

struct Place {
  int side, player;
};
// The home team is searched first, and the first member with the id wins. An unknown id gives
// nothing.
std::optional<Place> Find(const TeamSheet& p_sheet, std::string_view p_id) {
  for (const int side : {0, 1}) {
    const auto& members = p_sheet.clubs[static_cast<std::size_t>(side)].members;
    for (int i = 0; i < s_players; ++i) {
      if (members[static_cast<std::size_t>(i)].id == p_id) return Place{side, i};
    }
  }
  return std::nullopt;
}

Value Lineup(const TeamSheet& p_sheet, int p_side, bool p_withSubs, bool p_withBall) {
  // Chosen by side, then by p_withBall as 0 or 1: the home team is 4-5-1 without the ball and
  // 4-3-3 with it. The names aren't worked out from s_posts, so a change of the places may need
  // one here too.
  static constexpr const char* names[2][2] = {{"4-5-1", "4-3-3"}, {"4-4-1-1", "4-4-2"}};
  Value::ValueList players;
  for (int i = 0; i < (p_withSubs ? s_players : s_starters); ++i) {
    Vector2 post = PostOf(p_side, i, p_withBall);
    // For example, (0.81, 0.63) becomes (0.19, 0.37).
    if (p_side == 1) post = {1 - post.x, 1 - post.y};  // places on the pitch, which the away team sees turned round
    players.push_back(
        Value::Map({{"id", p_sheet.clubs[static_cast<std::size_t>(p_side)].members[static_cast<std::size_t>(i)].id},
                    {"coordinates", Value::Map({{"x", post.x}, {"y", post.y}})}}));
  }
  return Value::Map({{"formation", names[p_side][p_withBall]}, {"players", std::move(players)}});
}

/// How often a player was in each cell, from 0 to 9. The rows run from the left wing to the right one.
std::string HeatOf(Place p_place, bool p_withBall) {
  constexpr int moments = 3000;
  const Vector2 post = PostOf(p_place.side, p_place.player, p_withBall);
  const bool isKeeper = p_place.player == 0;
  std::array<float, s_columns * s_rows> visits{};
  // A stream of its own for each player and each phase. Twice the index plus the phase is at most
  // 27, so the 100 between the sides keeps all of them apart.
  Random random(91, static_cast<std::uint64_t>(p_place.side * 100 + p_place.player * 2 + p_withBall));
  Vector2 ball{0.5f, 0.5f}, goal = ball;
  for (int i = 0; i < moments; ++i) {
    // He follows the ball, which goes to and fro.
    if (i % 25 == 0) goal = {random.Share(), random.Share()};
    // Eight hundredths of the remaining way at each moment. After the 25 moments until the next
    // goal the ball has covered about 88 percent of it, so its path bends smoothly instead of
    // jumping.
    ball = ball + (goal - ball) * 0.08f;
    // How much of the ball's distance from the middle a player goes along with. With the ball at x
    // = 1, a field player moves 0.225 forward and the keeper only 0.05.
    const float reach = isKeeper ? 0.1f : 0.45f;
    const Vector2 at{post.x + (ball.x - 0.5f) * reach + random.Spread() * (isKeeper ? 0.012f : 0.035f),
                     post.y + (ball.y - 0.5f) * reach * 0.8f + random.Spread() * (isKeeper ? 0.05f : 0.045f)};
    // Places count y from the right wing but rows start at the left one, hence 1 - y. The place
    // (0.5, 0.86) falls into column 21 and row 3.
    const int column = static_cast<int>(at.x * s_columns), row = static_cast<int>((1 - at.y) * s_rows);
    // Each visit also marks the eight cells around it, so the outermost cells can't be a centre.
    // Without this check, the sums below would run over into the next row or out of the array.
    // Such moments are dropped, not moved to the edge.
    if (column < 1 || column > s_columns - 2 || row < 1 || row > s_rows - 2) continue;
    for (const int down : {-1, 0, 1}) {
      for (const int right : {-1, 0, 1}) {
        // The middle cell gets 4, its direct neighbours 2 and the corners 1, which blurs the
        // single visits into a smooth map.
        const float share = (down == 0 ? 2.0f : 1.0f) * (right == 0 ? 2.0f : 1.0f);
        visits[static_cast<std::size_t>((row + down) * s_columns + column + right)] += share;
      }
    }
  }
  // The scale for all cells. It is divided by, so at least one visit must have landed on the grid.
  const float most = std::ranges::max(visits);
  std::string text;
  for (const float count : visits) {
    // The busiest cell gives 9.6, which is cut to 9, and so does any cell with at least about 94
    // percent of its count. With a plain 9 only the busiest would get there. Half the count gives
    // 4.
    const int heat = static_cast<int>(9.6f * std::pow(count / most, 1.1f));
    text += (text.empty() ? "" : ",") + std::to_string(std::min(heat, 9));
  }
  return text;
}

}  // namespace

// The home team comes first. Each lineup is given twice, with the ball and without it.
Value::ValueList FootballStatistics::Formations(const TeamSheet& p_sheet) {
  Value::ValueList items;
  for (const int side : {0, 1}) {
    const auto lineup = [&](bool p_withSubs) {
      return Value::Map({{"inPossession", Lineup(p_sheet, side, p_withSubs, true)},
                         {"outOfPossession", Lineup(p_sheet, side, p_withSubs, false)}});
    };
    Value formation = Value::Map({{"starter", lineup(false)}});
    if (side == 0) formation.Set("withSubs", lineup(true));
    items.push_back(Item(std::string(p_sheet.clubs[static_cast<std::size_t>(side)].id), std::move(formation)));
  }
  return items;
}

// The heat texts are one long row of numbers without line ends, so a reader needs these sizes to
// cut them into rows. HeatOf uses the same constants.
Value FootballStatistics::HeatmapRoot() {
  return Value::Map({{"column", s_columns}, {"row", s_rows}});
}

// Gives nothing for an unknown player and for the one who came on in the last minute.
std::optional<Value> FootballStatistics::Heatmap(const TeamSheet& p_sheet, std::string_view p_player) {
  const auto place = Find(p_sheet, p_player);
  if (!place || place->player == s_lateComer) return std::nullopt;
  const auto map = [&](bool p_withBall) { return Value::Map({{"heatmap", HeatOf(*place, p_withBall)}}); };
  return Value::Map({{"teamId", p_sheet.clubs[static_cast<std::size_t>(place->side)].id},
                     {"custom", Value::Map({{"inPossession", map(true)}, {"outPossession", map(false)}})}});
}

std::optional<Value> FootballStatistics::PlayerStats(const TeamSheet& p_sheet, std::string_view p_player,
                                                     int p_minutes) {
  const auto place = Find(p_sheet, p_player);
  if (!place) return std::nullopt;
  const auto& [side, player] = *place;
  Random random(37, static_cast<std::uint64_t>(side * 100 + player));
  const bool isKeeper = player == 0;
  constexpr int half = 45;  // the others come on after it
  // Of 90 minutes, a starter gets 90, the late comer 1 and the other two substitutes 45. Before
  // half-time those two stay at 0.
  const int minutes = player < s_starters     ? p_minutes
                      : player == s_lateComer ? std::min(p_minutes, 1)
                                              : std::max(p_minutes - half, 0);
  // Scales the counts and the distance. Top speed and expected goals don't depend on it.
  const float share = static_cast<float>(minutes) / 90;
  const float front = s_posts[side][player].x;  // who stands farther forward shoots more and passes less
  const auto ratio = [&](float p_often, float p_success) {
    // Adding 0.5 before the cut rounds to the nearest whole number. Over 90 minutes, a forward at
    // 0.85 has a base of 31.75 passes, which gives 22 to 41.
    const int total = static_cast<int>(p_often * share * random.Between(0.7f, 1.3f) + 0.5f);
    const int success = static_cast<int>(static_cast<float>(total) * p_success * random.Between(0.85f, 1.1f) + 0.5f);
    // Successes must not exceed attempts. The highest rate used below, 0.85 * 1.1, stays under 1,
    // but a higher one could go past the total.
    return Ratio(std::min(success, total), total);
  };
  // The entries below draw from one stream in the order they are written. Moving, adding or
  // removing one changes the figures of those after it.
  const auto tenths = [&](float p_low, float p_high) { return std::round(random.Between(p_low, p_high) * 10) / 10.0; };
  return Value::Map(
      {{"global", Value::Map({{"minutesPlayed", minutes},
                              {"pass", ratio(70 - 45 * front, 0.85f)},
                              {"shot", ratio(isKeeper ? 0 : 9 * front * front, 0.65f)},
                              {"duel", ratio(isKeeper ? 1 : 12, 0.55f)},
                              {"save", ratio(isKeeper ? 7 : 0, 0.75f)},
                              {"distance", tenths((isKeeper ? 4.4f : 9.4f) * share, (isKeeper ? 5.6f : 12) * share)},
                              {"topSpeed", tenths(isKeeper ? 21 : 28, 34)},
                              {"expectedGoal", tenths(0, 1.2f * front)}})}});
}

}  // namespace orlax::sample
