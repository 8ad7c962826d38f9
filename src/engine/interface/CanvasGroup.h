#pragma once

#include "engine/scene/Component.h"

namespace orlax {

/// Stands beside a rectangle. Fades the element and all below it, and says whether they take touches. A group at alpha
/// 0 takes none.
class CanvasGroup final : public Component {
 public:
  float Alpha() const { return _alpha; }
  void SetAlpha(float p_alpha) { _alpha = p_alpha; }
  /// Whether controls below can be used.
  bool IsInteractable() const { return _interactable; }
  void SetInteractable(bool p_interactable);
  /// Whether touches end here, or go through to what lies behind.
  bool BlocksTouches() const { return _blocksTouches; }
  void SetBlocksTouches(bool p_blocks) { _blocksTouches = p_blocks; }
  bool IgnoresParentGroups() const { return _ignoresParentGroups; }
  void SetIgnoresParentGroups(bool p_ignores);

  void OnEnable() override;
  void OnDisable() override;

  /// All groups that hold an object, taken together. One at alpha 0 blocks no touches.
  struct Sum {
    float alpha = 1;
    bool interactable = true;
    bool blocksTouches = true;
  };
  static Sum Over(const SceneObject& p_object);

 private:
  void Changed();

  float _alpha = 1;
  bool _interactable = true;
  bool _blocksTouches = true;
  bool _ignoresParentGroups = false;
};

}  // namespace orlax
