#pragma once

#include "ui_kit/translations/MivoLocalizedBehaviour.h"

namespace orlax {

/// A recording. The application has no sound of its own; a build that has some brings its kind of this, and a source
/// that plays it.
class AudioClip {
 public:
  virtual ~AudioClip() = default;
};

class AudioSource : public Component {
 public:
  std::shared_ptr<AudioClip> clip;
};

/// The recording of an audio source, such as what is said in each language.
class MivoLocalizedAudio final : public MivoLocalizedBehaviour {
 public:
  std::optional<std::shared_ptr<AudioClip>> FallbackAudioClip;
  void UpdateLocalization() override {
    if (auto* source = Object().FindComponent<AudioSource>()) source->clip = DataOr(FallbackAudioClip, source->clip);
  }
};

}  // namespace orlax
