#pragma once

#include <memory>
#include <string>
#include <variant>

#include "engine/render/SpriteRenderer.h"

namespace orlax {

class AudioClip;
class Font;

/// What a key stands for in the present language: mostly a text.
struct MivoTranslation {
  using Content = std::variant<std::monostate, std::string, Sprite, Ref<Font>, std::shared_ptr<Material>,
                               std::shared_ptr<AudioClip>>;

  Content Data;
  bool Primary = false;  // of the current language, not of the secondary one
};

}  // namespace orlax
