#pragma once

#include <list>
#include <map>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/network/socket_io/SocketIoServer.h"
#include "match_data/DataDocument.h"

namespace orlax {

/// A small document store, driven by the test on the main thread. Collections keep the order of insertion. A watch
/// channel is named by what is watched.
class TestStore {
 public:
  TestStore();

  std::string Url() const { return _server.Url(); }

  /// Adds or replaces a document; its watchers hear of it.
  void Set(const std::string& p_path, Value p_content);
  void Remove(const std::string& p_path);
  /// The same as a listener should have it.
  DataCollection Collection(const std::string& p_table) const;

  void CutConnections();
  /// Sends a message to all watchers of a collection, whatever the truth.
  void Tell(const std::string& p_table, const Value& p_change);

  bool answers = true;          // else requests wait for `AnswerLate`
  std::string error;            // the status of all answers, when set
  std::vector<Value> requests;  // what came, with its event name in front: ["fetch", {...}]

  /// Gives the answers that are still missing, and all others from now on at once.
  void AnswerLate();

  /// How many came of an event.
  int Count(const std::string& p_event) const;

 private:
  struct Document {
    std::string id;
    Value content;
  };
  struct Watch {
    SocketIoPeer peer;
    std::string channel;
    std::string table;
    std::string id;  // empty for the whole collection
  };

  void OnEvent(const SocketIoPeer& p_peer, const SocketIoEvent& p_event);
  void Answer(const SocketIoPeer& p_peer, const SocketIoEvent& p_event);
  Value Read(const std::string& p_table, const Value& p_id) const;
  void Tell(const std::string& p_table, const std::string& p_id, const Value& p_change);

  std::map<std::string, std::vector<Document>> _tables;
  std::list<Watch> _watches;
  std::vector<std::pair<SocketIoPeer, SocketIoEvent>> _unanswered;
  SocketIoServer _server;
};

}  // namespace orlax
