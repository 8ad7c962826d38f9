#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <set>
#include <string>

#include "tracking_api/StreamFiles.h"

namespace orlax {

/// A recorded stream that exists only in memory: the ball moves, a frame every 20 ms. Its files can be late, missing or
/// broken.
class TestStream final : public IStreamFiles {
 public:
  static constexpr std::int64_t Start = 1'700'000'000'000;
  static constexpr std::int64_t ChunkMs = 6000;
  static constexpr std::int64_t PartMs = 1000;
  static constexpr std::int64_t FrameMs = 20;

  explicit TestStream(std::int64_t p_durationMs = 120'000);

  static std::string Manifest(std::int64_t p_durationMs);
  static std::string EncodedFrame(std::int64_t p_time);
  /// An encoded frame, as a chunk file holds it.
  static std::string Record(const std::string& p_frame);
  /// A chunk file with the frames from one time up to another, the latter not included.
  static std::string Chunk(std::int64_t p_from, std::int64_t p_to);

  static constexpr const char* ManifestUrl = "http://test/match/manifest.yaml";

  std::string manifest;                                 // empty when it can't be had
  bool isLive = false;                                  // files appear when the wall clock has passed their end
  double delaySeconds = 0;                              // before each chunk
  double bytesPerSecond = 0;                            // of the network, which all chunks share; 0 for any number
  double sentBytes = 0;                                 // over it
  std::function<bool(const std::string& p_url)> fails;  // asked for each request of a chunk
  std::function<bool(const std::string& p_url)> hangs;  // likewise; it is never answered
  std::map<std::string, std::string> replaced;          // other contents by address
  std::set<std::string> lost;                           // addresses where the server has nothing
  std::map<std::string, int> requests;                  // how often each address was asked for
  std::vector<std::string> forgotten;                   // addresses whose chunk is damaged

 private:
  using Request = std::pair<std::string, int>;  // address and longest silence

  /// Ends when a chunk has come over the network.
  Task<> Arrive(Request p_request, std::size_t p_size);
  Task<std::optional<std::string>> ReadManifest(std::string p_url) override;
  Task<ChunkFile> ReadChunk(std::string p_url, int p_longestSilence, bool p_isPart) override;
  std::size_t ReceivedBytes(const std::string& p_url, int p_longestSilence) const override;
  std::string ReceivedBeyond(const std::string& p_url, int p_longestSilence, std::size_t p_bytes) const override;
  void ForgetChunk(const std::string& p_url) override { forgotten.push_back(p_url); }
  Task<bool> Exists(std::string p_url) override;
  std::optional<std::string> Contents(const std::string& p_url) const;

  std::map<Request, double> _arriving;  // bytes that have come
};

}  // namespace orlax
