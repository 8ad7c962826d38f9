/*
 * Asks the glyph atlas for icons and letters ahead of their first use, spread over frames. Icons
 * come first, then each text style in turn: its fixed letters and all translated texts are shaped,
 * and the resulting glyphs requested. Whenever the atlas has grown by a dozen entries, the task
 * waits for the next frame.
 */
#include "ui_kit/kit/WarmUp.h"

#include <array>
#include <string>

#include "engine/loop/Waits.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/TextLayout.h"
#include "ui_kit/kit/Icons.h"
#include "ui_kit/kit/ScreenFrame.h"
#include "ui_kit/kit/TextKey.h"
#include "ui_kit/styles/Styles.h"
#include "ui_kit/translations/MivoLocalization.h"
#include "ui_kit/translations/MivoTranslation.h"

namespace orlax {

namespace {

/// A few milliseconds of work.
constexpr int GlyphsInAFrame = 12;

constexpr std::array Types{Type::Plain, Type::Small, Type::Strong, Type::Score, Type::Title, Type::Headline};

constexpr std::array FirstIcons{
    Kit::Icons::Play,       Kit::Icons::Pause,       Kit::Icons::Previous, Kit::Icons::Next,      Kit::Icons::Close,
    Kit::Icons::ArrowLeft,  Kit::Icons::ChevronDown, Kit::Icons::Replay,   Kit::Icons::Timeline,  Kit::Icons::Camera,
    Kit::Icons::Statistics, Kit::Icons::Exit,        Kit::Icons::Live,     Kit::Icons::ChevronUp,
};

/// Digits first, then what names are written with.
constexpr std::string_view Letters =
    "0123456789-:.,%' "
    "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZáàâäåãæçčćéèêëěíîïłñńóôöøőšśțúûüýžźżÉÈÁÖÜÇČŠŽ";

}  // namespace

Task<> WarmUpScreens() {
  GlyphAtlas& atlas = GlyphAtlas::Current();
  const float unit = ScreenFrame::PixelsOfAUnit();
  int before = atlas.Count();
  // Measures growth of the atlas, not requests, so glyphs that it already holds don't use up a
  // frame's share.
  const auto isEnough = [&] { return atlas.Count() - before >= GlyphsInAFrame; };
  for (const IconShape& icon : FirstIcons) {
    // 20 units is the size that Kit::Icon takes by default; times the unit it gives pixels.
    atlas.Get(icon, GlyphAtlas::NeedsDetail(20 * unit));
    if (!isEnough()) continue;
    co_await NextFrame();
    // Counted anew after the wait, so that what others added in the meantime doesn't count here.
    before = atlas.Count();
  }
  for (const Type& type : Types) {
    co_await NextFrame();
    TextFormat format;
    type.ApplyTo(format);
    // Glyphs depend on the format, so the texts are shaped again for each style. The fixed letters
    // stand in front and are requested before those of the translations.
    std::vector<ShapedText::Glyph> glyphs = ShapeText(Letters, format).glyphs;
    for (const std::string_view key : TextKey::All()) {
      // Without `Translate`, which notes the texts that people get to see.
      const MivoTranslation* translation = MivoLocalization::GetTranslation(key);
      // Null for a missing translation and for one whose data isn't a single string; both are
      // passed over.
      const auto* words = translation ? std::get_if<std::string>(&translation->Data) : nullptr;
      if (!words) continue;
      const ShapedText text = ShapeText(*words, format);
      glyphs.insert(glyphs.end(), text.glyphs.begin(), text.glyphs.end());
    }
    for (const ShapedText::Glyph& glyph : glyphs) {
      atlas.Get(*glyph.file, glyph.index, GlyphAtlas::NeedsDetail(format.size * unit));
      if (!isEnough()) continue;
      co_await NextFrame();
      before = atlas.Count();
    }
  }
}

}  // namespace orlax
