/*
 * Fills in what the system can tell about itself when Device() is first called: country, language
 * and culture come once from the locale variables, while the battery is left as a function that
 * looks at the system's files with each call. Whatever can't be found out keeps the default from
 * DeviceInfo. Callers share one changeable object, so a value set there is seen by all later
 * readers.
 */
#include "engine/files/Device.h"

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <string_view>

#include "engine/core/ProcessWide.h"

namespace orlax {

namespace {

struct LanguageName {
  std::string_view code;
  std::string_view name;
};
constexpr LanguageName s_languages[] = {
    {"af", "Afrikaans"},  {"ar", "Arabic"},     {"be", "Belarusian"}, {"bg", "Bulgarian"}, {"ca", "Catalan"},
    {"cs", "Czech"},      {"da", "Danish"},     {"de", "German"},     {"el", "Greek"},     {"en", "English"},
    {"es", "Spanish"},    {"et", "Estonian"},   {"eu", "Basque"},     {"fi", "Finnish"},   {"fo", "Faroese"},
    {"fr", "French"},     {"he", "Hebrew"},     {"hi", "Hindi"},      {"hu", "Hungarian"}, {"id", "Indonesian"},
    {"is", "Icelandic"},  {"it", "Italian"},    {"ja", "Japanese"},   {"ko", "Korean"},    {"lt", "Lithuanian"},
    {"lv", "Latvian"},    {"nb", "Norwegian"},  {"nl", "Dutch"},      {"nn", "Norwegian"}, {"no", "Norwegian"},
    {"pl", "Polish"},     {"pt", "Portuguese"}, {"ro", "Romanian"},   {"ru", "Russian"},   {"sk", "Slovak"},
    {"sl", "Slovenian"},  {"sv", "Swedish"},    {"th", "Thai"},       {"tr", "Turkish"},   {"uk", "Ukrainian"},
    {"vi", "Vietnamese"}, {"zh", "Chinese"},
};

/// "fr_FR.UTF-8" or the like, from the first variable that says anything.
std::string_view Locale() {
  for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
    const char* locale = std::getenv(variable);
    if (locale && *locale) return locale;
  }
  return {};
}

// Takes the locale apart: "fr_FR.UTF-8" loses its encoding, then splits at the underscore into
// "fr" and "FR", which gives French and the culture "fr-FR". A bare "de" gives the culture "de"
// and leaves the country empty. With an unlisted code the country is still set, but language and
// culture keep their defaults.
void ReadLocale(DeviceInfo& p_info) {
  std::string_view locale = Locale();
  locale = locale.substr(0, locale.find_first_of(".@"));
  const std::size_t separator = locale.find('_');
  const std::string_view code = locale.substr(0, separator);
  if (separator != std::string_view::npos) p_info.country = locale.substr(separator + 1);
  const auto language = std::find_if(std::begin(s_languages), std::end(s_languages),
                                     [&](const LanguageName& p_language) { return p_language.code == code; });
  if (language == std::end(s_languages)) return;  // also "C", which names no language
  p_info.language = language->name;
  p_info.culture = code;
  if (!p_info.country.empty()) p_info.culture += "-" + p_info.country;
}

// The level of the first supply that has a readable capacity, so a second battery isn't counted.
// Mains adapters have no such file and are passed over. A missing folder sets the error code,
// which ends the loop at once and gives -1.
float ReadBattery() {
  std::error_code fault;
  for (std::filesystem::directory_iterator device("/sys/class/power_supply", fault), end; !fault && device != end;
       device.increment(fault)) {
    std::string scope;
    std::ifstream(device->path() / "scope") >> scope;
    if (scope == "Device") continue;  // a mouse or a headset
    int percent = 0;
    if (std::ifstream(device->path() / "capacity") >> percent) return static_cast<float>(percent) / 100.0f;
  }
  return -1;
}

// The defaults of DeviceInfo are in place before this constructor runs, so ReadLocale needs to
// overwrite only what it recognizes.
struct ThisDevice : DeviceInfo {
  ThisDevice() {
    ReadLocale(*this);
    battery = &ReadBattery;
  }
};
ProcessWide<ThisDevice> s_device;

}  // namespace

DeviceInfo& Device() {
  return *s_device;
}

}  // namespace orlax
