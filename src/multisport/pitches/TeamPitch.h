#pragma once

#include <utility>
#include <vector>

#include "court/PitchData.h"
#include "engine/animation/Tween.h"

namespace orlax {

class Camera;
class Material;

/// Base of the pitches that two teams play on: where things stand on them. Places that a pitch lacks aren't available.
class TeamPitchData : public PitchData {
 public:
  // Set by the template
  Ref<SceneObject> _leftGoalTransform, _rightGoalTransform;  // goals or baskets
  std::vector<Ref<SceneObject>> _Corners;
  std::vector<Ref<SceneObject>> _MiddlePoints;  // of the touchlines
  Ref<SceneObject> _PitchRootTarget, _Rotate180Root, _Rotate180RootTarget;

  std::pair<Ref<SceneObject>, Ref<SceneObject>> GetGoalTransforms() const override {
    return {_leftGoalTransform, _rightGoalTransform};
  }
  Ref<SceneObject> GetPitchRootTarget() const override {
    return _PitchRootTarget ? _PitchRootTarget : PitchData::GetPitchRootTarget();
  }
  Ref<SceneObject> GetRotate180Root() const override {
    return _Rotate180Root ? _Rotate180Root : PitchData::GetRotate180Root();
  }
  Ref<SceneObject> GetRotate180RootTarget() const override {
    return _Rotate180RootTarget ? _Rotate180RootTarget : PitchData::GetRotate180RootTarget();
  }
  std::vector<Ref<SceneObject>> GetCorners() const override { return _Corners; }
  std::vector<Ref<SceneObject>> GetMiddlePoints() const override { return _MiddlePoints; }
};

/// A pitch that has one size by the rules. Only a model of a stadium takes others.
class RulesSizePitchData : public TeamPitchData {
 public:
  void SetFieldSize(Vector2 p_size) override;
};

class USFootballPitchData final : public RulesSizePitchData {};

/// The boards around a pitch light up with news, which a camera films. Part of a pitch's data.
class PitchBorder final : public Component {
 public:
  static constexpr float BORDER_SHOW_DURATION = 0.3f;
  static constexpr float BORDER_HIDE_DURATION = 0.3f;

  // Set by the template
  Ref<Camera> _BorderCamera;
  std::shared_ptr<Material> BorderMaterial;  // that shows what is filmed
  std::vector<Ref<SceneObject>> AnimRoots;   // what there is to film, one at a time

  /// Dark, with nothing to film.
  void Init();
  void Show();
  /// The callback comes when the boards are dark; at once if they are.
  void Hide(Callback<> p_onComplete = {});
  /// Films this one from its start, and no other.
  void Film(const Ref<SceneObject>& p_root);

 private:
  void TurnOff();
  Tween Fade(float p_to, float p_seconds);

  bool _isBorderVisible = false;
};

}  // namespace orlax
