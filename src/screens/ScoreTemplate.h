#pragma once

namespace orlax {

class SceneObject;
class ScoreboardController;

/// On an upright screen the exit and the match's state have the first line. So far below the room's top the score
/// begins and ends there.
inline constexpr float ScoreTopUpright = 46, ScoreEndUpright = ScoreTopUpright + 53;

/// The score in the upper left corner of a screen's room. It follows the match from its `Init` on:
///
///   AddScore(Kit::ScreenOn(object, 1)).Init();
ScoreboardController& AddScore(SceneObject& p_room);
/// The same without a word on the match's state, for its end. Somebody else gives it a place.
ScoreboardController& AddFinalScore(SceneObject& p_room);

}  // namespace orlax
