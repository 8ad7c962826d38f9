#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <vector>

#include "match_data/firestore/client/Query.h"

// The wire, without the names of the library that speaks it. Its threads read the messages and put them down here; the
// main thread asks for them.
namespace orlax::firestore {

/// What the service says to a stream of listeners. Each query that is listened to is a target with a number.
struct ListenMessage {
  enum Kind {
    NoChange = 0,    // only brings a token
    Added = 1,       // the service knows the target
    Removed = 2,     // and has forgotten it, with an error when it was the one to end it
    Current = 3,     // all documents of the target have been sent
    Reset = 4,       // what was sent before doesn't hold any more
    DocumentChange,  // a document now belongs to `targets`, and not to `formerTargets`
    DocumentCount,   // how many documents the target has by now
    Complete         // all targets are as the database was at one moment
  };
  Kind kind = NoChange;
  std::vector<int> targets = {};  // none for all
  std::vector<int> formerTargets = {};
  Documents document = {};
  std::size_t count = 0;
  std::string resumeToken = {};  // goes on from here after a broken connection
  std::string error = {};
};

/// How a call ended.
struct CallEnd {
  enum Kind {
    Succeeded,
    Broken,        // may go well the next time
    Unauthorised,  // the token doesn't hold any more
    Refused
  };
  Kind kind = Succeeded;
  std::string error = {};
};

/// A read under way. Dropping it gives it up.
class IReadCall {
 public:
  virtual ~IReadCall() = default;
  virtual bool IsDone() const = 0;
  /// Once it is done.
  virtual const CallEnd& End() const = 0;
  virtual Documents TakeDocuments() = 0;
};

/// A stream of listeners. Dropping it closes it.
class IListenStream {
 public:
  virtual ~IListenStream() = default;
  /// `p_resumeToken` is empty for all documents.
  virtual void AddTarget(int p_target, const Query& p_query, const std::string& p_resumeToken) = 0;
  virtual void RemoveTarget(int p_target) = 0;
  /// Whether there are messages, or the stream has ended.
  virtual bool HasNews() const = 0;
  virtual std::vector<ListenMessage> TakeMessages() = 0;
  /// Null while it lasts and while there are messages.
  virtual const CallEnd* End() const = 0;
};

/// Outlives its calls.
class Connection {
 public:
  struct Service;

  /// `p_address` is "host:port"; only emulators are spoken to unencrypted.
  Connection(const std::string& p_address, bool p_isEncrypted, const std::string& p_projectId);
  ~Connection();

  std::unique_ptr<IReadCall> Read(const Query& p_query, const std::string& p_token);
  std::unique_ptr<IListenStream> Listen(const std::string& p_token);

 private:
  std::shared_ptr<Service> _service;
};

}  // namespace orlax::firestore
