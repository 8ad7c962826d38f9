/*
 * Runs the menu around the 3D statistics: the list of statistics, the filter by set, the choice of
 * players and the frame that fades them in and out. Taps are passed to `IStatisticsChoices`, and
 * the marking of statistic, set and player follows from its events, so a choice made elsewhere
 * shows up here as well. `ThreeDStatsController::Init` sets up the other three, and needs
 * `Choices` and the scene's references to be there by then.
 */
#include "stats3d/ThreeDStatsController.h"

#include <algorithm>

#include "app_shell/analytics/Analytics.h"
#include "court/angles/MultiAnglesController.h"
#include "engine/core/Number.h"
#include "engine/loop/Waits.h"
#include "match_data/receivers/MatchInfosController.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "ui_kit/controls/Accessibility.h"
#include "ui_kit/controls/CustomHoverButton.h"
#include "ui_kit/controls/ImageLoaderHelper.h"
#include "ui_kit/kit/Kit.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

// --- The list of statistics

void ThreeDStatSelectionController::Init(const std::shared_ptr<IStatisticsChoices>& p_choices) {
  _choices = p_choices;
  ChosenStatButton->Clicked.Add(*this, &ThreeDStatSelectionController::OnAllStatsClicked);
  for (const ThreeDStat& stat : Stats) {
    stat.Button->Clicked.Add(*this, [this, id = stat.StatId] { _choices->ChooseStatistic(id); });
  }
  // Choosing the same statistic again changes nothing, but it has to close the list too, hence one
  // handler for both events.
  const auto choose = [this](const std::string&) {
    ShowChosen();
    Collapse();
  };
  _choices->StatisticChanged().Add(*this, choose);
  _choices->SameStatisticChosen().Add(*this, choose);
  // The closed state, set without animation; it has to agree with `_isExpanded` being false and
  // with what `ShowExpanded(false)` leads to.
  RootStatsList->SetAlpha(0);
  RootStatsList->Object().SetActive(false);
  ChooseAStat->SetAlpha(0);
  ChooseStatsExpandIcon->SetLocalEulerAngles({0, 0, 180});
  ShowChosen();
}

void ThreeDStatSelectionController::ShowChosen() {
  for (const ThreeDStat& stat : Stats) {
    const bool isChosen = stat.StatId == _choices->Statistic();
    stat.Button->SetSelectedManually(isChosen);
    // If no entry has the current id, the label keeps its last text.
    if (isChosen) Write(*ChosenStat, Translate(stat.TranslationKey));
  }
}

void ThreeDStatSelectionController::OnAllStatsClicked() {
  if (_isExpanded) Analytics::LogEvent("Quillmar_Close_Menu", {{"Method", "Click"}});
  // A tap during the quarter of a second in which the list fades is ignored, so it can't turn the
  // fade round halfway.
  if (_listFade.IsPlaying()) return;
  if (_isExpanded) {
    Collapse();
  } else {
    Expand();
  }
}

void ThreeDStatSelectionController::Expand() {
  ShowExpanded(true);
  _closing = CloseAfterAWhile();
}

void ThreeDStatSelectionController::Collapse() {
  if (!_isExpanded) return;
  // Otherwise the old timer would go on: with a list opened at 0 s, closed at 5 and opened again
  // at 6, it would close the list at 7, after one second.
  _closing.Cancel();
  ShowExpanded(false);
}

Task<> ThreeDStatSelectionController::CloseAfterAWhile() {
  co_await RealSeconds(SecondsOpen);
  Analytics::LogEvent("Quillmar_Close_Menu", {{"Method", "Time"}});
  // Not through `Collapse`, which would cancel `_closing`, the very task that is running here.
  ShowExpanded(false);
}

void ThreeDStatSelectionController::ShowExpanded(bool p_expanded) {
  constexpr float seconds = 0.25f;
  _isExpanded = p_expanded;
  SceneObject& list = RootStatsList->Object();
  // Active before it fades in, as it would not be seen otherwise; after fading out it is switched
  // off only once the tween is done.
  if (p_expanded) list.SetActive(true);
  _listFade.Kill();
  _listFade =
      Tween::To(*RootStatsList, Animated::Alpha, p_expanded ? 1.0f : 0.0f, seconds).OnDone(*this, [this, &list] {
        list.SetActive(_isExpanded);
      });
  for (const Ref<Label>& label : {ChosenStat, ChooseAStat}) {
    Tween::KillAllOf(*label);
    // The comparison swaps the two labels: open, `ChooseAStat` goes to 1 and `ChosenStat` to 0;
    // closed, the other way round.
    Tween::To(*label, Animated::Alpha, (label == ChooseAStat) == p_expanded ? 1.0f : 0.0f, seconds);
  }
  Tween::KillAllOf(*ChooseStatsExpandIcon);
  const Quaternion turn = Quaternion::AngleAxis(p_expanded ? 0.0f : 180.0f, Vector3::Forward());
  Tween::To(*ChooseStatsExpandIcon, Animated::LocalRotation, turn, seconds);
}

// --- Sets

void Filter3DStatsController::Init(const std::shared_ptr<IStatisticsChoices>& p_choices) {
  // The position of a button in `Filters` is the number of its `FilterSetId`, both for marking and
  // for choosing, so the order in the scene must not change on its own.
  const auto mark = [this](FilterSetId p_filter) {
    for (std::size_t i = 0; i < Filters.size(); ++i) {
      Filters[i]->SetSelectedManually(i == static_cast<std::size_t>(p_filter));
    }
  };
  for (std::size_t i = 0; i < Filters.size(); ++i) {
    Filters[i]->Clicked.Add(*this, [p_choices, i] { p_choices->ChooseFilter(static_cast<FilterSetId>(i)); });
  }
  p_choices->FilterChanged().Add(*this, mark);
  mark(p_choices->Filter());
  // Called once by hand, so that the buttons are right before the next change of the match
  // arrives.
  OnMatchInfosChanged();
  TennisMatchInfosController::OnMatchInfoChanged().Add(
      *this, [this](const match::TennisMatchInfosModel&) { OnMatchInfosChanged(); });
}

void Filter3DStatsController::OnMatchInfosChanged() {
  const auto* infos = TennisMatchInfosController::TennisMatchInfos();
  // Without match data, or with a set number that is no figure, the match counts as being in its
  // first set.
  ShowFilters(infos ? NumberFromText<int>(infos->GetCurrentSetNumber()).value_or(1) : 1);
}

void Filter3DStatsController::ShowFilters(int p_currentSet) {
  for (std::size_t i = 0; i < Filters.size(); ++i) {
    // The first two are there from the start, the others as soon as their set is reached: in set
    // 3, buttons 0 to 3 are shown and 4 and 5 hidden.
    Filters[i]->Object().SetActive(i < 2 || static_cast<int>(i) <= p_currentSet);
  }
  for (const Ref<SceneObject>& word : SetWords) word->SetActive(p_currentSet < 4);
}

// --- Players

namespace {

// Names a choice for screen readers and analytics. Team names come first; without teams the
// contestant's name is taken, and without any match data the result is empty.
std::string NameOfChoice(PlayerSelected p_player) {
  if (p_player == PlayerSelected::VS) return "Both";
  const bool isFirst = p_player == PlayerSelected::PlayerA;
  const auto& teams = TwoTeamsStaticMatchInfosController::Current();
  if (teams.MatchInfos()) return isFirst ? teams.HomeTeamName() : teams.AwayTeamName();
  const auto* infos = TennisMatchInfosController::TennisMatchInfos();
  return infos ? infos->GetContestant(isFirst ? "A" : "B").name : std::string();
}

}  // namespace

void ChoosePlayerButtons::Init(const std::shared_ptr<IStatisticsChoices>& p_choices, const std::string& p_visuName) {
  const auto* match = TennisStaticMatchInfosController::TennisMatchInfos();
  const bool areTeams = TwoTeamsStaticMatchInfosController::Current().MatchInfos() != nullptr;
  for (std::size_t i = 0; i < Choices.size(); ++i) {
    // A slot may lack its button and is skipped, but the index still counts, since it is the
    // number of the `PlayerSelected`.
    if (!Choices[i].Button) continue;
    const auto player = static_cast<PlayerSelected>(i);
    Choices[i].Button->Clicked.Add(*this, [p_choices, player] { p_choices->ChoosePlayer(player); });
    if (Choices[i].Photo) Choices[i].Button->Object().AddComponent<AccessibilityElement>(NameOfChoice(player));
    if (Choices[i].Photo && areTeams) {
      ImageLoaderHelper::CreateClubImage(*Choices[i].Photo, player == PlayerSelected::PlayerA);
    } else if (Choices[i].Photo && match) {
      const std::string id = match->GetContestant(player == PlayerSelected::PlayerA ? "A" : "B").id;
      ImageLoaderHelper::CreatePlayerImage(*Choices[i].Photo, id);
    }
  }
  p_choices->PlayerChanged().Add(*this, &ChoosePlayerButtons::SelectPlayer);
  // Marks the choice that holds at the start. As `SelectPlayer` also logs, this first marking is
  // reported like a later change.
  SelectPlayer(p_choices->Player(), p_visuName);
}

void ChoosePlayerButtons::SelectPlayer(PlayerSelected p_player, const std::string& p_visuName) {
  Analytics::LogEvent("Quillmar_Player_Selection", {{"Selection", NameOfChoice(p_player)}, {"Visu name", p_visuName}});
  if (ImageVS) ImageVS->SetAlpha(p_player == PlayerSelected::VS ? 1.0f : 0.5f);
  for (std::size_t i = 0; i < Choices.size(); ++i) {
    if (!Choices[i].Button) continue;
    const bool isChosen = i == static_cast<std::size_t>(p_player);
    Choices[i].Button->SetSelectedManually(isChosen);
    Choices[i].Contour->Object().SetActive(isChosen);
    // Where there is a picture for both, that one is dimmed instead, and the photos keep their
    // strength.
    if (Choices[i].Photo && !ImageVS) Choices[i].Photo->SetAlpha(isChosen ? 1.0f : 0.45f);
  }
}

// --- The menu

void ThreeDStatsController::Init() {
  RootCanvasGroup->SetAlpha(0);
  if (RootOverlay) RootOverlay->SetAlpha(0);
  Button->Clicked.Add(*this, [this] { Choices->Leave(); });
  PovButton->Clicked.Add(*this, &ThreeDStatsController::OnResetAngleClicked);
  ShowWayBack(true);
  TennisMatchInfosController::OnMatchInfoChanged().Add(*this, [this](const auto& p_infos) {
    if (p_infos.IsMatchOver()) ShowWayBack(false);  // while somebody looks at them
  });
  // Resetting the angle is offered only in the mode without a fixed angle. The handler is also
  // called directly below, because the event tells of changes and not of the present state.
  const auto enable = [this](bool p_isInNoAngleMode) {
    PovCanvasGroup->SetAlpha(p_isInNoAngleMode ? 1.0f : 0.25f);
    if (p_isInNoAngleMode) {
      PovButton->EnableButton();
    } else {
      PovButton->DisableButton();
    }
  };
  MultiAnglesController::IsInNoAngleChanged().Add(*this, enable);
  enable(MultiAnglesController::IsInNoAngleMode());
  if (Filter3DStatsController) Filter3DStatsController->Init(Choices);
  ThreeDStatSelectionController->Init(Choices);
  // The name is looked up in the list's `Stats` by the chosen id, so both `Choices` and that
  // controller are needed here.
  ChoosePlayerButtons->Init(Choices, GetCurrentStatName());
}

void ThreeDStatsController::ShowWithAnim(Callback<> p_callback) {
  Fade(1, 0.4f, std::move(p_callback));
}

void ThreeDStatsController::HideWithAnim(Callback<> p_callback) {
  // This also stops the list's timer, which would otherwise run out, and be logged, behind a
  // hidden menu.
  ThreeDStatSelectionController->Collapse();
  Fade(0, 0.2f, std::move(p_callback));
}

void ThreeDStatsController::Fade(float p_alpha, float p_seconds, Callback<> p_callback) {
  _fade.Kill();
  RootCanvasGroup->SetInteractable(p_alpha > 0);  // what fades out takes no taps any more
  // The callback hangs on this fade alone; the overlay takes 0.2 s whatever `p_seconds` is, and
  // may not exist.
  _fade = Tween::To(*RootCanvasGroup, Animated::Alpha, p_alpha, p_seconds).OnDone(std::move(p_callback));
  if (!RootOverlay) return;
  _fadeOverlay.Kill();
  _fadeOverlay = Tween::To(*RootOverlay, Animated::Alpha, p_alpha, 0.2f).With(Ease::Linear);
}

void ThreeDStatsController::EnableLiveModeButton(bool p_enable) {
  ButtonCanvasGroup->SetAlpha(p_enable ? 1.0f : 0.25f);
  ButtonCanvasGroup->SetInteractable(p_enable);
}

void ThreeDStatsController::ShowWayBack(bool p_isLive) {
  LiveMark->SetActive(p_isLive);
  Kit::Translate(*ButtonText, p_isLive ? TextKey("ThreeDStats_BackLive_Button") : TextKey("ThreeDStats_Back_Button"));
}

std::string ThreeDStatsController::GetCurrentStatName() const {
  for (const auto& stat : ThreeDStatSelectionController->Stats) {
    if (stat.StatId == Choices->Statistic()) return Translate(stat.TranslationKey);
  }
  // Empty when the chosen id is not in the list.
  return {};
}

void ThreeDStatsController::OnResetAngleClicked() {
  Choices->ResetAngle();
  Analytics::LogEvent("Quillmar_Reset_Angle");
}

}  // namespace orlax
