#include "app_shell/debug/DebugOptionsController.h"

#include <algorithm>
#include <utility>

#include "engine/interface/DebugPanel.h"
#include "engine/maths/Color.h"
#include "engine/render/Screen.h"
#include "foundation/SequenceLogger.h"
#include "tracking_api/TrackingApiManager.h"

namespace orlax {

namespace {

constexpr std::size_t s_mostLines = 200;
constexpr float s_margin = 20;

/// The log's lines carry tags for their colours, which the panel doesn't know.
std::string WithoutTags(const std::string& p_text) {
  std::string plain;
  for (std::size_t i = 0; i < p_text.size(); ++i) {
    const std::size_t end = p_text[i] == '<' ? p_text.find('>', i) : std::string::npos;
    if (end == std::string::npos) {
      plain += p_text[i];
    } else {
      i = end;
    }
  }
  return plain;
}

std::vector<std::string> LinesOf(const std::string& p_text) {
  std::vector<std::string> lines;
  for (std::size_t start = 0; start < p_text.size();) {
    const std::size_t end = std::min(p_text.find('\n', start), p_text.size());
    lines.push_back(p_text.substr(start, end - start));
    start = end + 1;
  }
  return lines;
}

}  // namespace

void DebugOptionsController::OnWake() {
  QuillmarSingleton::OnWake();
  if (IsSurplus()) return;
  _panel = Object().AddComponent<DebugPanel>();
  _listener = std::make_unique<Log::Listener>([this](const LogLine& p_line) {
    const std::scoped_lock lock(_lock);
    _lines.push_back(p_line.text);
    if (_lines.size() > s_mostLines) _lines.pop_front();
  });
  SequenceLogger::Init({*this, [this](bool p_inConsole) { _logsInConsole = p_inConsole; }});
  SequenceLogger::SetListeners({*this, [this](const std::string& p_line) { OnSequenceLog({}, p_line); }},
                               {*this, &DebugOptionsController::OnSequenceLog});
  AddMenuItem("Settings", [level = 0](DebugPanel& p_panel) mutable {
    p_panel.Text("What the tracking writes to the log: " + NameOf(static_cast<TrackingLogLevel>(level)));
    p_panel.BeginRow();
    for (const auto& [value, name] : EnumNamesOf(TrackingLogLevel())) {
      if (!p_panel.Button(std::string(name), 180)) continue;
      level = static_cast<int>(value);
      TrackingApiManager::Instance()->SetLogLevel(value);
    }
    p_panel.EndRow();
  });
}

void DebugOptionsController::OnSequenceLog(const std::string& p_old, const std::string& p_new) {
  const auto old = std::ranges::find(_sequences, WithoutTags(p_old));
  if (p_old.empty() || old == _sequences.end()) {
    _sequences.push_back(WithoutTags(p_new));
  } else {
    *old = WithoutTags(p_new);
  }
}

void DebugOptionsController::SetRemoteConfigAsReceived(bool p_isDebugDevice) {
  _isDebugDevice = p_isDebugDevice;
  if (!p_isDebugDevice) {
    _state = DebugMenuState::CannotShow;
  } else if (_state == DebugMenuState::CannotShow) {
    _state = DebugMenuState::Hidden;
  }
}

void DebugOptionsController::AddMenuItem(const std::string& p_id, Page p_page) {
  if (std::ranges::count(_pages, p_id, &std::pair<std::string, Page>::first) > 0) {
    Log::Warning("Menu item " + p_id + " already exists");
    return;
  }
  _pages.emplace_back(p_id, std::move(p_page));
}

void DebugOptionsController::OnStep() {
  if (_state == DebugMenuState::CannotShow) {
    _panel->SetEnabled(false);
    return;
  }
  _panel->SetEnabled(true);
  const auto width = static_cast<float>(Screen::Current().Width());
  const auto height = static_cast<float>(Screen::Current().Height());
  if (_state == DebugMenuState::Hidden) {
    _panel->Begin({s_margin, height - DebugPanel::LineHeight - s_margin});
    if (_panel->Button("Debug", 70)) _state = DebugMenuState::MenuOptions;
    _panel->End();
    return;
  }
  _panel->Begin({s_margin, s_margin});
  _panel->Fill({0, 0, width, height}, Color::Hex(0x0a101c).WithAlpha(0.9f));
  _panel->BeginRow();
  if (_panel->Button("Close", 90)) _state = DebugMenuState::Hidden;
  for (const auto& [state, name] :
       {std::pair(DebugMenuState::DebugMenu, "Settings"),
        std::pair(DebugMenuState::AppConfig, "Start and configuration"), std::pair(DebugMenuState::Console, "Log")}) {
    if (_panel->Button(name, 220)) _state = state;
  }
  _panel->EndRow();
  if (_state == DebugMenuState::DebugMenu) DrawMenu();
  if (_state == DebugMenuState::AppConfig) DrawAppConfig();
  if (_state == DebugMenuState::Console) DrawConsole();
  _panel->End();
}

void DebugOptionsController::DrawMenu() {
  _panel->BeginRow();
  for (std::size_t i = 0; i < _pages.size(); ++i) {
    if (_panel->Button(_pages[i].first, 160)) _page = i;
  }
  _panel->EndRow();
  _pages[_page].second(*_panel);
}

void DebugOptionsController::DrawAppConfig() {
  _panel->BeginRow();
  if (_panel->Button("Start", 90)) _document.clear();
  for (const auto& [name, text] : _documents) {
    if (_panel->Button(name, 150)) _document = name;
  }
  _panel->EndRow();
  if (!_document.empty()) {
    DrawLines(LinesOf(_documents[_document]));
    return;
  }
  if (_panel->Button(_logsInConsole ? "Also written to the log" : "Not written to the log", 260)) {
    _logsInConsole = !_logsInConsole;
    SequenceLogger::OnActivateLogsChanged(_logsInConsole);
  }
  DrawLines(_sequences);
}

void DebugOptionsController::DrawConsole() {
  const std::scoped_lock lock(_lock);
  DrawLines({_lines.begin(), _lines.end()});
}

void DebugOptionsController::DrawLines(const std::vector<std::string>& p_lines) {
  const auto room = static_cast<std::size_t>(
      std::max(static_cast<float>(Screen::Current().Height()) / DebugPanel::LineHeight - 7, 1.0f));
  const float width = static_cast<float>(Screen::Current().Width()) - 2 * s_margin;
  for (std::size_t i = p_lines.size() > room ? p_lines.size() - room : 0; i < p_lines.size(); ++i) {
    _panel->Text(p_lines[i], width);
  }
}

}  // namespace orlax
