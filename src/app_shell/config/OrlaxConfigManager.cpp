/*
 * Keeps the runtime asset and the client's configuration for the whole process and derives
 * settings from them. Init stores both; after that, the getters for settings read the client and
 * fall back to a default without one, mostly with an error line that names it. Templates and the
 * build suffix come from the runtime asset. Translation paths are put together from a base, a
 * folder, a version and a language that the client offers.
 */
#include "app_shell/config/OrlaxConfigManager.h"

#include <algorithm>
#include <utility>

#include "engine/core/Log.h"
#include "engine/core/ProcessWide.h"

namespace orlax {

namespace {

struct Configuration {
  std::shared_ptr<const RuntimeConfigAsset> runtime;
  std::shared_ptr<const ClientAsset> client;
};
ProcessWide<Configuration> s_configuration;

/// The client, or null after an error line that names what is taken in its place.
const ClientAsset* ClientOr(const char* p_default) {
  // Borrowed from the stored configuration and valid until another client replaces it, so the
  // callers copy what they need before they return.
  const ClientAsset* client = s_configuration->client.get();
  if (!client) Log::Error(std::string("ORLAX_LOGS ClientConfig is null => Default = ") + p_default);
  return client;
}

// The pointer to member chooses the kind of template, so one body serves all the getters below. A
// missing runtime asset is logged; a template that isn't set in it comes back as null without a
// line.
template <class T>
std::shared_ptr<const T> TemplatesOf(std::shared_ptr<const T> RuntimeConfigAsset::*p_member) {
  const RuntimeConfigAsset* runtime = s_configuration->runtime.get();
  if (!runtime) Log::Error("ORLAX_LOGS RuntimeConfig is null");
  return runtime ? runtime->*p_member : nullptr;
}

// "Data/", "Club", 3 and "French" give "Data/Translations/Club/3/FrenchTranslations.txt". An empty
// folder or a version of 0 or less leaves out its part. The base has to bring its own slash at the
// end, as none is added.
std::string TranslationPath(std::string p_base, const std::string& p_folder, int p_version,
                            const std::string& p_language) {
  p_base += "Translations/";
  if (!p_folder.empty()) p_base += p_folder + "/";
  if (p_version > 0) p_base += std::to_string(p_version) + "/";
  return p_base + p_language + "Translations.txt";
}

/// The language itself when the client offers it, else its default one.
std::string OfferedLanguage(const std::string& p_language) {
  const ClientAsset* client = s_configuration->client.get();
  // Without a client there is no list to check against, so the language is taken as it is.
  if (!client) return p_language;
  const TranslationsSettings& settings = client->AppConfig.Translations;
  // The names have to match exactly. If "English" and "French" are offered and "English" is the
  // default, then "German" gives "English", and so does "french".
  const bool isOffered =
      std::ranges::find(settings.AvailableLanguages, p_language) != settings.AvailableLanguages.end();
  return isOffered ? p_language : settings.DefaultLanguage;
}

}  // namespace

void OrlaxConfigManager::Init(std::shared_ptr<const RuntimeConfigAsset> p_runtimeConfig) {
  s_configuration->runtime = std::move(p_runtimeConfig);
  const auto& runtime = s_configuration->runtime;
  if (runtime && runtime->ClientConfig) {
    s_configuration->client = runtime->ClientConfig;
  } else {
    // Only the branch above writes the client, so one from an earlier call stays in place here.
    Log::Error("ORLAX_LOGS ClientConfig is null, please set it with SetClientSO");
  }
}

// Refers to the stored pointer itself, which may be null and changes with a later Init. Whoever
// needs the asset for longer should copy the pointer to share its ownership.
const std::shared_ptr<const ClientAsset>& OrlaxConfigManager::ClientConfig() {
  return s_configuration->client;
}

DataSource OrlaxConfigManager::DataApiSource() {
  const ClientAsset* client = ClientOr("the cloud database");
  // Two cases end in the default value: no client, which is logged, and a name that the enum
  // doesn't know, which isn't.
  return client ? EnumFromName<DataSource>(client->DataApiConfig.DataSource).value_or(DataSource()) : DataSource();
}

Version OrlaxConfigManager::DataApiVersion() {
  const ClientAsset* client = ClientOr("V1");
  return client ? EnumFromName<Version>(client->DataApiConfig.Version).value_or(Version()) : Version();
}

ConnectionOptions OrlaxConfigManager::DataApiConnectionOptions() {
  const ClientAsset* client = ClientOr("no connection");
  if (!client) return {};
  const OrlaxDataApiConfig& config = client->DataApiConfig;
  ConnectionOptions options;
  options.DatabaseUrl = config.DatabaseUrl;
  // Of the application ids, only the one for Android is used.
  options.AppId = config.AppIds.AndroidAppId;
  options.ApiKey = config.ApiKey;
  options.MessageSenderId = config.MessageSenderId;
  options.StorageBucket = config.StorageBucket;
  options.ProjectId = config.ProjectId;
  return options;
}

std::shared_ptr<const CameraTemplatesAsset> OrlaxConfigManager::CameraTemplates() {
  return TemplatesOf(&RuntimeConfigAsset::CameraTemplates);
}
std::shared_ptr<const TrackingTemplatesAsset> OrlaxConfigManager::TrackingTemplates() {
  return TemplatesOf(&RuntimeConfigAsset::TrackingTemplates);
}
std::shared_ptr<const PitchTemplatesAsset> OrlaxConfigManager::PitchTemplates() {
  return TemplatesOf(&RuntimeConfigAsset::PitchTemplates);
}
std::shared_ptr<const SplashScreenTemplatesAsset> OrlaxConfigManager::SplashScreenTemplates() {
  return TemplatesOf(&RuntimeConfigAsset::SplashScreenTemplates);
}
std::shared_ptr<const LoadingScreenTemplatesAsset> OrlaxConfigManager::LoadingScreenTemplates() {
  return TemplatesOf(&RuntimeConfigAsset::LoadingScreenTemplates);
}

AnalyticsConfig OrlaxConfigManager::AnalyticsConfig() {
  const ClientAsset* client = ClientOr("null");
  // The type needs its namespace here, because inside the class its name means this method.
  return client ? client->AppConfig.Analytics : orlax::AnalyticsConfig();
}

SplashScreenSettings OrlaxConfigManager::SplashScreen() {
  const ClientAsset* client = ClientOr("showSplashScreen true & Mode -> OneLogo");
  // Spelled out and not left to the struct's own defaults, so that it agrees with the error line:
  // shown, with one logo.
  return client ? client->AppConfig.SplashScreen : SplashScreenSettings{true, "one-logo", false};
}

LoadingScreenSettings OrlaxConfigManager::LoadingScreen() {
  const ClientAsset* client = ClientOr("the usual loading screen");
  return client ? client->AppConfig.LoadingScreen : LoadingScreenSettings();
}

std::string OrlaxConfigManager::BuildTypeSuffix() {
  // Depends on the runtime asset alone; without one the suffix is empty, and no error is logged.
  return s_configuration->runtime ? s_configuration->runtime->ConfigExtension : std::string();
}

std::string OrlaxConfigManager::RegionCheckUrl() {
  const ClientAsset* client = ClientOr("no region check");
  // An empty address stands for no check at all.
  return client ? client->AppConfig.RegionCheckUrl : std::string();
}

TranslationsApiManager::TranslationsConfig OrlaxConfigManager::TranslationsInfos() {
  const ClientAsset* client = ClientOr("English");
  const TranslationsSettings settings = client ? client->AppConfig.Translations : TranslationsSettings();
  return {settings.DefaultLanguage, settings.AvailableLanguages};
}

std::string OrlaxConfigManager::BuildTranslationPathFromLanguage(const std::string& p_language) {
  const ClientAsset* client = ClientOr("the application's folder");
  const TranslationsSettings settings = client ? client->AppConfig.Translations : TranslationsSettings();
  // The folder counts only for an internal project. Otherwise a FolderName that is set is still
  // left out of the path.
  const std::string folder = settings.IsInternalProject ? settings.FolderName : std::string();
  // The language is checked last, so a path is built even for one that isn't offered; it then
  // leads to the default language's file.
  return TranslationPath(settings.Path, folder, settings.Version, OfferedLanguage(p_language));
}

// Base, version and folder come from the caller and not from the client's settings. Only the
// language is still checked against what the client offers.
std::string OrlaxConfigManager::BuildTranslationPathFromUrlVersionAndLanguage(const std::string& p_url, int p_version,
                                                                              const std::string& p_language,
                                                                              const std::string& p_folderName) {
  return TranslationPath(p_url, p_folderName, p_version, OfferedLanguage(p_language));
}

}  // namespace orlax
