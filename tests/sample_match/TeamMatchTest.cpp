#include <gtest/gtest.h>

#include <map>

#include "engine/documents/Record.h"
#include "match_data/models/LineupModels.h"
#include "match_data/models/MatchInfosModels.h"
#include "sample_match/teams/TeamDocuments.h"

namespace orlax {

namespace {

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
  for (std::int64_t time = 0; time <= length + step; time += step) {
    const SampleFrame frame = match.FrameAt(match.Start() + time);
    std::map<std::string, Vector3> now;
    for (const auto& person : frame.people) {
      now[person.id] = person.centroid;
      const auto before = places.find(person.id);
      if (before == places.end()) continue;
      const float speed = Distance(before->second, person.centroid) / 0.04f;
      EXPECT_LT(speed, 13) << person.id << " at " << time;  // metres a second
    }
    if (ball && frame.hasBall) {
      EXPECT_LT(Distance(*ball, frame.ball) / 0.04f, 60) << "the ball at " << time;
    }
    places = std::move(now);
    ball = frame.hasBall ? std::optional(frame.ball) : std::nullopt;
  }
}

/// Tracking ids get the lineups' ids in the order in which they are first asked for.
TEST_P(TeamMatchTest, TrackedPlayersComeInTheOrderOfTheirLineups) {
  std::map<std::string, match::TwoTeamsLineup> lineups;
  const Value::ValueList players = documents.Collection("players", 0).value();
  for (const Value& item : players) {
    const auto player = ReadRecord<match::TwoTeamsLineup>(item["content"]);
    lineups[player.id] = player;
  }
  const auto infos = ReadRecord<match::TwoTeamsMatchInfosModel>(*documents.Document("matchInfo/live", match.Start()));
  auto lineup = lineups.begin();
  const SampleFrame frame = match.FrameAt(match.Start());
  for (std::size_t i = 0; i < frame.people.size(); ++i, ++lineup) {
    EXPECT_EQ(lineup->second.teamId, i < frame.people.size() / 2 ? infos.home.id : infos.away.id);
    EXPECT_EQ(lineup->first, match.Member(static_cast<int>(i)).id);
    EXPECT_TRUE(lineup->second.starter);
  }
}

TEST_P(TeamMatchTest, TheScoreRisesWithTheEventsOfTheMinute) {
  const auto scoreAt = [&](std::int64_t p_time) {
    const std::string path = "matchInfo/synchro/data/" + std::to_string(p_time);
    const auto infos = ReadRecord<match::TwoTeamsMatchInfosModel>(*documents.Document(path, p_time));
    return std::array{infos.home.score, infos.away.score};
  };
  std::array score = scoreAt(match.Start());
  for (const sample::TeamEvent& event : match.Minute().events) {
    const int points = match.PointsOf(event);
    if (points == 0) continue;
    score[static_cast<std::size_t>(match.SideOf(event))] += points;
    EXPECT_EQ(scoreAt(match.Start() + static_cast<std::int64_t>(event.time * 1000)), score);
    if (event.withdrawn > 0) score[static_cast<std::size_t>(match.SideOf(event))] -= points;
  }
  EXPECT_EQ(scoreAt(match.MinuteEnd()), score);
}

TEST(TeamMomentsTest, EachBreakComesSoonAndLasts) {
  using Moment = SampleService::Moment;
  struct Case {
    Moment moment;
    int period;
    std::size_t people;  // who stay on the pitch
    sample::TeamSport sport = sample::TeamSport::Football;
    int before = 2;  // the period that it ends
    const char* clock = "90:00";
  };
  constexpr Case cases[] = {{Moment::BeforeMatch, 16, 0, sample::TeamSport::Football, 16, ""},
                            {Moment::HalfTime, 10, 0, sample::TeamSport::Football, 1, "45:00"},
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
    const bool isBefore = test.moment == Moment::BeforeMatch;
    EXPECT_EQ(infosAt(5).period.id, test.before);
    EXPECT_EQ(infosAt(5).exceptionalStatus, "NONE");
    for (const int second : {15, 59}) {
      EXPECT_EQ(infosAt(second).period.id, test.period);
      EXPECT_EQ(infosAt(second).exceptionalStatus == "NONE", test.moment != Moment::Suspension);
      const SampleFrame frame = match.FrameAt(match.Start() + second * 1000);
      EXPECT_EQ(frame.people.size(), test.people);
      EXPECT_EQ(frame.matchClock, test.clock);
      EXPECT_TRUE(isBefore || !frame.ballAlive);
    }
    const auto infos = infosAt(15);
    const bool isDrawn = isBefore || test.moment == Moment::ExtraTime || test.moment == Moment::Penalties;
    EXPECT_EQ(infos.home.score == infos.away.score, isDrawn);
    const match::Team& leader = infos.home.score > infos.away.score ? infos.home : infos.away;
    EXPECT_EQ(infos.winner, test.moment == Moment::End ? leader.id : "");
  }
}

INSTANTIATE_TEST_SUITE_P(Sports, TeamMatchTest, testing::ValuesIn(sample::TeamSports), [](const auto& p_info) {
  std::string name(p_info.param.match);
  std::erase(name, '-');
  return name;
});

}  // namespace orlax
