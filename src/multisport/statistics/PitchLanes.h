#pragma once

#include <string>
#include <vector>

#include "engine/animation/Tween.h"
#include "engine/maths/Color.h"
#include "engine/scene/Template.h"
#include "match_data/models/CommonModels.h"

namespace orlax {

class AccessibilityElement;
class CanvasGroup;
class Label;
class Renderer;

/// What a team did in one lane of the pitch, which runs from goal to goal. Numbers are texts, as in the documents.
struct LaneData {
  float ymin = 0, ymax = 0;
  std::string pct;
  std::string count;
  ORLAX_RECORD(LaneData, ymin, ymax, pct, count)
};

/// An arrow on the grass and its number.
class PitchLane final : public Component {
 public:
  // Set by the template
  Ref<Renderer> Arrow;    // takes "_ScaleX", its length in metres, and "_RevealX", the share of it that is drawn
  Ref<SceneObject> Sign;  // the number's, lies on the grass
  Ref<CanvasGroup> Group;
  Ref<Label> Number;

  void SetLength(float p_metres);
  void GrowTo(float p_metres, float p_delay, float p_seconds);
  /// The number slides up to its place from so far below.
  void Come(float p_delay, float p_seconds, float p_slide);
  void OnDisable() override;

 private:
  void Reveal(float p_share);

  float _length = 0;
  Tween _growing, _coming, _sliding;
};

/// Lanes side by side, each with an arrow to the goal that the team attacks.
///
///   _lanes->SetPitchWidth(68);
///   _lanes->Show({{"42", 83, accent, accent}, {"31", 83, white, white.WithAlpha(0.5f)}}, isHome);
class PitchLanes final : public Component {
 public:
  struct Lane {
    std::string value;  // "-" stands for an empty one
    float length;       // of the arrow, in metres
    Color color, arrowColor;
  };

  // Set by the template
  Template<PitchLane> LaneTemplate;
  Ref<AccessibilityElement> Spoken;  // of all numbers together
  Ref<Renderer> TeamGround;          // takes the team's colour; below this object, on the team's own side
  /// The lanes come one after the other, those in the middle first, while their arrows grow.
  float FirstDelay = 0, SecondsBetween = 0, SecondsToCome = 0.3f, SecondsToGrow = 0.3f;
  float ShortestLength = 0;
  float NumbersSlide = 0;  // how far, while they come
  float ArrowRoom = 0;     // metres across that an arrow needs; in narrower lanes it is narrower too

  void SetPitchWidth(float p_metres) { _pitchWidth = p_metres; }
  /// Arrows that are there already for this team grow or shrink to their new length.
  void Show(const std::vector<Lane>& p_lanes, bool p_isHome);
  void Clear();

  /// Keeps the numbers upright for whoever has walked to another side.
  void OnLateStep() override;
  void OnDisable() override { Clear(); }

 private:
  void Place(PitchLane& p_lane, int p_index) const;
  void TurnNumbers() const;

  std::vector<Ref<PitchLane>> _lanes;  // grows as needed
  int _shown = 0;
  bool _isHome = true;
  int _seenFrom = 0;  // quarters of a turn from the side of low z
  float _pitchWidth = 68;
};

}  // namespace orlax
