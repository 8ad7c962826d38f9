// The court's surface: a unit square stretched to its size, with the lines of a tennis court.
#draw queue=ground
uniform float _Surface_Mesh_Length = 38.0;
uniform float _Surface_Mesh_Width = 20.0;
uniform float _Surface_Mesh_Height = 1.0;
uniform float _Field_Marking_Length_if_manual_ON = 23.77;
uniform float _Field_Marking_Width_if_manual_ON = 10.97;
uniform vec4 _InnerColor = vec4(0.16, 0.36, 0.62, 1.0);
uniform vec4 _OuterColor = vec4(0.13, 0.27, 0.42, 1.0);
uniform vec4 _LineColor = vec4(0.95, 0.96, 0.96, 1.0);
uniform float _Dark = 0.0;
uniform sampler2D _Wear = clear;  // lies over the whole surface
uniform sampler2D _Grain = grey;  // repeats
#vertex
out vec2 v_court;
out vec2 v_wear;
flat out vec2 v_half;
flat out vec3 v_inner;
flat out vec3 v_outer;
void main() {
  vec3 stretched = a_position * vec3(_Surface_Mesh_Length, _Surface_Mesh_Height, _Surface_Mesh_Width);
  v_court = stretched.xz;
  v_wear = a_position.xz + 0.5;
  v_half = 0.5 * vec2(_Field_Marking_Length_if_manual_ON, _Field_Marking_Width_if_manual_ON);
  v_inner = _InnerColor.rgb;
  v_outer = _OuterColor.rgb;
  vec3 world = ToWorld(stretched);
  TakeLight(world, vec3(0.0, 1.0, 0.0));
  gl_Position = ToScreen(world);
}
#fragment
in vec2 v_court;
in vec2 v_wear;
flat in vec2 v_half;
flat in vec3 v_inner;
flat in vec3 v_outer;

// How much of the pixel a band from a to b covers.
float Band(float x, float a, float b, float pixel) {
  return clamp((min(x + pixel * 0.5, b) - max(x - pixel * 0.5, a)) / pixel, 0.0, 1.0);
}

void main() {
#ifdef SHADOW
  o_color = vec4(1.0);
#else
  vec2 p = abs(v_court);
  vec2 pixel = max(fwidth(v_court), vec2(0.0005));
  float baseline = v_half.x;
  float doubles = v_half.y;
  float singles = doubles * 0.75023;  // 8.23 of 10.97 metres
  float service = baseline * 0.53850;  // 6.40 of 11.885 metres
  const float line = 0.05;
  float inLength = Band(p.x, -1.0, baseline, pixel.x);
  float marks = Band(p.x, baseline - 0.1, baseline, pixel.x) * Band(p.y, -1.0, doubles, pixel.y);
  marks = max(marks, Band(p.y, doubles - line, doubles, pixel.y) * inLength);
  marks = max(marks, Band(p.y, singles - line, singles, pixel.y) * inLength);
  marks = max(marks, Band(p.x, service - line, service, pixel.x) * Band(p.y, -1.0, singles, pixel.y));
  marks = max(marks, Band(v_court.y, -line * 0.5, line * 0.5, pixel.y) * Band(p.x, -1.0, service, pixel.x));
  marks = max(marks, Band(v_court.y, -line * 0.5, line * 0.5, pixel.y) * Band(p.x, baseline - 0.2, baseline, pixel.x));

  float inside = inLength * Band(p.y, -1.0, doubles, pixel.y);
  float grain = texture(_Grain, v_court * 0.85).r;
  vec3 color = mix(v_outer, v_inner, inside) * (0.97 + 0.06 * grain);
  color = mix(color, _LineColor.rgb, marks * (0.92 + 0.1 * grain));
  vec4 wear = texture(_Wear, v_wear);
  color = mix(color, wear.rgb, wear.a);

  Surface s;
  s.normal = vec3(0.0, 1.0, 0.0);
  s.color = Linear(color) * (1.0 - 0.75 * _Dark);
  s.roughness = 0.78;
  s.metallic = 0.0;
  s.glow = vec3(0.0);
  o_color = vec4(ShineOnGround(s), 1.0);
#endif
}
