#pragma once

#include <string>
#include <vector>

#include "engine/scene/Component.h"

namespace orlax {

/// Gets the texts of the person's language for a scene that opens without the splash, from the client's own folder.
/// Nobody waits for them: texts that are on the screen change when they come.
class LoadLanguagesManager final : public Component {
 public:
  /// Those that aren't written in Latin letters. Set by the scene.
  std::vector<std::string> OtherAlphabetLanguages;

  void OnWake() override;
};

}  // namespace orlax
