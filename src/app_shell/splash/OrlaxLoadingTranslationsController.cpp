/*
 * Loads the texts twice: first those in the streaming assets, so that there are some before the
 * network is asked, then those at an address built from the remote configuration. The first call
 * also sets the languages, the replacements and the style. The second needs the remote
 * configuration to have been read, and doesn't return until the texts are ready or have failed.
 */
#include "app_shell/splash/OrlaxLoadingTranslationsController.h"

#include <algorithm>

#include "app_shell/config/OrlaxConfigManager.h"
#include "app_shell/config/RemoteConfig.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/loop/Waits.h"
#include "ui_kit/kit/WarmUp.h"
#include "ui_kit/styles/UIStylesAppliedConfiguration.h"
#include "ui_kit/translations/TranslationsApiManager.h"

namespace orlax {

namespace {

using Translations = TranslationsApiManager;

std::string AddressOf(const std::string& p_language) {
  const TranslationsOptions& remote = RemoteConfig::Current().LifeSaverOptions.translationsOptions;
  if (!remote.url.empty()) {
    return OrlaxConfigManager::BuildTranslationPathFromUrlVersionAndLanguage(remote.url, remote.version, p_language);
  }
  Log::Warning(
      "Couldn't get translation file path from URL, version and language from remote config. Using default path in "
      "Client SO");
  return OrlaxConfigManager::BuildTranslationPathFromLanguage(p_language);
}

}  // namespace

void OrlaxLoadingTranslationsController::LoadStreamingAssetsTranslations() {
  Translations::SetTranslationsConfig(OrlaxConfigManager::TranslationsInfos());
  Translations::SetOtherAlphabetLanguages(OtherAlphabetLanguages);
  Translations::SetReplacements(Replacements);
  // The style has just two alphabets, so a language that isn't in the scene's list counts as
  // European.
  const bool isOther = std::ranges::count(OtherAlphabetLanguages, Translations::CurrentLanguage()) > 0;
  UIStylesAppliedConfiguration::SetPlatformAndLanguage("Android", isOther ? "OtherAlphabet" : "European");
  Translations::BuildApi({Translations::FileLocationType::Relative_To_Streaming_Assets});
}

Task<std::string> OrlaxLoadingTranslationsController::LoadTranslations() {
  // A new address starts a download by itself; the same one again unless the texts are from there.
  Translations::BuildApi({Translations::FileLocationType::Url, AddressOf(Translations::CurrentLanguage())});
  using Status = Translations::LoadingStatus;
  const Status status = Translations::TranslationsLoadingStatus();
  // A Fail left from an earlier attempt at the same address has to be cleared, or the wait below
  // would end at once with the old failure.
  if (status != Status::NotLoaded && status != Status::LoadedOnline) Translations::ClearAndReloadTranslations();
  const auto hasFailed = [] { return Translations::TranslationsLoadingStatus() == Status::Fail; };
  // A failure has to end the wait too, as texts that failed might not become ready and the start
  // would hang until its watchdog steps in.
  co_await Until([&] { return Translations::AreTranslationsReady(true, true) || hasFailed(); });
  if (hasFailed()) throw Error("there are no texts in " + Translations::CurrentLanguage());
  WarmUpScreens();  // while the start goes on
  co_return NameOf(Translations::TranslationsLoadingStatus());
}

}  // namespace orlax
