#pragma once

#include "match_data/models/MatchInfosModels.h"
#include "tracked_players/TrackingPlayer.h"

namespace orlax {

class Graphic;
class Label;
class Picture;

/// A tennis player as a flat sign with photo and name, in the colour of the player's side.
class KrondoTrackingPlayer final : public TrackingPlayerClassic {
 public:
  // Set by the template
  Ref<Label> Score;          // shows the name, on a ground that goes without one
  Ref<Picture> PlayerImage;  // likewise, without a place on either side
  Ref<Graphic> ColoredImage1, ColoredImage2;

  void Init(const std::string& p_id, EntityType p_entityType, TrackingPlayersOptionsPtr p_options) override;

 private:
  void OnFirstPacketReceived(const TrackingPacket&) override {}
  float GetPosY() const override { return 0; }
  /// Again when more is known of who is tracked.
  void ShowPlayer();
  void ShowName(const match::TennisMatchInfosModel& p_infos);

  std::string _statId;  // by which the match's documents know the player
};

}  // namespace orlax
