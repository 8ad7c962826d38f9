#pragma once

#include <vector>

#include "engine/animation/Ease.h"
#include "engine/cameras/VirtualCamera.h"
#include "engine/render/Camera.h"

namespace orlax {

/// How one virtual camera gives way to the next.
struct CameraBlend {
  float seconds = 0.4f;
  Ease ease = Ease::InOutSine;
};

/// Moves the camera of its object to where the chosen virtual camera is, after all late steps. Only the very first is
/// taken at once. To each later one the picture goes like a camera on a crane, around what it looks at; half a turn
/// passes the side of low z. A new choice on the way lets the old movement run out underneath, so that nothing jerks.
class CameraBrain final : public Component {
 public:
  CameraBlend defaultBlend;
  /// A narrower picture sees farther up and down, so that all stays in view that one of this width by height shows.
  float leastAspect = 0;

  Ref<Camera> OutputCamera() const { return GetComponent<Camera>(); }
  /// None before the first.
  Ref<VirtualCamera> Shown() const { return _moves.empty() ? Ref<VirtualCamera>() : _moves.back().to; }
  /// The place of its object belongs to others: no virtual camera is to be shown but the free one.
  bool IsFree() const;
  bool IsBlending() const { return !_moves.empty() && !_moves.back().IsOver(); }
  /// The picture has reached a virtual camera.
  Event<const Ref<VirtualCamera>&> Arrived;

  void OnEnable() override;
  void OnDisable() override;

 private:
  struct Move {
    bool IsOver() const { return time >= blend.seconds; }
    float Share() const { return IsOver() ? 1.0f : Eased(blend.ease, time / blend.seconds); }

    Ref<VirtualCamera> to;
    CameraState state;  // of that camera when it was last asked
    CameraBlend blend;
    float time = 0;
  };

  void MoveCamera();
  void Show(const Ref<VirtualCamera>& p_camera);
  /// Forgets the first moves.
  void End(std::size_t p_count);
  bool IsOwn(const Ref<VirtualCamera>& p_camera) const { return p_camera && &p_camera->Object() == &Object(); }

  CameraState _from;         // where the first move began
  std::vector<Move> _moves;  // each begins in the picture of those before it
  CameraState _picture;      // the latest, before the lens was widened
  bool _hasPicture = false;
  bool _arrived = true;
};

}  // namespace orlax
