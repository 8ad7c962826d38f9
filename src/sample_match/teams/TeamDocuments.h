#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "sample_match/IMatchDocuments.h"
#include "sample_match/teams/TeamMatch.h"

namespace orlax::sample {

/// The documents of a match between teams. The minute comes from its middle; all else has happened around it.
class TeamDocuments final : public IMatchDocuments {
 public:
  struct Setup {
    std::string id;        // of the match
    std::string service;   // "http://127.0.0.1:1234"
    std::string tracking;  // the address of the folder with the match's manifests
  };

  /// The match must live on.
  TeamDocuments(const TeamMatch& p_match, Setup p_setup);

  std::optional<Value> Document(std::string_view p_path, std::int64_t p_now) const override;
  std::optional<Value::ValueList> Collection(std::string_view p_path, std::int64_t p_now) const override;
  /// The match is over.
  std::optional<std::int64_t> NextChange(std::int64_t) const override { return std::nullopt; }

 private:
  /// What the infos say from a time on.
  struct State {
    std::int64_t since;
    int period;
    std::array<int, 2> score;
    std::string_view exceptionalStatus = "NONE";
  };

  Value Infos(const State& p_state) const;
  Value StaticInfos() const;
  Value Team(int p_side, const State& p_state) const;
  Value Player(int p_side, const TeamMember& p_member) const;
  const State& StateAt(std::int64_t p_time) const;
  std::optional<Value> Timed(std::string_view p_key, std::string_view p_item, std::int64_t p_time) const;

  const TeamMatch& _match;
  Setup _setup;
  std::vector<State> _states;
};

}  // namespace orlax::sample
