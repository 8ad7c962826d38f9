/*
 * Checks the layer that turns a key such as "matchInfos" into a path, follows or reads it, and
 * hands the content over as a model. DatabaseWorld gives a database whose Set reaches the
 * listeners within the call, and "api", which holds the keys and the mode. Listen and
 * ListenOnWorker return a handle that owns the listen, so many tests compare ListenerCount with
 * the handles still in use. Read gives a result to look at later instead.
 */
#include "match_data/DatabaseWorld.h"
#include "match_data/Listening.h"
#include "match_data/models/LineupModels.h"
#include "match_data/models/MatchInfosModels.h"

namespace orlax {
namespace {

using match::TennisLineup;
using match::TennisMatchInfosModel;

TEST_F(DatabaseWorld, AListenEndsWithItsHandle) {
  std::string seen;
  const auto note = [&](const Received<TennisMatchInfosModel>& p_infos) { seen += p_infos ? p_infos->winner : "-"; };
  database->Set(At("/matchInfo/live"), Value::Map({{"winner", "A"}}));
  Listening listening = Listen<TennisMatchInfosModel>("matchInfos", note);
  database->Set(At("/matchInfo/live"), Value::Map({{"winner", "B"}}));
  EXPECT_EQ(seen, "AB");
  // The new listen starts before the old handle is overwritten, and hears the current "B" at once.
  // The assignment then ends the old one, which leaves a single listener.
  listening = Listen<TennisMatchInfosModel>("matchInfos", note);
  EXPECT_EQ(seen, "ABB");
  EXPECT_EQ(database->ListenerCount(), 1u);
  listening.Stop();
  EXPECT_EQ(database->ListenerCount(), 0u);
}

TEST_F(DatabaseWorld, WorkersKeepTheOrderAndStopWithTheListen) {
  std::string seen;
  const auto note = [&](const Received<TennisMatchInfosModel>& p_infos) {
    seen += !p_infos.error.empty() ? "!" : p_infos ? p_infos->winner : "-";
  };
  // The first one takes much longer than the others.
  const Value many(Value::ValueList(200'000, Value::Map({{"id", "1"}})));
  // Converting 200'000 sets keeps a worker busy while the short contents after it are done
  // quickly. Handing over whatever is ready first would put "B" before "A".
  database->Set(At("/matchInfo/live"),
                Value::Map({{"winner", "A"}, {"contestantA", Value::Map({{"score", Value::Map({{"set", many}})}})}}));
  Listening listening = ListenOnWorker<TennisMatchInfosModel>("matchInfos", note);
  // An error needs no conversion, but has to keep its place between the two contents.
  database->Refuse(At("/matchInfo/live"));
  database->Set(At("/matchInfo/live"), Value::Map({{"winner", "B"}}));
  EXPECT_EQ(seen, "");
  ASSERT_TRUE(AdvanceUntil([&] { return seen.size() == 3; }));
  EXPECT_EQ(seen, "A!B");
  database->Set(At("/matchInfo/live"), Value::Map({{"winner", "C"}}));
  // The "C" is still with the worker or waiting to be handed over. After Stop it must not arrive
  // any more.
  listening.Stop();
  Advance(0.1);
  EXPECT_EQ(seen, "A!B");
}

TEST_F(DatabaseWorld, AHandleMayOutliveItsDatabase) {
  std::string seen;
  const auto note = [&](const Received<std::vector<TennisLineup>>& p_players) {
    for (const TennisLineup& player : *p_players) seen += player.id + " ";
  };
  DataCollection players;
  players.Documents = {{"1", Value::Map({{"id", "ann"}})}, {"2", Value::Map({{"id", "bob"}})}};
  Listening old = Listen<std::vector<TennisLineup>>("playerLineup", note);
  api->ResetData();
  Build();
  const Listening anew = Listen<std::vector<TennisLineup>>("playerLineup", note);
  // Comes after the new listen on purpose: the old handle belongs to a database that has been
  // replaced, and must neither end the listen on the new one nor cause a warning.
  old.Stop();
  database->SetCollection(At("/players"), players);
  EXPECT_EQ(seen, "ann bob ");
  EXPECT_EQ(CountLog("", LogLevel::Warning), 0);
}

TEST_F(DatabaseWorld, AListenThatAnotherOneStopsDuringAChangeOfModeStaysStopped) {
  int heard = 0;
  // Declared before the first listen, whose callback refers to it and already runs while this
  // handle is still empty. Stop has to bear that.
  Listening second;
  database->Set(At(""), Value::Map());
  const Listening first = Listen<DataDocument>("matchInfosStatic", [&](const auto&) { second.Stop(); });
  second = Listen<DataDocument>("matchInfosStatic", [&](const auto&) { ++heard; });
  // Changing the mode starts the listens anew. The first one's callback stops the second in the
  // middle of that, so "heard" has to stay at the 1 from its start.
  api->SetToCatchupMode(1000);
  database->Set(At(""), Value::Map());
  EXPECT_EQ(heard, 1);
  EXPECT_EQ(database->ListenerCount(), 1u);
}

TEST_F(DatabaseWorld, AKeyMayGoAndComeBackElsewhere) {
  std::string seen;
  const Data stream{.infosType = DataType::noCatchup, .path = "streams/{matchId}", .hasItems = false};
  api->AddDataToRetrieve("stream", stream);
  const auto note = [&](const Received<DataDocument>& p_stream) { seen += p_stream->Id + " "; };
  const Listening listening = Listen<DataDocument>("stream", note);
  // Ends the listener in the database but not the handle. Once the key is back, the listen goes on
  // by itself at the new path, and the old path is no longer heard.
  api->RemoveDataToRetrieve("stream");
  EXPECT_EQ(database->ListenerCount(), 0u);
  api->AddDataToRetrieve("stream", {.infosType = DataType::noCatchup, .path = "others/{matchId}", .hasItems = false});
  database->Set("streams/7", Value::Map());
  EXPECT_EQ(seen, "");
  database->Set("others/7", Value::Map());
  EXPECT_EQ(seen, "7 ");
}

TEST_F(DatabaseWorld, WhatCanNeverAnswerIsAnError) {
  const auto ignore = [](const auto&) {};
  // In turn: an unknown key, a collection asked for as one document without a documentId, a
  // document asked for as a collection, and an unknown dataApiId. The two calls after them show
  // the accepted forms.
  EXPECT_THROW((void)Listen<DataDocument>("matchInfo", ignore), ArgumentError);
  EXPECT_THROW((void)Listen<DataDocument>("playerLineup", ignore), ArgumentError);
  EXPECT_THROW((void)Listen<DataCollection>("matchInfosStatic", ignore), ArgumentError);
  EXPECT_THROW((void)Listen<DataDocument>("matchInfos", ignore, {.dataApiId = "reply"}), ArgumentError);
  (void)Listen<DataDocument>("playerLineup", ignore, {.documentId = "ann"});
  (void)Listen<DataDocument>("matchInfos", ignore, {.dataApiId = "replay"});
  api->ResetData();
  EXPECT_THROW((void)Listen<DataDocument>("matchInfos", ignore), InvalidOperation);
}

TEST_F(DatabaseWorld, AReadIsAlwaysAnswered) {
  database->Set(At("/matchInfo/live"), Value::Map({{"winner", "A"}}));
  EXPECT_EQ(Read<TennisMatchInfosModel>("matchInfos").Result()->winner, "A");
  EXPECT_FALSE(Read<TennisMatchInfosModel>("set1").Result());
  database->holdsAnswers = true;
  const auto dropped = Read<TennisMatchInfosModel>("matchInfos");
  // Drops the held callback without calling it. The read has to notice that and end with an error,
  // or whoever waits for it would wait forever.
  database->held.clear();
  Advance(0.1);
  EXPECT_FALSE(dropped.Result().error.empty());
}

}  // namespace
}  // namespace orlax
