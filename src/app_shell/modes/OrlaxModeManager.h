#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "app_shell/Loading.h"
#include "engine/core/Callback.h"
#include "foundation/QuillmarSingleton.h"

namespace orlax {

class OrlaxMode;

/// The modes that the application knows.
namespace ConstantsMode {
bool IsModeExists(std::string_view p_modeId);
}

/// Builds those of the scene's modes that the remote configuration activates, and shows one of them at a time.
class OrlaxModeManager final : public QuillmarSingleton<OrlaxModeManager> {
 public:
  struct OrlaxModeStruct {
    std::string id;  // "3D"
    Ref<orlax::OrlaxMode> OrlaxMode;
  };
  /// Set by the scene. The modes' objects have different names.
  std::vector<OrlaxModeStruct> Modes;

  /// Calls back once for all modes. Fails at once when the starting mode isn't among them, or nothing is to be built.
  static void BuildModes(Callback<LoadingResult> p_callbackDone, const std::string& p_startingModeId,
                         Callback<> p_callbackNewDataReceived);
  static void InitModes();
  /// Shows the starting mode.
  static void StartMainExperience();
  static void SetSynchroToStartMode();

  /// Hides the present mode, which hands its time over. The present one is hidden and shown again.
  static void ShowMode(OrlaxMode& p_mode);
  /// The next in order of building, after the last one the first.
  void GoNextMode();

  /// The first of a class that the scene has, built or not.
  template <class T>
  static Ref<T> GetMode() {
    for (const OrlaxModeStruct& mode : Instance()->Modes) {
      if (const Ref<T> found = mode.OrlaxMode.template As<T>()) return found;
    }
    return {};
  }
  template <class T>
  static void ShowMode() {
    if (const Ref<T> mode = GetMode<T>()) {
      ShowMode(*mode);
    } else {
      Log::Error("Mode " + ClassNameOf(typeid(T)) + " not found");
    }
  }

  /// Back to the state in which nothing is built; answers that are still to come count for nothing.
  void Reset();

 private:
  void Build(Callback<LoadingResult> p_callbackDone, const std::string& p_startingModeId,
             const Callback<>& p_callbackNewDataReceived);
  void OnModeBuilt(const std::string& p_logId, LoadingResult p_result);

  Ref<OrlaxMode> _startingMode;
  Ref<OrlaxMode> _currentMode;
  std::vector<Ref<OrlaxMode>> _modeBuilt;
  int _attempt = 0;  // grows with each build and reset
  int _modesReady = 0;
  std::string _buildAllModesLogId;
  Callback<LoadingResult> _callbackDone;
};

}  // namespace orlax
