/*
 * Puts a tracking manifest into a fake database and checks that the time range of a tracking
 * stream follows it. The data manager is built with the path of the manifest, the tracking manager
 * finds it by its id, and a second write to the same document must lengthen the range. Deleting
 * the stream has to leave no listener behind.
 */
#include "FakeDatabase.h"
#include "match_data/DataApiManager.h"
#include "match_data/TrackingManifests.h"
#include "support/TestWorld.h"
#include "tracking_api/TrackingApiManager.h"

namespace orlax {
namespace {

TEST_F(TestWorld, ATrackingStreamFollowsItsManifestInTheDatabase) {
  const auto segment = [](std::int64_t p_start) {
    return Value::Map({{"start", p_start}, {"end", p_start + 6000}, {"available", true}, {"url", "a"}});
  };
  Value manifest = Value::Map({{"version", 2},
                               {"live", true},
                               {"chunk", 6000},
                               {"available", true},
                               {"format", "generic"},
                               {"format_version", 3},
                               {"segments", Value::List({segment(60'000)})}});
  auto fake = std::make_unique<FakeDatabase>();
  // The reference stays usable after the move, as the object itself now belongs to the manager.
  FakeDatabase& database = *fake;
  DatabaseManager::SetInstance(std::move(fake));
  database.Set("a/m/streams/3D", Value::Map({{"manifest", manifest}}));

  DataApiBuilderOptions options;
  // With match id "m" the path becomes "a/m/streams/3D", the document written above.
  options.dataToRetrieve = std::make_shared<DataTable>(
      DataTable{{"manifest", {.infosType = DataType::noCatchup, .path = "a/{matchId}/streams/3D", .hasItems = false}}});
  auto& data = SceneObject::Create("Data").AddComponent<DataApiManager>();
  data.Build(options);
  data.SetCurrentMatchConfig({.competitionId = "c", .calendarId = "k", .matchId = "m"});
  OfferTrackingManifests();

  auto& tracking = SceneObject::Create("Tracking").AddComponent<TrackingApiManager>();
  tracking.Build({TrackingType::Chunk, "3D"});
  ConnectionInfos infos;
  // This is the key of the entry in `dataToRetrieve`, not a path in the database.
  infos.manifestDocumentId = "manifest";
  tracking.Initialize("3D", infos);
  Advance(0.1);
  ASSERT_TRUE(tracking.TrackingIdExistsAndIsReady("3D"));
  // The range ends 18'000 before the last segment does. With one segment that is 48'000, earlier
  // than the start of 60'000; the second segment moves it to 54'000.
  EXPECT_EQ(tracking.GetTimeRange("3D"), (TimeRange{60'000, 66'000 - 18'000}));

  manifest.Set("segments", Value::List({segment(60'000), segment(66'000)}));
  database.Set("a/m/streams/3D", Value::Map({{"manifest", manifest}}));
  Advance(0.1);
  EXPECT_EQ(tracking.GetTimeRange("3D")->endTimestamp, 72'000 - 18'000);
  tracking.Delete("3D");
  Advance(0.1);
  EXPECT_EQ(database.ListenerCount(), 0u);
}

}  // namespace
}  // namespace orlax
