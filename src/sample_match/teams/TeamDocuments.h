#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "sample_match/CommonDocuments.h"
#include "sample_match/teams/TeamMatch.h"

namespace orlax::sample {

/// The documents of a match between teams. The minute comes from its middle; all else has happened around it.
class TeamDocuments final : public CommonDocuments {
 public:
  /// The match must live on.
  TeamDocuments(const TeamMatch& p_match, Setup p_setup);

  std::optional<std::int64_t> NextChange(std::int64_t p_after) const override;
  /// When nothing changes any more.
  std::int64_t End() const { return _states.back().since; }

 private:
  /// What the infos say from a time on.
  struct State {
    std::int64_t since;
    int period;
    std::array<int, 2> score;
    std::string_view exceptionalStatus = "NONE";
  };

  const Setup& Common() const override { return _setup; }
  std::int64_t Kickoff() const override { return _match.Kickoff(); }
  Value StaticInfos(std::int64_t p_now) const override;
  std::optional<Value> Timed(std::string_view p_key, std::string_view p_item, std::int64_t p_time) const override;
  std::optional<std::vector<std::int64_t>> CopiesOf(std::string_view p_key, std::int64_t p_until) const override;
  std::vector<std::string> People() const override;
  std::optional<Value> OtherDocument(std::string_view p_path, std::int64_t p_now) const override;
  std::optional<Value::ValueList> OtherCollection(std::string_view p_path, std::int64_t p_now) const override;

  Value Infos(const State& p_state) const;
  Value Team(int p_side, const State& p_state) const;
  Value Player(int p_side, const TeamMember& p_member) const;
  const State& StateAt(std::int64_t p_time) const;
  /// Of the entries of a document, by time, those that have come. They count time as the data does.
  Value Come(Value p_entries, std::int64_t p_now) const;

  const TeamMatch& _match;
  Setup _setup;
  std::vector<State> _states;
};

}  // namespace orlax::sample
