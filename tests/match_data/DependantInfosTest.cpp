/*
 * Checks that a mode's manager reports ready once the infos it asked for are known, and that it
 * passes on later corrections. A manager is built under a name, started with StartReception, and
 * fed by the match's config document and its collection of tracking streams. Modes share the
 * tracking streams, which are let go with the last manager.
 */
#include "match_data/DatabaseWorld.h"
#include "match_data/receivers/DependantInfoManager.h"
#include "match_data/receivers/TrackingStreams.h"

namespace orlax {
namespace {

class DependantInfosTest : public DatabaseWorld {
 public:
  static std::shared_ptr<DependantInfoManagerOptions> OptionsFor(const std::string& p_id,
                                                                 std::vector<std::string>& p_ready) {
    auto options = std::make_shared<DependantInfoManagerOptions>();
    options->InstanceId = p_id;
    // The callback keeps a reference, so the list must outlive the manager; the fixture's own list
    // does.
    options->CallbackReadyEvent = [&p_ready](const std::string& p_which) { p_ready.push_back(p_which); };
    options->AdditionalInfos.NeedsKickoffs = true;
    options->AdditionalInfos.NeedsTrackingChunk = true;
    options->AdditionalInfos.ChunkManifestName = p_id;
    return options;
  }
  // Without p_manifest the field is null and HasManifest is false; an empty map already counts as
  // a manifest.
  static DataDocument Stream(const char* p_id, int p_offset, Value p_manifest = {}) {
    return {p_id, Value::Map({{"id", p_id}, {"offset", p_offset}, {"manifest", std::move(p_manifest)}})};
  }

  std::vector<std::string> ready;
};

TEST_F(DependantInfosTest, AreReadyWithTheModesOwnStreamAndFollowCorrections) {
  const auto manager = Builder<DependantInfoManager>::Build("3D", OptionsFor("3D", ready));
  database->Set(At("/externalData/config"),
                Json("{'synchroKickoffDate': '2025-06-01T12:00:00', 'trackingStreams': {'3D': 's17'}}"));
  manager->StartReception();
  EXPECT_FALSE(manager->IsReady());
  DataCollection streams;
  // The config maps mode 3D to s17, so offset 17 wins over the stream that bears the mode's own
  // name.
  streams.Documents = {Stream("3D", 1), Stream("s17", 17, Value::Map()), Stream("default", 2)};
  database->SetCollection(At("/externalData/config/trackingStreams"), streams);
  EXPECT_EQ(ready, std::vector<std::string>{"3D"});
  const MatchDependantInfos& infos = *manager->MatchDependantInfos();
  EXPECT_EQ(infos.trackingChunkInfos->offset, 17);
  EXPECT_TRUE(infos.trackingChunkInfos->HasManifest());
  EXPECT_FALSE(infos.trackingChunkInfosDefault->HasManifest());
  EXPECT_EQ(infos.kickoffInfos->SynchroKickoffDateTime()->ToIso(), "2025-06-01T12:00:00Z");  // no phone's zone

  std::vector<std::int64_t> offsets;
  // Registering calls back at once with what is known, hence the 0 before the 40. The refusal adds
  // no third entry.
  manager->RegisterToMatchInfosChanged(
      [&](const MatchDependantInfos& p_infos) { offsets.push_back(p_infos.kickoffInfos->synchroOffset); });
  database->Set(At("/externalData/config"), Json("{'synchroOffset': 40}"));
  database->Refuse(At("/externalData/config"));  // what is known stays
  EXPECT_EQ(offsets, (std::vector<std::int64_t>{0, 40}));
  EXPECT_EQ(ready.size(), 1u);
}

TEST_F(DependantInfosTest, TwoModesDontDisturbEachOther) {
  const auto first = Builder<DependantInfoManager>::Build("3D", OptionsFor("3D", ready));
  const auto second = Builder<DependantInfoManager>::Build("AR", OptionsFor("AR", ready));
  database->holdsAnswers = true;  // the streams' names come late
  first->StartReception();
  second->StartReception();
  Builder<DependantInfoManager>::Destroy("3D");
  // The list is taken out first, so answers that cause new ones don't change it during the loop.
  // Those meant for the destroyed 3D must have no effect.
  for (const auto& answer : std::exchange(database->held, {})) answer();
  database->Set(At("/externalData/config"), Json("{'dataOffset': 5}"));
  // An empty collection is an answer too: AR becomes ready without a stream.
  database->SetCollection(At("/externalData/config/trackingStreams"), {});
  EXPECT_EQ(ready, std::vector<std::string>{"AR"});
  EXPECT_TRUE(TrackingStreams::IsInit());
  Builder<DependantInfoManager>::Destroy("AR");
  EXPECT_EQ(database->ListenerCount(), 0u);
  EXPECT_FALSE(TrackingStreams::IsInit());  // the next match has others
}

TEST_F(DependantInfosTest, WhatNobodyCanSendHoldsNobodyUp) {
  auto options = OptionsFor("3D", ready);
  // This replaces all of AdditionalInfos, so the tracking chunk from OptionsFor is back at its
  // default. No document is set, and the manager is ready all the same, without kickoffs.
  options->AdditionalInfos = {.NeedsKickoffs = true, .NeedsVideo = true};
  options->ConfigMatchDependantInfos.useRemoteConfigForKickoffs = true;
  options->ConfigStadiumDependantInfos.emplace();
  const auto manager = Builder<DependantInfoManager>::Build("3D", options);
  manager->StartReception();
  EXPECT_TRUE(manager->IsReady());
  EXPECT_FALSE(manager->MatchDependantInfos()->kickoffInfos);
}

}  // namespace
}  // namespace orlax
