#pragma once

#include "sample_match/SampleMatch.h"

namespace orlax::sample {

/// The rules of a match with tie-breaks: takes who wins each point, and knows everything else.
class TennisScore {
 public:
  explicit TennisScore(int p_firstServer, int p_setsToWin = 2) : _gameServer(p_firstServer), _setsToWin(p_setsToWin) {}

  void WinPoint(int p_side);

  bool IsOver() const { return _winner >= 0; }
  bool IsTiebreak() const { return _games[_set][0] == 6 && _games[_set][1] == 6; }
  /// Who serves the next point.
  int Server() const;
  /// Points played in the game under way.
  int PointsInGame() const { return _points[0] + _points[1]; }
  int GamesInSet() const { return _games[_set][0] + _games[_set][1]; }
  int SetIndex() const { return _set; }
  /// The server stands right of the centre mark.
  bool IsDeuceSide() const { return PointsInGame() % 2 == 0; }
  /// The players have changed ends an odd number of times.
  bool AreEndsChanged() const { return _endsChanged; }

  /// As it stands before the next point, with whose chance it is.
  SampleScore Shown() const;
  /// A side that wins the next point wins the game, the set or the match with it.
  bool WouldWinGame(int p_side) const;
  bool WouldWinSet(int p_side) const;
  bool WouldWinMatch(int p_side) const;

 private:
  void WinGame(int p_side);

  int _gameServer, _setsToWin;
  int _set = 0;
  std::array<std::array<int, 2>, 5> _games{}, _tiebreaks{};
  std::array<int, 2> _points{}, _setsWon{};
  int _winner = -1;
  bool _endsChanged = false;
};

}  // namespace orlax::sample
