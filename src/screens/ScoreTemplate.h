#pragma once

namespace orlax {

class SceneObject;
class ScoreboardController;

/// The score in the upper left corner of a screen's room. It follows the match from its `Init` on:
///
///   AddScore(Kit::ScreenOn(object, 1)).Init();
ScoreboardController& AddScore(SceneObject& p_room);
/// The same without a word on the match's state, for its end. Somebody else gives it a place.
ScoreboardController& AddFinalScore(SceneObject& p_room);

}  // namespace orlax
