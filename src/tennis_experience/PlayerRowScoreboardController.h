#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/animation/Tween.h"
#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "match_data/models/MatchInfosModels.h"

namespace orlax {

/// One player's line of the score. A number that changes pulses, so that the eye finds it.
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
  Ref<Picture> _FlagImg;
  Ref<Picture> _ServerIcon;
  Ref<Label> _PlayerName;
  Ref<Label> _RankTxt;

  /// Without an address the flag is that of the lineups. An empty rank isn't shown.
  void Init(const match::Contestant& p_contestant, const std::string& p_name, const std::string& p_rank,
            const std::string& p_flagUrl = {});
  void UpdateInformations(const match::TennisMatchInfosModel& p_infos, const match::Contestant& p_contestant,
                          bool p_isNewGame);

 private:
  void UpdateSet(std::size_t p_index, const match::TennisMatchInfosModel& p_infos,
                 const match::Contestant& p_contestant);
  static void PlayPulse(ScoreboardSetObject& p_box, const Ref<Picture>& p_flash = {});
};

}  // namespace orlax
