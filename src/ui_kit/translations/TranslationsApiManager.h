#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/EnumNames.h"
#include "engine/core/Event.h"
#include "foundation/QuillmarSingleton.h"

namespace orlax {

class MivoLanguageJSON;

/// Brings the texts of the application in the person's language. The start sets it up, in this order:
///
///   using Translations = TranslationsApiManager;
///   Translations::SetTranslationsConfig({"English", {"English", "French", "Arabic"}});
///   Translations::BuildApi({Translations::FileLocationType::Url, "https://…/FrenchTranslations.txt"});
///   co_await Until([] { return Translations::AreTranslationsReady(true, true); });
///
/// and everybody reads them with `Translate` and `Write`, see TranslationsExtensions.h. Where no service stands in the
/// scene, nothing is loaded and keys stand for their texts.
class TranslationsApiManager final : public QuillmarSingleton<TranslationsApiManager> {
 public:
  /// Languages by their English names.
  struct TranslationsConfig {
    std::string DefaultLanguage;
    std::vector<std::string> Languages;
  };
  enum class FileLocationType {
    Assets,  // the text that a language was given in the scene
    Url,     // the address, else the copy of the last download, else the file delivered with the application
    Relative_To_Streaming_Assets  // the file delivered with the application
  };
  /// Where the file of one language comes from.
  struct TranslationsPathInfos {
    FileLocationType Type = FileLocationType::Assets;
    std::string Path = {};     // an address
    std::string Version = {};  // for whoever builds the address
    bool operator==(const TranslationsPathInfos&) const = default;
  };
  /// Keys whose delivered texts are those of others: "ExtraTime_Full" says what "Overtime_Full" does.
  using Replacements = std::vector<std::pair<std::string_view, std::string_view>>;
  enum class LoadingStatus { NotLoaded, LoadedOnline, LoadedCache, LoadedLocal, Fail };

  /// Chooses the language: the device's, when the application has it, else the default one. Any language will do; see
  /// MivoLanguageJSON about where its texts come from.
  static void SetTranslationsConfig(TranslationsConfig p_config);
  /// A second set of texts, for what can't be written in some languages. Only loaded when `CheckSecurityLanguage` finds
  /// that the current language is one of these.
  static void SetSecurityLanguage(TranslationsPathInfos p_location, std::string p_language,
                                  std::vector<std::string> p_languagesInNeed);
  /// For what some matches call otherwise. A service that has words of its own still has the last one. Before
  /// `BuildApi`.
  static void SetReplacements(Replacements p_replacements);
  /// Loads the current language's texts from there.
  static void BuildApi(TranslationsPathInfos p_location);
  static void CheckSecurityLanguage();
  static void LoadSecurityLanguage(const std::string& p_language);
  /// Those that aren't written in Latin letters.
  static void SetOtherAlphabetLanguages(std::vector<std::string> p_languages);
  static const std::vector<std::string>& OtherAlphabetLanguages();

  /// Changes the language while the application runs. What stands on the screen changes at once when the new texts are
  /// there, and stays as it is when they can't be had.
  static void UpdateCurrentLanguage(const std::string& p_language, TranslationsPathInfos p_location);
  /// Loads the texts again. Until they come, the old ones serve.
  static void ClearAndReloadTranslations();

  static const std::string& CurrentLanguage();
  static const TranslationsConfig& TranslationsInfos();
  static const Replacements& ReplacedTexts();
  static bool ProjectContainsLanguage(std::string_view p_language);
  static bool CurrentLanguageIsRTL();
  /// Such as "fr-FR".
  static std::string CurrentCultureInfo();
  /// A fresh download always counts, older texts only where the caller takes them.
  static bool AreTranslationsReady(bool p_allowFromLocal, bool p_allowFromCache);
  static LoadingStatus TranslationsLoadingStatus();

  /// The name of a language in another one: "French" in "German" is "Französisch". Empty when nobody knows.
  static std::string TranslateLanguage(const std::string& p_language, const std::string& p_writtenIn);

  // --- The list of keys in use, for translators. See WriteTranslationInFile.

  /// Called at once, and when the service starts: whether keys are listed in this run.
  static void RegisterToEnableWriteInFile(const Callback<bool>& p_callback);
  /// From the next start on.
  static void OnWriteTranslationsButtonClicked(bool p_show);
  static void OnSaveTranslations();

  void OnStart() override;

 private:
  friend class MivoLanguageJSON;
  /// Where the file of a language comes from; null while nobody has said.
  static const TranslationsPathInfos* LocationOf(const MivoLanguageJSON& p_file);
  Routine SaveTranslationsFile();
};
ORLAX_ENUM_NAMES(TranslationsApiManager::LoadingStatus, NotLoaded, LoadedOnline, LoadedCache, LoadedLocal, Fail)

}  // namespace orlax
