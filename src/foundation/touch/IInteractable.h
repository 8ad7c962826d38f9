#pragma once

namespace orlax {

/// A thing in the scene that does something when it is tapped.
class IInteractable {
 public:
  virtual ~IInteractable() = default;
  virtual void OnClickAction() = 0;
};

}  // namespace orlax
