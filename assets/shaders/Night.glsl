// The ground of a sport at night, as that of a whole screen: one pool of light, and a ball where it tells something.
// Each sport has a file that includes this one and says what its ground and its ball look like. Lengths are in metres
// from the middle of the field; only a tennis court lies with its length along z.
#draw blend=alpha cull=none depth-test=off depth-write=off queue=overlay
uniform vec4 _Camera = vec4(0.0, 12.0, -22.0, 30.0);  // place, and vertical angle of view in degrees
uniform vec4 _Target = vec4(0.0, 0.0, 0.0, 0.0);      // what it looks at, and the turn of the head in degrees
uniform vec4 _Shift = vec4(0.0);  // of the picture, in halves of its height; how dark its left is; 1: and what stands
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
const vec3 Ink = vec3(0.82, 0.89, 1.0);

// What a sport says:

struct Ground {
  vec3 color;
  vec4 paint;  // its colour, and how much of it lies there
};
Ground GroundAt(vec2 place);

// A plane across the ground, by its normal and how far it is from the middle, and what is to be seen in it.
vec4 StandsIn();
vec4 StandingAt(vec3 place);

vec3 BallGlow();
// Its colour and how much of the pixel it covers, for a ray from the camera; see HitBall.
vec4 BallAt(vec3 ray);

// What it says that with:

// Share of a pixel that a painted line covers, by the distance from its middle.
float Line(float distance, float halfWidth, float pixel) {
  return clamp((halfWidth - abs(distance)) / pixel + 0.5, 0.0, 1.0) * min(1.0, 2.0 * halfWidth / pixel);
}
float Line(float distance, float halfWidth) { return Line(distance, halfWidth, max(fwidth(distance), 1e-4)); }
float Within(float value, float limit, float pixel) { return clamp((limit - abs(value)) / pixel + 0.5, 0.0, 1.0); }
float Within(float value, float limit) { return Within(value, limit, max(fwidth(value), 1e-4)); }
// From the edge of a rectangle; below 0 inside.
float FromBox(vec2 place, vec2 halfSize) {
  vec2 d = abs(place) - halfSize;
  return length(max(d, 0.0)) + min(max(d.x, d.y), 0.0);
}
// Threads of a net, with squares of that size.
float Threads(vec2 place, float size, float halfWidth) {
  vec2 pixel = max(fwidth(place), vec2(1e-4)), cell = (abs(fract(place / size) - 0.5) - 0.5) * size;
  return max(Line(cell.x, halfWidth, pixel.x), Line(cell.y, halfWidth, pixel.y));
}

struct Hit {
  vec3 place;  // on the ball, as if that were a sphere of radius 1
  vec3 normal;
  float covered;
  float pixel;  // in radii
};

// A ball whose axes are the frame's, and so many radii long.
Hit HitBall(vec3 ray, mat3 frame, vec3 axes) {
  float radius = max(_Ball.w, 1e-3);
  vec3 from = (_Camera.xyz - _Ball.xyz) * frame / (axes * radius), way = ray * frame / axes;
  float a = dot(way, way), b = dot(from, way) / a;
  float nearest = dot(from, from) - b * b * a;  // squared
  Hit hit;
  hit.pixel = max(-b * tan(radians(_Camera.w) * 0.5) * 2.0 * view_screen.w, 1e-5);
  hit.covered = _Ball.w > 0.0 && b < 0.0 ? clamp((1.0 - sqrt(max(nearest, 0.0))) / hit.pixel + 0.5, 0.0, 1.0) : 0.0;
  hit.place = from + way * (-b - sqrt(max(1.0 - nearest, 0.0) / a));
  hit.normal = normalize(frame * (hit.place / axes));
  return hit;
}

// How soft the edges of what is drawn on it have to be: more so where it turns away.
float SkinPixel(Hit hit, vec3 ray) { return hit.pixel / max(-dot(hit.normal, ray), 0.15); }

vec3 LitBall(vec3 color, vec3 normal, vec3 ray) {
  float above = 0.5 + 0.5 * dot(normal, normalize(vec3(-0.35, 0.9, -0.25)));
  float rim = pow(1.0 - clamp(-dot(normal, ray), 0.0, 1.0), 3.0);
  return color * (0.10 + 0.95 * above * above + 0.18 * rim);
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
  float light = Pool(hit);
  Ground ground = GroundAt(hit.xz);
  vec3 color = ground.color * (0.10 + 1.15 * light);
  color = mix(color, ground.paint.rgb * (0.14 + 0.95 * light), 0.85 * ground.paint.a);
  color = max(color, Night * (1.0 - 0.45 * smoothstep(0.2, 1.6, length(place) / tan(radians(_Camera.w) * 0.5) * 0.6)));

  // The ball's shade and its glow on the floor
  if (_Ball.w > 0.0) {
    vec2 fromBall = (hit.xz - _Ball.xz) / _Ball.w;
    float near = dot(fromBall, fromBall);
    float height = max(_Ball.y / _Ball.w - 1.0, 0.0);
    color += BallGlow() * 0.10 / (1.0 + near * 0.05) * (0.3 + light);
    color *= 1.0 - 0.75 * exp(-near * 0.7) / (1.0 + height);
  }

  // What stands on the ground is before what lies behind it
  vec4 plane = StandsIn();
  float toPlane = (plane.w - dot(_Camera.xyz, plane.xyz)) / dot(ray, plane.xyz);
  vec3 upright = _Camera.xyz + ray * toPlane;
  vec4 standing = StandingAt(upright);
  bool isSeen = _Shift.w > 0.5 && toPlane > 0.0 && toPlane < away && upright.y > 0.0;
  color = mix(color, standing.rgb * (0.08 + 0.75 * Pool(upright)), isSeen ? standing.a : 0.0);

  vec4 ball = BallAt(ray);
  color = mix(color, ball.rgb, ball.a);

  // Where the words stand
  float words = smoothstep(-0.24, 0.9, -v_place.x * view_screen.y * view_screen.z);
  color = mix(color, Night * 0.8, _Shift.z * words);

  o_color = vec4(Dither(color), v_alpha) * _Color;
}
