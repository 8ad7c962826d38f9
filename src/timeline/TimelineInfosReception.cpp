#include "timeline/TimelineInfosReception.h"

#include <algorithm>
#include <utility>

#include "app_shell/config/InternalDataManager.h"
#include "timeline/TimelineSetSelectorController.h"

namespace orlax {

void TimelineInfosReception::ListenToSet(const std::string& p_setId) {
  _currentSetBeingListened = p_setId;
  StartListeningToSet(p_setId);
  if (const match::Set* set = FindSet(p_setId)) _setInfosUpdated(match::Set(*set));
}

void TimelineInfosReception::StartListeningToSet(const std::string& p_setId) {
  if (_sets.contains(p_setId)) return;
  const auto receive = [this, p_setId](const Received<match::Set>& p_set) { Receive(p_setId, p_set); };
  _sets[p_setId].listening = ListenOnWorker<match::Set>("set" + p_setId, {*this, receive});
}

void TimelineInfosReception::Receive(const std::string& p_setId, const Received<match::Set>& p_set) {
  if (!p_set.error.empty()) return;  // what is known stays
  match::Set set = p_set.record.value_or(match::Set());
  set.id = p_setId;  // a document that doesn't exist can't name it
  set.DropRepeatedPoints();
  _sets[p_setId].set = set;
  // Listeners get a copy, because the next document may come while they work.
  if (p_setId == _currentSetBeingListened) _setInfosUpdated(set);
  SetReceived.Raise();
}

const match::Set* TimelineInfosReception::FindSet(const std::string& p_setId) const {
  const auto followed = _sets.find(p_setId);
  return followed != _sets.end() && followed->second.set ? &*followed->second.set : nullptr;
}

std::optional<PointInfos> TimelineInfosReception::GetFirstPoint(const std::string& p_setId,
                                                                bool p_keyPointsOnly) const {
  const match::Set* set = FindSet(p_setId);
  if (!set) return {};
  for (const auto& [game, point] : set->SortedPoints()) {
    if (point->ReplayAvailable() && (!p_keyPointsOnly || IsKeyPoint(*point))) return PointInfos{p_setId, game, *point};
  }
  return {};
}

std::optional<PointInfos> TimelineInfosReception::GetNextPoint(const PointInfos& p_point, bool p_keyPointsOnly) {
  return Neighbour(p_point, p_keyPointsOnly, 1);
}

std::optional<PointInfos> TimelineInfosReception::GetPreviousPoint(const PointInfos& p_point, bool p_keyPointsOnly) {
  return Neighbour(p_point, p_keyPointsOnly, -1);
}

std::optional<PointInfos> TimelineInfosReception::Neighbour(const PointInfos& p_point, bool p_keyPointsOnly,
                                                            int p_step) {
  const auto isSet = [](int p_number) { return p_number >= 1 && p_number <= TimelineSetSelectorController::Sets; };
  const auto isWanted = [&](const match::GamePoint& p_other) {
    return p_other.ReplayAvailable() && (!p_keyPointsOnly || p_other.isHotPoint);
  };
  bool isPast = false;
  for (int number = TimelineSetSelectorController::NumberOf(p_point.SetId); isSet(number); number += p_step) {
    // The set beside it should be there before it is needed.
    if (isSet(number + p_step)) StartListeningToSet(std::to_string(number + p_step));
    const std::string id = std::to_string(number);
    if (isPast && InternalDataManager::IsDeactivated(InternalDataModel::FromSetIdToFeatureId(id))) continue;
    const match::Set* set = FindSet(id);
    if (!set) return {};
    auto points = set->SortedPoints();
    if (p_step < 0) std::ranges::reverse(points);
    for (const auto& [game, point] : points) {
      if (isPast && isWanted(*point)) return PointInfos{id, game, *point};
      isPast = isPast || (game == p_point.GameId && point->id == p_point.GamePoint.id);
    }
    if (!isPast) return {};
  }
  return {};
}

bool TimelineInfosReception::HasAnyKeyPoint() const {
  return std::ranges::any_of(_sets, [](const auto& p_entry) {
    const auto& set = p_entry.second.set;
    return set &&
           std::ranges::any_of(set->SortedPoints(), [](const auto& p_pair) { return IsKeyPoint(*p_pair.second); });
  });
}

}  // namespace orlax
