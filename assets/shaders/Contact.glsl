// Turns how close things are above the ground into soft darkness, in two passes: along x, then along z.
#draw depth-test=off depth-write=off cull=none
uniform vec4 _Step = vec4(0.0);    // to the next texel
uniform float _FromDepth = 0.0;    // 1: the texture holds heights, 0 at the ground
uniform sampler2D _MainTex = black;
#vertex
out vec2 v_uv;
void main() {
  v_uv = vec2(float(gl_VertexID % 2), float(gl_VertexID / 2)) * 2.0;
  gl_Position = vec4(v_uv * 2.0 - 1.0, 0.0, 1.0);
}
#fragment
in vec2 v_uv;
void main() {
  float sum = 0.0;
  float weights = 0.0;
  for (int i = -3; i <= 3; ++i) {
    float weight = exp(-float(i * i) / 5.0);
    float value = texture(_MainTex, v_uv + _Step.xy * float(i)).r;
    sum += weight * mix(value, (1.0 - value) * (1.0 - value), _FromDepth);
    weights += weight;
  }
  float covered = sum / weights;
  // A shoe covers little of the blurred map, and still counts.
  o_color = vec4(_FromDepth > 0.5 ? covered : 0.85 * (1.0 - exp(-3.0 * covered)));
}
