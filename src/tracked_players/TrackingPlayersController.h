#pragma once

#include <map>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/Event.h"
#include "foundation/ObservableList.h"
#include "tracked_players/TrackingPlayersOptions.h"
#include "tracking_api/FrameWay.h"

namespace orlax {

/// Turns the frames of one tracking session into persons and a ball in the scene. An entity comes to life with its
/// first packet and stays, hidden while it gets none. Only where there are more than any match has, those who have been
/// away for a minute make room. Where avatars are wanted and somebody has no skeleton, a sign stands for him.
class TrackingPlayersController final : public IBuildable {
 public:
  Event<TrackingPlayer&> PlayerCreatedEvent;
  Event<> PlayerTemplateChangedEvent;
  Event<> BallTemplateChangedEvent;
  Event<> TrackingJumpedEvent;
  Event<> TrackingSeekedEvent;
  Event<> TrackingFinishedSeekingEvent;
  Event<bool> TrackingPlayPauseEvent;  // true when playback goes on
  Event<const TrackingFrame&> TrackingFrameReceivedEvent;
  ObservableList<Ref<TrackingPlayer>> PlayersOnPitch;

  void Init(const Options* p_options) override;
  void OnDestroy() override;

  /// Switches how persons are drawn. All who are known get an entity of that kind.
  void SetPlayerTemplate(PlayerType p_type);
  /// The new ball comes with its next packet.
  void SetBallTemplate(BallType p_type);

  /// Shows or hides all entities. Hidden, it ignores frames; shown again, each entity comes back with its next packet.
  void Enable(bool p_enable, bool p_withAnim);

  /// All entities in all representations.
  std::vector<Ref<TrackingPlayer>> GetPlayers() const;
  /// The entity of a tracking id in the present representation, or none.
  Ref<TrackingPlayer> TryGetPlayer(const std::string& p_id) const;
  int GetPlayersOnPitchCount() const { return PlayersOnPitch.Count(); }
  bool PlayerIsOnPitch(const std::string& p_id) const;
  Ref<TrackingBall> TryGetCurrentBall() const;
  /// Where the game is: the ball, or who has it while no camera sees it, or else the ball where it was last. None until
  /// there is one of them.
  Ref<SceneObject> FindGame() const;

  const TrackingPlayersOptions& BuildOptions() const { return *_buildInfos; }
  const std::string& TrackingInstanceId() const { return _buildInfos->TrackingInstanceId; }
  const Ref<SceneObject>& RootOfAllPlayerTemplates() const { return _rootOfAllPlayers; }
  /// Whether persons are drawn as large as in the real world at present.
  bool IsRealScale() const { return _isRealScale; }

  void OnPacketReceived(const TrackingFramePtr& p_frame);
  /// Draws everybody on the way to the next frame. Each picture does so by itself, after the frames that are due.
  void MoveOn(const FrameWay& p_way);
  /// While a frame is told: whether this very picture will show everybody on the way from there.
  bool IsMovingOnAtOnce() const { return _isMovingOnAtOnce; }

 private:
  struct KnownPlayer {
    using Entities = std::vector<std::pair<std::string, Ref<TrackingPlayer>>>;  // each with its representation's name

    /// None where that representation has no entity, or no longer.
    Ref<TrackingPlayer> As(const std::string& p_templateId) const;

    std::string id;
    EntityType type;
    Entities entities;
    double lastSeen;   // real seconds
    double lastDrawn;  // likewise, by the present representation
  };

  const KnownPlayer* Find(const std::string& p_id) const;
  void ForgetWhoIsGone();
  Ref<TrackingPlayer> CreatePlayer(const Template<TrackingPlayer>& p_template, const std::string& p_id,
                                   EntityType p_type);
  KnownPlayer& Know(const std::string& p_id, EntityType p_type);
  void ShowPlayer(const TrackingPacket& p_packet);
  TrackingBall& GetBall();
  FrameWay Way() const;
  void MoveOnInPicture() { MoveOn(Way()); }
  void OnPlayerOnPitchUpdate(TrackingPlayer& p_player, bool p_isOut);
  Task<> DisableEntities(bool p_withAnim);

  void OnTrackingJumped() { TrackingJumpedEvent.Raise(); }
  void OnTrackingSeeked() { TrackingSeekedEvent.Raise(); }
  void OnTrackingFinishedSeeking(std::int64_t) { TrackingFinishedSeekingEvent.Raise(); }
  void OnTrackingPaused() { TrackingPlayPauseEvent.Raise(false); }
  void OnTrackingResumed() { TrackingPlayPauseEvent.Raise(true); }

  TrackingPlayersOptionsPtr _buildInfos;
  Ref<SceneObject> _root;

  Ref<SceneObject> _rootOfAllPlayers;
  Ref<SceneObject> _rootOfCurrentPlayers;
  std::string _currentPlayerTemplateId;
  Template<TrackingPlayer> _currentPlayerTemplate;
  Template<TrackingPlayer> _signTemplate;  // for who can't be drawn by that one; may be none
  bool _isRealScale = false;
  std::vector<KnownPlayer> _players;  // in order of their first packets

  Ref<SceneObject> _rootOfAllBalls;
  Ref<SceneObject> _rootOfCurrentBall;
  std::string _currentBallTemplateId;
  Template<TrackingBall> _currentBallTemplate;
  std::map<std::string, Ref<TrackingBall>> _balls;

  TrackingFramePtr _lastFrame;
  bool _isMovingOnAtOnce = false;
  float _shareShown = 0;  // of the way on from there; below 0 when not even the frame was shown
  std::int64_t _lastFrameReceivedCount = -1;
  bool _onlyOnePacketPerFrame = false;
  bool _enabled = true;
  Task<> _hiding;
};

}  // namespace orlax
