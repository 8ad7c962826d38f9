#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <string>

#include "match_data/DataRequest.h"

namespace orlax {

/// What the live state of a document or collection has said, and since when. It stands in for the copies that some
/// services don't keep: what arrives now is true of now, and viewers see that moment some seconds later.
///
///   const auto score = LiveStates::Of(path, request.receiver);
///   if (const auto state = score->At(clock.Now())) receiver.Give(*state);  // in each frame
///
/// Who follows the same path shares it, so that a replay knows what was said before it began.
class LiveStates final : public Referable {
 public:
  using State = std::shared_ptr<const DataAnswer>;

  /// The receiver only tells whether it is a document.
  static std::shared_ptr<LiveStates> Of(const std::string& p_path, const DataReceiver& p_receiver);
  LiveStates(std::string p_path, const DataReceiver& p_receiver);
  ~LiveStates() override;

  /// What held at a time, in Unix milliseconds; null until the database has answered. Shortly before the first change
  /// that is the first, since nobody knows better. Who is further back than live pictures are watches a match that is
  /// over, and gets the newest.
  State At(std::int64_t p_time);

 private:
  struct Change {
    std::int64_t time;
    State state;
  };

  void Take(const DataAnswer& p_answer);

  std::string _path;
  DataRequest _request;
  std::deque<Change> _changes;  // in order of time
  double _toldAt = 0;           // in seconds since the application's start, as the next one
  double _askedAt = 0;
};

}  // namespace orlax
