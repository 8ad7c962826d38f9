#pragma once

#include <string>

#include "engine/core/Callback.h"
#include "ui_kit/styles/StyleConfiguration.h"

namespace orlax {

/// The style file, and the platform and kind of writing that its values are chosen for.
class UIStylesAppliedConfiguration {
 public:
  using Listener = Callback<const std::string&, const std::string&>;

  /// Read at its first use; null while it can't be, and then tried again.
  static const UIStyles::Configuration* AppliedConfiguration();
  static void LoadAppliedConfiguration();
  /// Empty when the file that names it is missing.
  static std::string GetAppliedConfigurationPath();

  /// Everybody who registered is told, also when nothing has changed.
  static void SetPlatformAndLanguage(const std::string& p_platform, const std::string& p_language);
  /// Called at once when there is a platform or a language already.
  static void RegisterToPlatformAndLanguageChange(const Listener& p_listener);
  static void UnRegisterToPlatformAndLanguageChange(const Listener& p_listener);
  static const std::string& GetPlatform();
  static const std::string& GetLanguage();
};

}  // namespace orlax
