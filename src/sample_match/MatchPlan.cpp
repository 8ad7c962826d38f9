/*
 * Settles a whole tennis match in advance: first who wins each point, then how each is played so
 * that it ends that way, and when. DrawWinners tries out scores until one is eventful enough.
 * MakeMatchPlan then replays those winners on a fresh TennisScore, which tells server, ends and
 * breaks, and lines the points up in time. Plans, origins and points share one index, which the
 * shots carry as well, so they have to grow together.
 */
#include "sample_match/MatchPlan.h"

#include <algorithm>

#include "sample_match/Random.h"
#include "sample_match/TennisScore.h"

namespace orlax::sample {

namespace {

std::array<Athlete, 2> AthletesOf(bool p_areWomen) {
  if (p_areWomen)
    return {
        Athlete{.id = "1003", .height = 1.68f, .serveSpeed = 46.5f, .power = 0.91f, .netPlay = 0.05f, .pace = 0.9f},
        Athlete{.id = "1004", .height = 1.77f, .serveSpeed = 49.0f, .power = 0.95f, .netPlay = 0.12f, .pace = 0.9f}};
  return {
      Athlete{.id = "1001",
              .height = 1.90f,
              .hasTwoHandedBackhand = false,
              .serveSpeed = 54.5f,
              .power = 1.03f,
              .netPlay = 0.25f},
      Athlete{
          .id = "1002", .height = 1.79f, .isLeftHanded = true, .serveSpeed = 51.0f, .power = 0.98f, .netPlay = 0.05f}};
}

int SetsToWin(SampleMatch::Event p_event) {
  return p_event == SampleMatch::Event::FiveSets ? 3 : 2;
}

/// Who wins each point of a match worth watching: all its sets, the first by a tie-break; one game goes to deuce again
/// and again, and the loser has been a point away from the title. None of it is endless.
std::vector<int> DrawWinners(std::uint32_t p_seed, SampleMatch::Event p_event) {
  const int setsToWin = SetsToWin(p_event);
  // Bounds for the number of points in the match, for two and for three sets to win.
  const std::size_t fewest = setsToWin == 2 ? 150 : 250, most = setsToWin == 2 ? 205 : 340;
  // Contestant A has a little more in the arm. The faster the serves, the more they win.
  const std::array<float, 2> served =
      p_event == SampleMatch::Event::Women ? std::array<float, 2>{0.59f, 0.57f} : std::array<float, 2>{0.655f, 0.635f};
  for (std::uint64_t attempt = 0;; ++attempt) {
    // The attempt goes into the random numbers, so that a rejected match isn't simply drawn again.
    Random random(p_seed, 9'000'000 + attempt);
    TennisScore score(0, setsToWin);
    std::vector<int> winners;
    int longestGame = 0;
    bool isTurned = false;
    // The loop gives up on a match that grows too long. With a limit of 205 it can add a 206th
    // point, and the check below then rejects the match.
    while (!score.IsOver() && winners.size() <= most) {
      const int server = score.Server();
      winners.push_back(random.Happens(served[server]) ? server : 1 - server);
      // Has to be read before WinPoint, which may begin a new game. A game of 12 points has been
      // at deuce after 6, 8 and 10 of them.
      if (!score.IsTiebreak()) longestGame = std::max(longestGame, score.PointsInGame() + 1);
      // Asks before the point is counted whether contestant B would win the match with it. As only
      // matches won by A are accepted, B then had a match point and lost it.
      isTurned = isTurned || score.WouldWinMatch(1);
      score.WinPoint(winners.back());
    }
    const SampleScore end = score.Shown();
    // B ends one set short, so the sets stand 2-1 or 3-2. Points in the first entry of `tiebreaks`
    // show that the first set went to a tie-break.
    if (end.winner == 0 && end.setsWon[1] == setsToWin - 1 && end.tiebreaks[0][0] + end.tiebreaks[0][1] > 0 &&
        isTurned && longestGame >= 12 && winners.size() >= fewest && winners.size() <= most)
      return winners;
  }
}

SampleShot MakeShot(const PlannedStroke& p_stroke, std::int64_t p_origin, int p_point) {
  SampleShot shot;
  // Strokes are timed in seconds from the plan's origin, shots in milliseconds on the match's
  // clock: a stroke at 2.5 becomes the origin plus 2,500.
  shot.time = p_origin + std::llround(p_stroke.time * 1000);
  shot.point = p_point;
  shot.player = p_stroke.player;
  shot.serve = p_stroke.serve;
  shot.isForehand = IsForehand(p_stroke.kind);
  shot.isVolley = IsVolley(p_stroke.kind);
  shot.spin = p_stroke.spin;
  shot.result = p_stroke.result;
  shot.isLet = p_stroke.isLet;
  // The speed at the moment of the stroke, when the ball sets out on this path, not an average
  // over the flight.
  shot.speed = p_stroke.path.At(p_stroke.time).velocity.Length();
  shot.hit = p_stroke.ball;
  if (const auto* bounce = p_stroke.path.Find(BallPath::Touch::Bounce)) shot.bounce = bounce->position;
  shot.touchesNet = p_stroke.path.Find(BallPath::Touch::Net) || p_stroke.path.Find(BallPath::Touch::NetCord);
  return shot;
}

}  // namespace

// Looks for the first origin later than the time and steps back by one. With origins 0, 9,000 and
// 20,000, the time 8,999 gives plan 0 and 9,000 gives plan 1. This needs origins in ascending
// order; without any the result is 0.
std::size_t MatchPlan::PlanAt(std::int64_t p_time) const {
  const auto after = std::upper_bound(origins.begin(), origins.end(), p_time);
  return after == origins.begin() ? 0 : static_cast<std::size_t>(after - origins.begin()) - 1;
}

MatchPlan MakeMatchPlan(std::uint32_t p_seed, std::int64_t p_start, SampleMatch::Event p_event) {
  const bool areWomen = p_event == SampleMatch::Event::Women, isDoubles = p_event == SampleMatch::Event::Doubles;
  MatchPlan match;
  match.seed = p_seed;
  match.event = p_event;
  match.start = p_start;
  match.athletes = AthletesOf(areWomen);
  if (isDoubles) match.partners = {Athlete{.id = "1005", .height = 1.83f}, Athlete{.id = "1006", .height = 1.87f}};
  const std::vector<int> winners = DrawWinners(p_seed, p_event);
  TennisScore score(0, SetsToWin(p_event));
  // Reads the score as it stands at the call: before WinPoint it gives the places for this point,
  // after it those for the next.
  const auto placesNow = [&] {
    const int side = score.AreEndsChanged() ? 1 : -1;
    return Places{{side, -side}, score.Server(), score.IsDeuceSide()};
  };
  // In doubles the other one of a pair strikes from each new service of theirs on.
  std::array<int, 2> services{};
  std::array<bool, 2> arePartners{};
  const auto beginService = [&] {
    const int server = score.Server();
    // Counts the services of each pair. The first is served by the athlete, the second by the
    // partner, the third by the athlete again; during the other pair's service the choice stays.
    // In singles nothing is counted and the flag remains false.
    arePartners[server] = isDoubles && services[server]++ % 2 == 1;
  };
  const auto playersWhere = [&](bool p_isPartnerA, bool p_isPartnerB) {
    return std::array{(p_isPartnerA ? match.partners : match.athletes)[0],
                      (p_isPartnerB ? match.partners : match.athletes)[1]};
  };
  beginService();

  std::int64_t origin = p_start;
  int set = 0, game = 0, point = 0;
  for (std::size_t i = 0; i < winners.size(); ++i) {
    const int index = static_cast<int>(i);
    const Places places = placesNow();
    const int games = score.GamesInSet(), setBefore = score.SetIndex();
    // The number of a point starts anew with each game; it is raised before it is stored, so the
    // first point is 1.
    if (score.PointsInGame() == 0) point = 0;
    set = setBefore + 1;
    game = games + 1;
    const std::array<Athlete, 2> strikers = playersWhere(arePartners[0], arePartners[1]);
    PointPlan plan = PlayPoint(p_seed, index, strikers, places, winners[i]);
    // PlayerMotion reads this to tell whose body belongs to the plan, and the walk to the next
    // point is worked out from it below.
    plan.arePartners = arePartners;

    SamplePoint played;
    played.index = index;
    played.set = set;
    played.game = game;
    played.point = ++point;
    played.server = places.server;
    played.winner = winners[i];
    played.before = score.Shown();
    played.firstShot = static_cast<int>(match.shots.size());
    played.shotCount = static_cast<int>(plan.strokes.size());
    // A point starts two seconds before its first stroke: with that stroke at 5.0 it starts 3,000
    // ms after the origin.
    played.start = origin + std::llround((plan.strokes.front().time - 2.0) * 1000);
    played.end = origin + std::llround(OnFrame(plan.rallyEnd + 0.6) * 1000);
    for (const PlannedStroke& stroke : plan.strokes) match.shots.push_back(MakeShot(stroke, origin, index));
    match.points.push_back(played);

    score.WinPoint(winners[i]);
    Break pause = Break::None;
    if (!score.IsOver()) {
      // The halves are compared across WinPoint, so a change of ends shows wherever the score asks
      // for one. A new set is tested first, as its break applies whether the ends change or not.
      const bool changes = placesNow().halves != places.halves;
      if (score.SetIndex() != setBefore) {
        pause = Break::SetBreak;
      } else if (changes) {
        // No rest after the first game of a set, nor within a tie-break.
        pause = score.PointsInGame() > 0 || score.GamesInSet() == 1 ? Break::ChangeEnds : Break::Changeover;
      }
    }
    // In a tie-break the server changes while the game goes on, so a new server also counts as a
    // new service.
    if (score.PointsInGame() == 0 || score.Server() != places.server) beginService();
    Places next = placesNow();
    // If the pair's striker changes for the next point, the one who strikes now has to walk to the
    // net. In singles the flags don't change and nobody goes there.
    for (const int side : {0, 1}) next.areAtNet[side] = arePartners[side] != plan.arePartners[side];
    WalkOn(plan, p_seed, index, strikers, next, pause);
    if (isDoubles) {
      const std::array<Athlete, 2> others = playersWhere(!plan.arePartners[0], !plan.arePartners[1]);
      Places net = places;
      net.areAtNet = {true, true};
      // The other one of the pair takes the place that the striker doesn't take.
      for (bool& isAtNet : next.areAtNet) isAtNet = !isAtNet;
      PointPlan atNet = CoverNet(plan, others, net);
      // Another seed than the striker's, since both walks are made for the same point index.
      WalkOn(atNet, p_seed + 1, index, others, next, pause);
      const double length = std::max(plan.length, atNet.length);
      for (PointPlan* each : {&plan, &atNet}) {
        // Both plans of a point share one origin, so the shorter one is stretched to the longer,
        // and its players stand at their last place until then.
        each->length = length;
        for (Way& way : each->ways) way.Add(length, way.Last());
      }
      match.netPlans.push_back(std::move(atNet));
    }
    match.plans.push_back(std::move(plan));
    match.origins.push_back(origin);
    // The length is read from the stored plan because `plan` has been moved away, and only now,
    // after doubles may have stretched it.
    origin += std::llround(match.plans.back().length * 1000);
  }
  match.end = origin;
  match.finalScore = score.Shown();
  return match;
}

}  // namespace orlax::sample
