// A football pitch at night; see Night.glsl.
#include Night
#fragment

const float HalfLine = 0.07;

Ground GroundAt(vec2 p) {
  vec2 a = abs(p);
  float lines = Line(FromBox(p, vec2(52.43, 33.93)), HalfLine);
  lines = max(lines, Line(p.x, HalfLine) * Within(p.y, 34.0));
  lines = max(lines, Line(length(p) - 9.08, HalfLine));
  vec2 fromSpot = vec2(a.x - 41.5, a.y);
  lines = max(lines, Line(length(fromSpot) - 9.08, HalfLine) * Within(p.x, 36.0));
  lines = max(lines, Line(FromBox(vec2(a.x - 44.2, a.y), vec2(8.23, 20.09)), HalfLine));
  lines = max(lines, Line(FromBox(vec2(a.x - 49.7, a.y), vec2(2.73, 9.09)), HalfLine));
  lines = max(lines, Within(min(length(p), length(fromSpot)), 0.11));
  lines = max(lines, Line(length(a - vec2(52.5, 34.0)) - 0.93, HalfLine) * Within(a.x, 52.5) * Within(a.y, 34.0));
  // The mower has gone to and fro.
  float stripe = abs(fract(p.x / 10.5) - 0.5) * 10.5 - 2.625;
  float isDark = clamp(stripe / max(fwidth(p.x), 1e-4) + 0.5, 0.0, 1.0);
  vec3 grass = mix(vec3(0.050, 0.225, 0.170), vec3(0.040, 0.180, 0.145), isDark);
  return Ground(grass * mix(0.7, 1.0, Within(p.x, 52.5) * Within(p.y, 34.0)), vec4(Ink, lines));
}

// A goal
vec4 StandsIn() { return vec4(1.0, 0.0, 0.0, 52.5); }
vec4 StandingAt(vec3 p) {
  float frame = max(Line(abs(p.z) - 3.72, 0.06) * Within(p.y, 2.56), Line(p.y - 2.5, 0.06) * Within(p.z, 3.78));
  float net = Threads(p.zy, 0.14, 0.006) * Within(p.z, 3.7) * Within(p.y, 2.5);
  return vec4(Ink, max(frame, net * 0.5));
}

vec3 BallGlow() { return vec3(0.55, 0.65, 0.75); }
vec4 BallAt(vec3 ray) {
  mat3 frame = mat3(0.80, 0.36, 0.48, -0.60, 0.48, 0.64, 0.0, -0.80, 0.60);
  Hit hit = HitBall(ray, frame, vec3(1.0));
  // Twelve black patches of five sides and twenty white ones of six: whose middle is nearest, by how far out each lies.
  const float g = 1.618034;
  vec3 n = abs(hit.place);
  float black = max(dot(n, vec3(0.0, 1.0, g)), max(dot(n, vec3(1.0, g, 0.0)), dot(n, vec3(g, 0.0, 1.0)))) / 1.902113;
  float white = max(n.x + n.y + n.z, max(dot(n, vec3(1.0 / g, 0.0, g)), max(dot(n, vec3(g, 1.0 / g, 0.0)),
                                                                            dot(n, vec3(0.0, g, 1.0 / g))))) / 1.732051;
  float patch5 = clamp((black / 2.32744 - white / 2.26728) * 3.5 / SkinPixel(hit, ray) + 0.5, 0.0, 1.0);
  return vec4(LitBall(mix(vec3(0.90, 0.94, 1.0), vec3(0.05, 0.07, 0.12), patch5), hit.normal, ray), hit.covered);
}
