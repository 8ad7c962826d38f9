// Cords in squares. u runs across the court in metres, v up from the ground.
#draw blend=alpha cull=none depth-write=off queue=translucent
uniform vec4 _Color = vec4(0.06, 0.07, 0.08, 1.0);
#vertex
out vec2 v_uv;
void main() {
  vec3 world = ToWorld(a_position);
  v_uv = a_uv;
  TakeLight(world, vec3(0.0, 1.0, 0.0));
  gl_Position = ToScreen(world);
}
#fragment
in vec2 v_uv;
void main() {
  const float square = 0.045;
  const float cord = 0.0045;
  vec2 pixel = max(fwidth(v_uv), vec2(0.0001));
  vec2 toCord = abs(fract(v_uv / square) - 0.5) * square;  // from the middle of a square
  vec2 covered = clamp((toCord - (square - cord) * 0.5) / pixel + 0.5, 0.0, 1.0);
  // Where cords are finer than pixels their mean shows, so that nothing flickers.
  vec2 mean = vec2(cord / square);
  covered = mix(covered, mean, clamp(pixel / square * 1.6 - 0.3, 0.0, 1.0));
  float alpha = 1.0 - (1.0 - covered.x) * (1.0 - covered.y);
  Surface s;
  s.normal = vec3(0.0, 1.0, 0.0);
  s.color = Linear(_Color.rgb);
  s.roughness = 0.9;
  s.metallic = 0.0;
  s.glow = vec3(0.0);
  o_color = vec4(Shine(s), alpha * _Color.a);
}
