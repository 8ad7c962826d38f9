/*
 * Keeps tables of documents in memory and serves them to Socket.IO clients. A request is recorded
 * in `OnEvent` and then answered at once or put aside until `AnswerLate`; a successful
 * subscription also leaves a watch. `Set` and `Remove` change the table first and then send the
 * change through `Tell` to the watches it matches. A watch ends when its peer unsubscribes or
 * disconnects.
 */
#include "TestStore.h"

#include <algorithm>

namespace orlax {

namespace {

// "a/b/c" gives "a/b" and "c", so the table of a nested document is its whole parent path. Without
// a slash both halves are the full text, because `npos + 1` wraps to 0.
std::pair<std::string, std::string> Split(const std::string& p_path) {
  const auto slash = p_path.rfind('/');
  return {p_path.substr(0, slash), p_path.substr(slash + 1)};
}

}  // namespace

TestStore::TestStore()
    : _server({.refuse = [](const SocketIoPeer& p_peer) -> std::optional<std::string> {
                 // The key must be in the authentication data and in the header as well. A
                 // returned text refuses the peer; `nullopt` lets it in.
                 const bool isGood =
                     p_peer.Authentication()["x-api-key"] == Value("key") && p_peer.Header("x-api-key") == "key";
                 return isGood ? std::nullopt : std::optional<std::string>("wrong key");
               },
               .event = [this](const SocketIoPeer& p_peer, const SocketIoEvent& p_event) { OnEvent(p_peer, p_event); },
               .disconnected =
                   [this](const SocketIoPeer& p_peer, const std::string&) {
                     // Otherwise `Tell` would go on sending to a peer that has left.
                     std::erase_if(_watches, [&](const Watch& p_watch) { return p_watch.peer == p_peer; });
                   }},
              {.thread = SocketIoThread::Main}) {}

void TestStore::Set(const std::string& p_path, Value p_content) {
  const auto [table, id] = Split(p_path);
  auto& documents = _tables[table];
  auto found = std::ranges::find(documents, id, &Document::id);
  const bool isNew = found == documents.end();
  // Inserting can move the vector's storage, so `found` is taken anew from the result. A new
  // document goes to the end: the third one gets offset 2.
  if (isNew) found = documents.insert(documents.end(), {id, {}});
  found->content = p_content;
  const auto place = found - documents.begin();
  Value change =
      Value::Map({{"type", isNew ? "add" : "change"}, {"_id", id}, {"newVal", p_content}, {"newOffset", place}});
  // A replaced document keeps its place, so both offsets are equal; a new one has no old offset.
  if (!isNew) change.Set("oldOffset", place);
  Tell(table, id, change);
}

// The document must exist, since the iterator is passed to `erase` unchecked. Its place is worked
// out before that, while the iterator is still valid.
void TestStore::Remove(const std::string& p_path) {
  const auto [table, id] = Split(p_path);
  auto& documents = _tables[table];
  const auto found = std::ranges::find(documents, id, &Document::id);
  const auto place = found - documents.begin();
  documents.erase(found);
  Tell(table, id, Value::Map({{"type", "remove"}, {"_id", id}, {"oldOffset", place}}));
}

// Throws `std::out_of_range` for a table that was never set. One whose documents were all removed
// is still there and gives an empty collection.
DataCollection TestStore::Collection(const std::string& p_table) const {
  DataCollection collection;
  for (const Document& document : _tables.at(p_table)) collection.Documents.emplace_back(document.id, document.content);
  return collection;
}

void TestStore::CutConnections() {
  for (const SocketIoPeer& peer : _server.Peers()) peer.Drop();
}

void TestStore::Tell(const std::string& p_table, const Value& p_change) {
  // With an empty id this reaches those who watch the whole collection, but not the watchers of
  // single documents.
  Tell(p_table, {}, p_change);
}
void TestStore::Tell(const std::string& p_table, const std::string& p_id, const Value& p_change) {
  for (const Watch& watch : _watches) {
    if (watch.table == p_table && (watch.id.empty() || watch.id == p_id)) watch.peer.Emit(watch.channel, p_change);
  }
}

int TestStore::Count(const std::string& p_event) const {
  return static_cast<int>(
      std::ranges::count_if(requests, [&](const Value& p_request) { return p_request.At(0) == Value(p_event); }));
}

// A null id asks for the whole table and gives a list, empty if the table is unknown. Any other id
// gives that one document, or null if there is none.
Value TestStore::Read(const std::string& p_table, const Value& p_id) const {
  const auto table = _tables.find(p_table);
  Value all = Value::List();
  if (table == _tables.end()) return p_id.IsNull() ? all : Value();
  for (const Document& document : table->second) {
    const Value item = Value::Map({{"_id", document.id}, {"content", document.content}});
    if (p_id == Value(document.id)) return item;
    all.Append(item);
  }
  return p_id.IsNull() ? all : Value();
}

void TestStore::OnEvent(const SocketIoPeer& p_peer, const SocketIoEvent& p_event) {
  const Value& message = p_event.Argument();
  requests.push_back(Value::List({p_event.name, message}));
  // Takes effect immediately and gets no answer, even while `answers` is off.
  if (p_event.name == "unsubscribe") {
    std::erase_if(_watches, [&](const Watch& p_watch) {
      return p_watch.peer == p_peer && Value(p_watch.channel) == message["watchChannel"];
    });
    return;
  }
  if (answers) {
    Answer(p_peer, p_event);
  } else {
    _unanswered.emplace_back(p_peer, p_event);
  }
}

void TestStore::AnswerLate() {
  answers = true;
  // The waiting requests are taken out before they are answered, in the order they came. Their
  // data is read now, so they carry what was set in the meantime.
  for (const auto& [peer, event] : std::exchange(_unanswered, {})) Answer(peer, event);
}

void TestStore::Answer(const SocketIoPeer& p_peer, const SocketIoEvent& p_event) {
  const Value& message = p_event.Argument();
  const Value& request = message["request"];
  const std::string table = request["table"].AsText();
  // With an `error` set, the answer has neither data nor a channel, and no watch begins.
  Value answer = Value::Map({{"requestId", message["requestId"]}, {"status", error.empty() ? "success" : error}});
  if (error.empty()) {
    answer.Set("data", Read(table, request["id"]));
    if (p_event.name == "subscribe") {
      // An empty id stands for the collection: table "a/b" is watched on "watch a/b/", its
      // document "c" on "watch a/b/c".
      const std::string id = request["id"].IsText() ? request["id"].AsText() : std::string();
      const std::string channel = "watch " + table + "/" + id;
      answer.Set("watchChannel", channel);
      // A peer that subscribes twice to the same thing keeps one watch, and so hears of a change
      // once.
      const bool isWatched = std::ranges::any_of(
          _watches, [&](const Watch& p_watch) { return p_watch.peer == p_peer && p_watch.channel == channel; });
      if (!isWatched) _watches.push_back({p_peer, channel, table, id});
    }
  }
  p_peer.Emit(p_event.name, answer);
}

}  // namespace orlax
