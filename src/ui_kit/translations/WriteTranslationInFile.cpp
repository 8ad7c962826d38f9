/*
 * Collects keys in memory as they are asked for and writes them out as JSON. Enable has to come
 * first: until then WriteInFile ignores its keys, and Write finds nothing new. The list lasts for
 * the process, and each write replaces the file with the whole of it.
 */
#include "ui_kit/translations/WriteTranslationInFile.h"

#include "engine/core/Log.h"
#include "engine/core/Number.h"
#include "engine/core/ProcessWide.h"
#include "engine/core/Text.h"
#include "engine/documents/Json.h"
#include "engine/files/Files.h"

namespace orlax {

namespace {

struct KeyList {
  bool isEnabled = false;
  Value translationsDic = Value::Map();
  // Number of keys in the file at the last successful write.
  std::size_t written = 0;
};
ProcessWide<KeyList> s_list;

std::filesystem::path ListPath() {
  return Files::PersistentFolder() / "Translations.txt";
}

/// "123_lastName" and the like.
bool IsOfPlayer(std::string_view p_key) {
  for (std::size_t at = p_key.find('_'); at != std::string_view::npos; at = p_key.find('_', at + 1)) {
    // Asks for a digit right before the "_"; the test for 0 keeps the index from going below the
    // start. In "123_lastName" the "_" is at 3, after a "3", and "lastName" follows.
    if (at == 0 || p_key[at - 1] < '0' || p_key[at - 1] > '9') continue;
    for (const std::string_view name : {"lastName", "firstName", "matchName"}) {
      // Compares only as many letters as the name has, so a longer ending such as
      // "12_lastNameShort" counts as well.
      if (EqualInAnyCase(p_key.substr(at + 1, name.size()), name)) return true;
    }
  }
  return false;
}

bool IsWrittenByHand(std::string_view p_key) {
  // A space or a slash marks a sentence, a date or a path rather than a key.
  const bool isName = !p_key.empty() && p_key != "-" && p_key.find_first_of(" /") == std::string_view::npos;
  return isName && !NumberFromText<double>(p_key) && !IsOfPlayer(p_key);
}

}  // namespace

bool WriteTranslationInFile::IsEnabled() {
  return s_list->isEnabled;
}

void WriteTranslationInFile::Enable() {
  *s_list = KeyList{true};
  Files::Write(ListPath(), std::string_view());
  Log::Info("File Created at : " + ListPath().string());
}

void WriteTranslationInFile::WriteInFile(std::string_view p_key) {
  // Listed keys hold an empty text, not null, so a key asked for again is dropped here.
  if (!s_list->isEnabled || !s_list->translationsDic[p_key].IsNull() || !IsWrittenByHand(p_key)) return;
  s_list->translationsDic.Set(p_key, "");
}

void WriteTranslationInFile::Write() {
  KeyList& list = *s_list;
  // Keys are only added to a list, so an equal count means that nothing is new.
  if (list.translationsDic.Size() == list.written) return;
  Files::Write(ListPath(), WriteJson(list.translationsDic, JsonStyle::Indented) + "\n");
  // Noted after the write: if that throws, the old count stays and the next call tries again.
  list.written = list.translationsDic.Size();
}

}  // namespace orlax
