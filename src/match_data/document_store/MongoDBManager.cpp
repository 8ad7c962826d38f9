/*
 * Turns reads and listenings into socket.io messages and finds the asker of an answer by its
 * request id. A read stays in _activeFetches until an answer, its time limit or a reset takes it
 * out. A listener stays in _activeSubscribes while it has subscribers; it sends a subscribe
 * request, gets the whole state as the answer and then applies the changes that come on its watch
 * channel. Both maps also say what has to be asked again when the connection is back. The waits
 * are tasks that belong to their entry and are cancelled with it.
 */
#include "match_data/document_store/MongoDBManager.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "engine/core/Hash.h"
#include "engine/core/Log.h"
#include "engine/documents/Json.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Waits.h"
#include "engine/loop/Workers.h"
#include "match_data/Subscribers.h"
#include "match_data/document_store/StoreMessages.h"

namespace orlax {

namespace {

constexpr double LongestConnecting = 20;  // seconds
constexpr double LongestSilence = 7;
constexpr double FirstSubscribe = 30;  // twice as long each time, as a slow network needs it
constexpr double LongestSubscribe = 240;
// The delay after a refusal doubles too: with prompt refusals it is 1, 2, 4, 8, 16 and then 30
// seconds.
constexpr double FirstRetry = 1;
constexpr double LongestRetry = 30;

void Trace(const std::string& p_text) {
  if (DatabaseManager::AreLogsEnabled()) Log::Info(p_text);
}
void Trace(const std::string& p_text, const Value& p_message) {
  // The message is turned into JSON only after the check, so large answers cost nothing here while
  // logs are off.
  if (DatabaseManager::AreLogsEnabled()) Log::Info(p_text + WriteExtendedJson(p_message));
}

/// That there is a connection only shows with logs on; trouble always does.
void LogChange(const SocketIoChange& p_change) {
  switch (p_change.kind) {
    case SocketIoChange::Connected:
      return Trace("Mongo DB OnConnected");
    case SocketIoChange::Reconnected:
      return Trace("Mongo DB OnReconnected ");
    case SocketIoChange::ReconnectAttempt:
      return Log::Info("Mongo DB OnReconnectAttempt " + std::to_string(p_change.attempt));
    case SocketIoChange::ReconnectFailed:
      return Log::Info("Mongo DB OnReconnectFail ");
    default:
      return Log::Info("Mongo DB On" + NameOf(p_change.kind) + " " + p_change.text);
  }
}

}  // namespace

struct MongoDBManager::Listener {
  Listener(ListenerKey p_key, Value p_request) : key(std::move(p_key)), request(std::move(p_request)) {}
  // The waiting task works on a reference to this listener, so it must not outlive it.
  ~Listener() { nextAttempt.Cancel(); }

  const ListenerKey key;
  const Value request;
  // Members are initialised in the order of their declaration, so this has to stay below request,
  // and subscribers below key.
  const bool isDocument = request["type"] == Value("doc");

  std::string requestId;     // of the subscription in force
  std::string watchChannel;  // where its changes come; empty until the service has answered
  // Goes no higher than 10, which keeps the shifts that compute waiting times far from
  // overflowing.
  int failures = 0;          // in a row
  Task<> nextAttempt;        // unless the service answers by then
  Subscribers subscribers{key.first};

  // The present state, none before the service has answered. Replaced as a whole, never changed.
  std::shared_ptr<const DataAnswer> present;

  // The former state goes to the workers to be freed. A delivery that is still going on keeps its
  // own reference to it.
  void Store(DataAnswer p_answer) {
    Workers::Free(std::exchange(present, std::make_shared<const DataAnswer>(std::move(p_answer))));
  }
  void SendToAll() const {
    // There has to be a present state here, so Store comes first.
    const auto kept = present;  // a subscriber may lead to a new state
    subscribers.Send(*kept);
  }
};

void MongoDBManager::Create() {
  SetInstance(std::make_unique<MongoDBManager>());
}

// --- The connection

void MongoDBManager::Initialize(const DataApiBuilderOptions& p_options, Callback<bool> p_callback) {
  // Both attempts would set _client, so the one under way ends before the next begins.
  _connecting.Cancel();
  _connecting = Connect(p_options.connectionOptions, std::move(p_callback));
}

Task<> MongoDBManager::Connect(ConnectionOptions p_options, Callback<bool> p_callback) {
  // OnConnectionChange writes the latest trouble here while the attempt runs, and the message for
  // a timeout quotes it.
  LastError.clear();
  try {
    _client = MakeClient(p_options);
    const Task<> connecting = _client->Connect();
    const double latest = Time::Now() + LongestConnecting;  // the time in which a phone is locked doesn't count
    co_await Until([&] { return !connecting.IsRunning() || Time::Now() > latest; });
    if (connecting.IsRunning()) throw Error("no connection in time: " + LastError);
    // The task has no value to give; this is where the failure of an attempt that ended in time
    // gets to the handler below.
    connecting.Result();
  } catch (...) {
    LastError = MessageOf(std::current_exception());
    Log::Error("The document store can't be reached: " + LastError);
    // Without a client the callback gets false, and later reads are answered at once instead of
    // waiting for their time limit.
    _client.reset();
  }
  p_callback(_client != nullptr);
}

std::unique_ptr<SocketIoClient> MongoDBManager::MakeClient(const ConnectionOptions& p_options) {
  // An empty key has nothing to protect, so then any address will do. The exception ends in
  // Connect, which reports it like a failed connection.
  if (!p_options.ApiKey.empty() && !SocketIoClient::KeepsSecrets(p_options.DatabaseUrl)) {
    throw ArgumentError("the access key may only be sent encrypted, but the address is " + p_options.DatabaseUrl);
  }
  SocketIoOptions options;
  options.authentication = Value::Map({{"x-api-key", p_options.ApiKey}});
  options.headers = {{"x-api-key", p_options.ApiKey}};
  options.firstDelay = ReconnectionDelay;
  auto client = std::make_unique<SocketIoClient>(p_options.DatabaseUrl, options);
  // The handlers are in place before Connect opens the connection. They hold a bare pointer to the
  // manager, which owns the client.
  client->OnChange([this](const SocketIoChange& p_change) { OnConnectionChange(p_change); });
  client->On("fetch", [this](const SocketIoEvent& p_event) { OnFetchReceived(p_event.Argument()); });
  client->On("subscribe", [this](const SocketIoEvent& p_event) { OnSubscribeReceived(p_event.Argument()); });
  return client;
}

void MongoDBManager::OnConnectionChange(const SocketIoChange& p_change) {
  LogChange(p_change);
  if (!p_change.text.empty()) LastError = p_change.text;
  // The silence began before it was noticed: noticed at 100 after 12 seconds of silence, the
  // connection counts as lost at 88.
  if (p_change.kind == SocketIoChange::Disconnected) _lostAt = Time::RealSinceStart() - p_change.silence;
  if (p_change.kind != SocketIoChange::Connected && p_change.kind != SocketIoChange::Reconnected) return;
  // The time is taken out before it is used, so one loss is reported once, however often the
  // connection changes afterwards.
  if (_lostAt) EndSilence(*std::exchange(_lostAt, std::nullopt));
  // Reads keep their request id, so an answer to either sending serves. The second one finds no
  // entry in AnswerFetch and is dropped.
  for (const auto& [id, fetch] : _activeFetches) EmitFetch(id, fetch.request);
  // This also sends what was asked for before the first connection stood. EmitSubscribe changes
  // the listeners but not the map, so the loop may go on.
  for (const auto& [key, listener] : _activeSubscribes) {
    EmitSubscribe(*listener, "Resubscribe on reconnect " + key.first + " " + listener->requestId);
  }
}

void MongoDBManager::Destroy() {
  // Has to come before the client goes, as it still sends the unsubscribe messages.
  ResetListeners();
  _connecting.Cancel();
  _client.reset();
}

// --- Single reads

void MongoDBManager::Get(const std::string& p_path, const DataRequest& p_request) {
  if (!_client) return p_request.receiver.GiveNothing("there is no connection");
  const std::string id = NewGuid();
  Value request = document_store::MakeRequest(p_path, p_request);
  // Sent before the request is moved into the entry. The answer is handled later on this same
  // thread, so it will find the entry.
  EmitFetch(id, request);
  _activeFetches.emplace(id, Fetch{std::move(request), p_request.receiver, AnswerInTime(id)});
}

void MongoDBManager::EmitFetch(const std::string& p_requestId, const Value& p_request) {
  const Value payload = Value::Map({{"requestId", p_requestId}, {"request", p_request}});
  Trace("SendFetchRequest ", payload);
  Emit("fetch", payload);
}

Task<> MongoDBManager::AnswerInTime(std::string p_requestId) {
  int silences = 0;  // in a row; after the second one there is no network
  // Goes in turns of 7 seconds. One silent turn makes WaitForSign connect anew, which sends the
  // request again; a second one in a row, after about 14 seconds, gives up early. A sign of life
  // starts the count again, but the total stays limited by LongestRead.
  for (double waited = 0; waited < LongestRead && silences < 2; waited += LongestSilence) {
    // Time::Now stands still while a phone is locked. If it moved less than 6 seconds during a
    // wait of 7 real ones, the turn says nothing about the network.
    const double end = Time::Now() + LongestSilence - 1;
    const bool hasSign = co_await WaitForSign(LongestSilence);
    const bool wasLocked = Time::Now() < end;  // a phone's sleep is no silence of the network
    silences = hasSign || wasLocked ? 0 : silences + 1;
  }
  // A made-up answer with a failing status takes the same way as one from the service, so the
  // receiver gets this text as its error.
  AnswerFetch(p_requestId, Value::Map({{"status", "no answer in time"}}));
}

Task<bool> MongoDBManager::WaitForSign(double p_seconds) {
  const auto heardSoFar = [this] { return _client ? _client->HeardSoFar() : 0; };
  // Counts whatever the client hears, not only the answer to the ping. The full time is waited
  // even when a sign comes early, and without a client the two counts are equal, which gives
  // false.
  const std::uint64_t heard = heardSoFar();
  if (_client) _client->Ping();
  co_await RealSeconds(p_seconds);
  if (heardSoFar() != heard) co_return true;
  if (_client) _client->Reconnect();
  co_return false;
}

void MongoDBManager::OnFetchReceived(const Value& p_answer) {
  Trace("OnFetchReceived ", p_answer);
  if (p_answer["requestId"].IsText()) AnswerFetch(p_answer["requestId"].AsText(), p_answer);
}

void MongoDBManager::AnswerFetch(const std::string& p_requestId, const Value& p_answer) {
  // Taking the entry out first means that a read is answered once: a late or repeated answer finds
  // nothing, and the receiver may start new reads from its callback.
  const auto found = _activeFetches.extract(p_requestId);
  if (!found) return;
  const Fetch& fetch = found.mapped();
  fetch.timeLimit.Cancel();
  const bool isDocument = fetch.receiver.WantsDocument();
  const std::string error = document_store::ErrorOf(p_answer);
  if (!error.empty()) {
    Log::Warning((isDocument ? "Document fetch request failed " : "Collection request failed ") + error);
  }
  fetch.receiver.Give(document_store::ReadAnswer(isDocument, p_answer["data"], error));
}

// --- Listeners

void MongoDBManager::Listen(const std::string& p_path, const DataRequest& p_request) {
  // Whoever comes with the same path and filter id shares the first one's request; the filters of
  // later ones aren't looked at.
  const ListenerKey key(p_path, p_request.filterId);
  auto& entry = _activeSubscribes[key];
  const bool isNew = !entry;
  if (isNew) entry = std::make_shared<Listener>(key, document_store::MakeRequest(p_path, p_request));
  const auto listener = entry;  // the subscriber may stop again
  listener->subscribers.AddOnce(p_request.callbackId, p_request.receiver);
  // A refusal is kept as a present state with an error. A new subscriber is reason to ask again at
  // once, and EmitSubscribe then cancels the retry that was waiting.
  const bool wasRefused = listener->present && !ErrorOf(*listener->present).empty();
  if (isNew || wasRefused) {
    listener->present.reset();
    SendSubscribe(*listener);
  } else if (const auto present = listener->present) {
    listener->subscribers.SendTo(p_request.receiver, *present);
  }
}

void MongoDBManager::Stop(const std::string& p_path, const DataRequest& p_request) {
  const auto found = _activeSubscribes.find({p_path, p_request.filterId});
  // An unknown callback id changes nothing, so stopping twice does no harm to the other
  // subscribers.
  if (found == _activeSubscribes.end() || !found->second->subscribers.Remove(p_request.callbackId)) return;
  if (!found->second->subscribers.IsEmpty()) return;
  Unsubscribe(*found->second);
  _activeSubscribes.erase(found);
}

void MongoDBManager::SendSubscribe(Listener& p_listener) {
  // With a new id, answers to earlier requests match no listener any more. A mere resending after
  // a reconnect keeps the old id.
  p_listener.requestId = NewGuid();
  const auto& [path, filterId] = p_listener.key;
  EmitSubscribe(p_listener, "SendSubscribeRequest " + path + " " + p_listener.subscribers.FirstId() + " " + filterId);
}

void MongoDBManager::EmitSubscribe(Listener& p_listener, const std::string& p_trace) {
  // The answer brings a whole new state, so changes from the former channel must not be applied in
  // the meantime.
  CloseChannel(p_listener);
  const Value payload = Value::Map({{"requestId", p_listener.requestId}, {"request", p_listener.request}});
  Trace(p_trace + " ", payload);
  Emit("subscribe", payload);
  p_listener.nextAttempt.Cancel();
  p_listener.nextAttempt = SubscribeUnlessAnswered(p_listener);
}

Task<> MongoDBManager::SubscribeUnlessAnswered(Listener& p_listener) {
  // Gives 30, 60, 120 and then 240 seconds for 0, 1, 2 and more failures.
  const double time = std::min(LongestSubscribe, FirstSubscribe * (1 << p_listener.failures));
  co_await WaitForSign(time / 4);
  // Counted after the first quarter already: if the silence leads to a reconnect, EmitSubscribe
  // starts this wait over, and it then has the longer time.
  p_listener.failures = std::min(p_listener.failures + 1, 10);
  co_await WaitForSign(time * 3 / 4);
  // Puts another task into nextAttempt in place of this one, so it has to be the last step.
  SendSubscribe(p_listener);
}

void MongoDBManager::OnSubscribeReceived(const Value& p_answer) {
  Trace("OnSubscribeReceived ", p_answer);
  // The map is ordered by path and filter id, so the request id has to be searched for.
  const auto found = std::ranges::find_if(_activeSubscribes, [&](const auto& p_entry) {
    return p_answer["requestId"] == Value(p_entry.second->requestId);
  });
  if (found == _activeSubscribes.end()) return;  // nobody waits for it any more
  const auto listener = found->second;

  std::string error = document_store::ErrorOf(p_answer);
  // A success without a channel would never bring a change, so it is treated as a refusal.
  if (error.empty() && !p_answer["watchChannel"].IsText()) error = "no watch channel";
  if (!error.empty()) {
    Log::Warning((listener->isDocument ? "Document subscribe failed " : "Collection subscribe failed ") + error);
    SubscribeLater(*listener, std::min(LongestRetry, FirstRetry * (1 << listener->failures)));
    // The first refusal goes on to the subscribers as a state with an error. Later ones are only
    // logged, and the retries go on.
    if (listener->present) return;  // what they know is better than nothing
  } else {
    listener->failures = 0;
    listener->nextAttempt.Cancel();
    listener->watchChannel = p_answer["watchChannel"].AsText();
    // The handler keeps the key and not the listener, so that it doesn't keep a stopped listener
    // alive.
    _client->On(listener->watchChannel, [this, key = listener->key](const SocketIoEvent& p_event) {
      OnChannelReceived(key, p_event.Argument());
    });
  }
  listener->Store(document_store::ReadAnswer(listener->isDocument, p_answer["data"], error));
  listener->SendToAll();
}

void MongoDBManager::OnChannelReceived(const ListenerKey& p_key, const Value& p_change) {
  Trace("OnChannelReceived " + p_key.first + p_key.second + " || ", p_change);
  const auto found = _activeSubscribes.find(p_key);
  if (found == _activeSubscribes.end()) return;
  const auto listener = found->second;
  bool fits = true;
  if (listener->isDocument) {
    DataDocument changed = document_store::ReadChangedDocument(p_change);
    // A change brings the whole document, so the former state isn't needed. A removal fits without
    // content and is stored as a document that doesn't exist.
    fits = changed.Exists || changed.ChangeType == DataChangeType::Removed;
    if (fits) listener->Store(std::move(changed));
  } else {
    // Works on a copy, because the present state may be in delivery and must not change. There is
    // one by now: the call that opens the channel also stores the first answer.
    DataCollection changed = std::get<DataCollection>(*listener->present);
    fits = document_store::ApplyChange(p_change, changed);
    if (fits) listener->Store(std::move(changed));
  }
  if (fits) {
    listener->SendToAll();
  } else {  // what we have isn't what the service takes it for, so it has to come as a whole
    Log::Warning("A change doesn't fit " + p_key.first + ", which is read again");
    // Ends the channel first, so that no further change meets the outdated state. Subscribers keep
    // that state until the new answer replaces it.
    Unsubscribe(*listener);
    SubscribeLater(*listener, FirstRetry);
  }
}

void MongoDBManager::SubscribeLater(Listener& p_listener, double p_seconds) {
  p_listener.nextAttempt.Cancel();
  p_listener.nextAttempt = SubscribeAfter(p_seconds, p_listener);
}

Task<> MongoDBManager::SubscribeAfter(double p_seconds, Listener& p_listener) {
  co_await RealSeconds(p_seconds);
  // Raised before sending, so that both the wait for this answer and the delay after another
  // refusal grow. Success sets it back to 0.
  p_listener.failures = std::min(p_listener.failures + 1, 10);
  SendSubscribe(p_listener);
}

void MongoDBManager::Unsubscribe(Listener& p_listener) {
  if (p_listener.watchChannel.empty()) return;
  // The message needs the channel's name, which CloseChannel clears.
  Emit("unsubscribe", Value::Map({{"watchChannel", p_listener.watchChannel}}));
  CloseChannel(p_listener);
}

void MongoDBManager::CloseChannel(Listener& p_listener) {
  if (_client && !p_listener.watchChannel.empty()) _client->Off(p_listener.watchChannel);
  p_listener.watchChannel.clear();
}

void MongoDBManager::ResetListenersForDocuments() {
  Trace("FYI : For Mongo DB, ResetListenersForDocuments actually reset listeners for both documents and collections");
  ResetListeners();
}
void MongoDBManager::ResetListenersForCollections() {
  Trace("FYI : For Mongo DB, ResetListenersForCollections actually reset listeners for both documents and collections");
  ResetListeners();
}

void MongoDBManager::ResetListeners() {
  // Reads under way are dropped here without giving their receivers an answer.
  for (const auto& [id, fetch] : _activeFetches) fetch.timeLimit.Cancel();
  _activeFetches.clear();
  for (const auto& [key, listener] : _activeSubscribes) {
    Unsubscribe(*listener);
    // A delivery may hold the listener longer than the map does, so its subscribers are cleared as
    // well.
    listener->subscribers.Clear();
  }
  _activeSubscribes.clear();
}

void MongoDBManager::Emit(const char* p_event, const Value& p_argument) {
  // Without a client the message is dropped. A listener stays in its map all the same and is sent
  // by OnConnectionChange once there is a connection.
  if (_client) _client->Emit(p_event, p_argument);
}

}  // namespace orlax
