/*
 * Writes a `Value` as JSON text. Each call uses one `Writer`, whose `Write` goes down through
 * lists and maps by way of `WriteAll` and appends everything to a single string, which `Take`
 * moves out at the end. The style changes only line breaks and blanks. The extended form wraps
 * times, bytes and doubles that aren't finite in maps with a $ member, which `ParseExtendedJson`
 * turns back into typed values.
 */
#include <simdjson.h>

#include <charconv>
#include <cmath>

#include "engine/core/Hash.h"
#include "engine/documents/Json.h"

namespace orlax {

namespace {

class Writer {
 public:
  Writer(JsonStyle p_style, bool p_isExtended)
      : _isIndented(p_style == JsonStyle::Indented), _isExtended(p_isExtended) {}

  void Write(const Value& p_value) {
    switch (p_value.GetKind()) {
      case Value::Kind::Null:
        _text += "null";
        break;
      case Value::Kind::Bool:
        _text += p_value.AsBool() ? "true" : "false";
        break;
      case Value::Kind::Integer:
        _text += std::to_string(p_value.AsInteger());
        break;
      case Value::Kind::Double:
        WriteDouble(p_value.AsDouble());
        break;
      case Value::Kind::Text:
        WriteText(p_value.AsText());
        break;
      case Value::Kind::Time:
        WriteTime(p_value.AsTime());
        break;
      case Value::Kind::Bytes:
        WriteBytes(p_value.AsBytes());
        break;
      case Value::Kind::List:
        WriteAll('[', p_value.Items(), ']', [this](const Value& p_item) { Write(p_item); });
        break;
      case Value::Kind::Map:
        WriteAll('{', p_value.Members(), '}', [this](const Value::Member& p_member) {
          // Names take the same way as texts, so quotes and control characters in them are escaped
          // as well.
          WriteText(p_member.first);
          _text += _isIndented ? ": " : ":";
          Write(p_member.second);
        });
        break;
    }
  }

  // Leaves the writer without its text, so this is the last call on it.
  std::string Take() { return std::move(_text); }

 private:
  template <class Items, class WriteItem>
  void WriteAll(char p_open, const Items& p_items, char p_close, WriteItem p_write) {
    // Items are written one level deeper than their brackets. Indented, a list of 1 and 2 has each
    // item on its own line behind two blanks and the closing bracket on a line below; an empty one
    // stays [] because `isFirst` is still true.
    _text += p_open;
    ++_depth;
    bool isFirst = true;
    for (const auto& item : p_items) {
      if (!isFirst) _text += ',';
      isFirst = false;
      BreakLine();
      p_write(item);
    }
    --_depth;
    if (!isFirst) BreakLine();
    _text += p_close;
  }

  void BreakLine() {
    if (!_isIndented) return;
    _text += '\n';
    _text.append(_depth * 2, ' ');
  }

  void WriteDouble(double p_value) {
    if (!std::isfinite(p_value)) {  // JSON has no numbers for these; readers take the texts
      const std::string_view name = std::isnan(p_value) ? "NaN" : p_value > 0 ? "Infinity" : "-Infinity";
      if (_isExtended) _text += "{\"$numberDouble\":";
      WriteText(name);
      if (_isExtended) _text += '}';
      return;
    }
    // `to_chars` gives the shortest digits that read back as the same double. They take at most 24
    // characters, as in -2.2250738585072014e-308.
    char digits[32];
    const std::string_view text(digits, std::to_chars(digits, digits + sizeof digits, p_value).ptr);
    _text += text;
    // So 2.0, which comes out as "2", becomes "2.0", while "1e+30" is left alone.
    if (text.find_first_of(".e") == std::string_view::npos) _text += ".0";  // stays a double when it is read again
  }

  void WriteTime(Timestamp p_time) {
    if (!_isExtended) return WriteText(p_time.ToIso());
    _text += "{\"$date\":";
    WriteText(Timestamp::FromMilliseconds(p_time.ToMilliseconds()).ToIso());  // the store knows nothing finer
    _text += '}';
  }

  void WriteBytes(const Value::ByteList& p_bytes) {
    const std::string text = ToBase64(std::string_view(reinterpret_cast<const char*>(p_bytes.data()), p_bytes.size()));
    // Without the wrapping map a reader gets an ordinary text and has to know that it is base64.
    if (!_isExtended) return WriteText(text);
    _text += "{\"$binary\":{\"base64\":";
    WriteText(text);
    _text += ",\"subType\":\"00\"}}";
  }

  void WriteText(std::string_view p_text) {
    // A text in another encoding would make the whole document unreadable. Its bytes are kept as the Latin letters that
    // they stand for in most such texts.
    const bool isUtf8 = simdjson::validate_utf8(p_text.data(), p_text.size());
    _text += '"';
    // Where the part not yet copied begins. Characters that need no escape are only passed over,
    // and go out in one piece before the next escape or at the end.
    std::size_t written = 0;
    for (std::size_t i = 0; i < p_text.size(); ++i) {
      const auto character = static_cast<unsigned char>(p_text[i]);
      if (character >= 0x20 && character != '"' && character != '\\' && (isUtf8 || character < 0x80)) continue;
      _text.append(p_text, written, i - written);
      written = i + 1;
      WriteEscaped(character);
    }
    _text.append(p_text, written);
    _text += '"';
  }

  void WriteEscaped(unsigned char p_character) {
    switch (p_character) {
      case '"':
        _text += "\\\"";
        break;
      case '\\':
        _text += "\\\\";
        break;
      case '\n':
        _text += "\\n";
        break;
      case '\r':
        _text += "\\r";
        break;
      case '\t':
        _text += "\\t";
        break;
      default: {
        constexpr std::string_view digits = "0123456789abcdef";
        _text += "\\u00";
        _text += digits[p_character >> 4];
        _text += digits[p_character & 15];
      }
    }
  }

  const bool _isIndented;
  const bool _isExtended;
  // How many lists and maps are open; `BreakLine` indents by two blanks for each.
  std::size_t _depth = 0;
  std::string _text;
};

std::string Write(const Value& p_value, JsonStyle p_style, bool p_isExtended) {
  Writer writer(p_style, p_isExtended);
  writer.Write(p_value);
  return writer.Take();
}

}  // namespace

std::string WriteJson(const Value& p_value, JsonStyle p_style) {
  return Write(p_value, p_style, false);
}

std::string WriteExtendedJson(const Value& p_value) {
  return Write(p_value, JsonStyle::Compact, true);
}

}  // namespace orlax
