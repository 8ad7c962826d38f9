/*
 * Translates between the sample's usual ids and names and those of another service. Renamed and
 * UsualPath read the same two tables in opposite directions, so a row added to either works both
 * ways. Reworded walks through a whole document, renames its texts and can swap numbers and short
 * numeric texts.
 */
#include "sample_match/odd/OddWords.h"

#include "engine/core/Number.h"
#include "sample_match/SamplePeople.h"
#include "sample_match/odd/OddPeople.h"

namespace orlax::sample {

namespace {

/// Ids of documents and what they say, the usual ones and this service's.
constexpr std::pair<std::string_view, std::string_view> s_ids[] = {
    {"orlax-open", "Grand Prix été"}, {"2025", "summer"}, {"final", "R7.court-1"}, {"stream3D", "3D"},
    {"streamRally", "Rally"},
};

}  // namespace

std::string OddWords::Renamed(const std::string& p_text) {
  for (const auto& [usual, odd] : s_ids)
    if (p_text == usual) return std::string(odd);
  for (const OddPeople::Names& names : OddPeople::All) {
    // Each usual id in OddPeople must belong to a person, since the result is used at once.
    const Person& person = *FindPerson(names.usualId);
    const std::string first(names.firstName), last(names.lastName);
    if (p_text == names.usualId) return std::string(names.id);
    if (p_text == person.firstName) return first;
    if (p_text == person.lastName) return last;
    if (p_text == std::string(person.firstName) + " " + std::string(person.lastName)) return first + " " + last;
  }
  return p_text;
}

std::string OddWords::UsualPath(std::string_view p_path) {
  std::string path;
  while (true) {
    const std::size_t slash = p_path.find('/');
    std::string_view part = p_path.substr(0, slash);
    // The loop may go on after a match because no usual id in the table is also an odd one.
    // "summer/R7.court-1" becomes "2025/final".
    for (const auto& [usual, odd] : s_ids)
      if (part == odd) part = usual;
    for (const OddPeople::Names& names : OddPeople::All)
      if (part == names.id) part = names.usualId;
    path += part;
    // The last part has no slash behind it. A path that ends in a slash keeps it, followed by an
    // empty part.
    if (slash == std::string_view::npos) return path;
    path += '/';
    p_path.remove_prefix(slash + 1);
  }
}

Value OddWords::Reworded(const Value& p_value, Figures p_figures) {
  switch (p_value.GetKind()) {
    case Value::Kind::Integer:
      return p_figures == Figures::Swapped ? Value(std::to_string(p_value.AsInteger())) : p_value;
    case Value::Kind::Text: {
      const std::string& text = p_value.AsText();
      // Only texts of up to three characters count as figures. "15" becomes 15, while "2025" stays
      // text and is renamed to "summer".
      const auto number = text.size() < 4 ? NumberFromText<int>(text) : std::nullopt;
      // Writing the number back has to give the same text, so "007" isn't taken for 7.
      const bool isFigure = number && std::to_string(*number) == text;  // not "0012"
      return p_figures == Figures::Swapped && isFigure ? Value(*number) : Value(Renamed(text));
    }
    case Value::Kind::List: {
      Value::ValueList items;
      for (const Value& item : p_value.Items()) items.push_back(Reworded(item, p_figures));
      return items;
    }
    case Value::Kind::Map: {
      Value::MemberList members;
      // Names of members stay as they are; only their values change.
      for (const auto& [name, value] : p_value.Members()) members.emplace_back(name, Reworded(value, p_figures));
      return members;
    }
    default:
      return p_value;
  }
}

}  // namespace orlax::sample
