/*
 * Passes loading on to the downloads of the single instance; Init sets the limits of its cache and
 * the defaults of its downloads, where a count below 1 changes nothing.
 */
#include "foundation/cache/TextLoader.h"

#include <utility>

namespace orlax {

Task<LoadResult> TextLoader::Load(std::string p_path, LoadOptions p_options) {
  return Instance()->_downloads.Load(std::move(p_path), std::move(p_options));
}

void TextLoader::Init(int p_cacheMaxSize, int p_cacheAdmissibleSize, int p_timeBetweenCacheSizeCheck,
                      int p_defaultMaxLoadCount, int p_defaultTimeout) {
  _cache.SetLimits(p_cacheMaxSize, p_cacheAdmissibleSize, p_timeBetweenCacheSizeCheck);
  _downloads.SetMaxLoadCount(p_defaultMaxLoadCount);
  _downloads.SetTimeout(p_defaultTimeout);
}

}  // namespace orlax
