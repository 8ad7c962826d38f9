#pragma once

#include <cstddef>
#include <string>
#include <vector>

#include "tracking_api/ChunkServer.h"
#include "tracking_api/StreamFiles.h"

namespace orlax {

/// The requests for one chunk. A lost one is made again, and a slow server may still answer the earlier ones; but once
/// one of them brings something, those behind it end: a slow network would have to bring all of it twice.
class ChunkDownload {
 public:
  ChunkDownload(ChunkServer& p_server, std::string p_url, bool p_isPart);
  ChunkDownload(const ChunkDownload&) = delete;
  ChunkDownload& operator=(const ChunkDownload&) = delete;
  ~ChunkDownload();

  /// Asks until the server gives the chunk, or says that it has none. It may have said so before.
  Task<ChunkFile> Load(bool p_isRepeated);

  /// When the first of it came, in real seconds; 0 before.
  double FirstSign() const { return _firstSign; }
  /// Real seconds since something came, or since it was wanted.
  double Silence() const;
  /// What has come beyond so many bytes, by the request that is ahead.
  std::string ReceivedBeyond(std::size_t p_bytes) const;

 private:
  struct Request {
    Task<ChunkFile> file;
    double askedAt;  // real seconds
    int longestSilence;
    std::size_t received = 0;  // bytes
  };

  /// Once more. Of many requests the second one ends: a very slow server may yet answer the first.
  void Ask();
  bool IsAnswered() const;
  /// The first answer that has come.
  ChunkFile TakeAnswer();
  /// Looks what has come.
  void Look();

  ChunkServer& _server;
  std::string _url;
  bool _isPart;
  std::vector<Request> _requests;
  int _ahead = 0;  // the longest silence of the request that is
  double _firstSign = 0;
  double _lastSign;
};

}  // namespace orlax
