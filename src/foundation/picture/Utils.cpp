#include "foundation/picture/Utils.h"

#include <algorithm>
#include <cstdint>
#include <utility>

#include "engine/core/Log.h"
#include "engine/input/Input.h"
#include "engine/interface/Pointers.h"
#include "engine/network/Http.h"
#include "engine/render/Texture.h"
#include "engine/scene/Layers.h"

namespace orlax {

bool Utils::IsPointerOverUIObject(int p_maxUIElements, bool p_considerIgnored, int p_additionalLayerToIgnore) {
  const Vector2 position = Input::Current().PointerPosition().value_or(Vector2());
  const std::vector<TouchHit> hits = Pointers::HitsAt(position);
  return std::ranges::count_if(hits, [&](const TouchHit& p_hit) {
           return p_considerIgnored ||
                  (p_hit.layer != Layers::IgnoreRaycast && p_hit.layer != p_additionalLayerToIgnore);
         }) > p_maxUIElements;
}

Task<std::shared_ptr<Texture>> Utils::DecodeTexture(std::string p_data) {
  auto decode = [data = std::move(p_data)] {
    return Image::Decode({reinterpret_cast<const std::uint8_t*>(data.data()), data.size()});
  };
  std::optional<Image> image = co_await OnWorker(std::move(decode));
  if (!image) co_return nullptr;
  co_return std::make_shared<Texture>(std::move(*image));
}

Task<std::shared_ptr<Texture>> Utils::GetTexture(std::string p_url, int p_timeoutInSec) {
  HttpRequest request(p_url, p_timeoutInSec);
  HttpResponse answer = co_await Http::Send(std::move(request));
  std::shared_ptr<Texture> texture;
  if (answer.Succeeded()) {
    texture = co_await DecodeTexture(std::move(answer.body));
    answer.error = "not a picture";
  }
  if (!texture) Log::Info(answer.error + " at path " + p_url + ".");
  co_return texture;
}

}  // namespace orlax
