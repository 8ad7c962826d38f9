// A ribbon along a way: a_extra0 is the way and half the width to this side, a_extra1 what the ribbon's face looks to;
// without a length that is the camera. Its edges fade over a pixel.
#draw blend=alpha cull=none depth-write=off queue=translucent
uniform vec4 _Color = vec4(1.0);
uniform float _Rim = 0.0;   // the share of its width that is dark, along both edges
uniform float _Soft = 0.0;  // 1: fades from the middle to both sides, like a streak of light
uniform float _WholeFrom = 0.0;  // metres from the camera; nearer it gets thinner, so that it hides nothing
#vertex
out vec4 v_color;
out vec2 v_uv;
void main() {
  vec3 world = ToWorld(a_position);
  vec3 way = mat3(u_model) * a_extra0.xyz;
  vec3 face = dot(a_extra1.xyz, a_extra1.xyz) > 0.0 ? mat3(u_model) * a_extra1.xyz : view_camera.xyz - world;
  vec3 side = cross(way, face);
  float length2 = dot(side, side);
  float share = _WholeFrom > 0.0 ? min(distance(view_camera.xyz, world) / _WholeFrom, 1.0) : 1.0;
  if (length2 > 0.0) world += side * inversesqrt(length2) * a_extra0.w * share;
  v_color = a_color;
  v_uv = a_uv;
  gl_Position = ToScreen(world);
}
#fragment
in vec4 v_color;
in vec2 v_uv;
void main() {
  float edge = (1.0 - abs(v_uv.y)) / max(fwidth(v_uv.y), 0.0001);
  float round = 1.0 - v_uv.y * v_uv.y;
  o_color = _Color * v_color * vec4(1.0, 1.0, 1.0, clamp(edge, 0.0, 1.0) * mix(1.0, round * round, _Soft));
  float line = clamp((1.0 - _Rim - abs(v_uv.y)) / max(fwidth(v_uv.y), 0.0001) + 0.5, 0.0, 1.0);
  o_color *= _Rim > 0.0 ? mix(vec4(0.08, 0.1, 0.16, 0.6), vec4(1.0), line) : vec4(1.0);
}
