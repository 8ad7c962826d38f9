#pragma once

#include <map>
#include <memory>
#include <string>
#include <utility>

#include "engine/loop/Task.h"
#include "match_data/DataRequest.h"
#include "match_data/DatabaseManager.h"

namespace orlax {

namespace firestore {
class Client;
}  // namespace firestore

/// The match database in the Firestore cloud service.
///
/// FIRESTORE_EMULATOR_HOST and FIREBASE_AUTH_EMULATOR_HOST, each as "host:port", put emulators on this machine in the
/// place of the cloud.
class FirestoreManager final : public DatabaseManager {
 public:
  /// Makes it the process's backend, unless there is one.
  static void Create();

  FirestoreManager();
  ~FirestoreManager() override;

  /// Listeners that are there already go on with the new connection.
  void Initialize(const DataApiBuilderOptions& p_options, Callback<bool> p_callback) override;
  void Destroy() override;
  /// Nothing is stored on this device, but it can shut the client down.
  void ClearCache(bool p_terminate) override;

  void Get(const std::string& p_path, const DataRequest& p_request) override;
  void Listen(const std::string& p_path, const DataRequest& p_request) override;
  void Stop(const std::string& p_path, const DataRequest& p_request) override;

  void ResetListenersForDocuments() override;
  void ResetListenersForCollections() override;

 private:
  /// One subscription, shared by all who follow a path and filter id.
  struct Listener;
  using ListenerKey = std::pair<std::string, std::string>;

  Task<> Connect(DataApiBuilderOptions p_options, Callback<bool> p_callback);
  Task<> Read(std::string p_path, DataRequest p_request);

  void Follow(const ListenerKey& p_key, Listener& p_listener);
  void ResetListeners(bool p_ofDocuments);

  std::unique_ptr<firestore::Client> _client;
  Task<> _connecting;
  std::map<ListenerKey, std::shared_ptr<Listener>> _listeners;
};

}  // namespace orlax
