/*
 * Reads an icon's path, written as in SVG, into straight lines. Read goes through the text once
 * and picks the commands; Step takes the arguments of one command and moves the pen. Curves and
 * arcs are split into short lines, and all of them end in LineTo, which alone converts from the
 * grid with y down to shares with y up. Commands other than M, L, H, V, Z, C, S and A, in either
 * case, raise FormatError.
 */
#include "engine/text/IconShape.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <cstdlib>
#include <string>
#include <utility>

#include "engine/core/Error.h"

namespace orlax {

namespace {

class PathReader {
 public:
  explicit PathReader(const char* p_path) : _path(p_path), _at(p_path) {}

  std::vector<FontFile::Line> Read() {
    // A number where a command could stand repeats the last command, so "L1 1 2 2" draws two
    // lines.
    for (SkipBlanks(); *_at; SkipBlanks()) {
      if (std::isalpha(static_cast<unsigned char>(*_at))) {
        _command = *_at++;
      } else if (_command == 'M' || _command == 'm') {
        _command = _command == 'M' ? 'L' : 'l';  // further points of a move are lines
      }
      Step();
    }
    // Moves the lines out, so a reader serves for one call.
    return std::move(_lines);
  }

 private:
  [[noreturn]] void Fail() const {
    throw FormatError("the icon \"" + std::string(_path) + "\" can't be read at " + std::to_string(_at - _path));
  }

  void SkipBlanks() {
    while (*_at == ' ' || *_at == ',') ++_at;
  }

  float Number() {
    SkipBlanks();
    char* end = nullptr;
    // Stops at the first character that can't belong to the number, so "5-3" reads as 5 and then
    // -3.
    const float number = std::strtof(_at, &end);
    if (end == _at) Fail();
    _at = end;
    return number;
  }

  bool Flag() {  // may stand against the next number
    SkipBlanks();
    if (*_at != '0' && *_at != '1') Fail();
    // Takes a single digit, so in "013" the flags are 0 and 1, and 3 is left for the point.
    return *_at++ == '1';
  }

  bool IsRelative() const { return _command >= 'a'; }
  // The pen stays put until a command draws, so all points of a relative curve count from the
  // curve's start.
  Vector2 Point() {
    const float x = Number();
    const Vector2 point{x, Number()};
    return IsRelative() ? _pen + point : point;
  }

  void Step() {
    // Taken away at each step, so that only a curve directly before an S lends it its handle.
    const Vector2 handle = std::exchange(_handle, {});
    const bool hadHandle = std::exchange(_hasHandle, false);
    switch (std::toupper(_command)) {
      case 'M':
        _pen = _start = Point();
        break;
      case 'L':
        LineTo(Point());
        break;
      case 'H':
        LineTo({Number() + (IsRelative() ? _pen.x : 0), _pen.y});
        break;
      case 'V':
        LineTo({_pen.x, Number() + (IsRelative() ? _pen.y : 0)});
        break;
      case 'Z':
        LineTo(_start);
        // Only a letter may follow; a number would now fail as an unknown command.
        _command = 0;
        break;
      case 'C': {
        // Read one by one into variables, since the order in which a call's arguments are
        // evaluated isn't fixed.
        const Vector2 first = Point();
        const Vector2 second = Point();
        CurveTo(first, second, Point());
        break;
      }
      case 'S': {  // goes on as the curve before ended
        // The last handle mirrored at the pen: with the pen at (10, 10) and the handle at (8, 6)
        // it is (12, 14). Without a curve before, it is the pen itself.
        const Vector2 first = hadHandle ? _pen * 2 - handle : _pen;
        const Vector2 second = Point();
        CurveTo(first, second, Point());
        break;
      }
      case 'A': {
        const Vector2 radii{Number(), Number()};
        if (Number() != 0) Fail();  // turned ellipses
        const bool isLarge = Flag();
        const bool isClockwise = Flag();
        ArcTo(radii, isLarge, isClockwise, Point());
        break;
      }
      default:
        Fail();
    }
  }

  void LineTo(Vector2 p_end) {
    const auto place = [](Vector2 p_point) {
      // The point (12, 5) becomes (0.5, 0.79). The pen itself stays in grid units.
      return Vector2{p_point.x / IconShape::Grid, 1 - p_point.y / IconShape::Grid};
    };
    _lines.push_back({place(_pen), place(p_end)});
    _pen = p_end;
  }

  void CurveTo(Vector2 p_first, Vector2 p_second, Vector2 p_end) {
    constexpr int Steps = 12;
    const Vector2 start = _pen;
    for (int i = 1; i <= Steps; ++i) {
      const float t = static_cast<float>(i) / Steps, u = 1 - t;
      LineTo(start * (u * u * u) + p_first * (3 * u * u * t) + p_second * (3 * u * t * t) + p_end * (t * t * t));
    }
    _handle = p_second;
    _hasHandle = true;
  }

  // Divides by the radii, which makes the ellipse a unit circle, finds the centre and the angles
  // there, and multiplies each point back.
  void ArcTo(Vector2 p_radii, bool p_isLarge, bool p_isClockwise, Vector2 p_end) {
    if (p_radii.x <= 0 || p_radii.y <= 0) return LineTo(p_end);
    // On the unit circle the middle lies beside the chord's middle.
    const Vector2 toCircle{1 / p_radii.x, 1 / p_radii.y};
    const Vector2 from = _pen * toCircle, to = p_end * toCircle;
    const Vector2 half = (to - from) * 0.5f;
    // The square of half the chord, kept above zero for the division when both ends coincide.
    const float chord = std::max(half.SquaredLength(), 1e-9f);
    // How far the centre lies from the chord's middle, in half chords. For a half chord of 0.6 it
    // is 1.33, so 0.8 away. The flags choose the side; ends too far apart give 0.
    const float aside = std::sqrt(std::max(0.0f, 1 / chord - 1)) * (p_isLarge == p_isClockwise ? 1.0f : -1.0f);
    const Vector2 centre = from + half + Vector2{half.y, -half.x} * aside;
    const float size = std::max(1.0f, std::sqrt(chord));  // too small radii grow
    const float start = std::atan2(from.y - centre.y, from.x - centre.x);
    float turn = std::atan2(to.y - centre.y, to.x - centre.x) - start;
    // With y down, growing angles run clockwise. From 3 to -3 radians the turn is -6, which
    // becomes 0.28.
    if (p_isClockwise && turn < 0) turn += 2 * Pi;
    if (!p_isClockwise && turn > 0) turn -= 2 * Pi;
    // At most a sixteenth of a half turn each, so about 8 lines for a quarter circle.
    const int steps = std::max(2, static_cast<int>(std::ceil(std::abs(turn) / (Pi / 16))));
    for (int i = 1; i < steps; ++i) {
      const float angle = start + turn * static_cast<float>(i) / static_cast<float>(steps);
      LineTo((centre + Vector2{std::cos(angle), std::sin(angle)} * size) * p_radii);
    }
    // Ends on the given point itself, so that rounding leaves no gap before the next command.
    LineTo(p_end);
  }

  const char* _path;
  const char* _at;
  char _command = 0;
  Vector2 _pen;
  Vector2 _start;
  Vector2 _handle;  // the last curve's second one
  bool _hasHandle = false;
  std::vector<FontFile::Line> _lines;
};

}  // namespace

// The path must not be null, which it is in a default IconShape. An empty one gives no lines.
std::vector<FontFile::Line> LinesOf(const IconShape& p_icon) {
  return PathReader(p_icon.path).Read();
}

}  // namespace orlax
