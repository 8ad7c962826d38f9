#pragma once

#include <algorithm>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "engine/core/EnumNames.h"
#include "engine/core/Log.h"
#include "foundation/QuillmarSingleton.h"

namespace orlax {

class Button;
class CustomHoverButton;
class Label;

enum class DebugMenuState { CannotShow, Hidden, MenuOptions, DebugMenu, AppConfig, Console };
ORLAX_ENUM_NAMES(DebugMenuState, CannotShow, Hidden, MenuOptions, DebugMenu, AppConfig, Console)

/// Tools on the device itself, for those who test the application: settings, how the start went, the remote
/// configuration as it came, and the application's log. Only devices that the remote configuration names have them; a
/// button at the edge of the screen opens them.
class DebugOptionsController final : public QuillmarSingleton<DebugOptionsController> {
 public:
  /// Fills a page with its controls, once; see DebugControls.h.
  using Page = std::function<void(SceneObject&)>;

  /// The configuration is there, and says whether this is such a device.
  void SetRemoteConfigAsReceived(bool p_isDebugDevice);
  bool IsDebugDevice() const { return _isDebugDevice; }
  DebugMenuState State() const { return _state; }
  void SetState(DebugMenuState p_state);
  /// An invisible button still opens the tools, by two quick taps.
  void OnButtonVisibilityChanged(bool p_isVisible);
  /// Opens the tools by a button of the scene, in place of the one at the edge. Shown on the same devices only.
  void SetHiddenButton(Button& p_button);

  /// A page of the settings. Each id once.
  void AddMenuItem(const std::string& p_id, Page p_page);
  /// What has been put on a page as a component; none before the tools are there.
  template <class T>
  Ref<T> GetMenuPage(const std::string& p_id) const {
    const auto item = std::ranges::find(_items, p_id, &MenuItem::id);
    return item != _items.end() && item->page ? item->page->template GetComponent<T>() : Ref<T>();
  }
  /// A text for the viewer of the configuration, such as a document as JSON. A newer one of the same name replaces it.
  void AddToScrollView(const std::string& p_name, const std::string& p_text);

  void OnWake() override;
  void OnStep() override;

 private:
  struct MenuItem {
    std::string id;
    Page fill;
    Ref<CustomHoverButton> button;
    Ref<SceneObject> page;
  };
  struct Document {
    std::string name, text;
  };

  // What is on the screen is made when it is wanted for the first time
  void Build();
  void BuildButton(SceneObject& p_root);
  void BuildOptions(SceneObject& p_root);
  void BuildMenu(SceneObject& p_root);
  void BuildAppConfig(SceneObject& p_root);
  void BuildConsole(SceneObject& p_root);
  /// A panel over the whole screen with its title and a way out. Gives back the room for what it shows.
  SceneObject& AddPanel(SceneObject& p_root, DebugMenuState p_state, const std::string& p_title);

  void ShowMenuItem(MenuItem& p_item);
  void SelectMenuItem(const std::string& p_id);
  void OnSequenceLog(const std::string& p_old, const std::string& p_new);
  void WriteSequences();
  void WriteDocuments();
  void WriteConsole();

  bool _isDebugDevice = false;
  bool _isButtonVisible = true;
  DebugMenuState _state = DebugMenuState::CannotShow;

  std::vector<MenuItem> _items;
  std::string _shownItem;
  std::vector<std::string> _sequences;  // lines of the start's log, with their tags
  std::vector<Document> _documents;     // as they came
  bool _logsInConsole = false;

  std::mutex _lock;
  std::deque<LogLine> _lines;  // of the application's log, from any thread; the newest first
  bool _hasNewLines = false;
  std::unique_ptr<Log::Listener> _listener;

  Ref<SceneObject> _button, _hiddenButton;
  Ref<SceneObject> _sceneButton;  // in place of the first, as long as it is there
  std::vector<std::pair<DebugMenuState, Ref<SceneObject>>> _panels;
  Ref<SceneObject> _tabs, _pages, _documentList;
  Ref<Label> _sequenceText, _consoleText;
};

}  // namespace orlax
