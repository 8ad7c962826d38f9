#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/scene/EngineObject.h"

namespace orlax {

/// One cut of a typeface, with other fonts behind it for the scripts that it lacks. Lives as long as the process.
class Font final : public EngineObject {
 public:
  /// By name, like "Inter Bold"; none when there is no such font. For the names see `Fonts`.
  static Ref<Font> Find(std::string_view p_name);
  /// The application's plain text font.
  static Font& Default();

  ~Font() override;

  const std::string& Name() const { return _name; }

  // Shares of the font size, measured from the baseline.
  float Ascent() const { return _ascent; }
  float Descent() const { return _descent; }  // positive
  float CapHeight() const { return _capHeight; }
  float LineHeight() const { return _ascent + _descent; }

  /// What the text engine knows of it.
  struct Data;
  Data& GetData() const { return *_data; }

  Font(std::string p_name, std::unique_ptr<Data> p_data);

 private:
  std::string _name;
  std::unique_ptr<Data> _data;
  float _ascent = 1, _descent = 0.25f, _capHeight = 0.7f;
};

/// The names of the fonts that ship with the application. Digits all have the same width, so that numbers don't jump
/// when they change.
namespace Fonts {

inline constexpr std::string_view Regular = "Inter Regular";
inline constexpr std::string_view Medium = "Inter Medium";
inline constexpr std::string_view SemiBold = "Inter SemiBold";
inline constexpr std::string_view Bold = "Inter Bold";
inline constexpr std::string_view ExtraBold = "Inter ExtraBold";
// Set tighter, for 30 units and more; here the digits have widths of their own.
inline constexpr std::string_view Display = "Inter Display Medium";
inline constexpr std::string_view DisplayBold = "Inter Display Bold";
inline constexpr std::string_view DisplayBlack = "Inter Display Black";

}  // namespace Fonts

}  // namespace orlax
