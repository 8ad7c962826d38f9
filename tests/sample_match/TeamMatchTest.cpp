/*
 * Puts simulated team matches through checks that compare their parts with one another: the frames
 * of people and ball, the documents made from the same match, and the play behind the minute. The
 * parameterised tests run once for each sport and share a fixture that holds a match and its
 * documents. Most of them step through the minute by time offsets from Start() and judge each
 * frame against the one before. The plain tests build their own match, for rules of a single sport
 * or for the breaks between periods.
 */
#include <gtest/gtest.h>

#include <map>

#include "engine/documents/Record.h"
#include "match_data/models/LineupModels.h"
#include "match_data/models/MatchInfosModels.h"
#include "sample_match/teams/TeamDocuments.h"
#include "sample_match/teams/WholeTeamMatch.h"

namespace orlax {

namespace {

// The match is declared before the documents because these are built from it, and members are
// initialised in the order of their declaration.
class TeamMatchTest : public testing::TestWithParam<sample::TeamSportName> {
 protected:
  const sample::TeamMatch match{GetParam().sport};
  const sample::TeamDocuments documents{match, {std::string(GetParam().match), "http://service", "http://tracking"}};
};

}  // namespace

TEST_P(TeamMatchTest, NobodyJumpsInTheMinuteNorWhenItStartsAnew) {
  constexpr std::int64_t step = 40, length = 60'000;
  std::map<std::string, Vector3> places;
  std::optional<Vector3> ball;
  // The loop goes one step past the minute, so the last comparisons, 59'960 with 60'000 and 60'000
  // with 60'040, cross the seam where the minute starts anew.
  for (std::int64_t time = 0; time <= length + step; time += step) {
    const SampleFrame frame = match.FrameAt(match.Start() + time);
    std::map<std::string, Vector3> now;
    for (const auto& person : frame.people) {
      now[person.id] = person.centroid;
      const auto before = places.find(person.id);
      // Somebody who was not in the frame before has no earlier place, so no speed can be told for
      // him.
      if (before == places.end()) continue;
      // 0.04 is the step of 40 ms in seconds. The limit of 13 thus allows about half a metre
      // between two frames.
      const float speed = Distance(before->second, person.centroid) / 0.04f;
      EXPECT_LT(speed, 13) << person.id << " at " << time;  // metres a second
    }
    // The ball is compared only if both frames have one. At 60 metres a second it may cover 2.4
    // metres from frame to frame.
    if (ball && frame.hasBall) {
      EXPECT_LT(Distance(*ball, frame.ball) / 0.04f, 60) << "the ball at " << time;
    }
    // The whole map is replaced rather than updated, so that somebody who leaves and comes back is
    // not measured against a place from long ago.
    places = std::move(now);
    ball = frame.hasBall ? std::optional(frame.ball) : std::nullopt;
  }
}

TEST_P(TeamMatchTest, FeetThatStandStayWhereTheyAreWhenTheMinuteStartsAnew) {
  constexpr std::int64_t step = 20, length = 60'000;
  constexpr float still = 0.01f, jump = 0.05f;  // metres
  std::map<std::pair<std::string, int>, std::vector<Vector3>> toes;
  // Half a second on each side of the seam is looked at, 25 steps of 20 ms before it and 25 after
  // it.
  for (std::int64_t time = length - 25 * step; time <= length + 25 * step; time += step) {
    for (const auto& person : match.FrameAt(match.Start() + time).people) {
      for (const int toe : {19, 22}) {
        if (const Vector3* place = person.Find(toe)) toes[{person.id, toe}].push_back(*place);
      }
    }
  }
  // Without this, a match whose people lack these joints would pass with nothing compared. Twenty
  // feet are ten people with both toes.
  ASSERT_GE(toes.size(), 20u);
  for (const auto& [foot, places] : toes) {
    for (std::size_t i = 3; i < places.size(); ++i) {
      // Four places in a row make three steps. The middle one is judged only if the foot rests in
      // the steps before and after it, so a stride is left out. Places at 0, 0, 0.2 and 0.2 metres
      // are still on both sides, and the 0.2 between them fails as a jump.
      if (Distance(places[i - 3], places[i - 2]) > still || Distance(places[i - 1], places[i]) > still) continue;
      EXPECT_LT(Distance(places[i - 2], places[i - 1]), jump) << foot.first << ", frame " << i;
    }
  }
}

/// Tracking ids get the lineups' ids in the order in which these come.
TEST_P(TeamMatchTest, TrackedPlayersComeInTheOrderOfTheirLineups) {
  std::vector<match::TwoTeamsLineup> lineups;
  const Value::ValueList players = documents.Collection("players", 0).value();
  for (const Value& item : players) {
    lineups.push_back(ReadRecord<match::TwoTeamsLineup>(item["content"]));
  }
  const auto infos = ReadRecord<match::TwoTeamsMatchInfosModel>(*documents.Document("matchInfo/live", match.Start()));
  // The iterator moves along with the people of the frame, so person i is compared with lineup i.
  auto lineup = lineups.begin();
  const SampleFrame frame = match.FrameAt(match.Start());
  for (std::size_t i = 0; i < frame.people.size(); ++i, ++lineup) {
    // The first half of the people belong to the home team. With 22 of them, 0 to 10 are home and
    // 11 to 21 are away.
    EXPECT_EQ(lineup->teamId, i < frame.people.size() / 2 ? infos.home.id : infos.away.id);
    EXPECT_EQ(lineup->id, match.Member(static_cast<int>(i)).id);
    EXPECT_TRUE(lineup->starter);
  }
}

TEST_P(TeamMatchTest, SharesOfPlayersAreRounded) {
  const Value::ValueList players = documents.Collection("playerStats/live/items", match.Start()).value();
  ASSERT_FALSE(players.empty());
  for (const Value& player : players) {
    for (const char* name : {"pass", "shot", "duel", "save", "fieldGoal", "threePoint"}) {
      const Value& share = player["content"]["global"][name];
      // A share that this sport does not have is no map and is passed over. A total of zero is
      // too, since the division below needs another.
      if (!share.IsMap() || share["total"].AsDouble() == 0) continue;
      const double exact = 100 * share["success"].AsDouble() / share["total"].AsDouble();
      // Half a point is the most that rounding to a whole number may change. For 2 of 3 the exact
      // share is 66.67, so 67 passes and 66 does not.
      EXPECT_NEAR(share["pct"].AsDouble(), exact, 0.5) << name << " of " << player["_id"].AsText();
    }
  }
}

TEST_P(TeamMatchTest, TheScoreRisesWithTheEventsOfTheMinute) {
  // The time goes both into the path and into the call, so the document is asked for at the very
  // moment that its path names.
  const auto scoreAt = [&](std::int64_t p_time) {
    const std::string path = "matchInfo/synchro/data/" + std::to_string(p_time);
    const auto infos = ReadRecord<match::TwoTeamsMatchInfosModel>(*documents.Document(path, p_time));
    return std::array{infos.home.score, infos.away.score};
  };
  // The expected score starts from what the documents say at the start, which need not be nil, and
  // is then carried from event to event.
  std::array score = scoreAt(match.Start());
  for (const sample::TeamEvent& event : match.Minute().events) {
    const int points = match.PointsOf(event);
    if (points == 0) continue;
    score[static_cast<std::size_t>(match.SideOf(event))] += points;
    // Times of events are seconds within the minute, and those of the documents are milliseconds.
    // The points must already count at the moment of the event itself.
    EXPECT_EQ(scoreAt(match.Start() + static_cast<std::int64_t>(event.time * 1000)), score);
    // Points that are withdrawn count at their event and are taken off again before the next one
    // is checked. From 1-0, a withdrawn home goal is expected as 2-0, and the count then goes on
    // from 1-0.
    if (event.withdrawn > 0) score[static_cast<std::size_t>(match.SideOf(event))] -= points;
  }
  EXPECT_EQ(scoreAt(match.MinuteEnd()), score);
}

TEST_P(TeamMatchTest, TheClockRunsOneWayWhileTheBallIsPlayed) {
  const auto secondsAt = [&](std::int64_t p_time) {
    const std::string clock = match.FrameAt(match.Start() + p_time).matchClock;
    const std::size_t colon = clock.find(':');
    // A clock of "45:10" becomes 45 * 60 + 10 = 2710 seconds, which makes times comparable across
    // a change of minute.
    return std::stoi(clock.substr(0, colon)) * 60 + std::stoi(clock.substr(colon + 1));
  };
  constexpr std::int64_t step = 500, still = 2000;
  // Some clocks count up and others down. The direction is found once from the two ends of the
  // minute, and multiplying by it makes each regular step positive: from 600 to 599 with a way of
  // -1 gives 1.
  const int way = secondsAt(59'000) > secondsAt(0) ? 1 : -1;
  std::int64_t changed = 0;
  for (std::int64_t time = step; time < 60'000; time += step) {
    const int passed = (secondsAt(time) - secondsAt(time - step)) * way;
    EXPECT_TRUE(passed == 0 || passed == 1) << "at " << time;
    // A ball that is out of play restarts the wait, so the clock may stand for as long as that
    // lasts. While the ball is played, it must move within two seconds.
    if (passed > 0 || !match.FrameAt(match.Start() + time).ballAlive) changed = time;
    EXPECT_LT(time - changed, still);
  }
}

/// Joints of the tracking data: the big toes, the middles of both hands, and what ends a stick.
TEST_P(TeamMatchTest, WhoeverHasTheBallTouchesIt) {
  const bool isOnFoot = GetParam().sport == sample::TeamSport::Football;
  const std::vector<int> touching = isOnFoot                                           ? std::vector{19, 22}
                                    : GetParam().sport == sample::TeamSport::IceHockey ? std::vector{202, 204}
                                                                                       : std::vector{25, 27};
  std::string holder;
  // Nobody has the ball at first, and a distance of zero lets the first change of holder pass, as
  // there is nothing to judge yet.
  float nearest = 0;
  for (std::int64_t time = 0; time < 60'000; time += 40) {
    const SampleFrame frame = match.FrameAt(match.Start() + time);
    // A holder is judged when the ball leaves him, by the nearest that his joints came to it in
    // all that time. He need not touch it in each frame, as with a dribble, but must come within
    // 0.45 metres once.
    if (frame.ballHolder != holder) {
      EXPECT_LT(nearest, 0.45f) << holder << " until " << time;
      holder = frame.ballHolder;
      // A new holder starts with a huge distance, so that he fails unless a frame brings it down.
      // No holder gets zero and passes.
      nearest = holder.empty() ? 0.0f : 1e9f;
    }
    for (const auto& person : frame.people) {
      if (person.id != holder) continue;
      for (const int joint : touching) nearest = std::min(nearest, Distance(*person.Find(joint), frame.ball));
    }
  }
}

/// What the documents call a goal is one: the ball passes the line or the ring, and no goalkeeper stands behind it.
TEST_P(TeamMatchTest, AGoalOfTheDocumentsFallsOnThePitch) {
  const float line = match.Minute().play.goalLine;
  for (const sample::TeamEvent& event : match.Minute().events) {
    if (match.PointsOf(event) == 0) continue;
    const auto at = [&](double p_seconds) {
      return match.FrameAt(match.Start() + static_cast<std::int64_t>((event.time + p_seconds) * 1000));
    };
    // A line of zero stands for a play that has no goal line, and the ball is then measured
    // against the ring instead.
    if (line == 0) {
      constexpr Vector3 ring{12.43f, 3.05f, 0};
      const Vector3 ball = at(0).ball;
      // Taking the absolute x folds both ends of the court onto one, so a single ring serves for
      // both teams.
      EXPECT_LT(Distance({std::abs(ball.x), ball.y, ball.z}, ring), 0.3f) << event.time;
      continue;
    }
    // The ball is looked at 0.3 seconds after the event, when it must be past the line.
    const SampleFrame frame = at(0.3);
    const int beaten = 1 - match.SideOf(event);
    EXPECT_GT(std::abs(frame.ball.x), line) << event.time;
    // Side 0 defends the end where x is negative, so the ball must lie there exactly when side 0
    // is the one that was beaten.
    EXPECT_EQ(frame.ball.x < 0, beaten == 0) << event.time;
    // The goalkeeper comes first among the people of his side. With 22 of them he is number 0 or
    // number 11.
    const std::size_t goalkeeper = static_cast<std::size_t>(beaten) * frame.people.size() / 2;
    EXPECT_LT(std::abs(frame.people[goalkeeper].centroid.x), line) << event.time;
  }
}

TEST(FootballMinuteTest, EverybodyKicksOffInHisOwnHalf) {
  const sample::TeamMatch match(sample::TeamSport::Football);
  const sample::TeamPlay& play = match.Minute().play;
  int kickoffs = 0;
  for (double time = 0; time < 60; time += 0.02) {
    // A kickoff is the sample at which the ball comes alive after one at which it was not. All
    // others are passed over.
    if (play.IsAlive(time - 0.02) || !play.IsAlive(time)) continue;
    ++kickoffs;
    for (int i = 0; i < static_cast<int>(play.players.size()); ++i) {
      // The own half of side 0 is where x is negative. Multiplying by the way gives both sides the
      // same rule: side 1 at x = 12 becomes -12 and passes, at x = -3 it becomes 3 and fails.
      const float way = play.players[static_cast<std::size_t>(i)].side == 0 ? 1.0f : -1.0f;
      // Whoever takes the kick may stand over the middle line, and those off the field are not
      // bound by it.
      if (i == play.HolderAt(time) || !play.IsOnField(i, time)) continue;
      EXPECT_LT(play.At(i, time).place.x * way, 0.5f) << i << " at " << time;
    }
  }
  EXPECT_EQ(kickoffs, 2);
}

TEST(IceHockeyMinuteTest, NobodyIsInTheAttackedZoneBeforeThePuck) {
  const sample::TeamMatch match(sample::TeamSport::IceHockey);
  const sample::TeamPlay& play = match.Minute().play;
  constexpr float blueLine = 7.14f, skates = 0.5f;
  std::array<bool, 2> isIn{};
  for (double time = 0; time < 60; time += 0.1) {
    const float puck = play.BallAt(time).x;
    for (const int side : {0, 1}) {
      const float way = side == 0 ? 1.0f : -1.0f;
      // The state is renewed for both sides at each sample, before anything is passed over.
      // Otherwise a later sample would take a puck that has long been in the zone for one that
      // enters it.
      const bool wasIn = std::exchange(isIn[static_cast<std::size_t>(side)], puck * way > blueLine);
      const int holder = play.HolderAt(time);
      const bool attacks = holder >= 0 && play.players[static_cast<std::size_t>(holder)].side == side;
      // Only the sample at which the puck enters counts, and only if somebody of the attacking
      // side carries it. His teammates must then still be outside, save for half a metre.
      if (wasIn || !isIn[static_cast<std::size_t>(side)] || !attacks) continue;
      for (std::size_t i = 0; i < play.players.size(); ++i) {
        if (play.players[i].side != side || static_cast<int>(i) == holder) continue;
        EXPECT_LT(play.At(static_cast<int>(i), time).place.x * way, blueLine + skates) << i << " at " << time;
      }
    }
  }
}

TEST(TeamMomentsTest, EachBreakComesSoonAndLasts) {
  using Moment = SampleService::Moment;
  // The defaults describe a football match at the end of its second period, so the cases name only
  // what differs.
  struct Case {
    Moment moment;
    int period;
    std::size_t people;  // who stay on the pitch
    sample::TeamSport sport = sample::TeamSport::Football;
    int before = 2;  // the period that it ends
    const char* clock = "90:00";
  };
  constexpr Case cases[] = {{Moment::HalfTime, 10, 0, sample::TeamSport::Football, 1, "45:00"},
                            {Moment::Suspension, 2, 0, sample::TeamSport::Football, 2, "51:08"},
                            {Moment::ExtraTime, 11, 22},
                            {Moment::Penalties, 13, 22},
                            {Moment::End, 14, 0},
                            {Moment::HalfTime, 10, 0, sample::TeamSport::IceHockey, 1, "0:00"},
                            {Moment::HalfTime, 10, 0, sample::TeamSport::Basketball, 2, "0:00"},
                            {Moment::End, 14, 0, sample::TeamSport::AmericanFootball, 4, "0:00"}};
  for (const Case& test : cases) {
    SCOPED_TRACE(NameOf(test.moment));
    const sample::TeamMatch match(test.sport, test.moment);
    const sample::TeamDocuments documents(match, {"football", "http://service", "http://tracking"});
    const auto infosAt = [&](int p_second) {
      const std::int64_t time = match.Start() + p_second * 1000;
      const std::string path = "matchInfo/synchro/data/" + std::to_string(time);
      return ReadRecord<match::FootballMatchInfosModel>(*documents.Document(path, time));
    };
    EXPECT_EQ(infosAt(5).period.id, test.before);
    EXPECT_EQ(infosAt(5).exceptionalStatus, "NONE");
    // The break must have come by second 15 and still hold at second 59, whereas second 5 above
    // belongs to the period before it.
    for (const int second : {15, 59}) {
      EXPECT_EQ(infosAt(second).period.id, test.period);
      EXPECT_EQ(infosAt(second).exceptionalStatus == "NONE", test.moment != Moment::Suspension);
      const SampleFrame frame = match.FrameAt(match.Start() + second * 1000);
      EXPECT_EQ(frame.people.size(), test.people);
      EXPECT_EQ(frame.matchClock, test.clock);
      EXPECT_FALSE(frame.ballAlive);
    }
    const auto infos = infosAt(15);
    // Extra time and penalties follow only on a level score. The other breaks are expected with
    // one team ahead.
    const bool isDrawn = test.moment == Moment::ExtraTime || test.moment == Moment::Penalties;
    EXPECT_EQ(infos.home.score == infos.away.score, isDrawn);
    const match::Team& leader = infos.home.score > infos.away.score ? infos.home : infos.away;
    // A winner is named only once the match has ended. At the other breaks the field stays empty
    // even though somebody leads.
    EXPECT_EQ(infos.winner, test.moment == Moment::End ? leader.id : "");
  }
}

/// As somebody sees it who comes before it.
TEST_P(TeamMatchTest, AWholeMatchBeginsWithItsKickoff) {
  const sample::TeamMatch ahead(GetParam().sport, SampleService::Moment::Play, {.minute = 0, .rounds = 5});
  const sample::TeamDocuments told(ahead, {std::string(GetParam().match), "http://service", "http://tracking"});
  const sample::WholeTeamMatch tracked(ahead, 0);
  const auto infosAt = [&](std::int64_t p_time) {
    return ReadRecord<match::TwoTeamsMatchInfosModel>(*told.Document("matchInfo/live", p_time));
  };
  // One second on each side of the kickoff tells the two states apart: no people and an empty
  // clock before it, a running first period after it.
  const std::int64_t before = ahead.Kickoff() - 1'000, soon = ahead.Kickoff() + 1'000;
  EXPECT_EQ(infosAt(before).period.id, match::MatchInfosModel::PERIOD_ID_PRE_GAME);
  EXPECT_TRUE(tracked.FrameAt(before).people.empty());
  EXPECT_EQ(tracked.FrameAt(before).matchClock, "");
  EXPECT_EQ(infosAt(soon).period.id, match::MatchInfosModel::PERIOD_ID_FIRST_PERIOD);
  EXPECT_EQ(infosAt(soon).home.score + infosAt(soon).away.score, 0);
  EXPECT_FALSE(tracked.FrameAt(soon).people.empty());
  const std::string clock = tracked.FrameAt(soon).matchClock;
  const int seconds = std::stoi(clock) * 60 + std::stoi(clock.substr(clock.find(':') + 1));
  // A clock that counts up is near zero now, and one that counts down is near the full length. The
  // smaller of the two distances covers both.
  EXPECT_LE(std::min(seconds, ahead.CourseOfMatch().length * 60 - seconds), 1) << clock;
  const auto later = infosAt(ahead.Kickoff() + 5 * 60'000);
  // Five minutes in, each sport but American football is expected to have a score.
  const bool isAnythingScored = GetParam().sport != sample::TeamSport::AmericanFootball;
  EXPECT_EQ(later.home.score + later.away.score > 0, isAnythingScored);
}

// Names of parameterised tests may hold only letters, digits and underscores, so the hyphens of
// the match names are taken out.
INSTANTIATE_TEST_SUITE_P(Sports, TeamMatchTest, testing::ValuesIn(sample::TeamSports), [](const auto& p_info) {
  std::string name(p_info.param.match);
  std::erase(name, '-');
  return name;
});

}  // namespace orlax
