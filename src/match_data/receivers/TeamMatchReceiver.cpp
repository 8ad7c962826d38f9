#include "match_data/receivers/TeamMatchReceiver.h"

#include <utility>

#include "engine/core/Text.h"
#include "engine/maths/ColorSight.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"

namespace orlax {

class TeamMatchReceiver::Infos final : public ITwoTeamsMatchInfosController {
 public:
  const match::TwoTeamsMatchInfosModel* GetMatchInfos() const override { return model ? &*model : nullptr; }
  std::optional<match::TwoTeamsMatchInfosModel> model;
};

namespace {

using TeamColors = TwoTeamsStaticMatchInfosController::TeamColors;

/// A colour that the document lacks, or that is none, stays the usual one.
void TakeColors(const match::Team& p_team, TeamColors& p_colors) {
  if (const auto first = Color::FromHtml(p_team.color)) p_colors.team = p_colors.first = *first;
  if (const auto second = Color::FromHtml(p_team.colorSecondary)) p_colors.secondary = *second;
}

/// Beside a team that looks like them, the visitors play in their second colour, or in a neutral one where both are too
/// near. They wear it from head to foot: their first colour is the other team's.
void ChangeClothes(TeamColors& p_visitors, const TeamColors& p_home) {
  constexpr Color light = Color::Hex(0xf4f5f0), dark = Color::Hex(0x20242c);
  const Color worn = TellApart({p_visitors.first, p_visitors.secondary, light, dark}, {p_home.first});
  if (!(worn == p_visitors.first)) p_visitors.first = p_visitors.secondary = worn;
}

}  // namespace

TeamMatchReceiver::TeamMatchReceiver() : _live(std::make_shared<Infos>()), _static(std::make_shared<Infos>()) {}
TeamMatchReceiver::~TeamMatchReceiver() = default;

void TeamMatchReceiver::Start(Callback<> p_firstReception) {
  Stop();
  _firstReception = std::move(p_firstReception);
  TwoTeamsMatchInfosController::Current().SetChildModelController(_live);
  TwoTeamsStaticMatchInfosController::Current().SetChildModelController(_static);
  using Model = match::FootballMatchInfosModel;  // has all that other sports have
  _staticListening = Listen<Model>("matchInfosStatic", {*this, &TeamMatchReceiver::OnStaticInfosReceived});
  _liveListening = Listen<Model>("matchInfos", {*this, &TeamMatchReceiver::OnInfosReceived});
}

void TeamMatchReceiver::Stop() {
  _liveListening.Stop();
  _staticListening.Stop();
  _firstReception = {};
  _hasLive = _hasStatic = false;
  _live->model.reset();
  _static->model.reset();
  auto& live = TwoTeamsMatchInfosController::Current();
  live.SetChildModelController(nullptr);
  live.ExceptionalStatus.SetValue({});
  auto& fixed = TwoTeamsStaticMatchInfosController::Current();
  fixed.SetChildModelController(nullptr);
  const TwoTeamsStaticMatchInfosController usual;
  fixed.Home = usual.Home;
  fixed.Away = usual.Away;
}

void TeamMatchReceiver::OnStaticInfosReceived(const Received<match::FootballMatchInfosModel>& p_infos) {
  if (!p_infos.error.empty()) return;
  const auto before = std::exchange(_static->model, p_infos.record);
  if (p_infos) {
    TwoTeamsStaticMatchInfosController colors;  // the usual ones
    TakeColors(p_infos->home, colors.Home);
    TakeColors(p_infos->away, colors.Away);
    ChangeClothes(colors.Away, colors.Home);
    auto& fixed = TwoTeamsStaticMatchInfosController::Current();
    fixed.Home = colors.Home;
    fixed.Away = colors.Away;
    if (!before || !(before->home == p_infos->home && before->away == p_infos->away)) fixed.TeamsChanged.Raise();
  }
  _hasStatic = true;
  Answer();
}

void TeamMatchReceiver::OnInfosReceived(const Received<match::FootballMatchInfosModel>& p_infos) {
  if (!p_infos.error.empty()) return;
  _live->model = p_infos.record;
  if (p_infos) {
    const match::FootballMatchInfosModel infos = *p_infos;  // a listener may bring the next one
    auto& live = TwoTeamsMatchInfosController::Current();
    live.PeriodId.SetValue(infos.period.id);
    live.ScoreHome.SetValue(infos.home.score);
    live.ScoreAway.SetValue(infos.away.score);
    const std::string& status = infos.exceptionalStatus;  // left out by some services while there is none
    live.ExceptionalStatus.SetValue(ToUpperCase(status) == "NONE" ? "" : status);
    live.OnMatchInfoChanged.Raise(infos);
  }
  _hasLive = true;
  Answer();
}

void TeamMatchReceiver::Answer() {
  if (_hasLive && _hasStatic) std::exchange(_firstReception, {})();
}

}  // namespace orlax
