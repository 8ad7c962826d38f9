// Square tiles on the ground, one for each texel, coloured by its heat. Seen in the colours as they are given.
#draw blend=alpha cull=none depth-write=off queue=translucent
uniform sampler2D _HeatmapTex = black;
uniform vec4 _Pitch = vec4(105.0, 68.0, 0.0, 0.0);  // its size in metres
uniform float _Opacity = 0.9;
uniform vec4 _LowColor = vec4(0.09, 0.77, 0.26, 1.0);
uniform vec4 _MidColor = vec4(0.94, 0.88, 0.18, 1.0);
uniform vec4 _HighColor = vec4(0.98, 0.53, 0.08, 1.0);
uniform vec4 _PeakColor = vec4(0.86, 0.12, 0.08, 1.0);
#vertex
out vec2 v_uv;
void main() {
  v_uv = a_uv;
  gl_Position = ToScreen(ToWorld(a_position));
}
#fragment
in vec2 v_uv;
void main() {
  // As wide as a pixel, by a distance that is the same in all tiles.
  vec2 metres = v_uv * _Pitch.xy;
  float pixel = max(length(vec2(dFdx(metres.x), dFdy(metres.x))), length(vec2(dFdx(metres.y), dFdy(metres.y))));

  vec2 count = vec2(textureSize(_HeatmapTex, 0));
  vec2 place = v_uv * count;
  vec2 tile = min(floor(place), count - 1.0);
  float heat = texelFetch(_HeatmapTex, ivec2(tile), 0).r;
  if (heat <= 0.0) discard;

  vec2 size = _Pitch.xy / count;  // metres
  float gap = 0.153 * min(size.x, size.y) * 0.5;
  vec2 halfSize = size * 0.5 - gap;
  float corner = 0.25 * min(size.x, size.y);
  vec2 p = (place - tile - 0.5) * size;
  vec2 q = abs(p) - halfSize + corner;
  float edge = min(max(q.x, q.y), 0.0) + length(max(q, 0.0)) - corner;
  float covered = clamp(0.5 - edge / pixel, 0.0, 1.0);

  float level = pow(heat, 0.9) * 3.0;
  vec3 color = mix(_LowColor.rgb, _MidColor.rgb, clamp(level, 0.0, 1.0));
  color = mix(color, _HighColor.rgb, clamp(level - 1.0, 0.0, 1.0));
  color = mix(color, _PeakColor.rgb, clamp(level - 2.0, 0.0, 1.0));
  color *= 1.0 + 0.12 * p.y / max(halfSize.y, 0.001);  // light falls in from the far side
  o_color = vec4(color, covered * _Opacity * mix(0.3, 1.0, smoothstep(0.0, 0.55, heat)));
}
