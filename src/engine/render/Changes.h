#pragma once

#include <cstdint>
#include <vector>

#include "engine/render/Patches.h"
#include "engine/render/Renderer.h"

namespace orlax {

/// An item of this frame, with what drawing has to know about it.
struct Entry {
  DrawItem item;
  const Renderer* renderer = nullptr;
  Vector3 centre{};  // of all that its renderer shows
  // For the camera that draws now:
  float distance = 0;  // along the view
  Outline place{};     // in the picture
};

/// Tells what looks different than before, whoever changed it and in whatever way.
class Changes {
 public:
  struct Change {
    Bounds bounds;  // without extents: everywhere
    int layer;
    bool castsShadow;
    const Entry* repainted = nullptr;  // only its colours are others, and it can be drawn over itself
    bool operator==(const Change&) const = default;
  };

  /// Compares the things of a frame with those of the last call. Each change comes with the place where a thing was and
  /// the one where it is.
  const std::vector<Change>& Find(const std::vector<Entry>& p_entries);
  /// The next call finds all things new.
  void Forget() { _things.clear(); }

 private:
  struct Thing {
    std::int64_t renderer, drawable;
    int submesh;
    std::uint64_t place, look;  // of all but the drawable's own content
    bool canBeRepainted;
    std::uint32_t version;  // of that
    Change whole;

    bool IsSameAs(const Thing& p_other) const {
      return renderer == p_other.renderer && drawable == p_other.drawable && submesh == p_other.submesh;
    }
  };
  void Compare(const Thing& p_before, const Thing& p_now, const Entry& p_entry);

  std::vector<Thing> _things, _before;
  std::vector<Change> _changes;
};

}  // namespace orlax
