// Text that a camera drew into a texture, repeated along a field of the court and moving along it.
#draw blend=premultiplied depth-write=off queue=translucent
uniform vec4 _Color = vec4(1.0);
uniform sampler2D _MainTex = black;
uniform float _Tiling = 1.0;
uniform float _Y_offset = 0.0;
uniform float _Scroll_Speed = 0.0;  // repeats a second
uniform float _End_Fade = 0.0;      // share of the field over which it fades at each end
#vertex
out vec2 v_uv;
out float v_along;
void main() {
  v_along = a_uv.x;
  v_uv = vec2(a_uv.x * _Tiling + view_time.x * _Scroll_Speed, a_uv.y + _Y_offset);
  gl_Position = ToScreen(ToWorld(a_position));
}
#fragment
in vec2 v_uv;
in float v_along;
// What a camera drew over nothing is already multiplied with its alpha.
void main() {
  float shown = clamp(min(v_along, 1.0 - v_along) / max(_End_Fade, 0.0001), 0.0, 1.0);
  o_color = texture(_MainTex, v_uv) * vec4(_Color.rgb, 1.0) * (_Color.a * shown);
}
