/*
 * Keeps six figures ready for each player and moves them in and out with two panels and the sign
 * between them. Init comes first, since it stores the descriptor that names the figure in the
 * documents. OnPlayerStatReceived then fills the table by player and filter, while OnShowVisu and
 * SetFilters choose which entry is written and which panels slide. The two paths meet in
 * WriteStat, so figures may arrive before or after the choice. _isShown holds what was last asked
 * for, not what an animation has reached.
 */
#include "stats3d/VisuTopStat.h"

#include <cmath>
#include <utility>

#include "match_data/DataDocument.h"
#include "match_data/receivers/LineupsController.h"
#include "match_data/receivers/MatchInfosController.h"
#include "ui_kit/translations/TranslateNumber.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

// Values 1 to 5 name a set, so 3 gives "set.3."; any other value, such as 0, gives "global.".
std::string FromFilterIdToPrefix(FilterSetId p_filter) {
  const int set = static_cast<int>(p_filter);
  return set >= 1 && set <= 5 ? "set." + std::to_string(set) + "." : "global.";
}

void VisuTopStat::Init(InitInfos p_infos) {
  _infos = std::move(p_infos);
  // A dash stands in each place until a document arrives, so a panel can be shown without data.
  for (auto& values : _statValues) values.fill("-");
  for (const Panel& panel : Panels) {
    Write(*panel.Description, Translate(_infos.StatDescription.Key()));
    WriteUnit(*panel.Unit, _infos.StatUnit);
    panel.Unit->Object().SetActive(!_infos.StatUnit.empty());
  }
  // The full height has to be read before OnHideVisu sets it to 0, because ShowVS grows the ground
  // back to this value.
  _vsHeight = VSBackground->Height();
  OnHideVisu();
}

// When the lineup has no family name, the contestant's name from the match is used. Without match
// infos either, the result is empty.
std::string VisuTopStat::PlayerName(int p_player) {
  const std::string& name =
      (p_player == 0 ? TennisLineupsCoreController::PlayerA() : TennisLineupsCoreController::PlayerB()).lastName;
  const auto* match = TennisStaticMatchInfosController::TennisMatchInfos();
  return name.empty() && match ? match->GetContestant(p_player == 0 ? "A" : "B").name : name;
}

// --- What is shown

void VisuTopStat::OnShowVisu(FilterSetId p_filter, PlayerSelected p_player) {
  // Hiding first empties _player, so SetFilters sees no earlier choice and brings everything in
  // from the start, even if the same choice was on before.
  OnHideVisu();
  SetFilters(p_filter, p_player);
}

void VisuTopStat::OnHideVisu() {
  for (const int player : {0, 1}) {
    const auto i = static_cast<std::size_t>(player);
    // The tweens are killed before the panels are switched off, or a running one could go on to
    // its callback and show a panel again.
    _panelTweens[i].Kill();
    _isShown[i] = false;
    Panels[i].Root->SetActive(false);
  }
  _player.reset();
  _vsTween.Kill();
  VSBackground->SetSize(Axis::Vertical, 0);
  VSImage->SetAlpha(0);
}

// Compares the new choice with the one before and moves only what differs. Going from player A to
// VS, A's panel stays, B's slides in and the sign appears; going from VS to B, A's panel and the
// sign leave.
void VisuTopStat::SetFilters(FilterSetId p_filter, PlayerSelected p_player, bool p_skipHideAnim) {
  _filter = p_filter;
  const std::optional<PlayerSelected> before = std::exchange(_player, p_player);
  const bool isSame = before == p_player, isVS = p_player == PlayerSelected::VS;
  if (!isSame && (isVS || before == PlayerSelected::VS)) ShowVS(isVS);
  for (const int player : {0, 1}) {
    const auto i = static_cast<std::size_t>(player);
    // A panel is unwanted only when the other player is chosen alone, so VS wants both.
    const bool isWanted = p_player != (player == 0 ? PlayerSelected::PlayerB : PlayerSelected::PlayerA);
    const bool wasShown = std::exchange(_isShown[i], isWanted);
    if (!isWanted) {
      if (wasShown) HidePanel(player);
    } else if (!wasShown || (isSame && isVS && p_skipHideAnim)) {
      WriteStat(player);
      // Only when VS is the first choice do the panels wait, 0.5 seconds by default, until the
      // sign has grown. After an earlier choice they start at once.
      ShowPanel(player, before ? 0 : isVS ? VSOnAnimTime : 0);
    } else if (isSame) {
      HidePanel(player);
      // The new figure is written only once the panel is out of sight. WriteStat reads _filter at
      // that moment, so a filter chosen during the slide is the one that appears.
      _panelTweens[i].OnDone(*this, [this, player] {
        WriteStat(player);
        ShowPanel(player, 0);
      });
    }
  }
}

void VisuTopStat::ShowPanel(int p_player, float p_delay) {
  const auto i = static_cast<std::size_t>(p_player);
  const Panel& panel = Panels[i];
  panel.Root->SetActive(true);
  // A slide out that is still running must end here, since its callback would switch off the panel
  // that is now coming in.
  _panelTweens[i].Kill();
  const auto slide = [&panel](float p_x) { panel.RootForAnim->SetAnchoredPosition({p_x, 0}); };
  // The panel is put in its hidden place at once, because the tween may wait for p_delay while the
  // root is already active.
  slide(panel.HiddenX);
  _panelTweens[i] = Tween::Run(*this, panel.HiddenX, 0.0f, PlayerOnAnimTime, slide).With(Ease::OutCubic).After(p_delay);
}

void VisuTopStat::HidePanel(int p_player) {
  const auto i = static_cast<std::size_t>(p_player);
  const Panel& panel = Panels[i];
  _panelTweens[i].Kill();
  const auto slide = [&panel](float p_x) { panel.RootForAnim->SetAnchoredPosition({p_x, 0}); };
  // Starts from where the panel is now, so one that is only halfway in turns back without a jump.
  _panelTweens[i] = Tween::Run(*this, panel.RootForAnim->AnchoredPosition().x, panel.HiddenX, OffAnimTime, slide)
                        .OnDone(*this, [&panel] { panel.Root->SetActive(false); });
}

void VisuTopStat::ShowVS(bool p_show) {
  _vsTween.Kill();
  // Showing takes two steps of half the time each, ground and then letters, which add up to the
  // delay of the panels. Hiding runs both together over the whole time.
  const float seconds = p_show ? VSOnAnimTime / 2 : VSOnAnimTime;
  const Tween ground = Tween::To(*VSBackground, Animated::Height, p_show ? _vsHeight : 0, seconds);
  const Tween letters = Tween::To(*VSImage, Animated::Alpha, p_show ? 1.0f : 0.0f, seconds);
  Sequence play;
  play.Append(ground);
  _vsTween = p_show ? play.Append(letters) : play.Join(letters);
}

// --- Figures

std::string VisuTopStat::ValueIn(const DataDocument& p_document, FilterSetId p_filter) const {
  const std::string path = FromFilterIdToPrefix(p_filter) + _infos.VariableName;
  if (_infos.VariableType == AvailableVariableTypes::String) {
    return p_document.GetValueOrSetDefault<std::string>(path, "-");
  }
  // Numbers are rounded to whole ones, halves away from zero: 62.5 becomes "63". A missing number
  // gives a dash, not 0.
  const auto number = p_document.TryGetValue<double>(path);
  return number ? std::to_string(std::lround(*number)) : "-";
}

void VisuTopStat::OnPlayerStatReceived(int p_player, const DataDocument& p_document) {
  auto& values = _statValues[static_cast<std::size_t>(p_player)];
  // The index is the filter's own value, so place 0 takes the global figure and 1 to 5 the sets.
  // WriteStat relies on the same order.
  for (std::size_t i = 0; i < values.size(); ++i) values[i] = ValueIn(p_document, static_cast<FilterSetId>(i));
  if (_isShown[static_cast<std::size_t>(p_player)]) WriteStat(p_player);
}

void VisuTopStat::WriteStat(int p_player) {
  const auto i = static_cast<std::size_t>(p_player);
  const std::string& value = _statValues[i][static_cast<std::size_t>(_filter)];
  Write(*Panels[i].Name, PlayerName(p_player));  // may have come lately
  Panels[i].Value->SetText(value);
}

}  // namespace orlax
