/*
 * Serves reads, queries and listen streams of the Firestore protocol from documents in memory,
 * over gRPC on a local port. The test changes documents through Set and Remove, which raise the
 * version and tell the open streams. Calls of the client arrive on threads of the server and pass
 * Check first, which can refuse or hold them. The mutex guards what both sides share: the entries,
 * the listeners, the token and the version.
 */
#include "FirestoreFake.h"

#include <grpcpp/grpcpp.h>

#include <algorithm>
#include <chrono>
#include <thread>

#include "match_data/firestore/client/WireMessages.h"

namespace orlax {

namespace {

const std::string Root = "projects/demo/databases/(default)/documents";

bool IsInCollection(const std::string& p_name, const std::string& p_parent, const wire::StructuredQuery& p_query) {
  // The slash at the end and the search behind it leave only direct children: for "m", "m/1"
  // belongs to it, but "m/1/sets/2" and "more/1" don't.
  const std::string folder = p_parent + "/" + p_query.from(0).collection_id() + "/";
  return p_name.starts_with(folder) && p_name.find('/', folder.size()) == std::string::npos;
}

bool IsInTarget(const std::string& p_name, const wire::Target& p_target) {
  if (p_target.has_query()) {
    return IsInCollection(p_name, p_target.query().parent(), p_target.query().structured_query());
  }
  return std::ranges::count(p_target.documents().documents(), p_name) > 0;
}

}  // namespace

FirestoreFake::FirestoreFake() {
  int port = 0;
  grpc::ServerBuilder builder;
  // Port 0 lets the system choose; the number is written to `port` only when the server is
  // started, so the address is put together after that.
  builder.AddListeningPort("127.0.0.1:0", grpc::InsecureServerCredentials(), &port);
  builder.RegisterService(this);
  _server = builder.BuildAndStart();
  _address = "127.0.0.1:" + std::to_string(port);
}
FirestoreFake::~FirestoreFake() {
  // With a deadline of now, calls still running are cancelled. A listen stream would otherwise
  // stay open until the client ends it.
  _server->Shutdown(std::chrono::system_clock::now());
}

// --- What the test does

void FirestoreFake::Set(const std::string& p_path, const Value& p_content) {
  Change(p_path, &p_content);
}
void FirestoreFake::Remove(const std::string& p_path) {
  Change(p_path, nullptr);
}

void FirestoreFake::Change(const std::string& p_path, const Value* p_content) {
  const std::scoped_lock lock(_mutex);
  const std::string name = Root + "/" + p_path;
  Entry& entry = _entries[name];
  // A removed document keeps its entry with a new version, so that its name is at hand for telling
  // the listeners.
  entry.exists = p_content != nullptr;
  entry.version = ++_version;
  entry.document.set_name(name);
  entry.document.mutable_update_time()->set_seconds(_version);
  if (p_content) {
    wire::Value written;
    // The content has to be a map, since only the fields of a map value are taken over.
    firestore::WriteValue(*p_content, written);
    *entry.document.mutable_fields() = written.map_value().fields();
  }
  for (Listener* listener : _listeners) {
    for (const auto& [id, target] : listener->targets) {
      if (IsInTarget(name, target)) SendDocument(*listener, id, entry);
    }
    // Sent even to streams the change doesn't concern, as it ends the round of changes and carries
    // the new token.
    SendState(*listener, wire::TargetChange::NO_CHANGE);
  }
}

void FirestoreFake::RefuseTargets() {
  const std::scoped_lock lock(_mutex);
  for (Listener* listener : _listeners) {
    // The targets are emptied before the refusals go out, so later changes aren't sent for them
    // until the client adds them again.
    for (const auto& [id, target] : std::exchange(listener->targets, {})) {
      SendState(*listener, wire::TargetChange::REMOVE, id);
    }
  }
}

void FirestoreFake::ExpectToken(const std::string& p_token) {
  const std::scoped_lock lock(_mutex);
  _token = p_token;
  // Open streams were let in with the former token. Cancelling them makes the client call again
  // and meet the new check.
  for (Listener* listener : _listeners) listener->context->TryCancel();
}

void FirestoreFake::SetAnswers(bool p_answers) {
  const std::scoped_lock lock(_mutex);
  _answers = p_answers;
}

int FirestoreFake::ResumedTargets() const {
  const std::scoped_lock lock(_mutex);
  return _resumedTargets;
}

// --- What the client asks for

grpc::Status FirestoreFake::Check(const grpc::ServerContext& p_context) const {
  for (;;) {
    {
      // Taken anew in each round and released before the sleep; held throughout, it would keep
      // SetAnswers from ever ending the wait.
      const std::scoped_lock lock(_mutex);
      const auto found = p_context.client_metadata().find("authorization");
      const bool isKnown = found != p_context.client_metadata().end() && found->second == "Bearer " + _token;
      // Comes before the look at `_answers`, so a wrong token is refused even while answers are
      // held back. Without an expected token every call passes.
      if (!_token.empty() && !isKnown) return {grpc::UNAUTHENTICATED, "the token is too old"};
      if (_answers) return {};
    }
    if (p_context.IsCancelled()) return grpc::Status::CANCELLED;
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
  }
}

grpc::Status FirestoreFake::BatchGetDocuments(grpc::ServerContext* p_context,
                                              const wire::BatchGetDocumentsRequest* p_request,
                                              grpc::ServerWriter<wire::BatchGetDocumentsResponse>* p_writer) {
  if (const auto status = Check(*p_context); !status.ok()) return status;
  const std::scoped_lock lock(_mutex);
  for (const std::string& name : p_request->documents()) {
    wire::BatchGetDocumentsResponse answer;
    if (const auto found = _entries.find(name); found != _entries.end() && found->second.exists) {
      *answer.mutable_found() = found->second.document;
    } else {
      answer.set_missing(name);
    }
    p_writer->Write(answer);
  }
  return {};
}

grpc::Status FirestoreFake::RunQuery(grpc::ServerContext* p_context, const wire::RunQueryRequest* p_request,
                                     grpc::ServerWriter<wire::RunQueryResponse>* p_writer) {
  if (const auto status = Check(*p_context); !status.ok()) return status;
  const std::scoped_lock lock(_mutex);
  for (const auto& [name, entry] : _entries) {
    if (!entry.exists || !IsInCollection(name, p_request->parent(), p_request->structured_query())) continue;
    wire::RunQueryResponse answer;
    *answer.mutable_document() = entry.document;
    p_writer->Write(answer);
  }
  return {};
}

grpc::Status FirestoreFake::Listen(grpc::ServerContext* p_context, Stream* p_stream) {
  if (const auto status = Check(*p_context); !status.ok()) return status;
  // Lives on the stack of this call while others reach it through `_listeners`, so it has to be
  // taken out under the lock before the function returns.
  Listener listener{p_stream, p_context};
  {
    const std::scoped_lock lock(_mutex);
    _listeners.push_back(&listener);
  }
  wire::ListenRequest request;
  while (p_stream->Read(&request)) {
    // Only after Read, which blocks until the client sends something and would otherwise lock
    // everybody else out.
    const std::scoped_lock lock(_mutex);
    if (request.has_add_target()) {
      Begin(listener, request.add_target());
    } else if (listener.targets.erase(request.remove_target()) > 0) {
      SendState(listener, wire::TargetChange::REMOVE, request.remove_target());
    }
  }
  const std::scoped_lock lock(_mutex);
  std::erase(_listeners, &listener);
  return {};
}

// Needs the mutex held, like the two Send functions. With token "5" a document of version 4 is
// counted but not sent, one of version 6 is both. If the client knew three and one was removed
// meanwhile, the count of 2 tells it so.
void FirestoreFake::Begin(Listener& p_listener, const wire::Target& p_target) {
  const int id = p_target.target_id();
  // Before anything is sent, as SendDocument looks the target up here to choose the kind of
  // message.
  p_listener.targets[id] = p_target;
  // Without a token -1 lies below every version, so all documents are sent.
  const int known = p_target.resume_token().empty() ? -1 : std::stoi(p_target.resume_token());
  _resumedTargets += known >= 0;
  SendState(p_listener, wire::TargetChange::ADD, id);
  int count = 0;
  for (const auto& [name, entry] : _entries) {
    if (!entry.exists || !IsInTarget(name, p_target)) continue;
    ++count;
    if (entry.version > known) SendDocument(p_listener, id, entry);
  }
  if (known >= 0) {  // of what was removed meanwhile, only the number tells
    wire::ListenResponse response;
    response.mutable_filter()->set_target_id(id);
    response.mutable_filter()->set_count(count);
    p_listener.stream->Write(response);
  }
  // CURRENT says that the target has caught up; the state after it brings the read time and the
  // token to resume from.
  SendState(p_listener, wire::TargetChange::CURRENT, id);
  SendState(p_listener, wire::TargetChange::NO_CHANGE);
}

void FirestoreFake::SendDocument(Listener& p_listener, int p_target, const Entry& p_entry) {
  wire::ListenResponse response;
  if (p_entry.exists) {
    *response.mutable_document_change()->mutable_document() = p_entry.document;
    response.mutable_document_change()->add_target_ids(p_target);
  } else if (p_listener.targets[p_target].has_query()) {
    response.mutable_document_remove()->set_document(p_entry.document.name());
    response.mutable_document_remove()->add_removed_target_ids(p_target);
  } else {
    response.mutable_document_delete()->set_document(p_entry.document.name());
    response.mutable_document_delete()->add_removed_target_ids(p_target);
  }
  p_listener.stream->Write(response);
}

void FirestoreFake::SendState(Listener& p_listener, wire::TargetChange::TargetChangeType p_type, int p_target) {
  wire::ListenResponse response;
  wire::TargetChange& change = *response.mutable_target_change();
  change.set_target_change_type(p_type);
  // 0 stands for no particular target, and a change without ids concerns them all.
  if (p_target != 0) change.add_target_ids(p_target);
  if (p_type == wire::TargetChange::REMOVE) change.mutable_cause()->set_message("not now");
  if (p_type == wire::TargetChange::NO_CHANGE) {
    change.mutable_read_time()->set_seconds(_version);
    // The version as text, which Begin turns back into a number when the client resumes with it.
    change.set_resume_token(std::to_string(_version));
  }
  p_listener.stream->Write(response);
}

}  // namespace orlax
