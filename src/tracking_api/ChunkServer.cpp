/*
 * Spaces out the requests of downloads that share a server: counted failures lengthen the pause
 * between turns, and the time of an answer sets the patience with later ones.
 */
#include "tracking_api/ChunkServer.h"

#include <algorithm>
#include <cmath>

#include "engine/loop/Clock.h"

namespace orlax {

double ChunkServer::PauseAfter(int p_failures) {
  // One to four failures give 0.1, 0.2, 0.4 and 0.5 s, and more give no longer pause.
  return p_failures == 0 ? 0 : std::min(0.1 * std::exp2(p_failures - 1), 0.5);
}

bool ChunkServer::TakeTurn(double p_notBefore) {
  const double now = Time::RealSinceStart();
  if (now < p_notBefore || (_failures > 0 && now < _nextRequest)) return false;
  // Set at once, so that after a failure the next caller has to wait.
  _nextRequest = now + PauseAfter(_failures);
  return true;
}

void ChunkServer::CountFailure(const std::string& p_url, double p_pauseFrom) {
  _nextRequest = std::max(_nextRequest, p_pauseFrom + PauseAfter(++_failures));
  if (IsInTrouble()) _failed.Raise({ErrorType::Error, "No chunk could be loaded, the last one from " + p_url});
}

bool ChunkServer::IsInTrouble() const {
  constexpr int failuresOfTrouble = 4;
  return _failures >= failuresOfTrouble;
}

void ChunkServer::NoteAnswer(double p_seconds) {
  constexpr double shortest = 1, longest = 8;
  // An answer after 3 s gives 6 s, one after 5 s gives 8.
  _patience = std::clamp(2 * p_seconds, shortest, longest);
}

}  // namespace orlax
