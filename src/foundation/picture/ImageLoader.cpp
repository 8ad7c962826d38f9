/*
 * Loads textures into pictures and shows the placeholder where none comes. LoadInto puts one
 * request per picture into _requests, in place of an earlier one. Load repeats Ask until a texture
 * has come or the texture loader expects none later. The callback hears of the first answer, with
 * true for a failure, and after that only of a success.
 */
#include "foundation/picture/ImageLoader.h"

#include <functional>
#include <utility>

#include "engine/core/Error.h"
#include "engine/interface/Picture.h"
#include "engine/loop/AskAgain.h"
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
  // Drops entries with nothing left in them, so that the map doesn't grow with each picture that
  // was ever loaded.
  std::erase_if(requests, [](const auto& p_entry) { return p_entry.second.IsEmpty(); });
  requests.erase(p_image.InstanceId());
  // A picture that shows something already keeps it until the first answer.
  if (!p_image.GetTexture()) Show(p_image, p_placeHolder);
  const Task<> request =
      loader->Load({p_image, std::move(p_path), std::move(p_placeHolder), std::move(p_callback), p_textureType});
  requests[p_image.InstanceId()].Add(request);
}

Task<> ImageLoader::Load(Request p_request) {
  // The request lives in this task, so what Ask notes in it lasts from one attempt to the next.
  const auto ask = [&] { return Ask(p_request); };
  co_await AskUntil(std::identity(), ask);
}

Task<bool> ImageLoader::Ask(Request& p_request) {
  const Ref<Picture>& image = p_request.image;
  if (p_request.wasAnswered) {
    // Only repeated attempts wait until the picture can be seen; the first one runs for an
    // inactive picture too. A picture that has ended stops the wait and the request.
    co_await Until([&] { return !image || image->IsActiveAndEnabled(); });
    if (!image) co_return true;
  }
  TextureLoader& loader = GetLoader(p_request.textureType);
  const std::shared_ptr<Texture> texture = co_await loader.Load(p_request.path);
  // Worked out before the callback, after which the loader may be gone.
  const bool isOver = texture || !loader.MayComeLater(p_request.path);
  // Later failures stay silent: after failure, failure, success the callback has got true and then
  // false.
  if (!std::exchange(p_request.wasAnswered, true) || texture) {
    if (image) Show(*image, texture ? texture : p_request.placeHolder);
    p_request.callback(!texture);  // may end this loader
  }
  co_return isOver;
}

void ImageLoader::SetTimeout(int p_timeout, TextureType p_textureType) {
  // Below 1 the present timeout stays; Init hands its value on unchecked.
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
