/*
 * Records the answers of a live listener with the times at which they came, so that a viewer who
 * is behind can be told what held at his moment. Of hands out one shared recorder for each path,
 * which listens from its construction to its destruction; Take adds to its history and At searches
 * it. Times are the application's start, shared by all recorders, plus the real seconds since.
 */
#include "match_data/replay/LiveStates.h"

#include <algorithm>
#include <map>
#include <utility>

#include "engine/core/ProcessWide.h"
#include "engine/loop/Clock.h"
#include "match_data/DatabaseManager.h"

namespace orlax {

namespace {

/// For longer than any viewer is behind, though each play may change the figures of everybody.
constexpr std::size_t MostChanges = 1000;

constexpr std::int64_t LongestDelay = 3 * 60'000;  // of a live picture, in milliseconds

struct Followed {
  // Weak, so that a recorder and its database listener end with the last one who follows it.
  std::map<std::string, std::weak_ptr<LiveStates>> states;  // by path
  std::int64_t start = 0;                                   // of the application, as the first of them knew it
};
ProcessWide<Followed> s_followed;

std::int64_t Milliseconds(double p_seconds) {
  return static_cast<std::int64_t>(p_seconds * 1000);
}

}  // namespace

std::shared_ptr<LiveStates> LiveStates::Of(const std::string& p_path, const DataReceiver& p_receiver) {
  auto& all = s_followed->states;
  std::erase_if(all, [](const auto& p_entry) { return p_entry.second.expired(); });
  // Somebody may set the device's clock during the match.
  if (all.empty()) s_followed->start = Time::UtcNow() - Milliseconds(Time::RealSinceStart());
  if (const auto known = all.find(p_path); known != all.end()) return known->second.lock();
  auto states = std::make_shared<LiveStates>(p_path, p_receiver);
  all.emplace(p_path, states);
  return states;
}

LiveStates::LiveStates(std::string p_path, const DataReceiver& p_receiver)
    : _path(std::move(p_path)),
      _request{.callbackId = "LiveStates", .receiver = p_receiver.InItsPlace({*this, &LiveStates::Take})} {
  DatabaseManager::Instance()->Listen(_path, _request);
}

LiveStates::~LiveStates() {
  if (DatabaseManager::HasInstance()) DatabaseManager::Instance()->Stop(_path, _request);
}

void LiveStates::Take(const DataAnswer& p_answer) {
  // Until there is a proper answer, only the newest error is kept. After one, errors are dropped
  // and the last good state goes on.
  const bool knowsNothing = _changes.empty() || !ErrorOf(*_changes.front().state).empty();
  if (knowsNothing) {
    _changes.clear();
  } else if (!ErrorOf(p_answer).empty()) {
    return;
  }
  if (_changes.size() == MostChanges) _changes.pop_front();
  const double now = Time::RealSinceStart();
  const auto& silence = DatabaseManager::Instance()->LastSilence();
  // The first answer after a silence may have been true since that began. If the silence lasted
  // from second 100 to 130 and this recorder was last told something at 99, an answer just
  // afterwards is dated to 100.
  const bool mayBeOlder = !_changes.empty() && silence.IsJustOver() && _toldAt < silence.until;
  _toldAt = now;
  std::int64_t time = s_followed->start + Milliseconds(mayBeOlder ? silence.from : now);
  // Dating back must not go past the last change, as At needs the times in ascending order.
  if (!_changes.empty()) time = std::max(time, _changes.back().time);
  _changes.push_back({time, std::make_shared<const DataAnswer>(p_answer)});
}

LiveStates::State LiveStates::At(std::int64_t p_time) {
  constexpr double longestFrame = 2;
  const double now = Time::RealSinceStart(), before = std::exchange(_askedAt, now);
  // At is meant to be called in each frame, so a long gap counts as a silence: asked at second 50
  // and then at 53, it reports one that began at 50.
  if (before > 0 && now - before > longestFrame) DatabaseManager::Instance()->EndSilence(before);
  if (_changes.empty()) return nullptr;
  // With the first change at 600000, a time of 419999 gets the newest state, while 420000 still
  // gets the first.
  if (p_time < _changes.front().time - LongestDelay) return _changes.back().state;
  const auto next = std::ranges::upper_bound(_changes, p_time, {}, &Change::time);
  return (next == _changes.begin() ? next : next - 1)->state;
}

}  // namespace orlax
