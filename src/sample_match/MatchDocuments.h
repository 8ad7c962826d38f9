#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "sample_match/CommonDocuments.h"
#include "sample_match/MatchPlan.h"
#include "sample_match/SampleService.h"

namespace orlax::sample {

struct Person;

/// The documents of a tennis match, counted from the points played until the time that is asked for.
///
/// Player statistics hold, below "global" and "set.1" to "set.5", whole numbers: aces, doubleFaults, winners,
/// unforcedErrors, pointsWon, fastestServe, averageFirstServe (miles an hour), breakPointsWon, distance (metres); and
/// texts: firstServeIn, firstServePointsWon, secondServePointsWon (in percent), breakPoints, netPoints ("3/7").
///
/// In heat maps and 3D visualisations, all that belongs to contestant A lies in the half with x below 0, and all of
/// contestant B's in the other, whatever end they played from.
class MatchDocuments final : public CommonDocuments {
 public:
  struct Setup : CommonDocuments::Setup {
    std::array<std::string, 2> players;
    std::array<std::string, 2> partners = {};  // for doubles
    bool hasOddNames = false;
    /// What happens in the break before this point.
    SampleService::Moment moment = SampleService::Moment::Play;
    int pausedBefore = -1;
  };

  /// The plan must live on.
  MatchDocuments(const MatchPlan& p_match, Setup p_setup);

  std::optional<std::int64_t> NextChange(std::int64_t p_after) const override;

 private:
  const CommonDocuments::Setup& Common() const override { return _setup; }
  std::int64_t Kickoff() const override { return _match.start; }
  Value StaticInfos(std::int64_t p_now) const override;
  std::optional<Value> Timed(std::string_view p_key, std::string_view p_item, std::int64_t p_time) const override;
  std::optional<std::vector<std::int64_t>> CopiesOf(std::string_view p_key, std::int64_t p_until) const override;
  std::vector<std::string> People() const override { return {_setup.players.begin(), _setup.players.end()}; }
  std::optional<Value> OtherDocument(std::string_view p_path, std::int64_t p_now) const override;
  std::optional<Value::ValueList> OtherCollection(std::string_view p_path, std::int64_t p_now) const override;

  Value Infos(std::int64_t p_time) const;
  Value Contestant(int p_side, const SampleScore& p_score, std::int64_t p_time) const;
  std::string LastName(const Person& p_person) const;
  Value PlayerName(const std::string& p_id) const;
  Value Player(const std::string& p_id) const;
  std::optional<Value> Set(int p_set, std::int64_t p_time) const;
  Value Game(std::size_t p_first, std::size_t p_end, std::int64_t p_time) const;
  Value GamePoint(const SamplePoint& p_point, std::int64_t p_time) const;
  Value ListedPoint(const SamplePoint& p_point) const;
  Value Statistics(int p_player, std::int64_t p_time) const;
  Value Heatmaps(int p_player, std::int64_t p_time) const;
  std::optional<Value> Visualisation(std::string_view p_name, std::int64_t p_time) const;
  std::vector<std::int64_t> Changes(std::int64_t p_until) const;
  int PlayerIndex(std::string_view p_id) const;
  /// Who strikes for a side in a point.
  const std::string& PlayerOf(const SamplePoint& p_point, int p_side) const;

  const MatchPlan& _match;
  Setup _setup;
};

}  // namespace orlax::sample
