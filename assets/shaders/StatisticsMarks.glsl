// Balls, sticks and coloured ground for figures on the court, each of which comes at its time. a_extra0 is the corner,
// the kind (0 ground, 1 shadow, 2 stick, 3 ball) and when it comes; a_extra1 half the size on the ground, the height of
// a stick and from how high a ball falls.
#draw blend=alpha cull=none queue=translucent
uniform float _Age = 100.0;  // seconds since all of them were put down
#vertex
out vec2 v_corner;
out vec2 v_half;
out vec4 v_color;
flat out float v_kind;
void main() {
  float share = clamp((_Age - a_extra0.w) / 0.3, 0.0, 1.0);
  float come = 1.0 - (1.0 - share) * (1.0 - share);
  vec3 world = ToWorld(a_position);
  vec3 toEye = normalize(view_camera.xyz - world);
  vec3 right = normalize(cross(vec3(0.0, 1.0, 0.0001), toEye));
  v_corner = a_extra0.xy;
  v_half = a_extra1.xy;
  v_kind = a_extra0.z;
  v_color = a_color;
  if (v_kind < 1.5) {
    world += vec3(a_extra0.x * a_extra1.x, 0.0, a_extra0.y * a_extra1.y);
    v_color.a *= come;
  } else if (v_kind < 2.5) {
    world += right * (a_extra0.x * a_extra1.x) + vec3(0.0, (a_extra0.y * 0.5 + 0.5) * a_extra1.z * come, 0.0);
  } else {
    world.y += a_extra1.w * (1.0 - share * share);
    world += (right * a_extra0.x + cross(toEye, right) * a_extra0.y) * a_extra1.x * min(share * 4.0, 1.0);
  }
  gl_Position = ToScreen(world);
}
#fragment
in vec2 v_corner;
in vec2 v_half;
in vec4 v_color;
flat in float v_kind;
void main() {
  o_color = v_color;
  float middle = length(v_corner);
  if (v_kind < 0.5) {
    vec2 inside = (1.0 - abs(v_corner)) * v_half;
    float edge = min(inside.x, inside.y);
    float line = 1.0 - smoothstep(0.05, 0.05 + fwidth(edge), edge);
    o_color.a *= mix(0.36, 0.95, line);
  } else if (v_kind < 1.5) {
    o_color.a *= 1.0 - smoothstep(0.3, 1.0, middle);
  } else if (v_kind > 2.5) {
    float soft = max(fwidth(middle), 0.0001);
    if (middle > 1.0) discard;
    float height = sqrt(max(1.0 - middle * middle, 0.0));
    float light = 0.66 + 0.34 * (v_corner.y * 0.75 + height * 0.65);
    float shine = pow(max(dot(vec3(v_corner, height), normalize(vec3(-0.3, 0.7, 0.7))), 0.0), 24.0);
    o_color.rgb = o_color.rgb * light + 0.35 * shine;
    o_color.a *= clamp((1.0 - middle) / soft, 0.0, 1.0);
  }
}
