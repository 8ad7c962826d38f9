/*
 * Holds the parsed style file together with the platform and language in use, all in one
 * process-wide state. A small file names the path of the style file; that path is cut down to an
 * asset name, and the text found under it is parsed into the configuration. Setting the platform
 * and language stores them and then tells the listeners.
 */
#include "ui_kit/styles/UIStylesAppliedConfiguration.h"

#include <optional>

#include "engine/core/Error.h"
#include "engine/core/Event.h"
#include "engine/core/Log.h"
#include "engine/core/ProcessWide.h"
#include "engine/documents/Json.h"
#include "engine/files/Files.h"

namespace orlax {

namespace {

struct State {
  // Empty until a load succeeds, which is what makes AppliedConfiguration try again.
  std::optional<UIStyles::Configuration> configuration;
  std::string platform;
  std::string language;
  Event<const std::string&, const std::string&> changed;
};
ProcessWide<State> s_state;

constexpr std::string_view Resources = "Resources/";

/// A text that is delivered with the application, by its name without an ending.
std::optional<std::string> TextAsset(const std::string& p_name) {
  return Files::ReadText(Files::AssetFolder() / (p_name + ".txt"));
}

}  // namespace

// The pointer leads into the shared state, so a later successful load changes what it shows.
const UIStyles::Configuration* UIStylesAppliedConfiguration::AppliedConfiguration() {
  if (!s_state->configuration) LoadAppliedConfiguration();
  return s_state->configuration ? &*s_state->configuration : nullptr;
}

std::string UIStylesAppliedConfiguration::GetAppliedConfigurationPath() {
  const auto text = TextAsset("UIStyles/UIStylesConfFile");
  if (!text) return {};
  try {
    const auto file = ReadRecord<UIStyles::ConfFile>(ParseJson(*text));
    return Files::AssetFolder().string() + "/" + file.appliedConfigurationPath;
  } catch (const FormatError&) {
    // A file that can't be parsed gives the same empty path as a missing one.
    return {};
  }
}

void UIStylesAppliedConfiguration::LoadAppliedConfiguration() {
  const std::string path = GetAppliedConfigurationPath();
  // Nothing is logged here; the caller only sees that there is still no configuration.
  if (path.empty()) return;
  // The last "Resources/" counts, so a folder of that name further up does no harm. A path ending
  // in "Resources/UIStyles/AppliedConfiguration.txt" gives the name
  // "UIStyles/AppliedConfiguration", which TextAsset looks for below the asset folder.
  const std::size_t resources = path.rfind(Resources);
  const std::size_t ending = path.rfind('.');
  if (resources == std::string::npos) {
    return Log::Error("UIStyles : Applied configuration file must be in resources, but path is " + path);
  }
  if (ending == std::string::npos) {
    return Log::Error("UIStyles : Applied configuration file must contain extension, but path is " + path);
  }
  const std::size_t start = resources + Resources.size();
  // The last dot may belong to a folder before "Resources/", as in "app.d/Resources/Styles"; the
  // length below would then wrap around.
  if (ending < start) return Log::Error("UIStyles : Applied configuration file is not valid " + path);
  const std::string name = path.substr(start, ending - start);
  const auto text = TextAsset(name);
  if (!text) return Log::Error("UIStyles : there is no " + name + ".txt, which " + path + " stands for");
  try {
    // Parsing throws before the assignment, so a broken file leaves an earlier configuration in
    // place. The registry built from it isn't renewed by this, only by TryInitInstance or
    // SetConfig.
    s_state->configuration = ReadRecord<UIStyles::Configuration>(ParseJson(*text));
  } catch (const FormatError& error) {
    Log::Error("UIStyles : " + name + ".txt can't be read: " + error.what());
  }
}

void UIStylesAppliedConfiguration::SetPlatformAndLanguage(const std::string& p_platform,
                                                          const std::string& p_language) {
  // Both are stored before anybody is told, so listeners that look up a style get the new values.
  s_state->platform = p_platform;
  s_state->language = p_language;
  s_state->changed.Raise(p_platform, p_language);
}

void UIStylesAppliedConfiguration::RegisterToPlatformAndLanguageChange(const Listener& p_listener) {
  s_state->changed.Add(p_listener);
  // One of the two is enough for the call at once; the other is then passed empty.
  if (!s_state->platform.empty() || !s_state->language.empty()) p_listener(s_state->platform, s_state->language);
}

void UIStylesAppliedConfiguration::UnRegisterToPlatformAndLanguageChange(const Listener& p_listener) {
  s_state->changed.Remove(p_listener);
}

const std::string& UIStylesAppliedConfiguration::GetPlatform() {
  return s_state->platform;
}

const std::string& UIStylesAppliedConfiguration::GetLanguage() {
  return s_state->language;
}

}  // namespace orlax
