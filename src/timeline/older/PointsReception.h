#pragma once

#include <deque>
#include <set>
#include <string>

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "match_data/Listening.h"
#include "match_data/models/PointModels.h"

namespace orlax {

/// Reads the match's list of points, then listens to newer ones, and hands over each one once it has been played. A
/// long list comes in pieces, so that no frame has much to do.
class PointsReception final : public Component {
 public:
  static constexpr int MaxActionsPerFrame = 10;

  Event<const match::Point&> PointReceivedEvent;

  void Init() { Follow(); }
  /// Whether more points wait than the next frame hands over.
  bool IsBusy() const { return _queue.size() > MaxActionsPerFrame; }

  void OnStep() override;

 private:
  Task<> Follow();
  void OnPointsReceived(const Received<DataCollection>& p_points);

  Listening _points;
  std::deque<DataDocument> _queue;
  std::set<std::string> _known;  // ids of all that are waiting or handed over
};

}  // namespace orlax
