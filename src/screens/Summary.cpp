/*
 * Builds the scene of a finished match and hands what changes later to PostGameSceneController
 * through its fields; no name, score or photo is set here. The screen's function makes the ground,
 * then a stage of limited size, and on it the score, the two players, the texts above and the
 * buttons below. What depends on the screen's shape sits in functions given to Arrange, which
 * capture elements by reference, so those elements must live as long as the arrangement.
 */
#include "screens/Summary.h"

#include "court/PitchData.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "screens/NightGround.h"
#include "screens/ScoreTemplate.h"
#include "tennis_experience/ScoreboardController.h"
#include "tennis_experience/summary/PostGameSceneController.h"
#include "ui_kit/kit/Kit.h"
#include "ui_kit/kit/ScreenFrame.h"

namespace orlax {

using namespace Kit;

namespace {

constexpr float s_photo = 116;
constexpr float s_exit = 52;   // with its distance
constexpr float s_gap = 16;    // between a photo and the score
constexpr float s_middle = 8;  // how far photos and score stand above the middle
// On an upright screen the score stands below the photos.
constexpr float s_fromSideUpright = 28;
constexpr float s_besideMiddle = 70;

/// Of the photos. On a narrow screen the score needs the room.
float FromSide() {
  // Read inside the arrangements, so that it follows the room whenever one runs. A room exactly
  // 700 wide already gets 46.
  return ScreenFrame::Room().x < 700 ? 8 : 46;
}

/// A side's photo, and what marks it as the winner's.
struct Chip {
  Ref<Rectangle> place;
  Ref<Picture> photo;
  Ref<Picture> partner;  // in doubles
  Ref<CanvasGroup> winner;
  Ref<Label> winnerText;
};

// Three layers from back to front: ground, icon, photo. p_place has to be p_size wide and high,
// since ground and photo cover it while the corner radius is half of p_size.
Picture& AddRoundPhoto(SceneObject& p_place, float p_size) {
  Picture& ground = GroundOn(CreateRectangle("Ground", &p_place), Ground::Raised);
  Cover(ground);
  ground.SetCornerRadius(p_size / 2);
  ground.SetShadow(24, Paint::Night.WithAlpha(0.5f));
  PlaceAt(Icon(p_place, Icons::User, p_size * 0.45f, Paint::Soft), Spot::MiddleCentre);
  Picture& photo = Photo(p_place, p_size);
  Cover(photo);
  photo.SetColor(Color::White());
  return photo;
}

// p_side is 0 for the left and 1 for the right, and serves as the horizontal anchor itself.
Chip AddChip(SceneObject& p_parent, float p_side) {
  Rectangle& place = CreateRectangle("Chip", &p_parent);
  place.SetAnchors({p_side, 0.5f});
  place.SetSize({s_photo, s_photo});
  Arrange(place, [&place, p_side](bool p_isUpright) {
    // From the stage's edge to the photo's middle: 28 + 58 = 86 upright, 46 + 58 = 104 in a wide
    // room. On the right it is negative, since it counts from the right edge.
    const float inward = (p_isUpright ? s_fromSideUpright : FromSide()) + s_photo / 2;
    place.SetAnchoredPosition({p_side > 0 ? -inward : inward, p_isUpright ? s_besideMiddle : s_middle});
  });

  Picture& photo = AddRoundPhoto(place.Object(), s_photo);

  CanvasGroup& winner = CreateElement<CanvasGroup>("Winner", &place.Object());
  Cover(winner);
  Picture& ring = CreateElement<Picture>("Ring", &winner.Object());
  // Grown by 4 on each side, so that the border of 4 lies around the photo and not on it; the
  // radius 58 + 4 = 62 keeps it round. The fill is clear, or it would hide the photo.
  Cover(ring, {-4, -4, -4, -4});
  ring.SetColor(Color::Clear());
  ring.SetCornerRadius(s_photo / 2 + 4);
  ring.SetBorder(4, Paint::Accent);
  SceneObject& plate = Row(winner, {.ground = Ground::Accent, .pad = {14, 5}});
  plate.GetComponent<Picture>()->SetCornerRadius(12);
  PlaceAt(plate, Spot::LowerCentre, {0, -10});
  Rectangle& second = CreateRectangle("Partner", &place.Object());
  constexpr float size = s_photo * 0.6f;
  second.SetSize({size, size});
  // Toward the score, or toward the other pair's, which must not touch it.
  Arrange(second, [&second, p_side](bool p_isUpright) {
    // The left chip gets anchor 1 on a wide screen, its upper right corner, and 0.88 upright,
    // about 14 units further in. The right chip mirrors this with 0 and 0.12.
    const float outward = p_isUpright ? 0.12f : 0;
    second.SetAnchors({p_side > 0 ? outward : 1 - outward, 1});
  });
  Picture& partner = AddRoundPhoto(second.Object(), size);
  // In the order of Chip's fields. Photo and partner have the same type, so exchanging them would
  // still compile.
  return {place, photo, partner, winner, Text(plate, Type::Caps, Paint::OnAccent)};
}

/// The middle of the screen, as far as a glance reaches: on a monitor or a television all stays together there.
SceneObject& AddStage(SceneObject& p_room) {
  Rectangle& room = *p_room.FindComponent<Rectangle>();
  Rectangle& stage = CreateRectangle("Stage", &p_room);
  // A room of 1000 by 600 leaves (1000 - 788) / 2 = 106 at the sides and (600 - 440) / 2 = 80
  // above and below. A smaller room would give a negative margin; with 0 the stage fills it.
  const auto fit = [&stage, &room] {
    constexpr float widest = 788, highest = 440, highestUpright = 720;
    const float height = room.Height() > room.Width() ? highestUpright : highest;
    Cover(stage, {std::max(0.0f, (room.Width() - widest) / 2), std::max(0.0f, (room.Height() - height) / 2)});
  };
  room.Resized.Add(stage, fit);
  fit();
  return stage.Object();
}

void AddPlayers(SceneObject& p_room, PostGameSceneController& p_view) {
  CanvasGroup& chips = CreateElement<CanvasGroup>("Players", &p_room);
  Cover(chips);
  chips.Object().AddComponent<KeepsSides>();  // player A always stands on the left
  p_view.ChipsCanvasGroup = chips;
  const Chip a = AddChip(chips.Object(), 0);
  const Chip b = AddChip(chips.Object(), 1);
  p_view.LeftChipRt = a.place;
  p_view.RightChipRt = b.place;
  p_view.PlayerChipImgA = a.photo;
  p_view.PlayerChipImgB = b.photo;
  p_view.PartnerChipImgA = a.partner;
  p_view.PartnerChipImgB = b.partner;
  p_view.LeftWinnerTxtCanvasGroup = a.winner;
  p_view.RightWinnerTxtCanvasGroup = b.winner;
  p_view.PlayerAWinnerTxt = a.winnerText;
  p_view.PlayerBWinnerTxt = b.winnerText;
}

void AddScoreboard(SceneObject& p_room, PostGameSceneController& p_view) {
  CanvasGroup& room = CreateElement<CanvasGroup>("Score", &p_room);
  p_view.ScoreboardCanvasGroup = room;
  p_view.ScoreboardRt = room.Object().FindComponent<Rectangle>();
  p_view.ScoreboardController = AddFinalScore(room.Object());
  // The capture reads the controller now, so AddFinalScore must have filled the field before.
  Arrange(room, [&room, &score = *p_view.ScoreboardController](bool p_isUpright) {
    // Edge, photo and gap: 46 + 116 + 16 = 178 at both sides, or 140 in a narrow room. Upright the
    // score needs no such margin, as it stands 70 below the middle and the photos 70 above.
    const float side = FromSide() + s_photo + s_gap;
    Cover(room, p_isUpright ? Padding() : Padding{side, 0, side, 0});
    PlaceAt(score, Spot::MiddleCentre, {0, p_isUpright ? -s_besideMiddle : s_middle});
  });
}

}  // namespace

const Template<PostGameSceneController> SummaryScreen("Summary", [](SceneObject& p_root,
                                                                    PostGameSceneController& p_view) {
  SceneObject& room = ScreenOn(p_root, 1);
  p_view.GlobalCanvasGroup = p_root.AddComponent<CanvasGroup>();
  // Index 0 puts the ground behind what ScreenOn has already made on the root.
  AddNight(p_root, "Court", Sport::Tennis, NightGroundOf(Sport::Tennis).whole).SetSiblingIndex(0);
  SceneObject& stage = AddStage(room);
  AddScoreboard(stage, p_view);
  AddPlayers(stage, p_view);

  Rectangle& top = CreateRectangle("Top", &stage);
  Arrange(top, [&top](bool p_isUpright) { Cover(top, p_isUpright ? Padding{0, 64, 0, 0} : Padding{s_exit, 8}); });
  SceneObject& texts = Column(top, {.gap = 4, .align = Spot::UpperCentre});
  PlaceAt(texts, Spot::UpperCentre);
  p_view.TextsRt = texts.GetComponent<Rectangle>();
  p_view.TextsCanvasGroup = texts.AddComponent<CanvasGroup>();
  p_view.MatchFinishedTxt = Text(texts, Type::Caps, Paint::Soft);
  p_view.WinnerTxt = Text(texts, Type::Headline);
  p_view.WinnerTxt->SetAutoSize(16, 28);
  // Upright it has two lines, of smaller letters if need be.
  Arrange(texts, [&winner = *p_view.WinnerTxt](bool p_isUpright) { SetSize(winner, 0, p_isUpright ? 70 : 36); });

  SceneObject& buttons = Row(stage, {.gap = 12, .align = Spot::MiddleCentre});
  PlaceAt(buttons, Spot::LowerCentre, {0, 10});
  p_view.ButtonsRt = buttons.GetComponent<Rectangle>();
  // The row has a canvas group and so has each button, so that they can be faded together or one
  // by one.
  p_view.ButtonsCanvasGroup = buttons.AddComponent<CanvasGroup>();
  p_view.AllPointsButton = TextButton(buttons, Press::Main, "Postmatch_All_Points_Button", Icons::Play);
  p_view.AllPointsButtonCanvasGroup = p_view.AllPointsButton->Object().AddComponent<CanvasGroup>();
  p_view.KeyPointsButton = TextButton(buttons, Press::Quiet, "Postmatch_Key_Points_Button", Icons::Star);
  SetSize(p_view.KeyPointsButton, 0, 44);  // as high as its neighbour
  p_view.KeyPointsButtonCanvasGroup = p_view.KeyPointsButton->Object().AddComponent<CanvasGroup>();
});

}  // namespace orlax
