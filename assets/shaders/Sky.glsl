// The background: the sky from the horizon up.
#draw depth-test=off depth-write=off cull=none queue=background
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
  // Below one step of the display's colours, so that the gradient shows no bands.
  float noise = fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715)))) - 0.5;
  o_color = vec4(color + noise / 255.0, 1.0);
}
