/*
 * Puts translated texts, fonts, sprites and materials into the components of an object.
 * UpdateLocalization runs on enabling, on a new key or new options, and whenever MivoLocalization
 * tells its handlers. Except in the drop-down, whose options bring their own fallbacks, what was
 * shown first is kept and returns when a key has no translation.
 */
#include "ui_kit/translations/MivoLocalizedBehaviour.h"

#include <algorithm>

#include "engine/interface/Dropdown.h"
#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

void MivoLocalizedBehaviour::SetTranslationName(std::string p_key) {
  _TranslationName = std::move(p_key);
  UpdateLocalization();
}

void MivoLocalizedRichText::UpdateLocalization() {
  auto* label = Object().FindComponent<Label>();
  if (!label) return;
  // Taken once and before the first Write; later the label shows a translation, which would then
  // pass for the original.
  if (!FallbackText) FallbackText = label->Text();
  if (!TranslationName().empty()) Write(*label, Translate(TranslationName(), *FallbackText));
}

void MivoLocalizedRichTextFont::UpdateLocalization() {
  if (auto* label = Object().FindComponent<Label>()) label->SetFont(DataOr(FallbackFont, label->Format().font));
}

void MivoLocalizedImage::UpdateLocalization() {
  if (auto* picture = Object().FindComponent<Picture>()) {
    picture->SetSprite(DataOr(FallbackSprite, picture->GetSprite()));
  }
}

void MivoLocalizedSprite::UpdateLocalization() {
  if (auto* renderer = Object().FindComponent<SpriteRenderer>()) {
    renderer->SetSprite(DataOr(FallbackSprite, renderer->GetSprite()));
  }
}

void MivoLocalizedMaterial::UpdateLocalization() {
  if (auto* renderer = Object().FindComponent<Renderer>()) {
    renderer->SetMaterial(DataOr(FallbackMaterial, renderer->SharedMaterial(Index)), Index);
  }
}

void MivoLocalizedDropdown::SetOptions(std::vector<Option> p_options) {
  _Options = std::move(p_options);
  UpdateLocalization();
}

void MivoLocalizedDropdown::UpdateLocalization() {
  auto* dropdown = Object().FindComponent<Dropdown>();
  if (!dropdown) return;
  std::vector<std::string> texts;
  if (!_Options.empty()) texts = dropdown->Options();
  // With three options in the drop-down and two here, the first two are replaced and the third
  // stays. With one there and two here, the list grows to two.
  texts.resize(std::max(texts.size(), _Options.size()));
  std::ranges::transform(_Options, texts.begin(), [](const Option& p_option) {
    return Translate(p_option.StringTranslationName, p_option.FallbackText);
  });
  // Equal texts leave the drop-down untouched.
  if (texts != dropdown->Options()) dropdown->SetOptions(std::move(texts));
}

}  // namespace orlax
