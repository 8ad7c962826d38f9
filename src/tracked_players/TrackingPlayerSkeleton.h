#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

#include "tracked_players/BlobShadow.h"
#include "tracked_players/SkeletonInstantiationProcess.h"
#include "tracked_players/TrackingPlayer.h"
#include "tracked_players/skeleton/SkeletonCollider.h"
#include "tracked_players/skeleton/SkeletonDataValidators.h"

namespace orlax {

/// A tracked person as an avatar. Leads each packet through the pieces that check, size, pose and show it.
class TrackingPlayerSkeleton : public TrackingPlayer {
 public:
  Ref<BlobShadow> _blobShadow;  // set by the template, may be none
  bool _blobShadowEnabled = false;

  void Init(const std::string& p_id, EntityType p_entityType, TrackingPlayersOptionsPtr p_options) override;
  void OnPacketReceived(const TrackingPacket& p_packet) override;
  void MoveOn(const PacketWay& p_way) override;
  Task<> Disable(bool p_withAnim) override;
  Task<> ToggleVisibilityAsync(bool p_visible, bool p_withAnim) override;
  void SetActiveHeadAndBody(bool p_active) override;
  /// Puts on another model; it shows with the next packet.
  void SetCustomizationId(const std::string& p_id) override;

  /// The pose solver of the present model, or none.
  const Ref<ISkeletonPlayerController>& SkeletonController() const { return _skeletonPlayerController; }

  void OnStep() override;

 protected:
  void OnTrackingJumped() override;
  virtual void SetLineupPlayer();

 private:
  Ref<SceneObject> CreateAndInitSkeletonModel(const std::string& p_customizationId,
                                              const SkeletonModelTemplate& p_model);
  void SwitchSkeletonModel(const Ref<ISkeletonPlayerController>& p_new);
  Task<> UnloadLater();
  void ReloadPlayerResources();

  std::shared_ptr<ISkeletonDataValidator> _skeletonDataValidator;
  std::shared_ptr<ISkeletonRenderer> _renderer;
  std::shared_ptr<SkeletonPlayerSize> _skeletonPlayerSize;
  std::shared_ptr<ISkeletonInstantiationProcess> _instantiationProcess;
  SkeletonCollider _collider;
  SkeletonType _skeletonType = SkeletonType::Position;
  match::LineupPtr _lineupPlayer;

  std::map<std::string, Ref<ISkeletonPlayerController>> _modelsByCustomizationId;
  Ref<ISkeletonPlayerController> _skeletonPlayerController;
  Ref<ISkeletonPlayerController> _nextModel;  // takes over with the next valid packet
  std::string _lastCustomizationId;
  Task<> _visibilityChange;
  Task<> _unloading;
  bool _isUnloaded = false;
  bool _isPosed = false;        // as the last packet says
  bool _isPoseLeftOut = false;  // because it goes on from there in the same picture
};

}  // namespace orlax
