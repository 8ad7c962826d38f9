/*
 * Marks where a shot crossed the goal line. Show clears the last mark first, so every false return
 * leaves none lit. The offset is taken from the middle of the frame: at a width of 7.32, a share
 * of 0.25 lies 1.83 to the positive side.
 */
#include "multisport/statistics/GoalmouthPositionController.h"

#include "multisport/statistics/FootballShots.h"

namespace orlax {

bool GoalmouthPositionController::Show(const match::FootBallMatchEvent& p_event) {
  Hide();
  const match::Coordinates& place = p_event.shot.goalmouthPosition;
  if (place == match::Coordinates()) return false;
  Ref<SceneObject> mark;
  switch (OutcomeOf(p_event)) {
    case ShotOutcome::Goal:
      mark = _GoalObject;
      break;
    case ShotOutcome::OnTarget:
      mark = _OnTargetObject;
      break;
    case ShotOutcome::OffTarget:
      mark = _OffTargetObject;
      break;
    // Blocked shots and other outcomes have no mark, even when a position is given.
    default:
      return false;
  }
  // From the left, as who shoots sees it.
  _PositionRoot->SetLocalPosition({(0.5f - place.x) * _FrameSize.x, place.y * _FrameSize.y, 0});
  mark->SetActive(true);
  return true;
}

void GoalmouthPositionController::Hide() {
  for (const auto& mark : {_GoalObject, _OnTargetObject, _OffTargetObject}) mark->SetActive(false);
}

}  // namespace orlax
