// Boards that shine in exactly their colours: light letters of a picture in the colour of the mesh, on the board's own.
uniform sampler2D _MainTex = white;
uniform vec4 _Board = vec4(0.055, 0.1, 0.22, 1.0);
#vertex
out vec2 v_uv;
out vec4 v_color;
void main() {
  v_uv = a_uv;
  v_color = a_color;
  gl_Position = ToScreen(ToWorld(a_position));
}
#fragment
in vec2 v_uv;
in vec4 v_color;
void main() { o_color = mix(_Board, v_color, clamp((texture(_MainTex, v_uv).r - 0.1) * 2.2, 0.0, 1.0)); }
