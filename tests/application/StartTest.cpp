/*
 * Follows the start of the application from the first scene to a running match, and what becomes
 * of it when the service, the documents, the host or the phone don't play along. Most tests call
 * Serve, spoil something with SetFaults, SetField or SetDocument, call Launch, and wait for a
 * screen or for IsPlaying; many then put things right and expect the start to recover. The
 * recorded phases tell how far a start has come, while ShownScreen tells what stands before it, so
 * the two are often checked together. After the first launch a test starts again as a host would,
 * by ClearOnExit and then LaunchFromMainApp.
 */
#include <algorithm>

#include "app_shell/ErrorCodeManager.h"
#include "app_shell/LoadingView.h"
#include "app_shell/MatchData.h"
#include "app_shell/analytics/Analytics.h"
#include "app_shell/host/HostApplication.h"
#include "app_shell/host/OrlaxSDKManager.h"
#include "app_shell/main_scene/MainSceneManager.h"
#include "app_shell/splash/PreloadSceneManager.h"
#include "application/Application.h"
#include "court/PitchData.h"
#include "engine/documents/Json.h"
#include "engine/documents/Record.h"
#include "engine/documents/Yaml.h"
#include "engine/files/Files.h"
#include "engine/interface/Hand.h"
#include "engine/interface/InputField.h"
#include "engine/interface/Label.h"
#include "engine/loop/Scheduler.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screen.h"
#include "foundation/SequenceLogger.h"
#include "match_data/ClientAsset.h"
#include "match_data/receivers/DependantInfoManager.h"
#include "sample_match/ClientConfiguration.h"
#include "sample_match/SampleService.h"
#include "sample_match/TrackingFiles.h"
#include "screens/StartScenes.h"
#include "support/ScoreOnScreen.h"
#include "support/TestFolder.h"
#include "support/TestWorld.h"
#include "tennis_experience/KrondoSynchroController.h"
#include "tennis_experience/UIManager.h"
#include "tennis_experience/players/KrondoTrackingPlayer.h"
#include "tennis_experience/summary/PostGameSceneController.h"
#include "tracked_players/SynchroController.h"
#include "tracked_players/TrackingBall.h"
#include "tracked_players/TrackingPlayersController.h"
#include "tracking_api/TrackingApiManager.h"
#include "ui_kit/translations/TranslationsApiManager.h"

namespace orlax {
namespace {

using StartTest = Application;

// The plain way without any trouble, against which the other tests are to be read: each phase once
// and in order, no screen left over, no warning, and a report of the visit.
TEST_F(StartTest, LeadsFromTheFirstSceneIntoTheLiveMatch) {
  Serve();
  Launch(service->Url());
  ASSERT_TRUE(AdvanceUntil([&] { return IsPlaying(); }));
  // Compares the whole list, so a phase that is left out, repeated or out of order fails here.
  EXPECT_EQ(phases, (std::vector{LoadingPhase::PreLoading, LoadingPhase::LoadingDone,
                                 LoadingPhase::PreStartMainExperience, LoadingPhase::StartMainExperience}));
  Advance(0.2);
  EXPECT_EQ(ShownScreen(), "");
  EXPECT_EQ(CountLog("", LogLevel::Warning), 0);

  // Going to the background sends the reports that are still being gathered. Without it the test
  // would have to wait until a batch is full.
  Screen::Current().FocusChanged.Raise(false);  // what waits for its batch is sent, too
  ASSERT_TRUE(AdvanceUntil([&] { return !service->Reports().empty(); }));
  const Value report = ParseJson(service->Reports().front());
  const auto& entries = report["entries"].Items();
  // Searches by name, since other events may stand before this one. The check below has to come
  // before the iterator is read.
  const auto entered =
      std::ranges::find(entries, Value("Quillmar_Enter_Match"), [](const Value& p_entry) { return p_entry["name"]; });
  ASSERT_NE(entered, entries.end());
  EXPECT_EQ((*entered)["properties"]["State"], Value("Live"));
  EXPECT_EQ((*entered)["properties"]["Count"], Value(1));
}

TEST_F(StartTest, ShowsWhoHasWonBeforeAFinishedMatchIsOpened) {
  Serve(SampleService::Face::Finished);
  Launch(service->Url());
  // Looks only at what can be tapped, so a text that merely can be read doesn't count as the
  // button.
  const auto canTap = [](const std::string& p_text) {
    return std::ranges::any_of(Hand::Targets(), [&](const Hand::Target& p_target) {
      return std::ranges::find(p_target.texts, p_text) != p_target.texts.end();
    });
  };
  ASSERT_TRUE(PlayUntil([&] { return canTap("Key points"); }));
  const auto summary = Scenes::Current().Find<PostGameSceneController>();
  EXPECT_EQ(summary->WinnerTxt->Text(), "Holmqvist Defeats Rinaldi");
  // The winner's name stands on the left, so that side is shown and the other is hidden.
  EXPECT_TRUE(summary->LeftWinnerTxtCanvasGroup->Object().IsActive());
  EXPECT_FALSE(summary->RightWinnerTxtCanvasGroup->Object().IsActive());
  Hand::Tap("Key points");
  ASSERT_TRUE(PlayUntil([] {
    // The screen of the match comes with a scene of its own, so at first there is no instance to
    // ask.
    const auto screen = UIManager::Instance();
    return screen && screen->CurrentUIMode() == UIMode::ReplayPoint;
  }));
  EXPECT_EQ(MatchData::Current().PointsReplayModeId, "KeyPoints");
  EXPECT_EQ(CountLog("", LogLevel::Warning), 0);
}

TEST_F(StartTest, ShowsWhoHasWonBeforeTheServiceNamesHim) {
  Serve(SampleService::Face::Finished);
  // Only the field for the winner is emptied; the result stays. The sentence has to be made from
  // what is left, and reads as in the test before.
  service->SetField(service->MatchPath(), "winner", "");
  Launch(service->Url());
  EXPECT_TRUE(PlayUntil([] { return Eye::IsSeen("Holmqvist Defeats Rinaldi"); }));
}

/// Without a tie-break it may take ten games and more.
TEST_F(StartTest, ALongSetStandsApartFromTheOneBefore) {
  Serve(SampleService::Face::Finished);
  // Builds the list of sets for one contestant, with the games as texts, as the documents have
  // them. The two calls below belong together: 7 : 5 in the first of them and 10 : 12 in the
  // second.
  const auto sets = [](const char* p_first, const char* p_second) {
    return Value(Value::ValueList{Value::Map({{"id", "1"}, {"games", p_first}}),
                                  Value::Map({{"id", "2"}, {"games", p_second}})});
  };
  service->SetField(service->MatchPath(), "contestantA.score.set", sets("7", "10"));
  service->SetField(service->MatchPath(), "contestantB.score.set", sets("5", "12"));
  Launch(service->Url());
  ASSERT_TRUE(PlayUntil([] { return CanTap("Key points"); }));
  // Numbers of two digits are the case in question: 10 and 12 have to stand as columns of their
  // own, and not run together with the 7 and 5 before them.
  EXPECT_EQ(ReadScore(), "HOLMQVIST 3 7 10, RINALDI 6 5 12");
}

TEST_F(StartTest, SaysThatAMatchWasNeverRecorded) {
  Serve(SampleService::Face::Finished);
  const std::string match = service->MatchPath(), streams = match + "/externalData/config/trackingStreams/";
  // Takes away all three streams, so that there is nothing left to play. The result itself is
  // still in the match's document.
  for (const char* stream : {"default", "stream3D", "streamRally"})
    service->SetDocument(streams + stream, std::nullopt);
  Launch(service->Url());
  ASSERT_TRUE(PlayUntil([] { return Eye::IsSeen("Holmqvist Defeats Rinaldi"); }));
  // Gives buttons that come late their time, as a check right after the summary appears would
  // prove little.
  Play(2);
  EXPECT_FALSE(CanTap("All points"));
  EXPECT_FALSE(CanTap("Key points"));

  // The second half: the same missing recording, but a match that wasn't played to its end. It is
  // blocked instead of being summed up.
  service->SetField(match, "status.id", 8);  // a walkover has no summary
  service->SetField(match, "end", std::nullopt);
  OrlaxSDKManager::Instance()->ClearOnExit();
  OrlaxSDKManager::Instance()->LaunchFromMainApp();
  EXPECT_TRUE(AdvanceUntilScreen("Blocked"));
}

/// What an archive may lack, though the match can be watched.
TEST_F(StartTest, PlaysThePointsOfAFinishedMatchFromWhatItsArchiveHas) {
  // Each archive lacks something else, and they are tried one after the other in the same
  // application.
  const struct {
    const char* name;
    std::vector<std::string> lost;
  } archives[] = {{"a recording of the points", {"externalData/config/trackingStreams/streamRally"}},
                  {"earlier states of the documents",
                   {"matchInfo/synchro", "pointByPoint/sets/1/synchro", "pointByPoint/sets/2/synchro",
                    "pointByPoint/sets/3/synchro", "playerStats/synchro", "heatmaps/synchro"}}};
  Serve(SampleService::Face::Finished);
  for (const auto& [name, lost] : archives) {
    SCOPED_TRACE(name);
    // Brings back what the round before took away, so that the losses don't add up.
    service->RestoreDocuments();
    for (const std::string& document : lost) service->SetDocument(service->MatchPath() + "/" + document, std::nullopt);
    // From the second round on the application runs already. It is then left and entered again as
    // by a host, and not launched twice.
    if (const auto host = OrlaxSDKManager::Instance()) {
      host->ClearOnExit();
      host->LaunchFromMainApp();
    } else {
      Launch(service->Url());
    }
    ASSERT_TRUE(PlayUntil([] { return CanTap("All points"); }));
    Hand::Tap("All points");
    EXPECT_TRUE(PlayUntil([] {
      const auto players = Builder<TrackingPlayersController>::GetInstance("Rally");
      return players && players->GetPlayersOnPitchCount() == 2;
    }));
    // Compares the score on the screen with the one that the sample match had when the point now
    // replayed began. The expected value comes from the match data, so no point has to be known
    // here beforehand.
    const auto expectItsScore = [&] {
      Play(1);
      const auto& point = KrondoSynchroController::Instance()->CurrentReplayPoint();
      // Has to stop here if no point is being replayed, as the next line reads its start.
      ASSERT_TRUE(point);
      EXPECT_EQ(ReadScore(), ScoreOf(service->Match().ScoreAt(point->start.timestamp.ToMilliseconds())));
    };
    expectItsScore();
    // Goes over the timeline to a point of another set, so that the score after it can't be the
    // one that stood there before.
    for (const char* button : {"Timeline", "Set2", "Point"}) ASSERT_TRUE(Tap(button));
    expectItsScore();
    ASSERT_TRUE(Tap("Previous point"));
    expectItsScore();
  }
}

TEST_F(StartTest, OpensOnceTheServiceIsThere) {
  Serve();
  // The new service has to listen at the same port, because the address given to Launch is kept
  // and tried again. Both are noted before the service is gone.
  const int port = service->Port();
  const std::string url = service->Url();
  service.reset();
  Launch(url);
  ASSERT_TRUE(AdvanceUntilScreen("Fail"));
  // A code is shown only where one was set, so the text ends after the colon here.
  EXPECT_TRUE(Eye::IsSeen("Error code : ")) << "none is set where nobody answers";
  Advance(5);
  // Nobody answers yet, so this attempt has to end in the same screen again and leave the button
  // usable for the next.
  Hand::Tap("Try again");  // too early
  Advance(1);              // where nobody answers, that is known within a frame
  ASSERT_TRUE(AdvanceUntilScreen("Fail"));
  // The service comes up before the second tap, and the application isn't told. It has to find it
  // by trying again.
  Serve(SampleService::Face::Live, port);
  Advance(5);
  Hand::Tap("Try again");
  Advance(0.2);
  EXPECT_TRUE(OpensAtLast());
}

TEST_F(StartTest, StaysClosedWhereTheRegionIsNotServed) {
  Serve();
  // A server in trouble leads to Fail, where one can try again. It must not be taken for a refusal
  // of the region.
  service->SetFaults({.path = "authorized.json", .status = 503, .times = 1});  // that says nothing of the region
  Launch(service->Url());
  ASSERT_TRUE(AdvanceUntilScreen("Fail"));
  // Has no count of times, so the refusal goes on. Now the answer is about the region, and another
  // screen is expected.
  service->SetFaults({.path = "authorized.json", .status = 403});
  Hand::Tap("Try again");
  ASSERT_TRUE(AdvanceUntilScreen("Region"));
  // Longer than a match may take to load, so that no time limit turns this screen into another
  // one.
  Advance(40);
  EXPECT_EQ(ShownScreen(), "Region");
}

TEST_F(StartTest, TheServerHearsThatAMatchWasWatchedAndLeft) {
  Serve();
  // The first delivery fails, so the events in it have to be kept and sent again.
  service->SetFaults({.path = "analytics", .times = 1});
  Launch(service->Url());
  ASSERT_TRUE(AdvanceUntil([&] { return IsPlaying(); }));
  // Twelve events, of which the first and the last are looked for below: "Event 0" and "Event 11".
  for (int i = 0; i < 12; ++i) Analytics::LogEvent("Event " + std::to_string(i));
  ASSERT_TRUE(AdvanceUntil([&] {
    // Goes on logging while it waits, so that further batches fill up and are sent. How often that
    // happens isn't known, so this event isn't counted below.
    Analytics::LogEvent("Later event");
    return !service->Reports().empty();
  }));
  Screen::Current().Quit();
  // Logged after the application was told to quit. Finish has to take it along, and the test waits
  // until that task is over.
  Analytics::LogEvent("Last event");
  const Task<> reports = Analytics::Finish();
  ASSERT_TRUE(AdvanceUntil([&] { return !reports.IsRunning(); }));

  std::vector<std::string> names;
  // The events may be spread over several reports, so the names of them all are put together
  // before they are counted.
  for (const std::string& text : service->Reports()) {
    const Value report = ParseJson(text);
    for (const Value& entry : report["entries"].Items()) names.push_back(entry["name"].AsText());
  }
  for (const char* name : {"Event 0", "Event 11", "Last event", "Quillmar_Live"}) {
    // Exactly one of each: none would mean that the failed delivery was lost, and two that it was
    // sent once more although it had arrived.
    EXPECT_EQ(std::ranges::count(names, name), 1) << name;
  }
}

TEST_F(StartTest, GoesOnWithDeliveredTextsWhenAPortalAnswers) {
  Serve();
  // The request succeeds, but what comes is no list of texts, as from the sign-in page of a public
  // network. The status alone therefore can't decide whether texts have been loaded.
  service->SetFaults({.path = "Translations", .status = 200});  // an empty page
  Launch(service->Url());
  EXPECT_TRUE(AdvanceUntil([&] { return IsPlaying(); }));
}

/// What a document of the remote configuration is for, if it is for anything that the start can't do without.
TEST_F(StartTest, NeedsOnlyTheDocumentsThatNameAMatchAndAMode) {
  Serve();
  // These three are taken away first and stay away in the first attempt. The code below has to
  // name the trouble with the paths all the same.
  for (const char* document : {"modules", "synchroSettings", "matchDependantInfos"}) {
    service->SetDocument(std::string("orlaxConfig/tennis/config/") + document, std::nullopt);
  }
  service->SetDocument("orlaxConfig/tennis/config/paths", std::nullopt);
  Launch(service->Url());
  ASSERT_TRUE(AdvanceUntilScreen("Fail"));
  EXPECT_EQ(ErrorCodeManager::Instance()->CurrentStatusErrorCode(), "DATABASE-002");

  service->RestoreDocuments();
  // Everything else was restored in the line before, so in this attempt the missing mode settings
  // alone are to blame.
  service->SetDocument("orlaxConfig/tennis/config/modeSettings", std::nullopt);
  Hand::Tap("Try again");
  // The screen of the first failure may still stand right after the tap. A phase shows that the
  // new attempt has come further, so that the next Fail is its own.
  ASSERT_TRUE(AdvanceUntil([&] { return !phases.empty(); }));
  ASSERT_TRUE(AdvanceUntil([&] { return ShownScreen() == "Fail"; }));  // at once, not when time has run out
}

/// For streams that only know where people stand.
class SignsTest : public Application, public testing::WithParamInterface<bool> {};

// Signs in place of athletes, for either service. It reads the name on each sign and checks that
// the sign stands where a player could be.
TEST_P(SignsTest, StandForPlayersWhenTheConfigurationWantsThem) {
  isOdd = GetParam();
  Serve();
  service->SetField("orlaxConfig/tennis/config/lifeSaverOptions", "trackingOptions.playerPrefabId", "ConeWithImage");
  Launch(service->Url());
  ASSERT_TRUE(AdvanceUntil([&] { return IsPlaying(); }));
  // Is called in each poll, so its checks of the places hold for the whole time of waiting and not
  // only for the end. A player without a sign gives a list that can't match, and no access through
  // null.
  const auto names = [] {
    std::vector<std::string> read;
    for (const auto& player : Builder<TrackingPlayersController>::GetInstance("3D")->PlayersOnPitch) {
      const auto sign = player.As<KrondoTrackingPlayer>();
      if (!sign) return std::vector<std::string>{"no sign"};
      read.push_back(sign->Score->Text());
      const Vector3 place = sign->Object().Position();
      // More than 2 and less than 20 units from the net, and on the ground. A sign that was never
      // moved would stand at 0 and fails.
      EXPECT_TRUE(std::abs(place.x) > 2 && std::abs(place.x) < 20 && place.y == 0)
          << "nobody plays at " << place.x << ", " << place.y << ", " << place.z;
    }
    // The order of the players on the pitch isn't fixed, so the names are sorted before they are
    // compared.
    std::ranges::sort(read);
    return read;
  };
  // The result is not used on purpose: if time runs out, the comparison in the next line fails and
  // prints the names that were read.
  PlayUntil([&] { return names() == PlayerNames(); });  // the last lineup may come late
  EXPECT_EQ(names(), PlayerNames());
  if (!isOdd) LookAround("with signs for players");
}

// Turns the bool into words, so that a failed run tells which service it was.
INSTANTIATE_TEST_SUITE_P(, SignsTest, testing::Bool(),
                         [](const auto& p_info) { return p_info.param ? "OfAnotherService" : "OfTheSample"; });

/// For those who sit before the real players.
TEST_F(StartTest, DrawsNobodyAndNoBallInAStadiumUnlessATesterWantsThem) {
  Serve();
  const char* options = "orlaxConfig/tennis/config/lifeSaverOptions";
  service->SetField(options, "trackingOptions.playerPrefabId", "InvisibleStadium");
  service->SetField(options, "trackingOptions.ballPrefabId", "InvisibleStadium");
  // The menu that is opened further below is there for testers only, so this device has to count
  // as one from the start.
  service->SetField(options, "otherOptions.isDebugDevice", true);
  Launch(service->Url());
  // Checks the ball and each player for the same answer, once before and once after the tester's
  // change. It waits until the ball is on the court, so that there is something that could be
  // seen.
  const auto expect = [this](bool p_areSeen) {
    const auto players = [] { return Builder<TrackingPlayersController>::GetInstance("3D"); };
    const auto ball = [&] { return players()->TryGetCurrentBall(); };
    ASSERT_TRUE(PlayUntil([&] { return IsPlaying() && ball() && ball()->IsOnPitch(); }, 60));
    const auto isSeen = [](const Component& p_entity) {
      const auto meshes = p_entity.Object().GetComponentsInTree<MeshRenderer>();
      // The entities exist and move in either case; what differs is whether a renderer has a mesh
      // to draw.
      return std::ranges::any_of(meshes, [](const auto& p_mesh) { return p_mesh->mesh != nullptr; });
    };
    EXPECT_EQ(isSeen(*ball()), p_areSeen);
    for (const auto& player : players()->PlayersOnPitch) EXPECT_EQ(isSeen(*player), p_areSeen) << player->PlayerId();
  };
  expect(false);
  for (const char* step : {"Debug", "Settings", "Court"}) ASSERT_TRUE(Tap(step));
  const Vector2 size{static_cast<float>(Screen::Current().Width()), static_cast<float>(Screen::Current().Height())};
  for (const Hand::Target& target : Hand::Targets()) {
    // Goes by the object's name, as the same switch is there more than once and all of them have
    // to be turned on.
    if (target.object->Name() != "Shown") continue;
    // Turns the target's pixels into shares of the screen with the vertical axis reversed. On a
    // screen of 800 by 400, (200, 100) becomes (0.25, 0.75).
    Hand::Tap(Vector2(target.place.x / size.x, 1 - target.place.y / size.y));
    Play(0.5);
  }
  expect(true);
}

TEST_F(StartTest, WaitsForAMatchThatIsNotOpenUntilItOpens) {
  Serve();
  const std::string word = "accessibility.status.default";
  service->SetField(service->MatchPath(), word, "live-upcoming");
  Launch(service->Url());
  // Waits for a screen, and then makes sure that it stays and that the start went no further than
  // its first phase. A time limit that ran on behind the screen would show in these 40 seconds.
  const auto expect = [&](const char* p_screen) {
    ASSERT_TRUE(AdvanceUntil([&] { return ShownScreen() == p_screen; })) << p_screen;
    Advance(40);  // longer than a match may take to load
    EXPECT_EQ(ShownScreen(), p_screen);
    EXPECT_EQ(phases, std::vector{LoadingPhase::PreLoading});
  };
  expect("Too early");
  // Changes from one reason for waiting to another without a new launch, so the screen has to
  // follow the document.
  service->SetField(service->MatchPath(), word, "not-covered");
  expect("Blocked");
  service->RestoreDocuments();
  // The players may sit in a changeover by now.
  ASSERT_TRUE(AdvanceUntil([&] { return phases.back() == LoadingPhase::StartMainExperience; }));
  Advance(0.5);
  EXPECT_TRUE(CanTap("Timeline")) << "the buttons have gone before anybody saw them";
}

TEST_F(StartTest, WaitsForARecordingThatHasYetToBegin) {
  Serve();
  // Makes the manifest that the service would give at the present moment. It is a function because
  // time has passed when it is needed for the second time.
  const auto recording = [this] {
    const auto file = sample::TrackingFiles().Find(service->Match(), true, "manifest.yaml", clock.WallMilliseconds());
    return ParseYaml(file.value()).front();
  };
  Value none = recording();
  // A start of 0 stands for a recording that hasn't begun. The rest of the manifest stays as it
  // is, so that it can be read without error.
  none.Set("start", 0);
  const std::string stream = service->MatchPath() + "/externalData/config/trackingStreams/stream3D";
  service->SetField(stream, "manifest", none);
  Launch(service->Url());
  ASSERT_TRUE(AdvanceUntilScreen("Too early"));
  Play(40);  // longer than a match may take to load
  EXPECT_EQ(ShownScreen(), "Too early");
  EXPECT_EQ(phases, std::vector{LoadingPhase::PreLoading});
  // Once a manifest with a real start arrives in the document, the application has to go on by
  // itself; nothing is tapped.
  service->SetField(stream, "manifest", recording());
  EXPECT_TRUE(PlayUntil([&] { return IsPlaying(); }));
}

// The sport is empty for tennis, which Launch opens when it is given none.
struct AheadCase {
  const char* name;
  const char* match;
  std::optional<Sport> sport;
  bool hasStreams;  // in its documents, though without their files
};

class AheadTest : public Application, public testing::WithParamInterface<AheadCase> {};

TEST_P(AheadTest, WaitsForARecordingThatNobodyKnowsYet) {
  const auto& [name, match, sport, hasStreams] = GetParam();
  Serve({.face = SampleService::Face::Live, .moment = SampleService::Moment::BeforeMatch, .current = match});
  if (hasStreams) {
    // The documents name the streams, but each request for their files finds nothing.
    service->SetFaults({.path = "/tracking/", .status = 404});
  } else {
    // Keeps the path up to and with its last slash, so that the id of the case's own match can
    // follow: a/b/final gives a/b/ and then a/b/football.
    const std::string path = service->MatchPath(), matches = path.substr(0, path.rfind('/') + 1);
    for (const char* stream : {"default", "stream3D", "streamRally"}) {
      service->SetDocument(matches + match + "/externalData/config/trackingStreams/" + stream, std::nullopt);
    }
  }
  Launch(service->Url(), sport);
  ASSERT_TRUE(AdvanceUntilScreen("Too early"));
  Play(10);
  EXPECT_EQ(ShownScreen(), "Too early");
  // Undoes both ways of hiding the recording, whichever the case used.
  service->SetFaults({});
  service->RestoreDocuments();
  EXPECT_TRUE(PlayUntil([&] { return ShownScreen().empty() && phases.back() == LoadingPhase::StartMainExperience; }));
}

// The names go into the test's name as they are, so they have to be unique and without spaces or
// hyphens.
INSTANTIATE_TEST_SUITE_P(, AheadTest,
                         testing::Values(AheadCase{"TennisWithoutFiles", "final", {}, true},
                                         AheadCase{"TennisWithoutStreams", "final", {}, false},
                                         AheadCase{"FootballWithoutFiles", "football", Sport::Football, true},
                                         AheadCase{"FootballWithoutStreams", "football", Sport::Football, false}),
                         [](const auto& p_info) { return p_info.param.name; });

TEST_F(StartTest, OpensTheMatchThatTheHostAsksFor) {
  Serve();
  const struct {
    const char* asked;  // hosts may have ids of their own
    const char* match;
    const char* player;
  } cases[] = {{"womens", "womens", "NAKAMURA"}, {"1001", "MS001", "HOLMQVIST"}};
  for (const auto& [asked, match, player] : cases) {
    // Has to be set before the launch, or the relaunch, that is to read it.
    HostApplication::Current().LaunchParameters["ORLAX_SDK_MATCH_ID"] = asked;
    if (const auto host = OrlaxSDKManager::Instance()) {
      host->ClearOnExit();  // and at once the next one
      host->LaunchFromMainApp();
    } else {
      Launch(service->Url());
    }
    ASSERT_TRUE(AdvanceUntil([&] { return IsPlaying(); })) << asked;
    Advance(0.5);
    EXPECT_EQ(MatchData::Current().MatchId(), match);
    // The id alone might be right while the picture still belongs to the match before, so a
    // player's name has to be seen as well.
    EXPECT_TRUE(Eye::IsSeen(player)) << ReadScore();
    // The next round has phases of its own, and those of this one would stand before them.
    phases.clear();
  }
}

TEST_F(StartTest, OpensNoOtherMatchOfTheDayThanTheHostAsksFor) {
  Serve();
  service->SetField("orlaxConfig/tennis/config/paths", "matchConfigPath", "orlaxConfig/tennis/matches/events");
  // An id that isn't in the list must not lead to the first match in it, which would open the
  // wrong one without a word.
  HostApplication::Current().LaunchParameters["ORLAX_SDK_MATCH_ID"] = "unknown";
  Launch(service->Url());
  ASSERT_TRUE(AdvanceUntilScreen("Match not found"));
  HostApplication::Current().LaunchParameters["ORLAX_SDK_MATCH_ID"] = "final";  // the second one of the list
  OrlaxSDKManager::Instance()->ClearOnExit();
  OrlaxSDKManager::Instance()->LaunchFromMainApp();
  ASSERT_TRUE(AdvanceUntil([&] { return IsPlaying(); }));
  EXPECT_TRUE(AdvanceUntil([] { return Eye::IsSeen("HOLMQVIST"); })) << ReadScore();
}

// Without an id from the host the start fails with a code of its own. A second attempt has to read
// the launch parameters again and not keep the empty answer.
TEST_F(StartTest, WaitsForAHostThatNamesItsMatchLate) {
  Serve();
  service->SetField("orlaxConfig/tennis/config/paths", "matchIdSource", "parentAppUnsafe");
  Launch(service->Url());
  ASSERT_TRUE(AdvanceUntilScreen("Fail"));
  EXPECT_TRUE(Eye::IsSeen("Error code : DATABASE-003"));
  HostApplication::Current().LaunchParameters["ORLAX_SDK_MATCH_ID"] = "womens";
  Hand::Tap("Try again");
  ASSERT_TRUE(AdvanceUntil([&] { return IsPlaying(); }));
  EXPECT_EQ(MatchData::Current().MatchId(), "womens");
}

TEST_F(StartTest, TryingAgainBringsTextsThatWereMissed) {
  Serve();
  // Two troubles at once: the texts can't be had online, which the start survives, and the matches
  // can't be read, which stops it. The second is needed to get a button for trying again.
  service->SetFaults({.path = "/Translations/", .status = 404, .failingDocument = "orlaxConfig/tennis/matches"});
  Launch(service->Url());
  ASSERT_TRUE(AdvanceUntilScreen("Fail"));
  using Translations = TranslationsApiManager;
  // The texts that came with the application are in use. That must not count as done, or the next
  // attempt wouldn't ask for them again.
  EXPECT_EQ(Translations::TranslationsLoadingStatus(), Translations::LoadingStatus::LoadedLocal);
  service->SetFaults({});
  Hand::Tap("Try again");
  ASSERT_TRUE(AdvanceUntil([&] { return IsPlaying(); }));
  EXPECT_EQ(Translations::TranslationsLoadingStatus(), Translations::LoadingStatus::LoadedOnline);
}

TEST_F(StartTest, LeadsOutWhateverWasOpenWhenTheHostTookItAway) {
  Serve();
  Launch(service->Url());
  ASSERT_TRUE(PlayUntil([&] { return IsPlaying(); }));
  // Opens something over the match, which the host then takes away together with it.
  ASSERT_TRUE(Tap("Timeline"));
  const auto host = OrlaxSDKManager::Instance();
  host->ClearOnExit();
  service->SetFaults({.failingDocument = "orlaxConfig"});
  host->LaunchFromMainApp();
  ASSERT_TRUE(AdvanceUntilScreen("Fail"));
  Advance(0.5);
  // Whatever the timeline had put in the place of the way out must not be left over on the screen
  // of the failure.
  EXPECT_TRUE(CanTap("Exit"));
}

/// In the very moment in which a step of the start ends or begins, so that the step itself still goes on.
TEST_F(StartTest, StaysAwayWhenTheHostTakesItWhileItStarts) {
  Serve();
  Launch(service->Url());
  ASSERT_TRUE(PlayUntil([] { return OrlaxSDKManager::Instance() != nullptr; }));
  for (const std::string step : {"load translations : Done", "get match list : Done", "lineups : Started"}) {
    // Shared with the listener, which is stored outside and may be called after this round of the
    // loop has ended. A reference to a local variable would then lead nowhere.
    const auto isTaken = std::make_shared<bool>(false);
    const auto take = [step, isTaken](const std::string& p_line) {
      // Acts only once: after the relaunch the same line is logged again, and the application must
      // not be taken away a second time.
      if (*isTaken || p_line.find(step) == std::string::npos) return;
      *isTaken = true;
      // Runs from inside the logging of the step, so the step's own code goes on after everything
      // around it was cleared.
      OrlaxSDKManager::Instance()->ClearOnExit();
    };
    SequenceLogger::SetListeners(take, {});
    ASSERT_TRUE(PlayUntil([&] { return *isTaken; }));
    // Gives the rest of the interrupted step time to do harm before the next lines look for it.
    Play(1);
    EXPECT_EQ(Scenes::Current().Active().Name(), "BackgroundSceneForIOSSDK") << step;
    EXPECT_EQ(ShownScreen(), "Loading") << step;
    // If a receiver were left, the old match would go on loading beside the one that is launched
    // next.
    EXPECT_TRUE(Builder<DependantInfoManager>::GetAllInstances().empty()) << "the match goes on loading";
    // Begins the start from its first step again, so that the next line in the list comes by once
    // more.
    OrlaxSDKManager::Instance()->LaunchFromMainApp();
  }
  const auto isOpening = [&] { return !phases.empty() && phases.back() == LoadingPhase::PreStartMainExperience; };
  ASSERT_TRUE(AdvanceUntil(isOpening));  // for one frame
  OrlaxSDKManager::Instance()->ClearOnExit();
  Play(1);
  // The last phase is still the one before the start of the match, so the match didn't open after
  // it was taken away.
  EXPECT_TRUE(isOpening()) << "nobody sees that match";
  OrlaxSDKManager::Instance()->LaunchFromMainApp();
  EXPECT_TRUE(PlayUntil([&] { return IsPlaying(); }));
}

TEST_F(StartTest, GoesOnWhenThePhoneWasLockedWhileItConnects) {
  Serve();
  Launch(service->Url());
  ASSERT_TRUE(PlayUntil([] { return OrlaxSDKManager::Instance() != nullptr; }));
  bool wasLocked = false;
  // Locks the phone for ten minutes within a single log line, just as the connection begins. No
  // frame passes in between, so for the application the clock simply jumps.
  const auto lock = [&](const std::string& p_line) {
    if (wasLocked || p_line.find("init database : Started") == std::string::npos) return;
    wasLocked = true;
    Screen::Current().FocusChanged.Raise(false);
    clock.Advance(600);
    Screen::Current().FocusChanged.Raise(true);
  };
  SequenceLogger::SetListeners(lock, {});
  ASSERT_TRUE(PlayUntil([&] { return wasLocked; }));
  // The listener refers to variables of this test, so it is taken out as soon as it has done its
  // work.
  SequenceLogger::SetListeners({}, {});
  EXPECT_TRUE(PlayUntil([&] { return IsPlaying(); }));
}

TEST_F(StartTest, HidesAMatchThatIsBlockedWhileItLoads) {
  Serve(SampleService::Face::Live);
  service->SetFaults({.path = "manifest.yaml"});  // so that it goes on loading
  Launch(service->Url());
  // The tracking has been set up but can't be finished without its manifest. So the match is
  // blocked in the middle of loading.
  ASSERT_TRUE(AdvanceUntil([] { return TrackingApiManager::Instance()->TrackingIdExists("3D"); }));
  service->SetField(service->MatchPath(), "accessibility.status.default", "blocked");
  ASSERT_TRUE(AdvanceUntil([&] { return ShownScreen() == "Blocked"; }));
  service->SetFaults({});
  ASSERT_TRUE(AdvanceUntil([] {  // it is loaded all the same
    const auto clock = Builder<SynchroController>::GetInstance("3D");
    return clock && clock->MainTimestampController();
  }));
  // Neither the end of loading nor a time limit may take the place of the screen, so a minute goes
  // by after everything is there.
  Advance(60);
  EXPECT_EQ(ShownScreen(), "Blocked");
  // The match is loaded behind the screen but hasn't been opened. That waits for the documents to
  // be restored.
  EXPECT_EQ(phases, std::vector{LoadingPhase::PreLoading});

  service->RestoreDocuments();
  EXPECT_TRUE(AdvanceUntil([&] { return IsPlaying(); }));
}

TEST_F(StartTest, HidesAMatchThatIsBlockedJustAsItOpens) {
  Serve();
  Launch(service->Url());
  // Waits for the short moment between a finished loading and the start of the match, when the
  // loading screen is already on its way out.
  ASSERT_TRUE(AdvanceUntil([&] { return !phases.empty() && phases.back() == LoadingPhase::PreStartMainExperience; }));
  service->SetField(service->MatchPath(), "accessibility.status.default", "blocked");
  ASSERT_TRUE(AdvanceUntil([&] { return ShownScreen() == "Blocked"; }));
  Advance(1);
  EXPECT_EQ(ShownScreen(), "Blocked");
  service->RestoreDocuments();
  EXPECT_TRUE(AdvanceUntil([&] { return ShownScreen().empty(); }));

  // The two calls follow each other without a frame in between. The hiding that has begun must not
  // carry away the screen that is asked for after it.
  LoadingView::Instance()->HideLoading();  // at the last moment
  LoadingView::Instance()->ShowFailScreen(FailReason::MatchBlocked);
  Advance(1);
  EXPECT_EQ(ShownScreen(), "Blocked");
}

TEST_F(StartTest, ComesBackFromTheBackgroundAsOftenAsTheHostWants) {
  Serve();
  Launch(service->Url());
  std::vector<std::size_t> components;
  for (int round = 0; round < 4; ++round) {
    ASSERT_TRUE(AdvanceUntil([&] { return IsPlaying(); }));
    Advance(0.5);
    // Counted while the match is open and half a second after it began, so that the rounds can be
    // compared.
    components.push_back(Scenes::Current().FindAll<Component>(true).size());
    phases.clear();
    OrlaxSDKManager::Instance()->ClearOnExit();
    ASSERT_TRUE(AdvanceUntil([] { return Scenes::Current().Active().Name() == "BackgroundSceneForIOSSDK"; }));
    Advance(0.5);
    OrlaxSDKManager::Instance()->LaunchFromMainApp();
  }
  // The first round is left out, since it may come before things that are made once. The third and
  // the fourth have to equal the second: any growth means that leaving the match left something
  // behind.
  EXPECT_EQ(std::vector(components.begin() + 2, components.end()), std::vector(2, components[1]));
}

TEST_F(StartTest, ATesterChoosesAnotherRemoteConfiguration) {
  const TestFolder folder;
  // What the tester chooses is kept in files, so they go into a folder of this test and don't
  // reach other tests.
  Files::SetPersistentFolder(folder.path);
  Serve();
  service->SetField("orlaxConfig/tennis/config/lifeSaverOptions", "otherOptions.isDebugDevice", true);
  HostApplication::Current().LaunchParameters["ORLAX_SDK_MATCH_ID"] = "womens";
  Launch(service->Url());
  ASSERT_TRUE(AdvanceUntil([&] { return IsPlaying(); }));
  // Goes the tester's way through the menu to the scene where a suffix is entered. The text is set
  // in the field directly, and the button does the rest.
  const auto choose = [&](const std::string& p_suffix) {
    for (const char* button : {"Debug", "Settings", "Configuration", "Choose one"}) ASSERT_TRUE(Tap(button)) << button;
    ASSERT_TRUE(PlayUntil([] { return Scenes::Current().Find<CustomAppSceneManager>() != nullptr; }));
    Play(0.2);
    Scenes::Current().Find<CustomAppSceneManager>()->InputField->SetText(p_suffix);
    ASSERT_TRUE(Tap("Continue"));
  };
  choose("_none");
  ASSERT_TRUE(AdvanceUntilScreen("Fail"));
  // The warning tells that the chosen collection was really asked for. The failure alone could
  // have other reasons.
  EXPECT_EQ(CountLog("Remote config custom collection is empty (0 documents)", LogLevel::Warning), 1);
  phases.clear();
  choose("");
  EXPECT_TRUE(AdvanceUntil([&] { return IsPlaying(); }));
  // The host's match has to outlast both changes of the configuration.
  EXPECT_EQ(MatchData::Current().MatchId(), "womens");
}

TEST_F(StartTest, AMatchWithAnIntroductionBeginsWhenSomebodyWantsIt) {
  Serve();
  // This loading screen waits for a tap on its button even when the match is ready.
  loadingScreen = {true, "on-boarding"};
  Launch(service->Url());
  const auto canStart = [] { return CanTap("OnBoarding_Start_Button"); };
  ASSERT_TRUE(AdvanceUntil(canStart));
  Advance(2);
  LookAround("on-boarding");
  // Puts a much longer sentence into the labels that begin with "Drag", to see whether the layout
  // has room for it.
  for (const auto& label : Scenes::Current().FindAll<Label>()) {  // other languages need more words
    if (label->Text().starts_with("Drag"))
      label->SetText("Ziehen, um sich umzusehen; zwei Finger, um näher zu kommen.");
  }
  Advance(0.2);
  LookAround("on-boarding in a long language");
  // Though the match could be opened by now, no further phase may come before somebody taps.
  EXPECT_EQ(phases, std::vector{LoadingPhase::PreLoading});

  // Blocked and opened again while the introduction waits: its button has to come back, and the
  // match must not start by itself.
  service->SetField(service->MatchPath(), "accessibility.status.default", "blocked");
  ASSERT_TRUE(AdvanceUntil([&] { return ShownScreen() == "Blocked"; }));
  service->RestoreDocuments();
  ASSERT_TRUE(AdvanceUntil(canStart));
  Advance(1);
  Hand::Tap("OnBoarding_Start_Button");
  EXPECT_TRUE(AdvanceUntil([&] { return IsPlaying(); }));
}

TEST_F(StartTest, AClientBringsItsOwnLoadingScreen) {
  Serve();
  loadingScreen = {true, "bouncing-ball"};
  Launch(service->Url());
  ASSERT_TRUE(AdvanceUntil([] {
    const auto view = LoadingView::Instance();
    // The client's screen is put below the loading screen some time after the view exists, so both
    // are asked for in each poll.
    return view && view->LoadingScreen->FindChild("Bouncing ball");
  }));
  const auto view = LoadingView::Instance();
  // The client's screen takes the place of the usual one and doesn't lie over it, while the logo
  // stays.
  EXPECT_FALSE(view->UsualLoadingScreen->IsActive());
  EXPECT_TRUE(view->Logo->IsActive());
  EXPECT_TRUE(AdvanceUntil([&] { return IsPlaying(); }));
}

TEST_F(StartTest, SaysThatAMatchIsUnknown) {
  Serve();
  // The document is gone and not merely unreadable, so the screen has to say that there is no such
  // match. It has a way out.
  service->SetDocument(service->MatchPath(), std::nullopt);
  Launch(service->Url());
  EXPECT_TRUE(AdvanceUntilScreen("Match not found"));
  Advance(0.5);
  EXPECT_TRUE(CanTap("Exit"));
}

// Lets six attempts fail in the same way and counts the components and the running tasks after
// each, so that anything an attempt leaves behind shows as growth.
TEST_F(StartTest, LeavesNothingBehindWhenItIsTriedAgain) {
  Serve();
  service->SetFaults({.path = "/tracking/", .status = 503});
  Launch(service->Url());
  std::vector<std::size_t> components;
  std::vector<int> tasks;
  for (int attempt = 0; attempt < 6; ++attempt) {
    ASSERT_TRUE(AdvanceUntil([&] {
      if (ShownScreen() == "Fail") {  // on a busy machine an attempt may fail before it comes that far
        Hand::Tap("Try again");
        Advance(0.2);
      }
      // Makes sure that the attempt got as far as the tracking. One that failed earlier would have
      // made less, and the counts couldn't be compared.
      return TrackingApiManager::Instance()->TrackingIdExists("3D");
    }));
    // Long enough for the attempt to give up by itself, which the next line relies on.
    Advance(32);
    ASSERT_EQ(ShownScreen(), "Fail");
    Play(1);  // a report of how the application is used may still be on its way
    components.push_back(Scenes::Current().FindAll<Component>(true).size());
    tasks.push_back(Scheduler::Current().TaskCount());
    // After the last count the service is put right, before the tap, so that this attempt can
    // succeed.
    if (attempt == 5) service->SetFaults({});
    Hand::Tap("Try again");
    Advance(0.2);
  }
  // The first attempt also made what stays.
  EXPECT_EQ(std::vector(components.begin() + 2, components.end()), std::vector(4, components[1]));
  // Of six counts the last four have to equal the second. A task that goes on after its attempt
  // would add at least one each time.
  EXPECT_EQ(std::vector(tasks.begin() + 2, tasks.end()), std::vector(4, tasks[1]));
  EXPECT_TRUE(AdvanceUntil([&] {
    // An attempt may still fail on a busy machine although the service is well again, so it is
    // repeated as above.
    if (ShownScreen() == "Fail") {
      Hand::Tap("Try again");
      Advance(0.2);
    }
    return phases.back() == LoadingPhase::StartMainExperience;  // the players may sit in a changeover by now
  }));
}

}  // namespace
}  // namespace orlax
