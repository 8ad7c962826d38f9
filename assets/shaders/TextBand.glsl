// Text that a camera drew into a texture, repeated along a band and moving along it.
#draw blend=premultiplied depth-write=off queue=translucent
uniform vec4 _Color = vec4(1.0);
uniform sampler2D _RenderText = black;
uniform vec4 _Tiling = vec4(1.0, 1.0, 0.0, 0.0);
uniform float _Offset_Y = 0.0;
uniform float _Scroll_Speed = -0.1;  // repeats a second
#vertex
out vec2 v_uv;
void main() {
  v_uv = a_uv * _Tiling.xy + vec2(view_time.x * _Scroll_Speed, _Offset_Y);
  gl_Position = ToScreen(ToWorld(a_position));
}
#fragment
in vec2 v_uv;
// What a camera drew over nothing is already multiplied with its alpha.
void main() { o_color = texture(_RenderText, v_uv) * vec4(_Color.rgb, 1.0) * _Color.a; }
