/*
 * Gets one chunk from a server that may be slow or lose requests, by asking again while earlier
 * requests go on. Load waits for a turn at the server, asks, then polls with Look, which records
 * progress and ends the requests that fell behind; a failed or silent round is counted at the
 * server, and the next one begins. The server is held by reference, so it has to outlive the
 * download.
 */
#include "tracking_api/ChunkDownload.h"

#include <algorithm>
#include <iterator>

#include "engine/loop/Clock.h"
#include "engine/loop/Waits.h"

namespace orlax {

namespace {

constexpr int MostRequests = 4;        // at the same time
constexpr int LongestSilence = 30;     // seconds
constexpr double TurnOfOthers = 0.05;  // likewise

}  // namespace

ChunkDownload::ChunkDownload(ChunkServer& p_server, std::string p_url, bool p_isPart)
    : _server(p_server), _url(std::move(p_url)), _isPart(p_isPart), _lastSign(Time::RealSinceStart()) {}

ChunkDownload::~ChunkDownload() {
  // Load returns with the first answer that counts, so others may still be running here.
  for (const Request& request : _requests) request.file.Cancel();
}

Task<ChunkFile> ChunkDownload::Load(bool p_isRepeated) {
  for (int failures = 0;; ++failures) {
    // The others have their turn first: the server may have trouble with this file alone.
    const double pause = failures == 0 ? 0 : ChunkServer::PauseAfter(failures) + TurnOfOthers;
    const double notBefore = Time::RealSinceStart() + pause;
    const bool isFirst = failures == 0 && !p_isRepeated;
    // TakeTurn is tried last because it uses up a turn when it says yes. An answer that arrives
    // during the pause needs none.
    co_await Until([&] { return isFirst || IsAnswered() || _server.TakeTurn(notBefore); });
    if (!IsAnswered()) Ask();
    const double askedAt = Time::RealSinceStart();
    // Each sign of progress moves the deadline: asked at 10 s, last sign at 12 s and a patience of
    // 4 s end the wait after 16 s. The requests themselves go on.
    co_await Until([&] {
      Look();
      return IsAnswered() || Time::RealSinceStart() > std::max(askedAt, _lastSign) + _server.Patience();
    });
    double pauseFrom = askedAt;  // a long silence has been a pause already
    if (IsAnswered()) {
      ChunkFile file = TakeAnswer();
      if (file.data || file.isMissing) co_return file;
      pauseFrom = Time::RealSinceStart();
    }
    _server.CountFailure(_url, pauseFrom);
  }
}

void ChunkDownload::Ask() {
  if (_requests.size() == MostRequests) {
    const auto second = std::next(_requests.begin());
    second->file.Cancel();
    _requests.erase(second);
  }
  // Those that wait equally long would share one download.
  int longestSilence = LongestSilence;
  while (std::ranges::find(_requests, longestSilence, &Request::longestSilence) != _requests.end()) ++longestSilence;
  // The number is also the key by which Look and ReceivedBeyond find the bytes of this request.
  // With 30 and 32 in use, the next one gets 31.
  _requests.push_back({StreamFiles().ReadChunk(_url, longestSilence, _isPart), Time::RealSinceStart(), longestSilence});
}

bool ChunkDownload::IsAnswered() const {
  return std::ranges::any_of(_requests, [](const Request& p_request) { return !p_request.file.IsRunning(); });
}

ChunkFile ChunkDownload::TakeAnswer() {
  const auto answered =
      std::ranges::find_if(_requests, [](const Request& p_request) { return !p_request.file.IsRunning(); });
  const Request request = std::move(*answered);
  _requests.erase(answered);
  const ChunkFile& file = request.file.Result();
  // Measured up to the first sign if there was one, so that a long file doesn't pass for a slow
  // server.
  if (file.data) _server.NoteAnswer((_firstSign > 0 ? _firstSign : Time::RealSinceStart()) - request.askedAt);
  return file;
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
  _lastSign = Time::RealSinceStart();
  if (_firstSign == 0) _firstSign = _lastSign;
  std::erase_if(_requests, [&](const Request& p_request) {
    // One that rests but has more stays: of a resting one with 500 bytes, one that just reached
    // 200 and one with 0, only the last ends. A finished one stays for TakeAnswer.
    if (p_request.received > most || p_request.longestSilence == _ahead || !p_request.file.IsRunning()) return false;
    p_request.file.Cancel();
    return true;
  });
}

double ChunkDownload::Silence() const {
  return Time::RealSinceStart() - _lastSign;
}

std::string ChunkDownload::ReceivedBeyond(std::size_t p_bytes) const {
  return StreamFiles().ReceivedBeyond(_url, _ahead, p_bytes);
}

}  // namespace orlax
