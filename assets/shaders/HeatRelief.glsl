// Hills of heat. a_uv holds the heat before and after a change, a_extra0 the slopes of both along x and z.
#draw blend=alpha queue=translucent
uniform float _Grown = 1.0;  // share of the change
uniform vec4 _Foot = vec4(0.54, 0.19, 0.06, 1.0);
uniform vec4 _Low = vec4(0.82, 0.34, 0.1, 1.0);
uniform vec4 _Middle = vec4(0.96, 0.54, 0.12, 1.0);
uniform vec4 _High = vec4(1.0, 0.76, 0.24, 1.0);
uniform vec4 _Peak = vec4(1.0, 0.95, 0.75, 1.0);
#vertex
out vec3 v_normal;
out float v_heat;
void main() {
  vec2 heights = 1.8 * a_uv * a_uv * (3.0 - 2.0 * a_uv);
  vec2 slope = mix(a_extra0.xy, a_extra0.zw, _Grown);
  v_heat = mix(a_uv.x, a_uv.y, _Grown);
  vec3 world = ToWorld(a_position + vec3(0.0, mix(heights.x, heights.y, _Grown) + 0.02, 0.0));
  v_normal = NormalToWorld(normalize(vec3(-slope.x, 1.0, -slope.y)));
  TakeLight(world, v_normal);
  gl_Position = ToScreen(world);
}
#fragment
in vec3 v_normal;
in float v_heat;
void main() {
  float level = v_heat * 9.0;
  float levelsInPixel = max(fwidth(level), 0.0001);
  float opacity = smoothstep(0.06, 0.34, v_heat);
  if (opacity <= 0.0) discard;
  vec3 color = mix(_Foot.rgb, _Low.rgb, smoothstep(0.05, 0.3, v_heat));
  color = mix(color, _Middle.rgb, smoothstep(0.25, 0.55, v_heat));
  color = mix(color, _High.rgb, smoothstep(0.5, 0.8, v_heat));
  color = mix(color, _Peak.rgb, smoothstep(0.78, 1.0, v_heat));
  // Lines of equal heat, half-way between whole values, where no plateau frays them.
  float line = abs(fract(level) - 0.5) / levelsInPixel;
  Surface s;
  s.normal = normalize(v_normal);
  s.color = Linear(color);
  s.roughness = 0.5;
  s.metallic = 0.0;
  s.glow = Linear(color) * (0.25 + 0.35 * v_heat);
  color = mix(Shine(s), vec3(1.0), 0.5 * (1.0 - smoothstep(0.5, 1.3, line)) * smoothstep(0.9, 1.3, level));
  o_color = vec4(color, opacity);
}
