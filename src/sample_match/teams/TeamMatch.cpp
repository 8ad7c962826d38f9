#include "sample_match/teams/TeamMatch.h"

#include "sample_match/FrameEncoder.h"

namespace orlax::sample {

namespace {

TeamMinute MinuteOf(TeamSport p_sport) {
  switch (p_sport) {
    case TeamSport::IceHockey:
      return IceHockeyMinute();
    case TeamSport::Basketball:
      return BasketballMinute();
    case TeamSport::AmericanFootball:
      return AmericanFootballMinute();
    default:
      return FootballMinute();
  }
}

}  // namespace

TeamMatch::TeamMatch(TeamSport p_sport) : _minute(MinuteOf(p_sport)), _sheet(TeamSheetOf(p_sport)) {
  for (int i = 0; i < static_cast<int>(_minute.play.players.size()); ++i) {
    _minute.play.players[static_cast<std::size_t>(i)].body.id = Member(i).trackingId;
    _bodies.emplace_back(_minute.play, i);
  }
}

TeamMatch::~TeamMatch() = default;

const TeamMember& TeamMatch::Member(int p_player) const {
  const std::size_t half = _minute.play.players.size() / 2, player = static_cast<std::size_t>(p_player);
  return _sheet.clubs[player / half].members[player % half];
}

int TeamMatch::PointsOf(const TeamEvent& p_event) const {
  if (_sheet.sport == TeamSport::Basketball) return p_event.points;
  constexpr int goal = 5, ownGoal = 13;
  return p_event.type == goal || p_event.type == ownGoal ? 1 : 0;
}

int TeamMatch::SideOf(const TeamEvent& p_event) const {
  constexpr int ownGoal = 13;
  if (p_event.player < 0) return 0;  // it is nobody's
  const int side = _minute.play.players[static_cast<std::size_t>(p_event.player)].side;
  return p_event.type == ownGoal ? 1 - side : side;
}

SampleFrame TeamMatch::FrameAt(std::int64_t p_time) const {
  const TeamPlay& play = _minute.play;
  const double time = static_cast<double>(p_time - Start()) * 0.001;
  SampleFrame frame;
  frame.time = p_time;
  frame.field = play.field;
  frame.hasBall = play.HasBall(time);
  frame.ball = play.BallAt(time);
  constexpr double step = 0.02;
  frame.ballSpeed = Distance(play.BallAt(time + step), frame.ball) / static_cast<float>(step);
  frame.ballAlive = play.IsAlive(time);
  if (const int holder = play.HolderAt(time); holder >= 0) {
    frame.ballHolder = Member(holder).trackingId;
    if (_sheet.sport == TeamSport::IceHockey) frame.playerHasPuck = Member(holder).id;
  }
  if (_sheet.sport == TeamSport::IceHockey) frame.iceTiltLineX = play.TiltAt(time);
  for (std::size_t i = 0; i < _bodies.size(); ++i) {
    if (play.IsOnField(static_cast<int>(i), time)) frame.people.push_back(_bodies[i].At(time, frame.ball));
  }
  return frame;
}

std::string TeamMatch::EncodedFrame(std::int64_t p_time) const {
  return EncodeFrame(FrameAt(p_time), {});
}

}  // namespace orlax::sample
