#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/core/EnumNames.h"
#include "match_data/Listening.h"
#include "match_data/models/DependantInfosModels.h"
#include "tracking_api/FinishedRecording.h"

namespace orlax {

/// The stream from which single points are replayed: finds it in the match database, and opens it for the first point,
/// and once more when it goes on at another address.
class ReplayPointInfosRetriever final : public Referable {
 public:
  enum class ReadyStatus { NotReady, Pending, Ready };

  /// Calls back once, when the stream is known, or when a match is known to have none.
  explicit ReplayPointInfosRetriever(Callback<> p_found);
  ~ReplayPointInfosRetriever() override;

  ReadyStatus CurrentReadyStatus() const { return _readyStatus; }
  /// What can be replayed of a match that is over; null during one.
  FinishedRecording* Recording() const { return _recording.get(); }
  /// Tells whether points can be played. The next call tries again when they couldn't. While one is being answered,
  /// others get a no at once.
  void OnFirstRequestToReplayPoint(Callback<bool> p_callback);

 private:
  /// Keeps the id of its document.
  std::optional<TrackingChunkInfos> Find(const DataCollection& p_streams, const std::string& p_name);
  void OnStreamsReceived(const Received<DataCollection>& p_streams);
  Task<> GiveUp();
  Task<> Move(TrackingChunkInfos p_stream);
  ConnectionInfos Connection() const;
  void Open();
  void OnApiReady(bool p_isReady);

  Callback<> _found;
  Listening _streams;
  std::string _documentId;  // of the stream
  std::optional<TrackingChunkInfos> _chunkInfos;
  std::unique_ptr<FinishedRecording> _recording;
  Task<> _givingUp, _moving;
  ReadyStatus _readyStatus = ReadyStatus::NotReady;
  bool _wasInitialized = false;
  Callback<bool> _readyToReplayPointEvent;
};
ORLAX_ENUM_NAMES(ReplayPointInfosRetriever::ReadyStatus, NotReady, Pending, Ready)

}  // namespace orlax
