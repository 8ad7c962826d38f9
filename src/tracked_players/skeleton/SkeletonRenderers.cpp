/*
 * Shows, hides and dresses avatars by working on their renderers and materials. SetModel sorts a
 * model's renderers into opaque and transparent ones and keeps them in an entry of
 * _modelRenderingData. _activeModelData points at the entry in use, and the visibility methods and
 * Update reach the materials through it. The player's look is applied when both a model and a
 * lineup entry are there, whichever comes second. Init has to come before SetModel, because
 * sorting the renderers and finding the court depend on what it stores.
 */
#include "tracked_players/skeleton/SkeletonRenderers.h"

#include <algorithm>
#include <cctype>
#include <limits>
#include <utility>

#include "engine/network/Http.h"
#include "match_data/receivers/LineupsController.h"
#include "tracked_players/BlobShadow.h"
#include "tracked_players/skeleton/IPitchController.h"

namespace orlax {

namespace {

constexpr const char* AvatarShader = "S_TrackingPlayer";
constexpr const char* LitShader = "Lit";
constexpr float SecondsToShow = 1.0f;
constexpr float SecondsToHide = 0.5f;
constexpr int TextureTimeout = 10;  // seconds

std::string LowerCase(std::string_view p_text) {
  std::string lower(p_text);
  for (char& c : lower) c = static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
  return lower;
}

// Looks at direct children only, in their order, and a part of the name is enough: "top" finds a
// child called "Outfit_Top". The first match wins, so the order of a model's children matters when
// several names contain the text.
SceneObject* FindPart(const SceneObject& p_model, std::string_view p_name) {
  const std::string name = LowerCase(p_name);
  for (int i = 0; i < p_model.ChildCount(); ++i) {
    if (LowerCase(p_model.Child(i).Name()).find(name) != std::string::npos) return &p_model.Child(i);
  }
  return nullptr;
}

}  // namespace

DefaultSkeletonRenderer::~DefaultSkeletonRenderer() {
  EndReferences();
  for (const auto& texture : _texturesToUnload) texture->Release();
}

void DefaultSkeletonRenderer::Init(const SkeletonRendererInitInfos& p_initInfos) {
  _initInfos = p_initInfos;
  if (!_initInfos.BuildOptions) return;
  const std::string& pitchId = _initInfos.BuildOptions->PitchInstanceId;
  // The court may have an instance id of its own; an empty one means that it shares the id of the
  // tracking. Without a court _pitchRoot stays none, and Update does nothing.
  const auto pitch =
      Builder<IPitchController>::GetInstance(pitchId.empty() ? _initInfos.BuildOptions->TrackingInstanceId : pitchId);
  if (pitch) _pitchRoot = pitch->PitchRoot();
}

void DefaultSkeletonRenderer::SetLineupPlayer(match::LineupPtr p_lineupPlayer) {
  _lineupPlayer = std::move(p_lineupPlayer);
  // No entry leaves the avatar with the look it has.
  if (_lineupPlayer) SetCurrentRendering();
}

// --- Models

void DefaultSkeletonRenderer::SetModel(const Ref<SceneObject>& p_model, ModelType p_type) {
  _currentModel = p_model;
  _currentType = p_type;
  if (!p_model) {
    // Without active data the visibility methods find nothing to change. The value goes back to 1
    // so that the next model starts fully shown.
    _activeModelData = nullptr;
    _currentShowHideValue = 1;
    return;
  }
  InitializeShowHideControl();
  SetCurrentRendering();
}

void DefaultSkeletonRenderer::SwitchToModel(const Ref<SceneObject>& p_model) {
  _currentModel = p_model;
  // Uses the entry that SetModel made for this model, so the renderers needn't be collected and
  // the materials needn't be prepared again.
  const auto known = p_model ? _modelRenderingData.find(p_model->InstanceId()) : _modelRenderingData.end();
  if (known != _modelRenderingData.end()) _activeModelData = &known->second;
  // Parts are switched off on the objects of one model, so a wish to hide head and body has to be
  // repeated on the model that takes over.
  if (!_headAndBodyActive) SetActiveHeadAndBody(false);
}

void DefaultSkeletonRenderer::InitializeShowHideControl() {
  ModelRenderingData data;
  for (const Ref<Renderer>& renderer : _currentModel->GetComponentsInTree<Renderer>(true)) {
    // Without a check every renderer counts as opaque.
    const bool isTransparent =
        _initInfos.IsTransparentMaterialCheck && _initInfos.IsTransparentMaterialCheck(*renderer);
    (isTransparent ? data.TransparentMeshRenderers : data.OpaqueMeshRenderers).push_back(renderer);
  }
  // If the shader can't be found, OpaqueMaterials stays empty, and ToggleVisibility then switches
  // whole renderers instead of dissolving them.
  if (const auto shader = Shader::Find(AvatarShader)) {
    for (const Ref<Renderer>& renderer : data.OpaqueMeshRenderers) {
      for (int i = 0; i < renderer->MaterialCount(); ++i) {
        if (!renderer->SharedMaterial(i)) continue;
        Material& material = renderer->OwnMaterial(i);
        // A material that already knows the cutoff keeps its shader. All of them start at the
        // current value, so a model that arrives while the avatar is hidden, at 0, doesn't flash
        // up.
        if (!material.Has("_Cutoff_value")) material.SetShader(shader);
        material.SetFloat("_Cutoff_value", _currentShowHideValue);
        data.OpaqueMaterials.emplace_back(material);
      }
    }
  }
  if (const auto shader = Shader::Find(LitShader)) {
    for (const Ref<Renderer>& renderer : data.TransparentMeshRenderers) {
      for (int i = 0; i < renderer->MaterialCount(); ++i) {
        if (renderer->SharedMaterial(i)) renderer->OwnMaterial(i).SetShader(shader);
      }
    }
  }
  // Entries of a std::map stay in place when others are added, so the pointer remains valid.
  // Setting the same model again overwrites its entry.
  _activeModelData = &_modelRenderingData.insert_or_assign(_currentModel->InstanceId(), std::move(data)).first->second;
  ShowTransparent(_currentShowHideValue == 1);

  // The next update tells the new materials where the court is.
  _scale = {};
  // No real height equals this. With 0 as the start, a court at height 0 would look unchanged, and
  // the new materials would never hear of it.
  _pitchHeight = std::numeric_limits<float>::lowest();
  const auto* options = _initInfos.BuildOptions ? &_initInfos.BuildOptions->SkeletonOptions : nullptr;
  if (!options || !*options || !(*options)->RendererInfos) return;
  const Vector2 size = (*options)->RendererInfos->AnimSize;
  // A size of zero counts as not given, and the materials keep their own.
  if (size == Vector2()) return;
  for (const Ref<Material>& material : _activeModelData->OpaqueMaterials) {
    if (material) material->SetVector("_AnimSize", {size.x, size.y, 0, 0});
  }
}

// Does nothing until a lineup entry is there. The placeholder needs a subclass that overrides
// this; otherwise SetModel or SetLineupPlayer throws as soon as both player and model are known.
void DefaultSkeletonRenderer::SetCurrentRendering() {
  if (!_lineupPlayer) return;
  if (_currentType == ModelType::Online) SetOnlineModel();
  if (_currentType == ModelType::Placeholder) {
    throw SportNotImplementedException("the built-in avatar has no look for this sport");
  }
}

Material* DefaultSkeletonRenderer::MaterialOf(std::string_view p_part) const {
  const SceneObject* part = _currentModel ? FindPart(*_currentModel, p_part) : nullptr;
  const Ref<SkinnedMeshRenderer> renderer = part ? part->GetComponent<SkinnedMeshRenderer>() : nullptr;
  // Asks for the shared material first, so that a renderer without one gives null.
  return renderer && renderer->SharedMaterial() ? &renderer->OwnMaterial() : nullptr;
}

void DefaultSkeletonRenderer::SetOnlineModel() {
  for (const match::SkeletonTextures& texture : _lineupPlayer->skeletonAssets.textures) {
    // An empty type is contained in every name and would pick the model's first child, so such
    // entries are skipped.
    Material* material = texture.type.empty() ? nullptr : MaterialOf(texture.type);
    if (!material) continue;
    // A colour that can't be read leaves the material as it is.
    if (const auto color = Color::FromHtml(texture.color)) material->SetColor("_Color", *color);
    // Nobody waits for the download here: colours are set at once, while textures follow in
    // whatever order they arrive.
    if (!texture.url.empty()) FetchTexture(texture.url, *material, false);
    if (texture.normMap.empty()) continue;
    if (_initInfos.OnTextureLoadedCallback) _initInfos.OnTextureLoadedCallback(texture.normMap);
    FetchTexture(texture.normMap, *material, true);
  }
}

// Address and material are taken by value because the coroutine outlives the call that started it;
// references to the lineup's strings could dangle after the first wait.
Task<> DefaultSkeletonRenderer::FetchTexture(std::string p_url, Ref<Material> p_material, bool p_isNormalMap) {
  const HttpResponse response = co_await Http::Send(HttpRequest(p_url, TextureTimeout));
  if (!response.Succeeded()) co_return;
  const auto* bytes = reinterpret_cast<const std::uint8_t*>(response.body.data());
  const auto texture = Texture::Decode({bytes, response.body.size()});
  if (!texture) co_return;
  // Remembered before the material is checked, so that the destructor releases the texture even if
  // the material vanished during the download. Textures that were replaced on a material are also
  // kept until then.
  _texturesToUnload.push_back(texture);
  if (p_material) p_material->SetTexture(p_isNormalMap ? "_BumpMap" : "_MainTex", texture);
}

// --- Visibility

void DefaultSkeletonRenderer::Update() {
  if (!_activeModelData || _activeModelData->OpaqueMaterials.empty() || !_pitchRoot) return;
  const Vector3 scale = _pitchRoot->WorldScale();
  // Materials are written only when something changed, as this runs on each update. A change on
  // any axis counts, though only x is passed on.
  if (scale != _scale) {
    _scale = scale;
    SetOnOpaque("_PitchScale", scale.x);
  }
  const float height = _pitchRoot->Position().y;
  if (height != _pitchHeight) {
    _pitchHeight = height;
    SetOnOpaque("_PitchHeight", height);
  }
}

void DefaultSkeletonRenderer::SetOnOpaque(PropertyName p_name, float p_value) {
  if (!_activeModelData) return;
  for (const Ref<Material>& material : _activeModelData->OpaqueMaterials) {
    if (material) material->SetFloat(p_name, p_value);
  }
}

void DefaultSkeletonRenderer::ShowTransparent(bool p_shown) {
  if (!_activeModelData) return;
  for (const Ref<Renderer>& renderer : _activeModelData->TransparentMeshRenderers) {
    if (renderer) renderer->Object().SetActive(p_shown);
  }
}

// Keeps the remembered value, the materials, the transparent parts and the shadow in step. The
// next animation starts from the remembered value.
void DefaultSkeletonRenderer::SetMaterialsFloat(float p_value) {
  _currentShowHideValue = p_value;
  SetOnOpaque("_Cutoff_value", p_value);
  // Transparent parts can't dissolve. They appear only when the value has reached exactly 1 and
  // vanish with the first step below it.
  ShowTransparent(p_value == 1);
  if (_initInfos.BlobShadow) _initInfos.BlobShadow->SetCutoffValue(p_value);
}

Task<> DefaultSkeletonRenderer::ToggleVisibility(bool p_isVisible, bool p_withAnim) {
  if (!_activeModelData) co_return;
  for (const Ref<Renderer>& renderer : _activeModelData->TransparentMeshRenderers) {
    // This switches the renderer, whereas ShowTransparent switches its object; a transparent part
    // is seen only when both are on.
    if (renderer) renderer->SetEnabled(p_isVisible);
  }
  if (_activeModelData->OpaqueMeshRenderers.empty()) co_return;
  // With no material that could dissolve, the renderers switch at once, whatever p_withAnim says.
  if (_activeModelData->OpaqueMaterials.empty()) {
    for (const Ref<Renderer>& renderer : _activeModelData->OpaqueMeshRenderers) {
      if (renderer) renderer->SetEnabled(p_isVisible);
    }
    co_return;
  }
  co_await ShowHide(p_withAnim, p_isVisible ? 1.0f : 0.0f, p_isVisible ? SecondsToShow : SecondsToHide);
}

Task<> DefaultSkeletonRenderer::ShowHide(bool p_withAnim, float p_finalValue, float p_seconds) {
  // The newest wish counts. One that was merely cancelled runs to its end, or a player whose packets never return would
  // stay half hidden.
  _showHide.Kill();
  const Ref<BlobShadow> shadow = _initInfos.BlobShadow;
  const auto dissolve = [&](float p_active) {
    SetOnOpaque("_ActivateDissolveEffect", p_active);
    if (shadow) shadow->SetActivateDissolveEffect(p_active);
  };
  if (!p_withAnim) {
    SetMaterialsFloat(p_finalValue);
    dissolve(0);
    co_return;
  }
  // Tells the shader the direction: 1 while appearing, 0 while vanishing.
  SetOnOpaque("_IsShowAnim", p_finalValue);
  if (shadow) shadow->SetIsShowAnim(p_finalValue);
  dissolve(1);
  // Starts from the value reached so far, so a change of mind doesn't jump. If hiding is stopped
  // at 0.4, showing runs from 0.4 to 1, and still takes the full second.
  Tween change = Tween::Run(*this, _currentShowHideValue, p_finalValue, p_seconds,
                            [this](float p_value) { SetMaterialsFloat(p_value); });
  change.With(Ease::Linear);
  _showHide = change;
  co_await change;
  // If a newer animation took over midway, the goal isn't reached and the effect has to stay on
  // for it.
  if (_currentShowHideValue == p_finalValue) dissolve(0);
}

void DefaultSkeletonRenderer::ResetVisibility() {
  // A running animation has to end first, or its next step would overwrite the 1.
  _showHide.Kill();
  SetMaterialsFloat(1);
  SetOnOpaque("_ActivateDissolveEffect", 0);
}

// --- Parts

void DefaultSkeletonRenderer::SetActiveHeadAndBody(bool p_active) {
  // Remembered for SwitchToModel, which hides the same parts on the next model.
  _headAndBodyActive = p_active;
  for (const char* part : {"head", "hat", "outfit_top", "leftEye", "rightEye"}) SetActiveBodyPart(part, p_active);
}

void DefaultSkeletonRenderer::SetActiveBodyPart(std::string_view p_name, bool p_active) {
  if (!_activeModelData || !_currentModel) return;
  if (SceneObject* part = FindPart(*_currentModel, p_name)) part->SetActive(p_active);
}

// --- The built-in avatar of tennis

void SkinTonedSkeletonRenderer::Init(const SkeletonRendererInitInfos& p_initInfos) {
  DefaultSkeletonRenderer::Init(p_initInfos);
  if (!p_initInfos.BuildOptions || !p_initInfos.BuildOptions->SkeletonOptions) return;
  // Infos of another kind, or none, give null; then the avatar gets the skin colour but no
  // clothes.
  _skinTonedInitInfos = std::dynamic_pointer_cast<const SkinTonedSkeletonRendererInfos>(
      p_initInfos.BuildOptions->SkeletonOptions->RendererInfos);
}

void SkinTonedSkeletonRenderer::SetCurrentRendering() {
  if (!LineupPlayer()) return;
  const auto* lineup = dynamic_cast<const match::TennisLineup*>(LineupPlayer().get());
  // An entry that isn't from tennis, or a colour that can't be read, leaves the skin as it is.
  if (const auto skin = lineup ? Color::FromHtml(lineup->skinColor) : std::nullopt) {
    for (const char* part : {"head", "body"}) {
      if (Material* material = MaterialOf(part)) material->SetColor("_Color", *skin);
    }
  }
  if (!_skinTonedInitInfos) return;
  SceneObject* avatar = CurrentModel();
  if (avatar && _skinTonedInitInfos->ChooseHead) _skinTonedInitInfos->ChooseHead(*avatar, *LineupPlayer());
  const bool isPlayerA = TennisLineupsCoreController::IsOnSideA(LineupPlayer()->id);
  const SkinTonedSkeletonTextures& textures =
      isPlayerA ? _skinTonedInitInfos->TexturesA : _skinTonedInitInfos->TexturesB;
  const std::pair<const char*, const std::shared_ptr<Texture>&> parts[] = {{"hat", textures.Cap},
                                                                           {"bottom", textures.Bottom},
                                                                           {"shoes", textures.Shoes},
                                                                           {"top", textures.Top},
                                                                           {"fullbody", textures.Outfit}};
  for (const auto& [part, texture] : parts) {
    // A texture that isn't given leaves that part with what it wears, so an outfit may consist of
    // "fullbody" alone or of single pieces.
    Material* material = texture ? MaterialOf(part) : nullptr;
    if (material) material->SetTexture("_MainTex", texture);
  }
}

}  // namespace orlax
