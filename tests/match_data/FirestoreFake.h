#pragma once

#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "engine/documents/Value.h"
#include "firestore_schema/firestore.grpc.pb.h"

namespace grpc {
class Server;
}

namespace orlax {

namespace wire = google::firestore::v1;

/// The cloud database in memory, with what its emulator lacks: it sends changes one by one, and goes on where a broken
/// connection ended. Queries give whole collections, whatever their conditions. Any thread.
class FirestoreFake final : wire::Firestore::Service {
 public:
  FirestoreFake();
  ~FirestoreFake() override;

  /// "host:port"
  const std::string& Address() const { return _address; }

  void Set(const std::string& p_path, const Value& p_content);
  void Remove(const std::string& p_path);
  /// Ends every target that is listened to now, with an error.
  void RefuseTargets();
  /// Takes no other token from now on, and ends all listeners that came with another one.
  void ExpectToken(const std::string& p_token);
  /// Reads wait from now on, until it answers again.
  void SetAnswers(bool p_answers);

  /// How many targets were added with a token to go on from.
  int ResumedTargets() const;

 private:
  using Stream = grpc::ServerReaderWriter<wire::ListenResponse, wire::ListenRequest>;
  struct Listener {
    Stream* stream;
    grpc::ServerContext* context;
    std::map<int, wire::Target> targets = {};
  };
  struct Entry {
    wire::Document document;
    bool exists = false;
    int version = 0;
  };

  grpc::Status BatchGetDocuments(grpc::ServerContext* p_context, const wire::BatchGetDocumentsRequest* p_request,
                                 grpc::ServerWriter<wire::BatchGetDocumentsResponse>* p_writer) override;
  grpc::Status RunQuery(grpc::ServerContext* p_context, const wire::RunQueryRequest* p_request,
                        grpc::ServerWriter<wire::RunQueryResponse>* p_writer) override;
  grpc::Status Listen(grpc::ServerContext* p_context, Stream* p_stream) override;

  grpc::Status Check(const grpc::ServerContext& p_context) const;
  void Change(const std::string& p_path, const Value* p_content);
  void Begin(Listener& p_listener, const wire::Target& p_target);
  void SendDocument(Listener& p_listener, int p_target, const Entry& p_entry);
  void SendState(Listener& p_listener, wire::TargetChange::TargetChangeType p_type, int p_target = 0);

  mutable std::mutex _mutex;
  std::map<std::string, Entry> _entries;  // by full name, gone ones too
  std::vector<Listener*> _listeners;
  std::string _token;
  int _version = 0;
  int _resumedTargets = 0;
  bool _answers = true;
  std::string _address;
  std::unique_ptr<grpc::Server> _server;
};

}  // namespace orlax
