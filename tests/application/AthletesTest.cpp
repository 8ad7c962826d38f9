/*
 * Checks what becomes of the people in tracking packets: how they are dressed by gender, sport,
 * team and position, and when a sign stands in for a missing skeleton. Lineups go into the
 * database and are read by the receivers, Play builds a controller for the players, and Send hands
 * it packets made by See. The tests put the lineups in place before the first packet, since the
 * clothes depend on them.
 */
#include <set>

#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "foundation/picture/ImageLoader.h"
#include "match_data/DatabaseWorld.h"
#include "match_data/receivers/LineupsController.h"
#include "match_data/receivers/MatchInfosController.h"
#include "match_data/receivers/PlayerIdsManager.h"
#include "match_data/receivers/TeamMatchReceiver.h"
#include "screens/MatchTemplates.h"
#include "screens/sports/SportTemplates.h"
#include "support/Eye.h"
#include "tennis_experience/players/KrondoTrackingPlayer.h"
#include "tracked_players/PlayersOnCourt.h"

namespace orlax {
namespace {

/// Players of whom a service tells more or less. They have the ids of the lineups.
class AthletesTest : public DatabaseWorld {
 public:
  AthletesTest() {
    // Play names this pitch for each session, so players of "Rally" stand on it too.
    pitch = Builder<IPitchController>::Build<RealPitch>("3D");
    SceneObject::Create("Tracking").AddComponent<TrackingApiManager>();
    SceneObject::Create("Images").AddComponent<ImageLoader>();
  }

  void Know(const std::string& p_match, const std::vector<std::string>& p_players) {
    database->Set(At(""), Json(p_match));
    for (const std::string& player : p_players) {
      const Value document = Json(player);
      // Filed under the document's own id, and before the receivers below are started. Tests that
      // correct a lineup later go through SetCollection instead.
      database->collections[At("/players")].Documents.emplace_back(document["id"].AsText(), document);
    }
    StaticMatchInfosController::StartReception({});
    LineupsCoreController::Init({});
    PlayerIdsManager::Init("StatsId");
    // The lineups take time to arrive. Packets sent earlier could meet players of whom nothing is
    // known yet.
    ASSERT_TRUE(AdvanceUntil([&] { return LineupsCoreController::Lineups().size() == p_players.size(); }));
  }

  TrackingPlayersController& Play(const char* p_session, const SkeletonOptions& p_athletes = MatchAthletes()) {
    const auto options = OptionsOnCourt(pitch->root);
    // The session tells controllers apart, so one test can have several with different athletes.
    options->TrackingInstanceId = p_session;
    options->PitchInstanceId = "3D";
    options->TrackingTemplates = MatchTrackingTemplates();
    options->SkeletonOptions = p_athletes;
    return *Builder<TrackingPlayersController>::Build(p_session, options);
  }

  TrackingPacket See(const std::string& p_id, bool p_hasSkeleton = true) const {
    // The first person of the match's first frame lends everyone the same pose; only id, place and
    // skeleton differ between packets.
    const SampleFrame frame = match.FrameAt(match.Start());
    TrackingPacket packet = PacketOf(frame.people.front());
    packet.id = p_id;
    // A share of the court, not metres: on 23.77 by 10.97 m this is 5.94 m along and 1.10 m across
    // from the middle.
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
  // Gender comes in several spellings, and the fifth player has none at all.
  Know("{'id': '7'}", {"{'id': '1', 'gender': 'F'}", "{'id': '2', 'gender': 'male'}", "{'id': '3', 'gender': 'Woman'}",
                       "{'id': '4', 'gender': 'M'}", "{'id': '5'}"});
  const auto skirtOrShorts = [](const SceneObject& p_avatar) {
    return p_avatar.FindChild("bottom")->GetComponent<SkinnedMeshRenderer>()->mesh;
  };
  // Made straight from the template as a measure. Comparing meshes works because avatars with the
  // same clothes share one.
  const auto skirt = skirtOrShorts(AthleteTemplate({.build = AthleteBuild::Woman}).Make().Object());
  for (const bool areWomen : {false, true}) {
    // Each pass has a session of its own, and with it a new controller whose athletes have the
    // other default.
    auto& players = Play(areWomen ? "Rally" : "3D", MatchAthletes(areWomen));
    std::string inSkirts;
    for (const char* id : {"1", "2", "3", "4", "5"}) {
      Send(players, {See(id)});
      Frame();
      const auto player = players.TryGetPlayer(id).As<TrackingPlayerSkeleton>();
      if (skirtOrShorts(player->SkeletonController()->GetRoot()) == skirt) inSkirts += id;
    }
    // Players 1 and 3 are told to be women and wear skirts in both passes. Player 5 follows the
    // default, so she joins them only when areWomen is set.
    EXPECT_EQ(inSkirts, areWomen ? "135" : "13");
  }
}

TEST_F(AthletesTest, WomenPlayInTheClothesOfTheirSport) {
  Know("{'id': '7'}", {"{'id': '1', 'gender': 'F'}", "{'id': '2', 'gender': 'F'}", "{'id': '3'}"});
  const auto clothes = [](const SceneObject& p_avatar) {
    return p_avatar.FindChild("bottom")->GetComponent<SkinnedMeshRenderer>()->mesh;
  };
  AthleteLook look{.build = AthleteBuild::Woman};
  const auto skirt = clothes(AthleteTemplate(look).Make().Object());
  look.outfit = AthleteOutfit::Football;
  const auto shorts = clothes(AthleteTemplate(look).Make().Object());
  // Were both meshes the same, the loop below would prove nothing.
  EXPECT_NE(shorts, skirt);
  // Nobody told the gender of player 3, who is expected in the same shorts as the two women.
  auto& players = Play("3D", TeamAthletes(Sport::Football));
  for (const char* id : {"1", "2", "3"}) {
    Send(players, {See(id)});
    Frame();
    const auto player = players.TryGetPlayer(id).As<TrackingPlayerSkeleton>();
    EXPECT_EQ(clothes(player->SkeletonController()->GetRoot()), shorts) << id;
  }
}

TEST_F(AthletesTest, ATeamPlaysInOneColourWhateverIsCorrected) {
  // Writes the match and the whole lineup anew: 1 and 3 always belong to the home side, and 2 to
  // the team that is passed.
  const auto tell = [&](const std::string& p_color, const std::string& p_teamOf2) {
    database->Set(At(""), Json("{'home': {'id': 'H', 'color': '" + p_color + "'}, 'away': {'id': 'A'}}"));
    DataCollection lineups;
    for (const std::string id : {"1", "2", "3"}) {
      const std::string team = id == "2" ? p_teamOf2 : "H";
      lineups.Documents.emplace_back(id, Json("{'id': '" + id + "', 'teamId': '" + team + "'}"));
    }
    database->SetCollection(At("/players"), lineups);
    // Gives the receivers time to hear of the change.
    Advance(0.1);
  };
  tell("#B2122B", "A");
  TeamMatchReceiver receiver;
  receiver.Start({});
  LineupsCoreController::Init({}, &LineupsCoreController::ReadPlayerAs<match::FootballLineup>);
  PlayerIdsManager::Init("StatsId");
  auto& players = Play("3D", TeamAthletes(Sport::Football));
  const auto shirt = [&](const char* p_id) {
    const auto player = players.TryGetPlayer(p_id).As<TrackingPlayerSkeleton>();
    const SceneObject& top = *player->SkeletonController()->GetRoot().FindChild("outfit_top");
    // The texture stands for the look of the shirt: equal textures mean the same colour and kind.
    return top.GetComponent<SkinnedMeshRenderer>()->SharedMaterial()->GetTexture("_MainTex");
  };
  Send(players, {See("1"), See("2")});
  Frame();
  EXPECT_NE(shirt("1"), shirt("2"));
  // Player 2 moves to the home side while on the court. No packet is sent, so the change of the
  // lineup alone has to dress him anew.
  tell("#B2122B", "H");
  EXPECT_EQ(shirt("1"), shirt("2"));
  // Now the colour itself is corrected, and player 3 comes on for the first time. He has to match
  // player 1, who was dressed before the correction.
  tell("#1D4F91", "H");
  Send(players, {See("1"), See("2"), See("3")});
  Frame();
  EXPECT_EQ(shirt("1"), shirt("3")) << "who comes on later";

  players.SetPlayerTemplate(PlayerType::Capsule);
  Frame();
  // The template was changed under players already there; another packet makes sure that player 1
  // stands there in the new form.
  Send(players, {See("1")});
  const auto capsule = players.TryGetPlayer("1")->GetComponent<MeshRenderer>();
  // A capsule has no shirt, so the corrected team colour is looked for on its material.
  EXPECT_EQ(capsule->SharedMaterial()->GetColor("_Color"), Color::Hex(0x1d4f91));
}

TEST_F(AthletesTest, OnlyWhoIsToldToBeAGoalkeeperIsDressedAsOne) {
  TeamMatchReceiver receiver;
  receiver.Start({});
  LineupsCoreController::Init({}, &LineupsCoreController::ReadPlayerAs<match::FootballLineup>);
  PlayerIdsManager::Init("StatsId");
  DataCollection lineups;
  // The first has no position, the second has position 0 and the third 2. Reading a missing
  // position as 0 would dress the first as a goalkeeper.
  for (const char* player :
       {"{'id': '1'}", "{'id': '2', 'position': {'id': 0}}", "{'id': '3', 'position': {'id': 2}}"}) {
    const Value document = Json(player);
    lineups.Documents.emplace_back(document["id"].AsText(), document);
  }
  database->SetCollection(At("/players"), lineups);
  Advance(0.1);
  auto& players = Play("3D", TeamAthletes(Sport::Football));
  Send(players, {See("1"), See("2"), See("3")});
  Frame();
  const auto shirt = [&](const char* p_id) {
    const auto player = players.TryGetPlayer(p_id).As<TrackingPlayerSkeleton>();
    const SceneObject& top = *player->SkeletonController()->GetRoot().FindChild("outfit_top");
    return top.GetComponent<SkinnedMeshRenderer>()->SharedMaterial()->GetTexture("_MainTex");
  };
  EXPECT_EQ(shirt("1"), shirt("3"));
  EXPECT_NE(shirt("1"), shirt("2"));
}

TEST_F(AthletesTest, ASignStandsForWhoeverHasNoSkeleton) {
  // The names on the signs come from the match document; the lineups here hold ids alone.
  Know(
      "{'id': '7', 'contestantA': {'player1': {'id': '1', 'name': 'Nour Haddad'}}, "
      "'contestantB': {'player1': {'id': '2', 'name': 'Kwabena Asare'}}}",
      {"{'id': '1'}", "{'id': '2'}"});
  auto& players = Play("3D");
  std::set<std::string> listed;  // as by those who offer people to follow
  players.PlayersOnPitch.ItemAdded.Add(
      players, [&](const Ref<TrackingPlayer>& p_player) { listed.insert(p_player->PlayerId()); });
  // Changing between sign and skeleton may remove and add a player, but the two have to balance:
  // the set must hold both ids after each play.
  players.PlayersOnPitch.ItemRemoved.Add(
      players, [&](const Ref<TrackingPlayer>& p_player) { listed.erase(p_player->PlayerId()); });
  const auto play = [&](double p_seconds, bool p_hasSkeleton) {
    // Packets come every 0.04 s, 25 a second, and each is followed by a frame of the same length.
    for (double time = 0; time < p_seconds; time += 0.04) {
      Send(players, {See("1"), See("2", p_hasSkeleton)});
      Frame(0.04);
    }
    EXPECT_EQ(listed.size(), 2u) << "after " << p_seconds << " s";
  };
  // A whole second without a skeleton is long enough for the sign of player 2 to come up.
  play(1, false);
  EXPECT_EQ(players.GetPlayersOnPitchCount(), 2);
  EXPECT_TRUE(Eye::IsSeen("Kwabena Asare"));
  EXPECT_FALSE(Eye::IsSeen("Nour Haddad")) << "who is there himself needs no sign";
  const Vector3 place = players.TryGetPlayer("2")->Object().Position();
  // The sign stands where the packet puts the player: 0.25 of 23.77 m is 5.94 m, and 0.1 of 10.97
  // m is 1.10 m.
  EXPECT_NEAR(place.x, 0.25f * 23.77f, 0.01f);
  EXPECT_NEAR(place.z, 0.1f * 10.97f, 0.01f);

  // The sign goes within 0.2 s of the skeleton's return, yet the same time without one does not
  // bring it back. That keeps it from flickering over short gaps.
  play(0.2, true);
  EXPECT_FALSE(Eye::IsSeen("Kwabena Asare")) << "he can be seen now";
  play(0.2, false);
  EXPECT_FALSE(Eye::IsSeen("Kwabena Asare")) << "he is lost for a moment alone";
  EXPECT_EQ(players.GetPlayersOnPitchCount(), 2);
  // With the 0.2 s before, the skeleton has been away for about 1.2 s now.
  play(1, false);
  EXPECT_TRUE(Eye::IsSeen("Kwabena Asare"));
  EXPECT_EQ(players.GetPlayersOnPitchCount(), 2);
}

TEST_F(AthletesTest, SignsHaveTheColoursOfTheirSides) {
  Know(
      "{'id': '7', 'contestantA': {'player1': {'id': '1001', 'name': 'Anders Holmqvist'}}, "
      "'contestantB': {'player1': {'id': '1002', 'name': 'Matteo Rinaldi'}}}",
      {"{'id': '1001'}", "{'id': '1002'}"});
  auto& players = Play("3D");
  // This id is in neither the match nor the lineups, so there is no side, name or face for it.
  const char* const ballKid = "701";
  // 30 frames of 0.04 s make 1.2 s without skeletons, enough for the signs to appear.
  for (int i = 0; i < 30; ++i) {
    Send(players, {See("1001", false), See("1002", false), See(ballKid, false)});
    Frame(0.04);
  }
  const auto sign = [&](const char* p_id) { return players.TryGetPlayer(p_id).As<KrondoTrackingPlayer>(); };
  EXPECT_EQ(sign("1001")->ColoredImage1->GetColor(), Color::Hex(0x226DC1));
  EXPECT_EQ(sign("1002")->ColoredImage1->GetColor(), Color::Hex(0xFFCE32));
  EXPECT_EQ(sign(ballKid)->ColoredImage1->GetColor(), Color::White()) << "on neither side";
  const auto hasBoard = [&](const char* p_id) {
    // The board is the picture on the parent of the score, so it is reached from there.
    return Eye::IsSeen(*sign(p_id)->Score->Object().Parent()->GetComponent<Picture>());
  };
  EXPECT_TRUE(hasBoard("1001"));
  EXPECT_FALSE(hasBoard(ballKid)) << "there is no name on it";
  EXPECT_TRUE(Eye::IsSeen(*sign("1001")->PlayerImage));
  EXPECT_FALSE(Eye::IsSeen(*sign(ballKid)->PlayerImage)) << "nobody knows the face";
}

}  // namespace
}  // namespace orlax
