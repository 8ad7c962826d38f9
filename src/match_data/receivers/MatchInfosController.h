#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/core/Event.h"
#include "match_data/Listening.h"
#include "match_data/models/MatchInfosModels.h"

namespace orlax {

/// The infos of the current match as one document gives them, kept for the whole application.
///
///   TennisMatchInfosController::OnMatchInfoChanged().Add(*this, &Score::Refresh);
template <class Tag>
class TennisMatchInfosHolder {
 public:
  using Model = match::TennisMatchInfosModel;

  /// The latest one; null while there is none.
  static const Model* TennisMatchInfos();
  static Event<const Model&>& OnMatchInfoChanged();

  static void OnMatchInfosReceived(const Received<Model>& p_infos);
};

/// Live: score, status, the current set.
using TennisMatchInfosController = TennisMatchInfosHolder<struct LiveInfosTag>;
/// The match document itself: who plays, where, and what may be shown.
using TennisStaticMatchInfosController = TennisMatchInfosHolder<struct StaticInfosTag>;

/// Follows the live infos of the current match, for `TennisMatchInfosController`. One reception at a time.
namespace MatchInfosController {

/// Calls back once, with the first document: whether it held the infos of a match.
void StartReception(Callback<bool> p_firstReception, const std::string& p_databaseInstanceId = {});
void StopReception();
/// Whether the present reception has had a document.
bool MatchInfosReceiverControllerReceived();

}  // namespace MatchInfosController

/// Follows the static infos of the current match, for `TennisStaticMatchInfosController`, until the data API is reset.
namespace StaticMatchInfosController {

void StartReception(Callback<bool> p_firstReception, const std::string& p_databaseInstanceId = {});
bool StaticMatchInfosReceiverControllerReceived();
/// Empty while there are no infos.
std::string MatchId();
bool IsMatchOver();
/// After each document that holds infos.
Event<const match::MatchInfosModel&>& OnMatchInfoChanged();

}  // namespace StaticMatchInfosController

}  // namespace orlax
