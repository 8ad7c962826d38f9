#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "foundation/QuillmarSingleton.h"
#include "ui_kit/translations/TranslationsApiManager.h"

namespace orlax {

class MivoLanguageJSON;
class MivoSource;
class MivoToken;
struct MivoTranslation;

/// A language by its English name, and the names by which the device may know it: "French", "fr-FR".
struct MivoLanguage {
  std::string Name;
  std::vector<std::string> Cultures;
};

/// Shows something translated, and does so again when it is told to.
class ILocalizationHandler {
 public:
  virtual ~ILocalizationHandler() = default;
  virtual void UpdateLocalization() = 0;
};

/// The current language, and the tables of all texts in it. They are made anew from all sources when one of them
/// changes; then `OnLocalizationChanged` is raised, and every enabled ILocalizationHandler writes itself again.
///
/// Code that only wants texts uses `Translate` and TranslationsApiManager.
class MivoLocalization final : public QuillmarSingleton<MivoLocalization> {
 public:
  /// What tells the language of the person.
  enum class DetectType { None, SystemLanguage, CurrentCulture, CurrentUICulture };
  DetectType DetectLanguage = DetectType::SystemLanguage;
  /// Remembers the language that was chosen, and takes it in the next run.
  bool SaveLanguage = false;

  /// The latest language with a name has it.
  static void AddLanguage(std::string p_name, std::vector<std::string> p_cultures);
  static bool LanguageExists(std::string_view p_name) { return TryGetLanguage(p_name) != nullptr; }
  /// Null when there is none.
  static const MivoLanguage* TryGetLanguage(std::string_view p_name);

  // --- The language

  static const std::string& CurrentLanguage();
  /// What is shown stays until the texts of the new language are there.
  static void SetCurrentLanguage(const std::string& p_language);
  /// Chooses the language by the rules above, among those of the project.
  static void UpdateCurrentLanguage();
  /// Forgets the language that was saved; the present one stays.
  static void ClearSave();
  static bool CurrentLanguageIsRTL();
  static std::string CurrentCultureInfo();
  /// The file of a language; none when the scene has none.
  static Ref<MivoLanguageJSON> FindLanguageFile(std::string_view p_language);

  // --- Texts

  static const MivoTranslation* GetTranslation(std::string_view p_key);
  /// The fallback when there is no text. With `p_format`, tokens are replaced by their values, in either of the two.
  static std::string GetTranslationText(std::string_view p_key, std::string_view p_fallback, bool p_format);
  static std::string GetSecurityLanguageTranslationText(std::string_view p_key, std::string_view p_fallback,
                                                        bool p_format);
  /// Replaces "{name}" by the value of that token. An unknown one stays as it is.
  static std::string FormatText(std::string_view p_text);
  static Event<>& OnLocalizationChanged();

  // --- Tokens. A value that is set for an unknown name makes the token, if that is allowed.

  static Ref<MivoToken> FindToken(std::string_view p_name);
  static void SetToken(const std::string& p_name, std::string p_value, bool p_allowCreation = true);
  /// The value is the text of a key, in whatever language is shown.
  static void SetDynamicToken(const std::string& p_name, std::string p_key, bool p_allowCreation = true);
  static std::string GetToken(std::string_view p_name, std::string_view p_default = {});

  // --- For sources

  static void AddSource(MivoSource& p_source);
  static void RemoveSource(const MivoSource& p_source);
  /// Phrases and tokens below an object count though it isn't active. A phrase of the scene wins over one of these.
  static void AddTemplate(SceneObject& p_root);
  /// The place of a key in the table that is being made; null for an empty key.
  static MivoTranslation* RegisterTranslation(const std::string& p_key);
  static MivoTranslation* RegisterSecurityTranslation(const std::string& p_key);
  static void RegisterToken(MivoToken& p_token);
  /// All sources load again at their next use.
  static void ClearLoadedTranslations();
  /// Makes the tables anew, if that is due or forced.
  static void UpdateTranslations(bool p_force);
  /// The same in the next frame.
  static void DelayUpdateTranslations();
  /// Shows everything translated again, from the tables as they are.
  static void UpdateHandlers();

  void OnEnable() override { DelayUpdateTranslations(); }
  /// From then on there are no texts, only fallbacks.
  void OnDisable() override;
  void OnStep() override { UpdateTranslations(false); }

 private:
  static void TakeLanguage(const std::string& p_language);
};

}  // namespace orlax
