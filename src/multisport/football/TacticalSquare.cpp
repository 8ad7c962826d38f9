/*
 * Draws a box around the places of a team's players, with a line and a label for how wide they
 * stand. Showing it or switching teams sets _opened to 0 and lets a tween bring it back to 1.
 * SetPlayersForArea scales the width by that share, so the box only grows while it keeps being
 * called.
 */
#include "multisport/football/TacticalSquare.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"

namespace orlax {

void TacticalSquare::ShowTacticalArea(bool p_isShown) {
  if (std::exchange(_isShown, p_isShown) == p_isShown) return;
  if (p_isShown) {
    Open(0.8f);
  } else {
    _opening.Kill();
    SetPlayersForArea({}, {});
  }
}

void TacticalSquare::SwitchTeam() {
  if (_isShown) Open(0.5f);
}

void TacticalSquare::Open(float p_seconds) {
  _opened = 0;
  _opening.Kill();
  _opening = Tween::Run(*this, 0, 1, p_seconds, [this](float p_share) { _opened = p_share; });
  _opening.With(_CurveAnimation).After(0.2f);
}

void TacticalSquare::SetPlayersForArea(const std::vector<Vector2>& p_places, const Color& p_teamColor) {
  Vector2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
  for (const Vector2 place : p_places) {
    low = {std::min(low.x, place.x), std::min(low.y, place.y)};
    high = {std::max(high.x, place.x), std::max(high.y, place.y)};
  }
  const Vector2 spread = high - low;
  // Without places low stays above high and the spread is negative; this count keeps that from the
  // label and the box. Hiding relies on it too.
  const bool isArea = _isShown && p_places.size() >= 2;
  if (isArea) _TextSizeArea->SetText(std::to_string(static_cast<int>(std::nearbyint(spread.x))) + " m");
  const bool isShown = isArea && (spread.x >= LEAST_SPREAD || spread.y >= LEAST_SPREAD);
  _BoxRect->Object().SetActive(isShown);
  const float width = spread.x * _opened;
  _LineDistance->Object().SetActive(isShown && width >= ROOM_FOR_TEXT);
  if (!isShown) return;
  const Vector2 centre = (low + high) * 0.5f;
  const float more = 2 * PADDING + MARGIN;
  const Vector2 size{(spread.x + more) * _opened, spread.y + more};
  _BoxRect->SetBorder(0.35f, p_teamColor);
  _BoxRect->GetRectangle().SetAnchoredPosition(centre);
  _BoxRect->GetRectangle().SetSize(size);
  _LineDistance->SetAnchoredPosition({centre.x, centre.y - size.y / 2});
  _LineDistance->SetSize(Axis::Horizontal, width);
}

}  // namespace orlax
