#pragma once

#include <memory>

#include "tracked_players/TrackingPlayer.h"

namespace orlax {

class Canvas;
class IFaceCamera;
class MeshRenderer;
class Picture;
class SpriteRenderer;
class Texture;

/// A tracked person as a cone, with a pin that shows the player's photo.
class TrackingPlayerConeWithImage final : public TrackingPlayerClassic {
 public:
  // Set by the template:
  Ref<Picture> _Image;
  Ref<MeshRenderer> _Cone;
  Ref<SpriteRenderer> _BottomCircle;
  Ref<Canvas> _PinCanvas;
  Ref<IFaceCamera> _FaceCamera;
  std::shared_ptr<Texture> PlayerPlaceholder;  // for players without a photo

  Task<> ToggleVisibilityAsync(bool p_visible, bool p_withAnim) override;

 private:
  void OnFirstPacketReceived(const TrackingPacket& p_packet) override;
  void ShowWhoHeIs();
  float GetPosY() const override { return 0.001f; }
};

}  // namespace orlax
