/*
 * Stands between the application and MivoLocalization: the static calls keep their settings in
 * s_settings, and MivoLocalization is told to load and look up. LocationOf tells a language file
 * where its texts come from, by the places and the security flag set here, so these change before
 * UpdateTranslations is called. SetTranslationsConfig has to precede BuildApi, which ties its
 * place to the language that is current by then. The last part lists the keys in use: a marker
 * file, written in one run, turns the listing on when the service starts again.
 */
#include "ui_kit/translations/TranslationsApiManager.h"

#include <algorithm>

#include "engine/files/Device.h"
#include "engine/files/Files.h"
#include "engine/loop/Waits.h"
#include "ui_kit/translations/LanguageTranslations.h"
#include "ui_kit/translations/MivoLanguageJSON.h"
#include "ui_kit/translations/MivoLocalization.h"
#include "ui_kit/translations/TranslationsExtensions.h"
#include "ui_kit/translations/TranslationsTemplate.h"
#include "ui_kit/translations/WriteTranslationInFile.h"

namespace orlax {

namespace {

using Location = TranslationsApiManager::TranslationsPathInfos;

// Kept apart from the component, so that the static calls can fill it before a service stands in
// the scene.
struct Settings {
  TranslationsApiManager::TranslationsConfig infos;
  std::optional<Location> path;
  std::string pathLanguage;  // whose file stands there
  std::optional<Location> securityPath;
  std::string securityLanguage;
  std::vector<std::string> languagesInNeed;
  std::vector<std::string> otherAlphabetLanguages;
  TranslationsApiManager::Replacements replacements;
  Event<bool> enableWriteInFile;
};
ProcessWide<Settings> s_settings;

// Sets the place of one language's file. The same place for the same language changes nothing, so
// its loaded texts stay; otherwise the file is told that they are out of date.
void SetPath(Location p_location, const std::string& p_language) {
  Settings& settings = *s_settings;
  if (settings.path == p_location && settings.pathLanguage == p_language) return;
  settings.path = std::move(p_location);
  settings.pathLanguage = p_language;
  if (const auto file = MivoLocalization::FindLanguageFile(p_language)) file->ClearLoadedTranslations();
}

}  // namespace

// --- Setting up

void TranslationsApiManager::SetTranslationsConfig(TranslationsConfig p_config) {
  s_settings->infos = std::move(p_config);
  // Without a service there is no object to hang language files on; the configuration is kept all
  // the same.
  if (const auto service = Instance()) {
    for (const std::string& language : s_settings->infos.Languages) {
      // Languages that the template brought, or an earlier call added, don't get a second file.
      if (MivoLocalization::FindLanguageFile(language)) continue;
      const DeviceInfo& device = Device();
      // Only the device's own language has a known culture here; the others are added with an
      // empty list.
      AddLanguageFile(service->Object(), language,
                      device.language == language ? std::vector{device.culture} : std::vector<std::string>());
    }
  }
  // Comes after the loop, so that the languages just added can be chosen too.
  MivoLocalization::UpdateCurrentLanguage();
}

void TranslationsApiManager::SetSecurityLanguage(TranslationsPathInfos p_location, std::string p_language,
                                                 std::vector<std::string> p_languagesInNeed) {
  // Nothing is loaded yet: these wait for CheckSecurityLanguage to compare the current language
  // with the list.
  s_settings->securityPath = std::move(p_location);
  s_settings->securityLanguage = std::move(p_language);
  s_settings->languagesInNeed = std::move(p_languagesInNeed);
}

void TranslationsApiManager::SetReplacements(Replacements p_replacements) {
  s_settings->replacements = std::move(p_replacements);
}

void TranslationsApiManager::BuildApi(TranslationsPathInfos p_location) {
  SetPath(std::move(p_location), CurrentLanguage());
  MivoLocalization::UpdateTranslations(true);
}

void TranslationsApiManager::CheckSecurityLanguage() {
  if (std::ranges::count(s_settings->languagesInNeed, CurrentLanguage())) {
    LoadSecurityLanguage(s_settings->securityLanguage);
  }
}

void TranslationsApiManager::LoadSecurityLanguage(const std::string& p_language) {
  const auto file = MivoLocalization::FindLanguageFile(p_language);
  if (!file) return;
  // Raised before the update, because LocationOf gives the security place only to a file with this
  // flag.
  file->IsSecurityLanguage = true;
  MivoLocalization::UpdateTranslations(true);
}

void TranslationsApiManager::SetOtherAlphabetLanguages(std::vector<std::string> p_languages) {
  s_settings->otherAlphabetLanguages = std::move(p_languages);
}

const std::vector<std::string>& TranslationsApiManager::OtherAlphabetLanguages() {
  return s_settings->otherAlphabetLanguages;
}

const TranslationsApiManager::TranslationsPathInfos* TranslationsApiManager::LocationOf(
    const MivoLanguageJSON& p_file) {
  const Settings& settings = *s_settings;
  // The flag goes before the language: a flagged file never gets the ordinary place, and gets null
  // if no security place was set.
  if (p_file.IsSecurityLanguage) return settings.securityPath ? &*settings.securityPath : nullptr;
  if (!settings.path) return nullptr;
  static const Location shipped{FileLocationType::Relative_To_Streaming_Assets};
  // The place set belongs to one language. If it was set for "French", the file for "English" gets
  // the delivered texts instead of the French address.
  return settings.pathLanguage == p_file.Language ? &*settings.path : &shipped;
}

// --- Changes

void TranslationsApiManager::UpdateCurrentLanguage(const std::string& p_language, TranslationsPathInfos p_location) {
  // Lowered first, as the new language may be the security language itself, and LocationOf would
  // then send it to the security place. CheckSecurityLanguage raises the flag again below if the
  // new language needs it.
  if (const auto security = MivoLocalization::FindLanguageFile(s_settings->securityLanguage)) {
    security->IsSecurityLanguage = false;
  }
  // Set before the language changes, so that LocationOf already answers with the new place for
  // whatever the change loads.
  SetPath(std::move(p_location), p_language);
  MivoLocalization::SetCurrentLanguage(p_language);
  MivoLocalization::UpdateTranslations(false);  // in case only the place is new
  CheckSecurityLanguage();
}

void TranslationsApiManager::ClearAndReloadTranslations() {
  MivoLocalization::ClearLoadedTranslations();
  MivoLocalization::UpdateTranslations(true);
}

// --- Questions

const std::string& TranslationsApiManager::CurrentLanguage() {
  return MivoLocalization::CurrentLanguage();
}

const TranslationsApiManager::TranslationsConfig& TranslationsApiManager::TranslationsInfos() {
  return s_settings->infos;
}

const TranslationsApiManager::Replacements& TranslationsApiManager::ReplacedTexts() {
  return s_settings->replacements;
}

bool TranslationsApiManager::ProjectContainsLanguage(std::string_view p_language) {
  return std::ranges::count(s_settings->infos.Languages, p_language) > 0;
}

bool TranslationsApiManager::CurrentLanguageIsRTL() {
  return MivoLocalization::CurrentLanguageIsRTL();
}

std::string TranslationsApiManager::CurrentCultureInfo() {
  return MivoLocalization::CurrentCultureInfo();
}

bool TranslationsApiManager::AreTranslationsReady(bool p_allowFromLocal, bool p_allowFromCache) {
  const LoadingStatus status = TranslationsLoadingStatus();
  // NotLoaded and Fail give false whatever the caller allows; with both arguments false only
  // LoadedOnline will do.
  return status == LoadingStatus::LoadedOnline || (status == LoadingStatus::LoadedLocal && p_allowFromLocal) ||
         (status == LoadingStatus::LoadedCache && p_allowFromCache);
}

TranslationsApiManager::LoadingStatus TranslationsApiManager::TranslationsLoadingStatus() {
  // Looks at the current language's file alone; the state of the security texts doesn't count.
  const auto file = MivoLocalization::FindLanguageFile(CurrentLanguage());
  return file ? file->Status() : LoadingStatus::NotLoaded;
}

std::string TranslationsApiManager::TranslateLanguage(const std::string& p_language, const std::string& p_writtenIn) {
  const std::string key = "Language_" + p_language;
  const std::string translated = Translate(key);
  // A key without a text comes back as itself, which is how a missing name is noticed. The
  // comparison holds although Translate raises the first letter, since "Language_" already begins
  // with a capital. Only then does the built-in table answer.
  return translated == key ? std::string(LanguageTranslations::TranslateLanguage(p_language, p_writtenIn)) : translated;
}

// --- The list of keys

namespace {
std::filesystem::path MarkerPath() {
  return Files::PersistentFolder() / "WriteTranslations.dat";
}
}  // namespace

void TranslationsApiManager::RegisterToEnableWriteInFile(const Callback<bool>& p_callback) {
  // Before OnStart this is the answer so far; the event brings the final one.
  p_callback(WriteTranslationInFile::IsEnabled());
  s_settings->enableWriteInFile.Add(p_callback);
}

void TranslationsApiManager::OnWriteTranslationsButtonClicked(bool p_show) {
  if (p_show) {
    // Empty, because OnStart only asks whether the file exists.
    Files::Write(MarkerPath(), std::string_view());
  } else {
    // A marker that is already gone is no error for remove.
    std::filesystem::remove(MarkerPath());
  }
}

void TranslationsApiManager::OnSaveTranslations() {
  WriteTranslationInFile::Write();
}

void TranslationsApiManager::OnStart() {
  std::error_code ignored;  // the folder may be somebody else's
  // With the error code, exists gives false instead of throwing, so a folder that can't be read
  // leaves the listing off and the start goes on.
  if (std::filesystem::exists(MarkerPath(), ignored)) {
    WriteTranslationInFile::Enable();
    StartRoutine(SaveTranslationsFile());
  }
  // Raised after Enable, so that those who registered earlier and were told false now hear the
  // true state.
  s_settings->enableWriteInFile.Raise(WriteTranslationInFile::IsEnabled());
}

// Saves the list in the background, five seconds after each attempt. An Error is logged and
// doesn't end the loop, so a later round can still succeed.
Routine TranslationsApiManager::SaveTranslationsFile() {
  while (true) {
    co_await Seconds(5);
    try {
      WriteTranslationInFile::Write();
    } catch (const Error& fault) {
      Log::Warning(fault.what());
    }
  }
}

}  // namespace orlax
