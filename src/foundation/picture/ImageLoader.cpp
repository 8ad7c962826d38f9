#include "foundation/picture/ImageLoader.h"

#include <utility>

#include "engine/core/Error.h"
#include "engine/interface/Picture.h"
#include "foundation/picture/RawImageHelper.h"

namespace orlax {

namespace {

void Show(Picture& p_image, std::shared_ptr<Texture> p_texture) {
  p_image.SetTexture(std::move(p_texture));
  if (const Ref<RawImageHelper> helper = p_image.GetComponent<RawImageHelper>()) helper->SizeToParent();
}

}  // namespace

void ImageLoader::LoadInto(Picture& p_image, std::string p_path, std::shared_ptr<Texture> p_placeHolder,
                           Callback<bool> p_callback, TextureType p_textureType) {
  if (!p_placeHolder) throw ArgumentError("Placeholder image can't be null");
  const Ref<ImageLoader> loader = Instance();
  auto& requests = loader->_requests;
  std::erase_if(requests, [](const auto& p_entry) { return p_entry.second.IsEmpty(); });
  requests.erase(p_image.InstanceId());
  if (!p_image.GetTexture()) Show(p_image, p_placeHolder);
  const Task<> request =
      loader->Load(p_image, std::move(p_path), std::move(p_placeHolder), std::move(p_callback), p_textureType);
  requests[p_image.InstanceId()].Add(request);
}

Task<> ImageLoader::Load(Ref<Picture> p_image, std::string p_path, std::shared_ptr<Texture> p_placeHolder,
                         Callback<bool> p_callback, TextureType p_textureType) {
  const std::shared_ptr<Texture> texture = co_await GetLoader(p_textureType).Load(std::move(p_path));
  if (p_image) Show(*p_image, texture ? texture : p_placeHolder);
  p_callback(!texture);
}

void ImageLoader::SetTimeout(int p_timeout, TextureType p_textureType) {
  if (p_timeout > 0) Instance()->GetLoader(p_textureType).SetTimeout(p_timeout);
}

void ImageLoader::SetMaxLoadCount(int p_count, TextureType p_textureType) {
  Instance()->GetLoader(p_textureType).SetMaxLoadCount(p_count);
}

void ImageLoader::Init(int p_cacheMaxSize, int p_cacheAdmissibleSize, int p_timeBetweenCacheSizeCheck,
                       int p_defaultMaxLoadCount, int p_defaultTimeout) {
  _cache.SetLimits(p_cacheMaxSize, p_cacheAdmissibleSize, p_timeBetweenCacheSizeCheck);
  for (TextureLoader& loader : _loaders) {
    loader.SetMaxLoadCount(p_defaultMaxLoadCount);
    loader.SetTimeout(p_defaultTimeout);
  }
}

}  // namespace orlax
