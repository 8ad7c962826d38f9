#pragma once

#include <string>

#include "engine/animation/Tween.h"
#include "engine/core/Event.h"
#include "engine/maths/Color.h"
#include "engine/scene/Component.h"
#include "match_data/models/LineupModels.h"
#include "multisport/statistics/HeatMapModels.h"

namespace orlax {

class CanvasGroup;
class Label;
class MivoLocalizedRichText;
class Picture;
class Rectangle;

/// A player on the formation of his team: his photo and number. Open, it tells his name, and stands on a pin above his
/// place. It belongs to nobody until it gets data, and is used again when he leaves.
///
///   if (chip.SetData(player, teamId)) {
///     chip.MoveTo(place);
///     chip.StartFade(1, 0.15f);
///   }
class PlayerChipController final : public Component {
 public:
  // Set by the template
  Ref<CanvasGroup> _ChipCanvasGroup;  // the whole chip
  Ref<Rectangle> _ContainerRt;        // the card, which opens and rises
  Ref<Picture> _Stroke;               // around it, in the team's colour, or the accent while it is open
  Ref<CanvasGroup> _TextCanvasGroup;  // what only an open card shows
  Ref<Rectangle> _PinRt;              // from the player's place up to the open card
  Ref<Picture> _PlayerPortrait, _TeamFlag;
  Ref<Label> _PlayerNumber, _PlayerName;
  Ref<MivoLocalizedRichText> _PlayerPosition;

  Event<PlayerChipController&> OnChipClicked;
  void Click() { OnChipClicked.Raise(*this); }

  /// By his id in the lineups or the tracking; none when the lineups don't know him.
  static match::LineupPtr FindLineup(const std::string& p_playerId);
  /// False when the lineups don't know him; then it belongs to nobody.
  bool SetData(const match::HeatMapFormationPlayerData& p_player, const std::string& p_teamId);
  /// Again, when the lineups have been corrected.
  void WriteNames();
  /// Fades away, and belongs to nobody from here on.
  void Leave(float p_seconds);
  /// As the data have it; empty when it belongs to nobody.
  const std::string& PlayerId() const { return _playerId; }

  void SetSelected(bool p_isSelected, float p_seconds);
  void StartFade(float p_opacity, float p_seconds, float p_delay = 0);
  float Opacity() const;

  /// Metres on the pitch, from its middle.
  void MoveTo(Vector2 p_place, float p_seconds = 0);
  Vector2 Place() const { return _place; }
  /// The same place in the picture, in pixels.
  void ShowAt(Vector2 p_pixel);

  void OnWake() override { ShowOpened(0); }

 private:
  void ShowOpened(float p_share);
  /// Above the pin, or beside it where the name would leave the screen.
  void PlaceCard(float p_height);

  std::string _playerId;
  Color _teamColor;
  Vector2 _place, _pixel;
  float _opened = 0;  // share
  Tween _selection, _fade, _move;
};

}  // namespace orlax
