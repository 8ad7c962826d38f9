/*
 * Lays out lanes across the pitch, each with an arrow and a number. Show decides whether the lanes
 * are new, in which case they are placed and come in one after the other, or whether arrows that
 * are there just change their length. PitchLane runs its own tweens for length, reveal and slide.
 * OnLateStep watches from which side the camera looks and has the numbers turned to it. Lane
 * objects are kept and used again, so only the first ones up to the shown count are in use.
 */
#include "multisport/statistics/PitchLanes.h"

#include <algorithm>
#include <cmath>

#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "ui_kit/controls/Accessibility.h"
#include "ui_kit/styles/Styles.h"

namespace orlax {

// --- A lane

void PitchLane::SetLength(float p_metres) {
  _length = p_metres;
  Arrow->Values().SetFloat("_ScaleX", p_metres);
}

// Starts from the length reached so far, so a change in the middle of growing goes on smoothly.
void PitchLane::GrowTo(float p_metres, float p_delay, float p_seconds) {
  _growing.Kill();
  _growing = Tween::Run(*this, _length, p_metres, p_seconds, &PitchLane::SetLength).With(Ease::OutExpo).After(p_delay);
}

void PitchLane::Come(float p_delay, float p_seconds, float p_slide) {
  // Hides the lane at once, or it would be seen in full until the delay is over.
  Reveal(0);
  _coming = Tween::Run(*this, 0, 1, p_seconds, &PitchLane::Reveal).With(Ease::InOutSine).After(p_delay);
  _sliding = Tween::To(Number->GetRectangle(), Animated::AnchoredPosition, {}, p_seconds)
                 .From({0, -p_slide})
                 .With(Ease::OutCubic)
                 .After(p_delay);
}

void PitchLane::Reveal(float p_share) {
  Arrow->Values().SetFloat("_RevealX", p_share);
  Group->SetAlpha(p_share);
}

void PitchLane::OnDisable() {
  _growing.Kill();
  _coming.Kill();
  _sliding.Kill();
}

// --- All of them

void PitchLanes::Show(const std::vector<Lane>& p_lanes, bool p_isHome) {
  const int count = static_cast<int>(p_lanes.size());
  // Another number of lanes or another team means new places. After Clear the count is 0, so the
  // same lanes come in afresh as well.
  const bool isAnew = count != _shown || p_isHome != _isHome;
  if (isAnew) Clear();
  // Set after Clear, which resets it, and before Place and TurnNumbers, which divide the pitch by
  // it.
  _shown = count;
  _isHome = p_isHome;
  Object().SetLocalEulerAngles({0, p_isHome ? 0.0f : 180.0f, 0});
  const auto& teams = TwoTeamsStaticMatchInfosController::Current();
  Spoken->_Hint = p_isHome ? teams.HomeTeamName() : teams.AwayTeamName();
  if (TeamGround) {
    TeamGround->Values().SetColor("_Color", UnderInk((p_isHome ? teams.Home : teams.Away).team));
    TeamGround->Object().SetActive(count > 0);
  }
  while (static_cast<int>(_lanes.size()) < count) _lanes.emplace_back(LaneTemplate(Object()));
  for (int i = 0; i < count; ++i) {
    const Lane& lane = p_lanes[static_cast<std::size_t>(i)];
    PitchLane& view = *_lanes[static_cast<std::size_t>(i)];
    view.Number->SetText(lane.value.empty() ? "-" : lane.value);
    view.Number->SetColor(lane.color);
    view.Arrow->Values().SetColor("_Color", lane.arrowColor);
    // Steps from the middle lane: 2, 1, 0, 1, 2 for five lanes, and 1.5, 0.5, 0.5, 1.5 for four,
    // where the two inner ones come together.
    const float fromMiddle = std::abs(static_cast<float>(i) - static_cast<float>(count - 1) / 2);
    const float delay = isAnew ? FirstDelay + fromMiddle * SecondsBetween : 0;
    if (isAnew) {
      Place(view, i);
      view.Come(delay, SecondsToCome, NumbersSlide);
      // Must precede GrowTo, which takes this as its start; otherwise a reused lane would grow
      // from its old length.
      view.SetLength(ShortestLength);
    }
    view.GrowTo(lane.length, delay, SecondsToGrow);
  }
  TurnNumbers();
}

void PitchLanes::Clear() {
  for (const Ref<PitchLane>& lane : _lanes) {
    if (lane) lane->Object().SetActive(false);
  }
  _shown = 0;
}

void PitchLanes::Place(PitchLane& p_lane, int p_index) const {
  // The middle of the lane as a share of the width: with four lanes on 68 metres, the first lies
  // at 0.125, which is -25.5 metres from the centre, and the last at +25.5.
  const float share = (static_cast<float>(p_index) + 0.5f) / static_cast<float>(_shown);
  p_lane.Object().SetLocalPosition({0, 0, (share - 0.5f) * _pitchWidth});
  const float width = _pitchWidth / static_cast<float>(_shown);
  // Arrows only ever get narrower: a lane of 17 metres with an arrow room of 20 gives 0.85, while
  // wider lanes leave it at 1.
  p_lane.Arrow->Object().SetLocalScale({1, 1, width < ArrowRoom ? width / ArrowRoom : 1.0f});
  p_lane.Object().SetActive(true);
}

void PitchLanes::TurnNumbers() const {
  constexpr float widest = 24, height = 20;  // metres
  // The half turn for the away team undoes the one that Show gives to the whole object.
  const float turn = static_cast<float>(_seenFrom) * 90 + (_isHome ? 0 : 180);
  float scale = 1, room = widest;
  // Quarters can be negative, and -1 % 2 is -1, so odd ones are found by comparing with 0.
  if (_seenFrom % 2 != 0 && _shown > 0) {  // beside each other, from behind a goal
    constexpr float share = 0.85f;         // of a lane, or long ones read as one
    scale = 0.62f;
    // Divided by the scale because the number is shrunk within its room: four lanes on 68 metres
    // give 0.85 * 17 / 0.62, about 23.3 metres.
    room = std::min(share * _pitchWidth / static_cast<float>(_shown) / scale, widest);
  }
  for (const Ref<PitchLane>& lane : _lanes) {
    lane->Sign->SetLocalEulerAngles({90, turn, 0});
    lane->Sign->GetComponent<Canvas>()->GetRectangle().SetSize(Vector2{room, height});
    lane->Number->Object().SetLocalScale(Vector3::One() * scale);
  }
}

void PitchLanes::OnLateStep() {
  constexpr float quarter = 90, clear = 50;  // who stands between two sides doesn't turn them back and forth
  const Ref<Camera> camera = Camera::Main();
  if (!camera) return;
  const Vector3 way = Object().Position() - camera->Object().Position();
  const float heading = std::atan2(way.x, way.z) * RadiansToDegrees;
  // Sides meet at 45 degrees, but a turn needs 50: from side 0 the numbers turn to side 1 at a
  // heading of 50, and back only at 40.
  if (std::abs(DeltaAngle(static_cast<float>(_seenFrom) * quarter, heading)) < clear) return;
  _seenFrom = static_cast<int>(std::lround(heading / quarter));
  TurnNumbers();
}

}  // namespace orlax
