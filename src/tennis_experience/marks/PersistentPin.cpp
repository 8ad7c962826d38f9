/*
 * Turns tracking frames into two reusable pins, one for the serve and one for the shot that ended
 * the rally. Each frame is read by its named numbers: net and bounce events land the pins, a serve
 * type fills the first pin, and a rally winner fills the second. Positions and the kind of serve
 * are passed on in a replay only.
 */
#include "tennis_experience/marks/PersistentPin.h"

#include "foundation/Builder.h"
#include "tennis_experience/PitchManager.h"
#include "tennis_experience/marks/ShotData.h"
#include "tracked_players/TrackingPlayersController.h"

namespace orlax {

namespace {

// "shotType"
constexpr int s_firstServe = 4, s_secondServe = 5;
// "shotResult"
constexpr int s_ace = 1, s_winner = 2, s_fault = 3, s_secondServeFault = 5;
// "ballEvent"
constexpr int s_net = 5, s_bounce = 6;

// A missing number is read as 0 and, like an unknown one, gives an empty text.
const char* EffectOf(std::optional<int> p_spinType) {
  switch (p_spinType.value_or(0)) {
    case 1:
      return "Flat";
    case 2:
      return "Kick";
    case 3:
      return "Slice";
    default:
      return "";
  }
}

const char* HandOf(std::optional<int> p_strokeType) {
  switch (p_strokeType.value_or(0)) {
    case 1:
      return "Forehand";
    case 2:
      return "Backhand";
    default:
      return "";
  }
}

}  // namespace

void PersistentPin::Init(std::string_view p_instanceId, SceneObject& p_root) {
  _pitchSize = PitchManager::Instance()->PitchSize;
  _isLive = p_instanceId == Instances::Match;
  _shotPinServe = ShotPinTemplate(p_root);
  _shotPinLastShot = ShotPinLastShotTemplate(p_root);
  for (const auto& pin : {_shotPinServe, _shotPinLastShot}) pin->Object().SetLocalScale(Vector3::One() * 1.3f);
  // Both pins are made in advance and stay hidden until a frame calls for them.
  Clear();
  Builder<TrackingPlayersController>::GetInstance(p_instanceId)
      ->TrackingFrameReceivedEvent.Add(*this, &PersistentPin::OnTrackingFrameReceived);
}

void PersistentPin::Disable() {
  _isEnabled = false;
  Clear();
}

// The references are checked because a change of replay point can ask for this before Init has
// made the pins.
void PersistentPin::Clear() {
  if (_shotPinServe) _shotPinServe->Hide();
  if (_shotPinLastShot) _shotPinLastShot->Hide();
}

void PersistentPin::OnTrackingFrameReceived(const TrackingFrame& p_frame) {
  if (!_isEnabled) return;
  const auto event = NumberOf(p_frame, "ballEvent");
  // A frame without the number matches neither value, as an empty optional is not equal to a
  // number.
  if (event == s_net || event == s_bounce) {
    for (const auto& pin : {_shotPinServe, _shotPinLastShot}) pin->Land();
  }
  const auto type = NumberOf(p_frame, "shotType");
  // The serve goes first: a frame that holds both a serve type and a rally winner updates the
  // serve pin and not the other.
  if (type == s_firstServe || type == s_secondServe) {
    ShowServe(p_frame, type == s_firstServe);
  } else if (NumberOf(p_frame, "rallyWinner")) {
    ShowLastShot(p_frame);
  }
}

ShotPinInfos PersistentPin::Read(const TrackingFrame& p_frame) const {
  ShotPinInfos infos;
  // Live pins keep the default position. In a replay, a frame without a ball gives a zero vector.
  if (!_isLive) infos.Pos = BallOnCourt(p_frame, _pitchSize).value_or(Vector2());
  const auto speed = NumberOf(p_frame, "shotSpeed");
  infos.Speed = speed ? std::to_string(*speed) : "";
  return infos;
}

void PersistentPin::ShowServe(const TrackingFrame& p_frame, bool p_isFirst) {
  ShotPinInfos infos = Read(p_frame);
  const auto result = NumberOf(p_frame, "shotResult");
  infos.IsUnknownServe = _isLive;
  infos.IsFirstServe = !_isLive && p_isFirst;
  infos.IsSecondServe = !_isLive && !p_isFirst;
  infos.ShotEffect = EffectOf(NumberOf(p_frame, "shotSpinType"));
  infos.IsAce = result == s_ace;
  // A fault has its own number for each serve: result 3 is a fault on a first serve, 5 on a
  // second. A second serve with result 3 is therefore not marked as a fault.
  infos.IsFault = result == (p_isFirst ? s_fault : s_secondServeFault);
  // An ace counts as a winner too, so result 1 sets both flags and result 2 just this one.
  infos.IsWinner = result == s_winner || infos.IsAce;
  _shotPinServe->Show(infos);
}

void PersistentPin::ShowLastShot(const TrackingFrame& p_frame) {
  ShotPinInfos infos = Read(p_frame);
  const auto result = NumberOf(p_frame, "shotResult");
  infos.ShotHand = HandOf(NumberOf(p_frame, "strokeType"));
  infos.IsFault = result == s_fault;
  infos.IsWinner = result == s_winner;
  _shotPinLastShot->Show(infos);
}

}  // namespace orlax
