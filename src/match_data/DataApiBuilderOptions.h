#pragma once

#include <string>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/core/EnumNames.h"
#include "match_data/Data.h"

namespace orlax {

enum class DataSource { Firestore = 0, MongoDB = 1 };
ORLAX_ENUM_NAMES(DataSource, Firestore, MongoDB)

enum class Version { V1 = 0 };
ORLAX_ENUM_NAMES(Version, V1)

enum class ConnectionOptionsSource { Class = 0, Json = 1 };
ORLAX_ENUM_NAMES(ConnectionOptionsSource, Class, Json)

/// How a backend reaches its service. They come from the client configuration.
struct ConnectionOptions {
  std::string DatabaseUrl = {};
  std::string AppId = {};
  std::string ApiKey = {};
  std::string MessageSenderId = {};
  std::string StorageBucket = {};
  std::string ProjectId = {};
};

/// One more data API beside the main one.
struct DataApiInfos {
  DataTablePtr dataToRetrieve = {};
  std::string dataApiId = {};
};

struct DataApiBuilderOptions {
  DataSource dataSource = DataSource::Firestore;
  Version version = Version::V1;
  ConnectionOptionsSource connectionOptionsSource = ConnectionOptionsSource::Class;
  ConnectionOptions connectionOptions = {};
  std::string connectionOptionsJson = {};  // the same settings as JSON text; see `connectionOptionsSource`
  std::string instanceName = {};           // of the backend's client; empty for the default one
  Callback<bool> callback = {};            // told once whether the build succeeded
  DataTablePtr dataToRetrieve = {};        // the main data API's keys
  std::vector<DataApiInfos> OtherApis = {};
  bool ClearPersistenceAsync = false;  // start without what the backend's client stored on this device
};

}  // namespace orlax
