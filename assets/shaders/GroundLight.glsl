// Keeps what reaches the ground: how much of the sun, and of the sky.
#draw depth-test=off depth-write=off cull=none
#vertex
out vec2 v_uv;
void main() {
  v_uv = vec2(float(gl_VertexID % 2), float(gl_VertexID / 2)) * 2.0;
  gl_Position = vec4(v_uv * 2.0 - 1.0, 0.0, 1.0);
}
#fragment
in vec2 v_uv;
void main() {
  vec2 place = (v_uv - view_contact.zw) / view_contact.xy;
  vec3 world = vec3(place.x, 0.0, place.y);
  vec3 up = vec3(0.0, 1.0, 0.0);
  o_color = vec4(SunReaches(world, up), ContactLight(world, up), 0.0, 1.0);
}
