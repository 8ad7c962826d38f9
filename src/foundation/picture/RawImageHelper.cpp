/*
 * Fits an element to the shape of its texture by setting the ratio on an AspectFitter beside the
 * picture.
 */
#include "foundation/picture/RawImageHelper.h"

#include <utility>

#include "engine/interface/Picture.h"
#include "engine/render/Texture.h"

namespace orlax {

void RawImageHelper::SizeToParent() {
  Ref<AspectFitter> fitter = GetComponent<AspectFitter>();
  // A fitter that is already there keeps its mode; _aspectMode goes only to one made here.
  if (!fitter) {
    fitter = Object().AddComponent<AspectFitter>();
    fitter->SetMode(_aspectMode);
  }
  const Ref<Picture> image = GetComponent<Picture>();
  const auto texture = image ? image->GetTexture() : nullptr;
  // In whole numbers 1920 / 1080 would be 1 instead of 1.78.
  if (texture) fitter->SetRatio(static_cast<float>(texture->Width()) / static_cast<float>(texture->Height()));
}

void RawImageHelper::SetTexture(std::shared_ptr<Texture> p_texture) {
  if (!p_texture) return;
  GetComponent<Picture>()->SetTexture(std::move(p_texture));
  SizeToParent();
}

}  // namespace orlax
