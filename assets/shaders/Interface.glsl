// Everything on a canvas: pictures, round shapes, shadows and letters, within one draw call. What a mask cuts takes
// MaskedInterface: there is little of it, and a third of the work is the mask.
#draw blend=alpha cull=none depth-test=off depth-write=off queue=overlay
uniform sampler2D _Picture = white;
uniform sampler2D _Glyphs = black;
uniform float _MaskMode = 1.0;  // 1 inside of the mask, 2 outside
uniform vec4 _MaskAxes = vec4(1.0, 0.0, 0.0, 1.0);  // from the canvas to the mask
uniform vec4 _MaskBox = vec4(0.0);                  // its middle, and half its size
uniform vec4 _MaskRadii = vec4(0.0);
uniform vec4 _MaskFade = vec4(0.0);  // over which it fades out at its sides, and at top and bottom
uniform vec4 _OuterAxes = vec4(0.0);  // the same of the mask above it, without its corners
uniform vec4 _OuterBox = vec4(0.0, 0.0, 1000000.0, 1000000.0);
uniform vec4 _Window = vec4(-1000000.0, -1000000.0, 1000000.0, 1000000.0);  // what those farther up leave at most

#vertex
out vec2 v_uv;
out vec4 v_color;
out vec4 v_shape;       // place from the shape's middle, and half its size
flat out vec4 v_radii;  // upper left, upper right, lower right, lower left
flat out vec4 v_edge;   // kind and whether it shows the picture, width or softness, the edge's colour as one number, its opacity
out vec2 v_place;
void main() {
  v_uv = a_uv;
  v_color = a_color;
  v_shape = a_extra0;
  v_radii = a_extra1;
  v_edge = a_extra2;
  v_place = a_position.xy;
  gl_Position = ToScreen(ToWorld(a_position));
}

#fragment
in vec2 v_uv;
in vec4 v_color;
in vec4 v_shape;
flat in vec4 v_radii;
flat in vec4 v_edge;
in vec2 v_place;

const float DistanceRange = 12.0;  // texels from the least to the greatest value of a glyph's texel

// From a point to the edge of a rectangle with round corners; negative inside.
float DistanceToEdge(vec2 p, vec2 halfSize, vec4 radii) {
  vec2 pair = p.x < 0.0 ? radii.xw : radii.yz;
  float radius = p.y > 0.0 ? pair.x : pair.y;
  vec2 q = abs(p) - halfSize + radius;
  return min(max(q.x, q.y), 0.0) + length(max(q, 0.0)) - radius;
}

vec3 Unpacked(float number) {
  float r = floor(number / 65536.0);
  float g = floor((number - r * 65536.0) / 256.0);
  return vec3(r, g, number - r * 65536.0 - g * 256.0) / 255.0;
}

// How much of a pixel is covered, by its distance from the edge in pixels.
float Covered(float distance) { return clamp(0.5 - distance, 0.0, 1.0); }

// The same by any distance, however the canvas is turned.
float Inside(float distance) {
  return Covered(distance / max(length(vec2(dFdx(distance), dFdy(distance))), 1e-6));
}

#ifdef MASKED
float MaskShare() {
  vec2 p = mat2(_MaskAxes.xy, _MaskAxes.zw) * v_place + _MaskBox.xy;
  float inside = Inside(DistanceToEdge(p, _MaskBox.zw, _MaskRadii));
  vec2 faded = clamp((_MaskBox.zw - abs(p)) / max(_MaskFade.xy, 1e-4), 0.0, 1.0);
  if (_MaskMode < 1.5) inside *= faded.x * faded.y;
  vec2 outer = mat2(_OuterAxes.xy, _OuterAxes.zw) * v_place + _OuterBox.xy;
  vec2 within = min(v_place - _Window.xy, _Window.zw - v_place);
  float seen = Inside(DistanceToEdge(outer, _OuterBox.zw, vec4(0.0))) * Inside(-min(within.x, within.y));
  return seen * (_MaskMode > 1.5 ? 1.0 - inside : inside);
}
#endif

vec4 Letter() {
  vec2 size = vec2(textureSize(_Glyphs, 0));
  float texel = (texture(_Glyphs, vec2(v_uv.x, size.y - v_uv.y) / size).r - 0.5) * DistanceRange;
  // Texels in a pixel. Beyond the range nothing is known, and the edge gets softer instead.
  float perPixel = clamp(0.5 * (length(dFdx(v_uv)) + length(dFdy(v_uv))), 1e-4, DistanceRange * 0.9);
  float fill = Covered(-texel / perPixel);
  if (v_edge.y <= 0.0) return vec4(v_color.rgb, v_color.a * fill);
  float whole = Covered(-(texel + v_edge.y) / perPixel);
  vec4 edge = vec4(Unpacked(v_edge.z), v_edge.w);
  float alpha = whole * mix(edge.a, v_color.a, fill);
  return vec4(mix(edge.rgb, v_color.rgb, fill), alpha);
}

vec4 Form() {
  vec4 color = v_color * mix(vec4(1.0), texture(_Picture, v_uv), fract(v_edge.x) > 0.1 ? 1.0 : 0.0);
  if (v_edge.x < 0.5) return color;
  float distance = DistanceToEdge(v_shape.xy, v_shape.zw, v_radii);
  if (v_edge.x > 1.5) {  // soft: fades evenly to the eye
    float share = smoothstep(-0.5, 0.5, -distance / v_edge.y);
    return vec4(color.rgb, color.a * share * share);
  }
  float pixel = max(0.5 * (length(dFdx(v_shape.xy)) + length(dFdy(v_shape.xy))), 1e-6);
  if (v_edge.y > 0.0) {
    float border = (1.0 - Covered((distance + v_edge.y) / pixel)) * v_edge.w;  // lies over the rest
    float alpha = border + color.a * (1.0 - border);
    color = vec4(mix(color.rgb * color.a, Unpacked(v_edge.z), border) / max(alpha, 1e-4), alpha);
  }
  color.a *= Covered(distance / pixel);
  return color;
}

void main() {
  vec4 color = v_edge.x > 2.5 ? Letter() : Form();
#ifdef MASKED
  color.a *= MaskShare();
#endif
  o_color = color;
}
