#include "sample_match/odd/OddFrames.h"

#include <algorithm>
#include <limits>

#include "sample_match/FrameEncoder.h"
#include "sample_match/SampleJoints.h"
#include "sample_match/TrackingFiles.h"
#include "sample_match/odd/OddPeople.h"
#include "sample_match/odd/Oddity.h"

namespace orlax::sample {

namespace {

constexpr std::int64_t s_frame = ITrackedMatch::FrameMilliseconds;

/// Whether something happens now that comes in every so many milliseconds and lasts for some.
bool IsTime(std::int64_t p_now, std::int64_t p_every, std::int64_t p_lasts) {
  return p_now % p_every < p_lasts;
}

// --- Tennis

void LoseUmpire(SampleFrame& p_frame, const TeamSheet*) {
  std::erase_if(p_frame.people, [](const SampleFrame::Person& p_person) { return p_person.isReferee; });
}

void ComeInOrderOfLineups(SampleFrame& p_frame, const TeamSheet*) {
  std::ranges::reverse(p_frame.people);
  for (SampleFrame::Person& person : p_frame.people) person.id = OddPeople::TrackingId(person.id);
}

/// A racket for a second, an arm for a moment, where somebody is for a frame, and now and then all but that.
void LoseSight(SampleFrame& p_frame, const TeamSheet*) {
  std::int64_t moment = p_frame.time;
  for (SampleFrame::Person& person : p_frame.people) {
    const auto lose = [&](int p_first, int p_last) {
      std::erase_if(person.joints, [&](const SampleFrame::Joint& p_joint) {
        return p_joint.type >= p_first && p_joint.type <= p_last;
      });
    };
    if (IsTime(moment, 9'000, 1'000)) lose(Joints::RacketButt, Joints::RacketSide);
    if (IsTime(moment, 5'000, 3 * s_frame)) lose(Joints::RightShoulder, Joints::RightWrist);
    if (IsTime(moment, 4'200, s_frame)) person.joints.front().position.x = std::numeric_limits<float>::quiet_NaN();
    if (IsTime(moment, 47'000, 4'000)) person.joints.clear();
    moment += 2'500;  // not all at once
  }
}

void HaveWrongTimes(SampleFrame& p_frame, const TeamSheet*) {
  const std::int64_t time = p_frame.time;
  if (IsTime(time, 7'300, s_frame)) p_frame.time = 1;
  if (IsTime(time, 7'900, s_frame)) p_frame.time += 3'600'000;
}

// --- Teams

/// No clock, and nobody who has the ball.
void KnowPlacesAlone(SampleFrame& p_frame, const TeamSheet*) {
  p_frame.hasMetadata = false;
}

void KnowWhoIsWho(SampleFrame& p_frame, const TeamSheet* p_teams) {
  for (SampleFrame::Person& person : p_frame.people) {
    for (const Club& club : p_teams->clubs) {
      const auto member = std::ranges::find(club.members, person.id, &TeamMember::trackingId);
      if (member == club.members.end()) continue;
      person.id = member->id;
      break;
    }
  }
}

/// Two run with the play: each goes as one of the players does, on the other side of the field.
void SeeReferees(SampleFrame& p_frame, const TeamSheet* p_teams) {
  constexpr std::size_t leader = 3;
  for (const Club& club : p_teams->clubs) {
    const auto led = std::ranges::find(p_frame.people, club.members[leader].id, &SampleFrame::Person::id);
    if (led == p_frame.people.end()) continue;
    SampleFrame::Person referee = *led;
    referee.id = "referee " + std::string(club.id);
    referee.isReferee = true;
    const auto cross = [](Vector3& p_place) { p_place = {-p_place.x, p_place.y, -p_place.z}; };
    cross(referee.centroid);
    std::erase_if(referee.joints, [](const SampleFrame::Joint& p_joint) { return p_joint.type >= Joints::RacketButt; });
    for (SampleFrame::Joint& joint : referee.joints) cross(joint.position);
    p_frame.people.push_back(std::move(referee));
  }
}

void SeeNoBodies(SampleFrame& p_frame, const TeamSheet*) {
  for (SampleFrame::Person& person : p_frame.people) person.joints.clear();
}

/// Who has the ball hides it for some seconds.
void LoseBallInHands(SampleFrame& p_frame, const TeamSheet*) {
  if (!p_frame.ballHolder.empty() && IsTime(p_frame.time, 6'000, 2'500)) p_frame.hasBall = false;
}

struct Sight {
  unsigned sports;
  void (*see)(SampleFrame& p_frame, const TeamSheet* p_teams);
};
constexpr Sight s_all[] = {
    {OddIn::Tennis, LoseUmpire},     {OddIn::Tennis, ComeInOrderOfLineups}, {OddIn::Tennis, LoseSight},
    {OddIn::Tennis, HaveWrongTimes}, {OddIn::Teams, KnowPlacesAlone},       {OddIn::Teams, KnowWhoIsWho},
    {OddIn::Teams, SeeReferees},     {OddIn::Basketball, SeeNoBodies},      {OddIn::Basketball, LoseBallInHands},
};

}  // namespace

OddFrames::OddFrames(const ITrackedMatch& p_match, std::int64_t p_kickoff, const TeamSheet* p_teams)
    : _match(p_match), _tennis(dynamic_cast<const SampleMatch*>(&p_match)), _kickoff(p_kickoff), _teams(p_teams) {}

std::int64_t OddFrames::Start() const {
  constexpr std::int64_t before = 10'000;
  return _kickoff - before + TrackingFiles::Lead;  // files begin that much earlier
}

SampleFrame OddFrames::FrameAt(std::int64_t p_time) const {
  SampleFrame frame = _match.FrameAt(p_time);
  const unsigned sport = _tennis ? OddIn::Tennis : OddIn::Of(_teams->sport);
  for (const Sight& sight : s_all) {
    if (sight.sports & sport) sight.see(frame, _teams);
  }
  return frame;
}

std::string OddFrames::EncodedFrame(std::int64_t p_time) const {
  if (_tennis && IsTime(p_time, 3'100, s_frame)) return {};  // lost on the way
  const bool isSlow = _teams && _teams->sport == TeamSport::IceHockey;
  if (isSlow && !IsTime(p_time, 4 * s_frame, s_frame)) return {};  // these cameras take fewer pictures
  return EncodeFrame(FrameAt(p_time), _tennis ? _tennis->Shots() : std::vector<SampleShot>());
}

}  // namespace orlax::sample
