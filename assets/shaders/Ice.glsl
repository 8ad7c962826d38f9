// A rink's ice, with the floor of the hall behind its round corners.
#draw queue=ground
uniform vec4 _Rink = vec4(30.0, 15.0, 8.5, 0.0);  // half its length and width, the corners' radius
uniform vec4 _Color = vec4(0.800, 0.828, 0.848, 1.0);
uniform vec4 _FloorColor = vec4(0.11, 0.14, 0.18, 1.0);
uniform float _ColorMultiplier = 1.0;
uniform sampler2D _Grain = grey;  // repeats
#vertex
out vec2 v_rink;
flat out vec3 v_round;  // where the corners' middles are, and their radius
flat out vec3 v_ice;
flat out vec3 v_floor;
void main() {
  v_rink = a_position.xz;
  v_round = vec3(_Rink.xy - _Rink.z, _Rink.z);
  v_ice = _Color.rgb * _ColorMultiplier;
  v_floor = _FloorColor.rgb;
  vec3 world = ToWorld(a_position);
  TakeLight(world, vec3(0.0, 1.0, 0.0));
  gl_Position = ToScreen(world);
}
#fragment
in vec2 v_rink;
flat in vec3 v_round;
flat in vec3 v_ice;
flat in vec3 v_floor;
void main() {
#ifdef SHADOW
  o_color = vec4(1.0);
#else
  vec2 toCorner = abs(v_rink) - v_round.xy;
  float outside = length(max(toCorner, 0.0)) - v_round.z;
  float floorShare = clamp(outside / 0.05, 0.0, 1.0);
  // What skates have left: fine scratches across each other, and a haze of snow.
  vec2 p = v_rink;
  float one = texture(_Grain, vec2(dot(p, vec2(0.020, 0.004)), dot(p, vec2(-0.15, 0.74)))).r;
  float two = texture(_Grain, vec2(dot(p, vec2(0.012, -0.017)), dot(p, vec2(0.55, 0.39))) + 0.43).r;
  float haze = texture(_Grain, p * 0.0031).r - 0.5;
  float scratched = 0.5 * (one + two) - 0.5;
  vec3 color = v_ice * (1.0 + 0.05 * scratched + 0.035 * haze);

  Surface s;
  s.normal = vec3(0.0, 1.0, 0.0);
  s.color = Linear(mix(color, v_floor, floorShare));
  s.roughness = mix(0.30 + 0.12 * scratched, 0.9, floorShare);
  s.metallic = 0.0;
  s.glow = vec3(0.0);
  o_color = vec4(ShineOnGround(s), 1.0);
#endif
}
