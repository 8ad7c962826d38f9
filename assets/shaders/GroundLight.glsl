// Keeps what reaches the ground: how much of the sun, and of the sky.
#draw depth-test=off depth-write=off cull=none
#vertex
void main() {
  vec2 uv = vec2(float(gl_VertexID % 2), float(gl_VertexID / 2)) * 2.0;
  vec2 place = (uv - view_contact.zw) / view_contact.xy;
  TakeLight(vec3(place.x, 0.0, place.y), vec3(0.0, 1.0, 0.0));
  gl_Position = vec4(uv * 2.0 - 1.0, 0.0, 1.0);
}
#fragment
void main() {
  o_color = vec4(SunReaches(), ContactLight(vec3(0.0, 1.0, 0.0)), 0.0, 1.0);
}
