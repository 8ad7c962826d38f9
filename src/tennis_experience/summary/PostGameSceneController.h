#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "tennis_experience/ScoreboardController.h"

namespace orlax {

class CanvasGroup;
class CustomHoverButton;
class Label;
class Picture;
class Rectangle;

/// The summary of a finished match: who has won, the final score, and two ways to watch it again.
///
///   summary.Init();
///   summary.SetPlayersAndScore(infos, {{"Holmqvist", flag}}, {{"Rinaldi", flag}});  // two each in doubles
///   summary.Show(hasKeyMoments);
class PostGameSceneController final : public Component {
 public:
  // Set by the template
  Ref<CanvasGroup> GlobalCanvasGroup, TextsCanvasGroup, ChipsCanvasGroup, ScoreboardCanvasGroup, ButtonsCanvasGroup,
      AllPointsButtonCanvasGroup, KeyPointsButtonCanvasGroup;
  Ref<CanvasGroup> LeftWinnerTxtCanvasGroup, RightWinnerTxtCanvasGroup;  // all that marks a photo as the winner's
  Ref<Rectangle> TextsRt, LeftChipRt, RightChipRt, ButtonsRt;
  Ref<Rectangle> ScoreboardRt;  // the room between the photos
  Ref<Label> WinnerTxt, MatchFinishedTxt, PlayerAWinnerTxt, PlayerBWinnerTxt;
  Ref<Picture> PlayerChipImgA, PlayerChipImgB;
  Ref<Picture> PartnerChipImgA, PartnerChipImgB;  // below chips of their own, which are there in doubles
  Ref<orlax::ScoreboardController> ScoreboardController;
  Ref<CustomHoverButton> AllPointsButton, KeyPointsButton;

  Event<> OnAllPointsClicked, OnKeyPointsClicked;

  void Init();
  void SetPlayersAndScore(const match::TennisMatchInfosModel& p_infos, const std::vector<PlayerLook>& p_playersA,
                          const std::vector<PlayerLook>& p_playersB);
  /// Without key moments their button can't be pressed.
  void Show(bool p_hasKeyMoments);
  /// Without a recording none of them can. It counts as there until this says otherwise.
  void SetRecorded(bool p_isRecorded);

  void OnDestroy() override;

 private:
  void PlayOpening();
  /// As large as the room between the photos allows.
  void FitScoreboard();

  bool _hasKeyMoments = false;
};

}  // namespace orlax
