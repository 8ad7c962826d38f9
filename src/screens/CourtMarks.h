#pragma once

#include "engine/animation/Animator.h"
#include "tennis_experience/marks/KrondoPersistentController.h"
#include "tennis_experience/marks/PersistentRebound.h"
#include "tennis_experience/marks/ShotPinController.h"

// What is marked and written on the tennis court while a point is played.
namespace orlax {

KrondoPersistentController& AddCourtMarks(SceneObject& p_object);

/// Without a place on the court they hang beside the net, the serve over the other.
extern const Template<ShotPinController> ServePin, LastShotPin;
extern const Template<Canvas> BounceCanvas;
extern const Template<PersistentReboundObject> BounceMark;
extern const Template<Animator> MatchPointSign, SetPointSign, BreakPointSign;

}  // namespace orlax
