/*
 * Calls the listeners of one kind of report, in the order they were added.
 */
#include "tracked_players/offered/ShazamKit.h"

#include <utility>

namespace orlax {

void ShazamKitCallback::Add(Report p_report, Listener p_listener) {
  const std::scoped_lock lock(_lock);
  _listeners.emplace_back(p_report, std::move(p_listener));
}

void ShazamKitCallback::Tell(Report p_report, const std::string& p_first, const std::string& p_second) const {
  std::unique_lock lock(_lock);
  const auto listeners = _listeners;  // they may add others
  // The mutex isn't recursive, so a listener that calls Add while it is held would deadlock.
  lock.unlock();
  for (const auto& [report, listener] : listeners) {
    if (report == p_report) listener(p_first, p_second);
  }
}

}  // namespace orlax
