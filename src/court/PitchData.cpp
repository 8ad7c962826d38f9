/*
 * Tells a court's field size from one of two sources: the bounds of a renderer, if there is one,
 * or else a stored size. Setting a size drops the renderer, so the stored one takes over.
 */
#include "court/PitchData.h"

#include "engine/core/Log.h"

namespace orlax {

void PitchData::SetFieldSize(Vector2 p_size) {
  StylesRoot->SetLocalScale({p_size.x, 1, p_size.y});
  fieldLimitsRenderer = nullptr;  // the given size counts from now on
  fieldSize = p_size;
}

Ref<SceneObject> PitchData::NotAvailable() const {
  Log::Error("This transform is not available for the current pitch", *this);
  return {};
}

std::vector<Ref<SceneObject>> PitchData::GetCorners() const {
  // Called for its log entry only.
  NotAvailable();
  return {};
}

std::vector<Ref<SceneObject>> PitchData::GetMiddlePoints() const {
  NotAvailable();
  return {};
}

Vector2 PitchData::FieldSizeUnScaled() const {
  if (!fieldLimitsRenderer) return fieldSize;
  const Vector3 size = fieldLimitsRenderer->WorldBounds().Size();
  return {size.x, size.z};
}

Vector2 PitchData::FieldSizeScaled() const {
  // World bounds contain the scale already; multiplying again would count it twice.
  if (fieldLimitsRenderer) return FieldSizeUnScaled();
  const Vector3 scale = PitchRoot->LocalScale();
  return {fieldSize.x * scale.x, fieldSize.y * scale.z};
}

}  // namespace orlax
