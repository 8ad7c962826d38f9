// A solid surface in the light. Vertex colours multiply its colour.
uniform vec4 _Color = vec4(1.0);
uniform sampler2D _MainTex = white;
uniform float _Roughness = 0.7;
uniform float _Metallic = 0.0;
uniform vec4 _Glow = vec4(0.0);
#vertex
out vec3 v_normal;
out vec2 v_uv;
out vec4 v_color;
void main() {
  vec3 world = ToWorld(a_position);
  v_normal = NormalToWorld(a_normal);
  v_uv = a_uv;
  v_color = a_color * _Color;
  TakeLight(world, v_normal);
  gl_Position = ToScreen(world);
}
#fragment
in vec3 v_normal;
in vec2 v_uv;
in vec4 v_color;
void main() {
#ifdef SHADOW
  o_color = vec4(1.0);
#else
  vec4 color = v_color * texture(_MainTex, v_uv);
  Surface s;
  s.normal = normalize(v_normal);
  s.color = Linear(color.rgb);
  s.roughness = _Roughness;
  s.metallic = _Metallic;
  s.glow = Linear(_Glow.rgb);
  o_color = vec4(Shine(s), color.a);
#endif
}
