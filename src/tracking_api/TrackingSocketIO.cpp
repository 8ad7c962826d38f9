/*
 * Runs one live stream from connecting to closing and reports its steps to the receiver. The
 * constructor connects and starts a timeout; the first format event cancels that timeout, fills
 * the manifest and picks the parser, without which Start does nothing. Once started, packets are
 * decoded on a worker and passed to OnFrame in order of arrival. The started, paused and closed
 * flags decide whether packets are listened to, and the last two are checked again when decoding
 * has ended.
 */
#include "tracking_api/TrackingSocketIO.h"

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/documents/Json.h"
#include "engine/documents/Record.h"
#include "engine/loop/Waits.h"
#include "engine/network/socket_io/SocketIoClient.h"
#include "foundation/Extensions.h"
#include "tracking_api/TrackingFrameParser.h"

namespace orlax {

namespace {

// Parser and packet move into the lambda, so the bytes that the string view points into stay alive
// while the worker reads them.
Task<ChunkFramePtr> Decode(std::shared_ptr<const IFrameParser> p_parser, Value p_packet) {
  auto decode = [parser = std::move(p_parser), packet = std::move(p_packet)] {
    const Value::ByteList& bytes = packet.AsBytes();
    return parser->ParseFrameFromBinary({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
  };
  co_return co_await OnWorker(decode);
}

}  // namespace

TrackingSocketIO::TrackingSocketIO(const ConnectionInfos& p_infos, ISocketReceiver& p_receiver)
    : _receiver(p_receiver),
      _packetName(p_infos.packetName),
      _trackingFormatName(p_infos.trackingFormatName),
      _timeout(p_infos.timeout) {
  SocketIoOptions options;
  options.reconnects = false;
  try {
    _socket = std::make_unique<SocketIoClient>(p_infos.socketPath, std::move(options));
  } catch (const ArgumentError& fault) {
    // The receiver is told from within the constructor. _socket stays null, which ListenToPackets
    // and Close check for.
    _receiver.OnLiveFailed({ErrorType::Error, fault.what()});
    return;
  }
  // Handlers and timeout are in place before Connect, so that no early change or format event is
  // missed.
  _socket->OnChange([this](const SocketIoChange& p_change) { OnConnectionChanged(p_change); });
  _socket->On(_trackingFormatName, [this](const SocketIoEvent& p_event) { OnFormatEvent(p_event.Argument()); });
  _formatTimeout = WaitForFormat();
  _socket->Connect();
}

TrackingSocketIO::~TrackingSocketIO() {
  _isClosed = true;
  EndReferences();
}

void TrackingSocketIO::Start() {
  // A second Start returns here, so packets aren't subscribed to twice.
  if (!_parser || _isStarted || _isClosed) return;
  _isStarted = true;
  _isPaused = false;
  ListenToPackets(true);
  _receiver.OnLiveStarted();
}

void TrackingSocketIO::Pause() {
  if (_isClosed || std::exchange(_isPaused, true)) return;
  ListenToPackets(false);
}

void TrackingSocketIO::Resume() {
  if (_isClosed || !std::exchange(_isPaused, false)) return;
  // Before Start, _isStarted is false and this merely removes the handler, so a pause and resume
  // can't let frames in early.
  ListenToPackets(_isStarted);
}

void TrackingSocketIO::Close() {
  // The flag is set before anything else: frames still being decoded are then dropped, and
  // OnConnectionChanged ignores a disconnect that the closing itself brings.
  if (std::exchange(_isClosed, true)) return;
  _formatTimeout.Cancel();
  ListenToPackets(false);
  if (_socket) _socket->Close();
  _receiver.OnLiveStopped();
}

std::optional<Value> TrackingSocketIO::TryGetManifestMetadata(std::string_view p_key) const {
  const Value& found = _manifest[p_key];
  return found.IsNull() ? std::nullopt : std::optional(found);
}

void TrackingSocketIO::OnConnectionChanged(const SocketIoChange& p_change) {
  if (_isClosed) return;
  if (p_change.kind == SocketIoChange::Connected) _receiver.OnLiveConnected();
  if (p_change.kind == SocketIoChange::Disconnected) _receiver.OnLiveFailed({ErrorType::Disconnected, {}});
  if (p_change.kind == SocketIoChange::Error) _receiver.OnLiveFailed({ErrorType::Error, {}});
}

Task<> TrackingSocketIO::WaitForFormat() {
  // Gets past this wait only if neither OnFormatEvent nor Close cancels the task first.
  co_await RealSeconds(_timeout);
  _receiver.OnLiveFailed({ErrorType::Error, {}});
}

void TrackingSocketIO::OnFormatEvent(const Value& p_argument) {
  if (_isClosed) return;
  _socket->Off(_trackingFormatName);  // only the first one counts
  _formatTimeout.Cancel();
  try {
    // The manifest may come as a map or as JSON text. Text that can't be parsed throws before the
    // assignment, so it is the check for a map below that tells the receiver.
    _manifest = p_argument.IsMap() ? p_argument : ParseJson(p_argument.AsText());
  } catch (const FormatError& fault) {
    Log::Warning(std::string("The format of the live stream can't be read: ") + fault.what());
  }
  if (!_manifest.IsMap()) {
    _receiver.OnLiveFailed({ErrorType::Format, "Manifest from json error"});
    return;
  }
  // A "generic" from the server becomes "Generic", the spelling of the TrackingFormat names.
  const std::string format = FirstLetterToUpperCase(ReadRecord<std::string>(_manifest["tracking_format"]));
  const auto version = ReadRecord<std::int32_t>(_manifest["tracking_format_version"]);
  _parser = GetParserFromFormat(format, version);
  if (!_parser) {
    Log::Error("Cannot create parser with the following infos : " + format + " " + std::to_string(version));
    _receiver.OnLiveFailed({ErrorType::Format, "Format to enum error"});
    return;
  }
  _receiver.OnLiveFormat(format, version);
}

void TrackingSocketIO::ListenToPackets(bool p_listens) {
  if (!_socket) return;
  if (!p_listens) {
    _socket->Off(_packetName);
    return;
  }
  _socket->On(_packetName, [this](const SocketIoEvent& p_event) {
    const Value& packet = p_event.Argument();
    if (packet.GetKind() != Value::Kind::Bytes || packet.AsBytes().empty()) return;
    // Each packet gets the task of the one before it, which forms a chain that Receive uses to
    // keep the order.
    _lastPacket = Receive(packet, _lastPacket);
  });
}

Task<> TrackingSocketIO::Receive(Value p_packet, Task<> p_previous) {
  // Decoding begins before the wait for the previous packet, so several packets can be decoded
  // side by side while their delivery stays in line.
  const Task<ChunkFramePtr> decoding = Decode(_parser, std::move(p_packet));
  co_await p_previous.Ended();  // a short frame may be decoded before a long one that came first
  const ChunkFramePtr frame = co_await decoding;
  // The flags may have changed during the waits; a frame that arrived before a Pause or Close
  // still in force is dropped here.
  if (!_isClosed && !_isPaused) OnFrame(frame);
}

}  // namespace orlax
