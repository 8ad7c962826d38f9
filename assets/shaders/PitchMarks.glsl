// Lines and filled shapes on level ground, sharp from any distance and never thinner than 0.8 of a pixel.
//
// a_uv says what a corner keeps its distance from: 0 the middle of the field, 1 and -1 its edges. a_position is that
// distance, with half the width of the line in y. a_normal is the way to the side of the line (x and z), and whether
// the corner stands in its middle (y: 0) or at that side (y: 1).
#draw queue=ground blend=alpha cull=none depth-write=off depth-offset=-2
uniform float _Playable_Area_Length = 0.0;
uniform float _Playable_Area_Width = 0.0;
uniform float _Roughness = 0.8;
uniform sampler2D _Grain = grey;  // repeats
uniform float _Worn = 0.25;       // how much of the paint the grain takes away
#vertex
out vec4 v_color;
out vec2 v_grain;
out vec2 v_across;  // from the middle of the line, and half its width
void main() {
  vec2 middle = a_position.xz + a_uv * 0.5 * vec2(_Playable_Area_Length, _Playable_Area_Width);
  vec3 onLine = ToWorld(vec3(middle.x, 0.0, middle.y));
  // Room for the soft edge: a pixel, as long as it is on the ground.
  vec3 toEye = view_camera.xyz - onLine;
  float lens = length(vec3(view_projection[0][1], view_projection[1][1], view_projection[2][1]));
  float pixel = 2.0 * length(toEye) / (lens * view_screen.y);
  float room = min(1.5 * pixel / max(abs(toEye.y) / length(toEye), 0.04), 1.0);
  float across = (a_position.y + room) * a_normal.y;
  v_across = vec2(across, a_position.y);
  vec3 world = onLine + vec3(a_normal.x, 0.0, a_normal.z) * across;
  v_color = a_color;
  v_grain = world.xz * 0.9;
  TakeLight(world, vec3(0.0, 1.0, 0.0));
  gl_Position = ToScreen(world);
}
#fragment
in vec4 v_color;
in vec2 v_grain;
in vec2 v_across;
void main() {
  float pixel = max(length(vec2(dFdx(v_across.x), dFdy(v_across.x))), 0.0005);
  float covered = clamp((max(v_across.y, 0.4 * pixel) - abs(v_across.x)) / pixel + 0.5, 0.0, 1.0);
  float grain = texture(_Grain, v_grain).r;
  Surface s;
  s.normal = vec3(0.0, 1.0, 0.0);
  s.color = Linear(v_color.rgb);
  s.roughness = _Roughness;
  s.metallic = 0.0;
  s.glow = vec3(0.0);
  o_color = vec4(ShineOnGround(s), v_color.a * covered * (1.0 - _Worn * grain));
}
