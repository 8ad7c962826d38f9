/*
 * Keeps an object at a fixed height, wherever it moves, and hands three settings on to its
 * material.
 */
#pragma once

#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"

namespace orlax {

/// A soft spot on the ground below an avatar.
class BlobShadow final : public Component {
 public:
  float _yOffset = 0.01f;  // above the ground

  void SetCutoffValue(float p_value) { Set("_Cutoff_value", p_value); }
  void SetIsShowAnim(float p_value) { Set("_IsShowAnim", p_value); }
  void SetActivateDissolveEffect(float p_value) { Set("_ActivateDissolveEffect", p_value); }

  void OnLateStep() override {
    // Only the height is replaced: from (3, 1.2, 5) it goes to (3, 0.01, 5) with the default
    // offset.
    const Vector3 position = Object().Position();
    Object().SetPosition({position.x, _yOffset, position.z});
  }

 private:
  void Set(PropertyName p_name, float p_value) {
    // Without a renderer the value is dropped, not kept for later.
    if (const auto renderer = GetComponent<Renderer>()) renderer->OwnMaterial().SetFloat(p_name, p_value);
  }
};

}  // namespace orlax
