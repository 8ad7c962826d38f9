// A large dull thing around the scene, lit at its corners. No shadow reaches it. Vertex colours multiply its texture.
uniform vec4 _Color = vec4(1.0);
uniform sampler2D _MainTex = white;
#vertex
out vec3 v_light;
out vec2 v_uv;
out vec4 v_color;
void main() {
  v_light = OpenLight(NormalToWorld(a_normal));
  v_uv = a_uv;
  v_color = _Color * a_color;
  gl_Position = ToScreen(ToWorld(a_position));
}
#fragment
in vec3 v_light;
in vec2 v_uv;
in vec4 v_color;
void main() {
  vec4 color = v_color * texture(_MainTex, v_uv);
  o_color = vec4(Dither(Shown(Linear(color.rgb) * v_light)), color.a);
}
