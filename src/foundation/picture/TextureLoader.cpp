/*
 * Turns a path into a shared texture: requests go through _loadedTextures by path, and LoadNew
 * does the download and the decoding.
 */
#include "foundation/picture/TextureLoader.h"

#include <utility>

#include "engine/render/Texture.h"
#include "foundation/picture/Utils.h"

namespace orlax {

Task<std::shared_ptr<Texture>> TextureLoader::Load(std::string p_path) {
  if (p_path.empty()) co_return nullptr;
  auto load = [this, p_path] { return LoadNew(p_path); };
  co_return co_await _loadedTextures.Get(p_path, std::move(load));
}

Task<std::shared_ptr<Texture>> TextureLoader::LoadNew(std::string p_path) {
  while (true) {
    // Asked before the download, which may fill the cache itself. Unreadable bytes that were
    // cached are dropped and asked for again; unreadable ones fresh from the web end the loop.
    const bool wasCached = _cache.HasData(p_path).has_value();
    const LoadResult file = co_await _downloads.Load(p_path);
    _unanswered.erase(p_path);
    if (file.mayComeLater) _unanswered.insert(p_path);
    if (!file.text) co_return nullptr;
    const std::shared_ptr<Texture> texture = co_await Utils::DecodeTexture(file.text);
    if (texture) co_return texture;
    _cache.Remove(p_path);
    if (!wasCached) co_return nullptr;  // otherwise the server may have a sound one
  }
}

}  // namespace orlax
