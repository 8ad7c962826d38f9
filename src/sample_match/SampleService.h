#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "sample_match/SampleMatch.h"

namespace orlax {

/// Offers the sample matches on 127.0.0.1, as the application's outside services would: files over HTTP, and the
/// document store and the live tracking stream over socket.io, all on one port. Runs on threads of its own from
/// construction to destruction.
///
///   SampleService service({.face = SampleService::Face::Live});
///   config.DatabaseUrl = service.Url();
class SampleService {
 public:
  enum class Face { Finished, Live, NotStarted };

  struct Options {
    int port = 0;  // 0 for a free one
    std::uint32_t seed = 1;
    Face face = Face::Finished;
    /// Unix milliseconds; the live match goes by it. The system's clock when empty. Called on any thread.
    std::function<std::int64_t()> now;
    /// How far a live match is when the service starts; its second set when 0.
    double liveSeconds = 0;
  };

  /// How the service misbehaves, until told otherwise.
  struct Faults {
    double delaySeconds = 0;       // before every answer
    bool repeatMessages = false;   // each watch message twice
    bool reorderMessages = false;  // two watch messages in a row change places
    /// Requests for files whose path contains the text get the status, as often as said (-1 for always).
    std::string path;
    int status = 0;
    int times = -1;
  };

  SampleService();
  explicit SampleService(Options p_options);
  ~SampleService();
  SampleService(const SampleService&) = delete;
  SampleService& operator=(const SampleService&) = delete;

  int Port() const;
  /// "http://127.0.0.1:PORT", without a slash at the end.
  std::string Url() const;
  const SampleMatch& Match() const;
  /// "competitions/.../matches/...", below which the match's documents lie.
  std::string MatchPath() const;

  void SetFaults(Faults p_faults);
  /// Cuts every connection at once.
  void LoseConnections();

 private:
  struct Impl;
  std::unique_ptr<Impl> _impl;
};

/// Runs the service alone until the process is told to end. Arguments: --port N, --seed N, --live, --not-started.
int RunSampleService(int p_argumentCount, char** p_arguments);

}  // namespace orlax
