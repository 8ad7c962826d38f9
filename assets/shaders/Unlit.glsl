// Exactly the colour that it is given, in any light.
uniform vec4 _Color = vec4(1.0);
uniform sampler2D _MainTex = white;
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
void main() { o_color = _Color * v_color * texture(_MainTex, v_uv); }
