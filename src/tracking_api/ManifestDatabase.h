#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/documents/Value.h"
#include "engine/loop/Task.h"

namespace orlax {

/// What tracking streams need of the match database when their manifest is a document there. Keys are info keys of the
/// current match. The match data fills this in.
class IManifestDatabase {
 public:
  using ManifestCallback = Callback<const std::optional<Value>&>;

  virtual ~IManifestDatabase() = default;

  /// The document's field "manifest"; null when it lacks the field, no value when there is no such document.
  virtual Task<std::optional<Value>> GetManifest(std::string p_documentKey) = 0;
  /// The same now and after every change, until told to stop with the same ids.
  virtual void ListenToManifest(const std::string& p_documentKey, const std::string& p_callbackId,
                                ManifestCallback p_callback) = 0;
  virtual void StopListeningToManifest(const std::string& p_documentKey, const std::string& p_callbackId) = 0;
  /// The contents of the documents whose field "start" lies between two times, neither included.
  virtual Task<std::vector<Value>> GetSegments(std::string p_collectionKey, std::int64_t p_after,
                                               std::int64_t p_before) = 0;
  /// Until then a recording may go on though its manifest, here or in a file, says that it is finished.
  virtual bool IsMatchOver() const = 0;
};

/// Null until somebody has given one.
IManifestDatabase* ManifestDatabase();
/// Whoever gives it keeps it alive until the process-wide state is reset.
void UseManifestDatabase(IManifestDatabase& p_database);

}  // namespace orlax
