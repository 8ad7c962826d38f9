#pragma once

#include <map>
#include <optional>
#include <string>

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "match_data/Listening.h"
#include "tennis_experience/Modes.h"

namespace orlax {

class FinishedRecording;

/// Whether a point counts as a key moment: one that mattered, and that somebody has won.
inline bool IsKeyPoint(const match::GamePoint& p_point) {
  return p_point.isHotPoint && !p_point.winner.empty();
}

/// Follows the sets of the match point by point. A set that was asked for once is followed from then on.
///
///   _reception->Init({*this, &TimelineController::OnSetInfosReceived});
///   _reception->ListenToSet("2");
///
/// A set has no games until its document arrives, nor when there is none.
class TimelineInfosReception final : public Component {
 public:
  /// Hears of the set that was asked for last: at once when it is followed already, and then at every change.
  void Init(Callback<const match::Set&> p_setInfosUpdated) { _setInfosUpdated = std::move(p_setInfosUpdated); }
  void ListenToSet(const std::string& p_setId);
  /// Points that it doesn't hold can't be replayed.
  void SetRecording(FinishedRecording& p_recording);
  /// Any of those that are followed.
  Event<> SetReceived;
  /// Follows it without making it the one that is heard of.
  void StartListeningToSet(const std::string& p_setId);
  /// Null when nobody has asked for it.
  const match::Set* FindSet(const std::string& p_setId) const;
  /// Whether all is known of it: its document, and what of it was recorded.
  bool HasAnswered(const std::string& p_setId) const;

  // Points that can be replayed; with the flag, key points only. They never lead out of a set.
  std::optional<PointInfos> GetFirstPoint(const std::string& p_setId, bool p_keyPointsOnly) const;
  std::optional<PointInfos> GetNextPoint(const PointInfos& p_point, bool p_keyPointsOnly) const;
  std::optional<PointInfos> GetPreviousPoint(const PointInfos& p_point, bool p_keyPointsOnly) const;
  /// In any set that is followed.
  bool HasAnyKeyPoint() const;

 private:
  struct Followed {
    Listening listening;
    match::Set set;
    bool hasAnswered = false;
  };

  void Receive(const std::string& p_setId, const Received<match::Set>& p_set);
  void Keep(match::Set p_set);
  void OnRecordingKnown();
  std::optional<PointInfos> Neighbour(const PointInfos& p_point, bool p_keyPointsOnly, int p_step) const;

  std::map<std::string, Followed> _sets;
  Ref<FinishedRecording> _recording;  // none of a match that goes on
  std::string _currentSetBeingListened;
  Callback<const match::Set&> _setInfosUpdated;
};

}  // namespace orlax
