/*
 * Carries out the maths that the engine's headers declare: rounding, damped motion, rotations,
 * matrices and colours from text. Rotations are built as unit quaternions; a matrix takes its
 * three axes from one and keeps element (row, column) at m[column * 4 + row]. The functions share
 * no state; the spring's speed lives with the caller and has to come back at the next step. Input
 * without a direction, such as a zero axis, yields zero or the identity, which callers can't tell
 * from a true result.
 */
#include <array>
#include <cctype>
#include <cmath>
#include <limits>
#include <string>
#include <utility>

#include "engine/core/Number.h"
#include "engine/maths/Color.h"
#include "engine/maths/Matrix4.h"

namespace orlax {

int RoundToInt(double p_value) {
  // Comparisons with a not-a-number are false, so it would pass both limits below and reach a cast
  // that is undefined for it.
  if (std::isnan(p_value)) return 0;
  const double rounded = std::nearbyint(p_value);
  // The limits are checked before the cast, since casting a double that int can't hold is
  // undefined.
  if (rounded <= std::numeric_limits<int>::min()) return std::numeric_limits<int>::min();
  if (rounded >= std::numeric_limits<int>::max()) return std::numeric_limits<int>::max();
  return static_cast<int>(rounded);
}

namespace {

// One step of a critically damped spring, by the usual rational approximation of its exponential.
template <class V>
V DampStep(V p_current, V p_target, V& p_speed, float p_smoothTime, float p_deltaTime) {
  if (p_deltaTime <= 0.0f) return p_current;
  // The lower bound keeps a smooth time of 0 from dividing by zero; omega is then 20000 and the
  // value nearly jumps to the target.
  const float omega = 2.0f / std::max(0.0001f, p_smoothTime);
  const float x = omega * p_deltaTime;
  // Stands for e to the power of -x. For x = 1 it is 1 / 2.715 = 0.368, as the true value. It
  // stays between 0 and 1 for any positive x, so long frames don't make the spring explode.
  const float decay = 1.0f / (1.0f + x + 0.48f * x * x + 0.235f * x * x * x);
  const V change = p_current - p_target;
  // Needs the old speed, so it must come before the speed is overwritten. The target counts as
  // zero here, and change is the distance from it.
  const V pull = (p_speed + change * omega) * p_deltaTime;
  p_speed = (p_speed - pull * omega) * decay;
  return p_target + (change + pull) * decay;
}

}  // namespace

float SmoothDamp(float p_current, float p_target, float& p_speed, float p_smoothTime, float p_deltaTime) {
  const float next = DampStep(p_current, p_target, p_speed, p_smoothTime, p_deltaTime);
  // Going up, both sides are true once next lies beyond the target; going down, both are false.
  // From 0 to 10 with next = 10.2 it gives 10 and stops.
  if ((p_target > p_current) == (next > p_target)) {  // never past the target
    // With no time passed and the value already on the target this branch is taken too, and the
    // speed must survive such a call.
    if (p_deltaTime > 0.0f) p_speed = 0.0f;
    return p_target;
  }
  return next;
}

Vector3 SmoothDamp(Vector3 p_current, Vector3 p_target, Vector3& p_speed, float p_smoothTime, float p_deltaTime) {
  const Vector3 next = DampStep(p_current, p_target, p_speed, p_smoothTime, p_deltaTime);
  // Positive when the step ends beyond the target, seen along the way to it. With no time passed
  // next is p_current and the product can't be positive, so the speed is kept without a check of
  // its own.
  if (Dot(p_target - p_current, next - p_target) > 0.0f) {
    p_speed = {};
    return p_target;
  }
  return next;
}

Vector3 Project(Vector3 p_vector, Vector3 p_onto) {
  const float squared = p_onto.SquaredLength();
  // Dividing by the squared length lets p_onto have any length: (3, 4, 0) onto (2, 0, 0) is (2, 0,
  // 0) * 6 / 4 = (3, 0, 0).
  return squared < 1e-15f ? Vector3() : p_onto * (Dot(p_vector, p_onto) / squared);
}

float Angle(Vector3 p_from, Vector3 p_to) {
  const float lengths = std::sqrt(p_from.SquaredLength() * p_to.SquaredLength());
  if (lengths < 1e-15f) return 0.0f;
  // Rounding can push the cosine of parallel vectors slightly above 1, where acos gives a
  // not-a-number. The result lies within 0 and 180 and has no sign.
  return std::acos(std::clamp(Dot(p_from, p_to) / lengths, -1.0f, 1.0f)) * RadiansToDegrees;
}

Quaternion Quaternion::Normalised() const {
  const float length = std::sqrt(x * x + y * y + z * z + w * w);
  return length < 1e-12f ? Quaternion() : Quaternion{x / length, y / length, z / length, w / length};
}

Quaternion Quaternion::AngleAxis(float p_degrees, Vector3 p_axis) {
  const Vector3 axis = p_axis.Normalised();
  if (axis.SquaredLength() == 0.0f) return {};
  // A quaternion holds half the angle, as it acts on a vector twice. 90 degrees about y give (0,
  // 0.707, 0, 0.707).
  const float half = p_degrees * DegreesToRadians * 0.5f;
  const float s = std::sin(half);
  return {axis.x * s, axis.y * s, axis.z * s, std::cos(half)};
}

Quaternion Quaternion::Euler(Vector3 p_degrees) {
  // EulerAngles takes the angles apart by this same order; changing one means changing the other.
  return AngleAxis(p_degrees.y, Vector3::Up()) * AngleAxis(p_degrees.x, Vector3::Right()) *
         AngleAxis(p_degrees.z, Vector3::Forward());
}

namespace {

// The axes must be at right angles and of length 1. Each branch works out one large component from
// the diagonal and divides by s, which is four times that component, to get the rest. Choosing a
// large one keeps s well away from zero. A half turn about y has r.x = -1, u.y = 1 and f.z = -1,
// takes the third branch with s = 4 and gives (0, 1, 0, 0).
Quaternion FromAxes(Vector3 r, Vector3 u, Vector3 f) {
  // Rows and columns of the rotation matrix whose columns are the three axes.
  const float trace = r.x + u.y + f.z;
  if (trace > 0.0f) {
    const float s = std::sqrt(trace + 1.0f) * 2.0f;
    return {(u.z - f.y) / s, (f.x - r.z) / s, (r.y - u.x) / s, 0.25f * s};
  }
  if (r.x > u.y && r.x > f.z) {
    const float s = std::sqrt(1.0f + r.x - u.y - f.z) * 2.0f;
    return {0.25f * s, (u.x + r.y) / s, (f.x + r.z) / s, (u.z - f.y) / s};
  }
  if (u.y > f.z) {
    const float s = std::sqrt(1.0f + u.y - r.x - f.z) * 2.0f;
    return {(u.x + r.y) / s, 0.25f * s, (f.y + u.z) / s, (f.x - r.z) / s};
  }
  const float s = std::sqrt(1.0f + f.z - r.x - u.y) * 2.0f;
  return {(f.x + r.z) / s, (f.y + u.z) / s, 0.25f * s, (r.y - u.x) / s};
}

}  // namespace

Quaternion Quaternion::LookRotation(Vector3 p_forward, Vector3 p_up) {
  const Vector3 forward = p_forward.Normalised();
  if (forward.SquaredLength() == 0.0f) return {};
  Vector3 right = Cross(p_up, forward).Normalised();
  // No right axis can be found when p_up is zero or runs along the forward direction. The roll is
  // then left to the shortest turn.
  if (right.SquaredLength() == 0.0f) return FromTo(Vector3::Forward(), forward);
  // Up is worked out anew, since p_up need not be at a right angle to forward, and FromAxes relies
  // on that.
  return FromAxes(right, Cross(forward, right), forward).Normalised();
}

Quaternion Quaternion::FromTo(Vector3 p_from, Vector3 p_to) {
  const Vector3 from = p_from.Normalised();
  const Vector3 to = p_to.Normalised();
  if (from.SquaredLength() == 0.0f || to.SquaredLength() == 0.0f) return {};
  const float dot = Dot(from, to);
  // Here the cross product and 1 + dot both shrink to nothing, and the formula below would have no
  // axis left.
  if (dot < -0.999999f) {  // opposite: any axis at a right angle serves
    Vector3 axis = Cross(Vector3::Right(), from);
    // The first try vanishes when from runs along x; up is then at a right angle to it.
    if (axis.SquaredLength() < 1e-6f) axis = Cross(Vector3::Up(), from);
    return AngleAxis(180.0f, axis);
  }
  const Vector3 axis = Cross(from, to);
  // The cross product has the length sin(a) and w is 1 + cos(a); normalising turns them into sin(a
  // / 2) and cos(a / 2) without any trigonometry. At 90 degrees both are 1 and become 0.707.
  return Quaternion{axis.x, axis.y, axis.z, 1.0f + dot}.Normalised();
}

Vector3 Quaternion::EulerAngles() const {
  const Vector3 f = Forward();
  // Roll doesn't move the forward axis and heading doesn't change its height, so its y is minus
  // the sine of the pitch. The clamp keeps rounding from leaving the range of asin.
  const float sine = std::clamp(-f.y, -1.0f, 1.0f);
  Vector3 angles;
  angles.x = std::asin(sine) * RadiansToDegrees;
  if (std::abs(sine) > 0.99999f) {  // straight up or down: heading and roll are one, so the roll is none
    const Vector3 r = Right();
    // Forward has almost no x and z left to read a heading from, but the right axis still lies
    // level.
    angles.y = std::atan2(-r.z, r.x) * RadiansToDegrees;
  } else {
    angles.y = std::atan2(f.x, f.z) * RadiansToDegrees;
    angles.z = std::atan2(Right().y, Up().y) * RadiansToDegrees;
  }
  const auto wrap = [](float p_angle) {
    const float wrapped = Repeat(p_angle, 360.0f);
    // A tiny negative angle plus 360 rounds to 360 itself, which the promised range excludes.
    return wrapped >= 360.0f ? 0.0f : wrapped;
  };
  return {wrap(angles.x), wrap(angles.y), wrap(angles.z)};
}

namespace {
float Dot(const Quaternion& a, const Quaternion& b) {
  return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
}
Quaternion Blend(const Quaternion& a, float p_a, const Quaternion& b, float p_b) {
  return Quaternion{a.x * p_a + b.x * p_b, a.y * p_a + b.y * p_b, a.z * p_a + b.z * p_b, a.w * p_a + b.w * p_b}
      .Normalised();
}
}  // namespace

float Angle(const Quaternion& p_from, const Quaternion& p_to) {
  const Quaternion turn = p_from.Inverse() * p_to;  // its cosine alone can't tell small angles from none
  // The absolute w treats a quaternion and its negative as the same rotation, so the result is at
  // most 180.
  return std::atan2(std::hypot(turn.x, turn.y, turn.z), std::abs(turn.w)) * 2.0f * RadiansToDegrees;
}

Quaternion Lerp(const Quaternion& p_from, const Quaternion& p_to, float p_share) {
  const float t = Clamp01(p_share);
  // Both signs of a quaternion are the same rotation. A negative product means the long way round,
  // and the negative weight turns p_to over.
  return Blend(p_from, 1.0f - t, p_to, Dot(p_from, p_to) < 0.0f ? -t : t);
}

Quaternion Slerp(const Quaternion& p_from, const Quaternion& p_to, float p_share) {
  const float dot = Dot(p_from, p_to);
  // Below about 3.6 degrees of turn the sine under scale nears zero, and the linear blend is as
  // good. This also catches a product that rounding has lifted above 1, which acos can't take.
  if (std::abs(dot) > 0.9995f) return Lerp(p_from, p_to, p_share);
  const float t = Clamp01(p_share);
  const float angle = std::acos(std::abs(dot));
  const float scale = 1.0f / std::sin(angle);
  return Blend(p_from, std::sin((1.0f - t) * angle) * scale, p_to,
               std::sin(t * angle) * scale * (dot < 0.0f ? -1.0f : 1.0f));
}

Matrix4 Matrix4::Placement(Vector3 p_position, const Quaternion& p_rotation, Vector3 p_scale) {
  const Vector3 r = p_rotation.Right() * p_scale.x;
  const Vector3 u = p_rotation.Up() * p_scale.y;
  const Vector3 f = p_rotation.Forward() * p_scale.z;
  // The columns are the scaled axes and then the position, so a point is scaled first, then
  // turned, then moved.
  return {{r.x, r.y, r.z, 0, u.x, u.y, u.z, 0, f.x, f.y, f.z, 0, p_position.x, p_position.y, p_position.z, 1}};
}

Matrix4 Matrix4::Perspective(float p_fieldOfView, float p_aspect, float p_near, float p_far) {
  const float height = 1.0f / std::tan(p_fieldOfView * DegreesToRadians * 0.5f);
  const float depth = p_far - p_near;
  // The 1 copies z into w, so that the later division shrinks what is far. With near 1 and far 3
  // the depth terms are 2 and -3: z = 1 gives -1 / 1 = -1, and z = 3 gives 3 / 3 = 1. Near and far
  // must differ.
  return {{height / p_aspect, 0, 0, 0, 0, height, 0, 0, 0, 0, (p_far + p_near) / depth, 1, 0, 0,
           -2.0f * p_far * p_near / depth, 0}};
}

Matrix4 Matrix4::Orthographic(float p_left, float p_right, float p_bottom, float p_top, float p_near, float p_far) {
  const float width = p_right - p_left;
  const float height = p_top - p_bottom;
  const float depth = p_far - p_near;
  // The last row stays (0, 0, 0, 1), so w remains 1. From left 0 to right 800, x = 200 lands at
  // 0.5 - 1 = -0.5.
  return {{2 / width, 0, 0, 0, 0, 2 / height, 0, 0, 0, 0, 2 / depth, 0, -(p_right + p_left) / width,
           -(p_top + p_bottom) / height, -(p_far + p_near) / depth, 1}};
}

Matrix4 Matrix4::operator*(const Matrix4& p_other) const {
  Matrix4 result;
  for (int column = 0; column < 4; ++column) {
    for (int row = 0; row < 4; ++row) {
      float sum = 0;
      // Row of this matrix times column of the other one; p_other therefore acts on a point first.
      for (int k = 0; k < 4; ++k) sum += m[k * 4 + row] * p_other.m[column * 4 + k];
      result.m[column * 4 + row] = sum;
    }
  }
  return result;
}

Vector4 Matrix4::operator*(Vector4 v) const {
  return {m[0] * v.x + m[4] * v.y + m[8] * v.z + m[12] * v.w, m[1] * v.x + m[5] * v.y + m[9] * v.z + m[13] * v.w,
          m[2] * v.x + m[6] * v.y + m[10] * v.z + m[14] * v.w, m[3] * v.x + m[7] * v.y + m[11] * v.z + m[15] * v.w};
}

Vector3 Matrix4::Project(Vector3 p_point) const {
  const Vector4 v = *this * Vector4{p_point.x, p_point.y, p_point.z, 1};
  // Avoids a division by zero. A negative w is kept, so a point behind a perspective view comes
  // out with x and y mirrored, and the caller has to notice it.
  const float w = std::abs(v.w) < 1e-12f ? 1e-12f : v.w;
  return {v.x / w, v.y / w, v.z / w};
}

Bounds Matrix4::Box(const Bounds& p_box) const {
  const Vector3 e = p_box.extents;
  const auto reach = [&](std::size_t p_row) {
    // Absolute values pick the corner that reaches farthest along this axis. Extents (1, 1, 0)
    // turned by 45 degrees about z reach 0.707 + 0.707 = 1.414 in x and y.
    return std::abs(m[p_row]) * e.x + std::abs(m[p_row + 4]) * e.y + std::abs(m[p_row + 8]) * e.z;
  };
  return {Point(p_box.centre), {reach(0), reach(1), reach(2)}};
}

float Matrix4::Determinant3() const {
  // The fourth row and column don't count. A scale of (-1, 2, 3) gives -6.
  return m[0] * (m[5] * m[10] - m[6] * m[9]) - m[4] * (m[1] * m[10] - m[2] * m[9]) + m[8] * (m[1] * m[6] - m[2] * m[5]);
}

Matrix4 Matrix4::Inverse() const {
  // Gauss and Jordan on the columns, with the largest pivot of each row.
  std::array<double, 16> a;
  for (int i = 0; i < 16; ++i) a[i] = m[i];
  std::array<double, 16> b{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};
  for (int row = 0; row < 4; ++row) {
    int pivot = row;
    // Columns before this one already hold their pivots and must stay as they are.
    for (int column = row + 1; column < 4; ++column) {
      if (std::abs(a[column * 4 + row]) > std::abs(a[pivot * 4 + row])) pivot = column;
    }
    const double value = a[pivot * 4 + row];
    // A matrix that flattens space ends here with the identity, so callers get no sign of failure.
    if (std::abs(value) < 1e-20) return {};
    for (int k = 0; k < 4; ++k) {
      std::swap(a[pivot * 4 + k], a[row * 4 + k]);
      std::swap(b[pivot * 4 + k], b[row * 4 + k]);
      a[row * 4 + k] /= value;
      b[row * 4 + k] /= value;
    }
    for (int column = 0; column < 4; ++column) {
      if (column == row) continue;
      // Copied first, because the loop sets this very element to zero while later elements still
      // need it.
      const double factor = a[column * 4 + row];
      for (int k = 0; k < 4; ++k) {
        a[column * 4 + k] -= factor * a[row * 4 + k];
        b[column * 4 + k] -= factor * b[row * 4 + k];
      }
    }
  }
  Matrix4 result;
  for (int i = 0; i < 16; ++i) result.m[i] = static_cast<float>(b[i]);
  return result;
}

std::optional<Color> Color::FromHtml(std::string_view p_text) {
  // Names must be in lower case, since the text is lowered before it is compared.
  static constexpr std::array<std::pair<std::string_view, unsigned>, 22> names{{
      {"black", 0x000000},     {"white", 0xffffff},   {"red", 0xff0000},     {"green", 0x008000}, {"blue", 0x0000ff},
      {"yellow", 0xffff00},    {"orange", 0xffa500},  {"purple", 0x800080},  {"lime", 0x00ff00},  {"cyan", 0x00ffff},
      {"aqua", 0x00ffff},      {"magenta", 0xff00ff}, {"fuchsia", 0xff00ff}, {"grey", 0x808080},  {"gray", 0x808080},
      {"silver", 0xc0c0c0},    {"maroon", 0x800000},  {"olive", 0x808000},   {"teal", 0x008080},  {"navy", 0x000080},
      {"lightblue", 0xadd8e6}, {"brown", 0xa52a2a},
  }};
  if (p_text.empty()) return std::nullopt;
  if (p_text.front() != '#') {
    std::string lower(p_text);
    // tolower is undefined for negative values, which a plain char beyond ASCII may have.
    for (char& c : lower) c = static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
    for (const auto& [name, rgb] : names) {
      if (name == lower) return Hex(rgb);
    }
    return std::nullopt;
  }
  std::string digits(p_text.substr(1));
  if (digits.size() == 3 || digits.size() == 4) {
    std::string twice;
    // Short forms double each digit: "#f80" becomes "ff8800", and the next step adds "ff" for
    // opaque.
    for (const char c : digits) twice.append(2, c);
    digits = twice;
  }
  if (digits.size() == 6) digits += "ff";
  const auto value = NumberFromText<unsigned>(digits, 16);
  // Demanding eight digits after the filling up refuses other lengths, such as five or seven.
  if (digits.size() != 8 || !value) return std::nullopt;
  // The lowest byte is the alpha: "#ff000080" gives the colour ff0000 and 128 / 255 = 0.502.
  return Hex(*value >> 8, static_cast<float>(*value & 255) / 255.0f);
}

}  // namespace orlax
