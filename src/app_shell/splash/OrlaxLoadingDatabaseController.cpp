/*
 * Opens the match database, reads the remote configuration from it and sizes the caches by what it
 * says. InitDatabase has to succeed before LoadRemoteConfig, which in turn fills the RemoteConfig
 * that OnRemoteConfigReady reads. Failures are thrown as exceptions, for the caller to show.
 * ResetBeforeRetry drops the data but not the database object, so a later attempt can go on with
 * the one already built.
 */
#include "app_shell/splash/OrlaxLoadingDatabaseController.h"

#include <memory>
#include <utility>

#include "app_shell/config/OrlaxConfigManager.h"
#include "app_shell/config/RemoteConfig.h"
#include "app_shell/debug/DebugOptionsController.h"
#include "app_shell/splash/PreloadSceneManager.h"
#include "engine/core/Error.h"
#include "engine/documents/Json.h"
#include "engine/network/Reachability.h"
#include "foundation/cache/TextLoader.h"
#include "foundation/picture/ImageLoader.h"
#include "match_data/DataApiManager.h"
#include "match_data/DatabaseUtils.h"
#include "match_data/Listening.h"
#include "match_data/MatchKeys.h"

namespace orlax {

namespace {

/// The end of the collection's name; empty for the default one.
std::string ConfigSuffix() {
  // A custom suffix wins even when it is empty: the build type's suffix counts just where none was
  // set at all.
  return CustomAppSceneManager::CustomSuffix().value_or(OrlaxConfigManager::BuildTypeSuffix());
}

std::string ConfigPath(std::string_view p_sport) {
  // The sport "football" with the suffix "_custom1" gives "orlaxConfig/football_custom1/config".
  return "orlaxConfig/" + std::string(p_sport) + ConfigSuffix() + "/config";
}

/// A service on this machine is there without a network.
bool CanBeReached(const std::string& p_databaseUrl) {
  return IsNetworkReachable() || p_databaseUrl.find("//127.0.0.1") != std::string::npos ||
         p_databaseUrl.find("//localhost") != std::string::npos;
}

}  // namespace

Task<std::string> OrlaxLoadingDatabaseController::InitDatabase() {
  const auto database = DataApiManager::Instance();
  // A retry after a later step failed comes through here again, and must not build a database that
  // is ready.
  if (database->IsBuiltAndReady()) co_return database->Options().connectionOptions.ProjectId;
  // Bridges the builder's callback to this coroutine. The callback holds its own copy and passes
  // on whether the build succeeded.
  const Completion<bool> ready;
  DataApiBuilderOptions options;
  options.dataSource = OrlaxConfigManager::DataApiSource();
  options.version = OrlaxConfigManager::DataApiVersion();
  options.connectionOptions = OrlaxConfigManager::DataApiConnectionOptions();
  options.instanceName = "quillmar";
  options.dataToRetrieve = std::make_shared<DataTable>(MatchKeys::Main());
  options.OtherApis = {{std::make_shared<DataTable>(MatchKeys::Replay()), "replay"}};
  options.ClearPersistenceAsync = true;
  options.callback = {*this, [ready](bool p_isReady) { ready.Complete(p_isReady); }};
  database->Build(std::move(options));
  const bool isReady = co_await ready.Task();
  if (!isReady) throw Error(database->LastInitError());
  co_return database->Options().connectionOptions.ProjectId;
}

Task<> OrlaxLoadingDatabaseController::LoadRemoteConfig() {
  const auto database = DataApiManager::Instance();
  if (!database->IsBuiltAndReady()) throw InvalidOperation("database not init while trying to get remoteconfig");
  if (!CanBeReached(database->Options().connectionOptions.DatabaseUrl)) throw Error("internet not reachable");
  std::string path = ConfigPath(SportSuffix);
  Received<DataCollection> answer = co_await ReadPath<DataCollection>(path);
  // Falls back to the default sport when the answer came but holds no documents. A failed read
  // isn't tried elsewhere, and neither is a sport that is the default already.
  if (answer && answer->Documents.empty() && SportSuffix != DatabaseUtils::SportSuffix) {
    path = ConfigPath(DatabaseUtils::SportSuffix);
    answer = co_await ReadPath<DataCollection>(path);
  }
  const std::string collection = ConfigSuffix().empty() ? "default collection " : "custom collection ";
  // Tested before the documents, because a failed answer has none to look at. The same goes for
  // the test before the fallback.
  if (!answer) throw Error("Remote config " + collection + "error: " + answer.error);
  if (answer->Documents.empty()) throw Error("Remote config " + collection + "is empty (0 documents)");
  RemoteConfig& config = RemoteConfig::Current();
  const auto debugMenu = DebugOptionsController::Instance();
  for (const DataDocument& document : answer->Documents) {
    config.Take(document);
    if (debugMenu) debugMenu->AddToScrollView(document.Id, WriteJson(document.Content(), JsonStyle::Indented));
  }
  // Tested after the loop, since the path may come from whichever document holds it. GetMatches
  // takes its value without a test of its own.
  if (!config.ConfigPath) {
    throw Error("ConfigPath is null, it's likely there is no remote config on the selected " +
                NameOf(DataSource::Firestore) + " for the selected sport. Default path you were looking for is " +
                path);
  }
  if (debugMenu) debugMenu->SetRemoteConfigAsReceived(config.LifeSaverOptions.otherOptions.isDebugDevice);
}

void OrlaxLoadingDatabaseController::ResetBeforeRetry() {
  // A ConfigPath left from the attempt before would otherwise pass the test in LoadRemoteConfig,
  // even if the new documents had none.
  RemoteConfig::Clear();
  const auto database = DataApiManager::Instance();
  // After a failed init there is nothing built yet, and so nothing to reset.
  if (database && database->IsBuiltAndReady()) database->ResetData();
}

void OrlaxPostLoadingDatabaseController::OnRemoteConfigReady() {
  const CacheOptions& cache = RemoteConfig::Current().LifeSaverOptions.cacheOptions;
  constexpr int downloadsAtOnce = 10;
  // Takes either loader, so that texts and pictures get the same limits.
  const auto init = [&](auto p_loader) {
    p_loader->Init(cache.cacheMaxSize, cache.cacheAdmissibleSize, cache.timeBetweenTwoCacheSizeCheck, downloadsAtOnce,
                   0);
  };
  init(TextLoader::Instance());
  init(ImageLoader::Instance());
  TextLoader::SetMaxLoadCount(cache.maxLoadCount);
  ImageLoader::SetMaxLoadCount(cache.maxLoadCount, ImageLoader::TextureType::Normal);
  ImageLoader::SetTimeout(cache.timeoutImageLoader, ImageLoader::TextureType::Normal);
}

}  // namespace orlax
