// A floor of wooden strips, with a painted apron around the field.
#draw queue=ground
uniform vec4 _Field = vec4(14.0, 7.5, 0.0, 0.0);  // half its length and width
uniform vec4 _Color = vec4(0.745, 0.570, 0.375, 1.0);
uniform vec4 _ApronColor = vec4(0.09, 0.18, 0.36, 1.0);
uniform sampler2D _Grain = grey;  // repeats
#vertex
out vec2 v_field;
flat out vec2 v_half;
flat out vec3 v_wood;
flat out vec3 v_apron;
void main() {
  v_field = a_position.xz;
  v_half = _Field.xy;
  v_wood = _Color.rgb;
  v_apron = _ApronColor.rgb;
  vec3 world = ToWorld(a_position);
  TakeLight(world, vec3(0.0, 1.0, 0.0));
  gl_Position = ToScreen(world);
}
#fragment
in vec2 v_field;
flat in vec2 v_half;
flat in vec3 v_wood;
flat in vec3 v_apron;
float Hash(vec2 p) { return fract(sin(dot(p, vec2(127.1, 311.7))) * 43758.5453); }
void main() {
#ifdef SHADOW
  o_color = vec4(1.0);
#else
  const vec2 strip = vec2(1.1, 0.11);
  vec2 pixel = fwidth(v_field);
  float row = floor(v_field.y / strip.y);
  float along = v_field.x / strip.x + Hash(vec2(row, 3.0)) * 7.0;
  float tone = Hash(vec2(floor(along), row)) - 0.5;
  // Strips that are finer than pixels show their mean.
  float seen = clamp(1.5 - pixel.y / strip.y * 1.5, 0.0, 1.0);
  float fibres = texture(_Grain, vec2(v_field.x * 0.02 + tone * 5.0, v_field.y * 0.45)).r - 0.5;
  float wide = texture(_Grain, v_field * vec2(0.004, 0.03)).r - 0.5;
  vec2 inStrip = vec2(fract(along) * strip.x, fract(v_field.y / strip.y) * strip.y);
  vec2 toGap = min(inStrip, strip - inStrip);
  float gap = 1.0 - clamp(min(toGap.x, toGap.y) / max(max(pixel.x, pixel.y), 0.002), 0.0, 1.0);
  vec3 wood = v_wood * (1.0 + seen * (0.12 * tone + 0.08 * fibres) + 0.07 * wide - 0.10 * gap * seen);
  wood.b *= 1.0 - 0.12 * tone * seen;

  vec2 toLine = abs(v_field) - v_half;
  float apron = clamp(max(toLine.x, toLine.y) / max(max(pixel.x, pixel.y), 0.001) + 0.5, 0.0, 1.0);
  Surface s;
  s.normal = vec3(0.0, 1.0, 0.0);
  s.color = Linear(mix(wood, v_apron * (1.0 + 0.05 * fibres * seen), apron));
  s.roughness = 0.38 + 0.08 * fibres * seen;
  s.metallic = 0.0;
  s.glow = vec3(0.0);
  o_color = vec4(ShineOnGround(s), 1.0);
#endif
}
