#include "engine/text/Font.h"

#include <algorithm>
#include <array>
#include <map>
#include <vector>

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/core/ProcessWide.h"
#include "engine/files/Files.h"
#include "engine/text/FontData.h"

namespace orlax {

namespace {

/// Of the scripts that no language of the application is written in, but names may be.
const std::string Noto = "/usr/share/fonts/truetype/noto/";

std::string Delivered(const char* p_file) {
  return Files::AssetFolder() / "fonts" / p_file;
}

struct Cut {
  std::string_view name;
  const char* file;
  bool bold;           // for the fonts that stand in
  float tracking = 0;  // added to each letter's width, in shares of the font size
};

constexpr float Tight = -0.022f;

constexpr std::array Cuts{
    Cut{Fonts::Regular, "Inter-Regular.otf", false},        Cut{Fonts::Medium, "Inter-Medium.otf", false},
    Cut{Fonts::SemiBold, "Inter-SemiBold.otf", true},       Cut{Fonts::Bold, "Inter-Bold.otf", true},
    Cut{Fonts::ExtraBold, "Inter-ExtraBold.otf", true},     Cut{Fonts::Display, "Inter-Medium.otf", false, Tight},
    Cut{Fonts::DisplayBold, "Inter-Bold.otf", true, Tight}, Cut{Fonts::DisplayBlack, "Inter-Black.otf", true, Tight},
};

/// Fonts that stand in for scripts which the typeface lacks, in order of trial. Opened when they are first needed;
/// those that aren't delivered with the application may be missing.
struct StandIn {
  std::string regular;
  std::string bold;
  float extraWeight;  // of the regular file, when there is no bold one
};

std::vector<StandIn> StandIns() {
  return {
      {Delivered("NotoSansArabic-Regular.ttf"), Delivered("NotoSansArabic-Bold.ttf"), 0},
      {"/usr/share/fonts/truetype/wqy/wqy-microhei.ttc", "", 0.035f},
      {Noto + "NotoSansHebrew-Regular.ttf", Noto + "NotoSansHebrew-Bold.ttf", 0},
      {Noto + "NotoSansDevanagari-Regular.ttf", Noto + "NotoSansDevanagari-Bold.ttf", 0},
      {Noto + "NotoSansThai-Regular.ttf", Noto + "NotoSansThai-Bold.ttf", 0},
      {Noto + "NotoSansGeorgian-Regular.ttf", Noto + "NotoSansGeorgian-Bold.ttf", 0},
      {Noto + "NotoSansArmenian-Regular.ttf", Noto + "NotoSansArmenian-Bold.ttf", 0},
      {Noto + "NotoSansSymbols2-Regular.ttf", "", 0},
  };
}

struct Library {
  const std::vector<StandIn> standIns = StandIns();
  std::map<std::string, std::shared_ptr<FontFile>> files;  // null for those that can't be read
  std::map<std::string, std::unique_ptr<Font>, std::less<>> fonts;

  /// Null, and one line in the log, when the file is missing.
  std::shared_ptr<FontFile> Open(const std::string& p_path, float p_extraWeight = 0) {
    const auto [place, isNew] = files.try_emplace(p_path + "+" + std::to_string(p_extraWeight));
    if (isNew) {
      try {
        place->second = std::make_shared<FontFile>(p_path, 0, p_extraWeight);
      } catch (const Error& error) {
        Log::Warning(error.what());
      }
    }
    return place->second;
  }
};

ProcessWide<Library> s_library;

}  // namespace

const FontFile& Font::Data::FileFor(char32_t p_character) {
  if (files.front()->Has(p_character)) return *files.front();
  const auto known = standIns.find(p_character);
  if (known != standIns.end()) return *known->second;
  const FontFile* found = files.front().get();
  for (const StandIn& standIn : s_library->standIns) {
    const bool hasBold = bold && !standIn.bold.empty();
    const auto file =
        s_library->Open(hasBold ? standIn.bold : standIn.regular, bold && !hasBold ? standIn.extraWeight : 0);
    if (!file || !file->Has(p_character)) continue;
    if (std::ranges::find(files, file) == files.end()) files.push_back(file);
    found = file.get();
    break;
  }
  standIns.emplace(p_character, found);
  return *found;
}

Font::Font(std::string p_name, std::unique_ptr<Data> p_data) : _name(std::move(p_name)), _data(std::move(p_data)) {
  const FontFile& file = *_data->files.front();
  _ascent = file.Ascent();
  _descent = file.Descent();
  _capHeight = file.CapHeight();
}

Font::~Font() = default;

Ref<Font> Font::Find(std::string_view p_name) {
  const auto known = s_library->fonts.find(p_name);
  if (known != s_library->fonts.end()) return known->second.get();
  const auto cut = std::ranges::find(Cuts, p_name, &Cut::name);
  if (cut == Cuts.end()) return {};
  auto file = s_library->Open(Delivered(cut->file));
  // Any text is better than none.
  if (!file) file = s_library->Open(Noto + (cut->bold ? "NotoSans-Bold.ttf" : "NotoSans-Regular.ttf"));
  if (!file) file = s_library->Open("/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf");
  if (!file) throw Error("no font for " + std::string(p_name) + " is installed");
  auto data = std::make_unique<Data>();
  data->files.push_back(std::move(file));
  data->bold = cut->bold;
  data->tracking = cut->tracking;
  data->hasEvenDigits = cut->tracking == 0;
  auto font = std::make_unique<Font>(std::string(p_name), std::move(data));
  return s_library->fonts.emplace(std::string(p_name), std::move(font)).first->second.get();
}

Font& Font::Default() {
  return *Find(Fonts::Medium);
}

}  // namespace orlax
