#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "foundation/picture/ImageLoader.h"
#include "match_data/DatabaseWorld.h"
#include "match_data/receivers/LineupsController.h"
#include "match_data/receivers/MatchInfosController.h"
#include "match_data/receivers/PlayerIdsManager.h"
#include "sample_match/SamplePeople.h"
#include "screens/MatchTemplates.h"
#include "support/Eye.h"
#include "tennis_experience/players/KrondoTrackingPlayer.h"
#include "tracked_players/PlayersOnCourt.h"

namespace orlax {
namespace {

/// Players of whom a service tells more or less. They have the ids of the lineups.
class AthletesTest : public DatabaseWorld {
 public:
  AthletesTest() {
    pitch = Builder<IPitchController>::Build<RealPitch>("3D");
    SceneObject::Create("Tracking").AddComponent<TrackingApiManager>();
    SceneObject::Create("Images").AddComponent<ImageLoader>();
  }

  void Know(const std::string& p_match, const std::vector<std::string>& p_players) {
    database->Set(At(""), Json(p_match));
    for (const std::string& player : p_players) {
      const Value document = Json(player);
      database->collections[At("/players")].Documents.emplace_back(document["id"].AsText(), document);
    }
    StaticMatchInfosController::StartReception({});
    LineupsCoreController::Init({});
    PlayerIdsManager::Init("StatsId");
    ASSERT_TRUE(AdvanceUntil([&] { return LineupsCoreController::Lineups().size() == p_players.size(); }));
  }

  TrackingPlayersController& Play(const char* p_session, bool p_areWomen = false) {
    const auto options = OptionsOnCourt(pitch->root);
    options->TrackingInstanceId = p_session;
    options->PitchInstanceId = "3D";
    options->TrackingTemplates = MatchTrackingTemplates();
    options->SkeletonOptions = MatchAthletes(p_areWomen);
    return *Builder<TrackingPlayersController>::Build(p_session, options);
  }

  TrackingPacket See(const std::string& p_id, bool p_hasSkeleton = true) const {
    const SampleFrame frame = match.FrameAt(match.Start());
    TrackingPacket packet = PacketOf(frame.people.front());
    packet.id = p_id;
    packet.position = {0.25f, 0, 0.1f};
    if (!p_hasSkeleton) packet.skeleton = {};
    return packet;
  }
  static void Send(TrackingPlayersController& p_players, std::vector<TrackingPacket> p_packets) {
    const auto frame = std::make_shared<TrackingFrame>();
    frame->items = std::move(p_packets);
    p_players.OnPacketReceived(frame);
  }

  const SampleMatch match;
  Ref<RealPitch> pitch;
};

TEST_F(AthletesTest, PairsMayBeAWomanAndAMan) {
  Know("{'id': '7'}", {"{'id': '1', 'gender': 'F'}", "{'id': '2', 'gender': 'male'}", "{'id': '3', 'gender': 'Woman'}",
                       "{'id': '4', 'gender': 'M'}", "{'id': '5'}"});
  const auto skirtOrShorts = [](const SceneObject& p_avatar) {
    return p_avatar.FindChild("bottom")->GetComponent<SkinnedMeshRenderer>()->mesh;
  };
  const auto skirt = skirtOrShorts(AthleteTemplate({.build = AthleteBuild::Woman}).Make().Object());
  for (const bool areWomen : {false, true}) {
    auto& players = Play(areWomen ? "Rally" : "3D", areWomen);
    std::string inSkirts;
    for (const char* id : {"1", "2", "3", "4", "5"}) {
      Send(players, {See(id)});
      Frame();
      const auto player = players.TryGetPlayer(id).As<TrackingPlayerSkeleton>();
      if (skirtOrShorts(player->SkeletonController()->GetRoot()) == skirt) inSkirts += id;
    }
    EXPECT_EQ(inSkirts, areWomen ? "135" : "13");
  }
}

}  // namespace
}  // namespace orlax
