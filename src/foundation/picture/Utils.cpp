/*
 * Helpers for points of the screen and for pictures. Both touch tests come down to counting the
 * targets under one point. GetTexture hands the bytes that it downloads to DecodeTexture, which
 * takes bytes from elsewhere, too.
 */
#include "foundation/picture/Utils.h"

#include <algorithm>
#include <cstdint>
#include <utility>

#include "engine/core/Log.h"
#include "engine/input/Input.h"
#include "engine/interface/Pointers.h"
#include "engine/network/Http.h"
#include "engine/render/Screen.h"
#include "engine/render/Texture.h"
#include "engine/scene/Layers.h"

namespace orlax {

Vector2 ToScreenRatio(Vector2 p_position) {
  const Screen& screen = Screen::Current();
  // On a screen 1000 pixels wide, x = 750 gives 2 * 750 / 1000 - 1 = 0.5.
  return {2 * p_position.x / static_cast<float>(screen.Width()) - 1,
          2 * p_position.y / static_cast<float>(screen.Height()) - 1};
}

bool Utils::IsPointerOverUIObject(int p_maxUIElements, bool p_considerIgnored, int p_additionalLayerToIgnore) {
  const Vector2 position = Input::Current().PointerPosition().value_or(Vector2());
  return IsPointOverUIObject(position, p_maxUIElements, p_considerIgnored, p_additionalLayerToIgnore);
}

bool Utils::IsPointOverUIObject(Vector2 p_position, int p_maxUIElements, bool p_considerIgnored,
                                int p_additionalLayerToIgnore) {
  const std::vector<TouchHit> hits = Pointers::HitsAt(p_position);
  // With a limit of 0 one counted target is enough; with 1 it takes two.
  return std::ranges::count_if(hits, [&](const TouchHit& p_hit) {
           return p_considerIgnored ||
                  (p_hit.layer != Layers::IgnoreRaycast && p_hit.layer != p_additionalLayerToIgnore);
         }) > p_maxUIElements;
}

Task<std::shared_ptr<Texture>> Utils::DecodeTexture(std::shared_ptr<const std::string> p_data) {
  // The closure shares ownership of the bytes, so they last while the worker reads them, even when
  // the caller lets go.
  auto decode = [data = std::move(p_data)] {
    return Image::Decode({reinterpret_cast<const std::uint8_t*>(data->data()), data->size()});
  };
  std::optional<Image> image = co_await OnWorker(decode);
  if (!image) co_return nullptr;
  co_return std::make_shared<Texture>(std::move(*image));
}

Task<std::shared_ptr<Texture>> Utils::GetTexture(std::string p_url, int p_timeoutInSec) {
  HttpRequest request(p_url, p_timeoutInSec);
  HttpResponse answer = co_await Http::Send(std::move(request));
  std::shared_ptr<Texture> texture;
  if (answer.Succeeded()) {
    texture = co_await DecodeTexture(std::make_shared<const std::string>(std::move(answer.body)));
    // Reaches the log only when decoding gave no texture; a failed request keeps its own error.
    answer.error = "not a picture";
  }
  if (!texture) Log::Info(answer.error + " at path " + p_url + ".");
  co_return texture;
}

}  // namespace orlax
