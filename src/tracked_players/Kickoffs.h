#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/core/Callback.h"

namespace orlax {

struct MatchDependantInfos;
namespace match {
struct MatchInfosModel;
}

// Each source of a match counts time from a kickoff of its own: the moment that is the start of the match in its time.
// All kickoffs are Unix milliseconds. A time of one source is that of another one plus the difference of their
// kickoffs.
//
// Who listens hears the first kickoff once, at once when it is known already, and then each change.

/// The kickoff of match time: the start in the match document.
class DefaultKickoff final : public Referable {
 public:
  /// Closes that sequence of the `SequenceLogger`. A match without a start gives 0.
  void ListenToKickoff(const Callback<std::int64_t>& p_firstReception, Callback<std::int64_t> p_updated,
                       const std::string& p_kickoffLogId);

 private:
  void OnMatchInfosChanged(const match::MatchInfosModel& p_model);

  Callback<std::int64_t> _callbackUpdated;
  std::int64_t _currentKickoff = 0;
};

/// The kickoff of one source, from the dependant infos of a mode. A source without a date of its own starts with the
/// match, and the offset that it has then stays.
class KickoffReceiver : public Referable {
 public:
  /// The mode's `DependantInfoManager` must exist.
  void ListenToKickoff(const std::string& p_instanceId, std::int64_t p_matchKickoff,
                       Callback<std::int64_t> p_firstReception, Callback<std::int64_t> p_updated);
  void StopListeningToKickoff();
  /// Returns by how much this source's kickoff moves with the match's, which only one without a date of its own does.
  std::int64_t OnMatchKickoffUpdated(std::int64_t p_kickoff);
  /// The source's kickoff as these infos tell it, for who needs it only once.
  std::int64_t KickoffIn(const MatchDependantInfos& p_infos, std::int64_t p_matchKickoff) const;
  /// Whether the source has a date of its own.
  bool KickoffReceived() const { return _kickoffReceived; }

 protected:
  struct Infos {
    std::optional<std::int64_t> kickoffDate;
    std::int64_t offset = 0;
  };

 private:
  virtual Infos Find(const MatchDependantInfos& p_infos) const = 0;
  void OnMatchDependantInfosChanged(const MatchDependantInfos& p_infos);

  std::string _instanceId;
  std::int64_t _matchKickoff = 0;
  std::optional<std::int64_t> _kickoff;  // as delivered last
  bool _kickoffReceived = false;
  Callback<std::int64_t> _firstReceptionEvent;
  Callback<std::int64_t> _updatedEvent;
};

/// Of the tracking stream.
class TrackingKickoff final : public KickoffReceiver {
  Infos Find(const MatchDependantInfos& p_infos) const override;
};

/// Of the data that the database keeps copies of.
class CatchupDataKickoff final : public KickoffReceiver {
  Infos Find(const MatchDependantInfos& p_infos) const override;
};

/// Of the data whose documents carry a time.
class TimestampedDataKickoff final : public KickoffReceiver {
  Infos Find(const MatchDependantInfos& p_infos) const override;
};

}  // namespace orlax
