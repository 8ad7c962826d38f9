/*
 * Shares each tracking frame out among the figures of the ball and the persons, and makes a figure
 * when its id first appears. A person is one entry in _players that holds a figure for each
 * representation used so far, so a change of template keeps the others for later. MoveOn takes the
 * last frame's figures on towards the next frame. When an avatar gets no usable skeleton for a
 * while, a cone stands in for it as a sign. PlayersOnPitch follows the events of the figures and
 * tells who is there now.
 */
#include "tracked_players/TrackingPlayersController.h"

#include <algorithm>
#include <cctype>

#include "engine/core/Log.h"
#include "engine/loop/Clock.h"
#include "engine/loop/FrameLoop.h"
#include "engine/loop/Waits.h"
#include "tracked_players/SkeletonInfosManager.h"
#include "tracked_players/TrackingBall.h"
#include "tracked_players/TrackingPlayer.h"
#include "tracking_api/TrackingApiManager.h"

namespace orlax {

namespace {

// A threshold for tidying up and no upper limit: if all 60 were seen lately, the 61st is added all
// the same.
constexpr std::size_t s_mostPersons = 60;      // more than any match has; some recordings name the same ones anew
constexpr double s_timeBeforeForgetting = 60;  // seconds without a packet
constexpr double s_timeBeforeSign = 0.5;       // seconds of packets that an avatar can't draw
constexpr const char* s_sign = "SignForAvatar";

// Compares the names in lower case first, so that "conewithimage" finds ConeWithImage.
// EnumFromName has the second try, and a text that fails both gives the default with a warning.
template <class E>
E ParseTemplateId(const std::string& p_text, E p_default, const char* p_typeName) {
  const auto lower = [](std::string_view p_name) {
    std::string name(p_name);
    // tolower is undefined for negative values, which a plain char can have, hence the cast to
    // unsigned char first.
    for (char& letter : name) letter = static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
    return name;
  };
  for (const auto& [value, name] : EnumNamesOf(E())) {
    if (lower(name) == lower(p_text)) return value;
  }
  if (const auto number = EnumFromName<E>(p_text)) return *number;
  Log::Warning("cannot parse " + p_text + " to " + p_typeName + ", setting default");
  return p_default;
}

/// The entry for a type, or the first one in its place.
template <class Entry, class E>
const Entry& FindTemplate(const std::vector<Entry>& p_entries, E p_type) {
  const auto found = std::ranges::find(p_entries, p_type, &Entry::Id);
  if (found != p_entries.end()) return *found;
  // With an empty list there is nothing to fall back on, and front() below would be undefined.
  if (p_entries.empty()) throw ArgumentError("Tracked players need at least one template, best for " + NameOf(p_type));
  Log::Warning("There is no template for " + NameOf(p_type) + ", using " + NameOf(p_entries.front().Id) + " instead");
  return p_entries.front();
}

/// The same entity in another frame, where it mostly has the same place; null when it isn't there.
const TrackingPacket* FindAgain(const TrackingFrame& p_frame, const TrackingPacket& p_packet, std::size_t p_place) {
  const auto isSame = [&](const TrackingPacket& p_other) {
    return p_other.type == p_packet.type && p_other.id == p_packet.id;
  };
  const auto& items = p_frame.items;
  // Trying the same place first spares the search for entities that kept their position in the
  // list; the search is for those that moved.
  if (p_place < items.size() && isSame(items[p_place])) return &items[p_place];
  const auto found = std::ranges::find_if(items, isSame);
  return found == items.end() ? nullptr : &*found;
}

/// The root of one representation; the others below the same parent are switched off.
SceneObject& ShowOnly(SceneObject& p_parent, const std::string& p_name) {
  SceneObject* root = p_parent.FindChild(p_name);
  if (!root) root = &SceneObject::Create(p_name, &p_parent);
  // Runs over all children, so the chosen root is also switched on again if an earlier change had
  // switched it off.
  for (int i = 0; i < p_parent.ChildCount(); ++i) p_parent.Child(i).SetActive(&p_parent.Child(i) == root);
  return *root;
}

}  // namespace

// Prepares roots and templates before it registers for tracking events, because the first packet
// already needs a template and a root to put its figure under. The caller's creation listener is
// added early too, so that it misses no player.
void TrackingPlayersController::Init(const Options* p_options) {
  auto options = std::make_shared<TrackingPlayersOptions>(OptionsAs<TrackingPlayersOptions>(p_options));
  // Without an id of its own the pitch goes by the id of the tracking.
  if (options->PitchInstanceId.empty()) options->PitchInstanceId = options->TrackingInstanceId;
  _buildInfos = options;
  if (options->GenericOptions) _onlyOnePacketPerFrame = options->GenericOptions->OnlyOnePacketPerFrame;
  _root = options->Root;
  PlayerCreatedEvent.Add(options->OnTrackingPlayerCreated);
  _rootOfAllPlayers = SceneObject::Create("Players", _root.Get());
  _rootOfAllBalls = SceneObject::Create("Ball", _root.Get());
  SetPlayerTemplate(ParseTemplateId(options->PlayerTemplateId, PlayerType::ConeWithImage, "PlayerType"));
  SetBallTemplate(ParseTemplateId(options->BallTemplateId, BallType::Football, "BallType"));

  const auto tracking = TrackingApiManager::Instance();
  const std::string& id = options->TrackingInstanceId;
  using enum TrackingEventType;
  tracking->Register(id, PacketReceived, *this, &TrackingPlayersController::OnPacketReceived);
  tracking->Register(id, Jumped, *this, &TrackingPlayersController::OnTrackingJumped);
  tracking->Register(id, Paused, *this, &TrackingPlayersController::OnTrackingPaused);
  tracking->Register(id, Resumed, *this, &TrackingPlayersController::OnTrackingResumed);
  tracking->Register(id, Seeked, *this, &TrackingPlayersController::OnTrackingSeeked);
  tracking->Register(id, FinishedSeeking, *this, &TrackingPlayersController::OnTrackingFinishedSeeking);
  FrameLoop::Current().During(FramePhase::Waits).Add(*this, &TrackingPlayersController::MoveOnInPicture);
}

void TrackingPlayersController::OnDestroy() {
  // The session's listeners end with this object.
  for (const auto& root : {_rootOfAllPlayers, _rootOfAllBalls}) {
    if (root) root->Destroy();
  }
  // TrackingPlayerSkeleton::Init builds these infos under the tracking id, so they are ended by
  // the same id.
  Builder<SkeletonInfosManager>::Destroy(TrackingInstanceId());
}

// --- Frames

void TrackingPlayersController::OnPacketReceived(const TrackingFramePtr& p_frame) {
  if (!p_frame || !_enabled || p_frame->items.empty()) return;
  _lastFrame = p_frame;
  // No share is negative, so the next MoveOn for this frame counts as new even if the method
  // returns early below.
  _shareShown = -1;
  const std::int64_t now = Time::Frame();
  if (_onlyOnePacketPerFrame && _lastFrameReceivedCount == now) {
    // In one picture the first frame is shown and further ones are skipped unless they are marked
    // as key frames. _lastFrame is already set, so MoveOn can still go on from the skipped one.
    if (!p_frame->GetStructMetadata<bool>("keyFrame").value_or(false)) return;
  }
  _lastFrameReceivedCount = now;
  const FrameWay way = Way();
  // True if the way already leads beyond this very frame, so that MoveOn will draw a later state
  // in the same picture. Skeletons then may leave out the pose of the packet.
  _isMovingOnAtOnce = way.from == p_frame.get() && way.share > 0;
  // The packets below draw the frame itself, which is share 0. A MoveOn with share 0 then has
  // nothing to do, while one with 0.4 is drawn.
  if (!_isMovingOnAtOnce) _shareShown = 0;
  TrackingFrameReceivedEvent.Raise(*p_frame);
  if (!_enabled) return;  // a listener has just hidden them all

  for (const TrackingPacket& packet : p_frame->items) {
    if (!packet.IsValid()) continue;
    switch (static_cast<EntityType>(packet.type)) {
      case EntityType::Ball:
        GetBall().OnPacketReceived(packet, *p_frame);
        break;
      case EntityType::Player:
        ShowPlayer(packet);
        break;
      case EntityType::Referee:
        if (!_buildInfos->DeactivateReferees) ShowPlayer(packet);
        break;
      default:
        break;
    }
  }
}

FrameWay TrackingPlayersController::Way() const {
  const auto tracking = TrackingApiManager::Instance();
  return tracking ? tracking->GetWay(TrackingInstanceId()) : FrameWay();
}

void TrackingPlayersController::MoveOn(const FrameWay& p_way) {
  // The way must begin at the frame that the figures were given last, or they would move on from a
  // place they don't stand at. A share that is already shown is skipped. Whoever sets from must
  // set to as well.
  if (!_enabled || !p_way.from || p_way.from != _lastFrame.get() || p_way.share == _shareShown) return;
  _shareShown = p_way.share;
  // Frame times are in milliseconds: 1000 and 1040 give 0.04 seconds. The absolute value keeps it
  // positive when the way leads back in time.
  const float seconds = static_cast<float>(std::abs(p_way.to->time - p_way.from->time)) * 0.001f;
  for (std::size_t i = 0; i < p_way.from->items.size(); ++i) {
    const TrackingPacket& from = p_way.from->items[i];
    const TrackingPacket* to = FindAgain(*p_way.to, from, i);
    // Who is missing in the next frame gets a way from his packet to the same packet, and so
    // stands still.
    const PacketWay way{from, to ? *to : from, p_way.share, seconds};
    if (static_cast<EntityType>(from.type) == EntityType::Ball) {
      if (const Ref<TrackingBall> ball = TryGetCurrentBall()) ball->MoveOn(way);
    } else if (const Ref<TrackingPlayer> player = TryGetPlayer(from.id)) {
      player->MoveOn(way);
    }
  }
}

Ref<TrackingPlayer> TrackingPlayersController::KnownPlayer::As(const std::string& p_templateId) const {
  const auto found = std::ranges::find(entities, p_templateId, [](const auto& p_entity) { return p_entity.first; });
  return found == entities.end() ? Ref<TrackingPlayer>() : found->second;
}

const TrackingPlayersController::KnownPlayer* TrackingPlayersController::Find(const std::string& p_id) const {
  const auto found = std::ranges::find(_players, p_id, &KnownPlayer::id);
  return found == _players.end() ? nullptr : &*found;
}

// Finds the entry for an id or makes it, together with a figure in the current representation. Use
// the returned reference before the next call, which may add or erase entries. PlayerCreatedEvent
// is raised while the figure is made, so its listeners can't find the person by id yet.
TrackingPlayersController::KnownPlayer& TrackingPlayersController::Know(const std::string& p_id, EntityType p_type) {
  const auto known = std::ranges::find(_players, p_id, &KnownPlayer::id);
  if (known != _players.end()) return *known;
  // Tidying comes before the new entry is added, so it can't touch the one that is returned.
  ForgetWhoIsGone();
  const Ref<TrackingPlayer> created = CreatePlayer(_currentPlayerTemplate, p_id, p_type);
  const double now = Time::RealSinceStart();
  // Both times start at now, so a newcomer without a skeleton also gets the full waiting time
  // before the sign appears.
  return _players.emplace_back(p_id, p_type, KnownPlayer::Entities{{_currentPlayerTemplateId, created}}, now, now);
}

// Gives the packet to the usual figure and, if that one can't draw it for too long, to the sign as
// well. The sign leaves again as soon as a packet has a skeleton.
void TrackingPlayersController::ShowPlayer(const TrackingPacket& p_packet) {
  const double now = Time::RealSinceStart();
  KnownPlayer& known = Know(p_packet.id, static_cast<EntityType>(p_packet.type));
  known.lastSeen = now;
  const Ref<TrackingPlayer> usual = known.As(_currentPlayerTemplateId);
  Ref<TrackingPlayer> sign = known.As(s_sign);
  const bool hasSkeleton = !p_packet.skeleton.joints.IsNullOrEmpty();
  // Both have one id, by which others list who is there: who leaves has to go before the other one comes.
  if (hasSkeleton && sign && PlayersOnPitch.Contains(sign)) sign->Disable(false);
  usual->OnPacketReceived(p_packet);
  // The time was taken before the packet was handed over, so a figure that drew it has a time of
  // at least now.
  if (usual->LastDrawn() >= now) known.lastDrawn = now;
  // With the last drawing at 10.0, a packet without a skeleton at 10.5 still waits, and one at
  // 10.6 brings the sign. Templates other than the skeleton have no sign template and end here.
  if (hasSkeleton || !_signTemplate || now - known.lastDrawn <= s_timeBeforeSign) return;
  if (PlayersOnPitch.Contains(usual)) usual->Disable(true);
  if (!sign) {
    sign = CreatePlayer(_signTemplate, known.id, known.type);
    // Stored beside the usual figure under a name of its own, so the sign is made once per person
    // and used again.
    known.entities.emplace_back(s_sign, sign);
  }
  sign->OnPacketReceived(p_packet);
}

void TrackingPlayersController::ForgetWhoIsGone() {
  if (_players.size() < s_mostPersons) return;
  const double longAgo = Time::RealSinceStart() - s_timeBeforeForgetting;
  const auto isOnPitch = [this](const auto& p_entity) { return PlayersOnPitch.Contains(p_entity.second); };
  std::erase_if(_players, [&](const KnownPlayer& p_player) {
    // One figure on the pitch is enough to keep the whole entry, however long ago the last packet
    // came.
    if (p_player.lastSeen > longAgo || std::ranges::any_of(p_player.entities, isOnPitch)) return false;
    for (const auto& [name, entity] : p_player.entities) {
      if (entity) entity->Object().Destroy();
    }
    return true;
  });
}

Ref<TrackingPlayer> TrackingPlayersController::CreatePlayer(const Template<TrackingPlayer>& p_template,
                                                            const std::string& p_id, EntityType p_type) {
  TrackingPlayer& player = p_template.Make(_rootOfCurrentPlayers.Get());
  try {
    player.Init(p_id, p_type, _buildInfos);
  } catch (...) {  // it is kept all the same, or each packet would make another one
    Log::Exception("Person " + p_id + " could not be made", std::current_exception(), *this);
  }
  player.Object().SetName("Player_" + p_id);
  // Added even if Init failed. The creation event comes after it, so listeners get a figure that
  // has its name and is already followed.
  player.PlayerOutOfPitchEvent.Add(*this, &TrackingPlayersController::OnPlayerOnPitchUpdate);
  PlayerCreatedEvent.Raise(player);
  return player;
}

TrackingBall& TrackingPlayersController::GetBall() {
  // The brackets add an empty entry for a type that is new. Each type keeps its ball, so going
  // back to an earlier type makes no second one.
  Ref<TrackingBall>& ball = _balls[_currentBallTemplateId];
  if (!ball) {
    ball = _currentBallTemplate.Make(_rootOfCurrentBall.Get());
    ball->Object().SetName("Ball");
    ball->Init(*_buildInfos);
  }
  return *ball;
}

void TrackingPlayersController::OnPlayerOnPitchUpdate(TrackingPlayer& p_player, bool p_isOut) {
  if (p_isOut) {
    PlayersOnPitch.Remove(p_player);
  } else if (!PlayersOnPitch.Contains(p_player)) {
    PlayersOnPitch.Add(p_player);
  }
}

// --- Representations

void TrackingPlayersController::SetPlayerTemplate(PlayerType p_type) {
  const auto& templates = _buildInfos->TrackingTemplates->PlayerTemplates;
  const auto& entry = FindTemplate(templates, p_type);
  _currentPlayerTemplate = entry.Template;
  const auto sign =
      std::ranges::find(templates, PlayerType::ConeWithImage, &TrackingTemplatesAsset::TrackingPlayerTemplate::Id);
  const bool needsSign = entry.Id == PlayerType::SkeletonPlayer && sign != templates.end();
  _signTemplate = needsSign ? sign->Template : Template<TrackingPlayer>();
  _isRealScale = entry.IsRealScale;
  // Roots and figures are filed under the type that was asked for, even if FindTemplate gave
  // another template in its place.
  _currentPlayerTemplateId = NameOf(p_type);
  // Has to come before the loop, since CreatePlayer puts new figures under this root.
  _rootOfCurrentPlayers = ShowOnly(*_rootOfAllPlayers, _currentPlayerTemplateId);
  for (KnownPlayer& known : _players) {
    if (known.As(_currentPlayerTemplateId)) continue;
    known.entities.emplace_back(_currentPlayerTemplateId, CreatePlayer(_currentPlayerTemplate, known.id, known.type));
  }
  // The former figures leave the court: hidden by their root, they wouldn't notice that no packets come.
  for (const auto& player : GetPlayers()) {
    // TryGetPlayer gives the figure that now stands for the id; any other one on the pitch is a
    // former one. A sign counts as former too once the new template has none.
    if (PlayersOnPitch.Contains(player) && player != TryGetPlayer(player->PlayerId())) player->Disable(false);
  }
  PlayerTemplateChangedEvent.Raise();
}

void TrackingPlayersController::SetBallTemplate(BallType p_type) {
  _currentBallTemplate = FindTemplate(_buildInfos->TrackingTemplates->BallTemplates, p_type).Template;
  _currentBallTemplateId = NameOf(p_type);
  _rootOfCurrentBall = ShowOnly(*_rootOfAllBalls, _currentBallTemplateId);
  BallTemplateChangedEvent.Raise();
}

// --- Showing and hiding

void TrackingPlayersController::Enable(bool p_enable, bool p_withAnim) {
  if (p_enable == _enabled) return;
  // A hiding still under way would switch the root off at its end, even though the figures had
  // been enabled again meanwhile.
  _hiding.Cancel();
  _enabled = p_enable;
  if (const auto tracking = TrackingApiManager::Instance()) tracking->SetWatched(TrackingInstanceId(), p_enable);
  if (p_enable) {
    _root->SetActive(true);
  } else {
    _hiding = DisableEntities(p_withAnim);
  }
}

Task<> TrackingPlayersController::DisableEntities(bool p_withAnim) {
  for (const auto& [name, ball] : _balls) {
    if (ball) ball->Hide();
  }
  std::vector<Task<>> hides;
  // All figures start to hide before any of them is awaited, so they go together and not one after
  // the other.
  for (const auto& player : GetPlayers()) hides.push_back(player->Disable(p_withAnim));
  co_await WhenAll(std::move(hides));
  // Only now, because switching the root off earlier would cut the animations short.
  _root->SetActive(false);
}

// --- Look-ups

std::vector<Ref<TrackingPlayer>> TrackingPlayersController::GetPlayers() const {
  std::vector<Ref<TrackingPlayer>> players;
  for (const KnownPlayer& known : _players) {
    for (const auto& [name, player] : known.entities) {
      if (player) players.push_back(player);
    }
  }
  return players;
}

Ref<TrackingPlayer> TrackingPlayersController::TryGetPlayer(const std::string& p_id) const {
  const KnownPlayer* known = Find(p_id);
  if (!known) return {};
  const Ref<TrackingPlayer> sign = _signTemplate ? known->As(s_sign) : Ref<TrackingPlayer>();
  // A sign on the pitch goes before the avatar that it stands in for. Otherwise the figure of the
  // current representation is given, whether it is on the pitch or not.
  return sign && sign->IsOnPitch() ? sign : known->As(_currentPlayerTemplateId);
}

bool TrackingPlayersController::PlayerIsOnPitch(const std::string& p_id) const {
  const Ref<TrackingPlayer> player = TryGetPlayer(p_id);
  return player && PlayersOnPitch.Contains(player);
}

Ref<TrackingBall> TrackingPlayersController::TryGetCurrentBall() const {
  const auto found = _balls.find(_currentBallTemplateId);
  return found == _balls.end() ? Ref<TrackingBall>() : found->second;
}

// Looks for the place where the game is: first a ball that is active, then the player whom the
// last frame names as its holder, if he is on the pitch.
Ref<SceneObject> TrackingPlayersController::FindGame() const {
  const Ref<TrackingBall> ball = TryGetCurrentBall();
  if (ball && ball->Object().IsActive()) return ball->Object();
  const auto holder = _lastFrame ? _lastFrame->GetStructMetadata<std::string>("ballHolder") : std::nullopt;
  const Ref<TrackingPlayer> player = holder ? TryGetPlayer(*holder) : nullptr;
  if (player && player->IsOnPitch()) return player->Object();
  // An inactive ball is the last resort, so the result is null only if the current type has no
  // ball yet and no holder is found.
  return ball ? Ref<SceneObject>(ball->Object()) : nullptr;
}

}  // namespace orlax
