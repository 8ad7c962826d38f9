#pragma once

#include <deque>
#include <string>

#include "app_shell/debug/DebugOptionsController.h"
#include "engine/maths/Vector.h"

namespace orlax {

/// A page of the tools for test devices: corrects by hand where a scan has put the court.
class DebugMenuPagePROffset : public Component {
 public:
  Vector3 Position;  // in metres
  Vector3 Rotation;  // in degrees

  void OnStart() override;
};

// The same page for hosts that tell its devices apart. It looks alike on both.
class DebugMenuPagePROffsetGlasses final : public DebugMenuPagePROffset {};
class DebugMenuPagePROffsetSmartphone final : public DebugMenuPagePROffset {};

/// A page for what else a host wants to be tuned after a scan.
class DebugMenuPagePrFineTuningSmartphone final : public Component {
 public:
  DebugOptionsController::Page Fill;  // set by the scene; there is no page without

  void OnStart() override;
};

/// Another one: what the latest scans have said.
class DebugMenuPagePRLogs final : public Component {
 public:
  static constexpr std::size_t MAX_ELEMS = 10;

  std::string _VersionInfos;  // set by the scene

  /// Only the last ones stay.
  void AddPitchRecoLog(std::string p_text);

  void OnStart() override;

 private:
  void Write();

  std::deque<std::string> _prLogs;
  Ref<Label> _text;  // once somebody has opened the tools
};

}  // namespace orlax
