/*
 * Fills the small elements of the player page from data handed in: a row of the player list, a
 * statistic and an event icon. The player row keeps the lineup it was given and hands that on when
 * it is clicked.
 */
#include "multisport/player/PlayerPageItems.h"

#include <utility>

#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "engine/interface/Pictogram.h"
#include "ui_kit/controls/CustomHoverButton.h"
#include "ui_kit/translations/MivoLocalizedBehaviour.h"
#include "ui_kit/translations/TranslateNumber.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

// --- A player

void PlayerItem::Init(match::LineupPtr p_player) {
  _player = std::move(p_player);
  const std::string& name = _player->ShortName();
  Object().SetName(name);
  Write(*_PlayerNameText, _player->ShirtNumberAnd(name));
}

void PlayerItem::SetSelected(bool p_isSelected) {
  _PlayerSelectionButton->SetSelectedManually(p_isSelected);
}

// --- A value

void PlayerStatItem::SetStat(const std::string& p_nameKey, const std::string& p_value, bool p_hasSeparator) {
  _StatNameText->SetTranslationName(p_nameKey);
  Write(*_StatValueText, TranslateNumber(p_value));
  _Separator->SetActive(p_hasSeparator);
}

// --- An event

void EventItem::Init(const EventIcon& p_icon) {
  _eventIconImage->SetIcon(p_icon.icon);
  _eventIconImage->SetColor(p_icon.color);
  SetCount(0);
}

void EventItem::SetCount(int p_count) {
  // The count starts at -1, so the 0 from `Init` gets past this check and hides a new item. The
  // same count again returns here, as the fade below would otherwise start over from transparent.
  if (std::exchange(_count, p_count) == p_count) return;
  _fade.Kill();
  Object().SetActive(p_count > 0);
  // A count of 1 shows the icon alone, 2 shows it with a "2".
  _eventCountRootCanvasGroup->SetAlpha(p_count > 1 ? 1 : 0);
  _eventCountText->SetText(std::to_string(p_count));
  _fade = Tween::To(*_eventItemRootCanvasGroup, Animated::Alpha, 1, 0.3f).From(0);
}

}  // namespace orlax
