/*
 * Serves reads and listenings from the cloud database through a client that exists only after
 * signing in. Listeners are shared by path and filter id and live apart from the client, so they
 * can be made before it and are followed again by each new one. The client hands over the full set
 * of documents; Listener::Take compares it with the former set and sends the whole state to one
 * group of subscribers and the differences to the other. Paths are checked before use, since their
 * number of slashes tells documents from collections.
 */
#include "match_data/firestore/FirestoreManager.h"

#include <algorithm>
#include <cstdlib>

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/documents/Json.h"
#include "engine/loop/Workers.h"
#include "engine/network/socket_io/SocketIoClient.h"
#include "match_data/Subscribers.h"
#include "match_data/firestore/Queries.h"
#include "match_data/firestore/client/Client.h"

namespace orlax {

namespace {

void Trace(const std::string& p_text) {
  if (DatabaseManager::AreLogsEnabled()) Log::Info(p_text);
}

/// Says so when a path doesn't lead to what the receiver wants. Traces have shorter words for the operation.
bool Fits(const std::string& p_path, const DataReceiver& p_receiver, const std::string& p_operation,
          const std::string& p_traced) {
  // Indexed by whether a document is wanted, with the negation giving the other word.
  static const std::string kinds[] = {"collection", "document"};
  const bool isDocument = p_receiver.WantsDocument();
  // An odd number of slashes leads to a document, as in "matches/42", and an even number to a
  // collection, as in "matches".
  if (DatabaseManager::IsPathValid(p_path) && DatabaseManager::HasEvenNbOfSlashes(p_path) != isDocument) {
    Trace(p_traced + " " + kinds[isDocument] + " " + p_path);
    return true;
  }
  Log::Error("Error in Orlax Database Api : try to retrieve infos of a " + kinds[isDocument] +
             " but the path refers to a " + kinds[!isDocument] + "  : " + p_operation + " " + p_path);
  return false;
}

/// All, or the one document of a path, which may be missing.
DataAnswer AnswerTo(const std::string& p_path, bool p_wantsDocument, const DataCollection& p_all) {
  if (!p_wantsDocument) return p_all;
  if (p_all.Count() > 0) return p_all.Documents.front();
  DataDocument missing;
  // Gives "42" for "matches/42". Without a slash, rfind's npos plus 1 wraps to 0 and the whole
  // path is taken.
  missing.Id = p_path.substr(p_path.rfind('/') + 1);
  missing.Error = p_all.Error;
  return missing;
}

/// "host:port" of an emulator, or empty.
std::string FindEmulator(const char* p_variable) {
  const char* address = std::getenv(p_variable);
  // A variable that is set but empty counts as not set.
  if (!address || !*address) return {};
  if (!SocketIoClient::KeepsSecrets("http://" + std::string(address))) {
    throw ArgumentError("an emulator has to run on this machine, but " + std::string(p_variable) + " is " + address);
  }
  return address;
}

firestore::Access ReadAccess(const DataApiBuilderOptions& p_options) {
  firestore::Access access;
  if (p_options.connectionOptionsSource == ConnectionOptionsSource::Json) {
    const Value json = ParseJson(p_options.connectionOptionsJson);  // as the cloud's console gives it
    // Only the first client and its first key are read, whatever else the JSON lists.
    access.projectId = json["project_info"]["project_id"].AsText();
    access.apiKey = json["client"].At(0)["api_key"].At(0)["current_key"].AsText();
  } else {
    access.projectId = p_options.connectionOptions.ProjectId;
    access.apiKey = p_options.connectionOptions.ApiKey;
  }
  access.databaseEmulator = FindEmulator("FIRESTORE_EMULATOR_HOST");
  access.signInEmulator = FindEmulator("FIREBASE_AUTH_EMULATOR_HOST");
  return access;
}

}  // namespace

struct FirestoreManager::Listener {
  Listener(const std::string& p_path, const DataFilters& p_filters) : query(firestore::MakeQuery(p_path, p_filters)) {}

  // Has to stay the first member, as both groups of subscribers are made from its path.
  const firestore::Query query;
  // Given anew by Follow for each client, so it means nothing to a later one.
  int id = 0;  // at the client
  Subscribers subscribers{query.path};
  Subscribers changeSubscribers{query.path};  // who only get what has changed

  // The present state, none before the service has answered. Replaced as a whole, never changed.
  std::shared_ptr<const firestore::Documents> documents;
  std::shared_ptr<const DataAnswer> present;

  void Take(std::shared_ptr<const firestore::Documents> p_documents) {
    // The first set is delivered even when it is empty, so that subscribers learn that nothing is
    // there. It is compared with an empty set; later sets without a difference are dropped.
    const bool isFirst = !documents;
    DataCollection changes = firestore::MakeChanges(query, isFirst ? firestore::Documents() : *documents, *p_documents);
    if (!isFirst && changes.Count() == 0) return;
    const DataCollection all = firestore::MakeCollection(query, *p_documents);
    const auto now = std::make_shared<const DataAnswer>(AnswerTo(query.path, query.IsDocument(), all));
    // Freeing large documents takes longer than delivering them.
    Workers::Free(std::exchange(documents, std::move(p_documents)));
    // The new state is in place before anyone is told, so a subscriber who listens again from its
    // callback gets this one. The local pointer keeps it alive if that leads to yet another state.
    Workers::Free(std::exchange(present, now));
    subscribers.Send(*now);
    if (!changeSubscribers.IsEmpty()) changeSubscribers.Send(std::move(changes));
  }
};

void FirestoreManager::Create() {
  SetInstance(std::make_unique<FirestoreManager>());
}

FirestoreManager::FirestoreManager() = default;
FirestoreManager::~FirestoreManager() {
  EndReferences();
}

// --- The connection

void FirestoreManager::Initialize(const DataApiBuilderOptions& p_options, Callback<bool> p_callback) {
  _connecting.Cancel();
  _connecting = Connect(p_options, std::move(p_callback));
}

Task<> FirestoreManager::Connect(DataApiBuilderOptions p_options, Callback<bool> p_callback) {
  LastError.clear();
  _client.reset();
  try {
    // Kept in a local variable until the sign-in has succeeded, so that reads and listeners never
    // meet a client that isn't signed in.
    auto client = std::make_unique<firestore::Client>(ReadAccess(p_options));
    client->Resumed = [this](double p_brokenAt) { EndSilence(p_brokenAt); };
    co_await client->SignIn();
    _client = std::move(client);
    // Picks up the listeners that were made without a client or left over from the former one.
    for (const auto& [key, listener] : _listeners) Follow(key, *listener);
  } catch (...) {
    LastError = MessageOf(std::current_exception());
    Log::Info("Error in Orlax Database Api : failed to sign in anonymously to firebase " + LastError);
  }
  // Called after success and failure alike; a failed sign-in leaves no client.
  p_callback(_client != nullptr);
}

void FirestoreManager::Destroy() {
  // Both resets come before the client goes, because they stop its listenings.
  ResetListenersForDocuments();
  ResetListenersForCollections();
  _connecting.Cancel();
  _client.reset();
}

void FirestoreManager::ClearCache(bool p_terminate) {
  // The listeners stay in their map, and the next successful Connect follows them again.
  if (p_terminate) _client.reset();
}

// --- Single reads

void FirestoreManager::Get(const std::string& p_path, const DataRequest& p_request) {
  const bool hasFilters = !p_request.filters.empty();
  if (!Fits(p_path, p_request.receiver, hasFilters ? "get with filter" : "get", hasFilters ? "get filtered" : "get")) {
    // A path of the wrong kind is still answered, so the receiver doesn't wait in vain.
    return p_request.receiver.GiveNothing();
  }
  Read(p_path, p_request);
}

// Takes copies, because the caller's path and request may be gone when the answer comes.
Task<> FirestoreManager::Read(std::string p_path, DataRequest p_request) {
  DataCollection answer;
  try {
    if (!_client) throw InvalidOperation("there is no connection");
    const auto query = firestore::MakeQuery(p_path, p_request.filters);
    const auto reading = _client->Read(query);
    // Waits for the end whatever it is. A cancelled read then gets a message of its own, and
    // Result throws the error of a failed one.
    co_await reading.Ended();
    if (reading.State() == TaskStatus::Cancelled) throw InvalidOperation("the connection was closed");
    answer = firestore::MakeCollection(query, reading.Result());
  } catch (...) {
    answer.Error = MessageOf(std::current_exception());
    Log::Exception("The cloud database could not give " + p_path, std::current_exception());
  }
  // Outside the try block, so that an exception from the receiver isn't taken for a failed read.
  // After an error the answer has no documents but says why.
  p_request.receiver.Give(AnswerTo(p_path, p_request.receiver.WantsDocument(), answer));
}

// --- Listeners

void FirestoreManager::Listen(const std::string& p_path, const DataRequest& p_request) {
  // A wrong path is only logged here; no listener is made and the receiver hears nothing.
  if (!Fits(p_path, p_request.receiver, "listen", "listen")) return;
  const ListenerKey key(p_path, p_request.filterId);
  const auto found = _listeners.find(key);
  const bool isNew = found == _listeners.end();
  const auto listener = isNew ? std::make_shared<Listener>(p_path, p_request.filters) : found->second;
  if (isNew) _listeners.emplace(key, listener);
  (p_request.onlyChanges ? listener->changeSubscribers : listener->subscribers)
      .Add(p_request.callbackId, p_request.receiver);
  if (isNew) {
    // Without a client the listener just waits in the map until Connect follows it.
    if (_client) Follow(key, *listener);
  } else if (const auto present = listener->present) {
    // Whoever joins later gets the whole present state at once, even when asking only for changes,
    // so that there is something to apply them to.
    listener->subscribers.SendTo(p_request.receiver, *present);
  }
}

void FirestoreManager::Follow(const ListenerKey& p_key, Listener& p_listener) {
  p_listener.id =
      _client->Listen(p_listener.query, [this, p_key](std::shared_ptr<const firestore::Documents> p_documents) {
        // Looked up by key on each delivery, because the listener may have been stopped since.
        const auto found = _listeners.find(p_key);
        if (found == _listeners.end()) return;
        const auto listener = found->second;  // its last subscriber may stop
        listener->Take(std::move(p_documents));
      });
}

void FirestoreManager::Stop(const std::string& p_path, const DataRequest& p_request) {
  if (p_path.empty() || !Fits(p_path, p_request.receiver, "stop listening", "stop")) return;
  const auto found = _listeners.find({p_path, p_request.filterId});
  if (found == _listeners.end()) return;
  Listener& listener = *found->second;
  const std::string& id = p_request.callbackId;
  // The id is looked for among the changes' subscribers only when the others don't have it. An
  // unknown id ends here.
  if (!listener.subscribers.Remove(id) && !listener.changeSubscribers.Remove(id)) return;
  if (!listener.subscribers.IsEmpty() || !listener.changeSubscribers.IsEmpty()) return;
  // The client's listening ends only when both groups are empty, and before the entry that holds
  // its id is erased.
  if (_client) _client->StopListening(found->second->id);
  _listeners.erase(found);
}

void FirestoreManager::ResetListenersForDocuments() {
  ResetListeners(true);
}
void FirestoreManager::ResetListenersForCollections() {
  ResetListeners(false);
}

void FirestoreManager::ResetListeners(bool p_ofDocuments) {
  // Takes only listeners of the wanted kind; the others keep their subscribers and go on.
  std::erase_if(_listeners, [&](const auto& p_entry) {
    Listener& listener = *p_entry.second;
    if (listener.query.IsDocument() != p_ofDocuments) return false;
    // Cleared explicitly, as a delivery under way may still hold the listener after it has left
    // the map.
    listener.subscribers.Clear();
    listener.changeSubscribers.Clear();
    if (_client) _client->StopListening(listener.id);
    return true;
  });
}

}  // namespace orlax
