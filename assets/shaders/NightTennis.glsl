// A tennis court at night; see Night.glsl.
#include Night
#fragment

const vec3 Felt = vec3(0.79, 0.95, 0.30);

Ground GroundAt(vec2 p) {
  vec2 a = abs(p), pixel = max(fwidth(p), vec2(1e-4));
  float lines = Line(a.x - 5.46, 0.025, pixel.x) * Within(a.y, 11.885, pixel.y);
  lines = max(lines, Line(a.x - 4.09, 0.025, pixel.x) * Within(a.y, 11.885, pixel.y));
  lines = max(lines, Line(a.y - 11.84, 0.05, pixel.y) * Within(a.x, 5.485, pixel.x));
  lines = max(lines, Line(a.y - 6.4, 0.025, pixel.y) * Within(a.x, 4.115, pixel.x));
  lines = max(lines, Line(p.x, 0.025, pixel.x) * Within(a.y, 6.4, pixel.y));
  lines = max(lines, Line(p.x, 0.025, pixel.x) * Within(a.y - 11.785, 0.1, pixel.y));
  float isCourt = Within(p.x, 5.485, pixel.x) * Within(p.y, 11.885, pixel.y);
  return Ground(mix(vec3(0.040, 0.085, 0.205), vec3(0.085, 0.170, 0.395), isCourt), vec4(Ink, lines));
}

// The net
vec4 StandsIn() { return vec4(0.0, 0.0, 1.0, 0.0); }
vec4 StandingAt(vec3 p) {
  float top = 0.914 + 0.156 * pow(clamp(abs(p.x) / 6.4, 0.0, 1.0), 1.4), pixel = max(fwidth(p.y), 1e-4);
  float inside = Within(p.x, 6.4) * clamp((top - p.y) / pixel + 0.5, 0.0, 1.0);
  float tape = max(clamp((p.y - top + 0.065) / pixel + 0.5, 0.0, 1.0), Line(p.x, 0.025));
  return vec4(Ink, inside * max(Threads(p.xy, 0.048, 0.0022) * 0.55, tape * 0.9));
}

vec3 BallGlow() { return Felt; }
vec4 BallAt(vec3 ray) {
  // Turned so that two bends of its seam are seen.
  vec3 x = normalize(vec3(0.6, 0.35, -0.7)), y = normalize(vec3(-0.75, 0.5, -0.4));
  Hit hit = HitBall(ray, mat3(1.0), vec3(1.0));
  vec3 n = vec3(dot(hit.normal, x), dot(hit.normal, y), dot(hit.normal, cross(x, y)));
  vec2 root = sign(n.xy) * pow(abs(n.xy), vec2(1.0 / 3.0));
  float seam = n.z - 1.732 * root.x * root.y / max(dot(root, root), 1e-4);
  float seamPixels = abs(seam) / max(length(vec2(dFdx(seam), dFdy(seam))), 1e-5);
  float onSeam = clamp(0.06 / hit.pixel - seamPixels + 0.5, 0.0, 1.0);
  return vec4(LitBall(mix(Felt, vec3(0.95, 1.0, 0.88), onSeam * 0.8), hit.normal, ray), hit.covered);
}
