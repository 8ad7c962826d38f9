#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "foundation/ComponentCanFindAllRefs.h"
#include "ui_kit/translations/MivoLocalization.h"
#include "ui_kit/translations/MivoTranslation.h"

namespace orlax {

/// Base of the components that show what a key stands for, and follow the language. Each changes one thing of its own
/// object, and what that was at the start stays for keys without a translation.
class MivoLocalizedBehaviour : public ComponentCanFindAllRefs<std::string>, public ILocalizationHandler {
 public:
  const std::string& TranslationName() const { return _TranslationName; }
  /// Shown at once, also on an inactive object.
  void SetTranslationName(std::string p_key);

  bool CheckIfStatement(const std::string& p_key) const override { return p_key == _TranslationName; }
  void OnEnable() override { UpdateLocalization(); }

 protected:
  /// What the key stands for, when it is of that kind, else what the object showed before.
  template <class T>
  const T& DataOr(std::optional<T>& p_fallback, const T& p_shown) const {
    if (!p_fallback) p_fallback = p_shown;
    const MivoTranslation* translation = MivoLocalization::GetTranslation(_TranslationName);
    const T* data = translation ? std::get_if<T>(&translation->Data) : nullptr;
    return data ? *data : *p_fallback;
  }

 private:
  std::string _TranslationName;
};

/// The text of a label:
///
///   label.Object().AddComponent<MivoLocalizedRichText>().SetTranslationName("Retry_Btn");
class MivoLocalizedRichText final : public MivoLocalizedBehaviour {
 public:
  std::optional<std::string> FallbackText;  // an empty one stands for the key itself
  void UpdateLocalization() override;
};

/// The font of a label.
class MivoLocalizedRichTextFont final : public MivoLocalizedBehaviour {
 public:
  std::optional<Ref<Font>> FallbackFont;
  void UpdateLocalization() override;
};

// What is written in the scene stands on a canvas there, and is the text of a label, too.
using MivoLocalizedMeshText = MivoLocalizedRichText;
using MivoLocalizedMeshTextFont = MivoLocalizedRichTextFont;

/// The sprite of a picture.
class MivoLocalizedImage final : public MivoLocalizedBehaviour {
 public:
  std::optional<Sprite> FallbackSprite;
  void UpdateLocalization() override;
};

/// The sprite of a sprite renderer.
class MivoLocalizedSprite final : public MivoLocalizedBehaviour {
 public:
  std::optional<Sprite> FallbackSprite;
  void UpdateLocalization() override;
};

/// One of the materials of a mesh renderer.
class MivoLocalizedMaterial final : public MivoLocalizedBehaviour {
 public:
  explicit MivoLocalizedMaterial(int p_index = 0) : Index(p_index) {}

  const int Index;
  std::optional<std::shared_ptr<Material>> FallbackMaterial;
  void UpdateLocalization() override;
};

/// The options of a drop-down. If it has more of its own, the last ones stay.
class MivoLocalizedDropdown final : public Component, public ILocalizationHandler {
 public:
  struct Option {
    std::string StringTranslationName;
    std::string FallbackText = {};
  };
  void SetOptions(std::vector<Option> p_options);

  void UpdateLocalization() override;
  void OnEnable() override { UpdateLocalization(); }

 private:
  std::vector<Option> _Options;
};

}  // namespace orlax
