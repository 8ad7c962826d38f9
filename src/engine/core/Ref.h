#pragma once

#include <atomic>
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>
#include <type_traits>
#include <typeinfo>
#include <utility>

namespace orlax {

class Referable;
class TaskGroup;

namespace detail {

/// What is left of an object for those who still refer to it. Shared by all its references, freed with the last one.
struct Life {
  Referable* object;  // null once the object is gone
  std::atomic<std::uint32_t> references;
};

/// Counts one reference on a `Life`.
class LifeHandle {
 public:
  LifeHandle() = default;
  explicit LifeHandle(Life* p_life) : _life(p_life) {
    if (_life) _life->references.fetch_add(1, std::memory_order_relaxed);
  }
  LifeHandle(const LifeHandle& p_other) : LifeHandle(p_other._life) {}
  LifeHandle(LifeHandle&& p_other) noexcept : _life(std::exchange(p_other._life, nullptr)) {}
  LifeHandle& operator=(LifeHandle p_other) noexcept {
    std::swap(_life, p_other._life);
    return *this;
  }
  ~LifeHandle() {
    if (_life && _life->references.fetch_sub(1, std::memory_order_acq_rel) == 1) delete _life;
  }

  Referable* Object() const { return _life ? _life->object : nullptr; }
  bool IsAlive() const { return Object() != nullptr; }
  const Life* Identity() const { return _life; }
  /// The object is gone, for everybody.
  void End() { _life->object = nullptr; }

 private:
  Life* _life = nullptr;
};

[[noreturn]] void ThrowMissingObject(const std::type_info& p_type);
LifeHandle LifeOf(const Referable& p_object);

}  // namespace detail

/// Base of everything that can be referred to after its end: scene objects, components, textures, services. References
/// read as none, callbacks fall silent and tasks end as soon as the object does.
class Referable {
 public:
  Referable();
  Referable(const Referable& p_other);  // the copy starts a life of its own
  Referable& operator=(const Referable&) { return *this; }
  virtual ~Referable();

  /// Tasks that end together with this object. Member coroutines join it by themselves.
  TaskGroup& Tasks() const;

 protected:
  /// Ends all references and tasks now. A class whose tasks tidy up its members calls this first in its destructor;
  /// otherwise it happens once the members are gone.
  void EndReferences();

 private:
  friend detail::LifeHandle detail::LifeOf(const Referable&);
  friend class SceneObject;

  detail::LifeHandle _life;
  mutable std::unique_ptr<TaskGroup> _tasks;
};

/// A reference to an object that somebody else owns. It becomes none when the object ends, and compares like it:
/// two references without an object are equal. Using a reference that is none raises `MissingObject`.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T& p_object) : _life(LifeOf(p_object)), _object(&p_object) {}
  Ref(T* p_object) : _object(p_object) {
    if (p_object) _life = LifeOf(*p_object);
  }
  template <class U>
  requires(!std::same_as<U, T> && std::convertible_to<U*, T*>) Ref(const Ref<U>& p_other)
      : _life(p_other._life), _object(p_other._object) {}

  /// The object, or null when it is gone.
  T* Get() const { return _life.IsAlive() ? _object : nullptr; }
  explicit operator bool() const { return _life.IsAlive(); }

  T* operator->() const { return &**this; }
  T& operator*() const {
    if (!_life.IsAlive()) detail::ThrowMissingObject(typeid(T));
    return *_object;
  }

  /// The same object seen as another of its types, or none when it is of another kind.
  template <class U>
  Ref<U> As() const {
    T* object = Get();
    return object ? Ref<U>(dynamic_cast<U*>(object)) : Ref<U>();
  }

  template <class U>
  bool operator==(const Ref<U>& p_other) const {
    const auto* mine = _life.IsAlive() ? _life.Identity() : nullptr;
    const auto* other = p_other._life.IsAlive() ? p_other._life.Identity() : nullptr;
    return mine == other;
  }
  bool operator==(std::nullptr_t) const { return !_life.IsAlive(); }

  const detail::LifeHandle& Life() const { return _life; }

 private:
  template <class U>
  friend class Ref;

  static detail::LifeHandle LifeOf(T& p_object) {
    if constexpr (std::derived_from<T, Referable>) {
      return detail::LifeOf(p_object);
    } else {  // an interface: the object behind it must be referable
      return detail::LifeOf(dynamic_cast<const Referable&>(p_object));
    }
  }

  detail::LifeHandle _life;
  T* _object = nullptr;
};

}  // namespace orlax

template <class T>
struct std::hash<orlax::Ref<T>> {
  std::size_t operator()(const orlax::Ref<T>& p_ref) const {
    return std::hash<const void*>()(p_ref ? p_ref.Life().Identity() : nullptr);
  }
};
