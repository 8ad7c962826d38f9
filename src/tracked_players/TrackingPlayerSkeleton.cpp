/*
 * Turns tracking packets into a posed avatar. Init puts the exchangeable pieces together; each
 * packet is then checked, used to size the avatar, and handed to the pose solver of the present
 * model, while MoveOn carries the pose further between packets. Models come in through a callback
 * and wait in _nextModel until a valid packet puts them on. A disabled avatar drops its downloaded
 * models after a delay, and the next packet brings them back, with the placeholder filling the
 * gap.
 */
#include "tracked_players/TrackingPlayerSkeleton.h"

#include <algorithm>
#include <utility>

#include "engine/core/Log.h"
#include "engine/loop/Waits.h"
#include "engine/scene/Layers.h"
#include "match_data/receivers/LineupsController.h"
#include "match_data/receivers/PlayerIdsManager.h"
#include "tracked_players/SkeletonInfosManager.h"
#include "tracked_players/skeleton/SkeletonHandsControllers.h"
#include "tracked_players/skeleton/SkeletonPlaceholders.h"
#include "tracked_players/skeleton/SkeletonRenderers.h"
#include "tracked_players/skeleton/SkeletonSmoothers.h"

namespace orlax {

namespace {

constexpr double s_unloadDelay = 5;  // seconds that a hidden avatar keeps its downloaded models

/// The piece that the options bring, or the default one.
template <class Default, class Piece>
std::shared_ptr<Piece> MakePiece(const std::function<std::shared_ptr<Piece>()>& p_builder) {
  return p_builder ? p_builder() : std::make_shared<Default>();
}

}  // namespace

// Builds the pieces in the order in which they need each other: the instantiation process comes
// last because it is given the renderer and the size. Without a players controller none of them is
// made, which is why other methods test the pieces before they use them.
void TrackingPlayerSkeleton::Init(const std::string& p_id, EntityType p_entityType,
                                  TrackingPlayersOptionsPtr p_options) {
  TrackingPlayer::Init(p_id, p_entityType, p_options);
  if (!PlayersController()) return;
  const SkeletonOptions options = p_options->SkeletonOptions.value_or(SkeletonOptions());
  _skeletonType = Builder<SkeletonInfosManager>::Build(p_options->TrackingInstanceId, p_options)->SkeletonType();

  _skeletonDataValidator = MakePiece<DefaultSkeletonDataValidator>(options.SkeletonDataValidatorBuilder);
  // The validator decides when the avatar can be seen; the task returned by the toggle isn't
  // awaited here.
  _skeletonDataValidator->Init([this](bool p_visible) { ToggleVisibilityAsync(p_visible, true); }, _skeletonType,
                               *p_options);

  _renderer = MakePiece<DefaultSkeletonRenderer>(options.SkeletonRendererBuilder);
  if (_blobShadow && !_blobShadowEnabled) _blobShadow->Object().SetActive(false);
  SkeletonRendererInitInfos rendererInfos;
  rendererInfos.BuildOptions = p_options;
  rendererInfos.EntityType = p_entityType;
  if (options.RendererInfos)
    rendererInfos.IsTransparentMaterialCheck = options.RendererInfos->IsTransparentMaterialCheck;
  if (_blobShadowEnabled) rendererInfos.BlobShadow = _blobShadow;
  _renderer->Init(rendererInfos);

  SkeletonPlayerSize::InitInfos sizeInfos;
  // _instantiationProcess is still null at this point. The lambda reads the member when the event
  // fires, so the event must not fire before the process is made below.
  sizeInfos.ReadyEvent = [this] { _instantiationProcess->OnSizeReady(); };
  sizeInfos.SizeChangedEvent = [this](float p_size) { _skeletonDataValidator->SetAvatarSize(p_size); };
  if (Pitch()) sizeInfos.PitchTransform = Pitch()->TrackingRoot();
  sizeInfos.SkeletonType = _skeletonType;
  sizeInfos.ActivateBoneScaling = options.ActivateBoneScaling;
  _skeletonPlayerSize = std::make_shared<SkeletonPlayerSize>(std::move(sizeInfos));
  _collider.Init(Object());

  _instantiationProcess = MakePiece<DefaultSkeletonInstantiationProcess>(options.SkeletonInstantiationProcessBuilder);
  SkeletonInstantiationProcessInitInfos processInfos;
  processInfos.BuildInfos = p_options;
  processInfos.TrackingPlayersController = PlayersController();
  processInfos.InstantiateModelCallback = [this](const std::string& p_modelId, const SkeletonModelTemplate& p_model) {
    return CreateAndInitSkeletonModel(p_modelId, p_model);
  };
  processInfos.SkeletonRenderer = _renderer;
  processInfos.SkeletonSize = _skeletonPlayerSize;
  _instantiationProcess->Init(processInfos);
  // Needs both the renderer and the process, so it can't move further up.
  SetLineupPlayer();
  // The lineups may come later, and be corrected.
  PlayerIdsManager::PlayerIdsUpdated().Add(*this, &TrackingPlayerSkeleton::SetLineupPlayer);
}

void TrackingPlayerSkeleton::SetLineupPlayer() {
  if (GetEntityType() != EntityType::Player) return;  // a referee takes no player's name
  if (!PlayerIdsManager::IsInitialized()) {
    Log::Warning("PlayerIdsManager is not initialized, cannot set lineup player.");
    return;
  }
  const auto id = PlayerIdsManager::TryGetStatId(PlayerId());
  const auto found = LineupsCoreController::Lineups().find(id.value_or(""));
  // The same lineup entry again changes nothing, so repeated id updates don't reach the renderer
  // and the process. A corrected entry is another object and passes.
  if (found == LineupsCoreController::Lineups().end() || found->second == _lineupPlayer) return;
  _lineupPlayer = found->second;
  _renderer->SetLineupPlayer(_lineupPlayer);
  _instantiationProcess->SetLineupPlayer(_lineupPlayer);
}

void TrackingPlayerSkeleton::OnPacketReceived(const TrackingPacket& p_packet) {
  if (!_instantiationProcess) return;  // never initialised
  // Cleared before any of the early returns, so that a packet that is filtered out or invalid
  // leaves MoveOn with nothing to move.
  const bool wasPosed = std::exchange(_isPosed, false);
  const std::string& only = SkeletonPlaceholders::Current().SkeletonPlayerId;
  if (!only.empty() && only != p_packet.id) return;
  // A packet that gets this far shows that the person is back: it stops an unloading that still
  // waits, and undoes one that has already happened.
  _unloading.Cancel();
  if (_isUnloaded) ReloadPlayerResources();

  const bool valid = _skeletonDataValidator->IsDataValid(p_packet);
  // Invalid packets count in the history too, but nothing is recorded before there is a model to
  // draw.
  if (_skeletonPlayerController) _skeletonDataValidator->UpdateFrameHistory(valid);
  if (!valid) return;
  _skeletonPlayerSize->ComputeSizeOnPacketReceived(p_packet.skeleton);
  // The size is computed first, as the switch passes the new solver to the size object. Emptying
  // _nextModel makes the switch happen once.
  if (_nextModel) SwitchSkeletonModel(std::exchange(_nextModel, {}));
  // A pose is left out when MoveOn will replace it within the same picture anyway. That takes an
  // avatar that was already posed and a solver that allows it; otherwise the packet is posed here.
  _isPoseLeftOut = wasPosed && PlayersController()->IsMovingOnAtOnce() && _skeletonPlayerController &&
                   _skeletonPlayerController->CanLeaveOutPoses();
  if (_skeletonPlayerController && !_isPoseLeftOut) _skeletonPlayerController->OnPacketReceived(p_packet);
  _isPosed = _skeletonPlayerController != nullptr;
  _collider.OnPacketReceived();
  TrackingPlayer::OnPacketReceived(p_packet);
}

void TrackingPlayerSkeleton::MoveOn(const PacketWay& p_way) {
  const auto place = [](const TrackingPacket& p_packet) { return p_packet.skeleton.centroid.ToVector3Simple(); };
  if (!_isPosed || !_skeletonPlayerController) return;
  // Only the first MoveOn after a left-out pose is told so; the exchange resets the flag for those
  // that follow.
  const bool isFirst = std::exchange(_isPoseLeftOut, false);
  // A jump too far for the fastest speed isn't bridged: the avatar holds the pose of the packet it
  // came from. If that pose was left out, it has to be made up for here.
  if (!p_way.IsTooFar(Distance(place(p_way.from), place(p_way.to)), Fastest)) {
    _skeletonPlayerController->MoveOn(p_way, isFirst);
  } else if (isFirst) {
    _skeletonPlayerController->OnPacketReceived(p_way.from);
  }
}

void TrackingPlayerSkeleton::OnStep() {
  if (_renderer) _renderer->Update();
  TrackingPlayer::OnStep();
}

void TrackingPlayerSkeleton::OnTrackingJumped() {
  TrackingPlayer::OnTrackingJumped();
  _skeletonDataValidator->ClearFrameHistory();
}

// --- Visibility

Task<> TrackingPlayerSkeleton::ToggleVisibilityAsync(bool p_visible, bool p_withAnim) {
  TrackingPlayer::ToggleVisibilityAsync(p_visible, p_withAnim);
  if (!_renderer) co_return;
  _visibilityChange.Cancel();  // and with it whoever waits for it
  _visibilityChange = _renderer->ToggleVisibility(p_visible, p_withAnim);
  // A later toggle may replace the member while this one still waits, so it waits on its own copy.
  const Task<> change = _visibilityChange;
  co_await Task<>(change);
}

Task<> TrackingPlayerSkeleton::Disable(bool p_withAnim) {
  if (_skeletonDataValidator) _skeletonDataValidator->ClearFrameHistory();
  // A second call while the delay runs doesn't start it again, so the time counts from the first
  // one. It also begins before the hiding is awaited.
  if (!_isUnloaded && !_unloading.IsRunning()) _unloading = UnloadLater();
  co_await TrackingPlayer::Disable(p_withAnim);
}

void TrackingPlayerSkeleton::SetActiveHeadAndBody(bool p_active) {
  if (_renderer) _renderer->SetActiveHeadAndBody(p_active);
}

// --- Models

void TrackingPlayerSkeleton::SetCustomizationId(const std::string& p_id) {
  if (p_id.empty()) {
    Log::Warning("Trying to set a null or empty customization id on a player");
    return;
  }
  const auto known = _modelsByCustomizationId.find(p_id);
  if (known != _modelsByCustomizationId.end()) {
    // A model that is already there only has to be queued. An unknown one is asked from the
    // process, which hands it over through CreateAndInitSkeletonModel.
    _nextModel = known->second;
  } else {
    _instantiationProcess->SetCustomizationId(p_id);
  }
  _lastCustomizationId = p_id;  // there is such a model, and it can be asked for again
}

Ref<SceneObject> TrackingPlayerSkeleton::CreateAndInitSkeletonModel(const std::string& p_customizationId,
                                                                    const SkeletonModelTemplate& p_model) {
  // If nobody chose a model, the first real one is remembered, so that ReloadPlayerResources knows
  // what to ask for. The placeholder doesn't count, since it is never unloaded.
  if (_lastCustomizationId.empty() && p_customizationId != ISkeletonInstantiationProcess::PLACEHOLDER_ID) {
    _lastCustomizationId = p_customizationId;
  }
  const SkeletonOptions options = BuildInfos().SkeletonOptions.value_or(SkeletonOptions());
  ISkeletonPlayerController::InitInterfaces interfaces;
  interfaces.Smoother = MakePiece<DefaultSkeletonSmoother>(options.SkeletonSmootherBuilder);
  interfaces.HandsController =
      MakePiece<DefaultWithObjectSkeletonHandsController>(options.SkeletonHandsControllerBuilder);
  interfaces.SkeletonHandsControllerInfos = options.SkeletonHandsControllerInfos;

  SkeletonPlayerController& controller = p_model.Make(&Object());
  controller.Init(Pitch(), interfaces, _skeletonType);
  Object().SetLayerOfTree(Layers::Players);
  // It stays off until SwitchSkeletonModel turns it on; until then the former model goes on
  // showing.
  controller.Disable();

  Ref<ISkeletonPlayerController>& stored = _modelsByCustomizationId[p_customizationId];
  // A model that comes again under the same id replaces the former one, whose objects would
  // otherwise stay below this avatar.
  if (stored) stored->GetRoot().Destroy();
  stored = controller;
  _nextModel = stored;
  return Ref<SceneObject>(controller.GetRoot());
}

void TrackingPlayerSkeleton::SwitchSkeletonModel(const Ref<ISkeletonPlayerController>& p_new) {
  _skeletonPlayerSize->SetSkeletonPlayerController(p_new);
  // The old model goes off before the new one comes on. If both are the same one, it therefore
  // ends up enabled.
  if (_skeletonPlayerController) _skeletonPlayerController->Disable();
  _skeletonPlayerController = p_new;
  p_new->Enable();
  _renderer->SwitchToModel(Ref<SceneObject>(p_new->GetRoot()));
}

Task<> TrackingPlayerSkeleton::UnloadLater() {
  co_await Seconds(s_unloadDelay);
  const auto isDownloaded = [](const auto& p_entry) {
    return p_entry.first != ISkeletonInstantiationProcess::PLACEHOLDER_ID;
  };
  if (std::ranges::none_of(_modelsByCustomizationId, isDownloaded)) co_return;  // the built-in one costs nothing more
  _isUnloaded = true;
  // Both references may point to a model that is destroyed below, so they are let go first.
  _skeletonPlayerController = nullptr;
  _nextModel = nullptr;
  for (const auto& entry : _modelsByCustomizationId) {
    if (isDownloaded(entry) && entry.second) entry.second->GetRoot().Destroy();
  }
  // The placeholder's entry stays, for ReloadPlayerResources to put on at once. With the
  // placeholder and two downloaded models, one entry of three is left.
  std::erase_if(_modelsByCustomizationId, isDownloaded);
  _renderer->SetModel({}, ModelType::None);
}

void TrackingPlayerSkeleton::ReloadPlayerResources() {
  _isUnloaded = false;
  const auto placeholder = _modelsByCustomizationId.find(ISkeletonInstantiationProcess::PLACEHOLDER_ID);
  if (placeholder != _modelsByCustomizationId.end()) {
    // Put on directly and not through _nextModel, so that there is a solver for the packet that is
    // just being handled.
    SwitchSkeletonModel(placeholder->second);
    _renderer->ResetVisibility();
  }
  // The downloaded models have left the map, so the process is asked straight away; its answer
  // becomes _nextModel and takes over from the placeholder.
  if (!_lastCustomizationId.empty()) _instantiationProcess->SetCustomizationId(_lastCustomizationId);
}

}  // namespace orlax
