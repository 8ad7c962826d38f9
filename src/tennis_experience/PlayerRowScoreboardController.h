#pragma once

#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/Tween.h"
#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "match_data/models/MatchInfosModels.h"
#include "tennis_experience/PlayerLooks.h"

namespace orlax {

/// One side's line of the score. A number that changes pulses with its box, so that the eye finds it.
class PlayerRowScoreboardController final : public Component {
 public:
  struct ScoreboardSetObject {
    Ref<SceneObject> Box;
    Ref<Label> TextValue;
    Tween Pulse = {};
  };

  // Set by the template
  std::vector<ScoreboardSetObject> _Sets;  // of set 1, set 2 and so on
  ScoreboardSetObject _ScoreObj;           // points of the game
  Ref<Picture> _LiveScoreFlashEffect;      // over that box
  Ref<Picture> _ServerIcon;
  Ref<Label> _RankTxt;
  struct PlayerName {
    Ref<SceneObject> Root;
    Ref<Picture> FlagImg;
    Ref<Label> Text;
  };
  PlayerName _Player;
  std::array<PlayerName, 2> _Pair;  // in place of it in doubles

  /// "HOLMQVIST", or "HOLMQVIST / RINALDI" of a pair.
  std::string Names() const;
  void Init(const match::Contestant& p_contestant, const std::vector<PlayerLook>& p_players, const std::string& p_rank);
  /// An empty rank isn't shown.
  void ShowPlayers(const match::Contestant& p_contestant, const std::vector<PlayerLook>& p_players,
                   const std::string& p_rank);
  /// Of side "A" or "B".
  void UpdateInformations(const match::TennisMatchInfosModel& p_infos, std::string_view p_side, bool p_isNewGame);

 private:
  static void ShowName(const PlayerName& p_place, const std::string& p_playerId, const PlayerLook& p_look);
  void UpdateSet(std::size_t p_index, const match::TennisMatchInfosModel& p_infos, std::string_view p_side);
  static void PlayPulse(ScoreboardSetObject& p_box, const Ref<Picture>& p_flash = {});
};

}  // namespace orlax
