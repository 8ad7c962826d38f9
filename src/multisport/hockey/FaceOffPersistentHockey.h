#pragma once

#include "engine/loop/Waits.h"
#include "match_data/models/MatchEventModels.h"
#include "multisport/SoftPart.h"
#include "tracked_players/TrackingBall.h"

namespace orlax {

/// Says on the ice where the next face-off is.
class FaceOffPersistentHockey final : public Component {
 public:
  Ref<SoftPart> _FaceOffMovingRoot;  // set by the template; on the ground's canvas

  void Init(Vector2 p_pitchSize) { _pitchSize = p_pitchSize; }
  /// At shares of the rink, from its centre.
  void Show(const match::Coordinates& p_place, const Ref<TrackingBall>& p_puck) {
    _FaceOffMovingRoot->Hide();
    _FaceOffMovingRoot->Object().SetLocalPosition({p_place.x * _pitchSize.x, p_place.y * _pitchSize.y, 0});
    _FaceOffMovingRoot->SetShown(true);
    _played.Cancel();
    _played = HideOncePlayed(p_puck);
  }
  void Hide() { _FaceOffMovingRoot->SetShown(false); }
  void HideAtOnce() { _FaceOffMovingRoot->Hide(); }
  /// This match tells when the puck drops. Until then it stays marked.
  void WaitForDrops() { _areDropsTold = true; }

 private:
  /// Not every service tells when the puck drops, and none has before the first time. Then it has dropped when it is
  /// played out of the circle, however long people wait for that.
  Task<> HideOncePlayed(Ref<TrackingBall> p_puck) {
    constexpr double untilPuckIsThere = 6;  // seconds
    co_await Seconds(untilPuckIsThere);
    co_await Until([&] { return _areDropsTold || !IsInCircle(p_puck); });
    if (!_areDropsTold) Hide();
  }
  /// Also while cameras lose it in somebody's hands.
  bool IsInCircle(const Ref<TrackingBall>& p_puck) const {
    constexpr float radius = 4.5f;
    if (!p_puck) return false;
    return !p_puck->IsOnPitch() ||
           Distance(p_puck->Object().Position(), _FaceOffMovingRoot->Object().Position()) < radius;
  }

  bool _areDropsTold = false;
  Vector2 _pitchSize;
  Task<> _played;
};

}  // namespace orlax
