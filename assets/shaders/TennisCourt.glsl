// The court's surface: a unit square stretched to its size, with the lines of a tennis court.
uniform float _Surface_Mesh_Length = 38.0;
uniform float _Surface_Mesh_Width = 20.0;
uniform float _Surface_Mesh_Height = 1.0;
uniform float _Field_Marking_Length_if_manual_ON = 23.77;
uniform float _Field_Marking_Width_if_manual_ON = 10.97;
uniform vec4 _InnerColor = vec4(0.16, 0.36, 0.62, 1.0);
uniform vec4 _OuterColor = vec4(0.13, 0.27, 0.42, 1.0);
uniform vec4 _LineColor = vec4(0.95, 0.96, 0.96, 1.0);
uniform float _Dark = 0.0;
#vertex
out vec3 v_world;
out vec2 v_court;
void main() {
  vec3 stretched = a_position * vec3(_Surface_Mesh_Length, _Surface_Mesh_Height, _Surface_Mesh_Width);
  v_court = stretched.xz;
  v_world = ToWorld(stretched);
  gl_Position = ToScreen(v_world);
}
#fragment
in vec3 v_world;
in vec2 v_court;

float Hash(vec2 p) { return fract(sin(dot(p, vec2(127.1, 311.7))) * 43758.5453); }
float Noise(vec2 p) {
  vec2 i = floor(p);
  vec2 f = p - i;
  f = f * f * (3.0 - 2.0 * f);
  return mix(mix(Hash(i), Hash(i + vec2(1.0, 0.0)), f.x), mix(Hash(i + vec2(0.0, 1.0)), Hash(i + 1.0), f.x), f.y);
}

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
  float baseline = _Field_Marking_Length_if_manual_ON * 0.5;
  float doubles = _Field_Marking_Width_if_manual_ON * 0.5;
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
  vec3 color = Linear(mix(_OuterColor.rgb, _InnerColor.rgb, inside));
  // Sand in the paint, and the wear behind the baselines and at the service line.
  float far = clamp(length(pixel) * 12.0, 0.0, 1.0);
  color *= 0.97 + 0.06 * mix(Noise(v_court * 60.0), 0.5, far) + 0.05 * (Noise(v_court * 0.7) - 0.5);
  float worn = exp(-pow((p.x - baseline - 0.4) / 0.9, 2.0)) * exp(-pow(v_court.y / 3.2, 2.0));
  color = mix(color, Linear(vec3(0.42, 0.52, 0.62)), worn * 0.10 * Noise(v_court * 5.0));
  color = mix(color, Linear(_LineColor.rgb), marks * (0.93 + 0.07 * Noise(v_court * 25.0)));

  Surface s;
  s.position = v_world;
  s.normal = vec3(0.0, 1.0, 0.0);
  s.color = color * (1.0 - 0.75 * _Dark);
  s.roughness = 0.78;
  s.metallic = 0.0;
  s.occlusion = 1.0;
  s.glow = vec3(0.0);
  o_color = vec4(Shine(s), 1.0);
#endif
}
