/*
 * Turns the text of each player's heat map into a relief on his half of the court. Two things
 * arrive separately: the form of the grids, which is taken once, and a document per player, which
 * is listened to while the statistic is shown. Nothing is drawn before the form is known; after
 * that, `ShowRelief` combines it with the last document and the chosen filter.
 */
#include "stats3d/VisuHeatmap.h"

#include <utility>

#include "engine/core/Log.h"
#include "match_data/receivers/MatchInfosController.h"

namespace orlax {

void VisuHeatmap::InitChild() {
  for (const int player : {0, 1}) {
    SceneObject& object = SceneObject::Create(player == 0 ? "Heatmap A" : "Heatmap B", Root().Get());
    // The second relief is turned half round, which puts it on the other side of the net.
    object.SetLocalEulerAngles({0, player == 0 ? 0.0f : 180.0f, 0});
    auto& relief = object.AddComponent<HeatmapController>();
    relief.SetMaterial(ReliefMaterials[static_cast<std::size_t>(player)]);
    _reliefs[static_cast<std::size_t>(player)] = relief;
  }
  _heatmapRoot = Listen<match::HeatmapRootModel>("heatmapRoot", {*this, &VisuHeatmap::OnHeatmapRootReceived});
}

void VisuHeatmap::OnHeatmapRootReceived(const Received<match::HeatmapRootModel>& p_root) {
  // The first usable form stays. A refused one leaves `_form.column` at 0, so a later message
  // still gets its chance.
  if (!p_root || _form.column > 0) return;
  constexpr int most = 200;
  const match::HeatmapRootModel& form = *p_root;
  if (form.column < 2 || form.row < 2 || form.column > most || form.row > most || form.width <= 0 || form.height <= 0) {
    Log::Warning("The heat maps have no usable form: " + std::to_string(form.column) + " x " +
                 std::to_string(form.row) + " cells on " + std::to_string(form.width) + " x " +
                 std::to_string(form.height) + " m");
    return;
  }
  // Has to come before the sizes, as `IsUpright` and `IsWholeCourt` read `_form`. A grid of 10 m
  // by 12 m, for example, is upright and gives 12 along and 10 across.
  _form = form;
  const auto along = static_cast<float>(IsUpright() ? form.height : form.width);
  const auto across = static_cast<float>(IsUpright() ? form.width : form.height);
  for (const auto& relief : _reliefs) relief->SetHeatmapSize({IsWholeCourt() ? along / 2 : along, across});
  DrawAgain();
}

void VisuHeatmap::ListenToPlayers() {
  const auto* match = TennisStaticMatchInfosController::TennisMatchInfos();
  // The flag is set only if the match is known; otherwise the next `Draw` tries again.
  if (!match || std::exchange(_isListening, true)) return;
  for (const std::size_t player : {0u, 1u}) {
    const auto receive = [this, player](const Received<DataDocument>& p_document) {
      _lastDocuments[player] = p_document ? *p_document : DataDocument();
      ShowRelief(player);  // maybe within the call to listen
    };
    ReadOptions options;
    options.documentId = match->GetContestant(player == 0 ? "A" : "B").id;
    _listening[player] = Listen<DataDocument>("heatmap", {*this, receive}, options);
  }
}

void VisuHeatmap::Draw(FilterSetId, PlayerSelected) {
  if (_form.column == 0) return;
  ListenToPlayers();
  for (const std::size_t player : {0u, 1u}) ShowRelief(player);
}

void VisuHeatmap::ShowRelief(std::size_t p_player) {
  const std::string field = FromFilterIdToPrefix(Choices().Filter()) + "heatmap";
  const std::string digits =
      IsShown(static_cast<int>(p_player)) ? _lastDocuments[p_player].GetValueOrSetDefault<std::string>(field) : "";
  HeatGrid grid = HeatGrid::Parse(digits, _form.column, _form.row);
  // Laid along the court first, since folding the whole court into one half comes after it and
  // relies on that direction.
  if (IsUpright()) grid = IsWholeCourt() ? grid.Turned() : grid.LaidDown();
  _reliefs[p_player]->DrawHeatmap(IsWholeCourt() ? grid.Folded() : grid);
}

void VisuHeatmap::Clear() {
  // The form and the last documents are kept, so the next `Draw` can show hills before new data
  // arrives.
  _isListening = false;
  _listening = {};
  for (const Ref<HeatmapController>& relief : _reliefs) relief->Flatten();
}

}  // namespace orlax
