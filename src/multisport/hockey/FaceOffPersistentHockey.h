#pragma once

#include <algorithm>

#include "engine/loop/Waits.h"
#include "match_data/models/MatchEventModels.h"
#include "multisport/SoftPart.h"
#include "tracked_players/TrackingBall.h"
#include "tracked_players/TrackingPlayer.h"
#include "tracked_players/TrackingPlayersController.h"

namespace orlax {

/// Says on the ice where the next face-off is.
class FaceOffPersistentHockey final : public Component {
 public:
  Ref<SoftPart> _FaceOffMovingRoot;  // set by the template; on the ground's canvas

  void Init(Vector2 p_pitchSize) { _pitchSize = p_pitchSize; }
  /// At shares of the rink, from its centre.
  void Show(const match::Coordinates& p_place, const Ref<TrackingPlayersController>& p_tracked) {
    _FaceOffMovingRoot->Hide();
    _FaceOffMovingRoot->Object().SetLocalPosition({p_place.x * _pitchSize.x, p_place.y * _pitchSize.y, 0});
    _FaceOffMovingRoot->SetShown(true);
    _played.Cancel();
    _played = HideOncePlayed(p_tracked);
  }
  void Hide() { _FaceOffMovingRoot->SetShown(false); }
  void HideAtOnce() { _FaceOffMovingRoot->Hide(); }
  /// This match tells when the puck drops. Until then it stays marked.
  void WaitForDrops() { _areDropsTold = true; }

 private:
  /// Not every service tells when the puck drops, and none has before the first time. Then it has dropped when it is
  /// played out of the circle, however long people take to come there, and wait for it.
  Task<> HideOncePlayed(Ref<TrackingPlayersController> p_tracked) {
    constexpr double untilPuckIsThere = 6;  // seconds
    co_await Until([&] { return !p_tracked || IsSomebodyInCircle(*p_tracked); });
    co_await Seconds(untilPuckIsThere);
    co_await Until([&] { return _areDropsTold || !p_tracked || !IsPuckInCircle(*p_tracked); });
    if (!_areDropsTold) Hide();
  }
  /// Cameras lose it in hands, and in play. Then it is where somebody waits for it.
  bool IsPuckInCircle(const TrackingPlayersController& p_tracked) const {
    const Ref<TrackingBall> puck = p_tracked.TryGetCurrentBall();
    if (puck && puck->IsOnPitch()) return IsInCircle(puck->Object());
    const bool isAnybodySeen = p_tracked.PlayersOnPitch.Count() > 0;  // or the picture tells nothing
    return !isAnybodySeen || IsSomebodyInCircle(p_tracked);
  }
  bool IsSomebodyInCircle(const TrackingPlayersController& p_tracked) const {
    return std::ranges::any_of(p_tracked.PlayersOnPitch,
                               [this](const auto& p_player) { return IsInCircle(p_player->Object()); });
  }
  bool IsInCircle(const SceneObject& p_one) const {
    constexpr float radius = 4.5f;
    return Distance(p_one.Position(), _FaceOffMovingRoot->Object().Position()) < radius;
  }

  bool _areDropsTold = false;
  Vector2 _pitchSize;
  Task<> _played;
};

}  // namespace orlax
