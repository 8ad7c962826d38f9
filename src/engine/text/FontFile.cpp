/*
 * Opens a font file twice: FreeType answers which characters it has and gives the outlines,
 * HarfBuzz gets a font of its own for shaping and for the height of capitals. Outline loads a
 * glyph in the font's units, thickens it if asked, and lets FreeType walk it; the callbacks of
 * LineCollector turn each piece into lines in shares of the font size. All fonts share one
 * FreeType library, which each holds on to.
 */
#include "engine/text/FontFile.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include <hb-ot.h>
#include <hb.h>

#include "engine/core/Error.h"
#include "engine/core/ProcessWide.h"

namespace orlax {

namespace {

struct Library {
  Library() { FT_Init_FreeType(&handle); }
  ~Library() { FT_Done_FreeType(handle); }
  FT_Library handle = nullptr;
};

/// Collects an outline as lines.
struct LineCollector {
  std::vector<FontFile::Line>& lines;
  float scale;
  float resolution;
  Vector2 start;
  Vector2 at;

  Vector2 Point(const FT_Vector* p_point) const {
    return {static_cast<float>(p_point->x) * scale, static_cast<float>(p_point->y) * scale};
  }
  // `at` moves on even when the line is dropped for being shorter than a millionth of the font
  // size.
  void LineTo(Vector2 p_to) {
    if ((p_to - at).SquaredLength() > 1e-12f) lines.push_back({at, p_to});
    at = p_to;
  }
  template <class F>
  void CurveTo(float p_length, F p_curve) {
    // The length in shares times the resolution is the length in pixels, and the number of parts
    // grows with its root. A length of 0.25 gives 8 parts at 48 pixels and 13 at 128.
    const int parts = std::clamp(static_cast<int>(std::sqrt(p_length * resolution) * 2.4f), 2, 32);
    for (int i = 1; i <= parts; ++i) LineTo(p_curve(static_cast<float>(i) / static_cast<float>(parts)));
  }

  static LineCollector& Of(void* p_user) { return *static_cast<LineCollector*>(p_user); }
  static int MoveTo(const FT_Vector* p_to, void* p_user) {
    LineCollector& self = Of(p_user);
    // Closes the contour before. For the first one, `start` and `at` are both zero, so nothing is
    // added.
    self.LineTo(self.start);
    self.start = self.at = self.Point(p_to);
    return 0;
  }
  static int LineTo(const FT_Vector* p_to, void* p_user) {
    Of(p_user).LineTo(Of(p_user).Point(p_to));
    return 0;
  }
  static int ConicTo(const FT_Vector* p_control, const FT_Vector* p_to, void* p_user) {
    LineCollector& self = Of(p_user);
    // The start must be a copy, because LineTo moves `at` with every part of the curve.
    const Vector2 a = self.at, b = self.Point(p_control), c = self.Point(p_to);
    self.CurveTo((b - a).Length() + (c - b).Length(),
                 [&](float t) { return a * ((1 - t) * (1 - t)) + b * (2 * t * (1 - t)) + c * (t * t); });
    return 0;
  }
  static int CubicTo(const FT_Vector* p_first, const FT_Vector* p_second, const FT_Vector* p_to, void* p_user) {
    LineCollector& self = Of(p_user);
    const Vector2 a = self.at, b = self.Point(p_first), c = self.Point(p_second), d = self.Point(p_to);
    self.CurveTo((b - a).Length() + (c - b).Length() + (d - c).Length(), [&](float t) {
      const float s = 1 - t;
      return a * (s * s * s) + b * (3 * s * s * t) + c * (3 * s * t * t) + d * (t * t * t);
    });
    return 0;
  }
};

ProcessWide<std::shared_ptr<Library>> s_library;
// Counted up before use, so ids begin at 1. GlyphAtlas builds its keys from them.
int s_nextId = 0;

}  // namespace

struct FontFile::Handles {
  // The body runs before the members go, so the face is closed while its library still exists.
  ~Handles() {
    hb_font_destroy(shaper);
    FT_Done_Face(face);
  }
  std::shared_ptr<Library> library;  // stays until its last font is closed
  FT_Face face = nullptr;
  hb_font_t* shaper = nullptr;
};

FontFile::FontFile(const std::string& p_path, int p_index, float p_extraWeight)
    : _id(++s_nextId), _extraWeight(p_extraWeight) {
  if (!*s_library) *s_library = std::make_shared<Library>();
  FT_Face face = nullptr;
  // On failure nothing is held yet, so the exception leaves no handle behind.
  if (FT_New_Face((*s_library)->handle, p_path.c_str(), p_index, &face) != 0) {
    throw Error("the font " + p_path + " is missing or can't be read");
  }
  _handles = std::make_unique<Handles>();
  _handles->library = *s_library;
  _handles->face = face;
  _unitsPerSize = static_cast<float>(face->units_per_EM);
  _ascent = static_cast<float>(face->ascender) / _unitsPerSize;
  // FreeType counts the descender as negative below the baseline; ours is positive.
  _descent = -static_cast<float>(face->descender) / _unitsPerSize;

  hb_blob_t* bytes = hb_blob_create_from_file(p_path.c_str());
  hb_face_t* shaperFace = hb_face_create(bytes, static_cast<unsigned>(p_index));
  _handles->shaper = hb_font_create(shaperFace);
  // The font keeps its own reference to the face, and the face to the bytes, so ours can go at
  // once.
  hb_face_destroy(shaperFace);
  hb_blob_destroy(bytes);

  hb_position_t capHeight = 0;
  // A font that doesn't tell the height keeps the default of 0.7. HarfBuzz answers in font units
  // here, as no other scale was set.
  if (hb_ot_metrics_get_position(_handles->shaper, HB_OT_METRICS_TAG_CAP_HEIGHT, &capHeight) && capHeight > 0) {
    _capHeight = static_cast<float>(capHeight) / _unitsPerSize;
  }
}

FontFile::~FontFile() = default;

bool FontFile::Has(char32_t p_character) const {
  // Index 0 is the glyph for missing characters.
  return FT_Get_Char_Index(_handles->face, p_character) != 0;
}

hb_font_t* FontFile::Shaper() const {
  return _handles->shaper;
}

std::vector<FontFile::Line> FontFile::Outline(std::uint32_t p_glyph, float p_resolution) const {
  std::vector<Line> lines;
  const FT_Face face = _handles->face;
  // Unscaled, so the points are whole font units without hinting. A glyph that can't be loaded, or
  // is no outline, gives no lines, just like a space.
  if (FT_Load_Glyph(face, p_glyph, FT_LOAD_NO_SCALE | FT_LOAD_NO_BITMAP) != 0) return lines;
  if (face->glyph->format != FT_GLYPH_FORMAT_OUTLINE) return lines;
  if (_extraWeight > 0) {
    const auto strength = static_cast<FT_Pos>(_extraWeight * _unitsPerSize);
    FT_Outline_Embolden(&face->glyph->outline, strength);
    // Emboldening grows the glyph to the right and upwards; half the strength back centres it
    // again. A weight of 0.035 at 2048 units gives a strength of 71 and a shift of -35.
    FT_Outline_Translate(&face->glyph->outline, -strength / 2, -strength / 2);
  }
  FT_Outline_Funcs functions{};
  functions.move_to = &LineCollector::MoveTo;
  functions.line_to = &LineCollector::LineTo;
  functions.conic_to = &LineCollector::ConicTo;
  functions.cubic_to = &LineCollector::CubicTo;
  LineCollector collector{lines, 1.0f / _unitsPerSize, p_resolution, {}, {}};
  FT_Outline_Decompose(&face->glyph->outline, &functions, &collector);
  // No further MoveTo comes to close the last contour.
  collector.LineTo(collector.start);
  return lines;
}

}  // namespace orlax
