/*
 * Builds the documents for the 3D court views: for each player, over the whole match and set by
 * set, the shots with their positions and summary figures. Visualisation picks the view by name,
 * lets CountStatistics gather shot indices for one player, set and time, and hands them to a
 * CourtPicture, which looks the shots up in the plan and turns them into values. Positions become
 * fractions of the court in the player's own half, and zone counts become percentages through
 * Shares.
 */
#include <algorithm>
#include <cmath>
#include <numeric>

#include "sample_match/Court.h"
#include "sample_match/DocumentParts.h"
#include "sample_match/MatchDocuments.h"
#include "sample_match/MatchStatistics.h"

namespace orlax::sample {

namespace {

/// Whole percentages of counts that add up to a hundred: those that lose most by being cut get what is left.
std::array<int, 3> Shares(const std::array<int, 3>& p_counts) {
  const int sum = std::accumulate(p_counts.begin(), p_counts.end(), 0);
  std::array<int, 3> shares{};
  if (sum == 0) return shares;
  std::array<int, 3> order{0, 1, 2};
  // The remainder of the division ranks what cutting takes away. Counts 2, 1, 0 are cut to 66, 33,
  // 0 with remainders 2, 1, 0, so the one point left makes the first share 67.
  const auto lost = [&](int p_index) { return 100 * p_counts[p_index] % sum; };
  std::ranges::stable_sort(order, std::ranges::greater(), lost);
  for (int i : order) shares[i] = 100 * p_counts[i] / sum;
  const int left = 100 - std::accumulate(shares.begin(), shares.end(), 0);
  // Each share loses less than one, so at most two points are left and order[i] stays in range.
  // The stable sort lets the earlier zone win a tie: 1, 1, 1 gives 34, 33, 33.
  for (int i = 0; i < left; ++i) ++shares[order[i]];
  return shares;
}

/// What the 3D statistics draw of one player.
class CourtPicture {
 public:
  CourtPicture(const MatchPlan& p_match, int p_player, const PlayerStatistics& p_counted)
      : _match(p_match), _player(p_player), _counted(p_counted) {}

  Value Serves(int p_serve) const;
  Value Returns() const;
  Value GroundStrokes() const;

 private:
  using Names = std::array<std::pair<int, const char*>, 3>;

  /// Fractions of the court, turned so that each contestant has his half.
  Value Place(Vector3 p_position) const;
  Value Listed(int p_shot, int p_serve, bool p_hasBounce) const;
  static Value Zones(const Names& p_names, const std::array<int, 3>& p_counts);
  Value ReturnPosition(int p_serve) const;

  // The plan and the statistics are only referred to, so both must outlive the picture.
  const MatchPlan& _match;
  int _player;
  const PlayerStatistics& _counted;
};

Value CourtPicture::Place(Vector3 p_position) const {
  // A turn negates x and z together, which is a half turn about the centre and not a mirror image.
  // Each position is judged on its own, so a hit and its bounce across the net both land in the
  // player's half. For player 0 an x of +Baseline becomes -0.5; height stays unscaled.
  const float turn = p_position.x * (_player == 0 ? -1.0f : 1.0f) >= 0 ? 1.0f : -1.0f;
  return Value::Map({{"x", turn * p_position.x / (2 * Court::Baseline)},
                     {"y", turn * p_position.z / (2 * Court::DoublesSideline)},
                     {"z", p_position.y}});
}

// The id is the shot's index in the plan, the same number that "fastest" refers to. The serve is
// passed in because a return is listed with the serve it answers, not with its own value.
Value CourtPicture::Listed(int p_shot, int p_serve, bool p_hasBounce) const {
  const SampleShot& shot = _match.shots[p_shot];
  Value coordinates = Value::Map({{"hit", Place(shot.hit)}});
  if (p_hasBounce) coordinates.Set("bounce", Place(shot.bounce));
  return Value::Map({{"id", std::to_string(p_shot)},
                     {"serve", p_serve},
                     {"result", Value::Map({{"id", static_cast<int>(shot.result)}})},
                     {"coordinates", std::move(coordinates)}});
}

Value CourtPicture::Zones(const Names& p_names, const std::array<int, 3>& p_counts) {
  // Names and counts are matched by position, so both must be in the same order.
  const std::array<int, 3> shares = Shares(p_counts);
  Value::ValueList list;
  for (std::size_t i = 0; i < shares.size(); ++i) {
    list.push_back(Value::Map({{"value", shares[i]}, {"id", Named(p_names[i].first, p_names[i].second)}}));
  }
  return list;
}

Value CourtPicture::Serves(int p_serve) const {
  const bool isFirst = p_serve == 1;
  Value::ValueList shots;
  std::array<int, 3> advantage{}, deuce{};
  for (const int index : isFirst ? _counted.firstServeShots : _counted.secondServeShots) {
    const SampleShot& shot = _match.shots[index];
    shots.push_back(Listed(index, shot.serve, true));
    const bool isDeuce = _match.plans[shot.point].isDeuceSide;
    // From the outside to the middle for the advantage court, and on to the outside for the other.
    const int fromMiddle = std::min(static_cast<int>(std::abs(shot.bounce.z) / Court::Sideline * 3), 2);
    // A bounce at half of Sideline gives 1.5, cut to 1, the body. One at a fifth gives 0, the T,
    // which is index 0 for deuce but index 2 for advantage. The cap at 2 keeps bounces on or
    // beyond the sideline in the wide zone.
    ++(isDeuce ? deuce : advantage)[isDeuce ? fromMiddle : 2 - fromMiddle];
  }
  Value serve =
      Value::Map({{"zone", Value::Map({{"advantage", Zones({{{1, "wide"}, {2, "body"}, {3, "T"}}}, advantage)},
                                       {"deuce", Zones({{{4, "T"}, {5, "body"}, {6, "wide"}}}, deuce)}})}});
  const int fastest = isFirst ? _counted.fastestFirstServe : _counted.fastestSecondServe;
  // A negative index means there is no such serve, and then the key is left out.
  if (fastest >= 0) {
    serve.Set("fastest",
              Value::Map({{"speed", _match.shots[fastest].MilesPerHour()}, {"id", std::to_string(fastest)}}));
  }
  return Value::Map({{"shots", std::move(shots)},
                     {"stats", Value::Map({{"serve", Value::Map({{isFirst ? "first" : "second", serve}})}})}});
}

Value CourtPicture::Returns() const {
  Value::ValueList shots;
  // Relies on the serve standing directly before its return in the plan's shots.
  for (const int index : _counted.returns) shots.push_back(Listed(index, _match.shots[index - 1].serve, false));
  Value stats = Value::Map();
  for (const int serve : {1, 2}) {
    if (Value position = ReturnPosition(serve); !position.IsNull()) {
      stats.Set(serve == 1 ? "first" : "second", Value::Map({{"hitPositionAvg", Value::Map({{"x", position}})}}));
    }
  }
  return Value::Map({{"shots", std::move(shots)}, {"stats", Value::Map({{"return", std::move(stats)}})}});
}

/// How far behind the baseline a serve is returned on average; null without a return.
Value CourtPicture::ReturnPosition(int p_serve) const {
  float sum = 0;
  int hits = 0;
  for (const int index : _counted.returns) {
    if (_match.shots[index - 1].serve != p_serve) continue;
    // The distance from the net counts, whichever end the player stood at.
    sum += std::abs(_match.shots[index].hit.x);
    ++hits;
  }
  if (hits == 0) return {};
  const float average = sum / static_cast<float>(hits);
  // Shown in feet, with one digit behind the point.
  const float feet = (average - Court::Baseline) * 3.28084f;
  // The digits are written as whole tenths and the point is put in afterwards. 1.5 metres is 4.92
  // feet, so 49 becomes "4.9". A lone digit needs a zero first: 3 becomes "03" and "0.3", and -3
  // becomes "-03" and "-0.3".
  std::string text = std::to_string(std::lround(feet * 10));
  if (text.size() < (feet < 0 ? 3u : 2u)) text.insert(feet < 0 ? 1 : 0, "0");
  text.insert(text.size() - 1, ".");
  return Value::Map({{"pos", (_player == 0 ? -1 : 1) * average / (2 * Court::Baseline)}, {"value", text}});
}

Value CourtPicture::GroundStrokes() const {
  Value::ValueList shots;
  std::array<int, 3> depth{}, width{};
  for (const int index : _counted.groundStrokes) {
    const SampleShot& shot = _match.shots[index];
    if (shot.result == SampleShot::Result::Fault) continue;
    shots.push_back(Listed(index, shot.serve, true));
    const float far = std::abs(shot.bounce.x);
    // The border between middle and deep lies halfway from the service line to the baseline.
    ++depth[far < Court::ServiceLine ? 0 : far < (Court::ServiceLine + Court::Baseline) / 2 ? 1 : 2];
    // Left to right as the one who hit it sees them.
    const float right = shot.bounce.z * (shot.bounce.x > 0 ? -1.0f : 1.0f);
    // The side of the bounce tells which way the hitter faces, so z changes sign with it. A bounce
    // at x above 0 and z of half the Sideline gives minus half, which is left.
    ++width[right < -Court::Sideline / 3 ? 0 : right < Court::Sideline / 3 ? 1 : 2];
  }
  const Value zone = Value::Map({{"depth", Zones({{{7, "short"}, {8, "middle"}, {9, "deep"}}}, depth)},
                                 {"width", Zones({{{10, "left"}, {11, "middle"}, {12, "right"}}}, width)}});
  return Value::Map(
      {{"shots", std::move(shots)}, {"stats", Value::Map({{"groundStroke", Value::Map({{"zone", zone}})}})}});
}

}  // namespace

std::optional<Value> MatchDocuments::Visualisation(std::string_view p_name, std::int64_t p_time) const {
  static constexpr std::string_view known[] = {"firstServe", "secondServe", "returnHit", "shotPlacement"};
  if (std::ranges::find(known, p_name) == std::end(known)) return std::nullopt;
  const auto draw = [&](int p_player, int p_set) {
    // Set 0 stands for the whole match. The statistics stay in a local variable because the
    // picture refers to them while it draws.
    const PlayerStatistics counted = CountStatistics(_match, p_player, p_set, p_time);
    const CourtPicture picture(_match, p_player, counted);
    if (p_name == "returnHit") return picture.Returns();
    return p_name == "shotPlacement" ? picture.GroundStrokes() : picture.Serves(p_name == "firstServe" ? 1 : 2);
  };
  Value document = Value::Map();
  for (int player : {0, 1}) {
    Value sets = Value::Map();
    for (int set = 1; set <= _match.finalScore.set; ++set) sets.Set(std::to_string(set), draw(player, set));
    document.Set(player == 0 ? "contestantA" : "contestantB",
                 Value::Map({{"player1", Value::Map({{"global", draw(player, 0)}, {"set", std::move(sets)}})}}));
  }
  return document;
}

}  // namespace orlax::sample
