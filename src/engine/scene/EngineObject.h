#pragma once

#include <cstdint>

#include "engine/core/Ref.h"

namespace orlax {

/// Base of scene objects, components, textures, meshes and materials: things with an identity.
class EngineObject : public Referable {
 public:
  EngineObject();
  EngineObject(const EngineObject&) = delete;
  EngineObject& operator=(const EngineObject&) = delete;

  /// Unique for the life of the process, never used again.
  std::int64_t InstanceId() const { return _instanceId; }

 private:
  std::int64_t _instanceId;
};

}  // namespace orlax
