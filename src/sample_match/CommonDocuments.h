#pragma once

#include <span>
#include <string>
#include <vector>

#include "sample_match/IMatchDocuments.h"
#include "sample_match/SampleService.h"

namespace orlax::sample {

/// What the documents of any match have in common: their copies for the replay clock, where its streams lie, and how
/// its sources count time. Each sport tells the rest:
///
/// - What stays as it is stands in `OtherDocument` or `OtherCollection`.
/// - What changes with the match, and is `Replayed` in match_data/MatchKeys.cpp, is made in `Timed`, and its key is one
///   of those that the constructor gets. `Collection` has to know those that have items.
class CommonDocuments : public IMatchDocuments {
 public:
  struct Setup {
    std::string id;                 // of the match
    std::string service;            // "http://127.0.0.1:1234"
    std::string tracking;           // the address of the folder with the match's manifests
    std::string liveTracking = {};  // the same for the stream "3D" alone, whose clock may be another one
    SampleService::Clocks clocks = {};
  };

  std::optional<Value> Document(std::string_view p_path, std::int64_t p_now) const final;
  std::optional<Value::ValueList> Collection(std::string_view p_path, std::int64_t p_now) const final;

 protected:
  /// The keys of which copies are kept must live on.
  explicit CommonDocuments(std::span<const std::string_view> p_copied) : _copied(p_copied) {}

 private:
  virtual const Setup& Common() const = 0;
  virtual std::int64_t Kickoff() const = 0;
  virtual Value StaticInfos(std::int64_t p_now) const = 0;
  /// What one of the keys with copies says at a time, as a whole or of an item.
  virtual std::optional<Value> Timed(std::string_view p_key, std::string_view p_item, std::int64_t p_time) const = 0;
  /// When there are copies, until then. None while the key has said nothing yet.
  virtual std::optional<std::vector<std::int64_t>> CopiesOf(std::string_view p_key, std::int64_t p_until) const = 0;
  /// The ids of those who have an item in "playerStats" and "heatmaps".
  virtual std::vector<std::string> People() const = 0;
  /// All other paths.
  virtual std::optional<Value> OtherDocument(std::string_view p_path, std::int64_t p_now) const = 0;
  virtual std::optional<Value::ValueList> OtherCollection(std::string_view p_path, std::int64_t p_now) const = 0;

  Value Stream(std::string_view p_id) const;

  std::span<const std::string_view> _copied;
};

}  // namespace orlax::sample
