/*
 * Draws how often a team got past a defence in three ways. The base class calls Draw when the
 * team, period or figures change; Draw writes the counts to the canvas, then turns the scene
 * towards the goal and lets an arrow grow for each way. When it returns false, the placeholder
 * takes over.
 */
#include "multisport/statistics/LineBreaks.h"

#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "multisport/statistics/Canvas3DStatsController.h"
#include "multisport/statistics/GrowingLine.h"
#include "stats3d/CourtLabels.h"

namespace orlax {

void VisualizationControllerLineBreaks::OnTeamChanged(const match::Team& p_team) {
  _CanvasStatsController->UpdateTeamInfo(p_team);
}

bool VisualizationControllerLineBreaks::Draw(const Model* p_model, bool p_isHome) {
  // Counts are texts, and a missing one becomes "0", which the test for something to see relies
  // on.
  const auto count = [](const LineBreakTypeData& p_type) {
    return p_type.success.count.empty() ? std::string("0") : p_type.success.count;
  };
  const LineBreakData data = p_model ? p_model->Of(p_isHome) : LineBreakData();
  const std::string over = count(data.over), through = count(data.through), around = count(data.around);
  // Runs before the early return, so the canvas gets its zeros even when the arrows stay away.
  _CanvasStatsController->UpdateCanvasStats("3DStats_LineBreaks", {around, "3DStats_Around"},
                                            {through, "3DStats_Through"}, {over, "3DStats_Over"});

  const bool isSeen = over != "0" || through != "0" || around != "0";
  _Root->SetActive(isSeen);
  _Signs->Object().SetActive(isSeen);
  if (!isSeen) return false;
  // Must come before the signs are placed, since their world positions are worked out through this
  // turn.
  _Root->SetLocalEulerAngles({0, p_isHome ? 0.0f : 180.0f, 0});
  const auto& teams = TwoTeamsStaticMatchInfosController::Current();
  // They stand for the players of both.
  const Color team = (p_isHome ? teams.Home : teams.Away).first, other = (p_isHome ? teams.Away : teams.Home).first;
  for (const Ref<Picture>& defender : _Defenders) defender->SetColor(other);
  const auto show = [&](const Way& p_way, const std::string& p_count) {
    constexpr float seconds = 0.7f, above = 1.5f;
    p_way.Count->SetText(p_count);
    // Every way needs at least one point, as its last one carries the sign.
    _Signs->Move(*p_way.Sign, _Root->ToWorld(p_way.Points.back() + Vector3{0, above, 0}));
    p_way.Arrow->SetColor(team);
    p_way.Arrow->Grow(p_way.Points, seconds);
  };
  show(_Over, over);
  show(_Through, through);
  show(_Around, around);
  return true;
}

}  // namespace orlax
