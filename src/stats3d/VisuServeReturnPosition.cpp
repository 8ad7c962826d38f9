/*
 * Shows returns of serve as pins where they were hit, and for each player a line across the court
 * at his average depth for first and for second serves. The four chips with the averages are made
 * once in `InitChild`; `DrawPlayer` fills, places and shows them, and `HidePlayer` hides them.
 */
#include "stats3d/VisuServeReturnPosition.h"

#include <cmath>

#include "engine/interface/LayoutGroups.h"
#include "foundation/TennisCourt.h"
#include "ui_kit/translations/TranslateNumber.h"

namespace orlax {

void VisuServeReturnPosition::InitChild() {
  CourtShotsVisu::InitChild();
  for (const int player : {0, 1}) {
    for (const std::size_t serve : {0u, 1u}) {
      CourtChip& chip = AddChip(player, ChipTemplate);
      chip.Ground->SetBorder(1.5f, serve == 0 ? Yellow : Pink);
      chip.Unit->SetText("Ft");
      chip.Object().GetComponent<LinearGroup>()->SetSpacing(3);  // letters stand further off than a sign
      _averages[static_cast<std::size_t>(player)][serve] = chip;
    }
  }
}

void VisuServeReturnPosition::HidePlayer(int p_player) {
  for (const Ref<CourtChip>& chip : _averages[static_cast<std::size_t>(p_player)]) chip->Object().SetActive(false);
}

void VisuServeReturnPosition::DrawPlayer(int p_player, const DataDocument& p_document, const std::string& p_base) {
  constexpr float half = TennisCourt::Sideline + 1.6f;
  for (const std::size_t serve : {0u, 1u}) {
    const std::string average = p_base + (serve == 0 ? "return.first." : "return.second.") + "hitPositionAvg.x.";
    const auto place = p_document.TryGetValue<float>(average + "pos");
    const auto text = p_document.TryGetValue<std::string>(average + "value");
    if (!place || !text) continue;  // nobody has returned one yet, least of all at the net
    // The document gives the depth as a share of the court's length, and its sign is replaced by
    // the player's side: on a length of 24, a value of 0.5 becomes -12 for player 0 and 12 for
    // player 1.
    const float x = std::copysign(*place, p_player == 0 ? -1.0f : 1.0f) * PitchSize().x;
    Marks().AddGround({x, 0, 0}, {0.12f, 2 * half}, serve == 0 ? Yellow : Pink);
    // The first serve's at the near end and the second's at the far one, where they can't meet.
    CourtChip& chip = *_averages[static_cast<std::size_t>(p_player)][serve];
    chip.Value->SetText(TranslateNumber(*text));
    MoveChip(chip, {x, 0, serve == 0 ? -half - 0.9f : half + 0.9f});
    chip.Object().SetActive(true);
  }
}

void VisuServeReturnPosition::AddShot(int, const match::ARVisuShot& p_shot) {
  // A shot without a hit position gets no pin. Whatever is not marked as serve 2 counts as a first
  // serve in its colour.
  if (p_shot.coordinates.hit) Marks().AddPin(OnCourt(*p_shot.coordinates.hit), p_shot.serve == 2 ? Pink : Yellow);
}

}  // namespace orlax
