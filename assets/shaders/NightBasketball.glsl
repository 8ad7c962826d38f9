// A basketball court at night; see Night.glsl.
#include Night
#fragment

const float HalfLine = 0.035;

Ground GroundAt(vec2 p) {
  vec2 a = abs(p);
  float court = Within(p.x, 14.0) * Within(p.y, 7.5);
  float lines = Line(FromBox(p, vec2(14.03, 7.53)), HalfLine);
  lines = max(lines, Line(p.x, HalfLine) * Within(p.y, 7.5));
  lines = max(lines, Line(length(p) - 1.77, HalfLine));
  lines = max(lines, Line(FromBox(vec2(a.x - 11.1, a.y), vec2(2.9, 2.42)), HalfLine));
  lines = max(lines, Line(length(vec2(a.x - 8.2, a.y)) - 1.77, HalfLine) * Within(p.x, 8.2));
  float toBasket = length(vec2(a.x - 12.425, a.y));
  lines = max(lines, Line(a.x > 11.0 ? a.y - 6.57 : toBasket - 6.72, HalfLine) * court);
  lines = max(lines, Line(toBasket - 1.25, HalfLine) * Within(p.x, 12.425));
  // Boards of wood, each a little different from those beside it
  vec2 plank = vec2(floor(p.y / 0.14), 0.0);
  plank.y = floor(p.x / 1.9 + fract(plank.x * 0.37) * 3.0);
  float shade = fract(sin(dot(plank, vec2(12.99, 78.23))) * 437.58) - 0.5;
  shade *= clamp(0.07 / max(fwidth(p.y), 1e-4), 0.0, 1.0);
  vec3 wood = vec3(0.400, 0.245, 0.150) * (1.0 + 0.16 * shade);
  float painted = max(Within(length(p), 1.8), Within(a.x - 11.1, 2.9) * Within(p.y, 2.45));
  vec3 inside = mix(wood, vec3(0.075, 0.150, 0.350), painted);
  return Ground(mix(vec3(0.040, 0.080, 0.190), inside, court), vec4(Ink, lines));
}

// A basket
vec4 StandsIn() { return vec4(1.0, 0.0, 0.0, 12.8); }
vec4 StandingAt(vec3 p) {
  float board = max(Line(FromBox(p.zy - vec2(0.0, 3.425), vec2(0.9, 0.525)), 0.03),
                    Line(FromBox(p.zy - vec2(0.0, 3.275), vec2(0.295, 0.225)), 0.025));
  float below = clamp((3.05 - p.y) / 0.42, 0.0, 1.0), wide = 0.225 * (1.0 - 0.42 * below);
  float net = Threads(mat2(0.7071, 0.7071, -0.7071, 0.7071) * vec2(p.z / wide * 0.225, p.y), 0.09, 0.008);
  net *= Within(p.z, wide) * Within(p.y - 2.84, 0.21);
  float ring = Line(p.y - 3.05, 0.022) * Within(p.z, 0.25);
  vec3 color = mix(Ink, vec3(1.25, 0.45, 0.16), ring);
  return vec4(color, max(max(board, ring), net * 0.7));
}

vec3 BallGlow() { return vec3(0.90, 0.42, 0.16); }
vec4 BallAt(vec3 ray) {
  mat3 frame = mat3(0.80, 0.36, 0.48, -0.60, 0.48, 0.64, 0.0, -0.80, 0.60);
  Hit hit = HitBall(ray, frame, vec3(1.0));
  vec3 n = hit.place;
  float seams = min(min(abs(n.x), abs(n.y)), abs(length(vec2(abs(n.x) - 1.02, n.y * 0.82)) - 0.62));
  float onSeam = clamp((0.028 - seams) / SkinPixel(hit, ray) + 0.5, 0.0, 1.0);
  vec3 color = mix(vec3(0.95, 0.43, 0.15), vec3(0.10, 0.06, 0.06), onSeam);
  return vec4(LitBall(color, hit.normal, ray), hit.covered);
}
