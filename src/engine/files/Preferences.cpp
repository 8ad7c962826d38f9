/*
 * Keeps one map of values in memory and mirrors it in a JSON file. The first call of any function
 * here creates the store, which loads the file and signs up for the end of each frame. Setting and
 * removing touch only the memory and mark a change; Save writes the whole map if there is such a
 * mark.
 */
#include "engine/files/Preferences.h"

#include <filesystem>

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/core/ProcessWide.h"
#include "engine/documents/Json.h"
#include "engine/documents/Record.h"
#include "engine/files/Files.h"
#include "engine/loop/FrameLoop.h"

namespace orlax {

namespace {

class Store : public Referable {
 public:
  // The path is fixed here, so a test must set its persistent folder before the first use of any
  // preference.
  Store() : _path(Files::PersistentFolder() / "preferences.json") {
    FrameLoop::Current().During(FramePhase::EndOfFrame).Add(*this, &Store::Save);
    const std::optional<std::string> text = Files::ReadText(_path);
    if (!text) return;
    try {
      _values = ParseJson(*text);
      _values.ChangeMembers();  // fails for anything but a map
    } catch (const FormatError& failure) {
      const std::filesystem::path damaged = _path.parent_path() / "preferences.damaged.json";
      Log::Warning("The preferences are damaged, and kept as " + damaged.string() + ": " + failure.what());
      std::error_code ignored;
      std::filesystem::rename(_path, damaged, ignored);
      // The text may have been valid JSON but no map, and that value must not stay as the ground
      // for later changes.
      _values = Value();
    }
  }

  const Value& Get(std::string_view p_key) const { return _values[p_key]; }
  void Set(std::string_view p_key, Value p_value) {
    // Setting the same value again, as a caller may do in every frame, causes no write.
    if (Get(p_key) == p_value) return;
    _values.Set(p_key, std::move(p_value));
    _hasChanged = true;
  }
  void Remove(std::string_view p_key) {
    if (Get(p_key).IsNull()) return;
    _values.Remove(p_key);
    _hasChanged = true;
  }

  // The mark goes before the attempt, so after a failure even an explicit Save does nothing until
  // a value changes again. The failure is logged and not passed on to the caller.
  void Save() {
    if (!_hasChanged) return;
    _hasChanged = false;  // a full disk is tried again with the next change, not with every frame
    try {
      Files::Write(_path, WriteJson(_values, JsonStyle::Indented));
    } catch (const Error& failure) {
      Log::Error(std::string("The preferences are not stored: ") + failure.what());
    }
  }

 private:
  std::filesystem::path _path;
  Value _values;
  bool _hasChanged = false;
};
ProcessWide<Store> s_store;

// The copy of the default doubles as the target: a stored value is read into it, and a missing one
// leaves it as it was.
template <class T>
T Get(std::string_view p_key, T p_default) {
  const Value& value = s_store->Get(p_key);
  if (!value.IsNull()) ReadInto(value, p_default);
  return p_default;
}

}  // namespace

namespace Preferences {

bool Has(std::string_view p_key) {
  return !s_store->Get(p_key).IsNull();
}

std::string GetText(std::string_view p_key, std::string_view p_default) {
  return Get(p_key, std::string(p_default));
}

int GetInteger(std::string_view p_key, int p_default) {
  return Get(p_key, p_default);
}

void Set(std::string_view p_key, std::string_view p_value) {
  s_store->Set(p_key, p_value);
}

void Set(std::string_view p_key, int p_value) {
  s_store->Set(p_key, p_value);
}

void Remove(std::string_view p_key) {
  s_store->Remove(p_key);
}

void Save() {
  s_store->Save();
}

}  // namespace Preferences

}  // namespace orlax
