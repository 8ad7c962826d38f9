/*
 * Hosts routines on one registered component, for calls put off to the end of the frame and for
 * web requests. The first instance to wake registers itself, and clears the registration when it
 * is destroyed. Ids of put-off calls stay in a set while their routine lives, which is how
 * repeated requests are recognised.
 */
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
  // A second host removes its whole scene object, not just this component. Its OnDestroy leaves
  // the first one registered, because it compares before clearing.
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
  if (_pendingCalls.contains(p_callId)) return;
  StartRoutine(CallAtEndOfFrame(std::move(p_callback), std::move(p_callId)));
}

namespace {

/// Holds an id until its call is over, however that comes.
class PendingCall {
 public:
  // Keeps a reference to the id, not a copy, so the string must outlive this object.
  PendingCall(std::set<std::string>& p_all, const std::string& p_id) : _all(p_all), _id(p_id) { _all.insert(_id); }
  PendingCall(const PendingCall&) = delete;
  PendingCall& operator=(const PendingCall&) = delete;
  ~PendingCall() { _all.erase(_id); }

 private:
  std::set<std::string>& _all;
  const std::string& _id;
};

}  // namespace

// Takes its parameters by value: they live in the coroutine's frame across the wait, where
// references to the caller's strings could dangle.
Routine RoutineManager::CallAtEndOfFrame(Callback<> p_callback, std::string p_callId) {
  // Its destructor also runs when the callback throws or the routine is destroyed while waiting;
  // otherwise the id would stay blocked.
  const PendingCall pending(_pendingCalls, p_callId);
  co_await EndOfFrame();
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
