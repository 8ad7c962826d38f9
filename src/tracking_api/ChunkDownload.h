#pragma once

#include <cstddef>
#include <string>
#include <vector>

#include "tracking_api/StreamFiles.h"

namespace orlax {

/// The requests for one chunk. A lost one is made again, and a slow server may still answer the earlier ones; but once
/// one of them brings something, those behind it end: a slow network would have to bring all of it twice.
class ChunkDownload {
 public:
  struct Request {
    Task<ChunkFile> file;
    double askedAt;  // real seconds
    int longestSilence;
    std::size_t received = 0;  // bytes
  };

  ChunkDownload(std::string p_url, bool p_isPart) : _url(std::move(p_url)), _isPart(p_isPart) {}
  ChunkDownload(const ChunkDownload&) = delete;
  ChunkDownload& operator=(const ChunkDownload&) = delete;
  ~ChunkDownload() { Forget(); }

  /// Once more. Of many requests the oldest one ends.
  void Ask();
  /// They will hardly be answered.
  void Forget();

  bool IsAnswered() const;
  /// The first answer that has come.
  Request TakeAnswer();

  /// Looks what has come; once a frame.
  void Look();
  /// Real seconds; 0 before there was one.
  double FirstSign() const { return _firstSign; }
  double LastSign() const { return _lastSign; }
  /// Since when something comes without a longer pause.
  double ComesSince() const { return _comesSince; }
  /// What has come beyond so many bytes, by the request that is ahead.
  std::string ReceivedBeyond(std::size_t p_bytes) const;

 private:
  std::string _url;
  bool _isPart;
  std::vector<Request> _requests;
  int _asked = 0;
  int _ahead = 0;  // the longest silence of the request that is
  double _firstSign = 0;
  double _lastSign = 0;
  double _comesSince = 0;
};

}  // namespace orlax
