#pragma once

#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "engine/core/EnumNames.h"
#include "engine/core/Log.h"
#include "foundation/QuillmarSingleton.h"

namespace orlax {

class DebugPanel;

enum class DebugMenuState { CannotShow, Hidden, MenuOptions, DebugMenu, AppConfig, Console };
ORLAX_ENUM_NAMES(DebugMenuState, CannotShow, Hidden, MenuOptions, DebugMenu, AppConfig, Console)

/// Tools on the device itself, for those who test the application: settings, the remote configuration as it came, the
/// log of the start, and the application's log. Only devices that the remote configuration names have them; a small
/// button in the lower left corner opens them.
class DebugOptionsController final : public QuillmarSingleton<DebugOptionsController> {
 public:
  /// What a page shows; called in every frame.
  using Page = std::function<void(DebugPanel&)>;

  /// The configuration is there, and says whether this is such a device.
  void SetRemoteConfigAsReceived(bool p_isDebugDevice);
  bool IsDebugDevice() const { return _isDebugDevice; }
  DebugMenuState State() const { return _state; }
  void SetState(DebugMenuState p_state) { _state = p_state; }

  /// A page of the settings. Each id once.
  void AddMenuItem(const std::string& p_id, Page p_page);
  /// A text for the viewer of the configuration, such as a document as JSON.
  void AddToScrollView(const std::string& p_name, const std::string& p_text) { _documents[p_name] = p_text; }

  void OnWake() override;
  void OnStep() override;

 private:
  void DrawMenu();
  void DrawAppConfig();
  void DrawConsole();
  /// Only the last ones that fit.
  void DrawLines(const std::vector<std::string>& p_lines);
  void OnSequenceLog(const std::string& p_old, const std::string& p_new);

  bool _isDebugDevice = false;
  DebugMenuState _state = DebugMenuState::CannotShow;
  Ref<DebugPanel> _panel;

  std::vector<std::pair<std::string, Page>> _pages;
  std::size_t _page = 0;

  std::vector<std::string> _sequences;            // lines of the start's log
  std::map<std::string, std::string> _documents;  // by name
  std::string _document;                          // the one that is shown; the start's log when empty
  bool _logsInConsole = false;

  std::mutex _lock;
  std::deque<std::string> _lines;  // of the application's log, from any thread
  std::unique_ptr<Log::Listener> _listener;
};

}  // namespace orlax
