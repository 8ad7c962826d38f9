#pragma once

#include <vector>

#include "app_shell/views/ViewController.h"

namespace orlax {

class ClearModeManager;

/// Shows one view of several at a time, and goes back to the one before. A host derives from it and lists its views:
///
///   manager._Views = {players, player, statistics};
///   manager._ConcurrentViewRules = {{player, {players}}};  // the list stays while one of its players is shown
///   manager.InitializeViews(MainViewOptions(Instances::Match));
///   manager.ActivateViews(false);
///   manager.Show<PlayerView>();
///
/// A type means the first view in the list that is of it.
class ViewManager : public Component {
 public:
  struct ViewWithConcurrentViews {
    Ref<ViewController> view;
    std::vector<Ref<ViewController>> allowedConcurrentViews;
  };

  // Set by the scene
  Ref<ClearModeManager> _ClearModeManager;  // may be missing
  std::vector<Ref<ViewController>> _Views;
  std::vector<ViewWithConcurrentViews> _ConcurrentViewRules;

  const Ref<ViewController>& CurrentViewController() const { return _currentViewController; }

  void InitializeViews(const IViewOptions& p_options);
  virtual void DestroyViews();
  virtual void ActivateViews(bool p_withAnims);
  virtual void DeactivateViews(bool p_withAnims);
  /// Whether its views go while nobody touches the screen.
  virtual bool IsViewManagerUsingClearMode() const { return true; }

  template <class T>
  Ref<T> GetView() const {
    for (const Ref<ViewController>& view : _Views) {
      if (const Ref<T> found = view.As<T>()) return found;
    }
    return {};
  }
  /// Takes the place of the current view, unless that is of this type or may stay below it. Remembered, the current one
  /// comes back when this one is hidden.
  template <class T>
  void Show(bool p_remember = true) {
    if (const Ref<T> view = GetView<T>(); view && !_currentViewController.As<T>()) ShowOver(view, p_remember);
  }
  /// Always takes the place of the current view.
  void Show(const Ref<ViewController>& p_view, bool p_remember);
  void Hide(const Ref<ViewController>& p_view);
  // Of views that come and go beside the current one
  template <class T>
  void ShowIfExist(Callback<> p_callbackDone = {}) {
    if (const Ref<T> view = GetView<T>()) view->Show(true, std::move(p_callbackDone));
  }
  template <class T>
  void HideIfExist(Callback<> p_callbackDone = {}) {
    if (const Ref<T> view = GetView<T>()) view->Hide(true, std::move(p_callbackDone));
  }

  void OnStart() override;
  void OnDestroy() override;

 private:
  void ShowOver(const Ref<ViewController>& p_view, bool p_remember);
  void Exchange(const Ref<ViewController>& p_hidden, const Ref<ViewController>& p_shown);
  bool MayStayBelow(const Ref<ViewController>& p_below, const Ref<ViewController>& p_view) const;
  void OnClearModeStatChanged(bool p_hide);

  Ref<ViewController> _currentViewController;
  Ref<ViewController> _previousConcurrentView;  // still visible below the current one
  std::vector<Ref<ViewController>> _viewHistory;
  bool _isActivated = false;
};

}  // namespace orlax
