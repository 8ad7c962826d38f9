#include "timeline/older/PointsReception.h"

namespace orlax {

void PointsReception::Init() {
  _points = Listen<DataCollection>("points", {*this, &PointsReception::OnPointsReceived});
}

void PointsReception::OnPointsReceived(const Received<DataCollection>& p_points) {
  if (!p_points) return;
  for (const DataDocument& document : p_points->Documents) {
    // A point that is being played has no score after it yet. An empty one ends a game.
    const bool isPlayed = document.ContainsField("score.after.contestantA.point");
    if (isPlayed && _known.insert(document.Id).second) _queue.push_back(document);
  }
}

void PointsReception::OnStep() {
  for (int i = 0; i < MaxActionsPerFrame && !_queue.empty(); ++i) {
    const auto point = _queue.front().ConvertTo<match::Point>();
    _queue.pop_front();
    if (point) PointReceivedEvent.Raise(*point);
  }
}

}  // namespace orlax
