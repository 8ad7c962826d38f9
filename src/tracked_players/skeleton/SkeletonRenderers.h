#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/animation/Tween.h"
#include "engine/core/Error.h"
#include "engine/render/Renderer.h"
#include "tracked_players/skeleton/ISkeletonRenderer.h"

namespace orlax {

/// Something that each sport has to bring was asked of the part that all share.
class SportNotImplementedException final : public Error {
 public:
  using Error::Error;
};

/// Shows, hides and colours avatars whose models were downloaded, by what the player's lineup entry says.
///
/// A model that appears or vanishes dissolves: the materials' "_Cutoff_value" goes from 0, hidden, to 1 or back.
class DefaultSkeletonRenderer : public ISkeletonRenderer, public Referable {
 public:
  ~DefaultSkeletonRenderer() override;

  void Init(const SkeletonRendererInitInfos& p_initInfos) override;
  void Update() override;
  void SetLineupPlayer(match::LineupPtr p_lineupPlayer) override;
  void SetModel(const Ref<SceneObject>& p_model, ModelType p_type) override;
  Task<> ToggleVisibility(bool p_isVisible, bool p_withAnim) override;
  void SetActiveHeadAndBody(bool p_active) override;
  void SwitchToModel(const Ref<SceneObject>& p_model) override;
  void ResetVisibility() override;

 protected:
  virtual void SetCurrentRendering();

  const SkeletonRendererInitInfos& InitInfos() const { return _initInfos; }
  const match::LineupPtr& LineupPlayer() const { return _lineupPlayer; }
  SceneObject* CurrentModel() const { return _currentModel.Get(); }
  /// The material of the model's first part whose name contains a text, in any case; null when there is none.
  Material* MaterialOf(std::string_view p_part) const;

 private:
  struct ModelRenderingData {
    std::vector<Ref<Renderer>> OpaqueMeshRenderers, TransparentMeshRenderers;
    std::vector<Ref<Material>> OpaqueMaterials;
  };

  void InitializeShowHideControl();
  void SetOnlineModel();
  Task<> FetchTexture(std::string p_url, Ref<Material> p_material, bool p_isNormalMap);
  Task<> ShowHide(bool p_withAnim, float p_finalValue, float p_seconds);
  void SetMaterialsFloat(float p_value);
  void SetOnOpaque(PropertyName p_name, float p_value);
  void SetActiveBodyPart(std::string_view p_name, bool p_active);
  void ShowTransparent(bool p_shown);

  SkeletonRendererInitInfos _initInfos;
  match::LineupPtr _lineupPlayer;
  ModelType _currentType = ModelType::None;
  Ref<SceneObject> _currentModel;
  std::map<std::int64_t, ModelRenderingData> _modelRenderingData;  // by the model's instance id
  ModelRenderingData* _activeModelData = nullptr;
  std::vector<std::shared_ptr<Texture>> _texturesToUnload;
  float _currentShowHideValue = 1;
  Tween _showHide;
  Ref<SceneObject> _pitchRoot;
  Vector3 _scale;
  float _pitchHeight = 0;
  bool _headAndBodyActive = true;
};

/// Clothes of the built-in avatar.
struct SkinTonedSkeletonTextures {
  std::shared_ptr<Texture> Shoes, Cap, Top, Bottom, Outfit;
};

struct SkinTonedSkeletonRendererInfos final : SkeletonRendererInfos {
  SkinTonedSkeletonTextures TexturesA, TexturesB;  // of player A, and of everybody else
  /// May give the avatar a head of the player's own. May be none.
  std::function<void(SceneObject& p_avatar, const match::Lineup& p_player)> ChooseHead;
};

/// Gives the built-in avatar the player's skin colour and one of two outfits.
class SkinTonedSkeletonRenderer final : public DefaultSkeletonRenderer {
 public:
  void Init(const SkeletonRendererInitInfos& p_initInfos) override;

 private:
  void SetCurrentRendering() override;

  std::shared_ptr<const SkinTonedSkeletonRendererInfos> _skinTonedInitInfos;
};

}  // namespace orlax
