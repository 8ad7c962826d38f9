/*
 * Serves a stream from memory by working out the contents of a file from its address. Reads pass
 * through the faults that a test has set: silence, failure, delay, then a shared network whose
 * progress is counted frame by frame. Contents decides what exists, for reads and for Exists
 * alike, while _arriving holds the bytes of chunks that are still under way.
 */
#include "TestStream.h"

#include <algorithm>

#include "engine/loop/Clock.h"
#include "engine/loop/Waits.h"
#include "tracking_schema/orlaxtracking-v3-generic.pb.h"

namespace orlax {

TestStream::TestStream(std::int64_t p_durationMs) : manifest(Manifest(p_durationMs)) {
  UseStreamFiles(*this);
}

std::string TestStream::Manifest(std::int64_t p_durationMs) {
  // The chunk length is written out and has to change together with ChunkMs. Tests append lines or
  // replace the end, so that stays last.
  return "version: 3\nlive: false\nchunk: 6000\nformat: generic\nformat_version: 3\n"
         "segment_path: chunks/$Index$.bin\nmetadata:\n  pitch_size: { width: 23.77, height: 10.97 }\n"
         "  skeleton_type: Position\nstart: " +
         std::to_string(Start) + "\nend: " + std::to_string(Start + p_durationMs) + "\n";
}

std::string TestStream::EncodedFrame(std::int64_t p_time) {
  tracking::generic_v3::TrackingFrame frame;
  frame.set_time(p_time);
  auto& ball = *frame.add_items();
  ball.set_id("ball");
  ball.set_type(2);
  // x tells which frame it is: 1500 at 1.5 s. Start is subtracted before the conversion because a
  // float can't hold such large times to the millisecond.
  ball.mutable_position()->set_x(static_cast<float>(p_time - Start));
  return frame.SerializeAsString();
}

std::string TestStream::Record(const std::string& p_frame) {
  std::string record;
  // The length comes first in four bytes, lowest first: 300 becomes 2C 01 00 00.
  for (int shift = 0; shift < 32; shift += 8) record.push_back(static_cast<char>(p_frame.size() >> shift));
  return record + p_frame;
}

std::string TestStream::Chunk(std::int64_t p_from, std::int64_t p_to) {
  std::string chunk;
  for (std::int64_t time = p_from; time < p_to; time += FrameMs) chunk += Record(EncodedFrame(time));
  return chunk;
}

Task<std::optional<std::string>> TestStream::ReadManifest(std::string p_url) {
  ++requests[p_url];
  if (manifest.empty()) co_return std::nullopt;
  co_return manifest;
}

Task<ChunkFile> TestStream::ReadChunk(std::string p_url, int p_longestSilence, bool) {
  ++requests[p_url];
  ChunkFile chunk;
  if (hangs && hangs(p_url)) {
    co_await RealSeconds(p_longestSilence);
    co_return chunk;
  }
  // Asked before the delay, so the answer belongs to the moment of the request. A lost chunk comes
  // back without data and without isMissing being set, which is how it differs from one that
  // doesn't exist. With a delay of 5 and a silence of 3 it is given up after 3 s.
  const bool isLost = fails && fails(p_url);
  if (delaySeconds > 0) co_await RealSeconds(std::min<double>(delaySeconds, p_longestSilence));
  if (isLost || delaySeconds > p_longestSilence) co_return chunk;
  const std::optional<std::string> contents = Contents(p_url);
  if (contents && bytesPerSecond > 0) co_await Arrive({p_url, p_longestSilence}, contents->size());
  if (contents) chunk.data = std::make_shared<const std::string>(*contents);
  chunk.isMissing = !contents;
  co_return chunk;
}

Task<> TestStream::Arrive(Request p_request, std::size_t p_size) {
  struct Place {
    // Removes the entry even when the coroutine is destroyed while it waits; otherwise a dropped
    // download would keep its share of the network.
    ~Place() { all.erase(request); }
    std::map<Request, double>& all;
    Request request;
  };
  const Place place{_arriving, p_request};
  double& received = _arriving[p_request];
  while (received < static_cast<double>(p_size)) {
    co_await NextFrame();
    // At 1'000'000 bytes a second, two chunks get 10'000 each in a frame of 0.02 s.
    const double news = bytesPerSecond * Time::Delta() / static_cast<double>(_arriving.size());
    received += news;
    sentBytes += news;
  }
}

std::size_t TestStream::ReceivedBytes(const std::string& p_url, int p_longestSilence) const {
  const auto arriving = _arriving.find({p_url, p_longestSilence});
  return arriving == _arriving.end() ? 0 : static_cast<std::size_t>(arriving->second);
}

std::string TestStream::ReceivedBeyond(const std::string& p_url, int p_longestSilence, std::size_t p_bytes) const {
  const std::size_t received = ReceivedBytes(p_url, p_longestSilence);
  // More than p_bytes can only have come for a chunk under way, so there are contents to cut from.
  // The last frame may count more than the file holds; substr stops at its end.
  return received > p_bytes ? Contents(p_url)->substr(p_bytes, received - p_bytes) : std::string();
}

Task<bool> TestStream::Exists(std::string p_url) {
  ++requests[p_url];
  co_return Contents(p_url).has_value();
}

std::optional<std::string> TestStream::Contents(const std::string& p_url) const {
  if (const auto found = replaced.find(p_url); found != replaced.end()) return found->second;
  if (lost.contains(p_url)) return std::nullopt;
  // ".../<chunk>.bin" or ".../<chunk>_<part>.bin"
  const std::string name = p_url.substr(p_url.rfind('/') + 1);
  const std::size_t separator = name.find('_');
  // stoll reads up to the first character that is no digit, so "12_3.bin" is chunk 12, part 3:
  // from 75'000 to 76'000 after Start. A name without a leading number throws, unless its address
  // is in replaced or lost.
  std::int64_t start = Start + ChunkMs * std::stoll(name);
  std::int64_t end = start + ChunkMs;
  if (separator != std::string::npos) {
    start += PartMs * std::stoll(name.substr(separator + 1));
    end = start + PartMs;
  }
  if (isLive && end > Time::UtcNow()) return std::nullopt;
  return Chunk(start, end);
}

}  // namespace orlax
