#include "tracking_api/ManifestDatabase.h"

#include "engine/core/ProcessWide.h"

namespace orlax {

namespace {
ProcessWide<IManifestDatabase*> s_database;
}

IManifestDatabase* ManifestDatabase() {
  return *s_database;
}

void UseManifestDatabase(IManifestDatabase& p_database) {
  *s_database = &p_database;
}

}  // namespace orlax
