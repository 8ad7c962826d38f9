/*
 * Receives the live and the static infos of a tennis match and keeps the latest of each for the
 * whole process. Both go the same way: a Reception subscribes to its document and hands answers
 * without an error to the holder for its tag, which stores the record and tells listeners, and
 * only then does the caller's one-time callback run. The two stores meet in OnMatchInfosReceived,
 * where live players without a name get theirs from the static infos.
 */
#include "match_data/receivers/MatchInfosController.h"

#include <utility>

#include "engine/core/ProcessWide.h"

namespace orlax {

namespace {

using match::TennisMatchInfosModel;

struct Infos {
  std::optional<TennisMatchInfosModel> model;
  Event<const TennisMatchInfosModel&> changed;
};
// Each tag has its own instance, which keeps live and static infos apart.
template <class Tag>
ProcessWide<Infos> s_infos;

/// One listener of an infos document.
class Reception : public Referable {
 public:
  Reception(std::string p_infoId, void (*p_take)(const Received<TennisMatchInfosModel>&))
      : _infoId(std::move(p_infoId)), _take(p_take) {}

  // Ends the reception before it, whose callback is dropped if it hasn't run yet. An answer may
  // come inside Listen, when _listening isn't assigned and Stop can't reach the new subscription,
  // so _isWanted carries the wish to stop past that call.
  void Start(Callback<bool> p_firstReception, const std::string& p_databaseInstanceId) {
    Stop();
    _isWanted = true;
    _firstReception = std::move(p_firstReception);
    _listening =
        Listen<TennisMatchInfosModel>(_infoId, {*this, &Reception::OnReceived}, {.dataApiId = p_databaseInstanceId});
    if (!_isWanted) _listening.Stop();  // the first answer has ended it
  }
  // The infos in the holder stay readable; only the subscription and the pending callback end.
  void Stop() {
    _isWanted = false;
    _listening.Stop();
    _received = false;
    _firstReception = {};
  }
  bool HasReceived() const { return _received; }

 private:
  void OnReceived(const Received<TennisMatchInfosModel>& p_infos) {
    if (!p_infos.error.empty()) return;  // nobody knows yet whether there is a match
    _take(p_infos);
    // Only the first answer goes further. Its infos are stored and HasReceived() is true by now,
    // so the callback can rely on both. It is moved out of the member because it may call Start or
    // Stop, which overwrite that.
    if (std::exchange(_received, true)) return;
    const Callback<bool> callback = std::exchange(_firstReception, {});
    callback(static_cast<bool>(p_infos));
  }

  std::string _infoId;
  void (*_take)(const Received<TennisMatchInfosModel>&);
  Listening _listening;
  Callback<bool> _firstReception;
  bool _isWanted = false;
  bool _received = false;
};

struct LiveReception : Reception {
  LiveReception() : Reception("matchInfos", &TennisMatchInfosController::OnMatchInfosReceived) {}
};
struct StaticReception : Reception {
  StaticReception()
      : Reception("matchInfosStatic", [](const Received<TennisMatchInfosModel>& p_infos) {
          // The typed event comes first, then the one that passes the base model, which is skipped
          // when the document held no infos.
          TennisStaticMatchInfosController::OnMatchInfosReceived(p_infos);
          const auto* infos = TennisStaticMatchInfosController::TennisMatchInfos();
          if (infos) StaticMatchInfosController::OnMatchInfoChanged().Raise(*infos);
        }) {}
};
/// The live infos may tell players by their ids alone.
void NamePlayers(match::Contestant& p_side, const match::Contestant& p_known) {
  // Compares player1 with player1 and player2 with player2 only, and leaves a name that is already
  // there.
  for (const auto player : {&match::Contestant::player1, &match::Contestant::player2}) {
    match::PlayerIdName& named = p_side.*player;
    if (named.name.empty() && named.id == (p_known.*player).id) named.name = (p_known.*player).name;
  }
}

ProcessWide<LiveReception> s_live;
ProcessWide<StaticReception> s_static;
ProcessWide<Event<const match::MatchInfosModel&>> s_staticChanged;

}  // namespace

template <class Tag>
const TennisMatchInfosModel* TennisMatchInfosHolder<Tag>::TennisMatchInfos() {
  // Points into the store, so the next document overwrites or clears what it shows.
  return s_infos<Tag>->model ? &*s_infos<Tag>->model : nullptr;
}

template <class Tag>
Event<const TennisMatchInfosModel&>& TennisMatchInfosHolder<Tag>::OnMatchInfoChanged() {
  return s_infos<Tag>->changed;
}

template <class Tag>
void TennisMatchInfosHolder<Tag>::OnMatchInfosReceived(const Received<Model>& p_infos) {
  Infos& infos = *s_infos<Tag>;
  // An answer without a record empties the store, and listeners aren't told.
  infos.model = p_infos.record;
  if (!infos.model) return;
  // Done for either document, so the names get filled in whichever comes last. It has to precede
  // the copy below, or listeners to the live infos would get players without names.
  auto& live = s_infos<LiveInfosTag>->model;
  if (const auto& known = s_infos<StaticInfosTag>->model; live && known) {
    NamePlayers(live->contestantA, known->contestantA);
    NamePlayers(live->contestantB, known->contestantB);
  }
  const TennisMatchInfosModel model = *infos.model;  // a listener may bring the next one
  infos.changed.Raise(model);
}

// The member functions are defined here and not in the header, so other files link to these two
// instantiations.
template class TennisMatchInfosHolder<LiveInfosTag>;
template class TennisMatchInfosHolder<StaticInfosTag>;

void MatchInfosController::StartReception(Callback<bool> p_firstReception, const std::string& p_databaseInstanceId) {
  s_live->Start(std::move(p_firstReception), p_databaseInstanceId);
}
void MatchInfosController::StopReception() {
  s_live->Stop();
}
bool MatchInfosController::MatchInfosReceiverControllerReceived() {
  return s_live->HasReceived();
}

void StaticMatchInfosController::StartReception(Callback<bool> p_firstReception,
                                                const std::string& p_databaseInstanceId) {
  s_static->Start(std::move(p_firstReception), p_databaseInstanceId);
}
bool StaticMatchInfosController::StaticMatchInfosReceiverControllerReceived() {
  return s_static->HasReceived();
}
std::string StaticMatchInfosController::MatchId() {
  const auto* infos = TennisStaticMatchInfosController::TennisMatchInfos();
  return infos ? infos->id : "";
}
// Also false while there are no infos.
bool StaticMatchInfosController::IsMatchOver() {
  const auto* infos = TennisStaticMatchInfosController::TennisMatchInfos();
  return infos && infos->IsMatchOver();
}
Event<const match::MatchInfosModel&>& StaticMatchInfosController::OnMatchInfoChanged() {
  return *s_staticChanged;
}

}  // namespace orlax
