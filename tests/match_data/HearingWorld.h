#pragma once

#include <string>
#include <utility>
#include <vector>

#include "match_data/DatabaseManager.h"
#include "support/TestWorld.h"

namespace orlax {

inline Value Number(int p_number) {
  return Value::Map({{"n", p_number}});
}

/// "id=number id=number", and "-" for a document that doesn't exist. In front of changes: "+", "~" or "!".
inline std::string Show(const DataDocument& p_document) {
  if (!p_document.Exists) return "-";
  constexpr const char* marks[] = {"", "+", "~", "!"};
  return marks[static_cast<int>(p_document.ChangeType)] + p_document.Id + "=" +
         std::to_string(p_document.GetValueOrSetDefault<int>("n"));
}
inline std::string Show(const DataCollection& p_collection) {
  std::string text;
  for (const DataDocument& document : p_collection.Documents) text += (text.empty() ? "" : " ") + Show(document);
  return text;
}

/// A world in which a test asks a database, and notes what its callbacks get.
class HearingWorld : public TestWorld {
 public:
  DocumentCallback NoteDocument(std::string p_who = {}) {
    return [this, who = std::move(p_who)](const DataDocument& p_document) { heard.push_back(who + Show(p_document)); };
  }
  CollectionCallback NoteCollection(std::string p_who = {}) {
    return [this, who = std::move(p_who)](const DataCollection& p_all) { heard.push_back(who + Show(p_all)); };
  }
  /// Waits until that many calls have come, and takes them.
  std::vector<std::string> Hear(std::size_t p_count) {
    AdvanceUntil([&] { return heard.size() >= p_count; });
    return std::exchange(heard, {});
  }

  std::vector<std::string> heard;
};

}  // namespace orlax
