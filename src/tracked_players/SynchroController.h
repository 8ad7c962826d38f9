#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/core/EnumNames.h"
#include "foundation/Builder.h"
#include "foundation/Observable.h"
#include "tracked_players/Kickoffs.h"
#include "tracked_players/TimestampController.h"

namespace orlax {

class DatabaseSynchroManager;
class TrackingSynchroManager;

enum class SynchroStatus { Play = 0, Pause = 1, Seeking = 2 };
ORLAX_ENUM_NAMES(SynchroStatus, Play, Pause, Seeking)

/// Whose time a start timestamp is in.
enum class TimestampSource {
  Classic = 0,  // the match's
  Video = 1,    // there is no video: taken as the match's
  Tracking = 2,
  TimestampedData = 3  // taken as the match's
};
ORLAX_ENUM_NAMES(TimestampSource, Classic, Video, Tracking, TimestampedData)

struct SynchroControllerOptions final : Options {
  std::string InstanceId;
  std::int64_t StartTimestamp = 0;
  TimestampSource StartTimestampSource = TimestampSource::Classic;
  bool IsTrackingChunk = false;
  bool IsDataOfEnd = false;    // see DatabaseSynchroManager::InitInfos::StaysAtEnd
  orlax::Callback<> Callback;  // once, when all sources are ready and the clock runs
  bool EnableLogs = false;

  /// Only the id and the start's source count.
  bool Equals(const Options* p_other) const override;
};

/// Keeps all sources of a mode on one clock, which runs in match time: Unix milliseconds, as the match document counts
/// them. Each source has a kickoff of its own (see Kickoffs.h), by which its manager converts.
///
///   class MyModesClock final : public SynchroController { ... };  // brings the sources
///   Builder<SynchroController>::Build<MyModesClock>(Instances::Match, options);
///
/// When the match's kickoff is known, the sources get ready side by side. With the last one the clock is built and the
/// callback called. All of that may happen within `Init`.
class SynchroController : public IBuildable {
 public:
  SynchroController();
  ~SynchroController() override;

  /// As the clock's. Stays as it was when the clock ends.
  Observable<SynchroStatus> MainTimestampStatus;

  void Init(const Options* p_options) override;
  void OnDestroy() override;

  /// None before the sources are ready.
  const Ref<TimestampController>& MainTimestampController() const { return _mainTimestampController; }
  // None when the mode has no such source
  const std::unique_ptr<TrackingSynchroManager>& Tracking() const { return _tracking; }
  const std::unique_ptr<DatabaseSynchroManager>& Database() const { return _database; }

  // Without a clock these have no effect, and the time is 0.
  std::int64_t GetMainTimestamp() const;
  bool IsMainTimestampPaused() const { return MainTimestampStatus.Value() == SynchroStatus::Pause; }
  void PauseSynchro();
  /// Goes on at speed 1, from a timestamp or, for 0 and less, from where the clock stands.
  void ResumeSynchro(std::int64_t p_newTimestamp = -1);
  /// A negative speed keeps the one from before.
  void SetMainTimestamp(std::int64_t p_timestamp, float p_speed);

 protected:
  static constexpr const char* CONDITION_ID = "SynchroManager";
  static constexpr const char* CONDITION_TRACKING = "Tracking";
  static constexpr const char* CONDITION_DATABASE = "Database";
  static constexpr const char* CONDITION_VIDEO = "Video";
  static constexpr const char* CONDITION_SHAZAM = "Shazam";

  // Each prepares a source and reports its condition when that is ready. The ones here have no source.
  virtual void InitSynchroTracking() { SetReady(CONDITION_TRACKING); }
  virtual void InitSynchroDatabase() { SetReady(CONDITION_DATABASE); }
  virtual void InitSynchroVideo() { SetReady(CONDITION_VIDEO); }
  virtual void InitSynchroShazam() { SetReady(CONDITION_SHAZAM); }
  /// Builds the clock. All sources are ready.
  virtual void InitTimestampController();

  static void SetReady(const char* p_condition);
  const SynchroControllerOptions& BuildOptions() const { return _options; }
  std::int64_t MatchKickoff() const { return _matchKickoff; }
  void SynchroLog(const std::string& p_message) const;

  std::unique_ptr<TrackingSynchroManager> _tracking;
  std::unique_ptr<DatabaseSynchroManager> _database;

 private:
  void OnDefaultKickoffReceived(std::int64_t p_kickoff);
  void OnDefaultKickoffUpdated(std::int64_t p_kickoff);
  void OnInitDone();
  std::int64_t ConvertStartTimestamp() const;
  void OnMainTimestampStatusChanged(const TimestampStatus& p_previous, const TimestampStatus& p_current);
  void OnTrackingKickoffUpdated(std::int64_t p_previous, std::int64_t p_current);

  SynchroControllerOptions _options;
  DefaultKickoff _defaultKickoff;
  std::int64_t _matchKickoff = 0;
  Ref<TimestampController> _mainTimestampController;
  bool _isInit = false;
};

/// The clock of a mode that can also follow the match without giving its score away: a second one, which runs late.
class NoSpoilSynchroController : public SynchroController {
 public:
  /// None in this application.
  const Ref<TimestampController>& NoSpoilTimestampController() const { return _noSpoilTimestampController; }

 protected:
  Ref<TimestampController> _noSpoilTimestampController;
};

}  // namespace orlax
