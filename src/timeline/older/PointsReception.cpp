#include "timeline/older/PointsReception.h"

#include "match_data/receivers/MatchInfosController.h"

namespace orlax {

namespace {

bool IsMatchOver() {
  const auto* infos = TennisMatchInfosController::TennisMatchInfos();
  return infos && infos->IsMatchOver();
}

}  // namespace

Task<> PointsReception::Follow() {
  const auto played = co_await Read<DataCollection>("points");
  OnPointsReceived(played);
  ReadOptions options;
  if (IsMatchOver()) {
    co_await Until([] { return !IsMatchOver(); });  // it may be taken up again
  } else if (played && played->Documents.size() > 2) {
    // The newest one may have been told before it was complete.
    const DataDocument& before = played->Documents.end()[-2];
    options.filters = {
        {.Condition = DataFilter::GreaterThan, .Name = "timestamp", .Value = before.Content()["timestamp"]}};
  }
  _points = Listen<DataCollection>("points", {*this, &PointsReception::OnPointsReceived}, options);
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
