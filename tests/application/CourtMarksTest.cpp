/*
 * Drives the signs and breaks of a tennis court with hand-made tracking frames and match infos,
 * and reads back what stands on it. The fixture builds one pitch with two tracking sessions, "3D"
 * for live play and "Rally" for replays, and an object with the controllers; each test adds the
 * marks or breaks it needs to that object and calls Init before it sends anything. Send feeds one
 * session and SetInfos the state of the match, while Written, Seen and Bounces read the tree under
 * the same court root. Signs fade and change with time, so the steps of Advance between sending
 * and reading are part of what is tested.
 */
#include <algorithm>
#include <optional>
#include <string>
#include <vector>

#include "app_shell/host/HostApplication.h"
#include "app_shell/host/OrlaxSDKManager.h"
#include "court/TennisPitch.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Hand.h"
#include "engine/interface/Label.h"
#include "engine/render/Browser.h"
#include "engine/render/Screen.h"
#include "foundation/RoutineManager.h"
#include "match_data/DatabaseWorld.h"
#include "match_data/receivers/MatchInfosController.h"
#include "screens/CourtBreaks.h"
#include "screens/CourtMarks.h"
#include "screens/MatchTemplates.h"
#include "support/Eye.h"
#include "tennis_experience/KrondoSynchroController.h"
#include "tennis_experience/KrondoTrackingController.h"
#include "tennis_experience/PitchManager.h"
#include "tennis_experience/UIManager.h"
#include "tennis_experience/breaks/BroadcastTimeoutController.h"
#include "tennis_experience/breaks/PrePostMatchBreakController.h"
#include "tracked_players/TrackingPlayersController.h"
#include "tracking_api/TrackingApiManager.h"
#include "ui_kit/controls/LayoutGroupsHelper.h"
#include "ui_kit/kit/Kit.h"
#include "ui_kit/translations/TranslationsTemplate.h"
#include "venues/TennisCourtTemplate.h"

namespace orlax {
namespace {

using Numbers = std::vector<std::pair<std::string, int>>;

/// The court with its marks and breaks, but without a stream: the test sends the frames.
class CourtMarksTest : public DatabaseWorld {
 public:
  CourtMarksTest() {
    Screen::Current().SetSize(812, 375);
    TranslationsTemplate.Make();
    TranslationsApiManager::SetTranslationsConfig({"English", {"English"}});
    TranslationsApiManager::BuildApi({TranslationsApiManager::FileLocationType::Relative_To_Streaming_Assets});
    // Translations load over several frames, and the labels compared later are English words, so
    // they have to be ready first. This is EXPECT and not ASSERT because a fatal assertion returns
    // from its function, which a constructor doesn't allow.
    EXPECT_TRUE(AdvanceUntil([] { return TranslationsApiManager::AreTranslationsReady(true, true); }));
    SceneObject& services = SceneObject::Create("Services");
    services.AddComponent<RoutineManager>();
    services.AddComponent<TrackingApiManager>();

    const auto pitch = std::make_shared<PitchOptions>();
    pitch->Templates = TennisPitchTemplates();
    const auto controller = Builder<IPitchController>::Build<TennisPitchController>("3D", pitch);
    controller->SetActive(true);
    court = controller->VisualizationsRoot();
    // Both sessions stand on the one pitch "3D" and differ in their tracking instance. That is why
    // a test can send the same frame to either and see which of them the marks listen to.
    for (const char* id : {"3D", "Rally"}) {
      const auto players = std::make_shared<TrackingPlayersOptions>();
      players->TrackingInstanceId = id;
      players->PitchInstanceId = "3D";
      players->Root = controller->TrackingRoot();
      players->TrackingTemplates = MatchTrackingTemplates();
      players->PlayerTemplateId = "SkeletonPlayer";
      players->BallTemplateId = "Tennis";
      players->SkeletonOptions = MatchAthletes();
      Builder<TrackingPlayersController>::Build(id, players);
    }
    // The marks and breaks of each test are added to this object, beside the controllers that
    // switch between live and replay.
    object = SceneObject::Create("3D");
    object->AddComponent<KrondoSynchroController>();
    object->AddComponent<KrondoTrackingController>();
    object->AddComponent<PitchManager>();
    SceneObject& screen = SceneObject::Create("Screen");
    screen.AddComponent<UIManager>();
  }

  /// A frame with the ball at a place, in shares of the court.
  static void Send(const char* p_session, const Numbers& p_numbers, Vector2 p_ball = {0.25f, -0.1f}) {
    // The frame has a single item, the ball. Its place on the ground is given in two numbers, so
    // p_ball.y becomes z and the height stays 0. The figures of the shot travel in the frame's
    // metadata, not with the ball.
    TrackingFrame frame;
    for (const auto& [key, value] : p_numbers) frame.metadata.Set(key, value);
    TrackingPacket ball;
    ball.type = 2;
    ball.position = {p_ball.x, 0, p_ball.y};
    frame.items = {ball};
    Builder<TrackingPlayersController>::GetInstance(p_session)->TrackingFrameReceivedEvent.Raise(frame);
  }

  /// All that can be read on the court.
  std::string Written() const {
    // Takes active labels with a text, in the order of the tree, whatever their transparency. A
    // label that is still faded out is therefore written but not yet seen.
    std::string all;
    for (const auto& label : court->GetComponentsInTree<Label>()) {
      if (label->Object().IsActive() && !label->Text().empty()) all += (all.empty() ? "" : ", ") + label->Text();
    }
    return all;
  }
  /// The same without what is still to come, or has gone.
  std::string Seen() const {
    std::string all;
    for (const auto& label : court->GetComponentsInTree<Label>()) {
      // The canvas groups above a label decide here: up to half transparent counts as gone, so a
      // reading in the middle of a fade falls on one side or the other.
      if (CanvasGroup::Over(label->Object()).alpha > 0.5f) all += (all.empty() ? "" : ", ") + label->Text();
    }
    return all;
  }
  /// The bounces that are marked, the oldest first.
  std::vector<int> Bounces() const {
    std::vector<int> percent;
    for (const auto& mark : court->GetComponentsInTree<PersistentReboundObject>()) {
      // Alpha becomes a rounded percentage, so that 0.6 compares as 60 even when the float is
      // slightly off.
      if (mark->Object().IsActive()) percent.push_back(static_cast<int>(std::lround(mark->Group->Alpha() * 100)));
    }
    return percent;
  }

  // Hands the record straight to the receiver, as if an update had come in. Tests call it once for
  // each change of the match.
  void SetInfos(const std::string& p_json) {
    TennisMatchInfosController::OnMatchInfosReceived(
        {.record = ReadRecord<match::TennisMatchInfosModel>(Json(p_json))});
  }

  // Root of what is drawn on the court; all the readers above search from here.
  Ref<SceneObject> court;
  Ref<SceneObject> object;
};

// Each case is played as a replay and then live, since the same figures are worded differently:
// shotType 4 with shotResult 1 is "1st serve" and "Ace" in a replay, but "Serve" and "Winner"
// live. A speed of 0 is left out, strokeType 3 has no word, and a frame with neither shotType nor
// rallyWinner writes nothing, as it is a stroke within the rally.
TEST_F(CourtMarksTest, PinsTellOfServesAndLastShots) {
  AddCourtMarks(*object).Init();
  const struct {
    Numbers frame;
    const char* live;
    const char* replay;
  } cases[] = {
      {{{"shotType", 4}, {"shotSpeed", 112}, {"shotSpinType", 3}, {"shotResult", 1}},
       "Serve | Slice, 112<size=4> mph</size>, Winner",
       "1st serve | Slice, 112<size=4> mph</size>, Ace"},
      {{{"shotType", 5}, {"shotSpeed", 90}, {"shotResult", 3}},
       "Serve, 90<size=4> mph</size>",
       "2nd serve, 90<size=4> mph</size>"},
      {{{"shotType", 5}, {"shotSpeed", 0}, {"shotResult", 5}, {"rallyWinner", 1}}, "Serve, Fault", "2nd serve, Fault"},
      {{{"rallyWinner", 1}, {"shotSpeed", 85}, {"strokeType", 1}, {"shotResult", 2}},
       "85<size=4> mph</size>, Forehand, Winner",
       "85<size=4> mph</size>, Forehand, Winner"},
      {{{"rallyWinner", 2}, {"strokeType", 3}, {"shotResult", 3}}, "Error", "Error"},
      {{{"shotSpeed", 70}, {"strokeType", 1}}, "", ""}};
  const auto synchro = KrondoSynchroController::Instance();
  for (const auto& [frame, live, replay] : cases) {
    // From the second case on, the live sign of the case before still stands here. The empty
    // reading after the next Send shows both that starting a replay clears it and that live frames
    // are ignored during a replay.
    synchro->StartReplayPoint(match::GamePoint());
    Send("3D", frame);
    EXPECT_EQ(Written(), "");
    Send("Rally", frame);
    EXPECT_EQ(Written(), replay);
    // Going live has to clear the replay's sign at once, without waiting for a fade.
    synchro->GoToLive();
    EXPECT_EQ(Written(), "");
    Send("3D", frame);
    EXPECT_EQ(Written(), live);
  }
}

TEST_F(CourtMarksTest, TheOutcomeIsToldOnceTheBallHasLanded) {
  AddCourtMarks(*object).Init();
  const char *before = "61<size=4> mph</size>, Forehand", *after = "61<size=4> mph</size>, Forehand, Error";
  const Numbers shot{{"rallyWinner", 2}, {"shotSpeed", 61}, {"strokeType", 1}, {"shotResult", 3}};
  // With 0 no landing is sent, so the outcome must appear by time alone. The same shot is sent
  // again in each round while the last sign still shows its outcome; reading the text without
  // "Error" after a second proves that a new shot starts afresh.
  for (const int landing : {5, 6, 0}) {  // in the net, on the ground, or nobody tells
    SCOPED_TRACE(landing);
    Send("3D", shot);
    Advance(1);
    EXPECT_EQ(Seen(), before);
    if (landing > 0) Send("3D", {{"ballEvent", landing}});
    Advance(1.5);
    Advance(10);
    EXPECT_EQ(Seen(), after) << "it stays until the next one";
  }
}

TEST_F(CourtMarksTest, AReplayedShotHasItsSignWhereItWasPlayed) {
  AddCourtMarks(*object).Init();
  KrondoSynchroController::Instance()->StartReplayPoint(match::GamePoint());
  Send("Rally", {{"shotType", 4}, {"shotSpeed", 112}}, {0.25f, -0.1f});
  Frame();
  for (const auto& pin : court->GetComponentsInTree<ShotPinController>()) {
    const Vector3 sign = pin->Object().FindChild("Sign")->Position();
    // The ball was sent in shares of the court, which is 23.77 m long and 10.97 m wide: 0.25 *
    // 23.77 gives about 5.94 along x, and -0.1 * 10.97 gives -1.097 along z.
    EXPECT_NEAR(sign.x, 23.77f / 4, 0.01f);
    EXPECT_NEAR(sign.z, -1.097f, 0.01f);
  }
}

TEST_F(CourtMarksTest, AShotKeepsItsSignInABreak) {
  AddCourtMarks(*object).Init();
  AddBreaks(*object, AddBroadcasterCard(Kit::ScreenOn(SceneObject::Create("Room"), 1))).Init();
  Send("3D", {{"rallyWinner", 1}, {"strokeType", 1}, {"shotResult", 2}});
  // Status 3 with a timeoutType other than 0 is a break during play. No broadcaster has been set
  // up in this test, so the title still stands after ten seconds, next to the sign of the shot.
  SetInfos("{'status': {'id': 3}, 'current': {'timeoutType': {'id': 1}}}");
  Advance(10);
  EXPECT_EQ(Seen(), "Forehand, Winner, CHANGEOVER");
}

TEST_F(CourtMarksTest, NoBoardStandsWithoutWords) {
  AddCourtMarks(*object).Init();
  const auto areBoardsSeen = [&] {
    return std::ranges::any_of(court->GetComponentsInTree<ShotPinController>(), [](const auto& p_pin) {
      // The lambda's parameter is auto, so the compiler can't know that GetComponent is a
      // template; without the word template the angle bracket would be read as "less than".
      return Eye::IsSeen(*p_pin->LayoutGroupsHelper->template GetComponent<Picture>());
    });
  };
  for (const char* session : {"3D", "Rally"}) {
    // The session is a plain character pointer, so it is turned into a string to compare the text
    // and not the address. The replay starts once, before the first frame of "Rally".
    if (session == std::string("Rally")) KrondoSynchroController::Instance()->StartReplayPoint(match::GamePoint());
    // These frames carry few figures or none that give a word, which is when a board could stand
    // empty, or stand before its only word, the outcome, has come.
    for (const Numbers& told : {Numbers{{"rallyWinner", 1}}, Numbers{{"rallyWinner", 1}, {"strokeType", 1}},
                                Numbers{{"rallyWinner", 2}, {"shotResult", 3}}, Numbers{{"rallyWinner", 2}}}) {
      Send(session, told);
      // Thirty looks, 0.3 s apart, cover nine seconds, so fades and late words are caught on the
      // way. The comparison works both ways: a board without words fails, and so do words without
      // a board.
      for (int i = 0; i < 30; ++i) {
        Advance(0.3);
        EXPECT_EQ(areBoardsSeen(), !Seen().empty()) << session << ", " << told.size() << " figures, " << i;
      }
    }
  }
}

TEST_F(CourtMarksTest, AReplayedPointKeepsItsSignUntilTheNextOne) {
  AddCourtMarks(*object).Init();
  match::GamePoint point;
  point.isSetPoint = true;
  KrondoSynchroController::Instance()->StartReplayPoint(point);
  // strokeType 3 has no word of its own, so the point's label is all that can be read. The frame
  // ends the rally, and the label must outlast that by twenty seconds.
  Send("Rally", {{"rallyWinner", 1}, {"strokeType", 3}});
  Advance(20);
  EXPECT_EQ(Seen(), "SET POINT");
  // isSetPoint stays true, so this also shows that a match point is named before a set point.
  point.isMatchPoint = true;
  KrondoSynchroController::Instance()->StartReplayPoint(point);
  Advance(1);
  EXPECT_EQ(Seen(), "MATCH POINT");
  KrondoSynchroController::Instance()->GoToLive();
  EXPECT_EQ(Seen(), "");
}

TEST_F(CourtMarksTest, BouncesFadeOneAfterTheOtherAndGoWithTheRally) {
  AddCourtMarks(*object).Init();
  Advance(4);
  const auto bounce = [] { Send("3D", {{"ballEvent", 6}}); };
  for (int i = 0; i < 7; ++i) bounce();
  // Seven bounces leave five marks. The newest is opaque and each older one loses a fifth: 100,
  // 80, 60, 40, 20; the first two are gone.
  EXPECT_EQ(Bounces(), (std::vector{20, 40, 60, 80, 100}));
  // The newest mark comes last, so back() is the one checked against the default place of Send, in
  // metres.
  const auto marks = court->GetComponentsInTree<PersistentReboundObject>();
  EXPECT_NEAR(marks.back()->Object().Position().x, 23.77f / 4, 0.01f);
  EXPECT_NEAR(marks.back()->Object().Position().z, -1.097f, 0.01f);

  // The winner ends the rally. Half a second later the marks still stand, and after 1.1 s all are
  // gone, the late bounce included. At 3.6 s a bounce belongs to a new rally and starts again with
  // a single opaque mark.
  Send("3D", {{"rallyWinner", 1}});
  Advance(0.5);
  bounce();  // the ball rolls out
  EXPECT_EQ(Bounces().size(), 5u);
  Advance(0.6);
  EXPECT_TRUE(Bounces().empty());
  Advance(2.5);
  bounce();
  EXPECT_EQ(Bounces(), std::vector{100});
  // No winner was sent this time, so the mark has to go by its own age.
  Advance(8.5);
  EXPECT_TRUE(Bounces().empty()) << "a rally without an end";
}

TEST_F(CourtMarksTest, APointThatMayDecideIsWrittenOnce) {
  AddCourtMarks(*object).Init();
  const auto set = [this](const char* p_points, const char* p_chances) {
    // p_chances goes into the braces as it is, so an empty one gives 'current': {} and no chance
    // at all.
    SetInfos("{'contestantA': {'score': {'point': '" + std::string(p_points) + "'}}, 'current': {" + p_chances + "}}");
    for (const auto& label : court->GetComponentsInTree<Label>()) {
      const Rect area = label->Object().FindComponent<Rectangle>()->Area();
      // A label may be turned, and then its lower edge in its own space needn't be the lower one
      // in the world. Both corners are converted and the lesser height is taken.
      const float lowest = std::min(label->Object().ToWorld({area.x, area.y, 0}).y,
                                    label->Object().ToWorld({area.x, area.Max().y, 0}).y);
      EXPECT_GE(lowest, 0) << label->Text() << " is partly below the court";
    }
    return Written();
  };
  EXPECT_EQ(set("30", "'isBreakPoint': false"), "");
  // Several chances can hold at once, but one is written: match point before set point, and set
  // point before break point. Sending the same infos twice further down must not write the words
  // twice.
  EXPECT_EQ(set("40", "'isSetPoint': true, 'isBreakPoint': true"), "SET POINT");
  EXPECT_EQ(set("AD", "'isSetPoint': true, 'isMatchPoint': true"), "MATCH POINT");
  EXPECT_EQ(set("40", "'isBreakPoint': true"), "BREAK POINT");
  EXPECT_EQ(set("40", "'isBreakPoint': true"), "BREAK POINT");
  EXPECT_EQ(set("0", ""), "");
}

TEST_F(CourtMarksTest, ABreakNamesItselfAndThenTheBroadcaster) {
  // The country is given in small letters and the document below is named "GB"; the broadcaster
  // has to be found all the same. The parameter is set before the manager is created.
  HostApplication::Current().LaunchParameters["ORLAX_SDK_COUNTRY_CODE"] = "gb";
  SceneObject::Create("Host").AddComponent<OrlaxSDKManager>();
  Frame();
  DataCollection countries;
  // The name contains angle brackets, like the markup the labels use for sizes, and must appear
  // unchanged. The address is a file and not a web page, so the tap further down must open
  // nothing.
  countries.Documents = {
      {"GB", Json("{'broadcasters': [{'name': 'Baseline <TV>', 'color': '#1F5FBF', 'url': 'file:///etc/passwd'}]}")}};
  database->SetCollection(At("/broadcasters"), countries);
  AddBreaks(*object, AddBroadcasterCard(Kit::ScreenOn(SceneObject::Create("Room"), 1))).Init();
  const auto card = Scenes::Current().Find<BroadcastTimeoutController>();
  const auto pause = [this](int p_type) {
    SetInfos("{'status': {'id': 3}, 'current': {'timeoutType': {'id': " + std::to_string(p_type) + "}}}");
  };
  const auto isTaken = [] { return BreaksController::IsCourtTaken(); };

  pause(1);
  Advance(1);
  EXPECT_EQ(Written(), "CHANGEOVER");
  EXPECT_TRUE(isTaken());
  Advance(1);
  // The break ends two seconds in, while only its title stands. Five seconds later nothing may
  // have appeared, so the broadcaster that was still to come has to be called off.
  pause(0);  // before the broadcaster comes
  Advance(5);
  EXPECT_EQ(Written(), "");
  EXPECT_FALSE(card->IsShown());
  EXPECT_FALSE(isTaken());

  pause(2);
  Advance(1);
  // An unknown type in the middle of a break doesn't end it: five seconds after the start the
  // broadcaster has replaced the title.
  pause(9);  // nobody knows that one
  Advance(4);
  EXPECT_EQ(Written(), "WATCH ON Baseline <TV>");
  EXPECT_TRUE(card->IsShown());
  int opened = 0;
  Browser::Opened().Add([&](const std::string&) { ++opened; });
  Hand::Tap("Tap to see where");
  Frame();
  EXPECT_EQ(opened, 0) << "only pages of the web are opened";

  // A replay hides the break but doesn't end it. The words are back as soon as play is live again,
  // with no time passing in between.
  KrondoSynchroController::Instance()->StartReplayPoint(match::GamePoint());
  EXPECT_EQ(Written(), "");
  KrondoSynchroController::Instance()->GoToLive();
  EXPECT_EQ(Written(), "WATCH ON Baseline <TV>");
  // The card is gone at once, while the words on the court get a second to leave.
  pause(0);
  EXPECT_FALSE(card->IsShown());
  Advance(1);
  EXPECT_EQ(Written(), "");
}

TEST_F(CourtMarksTest, ThePlayersCardsStandBeforeAndAfterTheMatch) {
  // The names come with the static infos, apart from the changing state. Alone they show nothing,
  // hence the empty reading before the first status: 1 is before the match, 3 during it and 4
  // after it.
  TennisStaticMatchInfosController::OnMatchInfosReceived(
      {.record = ReadRecord<match::TennisMatchInfosModel>(Json(
           "{'contestantA': {'player1': {'id': '1', 'name': 'Ann'}}, 'contestantB': {'player1': {'id': '2', 'name': "
           "'Bo'}}}"))});
  AddBreaks(*object, AddBroadcasterCard(Kit::ScreenOn(SceneObject::Create("Room"), 1))).Init();
  EXPECT_EQ(Written(), "");
  SetInfos("{'status': {'id': 1}}");
  Advance(1);
  EXPECT_EQ(Written(), "Ann, Bo");
  SetInfos("{'status': {'id': 3}, 'current': {'timeoutType': {'id': 0}}}");
  Advance(1);
  EXPECT_EQ(Written(), "");
  SetInfos("{'status': {'id': 4}, 'winner': 'B'}");
  Advance(1);
  EXPECT_EQ(Written(), "Ann, Bo");
  const auto cards = court->GetComponentsInTree<PlayerCardBreakController>();
  // The cards follow the order of the contestants, so with winner 'B' the second has the border
  // and the first has none.
  EXPECT_FALSE(cards[0]->_CardBorder->IsActive());
  EXPECT_TRUE(cards[1]->_CardBorder->IsActive());
}

}  // namespace
}  // namespace orlax
