#pragma once

#include <string>

#include "engine/animation/Tween.h"
#include "engine/core/Event.h"
#include "engine/maths/Color.h"
#include "engine/scene/Component.h"
#include "engine/text/IconShape.h"
#include "match_data/models/LineupModels.h"

namespace orlax {

class CanvasGroup;
class CustomHoverButton;
class Label;
class MivoLocalizedRichText;
class Pictogram;

/// "7 | Hjortmark" in the list of all players.
class PlayerItem final : public Component {
 public:
  // Set by the template
  Ref<Label> _PlayerNameText;
  Ref<CustomHoverButton> _PlayerSelectionButton;

  void Init(match::LineupPtr p_player);
  void SetSelected(bool p_isSelected);
  const match::LineupPtr& Player() const { return _player; }

  Event<const match::LineupPtr&> OnPlayerSelectionButtonClicked;
  void Click() { OnPlayerSelectionButtonClicked.Raise(_player); }

 private:
  match::LineupPtr _player;
};

/// A value with its name.
class PlayerStatItem final : public Component {
 public:
  // Set by the template
  Ref<MivoLocalizedRichText> _StatNameText;
  Ref<Label> _StatValueText;
  Ref<SceneObject> _Separator;

  void SetStat(const std::string& p_nameKey, const std::string& p_value, bool p_hasSeparator);
};

/// How the page shows a kind of event.
struct EventIcon {
  IconShape icon;
  Color color;
};

/// What a player did in the match, with a count from the second time on.
class EventItem final : public Component {
 public:
  // Set by the template
  Ref<Pictogram> _eventIconImage;
  Ref<CanvasGroup> _eventItemRootCanvasGroup, _eventCountRootCanvasGroup;
  Ref<Label> _eventCountText;

  void Init(const EventIcon& p_icon);
  /// None hides it.
  void SetCount(int p_count);

 private:
  int _count = -1;  // not known yet
  Tween _fade;
};

}  // namespace orlax
