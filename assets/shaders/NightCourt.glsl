// A tennis court at night, as the ground of a whole screen: one pool of light, and a ball where it tells something.
// Across the court lies x, along it z, in metres; the net stands at z = 0.
#draw blend=alpha cull=none depth-test=off depth-write=off queue=overlay
uniform vec4 _Camera = vec4(0.0, 12.0, -22.0, 30.0);  // place, and vertical angle of view in degrees
uniform vec4 _Target = vec4(0.0, 0.0, 0.0, 0.0);      // what it looks at, and the turn of the head in degrees
uniform vec4 _Shift = vec4(0.0);  // of the picture, in halves of its height; how dark its left side is; with a net if 1
uniform vec4 _Ball = vec4(0.0);                       // place and radius; none with radius 0
uniform vec4 _Light = vec4(0.0, 0.0, 7.0, 1.0);       // middle, radius and strength of the pool
uniform vec4 _Color = vec4(1.0);

#vertex
out vec2 v_place;  // from the screen's middle, in halves of its height; turned round with the writing
out float v_alpha;
void main() {
  v_alpha = a_color.a;
  v_place = a_extra0.xy / a_extra0.w;
  gl_Position = ToScreen(ToWorld(a_position));
}

#fragment
in vec2 v_place;
in float v_alpha;

const vec3 Night = vec3(0.028, 0.047, 0.088);
const vec3 Floor = vec3(0.085, 0.170, 0.395);
const vec3 Surround = vec3(0.040, 0.085, 0.205);
const vec3 Ink = vec3(0.82, 0.89, 1.0);
const vec3 Felt = vec3(0.79, 0.95, 0.30);

// Share of a pixel that a painted line covers, by the distance from its middle.
float Line(float distance, float halfWidth, float pixel) {
  return clamp((halfWidth - abs(distance)) / pixel + 0.5, 0.0, 1.0) * min(1.0, 2.0 * halfWidth / pixel);
}
float Within(float value, float limit, float pixel) { return clamp((limit - abs(value)) / pixel + 0.5, 0.0, 1.0); }

float Lines(vec2 p, vec2 pixel) {
  vec2 a = abs(p);
  float lines = Line(a.x - 5.46, 0.025, pixel.x) * Within(a.y, 11.885, pixel.y);
  lines = max(lines, Line(a.x - 4.09, 0.025, pixel.x) * Within(a.y, 11.885, pixel.y));
  lines = max(lines, Line(a.y - 11.84, 0.05, pixel.y) * Within(a.x, 5.485, pixel.x));
  lines = max(lines, Line(a.y - 6.4, 0.025, pixel.y) * Within(a.x, 4.115, pixel.x));
  lines = max(lines, Line(p.x, 0.025, pixel.x) * Within(a.y, 6.4, pixel.y));
  return max(lines, Line(p.x, 0.025, pixel.x) * Within(a.y - 11.785, 0.1, pixel.y));
}

float Pool(vec3 place) {
  vec2 away = (place.xz - _Light.xy) / _Light.z;
  return _Light.w / (1.0 + 2.2 * dot(away, away) + 2.0 * pow(dot(away, away), 2.0));
}

void main() {
  vec2 place = v_place - _Shift.xy;
  vec3 forward = normalize(_Target.xyz - _Camera.xyz);
  vec3 right = normalize(cross(vec3(0.0, 1.0, 0.0), forward));
  vec3 up = cross(forward, right);
  float turn = radians(_Target.w);
  place = mat2(cos(turn), sin(turn), -sin(turn), cos(turn)) * place * tan(radians(_Camera.w) * 0.5);
  vec3 ray = normalize(forward + place.x * right + place.y * up);

  // The floor
  float away = ray.y < -0.0005 ? -_Camera.y / ray.y : 4000.0;
  vec3 hit = _Camera.xyz + ray * away;
  vec2 pixel = max(fwidth(hit.xz), vec2(1e-4));
  float light = Pool(hit);
  float isCourt = Within(hit.x, 5.485, pixel.x) * Within(hit.z, 11.885, pixel.y);
  vec3 color = mix(Surround, Floor, isCourt) * (0.10 + 1.15 * light);
  color = mix(color, Ink * (0.14 + 0.95 * light), 0.85 * Lines(hit.xz, pixel));
  color = max(color, Night * (1.0 - 0.45 * smoothstep(0.2, 1.6, length(place) / tan(radians(_Camera.w) * 0.5) * 0.6)));

  // The ball's shade and its glow on the floor
  if (_Ball.w > 0.0) {
    vec2 fromBall = (hit.xz - _Ball.xz) / _Ball.w;
    float near = dot(fromBall, fromBall);
    float height = max(_Ball.y / _Ball.w - 1.0, 0.0);
    color += Felt * 0.10 / (1.0 + near * 0.05) * (0.3 + light);
    color *= 1.0 - 0.75 * exp(-near * 0.7) / (1.0 + height);
  }

  // The net stands before what lies behind it
  float toNet = abs(ray.z) > 1e-5 ? -_Camera.z / ray.z : -1.0;
  vec3 net = _Camera.xyz + ray * toNet;
  float top = 0.914 + 0.156 * pow(clamp(abs(net.x) / 6.4, 0.0, 1.0), 1.4);
  vec2 mesh = max(fwidth(net.xy), vec2(1e-4));
  if (_Shift.w > 0.5 && toNet > 0.0 && toNet < away && net.y > 0.0) {
    float inside = Within(net.x, 6.4, mesh.x) * clamp((top - net.y) / mesh.y + 0.5, 0.0, 1.0);
    vec2 cell = abs(fract(net.xy / 0.048) - 0.5) * 0.048;
    float threads = max(Line(cell.x - 0.024, 0.0022, mesh.x), Line(cell.y - 0.024, 0.0022, mesh.y));
    float tape = clamp((net.y - top + 0.065) / mesh.y + 0.5, 0.0, 1.0);
    tape = max(tape, Line(net.x, 0.025, mesh.x));
    float netLight = Pool(net);
    color = mix(color, Ink * (0.08 + 0.75 * netLight), inside * max(threads * 0.55, tape * 0.9));
  }

  // The ball
  vec3 fromCamera = _Camera.xyz - _Ball.xyz;
  float b = dot(fromCamera, ray);
  float nearest = sqrt(max(dot(fromCamera, fromCamera) - b * b, 0.0));
  float ballPixel = max(-b * tan(radians(_Camera.w) * 0.5) * 2.0 * view_screen.w, 1e-5);
  float covered = _Ball.w > 0.0 && b < 0.0 ? clamp((_Ball.w - nearest) / ballPixel + 0.5, 0.0, 1.0) : 0.0;
  float depth = sqrt(max(_Ball.w * _Ball.w - nearest * nearest, 0.0));
  vec3 normal = normalize(fromCamera + ray * (-b - depth));
  // The seam of a tennis ball, turned so that two of its bends are seen.
  vec3 n = vec3(dot(normal, normalize(vec3(0.6, 0.35, -0.7))), dot(normal, normalize(vec3(-0.75, 0.5, -0.4))), 0.0);
  n.z = dot(normal, cross(normalize(vec3(0.6, 0.35, -0.7)), normalize(vec3(-0.75, 0.5, -0.4))));
  vec2 root = sign(n.xy) * pow(abs(n.xy), vec2(1.0 / 3.0));
  float seam = n.z - 1.732 * root.x * root.y / max(dot(root, root), 1e-4);
  float seamPixels = abs(seam) / max(length(vec2(dFdx(seam), dFdy(seam))), 1e-5);
  float onSeam = clamp(0.06 * _Ball.w / ballPixel - seamPixels + 0.5, 0.0, 1.0);
  float above = 0.5 + 0.5 * dot(normal, normalize(vec3(-0.35, 0.9, -0.25)));
  float rim = pow(1.0 - clamp(-dot(normal, ray), 0.0, 1.0), 3.0);
  vec3 felt = Felt * (0.10 + 0.95 * above * above) + Felt * rim * 0.18;
  felt = mix(felt, vec3(0.95, 1.0, 0.88) * (0.15 + 0.9 * above * above), onSeam * 0.8);
  color = mix(color, felt, covered);

  // Where the words stand
  float words = smoothstep(-0.24, 0.9, -v_place.x * view_screen.y * view_screen.z);
  color = mix(color, Night * 0.8, _Shift.z * words);

  o_color = vec4(Dither(color), v_alpha) * _Color;
}
