// An American football field at night; see Night.glsl.
#include Night
#fragment

const float Yard = 0.9144;

// From the nearest of lines so far apart.
float FromLines(float place, float apart) { return (abs(fract(place / apart + 0.5) - 0.5)) * apart; }

Ground GroundAt(vec2 p) {
  vec2 a = abs(p), pixel = max(fwidth(p), vec2(1e-4));
  float field = Within(p.x, 50.0 * Yard + 0.1, pixel.x);
  float lines = Line(FromLines(p.x, 5.0 * Yard), 0.08, pixel.x) * field * Within(p.y, 24.38, pixel.y);
  float marks = Within(a.y - 3.12, 0.3, pixel.y) + Within(a.y - 23.9, 0.3, pixel.y);
  lines = max(lines, Line(FromLines(p.x, Yard), 0.05, pixel.x) * marks * field);
  lines = max(lines, Line(FromBox(p, vec2(60.0 * Yard + 0.5, 24.88)), 0.5) * 0.8);
  float isDark = clamp((FromLines(p.x, 10.0 * Yard) - 2.5 * Yard) / pixel.x + 0.5, 0.0, 1.0);
  vec3 grass = mix(vec3(0.055, 0.215, 0.140), vec3(0.045, 0.175, 0.120), isDark);
  vec3 ends = p.x < 0.0 ? vec3(0.330, 0.075, 0.110) : vec3(0.080, 0.160, 0.380);
  float isEnd = Within(a.x - 55.0 * Yard, 5.0 * Yard, pixel.x) * Within(p.y, 24.38, pixel.y);
  float inside = Within(p.x, 60.0 * Yard, pixel.x) * Within(p.y, 24.38, pixel.y);
  return Ground(mix(grass * mix(0.7, 1.0, inside), ends, isEnd), vec4(Ink, lines));
}

// The posts that a kick has to pass between
vec4 StandsIn() { return vec4(1.0, 0.0, 0.0, 60.0 * Yard); }
vec4 StandingAt(vec3 p) {
  float posts = Line(abs(p.z) - 2.82, 0.08) * Within(p.y - 6.9, 3.9);
  posts = max(posts, max(Line(p.y - 3.05, 0.08) * Within(p.z, 2.9), Line(p.z, 0.12) * Within(p.y, 3.05)));
  return vec4(vec3(1.25, 0.98, 0.20), posts);
}

vec3 BallGlow() { return vec3(0.62, 0.36, 0.20); }
vec4 BallAt(vec3 ray) {
  mat3 frame = mat3(0.86, 0.20, -0.47, -0.17, 0.98, 0.106, 0.482, -0.011, 0.877);
  Hit hit = HitBall(ray, frame, vec3(1.62, 1.0, 1.0));
  vec3 n = hit.place;
  float pixel = SkinPixel(hit, ray);
  float white = Line(abs(n.x) - 0.70, 0.045, pixel);
  float lace = max(Line(n.z, 0.035, pixel), Line(FromLines(n.x, 0.11), 0.018, pixel) * Within(n.z, 0.13, pixel));
  white = max(white, lace * Within(n.x, 0.34, pixel) * step(0.0, n.y));
  vec3 color = mix(vec3(0.50, 0.25, 0.13), vec3(0.93, 0.93, 0.90), white);
  return vec4(LitBall(color, hit.normal, ray), hit.covered);
}
