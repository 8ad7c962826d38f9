/*
 * Keeps one view of a list current, with a stack of earlier views to go back to and a slot for one
 * that stays visible below. ShowOver and Show swap the current view, and Hide restores one from
 * the stack or, if that is empty, from the slot. The members change at once, while Exchange lets
 * the animations follow one after the other.
 */
#include "app_shell/offered/ViewManager.h"

#include <algorithm>
#include <utility>

#include "app_shell/views/ClearModeManager.h"

namespace orlax {

void ViewManager::OnStart() {
  for (const auto& view : _Views) view->SetCanvasValue(0);
}

void ViewManager::OnDestroy() {
  if (_ClearModeManager) _ClearModeManager->ClearModeTrigger.Remove(*this, &ViewManager::OnClearModeStatChanged);
}

void ViewManager::InitializeViews(const IViewOptions& p_options) {
  for (const auto& view : _Views) {
    if (!view->IsInitialized()) view->Initialize(p_options);
  }
  if (_ClearModeManager) _ClearModeManager->ClearModeTrigger.Add(*this, &ViewManager::OnClearModeStatChanged);
}

void ViewManager::DestroyViews() {
  for (const auto& view : _Views) view->DestroyView();
}

void ViewManager::ActivateViews(bool p_withAnims) {
  for (const auto& view : _Views) p_withAnims ? view->ActivateWithAnims() : view->Activate();
  _isActivated = true;
}

void ViewManager::DeactivateViews(bool p_withAnims) {
  for (const auto& view : _Views) p_withAnims ? view->DeactivateWithAnims() : view->Deactivate();
  _isActivated = false;
}

void ViewManager::OnClearModeStatChanged(bool p_hide) {
  if (!_isActivated || !IsViewManagerUsingClearMode()) return;
  for (const auto& view : _Views) {
    // Goes to the views directly and not through DeactivateViews, so _isActivated stays true and
    // the later call that brings them back isn't turned away.
    if (view->IsHiddenDuringClearMode()) p_hide ? view->DeactivateWithAnims() : view->ActivateWithAnims();
  }
}

bool ViewManager::MayStayBelow(const Ref<ViewController>& p_below, const Ref<ViewController>& p_view) const {
  // Rules work one way: {player, {players}} lets players stay below player, but not player below
  // players.
  return std::ranges::any_of(_ConcurrentViewRules, [&](const ViewWithConcurrentViews& p_rule) {
    return p_rule.view == p_view && std::ranges::count(p_rule.allowedConcurrentViews, p_below) > 0;
  });
}

void ViewManager::Exchange(const Ref<ViewController>& p_hidden, const Ref<ViewController>& p_shown) {
  // The new view starts to show from the callback of the hide, so the two don't animate over each
  // other.
  p_hidden->Hide(true, {*this, [p_shown] {
                          if (p_shown) p_shown->Show(true);
                        }});
}

void ViewManager::ShowOver(const Ref<ViewController>& p_view, bool p_remember) {
  const auto current = std::exchange(_currentViewController, p_view);
  if (!current) {
    p_view->Show(true);
    return;
  }
  if (MayStayBelow(current, p_view)) {
    // Not put in the history, since it doesn't leave the screen. Hide finds it in this slot
    // instead.
    _previousConcurrentView = current;
    p_view->Show(true);
    return;
  }
  if (p_remember) _viewHistory.push_back(current);
  Exchange(current, p_view);
  // The view below was allowed beside the old current view, not beside the new one, so it goes too
  // and isn't remembered.
  if (const auto below = std::exchange(_previousConcurrentView, {})) below->Hide(true);
}

void ViewManager::Show(const Ref<ViewController>& p_view, bool p_remember) {
  const auto current = std::exchange(_currentViewController, p_view);
  if (!current) {
    p_view->Show(true);
    return;
  }
  if (p_remember) _viewHistory.push_back(current);
  Exchange(current, p_view);
}

void ViewManager::Hide(const Ref<ViewController>& p_view) {
  if (p_view == _currentViewController) {
    if (!_viewHistory.empty()) {
      _currentViewController = _viewHistory.back();
      _viewHistory.pop_back();
      Exchange(p_view, _currentViewController);
    } else {
      // The view below is still visible, so it becomes current without another Show. If there is
      // none, no view is current.
      _currentViewController = std::exchange(_previousConcurrentView, {});
      p_view->Hide(true);
    }
  } else if (p_view == _previousConcurrentView) {
    _previousConcurrentView = {};
    p_view->Hide(true);
  }
}

}  // namespace orlax
