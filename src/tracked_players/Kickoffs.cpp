/*
 * Follows when a match starts, for the match itself and for each data source that counts time from
 * a start of its own. The match's kickoff is read from the static match infos; a source's is
 * worked out from the dependant infos of its mode, as its own date or else the match's kickoff,
 * plus an offset. The subclasses only pick date and offset out of those infos, and the shared
 * receiver decides whether the result is a first value, a change or nothing new.
 */
#include "tracked_players/Kickoffs.h"

#include <utility>

#include "foundation/Builder.h"
#include "foundation/SequenceLogger.h"
#include "match_data/models/DependantInfosModels.h"
#include "match_data/receivers/DependantInfoManager.h"
#include "match_data/receivers/MatchInfosController.h"

namespace orlax {

// --- Of the match

void DefaultKickoff::ListenToKickoff(const Callback<std::int64_t>& p_firstReception, Callback<std::int64_t> p_updated,
                                     const std::string& p_kickoffLogId) {
  // Stored before the subscription below, because the handler calls it when the kickoff changes.
  _callbackUpdated = std::move(p_updated);
  const match::MatchInfosModel* infos = TennisStaticMatchInfosController::TennisMatchInfos();
  _currentKickoff = infos ? infos->GetKickoff() : 0;
  StaticMatchInfosController::OnMatchInfoChanged().Add(*this, &DefaultKickoff::OnMatchInfosChanged);
  if (_currentKickoff != 0) {
    SequenceLogger::CompleteSequence(p_kickoffLogId);
  } else {
    SequenceLogger::FailSequence(p_kickoffLogId,
                                 "Match kickoff = 0, please check in the database (static match infos) if the kickoff "
                                 "is properly set");
  }
  p_firstReception(_currentKickoff);
}

void DefaultKickoff::OnMatchInfosChanged(const match::MatchInfosModel& p_model) {
  if (p_model.GetKickoff() == 0) return;  // a start that is withdrawn for a while moves nothing
  // Stores the new kickoff and compares it with the one before in a single step, so infos that
  // changed in some other respect reach nobody. After a first 0, a real kickoff arrives here as an
  // update.
  if (p_model.GetKickoff() == std::exchange(_currentKickoff, p_model.GetKickoff())) return;
  _callbackUpdated(_currentKickoff);
}

// --- Of a source

void KickoffReceiver::ListenToKickoff(const std::string& p_instanceId, std::int64_t p_matchKickoff,
                                      Callback<std::int64_t> p_firstReception, Callback<std::int64_t> p_updated) {
  _instanceId = p_instanceId;
  _matchKickoff = p_matchKickoff;
  _firstReceptionEvent = std::move(p_firstReception);
  _updatedEvent = std::move(p_updated);
  // Registered last: infos that are known already may arrive at once, and the handler needs the
  // match kickoff and both callbacks.
  Builder<DependantInfoManager>::GetInstance(p_instanceId)
      ->RegisterToMatchInfosChanged({*this, &KickoffReceiver::OnMatchDependantInfosChanged});
}

void KickoffReceiver::StopListeningToKickoff() {
  if (const auto manager = Builder<DependantInfoManager>::GetInstance(_instanceId)) {
    manager->UnregisterToMatchInfosChanged({*this, &KickoffReceiver::OnMatchDependantInfosChanged});
  }
  _firstReceptionEvent = _updatedEvent = {};
  // With no kickoff remembered, the next ListenToKickoff reports a first reception again.
  _kickoff.reset();
  _kickoffReceived = false;
}

std::int64_t KickoffReceiver::OnMatchKickoffUpdated(std::int64_t p_kickoff) {
  const std::int64_t change = p_kickoff - std::exchange(_matchKickoff, p_kickoff);
  // The new match kickoff is stored by now, so a source that has heard nothing yet will start from
  // it. If the match moves from 1000 to 1600, a source without a date that stood at 1200 goes to
  // 1800 and 600 is returned; no callback is called.
  if (!_kickoff || _kickoffReceived) return 0;
  *_kickoff += change;
  return change;
}

std::int64_t KickoffReceiver::KickoffIn(const MatchDependantInfos& p_infos, std::int64_t p_matchKickoff) const {
  const Infos infos = Find(p_infos);
  // A hundred years of 365.25 days in milliseconds. An offset that large or larger, in either
  // direction, is left out and the date counts alone.
  constexpr std::int64_t century = 3'155'760'000'000;
  const bool canBeMeant = infos.offset > -century && infos.offset < century;
  return infos.kickoffDate.value_or(p_matchKickoff) + (canBeMeant ? infos.offset : 0);
}

void KickoffReceiver::OnMatchDependantInfosChanged(const MatchDependantInfos& p_infos) {
  const bool hasDate = Find(p_infos).kickoffDate.has_value();
  if (!hasDate && _kickoff) return;  // an offset alone counts from the next opening on
  _kickoffReceived = hasDate;
  const std::int64_t kickoff = KickoffIn(p_infos, _matchKickoff);
  // An empty optional equals no number, so the first kickoff gets past this line even when it is
  // 0.
  if (_kickoff == kickoff) return;
  const bool isFirst = !std::exchange(_kickoff, kickoff);
  const auto& event = isFirst ? _firstReceptionEvent : _updatedEvent;
  event(kickoff);
}

namespace {
std::optional<std::int64_t> Milliseconds(const std::optional<Timestamp>& p_time) {
  return p_time ? std::optional(p_time->ToMilliseconds()) : std::nullopt;
}
}  // namespace

KickoffReceiver::Infos TrackingKickoff::Find(const MatchDependantInfos& p_infos) const {
  const auto& stream = p_infos.trackingChunkInfos;
  // Without tracking infos there is neither date nor offset, which makes the source start with the
  // match.
  return stream ? Infos{Milliseconds(stream->KickoffDateTime()), stream->offset} : Infos{};
}

KickoffReceiver::Infos CatchupDataKickoff::Find(const MatchDependantInfos& p_infos) const {
  const auto& kickoffs = p_infos.kickoffInfos;
  return kickoffs ? Infos{Milliseconds(kickoffs->SynchroKickoffDateTime()), kickoffs->synchroOffset} : Infos{};
}

KickoffReceiver::Infos TimestampedDataKickoff::Find(const MatchDependantInfos& p_infos) const {
  const auto& kickoffs = p_infos.kickoffInfos;
  return kickoffs ? Infos{Milliseconds(kickoffs->DataKickoffDateTime()), kickoffs->dataOffset} : Infos{};
}

}  // namespace orlax
