// Stands before every shader.
//
// In #vertex:   a_position, a_normal, a_uv, a_color, a_extra0 to a_extra2; ToWorld(point), NormalToWorld(normal),
//               ToScreen(worldPoint) for gl_Position; TakeLight(worldPoint, worldNormal) for what shines in #fragment.
// In #fragment: o_color; Shine(surface) lights a surface and gives its display colour, and so does ShineOnGround(surface)
//               for level ground at height 0, at less cost; Shown(light) makes it a display colour, Linear(color) the
//               other way round.
//
// How values change from pixel to pixel (fwidth, and reading a texture with smaller copies) is known only until the first
// discard.
//
// SHADOW is defined while only the shape counts: discard what throws no shadow, and leave the light out.

precision highp float;
precision highp int;
precision highp sampler2DShadow;

layout(std140) uniform View {
  mat4 view_projection;
  mat4 view_inverse;
  mat4 view_shadow;
  vec4 view_contact;  // from x and z in the world to the contact map: factors, then offsets
  vec4 view_camera;
  vec4 view_screen;  // width, height, and one over them
  vec4 view_sunDirection;
  vec4 view_sunColor;
  vec4 view_skyTop;
  vec4 view_skyHorizon;
  vec4 view_skyGround;
  vec4 view_skyTopShown;
  vec4 view_skyHorizonShown;
  vec4 view_lampPositions[4];
  vec4 view_lampColors[4];
  vec4 view_time;  // seconds, number of lamps
};

uniform mat4 u_model;
uniform mat3 u_normalMatrix;

#ifdef VERTEX

layout(location = 0) in vec3 a_position;
layout(location = 1) in vec3 a_normal;
layout(location = 2) in vec2 a_uv;
layout(location = 3) in vec4 a_color;
layout(location = 4) in uvec4 a_bones;
layout(location = 5) in vec4 a_weights;
layout(location = 6) in vec4 a_extra0;
layout(location = 7) in vec4 a_extra1;
layout(location = 8) in vec4 a_extra2;

#ifdef SKINNED
layout(std140) uniform Bones { mat4 bones[128]; };

// Most points hang on one or two bones only. Besides, drivers that draw without a graphics chip take long to get ready
// for each line that reads a bone: a loop has but one.
mat4 pose;
bool isPosed = false;
mat4 BoneMatrix() {
  if (isPosed) return pose;
  pose = mat4(0.0);
  uvec4 left = a_bones;
  vec4 weights = a_weights;
  do {
    pose += bones[left.x] * weights.x;
    left = uvec4(left.yzw, 0u);
    weights = vec4(weights.yzw, 0.0);
  } while (weights != vec4(0.0));
  isPosed = true;
  return pose;
}
vec3 ToWorld(vec3 p) { return (BoneMatrix() * vec4(p, 1.0)).xyz; }
vec3 NormalToWorld(vec3 n) { return normalize(mat3(BoneMatrix()) * n); }
#else
vec3 ToWorld(vec3 p) { return (u_model * vec4(p, 1.0)).xyz; }
vec3 NormalToWorld(vec3 n) { return normalize(u_normalMatrix * n); }
#endif

vec4 ToScreen(vec3 world) { return view_projection * vec4(world, 1.0); }

#endif

// --- Light

uniform sampler2DShadow u_shadowMap;
uniform sampler2D u_contactMap;
uniform sampler2D u_groundMap;  // what reaches the ground at height 0: of the sun, and of the sky

// What a pixel has to know comes along from the corners, and so do the colours of large surfaces: a processor that draws
// without a graphics chip reads uniforms anew for each pixel, and takes as long for one number as for thirty sums. Every
// device has room for 15 vectors. These take 11 and a half, so that a shader that shines has 3 left for itself.
#ifdef VERTEX
#define FROM_CORNER out
#else
#define FROM_CORNER in
#endif
flat FROM_CORNER vec4 l_sun;         // where it is, and how dark its shadows are
flat FROM_CORNER vec4 l_sunLight;    // and how soft they are
flat FROM_CORNER vec4 l_skyTop;      // and what brings light to the picture's brightness
flat FROM_CORNER vec4 l_skyHorizon;  // and how red lamps are, beside their green
flat FROM_CORNER vec4 l_skyGround;   // and how blue
flat FROM_CORNER vec4 l_lamps[4];    // where they are from the camera, and how bright
FROM_CORNER vec3 l_toEye;
FROM_CORNER vec3 l_shadowPlace;      // on the map of shadows
FROM_CORNER vec2 l_contactPlace;     // on the maps of contacts and of the ground
FROM_CORNER float l_height;

#ifdef VERTEX

void TakeLight(vec3 world, vec3 normal) {
  l_sun = view_sunDirection;
  l_sunLight = view_sunColor;
  l_skyTop = view_skyTop;
  vec3 lamp = view_lampColors[0].rgb / max(view_lampColors[0].g, 0.0001);
  l_skyHorizon = vec4(view_skyHorizon.rgb, lamp.r);
  l_skyGround = vec4(view_skyGround.rgb, lamp.b);
  l_toEye = view_camera.xyz - world;
  for (int i = 0; i < 4; ++i) {
    l_lamps[i] = vec4(view_lampPositions[i].xyz - view_camera.xyz, 300.0 * view_lampColors[i].g);
  }
  // A little away from the surface, or it would shade itself.
  float away = 0.04 - 0.03 * max(dot(normal, view_sunDirection.xyz), 0.0);
  l_shadowPlace = (view_shadow * vec4(world + normal * away, 1.0)).xyz;
  l_contactPlace = world.xz * view_contact.xy + view_contact.zw;
  l_height = world.y;
}

// All the light on a dull surface that nothing stands before, as Shown wants it: for large things far away.
vec3 OpenLight(vec3 normal) {
  vec3 above = mix(view_skyHorizon.rgb, view_skyTop.rgb, 0.45);
  vec3 sun = view_sunColor.rgb * (max(dot(normal, view_sunDirection.xyz), 0.0) / 3.14159);
  return (sun + mix(view_skyGround.rgb, above, 0.5 + 0.5 * normal.y)) * view_skyTop.w;
}

#endif

// Share of the sky that things close above the ground leave to it: what makes feet stand on it.
float ContactLight(vec3 normal) {
  float covered = texture(u_contactMap, l_contactPlace).r;
  return 1.0 - covered * clamp(normal.y, 0.0, 1.0) * clamp(1.0 - l_height * 4.0, 0.0, 1.0);
}

// Share of the sun that comes through, blurred over 5 x 5 texels with 9 reads. No condition or loop leaves any of them
// out: where there is no graphics chip, both would cost more than they save.
float SunReaches() {
  vec3 p = l_shadowPlace;
  vec3 fromMiddle = abs(p - 0.5);
  bool isOutside = max(fromMiddle.x, max(fromMiddle.y, fromMiddle.z)) >= 0.5;
  float size = float(textureSize(u_shadowMap, 0).x);
  vec2 texel = p.xy * size + 0.5;
  vec2 f = fract(texel);
  vec2 base = (texel - f - 0.5) / size;
  float spread = max(l_sunLight.w, 0.01) / size;
  vec2 first = 4.0 - 3.0 * f, last = 1.0 + 3.0 * f;  // weights; the middle has 7
  vec2 a = base + ((3.0 - 2.0 * f) / first - 2.0) * spread;
  vec2 b = base + (3.0 + f) * (spread / 7.0);
  vec2 c = base + (f / last + 2.0) * spread;
#define LIT(x, y) texture(u_shadowMap, vec3(x, y, p.z))
  float lit = first.y * (first.x * LIT(a.x, a.y) + 7.0 * LIT(b.x, a.y) + last.x * LIT(c.x, a.y)) +
              7.0 * (first.x * LIT(a.x, b.y) + 7.0 * LIT(b.x, b.y) + last.x * LIT(c.x, b.y)) +
              last.y * (first.x * LIT(a.x, c.y) + 7.0 * LIT(b.x, c.y) + last.x * LIT(c.x, c.y));
#undef LIT
  return isOutside ? 1.0 : 1.0 - (1.0 - lit / 144.0) * l_sun.w;
}

// How strongly light from there is mirrored: GGX, with visibility and Fresnel in one cheap term.
float Gloss(vec3 toLight, vec3 toEye, vec3 normal, float roughness) {
  // The way halfway between both isn't brought to length 1, since only its squares count.
  float a = roughness * roughness, h = 2.0 + 2.0 * dot(toLight, toEye);
  float nh = max(dot(normal, toLight) + dot(normal, toEye), 0.0);
  float d = nh * nh * (a * a - 1.0) + h;
  return a * a * h * h / max(d * d * max(h, 0.4) * (roughness + 0.5), 1e-9);
}

vec3 LampColor() { return vec3(l_skyHorizon.w, 1.0, l_skyGround.w); }

// The way to all lamps that a surface faces, as long as they are bright. The fourth: how much of them it mirrors.
vec4 LampsBefore(vec3 normal, vec3 toEye, float roughness) {
  vec4 lamps = vec4(0.0);
  for (int i = 0; i < 4; ++i) {  // those that there aren't are dark
    vec3 way = l_lamps[i].xyz + l_toEye;
    float near = 1.0 / max(dot(way, way), 1.0);
    way *= sqrt(near);
    float facing = dot(normal, way), light = facing > 0.0 ? l_lamps[i].w * near : 0.0;
    lamps += light * vec4(way, facing * Gloss(way, toEye, normal, roughness));
  }
  return lamps;
}

// What comes from the whole half of the world that a surface faces.
vec3 SkyAround(vec3 normal) {
  return mix(l_skyGround.rgb, mix(l_skyHorizon.rgb, l_skyTop.rgb, 0.45), 0.5 + 0.5 * normal.y);
}

// What a surface mirrors of the sky. Rough ones see it blurred, and all mirror more toward their edge.
vec3 SkyMirrored(vec3 normal, vec3 toEye, float roughness, vec3 f0) {
  float facing = dot(normal, toEye), up = 2.0 * facing * normal.y - toEye.y, blur = 0.08 + 0.9 * roughness;
  vec3 sky = mix(l_skyHorizon.rgb, l_skyTop.rgb, clamp(up, 0.0, 1.0));
  sky = mix(l_skyGround.rgb, sky, smoothstep(-blur, blur, up));
  float aside = 1.0 - clamp(facing, 0.0, 1.0), grazing = aside * aside;
  return sky * (f0 + (max(vec3(1.0 - roughness), f0) - f0) * (grazing * grazing * aside)) * (1.0 - 0.5 * roughness);
}

#ifdef FRAGMENT

out vec4 o_color;

// Displays come close to a square, which is far cheaper than a true power and has an exact way back.
vec3 Linear(vec3 color) { return color * color; }

// Keeps colours as they are up to bright ones, and lets those fade to white instead of clipping.
vec3 Shown(vec3 color) {
  const float start = 0.76;
  float peak = max(color.r, max(color.g, color.b));
  if (peak > start) {
    float d = 1.0 - start;
    float newPeak = 1.0 - d * d / (peak + d - start);
    color *= newPeak / peak;
    color = mix(vec3(newPeak), color, 1.0 / (0.15 * (peak - newPeak) + 1.0));
  }
  color = sqrt(color);
  // A little more depth, as in a well-kept broadcast.
  color = mix(color, color * color * (3.0 - 2.0 * color), 0.3);
  return max(mix(vec3(dot(color, vec3(0.2126, 0.7152, 0.0722))), color, 1.12), vec3(0.0));
}

// Less than one step of the display's colours, so that wide gradients show no bands.
vec3 Dither(vec3 color) {
  return color + (fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715)))) - 0.5) / 255.0;
}

struct Surface {
  vec3 normal;
  vec3 color;  // linear
  float roughness;
  float metallic;
  vec3 glow;  // linear
};

// A surface in the light, where that share of the sun and of the sky reaches it.
vec3 ShineIn(float sun, float contact, Surface s) {
  vec3 toEye = normalize(l_toEye);
  vec3 f0 = mix(vec3(0.04), s.color, s.metallic), dull = s.color * (1.0 - s.metallic);
  float facing = max(dot(s.normal, l_sun.xyz), 0.0);
  vec4 lamps = LampsBefore(s.normal, toEye, s.roughness);
  vec3 light = l_sunLight.rgb * (sun * facing) * (dull + f0 * Gloss(l_sun.xyz, toEye, s.normal, s.roughness)) +
               LampColor() * (dull * dot(s.normal, lamps.xyz) + f0 * lamps.w);
  vec3 sky = SkyAround(s.normal) * dull + SkyMirrored(s.normal, toEye, s.roughness, f0);
  light = light * ((0.5 + 0.5 * contact) / 3.14159) + sky * contact + s.glow;
  return Dither(Shown(light * l_skyTop.w));
}

vec3 Shine(Surface s) { return ShineIn(SunReaches(), ContactLight(s.normal), s); }

// The same for level ground at height 0, with one read in place of ten.
vec3 ShineOnGround(Surface s) {
  vec2 reached = texture(u_groundMap, l_contactPlace).rg;
  return ShineIn(reached.r, reached.g, s);
}

#endif
