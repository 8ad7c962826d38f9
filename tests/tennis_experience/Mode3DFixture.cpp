/*
 * Builds the 3D mode around a simulated network and reads back what a viewer would see.
 * `MakeScene` sets up services, network, settings and mode; `Open` receives the match, builds and
 * shows the mode and waits for people on the court; `Play` then lets time pass. The people are
 * markers that keep the match time their last packet carries in place of a position. `OnCourt`
 * turns it into a timestamp, and `IsRight` holds that against the score, the clock and the
 * replayed point.
 */
#include "tennis_experience/Mode3DFixture.h"

#include <cmath>

#include "app_shell/config/OrlaxConfigManager.h"
#include "app_shell/config/RemoteConfig.h"
#include "app_shell/host/AppPauseController.h"
#include "court/BaseCamera.h"
#include "court/TennisPitch.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Picture.h"
#include "foundation/RoutineManager.h"
#include "foundation/picture/ImageLoader.h"
#include "match_data/DataApiManager.h"
#include "match_data/MatchKeys.h"
#include "match_data/receivers/DependantInfoManager.h"
#include "match_data/receivers/LineupsController.h"
#include "match_data/receivers/MatchInfosController.h"
#include "screens/ScoreTemplate.h"
#include "support/ScoreOnScreen.h"
#include "tennis_experience/ReplayPointController.h"
#include "tracked_players/SynchroController.h"
#include "tracked_players/TrackingBall.h"
#include "tracked_players/TrackingPlayer.h"
#include "tracked_players/TrackingPlayersController.h"
#include "tracking_api/TrackingApiManager.h"
#include "ui_kit/kit/Kit.h"

namespace orlax {

namespace {

/// Remembers of which frame it is.
class Marker final : public TrackingPlayer {
 public:
  // The x of the centroid isn't used as a place here but as a time, which tells later which frame
  // the player shows.
  void OnPacketReceived(const TrackingPacket& p_packet) override {
    TrackingPlayer::OnPacketReceived(p_packet);
    age = p_packet.skeleton.centroid.x;
  }
  float age = 0;  // seconds since the start of the match
};

PitchData& MakeCourt(SceneObject& p_root) {
  auto& court = p_root.AddComponent<TennisPitchData>();
  // Goes through pointers to the members, so that each of them gets an object of its own below the
  // court.
  for (auto* part : {&court.PitchRoot, &court.TrackingRoot, &court.ReplayPointTrackingRoot, &court.ObjectsRoot,
                     &court.SponsorPointByPointRoot, &court.Sponsor3DStatsRoot, &court.VisualisationsRoot}) {
    *part = SceneObject::Create("Part", &p_root);
  }
  // Length and width of a doubles court in metres.
  court.fieldSize = {23.77f, 10.97f};
  court.PitchMeshFilter = std::make_shared<Mesh>();
  court.PitchMaterialShader = Material::Create("TennisCourt");
  return court;
}

std::shared_ptr<const RuntimeConfigAsset> Configuration() {
  const auto configuration = std::make_shared<RuntimeConfigAsset>();
  configuration->ClientConfig = std::make_shared<ClientAsset>();
  const auto people = std::make_shared<TrackingTemplatesAsset>();
  // Every player is made from this template, which is why `OnCourt` can treat the players it finds
  // as markers.
  const Template<TrackingPlayer> marker(
      "Player", [](SceneObject& p_root) -> TrackingPlayer& { return p_root.AddComponent<Marker>(); });
  people->PlayerTemplates = {{PlayerType::SkeletonPlayer, true, marker}};
  people->BallTemplates = {{BallType::Tennis, {}}};
  configuration->TrackingTemplates = people;
  const auto courts = std::make_shared<PitchTemplatesAsset>();
  courts->Templates = {{Sport::Tennis, PitchType::Home, Template<PitchData>("Court", &MakeCourt)}};
  configuration->PitchTemplates = courts;
  const Template<BaseCamera> camera("Camera", [](SceneObject& p_root) -> BaseCamera& {
    p_root.AddComponent<Camera>();
    return p_root.AddComponent<BaseCamera>();
  });
  configuration->CameraTemplates =
      std::make_shared<CameraTemplatesAsset>(std::vector<CameraTemplate>{{CameraMode::NoAR, camera}});
  return configuration;
}

/// All points of the first set, as the database has them now.
class PointList final : public Component, public ITimelineController {
 public:
  SampleNetwork* network = nullptr;

  // Read anew on each call, so points appear as the network's time goes on. The document has to
  // exist by then.
  match::Set FirstSet() const {
    return ReadRecord<match::Set>(*network->DocumentAt("pointByPoint/sets/1/live", network->Now()));
  }
  std::vector<PointInfos> Points() const {
    std::vector<PointInfos> points;
    const match::Set set = FirstSet();
    for (const auto& [game, point] : set.SortedPoints()) {
      // Copies the point, since `set` ends with this method. The "1" is the set that `FirstSet`
      // reads.
      if (point->ReplayAvailable()) points.push_back({"1", game, *point});
    }
    return points;
  }
  // `p_way` is 1 for the next point and -1 for the previous one. With three points, the one after
  // index 2 would be 3, which is outside, so there is none. A point that isn't in the list has no
  // neighbours either, and so counts as both first and last of the set.
  std::optional<PointInfos> Beside(const PointInfos& p_point, int p_way) const {
    const std::vector<PointInfos> points = Points();
    for (int i = 0; i < static_cast<int>(points.size()); ++i) {
      if (points[i].GameId != p_point.GameId || points[i].GamePoint.id != p_point.GamePoint.id) continue;
      const int other = i + p_way;
      if (other >= 0 && other < static_cast<int>(points.size())) return points[other];
    }
    return std::nullopt;
  }

  void Init() override {}
  bool KeyPointsFeatureEnabled() const override { return false; }
  void SelectCurrentSet() override {}
  void SelectSet(const std::string&) override {}
  void GetFirstPointOfMatch(Callback<const std::optional<PointInfos>&> p_callback) override {
    // Answers at once, within the call, and needs at least one point that can be replayed.
    p_callback(Points().front());
  }
  std::optional<PointInfos> GetNextPoint(const PointInfos& p_point) const override { return Beside(p_point, 1); }
  std::optional<PointInfos> GetPreviousPoint(const PointInfos& p_point) const override { return Beside(p_point, -1); }
  bool IsFirstOfSet(const PointInfos& p_point) const override { return !GetPreviousPoint(p_point); }
  bool IsLastOfSet(const PointInfos& p_point) const override { return !GetNextPoint(p_point); }
  match::ScoreInSet GetScoreBefore(const PointInfos& p_point) const override {
    return FirstSet().ScoreBefore(p_point.GameId, p_point.GamePoint.id);
  }
  void Show(bool, bool, Callback<>) override {}
  void Hide(bool, bool, Callback<>) override {}
  void ShowHideBtn(bool) override {}
  void ScrollToPlayedPoint() override {}
  void ScrollAllToTop() override {}
  void BreakAnimationHandle(BreakStatus) override {}
};

ReplayPointController& MakePanel() {
  SceneObject& root = SceneObject::Create("Replay");
  const auto part = [&]() -> SceneObject& { return SceneObject::Create("Part", &root); };
  auto& panel = root.AddComponent<ReplayPointController>();
  panel.RootCanvasGroup = root.AddComponent<CanvasGroup>();
  panel.WatchNextRoot = part().AddComponent<CanvasGroup>();
  panel.WatchNextFilledBackground = part().AddComponent<Picture>();
  for (auto* button : {&panel.BackLiveButton, &panel.NextButton, &panel.PreviousButton, &panel.WatchNextContinueButton,
                       &panel.WatchNextStopButton}) {
    *button = part().AddComponent<CustomHoverButton>();
  }
  return panel;
}

}  // namespace

void Mode3DFixture::MakeScene() {
  SceneObject& services = SceneObject::Create("Services");
  services.AddComponent<RoutineManager>();
  services.AddComponent<TrackingApiManager>();
  services.AddComponent<AppPauseController>();
  auto& database = services.AddComponent<DataApiManager>();

  // `liveSeconds` and `face` are read here, so a fixture has to set them before. The database
  // manager becomes the owner two steps later; the plain pointer stays for the tests, which steer
  // the network through it.
  auto owned = std::make_unique<SampleNetwork>(liveSeconds, face);
  network = owned.get();
  UseStreamFiles(*network);
  DatabaseManager::SetInstance(std::move(owned));
  DataApiBuilderOptions options;
  options.dataSource = DataSource::MongoDB;
  options.dataToRetrieve = std::make_shared<DataTable>(MatchKeys::Main());
  options.OtherApis = {{std::make_shared<DataTable>(MatchKeys::Replay()), ReplayPointController::DataApi}};
  database.Build(options);
  database.SetCurrentMatchConfig({.competitionId = "orlax-open", .calendarId = "2025", .matchId = "final"});

  OrlaxConfigManager::Init(Configuration());
  // The settings come from the network's own documents, each of which must exist. They replace
  // what was there, so a test that wants other settings changes them after this.
  const auto remote = [&](const char* p_id) { return *network->ConfigurationOf(p_id); };
  RemoteConfig::Current().ModeSettings = ReadRecord<ModeSettings>(remote("modeSettings"));
  RemoteConfig::Current().SynchroSettings = ReadRecord<SynchroSettings>(remote("synchroSettings"));
  RemoteConfig::Current().LifeSaverOptions = ReadRecord<LifeSaverOptions>(remote("lifeSaverOptions"));

  mode = MakeMode();
  mode->Athletes = [](bool) { return SkeletonOptions(); };
}

OrlaxMode3DController& Mode3DFixture::MakeMode() {
  SceneObject& root = SceneObject::Create("3D");
  root.AddComponent<ImageLoader>();
  LineupsCoreController::Init({});  // the score names people as their own documents do
  root.AddComponent<KrondoSynchroController>();
  auto& court = root.AddComponent<PitchManager>();
  court.TrackingController = root.AddComponent<KrondoTrackingController>();
  court.ScoreboardController = AddScore(Kit::ScreenOn(SceneObject::Create("Score", &root), 1));
  auto& points = root.AddComponent<PointList>();
  // The list reads its points through this pointer, so it has to be set before anyone asks for a
  // point.
  points.network = network;
  SceneObject& screen = SceneObject::Create("Screen", &root);
  auto& ui = screen.AddComponent<UIManager>();
  ui.Screen = SceneObject::Create("Panels", &screen);
  ui.TimelineController = points;
  ui.ReplayPointController = MakePanel();

  auto& made = root.AddComponent<OrlaxMode3DController>();
  made.PostLoadingMatchController = root.AddComponent<Mode3DPostLoadingMatchController>();
  made.PitchManager = Ref<IModePart>(court);
  made.UIManager = Ref<IModePart>(ui);
  return made;
}

bool Mode3DFixture::Open() {
  // A test that made the scene itself, to change the network first, keeps it.
  if (!network) MakeScene();
  const auto wait = [this](const auto& p_condition) {
    // At most 600 frames of 0.05 s, so 30 s of simulated time for each condition. One that already
    // holds costs no frame.
    for (int i = 0; i < 600 && !p_condition(); ++i) Play(0.05);
    return p_condition();
  };
  bool hasInfos = false;
  StaticMatchInfosController::StartReception([&](bool p_found) { hasInfos = p_found; });
  MatchInfosController::StartReception({});
  const auto infos = std::make_shared<DependantInfoManagerOptions>();
  infos->InstanceId = "3D";
  infos->AdditionalInfos = {.NeedsKickoffs = true, .NeedsTrackingChunk = true, .ChunkManifestName = "3D"};
  const auto manager = Builder<DependantInfoManager>::Build("3D", infos);
  manager->StartReception();
  // The mode is built only when the match and the manifest of its stream have arrived.
  if (!wait([&] { return hasInfos && manager->IsReady(); })) return false;

  // Empty until the callback comes, which tells a build that still runs from one that failed.
  std::optional<LoadingResult> result;
  mode->Build([&](LoadingResult p_result) { result = p_result; }, {});
  if (!wait([&] { return result.has_value(); }) || *result != LoadingResult::Success) return false;
  mode->Init();
  mode->Show(0);
  // A mode that is shown may still have an empty court. Waiting for people lets a test look at
  // them right after this returns true.
  return wait([&] { return OnCourt().has_value(); });
}

void Mode3DFixture::Play(double p_seconds) {
  constexpr double frame = 0.05;
  for (double left = p_seconds; left > 1e-9; left -= frame) {
    // Published before the frame, so that the frame can already work with what is due.
    // `Play(0.12)` makes frames of 0.05, 0.05 and 0.02 s.
    network->Publish();
    Frame(std::min(left, frame));
  }
}

// Counts only the points that can be replayed now. The index isn't checked, so it must be within
// the list.
PointInfos Mode3DFixture::Point(int p_index) const {
  return Scenes::Current().Find<PointList>()->Points()[static_cast<std::size_t>(p_index)];
}

// --- What is seen

std::optional<Mode3DFixture::Shown> Mode3DFixture::OnCourt() const {
  std::optional<Shown> shown;
  // Looks at the live people and at those of the replay, since a mistake could show either, or
  // both.
  for (const char* id : {"3D", "Rally"}) {
    for (const auto& player : Builder<TrackingPlayersController>::GetInstance(id)->GetPlayers()) {
      const auto marker = player.As<Marker>();
      if (!marker->IsVisible() || !marker->Object().IsActive()) continue;
      // An age of 12.5 s becomes 12 500 ms after the start. A float seldom hits a millisecond
      // exactly, so it is rounded and not cut.
      const std::int64_t time = network->Match().Start() + std::llround(marker->age * 1000.0f);
      // Everyone who is visible has to come from the same frame.
      EXPECT_TRUE(!shown || shown->time == time) << "two frames at once";
      shown = {time, id == std::string("Rally")};
    }
  }
  return shown;
}

// The truth to compare with: taken from the match itself, not from what the network has told so
// far.
std::string Mode3DFixture::ScoreAt(std::int64_t p_time) const {
  return ScoreOf(network->Match().ScoreAt(p_time));
}

// Goes from the coarse to the fine: somebody is there, from the right stream, the clock runs, the
// score fits, and the time is the one due. The first check that fails gives the message.
testing::AssertionResult Mode3DFixture::IsRight() const {
  const auto shown = OnCourt();
  if (!shown) return testing::AssertionFailure() << "nobody is on the court";
  const bool isReplay = UIManager::Instance()->CurrentUIMode() == UIMode::ReplayPoint;
  if (shown->isReplay != isReplay) return testing::AssertionFailure() << "the wrong people are on the court";
  const auto synchro = Builder<SynchroController>::GetInstance("3D");
  if (synchro->MainTimestampStatus.Value() != SynchroStatus::Play) {
    return testing::AssertionFailure() << "the clock stands: " << NameOf(synchro->MainTimestampStatus.Value());
  }
  if (ReadScore() != ScoreAt(shown->time)) {
    return testing::AssertionFailure() << "the score is " << ReadScore() << ", not " << ScoreAt(shown->time);
  }
  if (isReplay) {
    const auto& point = KrondoSynchroController::Instance()->CurrentReplayPoint();
    // The point may be shown with its offsets on both sides, and one frame more, since frames
    // needn't fall exactly on its limits.
    const bool isOfPoint = point &&
                           shown->time >= point->StartTimestampWithOffset() - SampleNetwork::FrameMilliseconds &&
                           shown->time <= point->EndTimestampWithOffset() + SampleNetwork::FrameMilliseconds;
    return isOfPoint ? testing::AssertionSuccess() : testing::AssertionFailure() << "another point is on the court";
  }
  // The clock runs on announced times, which are earlier than those of the match, so the
  // difference is added before comparing. Up to two frames either way are fine.
  const std::int64_t due = synchro->GetMainTimestamp() + SampleNetwork::AnnouncedEarlier;
  if (std::abs(due - shown->time) <= 2 * SampleNetwork::FrameMilliseconds) return testing::AssertionSuccess();
  return testing::AssertionFailure() << "the people are " << shown->time - due << " ms ahead of the clock";
}

}  // namespace orlax
