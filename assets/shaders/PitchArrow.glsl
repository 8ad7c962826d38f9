// An arrow that lies on the pitch: from its tail along +x, fading in from there. The mesh runs from 0 to 1 along x and
// from -1 to 1 across.
#draw blend=alpha cull=none depth-write=off queue=translucent
uniform vec4 _Color = vec4(1.0);
uniform float _ScaleX = 40.0;                     // length in metres
uniform float _RevealX = 1.0;                     // share of it that is drawn
uniform vec4 _Shape = vec4(1.6, 3.4, 6.0, 0.0);   // half the width of shaft and head, length of the head, chevrons
#vertex
out vec2 v_place;  // metres
flat out float v_length;
void main() {
  v_length = max(_ScaleX * _RevealX, _Shape.z);
  v_place = vec2(a_position.x * v_length, a_position.z * _Shape.y);
  gl_Position = ToScreen(ToWorld(vec3(v_place.x, 0.0, v_place.y)));
}
#fragment
in vec2 v_place;
flat in float v_length;
void main() {
  float toTip = v_length - v_place.x;
  float across = abs(v_place.y);
  float isHead = step(toTip, _Shape.z);
  // Distance to the edge, in metres, positive within.
  float inHead = (_Shape.y * toTip / _Shape.z - across) * _Shape.z / length(_Shape.yz);
  float inside = mix(_Shape.x - across, inHead, isHead);
  float edge = clamp(inside / max(fwidth(across), 0.0001) + 0.5, 0.0, 1.0);
  float fade = smoothstep(0.0, 0.55, v_place.x / v_length);
  // Chevrons point along the way and fade out before the head.
  float step_ = _Shape.x * 1.5;
  float phase = (toTip - _Shape.z * 0.6 - across * 0.8) / step_;
  float soft = fwidth(phase);
  float band = abs(fract(phase) - 0.5) * 2.0;
  float dark = smoothstep(0.5 - soft, 0.5 + soft, band) * (1.0 - isHead) * _Shape.w;
  o_color = _Color;
  o_color.a *= edge * mix(0.08, 1.0, fade) * (1.0 - dark * 0.45) * clamp(_RevealX * 4.0, 0.0, 1.0);
}
