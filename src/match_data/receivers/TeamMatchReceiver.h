#pragma once

#include <memory>

#include "engine/core/Callback.h"
#include "match_data/Listening.h"
#include "match_data/models/MatchInfosModels.h"

namespace orlax {

/// Follows the infos of a match between two teams and keeps `TwoTeamsMatchInfosController` and its static twin up to
/// date with them, until it ends.
///
///   _infos.Start({*this, &Mode::OnInfosKnown});  // once, when both documents have been asked for and answered
class TeamMatchReceiver final : public Referable {
 public:
  TeamMatchReceiver();
  ~TeamMatchReceiver() override;

  void Start(Callback<> p_firstReception);
  /// Nothing of the match is known any more.
  void Stop();

 private:
  class Infos;

  void OnInfosReceived(const Received<match::FootballMatchInfosModel>& p_infos);
  void OnStaticInfosReceived(const Received<match::FootballMatchInfosModel>& p_infos);
  void Answer();

  std::shared_ptr<Infos> _live, _static;
  Listening _liveListening, _staticListening;
  Callback<> _firstReception;
  bool _hasLive = false, _hasStatic = false;
};

}  // namespace orlax
