#pragma once

#include "engine/loop/Waits.h"
#include "match_data/models/MatchEventModels.h"
#include "multisport/SoftPart.h"

namespace orlax {

/// Says on the ice where the next face-off is.
class FaceOffPersistentHockey final : public Component {
 public:
  Ref<SoftPart> _FaceOffMovingRoot;  // set by the template; on the ground's canvas

  void Init(Vector2 p_pitchSize) { _pitchSize = p_pitchSize; }
  /// At shares of the rink, from its centre.
  void Show(const match::Coordinates& p_place) {
    _FaceOffMovingRoot->Hide();
    _FaceOffMovingRoot->Object().SetLocalPosition({p_place.x * _pitchSize.x, p_place.y * _pitchSize.y, 0});
    _FaceOffMovingRoot->SetShown(true);
    _played.Cancel();
    _played = HideOncePlayed();
  }
  void Hide() { _FaceOffMovingRoot->SetShown(false); }
  void HideAtOnce() { _FaceOffMovingRoot->Hide(); }
  /// This match tells when the puck drops. Until then it stays marked.
  void WaitForDrops() { _areDropsTold = true; }

 private:
  /// Not every service tells when the puck drops. Where one does, people may wait for it much longer.
  Task<> HideOncePlayed() {
    constexpr double longest = 6;  // seconds
    co_await Seconds(longest);
    if (!_areDropsTold) Hide();
  }

  bool _areDropsTold = false;
  Vector2 _pitchSize;
  Task<> _played;
};

}  // namespace orlax
