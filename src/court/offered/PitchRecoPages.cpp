/*
 * Adds pages to the debug menu when the components start, and none where there is no menu. Two of
 * the pages are filled later by a function that holds a Ref to its component and checks it first,
 * since the component may be gone by then.
 */
#include "court/offered/PitchRecoPages.h"

#include <utility>

#include "app_shell/debug/DebugControls.h"

namespace orlax {

void DebugMenuPagePROffset::OnStart() {
  const auto menu = DebugOptionsController::Instance();
  if (!menu) return;
  menu->AddMenuItem("PROffset", [self = Ref(*this)](SceneObject& p_page) {
    if (!self) return;
    constexpr float metres = 5, degrees = 180;
    const auto add = [&](const char* p_name, float p_most, float& p_value) {
      // The slider writes straight into the component's field through this reference, from -5 to 5
      // for a position.
      AddDebugSlider(p_page, p_name, -p_most, p_most, p_value, {*self, [&p_value](float p_now) { p_value = p_now; }});
    };
    add("position x", metres, self->Position.x);
    add("position y", metres, self->Position.y);
    add("position z", metres, self->Position.z);
    add("rotation x", degrees, self->Rotation.x);
    add("rotation y", degrees, self->Rotation.y);
    add("rotation z", degrees, self->Rotation.z);
  });
}

void DebugMenuPagePrFineTuningSmartphone::OnStart() {
  const auto menu = DebugOptionsController::Instance();
  if (menu && Fill) menu->AddMenuItem("PrFineTuning", Fill);
}

void DebugMenuPagePRLogs::OnStart() {
  const auto menu = DebugOptionsController::Instance();
  if (!menu) return;
  menu->AddMenuItem("PRLogs", [self = Ref(*this)](SceneObject& p_page) {
    if (!self) return;
    self->_text = AddDebugText(p_page);
    self->Write();
  });
}

void DebugMenuPagePRLogs::AddPitchRecoLog(std::string p_text) {
  _prLogs.push_back(std::move(p_text));
  // One line comes in per call, so dropping one is enough: the eleventh pushes out the first.
  if (_prLogs.size() > MAX_ELEMS) _prLogs.pop_front();
  Write();
}

void DebugMenuPagePRLogs::Write() {
  // Until the page is filled there is no label; the lines wait in _prLogs and are written then.
  if (!_text) return;
  std::string text = _VersionInfos;
  for (const std::string& line : _prLogs) text += "\n" + line;
  _text->SetText(text);
}

}  // namespace orlax
