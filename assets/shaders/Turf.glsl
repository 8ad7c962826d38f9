// Mown grass: a unit square stretched to its size, with stripes across the field.
#draw queue=ground
uniform float _Surface_Mesh_Length = 118.0;
uniform float _Surface_Mesh_Width = 79.0;
uniform float _Surface_Mesh_Height = 1.0;
uniform float _Playable_Area_Length = 105.0;
uniform float _Playable_Area_Width = 68.0;
uniform float _Stripes = 20.0;  // on the playable area
uniform vec4 _Color = vec4(0.325, 0.467, 0.251, 1.0);
uniform vec4 _DarkColor = vec4(0.275, 0.404, 0.216, 1.0);
uniform sampler2D _Grain = grey;  // repeats
#vertex
out vec2 v_field;
out float v_stripe;
flat out vec2 v_half;
flat out vec3 v_light;
flat out vec3 v_dark;
void main() {
  vec3 stretched = a_position * vec3(_Surface_Mesh_Length, _Surface_Mesh_Height, _Surface_Mesh_Width);
  v_field = stretched.xz;
  v_stripe = (v_field.x / _Playable_Area_Length + 0.5) * _Stripes * 0.5;
  v_half = 0.5 * vec2(_Playable_Area_Length, _Playable_Area_Width);
  v_light = _Color.rgb;
  v_dark = _DarkColor.rgb;
  vec3 world = ToWorld(stretched);
  TakeLight(world, vec3(0.0, 1.0, 0.0));
  gl_Position = ToScreen(world);
}
#fragment
in vec2 v_field;
in float v_stripe;
flat in vec2 v_half;
flat in vec3 v_light;
flat in vec3 v_dark;
void main() {
#ifdef SHADOW
  o_color = vec4(1.0);
#else
  // Blades, tufts, and patches that grew differently.
  float blades = texture(_Grain, v_field * vec2(0.11, 0.19)).r - 0.5;
  float tufts = texture(_Grain, v_field * vec2(0.016, 0.011) + 0.37).r - 0.5;
  float patches = texture(_Grain, v_field * 0.0017 + 0.71).r - 0.5;

  // A mower leaves no sharp edge.
  float place = v_stripe + 0.004 * tufts;
  float soft = 0.02 + fwidth(place);
  float wave = abs(fract(place) - 0.5) * 2.0;  // 1 in the middle of a light stripe
  float light = smoothstep(0.5 - soft, 0.5 + soft, wave);
  vec3 color = mix(v_dark, v_light, light);
  color *= 1.0 + 0.13 * blades + 0.05 * tufts + 0.05 * patches;
  color.r *= 0.94 + 0.05 * patches + 0.03 * tufts;  // a little drier
  // Outside nobody mows in stripes.
  vec2 outside = abs(v_field) - v_half;
  color *= 1.0 - 0.10 * smoothstep(1.0, 5.0, max(outside.x, outside.y));

  Surface s;
  s.normal = vec3(0.0, 1.0, 0.0);
  s.color = Linear(color);
  s.roughness = 0.9;
  s.metallic = 0.0;
  s.glow = vec3(0.0);
  o_color = vec4(ShineOnGround(s), 1.0);
#endif
}
