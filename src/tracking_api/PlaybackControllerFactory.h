#pragma once

#include <memory>

#include "tracking_api/PlaybackController.h"

namespace orlax {

/// Makes the playback controller of one stream, once its manifest is there. Ending the factory gives that up.
class PlaybackControllerFactory final : public Referable {
 public:
  using Created = std::function<void(std::unique_ptr<PlaybackController>)>;

  /// `p_created` gets the controller; then the manager hears of the stream's format. What stands in the way reaches the
  /// manager as a failure of format.
  PlaybackControllerFactory(InitOptions p_options, TrackingLogLevel p_logLevel,
                            IChunksReaderManager& p_chunksReaderManager, Created p_created);

 private:
  void OnManifestRead();
  void WriteLog(const std::string& p_line) const;

  InitOptions _options;
  TrackingLogLevel _logLevel;
  IChunksReaderManager& _chunksReaderManager;
  Created _created;
  std::unique_ptr<ManifestRetriever> _manifestRetriever;
};

}  // namespace orlax
