#pragma once

#include <functional>
#include <set>
#include <string>

#include "engine/core/Callback.h"
#include "engine/loop/Waits.h"
#include "engine/network/Http.h"
#include "engine/scene/Component.h"

namespace orlax {

/// The shared host of routines: what runs here goes on while its starter is inactive. (A routine of an object that is
/// gone ends all the same.)
///
///   RoutineManager::Instance()->StartRoutine(Watch());
class RoutineManager final : public Component {
 public:
  /// None before the first scene and during the end.
  static Ref<RoutineManager> Instance();

  /// Calls back at the end of this frame. Further requests with the same id are dropped until the call is over.
  void DelayAFrameOneCallOnly(Callback<> p_callback, std::string p_callId);

  /// GET; calls back with whatever came.
  void SendGenericWebRequest(std::string p_url, Callback<const HttpResponse&> p_callback);

  void OnWake() override;
  void OnDestroy() override;

 private:
  Routine CallAtEndOfFrame(Callback<> p_callback, std::string p_callId);
  Routine Request(std::string p_url, Callback<const HttpResponse&> p_callback);

  std::set<std::string> _pendingCalls;
};

}  // namespace orlax
