#pragma once

#include <string>

#include "engine/core/Event.h"
#include "tracking_api/ConnectionError.h"

namespace orlax {

/// How the chunks' server is asked. As long as it fails, requests are repeated one at a time, with growing pauses. The
/// first one for a chunk never waits: a slow server would answer it too late.
class ChunkServer {
 public:
  /// The event tells that nothing could be had lately.
  explicit ChunkServer(const Event<const ConnectionError&>& p_failed) : _failed(p_failed) {}

  /// Seconds between requests that fail. It mustn't take longer to notice that the server is back.
  static double PauseAfter(int p_failures);

  /// Whether a request may be repeated now, which has to wait until a time of its own, too.
  bool TakeTurn(double p_notBefore);
  /// The pause counts from a real time.
  void CountFailure(const std::string& p_url, double p_pauseFrom);
  void NoteArrival() { _failures = 0; }
  bool IsInTrouble() const;

  /// Real seconds without a sign, after which a request counts as lost. A slow server is asked less often.
  double Patience() const { return _patience; }
  void NoteAnswer(double p_seconds);

 private:
  const Event<const ConnectionError&>& _failed;
  int _failures = 0;        // since the last chunk that came
  double _nextRequest = 0;  // real seconds; counts while there are failures
  double _patience = 1;
};

}  // namespace orlax
