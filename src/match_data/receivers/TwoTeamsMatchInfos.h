#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/core/Event.h"
#include "engine/maths/Color.h"
#include "foundation/Observable.h"
#include "match_data/models/MatchInfosModels.h"

namespace orlax {

/// Gives the infos of a match between two teams. A sport with teams brings one; tennis has none.
class ITwoTeamsMatchInfosController {
 public:
  virtual ~ITwoTeamsMatchInfosController() = default;
  virtual const match::TwoTeamsMatchInfosModel* GetMatchInfos() const = 0;
};

/// What changes during a match between two teams.
class TwoTeamsMatchInfosController {
 public:
  static TwoTeamsMatchInfosController& Current();

  Event<const match::TwoTeamsMatchInfosModel&> OnMatchInfoChanged;
  Observable<int> PeriodId, ExtraOvertime, MinuteOfPlay;
  Observable<std::string> FormattedTime;
  Observable<int> ScoreHome, ScoreAway;
  /// Why a football match isn't played as planned, in the service's words: "Suspended", "Postponed"; empty while it is.
  Observable<std::string> ExceptionalStatus;

  void SetChildModelController(std::shared_ptr<ITwoTeamsMatchInfosController> p_child) { _child = std::move(p_child); }
  const match::TwoTeamsMatchInfosModel* MatchInfos() const { return _child ? _child->GetMatchInfos() : nullptr; }
  bool IsHomeTeam(std::string_view p_teamId) const { return MatchInfos() && MatchInfos()->home.id == p_teamId; }

 private:
  std::shared_ptr<ITwoTeamsMatchInfosController> _child;
};

/// Names and colours of the two teams. Without infos the names are empty.
class TwoTeamsStaticMatchInfosController {
 public:
  static constexpr Color DEFAULT_HOME_COLOR{1, 1, 1, 1};
  static constexpr Color DEFAULT_AWAY_COLOR{200 / 255.0f, 165 / 255.0f, 121 / 255.0f, 1};

  static TwoTeamsStaticMatchInfosController& Current();

  struct TeamColors {
    Color team;              // as it is told
    Color first, secondary;  // what its players wear today
    bool operator==(const TeamColors&) const = default;
  };
  TeamColors Home{DEFAULT_HOME_COLOR, DEFAULT_HOME_COLOR, DEFAULT_HOME_COLOR};
  TeamColors Away{DEFAULT_AWAY_COLOR, DEFAULT_AWAY_COLOR, Color::Clear()};
  /// After each correction of the names, crests or colours.
  Event<> TeamsChanged;

  void SetChildModelController(std::shared_ptr<ITwoTeamsMatchInfosController> p_child) { _child = std::move(p_child); }
  const match::TwoTeamsMatchInfosModel* MatchInfos() const { return _child ? _child->GetMatchInfos() : nullptr; }

  /// Other names than the infos have.
  void OverrideNames(std::string p_home, std::string p_away);
  void OverrideShortNames(std::string p_home, std::string p_away);

  std::string HomeTeamId() const { return HomeTeam().id; }
  std::string AwayTeamId() const { return AwayTeam().id; }
  std::string HomeTeamCode() const { return HomeTeam().Code(); }
  std::string AwayTeamCode() const { return AwayTeam().Code(); }
  std::string HomeTeamName() const { return _names.isSet ? _names.home : HomeTeam().Name(); }
  std::string AwayTeamName() const { return _names.isSet ? _names.away : AwayTeam().Name(); }
  std::string HomeTeamShortName() const { return _shortNames.isSet ? _shortNames.home : HomeTeam().ShortName(); }
  std::string AwayTeamShortName() const { return _shortNames.isSet ? _shortNames.away : AwayTeam().ShortName(); }
  bool IsHomeTeam(std::string_view p_teamId) const { return MatchInfos() && HomeTeam().id == p_teamId; }

 private:
  struct Names {
    bool isSet = false;
    std::string home, away;
  };
  const match::Team& HomeTeam() const { return MatchInfos() ? MatchInfos()->home : Nobody(); }
  const match::Team& AwayTeam() const { return MatchInfos() ? MatchInfos()->away : Nobody(); }
  static const match::Team& Nobody();

  std::shared_ptr<ITwoTeamsMatchInfosController> _child;
  Names _names, _shortNames;
};

}  // namespace orlax
