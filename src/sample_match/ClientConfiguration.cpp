/*
 * Builds the nested map of settings that points an application at one service. The addresses for
 * analytics, translations, the region check and the data all start with p_serviceUrl.
 */
#include "sample_match/ClientConfiguration.h"

namespace orlax {

Value SampleClientConfiguration(const std::string& p_serviceUrl, const std::vector<std::string>& p_languages) {
  // The paths are appended as they are, so p_serviceUrl has to come without a slash at its end, or
  // "//analytics" would result.
  Value application = Value::Map({
      {"Name", "Orlax"},
      {"SplashScreen", Value::Map({{"showSplashScreen", true}, {"splashScreenMode", "one-logo"}})},
      {"Analytics",
       Value::Map({{"Mode", "AnalyticsServer"}, {"ApiKey", "sample"}, {"ServerUrl", p_serviceUrl + "/analytics"}})},
      {"Translations", Value::Map({{"IsInternalProject", false},
                                   {"Path", p_serviceUrl + "/"},
                                   {"DefaultLanguage", "English"},
                                   {"AvailableLanguages", Value::ValueList(p_languages.begin(), p_languages.end())}})},
      {"RegionCheckUrl", p_serviceUrl + "/region/authorized.json"},
  });
  return Value::Map(
      {{"AppConfig", std::move(application)},
       {"DataApiConfig",
        Value::Map(
            {{"DataSource", "MongoDB"}, {"Version", "V1"}, {"DatabaseUrl", p_serviceUrl}, {"ApiKey", "sample"}})}});
}

}  // namespace orlax
