#pragma once

#include <string>

namespace orlax {

/// What may be seen of a match, and when.
struct MatchStatusResult {
  bool IsMatchBlocked = false;
  bool IsMatchForbidden = false;  // not covered
  bool IsTrackingOnly = false;    // neither picture nor sound
  bool IsMatchTooEarly = false;
  bool IsWaitingForCatchup = false;
  bool IsWaitingForLive = false;
  bool IsMatchTooLate = false;
  bool IsLiveAvailable = false;
  bool IsCatchupAvailable = false;
  bool IsReplayOpen = false;
  bool IsReplayStats = false;
  bool IsReplayStatsVideo = false;
  bool IsLiveVideoOn = false;
  bool IsCatchupVideoOn = false;
  bool IsCatalogAvailable = false;

  bool operator==(const MatchStatusResult&) const = default;
};

/// Reads the one word in which a match document may state its accessibility.
class IMatchStatusHandler {
 public:
  virtual ~IMatchStatusHandler() = default;
  virtual MatchStatusResult HandleStatus(const std::string& p_status) const = 0;
};

/// Knows "live-open-audio", "replay-open-no-audio", "blocked" and so on; any other word forbids the match.
class DefaultMatchStatusHandler final : public IMatchStatusHandler {
 public:
  MatchStatusResult HandleStatus(const std::string& p_status) const override;
};

}  // namespace orlax
