/*
 * Lets a coloured area on the ice follow the tilt value that comes with tracking frames, easing
 * towards it and changing ends only while hidden.
 */
#include "multisport/hockey/IceTiltPersistentHockey.h"

#include <cmath>

#include "engine/interface/Rectangle.h"
#include "engine/loop/Clock.h"
#include "tracked_players/TrackingPlayersController.h"

namespace orlax {

void IceTiltPersistentHockey::Init(TrackingPlayersController& p_players, Vector2 p_pitchSize) {
  _pitchSize = p_pitchSize;
  _players = p_players;
  _players->TrackingFrameReceivedEvent.Add(*this, &IceTiltPersistentHockey::OnFrame);
}

void IceTiltPersistentHockey::Release() {
  if (_players) _players->TrackingFrameReceivedEvent.Remove(*this, &IceTiltPersistentHockey::OnFrame);
}

void IceTiltPersistentHockey::OnFrame(const TrackingFrame& p_frame) {
  // A frame without the value keeps the last target.
  _target = p_frame.GetStructMetadata<float>("iceTiltLineX").value_or(_target);
}

void IceTiltPersistentHockey::OnLateStep() {
  // A target of 0 belongs to neither side, so the current one stays.
  const float side = _target == 0 ? _side : std::copysign(1.0f, _target);
  const bool turns = side != _side;
  _IceTiltRoot->SetShown(_isShown && !turns && side != 0);
  const bool isGone = !_IceTiltRoot->Object().IsActiveSelf();
  if (isGone && turns) _side = side;
  if (isGone) _line = _target;
  _line = Lerp(_line, _target, 1 - std::exp(-Time::Delta()));
  // On a 60 m rink with side 1, a line at 0.1 gives 0.6 * 60 = 36 m.
  _IceTiltImage->SetSize({(0.5f + _side * _line) * _pitchSize.x, _pitchSize.y});
  _IceTiltRoot->Object().SetLocalPosition({_line * _pitchSize.x, 0, 0});
  _IceTiltImage->Object().SetLocalScale({_side < 0 ? -1.0f : 1.0f, 1, 1});
}

}  // namespace orlax
