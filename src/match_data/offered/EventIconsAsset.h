#pragma once

#include <algorithm>
#include <memory>
#include <vector>

namespace orlax {

class Texture;

/// The icons of a team sport's events. The scenes bring them.
struct EventIconsAsset {
  struct EventIcon {
    int TypeId = 0;  // of `match::MatchEvent::type`
    std::shared_ptr<Texture> Icon;
  };
  std::vector<EventIcon> _EventIcons;

  /// None for an event without one.
  std::shared_ptr<Texture> TryGetEventIcon(int p_typeId) const {
    const auto found = std::ranges::find(_EventIcons, p_typeId, &EventIcon::TypeId);
    return found == _EventIcons.end() ? nullptr : found->Icon;
  }
};

}  // namespace orlax
