// Boards of light that show what a camera films, repeated along them. They open like blinds, in a wave.
#draw blend=alpha depth-write=off queue=translucent depth-offset=-2
uniform float _Show_Anim = 0.0;
uniform sampler2D _MainTex = black;
uniform float _Scroll_Speed = 0.0;  // repeats a second
#vertex
out vec2 v_uv;
void main() {
  v_uv = a_uv;
  gl_Position = _Show_Anim > 0.0 ? ToScreen(ToWorld(a_position)) : vec4(0.0, 0.0, -2.0, 1.0);
}
#fragment
in vec2 v_uv;
void main() {
  float wave = abs(fract(v_uv.x * 0.5) - 0.5) * 2.0;
  float open = clamp(_Show_Anim * 1.8 - 0.8 * wave, 0.0, 1.0);
  // From far away a pixel sees many of the film's.
  vec2 seen = fwidth(v_uv), place = v_uv + vec2(view_time.x * _Scroll_Speed, 0.0);
  vec3 color = vec3(0.0);
  for (int i = 0; i < 8; ++i) {
    vec2 aside = vec2(float(i % 2) - 0.5, (float(i / 2) - 1.5) * 0.5) * 0.5;
    color += texture(_MainTex, place + aside * seen).rgb;
  }
  if (fract(v_uv.x * 12.0 + v_uv.y * 0.35) > open) discard;
  o_color = vec4(color / 8.0, 1.0);
}
