/*
 * Picks the model that an avatar shows and hands it to the skeleton renderer. One process works
 * with built-in models alone and changes them when the lineup player is known. The other shows a
 * placeholder and then downloads the player's own model, which takes a lineup entry, the avatar's
 * size if the address depends on it, and a filled tracking buffer. These may come in any order
 * after Init: player and size each try to start the load, and the load itself waits for the
 * buffer.
 */
#include "tracked_players/SkeletonInstantiationProcess.h"

#include "engine/core/Log.h"
#include "engine/loop/Waits.h"
#include "tracked_players/skeleton/SkeletonUtils.h"
#include "tracking_api/TrackingApiManager.h"

namespace orlax {

namespace {

template <class Infos>
const Infos* InfosOf(const SkeletonInstantiationProcessInitInfos& p_initInfos) {
  // Gives null when the avatar has no skeleton options or when its settings are those of another
  // process, so callers have to check.
  const auto& options = p_initInfos.BuildInfos->SkeletonOptions;
  return options ? dynamic_cast<const Infos*>(options->SkeletonInstantiationProcessInfos.get()) : nullptr;
}

void ShowPlaceholder(const SkeletonInstantiationProcessInitInfos& p_initInfos, const SkeletonModelTemplate& p_model) {
  if (!p_model) return;
  const auto made = p_initInfos.InstantiateModelCallback(ISkeletonInstantiationProcess::PLACEHOLDER_ID, p_model);
  p_initInfos.SkeletonRenderer->SetModel(made, ModelType::Placeholder);
}

}  // namespace

void ISkeletonInstantiationProcess::SetCustomizationId(const std::string& p_customizationId) {
  throw InvalidOperation("this avatar has no model named " + p_customizationId);
}

bool SkinTonedSkeletonInstantiationProcessInfos::Equals(const Options* p_other) const {
  const auto* other = dynamic_cast<const SkinTonedSkeletonInstantiationProcessInfos*>(p_other);
  // ChooseModel takes no part, as one std::function can't be compared with another: settings that
  // differ only in it count as equal.
  return other && other->SkeletonPlaceholder == SkeletonPlaceholder;
}

void SkinTonedInstantiationProcess::Init(const SkeletonInstantiationProcessInitInfos& p_initInfos) {
  _initInfos = p_initInfos;
  const auto* infos = InfosOf<SkinTonedSkeletonInstantiationProcessInfos>(p_initInfos);
  if (!infos) {
    Log::Warning("SkeletonInstantiationProcess infos is null");
    return;
  }
  Show(infos->SkeletonPlaceholder);
}

void SkinTonedInstantiationProcess::SetLineupPlayer(match::LineupPtr p_lineupPlayer) {
  const auto* infos = InfosOf<SkinTonedSkeletonInstantiationProcessInfos>(_initInfos);
  // Without a player or a way to choose, the model from Init stays.
  if (p_lineupPlayer && infos && infos->ChooseModel) Show(infos->ChooseModel(*p_lineupPlayer));
}

void SkinTonedInstantiationProcess::Show(const SkeletonModelTemplate& p_model) {
  // The lineups may well choose the model that is shown already; making another copy of it would
  // change nothing.
  if (p_model == _shown) return;
  _shown = p_model;
  ShowPlaceholder(_initInfos, p_model);
}

bool DefaultSkeletonInstantiationProcessInfos::Equals(const Options* p_other) const {
  const auto* other = dynamic_cast<const DefaultSkeletonInstantiationProcessInfos*>(p_other);
  return other && other->SmallAvatarThreshold == SmallAvatarThreshold &&
         other->TallAvatarThreshold == TallAvatarThreshold && other->SkeletonPlaceholder == SkeletonPlaceholder;
}

void DefaultSkeletonInstantiationProcess::Init(const SkeletonInstantiationProcessInitInfos& p_initInfos) {
  _initInfos = p_initInfos;
  if (const auto tracking = TrackingApiManager::Instance()) {
    // Comes before the settings are looked at, because Load waits for this event even when there
    // are none.
    tracking->Register(_initInfos.TrackingPlayersController->TrackingInstanceId(), TrackingEventType::BufferReady,
                       *this, &DefaultSkeletonInstantiationProcess::OnTrackingBufferReady);
  }
  const auto* infos = InfosOf<DefaultSkeletonInstantiationProcessInfos>(p_initInfos);
  if (!infos) return;
  if (infos->SmallAvatarThreshold > 0) _smallAvatarThreshold = infos->SmallAvatarThreshold;
  if (infos->TallAvatarThreshold > 0) _tallAvatarThreshold = infos->TallAvatarThreshold;
  ShowPlaceholder(p_initInfos, infos->SkeletonPlaceholder);
}

void DefaultSkeletonInstantiationProcess::SetLineupPlayer(match::LineupPtr p_lineupPlayer) {
  _lineupPlayer = std::move(p_lineupPlayer);
  StartInstantiation();
}

void DefaultSkeletonInstantiationProcess::OnSizeReady() {
  _sizeReady = true;
  StartInstantiation();
}

void DefaultSkeletonInstantiationProcess::SetCustomizationId(const std::string& p_customizationId) {
  // The base method throws for an id other than the default one, so nothing below runs for it.
  if (p_customizationId != DEFAULT_ID) ISkeletonInstantiationProcess::SetCustomizationId(p_customizationId);
  // Forgetting the address lets StartInstantiation load the same one again instead of taking it
  // for done.
  _loadedUrl.clear();
  StartInstantiation();
}

void DefaultSkeletonInstantiationProcess::OnTrackingBufferReady() {
  _trackingBufferReady = true;
}

std::string DefaultSkeletonInstantiationProcess::GetSizeExtension(float p_size) const {
  // With the initial thresholds of 1.35 and 1.45, a size of 1.3 gives "s-", 1.4 gives "m-" and 1.5
  // gives "l-". A size right on a threshold is in the middle.
  return p_size < _smallAvatarThreshold ? "s-" : p_size > _tallAvatarThreshold ? "l-" : "m-";
}

std::string DefaultSkeletonInstantiationProcess::GetFormattedUrl() const {
  using OnlineUrlType = match::SkeletonModels::OnlineUrlType;
  const match::SkeletonModels& model = _lineupPlayer->skeletonAssets;
  if (model.url.empty()) return {};
  const bool bySize = model.GetOnlineUrlType() == OnlineUrlType::Size;
  // The size part goes between the address and the platform's extension: "player-" at middle size
  // becomes "player-m-" and then the extension. Needs a lineup player, which StartInstantiation
  // has checked.
  return model.url + (bySize ? GetSizeExtension(_initInfos.SkeletonSize->GetSize()) : "") +
         std::string(SkeletonUtils::GetExtensionFromPlatform());
}

void DefaultSkeletonInstantiationProcess::StartInstantiation() {
  using OnlineUrlType = match::SkeletonModels::OnlineUrlType;
  if (!_lineupPlayer) return;
  const OnlineUrlType type = _lineupPlayer->skeletonAssets.GetOnlineUrlType();
  // Only an address by size has to wait for OnSizeReady, since the size is part of it; the other
  // kinds load as soon as the player is known.
  if (type == OnlineUrlType::None || (type == OnlineUrlType::Size && !_sizeReady)) return;
  const std::string url = GetFormattedUrl();
  if (url == _loadedUrl) return;  // the size came after the player, or the other way round
  _loadedUrl = url;
  // A load for an earlier address may still be waiting or trying again; left running, it could put
  // its model over the new one.
  _loading.Cancel();
  _loading = Load();
}

Task<> DefaultSkeletonInstantiationProcess::Load() {
  // The flag is never taken back, so only loads from before the first full buffer wait here.
  co_await Until([this] { return _trackingBufferReady; });
  const SkeletonModelTemplate model = co_await SkeletonPlayerDownloader::DownloadSkeleton(_loadedUrl);
  // Replaces the placeholder only now, with the model at hand. A failed download doesn't get here,
  // as the downloader goes on until it has one.
  _initInfos.SkeletonRenderer->SetModel(_initInfos.InstantiateModelCallback(DEFAULT_ID, model), ModelType::Online);
}

}  // namespace orlax
