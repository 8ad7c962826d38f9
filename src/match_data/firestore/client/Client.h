#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Ref.h"
#include "engine/loop/Task.h"
#include "match_data/firestore/client/Query.h"

namespace orlax::firestore {

class Connection;
class IListenStream;
class SignIn;
struct ListenMessage;

/// Which cloud application, and where it is.
struct Access {
  std::string projectId;
  std::string apiKey;
  // Emulators on this machine that take the cloud's place, as "host:port". They are spoken to unencrypted. Without one
  // for the sign-in, the database's gets the token that it takes for its owner's.
  std::string databaseEmulator = {};
  std::string signInEmulator = {};
};

/// The cloud document database over its own protocol. Main thread only.
///
///   co_await client.SignIn();
///   const Documents sets = co_await client.Read(query);
///   const int listener = client.Listen(query, [](std::shared_ptr<const Documents> p_present) { ... });
class Client : public Referable {
 public:
  using Handler = std::function<void(std::shared_ptr<const Documents>)>;

  explicit Client(const Access& p_access);
  ~Client() override;

  /// Signs in anonymously. Later the client renews that by itself.
  Task<> SignIn();

  /// Tries again after a broken connection. Fails after 15 seconds, or when the service refuses.
  Task<Documents> Read(Query p_query);

  /// Gives all documents of the query, now and after each change. Goes on by itself after a broken connection and after
  /// a refusal.
  int Listen(Query p_query, Handler p_handler);
  void StopListening(int p_listener);
  /// Called when listeners are about to hear news again after a broken connection, with the time at which it broke, in
  /// real seconds since the application's start.
  std::function<void(double)> Resumed;

 private:
  /// A query that is listened to.
  struct Target {
    Query query;
    Handler handler;

    // As of the latest message.
    Documents documents = {};
    std::string resumeToken = {};
    bool isCurrent = false;  // nothing is missing
    bool hasNews = true;     // for the handler

    // As of the latest moment in which it was whole. What came later comes again after a broken connection.
    std::shared_ptr<const Documents> completeDocuments = std::make_shared<const Documents>();
    std::string completeToken = {};

    bool isOnStream = false;
    int refusals = 0;  // in a row
  };

  Task<std::string> Token();
  Task<> FollowTargets();
  /// Whether the service still has to send the state of a target, but has long been silent.
  bool IsOverdue() const;
  void AddToStream(int p_id, Target& p_target);
  Task<> AddToStreamLater(int p_id, double p_seconds);
  void Apply(const ListenMessage& p_message);
  void ApplyToTarget(const ListenMessage& p_message, int p_id, Target& p_target);
  void ApplyDocument(const ListenMessage& p_message);
  void Deliver();

  std::unique_ptr<Connection> _connection;
  std::unique_ptr<firestore::SignIn> _signIn;  // none where anybody may do everything
  std::unique_ptr<IListenStream> _stream;      // one for all targets; none while the connection is broken
  double _silentSince = 0;
  std::optional<double> _brokenAt;  // until there are news again
  std::map<int, Target> _targets;
  int _lastId = 0;
  Task<> _following;
};

}  // namespace orlax::firestore
