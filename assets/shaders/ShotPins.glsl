// Where shots were taken: discs and rings on the ground. a_extra0 is the corner, whether it is full, and when it comes.
#draw blend=alpha cull=none depth-write=off queue=translucent
uniform float _Age = 100.0;  // seconds since the first were put down
uniform float _FadeIn = 1.0;   // seconds
uniform float _Radius = 0.22;
#vertex
out vec2 v_corner;
out vec4 v_color;
flat out float v_isFull;
void main() {
  float share = clamp((_Age - a_extra0.w) / _FadeIn, 0.0, 1.0);
  v_corner = a_extra0.xy * 1.1;  // room for a soft edge
  v_color = a_color * vec4(1.0, 1.0, 1.0, share);
  v_isFull = a_extra0.z;
  gl_Position = ToScreen(ToWorld(a_position + vec3(v_corner.x, 0.0, v_corner.y) * _Radius + vec3(0.0, 0.02, 0.0)));
}
#fragment
in vec2 v_corner;
in vec4 v_color;
flat in float v_isFull;
void main() {
  float middle = length(v_corner);
  float soft = max(fwidth(middle), 0.0001);
  float disc = clamp((1.0 - middle) / soft + 0.5, 0.0, 1.0);
  float line = max(0.2, 1.3 * soft);  // still there from far away
  float inside = clamp((1.0 - line - middle) / soft + 0.5, 0.0, 1.0);
  o_color = v_color;
  // A dark rim sets full ones off, a dark middle the hollow ones.
  o_color.rgb = mix(o_color.rgb, o_color.rgb * 0.25, v_isFull > 0.5 ? 0.55 * (1.0 - inside) : inside);
  o_color.a *= disc * (v_isFull > 0.5 ? 1.0 : mix(0.95, 0.3, inside));
}
