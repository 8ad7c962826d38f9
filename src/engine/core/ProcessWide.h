#pragma once

#include <memory>

namespace orlax {

namespace detail {
/// Something that `ResetProcessWideState` puts back to its start.
class Resettable {
 public:
  virtual void Reset() = 0;

 protected:
  ~Resettable() = default;
  void NoteFirstUse();
};
}  // namespace detail

/// State that one process has once: registries, singletons, caches. Made at its first use, and made anew after
/// `ResetProcessWideState`, so that no test sees what another one left.
///
///   static ProcessWide<std::map<std::string, Barrier>> s_barriers;
///   s_barriers->erase(p_id);
template <class T>
class ProcessWide final : detail::Resettable {
 public:
  constexpr ProcessWide() = default;
  ProcessWide(const ProcessWide&) = delete;
  ProcessWide& operator=(const ProcessWide&) = delete;

  T& operator*() {
    if (!_value) {
      _value = std::make_unique<T>();
      NoteFirstUse();
    }
    return *_value;
  }
  T* operator->() { return &**this; }

  /// Whether anybody has used it since the start or the last reset.
  bool Exists() const { return _value != nullptr; }

 private:
  void Reset() override {
    // Still in place while it ends, since its destructor may lead back here.
    _value.get_deleter()(_value.get());
    static_cast<void>(_value.release());
  }

  std::unique_ptr<T> _value;
};

/// Ends all process-wide state, latest first: scenes and tasks with it. For tests, and for a host that starts us again.
void ResetProcessWideState();

}  // namespace orlax
