#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Template.h"
#include "foundation/Builder.h"
#include "tracked_players/TrackingPlayersModel.h"

namespace orlax {

class ISkeletonDataValidator;
class ISkeletonHandsController;
class ISkeletonInstantiationProcess;
class ISkeletonRenderer;
class ISkeletonSmoother;
class TrackingBall;
class TrackingPlayer;
struct SkeletonHandsControllerInfos;
struct SkeletonInstantiationProcessInfos;
struct SkeletonRendererInfos;

/// What entities look like, by representation. Both lists have at least one entry, which stands in for a missing one.
struct TrackingTemplatesAsset {
  struct TrackingPlayerTemplate {
    PlayerType Id;
    bool IsRealScale = true;  // drawn as large as in the real world
    orlax::Template<TrackingPlayer> Template;
  };
  struct TrackingBallTemplate {
    BallType Id;
    orlax::Template<TrackingBall> Template;
  };
  std::vector<TrackingPlayerTemplate> PlayerTemplates;
  std::vector<TrackingBallTemplate> BallTemplates;
};

/// A value of 0 keeps what the ball's component has by itself.
struct SpinningBallOptions {
  float speedFactor = 40000;
  float lerp = 0.3f;
  float maxMagnitude = 0.0003f;
};

struct GenericOptions {
  float LerpBall = 0;  // share of the way that the ball goes in each frame; 0 keeps the present one
  bool OnlyOnePacketPerFrame = true;
  bool ActivateSpinningBall = true;
  std::optional<orlax::SpinningBallOptions> SpinningBallOptions;
};

struct CenterOfMassOptions {
  float LerpPlayers = 0;  // as for the ball
};

struct DataValidationInfos {
  int maxFrames = 0;
  int maxInvalidFrames = 0;
};

/// Which pieces an avatar is made of. A builder that isn't there gives the default piece.
struct SkeletonOptions {
  std::function<std::shared_ptr<ISkeletonSmoother>()> SkeletonSmootherBuilder;
  std::function<std::shared_ptr<ISkeletonHandsController>()> SkeletonHandsControllerBuilder;
  std::function<std::shared_ptr<ISkeletonDataValidator>()> SkeletonDataValidatorBuilder;
  std::function<std::shared_ptr<ISkeletonRenderer>()> SkeletonRendererBuilder;
  std::function<std::shared_ptr<ISkeletonInstantiationProcess>()> SkeletonInstantiationProcessBuilder;
  bool ActivateBoneScaling = true;
  std::optional<orlax::DataValidationInfos> DataValidationInfos;
  std::shared_ptr<const SkeletonRendererInfos> RendererInfos;
  std::shared_ptr<const orlax::SkeletonInstantiationProcessInfos> SkeletonInstantiationProcessInfos;
  std::shared_ptr<const orlax::SkeletonHandsControllerInfos> SkeletonHandsControllerInfos;
};

/// What a `TrackingPlayersController` is built with, and shares with its entities.
struct TrackingPlayersOptions final : Options {
  std::string TrackingInstanceId;  // "3D", "Rally"
  std::string PitchInstanceId;     // the court's; the same when empty
  Ref<SceneObject> Root;           // parent of all entities
  std::shared_ptr<const TrackingTemplatesAsset> TrackingTemplates;
  std::string PlayerTemplateId;  // name of the first `PlayerType`, in any case
  std::string BallTemplateId;    // name of the first `BallType`, in any case
  Callback<TrackingPlayer&> OnTrackingPlayerCreated;
  std::optional<orlax::GenericOptions> GenericOptions;
  std::optional<orlax::CenterOfMassOptions> CenterOfMassOptions;
  std::optional<orlax::SkeletonOptions> SkeletonOptions;
  std::string CustomizationId;
  bool DeactivateReferees = false;

  /// The options of entities, customization and referees don't count.
  bool Equals(const Options* p_other) const override;
};
using TrackingPlayersOptionsPtr = std::shared_ptr<const TrackingPlayersOptions>;

}  // namespace orlax
