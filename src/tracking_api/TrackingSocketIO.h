#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/documents/Value.h"
#include "engine/loop/Task.h"
#include "tracking_api/ConnectionError.h"
#include "tracking_api/ConnectionInfos.h"
#include "tracking_api/IFrameParser.h"

namespace orlax {

class SocketIoClient;
struct SocketIoChange;

/// Hears everything that a live stream has to tell.
class ISocketReceiver {
 public:
  virtual ~ISocketReceiver() = default;
  virtual void OnLiveStarted() = 0;
  virtual void OnLiveStopped() = 0;
  virtual void OnLiveConnected() = 0;
  virtual void OnLiveFailed(const ConnectionError& p_error) = 0;
  virtual void OnLiveFormat(const std::string& p_format, int p_version) = 0;
  virtual void OnLiveFrame(const ChunkFramePtr& p_frame) = 0;
};

/// A live stream over socket.io: the server announces the format in one event, then sends a frame with each of another.
/// Connects when it is made, and never again.
class TrackingSocketIO : public Referable {
 public:
  TrackingSocketIO(const ConnectionInfos& p_infos, ISocketReceiver& p_receiver);
  ~TrackingSocketIO() override;

  /// Lets the frames in. Does nothing before the format is known.
  void Start();
  /// Frames that are sent meanwhile are lost.
  virtual void Pause();
  virtual void Resume();
  /// Ends it for good; "stopped" is the last thing told.
  virtual void Close();

  /// A field of the format event.
  std::optional<Value> TryGetManifestMetadata(std::string_view p_key) const;

 protected:
  /// Called with the frames in order of arrival.
  virtual void OnFrame(const ChunkFramePtr& p_frame) { _receiver.OnLiveFrame(p_frame); }
  ISocketReceiver& Receiver() const { return _receiver; }

 private:
  void OnConnectionChanged(const SocketIoChange& p_change);
  void OnFormatEvent(const Value& p_argument);
  Task<> WaitForFormat();
  void ListenToPackets(bool p_listens);
  Task<> Receive(Value p_packet, Task<> p_previous);

  ISocketReceiver& _receiver;
  std::string _packetName;
  std::string _trackingFormatName;
  int _timeout;
  std::unique_ptr<SocketIoClient> _socket;      // null when its address can't be read
  std::shared_ptr<const IFrameParser> _parser;  // null until the format is known
  Value _manifest;
  bool _isStarted = false;
  bool _isPaused = false;
  bool _isClosed = false;
  Task<> _formatTimeout;
  Task<> _lastPacket;
};

}  // namespace orlax
