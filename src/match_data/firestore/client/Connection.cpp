/*
 * Carries reads and the listen stream to the Firestore service over gRPC. The main thread holds a
 * ReadCall or ListenStream and polls it, while the library's threads run the reactor behind it, a
 * Reader or Listener, and fill in its results. A reactor keeps itself alive through its CallOwner
 * until OnDone, so the main thread may drop its side earlier, which cancels the call. The Service
 * counts the calls that are under way, and its destructor waits for the last one.
 */
#include "match_data/firestore/client/Connection.h"

#include <grpcpp/grpcpp.h>

#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <utility>

#include "engine/loop/Workers.h"
#include "firestore_schema/firestore.grpc.pb.h"
#include "match_data/firestore/client/WireMessages.h"

namespace orlax::firestore {

/// The library's channel. It may not end on one of the library's own threads, so it waits for all calls, which have a
/// share in it.
struct Connection::Service {
  ~Service() {
    std::unique_lock lock(_mutex);
    _ended.wait(lock, [this] { return _calls == 0; });
  }

  std::string database;
  std::unique_ptr<wire::Firestore::Stub> stub;

  void BeginCall() {
    const std::scoped_lock lock(_mutex);
    ++_calls;
  }
  void EndCall() {
    const std::scoped_lock lock(_mutex);
    --_calls;
    // Notified under the lock: otherwise the waiting destructor could see the zero and destroy
    // _ended while this still uses it.
    _ended.notify_all();
  }

  // Sets no deadline, so with wait-for-ready a call may wait as long as there is no connection.
  // The time limits are the client's, which cancels by dropping the call.
  void Prepare(grpc::ClientContext& p_context, const std::string& p_token) const {
    p_context.AddMetadata("authorization", "Bearer " + p_token);
    p_context.AddMetadata("google-cloud-resource-prefix", database);
    p_context.set_wait_for_ready(true);  // while the connection is made again
  }

 private:
  std::mutex _mutex;
  std::condition_variable _ended;
  int _calls = 0;
};

namespace {

// The client goes by this sorting: a read is tried again after Broken and Unauthorised, not after
// Refused. A code that isn't listed, such as PERMISSION_DENIED, counts as refused.
CallEnd ReadStatus(const grpc::Status& p_status) {
  switch (p_status.error_code()) {
    case grpc::OK:
      return {};
    case grpc::UNAUTHENTICATED:
      return {CallEnd::Unauthorised, p_status.error_message()};
    case grpc::CANCELLED:
    case grpc::UNKNOWN:
    case grpc::DEADLINE_EXCEEDED:
    case grpc::RESOURCE_EXHAUSTED:
    case grpc::INTERNAL:
    case grpc::UNAVAILABLE:
      return {CallEnd::Broken, p_status.error_message()};
    default:
      return {CallEnd::Refused, p_status.error_message()};
  }
}

// An answer may come without a document, for example for one that doesn't exist. It adds nothing,
// and the read can still succeed with an empty result.
void Collect(const wire::BatchGetDocumentsResponse& p_answer, Documents& p_documents) {
  if (p_answer.has_found()) AddDocument(p_answer.found(), p_documents);
}
void Collect(const wire::RunQueryResponse& p_answer, Documents& p_documents) {
  if (p_answer.has_document()) AddDocument(p_answer.document(), p_documents);
}

/// Keeps a call alive until the library has done with it.
template <class Call>
class CallOwner {
 public:
  // From here the call owns itself, as this object is a member of it; End breaks the circle.
  void Begin(std::shared_ptr<Call> p_call, Connection::Service& p_service) {
    _call = std::move(p_call);
    _service = &p_service;
    _service->BeginCall();
  }
  /// The call may be gone afterwards, and this with it.
  void End() {
    // Fetched first, because the reset may destroy this object. The count goes down last, since
    // the service may go as soon as it reaches zero.
    Connection::Service& service = *_service;
    _call.reset();
    service.EndCall();
  }

 private:
  std::shared_ptr<Call> _call;
  Connection::Service* _service = nullptr;
};

/// Gathers the documents of one read.
template <class Request, class Answer>
class Reader final : public grpc::ClientReadReactor<Answer> {
 public:
  explicit Reader(Request p_request) : _request(std::move(p_request)) {}

  template <class Start>
  void Begin(std::shared_ptr<Reader> p_self, Connection::Service& p_service, Start p_start) {
    _owner.Begin(std::move(p_self), p_service);
    p_start(&context, &_request, this);
    this->StartRead(&_answer);
    this->StartCall();
  }

  grpc::ClientContext context;
  std::atomic<bool> isDone = false;
  CallEnd end;  // these two once it is done
  Documents documents;

 private:
  // One read is under way at a time, so _answer can be used again once its document is collected.
  // A failed read means that no more come; OnDone then brings the status.
  void OnReadDone(bool p_succeeded) override {
    if (!p_succeeded) return;
    Collect(_answer, documents);
    this->StartRead(&_answer);
  }
  void OnDone(const grpc::Status& p_status) override {
    end = ReadStatus(p_status);
    // Stored after end and documents are written. The release pairs with the acquire in IsDone, so
    // a main thread that sees true also sees both.
    isDone.store(true, std::memory_order_release);
    _owner.End();
  }

  Request _request;
  Answer _answer;
  CallOwner<Reader> _owner;
};

template <class Request, class Answer>
class ReadCall final : public IReadCall {
 public:
  template <class Start>
  ReadCall(Request p_request, Connection::Service& p_service, const std::string& p_token, Start p_start)
      : _reader(std::make_shared<Reader<Request, Answer>>(std::move(p_request))) {
    p_service.Prepare(_reader->context, p_token);
    _reader->Begin(_reader, p_service, p_start);
  }
  // The reader lives on until the library calls OnDone, also after a cancel. Once the call is done
  // this has no effect.
  ~ReadCall() override { _reader->context.TryCancel(); }

  bool IsDone() const override { return _reader->isDone.load(std::memory_order_acquire); }
  const CallEnd& End() const override { return _reader->end; }
  Documents TakeDocuments() override { return std::move(_reader->documents); }

 private:
  std::shared_ptr<Reader<Request, Answer>> _reader;
};

class Listener final : public grpc::ClientBidiReactor<wire::ListenRequest, wire::ListenResponse> {
 public:
  void Begin(std::shared_ptr<Listener> p_self, Connection::Service& p_service) {
    _owner.Begin(std::move(p_self), p_service);
    p_service.stub->async()->Listen(&context, this);
    // While the hold lasts, OnDone can't come, so Send may start writes from outside the reactor's
    // callbacks. OnReadDone gives it up when reading ends.
    AddHold();  // for the requests to come from the main thread
    StartRead(&_response);
    StartCall();
  }

  void Send(wire::ListenRequest p_request) {
    const std::scoped_lock lock(_mutex);
    // OnReadDone clears _isOpen under the same lock before it gives up the hold, so Send starts no
    // write after that.
    if (!_isOpen) return;
    _requests.push_back(std::move(p_request));
    // gRPC takes one write at a time. While A is being written, B only joins the queue, and
    // OnWriteDone removes A and starts B. Adding to the end of a deque leaves its front in place,
    // which the library still reads.
    if (_requests.size() == 1) StartWrite(&_requests.front());
  }

  bool HasNews() const {
    const std::scoped_lock lock(_mutex);
    // The end counts as news as well, so that a waiting client wakes up without a message.
    return !_messages.empty() || _isDone;
  }
  std::vector<ListenMessage> TakeMessages() {
    const std::scoped_lock lock(_mutex);
    return std::exchange(_messages, {});
  }
  const CallEnd* End() const {
    const std::scoped_lock lock(_mutex);
    // Held back until all messages are taken. By then _end no longer changes, so the caller can
    // read it without the lock.
    return _isDone && _messages.empty() ? &_end : nullptr;
  }

  grpc::ClientContext context;

 private:
  void OnReadDone(bool p_succeeded) override {
    if (p_succeeded) {
      ListenMessage message = ReadMessage(_response);
      {
        const std::scoped_lock lock(_mutex);
        _messages.push_back(std::move(message));
      }
      StartRead(&_response);
    } else {
      {
        const std::scoped_lock lock(_mutex);
        _isOpen = false;
      }
      // Comes after the lock is released, because OnDone may follow, which takes the lock and may
      // destroy this object.
      RemoveHold();
    }
  }
  void OnWriteDone(bool p_succeeded) override {
    const std::scoped_lock lock(_mutex);
    _requests.pop_front();
    if (p_succeeded && _isOpen && !_requests.empty()) StartWrite(&_requests.front());
  }
  void OnDone(const grpc::Status& p_status) override {
    {
      const std::scoped_lock lock(_mutex);
      _end = ReadStatus(p_status);
      _isDone = true;
    }
    _owner.End();
  }

  wire::ListenResponse _response;
  CallOwner<Listener> _owner;

  mutable std::mutex _mutex;
  std::deque<wire::ListenRequest> _requests;  // the first one is being written
  std::vector<ListenMessage> _messages;
  CallEnd _end;
  bool _isOpen = true;
  bool _isDone = false;
};

class ListenStream final : public IListenStream {
 public:
  ListenStream(Connection::Service& p_service, const std::string& p_token)
      : _service(p_service), _listener(std::make_shared<Listener>()) {
    _service.Prepare(_listener->context, p_token);
    _listener->Begin(_listener, _service);
  }
  ~ListenStream() override { _listener->context.TryCancel(); }

  void AddTarget(int p_target, const Query& p_query, const std::string& p_resumeToken) override {
    wire::ListenRequest request;
    request.set_database(_service.database);
    wire::Target& target = *request.mutable_add_target();
    target = MakeTarget(_service.database, p_query);
    target.set_target_id(p_target);
    if (!p_resumeToken.empty()) target.set_resume_token(p_resumeToken);
    _listener->Send(std::move(request));
  }
  void RemoveTarget(int p_target) override {
    wire::ListenRequest request;
    request.set_database(_service.database);
    request.set_remove_target(p_target);
    _listener->Send(std::move(request));
  }

  bool HasNews() const override { return _listener->HasNews(); }
  std::vector<ListenMessage> TakeMessages() override { return _listener->TakeMessages(); }
  const CallEnd* End() const override { return _listener->End(); }

 private:
  // A plain reference, so the stream has to go before the connection does. Client declares its
  // stream after its connection, which gives that order.
  Connection::Service& _service;
  std::shared_ptr<Listener> _listener;
};

}  // namespace

Connection::Connection(const std::string& p_address, bool p_isEncrypted, const std::string& p_projectId)
    : _service(std::make_shared<Service>()) {
  grpc::ChannelArguments arguments;
  // After an outage we want to be back within two seconds. The minimum also limits how long one attempt may take.
  arguments.SetInt(GRPC_ARG_INITIAL_RECONNECT_BACKOFF_MS, 200);
  arguments.SetInt(GRPC_ARG_MAX_RECONNECT_BACKOFF_MS, 2000);
  arguments.SetInt(GRPC_ARG_MIN_RECONNECT_BACKOFF_MS, 10'000);
  // Notices connections that died without a word, also while we only listen.
  arguments.SetInt(GRPC_ARG_KEEPALIVE_TIME_MS, 30'000);
  // Zero lifts the limit on pings without data, which would otherwise hold them back on a quiet
  // stream.
  arguments.SetInt(GRPC_ARG_HTTP2_MAX_PINGS_WITHOUT_DATA, 0);
  const auto credentials =
      p_isEncrypted ? grpc::SslCredentials(grpc::SslCredentialsOptions()) : grpc::InsecureChannelCredentials();
  _service->database = "projects/" + p_projectId + "/databases/(default)";
  _service->stub = wire::Firestore::NewStub(grpc::CreateCustomChannel(p_address, credentials, arguments));
}
// The service's destructor blocks until its calls have ended, so a worker drops it and the calling
// thread needn't wait.
Connection::~Connection() {
  // The library takes a tenth of a second to end its threads.
  Workers::Run([service = std::move(_service)] {});
}

std::unique_ptr<IReadCall> Connection::Read(const Query& p_query, const std::string& p_token) {
  auto& async = *_service->stub->async();
  if (p_query.IsDocument()) {
    // The lambda refers to a local variable, which is still there because ReadCall runs it within
    // its constructor and doesn't keep it.
    return std::make_unique<ReadCall<wire::BatchGetDocumentsRequest, wire::BatchGetDocumentsResponse>>(
        MakeDocumentRequest(_service->database, p_query), *_service, p_token,
        [&](auto... p_arguments) { async.BatchGetDocuments(p_arguments...); });
  }
  return std::make_unique<ReadCall<wire::RunQueryRequest, wire::RunQueryResponse>>(
      MakeQueryRequest(_service->database, p_query), *_service, p_token,
      [&](auto... p_arguments) { async.RunQuery(p_arguments...); });
}

std::unique_ptr<IListenStream> Connection::Listen(const std::string& p_token) {
  return std::make_unique<ListenStream>(*_service, p_token);
}

}  // namespace orlax::firestore
