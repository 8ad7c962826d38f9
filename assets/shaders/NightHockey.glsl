// An ice rink at night; see Night.glsl.
#include Night
#fragment

const vec3 Red = vec3(0.80, 0.16, 0.22);
const vec3 Blue = vec3(0.10, 0.30, 0.78);
const float Thin = 0.04;

vec4 Over(vec4 below, vec3 color, float share) { return vec4(mix(below.rgb, color, share), max(below.a, share)); }

Ground GroundAt(vec2 p) {
  vec2 a = abs(p);
  float fromBoards = FromBox(p, vec2(30.0, 15.0) - 8.5) - 8.5;
  float ice = Within(fromBoards + 100.0, 100.0);
  vec2 toSpot = vec2(a.x - 20.0, a.y - 7.0), toGoal = vec2(a.x - 26.0, a.y);
  vec4 paint = vec4(Blue, Line(a.x - 7.14, 0.15));
  paint = Over(paint, Blue, Line(length(p) - 4.5, Thin));
  paint = Over(paint, vec3(0.30, 0.58, 0.85), Within(length(toGoal), 1.8) * Within(p.x, 26.0) * 0.8);
  float red = max(Line(p.x, 0.15), Line(toGoal.x, Thin));
  red = max(red, max(Line(length(toSpot) - 4.5, Thin), Within(length(toSpot), 0.3)));
  red = max(red, Line(length(toGoal) - 1.8, Thin) * Within(p.x, 26.0));
  red = max(red, Within(length(a - vec2(5.64, 7.0)), 0.3));
  paint = Over(paint, Red, red);
  paint = Over(paint, Blue, Within(length(p), 0.3));
  paint.a *= ice;
  paint = Over(paint, Ink, Line(fromBoards - 0.1, 0.1));
  return Ground(mix(vec3(0.040, 0.080, 0.190), vec3(0.330, 0.450, 0.640), ice), paint);
}

// A goal
vec4 StandsIn() { return vec4(1.0, 0.0, 0.0, 26.0); }
vec4 StandingAt(vec3 p) {
  float frame = max(Line(abs(p.z) - 0.945, 0.03) * Within(p.y, 1.25), Line(p.y - 1.22, 0.03) * Within(p.z, 0.97));
  float net = Threads(p.zy, 0.06, 0.004) * Within(p.z, 0.93) * Within(p.y, 1.2);
  return vec4(mix(Ink, vec3(1.1, 0.20, 0.26), frame), max(frame, net * 0.6));
}

vec3 BallGlow() { return vec3(0.7, 0.95, 1.3); }  // or it would be lost in the dark
// A puck lies flat: the nearer one of its upper side and its edge.
vec4 BallAt(vec3 ray) {
  const float high = 0.34;
  float radius = max(_Ball.w, 1e-3);
  vec3 from = (_Camera.xyz - _Ball.xyz) / radius;
  float pixel = max(length(from) * tan(radians(_Camera.w) * 0.5) * 2.0 * view_screen.w, 1e-5);
  vec3 above = from + ray * ((high - from.y) / min(ray.y, -1e-4));
  float onTop = clamp((1.0 - length(above.xz)) / (pixel / max(-ray.y, 0.1)) + 0.5, 0.0, 1.0);
  float a = dot(ray.xz, ray.xz), b = dot(from.xz, ray.xz) / a, nearest = dot(from.xz, from.xz) - b * b * a;
  vec3 aside = from + ray * (-b - sqrt(max(1.0 - nearest, 0.0) / a));
  float onEdge = clamp((1.0 - sqrt(max(nearest, 0.0))) / pixel + 0.5, 0.0, 1.0) * Within(aside.y, high, pixel);
  vec3 rubber = vec3(0.085, 0.095, 0.125);
  vec3 top = rubber * 1.5 + 0.16 * smoothstep(0.86, 0.97, length(above.xz)) + 0.05 * smoothstep(0.4, -0.9, above.x);
  vec3 edge = LitBall(rubber * (1.5 + 0.5 * sin(atan(aside.z, aside.x) * 60.0)), vec3(aside.x, 0.0, aside.z), ray);
  bool isThere = _Ball.w > 0.0;
  return vec4(mix(edge, top, onTop), isThere ? max(onTop, onEdge) : 0.0);
}
