#pragma once

#include <deque>
#include <string>

#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"

namespace orlax {

class Label;

/// A page of the tools for test devices: corrects by hand where a scan has put the court.
class DebugMenuPagePROffset final : public Component {
 public:
  Vector3 Position;  // in metres
  Vector3 Rotation;  // in degrees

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
