/*
 * Gives the whole program one shared set of placeholders to fill.
 */
#include "foundation/picture/Placeholders.h"

#include "engine/core/ProcessWide.h"

namespace orlax {

PlaceholdersAsset& PlaceholdersAsset::Current() {
  static ProcessWide<PlaceholdersAsset> s_current;
  return *s_current;
}

}  // namespace orlax
