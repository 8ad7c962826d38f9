/*
 * Sets up the two sources that follow the clock of the 3D mode, the tracking stream and the
 * database, and ties them to a common timestamp controller when the tracking comes in chunks. Each
 * source gets the same kickoff and log, and reports its own condition as ready through its
 * callback.
 */
#include "tennis_experience/Mode3DSynchroController.h"

#include "app_shell/config/RemoteConfig.h"
#include "tracked_players/DatabaseSynchroManager.h"
#include "tracked_players/TrackingSynchroManager.h"

namespace orlax {

void Mode3DSynchroController::InitSynchroTracking() {
  _tracking = std::make_unique<TrackingSynchroManager>();
  TrackingSynchroManager::InitInfos infos;
  infos.TrackingId = BuildOptions().InstanceId;
  infos.MatchKickoffTimestamp = MatchKickoff();
  infos.Callback = [] { SetReady(CONDITION_TRACKING); };
  infos.LogCallback = {*this, &Mode3DSynchroController::SynchroLog};
  _tracking->Init(std::move(infos));
}

void Mode3DSynchroController::InitSynchroDatabase() {
  _database = std::make_unique<DatabaseSynchroManager>();
  DatabaseSynchroManager::InitInfos infos;
  infos.InstanceId = BuildOptions().InstanceId;
  // Live is whatever the remote settings don't mark as catchup for this mode.
  infos.IsLive = !RemoteConfig::Current().ModeSettings.modes[infos.InstanceId].IsDatabaseTypeCatchup();
  infos.StaysAtEnd = BuildOptions().IsDataOfEnd;
  infos.MatchKickoffTimestamp = MatchKickoff();
  infos.Callback = [] { SetReady(CONDITION_DATABASE); };
  infos.LogCallback = {*this, &Mode3DSynchroController::SynchroLog};
  _database->Init(std::move(infos));
}

void Mode3DSynchroController::InitTimestampController() {
  if (!BuildOptions().IsTrackingChunk) return;  // a live stream has no time of its own
  // The base class has to run first, since the main timestamp controller is dereferenced right
  // after it. Both managers must exist by then too, and each gets the controller before it is
  // activated.
  SynchroController::InitTimestampController();
  _tracking->OnTimestampControllerCreated(*MainTimestampController());
  _database->OnTimestampControllerCreated(*MainTimestampController());
  _tracking->Activate();
  _database->Activate();
  _delayer.Init(BuildOptions().InstanceId,
                RemoteConfig::Current().SynchroSettings.MatchStartOffsetInLiveInMilliseconds());
}

}  // namespace orlax
