/*
 * Checks which players the basketball overlay marks, and when, as the ball, the selection, the
 * camera angle, the period and the tips change. Tests change `places` or `trackingIds`, or call
 * the overlay and raise events, and then let time pass with `Play` or `Frame`. `Seen` puts the
 * result into one string, the texts followed by the number of rings, so that a leftover marker
 * shows up as well as a missing one.
 */
#include "app_shell/views/ViewController.h"
#include "court/angles/MultiAnglesController.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Picture.h"
#include "multisport/TeamMatchWorld.h"
#include "multisport/TipsController.h"
#include "multisport/basketball/PlayerPersistentViewBasketball.h"
#include "multisport/basketball/VisualizationControllerPersistentBasketball.h"
#include "multisport/pitches/BasketballPitch.h"
#include "screens/sports/BasketballTemplates.h"
#include "screens/sports/Tips.h"

namespace orlax {
namespace {

class BasketballOverlayTest : public TeamMatchWorld<match::BasketballLineup> {
 public:
  BasketballOverlayTest() : TeamMatchWorld(Sport::Basketball) {
    tips = TipsTemplate.Make();
    auto& made = BasketballOverlay(pitch->VisualizationsRoot());
    // The cast is unchecked, so the template has to make exactly this kind of controller.
    overlay = static_cast<VisualizationControllerPersistentBasketball&>(made);
    VisualizationsController::PersistentInitInfos infos;
    infos.synchroController = synchro;
    overlay->Init("3D", infos);
    overlay->Show();
    Play(0.1);
  }

  /// The names over the players, and the rings below them.
  std::string Seen() const {
    int rings = 0;
    for (const auto& marker : overlay->Object().GetComponentsInTree<PlayerPersistentViewBasketball>()) {
      // Markers without an active ring still count with their texts, which is why a tip reads
      // "Tip_Follow_Player; 0".
      rings += marker->_Circle->Object().IsActive() ? 1 : 0;
    }
    return TextsOver(*overlay) + "; " + std::to_string(rings);
  }
  static void SeeFrom(const char* p_angle) {
    MultiAnglesController::CameraAngleChangedEvent().Raise({p_angle, {}, ""});
  }

  void ShowTheFirstTip() {
    tips->Init("3D", {}, 10);
    // The listener is added before the tips are shown, so the very first choice is noted.
    const auto note = [this](const Ref<TrackingPlayer>& p_player) { chosen = p_player->PlayerId(); };
    TipsController::PlayerSelectedTipEvent().Add(*overlay, note);
    tips->ShowTips();
    Play(0.2);
  }

  Ref<TipsController> tips;
  Ref<VisualizationControllerPersistentBasketball> overlay;
  std::string chosen;  // whom a tip points at
};

constexpr const char* nothing = "; 0";

TEST_F(BasketballOverlayTest, WhoHasTheBallAndWhoIsSelectedAreMarked) {
  EXPECT_EQ(Seen(), nothing);
  overlay->ChangePlayerOwningBall(trackingIds["H2"]);
  Play(0.1);
  EXPECT_EQ(Seen(), "2, NameH2; 1");
  Select("A4");
  Play(0.1);
  // Numbers come before names here, so the texts are not grouped by player; the two rings show
  // that there are two markers.
  EXPECT_EQ(Seen(), "2, 4, NameA4, NameH2; 2");
  overlay->ChangePlayerOwningBall(trackingIds["A4"]);
  Play(0.1);
  EXPECT_EQ(Seen(), "4, NameA4; 1") << "one marker for both";

  const Vector2 place = places["A4"];
  places.erase("A4");
  Play(1);
  EXPECT_EQ(Seen(), nothing) << "he has left";
  // Nothing is selected again and the ball isn't passed: the overlay remembers both while the
  // player is away.
  places["A4"] = place;
  Play(0.1);
  EXPECT_EQ(Seen(), "4, NameA4; 1");

  // A4 still has the ball after this, so it is the break alone that takes his marker away.
  PlayerSelection::UnSelectObject(PlayerUnselectionInfo(UnselectionMethod::Tracking));
  TwoTeamsMatchInfosController::Current().PeriodId.SetValue(match::MatchInfosModel::PERIOD_ID_HALF_TIME);
  Play(0.1);
  EXPECT_EQ(Seen(), nothing) << "nobody plays during a break";
}

TEST_F(BasketballOverlayTest, TheBoardOverTheBasketHasRoomForAnyClock) {
  // The clock has to be found within a longer text: "1. pagarinājums 4:32" is shown as "4:32".
  // Where the second text is empty, the wording is left open and only the width is checked.
  const std::pair<const char*, const char*> cases[] = {
      {"10:00", "10:00"}, {"1. pagarinājums 4:32", "4:32"}, {"9.8 4th", "9.8"}, {"Before the second overtime", ""}};
  for (const auto& [told, shown] : cases) {
    metadata.Set("matchClock", told);
    Play(0.1);
    const auto baskets = pitch->PitchRoot()->GetComponentsInTree<StanchionController>();
    ASSERT_EQ(baskets.size(), 2u);
    for (const auto& clock : baskets.front()->_GameClocks) {
      if (*shown != 0) {
        EXPECT_EQ(clock->Text(), shown);
      }
      EXPECT_LT(clock->TextBounds().width, 70) << told;
    }
  }
}

TEST_F(BasketballOverlayTest, AfterAPassTheMarkerIsThereAtOnce) {
  overlay->ChangePlayerOwningBall(trackingIds["H2"]);
  Play(0.1);
  overlay->ChangePlayerOwningBall(trackingIds["H4"]);
  // A single frame, not a stretch of time: the marker must already be at the new player and may
  // not glide there.
  Frame();
  EXPECT_EQ(Seen(), "4, NameH4; 1");
  const auto marker = overlay->Object().GetComponentInTree<PlayerPersistentViewBasketball>();
  EXPECT_FLOAT_EQ(marker->_targetTransform->Position().x, places["H4"].x);
}

TEST_F(BasketballOverlayTest, NobodyBehindAPanelIsNamed) {
  Select("H2");
  Play(0.1);
  // A label that keeps its text but lies outside the 812 by 375 screen counts as not named.
  const auto isNamed = [&] {
    for (const auto& label : overlay->Object().GetComponentsInTree<Label>()) {
      const Vector3 place = label->Object().Position();
      if (label->Text() == "NameH2") return Rect(0, 0, 812, 375).Contains({place.x, place.y});
    }
    return false;
  };
  EXPECT_TRUE(isNamed());
  auto& panel = CreateElement<Picture>("Panel", &SceneObject::Create("Screen").AddComponent<Canvas>().Object());
  const auto isNamedBehind = [&](float p_height, Vector2 p_size) {
    panel.GetRectangle().SetSize(p_size);
    // The panel is placed from the player's own position on the screen, raised by a height in the
    // world, so the cases don't depend on where the camera puts him. The extra half of its height
    // keeps larger panels from reaching further down than small ones.
    const Vector3 place = Camera::Main()->WorldToScreen(Tracked("H2")->Object().Position() + Vector3{0, p_height, 0});
    panel.Object().SetPosition({place.x, place.y + p_size.y / 2, 0});
    Play(0.5);
    return isNamed();
  };
  EXPECT_FALSE(isNamedBehind(1, {40, 40}));
  EXPECT_FALSE(isNamedBehind(2.1f, {300, 120})) << "his name would cover his face";
  EXPECT_TRUE(isNamedBehind(9, {40, 40}));
}

TEST_F(BasketballOverlayTest, TheMarkerMakesWayForWhoWatchesFromBehind) {
  SeeFrom("3rd Person");
  Select("H3");
  Play(2.9);
  EXPECT_EQ(Seen(), "3, NameH3; 1");
  // The second selection comes 2.9 seconds after the first. After another 2.9 seconds the marker
  // would be long gone if the countdown had not begun anew; 0.2 seconds later, at 3.1, it is.
  Select("H4");
  Play(2.9);
  EXPECT_EQ(Seen(), "4, NameH4; 1") << "three seconds from then on";
  Play(0.2);
  EXPECT_EQ(Seen(), nothing);
  const Vector2 place = places["H4"];
  places.erase("H4");
  Play(1);
  places["H4"] = place;
  Play(0.2);
  EXPECT_EQ(Seen(), nothing) << "it stays away when he comes back";
  SeeFrom("Broadcast");
  Play(0.1);
  EXPECT_EQ(Seen(), "4, NameH4; 1");
}

TEST_F(BasketballOverlayTest, ATipStaysWithSomebodyOnThePitchUntilItIsRead) {
  ShowTheFirstTip();
  EXPECT_EQ(Seen(), "Tip_Follow_Player; 0");
  ASSERT_NE(chosen, "");
  // Emptied so that a later value can only come from a new choice.
  const std::string first = std::exchange(chosen, "");
  // `chosen` holds a tracking id while `places` is keyed by names such as "H2", so the ids are
  // compared through `trackingIds`.
  std::erase_if(places, [&](const auto& p_place) { return trackingIds[p_place.first] == first; });
  Play(6);
  EXPECT_NE(chosen, first);
  EXPECT_EQ(Seen(), "Tip_Follow_Player; 0");
  tips->ShowTips();
  // The tips last 10 seconds. The first countdown began 6.2 seconds before the second call and
  // would end during these 9 seconds; the second one ends within the next 1.2.
  Play(9);
  EXPECT_EQ(Seen(), "Tip_Follow_Player; 0") << "the first countdown doesn't end the second one";
  Play(1.2);
  EXPECT_EQ(Seen(), nothing);
  tips->ShowTips();
  Play(0.5);
  EXPECT_EQ(Seen(), nothing) << "for good";
}

TEST_F(BasketballOverlayTest, ATipPointsAtNobodyOnTheBench) {
  constexpr float bench = 9;  // metres from the middle of the court
  // Leaves H2 as the only known player on the court. The coach is added after this loop, so he
  // stays in the middle, and only his unknown id can keep the tip from choosing him.
  for (auto& [id, place] : places) place.y = id == "H2" ? 0 : bench;
  trackingIds["coach"] = "unknown";
  places["coach"] = {};
  Play(0.1);
  ShowTheFirstTip();
  EXPECT_EQ(chosen, trackingIds["H2"]);
}

}  // namespace
}  // namespace orlax
