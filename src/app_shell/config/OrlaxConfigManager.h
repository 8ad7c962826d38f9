#pragma once

#include <memory>
#include <string>

#include "engine/scene/Component.h"
#include "match_data/ClientAsset.h"
#include "match_data/DataApiBuilderOptions.h"
#include "ui_kit/translations/TranslationsApiManager.h"

namespace orlax {

class CameraTemplatesAsset;
struct LoadingScreenTemplatesAsset;
struct PitchTemplatesAsset;
struct SplashScreenTemplatesAsset;
struct TrackingTemplatesAsset;

/// What one build of the application is made with: its client, and what things look like.
struct RuntimeConfigAsset {
  std::shared_ptr<const ClientAsset> ClientConfig;
  std::string ConfigExtension;  // of the remote configuration's collection; empty for the common one
  std::shared_ptr<const SplashScreenTemplatesAsset> SplashScreenTemplates;
  std::shared_ptr<const LoadingScreenTemplatesAsset> LoadingScreenTemplates;
  std::shared_ptr<const TrackingTemplatesAsset> TrackingTemplates;
  std::shared_ptr<const PitchTemplatesAsset> PitchTemplates;
  std::shared_ptr<const CameraTemplatesAsset> CameraTemplates;
};

/// The way to all that was settled when the application was built. Without a configuration each question writes an
/// error line and gives a default.
namespace OrlaxConfigManager {

void Init(std::shared_ptr<const RuntimeConfigAsset> p_runtimeConfig);

/// Null before `Init`.
const std::shared_ptr<const ClientAsset>& ClientConfig();

DataSource DataApiSource();
Version DataApiVersion();
ConnectionOptions DataApiConnectionOptions();

std::shared_ptr<const CameraTemplatesAsset> CameraTemplates();
std::shared_ptr<const TrackingTemplatesAsset> TrackingTemplates();
std::shared_ptr<const PitchTemplatesAsset> PitchTemplates();
std::shared_ptr<const SplashScreenTemplatesAsset> SplashScreenTemplates();
std::shared_ptr<const LoadingScreenTemplatesAsset> LoadingScreenTemplates();

/// Off when there is no client.
orlax::AnalyticsConfig AnalyticsConfig();
/// The one logo when there is no client.
SplashScreenSettings SplashScreen();
/// The usual loading screen when there is no client.
LoadingScreenSettings LoadingScreen();
/// The end of the remote configuration's collection.
std::string BuildTypeSuffix();

/// Answers with an error status where the application may not be used; empty when nobody asks.
std::string RegionCheckUrl();

/// The languages that the client offers.
TranslationsApiManager::TranslationsConfig TranslationsInfos();

/// Where a language's texts lie in the client's own folder. A language that isn't offered gives the default one's.
std::string BuildTranslationPathFromLanguage(const std::string& p_language);
/// The same below another address. Version 0 and an empty folder name leave their parts out.
std::string BuildTranslationPathFromUrlVersionAndLanguage(const std::string& p_url, int p_version,
                                                          const std::string& p_language,
                                                          const std::string& p_folderName = {});

}  // namespace OrlaxConfigManager

/// Installs the configuration when it wakes, before anything in its scene starts.
class ConfigManagerLoader final : public Component {
 public:
  std::shared_ptr<const RuntimeConfigAsset> RuntimeConfigData;

  void OnWake() override { OrlaxConfigManager::Init(RuntimeConfigData); }
};

}  // namespace orlax
