/*
 * Keeps the score of a match from nothing but the winner of each point. WinPoint counts the point
 * and calls WinGame when it decides a game, which moves on games, server, ends, sets and the
 * winner. The questions about the next point play it on a copy, and Shown gathers it all for
 * display. There is room for five sets, so at most three may be needed to win.
 */
#include "sample_match/TennisScore.h"

namespace orlax::sample {

void TennisScore::WinPoint(int p_side) {
  if (IsOver()) return;
  const bool tiebreak = IsTiebreak();
  const int own = ++_points[p_side], other = _points[1 - p_side];
  // Stored before WinGame clears the points.
  if (tiebreak) _tiebreaks[_set] = _points;
  if (own >= (tiebreak ? 7 : 4) && own >= other + 2) {
    WinGame(p_side);
  } else if (tiebreak && PointsInGame() % 6 == 0) {
    _endsChanged = !_endsChanged;
  }
}

void TennisScore::WinGame(int p_side) {
  // Asked before the game is counted, since 7-6 no longer looks like a tie-break.
  const bool tiebreak = IsTiebreak();
  _points = {};
  const int own = ++_games[_set][p_side], other = _games[_set][1 - p_side];
  _gameServer = 1 - _gameServer;
  if (GamesInSet() % 2 == 1) _endsChanged = !_endsChanged;
  if (!tiebreak && !(own >= 6 && own >= other + 2)) return;
  if (++_setsWon[p_side] == _setsToWin) {
    _winner = p_side;
  } else {
    ++_set;
  }
}

int TennisScore::Server() const {
  if (!IsTiebreak()) return _gameServer;
  // One point, then two each.
  return (PointsInGame() + 1) / 2 % 2 == 0 ? _gameServer : 1 - _gameServer;
}

bool TennisScore::WouldWinGame(int p_side) const {
  TennisScore next = *this;
  next.WinPoint(p_side);
  // A decided game leaves no points behind.
  return !IsOver() && (next.IsOver() || next.PointsInGame() == 0);
}

bool TennisScore::WouldWinSet(int p_side) const {
  TennisScore next = *this;
  next.WinPoint(p_side);
  return next._setsWon[p_side] > _setsWon[p_side];
}

bool TennisScore::WouldWinMatch(int p_side) const {
  TennisScore next = *this;
  next.WinPoint(p_side);
  return !IsOver() && next.IsOver();
}

SampleScore TennisScore::Shown() const {
  SampleScore shown;
  shown.set = _set + 1;
  shown.games = _games;
  shown.tiebreaks = _tiebreaks;
  shown.setsWon = _setsWon;
  shown.server = Server();
  shown.winner = _winner;
  if (IsOver()) return shown;
  shown.isTiebreak = IsTiebreak();
  shown.isMatchPoint = WouldWinMatch(0) || WouldWinMatch(1);
  shown.isSetPoint = WouldWinSet(0) || WouldWinSet(1);
  shown.isBreakPoint = !IsTiebreak() && WouldWinGame(1 - Server());
  if (shown.isMatchPoint || shown.isSetPoint) {
    shown.chance = WouldWinSet(0) ? 0 : 1;
  } else if (shown.isBreakPoint) {
    shown.chance = 1 - Server();
  }
  for (int side : {0, 1}) {
    const int own = _points[side], other = _points[1 - side];
    static constexpr const char* Names[] = {"0", "15", "30", "40"};
    if (IsTiebreak()) {
      shown.points[side] = std::to_string(own);
    } else if (own >= 3 && other >= 3) {
      shown.points[side] = own > other ? "AD" : "40";
    } else {
      // At most 3 here: a fourth point against fewer than three has already won the game.
      shown.points[side] = Names[own];
    }
  }
  return shown;
}

}  // namespace orlax::sample
