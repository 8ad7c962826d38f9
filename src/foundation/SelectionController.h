#pragma once

#include <utility>

#include "engine/core/Event.h"
#include "engine/core/Log.h"
#include "engine/core/ProcessWide.h"

namespace orlax {

/// How a thing was selected; each kind of thing has a class of its own.
class SelectionInfo {
 public:
  virtual ~SelectionInfo() = default;
};
/// How a selection ended.
class UnselectionInfo {
 public:
  virtual ~UnselectionInfo() = default;
};

/// The one selected thing of a kind. `T` is what stands for such a thing; empty means none:
///
///   using SelectedPlayer = SelectionController<Ref<TrackingPlayer>>;
///   SelectedPlayer::RegisterToObjectSelectedEvent({*this, &Cameras::OnPlayerSelected});
///   SelectedPlayer::SelectObject(player, PlayerSelectionInfo(SelectionMethod::Tracking));
///
/// A new selection takes the place of the old one, whose end nobody is told. While nobody has ever listened to a kind,
/// nothing of it can be selected.
template <class T>
class SelectionController {
 public:
  using SelectedListener = Callback<const T&, const SelectionInfo&>;
  using UnSelectedListener = Callback<const T&, const UnselectionInfo&>;

  SelectionController() = delete;

  static T SelectedObject() { return s_state.Exists() ? s_state->selected : T(); }

  static void SelectObject(T p_object, const SelectionInfo& p_info) {
    if (!s_state.Exists()) {
      Log::Warning("[ORLAX_LOG_SELECTION] A object is trying to be selected but no selection handler as been set !");
      return;
    }
    if (p_object == s_state->selected) return;
    s_state->selected = p_object;
    s_state->onSelected.Raise(p_object, p_info);
  }

  /// The listeners still see the selection.
  static void UnSelectObject(const UnselectionInfo& p_info) {
    const T selected = SelectedObject();
    if (selected == T()) return;
    s_state->onUnSelected.Raise(selected, p_info);
    if (s_state->selected == selected) s_state->selected = T();  // else one of them has selected the next
  }

  static void RegisterToObjectSelectedEvent(SelectedListener p_listener) {
    s_state->onSelected.Add(std::move(p_listener));
  }
  static void UnregisterToObjectSelectedEvent(const SelectedListener& p_listener) {
    s_state->onSelected.Remove(p_listener);
  }
  static void RegisterToObjectUnSelectedEvent(UnSelectedListener p_listener) {
    s_state->onUnSelected.Add(std::move(p_listener));
  }
  static void UnregisterToObjectUnSelectedEvent(const UnSelectedListener& p_listener) {
    s_state->onUnSelected.Remove(p_listener);
  }

 private:
  struct State {
    T selected{};
    Event<const T&, const SelectionInfo&> onSelected;
    Event<const T&, const UnselectionInfo&> onUnSelected;
  };
  static inline ProcessWide<State> s_state;
};

}  // namespace orlax
