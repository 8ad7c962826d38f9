#pragma once

#include <array>
#include <optional>
#include <string>

#include "engine/animation/Tween.h"
#include "engine/core/EnumNames.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "tennis_experience/Modes.h"
#include "ui_kit/kit/TextKey.h"

namespace orlax {

class DataDocument;

/// "global." or "set.3.": where a document of the statistics keeps what belongs to a filter.
std::string FromFilterIdToPrefix(FilterSetId p_filter);

/// The figure of a statistic for both players, in panels that slide out from behind the sign between them: "VS" on a
/// ground that grows first. What is shown always agrees with the last choice, however quickly choices follow each
/// other.
class VisuTopStat final : public Component {
 public:
  enum class AvailableVariableTypes { String, Int };
  struct InitInfos {
    TextKey StatDescription = TextKey::Unchecked({});
    std::string StatUnit;
    std::string VariableName;  // in the documents of the players' statistics
    AvailableVariableTypes VariableType = AvailableVariableTypes::String;
  };
  struct Panel {
    Ref<SceneObject> Root;       // the window that the panel slides in
    Ref<Rectangle> RootForAnim;  // the panel
    float HiddenX = 0;           // where it lies behind the sign
    Ref<Label> Name, Value, Unit, Description;
  };

  // Set by the scene
  std::array<Panel, 2> Panels;  // player A's, player B's
  Ref<Rectangle> VSBackground;
  Ref<CanvasGroup> VSImage;
  float VSOnAnimTime = 0.5f;
  float PlayerOnAnimTime = 0.5f;
  float OffAnimTime = 0.3f;

  /// By which his figures are known: the family's, or what the match calls him.
  static std::string PlayerName(int p_player);

  void Init(InitInfos p_infos);
  void OnShowVisu(FilterSetId p_filter, PlayerSelected p_player);
  void OnHideVisu();
  /// Panels whose player stays slide out and in again. Those of both players can begin hidden, for a header that nobody
  /// has seen for a while.
  void SetFilters(FilterSetId p_filter, PlayerSelected p_player, bool p_skipHideAnim = false);
  void OnPlayerStatReceived(int p_player, const DataDocument& p_document);

 private:
  void ShowPanel(int p_player, float p_delay);
  void HidePanel(int p_player);
  void ShowVS(bool p_show);
  void WriteStat(int p_player);
  std::string ValueIn(const DataDocument& p_document, FilterSetId p_filter) const;

  InitInfos _infos;
  std::array<std::array<std::string, 6>, 2> _statValues;  // by player and filter
  std::array<Tween, 2> _panelTweens;
  Tween _vsTween;
  float _vsHeight = 0;                    // of its ground
  std::optional<PlayerSelected> _player;  // none while it is hidden
  FilterSetId _filter = FilterSetId::All;
  std::array<bool, 2> _isShown{};
};

}  // namespace orlax
