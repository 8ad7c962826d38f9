#pragma once

#include "foundation/QuillmarSingleton.h"

namespace orlax {

/// The panel that somebody who wears glasses holds in the hand, or sees before himself.
class ControllerUIManager : public Component {};

/// What glasses offer beside a screen. A build for some puts its own kind into the first scene; elsewhere there is
/// none:
///
///   if (const auto glasses = GlassesPlatformManager::Instance()) glasses->Vibrations(pointer, 0.2f, 0.1f);
class GlassesPlatformManager : public QuillmarSingleton<GlassesPlatformManager> {
 public:
  const Ref<ControllerUIManager>& GetControllerUIManager() const { return _controllerUIManager; }
  /// Lets the hand feel something: how strongly, from 0 to 1, and for how many seconds.
  virtual void Vibrations(int, float, float) {}

 protected:
  Ref<ControllerUIManager> _controllerUIManager;
};

}  // namespace orlax
