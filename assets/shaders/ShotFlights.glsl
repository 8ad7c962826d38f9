// Balls that fly along ribbons, again and again, each with a trail. a_extra0 is the way and the side; a_extra1 how long
// after the flight's beginning the ball is here, and how fast it is then.
#draw blend=alpha cull=none depth-write=off queue=translucent
uniform float _Age = 0.0;  // seconds since the flights last began
uniform float _Trail = 1.0;
const float c_ball = 0.14;
#vertex
out vec4 v_color;
out float v_across;
out float v_since;  // seconds since the ball was here
out float v_speed;
void main() {
  vec3 world = ToWorld(a_position);
  vec3 side = cross(normalize(mat3(u_model) * a_extra0.xyz), normalize(view_camera.xyz - world));
  float shortened = max(length(side), 0.001);
  world += side / shortened * (a_extra0.w * c_ball);
  v_since = _Age - a_extra1.x;
  v_speed = a_extra1.y * shortened;  // so that balls look round
  v_across = a_extra0.w * c_ball;
  v_color = a_color;
  gl_Position = ToScreen(world);
}
#fragment
in vec4 v_color;
in float v_across;
in float v_since;
in float v_speed;
void main() {
  float soft = max(fwidth(v_across), 0.0001);
  float middle = length(vec2(v_since * v_speed, v_across));
  float ball = clamp((c_ball - middle) / soft, 0.0, 1.0);
  float age = v_since / _Trail;
  float trail = 0.0;
  if (age > 0.0 && age < 1.0) {
    float width = max(c_ball * 0.6 * (1.0 - age), soft * 0.6);
    trail = clamp((width - abs(v_across)) / soft + 0.5, 0.0, 1.0) * (1.0 - age) * 0.95;
  }
  float alpha = max(ball, trail);
  if (alpha <= 0.0) discard;
  o_color = vec4(mix(v_color.rgb, vec3(1.0), ball), alpha * v_color.a);
}
