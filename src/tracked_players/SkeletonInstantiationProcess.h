#pragma once

#include <functional>
#include <memory>
#include <string>

#include "tracked_players/SkeletonPlayerDownloader.h"
#include "tracked_players/TrackingPlayersController.h"
#include "tracked_players/skeleton/ISkeletonRenderer.h"
#include "tracked_players/skeleton/SkeletonPlayerController.h"
#include "tracked_players/skeleton/SkeletonPlayerSize.h"

namespace orlax {

/// Settings of a process; they tell which avatars may share a placeholder.
struct SkeletonInstantiationProcessInfos : Options {
  bool Equals(const Options*) const override { return false; }
};

struct SkeletonInstantiationProcessInitInfos {
  TrackingPlayersOptionsPtr BuildInfos;
  Ref<orlax::TrackingPlayersController> TrackingPlayersController;
  /// Makes the avatar's own copy of a model, under an id, and gives back its root.
  std::function<Ref<SceneObject>(const std::string& p_modelId, const SkeletonModelTemplate& p_model)>
      InstantiateModelCallback;
  std::shared_ptr<ISkeletonRenderer> SkeletonRenderer;
  std::shared_ptr<SkeletonPlayerSize> SkeletonSize;
};

/// Decides which model an avatar shows, and when.
class ISkeletonInstantiationProcess : public Referable {
 public:
  static constexpr const char* PLACEHOLDER_ID = "placeholder";
  static constexpr const char* DEFAULT_ID = "default";

  virtual void Init(const SkeletonInstantiationProcessInitInfos& p_initInfos) = 0;
  virtual void SetLineupPlayer(match::LineupPtr p_lineupPlayer) = 0;
  virtual void OnSizeReady() = 0;
  /// Raises `InvalidOperation` where there are no models to choose from.
  virtual void SetCustomizationId(const std::string& p_customizationId);
};

// --- Built-in models

struct SkinTonedSkeletonInstantiationProcessInfos final : SkeletonInstantiationProcessInfos {
  SkeletonModelTemplate SkeletonPlaceholder;
  /// The model of somebody whom the lineups know. May be none: then all have the one above.
  std::function<SkeletonModelTemplate(const match::Lineup& p_player)> ChooseModel;
  bool Equals(const Options* p_other) const override;
};

/// Shows a built-in model at once, and another one only when the lineups tell that the player has it.
class SkinTonedInstantiationProcess final : public ISkeletonInstantiationProcess {
 public:
  void Init(const SkeletonInstantiationProcessInitInfos& p_initInfos) override;
  void SetLineupPlayer(match::LineupPtr p_lineupPlayer) override;
  void OnSizeReady() override {}

 private:
  void Show(const SkeletonModelTemplate& p_model);

  SkeletonInstantiationProcessInitInfos _initInfos;
  SkeletonModelTemplate _shown;
};

// --- A model of the player's own

struct DefaultSkeletonInstantiationProcessInfos final : SkeletonInstantiationProcessInfos {
  float SmallAvatarThreshold = 0;  // metres; 0 keeps the usual one
  float TallAvatarThreshold = 0;
  SkeletonModelTemplate SkeletonPlaceholder;
  bool Equals(const Options* p_other) const override;
};

/// Shows the built-in model first, and the one that the player's lineup entry names once it is there.
class DefaultSkeletonInstantiationProcess final : public ISkeletonInstantiationProcess {
 public:
  void Init(const SkeletonInstantiationProcessInitInfos& p_initInfos) override;
  void SetLineupPlayer(match::LineupPtr p_lineupPlayer) override;
  void OnSizeReady() override;
  /// Loads the player's own model again, after it was unloaded. There are no others.
  void SetCustomizationId(const std::string& p_customizationId) override;

  /// The model's address: by the player's size where there are several, and by platform.
  std::string GetFormattedUrl() const;
  std::string GetSizeExtension(float p_size) const;

 private:
  void OnTrackingBufferReady();
  void StartInstantiation();
  Task<> Load();

  SkeletonInstantiationProcessInitInfos _initInfos;
  float _smallAvatarThreshold = 1.35f;
  float _tallAvatarThreshold = 1.45f;
  match::LineupPtr _lineupPlayer;
  std::string _loadedUrl;
  bool _trackingBufferReady = false;
  bool _sizeReady = false;
  Task<> _loading;
};

}  // namespace orlax
