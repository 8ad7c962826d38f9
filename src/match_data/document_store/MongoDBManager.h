#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/documents/Value.h"
#include "engine/loop/Task.h"
#include "engine/network/socket_io/SocketIoClient.h"
#include "match_data/DataRequest.h"
#include "match_data/DatabaseManager.h"

namespace orlax {

/// The match database behind a document-store service, over one socket.io connection.
///
/// The connection's thread reads the JSON; everything else happens on the main thread, in order of arrival. After a
/// broken connection all listeners subscribe again, and reads that were under way are asked again.
class MongoDBManager final : public DatabaseManager {
 public:
  /// Makes it the process's backend, unless there is one.
  static void Create();

  void Initialize(const DataApiBuilderOptions& p_options, Callback<bool> p_callback) override;
  void Destroy() override;
  void ClearCache(bool) override {}

  void Get(const std::string& p_path, const DataRequest& p_request) override;
  void Listen(const std::string& p_path, const DataRequest& p_request) override;
  void Stop(const std::string& p_path, const DataRequest& p_request) override;

  /// Each of them ends all listeners, of documents and collections, and the reads that are under way.
  void ResetListenersForDocuments() override;
  void ResetListenersForCollections() override;

  /// Seconds until it first tries to come back after a broken connection. Holds from the next `Initialize` on.
  double ReconnectionDelay = 1;

 private:
  /// One read that waits for its answer.
  struct Fetch {
    Value request;
    DataReceiver receiver;
    Task<> timeLimit;
  };

  /// One subscription, shared by all who follow a path and filter id.
  struct Listener;
  using ListenerKey = std::pair<std::string, std::string>;

  Task<> Connect(ConnectionOptions p_options, Callback<bool> p_callback);
  std::unique_ptr<SocketIoClient> MakeClient(const ConnectionOptions& p_options);
  void OnConnectionChange(const SocketIoChange& p_change);
  void Emit(const char* p_event, const Value& p_argument);

  void EmitFetch(const std::string& p_requestId, const Value& p_request);
  void OnFetchReceived(const Value& p_answer);
  void AnswerFetch(const std::string& p_requestId, const Value& p_answer);
  /// Answers with "missing" when the service doesn't.
  Task<> AnswerInTime(std::string p_requestId);
  /// Waits that long while the service thinks. When meanwhile not even a ping is answered, it gives false and connects
  /// anew, and then everything is asked again: a change of the network leaves connections that look alive for a long
  /// time.
  Task<bool> WaitForSign(double p_seconds);

  void SendSubscribe(Listener& p_listener);
  void EmitSubscribe(Listener& p_listener, const std::string& p_trace);
  Task<> SubscribeUnlessAnswered(Listener& p_listener);
  void OnSubscribeReceived(const Value& p_answer);
  void OnChannelReceived(const ListenerKey& p_key, const Value& p_change);
  void SubscribeLater(Listener& p_listener, double p_seconds);
  Task<> SubscribeAfter(double p_seconds, Listener& p_listener);
  void Unsubscribe(Listener& p_listener);
  void CloseChannel(Listener& p_listener);
  void ResetListeners();

  std::unique_ptr<SocketIoClient> _client;
  std::optional<double> _lostAt;  // while there is no connection
  Task<> _connecting;
  std::map<std::string, Fetch> _activeFetches;  // by request id
  std::map<ListenerKey, std::shared_ptr<Listener>> _activeSubscribes;
};

}  // namespace orlax
