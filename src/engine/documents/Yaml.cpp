#include "engine/documents/Yaml.h"

#include <yaml-cpp/eventhandler.h>
#include <yaml-cpp/exceptions.h>
#include <yaml-cpp/parser.h>

#include <charconv>
#include <cmath>
#include <map>
#include <sstream>

#include "engine/core/Error.h"
#include "engine/core/Number.h"

namespace orlax {

namespace {

/// Reads a number whose text is the one that we would write.
template <class Number>
std::optional<Number> ReadExactly(std::string_view p_text) {
  const auto number = NumberFromText<Number>(p_text);
  char again[32];
  const bool isSame = number && std::string_view(again, std::to_chars(again, std::end(again), *number).ptr) == p_text;
  return isSame ? number : std::nullopt;
}

/// The value of an unquoted text. Numbers must give their text back: "007" and "1.10" may be names or versions, so they
/// stay texts, which a record reads as numbers all the same.
Value PlainValue(const std::string& p_text) {
  if (p_text == "true") return true;
  if (p_text == "false") return false;
  if (const auto whole = ReadExactly<std::int64_t>(p_text)) return *whole;
  if (const auto number = ReadExactly<double>(p_text); number && std::isfinite(*number)) return *number;
  return p_text;
}

/// Builds values from the parser's events, without the library's own and much slower tree.
class ValueBuilder final : public YAML::EventHandler {
 public:
  Value Take() { return std::move(_root); }
  const YAML::Mark& Start() const { return _start; }

  void OnDocumentStart(const YAML::Mark& p_mark) override { _start = p_mark; }
  void OnDocumentEnd() override {}

  void OnNull(const YAML::Mark& p_mark, YAML::anchor_t p_anchor) override { Add({}, {}, p_anchor, p_mark); }
  void OnScalar(const YAML::Mark& p_mark, const std::string& p_tag, YAML::anchor_t p_anchor,
                const std::string& p_text) override {
    const bool isPlain = p_tag == "?";
    const bool isName = !_open.empty() && _open.back().expectsName;
    Add(isPlain && !isName ? PlainValue(p_text) : Value(p_text), p_text, p_anchor, p_mark);
  }
  void OnAlias(const YAML::Mark& p_mark, YAML::anchor_t p_anchor) override {
    const Value& value = _anchors[p_anchor];
    CountRepeated(value, _open.size(), p_mark);
    Add(value, value.IsText() ? value.AsText() : std::string(), 0, p_mark);
  }

  void OnSequenceStart(const YAML::Mark& p_mark, const std::string&, YAML::anchor_t p_anchor,
                       YAML::EmitterStyle::value) override {
    Open(Value::ValueList(), false, p_anchor, p_mark);
  }
  void OnMapStart(const YAML::Mark& p_mark, const std::string&, YAML::anchor_t p_anchor,
                  YAML::EmitterStyle::value) override {
    Open(Value::MemberList(), true, p_anchor, p_mark);
  }
  void OnSequenceEnd() override { Close(); }
  void OnMapEnd() override { Close(); }

 private:
  struct Part {
    Value value;
    bool expectsName;  // in a map, before each member
    std::string name;
    YAML::anchor_t anchor;
    YAML::Mark mark;
  };

  void Open(Value p_value, bool p_isMap, YAML::anchor_t p_anchor, const YAML::Mark& p_mark) {
    if (_open.size() == Value::MostDepth) throw YAML::Exception(p_mark, "too many nested lists and maps");
    _open.push_back({std::move(p_value), p_isMap, {}, p_anchor, p_mark});
  }
  void Close() {
    Part done = std::move(_open.back());
    _open.pop_back();
    Add(std::move(done.value), {}, done.anchor, done.mark);
  }

  void Add(Value p_value, const std::string& p_text, YAML::anchor_t p_anchor, const YAML::Mark& p_mark) {
    if (p_anchor != 0) _anchors[p_anchor] = p_value;
    if (_open.empty()) {
      _root = std::move(p_value);
      return;
    }
    Part& part = _open.back();
    if (part.value.IsList()) {
      part.value.Append(std::move(p_value));
    } else if (part.expectsName) {
      if (p_value.IsList() || p_value.IsMap()) throw YAML::Exception(p_mark, "the name of a member must be a text");
      part.name = p_text;
      part.expectsName = false;
    } else {
      part.value.ChangeMembers().emplace_back(std::move(part.name), std::move(p_value));
      part.expectsName = true;
    }
  }

  /// A few lines of aliases of aliases can stand for billions of values, and each may be a long text.
  void CountRepeated(const Value& p_value, std::size_t p_depth, const YAML::Mark& p_mark) {
    constexpr std::size_t mostRepeated = 1'000'000;  // values and letters
    _repeated += 1 + (p_value.IsText() ? p_value.AsText().size() : 0);
    if (_repeated > mostRepeated || p_depth > Value::MostDepth) {
      throw YAML::Exception(p_mark, "too many values repeated by aliases");
    }
    if (p_value.IsList()) {
      for (const Value& item : p_value.Items()) CountRepeated(item, p_depth + 1, p_mark);
    } else if (p_value.IsMap()) {
      for (const Value::Member& member : p_value.Members()) CountRepeated(member.second, p_depth + 1, p_mark);
    }
  }

  YAML::Mark _start;
  std::vector<Part> _open;  // lists and maps that haven't ended, outermost first
  Value _root;
  std::map<YAML::anchor_t, Value> _anchors;
  std::size_t _repeated = 0;
};

}  // namespace

std::vector<Value> ParseYaml(std::string_view p_text) {
  std::vector<Value> documents;
  try {
    std::istringstream stream{std::string(p_text)};
    YAML::Parser parser(stream);
    int end = -1;
    for (ValueBuilder builder; parser.HandleNextDocument(builder); builder = ValueBuilder()) {
      // At a sign that can't begin a document, the library finds an empty one, again and again.
      if (builder.Start().pos <= end) throw YAML::Exception(builder.Start(), "there can't be a document");
      end = builder.Start().pos;
      documents.push_back(builder.Take());
    }
  } catch (const YAML::Exception& failure) {
    throw FormatError("YAML can't be read in line " + std::to_string(failure.mark.line + 1) + ", column " +
                      std::to_string(failure.mark.column + 1) + ": " + failure.msg);
  }
  return documents;
}

}  // namespace orlax
