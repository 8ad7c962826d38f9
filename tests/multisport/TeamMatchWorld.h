/*
 * Sets up a match of two teams and feeds it to the tracking. TeamWorld writes the lineups into the
 * database and starts their controller; TeamMatchWorld then pairs the players with tracking ids,
 * builds the pitch and makes the tracked players for it. After that a test changes places, ball,
 * speeds or metadata, and Play turns them into one tracking frame per picture. These fields keep
 * their values from one Play to the next, and a change has no effect on the tracking until Play
 * runs.
 */
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>

#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "foundation/picture/ImageLoader.h"
#include "match_data/receivers/LineupsController.h"
#include "match_data/receivers/PlayerIdsManager.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "multisport/PersistentVisualization.h"
#include "multisport/TimelineWorld.h"
#include "screens/View.h"
#include "support/PlainPlayers.h"
#include "tracked_players/PlayerSelection.h"
#include "tracking_api/TrackingApiManager.h"
#include "venues/pitches/SportPitches.h"

namespace orlax {

/// The lineups of two teams: "H1", "H2" and so on against "A1", "A2" and so on, whose names are "NameH1" and the like.
template <class Lineup>
class TeamWorld : public TimelineWorld {
 public:
  /// `p_complete` adds what a sport knows of its players.
  explicit TeamWorld(int p_players = 5, const std::function<void(Lineup&)>& p_complete = {}) : players(p_players) {
    Screen::Current().SetSize(812, 375);
    SceneObject::Create("Pictures").AddComponent<ImageLoader>();
    SceneObject& camera = SceneObject::Create("Camera");
    camera.SetTag("MainCamera");
    Look(camera.AddComponent<Camera>(), {{0, 11, -27}, {0, 0, 0}, 60});

    teams->model.home.id = "H";
    teams->model.home.shortName = "HOM";
    teams->model.away.id = "A";
    TwoTeamsStaticMatchInfosController::Current().SetChildModelController(teams);
    DataCollection lineups;
    for (const std::string team : {"H", "A"}) {
      for (int i = 1; i <= players; ++i) {
        Lineup player;
        player.id = team + std::to_string(i);
        player.lastName = "Name" + player.id;
        if (i % 2 == 0) player.shirtName = ToUpperCase(player.lastName);  // not every service knows it
        player.shirtNumber = i;
        player.teamId = team;
        // Runs last before the player is written, so it may overwrite what was set above, as
        // SportCamerasTest does with the shirt numbers.
        if (p_complete) p_complete(player);
        lineups.Documents.emplace_back(player.id, WriteValue(player));
      }
    }
    database->SetCollection(At("/players"), lineups);
    LineupsCoreController::Init({}, &LineupsCoreController::ReadPlayerAs<Lineup>);
  }

  const int players;  // of each team

 private:
  struct Infos final : ITwoTeamsMatchInfosController {
    const match::TwoTeamsMatchInfosModel* GetMatchInfos() const override { return &model; }
    match::TwoTeamsMatchInfosModel model;
  };

 public:
  // GetMatchInfos hands out a pointer to this model, so what a test writes into it later, like the
  // teams' codes, is what the next reader finds.
  const std::shared_ptr<Infos> teams = std::make_shared<Infos>();
};

/// Both teams on their sport's pitch, where everybody stands as the test says. The tracking has other ids for them.
template <class Lineup, class Pitch = PitchController>
class TeamMatchWorld : public TeamWorld<Lineup> {
 public:
  explicit TeamMatchWorld(Sport p_sport, int p_players = 5, const std::function<void(Lineup&)>& p_complete = {})
      : TeamWorld<Lineup>(p_players, p_complete), size(FieldSizeOf(p_sport)) {
    PlayerIdsManager::Init("Automatic");
    // One id for each player of both lineups; value() throws if an id gets no player.
    for (int i = 0; i < 2 * p_players; ++i) {
      const std::string id = "t" + std::to_string(i);
      const std::string player = PlayerIdsManager::TryGetStatId(id).value();
      const auto number = std::stof(player.substr(1));
      trackingIds[player] = id;
      // H3 starts at {-6, 3} and A3 at {6, 3}, so the teams face each other across x = 0.
      places[player] = {(player[0] == 'H' ? -2.0f : 2.0f) * number, number};
    }

    const auto options = std::make_shared<PitchOptions>();
    options->Sport = p_sport;
    options->PitchSize = size;
    options->Templates = SportPitchTemplates();
    pitch = Builder<IPitchController>::Build<Pitch>("3D", options);
    pitch->SetActive(true);
    MakePlayers();
  }

  /// Some frames of the match as it stands.
  void Play(double p_seconds) {
    // The 1e-6 takes up rounding: 1.0f / 60 is slightly more than 1.0 / 60, so without it
    // Play(1.0f / 60) would send two frames instead of one. Play(0.1) sends six.
    for (double past = 0; past < p_seconds - 1e-6; past += 1.0 / 60) {
      const auto frame = std::make_shared<TrackingFrame>();
      frame->metadata = metadata;
      frame->time = time;
      const auto add = [&](const std::string& p_id, EntityType p_type, Vector2 p_place) {
        TrackingPacket packet;
        packet.id = p_type == EntityType::Ball ? p_id : trackingIds[p_id];
        packet.type = static_cast<int>(p_type);
        // Metres become shares of the pitch, counted from its middle: x = size.x / 4 gives 0.25.
        // The ball's height isn't divided.
        packet.position = {p_place.x / size.x, p_type == EntityType::Ball ? ballHeight : 0, p_place.y / size.y};
        packet.metadata.Set("speed", speeds[p_id]);
        frame->items.push_back(std::move(packet));
      };
      for (const auto& [id, place] : places) add(id, EntityType::Player, place);
      if (isBallSeen) add("ball", EntityType::Ball, ball);
      tracked->OnPacketReceived(frame);
      // `this->` is needed because Frame comes from a base that depends on Lineup, where plain
      // lookup wouldn't find it.
      this->Frame();
    }
  }

  Ref<TrackingPlayer> Tracked(const std::string& p_id) { return tracked->TryGetPlayer(trackingIds[p_id]); }
  void Select(const std::string& p_id) {
    PlayerSelection::SelectObject(Tracked(p_id), PlayerSelectionInfo(SelectionMethod::Tracking));
  }

  /// All texts over the match, each once, in alphabetical order.
  static std::string TextsOver(const Component& p_overlay) {
    // The set both sorts and drops repeats. Empty labels and those whose groups have faded to 0
    // are left out; if none remain, the result is an empty string.
    std::set<std::string> texts;
    for (const auto& label : p_overlay.Object().GetComponentsInTree<Label>()) {
      if (!label->Text().empty() && CanvasGroup::Over(label->Object()).alpha > 0) texts.insert(label->Text());
    }
    std::string seen;
    for (const std::string& text : texts) seen += (seen.empty() ? "" : ", ") + text;
    return seen;
  }

  const Vector2 size;
  Ref<Pitch> pitch;
  Ref<TrackingPlayersController> tracked;
  std::map<std::string, Vector2> places;  // by player, in metres
  std::map<std::string, float> speeds;    // likewise, in metres a second
  std::map<std::string, std::string> trackingIds;
  Vector2 ball;
  float ballHeight = 0;
  // When false, Play leaves the ball out of its frames, while `ball` keeps its place.
  bool isBallSeen = true;
  Metadata metadata;
  std::int64_t time = 0;  // of the frames, in milliseconds

 private:
  // Has to come after the pitch is built, since it reads the pitch's TrackingRoot.
  void MakePlayers() {
    SceneObject::Create("Tracking").AddComponent<TrackingApiManager>();
    const auto options = PlainPlayers<TrackingBallTennis>("3D", *pitch->TrackingRoot());
    options->PitchInstanceId = "3D";
    tracked = Builder<TrackingPlayersController>::Build("3D", options);
  }
};

}  // namespace orlax
