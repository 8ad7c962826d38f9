/*
 * Two pages for the debug panel, each registered when its component starts. One edits an offset in
 * place through sliders, the other lists the latest log lines under a version text.
 */
#include "court/PitchRecoPages.h"

#include <utility>

#include "app_shell/debug/DebugOptionsController.h"
#include "engine/interface/DebugPanel.h"

namespace orlax {

namespace {

/// Registers a page that ends with its owner.
template <class T>
void AddPage(T& p_owner, const char* p_id, void (T::*p_draw)(DebugPanel&)) {
  const auto menu = DebugOptionsController::Instance();
  if (!menu) return;
  menu->AddMenuItem(p_id, [owner = Ref<T>(p_owner), p_draw](DebugPanel& p_panel) {
    // The menu keeps the entry after the owner has gone; the check then makes it draw nothing.
    if (owner) ((*owner).*p_draw)(p_panel);
  });
}

}  // namespace

void DebugMenuPagePROffset::OnStart() {
  AddPage(*this, "PROffset", &DebugMenuPagePROffset::Draw);
}

void DebugMenuPagePROffset::Draw(DebugPanel& p_panel) {
  const auto slider = [&](const char* p_name, float& p_value, float p_most) {
    p_panel.BeginRow();
    p_panel.Text(p_name + std::to_string(p_value), 200);
    // The slider returns the value to keep, so it is written back at each draw. The text before it
    // still shows the value from before this change.
    p_value = p_panel.Slider(p_value, -p_most, p_most, 300);
    p_panel.EndRow();
  };
  constexpr float metres = 5, degrees = 180;
  slider("position x: ", Position.x, metres);
  slider("position y: ", Position.y, metres);
  slider("position z: ", Position.z, metres);
  slider("rotation x: ", Rotation.x, degrees);
  slider("rotation y: ", Rotation.y, degrees);
  slider("rotation z: ", Rotation.z, degrees);
}

void DebugMenuPagePRLogs::OnStart() {
  AddPage(*this, "PRLogs", &DebugMenuPagePRLogs::Draw);
}

void DebugMenuPagePRLogs::AddPitchRecoLog(std::string p_text) {
  _prLogs.push_back(std::move(p_text));
  // Added first and trimmed after, so the oldest line goes and at most `MAX_ELEMS` stay.
  if (_prLogs.size() > MAX_ELEMS) _prLogs.pop_front();
}

void DebugMenuPagePRLogs::Draw(DebugPanel& p_panel) {
  p_panel.Text(_VersionInfos);
  for (const std::string& line : _prLogs) p_panel.Text(line);
}

}  // namespace orlax
