// The background: the sky from the horizon up, where nothing stands before it.
#draw depth-write=off cull=none
#vertex
out vec2 v_place;
void main() {
  v_place = vec2(float(gl_VertexID % 2) * 4.0 - 1.0, float(gl_VertexID / 2) * 4.0 - 1.0);
  gl_Position = vec4(v_place, 1.0, 1.0);
}
#fragment
in vec2 v_place;
void main() {
  vec4 far = view_inverse * vec4(v_place, 1.0, 1.0);
  vec3 direction = normalize(far.xyz / far.w - view_camera.xyz);
  vec3 color = mix(view_skyHorizonShown.rgb, view_skyTopShown.rgb, smoothstep(0.0, 0.55, max(direction.y, 0.0)));
  o_color = vec4(Dither(color), 1.0);
}
