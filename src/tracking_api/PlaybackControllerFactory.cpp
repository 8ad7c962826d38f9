/*
 * Turns the first manifest of a stream into a playback controller. The constructor listens to the
 * retriever and then asks it for the manifest; the answer picks the frame parser, and the
 * retriever moves into a handler that the controller owns. The retriever's pointer doubles as
 * state: while it is set, no controller has been made, and failures to read go to the manager from
 * here.
 */
#include "tracking_api/PlaybackControllerFactory.h"

#include "engine/core/Log.h"
#include "engine/loop/Clock.h"
#include "tracking_api/ConnectionInfos.h"
#include "tracking_api/TrackingFrameParser.h"

namespace orlax {

namespace {

/// Whoever names no windows leaves them to playback, which can't do without.
InitOptions WithWindows(InitOptions p_options) {
  if (p_options.FuturBufferSizeSeconds == 0 && p_options.PastBufferSizeSeconds == 0) {
    // Only when both are 0: with 10 and 0, the 0 counts as a choice and stays.
    const ConnectionInfos usual;
    p_options.FuturBufferSizeSeconds = usual.futurBufferSizeSeconds;
    p_options.PastBufferSizeSeconds = usual.pastBufferSizeSeconds;
  }
  return p_options;
}

}  // namespace

PlaybackControllerFactory::PlaybackControllerFactory(InitOptions p_options, TrackingLogLevel p_logLevel,
                                                     IChunksReaderManager& p_chunksReaderManager, Created p_created)
    : _options(WithWindows(std::move(p_options))),
      _logLevel(p_logLevel),
      _chunksReaderManager(p_chunksReaderManager),
      _created(std::move(p_created)),
      _manifestRetriever(ManifestRetriever::Create(_options)) {
  // The listeners come before the request, so that even an answer during the call finds them.
  _manifestRetriever->ManifestUpdatedEvent.Add(*this, &PlaybackControllerFactory::OnManifestRead);
  _manifestRetriever->RecordingAwaitedEvent.Add(*this, [this] { _chunksReaderManager.OnRecordingAwaited(); });
  _manifestRetriever->ReadManifestFailEvent.Add(*this, [this](const ConnectionError& p_error) {
    if (_manifestRetriever) _chunksReaderManager.OnConnectionFailed(p_error);  // later the handler reports
  });
  WriteLog("ManifestRetriever Init Start.");
  _manifestRetriever->GetManifest();
}

void PlaybackControllerFactory::WriteLog(const std::string& p_line) const {
  if (_logLevel == TrackingLogLevel::GraphicAndLogs) Log::Info("[ChunksReaderFactory] " + p_line);
}

void PlaybackControllerFactory::OnManifestRead() {
  if (!_manifestRetriever) return;  // only the first one makes a controller
  const ManifestReaderPtr manifest = _manifestRetriever->Reader();
  WriteLog("ManifestRetriever built for ManifestVersion " + std::to_string(manifest->GetManifestVersion()) +
           " && ManifestType " + (_options.IsInDatabase() ? "Database" : "StorageFile") + ". " +
           std::to_string(Time::Frame()));
  // Chosen before the retriever moves away: without a parser it stays here, and a further manifest
  // would be tried afresh.
  auto frameParser = GetParserFromFormat(manifest->GetFormat(), manifest->GetFormatVersion());
  if (!frameParser) {
    _chunksReaderManager.OnConnectionFailed({ErrorType::Format, "Format to parser error"});
    return;
  }
  auto handler = BaseManifestHandler::Create(_options, std::move(_manifestRetriever));
  BaseManifestHandler& manifestHandler = *handler;
  _created(
      std::make_unique<PlaybackController>(_options, std::move(handler), std::move(frameParser), _chunksReaderManager));
  // Listeners may end the factory during the next call, and after that no member may be touched.
  const Ref<PlaybackControllerFactory> self(*this);
  manifestHandler.OnManifestUpdated();
  if (!self) return;  // a listener has given the session up
  _chunksReaderManager.OnFormatReceived(manifest->GetFormat(), manifest->GetFormatVersion());
}

}  // namespace orlax
