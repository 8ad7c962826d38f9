#include "tracked_players/SkeletonInfosManager.h"

#include "tracking_api/TrackingApiManager.h"

namespace orlax {

void SkeletonInfosManager::Init(const Options* p_options) {
  const auto* options = dynamic_cast<const TrackingPlayersOptions*>(p_options);
  const auto tracking = TrackingApiManager::Instance();
  if (!options || !tracking) return;
  const auto type = tracking->TryGetManifestMetadata<std::string>(options->TrackingInstanceId, "skeleton_type");
  if (type) _skeletonType = TrackingPlayersModel::GetSkeletonType(*type);
  // Whoever has joints all the same has positions, and who has none isn't shown.
  if (_skeletonType == SkeletonType::None) _skeletonType = SkeletonType::Position;
}

}  // namespace orlax
