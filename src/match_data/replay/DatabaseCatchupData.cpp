/*
 * Replays data from copies stored under their timestamps. A listen brings the list of timestamps;
 * `Follow` then looks in each frame for the copy that belongs to the replay clock, reads it and
 * the next one, and sends them to the subscribers when their time has come. Listens for the same
 * document share a `Part`, which holds these copies. Where no copies exist, the states of the live
 * path are shown instead. `Get` and `Listen` start the following, which needs a path from
 * `SetPath`.
 */
#include "match_data/replay/DatabaseCatchupData.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/loop/Clock.h"
#include "engine/loop/Waits.h"
#include "match_data/DatabaseManager.h"

namespace orlax {

namespace {
// How far ahead of the clock the next copy is read.
constexpr std::int64_t LongestLead = 10'000;  // milliseconds

constexpr int Patience = 3;  // missing answers, about two seconds

/// Seconds until a copy is asked for again. A single lost answer is hardly noticed then, and what was never written is
/// asked for ever more seldom.
double PauseAfter(int p_failures, bool p_isMissing) {
  // The first failure counts as 1, so the pauses are 0.5, 1 and 2 seconds. After errors it stays
  // at 2; for missing copies it grows on through 4, 8 and 16 to 30.
  return std::min(0.25 * std::exp2(p_failures), p_isMissing ? 30.0 : 2.0);
}

/// Filtered listens have ids of their own.
std::string ListenerId(const DataRequest& p_request) {
  return p_request.callbackId + p_request.filterId;
}

}  // namespace

// --- The times of the copies

void DatabaseCatchupData::SetPath(const std::string& p_path, const Data& p_data, const std::string& p_dataApiId) {
  const bool wasFollowing = _following.IsRunning();
  // Must come before the new paths, as the old path and callback id are needed to end the listen.
  StopFollowing();
  _hasItems = p_data.hasItems;
  _hasUpdate = p_data.hasUpdate;
  // For the path "m" with `_hasUpdate`, the list is inside "m" itself and the copies are at
  // "m/synchro/{timestamp}". Without it, the list is at "m/synchro" and the copies at
  // "m/synchro/data/{timestamp}". An empty path stays empty, which keeps `Initialize` from
  // starting.
  _timestampsPath = _hasUpdate || p_path.empty() ? p_path : p_path + "/synchro";
  _dataPath =
      p_path + (_hasUpdate ? "/synchro/{timestamp}" : "/synchro/data/{timestamp}") + (_hasItems ? "/items" : "");
  _livePath = p_path + p_data.LivePart();
  _callbackId = "CatchupData" + p_dataApiId + (_hasItems ? "True" : "False");
  if (wasFollowing) Initialize();
}

void DatabaseCatchupData::Initialize() {
  if (_following.IsRunning() || _timestampsPath.empty()) return;
  const DocumentCallback callback(*this, &DatabaseCatchupData::OnTimestampsReceived);
  DatabaseManager::Instance()->Listen(_timestampsPath, {.callbackId = _callbackId, .receiver = callback});
  _following = Follow();
}

void DatabaseCatchupData::StopFollowing() {
  if (_following.IsRunning() && DatabaseManager::HasInstance()) {
    DatabaseManager::Instance()->Stop(_timestampsPath, {.callbackId = _callbackId});
  }
  _following.Cancel();
  // What was read belongs to the old path and goes. Subscribers and pending reads stay, to be
  // served after a new start.
  _timestamps.reset();
  _hadNoCopies = false;
  _shownTime.reset();
  for (const auto& part : _parts) part->Forget();
  _error.clear();
}

void DatabaseCatchupData::OnTimestampsReceived(const DataDocument& p_document) {
  if (p_document.Exists) {
    const Value* list = p_document.Content().Find(_hasUpdate ? "synchro.timestamps" : "timestamps");
    if (!list || !list->IsList()) return;  // the list that we have stays
    _timestamps = ReadRecord<std::vector<std::int64_t>>(*list);
    // `CurrentTime` and `NextTime` search by halves, which needs ascending order.
    std::ranges::sort(*_timestamps);
    // Remembers that live states may have been shown, for `CurrentTime`.
    _hadNoCopies |= _timestamps->empty();
    _error.clear();
  } else if (_timestamps && (_error.empty() || !p_document.Error.empty())) {
    return;
  } else {
    _timestamps.emplace();  // there are no copies
    _error = p_document.Error;
    _hadNoCopies |= _error.empty();
    for (const auto& part : _parts) part->Forget();
  }
  const Ref<DatabaseCatchupData> self(*this);  // an answer may end it
  // The reads are taken out first, because `Get` may put a read back on the list.
  for (const DataRequest& read : std::exchange(_pendingReads, {})) {
    if (self) Get(read);
  }
}

std::optional<std::int64_t> DatabaseCatchupData::CurrentTime() const {
  if (!_timestamps) return std::nullopt;
  if (_timestamps->empty()) return NoCopies;
  // The last copy at or before the clock. With copies at 100 and 200, the time 150 gives 100, and
  // 200 gives 200. At 50 the first copy, 100, is shown early, unless there were no copies before:
  // then the live state stays until 100.
  const auto next = std::ranges::upper_bound(*_timestamps, _clock.Now());
  if (next != _timestamps->begin()) return next[-1];
  return _hadNoCopies ? NoCopies : *next;
}

std::optional<std::int64_t> DatabaseCatchupData::NextTime() const {
  if (!_shownTime || !_clock.IsRunning()) return std::nullopt;
  const std::int64_t now = _clock.Now();
  // The shown copy can be later than the clock, when the first one is shown early. At 50, with 100
  // shown, the next is 200 and not 100 again.
  const auto next = std::ranges::upper_bound(*_timestamps, std::max(now, *_shownTime));
  return next == _timestamps->end() || *next > now + LongestLead ? std::nullopt : std::optional(*next);
}

std::string DatabaseCatchupData::PathOf(std::int64_t p_time, const std::string& p_documentId) const {
  std::string path = p_time == NoCopies ? _livePath : _dataPath;
  // 11 is the length of "{timestamp}".
  if (p_time != NoCopies) path.replace(path.find("{timestamp}"), 11, std::to_string(p_time));
  return p_documentId.empty() || !_hasItems ? path : path + "/" + p_documentId;
}

// --- The copies

void DatabaseCatchupData::Part::Send(const DataAnswer& p_answer) {
  // Once subscribers have had something, `Read` no longer sends them nothing for a missing copy.
  // `Forget` leaves this as it is.
  isKnown |= !IsEmpty(p_answer);
  subscribers.Send(p_answer);
}

void DatabaseCatchupData::Part::Forget() {
  copies.clear();
  live.reset();
  liveState.reset();
}

bool DatabaseCatchupData::Part::IsSettled(std::int64_t p_time, std::optional<std::int64_t> p_next) const {
  const auto isThere = [&](std::int64_t p_wanted) {
    const auto found = copies.find(p_wanted);
    return found != copies.end() && found->second->content;
  };
  // The number of copies is compared, too, so that one no longer wanted makes `ShowCurrentCopy`
  // tidy up.
  return copies.size() == (p_next ? 2 : 1) && isThere(p_time) && (!p_next || isThere(*p_next));
}

Task<> DatabaseCatchupData::Follow() {
  const double latest = Time::RealSinceStart() + DatabaseManager::LongestRead;
  for (;;) {
    // Without any word on the copies, the silence is treated as an error, so that pending reads
    // and subscribers get an answer. A list that comes later still replaces it.
    if (!_timestamps && Time::RealSinceStart() > latest) {
      DataDocument silence;
      silence.Error = "the database didn't say in time which copies there are";
      OnTimestampsReceived(silence);
    }
    ShowCurrentCopy();
    co_await EndOfFrame();
  }
}

void DatabaseCatchupData::ShowCurrentCopy() {
  const auto time = CurrentTime();
  if (!time) return;
  const bool isNew = std::exchange(_shownTime, time) != time;
  if (time == NoCopies) return ShowLiveStates();
  const auto next = NextTime();
  const auto isSettled = [&](const auto& p_part) { return p_part->IsSettled(*time, next); };
  if (!isNew && std::ranges::all_of(_parts, isSettled)) return;  // as in nearly all frames
  const auto parts = _parts;                                     // subscribers may start and end others
  for (const auto& part : parts) {
    part->live.reset();
    part->liveState.reset();
    std::erase_if(part->copies, [&](const auto& p_copy) { return p_copy.first != time && p_copy.first != next; });
    const auto known = part->copies.find(*time);
    if (isNew && known != part->copies.end()) {
      // A pause earned by asking too early mustn't delay the copy now that its time has come.
      known->second->notBefore = 0;
      // A copy read ahead is shown at once. Its content is held here, as subscribers may clear the
      // copies during the call.
      if (const auto content = known->second->content) part->Send(*content);
    }
    for (const auto& wanted : {time, next}) {
      // Once all have left, this object may be gone, too.
      if (wanted && !part->subscribers.IsEmpty()) Read(part, *wanted);
    }
  }
}

void DatabaseCatchupData::Read(const std::shared_ptr<Part>& p_part, std::int64_t p_time) {
  auto& copy = p_part->copies[p_time];
  if (!copy) copy = std::make_shared<Copy>();
  // Called again in later frames until the content is there, so one request at a time and the
  // pause are kept here.
  if (copy->content || copy->isAskedFor || Time::RealSinceStart() < copy->notBefore) return;
  copy->isAskedFor = true;
  // A copy that isn't wanted any more is gone.
  const auto take = [this, p_time, watch = std::weak_ptr(copy),
                     part = std::weak_ptr(p_part)](const DataAnswer& p_answer) {
    const auto copy = watch.lock();
    const auto readers = part.lock();
    if (!copy || !readers) return;
    copy->isAskedFor = false;
    // Judged when the answer comes: a copy asked for ahead may be the shown one by now.
    const bool isShown = p_time == _shownTime;
    // It may not have been written yet. A list of documents may well be empty, when its time has come.
    const bool hasFailed = !ErrorOf(p_answer).empty();
    const bool isMissing = !hasFailed && IsEmpty(p_answer) && (!isShown || readers->request.receiver.WantsDocument());
    if (hasFailed || isMissing) {
      copy->notBefore = Time::RealSinceStart() + PauseAfter(++copy->failures, isMissing);
      // Subscribers are told of a missing copy once, when it is the shown one and at least three
      // attempts have failed. Errors aren't passed on. In both cases the asking continues after
      // the pause.
      if (!isMissing || !isShown || copy->failures < Patience || std::exchange(copy->isGivenUp, true)) return;
      if (!readers->isKnown) readers->Send(p_answer);  // else the last one stays
      return;
    }
    copy->content = p_answer;
    if (isShown) readers->Send(p_answer);
  };
  DataRequest request = p_part->request;
  request.receiver = request.receiver.InItsPlace({*this, take});
  DatabaseManager::Instance()->Get(PathOf(p_time, request.documentId), request);
}

void DatabaseCatchupData::ShowLiveStates() {
  const std::int64_t now = _clock.Now();
  const std::string error = _error;
  const auto parts = _parts;  // subscribers may start and end others
  for (const auto& part : parts) {
    if (part->subscribers.IsEmpty()) continue;  // once all have left, this object may be gone, too
    const DataRequest& wanted = part->request;
    LiveStates::State state = part->liveState;
    // With an error nobody knows whether copies exist, so the live path isn't read; subscribers
    // get nothing, along with the error.
    if (error.empty()) {
      if (!part->live) part->live = LiveStates::Of(PathOf(NoCopies, wanted.documentId), wanted.receiver);
      state = part->live->At(now);
    } else if (!state) {
      state = std::make_shared<const DataAnswer>(wanted.receiver.Nothing(error));
    }
    // States are compared by pointer, so the same one isn't sent again in the next frame.
    if (state && state != std::exchange(part->liveState, state)) part->Send(*state);
  }
}

// --- Requests

void DatabaseCatchupData::Get(const DataRequest& p_request) {
  Initialize();
  const auto time = CurrentTime();
  if (IsWaitingForTimestamps()) {
    // `OnTimestampsReceived` calls `Get` again with it.
    _pendingReads.push_back(p_request);
  } else if (const auto part = FindPart(p_request); part && part->liveState) {
    // The state that listeners have been shown, so that both see the same.
    p_request.receiver.Give(*part->liveState);
  } else if (time && _error.empty()) {  // without copies, the live state
    DataRequest request = p_request;
    request.filters.clear();
    DatabaseManager::Instance()->Get(PathOf(*time, request.documentId), request);
  } else {
    p_request.receiver.GiveNothing(_error);
  }
}

void DatabaseCatchupData::Listen(const DataRequest& p_request) {
  Initialize();
  auto part = FindPart(p_request);
  if (!part) {
    part = std::make_shared<Part>(p_request);
    // The part reads for all listeners of the document, whatever their filters.
    part->request.filters.clear();
    _parts.push_back(part);
  }
  part->subscribers.AddOnce(ListenerId(p_request), p_request.receiver);
  // A late subscriber gets what is already shown, or nothing if the copy was given up. Otherwise
  // `Follow` serves it once the copy arrives.
  if (part->liveState) return part->subscribers.SendTo(p_request.receiver, *part->liveState);
  const auto shown = _shownTime ? part->copies.find(*_shownTime) : part->copies.end();
  if (shown == part->copies.end()) return;
  if (const auto content = shown->second->content) {
    part->subscribers.SendTo(p_request.receiver, *content);
  } else if (shown->second->isGivenUp) {
    part->subscribers.SendTo(p_request.receiver, p_request.receiver.Nothing({}));
  }
}

void DatabaseCatchupData::Stop(const DataRequest& p_request) {
  const auto part = FindPart(p_request);
  if (!part || !part->subscribers.Remove(ListenerId(p_request))) return WarnOfUnset(p_request);
  // Answers still under way find their part gone and are dropped.
  if (part->subscribers.IsEmpty()) std::erase(_parts, part);
}

std::shared_ptr<DatabaseCatchupData::Part> DatabaseCatchupData::FindPart(const DataRequest& p_request) const {
  const auto found = std::ranges::find_if(_parts, [&](const auto& p_part) {
    // A single document and a list are kept apart even under the same id, as their answers differ
    // in kind.
    return p_part->request.documentId == p_request.documentId &&
           p_part->request.receiver.WantsDocument() == p_request.receiver.WantsDocument();
  });
  return found == _parts.end() ? nullptr : *found;
}

// --- Resets

void DatabaseCatchupData::ResetData() {
  // Comes before the path is cleared, which is needed to end the listen. Without a path, nothing
  // starts again until `SetPath`.
  ResetListeners();
  _clock.Reset();
  _pendingReads.clear();
  _timestampsPath.clear();
}

void DatabaseCatchupData::ResetListeners() {
  // The path stays, so the next request starts the following anew.
  StopFollowing();
  ClearParts();
}

void DatabaseCatchupData::ClearParts() {
  for (const auto& part : std::exchange(_parts, {})) part->subscribers.Clear();  // also for a call under way
}

}  // namespace orlax
