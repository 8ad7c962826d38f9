#pragma once

#include <memory>
#include <set>
#include <string>

#include "foundation/cache/CachedDownloads.h"
#include "foundation/cache/SharedResources.h"

namespace orlax {

class Texture;

/// Loads pictures from the web, a few at a time. All who ask for the same one share its texture, for as long as one of
/// them keeps it.
class TextureLoader final : public Referable {
 public:
  /// Downloads of the same name take turns.
  TextureLoader(std::string p_name, Cache& p_cache)
      : _cache(p_cache), _downloads(std::move(p_name), p_cache, CachedDownloads::NoCache::Ignore) {}
  ~TextureLoader() override { EndReferences(); }

  /// Null when there is no such picture, or none that can be read.
  Task<std::shared_ptr<Texture>> Load(std::string p_path);
  /// After a null: only the network or the server had trouble.
  bool MayComeLater(const std::string& p_path) const { return _unanswered.contains(p_path); }

  /// Numbers below 1 are ignored.
  void SetMaxLoadCount(int p_count) { _downloads.SetMaxLoadCount(p_count); }
  /// Seconds for each download, or 0.
  void SetTimeout(int p_timeout) { _downloads.SetTimeout(p_timeout); }

 private:
  Task<std::shared_ptr<Texture>> LoadNew(std::string p_path);

  Cache& _cache;
  CachedDownloads _downloads;
  SharedResources<Texture> _loadedTextures;  // by path
  std::set<std::string> _unanswered;         // the paths
};

}  // namespace orlax
