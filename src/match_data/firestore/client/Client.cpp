/*
 * Reads from the cloud database with repeated attempts and keeps all listeners on one stream.
 * Listen stores a target, and the FollowTargets coroutine opens the stream, adds the targets and
 * applies each message to their working documents. Only at a Complete message does Deliver turn
 * these into a snapshot with a matching resume token and call the handlers. When the stream
 * breaks, targets go back to their last snapshot and token, so what came later is sent again.
 * Handlers run in the midst of this and may stop listeners or end the client.
 */
#include "match_data/firestore/client/Client.h"

#include <algorithm>
#include <utility>

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Waits.h"
#include "match_data/firestore/client/Connection.h"
#include "match_data/firestore/client/SignIn.h"

namespace orlax::firestore {

namespace {

constexpr double LongestRead = 15;  // seconds
constexpr double LongestSilence = 30;
constexpr double FirstRetry = 0.25;
constexpr double LongestRetry = 30;
constexpr const char* OwnersToken = "owner";

/// Doubles with each failure in a row.
double RetryDelay(int p_failures) {
  // Gives 0.25 for 0, 0.5 for 1 and so on up to 16 for 6; from 7 on, 32 and more are cut to 30.
  // The inner bound keeps the shift from overflowing.
  return std::min(FirstRetry * static_cast<double>(1 << std::min(p_failures, 10)), LongestRetry);
}

}  // namespace

Client::Client(const Access& p_access)
    : _connection(std::make_unique<Connection>(
          p_access.databaseEmulator.empty() ? "firestore.googleapis.com" : p_access.databaseEmulator,
          p_access.databaseEmulator.empty(), p_access.projectId)) {
  if (p_access.databaseEmulator.empty() || !p_access.signInEmulator.empty()) {
    _signIn = std::make_unique<firestore::SignIn>(p_access.apiKey, p_access.signInEmulator);
  }
}

Client::~Client() {
  // Ends the Refs to this client, which FollowTargets and Deliver test after running handlers.
  EndReferences();
}

Task<> Client::SignIn() {
  co_await Token();
}

Task<std::string> Client::Token() {
  if (!_signIn) co_return OwnersToken;
  co_return co_await _signIn->Token();
}

Task<Documents> Client::Read(Query p_query) {
  const double latest = Time::Now() + LongestRead;  // the time in which a phone is locked doesn't count
  for (int failures = 0;; ++failures) {
    CallEnd end;
    try {
      // Asked for anew in each attempt, because an Unauthorised end makes the sign-in forget the
      // old one.
      const std::string token = co_await Token();
      const auto call = _connection->Read(p_query, token);
      co_await Until([&] { return call->IsDone() || Time::Now() > latest; });
      if (!call->IsDone()) throw Error("no answer in time");
      end = call->End();
      if (end.kind == CallEnd::Succeeded) co_return call->TakeDocuments();
    } catch (const Error& error) {
      end = {CallEnd::Broken, error.what()};
    }
    if (end.kind == CallEnd::Refused || Time::Now() > latest) throw Error(end.error);
    if (end.kind == CallEnd::Unauthorised && _signIn) _signIn->ForgetToken();
    co_await RealSeconds(RetryDelay(failures));
  }
}

// --- Listeners

int Client::Listen(Query p_query, Handler p_handler) {
  const int id = ++_lastId;
  Target& target = _targets.emplace(id, Target{std::move(p_query), std::move(p_handler)}).first->second;
  // Without a stream nothing is sent here: FollowTargets adds all targets when it opens one. This
  // comes before FollowTargets is started, so that the target isn't added twice.
  if (_stream) AddToStream(id, target);
  if (!_following.IsRunning()) _following = FollowTargets();
  return id;
}

void Client::StopListening(int p_listener) {
  // Messages for it may still be on their way; they find no target and are skipped.
  if (_targets.erase(p_listener) > 0 && _stream) _stream->RemoveTarget(p_listener);
}

Task<> Client::FollowTargets() {
  const Ref<Client> self(*this);
  for (int failures = 0;; ++failures) {
    co_await Until([this] { return !_targets.empty(); });
    try {
      const std::string token = co_await Token();
      _stream = _connection->Listen(token);
      // Nothing waits between opening the stream and this loop, so no Listen can come in between
      // and add its target twice.
      for (auto& [id, target] : _targets) AddToStream(id, target);
      // End gives nothing while messages are left, so the last ones are applied before the stream
      // is given up.
      while (!_stream->End()) {
        co_await Until([this] { return _stream->HasNews() || IsOverdue(); });
        if (!_stream->HasNews()) {
          failures = 0;
          throw Error("no answer in time");
        }
        _silentSince = Time::RealSinceStart();
        for (const ListenMessage& message : _stream->TakeMessages()) {
          Apply(message);
          if (message.kind != ListenMessage::Complete) continue;
          failures = 0;
          if (_brokenAt && Resumed) Resumed(*_brokenAt);
          _brokenAt.reset();
          Deliver();
          // A handler may have ended the client, and then no member may be touched.
          if (!self) co_return;
        }
      }
      const CallEnd& end = *_stream->End();
      if (end.kind == CallEnd::Unauthorised && _signIn) _signIn->ForgetToken();
      if (end.kind != CallEnd::Succeeded) throw Error(end.error);
    } catch (...) {
      Log::Warning("The cloud database's listeners have to connect again: " + MessageOf(std::current_exception()));
      // Failed attempts after this keep the time of the first break, until a Complete message
      // clears it.
      if (!_brokenAt) _brokenAt = Time::RealSinceStart();
    }
    _stream.reset();
    co_await RealSeconds(RetryDelay(failures));
  }
}

bool Client::IsOverdue() const {
  const auto isIncomplete = [](const auto& p_entry) { return p_entry.second.isOnStream && !p_entry.second.isCurrent; };
  // Silence is normal once all targets are current, so it counts only while one on the stream
  // isn't.
  return Time::RealSinceStart() > _silentSince + LongestSilence && std::ranges::any_of(_targets, isIncomplete);
}

void Client::AddToStream(int p_id, Target& p_target) {
  // Without a token the documents have to come from the start, so the set begins empty, and
  // hasNews makes even an empty result reach the handler.
  if (p_target.completeToken.empty()) {
    p_target.documents.clear();
    p_target.hasNews = true;
  } else {
    p_target.documents = *p_target.completeDocuments;
  }
  p_target.resumeToken = p_target.completeToken;
  p_target.isCurrent = false;
  p_target.isOnStream = true;
  _silentSince = Time::RealSinceStart();
  _stream->AddTarget(p_id, p_target.query, p_target.resumeToken);
}

Task<> Client::AddToStreamLater(int p_id, double p_seconds) {
  co_await RealSeconds(p_seconds);
  const auto found = _targets.find(p_id);
  // A new stream may have begun meanwhile, with all targets.
  if (found != _targets.end() && _stream && !found->second.isOnStream) AddToStream(p_id, found->second);
}

void Client::Apply(const ListenMessage& p_message) {
  // Told apart first because its target list can be empty too, when it names only former targets;
  // that must not mean all targets.
  if (p_message.kind == ListenMessage::DocumentChange) {
    ApplyDocument(p_message);
  } else if (p_message.targets.empty()) {
    for (auto& [id, target] : _targets) ApplyToTarget(p_message, id, target);
  } else {
    for (const int id : p_message.targets) {
      const auto found = _targets.find(id);
      if (found != _targets.end()) ApplyToTarget(p_message, id, found->second);
    }
  }
}

void Client::ApplyToTarget(const ListenMessage& p_message, int p_id, Target& p_target) {
  if (!p_message.resumeToken.empty()) p_target.resumeToken = p_message.resumeToken;
  switch (p_message.kind) {
    case ListenMessage::Current:
      p_target.isCurrent = true;
      p_target.refusals = 0;
      break;
    case ListenMessage::Reset:
      p_target.documents.clear();
      p_target.isCurrent = false;
      p_target.hasNews = true;
      break;
    case ListenMessage::Removed:
      Log::Warning("The cloud database refuses to follow " + p_target.query.path + ": " + p_message.error);
      p_target.isCurrent = false;
      p_target.isOnStream = false;
      p_target.completeToken.clear();
      // Refusals in a row wait 1, 2, 4 seconds and so on. Meanwhile the target is left out of this
      // stream, but a new stream takes it up at once.
      AddToStreamLater(p_id, RetryDelay(2 + p_target.refusals++));
      break;
    case ListenMessage::DocumentCount:
      if (p_message.count != p_target.documents.size()) {  // we missed a removal, so all has to come again
        // Without its token this target loads in full on the next stream. The exception ends the
        // current stream in FollowTargets, and the other targets resume from their own tokens.
        p_target.completeToken.clear();
        throw Error("the documents of " + p_target.query.path + " are not those that the service has");
      }
      break;
    default:
      break;
  }
}

void Client::ApplyDocument(const ListenMessage& p_message) {
  const auto& [path, document] = *p_message.document.begin();
  for (const int id : p_message.targets) {
    const auto found = _targets.find(id);
    if (found == _targets.end()) continue;
    found->second.documents[path] = document;
    found->second.hasNews = true;
  }
  for (const int id : p_message.formerTargets) {
    const auto found = _targets.find(id);
    if (found != _targets.end() && found->second.documents.erase(path) > 0) found->second.hasNews = true;
  }
}

void Client::Deliver() {
  std::vector<int> changed;
  for (auto& [id, target] : _targets) {
    if (!target.isCurrent) continue;
    // Moves on even without news, so that a new stream resumes from the latest whole state.
    target.completeToken = target.resumeToken;
    if (!std::exchange(target.hasNews, false)) continue;
    target.completeDocuments = std::make_shared<const Documents>(target.documents);
    changed.push_back(id);
  }
  const Ref<Client> self(*this);
  for (const int id : changed) {
    const auto found = _targets.find(id);  // an earlier handler may have stopped it
    if (found == _targets.end()) continue;
    // A copy, because the handler may stop its own listener and so destroy the one in the target.
    const Handler handler = found->second.handler;
    handler(found->second.completeDocuments);
    if (!self) return;
  }
}

}  // namespace orlax::firestore
