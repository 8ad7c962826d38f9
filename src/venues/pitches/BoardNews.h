#pragma once

#include <string>

#include "multisport/pitches/TeamPitch.h"

namespace orlax {

class AnimatorHelper;
class Label;
class Picture;

/// What stands on the boards of a pitch while they tell something: a row that repeats all around.
struct BoardReel {
  Ref<SceneObject> Root;
  Ref<SceneObject> Row;  // to put texts and pictures into, with equal gaps
  Ref<Picture> Background;
  Ref<AnimatorHelper> Animator;
};

/// Films reels for the boards. Their mesh takes `BorderMaterial`, with a picture that repeats after this many times its
/// height.
inline constexpr float BoardRepeat = 16;
PitchBorder& AddBoardNews(PitchData& p_data);

/// Plays its state whenever it is filmed, for so many seconds.
BoardReel AddReel(PitchBorder& p_border, const std::string& p_state, float p_seconds);
[[nodiscard]] Label& AddReelText(const BoardReel& p_reel, float p_size);
[[nodiscard]] Picture& AddReelPicture(const BoardReel& p_reel, float p_size);

}  // namespace orlax
