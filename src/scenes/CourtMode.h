#pragma once

#include <cstdint>

#include "app_shell/modes/OrlaxMode.h"
#include "engine/core/EnumNames.h"

namespace orlax {

class MultiAnglesController;

/// From where the match is seen: behind a baseline, beside the net, or close to a player.
enum class MatchView { Broadcast, Side, Player };
ORLAX_ENUM_NAMES(MatchView, Broadcast, Side, Player)

/// Builds the court of the match with its players.
class CourtModeLoader final : public PostLoadingMatchController {
 public:
  void OnLoadingDone(Callback<LoadingResult> p_callback, Callback<> p_callbackNewDataReceived) override;
  void ResetBeforeRetry() override;

 private:
  Task<> Load(Callback<LoadingResult> p_callback, Callback<> p_callbackNewDataReceived);

  Task<> _loading;
};

/// The match on its court, seen from one place.
class CourtMode final : public OrlaxMode {
 public:
  MatchView ShownView = MatchView::Broadcast;
  Ref<MultiAnglesController> Angles;  // none for the other views

  void Init() override {}
  void Show(std::int64_t p_newTimestamp) override;
  void Hide() override;
  std::int64_t GetCurrentTimestamp() override;

  void OnLateStep() override;
  void OnDestroy() override;
};

}  // namespace orlax
