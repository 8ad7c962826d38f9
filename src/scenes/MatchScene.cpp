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
#include "engine/render/LineRenderer.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Scenes.h"
#include "foundation/RoutineManager.h"
#include "foundation/ThreadManager.h"
#include "foundation/cache/TextLoader.h"
#include "match_data/DataApiManager.h"
#include "match_data/receivers/LineupsController.h"
#include "match_data/receivers/MatchInfosController.h"
#include "match_data/receivers/PlayerIdsManager.h"
#include "sample_match/SampleService.h"
#include "scenes/TennisCourtTemplate.h"
#include "scenes/View.h"
#include "tracked_players/TennisPersistentTrail.h"
#include "tracked_players/TrackingBall.h"
#include "tracked_players/TrackingPlayerSkeleton.h"
#include "tracked_players/TrackingPlayersController.h"
#include "tracked_players/body/Athlete.h"
#include "tracked_players/skeleton/SkeletonRenderers.h"
#include "tracked_players/skeleton/SkeletonSmoothers.h"
#include "tracking_api/TrackingApiManager.h"

namespace orlax {

namespace {

constexpr const char* s_id = "3D";
constexpr double s_delay = 12;  // seconds behind the match, so that the data is always there

// --- What people and ball look like

SkinTonedSkeletonTextures Clothes(const Color& p_fabric, const Color& p_trim, const Color& p_shorts) {
  SkinTonedSkeletonTextures textures;
  textures.Top = OutfitTexture(p_fabric, p_trim);
  textures.Bottom = OutfitTexture(p_shorts, p_trim);
  textures.Shoes = OutfitTexture(Color::Hex(0xf4f4f0), p_fabric);
  textures.Cap = OutfitTexture(Color::Hex(0xf4f4f0), p_fabric);
  return textures;
}

SkeletonOptions AthleteOptions() {
  SkeletonOptions options;
  options.SkeletonSmootherBuilder = [] { return std::make_shared<NoSmoothingSkeletonSmoother>(); };
  options.SkeletonDataValidatorBuilder = [] { return std::make_shared<AlwaysValidateSkeletonDataValidator>(); };
  options.SkeletonRendererBuilder = [] { return std::make_shared<SkinTonedSkeletonRenderer>(); };
  options.SkeletonInstantiationProcessBuilder = [] { return std::make_shared<SkinTonedInstantiationProcess>(); };
  const auto renderer = std::make_shared<SkinTonedSkeletonRendererInfos>();
  renderer->TexturesA = Clothes(Color::Hex(0xf2c21a), Color::Hex(0x20242c), Color::Hex(0x20242c));
  renderer->TexturesB = Clothes(Color::Hex(0x2a7de1), Color::Hex(0xf4f4f0), Color::Hex(0xf4f4f0));
  options.RendererInfos = renderer;
  const auto process = std::make_shared<SkinTonedSkeletonInstantiationProcessInfos>();
  process->SkeletonPlaceholder = AthleteTemplate({});
  options.SkeletonInstantiationProcessInfos = process;
  return options;
}

TrackingBall& MakeBall(SceneObject& p_root) {
  constexpr float diameter = 0.1f;  // half as large again as a real one, to be seen from the stands
  auto& ball = p_root.AddComponent<TrackingBallTennis>();
  auto& renderer = SceneObject::Create("Body", &p_root).AddComponent<MeshRenderer>();
  renderer.mesh = Shapes::Sphere(diameter / 2);
  Material& fuzz = renderer.OwnMaterial();
  fuzz.SetColor("_Color", Color::Hex(0xd9f23c));
  fuzz.SetColor("_Glow", Color::Hex(0x5c6a10));

  SceneObject& tail = SceneObject::Create("Trail", &p_root);
  auto& trail = tail.AddComponent<TrailRenderer>();
  trail.lifetime = 0.6f;
  trail.startWidth = diameter * 0.9f;
  auto& colors = tail.AddComponent<TennisPersistentTrail>();
  colors._ColorMin = Color::Hex(0xe8ff66);
  colors._ColorMid = Color::Hex(0xffb545);
  colors._ColorMax = Color::Hex(0xff5a3c);
  return ball;
}

std::shared_ptr<const TrackingTemplatesAsset> Templates() {
  const auto templates = std::make_shared<TrackingTemplatesAsset>();
  const Template<TrackingPlayer> player(
      "Player", [](SceneObject& p_root) -> TrackingPlayer& { return p_root.AddComponent<TrackingPlayerSkeleton>(); });
  templates->PlayerTemplates = {{PlayerType::SkeletonPlayer, true, player}};
  templates->BallTemplates = {{BallType::Tennis, Template<TrackingBall>("Ball", MakeBall)}};
  return templates;
}

DataTablePtr MatchData() {
  const std::string match = "competitions/{competitionId}/calendars/{calendarId}/matches/{matchId}";
  return std::make_shared<DataTable>(DataTable{
      {"matchInfosStatic", {.infosType = DataType::noCatchup, .path = match, .hasItems = false}},
      {"matchInfos", {.path = match + "/matchInfo", .hasItems = false}},
      {"playerLineup", {.infosType = DataType::noCatchup, .path = match + "/players"}},
  });
}

}  // namespace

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
  _now = std::make_shared<std::atomic<std::int64_t>>(_openedAt);
  SampleService::Options options;
  options.face = SampleService::Face::Live;
  options.now = [now = _now] { return now->load(); };
  if (_setup.startSeconds > 0) options.liveSeconds = _setup.startSeconds + s_delay;
  _service = std::make_unique<SampleService>(std::move(options));
  StartRoutine(Open());
}

Routine MatchScene::Open() {
  DataApiBuilderOptions data;
  data.dataSource = DataSource::MongoDB;
  data.connectionOptions.DatabaseUrl = _service->Url();
  data.connectionOptions.ApiKey = "sample";
  data.dataToRetrieve = MatchData();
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
  ShowCourt();
  ShowPlayers();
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
  options->TrackingTemplates = Templates();
  options->PlayerTemplateId = "SkeletonPlayer";
  options->DeactivateReferees = true;  // the court has its umpire
  options->BallTemplateId = "Tennis";
  options->GenericOptions = GenericOptions();
  options->SkeletonOptions = AthleteOptions();
  _players = Builder<TrackingPlayersController>::Build(s_id, options);
}

void MatchScene::OnStep() {
  const std::int64_t now = Time::UtcNow();
  _now->store(now);
  const bool isOver = now - static_cast<std::int64_t>(s_delay * 1000) > _service->Match().End();
  if (isOver) Scenes::Current().LoadAsync(Scenes::Current().Active().Name());  // it is played again
}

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
      const float side = player.x < 0 ? 3.2f : -3.2f;
      Look(camera, {{player.x + side, 1.6f, player.z - side}, {player.x, 1.1f, player.z}, 32, 20});
      break;
  }
}

void MatchScene::OnDestroy() {
  Builder<TrackingPlayersController>::Destroy(s_id);
  Builder<IPitchController>::Destroy(s_id);
  LineupsCoreController::Destroy();
  PlayerIdsManager::Destroy();
}

}  // namespace orlax
