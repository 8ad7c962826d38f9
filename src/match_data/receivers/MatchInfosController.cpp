#include "match_data/receivers/MatchInfosController.h"

#include <utility>

#include "engine/core/ProcessWide.h"
#include "match_data/DataApiManager.h"

namespace orlax {

namespace {

using match::TennisMatchInfosModel;

struct Infos {
  std::optional<TennisMatchInfosModel> model;
  Event<const TennisMatchInfosModel&> changed;
};
template <class Tag>
ProcessWide<Infos> s_infos;

/// One listener of an infos document.
class Reception : public Referable {
 public:
  Reception(std::string p_infoId, std::string p_callbackId, void (*p_take)(const DataDocument&))
      : _infoId(std::move(p_infoId)), _callbackId(std::move(p_callbackId)), _take(p_take) {}

  void Start(Callback<bool> p_firstReception, const std::string& p_databaseInstanceId) {
    Stop();  // a retry listens again under the same id
    _firstReception = std::move(p_firstReception);
    _databaseInstanceId = p_databaseInstanceId;
    _listening = true;
    DataApiManager::Instance()->ListenToDataDocument(_infoId, {*this, &Reception::OnReceived}, _callbackId, {},
                                                     _databaseInstanceId);
  }
  void Stop() {
    const auto database = DataApiManager::Instance();
    if (_listening && database && database->IsBuiltAndReady()) {
      database->StopListeningToDataDocument(_infoId, _callbackId, {}, _databaseInstanceId);
    }
    _listening = false;
    _received = false;
    _firstReception = {};
  }
  bool HasReceived() const { return _received; }

 private:
  void OnReceived(const DataDocument& p_document) {
    _take(p_document);
    if (std::exchange(_received, true)) return;
    const Callback<bool> callback = std::exchange(_firstReception, {});
    callback(p_document.Exists);
  }

  std::string _infoId;
  std::string _callbackId;
  void (*_take)(const DataDocument&);
  std::string _databaseInstanceId;
  Callback<bool> _firstReception;
  bool _listening = false;
  bool _received = false;
};

struct LiveReception : Reception {
  LiveReception()
      : Reception("matchInfos", "MatchInfosReceiverController", &TennisMatchInfosController::OnMatchInfosReceived) {}
};
struct StaticReception : Reception {
  StaticReception()
      : Reception("matchInfosStatic", "StaticMatchInfosReceiverController", [](const DataDocument& p_document) {
          TennisStaticMatchInfosController::OnMatchInfosReceived(p_document);
          const auto* infos = StaticMatchInfosController::MatchInfos();
          if (infos) StaticMatchInfosController::OnMatchInfoChanged().Raise(*infos);
        }) {}
};
ProcessWide<LiveReception> s_live;
ProcessWide<StaticReception> s_static;
ProcessWide<Event<const match::MatchInfosModel&>> s_staticChanged;

}  // namespace

template <class Tag>
const TennisMatchInfosModel* TennisMatchInfosHolder<Tag>::TennisMatchInfos() {
  return s_infos<Tag>->model ? &*s_infos<Tag>->model : nullptr;
}

template <class Tag>
Event<const TennisMatchInfosModel&>& TennisMatchInfosHolder<Tag>::OnMatchInfoChanged() {
  return s_infos<Tag>->changed;
}

template <class Tag>
void TennisMatchInfosHolder<Tag>::OnMatchInfosReceived(const DataDocument& p_document) {
  Infos& infos = *s_infos<Tag>;
  infos.model = p_document.ConvertTo<TennisMatchInfosModel>();
  if (!infos.model) return;
  const TennisMatchInfosModel model = *infos.model;  // a listener may bring the next one
  infos.changed.Raise(model);
}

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
const TennisMatchInfosModel* MatchInfosController::MatchInfos() {
  return TennisMatchInfosController::TennisMatchInfos();
}

void StaticMatchInfosController::StartReception(Callback<bool> p_firstReception,
                                                const std::string& p_databaseInstanceId) {
  s_static->Start(std::move(p_firstReception), p_databaseInstanceId);
}
bool StaticMatchInfosController::StaticMatchInfosReceiverControllerReceived() {
  return s_static->HasReceived();
}
const TennisMatchInfosModel* StaticMatchInfosController::MatchInfos() {
  return TennisStaticMatchInfosController::TennisMatchInfos();
}
std::string StaticMatchInfosController::MatchId() {
  return MatchInfos() ? MatchInfos()->id : "";
}
bool StaticMatchInfosController::IsMatchOver() {
  return MatchInfos() && MatchInfos()->IsMatchOver();
}
Event<const match::MatchInfosModel&>& StaticMatchInfosController::OnMatchInfoChanged() {
  return *s_staticChanged;
}

}  // namespace orlax
