#pragma once

#include <array>
#include <vector>

#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "engine/loop/Task.h"
#include "match_data/Listening.h"
#include "match_data/models/ShotModels.h"
#include "stats3d/CourtLabels.h"
#include "stats3d/KrondoVisu.h"
#include "stats3d/StatisticsMarks.h"

namespace orlax {

/// A figure that stands over the court.
class CourtChip final : public Component {
 public:
  Ref<Label> Value, Unit;
  std::vector<Ref<Picture>> DottedLine;  // down to what it tells of; only of the large one
  Ref<Picture> Ground;
};

/// Base of the statistics that show single shots of both players, each on his own half: from one document, which grows
/// with the match. The shots of the choice before are gone at once, its shares when the new ones are there.
class CourtShotsVisu : public KrondoVisu {
 public:
  // Set by the scene
  Template<CourtChip> ChipTemplate;

  static const Color Yellow, Pink;  // of the balls

 protected:
  static const std::array<Color, 3> ZoneColors;  // from the outside to the middle, or from the net to the baseline

  /// A part of a player's half that is counted by itself, and where its share is written.
  struct Zone {
    int id;
    Vector3 centre;
    Vector2 size;
    Color color;
    Vector3 chip;
    Vector3 alongZone = {};  // on a narrow picture the share may stand so far from there
  };

  virtual std::string VisuId() const = 0;
  virtual std::vector<Zone> Zones(int p_player) const = 0;
  /// Where the shares of the zones are, within the statistics of a player and filter.
  virtual std::vector<std::string> ZoneLists() const = 0;
  virtual void AddShot(int p_player, const match::ARVisuShot& p_shot) = 0;
  /// What else there is to show; before the shots.
  virtual void DrawPlayer(int /*p_player*/, const DataDocument& /*p_document*/, const std::string& /*p_base*/) {}
  virtual void HidePlayer(int /*p_player*/) {}

  void InitChild() override;
  void Draw(FilterSetId p_filter, PlayerSelected p_player) override;
  void Clear() override;

  /// On the court in metres. The height is kept.
  Vector3 OnCourt(const match::ShotCoordinates& p_place) const {
    return {p_place.x * PitchSize().x, p_place.z, p_place.y * PitchSize().y};
  }
  StatisticsMarks& Marks() const { return *_marks; }
  /// A hidden one of a player.
  CourtChip& AddChip(int p_player, const Template<CourtChip>& p_template, Vector3 p_place = {},
                     const CourtLabels::Option& p_option = {});
  void MoveChip(const CourtChip& p_chip, Vector3 p_place) { Labels()->Move(p_chip.Object(), p_place); }

 private:
  using Shots = std::array<std::vector<match::ARVisuShot>, 2>;
  struct Side {
    Ref<StatisticsMarks> ground;
    std::vector<Zone> zones;
    std::vector<Ref<CourtChip>> chips;  // one for each zone
  };
  void Erase();
  void OnShotsReceived(const Received<DataDocument>& p_document);
  /// What the document has for the present choice.
  Task<> ShowShots();
  void ShowZones(int p_player, bool p_show);
  void WriteShares(const Side& p_side, const DataDocument& p_document, const std::string& p_base) const;

  std::array<Side, 2> _sides;
  Ref<StatisticsMarks> _marks;
  Listening _listening;  // while somebody looks
  DataDocument _document;
  Task<> _showing;
};

}  // namespace orlax
