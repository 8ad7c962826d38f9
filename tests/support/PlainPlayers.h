#pragma once

#include <memory>
#include <string>

#include "tracked_players/TrackingBall.h"
#include "tracked_players/TrackingPlayer.h"
#include "tracked_players/TrackingPlayersController.h"

namespace orlax {

/// Somebody without a body, who only has a place.
struct PlainPlayer final : TrackingPlayerClassic {
  void OnFirstPacketReceived(const TrackingPacket&) override {}
  float GetPosY() const override { return 0; }
};

/// Players and a ball without looks, for tests of what goes on around them:
///
///   players = Builder<TrackingPlayersController>::Build("3D", PlainPlayers("3D", SceneObject::Create("Root")));
///
/// The world needs a TrackingApiManager.
template <class Ball = TrackingBallFootball>
std::shared_ptr<TrackingPlayersOptions> PlainPlayers(const std::string& p_id, SceneObject& p_root) {
  const auto templates = std::make_shared<TrackingTemplatesAsset>();
  const Template<TrackingPlayer> player(
      "Player", [](SceneObject& p_player) -> TrackingPlayer& { return p_player.AddComponent<PlainPlayer>(); });
  const Template<TrackingBall> ball("Ball",
                                    [](SceneObject& p_ball) -> TrackingBall& { return p_ball.AddComponent<Ball>(); });
  templates->PlayerTemplates = {{PlayerType::Capsule, true, player}};
  templates->BallTemplates = {{BallType::Football, ball}};
  const auto options = std::make_shared<TrackingPlayersOptions>();
  options->TrackingInstanceId = p_id;
  options->Root = p_root;
  options->TrackingTemplates = templates;
  options->PlayerTemplateId = "capsule";
  options->BallTemplateId = "Football";
  options->GenericOptions = GenericOptions();
  return options;
}

}  // namespace orlax
