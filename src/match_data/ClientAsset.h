#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/EnumNames.h"
#include "engine/documents/Record.h"

namespace orlax {

// The client configuration: one document for each edition of the application. `./play --serve` prints one. Pictures and
// materials are named by their place among the assets.

struct PackageNames {
  std::string Android, IOS;
  ORLAX_RECORD(PackageNames, Android, IOS)
};

struct Icons {
  std::string Default, AndroidAdaptativeFore, AndroidAdaptativeBack;
  ORLAX_RECORD(Icons, Default, AndroidAdaptativeFore, AndroidAdaptativeBack)
};

struct SplashScreenSettings {
  bool showSplashScreen = false;
  std::string splashScreenMode;  // "one-logo"
  bool splashscreenSponsor = false;
  ORLAX_RECORD(SplashScreenSettings, showSplashScreen, splashScreenMode, splashscreenSponsor)
};

struct LoadingScreenSettings {
  bool overrideLoadingScreen = false;
  std::string loadingScreenMode;
  ORLAX_RECORD(LoadingScreenSettings, overrideLoadingScreen, loadingScreenMode)
};

/// Who hears how the application is used: nobody, the analytics server, the host application, or both.
enum class AnalyticsMode {
  None,
  AppSdk,
  HostApp,
  SecondSdk,
  SecondSdkAndHostApp,
  AnalyticsServer,
  AnalyticsServerAndHostApp
};
ORLAX_ENUM_NAMES(AnalyticsMode, None, AppSdk, HostApp, SecondSdk, SecondSdkAndHostApp, AnalyticsServer,
                 AnalyticsServerAndHostApp)

struct AnalyticsConfig {
  AnalyticsMode Mode = AnalyticsMode::None;
  std::string ApiKey;
  std::string ServerUrl;  // without it nothing is sent to a server, whatever the mode
  ORLAX_RECORD(AnalyticsConfig, Mode, ApiKey, ServerUrl)
};

/// Settings of the tools that build an edition.
struct ActionsConfig {
  std::string _DocLink, ProjectId, ProductName;
  std::string AndroidAppVersion = "1.0.0", AndroidAppPackage, AndroidAppId;
  std::string iOSAppVersion = "1.0.0", iOSAppId, iOSAppBundleId;
  std::string SdkAndroidVersion = "0.0.1", SdkAndroidAppName, SdkAndroidAppPackage, SdkAndroidRepositoryName,
              SdkAndroidArtifactName, SdkAndroidArtifactId, SdkAndroidArtifactPackage, SdkAndroidReleaseNotes,
              SdkAndroidAppId;
  std::string SdkIOSVersion = "0.0.1", SdkIOSFrameworkName, SdkIOSPackageName, SdkIOSCustomerId, SdkIOSVariableName,
              SdkIOSAppId, SdkIOSAppBundleId, SdkIOSDependencies, SdkIOSReleaseNotes, SdkIOSDistribution = "Cocoapods";
  std::string WebGLBaseUrl, WebGLBucketName, WebGLBucketPath, WebGLBucketType = "S3";
  ORLAX_RECORD(ActionsConfig, _DocLink, ProjectId, ProductName, AndroidAppVersion, AndroidAppPackage, AndroidAppId,
               iOSAppVersion, iOSAppId, iOSAppBundleId, SdkAndroidVersion, SdkAndroidAppName, SdkAndroidAppPackage,
               SdkAndroidRepositoryName, SdkAndroidArtifactName, SdkAndroidArtifactId, SdkAndroidArtifactPackage,
               SdkAndroidReleaseNotes, SdkAndroidAppId, SdkIOSVersion, SdkIOSFrameworkName, SdkIOSPackageName,
               SdkIOSCustomerId, SdkIOSVariableName, SdkIOSAppId, SdkIOSAppBundleId, SdkIOSDependencies,
               SdkIOSReleaseNotes, SdkIOSDistribution, WebGLBaseUrl, WebGLBucketName, WebGLBucketPath, WebGLBucketType)
};

struct ExportOptions {
  ActionsConfig OrlaxConfig;
  ORLAX_RECORD(ExportOptions, OrlaxConfig)
};

struct TranslationsSettings {
  bool IsInternalProject = true;
  std::string Path;  // base address of the translation files
  std::string FolderName;
  int Version = 0;
  std::string DefaultLanguage = "English";
  std::vector<std::string> AvailableLanguages{"English"};
  ORLAX_RECORD(TranslationsSettings, IsInternalProject, Path, FolderName, Version, DefaultLanguage, AvailableLanguages)
};

struct SkyboxSettings {
  bool useSkybox = false;
  std::string skyboxMaterial;
  ORLAX_RECORD(SkyboxSettings, useSkybox, skyboxMaterial)
};

struct AppConfig {
  std::string Name, Version, AppName, SigningTeamId;
  orlax::PackageNames PackageNames;
  orlax::Icons Icons;
  SplashScreenSettings SplashScreen;
  LoadingScreenSettings LoadingScreen;
  bool CrashlyticsEnabled = false;
  AnalyticsConfig Analytics;
  orlax::ExportOptions ExportOptions;
  TranslationsSettings Translations;
  SkyboxSettings Skybox;
  std::string RegionCheckUrl;  // answers with an error status where the application may not be used
  std::string CustomJson;
  ORLAX_RECORD(AppConfig, Name, Version, AppName, SigningTeamId, PackageNames, Icons, SplashScreen, LoadingScreen,
               CrashlyticsEnabled, Analytics, ExportOptions, Translations, Skybox, RegionCheckUrl, CustomJson)
};

struct OrlaxDataApiAppIds {
  std::string AndroidAppId, IOSAppId, WebGLAppId;
  ORLAX_RECORD(OrlaxDataApiAppIds, AndroidAppId, IOSAppId, WebGLAppId)
};

/// How the match database is reached.
struct OrlaxDataApiConfig {
  std::string DataSource;  // "Firebase" or "MongoDB"
  std::string Version;     // "V1"
  std::string DatabaseUrl, MessageSenderId, ProjectId, StorageBucket, ApiKey;
  OrlaxDataApiAppIds AppIds;
  std::string AuthDomain, MeasurementId;
  ORLAX_RECORD(OrlaxDataApiConfig, DataSource, Version, DatabaseUrl, MessageSenderId, ProjectId, StorageBucket, ApiKey,
               AppIds, AuthDomain, MeasurementId)
};

/// The page around the application in a browser.
struct WebGLConfig {
  static constexpr std::string_view FAVICON_BUILD_PATH = "favicon.ico";
  static constexpr std::string_view LOADER_IMAGE_BUILD_PATH = "TemplateData/loader-image.png";

  std::string BuildFolderUrl = "Build/";
  Value LoaderColor;  // as the tools that build the page write it
  bool FaviconEnabled = false, FaviconIsExternal = false;
  std::string FaviconTexture, FavIconUrl;
  std::string _canonicalUrl;
  bool OverrideLoaderImage = false;
  std::string LoaderCircle;
  std::string SEOTitle, SEODescription;
  bool OGPEnabled = false;  // what is seen of a link to the page
  std::string OGPTitle, OGPDescription, OGPImageUrl;
  bool OGPTwitterEnabled = false;
  std::string OGPTwitterTitle, OGPTwitterDescription, OGPTwitterImageUrl;
  bool Firebase = true;
  std::string FirebaseVersion = "12.15.0";
  bool Video = true, Video_HISPlayer = false;
  ORLAX_RECORD(WebGLConfig, BuildFolderUrl, LoaderColor, FaviconEnabled, FaviconIsExternal, FaviconTexture, FavIconUrl,
               _canonicalUrl, OverrideLoaderImage, LoaderCircle, SEOTitle, SEODescription, OGPEnabled, OGPTitle,
               OGPDescription, OGPImageUrl, OGPTwitterEnabled, OGPTwitterTitle, OGPTwitterDescription,
               OGPTwitterImageUrl, Firebase, FirebaseVersion, Video, Video_HISPlayer)
};

enum class ServiceTypesEnum { Default, Client };
ORLAX_ENUM_NAMES(ServiceTypesEnum, Default, Client)

/// One service of the application's catalogue.
struct ServiceData {
  std::string Name, Path, Namespace, ScriptingDefineSymbol;
  bool CanBeExcluded = false;
  ServiceTypesEnum ServiceType = ServiceTypesEnum::Default;
  bool IsExcluded = false;
  ORLAX_RECORD(ServiceData, Name, Path, Namespace, ScriptingDefineSymbol, CanBeExcluded, ServiceType, IsExcluded)
};

struct ClientAsset {
  orlax::AppConfig AppConfig;
  OrlaxDataApiConfig DataApiConfig;
  orlax::WebGLConfig WebGLConfig;
  ServiceData SelfServiceInfos;  // the catalogue's entry for this client itself
  std::vector<ServiceData> ServicesInfos;
  ORLAX_RECORD(ClientAsset, AppConfig, DataApiConfig, WebGLConfig, SelfServiceInfos, ServicesInfos)

  // Keep the services in step with the catalogue.
  void OnServiceCreated(const ServiceData& p_service);
  void OnServiceDeleted(const ServiceData& p_service);
  void LoadExistingServices(const std::vector<ServiceData>& p_catalogue);
};

}  // namespace orlax
