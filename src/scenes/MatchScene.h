#pragma once

#include <atomic>
#include <cstdint>
#include <memory>

#include "engine/core/EnumNames.h"
#include "engine/scene/Component.h"

namespace orlax {

class SampleService;
class TrackingPlayersController;

/// From where the match is seen: behind a baseline, beside the net, or close to a player.
enum class MatchView { Broadcast, Side, Player };
ORLAX_ENUM_NAMES(MatchView, Broadcast, Side, Player)

/// Shows the live sample match on its court, with everything that a real match goes through: the match database, the
/// tracking stream and the tracked players.
class MatchScene final : public Component {
 public:
  struct Setup {
    MatchView view = MatchView::Broadcast;
    double startSeconds = 0;  // how far the match is at the start; in its second set when 0
  };

  /// Fills the active scene.
  static MatchScene& Build(const Setup& p_setup);

  /// Whether it stands still until something has come over the network.
  bool IsLoading() const { return _isLoading; }

  MatchScene();
  ~MatchScene() override;
  void OnStart() override;
  void OnStep() override;
  void OnLateStep() override;
  void OnDestroy() override;

 private:
  Routine Open();
  void ShowCourt();
  void ShowPlayers();
  /// How far the view follows a player who walks away behind the near baseline, in metres.
  float Tilt();

  Setup _setup;
  /// The match's clock, read on the service's threads. It goes by the application's, so that a capture sees the match
  /// go on as fast as all the rest.
  std::shared_ptr<std::atomic<std::int64_t>> _now;
  std::unique_ptr<SampleService> _service;
  Ref<TrackingPlayersController> _players;
  float _tilt = 0;
  float _tiltSpeed = 0;
  std::int64_t _openedAt = 0;
  bool _isLoading = true;
};

}  // namespace orlax
