#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/network/socket_io/SocketIoServer.h"
#include "sample_match/IServiceContent.h"

namespace orlax::sample {

/// Answers the messages of the document store, and tells its watchers what has changed. Used by one thread at a time.
class DocumentStore {
 public:
  /// Messages go out through here, so that the service can hold or double them.
  using Sender =
      std::function<void(const SocketIoPeer& p_peer, const std::string& p_event, Value p_message, bool p_isWatch)>;

  DocumentStore(const IServiceContent& p_content, Sender p_send) : _content(p_content), _send(std::move(p_send)) {}

  void Receive(const SocketIoPeer& p_peer, const std::string& p_event, const Value& p_message, std::int64_t p_now);
  void Forget(const SocketIoPeer& p_peer);
  void Publish(std::int64_t p_now);
  /// Subscriptions under way.
  std::size_t WatcherCount() const;

 private:
  struct Watcher {
    SocketIoPeer peer;
    std::string channel;
  };
  /// Clients that ask for the same share one reading.
  struct Watched {
    Value request;
    Value data;
    std::vector<Watcher> watchers;
  };

  /// A document as {"_id", "content"} or null, a collection as a list of them.
  Value Read(const Value& p_request, std::int64_t p_now) const;

  const IServiceContent& _content;
  Sender _send;
  std::map<std::string, Watched> _watched;  // by the request's text
  int _channels = 0;
};

}  // namespace orlax::sample
