#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/core/Event.h"
#include "engine/core/Ref.h"
#include "engine/loop/Task.h"
#include "match_data/DataApiBuilderOptions.h"
#include "match_data/DataRequest.h"

namespace orlax {

/// The match database by raw paths: "competitions/c/calendars/k/matches/m" is a document, with one segment less or more
/// it is a collection. One backend serves the whole process. Main thread only, callbacks included.
///
/// Every read is answered, in any order: when it fails, with a missing document or an empty collection. Listeners get
/// the present state first and then again after every change; after a broken connection they get it again without
/// asking. All listeners of a path (and filter id) share one subscription, and a late one gets the latest state at
/// once.
class DatabaseManager : public Referable {
 public:
  /// The backend; null, with an error line, when there is none yet.
  static DatabaseManager* Instance();
  static bool HasInstance();
  /// Takes a backend unless there is one. Each has a `Create()` that comes here; tests bring a double.
  static void SetInstance(std::unique_ptr<DatabaseManager> p_backend);

  /// Backends write their trace lines only when it is set.
  static bool AreLogsEnabled();
  static void EnableLogs(bool p_enabled);

  /// Not empty, and without a "/" at the start.
  static bool IsPathValid(std::string_view p_path);
  /// A collection has an even number, a document an odd one.
  static bool HasEvenNbOfSlashes(std::string_view p_path);

  /// Whether an id names one part of a path, and so can't lead to other documents. Ids come from documents and from the
  /// host application.
  static bool IsIdValid(std::string_view p_id);

  /// Seconds that a service may think about a read while it gives signs of life. A loading gives up after 30, and has
  /// to hear of it before.
  static constexpr double LongestRead = 28;

  /// What went wrong with the connection most recently.
  std::string LastError;

  /// A longer time without news, as in a tunnel or while the application slept, in seconds since its start. What is
  /// told soon after it may have been true since its beginning.
  struct Silence {
    double from = 0, until = 0;
    bool IsJustOver() const;
  };
  const Silence& LastSilence() const { return _lastSilence; }
  /// For who notices that one is over.
  void EndSilence(double p_from);

  /// Connects and signs in; tells once whether that succeeded. May be called again, and then starts anew.
  virtual void Initialize(const DataApiBuilderOptions& p_options, Callback<bool> p_callback) = 0;
  /// Ends all listeners and the connection.
  virtual void Destroy() = 0;
  /// Clears what the client stored on this device; `p_terminate` shuts the client down first.
  virtual void ClearCache(bool p_terminate) = 0;

  // The path stands for a request's key, match and document id. One with `onlyChanges` may get only the documents that
  // changed, each with its change type; the first answer holds all as added. A backend that can't do so gives the whole
  // collection, without change types.

  virtual void Get(const std::string& p_path, const DataRequest& p_request) = 0;
  virtual void Listen(const std::string& p_path, const DataRequest& p_request) = 0;
  virtual void Stop(const std::string& p_path, const DataRequest& p_request) = 0;

  virtual void ResetListenersForDocuments() = 0;
  virtual void ResetListenersForCollections() = 0;

  /// Gathers the reads of a frame, and reads each path once at its end.
  void GetLastDocument(DocumentCallback p_callback, const std::string& p_path);

 private:
  Task<> ReadLastDocuments();

  std::map<std::string, Event<const DataDocument&>> _lastDocumentReads;  // by path
  Silence _lastSilence;
};

}  // namespace orlax
