#include "foundation/RoutineManager.h"

#include "engine/core/ProcessWide.h"
#include "engine/scene/SceneObject.h"

namespace orlax {

namespace {
ProcessWide<Ref<RoutineManager>> s_instance;
}

Ref<RoutineManager> RoutineManager::Instance() {
  return *s_instance;
}

void RoutineManager::OnWake() {
  if (*s_instance && *s_instance != Ref<RoutineManager>(*this)) {
    Object().Destroy();
    return;
  }
  *s_instance = *this;
}

void RoutineManager::OnDestroy() {
  if (*s_instance == Ref<RoutineManager>(*this)) *s_instance = nullptr;
}

void RoutineManager::DelayAFrameOneCallOnly(Callback<> p_callback, std::string p_callId) {
  if (!_pendingCalls.insert(p_callId).second) return;
  StartRoutine(CallAtEndOfFrame(std::move(p_callback), std::move(p_callId)));
}

Routine RoutineManager::CallAtEndOfFrame(Callback<> p_callback, std::string p_callId) {
  co_await EndOfFrame();
  _pendingCalls.erase(p_callId);  // first, so that a failing call doesn't block its id
  p_callback();
}

void RoutineManager::SendGenericWebRequest(std::string p_url, Callback<const HttpResponse&> p_callback) {
  StartRoutine(Request(std::move(p_url), std::move(p_callback)));
}

Routine RoutineManager::Request(std::string p_url, Callback<const HttpResponse&> p_callback) {
  HttpRequest request;
  request.url = std::move(p_url);
  const HttpResponse response = co_await Http::Send(std::move(request));
  p_callback(response);
}

}  // namespace orlax
