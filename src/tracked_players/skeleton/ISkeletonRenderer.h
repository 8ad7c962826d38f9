#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/core/EnumNames.h"
#include "engine/loop/Task.h"
#include "match_data/models/LineupModels.h"
#include "tracked_players/TrackingPlayersOptions.h"

namespace orlax {

class BlobShadow;
class Renderer;

/// Where an avatar's model comes from.
enum class ModelType { None = 0, Placeholder = 1, Online = 2 };
ORLAX_ENUM_NAMES(ModelType, None, Placeholder, Online)

/// What a renderer is told in the skeleton options.
struct SkeletonRendererInfos : Options {
  Vector2 AnimSize;  // zero means unset
  std::function<bool(const Renderer&)> IsTransparentMaterialCheck;
  bool Equals(const Options*) const override { return false; }
};

struct SkeletonRendererInitInfos {
  TrackingPlayersOptionsPtr BuildOptions;
  orlax::EntityType EntityType = orlax::EntityType::Unknown;
  std::function<bool(const Renderer&)> IsTransparentMaterialCheck;  // may be none
  Ref<orlax::BlobShadow> BlobShadow;                                // may be none
  std::function<void(const std::string&)> OnTextureLoadedCallback;  // may be none
};

/// How the avatar of one tracked person looks: its model, its clothes and skin, and whether it is shown.
class ISkeletonRenderer {
 public:
  virtual ~ISkeletonRenderer() = default;

  virtual void Init(const SkeletonRendererInitInfos& p_initInfos) = 0;
  /// Once per frame.
  virtual void Update() = 0;
  virtual void SetLineupPlayer(match::LineupPtr p_lineupPlayer) = 0;
  /// A new model, or none.
  virtual void SetModel(const Ref<SceneObject>& p_model, ModelType p_type) = 0;
  /// Ends when the avatar is shown or hidden.
  virtual Task<> ToggleVisibility(bool p_isVisible, bool p_withAnim) = 0;
  virtual void SetActiveHeadAndBody(bool p_active) = 0;
  /// Back to a model that it has had.
  virtual void SwitchToModel(const Ref<SceneObject>& p_model) = 0;
  virtual void ResetVisibility() = 0;
};

}  // namespace orlax
