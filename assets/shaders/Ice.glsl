// A rink's ice, with the floor of the hall behind its round corners.
#draw queue=ground
uniform vec4 _Rink = vec4(30.0, 15.0, 8.5, 0.0);  // half its length and width, the corners' radius
uniform vec4 _Color = vec4(0.800, 0.828, 0.848, 1.0);
uniform vec4 _FloorColor = vec4(0.11, 0.14, 0.18, 1.0);
uniform float _ColorMultiplier = 1.0;
uniform sampler2D _Grain = grey;  // repeats
#vertex
out vec3 v_world;
out vec2 v_rink;
void main() {
  v_rink = a_position.xz;
  v_world = ToWorld(a_position);
  gl_Position = ToScreen(v_world);
}
#fragment
in vec3 v_world;
in vec2 v_rink;
void main() {
#ifdef SHADOW
  o_color = vec4(1.0);
#else
  vec2 toCorner = abs(v_rink) - (_Rink.xy - _Rink.z);
  float outside = length(max(toCorner, 0.0)) - _Rink.z;
  float floorShare = clamp(outside / 0.05, 0.0, 1.0);
  // What skates have left: fine scratches across each other, and a haze of snow.
  vec2 p = v_rink;
  float one = texture(_Grain, vec2(dot(p, vec2(0.020, 0.004)), dot(p, vec2(-0.15, 0.74)))).r;
  float two = texture(_Grain, vec2(dot(p, vec2(0.012, -0.017)), dot(p, vec2(0.55, 0.39))) + 0.43).r;
  float haze = texture(_Grain, p * 0.0031).r - 0.5;
  float scratched = 0.5 * (one + two) - 0.5;
  vec3 color = _Color.rgb * _ColorMultiplier * (1.0 + 0.05 * scratched + 0.035 * haze);

  Surface s;
  s.position = v_world;
  s.normal = vec3(0.0, 1.0, 0.0);
  s.color = Linear(mix(color, _FloorColor.rgb, floorShare));
  s.roughness = mix(0.30 + 0.12 * scratched, 0.9, floorShare);
  s.metallic = 0.0;
  s.occlusion = 1.0;
  s.glow = vec3(0.0);
  o_color = vec4(ShineOnGround(s), 1.0);
#endif
}
