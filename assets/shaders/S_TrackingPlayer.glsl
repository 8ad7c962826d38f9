// Skin and clothes of an avatar, which can dissolve. Vertex colours multiply its colour.
uniform vec4 _Color = vec4(1.0);
uniform sampler2D _MainTex = white;
uniform float _Roughness = 0.7;
uniform float _Metallic = 0.0;
uniform float _Skin = 0.0;   // 1: light goes a little way into it
uniform float _Weave = 0.0;  // 1: threads show from near
uniform sampler2D _Folds = white;       // slopes, light and print of cloth; its left half is the front
uniform vec4 _FoldsArea = vec4(0.0);    // in the original pose: left and lower edge, and one over its size
uniform sampler2D _Digits = white;      // from 0 to 9 in a row; one half is their edge
uniform vec4 _Number = vec4(0.0);       // on the back: tens, or -1, and ones; where its middle is, and how high it is
uniform float _NumberInFront = 0.0;     // 1: there, too
uniform vec4 _Beneath = vec4(0.0);      // from which height to which, in the original pose, other cloth lies on it, and
                                        // how deep it may look out there without being seen

uniform float _Cutoff_value = 1.0;  // 1 shown, 0 hidden
uniform float _IsShowAnim = 1.0;    // appearing grows from the ground, vanishing begins at the head
uniform float _ActivateDissolveEffect = 0.0;
uniform float _PitchScale = 1.0;
uniform float _PitchHeight = 0.0;
uniform vec4 _AnimSize = vec4(0.05, 2.6, 0.0, 0.0);  // metres: of the flakes, and of the way up
#vertex
out vec3 v_rest;
out float v_shown;  // below 0 it has dissolved
out vec3 v_normal;
out vec2 v_uv;
out vec4 v_color;
out vec3 v_right;  // where the original pose's right, up and front are now
out vec3 v_up;
out float v_front;
// Light that hardly changes between two corners, which lie close together.
out float v_sun;       // what reaches it of the sun
out vec3 v_around;     // what comes from the sky and lamps
out vec4 v_aroundWay;  // and how that changes with the normal
out vec3 v_mirrored;   // what it mirrors of them
void main() {
  v_right = NormalToWorld(vec3(1.0, 0.0, 0.0));
  v_up = NormalToWorld(vec3(0.0, 1.0, 0.0));
  v_front = a_normal.z;
  vec3 world = ToWorld(a_position);
  v_rest = a_position;
  v_normal = NormalToWorld(a_normal);
  v_uv = a_uv;
  v_color = a_color * _Color;
  gl_Position = ToScreen(world);
  v_shown = _Cutoff_value > 0.0 ? 9.0 : -9.0;
  if (_ActivateDissolveEffect > 0.5 && _Cutoff_value > 0.0 && _Cutoff_value < 1.0) {
    v_shown = _Cutoff_value * 1.2 - (world.y - _PitchHeight) / (max(_PitchScale, 0.001) * max(_AnimSize.y, 0.1));
  }
#ifndef SHADOW
  if (_Beneath.z > 0.0) {
    float depth = _Beneath.z * smoothstep(_Beneath.x, _Beneath.y, a_position.y);
    vec4 behind = ToScreen(world + normalize(world - view_camera.xyz) * depth);
    gl_Position.z = behind.z / behind.w * gl_Position.w;
  }

  // The shadow on skin that faces away is read a little toward the sun, or the body would shade its own edge.
  float aside = _Skin * (1.0 - smoothstep(0.3, 0.6, dot(v_normal, view_sunDirection.xyz)));
  TakeLight(world + view_sunDirection.xyz * (0.03 * aside), v_normal);
  float sky = ContactLight(v_normal), others = (0.5 + 0.5 * sky) / 3.14159;
  v_sun = SunReaches() * others;
  vec3 toEye = normalize(l_toEye);
  vec4 lamps = LampsBefore(v_normal, toEye, _Roughness) * others;
  v_around = SkyAround(v_normal) * sky + LampColor() * dot(v_normal, lamps.xyz);
  v_mirrored = SkyMirrored(v_normal, toEye, _Roughness, vec3(0.04)) * sky + LampColor() * (0.04 * lamps.w);
  float above = SkyAround(vec3(0.0, 1.0, 0.0)).g - l_skyGround.g;
  vec3 change = (lamps.xyz + vec3(0.0, 0.5 * above * sky, 0.0)) / max(v_around.g, 0.0001);
  v_aroundWay = vec4(change, 1.0 - dot(change, v_normal));
#endif
}
#fragment
in vec3 v_rest;
in float v_shown;
in vec3 v_normal;
in vec2 v_uv;
in vec4 v_color;
in vec3 v_right;
in vec3 v_up;
in float v_front;
in float v_sun;
in vec3 v_around;
in vec4 v_aroundWay;
in vec3 v_mirrored;

float Flakes(vec3 p) {
  vec3 cell = floor(p);
  return fract(sin(dot(cell, vec3(12.9898, 78.233, 37.719))) * 43758.5453);
}

void main() {
  float front = v_shown - 0.2 * Flakes(v_rest / max(_AnimSize.x, 0.005));
#ifdef SHADOW
  o_color = vec4(1.0);
#else
  vec4 color = v_color * texture(_MainTex, v_uv);
  vec3 normal = normalize(v_normal);
  vec3 paint = Linear(color.rgb);
  if (_FoldsArea.z > 0.0) {
    vec2 place = (v_rest.xy - _FoldsArea.xy) * _FoldsArea.zw;
    vec4 fold = texture(_Folds, vec2(clamp(place.x, 0.002, 0.998) * 0.5 + (v_front < 0.0 ? 0.5 : 0.0), place.y));
    // Where cloth faces sideways the picture would be drawn out.
    float seen = smoothstep(0.2, 0.55, abs(v_front));
    vec2 slope = (fold.xy - 0.5) * (3.6 * seen);
    normal = normalize(normal - v_right * slope.x - v_up * slope.y);
    vec3 print = Linear(texture(_MainTex, vec2(0.375, 0.5)).rgb * _Color.rgb);
    float printed = fold.a;
    if (_Number.w > 0.0) {
      float side = v_front < 0.0 ? 1.0 : -1.0, count = _Number.x < 0.0 ? 1.0 : 2.0;
      vec2 at = vec2(v_rest.x * side / (0.656 * _Number.w) + 0.5 * count, (v_rest.y - _Number.z) / _Number.w + 0.5);
      float digit = at.x < count - 1.0 ? _Number.x : _Number.y;
      // The place in the row jumps from digit to digit, but the copy to read is as large on both sides.
      const vec2 cell = vec2(0.1, 1.0);
      vec2 place = vec2((digit + fract(at.x)) * cell.x, at.y);
      float ink = textureGrad(_Digits, place, dFdx(at) * cell, dFdy(at) * cell).r;
      float soft = clamp(0.7 * fwidth(ink), 0.08, 0.25);
      bool isWithin = at.x > 0.0 && at.x < count && at.y > 0.0 && at.y < 1.0 && (v_front < 0.0 || _NumberInFront > 0.5);
      printed = isWithin ? smoothstep(0.5 - soft, 0.5 + soft, ink) : printed * (1.0 - _NumberInFront);
    }
    paint = mix(paint, print, printed * seen) * mix(1.0, fold.b, seen);
  }
  if (_Weave > 0.0) {
    // Threads of 2 mm, which fade before they would flicker.
    vec3 threads = v_rest * 3000.0;
    float near = clamp(1.5 - length(fwidth(threads)) * 0.6, 0.0, 1.0) * _Weave;
    paint *= 1.0 - near * 0.10 * (0.5 + 0.5 * sin(threads.y) * sin(threads.x + threads.z));
  }
  vec3 light = paint * v_around * max(dot(v_aroundWay, vec4(normal, 1.0)), 0.0);
  if (!gl_FrontFacing) normal = -normal;
  float facing = dot(normal, l_sun.xyz), direct = max(facing, 0.0);
  // Light wraps around skin, and what went through it is reddish.
  float through = _Skin * max(0.8 * (facing + 0.5) / 1.5 - direct, 0.0);
  vec3 mirrored = mix(vec3(0.04), paint, _Metallic);
  light += l_sunLight.rgb * v_sun * (paint * (direct + through * vec3(1.0, 0.72, 0.62)) +
                                     mirrored * direct * Gloss(l_sun.xyz, normalize(l_toEye), normal, _Roughness));
  light += v_mirrored * mirrored / 0.04;
  light += Linear(vec3(0.45, 0.75, 1.0)) * 2.0 * (1.0 - smoothstep(0.0, 0.06, front));  // where it dissolves
  o_color = vec4(Dither(Shown(light * l_skyTop.w)), color.a);
#endif
  if (front < 0.0) discard;  // last, because a pixel's neighbours still need it
}
