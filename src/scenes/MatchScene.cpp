/*
 * Runs a sample match through the database and tracking managers and shows it a fixed delay behind
 * the live moment. Build sets up the services, the camera and the scene component; OnStart starts
 * the sample service, then the routine Open waits for the database and the stream before it makes
 * the court and the players. Each step moves the service's clock on, and each late step sets the
 * camera. Court and players are built and destroyed under the id of the stream.
 */
#include "scenes/MatchScene.h"

#include <algorithm>
#include <utility>

#include "court/TennisPitch.h"
#include "engine/animation/Tween.h"
#include "engine/core/Log.h"
#include "engine/files/Device.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Waits.h"
#include "engine/maths/Scalar.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scenes.h"
#include "foundation/RoutineManager.h"
#include "foundation/ThreadManager.h"
#include "foundation/cache/TextLoader.h"
#include "match_data/DataApiManager.h"
#include "match_data/MatchKeys.h"
#include "match_data/receivers/LineupsController.h"
#include "match_data/receivers/MatchInfosController.h"
#include "match_data/receivers/PlayerIdsManager.h"
#include "sample_match/SampleService.h"
#include "scenes/MatchTemplates.h"
#include "scenes/TennisCourtTemplate.h"
#include "scenes/View.h"
#include "tracked_players/TrackingPlayer.h"
#include "tracked_players/TrackingPlayersController.h"
#include "tracked_players/body/Athlete.h"
#include "tracking_api/TrackingApiManager.h"

namespace orlax {

namespace {

constexpr const char* s_id = "3D";
constexpr double s_delay = 12;  // seconds behind the match, so that the data is always there

}  // namespace

// Both are defined here since the header only declares SampleService, and unique_ptr needs the
// whole type to delete it.
MatchScene::MatchScene() = default;
MatchScene::~MatchScene() = default;

MatchScene& MatchScene::Build(const Setup& p_setup) {
  PrepareAthlete({});
  SceneObject& services = SceneObject::Create("Services");
  services.AddComponent<ThreadManager>();
  services.AddComponent<RoutineManager>();
  services.AddComponent<TextLoader>();
  services.AddComponent<DataApiManager>();
  services.AddComponent<TrackingApiManager>();

  SceneObject& camera = SceneObject::Create("Camera");
  camera.SetTag("MainCamera");
  camera.AddComponent<Camera>();

  auto& scene = SceneObject::Create("Match").AddComponent<MatchScene>();
  scene._setup = p_setup;
  return scene;
}

void MatchScene::OnStart() {
  _openedAt = Time::UtcNow();
  // Filled before the service is made, so that it never reads an empty clock. The lambda below
  // holds a share of its own, so the number lives as long as anyone can read it.
  _now = std::make_shared<std::atomic<std::int64_t>>(_openedAt);
  SampleService::Options options;
  options.face = SampleService::Face::Live;
  options.now = [now = _now] { return now->load(); };
  // Playback runs s_delay behind live, so the live moment is set that much later: to open at
  // second 60, the match must already be at 72.
  if (_setup.startSeconds > 0) options.liveSeconds = _setup.startSeconds + s_delay;
  _service = std::make_unique<SampleService>(std::move(options));
  StartRoutine(Open());
}

Routine MatchScene::Open() {
  DataApiBuilderOptions data;
  data.dataSource = DataSource::MongoDB;
  data.connectionOptions.DatabaseUrl = _service->Url();
  data.connectionOptions.ApiKey = "sample";
  data.dataToRetrieve = std::make_shared<DataTable>(MatchKeys::Main());
  const auto database = DataApiManager::Instance();
  database->Build(std::move(data));
  ConnectionInfos stream;
  stream.SetPath(_service->StreamUrl(s_id) + "/manifest.yaml");
  const auto tracking = TrackingApiManager::Instance();
  tracking->Build({TrackingType::Chunk, s_id});
  tracking->Initialize(s_id, stream);

  const auto hasDatabase = [] { return DataApiManager::Instance()->IsBuiltAndReady(); };
  co_await Until(hasDatabase);
  database->SetCurrentMatchConfig({.competitionId = "orlax-open", .calendarId = "2025", .matchId = "final"});
  StaticMatchInfosController::StartReception({});
  MatchInfosController::StartReception({});
  LineupsCoreController::Init({});
  PlayerIdsManager::Init("StatsId");

  const auto hasTracking = [] { return TrackingApiManager::Instance()->TrackingIdExistsAndIsReady(s_id); };
  co_await Until(hasTracking);
  // The court comes first, because ShowPlayers takes the pitch's TrackingRoot as the players'
  // root.
  ShowCourt();
  ShowPlayers();
  // Times are in milliseconds, so 12 seconds become 12000: opened at 1000000, the tracking starts
  // at 988000.
  tracking->StartTracking(s_id, _openedAt - static_cast<std::int64_t>(s_delay * 1000), 0, {}, PlaybackMode::Main);
  co_await Until([this] { return _players->GetPlayersOnPitchCount() >= 2; });
  _isLoading = false;
}

void MatchScene::ShowCourt() {
  auto options = std::make_shared<PitchOptions>();
  options->PitchSize = TrackingApiManager::Instance()->GetPitchSize(s_id);
  options->Templates = TennisPitchTemplates();
  const auto pitch = Builder<IPitchController>::Build<TennisPitchController>(s_id, options);
  pitch.As<TennisPitchController>()->SetActive(true);
}

void MatchScene::ShowPlayers() {
  auto options = std::make_shared<TrackingPlayersOptions>();
  options->TrackingInstanceId = s_id;
  options->Root = Builder<IPitchController>::GetInstance(s_id)->TrackingRoot();
  options->TrackingTemplates = MatchTrackingTemplates();
  options->PlayerTemplateId = "SkeletonPlayer";
  options->DeactivateReferees = true;  // the court has its umpire
  options->BallTemplateId = "Tennis";
  options->GenericOptions = GenericOptions();
  options->SkeletonOptions = MatchAthletes();
  _players = Builder<TrackingPlayersController>::Build(s_id, options);
}

void MatchScene::OnStep() {
  const std::int64_t now = Time::UtcNow();
  _now->store(now);
  // Waits for the delayed picture to reach the end, not the live clock: with an end at 600000 the
  // scene loads again once now passes 612000.
  const bool isOver = now - static_cast<std::int64_t>(s_delay * 1000) > _service->Match().End();
  if (isOver) Scenes::Current().LoadAsync(Scenes::Current().Active().Name());  // it is played again
}

// Finds the player farthest behind x = -13 and eases towards one and a half times that distance.
// At x = -15 back is 2 and the tilt heads for 3, which takes the wide view's target from -1.6 to
// -4.6. _tiltSpeed carries SmoothDamp's speed between calls, and a call covers one step's Delta,
// so call it once a step.
float MatchScene::Tilt() {
  constexpr float edge = -13;  // who stands farther back would leave the picture
  float back = 0;
  if (_players) {
    for (const auto& player : _players->PlayersOnPitch) back = std::max(back, edge - player->Object().Position().x);
  }
  _tilt = SmoothDamp(_tilt, 1.5f * back, _tiltSpeed, 0.8f, Time::Delta());
  return _tilt;
}

void MatchScene::OnLateStep() {
  Camera& camera = *Camera::Main();
  switch (_setup.view) {
    case MatchView::Broadcast:
      if (camera.PixelWidth() > camera.PixelHeight()) {
        Look(camera, {{-28.5f, 9.5f, 0}, {-1.6f - Tilt(), 0, 0}, 29.5f, 42});
      } else {
        Look(camera, {{-25, 21, 0}, {-2.5f, 0, 0}, 46, 31});
      }
      break;
    case MatchView::Side:
      Look(camera, {{0, 11.5f, -21}, {0, 0, 1.5f}, 39, 76});
      break;
    case MatchView::Player:
      if (!_players || _players->PlayersOnPitch.Count() == 0) break;
      const Vector3 player = _players->PlayersOnPitch[0]->Object().Position();
      // The camera stands on the net's side of the player: for x = -10, z = 2 it goes to x = -6.8,
      // z = -1.2, and on the other half both offsets change sign.
      const float side = player.x < 0 ? 3.2f : -3.2f;
      Look(camera, {{player.x + side, 1.6f, player.z - side}, {player.x, 1.1f, player.z}, 32, 20});
      break;
  }
}

void MatchScene::OnDestroy() {
  // Players go before the pitch, since their root belongs to it.
  Builder<TrackingPlayersController>::Destroy(s_id);
  Builder<IPitchController>::Destroy(s_id);
  LineupsCoreController::Destroy();
  PlayerIdsManager::Destroy();
}

}  // namespace orlax
