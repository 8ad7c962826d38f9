/*
 * Checks a generated tennis match at every level, from the score down to skeletons and encoded
 * bytes. A point names its strokes by a range in Shots() and its plan by its index, and the tests
 * follow those links to recompute what the match claims about itself. Times are milliseconds on
 * one clock, which ScoreAt, FrameAt and Chunk share, with frames 20 ms apart. Most tests read a
 * single shared match. Those about averages, other events or repeatability build matches of their
 * own.
 */
#include <gtest/gtest.h>

#include <map>
#include <set>

#include "sample_match/Court.h"
#include "sample_match/MatchPlan.h"
#include "sample_match/SampleMatch.h"
#include "tracking_api/TrackingFrameParser.h"

using namespace orlax;
using sample::Court::Baseline;
using sample::Court::Sideline;

namespace {

// The match is built at the first call and then kept, so tests may run alone or in any order. It
// is const, so no test can leave a trace in it for the next.
const SampleMatch& Match() {
  static const SampleMatch match;
  return match;
}

// An ASSERT cannot be used in a function that returns a value. A missing joint is therefore
// recorded as a failure, and a default vector lets the caller go on without touching a null
// pointer.
Vector3 Joint(const SampleFrame::Person& p_person, int p_type) {
  const Vector3* position = p_person.Find(p_type);
  EXPECT_NE(position, nullptr) << p_type;
  return position ? *position : Vector3();
}

}  // namespace

TEST(SampleMatchTest, ScoresByTheRules) {
  // The rules once more, told by the texts on the board alone.
  const std::map<std::string, int> worth{{"0", 0}, {"15", 1}, {"30", 2}, {"40", 3}, {"AD", 4}};
  const auto& points = Match().Points();
  ASSERT_GT(points.size(), 100u);
  // A tally kept apart from the match's own, so that the sets on the board are compared with
  // something counted here.
  std::array<int, 2> setsWon{};
  for (std::size_t i = 0; i < points.size(); ++i) {
    const SamplePoint& point = points[i];
    const SampleScore& now = point.before;
    const SampleScore next = Match().ScoreAt(point.end);
    SCOPED_TRACE("point " + std::to_string(i));
    EXPECT_EQ(now.server, point.server);
    // Sets count from 1 on the board and from 0 in the arrays, hence the subtraction.
    const int set = now.set - 1, winner = point.winner, loser = 1 - winner;
    const auto games = now.games[set];
    const bool tiebreak = games[0] == 6 && games[1] == 6;
    EXPECT_EQ(now.isTiebreak, tiebreak);

    // In a tie-break the texts are plain numbers, otherwise they go through the table. An unknown
    // text makes at() throw, which fails the test.
    const auto value = [&](int p_side) {
      return tiebreak ? std::stoi(now.points[p_side]) : worth.at(now.points[p_side]);
    };
    // Both values are from before the point. At 40-30 the winner has 3, so 3 + 1 reaches 4 and 3
    // >= 2 + 1 holds: game. At 40-40 the second test asks 3 >= 4 and fails, while AD-40 gives 4 >=
    // 4 and wins. In a tie-break 6-5 wins by 7 >= 7 and 6 >= 6, but 6-6 does not.
    const bool winsGame = value(winner) + 1 >= (tiebreak ? 7 : 4) && value(winner) >= value(loser) + 1;
    const auto after = next.games[set];
    EXPECT_EQ(after[winner], games[winner] + (winsGame ? 1 : 0));
    EXPECT_EQ(after[loser], games[loser]);
    if (!winsGame) {
      EXPECT_EQ(next.set, now.set);
      if (tiebreak) {
        EXPECT_EQ(next.points[winner], std::to_string(value(winner) + 1));
      }
      continue;
    }
    // A won game puts both texts back to 0, except when it ends the match, where the final points
    // may stand.
    EXPECT_TRUE(next.winner >= 0 || next.points == (std::array<std::string, 2>{"0", "0"}));
    if (winner != point.server && !tiebreak) {
      EXPECT_TRUE(now.isBreakPoint);
    }
    // 6-4 and 7-5 win a set and 6-5 does not. A tie-break ends at 7-6, which a lead of two games
    // would miss, so it counts by itself.
    const bool winsSet = tiebreak || (after[winner] >= 6 && after[winner] >= after[loser] + 2);
    // This must come before the tally goes up, because it adds the new set itself. The match point
    // check below needs the raised tally: a second set won means that this point was a match
    // point.
    EXPECT_EQ(next.setsWon[winner], setsWon[winner] + (winsSet ? 1 : 0));
    if (winsSet) {
      ++setsWon[winner];
      EXPECT_TRUE(now.isSetPoint);
      EXPECT_EQ(now.chance, winner);
      EXPECT_EQ(now.isMatchPoint, setsWon[winner] == 2);
    }
  }
  const SampleScore last = Match().ScoreAt(Match().End());
  EXPECT_EQ(last.setsWon[last.winner], 2);
  EXPECT_EQ(last.setsWon[1 - last.winner], 1);
  // Somebody needs at least 7 points to win a tie-break, so a sum above 6 shows that the first set
  // had one.
  EXPECT_GT(last.tiebreaks[0][0] + last.tiebreaks[0][1], 6);
}

TEST(SampleMatchTest, PlaysPointsThatTheirWinnersDeserve) {
  // These totals show at the end that the match contains each kind of event, since the checks
  // inside the loop would also pass if one never occurred.
  int aces = 0, doubleFaults = 0, lets = 0, cords = 0, volleys = 0;
  for (const SamplePoint& point : Match().Points()) {
    SCOPED_TRACE("point " + std::to_string(point.index));
    const auto& plan = Match().Plan().plans[point.index];
    bool isSecond = false;
    for (int i = point.firstShot; i < point.firstShot + point.shotCount; ++i) {
      const SampleShot& shot = Match().Shots()[i];
      const bool isLast = i + 1 == point.firstShot + point.shotCount;
      // The sign of the half opposite the player. A bounce whose x has the same sign has crossed
      // the net.
      const auto far = static_cast<float>(-plan.halves[shot.player]);
      // A bounce up to 0.04 beyond a line still counts as in.
      const bool isIn = shot.bounce.x * far > 0 && std::abs(shot.bounce.x) < Baseline + 0.04f &&
                        std::abs(shot.bounce.z) < Sideline + 0.04f;
      cords += shot.touchesNet && isIn;
      volleys += shot.isVolley;
      if (shot.serve > 0) {
        EXPECT_EQ(shot.player, point.server);
        EXPECT_EQ(shot.serve, isSecond ? 2 : 1);
        EXPECT_GT(std::abs(shot.hit.x), Baseline - 0.6f);
        EXPECT_GT(shot.hit.y, 2.5f);
        // Diagonally into the box: right of the mark for even points.
        const float server = far * (plan.isDeuceSide ? -1.0f : 1.0f);
        // For a player whose half is 1, far is -1, and on the deuce side server becomes 1. The
        // serve must then be hit at positive z and land at negative z, give or take 0.04. On the
        // other side both signs turn around.
        const bool isInBox =
            isIn && std::abs(shot.bounce.x) < sample::Court::ServiceLine + 0.04f && shot.bounce.z * server < 0.04f;
        EXPECT_GT(shot.hit.z * server, 0);
        const bool isFault = shot.result == SampleShot::Result::Fault || shot.result == SampleShot::Result::DoubleFault;
        // Exactly one of the two must hold: a serve in the box is no fault, and one outside is
        // always called.
        EXPECT_NE(isInBox, isFault);
        // A let leaves this alone, so the same serve is repeated. Let, fault, let, serve is
        // numbered 1, 1, 2, 2.
        isSecond = isSecond || isFault;
        lets += shot.isLet;
      }
      // Only the last stroke decides a point. Earlier ones are in play, or are serves that were
      // followed by another, such as faults and lets.
      if (!isLast) {
        EXPECT_TRUE(shot.result == SampleShot::Result::InPlay || shot.serve > 0);
        continue;
      }
      const bool won = shot.result == SampleShot::Result::Ace || shot.result == SampleShot::Result::Winner;
      EXPECT_EQ(point.winner, won ? shot.player : 1 - shot.player);
      // In a rally, the last stroke is in exactly when it won, so an error must have landed out. A
      // serve that ends the point makes the left side true, and so must be an ace or a double
      // fault.
      EXPECT_EQ(isIn || shot.serve > 0, won || shot.result == SampleShot::Result::DoubleFault);
      aces += shot.result == SampleShot::Result::Ace;
      doubleFaults += shot.result == SampleShot::Result::DoubleFault;
    }
  }
  EXPECT_TRUE(aces > 3 && aces < 40) << aces;
  EXPECT_TRUE(doubleFaults > 1 && doubleFaults < 20) << doubleFaults;
  EXPECT_GT(lets, 0);
  EXPECT_GT(cords, 0);
  EXPECT_GT(volleys, 0);
}

TEST(SampleMatchTest, PlaysLikeProfessionals) {
  // Three matches are pooled, so that the shares below depend less on the luck of a single seed.
  int points = 0, aces = 0, doubleFaults = 0, firstServes = 0, firstIn = 0, strokes = 0, rallies = 0, shortRallies = 0;
  for (const std::uint32_t seed : {1, 2, 3}) {
    const SampleMatch match(seed);
    for (const SamplePoint& point : match.Points()) {
      int length = 0;
      for (int i = point.firstShot; i < point.firstShot + point.shotCount; ++i) {
        const SampleShot& shot = match.Shots()[i];
        // Speeds are in metres per second: 50 becomes 180 km/h, which suits a first serve but not
        // a rally stroke.
        const float kilometres = shot.speed * 3.6f;
        const bool isFault = shot.result == SampleShot::Result::Fault || shot.result == SampleShot::Result::DoubleFault;
        if (shot.serve > 0) {
          EXPECT_TRUE(kilometres > (shot.serve == 1 ? 125 : 105) && kilometres < (shot.serve == 1 ? 230 : 190));
          aces += shot.result == SampleShot::Result::Ace;
          doubleFaults += shot.result == SampleShot::Result::DoubleFault;
          // A let is played again, so it counts neither as a first serve nor as one that was in.
          firstServes += shot.serve == 1 && !shot.isLet;
          firstIn += shot.serve == 1 && !shot.isLet && !isFault;
        } else {
          EXPECT_TRUE(kilometres > 40 && kilometres < 170) << kilometres;
        }
        // Faults and lets add nothing. A fault, a good second serve and two more strokes make 3,
        // while a double fault makes 0 and is left out of the rallies.
        length += shot.serve == 0 || (!isFault && !shot.isLet);
        // The search below ends only when the ball changes halves, so strokes that may not get
        // over the net have to be skipped first.
        if (isFault || shot.touchesNet) continue;
        // Nobody clears the net by more than a lob would, and none of these are lobs.
        const sample::BallPath& path = match.Plan().plans[point.index].strokes[i - point.firstShot].path;
        // Walks along the flight in steps of 10 ms until x no longer has the sign it had at the
        // hit, which is just past the net.
        double time = path.Start();
        while (path.At(time).position.x * shot.hit.x > 0) time += 0.01;
        EXPECT_LT(path.At(time).position.y, 6);
      }
      ++points;
      strokes += length;
      rallies += length > 0;
      shortRallies += length > 0 && length <= 4;
    }
  }
  const auto share = [](int p_part, int p_whole) { return static_cast<double>(p_part) / p_whole; };
  EXPECT_NEAR(share(aces, points), 0.09, 0.04);
  EXPECT_NEAR(share(doubleFaults, points), 0.035, 0.02);
  EXPECT_NEAR(share(firstIn, firstServes), 0.62, 0.06);
  EXPECT_NEAR(share(strokes, rallies), 4.2, 0.8);
  EXPECT_NEAR(share(shortRallies, rallies), 0.68, 0.08);
}

namespace {

// Walks through a match frame by frame and compares each frame with the one before. It checks that
// bones keep their length, that nothing moves too fast or too far, that standing feet do not
// slide, and that a struck ball is on the strings. The pairs are joint numbers, those from 200 on
// belonging to the racket.
void ExpectBodies(const SampleMatch& p_match) {
  constexpr std::pair<int, int> Bones[] = {{1, 2},   {1, 5},   {2, 3},   {3, 4},   {5, 6},    {6, 7}, {8, 9},
                                           {8, 12},  {9, 10},  {10, 11}, {12, 13}, {13, 14},  {1, 8}, {0, 17},
                                           {14, 19}, {11, 22}, {4, 27},  {7, 25},  {200, 202}};
  // The first length seen for a person's bone is the measure for the rest of the match, so slow
  // stretching shows as well as sudden jumps.
  std::map<std::pair<std::string, int>, float> lengths;
  std::set<sample::Break> seen;
  for (const SamplePoint& point : p_match.Points()) {
    // Many rallies, and all that lies between two points, the benches included.
    const bool isWhole = seen.insert(p_match.Plan().plans[point.index].after).second;
    // The first point with each kind of break is walked from its origin through the whole plan. Of
    // the others only every twelfth is, from its start to its end.
    if (point.index % 12 != 0 && !isWhole) continue;
    const std::int64_t from = isWhole ? p_match.Plan().origins[point.index] : point.start;
    const std::int64_t to =
        isWhole ? from + std::llround(p_match.Plan().plans[point.index].length * 1000) + 40 : point.end;
    SampleFrame last;
    // Rounds down to the grid of frames: 1050 becomes 1040.
    for (std::int64_t time = from / 20 * 20; time < to; time += 20) {
      SampleFrame frame = p_match.FrameAt(time);
      SCOPED_TRACE("point " + std::to_string(point.index) + ", " + std::to_string(time - from) + " ms");
      for (std::size_t who = 0; who < frame.people.size(); ++who) {
        const SampleFrame::Person& person = frame.people[who];
        int bone = 0;
        for (const auto& [a, b] : Bones) {
          ++bone;
          // Not everybody carries a racket, so only its joints may be absent.
          if (!person.Find(b) && b >= 200) continue;
          const float length = Distance(Joint(person, a), Joint(person, b));
          const float first = lengths.try_emplace({person.id, bone}, length).first->second;
          ASSERT_NEAR(length, first, 0.001f) << person.id << ": " << a << " to " << b;
        }
        // The first frame of a stretch has nothing to be compared with. Later ones rely on people
        // keeping their places in the list.
        if (last.people.empty()) continue;
        for (const SampleFrame::Joint& joint : person.joints) {
          ASSERT_GT(joint.position.y, joint.type >= 200 ? -0.1f : 0.0f) << joint.type;
          ASSERT_TRUE(std::abs(joint.position.x) < 18.5f && std::abs(joint.position.z) < 10.2f) << joint.type;
          // Metres per frame of 20 ms, turned into metres per second. A joint may thus move 0.44 m
          // between frames, joint 8 only 0.18 m and the racket 0.9 m.
          const float speed = Distance(joint.position, Joint(last.people[who], joint.type)) / 0.02f;
          ASSERT_LT(speed, joint.type >= 200 ? 45.0f
                           : joint.type == 8 ? 9.0f
                                             : 22.0f)
              << person.id << " joint " << joint.type;
        }
        // Toes on the ground stay where they are.
        for (const int toes : {19, 22}) {
          const Vector3 here = Joint(person, toes), before = Joint(last.people[who], toes);
          // Toes count as standing when they are low and their height has not changed. A foot just
          // landing or lifting is free to move.
          const bool stands = here.y < 0.0206f && std::abs(here.y - before.y) < 1e-6f;
          if (stands) {
            ASSERT_LT(Distance(here, before), 0.001f) << person.id << " toes " << toes;
          }
        }
      }
      // A racket turns the ball around, and nothing else moves it by leaps.
      if (last.hasBall && frame.hasBall && last.time + 20 == time) {
        // 1.3 m in 20 ms is 65 m/s or 234 km/h, a little above the fastest serve allowed in these
        // tests.
        ASSERT_LT(Distance(frame.ball, last.ball), 1.3f);
      }
      if (frame.shot >= 0) {
        const SampleShot& shot = p_match.Shots()[frame.shot];
        const bool isPartner = p_match.Plan().plans[shot.point].arePartners[shot.player];  // who come after the umpire
        // The two players come first and the umpire is at 2, so the partner of player 1 is at 4.
        const SampleFrame::Person& player = frame.people[shot.player + (isPartner ? 3 : 0)];
        const Vector3 butt = Joint(player, 200), tip = Joint(player, 202);
        // The middle of the strings is taken as the point 0.52 from the butt towards the tip.
        const Vector3 strings = butt + (tip - butt).Normalised() * 0.52f;
        ASSERT_LT(Distance(strings, frame.ball), 0.06f);
      }
      last = std::move(frame);
    }
  }
}

}  // namespace

TEST(SampleMatchTest, MovesBodiesLikeBodies) {
  ExpectBodies(Match());
  // Each call starts with an empty table of lengths, so bodies of different matches are not
  // compared.
  for (const auto event : {SampleMatch::Event::Women, SampleMatch::Event::Doubles}) {
    ExpectBodies(SampleMatch(2, SampleMatch::DefaultStart, event));
  }
}

// Where both feet stand, the ground has to push the body through a point between them, the farther ahead of the hips
// the harder somebody brakes.
TEST(SampleMatchTest, NobodyWouldFallOver) {
  // Five minutes at 50 frames a second are 15000 frames. Each is judged with those 8 frames, or
  // 0.16 s, before and after it, which is why the frames are collected first.
  constexpr int count = 5 * 60 * 50, reach = 8;  // frames
  for (const std::size_t player : {0u, 1u}) {
    std::vector<SampleFrame::Person> people;
    for (int i = 0; i < count; ++i) {
      people.push_back(Match().FrameAt(Match().Start() + i * SampleMatch::FrameMilliseconds).people[player]);
    }
    const auto level = [](Vector3 p) { return Vector3{p.x, 0, p.z}; };
    int standing = 0, falling = 0;
    for (int i = reach; i + reach < count; ++i) {
      const SampleFrame::Person& person = people[i];
      const Vector3 hips = person.centroid;
      const Vector3 left = Joint(person, 19), right = Joint(person, 22);
      if (hips.y < 0.7f || left.y > 0.0206f || right.y > 0.0206f) continue;  // sits, or has a foot in the air
      constexpr float seconds = reach * 0.02f;
      // The acceleration of the hips, as the second difference of their place: before, minus twice
      // now, plus after, over the time squared.
      const Vector3 push = (people[i - reach].centroid - hips * 2 + people[i + reach].centroid) / (seconds * seconds);
      // The ground's push has to pass through the hips. With hips 1 m high and braking at 3 m/s²,
      // the point lies 3 / 9.81 or about 0.31 m ahead of them.
      const Vector3 needed = level(hips - push * (hips.y / 9.81f));
      const Vector3 from = level(left), way = level(right) - from;
      // Clamping keeps the point on the line between the two feet, so beyond a foot the distance
      // is measured from that foot.
      const Vector3 nearest = from + way * Clamp01(Dot(needed - from, way) / way.SquaredLength());
      ++standing;
      falling += Distance(needed, nearest) > 0.42f;  // a foot's length, and what arms and trunk make up for
    }
    // Without enough standing frames the next check would say little. Of 5000 such frames, fewer
    // than 10 may be out of balance.
    EXPECT_GT(standing, count / 4);
    EXPECT_LT(falling, standing / 500);
  }
}

TEST(SampleMatchTest, MakesTheSameFrameInAnyOrder) {
  const SampleMatch other;
  const std::int64_t time = Match().Points()[90].start + 4000;
  const std::string frame = Match().EncodedFrame(time);
  (void)other.EncodedFrame(other.End());
  (void)other.EncodedFrame(time - 2000);
  // The other match was first asked for its end and for an earlier time. Anything carried over
  // from those calls into this frame would make the bytes differ.
  EXPECT_EQ(other.EncodedFrame(time), frame);
  EXPECT_NE(SampleMatch(2).EncodedFrame(time), frame);
}

TEST(SampleMatchTest, WritesChunksThatTheDecoderReads) {
  const auto shot = std::find_if(Match().Shots().begin(), Match().Shots().end(),
                                 [](const SampleShot& p) { return p.result == SampleShot::Result::Ace; });
  // Three seconds either side of an ace, on the grid of frames. An ace ends its point, so the
  // window is expected to hold one stroke only.
  const std::int64_t from = (shot->time - 3000) / 20 * 20;
  const std::string chunk = Match().Chunk(from, from + 6000);
  const TrackingFrameParser parser(TrackingFrameParser::Mode::Generic_V3);
  std::size_t at = 0;
  int frames = 0, shots = 0, bounces = 0;
  for (; at < chunk.size(); ++frames) {
    // Each frame follows its length in four bytes, the lowest first: 44, 1, 0, 0 means 300. The
    // cast to unsigned char keeps bytes above 127 from turning negative.
    std::uint32_t length = 0;
    for (int i = 0; i < 4; ++i)
      length |= static_cast<std::uint32_t>(static_cast<unsigned char>(chunk[at + i])) << (8 * i);
    const auto decoded = std::dynamic_pointer_cast<const TrackingFrame>(
        parser.ParseFrameFromBinary(std::string_view(chunk).substr(at + 4, length)));
    at += 4 + length;
    const SampleFrame frame = Match().FrameAt(from + frames * 20);
    ASSERT_EQ(decoded->time, frame.time);
    ASSERT_EQ(decoded->items.size(), frame.people.size() + (frame.hasBall ? 1 : 0));
    // Items keep the order of the people, and the ball comes last if there is one.
    const TrackingPacket& player = decoded->items[1];
    EXPECT_EQ(player.id, "1002");
    EXPECT_EQ(player.type, 1);
    EXPECT_EQ(decoded->items[2].type, 3);
    EXPECT_TRUE(player.skeleton.centroid.ToVector3Simple() == frame.people[1].centroid);
    EXPECT_TRUE(player.skeleton.joints.Item(202).ToVector3Simple() == Joint(frame.people[1], 202));
    if (frame.hasBall) {
      const TrackingPacket& ball = decoded->items.back();
      EXPECT_EQ(ball.type, 2);
      EXPECT_TRUE(ball.position.ToVector3Skeleton({23.77f, 1, 10.97f}) == frame.ball);
      EXPECT_FLOAT_EQ(ball.GetMetadata<float>("speed"), frame.ballSpeed);
    }
    EXPECT_EQ(decoded->GetStructMetadata<bool>("ballAlive"), frame.ballAlive);
    const auto event = decoded->GetStructMetadata<std::int32_t>("ballEvent");
    // Event 6 is counted as a bounce and event 1 as a stroke. The checks after this are for the
    // stroke's frame alone.
    bounces += event == 6;
    if (event != 1) continue;
    ++shots;
    EXPECT_EQ(decoded->GetStructMetadata<std::int32_t>("shotType"), shot->serve == 1 ? 4 : 5);
    EXPECT_EQ(decoded->GetStructMetadata<std::int32_t>("shotSpeed"), shot->MilesPerHour());
    EXPECT_EQ(decoded->GetStructMetadata<std::int32_t>("shotResult"), 1);
    EXPECT_TRUE(decoded->GetStructMetadata<std::int32_t>("rallyWinner").has_value());
  }
  EXPECT_EQ(frames, 300);
  EXPECT_EQ(shots, 1);
  EXPECT_GE(bounces, 1);
}
