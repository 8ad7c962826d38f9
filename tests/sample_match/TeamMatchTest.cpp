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
  }
  EXPECT_EQ(scoreAt(match.MinuteEnd()), score);
}

INSTANTIATE_TEST_SUITE_P(Sports, TeamMatchTest, testing::ValuesIn(sample::TeamSports), [](const auto& p_info) {
  std::string name(p_info.param.match);
  std::erase(name, '-');
  return name;
});

}  // namespace orlax
