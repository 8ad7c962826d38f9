/*
 * Packs what the cache knows about an answer into its file name, and reads it back. ForUrl derives
 * the key from the address; ToText adds the time, the age and the ETag behind their marks, and
 * Parse takes the name apart at the same marks. The two must change together, and files with names
 * that Parse refuses are deleted when a cache is opened.
 */
#include "foundation/cache/CacheFileName.h"

#include <charconv>

#include "engine/core/Hash.h"
#include "engine/core/Number.h"
#include "engine/documents/Timestamp.h"

namespace orlax {

namespace {

constexpr std::string_view s_beforeTime = "__";
constexpr std::string_view s_beforeAge = "--";
constexpr std::string_view s_beforeToken = "_$";
constexpr std::size_t s_longestExtension = 5;  // with its point
constexpr std::size_t s_longestToken = 120;    // a file name ends at 255 bytes

std::string Replaced(std::string_view p_text, std::string_view p_old, std::string_view p_new) {
  std::string text(p_text);
  // Goes on behind the inserted text, so that isn't searched again. `p_old` must not be empty, or
  // the loop would never end.
  for (std::size_t at = 0; (at = text.find(p_old, at)) != std::string::npos; at += p_new.size()) {
    text.replace(at, p_old.size(), p_new);
  }
  return text;
}

/// From the last point to the end, with what follows a question mark. Empty when no point comes after the last slash.
std::string_view ExtensionOf(std::string_view p_url) {
  // "a/b.png?v=2" gives ".png?v=2"; "a.b/c" gives nothing, as the slash comes last.
  const std::size_t point = p_url.find_last_of("./");
  if (point == std::string_view::npos || p_url[point] == '/' || point + 1 == p_url.size()) return {};
  return p_url.substr(point);
}

/// An ETag can hold anything, also what leads out of the folder or looks like one of the marks. Common ones stay as
/// they are.
std::string Escaped(std::string_view p_token) {
  constexpr std::string_view digits = "0123456789ABCDEF";
  constexpr std::string_view unsafe = "/\\:*?\"<>|%$";
  std::string text;
  for (const char character : p_token) {
    const auto byte = static_cast<unsigned char>(character);
    // Only the second of a pair is escaped: "a--b" becomes "a-%2Db". As '$' is escaped too, none
    // of the three marks can appear inside a token.
    const bool isDoubled = (character == '-' || character == '_') && text.ends_with(character);
    if (byte < 0x20 || byte >= 0x7F || isDoubled || unsafe.find(character) != std::string_view::npos) {
      text += {'%', digits[byte >> 4], digits[byte & 15]};
    } else {
      text += character;
    }
  }
  return text;
}

std::string Unescaped(std::string_view p_text) {
  std::string token;
  for (std::size_t i = 0; i < p_text.size(); ++i) {
    // A '%' without two hexadecimal digits behind it stays as it is.
    const bool isEscape = p_text[i] == '%' && i + 2 < p_text.size();
    if (const auto byte = isEscape ? NumberFromText<unsigned>(p_text.substr(i + 1, 2), 16) : std::nullopt) {
      token += static_cast<char>(*byte);
      i += 2;
    } else {
      token += p_text[i];
    }
  }
  return token;
}

}  // namespace

CacheFileName CacheFileName::ForUrl(std::string_view p_url) {
  const std::string extension(ExtensionOf(p_url));
  // Base64 may hold '/', which can't stand in a file name. Both signs may become "$$", as the
  // digest is only compared and never decoded.
  const std::string digest = Replaced(Replaced(ToBase64(Md5Digest(p_url)), "+", "$$"), "/", "$$");
  CacheFileName name;
  // The key of "a/b" has no extension though its file ends in ".png"; for "a/b.jpg" both have
  // ".jpg". An extension of more than five characters gives ".png" in both.
  name.key = digest + (extension.size() > s_longestExtension ? ".png" : extension);
  name.extension = extension.empty() || extension.size() > s_longestExtension ? ".png" : extension;
  return name;
}

std::optional<CacheFileName> CacheFileName::Parse(std::string_view p_fileName) {
  const std::size_t point = p_fileName.rfind('.');
  const std::string_view stem = p_fileName.substr(0, point);
  // The last "__" is the right one: the key's extension might hold another, but the token can't.
  const std::size_t time = stem.rfind(s_beforeTime);
  const std::size_t age = stem.find(s_beforeAge, time);
  if (point == std::string_view::npos || time == std::string_view::npos || age == std::string_view::npos) {
    return std::nullopt;
  }
  const auto savedAt = Timestamp::Parse(Replaced(stem.substr(time + 2, age - time - 2), "$$", ":"));
  if (!savedAt) return std::nullopt;

  CacheFileName name;
  name.key = stem.substr(0, time);
  name.extension = p_fileName.substr(point);
  name.savedAt = savedAt->Seconds();
  const std::string_view rest = stem.substr(age + 2);
  // Stops at the first character that isn't a digit: "7200_$v1" gives 7200 and leaves "_$v1".
  // Anything else behind the number, or a number too large, makes the name invalid.
  const auto [end, fault] = std::from_chars(rest.data(), rest.data() + rest.size(), name.maxAge);
  const std::string_view token = rest.substr(static_cast<std::size_t>(end - rest.data()));
  if (fault != std::errc() || !(token.empty() || token.starts_with(s_beforeToken))) return std::nullopt;
  if (!token.empty()) name.token = Unescaped(token.substr(2));
  return name;
}

std::string CacheFileName::ToText() const {
  std::string time = Replaced(Timestamp(savedAt, 0).ToIso(), ":", "$$");
  time[time.find('T')] = ' ';
  std::string text = key;
  text.append(s_beforeTime).append(time).append(s_beforeAge).append(std::to_string(maxAge));
  // Measured after escaping, where one character can take three bytes: 41 quotation marks make 123
  // and are left out.
  const std::string escaped = Escaped(token);
  // Without its ETag an answer is only loaded again sooner.
  if (!escaped.empty() && escaped.size() <= s_longestToken) text.append(s_beforeToken).append(escaped);
  return text + extension;
}

}  // namespace orlax
