/*
 * Fills the process-wide remote configuration one document at a time; the document's id picks the
 * member, and members of other ids keep their values.
 */
#include "app_shell/config/RemoteConfig.h"

#include <algorithm>
#include <type_traits>

#include "engine/core/ProcessWide.h"
#include "match_data/DataDocument.h"

namespace orlax {

int ModeSettings::ModeToBuild() const {
  return static_cast<int>(std::ranges::count_if(modes, [](const auto& p_mode) { return p_mode.second.isActivated; }));
}

RemoteConfig& RemoteConfig::Current() {
  static ProcessWide<RemoteConfig> s_current;
  return *s_current;
}

void RemoteConfig::Take(const DataDocument& p_document) {
  const std::string& id = p_document.Id;
  // The target type comes from the member itself. `value()` insists on a result here, while the
  // two optional members below take the conversion's result as it is.
  const auto read = [&](auto& p_member) {
    p_member = p_document.ConvertTo<std::remove_cvref_t<decltype(p_member)>>().value();
  };
  // Leaving before any conversion keeps what a member already holds.
  if (!p_document.Exists) return;
  if (id == "paths") {
    ConfigPath = p_document.ConvertTo<ConfigPaths>();
  } else if (id == "modules") {
    read(Modules);
  } else if (id == "lifeSaverOptions") {
    read(LifeSaverOptions);
  } else if (id == "synchroSettings") {
    read(SynchroSettings);
  } else if (id == "modeSettings") {
    read(ModeSettings);
  } else if (id == "matchDependantInfos") {
    read(MatchDependantInfos);
  } else if (id == "stadiumDependantInfos") {
    StadiumDependantInfos = p_document.ConvertTo<orlax::StadiumDependantInfos>();
  }
}

}  // namespace orlax
