// Stands before every shader.
//
// In #vertex:   a_position, a_normal, a_uv, a_color, a_extra0 to a_extra2; ToWorld(point), NormalToWorld(normal),
//               ToScreen(worldPoint) for gl_Position.
// In #fragment: o_color; Shine(surface) lights a surface and gives its display colour, and so does ShineOnGround(surface)
//               for level ground at height 0, at less cost; Shown(linear) turns light into a display colour,
//               Linear(color) the other way round.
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

mat4 BoneMatrix() {
  return bones[a_bones.x] * a_weights.x + bones[a_bones.y] * a_weights.y + bones[a_bones.z] * a_weights.z +
         bones[a_bones.w] * a_weights.w;
}
vec3 ToWorld(vec3 p) { return (BoneMatrix() * vec4(p, 1.0)).xyz; }
vec3 NormalToWorld(vec3 n) { return normalize(mat3(BoneMatrix()) * n); }
#else
vec3 ToWorld(vec3 p) { return (u_model * vec4(p, 1.0)).xyz; }
vec3 NormalToWorld(vec3 n) { return normalize(u_normalMatrix * n); }
#endif

vec4 ToScreen(vec3 world) { return view_projection * vec4(world, 1.0); }

#endif

// What comes from the whole half of the world that a surface faces.
vec3 SkyLightAround(vec3 normal) {
  vec3 above = mix(view_skyHorizon.rgb, view_skyTop.rgb, 0.45);
  return mix(view_skyGround.rgb, above, 0.5 + 0.5 * normal.y);
}

// All the light on a dull surface that nothing stands before: for large things far away, once a corner.
vec3 OpenLight(vec3 normal) {
  return view_sunColor.rgb * (max(dot(normal, view_sunDirection.xyz), 0.0) / 3.14159) + SkyLightAround(normal);
}

#ifdef FRAGMENT

uniform sampler2DShadow u_shadowMap;
uniform sampler2D u_contactMap;
uniform sampler2D u_groundMap;  // what reaches the ground at height 0: of the sun, and of the sky

out vec4 o_color;

// Displays come close to a square, which is far cheaper than a true power and has an exact way back.
vec3 Linear(vec3 color) { return color * color; }

// Keeps colours as they are up to bright ones, and lets those fade to white instead of clipping.
vec3 Shown(vec3 light) {
  vec3 color = max(light * view_skyTop.w, vec3(0.0));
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

// What comes from one direction; rough surfaces see it blurred.
vec3 SkyLight(vec3 direction, float roughness) {
  float blur = 0.08 + 0.9 * roughness;
  vec3 above = mix(view_skyHorizon.rgb, view_skyTop.rgb, clamp(direction.y, 0.0, 1.0));
  return mix(view_skyGround.rgb, above, smoothstep(-blur, blur, direction.y));
}

// Share of the sky that things close above the ground leave to it: what makes feet stand on it.
float ContactLight(vec3 world, vec3 normal) {
  float covered = texture(u_contactMap, world.xz * view_contact.xy + view_contact.zw).r;
  return 1.0 - covered * clamp(normal.y, 0.0, 1.0) * clamp(1.0 - world.y * 4.0, 0.0, 1.0);
}

// Share of the sun that reaches a point, blurred over 5 x 5 texels with 9 reads. A loop, because that is what every
// device leaves out where it isn't needed.
float SunReaches(vec3 world, vec3 normal) {
  float strength = view_sunDirection.w;
  float facing = dot(normal, view_sunDirection.xyz);
  vec3 p = (view_shadow * vec4(world + normal * (0.04 - 0.03 * max(facing, 0.0)), 1.0)).xyz;
  vec3 fromMiddle = abs(p - 0.5);
  // Skin lets light through a little beyond its edge.
  bool isRead = strength > 0.0 && facing > -0.5 && max(fromMiddle.x, max(fromMiddle.y, fromMiddle.z)) < 0.5;
  float size = float(textureSize(u_shadowMap, 0).x);
  vec2 texel = p.xy * size + 0.5;
  vec2 base = floor(texel);
  vec2 f = texel - base;
  base = (base - 0.5) / size;
  vec3 wx = vec3(4.0 - 3.0 * f.x, 7.0, 1.0 + 3.0 * f.x);
  vec3 wy = vec3(4.0 - 3.0 * f.y, 7.0, 1.0 + 3.0 * f.y);
  vec3 ux = vec3((3.0 - 2.0 * f.x) / wx.x - 2.0, (3.0 + f.x) / wx.y, f.x / wx.z + 2.0);
  vec3 uy = vec3((3.0 - 2.0 * f.y) / wy.x - 2.0, (3.0 + f.y) / wy.y, f.y / wy.z + 2.0);
  float spread = max(view_sunColor.w, 0.01) / size;
  float shade = 0.0;
  for (int y = isRead ? 0 : 3; y < 3; ++y) {
    for (int x = 0; x < 3; ++x) {
      shade += wx[x] * wy[y] * (1.0 - texture(u_shadowMap, vec3(base + vec2(ux[x], uy[y]) * spread, p.z)));
    }
  }
  return 1.0 - shade / 144.0 * strength;
}

struct Surface {
  vec3 position;  // in the world
  vec3 normal;
  vec3 color;  // linear
  float roughness;
  float metallic;
  float occlusion;  // 1: the whole sky reaches it
  vec3 glow;        // linear
};

vec3 Reflected(vec3 toLight, vec3 light, Surface s, vec3 toEye, vec3 f0) {
  float nl = clamp(dot(s.normal, toLight), 0.0, 1.0);
  if (nl <= 0.0) return vec3(0.0);
  vec3 halfway = normalize(toLight + toEye);
  float nh = clamp(dot(s.normal, halfway), 0.0, 1.0);
  float lh = clamp(dot(toLight, halfway), 0.0, 1.0);
  float a = s.roughness * s.roughness;
  float d = nh * nh * (a * a - 1.0) + 1.0;
  // GGX, with visibility and Fresnel in one cheap term.
  float gloss = a * a / (4.0 * d * d * max(lh * lh, 0.1) * (s.roughness + 0.5));
  return (s.color * (1.0 - s.metallic) + f0 * gloss) * light * (nl / 3.14159);
}

// A surface in the light, where that share of the sun and of the sky reaches it.
vec3 ShineIn(float sun, float contact, Surface s) {
  vec3 toEye = normalize(view_camera.xyz - s.position);
  vec3 f0 = mix(vec3(0.04), s.color, s.metallic);
  vec3 light = Reflected(view_sunDirection.xyz, view_sunColor.rgb * sun, s, toEye, f0);
  for (int i = 0; i < int(view_time.y); ++i) {
    vec3 way = view_lampPositions[i].xyz - s.position;
    light += Reflected(normalize(way), view_lampColors[i].rgb * 300.0 / max(dot(way, way), 1.0), s, toEye, f0);
  }
  float facing = clamp(dot(s.normal, toEye), 0.0, 1.0);
  float grazing = (1.0 - facing) * (1.0 - facing);
  vec3 edge = f0 + (max(vec3(1.0 - s.roughness), f0) - f0) * (grazing * grazing * (1.0 - facing));
  vec3 sky = SkyLightAround(s.normal) * s.color * (1.0 - s.metallic) +
             SkyLight(reflect(-toEye, s.normal), s.roughness) * edge * (1.0 - 0.5 * s.roughness);
  return Dither(Shown(light * (0.5 + 0.5 * contact) + sky * s.occlusion * contact + s.glow));
}

vec3 Shine(Surface s) { return ShineIn(SunReaches(s.position, s.normal), ContactLight(s.position, s.normal), s); }

// The same for level ground at height 0, with one read in place of ten.
vec3 ShineOnGround(Surface s) {
  vec2 reached = texture(u_groundMap, s.position.xz * view_contact.xy + view_contact.zw).rg;
  return ShineIn(reached.r, reached.g, s);
}

#endif
