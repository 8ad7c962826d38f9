#pragma once

namespace orlax {

/// Keeps an object turned to the camera once it is told to.
class IFaceCamera {
 public:
  virtual ~IFaceCamera() = default;
  virtual void Activate() = 0;
  virtual void Deactivate() = 0;
};

}  // namespace orlax
