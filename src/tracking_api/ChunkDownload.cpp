#include "tracking_api/ChunkDownload.h"

#include <algorithm>

#include "engine/loop/Clock.h"

namespace orlax {

namespace {

constexpr int MostRequests = 4;     // at the same time
constexpr int LongestSilence = 30;  // seconds
constexpr double LongestPause = 1;  // likewise, of what comes steadily

bool IsDone(const ChunkDownload::Request& p_request) {
  return !p_request.file.IsRunning();
}

}  // namespace

void ChunkDownload::Ask() {
  if (_requests.size() == MostRequests) {
    _requests.front().file.Cancel();
    _requests.erase(_requests.begin());
  }
  // Those that wait equally long would share one download.
  const int longestSilence = LongestSilence + _asked++ % MostRequests;
  _requests.push_back({StreamFiles().ReadChunk(_url, longestSilence, _isPart), Time::RealSinceStart(), longestSilence});
}

void ChunkDownload::Forget() {
  for (const Request& request : _requests) request.file.Cancel();
  _requests.clear();
}

bool ChunkDownload::IsAnswered() const {
  return std::ranges::any_of(_requests, IsDone);
}

ChunkDownload::Request ChunkDownload::TakeAnswer() {
  const auto answered = std::ranges::find_if(_requests, IsDone);
  Request request = std::move(*answered);
  _requests.erase(answered);
  return request;
}

void ChunkDownload::Look() {
  std::size_t most = 0;  // of those that bring something now
  for (Request& request : _requests) {
    const std::size_t received = StreamFiles().ReceivedBytes(_url, request.longestSilence);
    if (received <= request.received) continue;
    request.received = received;
    if (received <= most) continue;
    most = received;
    _ahead = request.longestSilence;
  }
  if (most == 0) return;
  const double now = Time::RealSinceStart();
  if (_firstSign == 0) _firstSign = now;
  if (now > _lastSign + LongestPause) _comesSince = now;
  _lastSign = now;
  std::erase_if(_requests, [&](const Request& p_request) {
    if (p_request.received > most || p_request.longestSilence == _ahead || IsDone(p_request)) return false;
    p_request.file.Cancel();
    return true;
  });
}

std::string ChunkDownload::ReceivedBeyond(std::size_t p_bytes) const {
  return StreamFiles().ReceivedBeyond(_url, _ahead, p_bytes);
}

}  // namespace orlax
