#pragma once

#include <cstdint>
#include <memory>

namespace orlax {

/// Who ends first. Each may use what stands below it here up to its own end, whichever of them was there first.
enum class Ending : std::uint8_t {
  Scenes,
  Services,  // and tasks
  State
};

namespace detail {
/// Something that `ResetProcessWideState` puts back to its start.
class Resettable {
 public:
  virtual void Reset() = 0;

 protected:
  ~Resettable() = default;
  void NoteFirstUse(Ending p_ending);
};
}  // namespace detail

/// State that one process has once: registries, singletons, caches. Made at its first use, and made anew after
/// `ResetProcessWideState`, so that no test sees what another one left.
///
///   static ProcessWide<std::map<std::string, Barrier>> s_barriers;
///   s_barriers->erase(p_id);
template <class T, Ending End = Ending::State>
class ProcessWide final : detail::Resettable {
 public:
  constexpr ProcessWide() = default;
  ProcessWide(const ProcessWide&) = delete;
  ProcessWide& operator=(const ProcessWide&) = delete;

  T& operator*() {
    if (!_value) {
      _value = std::make_unique<T>();
      NoteFirstUse(End);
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

/// Ends all process-wide state in the order of `Ending`, and the latest of a kind first. For tests, and for a host that
/// starts us again.
void ResetProcessWideState();

}  // namespace orlax
