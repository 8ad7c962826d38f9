// A ball with its panels and seams. From afar only its colour is left of them, which is easier to follow.
uniform vec4 _Color = vec4(1.0);
uniform sampler2D _MainTex = white;
uniform vec4 _Glow = vec4(0.0);
#vertex
out vec3 v_normal;
out vec2 v_uv;
void main() {
  vec3 world = ToWorld(a_position);
  v_normal = NormalToWorld(a_normal);
  v_uv = a_uv;
  TakeLight(world, v_normal);
  gl_Position = ToScreen(world);
}
#fragment
in vec3 v_normal;
in vec2 v_uv;
void main() {
#ifdef SHADOW
  o_color = vec4(1.0);
#else
  float pixel = length(fwidth(v_normal));  // its size on a ball of radius 1
  vec3 color = mix(texture(_MainTex, v_uv).rgb, _Color.rgb, smoothstep(0.06, 0.14, pixel));
  Surface s;
  s.normal = normalize(v_normal);
  s.color = Linear(color);
  s.roughness = 0.7;
  s.metallic = 0.0;
  s.glow = Linear(_Glow.rgb);
  o_color = vec4(Shine(s), 1.0);
#endif
}
