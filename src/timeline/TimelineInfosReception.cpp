/*
 * Keeps one listener and the latest data for each set that was asked for, and finds points in
 * them. Documents pass through Receive to Keep, which marks the points that the recording may
 * hold, stores the set and then tells the listeners. The callback hears only of the set being
 * shown, while SetReceived is raised for all of them.
 */
#include "timeline/TimelineInfosReception.h"

#include <algorithm>
#include <utility>

#include "tracking_api/FinishedRecording.h"

namespace orlax {

void TimelineInfosReception::ListenToSet(const std::string& p_setId) {
  _currentSetBeingListened = p_setId;
  if (const match::Set* set = FindSet(p_setId)) {
    _setInfosUpdated(match::Set(*set));  // a copy, because the next document may come while the listener works
  } else {
    StartListeningToSet(p_setId);
  }
}

void TimelineInfosReception::StartListeningToSet(const std::string& p_setId) {
  // One listener for each set. For set "2" it follows the document "set2".
  if (_sets.contains(p_setId)) return;
  const auto receive = [this, p_setId](const Received<match::Set>& p_set) { Receive(p_setId, p_set); };
  _sets[p_setId].listening = ListenOnWorker<match::Set>("set" + p_setId, {*this, receive});
}

void TimelineInfosReception::Receive(const std::string& p_setId, const Received<match::Set>& p_set) {
  // An error doesn't count as an answer either, so HasAnswered stays as it was.
  if (!p_set.error.empty()) return;  // what is known stays
  // A missing document becomes an empty set that has answered, so whoever waits for it can go on.
  match::Set set = p_set.record.value_or(match::Set());
  if (!p_set) set.id = p_setId;  // a document that doesn't exist can't name it
  // An unknown id would create an entry without a listener, and StartListeningToSet would then
  // take that set as followed.
  if (!_sets.contains(set.id)) return;
  _sets[set.id].hasAnswered = true;
  Keep(std::move(set));
}

void TimelineInfosReception::Keep(match::Set p_set) {
  for (auto& [gameNumber, game] : p_set.games) {
    for (auto& [pointNumber, point] : game.points) {
      point.isRecorded = !_recording || _recording->MayHold(point.start.timestamp.ToMilliseconds(),
                                                            point.end.timestamp.ToMilliseconds());
    }
  }
  // Stored before anyone is told, because listeners look the set up again through this class.
  _sets[p_set.id].set = p_set;
  if (p_set.id == _currentSetBeingListened) _setInfosUpdated(p_set);
  SetReceived.Raise();
}

void TimelineInfosReception::SetRecording(FinishedRecording& p_recording) {
  _recording = p_recording;
  p_recording.Answered.Add(*this, &TimelineInfosReception::OnRecordingKnown);
}

void TimelineInfosReception::OnRecordingKnown() {
  std::vector<match::Set> known;
  for (const auto& [id, followed] : _sets) {
    // Copied out first, since Keep writes to _sets and its listeners may add to it. Sets without
    // an answer have no id yet for Keep to file them under.
    if (followed.hasAnswered) known.push_back(followed.set);
  }
  for (match::Set& set : known) Keep(std::move(set));
}

const match::Set* TimelineInfosReception::FindSet(const std::string& p_setId) const {
  // An entry exists from the start of listening, so the set may still be empty; HasAnswered tells
  // the difference. The pointer leads into _sets, where the next document overwrites the content.
  const auto followed = _sets.find(p_setId);
  return followed == _sets.end() ? nullptr : &followed->second.set;
}

bool TimelineInfosReception::HasAnswered(const std::string& p_setId) const {
  const auto followed = _sets.find(p_setId);
  // With a recording its answer is needed too, because the points are marked again when it comes.
  return followed != _sets.end() && followed->second.hasAnswered && (!_recording || _recording->HasAnswered());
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

std::optional<PointInfos> TimelineInfosReception::GetNextPoint(const PointInfos& p_point, bool p_keyPointsOnly) const {
  return Neighbour(p_point, p_keyPointsOnly, 1);
}

std::optional<PointInfos> TimelineInfosReception::GetPreviousPoint(const PointInfos& p_point,
                                                                   bool p_keyPointsOnly) const {
  return Neighbour(p_point, p_keyPointsOnly, -1);
}

std::optional<PointInfos> TimelineInfosReception::Neighbour(const PointInfos& p_point, bool p_keyPointsOnly,
                                                            int p_step) const {
  const match::Set* set = FindSet(p_point.SetId);
  if (!set) return {};
  const auto points = set->SortedPoints();
  const auto isIt = [&](const auto& p_pair) {
    return p_pair.first == p_point.GameId && p_pair.second->id == p_point.GamePoint.id;
  };
  const auto found = std::ranges::find_if(points, isIt);
  if (found == points.end()) return {};
  // The index is signed so that it can step below zero. Of 5 points, index 3 going forward tries 4
  // and stops at 5; index 0 going back tries nothing. The starting point itself needn't pass the
  // filter, so a key point is also found from an ordinary one.
  for (auto i = found - points.begin() + p_step; i >= 0 && i < std::ssize(points); i += p_step) {
    const auto& [game, point] = points[static_cast<std::size_t>(i)];
    if (point->ReplayAvailable() && (!p_keyPointsOnly || point->isHotPoint)) {
      return PointInfos{p_point.SetId, game, *point};
    }
  }
  return {};
}

bool TimelineInfosReception::HasAnyKeyPoint() const {
  // Searches every followed set, not just the shown one; with none followed the answer is false.
  return std::ranges::any_of(_sets, [](const auto& p_entry) {
    const auto points = p_entry.second.set.SortedPoints();
    return std::ranges::any_of(points, [](const auto& p_pair) { return IsKeyPoint(*p_pair.second); });
  });
}

}  // namespace orlax
