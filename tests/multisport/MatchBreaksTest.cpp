/*
 * Takes a match through its pauses, from before the kickoff to full time, and checks the cards,
 * the scoreboard and the wait screen that are shown over it. A test opens the breaks, changes the
 * period through the shared match controllers, lets players come by tracking packets and moves the
 * test's clock. What the service tells is held in a Result, whose plain fields announce nothing,
 * so a test that alters them later raises OnMatchInfoChanged itself. The countdowns that are
 * checked fit a clock of fifteen minutes from the start of the break.
 */
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "engine/render/Drawing.h"
#include "foundation/RoutineManager.h"
#include "multisport/TeamColors.h"
#include "multisport/TeamStatisticsWorld.h"
#include "multisport/TwoTeamsScoreboard.h"
#include "multisport/breaks/HalftimeBreakAnimation.h"
#include "multisport/breaks/PregameBreakAnimation.h"
#include "multisport/offered/TeamTestPasses.h"
#include "screens/sports/MatchBreaks.h"
#include "screens/sports/ScoreboardTemplate.h"
#include "screens/sports/WaitScreen.h"
#include "support/Eye.h"
#include "support/PlainPlayers.h"
#include "tracking_api/TrackingApiManager.h"
#include "ui_kit/kit/Kit.h"
#include "ui_kit/translations/MivoLocalization.h"

namespace orlax {
namespace {

using Period = match::MatchInfosModel;

/// The live infos of a match, such as one that somebody has won.
struct Result final : ITwoTeamsMatchInfosController {
  // The pointer leads into this object, so a test can go on changing infos after it has handed the
  // object over, and whoever asks again gets the new values.
  const match::TwoTeamsMatchInfosModel* GetMatchInfos() const override { return &infos; }
  match::TwoTeamsMatchInfosModel infos;
};

/// Two teams whose players come onto the pitch when the test says so. The match clock follows the test's.
class MatchBreaksTest : public TeamStatisticsWorld {
 public:
  MatchBreaksTest() {
    SceneObject::Create("Routines").AddComponent<RoutineManager>();
    SceneObject::Create("Tracking").AddComponent<TrackingApiManager>();
    // The players are built for "3D", the same instance id that OpenBreaks gives to the breaks;
    // that is how both speak of the same pitch.
    players = Builder<TrackingPlayersController>::Build("3D", PlainPlayers("3D", SceneObject::Create("Root")));
  }

  void SendPlayers(int p_count) {
    const auto frame = std::make_shared<TrackingFrame>();
    // The ids run from "0" up, so a later call with a larger count brings the same players again
    // and adds new ones.
    for (int i = 0; i < p_count; ++i) {
      TrackingPacket packet;
      packet.id = std::to_string(i);
      packet.type = static_cast<int>(EntityType::Player);
      frame->items.push_back(std::move(packet));
    }
    players->OnPacketReceived(frame);
  }

  /// Who gets no packets leaves after half a second.
  void Watch(int p_players, double p_seconds) {
    // The packets are repeated every tenth of a second, well within the half second after which a
    // player would be taken as gone. A single SendPlayers followed by a long Advance leaves the
    // pitch empty.
    for (double time = 0; time < p_seconds; time += 0.1) SendPlayers(p_players), Advance(0.1);
  }

  /// When periods began, half-times if nothing else is told.
  void PutStarts(const std::vector<std::int64_t>& p_times, int p_period = Period::PERIOD_ID_HALF_TIME) {
    for (const std::int64_t start : p_times) {
      // The ids go on counting over several calls, so starts of different periods can be put in
      // one after the other without replacing each other.
      const std::string id = std::to_string(_starts.Count() + 1), time = Timestamp::FromMilliseconds(start).ToIso();
      _starts.Documents.emplace_back(id, Json("{'type': {'id': 17}, 'period': {'id': " + std::to_string(p_period) +
                                              "}, 'timestamp': '" + time + "'}"));
    }
    // The whole collection is handed over anew, with the starts of earlier calls in it.
    database->SetCollection(At("/events"), _starts);
  }

  /// With all breaks, from the present period on.
  BreakAnimations& OpenBreaks(int p_players = 22) {
    auto& breaks = AddMatchBreaks(SceneObject::Create("Overlay"));
    const auto infos = std::make_shared<BreakAnimationsInitInfos>();
    infos->instanceId = "3D";
    infos->players = p_players;
    // Every break that the overlay has is switched on, so Of finds a card for each of them that
    // can really open.
    for (const auto& entry : breaks._BreakAnimations) infos->animatedPeriodId.push_back(entry.PeriodId);
    // The time at opening is captured once, so the match stands at start when the breaks are
    // opened and from then on runs with the test's clock. Starts before the opening are given as
    // start minus their age.
    infos->synchroTimestamp = [this, opened = clock.Monotonic()] {
      return start + static_cast<std::int64_t>((clock.Monotonic() - opened) * 1000);
    };
    breaks.Init(infos);
    return breaks;
  }
  static void SetPeriod(int p_id) { TwoTeamsMatchInfosController::Current().PeriodId.SetValue(p_id); }
  template <class T>
  static T& Of(const BreakAnimations& p_breaks, int p_period) {
    // The entries are searched by period, and a period without a card throws, so that a test fails
    // here and not on an empty reference later. T has to fit the card: half-time and pre-game
    // cards have different classes.
    for (const auto& entry : p_breaks._BreakAnimations) {
      if (entry.PeriodId == p_period) return *entry.Animation.As<T>();
    }
    throw ArgumentError("no break for that period");
  }
  // The object of a break exists before and after its time; what comes and goes is its child
  // "Screen".
  static bool IsShown(const BreakAnimation& p_break) { return p_break.Object().FindChild("Screen")->IsActive(); }

  static constexpr std::int64_t start = 1'700'000'000'000;
  Ref<TrackingPlayersController> players;

 private:
  DataCollection _starts;
};

TEST_F(MatchBreaksTest, HalfTimeRunsDownUntilThePlayersComeBack) {
  const std::int64_t began = start - 270'000;  // four and a half minutes ago
  PutStarts({began});
  TwoTeamsMatchInfosController::Current().ScoreHome.SetValue(2);
  BreakAnimations& breaks = OpenBreaks();
  auto& halfTime = Of<HalftimeBreakAnimation>(breaks, Period::PERIOD_ID_HALF_TIME);
  EXPECT_FALSE(IsShown(halfTime));
  SetPeriod(Period::PERIOD_ID_HALF_TIME);
  // Eighteen players this early don't end the break: 4:30 of it have passed, and they may just be
  // walking off.
  SendPlayers(18);
  Advance(0.5);
  EXPECT_TRUE(IsShown(halfTime));
  EXPECT_EQ(halfTime._Score->Text(), "2 : 0");
  // 15:00 less 4:30 and the half second since leaves 10:29. Comparing the minutes alone keeps the
  // test free of the exact second.
  EXPECT_EQ(halfTime._Timer->Text().substr(0, 3), "10:");
  Advance(10);  // all players are still there
  EXPECT_TRUE(IsShown(halfTime));

  // This goes to the clock directly and skips 444 seconds at once. Together with the 280.5 before,
  // about 12:04 of the break are over and less than three minutes are left.
  clock.Advance(7.4 * 60);
  // Seventeen of 22 aren't enough for a return, eighteen are. The two seconds between them let the
  // seventeen leave again.
  SendPlayers(17);
  Advance(2);
  EXPECT_TRUE(IsShown(halfTime));
  SendPlayers(18);
  Advance(1);
  EXPECT_FALSE(IsShown(halfTime));
}

TEST_F(MatchBreaksTest, HalfTimeRunsDownFromAStartThatIsFiledUnderTheFirstPeriod) {
  // The start is filed under another period than the one that is shown, yet the countdown has to
  // be the same as in the test before.
  PutStarts({start - 270'000}, Period::PERIOD_ID_FIRST_PERIOD);
  const auto& halfTime = Of<HalftimeBreakAnimation>(OpenBreaks(), Period::PERIOD_ID_HALF_TIME);
  SetPeriod(Period::PERIOD_ID_HALF_TIME);
  Advance(0.5);
  EXPECT_TRUE(halfTime._TimerRoot->IsActive());
  EXPECT_EQ(halfTime._Timer->Text().substr(0, 3), "10:");
}

TEST_F(MatchBreaksTest, HalfTimeThatBeganBehindTheStatisticsEndsWithTheirReturn) {
  PutStarts({start - 270'000});
  BreakAnimations& breaks = OpenBreaks();
  // The period changes while the overlay is inactive, so the break can't open at that moment and
  // has to catch up once the overlay is active again.
  breaks.Object().SetActive(false);
  SetPeriod(Period::PERIOD_ID_HALF_TIME);
  Advance(1);
  breaks.Object().SetActive(true);
  Advance(1);
  const auto& halfTime = Of<HalftimeBreakAnimation>(breaks, Period::PERIOD_ID_HALF_TIME);
  EXPECT_TRUE(IsShown(halfTime));
  // 270 + 2 + 456 seconds make 12:08, again late enough for returning players to end the break.
  clock.Advance(7.6 * 60);
  Advance(1);
  SendPlayers(18);
  Advance(1);
  EXPECT_FALSE(IsShown(halfTime));
}

TEST_F(MatchBreaksTest, HalfTimeOfASmallerTeamEndsWithItsReturn) {
  PutStarts({start - 12 * 60'000 - 30'000});
  // Twelve are expected here instead of 22, so twelve are a full return; of 22 not even seventeen
  // would do.
  const auto& halfTime = Of<HalftimeBreakAnimation>(OpenBreaks(12), Period::PERIOD_ID_HALF_TIME);
  SetPeriod(Period::PERIOD_ID_HALF_TIME);
  Advance(3);
  EXPECT_TRUE(IsShown(halfTime));
  SendPlayers(12);
  Advance(1);
  EXPECT_FALSE(IsShown(halfTime));
}

/// Some last longer than the clock runs.
TEST_F(MatchBreaksTest, WhoComesAtTheEndOfAnIntermissionIsToldThatItGoesOnSoon) {
  // Sixteen minutes are more than the fifteen that the clock runs, so there is nothing left to
  // count down and the words about the restart take its place.
  PutStarts({start - 16 * 60'000});
  const auto& halfTime = Of<HalftimeBreakAnimation>(OpenBreaks(12), Period::PERIOD_ID_HALF_TIME);
  SetPeriod(Period::PERIOD_ID_HALF_TIME);
  Advance(3);
  EXPECT_TRUE(Eye::IsSeen(halfTime._RestartSoon->Text()));
  SendPlayers(12);
  Advance(1);
  EXPECT_FALSE(IsShown(halfTime));
}

TEST_F(MatchBreaksTest, AHalfTimeWithoutAClockGivesWayToThePlayers) {
  constexpr std::int64_t minute = 60'000;
  // None of these starts is one of a half-time, and the timer has to stay away. Taking the second
  // period's start for it would show a clock with a minute left.
  PutStarts({start - 27 * minute}, Period::PERIOD_ID_FIRST_PERIOD);
  PutStarts({start - 14 * minute}, Period::PERIOD_ID_SECOND_PERIOD);
  // The third quarter begins in half a minute, which the service knows already.
  PutStarts({start + minute / 2}, Period::PERIOD_ID_THIRD_PERIOD);
  const auto& halfTime = Of<HalftimeBreakAnimation>(OpenBreaks(), Period::PERIOD_ID_HALF_TIME);
  // The players are on the pitch before the break begins, so their presence alone says nothing
  // about a return.
  Watch(22, 1);
  SetPeriod(Period::PERIOD_ID_HALF_TIME);
  Watch(22, 20);
  EXPECT_TRUE(IsShown(halfTime)) << "they walk off";
  EXPECT_FALSE(halfTime._TimerRoot->IsActive());
  // The start of the third period, 30 seconds after the opening, passes during this stretch, from
  // second 21 to 41. That doesn't end the break either, and nine players are too few.
  Watch(9, 20);  // who warm up
  EXPECT_TRUE(IsShown(halfTime));
  // Twenty-two count as a return now because fewer were there in between; the same number kept the
  // break open above.
  Watch(22, 1);
  EXPECT_FALSE(IsShown(halfTime));
}

TEST_F(MatchBreaksTest, TheSecondIntermissionHasAClockOfItsOwn) {
  constexpr std::int64_t minute = 60'000;
  // A recording knows of a third one, too.
  PutStarts({start - 40 * minute, start - 3 * minute, start + 30 * minute});
  // The failure is set before the breaks open, so the first question for the starts goes wrong.
  database->error = "no connection";
  const auto& halfTime = Of<HalftimeBreakAnimation>(OpenBreaks(), Period::PERIOD_ID_HALF_TIME);
  SetPeriod(Period::PERIOD_ID_HALF_TIME);
  Advance(0.5);
  EXPECT_FALSE(halfTime._TimerRoot->IsActive());
  database->error.clear();
  // Nobody asks for the starts again from outside; the break has to try once more by itself. Then
  // 3:04 have passed and 11:55 are left.
  Advance(4);
  EXPECT_TRUE(halfTime._TimerRoot->IsActive());
  EXPECT_EQ(halfTime._Timer->Text().substr(0, 3), "11:");
}

TEST_F(MatchBreaksTest, EachPeriodHasItsOwnScreen) {
  BreakAnimations& breaks = OpenBreaks();
  const auto& penalties = Of<HalftimeBreakAnimation>(breaks, Period::PERIOD_ID_BEFORE_PENALTY_SHOOTOUT);
  SetPeriod(Period::PERIOD_ID_BEFORE_PENALTY_SHOOTOUT);
  // This card goes by time and not by players: it is still there after 29 seconds and gone after
  // 31, on an empty pitch. The minute that follows shows that it doesn't return while the period
  // stays the same.
  Advance(29);
  EXPECT_TRUE(IsShown(penalties));
  EXPECT_EQ(penalties._MainBreakAnimController->_Texts.front()->Text(), "PENALTIES");
  Advance(2);
  EXPECT_FALSE(IsShown(penalties)) << "whoever is on the pitch";
  Advance(60);
  EXPECT_FALSE(IsShown(penalties));

  const auto& before = Of<HalftimeBreakAnimation>(breaks, Period::PERIOD_ID_BEFORE_OVERTIME);
  SetPeriod(Period::PERIOD_ID_BEFORE_OVERTIME);
  Advance(1);
  EXPECT_TRUE(IsShown(before));
  // Here the change of period ends the card, long before its time would be up.
  SetPeriod(Period::PERIOD_ID_FIRST_PERIOD_OVERTIME);
  Advance(1);
  EXPECT_FALSE(IsShown(before));
}

TEST_F(MatchBreaksTest, TheGoalThatEndsTheMatchIsSeenFirst) {
  BreakAnimations& breaks = OpenBreaks();
  const auto& after = Of<BreakAnimation>(breaks, Period::PERIOD_ID_FULL_TIME);
  SendPlayers(1);
  // The scorer is told before the period changes. In the other order the card would open at once,
  // with nothing to hold it back.
  breaks.OnScorerChanged(*players->PlayersOnPitch.begin());
  SetPeriod(Period::PERIOD_ID_FULL_TIME);
  Advance(5);
  EXPECT_FALSE(breaks.IsShown.Value());
  // An empty scorer means that the celebration is over, and the card that waited opens without
  // another change of period.
  breaks.OnScorerChanged({});
  Advance(0.1);
  EXPECT_TRUE(IsShown(after));
}

TEST_F(MatchBreaksTest, BeforeAndAfterTheMatch) {
  const auto match = std::make_shared<Result>();
  // The kickoff is ten minutes after the opening.
  match->infos.kickoff.timestamp = Timestamp::FromMilliseconds(start + 600'000);
  match->infos.winner = "2";
  TwoTeamsMatchInfosController::Current().SetChildModelController(match);
  BreakAnimations& breaks = OpenBreaks();
  const auto& before = Of<PregameBreakAnimation>(breaks, Period::PERIOD_ID_PRE_GAME);
  SetPeriod(Period::PERIOD_ID_PRE_GAME);
  SendPlayers(11);  // who warm up, and stay
  Advance(1);
  EXPECT_TRUE(IsShown(before));
  // After 431 seconds 169 are left until the kickoff. The same eleven who didn't disturb the card
  // at the beginning are there when it goes.
  clock.Advance(430);
  SendPlayers(11);
  Advance(1);
  EXPECT_FALSE(IsShown(before));

  TwoTeamsMatchInfosController::Current().ScoreAway.SetValue(1);
  const auto& after = Of<PregameBreakAnimation>(breaks, Period::PERIOD_ID_FULL_TIME);
  SetPeriod(Period::PERIOD_ID_FULL_TIME);
  Advance(1);
  EXPECT_TRUE(IsShown(after));
  EXPECT_EQ(after._Score->Text(), "0 : 1");
  // The winner "2" is the away team, whose name keeps its full colour while the home team's fades
  // to a quarter.
  EXPECT_EQ(after._NameAway->GetColor().a, 1);
  EXPECT_EQ(after._NameHome->GetColor().a, 0.25f) << "who has lost";
}

TEST_F(MatchBreaksTest, TheCardBeforeTheMatchKnowsTheKickoffFromEitherDocument) {
  const auto match = std::make_shared<Result>();
  match->infos.kickoff.timestamp = Timestamp::FromMilliseconds(start);  // 22:13:20 in Greenwich
  // The kickoff comes from the static document here and from the live one in the test before; the
  // card has to read either.
  TwoTeamsStaticMatchInfosController::Current().SetChildModelController(match);
  const auto& before = Of<PregameBreakAnimation>(OpenBreaks(), Period::PERIOD_ID_PRE_GAME);
  // The text is there as soon as the breaks are open, before the period calls for the card.
  EXPECT_EQ(before._Time->Text(), "10:13 PM");
  SetPeriod(Period::PERIOD_ID_PRE_GAME);
  Advance(1);
  EXPECT_TRUE(IsShown(before));
  SendPlayers(22);  // they play already, but nobody has told it yet
  Advance(1);
  EXPECT_FALSE(IsShown(before));
}

TEST_F(MatchBreaksTest, NamesCanBeReadOnTheColourOfAnyTeam) {
  // Contrast is measured on what has been drawn, so drawing has to be started before the first
  // frame.
  Drawing::Current().Start();
  const auto match = std::make_shared<Result>();
  match->infos.winner = "2";
  TwoTeamsMatchInfosController::Current().SetChildModelController(match);
  auto& teams = TwoTeamsStaticMatchInfosController::Current();
  for (const unsigned color : TeamColors) {
    // Both teams get the same colour, so each name is tried on it, wherever the card places that
    // team.
    teams.Home.team = teams.Away.team = Color::Hex(color);
    BreakAnimations& breaks = OpenBreaks();
    for (const int period : {Period::PERIOD_ID_PRE_GAME, Period::PERIOD_ID_FULL_TIME}) {
      SetPeriod(period);
      for (int i = 0; i < 4; ++i) Frame(0.5);  // each one is drawn
      const auto& screen = Of<PregameBreakAnimation>(breaks, period);
      for (const auto& name : {screen._NameHome, screen._NameAway}) {
        // At full time the home team has lost and its faded name is left out; before the match
        // both names are measured.
        if (name->GetColor().a < 1) continue;  // who has lost
        EXPECT_GT(Eye::Contrast(*name), 2.8f) << std::hex << color << " " << name->Text() << " in period " << period;
      }
    }
    breaks.Object().Destroy();
    // New breaks start from the present period. Without this step the next ones would open in full
    // time, left over from the last round.
    SetPeriod(Period::PERIOD_ID_FIRST_PERIOD);
    Frame(0.5);
  }
}

TEST_F(MatchBreaksTest, TheWinnersLightSpreadsBehindHisCrestHoweverAPhoneIsHeld) {
  Drawing::Current().Start();
  const auto match = std::make_shared<Result>();
  match->infos.winner = "2";
  TwoTeamsMatchInfosController::Current().SetChildModelController(match);
  TwoTeamsStaticMatchInfosController::Current().Away.team = Color::White();
  const auto& card = Of<PregameBreakAnimation>(OpenBreaks(), Period::PERIOD_ID_FULL_TIME);
  SetPeriod(Period::PERIOD_ID_FULL_TIME);
  // The first pair fixes the type, so the second can be written in bare braces.
  for (const auto& [width, height] : {std::pair(844, 390), {390, 844}}) {
    Screen::Current().SetSize(width, height);
    for (int i = 0; i < 4; ++i) Frame(0.5);
    const Image picture = Drawing::Current().Capture();
    const SceneObject& crest = card._LogoAway->Object();
    // Place and size are read anew in each round, after the frames, because turning the screen
    // moves and scales the crest.
    const Vector3 middle = crest.Position();
    // Half a width reaches the edge of the crest, so three quarters of it lie outside, where the
    // light has to be seen.
    const float radius = 0.75f * card._LogoAway->GetRectangle().Width() * crest.WorldScale().x;
    int edges = 0;
    // The samples run over the upper half circle, one for each degree. Starting with -1 keeps the
    // first of them from counting as an edge.
    for (int degrees = 0, wasLight = -1; degrees <= 180; ++degrees) {
      const float angle = static_cast<float>(degrees) * 3.14159f / 180;
      const auto x = static_cast<int>(middle.x + radius * std::cos(angle));
      const auto y = static_cast<int>(middle.y + radius * std::sin(angle));
      // Screen heights count from below and rows of the picture from above, so y is turned round.
      const int isLight = picture.ColorAt(x, picture.height - 1 - y).g > 0.9f ? 1 : 0;
      edges += wasLight >= 0 && isLight != wasLight ? 1 : 0;
      wasLight = isLight;
    }
    // More than eight changes mean several separate rays; an even glow or a plain background would
    // give hardly any.
    EXPECT_GT(edges, 8) << "between light and dark, over the crest at " << width;
  }
}

TEST_F(MatchBreaksTest, OnlyAWinnerWhomTheMatchNamesShines) {
  const auto match = std::make_shared<Result>();
  auto& live = TwoTeamsMatchInfosController::Current();
  live.SetChildModelController(match);
  const auto& card = Of<PregameBreakAnimation>(OpenBreaks(), Period::PERIOD_ID_FULL_TIME);
  SetPeriod(Period::PERIOD_ID_FULL_TIME);
  // The home team leads by two, but the score alone names no winner: with "draw" both names stay
  // at full strength, and not before "1" does the away team fade.
  live.ScoreHome.SetValue(2);
  for (const auto& [winner, home, away] : {std::tuple("", 1.0f, 1.0f), {"draw", 1, 1}, {"1", 1, 0.25f}}) {
    match->infos.winner = winner;
    live.OnMatchInfoChanged.Raise(match->infos);
    EXPECT_EQ(card._NameHome->GetColor().a, home) << winner;
    EXPECT_EQ(card._NameAway->GetColor().a, away) << winner;
  }
}

TEST_F(MatchBreaksTest, TheBoardAndTheCardsTakeUpCorrectedTeams) {
  auto& board = AddTwoTeamsScoreboard(Kit::ScreenOn(SceneObject::Create("Score"), 0));
  board.Initialize(MainViewOptions("3D"));
  const auto& card = Of<PregameBreakAnimation>(OpenBreaks(), Period::PERIOD_ID_PRE_GAME);
  const auto match = std::make_shared<Result>();
  match->infos.home.shortName = "Harbour";
  auto& teams = TwoTeamsStaticMatchInfosController::Current();
  // Board and card are built already at this point, so the new names and colours have to reach
  // them as changes.
  teams.SetChildModelController(match);
  teams.Home.team = Color::Hex(0xc8102e);
  // The colour is a plain field that tells nobody of its change, so the event has to be raised
  // after it is set.
  teams.TeamsChanged.Raise();
  const auto& side = board.View.As<TwoTeamsScoreboardView>()->_Home;
  EXPECT_EQ(side.TeamCode->Text(), "Harbour");
  EXPECT_EQ(side.TeamColor->GetColor(), teams.Home.team);
  EXPECT_EQ(card._NameHome->Text(), "Harbour");
  EXPECT_EQ(card._BackgroundHome->GetColor(), teams.Home.team);
}

/// The badge has no other words.
TEST_F(MatchBreaksTest, OnlyASuspendedMatchIsCalledSuspended) {
  auto& board = AddTwoTeamsScoreboard(Kit::ScreenOn(SceneObject::Create("Score"), 0));
  board.Initialize(MainViewOptions("3D"));
  board.Show(false);
  // Upper and lower case make no difference. Suspended and other states take turns, so the badge
  // has to go as well as come.
  for (const auto& [status, isSuspended] :
       {std::pair("Suspended", true), {"", false}, {"SUSPENDED", true}, {"Postponed", false}, {"Abandoned", false}}) {
    TwoTeamsMatchInfosController::Current().ExceptionalStatus.SetValue(status);
    Advance(1.5);
    EXPECT_EQ(Eye::IsSeen("SUSPENDED"), isSuspended) << status;
  }
}

TEST_F(MatchBreaksTest, ABreakThatNobodyKnowsHasTheNameThatTheMatchGivesIt) {
  const auto match = std::make_shared<Result>();
  // The name is set before the breaks open and before the controller gets the result, so no event
  // is needed for it.
  match->infos.period.name = "End of the first quarter";
  TwoTeamsMatchInfosController::Current().SetChildModelController(match);
  const auto& other = Of<HalftimeBreakAnimation>(OpenBreaks(), Period::PERIOD_ID_OTHER_BREAK);
  // A known period of play must not open the card for other breaks.
  SetPeriod(Period::PERIOD_ID_FIRST_PERIOD);
  Advance(1);
  EXPECT_FALSE(IsShown(other));
  // A number for which no card is registered falls to PERIOD_ID_OTHER_BREAK. A minute later the
  // card still stands, unlike the one before penalties, which leaves by itself after about half a
  // minute.
  constexpr int unknown = 21;
  SetPeriod(unknown);
  Advance(60);
  EXPECT_TRUE(IsShown(other)) << "the pitch is still empty";
  EXPECT_EQ(other._MainBreakAnimController->_Texts.front()->Text(), "End of the first quarter");
  SetPeriod(Period::PERIOD_ID_SECOND_PERIOD);
  Advance(1);
  EXPECT_FALSE(IsShown(other));
}

TEST_F(MatchBreaksTest, PenaltiesStandBelowTheResultThatTheyDecided) {
  const auto match = std::make_shared<Result>();
  auto& live = TwoTeamsMatchInfosController::Current();
  live.SetChildModelController(match);
  live.ScoreHome.SetValue(2);
  live.ScoreAway.SetValue(2);
  const auto& after = Of<PregameBreakAnimation>(OpenBreaks(), Period::PERIOD_ID_FULL_TIME);
  SetPeriod(Period::PERIOD_ID_FULL_TIME);
  // No shootout has been told yet, so the line for it stays hidden, though the score is level.
  EXPECT_FALSE(after._Shootout->Object().IsActive());
  // The counts of the shootout arrive as texts in the match infos and not through the score
  // values, so the result above them remains 2 : 2.
  match->infos.home.penaltyShootout.score = "4";
  match->infos.away.penaltyShootout.score = "3";
  live.OnMatchInfoChanged.Raise(match->infos);
  Advance(1);
  EXPECT_EQ(after._Score->Text(), "2 : 2");
  EXPECT_TRUE(after._Shootout->Object().IsActive());
  EXPECT_EQ(after._Shootout->Text(), "PENALTIES 4 : 3");
}

TEST_F(MatchBreaksTest, AShootoutIsCountedWhileItGoesOn) {
  const auto match = std::make_shared<Result>();
  auto& live = TwoTeamsMatchInfosController::Current();
  live.SetChildModelController(match);
  // The period is set before the board is built, so the board has to look at the present state and
  // not wait for a change.
  SetPeriod(Period::PERIOD_ID_PENALTY_SHOOTOUT);
  auto& board = AddTwoTeamsScoreboard(Kit::ScreenOn(SceneObject::Create("Score"), 0));
  board.Initialize(MainViewOptions("3D"));
  // Two rounds show that the count follows each message and isn't taken just once.
  for (const char* home : {"0", "1"}) {
    match->infos.home.penaltyShootout.score = home;
    match->infos.away.penaltyShootout.score = "0";
    live.OnMatchInfoChanged.Raise(match->infos);
    EXPECT_EQ(board.View.As<TwoTeamsScoreboardView>()->_TimerText->Text(), "PENALTIES " + std::string(home) + " : 0");
  }
  live.FormattedTime.SetValue("120:00");
  EXPECT_EQ(board.View.As<TwoTeamsScoreboardView>()->_TimerText->Text(), "120:00")
      << "what the service tells comes first";
}

TEST_F(MatchBreaksTest, TheResultHasTheGoalThatComesWithTheWhistle) {
  const auto match = std::make_shared<Result>();
  auto& live = TwoTeamsMatchInfosController::Current();
  live.SetChildModelController(match);
  const auto& after = Of<PregameBreakAnimation>(OpenBreaks(), Period::PERIOD_ID_FULL_TIME);
  // The card opens while the score is still 0 : 0. The goal that arrives after it has to change
  // the text of a card that is already shown.
  SetPeriod(Period::PERIOD_ID_FULL_TIME);  // as the receiver does, first of all
  live.ScoreAway.SetValue(1);
  live.OnMatchInfoChanged.Raise(match->infos);
  EXPECT_EQ(after._Score->Text(), "0 : 1");
}

TEST_F(MatchBreaksTest, ABreakEndsBehindTheStatisticsToo) {
  BreakAnimations& breaks = OpenBreaks();
  for (const int period : {Period::PERIOD_ID_HALF_TIME, Period::PERIOD_ID_PRE_GAME}) {
    SetPeriod(period);
    Advance(2);
    // The break is open when the overlay becomes inactive, and the period that would end it
    // changes behind its back. On return it has to be gone within a tenth of a second.
    breaks.Object().SetActive(false);
    SetPeriod(Period::PERIOD_ID_SECOND_PERIOD);
    Advance(1);
    breaks.Object().SetActive(true);
    Advance(0.1);
    EXPECT_FALSE(IsShown(Of<BreakAnimation>(breaks, period))) << period;
  }
}

TEST_F(MatchBreaksTest, FitsAPhoneThatIsTurned) {
  BreakAnimations& breaks = OpenBreaks();
  for (const int period : {Period::PERIOD_ID_HALF_TIME, Period::PERIOD_ID_PRE_GAME}) {
    // Each card opens on the wide screen and is turned while it is shown, so a layout that is
    // worked out once at opening would fail.
    Screen::Current().SetSize(844, 390);
    SetPeriod(period);
    Advance(3);
    Screen::Current().SetSize(390, 844);
    Advance(0.1);
    for (const auto& picture : Of<BreakAnimation>(breaks, period).Object().GetComponentsInTree<Picture>()) {
      if (picture->Name() != "Crest") continue;
      // The width is in the crest's own units; the world scale brings it to pixels, and half of it
      // on either side of the middle has to lie between 0 and 390.
      const float half = picture->GetRectangle().Width() * picture->Object().WorldScale().x / 2;
      EXPECT_GT(picture->Object().Position().x - half, 0) << period;
      EXPECT_LT(picture->Object().Position().x + half, 390) << period;
    }
  }
}

TEST_F(MatchBreaksTest, WordsCanBeReadInEveryLanguage) {
  BreakAnimations& breaks = OpenBreaks();
  for (const auto& canvas : breaks.Object().GetComponentsInTree<Canvas>(true)) canvas->SetMirrored(true);
  for (const int period : {Period::PERIOD_ID_HALF_TIME, Period::PERIOD_ID_PRE_GAME}) {
    SetPeriod(period);
    Advance(3);
    for (const auto& label : Of<BreakAnimation>(breaks, period).Object().GetComponentsInTree<Label>()) {
      // A label on a mirrored canvas has to be mirrored once more, with a negative scale, to read
      // the right way round. Where the canvas isn't mirrored the scale has to stay positive.
      EXPECT_EQ(Canvas::IsMirroredAt(label->Object()), label->Object().WorldScale().x < 0) << label->Text();
    }
  }
}

TEST_F(MatchBreaksTest, TheWaitScreenCoversGapsOfAHighlight) {
  SceneObject& root = SceneObject::Create("Visualisations");
  auto& highlights = SceneObject::Create("Highlights").AddComponent<HighlightsAnimations>();
  highlights._HighlightAnimationControllerTemplate = HighlightWaitScreen;
  highlights.Init("3D", root);
  // The root starts empty, so its first child is the wait screen that the highlights put there.
  const auto isShown = [&] { return root.Child(0).FindChild("Screen")->IsActive(); };
  const auto play = [&](double p_seconds) { Watch(2, p_seconds); };
  Advance(30);
  EXPECT_FALSE(isShown()) << "nothing has been played yet";
  play(0.2);
  // The last packet came a tenth before the end of play, so 0.4 seconds have passed without one.
  // The next step makes it 0.7 and the screen appears.
  Advance(0.3);
  EXPECT_FALSE(isShown());
  Advance(0.3);
  EXPECT_TRUE(isShown());
  // Frames are back, but half a second of them isn't enough to take the screen away; 1.7 seconds
  // in all are.
  play(0.5);  // it stays for a second
  EXPECT_TRUE(isShown());
  play(1.2);
  EXPECT_FALSE(isShown());

  // Only who waits for long is told why.
  const auto isTold = [&] {
    const auto labels = root.GetComponentsInTree<Label>();
    // The label is looked up by its words. If there is none, the comparison with the end stops
    // before anything is read from it. Being there isn't enough: the group over it has to be
    // nearly opaque.
    const auto why = std::ranges::find(labels, "We've lost sight of the players", &Label::Text);
    return why != labels.end() && CanvasGroup::Over((*why)->Object()).alpha > 0.9f;
  };
  Advance(5);
  EXPECT_FALSE(isTold());
  // Five seconds into the gap nothing is explained, after twelve it is.
  Advance(7);
  EXPECT_TRUE(isTold());
  play(2);
  // If the waiting time were added up over gaps, twelve and two seconds would show the words at
  // once.
  Advance(2);
  EXPECT_FALSE(isTold()) << "the next gap begins anew";
  play(2);

  // A pause in a gap uncovers the pitch; going on covers it again.
  Advance(1);
  // The screen covered the pitch already when the pause came, so the pause has to take it away and
  // not merely keep it from appearing.
  players->TrackingPlayPauseEvent.Raise(false);
  Advance(2);
  EXPECT_FALSE(isShown());
  players->TrackingPlayPauseEvent.Raise(true);
  Advance(0.5);
  EXPECT_TRUE(isShown());

  // While a person chooses, it stays, though frames come.
  highlights.ShowSelectNextHighlightAnim();
  play(2);
  EXPECT_TRUE(isShown());
  highlights.HideSelectNextHighlightAnim();
  play(1);
  EXPECT_FALSE(isShown());
}

TEST_F(MatchBreaksTest, TheWaitScreenHasTheTeamsWhereTheScoreHasThem) {
  const HighlightAnimationController& wait = HighlightWaitScreen.Make();
  wait.Object().FindChild("Screen")->SetActive(true);
  for (const char* language : {"English", "Arabic"}) {
    MivoLocalization::SetCurrentLanguage(language);
    // Setting the language doesn't rely on anybody noticing; the event is raised so that a screen
    // that exists already takes it up.
    MivoLocalization::OnLocalizationChanged().Raise();
    // Arabic is written from right to left and may turn a layout round, but the home crest has to
    // stay on the left as in the score.
    const auto left = [](const Ref<Picture>& p_crest) { return p_crest->GetRectangle().WorldCorners()[0].x; };
    EXPECT_LT(left(wait._HomeLogo), left(wait._AwayLogo)) << language;
  }
}

TEST_F(MatchBreaksTest, TheLogTellsOfTheChosenTeamsPasses) {
  Put("teamStats/live/items/1", "{'global': {'pass': {'total': 412}}}");
  Put("teamStats/live/items/2", "{'global': {'pass': {'total': 97}}}");
  const Template<VisualizationController> passes("Passes", [](SceneObject& p_root) -> VisualizationController& {
    return p_root.AddComponent<VisualizationControllerTeamTestPasses>();
  });
  auto& visualization = Open(passes);
  visualization.ChangeTeamSelected(Team(true));
  Advance(0.1);
  // The other team replaces the first, so the change to 413 that follows must not reach the log.
  // Each count of one also shows that no value was logged twice.
  visualization.ChangeTeamSelected(Team(false));
  Advance(0.1);
  Put("teamStats/live/items/1", "{'global': {'pass': {'total': 413}}}");  // nobody asks any more
  Frame();
  EXPECT_EQ(CountLog("TOTAAAAAL412"), 1);
  EXPECT_EQ(CountLog("TOTAAAAAL97"), 1);
  EXPECT_EQ(CountLog("TOTAAAAAL413"), 0);
}

TEST_F(MatchBreaksTest, TheScoreboardFollowsTheMatchBeforeItIsShown) {
  auto& match = TwoTeamsMatchInfosController::Current();
  match.ScoreHome.SetValue(2);
  match.FormattedTime.SetValue("38:12");
  auto& board = AddTwoTeamsScoreboard(Kit::ScreenOn(SceneObject::Create("Score"), 0));
  board.Initialize(MainViewOptions("3D"));
  const auto& view = *board.View.As<TwoTeamsScoreboardView>();
  // The three texts are joined without a gap: "2", "0" and "38:12". The values were set before the
  // board existed, so it has to fetch them when it is initialized.
  EXPECT_EQ(view._Home.ScoreText->Text() + view._Away.ScoreText->Text() + view._TimerText->Text(), "2038:12");
  match.FormattedTime.SetValue("");
  EXPECT_FALSE(view._TimerText->Object().IsActive()) << "nobody plays yet";
  const auto result = std::make_shared<Result>();
  match.SetChildModelController(result);
  match.PeriodId.SetValue(Period::PERIOD_ID_FIRST_PERIOD);
  EXPECT_FALSE(view._TimerText->Object().IsActive()) << "the service tells neither the time nor the period's name";
  result->infos.period.name = "First half";
  match.OnMatchInfoChanged.Raise(result->infos);
  EXPECT_EQ(view._TimerText->Text(), "First half");
  // The infos still call the period "First half", but for this one the board's own word comes
  // first.
  match.PeriodId.SetValue(Period::PERIOD_ID_BEFORE_PENALTY_SHOOTOUT);
  EXPECT_EQ(view._TimerText->Text(), "PENALTIES") << "whoever looks at an empty pitch wonders";
  match.ScoreAway.SetValue(1);
  EXPECT_EQ(view._Away.ScoreText->Text(), "1");
  // All changes so far reached a board that is still fully transparent.
  EXPECT_EQ(view._ScoreBoardCanvasGroup->Alpha(), 0);
  int shown = 0;
  board.Show(true, {board, [&] { ++shown; }});
  Advance(1.1);
  EXPECT_EQ(view._ScoreBoardCanvasGroup->Alpha(), 1);
  EXPECT_EQ(Eye::Lines(board.Object()).front().text, "HAR 2 : 1 COR");
  EXPECT_EQ(shown, 1);
  // Hiding is cut short after half a second by the next Show, yet its callback has to run: 1 - 1 +
  // 2 = 2. Losing it would give 3, and losing the one of Show would give 0.
  board.Hide(true, {board, [&] { --shown; }});
  Advance(0.5);
  board.Show(true, {board, [&] { shown += 2; }});
  Advance(1.1);
  EXPECT_EQ(view._ScoreBoardCanvasGroup->Alpha(), 1);
  EXPECT_EQ(shown, 2) << "whoever waits for either hears of it";
  // Once the view is destroyed the board must not follow the match any more, so the text keeps the
  // 1 although the score changes to 3.
  board.DestroyView();
  match.ScoreAway.SetValue(3);
  EXPECT_EQ(view._Away.ScoreText->Text(), "1");
}

}  // namespace
}  // namespace orlax
