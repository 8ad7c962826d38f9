/*
 * Feeds match documents and player collections into the test database and checks what the
 * receivers make of them: match infos, lineups, player ids, sides, colours and scores. The
 * receivers listen to paths below the match, the live infos at /matchInfo/live, the fixed ones at
 * the match itself and the players at /players, and pass changes on through events and callbacks.
 * Many of them keep their state in static members, so a test starts or initializes what it needs
 * before it sets documents. Several tests collect the calls in a string, which checks their order
 * as well as their number. The point models are tested apart from this, on records read or filled
 * directly.
 */
#include <string>
#include <vector>

#include "match_data/DatabaseUtils.h"
#include "match_data/DatabaseWorld.h"
#include "match_data/models/PointModels.h"
#include "match_data/offered/PlayerStatsRootController.h"
#include "match_data/receivers/LineupsController.h"
#include "match_data/receivers/MatchInfosController.h"
#include "match_data/receivers/PlayerIdsManager.h"
#include "match_data/receivers/TeamMatchReceiver.h"
#include "match_data/receivers/TeamSide.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"

namespace orlax {
namespace {

class ReceiversTest : public DatabaseWorld {
 public:
  // The same value serves as the live and as the fixed infos, so it holds what both sides need:
  // the start for the kickoff, the players for the sides and the flag for the lineups.
  static Value Infos(const char* p_playerA, const char* p_playerB) {
    const auto side = [](const char* p_id) { return Value::Map({{"player1", Value::Map({{"id", p_id}})}}); };
    return Value::Map({{"id", "7"},
                       {"contestantA", side(p_playerA)},
                       {"contestantB", side(p_playerB)},
                       {"start", Value::Map({{"timestamp", Timestamp::FromMilliseconds(5000)}})},
                       {"accessibility", Value::Map({{"lineupsAvailable", true}})}});
  }
  // The documents keep the order of the ids, on which the handing out of tracking ids depends.
  static DataCollection Players(std::initializer_list<const char*> p_ids) {
    DataCollection players;
    for (const char* id : p_ids) {
      players.Documents.emplace_back(id, Value::Map({{"id", id}, {"skinColor", "#aa8866"}}));
    }
    return players;
  }
};

// The change event comes before the callback of StartReception, so whoever is told that there is a
// match can already read it. Later documents raise the event again but not the callback.
TEST_F(ReceiversTest, TheFirstDocumentTellsWhetherThereIsAMatch) {
  std::string seen;
  TennisMatchInfosController::OnMatchInfoChanged().Add([&](const match::TennisMatchInfosModel& p_infos) {
    seen += p_infos.winner.empty() ? "changed " : p_infos.winner + " ";
  });
  MatchInfosController::StartReception([&](bool p_found) { seen += p_found ? "found " : "missing "; });
  EXPECT_EQ(TennisMatchInfosController::TennisMatchInfos(), nullptr);
  database->Set(At("/matchInfo/live"), Infos("ann", "bob"));
  EXPECT_EQ(seen, "changed found ");
  EXPECT_EQ(TennisMatchInfosController::TennisMatchInfos()->GetKickoff(), 5000);
  EXPECT_FALSE(TennisMatchInfosController::TennisMatchInfos()->IsMatchOver());
  Value over = Infos("ann", "bob");
  over.Set("winner", "A");
  database->Set(At("/matchInfo/live"), over);
  EXPECT_EQ(seen, "changed found A ");

  MatchInfosController::StopReception();
  database->Set(At("/matchInfo/live"), Infos("ann", "bob"));
  EXPECT_EQ(seen, "changed found A ");
  EXPECT_EQ(TennisMatchInfosController::TennisMatchInfos()->winner, "A");  // the last infos stay readable

  // The document is already there, so the callback may run before StartReception has returned.
  // Stopping from inside it must still leave no listener behind.
  MatchInfosController::StartReception([](bool) { MatchInfosController::StopReception(); });
  EXPECT_EQ(database->ListenerCount(), 0u);
}

// The third case lists set 3 with 0 games on both sides, yet the answer is set 2, which stands at
// 0 to 1. The second and fourth cases both have 6 and 0 games for one side, but the status id 5
// turns the answer from 2 to 1. An empty document still gives a set, the first.
TEST_F(ReceiversTest, AMatchThatNamesNoSetIsInTheLatestThatHasBegun) {
  const std::pair<const char*, const char*> cases[] = {
      {"{'current': {'set': '2'}, 'contestantA': {'score': {'set': [{'games': '6'}, {'games': '3'}, {}]}}}", "2"},
      {"{'contestantA': {'score': {'set': [{'games': '6'}, {'games': '0'}, {'id': '3'}]}}}", "2"},
      {"{'contestantA': {'score': {'set': [{'games': '0'}, {'games': '0'}, {'games': '0'}]}},"
       " 'contestantB': {'score': {'set': [{'games': '6'}, {'games': '1'}, {'games': '0'}]}}}",
       "2"},
      {"{'status': {'id': 5}, 'contestantA': {'score': {'set': [{'games': '6'}, {'games': '0'}]}}}", "1"},
      {"{}", "1"}};
  for (const auto& [document, set] : cases) {
    EXPECT_EQ(ReadRecord<match::TennisMatchInfosModel>(Json(document)).GetCurrentSetNumber(), set) << document;
  }
}

TEST_F(ReceiversTest, APictureIsFoundInItsSizeOrElseInAnother) {
  const auto images = ReadRecord<std::vector<match::Image>>(
      Json("[{'type': {'id': 0}, 'resources': [{'size': {'id': 1}, 'url': 's'}, {'size': {'id': 3}, 'url': 'b'}]}]"));
  // The arguments are the type, the size and whether another size will do. A size of -1 takes the
  // first picture of the type even without that permission, but a missing type isn't replaced by
  // another one.
  EXPECT_EQ(match::FindImageUrl(images, 0, 3, false), "b");
  EXPECT_EQ(match::FindImageUrl(images, 0, 2, false), "");
  EXPECT_EQ(match::FindImageUrl(images, 0, 2, true), "s");
  EXPECT_EQ(match::FindImageUrl(images, 0, -1, false), "s");
  EXPECT_EQ(match::FindImageUrl(images, 1, -1, true), "");
  // Size 2 lies between the two on offer: FindImageUrl falls back to s of size 1, while this one
  // prefers b of size 3.
  EXPECT_EQ(match::FindSharpImageUrl(images, 0, 2), "b");
}

// The sets have to be counted: 6-4 goes to A, 6-7 to B, and 13-12 decides for A. A rule that asks
// for a lead of two games would leave the last set open and the match without a winner.
TEST_F(ReceiversTest, ATieBreakAtTwelveAllDecidesAMatchThatNamesNoWinner) {
  const char* document =
      "{'end': {'timestamp': 1},"
      " 'contestantA': {'score': {'set': [{'id': '1', 'games': '6'}, {'id': '2', 'games': '6'},"
      " {'id': '3', 'games': '13'}]}},"
      " 'contestantB': {'score': {'set': [{'id': '1', 'games': '4'}, {'id': '2', 'games': '7'},"
      " {'id': '3', 'games': '12'}]}}}";
  EXPECT_EQ(ReadRecord<match::TennisMatchInfosModel>(Json(document)).Winner(), "A");
}

TEST_F(ReceiversTest, WhatCanNotBeReadTakesNothingAway) {
  std::string seen;
  MatchInfosController::StartReception([&](bool p_found) { seen += p_found ? "found " : "missing "; });
  StaticMatchInfosController::StartReception({});
  LineupsCoreController::Init([&] { seen += "players "; });
  LineupsCoreController::LineupsAvailableEvent().Add([&] { seen += "lineups "; });
  // A refusal is not the same as a missing document, so the callback must say neither found nor
  // missing and has to keep waiting for an answer.
  database->Refuse(At("/matchInfo/live"));
  EXPECT_EQ(seen, "") << "nobody knows yet whether there is a match";
  database->Set(At("/matchInfo/live"), Infos("ann", "bob"));
  database->Set(At(""), Infos("ann", "bob"));
  database->SetCollection(At("/players"), Players({"ann", "bob"}));
  // The live infos bring found, the fixed infos bring lineups through their accessibility flag,
  // and players follows when the collection is there as well.
  EXPECT_EQ(seen, "found lineups players ");

  // Refusing the three paths after they have delivered must neither clear the stored values nor
  // raise an event, or a short loss of access would empty what is shown.
  for (const char* path : {"/matchInfo/live", "", "/players"}) database->Refuse(At(path));
  EXPECT_EQ(TennisMatchInfosController::TennisMatchInfos()->contestantA.player1.id, "ann");
  EXPECT_EQ(TennisStaticMatchInfosController::TennisMatchInfos()->contestantA.player1.id, "ann");
  EXPECT_TRUE(LineupsCoreController::LineupsAvailable());
  EXPECT_EQ(seen, "found lineups players ");
  EXPECT_EQ(TennisLineupsCoreController::PlayerB().id, "bob");
}

TEST_F(ReceiversTest, SidesAreFiledWhicheverDocumentComesFirst) {
  int ready = 0;
  LineupsCoreController::Init([&] { ++ready; });
  // The players alone can't be put on a side, since the fixed infos say who plays for whom. They
  // have to be kept until those infos arrive, and ready is called then.
  database->SetCollection(At("/players"), Players({"cy", "bob", "ann"}));
  EXPECT_EQ(ready, 0);
  StaticMatchInfosController::StartReception({});
  database->Set(At(""), Infos("ann", "bob"));
  EXPECT_EQ(ready, 1);
  EXPECT_TRUE(LineupsCoreController::LineupsAvailable());
  EXPECT_EQ(TennisLineupsCoreController::PlayerA().id, "ann");
  EXPECT_EQ(TennisLineupsCoreController::PlayerB().id, "bob");  // not the partner
  // cy belongs to neither side yet but is counted among the lineups.
  EXPECT_EQ(LineupsCoreController::Lineups().size(), 3u);
  // New infos file the players again without a new collection: cy is now player2 of contestant A
  // and moves to side A.
  database->Set(At(""), Json("{'contestantA': {'player1': {'id': 'ann'}, 'player2': {'id': 'cy'}}}"));
  EXPECT_TRUE(TennisLineupsCoreController::IsOnSideA("cy")) << "her partner";
  LineupsCoreController::Destroy();
  EXPECT_TRUE(LineupsCoreController::Lineups().empty()) << "the next match has its own players";
}

TEST_F(ReceiversTest, AFailingLineupsListenerSilencesNobody) {
  int updates = 0;
  LineupsCoreController::Init({});
  // The throwing listener is registered first. If its error got out of the update, the second
  // listener might not be reached and updates would stay at 0.
  LineupsCoreController::RegisterToLineupsUpdated([](const auto&) { throw Error("no such player"); }, "failing");
  LineupsCoreController::RegisterToLineupsUpdated([&](const auto&) { ++updates; }, "fine");
  database->SetCollection(At("/players"), Players({"ann"}));
  EXPECT_EQ(updates, 1);
}

TEST_F(ReceiversTest, TrackingIdsGetPlayersInOrderOfAsking) {
  LineupsCoreController::Init({});
  PlayerIdsManager::Init("Automatic");
  // Nobody can be assigned before the players are there, and asking too early must not spoil the
  // later answer for t1.
  EXPECT_FALSE(PlayerIdsManager::TryGetStatId("t1"));
  int updates = 0;
  PlayerIdsManager::PlayerIdsUpdated().Add([&] { ++updates; });
  database->SetCollection(At("/players"), Players({"bob", "ann"}));
  EXPECT_EQ(updates, 1);
  // Asking is what assigns a player, so the order of these calls matters: t1 gets the first
  // document, bob, and t2 the next, ann. A second question for t1 keeps bob, and t3 gets nothing
  // because both players are taken.
  EXPECT_EQ(PlayerIdsManager::TryGetStatId("t1"), "bob");
  EXPECT_EQ(PlayerIdsManager::TryGetStatId("t2"), "ann");
  EXPECT_EQ(PlayerIdsManager::TryGetStatId("t1"), "bob");
  EXPECT_FALSE(PlayerIdsManager::TryGetStatId("t3"));
  EXPECT_EQ(PlayerIdsManager::TryGetTrackingId("ann"), "t2");

  PlayerIdsManager::Destroy();
  // With StatsId an id stands for itself if a player has it, and no player is handed out to t1.
  // The players came before this Init, so it has to work with those already known.
  PlayerIdsManager::Init("StatsId");
  EXPECT_EQ(PlayerIdsManager::TryGetStatId("bob"), "bob");
  EXPECT_FALSE(PlayerIdsManager::TryGetStatId("t1"));
}

TEST_F(ReceiversTest, PlayerAChangesEnds) {
  std::string seen;
  MatchInfosController::StartReception({});
  Builder<TeamSide>::Build("3D");
  TeamSide::TeamAttackChanged().Add([&] { seen += TeamSide::HomeTeamAttackOnLeftSide() ? "left " : "right "; });
  // The second document repeats the first and raises no event. The last one has no leftToRight,
  // which raises an event because the side is no longer known; the listener then writes right just
  // because the question for left is answered with false.
  const char* sides[] = {"{'contestantA': {'leftToRight': true}}", "{'contestantA': {'leftToRight': true}}",
                         "{'contestantA': {'leftToRight': false}}", "{'winner': 'A'}"};
  for (const char* side : sides) database->Set(At("/matchInfo/live"), Json(side));
  EXPECT_EQ(seen, "right left right ");
  EXPECT_FALSE(TeamSide::PlayerAAttacksOnLeft());  // unknown again
}

TEST_F(ReceiversTest, TeamsChangeEndsWithThePeriods) {
  std::string seen;
  TeamMatchReceiver receiver;
  receiver.Start({});
  Builder<TeamSide>::Build("3D");
  TeamSide::TeamAttackChanged().Add([&] { seen += TeamSide::HomeTeamAttackOnLeftSide() ? "left " : "right "; });
  // Period 2 has no leftToRight, which counts as false and gives left.
  const Value home = Json("{'directionOfPlay': [{'period': {'id': 1}, 'leftToRight': true}, {'period': {'id': 2}}]}");
  for (const int period : {16, 1, 10, 2, 14}) {
    database->Set(At("/matchInfo/live"), Value::Map({{"home", home}, {"period", Value::Map({{"id", period}})}}));
    // The number is added after the document is set, so a side in the expected text stands before
    // the period that caused it. Periods 16, 10 and 14 have no direction of play and leave the
    // last side as it was.
    seen += std::to_string(period) + " ";
  }
  EXPECT_EQ(seen, "16 right 1 10 left 2 14 ");
}

TEST_F(ReceiversTest, VisitorsChangeWhoLookLikeTheHomeTeam) {
  struct Clothes {
    const char *home, *visitors, *second;
    Color worn;
  };
  constexpr Color white = Color::Hex(0xf4f5f0), dark = Color::Hex(0x20242c);
  // The visitors keep their own colour if it differs enough from the home team's, as blue against
  // red does, and otherwise take their second one. If that is also too close, or missing, they
  // wear the light neutral colour, or the dark one in the last case, where both of their colours
  // are light.
  const Clothes all[] = {{"#B2122B", "#1D4F91", "#F2C230", Color::Hex(0x1d4f91)},
                         {"#B2122B", "#A51C30", "#F2C230", Color::Hex(0xf2c230)},
                         {"#0B1F4B", "#1A2A5E", "#7EC0EE", Color::Hex(0x7ec0ee)},
                         {"#FFFFFF", "#D3D3D3", "#0F7B5A", Color::Hex(0x0f7b5a)},
                         {"#1D428A", "#552583", "#FDB927", Color::Hex(0x552583)},
                         {"#B2122B", "#A51C30", "#8A1022", white},
                         {"#B2122B", "#A51C30", "", white},
                         {"", "#FFFFFF", "#EEEEEE", dark}};
  TeamMatchReceiver receiver;
  receiver.Start({});
  // The same receiver goes through the cases, so the choice has to start from the document and not
  // from what the visitors wore before: #552583 is back to the team's own colour after a case with
  // a change.
  for (const Clothes& clothes : all) {
    const Value home = Value::Map({{"color", clothes.home}, {"colorSecondary", "#FFFFFF"}});
    const Value away = Value::Map({{"color", clothes.visitors}, {"colorSecondary", clothes.second}});
    database->Set(At(""), Value::Map({{"home", home}, {"away", away}}));
    const auto& visitors = TwoTeamsStaticMatchInfosController::Current().Away;
    EXPECT_EQ(visitors.first, clothes.worn) << clothes.visitors << " against " << clothes.home;
    EXPECT_EQ(visitors.team, *Color::FromHtml(clothes.visitors)) << "the score and all cards keep it";
  }
}

TEST_F(ReceiversTest, KeyTablesAreSetOnce) {
  EXPECT_THROW(DatabaseUtils::GetDatabaseInfosDictionary(""), InvalidOperation);
  const auto table = std::make_shared<DataTable>(DataTable{{"a", {}}});
  DatabaseUtils::SetDatabaseInfosDictionary(table, "mainDataApi");
  // The pointers are compared, so the table is shared and not copied. A second call to set it
  // throws, even with the same table.
  EXPECT_EQ(DatabaseUtils::GetDatabaseInfosDictionary(""), table);
  EXPECT_THROW(DatabaseUtils::SetDatabaseInfosDictionary(table, "mainDataApi"), InvalidOperation);
  EXPECT_EQ(DatabaseUtils::GetDateTime("1970-01-01T00:00:05Z"), 5000);
  // Text that is no date gives the present time. The exact comparison needs a clock that doesn't
  // move between the two calls.
  EXPECT_EQ(DatabaseUtils::GetDateTime("soon"), Time::UtcNow());
}

TEST(PointModels, PointsStandInOrderAndKnowTheirReplay) {
  // The keys are text but must be ordered as numbers: sorted as text, game 10 would come before
  // game 2. The point of game 10 has no id of its own, hence the bare "10. " at the end.
  const auto set = ReadRecord<match::Set>(Value::Map(
      {{"games", Value::Map({{"10", Value::Map({{"id", "10"}, {"points", Value::Map({{"1", Value::Map()}})}})},
                             {"2", Value::Map({{"id", "2"},
                                               {"points", Value::Map({{"3", Value::Map({{"id", "3"}})},
                                                                      {"1", Value::Map({{"id", "1"}})}})}})}})}}));
  std::string order;
  for (const auto& [game, point] : set.SortedPoints()) order += game + "." + point->id + " ";
  EXPECT_EQ(order, "2.1 2.3 10. ");
  match::GamePoint point;
  EXPECT_FALSE(point.ReplayAvailable());
  point.start.timestamp = Timestamp::FromMilliseconds(10'000);
  point.end.timestamp = Timestamp::FromMilliseconds(14'000);
  // The replay starts 1000 ms before the point, at 9000, and lasts 6500 instead of 4000 ms, so it
  // runs until 15500, which is 1500 ms after the end.
  EXPECT_EQ(point.StartTimestampWithOffset(), 9'000);
  EXPECT_EQ(point.DurationWithOffsets(), 6'500);
  EXPECT_EQ(match::GameScore().FormattedScore(), "0 - 0");
}

/// Some services tell a point's score as it was before the point, others as it was after it.
TEST(PointModels, TheScoreBeforeAPointIsKnownHoweverItIsTold) {
  for (const std::vector<std::string>& told : {std::vector<std::string>{"0", "15", "30"}, {"15", "30", "GAME"}}) {
    match::Set set;
    for (const int game : {1, 2}) {
      set.games[game].id = std::to_string(game);
      set.games[game].score = {.contestantA = std::to_string(game), .contestantB = "0"};
      for (const int point : {1, 2, 3}) {
        set.games[game].points[point].id = std::to_string(point);
        set.games[game].points[point].score = {.contestantA = told[static_cast<std::size_t>(point - 1)],
                                               .contestantB = "0"};
      }
    }
    std::string before;
    for (const char* point : {"1", "2", "3"}) {
      // The games before game 2 are those that game 1 ended with, 1 - 0, not the 2 - 0 stored with
      // game 2 itself. For the points before point 3, the first telling has the 30 at point 3 and
      // the second has it at point 2; point 1 starts from 0 - 0 in both.
      const auto [games, points] = set.ScoreBefore("2", point);
      before += games.FormattedScore() + ", " + points.FormattedScore() + "; ";
    }
    EXPECT_EQ(before, "1 - 0, 0 - 0; 1 - 0, 15 - 0; 1 - 0, 30 - 0; ");
  }
}

TEST_F(ReceiversTest, TheResetEndsWhatASportWithTeamsHearsOfAllPlayers) {
  const Data key{.infosType = DataType::noCatchup, .path = "matches/{matchId}/root", .hasItems = false};
  api->AddDataToRetrieve("playerStatsRoot", key);
  PlayerStatsRootController::Instance() = std::make_unique<PlayerStatsRootController>();
  // Listening under the controller's CallbackId is what lets Destroy find and end this listener,
  // although the test registered it.
  api->ListenToDataDocument(
      "playerStatsRoot", [](const DataDocument&) {}, PlayerStatsRootController::CallbackId);
  EXPECT_EQ(database->ListenerCount(), 1u);
  PlayerStatsRootController::Destroy();
  EXPECT_EQ(database->ListenerCount(), 0u);
  // Without an instance, Destroy does nothing but log a warning, so a reset may run twice.
  PlayerStatsRootController::Destroy();
  EXPECT_EQ(CountLog("Found no instance to destroy", LogLevel::Warning), 1);
}

TEST_F(ReceiversTest, BothTeamsAreKnownOnceBothDocumentsHaveCome) {
  using Fixed = TwoTeamsStaticMatchInfosController;
  TeamMatchReceiver receiver;
  int ready = 0;
  std::string scores;
  // The reference is taken before Start and used until after Stop, so the controller must keep the
  // same object and the same listeners when documents arrive.
  auto& live = TwoTeamsMatchInfosController::Current();
  live.ScoreAway.OnValueChanged.AddListener(
      Callback<const int&, const int&>([&](const int& p_before, const int& p_now) {
        scores += std::to_string(p_before) + std::to_string(p_now) + " ";
      }));
  receiver.Start([&] { ++ready; });
  database->Set(
      At(""), Json("{'id':'7','home':{'id':'h','color':'#ff0000'},'away':{'id':'a','code':'AWY','color':'greenish'}}"));
  EXPECT_EQ(ready, 0);
  // The second of the two documents completes the match and calls ready once; the later live
  // document changes the score from 1 to 2 without calling it again.
  database->Set(At("/matchInfo/live"), Json("{'id':'7','period':{'id':2},'home':{'id':'h'},'away':{'score':1}}"));
  EXPECT_EQ(ready, 1);
  EXPECT_EQ(live.PeriodId.Value(), 2);
  EXPECT_TRUE(live.IsHomeTeam("h"));
  EXPECT_EQ(Fixed::Current().AwayTeamId(), "a");
  EXPECT_EQ(Fixed::Current().AwayTeamShortName(), "AWY");
  EXPECT_EQ(Fixed::Current().Home.first, (Color{1, 0, 0, 1}));
  EXPECT_EQ(Fixed::Current().Away.first, Fixed::DEFAULT_AWAY_COLOR);  // the document's is none
  database->Set(At("/matchInfo/live"), Json("{'id':'7','period':{'id':2},'home':{'id':'h'},'away':{'score':2}}"));
  EXPECT_EQ(ready, 1);
  EXPECT_EQ(scores, "01 12 ");

  // Unlike the tennis infos, which stay readable after reception stops, these are cleared and the
  // colours return to their defaults.
  receiver.Stop();
  EXPECT_EQ(live.MatchInfos(), nullptr);
  EXPECT_EQ(Fixed::Current().Home.first, Fixed::DEFAULT_HOME_COLOR);
}

}  // namespace
}  // namespace orlax
