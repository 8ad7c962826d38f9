#pragma once

#include <concepts>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/core/ProcessWide.h"
#include "engine/core/Ref.h"
#include "engine/loop/FrameLoop.h"

namespace orlax {

/// What a service is built with. Two ids whose options are equal share one service.
class Options {
 public:
  virtual ~Options() = default;
  /// `p_other` may be null. Each class decides what equal means; one that always says no never shares.
  virtual bool Equals(const Options* p_other) const = 0;
};
using OptionsPtr = std::shared_ptr<const Options>;

/// A service was given options of another class than its own.
class OptionsException : public Error {
 public:
  explicit OptionsException(std::string_view p_text) : Error(std::string(p_text) + " cast failed in Options") {}
};

/// The options as the class that a service expects; raises `OptionsException` with that class's name otherwise.
template <class T>
const T& OptionsAs(const Options* p_options) {
  const T* options = dynamic_cast<const T*>(p_options);
  if (!options) throw OptionsException(ClassNameOf(typeid(T)));
  return *options;
}

/// A service that `Builder` makes, shares and ends.
class IBuildable : public Referable {
 public:
  /// Once, with the options of the first build; they may be none.
  virtual void Init(const Options* p_options) = 0;
  virtual void OnDestroy() {}

 private:
  template <class T>
  friend class Builder;

  void End() {
    OnDestroy();
    EndReferences();
  }
};

/// Whether services are kept under this type. One that names its `ServiceType` is found under that one only.
template <class T>
consteval bool IsServiceType() {
  if constexpr (requires { typename T::ServiceType; }) return std::same_as<typename T::ServiceType, T>;
  return true;
}

/// The ids of the services that a match has: those of the match itself, and those of a point that is replayed.
namespace Instances {
inline constexpr const char* Match = "3D";
inline constexpr const char* Rally = "Rally";
}  // namespace Instances

/// The services of one type, by instance id. Main thread only.
///
///   const auto court = Builder<IPitchController>::Build<TennisPitchController>(Instances::Match, options);
///   const Ref<IPitchController> same = Builder<IPitchController>::GetInstance(Instances::Match);  // none before that
template <class T>
class Builder {
 public:
  Builder() = delete;
  static_assert(IsServiceType<T>(), "nobody would find the service here: use Builder<T::ServiceType>");

  /// The service of an id. It is made with these options when the id is new, unless a service with equal options
  /// exists: then that one is shared. A failing `Init` leaves nothing behind.
  template <class TJ = T>
  static Ref<TJ> Build(std::string_view p_id, OptionsPtr p_options = nullptr) {
    if (const Entry* known = Find(p_id)) return Cast<TJ>(*known);
    for (const Entry& entry : *s_entries) {
      const bool equal = entry.options ? entry.options->Equals(p_options.get()) : p_options == nullptr;
      if (!equal || !dynamic_cast<TJ*>(entry.service.get())) continue;
      const Entry shared{std::string(p_id), entry.service, entry.options};
      s_entries->push_back(shared);
      return Cast<TJ>(shared);
    }
    const auto service = std::make_shared<TJ>();
    const Ref<TJ> built(*service);
    // Found by its id already while it initialises.
    s_entries->push_back({std::string(p_id), service, p_options});
    try {
      service->Init(p_options.get());
    } catch (...) {
      std::erase_if(*s_entries, [&](const Entry& p_entry) { return p_entry.service == service; });
      throw;
    }
    return built;
  }

  /// None for an unknown id. A service of another class than `TJ` raises `TypeMismatch`.
  template <class TJ = T>
  static Ref<TJ> GetInstance(std::string_view p_id) {
    const Entry* entry = Find(p_id);
    return entry ? Cast<TJ>(*entry) : Ref<TJ>();
  }
  template <class TJ = T>
  static bool TryGetInstance(std::string_view p_id, Ref<TJ>& p_outInstance) {
    p_outInstance = GetInstance<TJ>(p_id);
    return Find(p_id) != nullptr;
  }
  /// One for each id, so a shared service comes several times.
  static std::vector<Ref<T>> GetAllInstances() {
    std::vector<Ref<T>> all;
    for (const Entry& entry : *s_entries) all.emplace_back(*entry.service);
    return all;
  }

  /// Forgets an id. The service ends with the last id that has it.
  static void Destroy(std::string_view p_id) {
    const Entry* found = Find(p_id);
    if (!found) return;
    const std::shared_ptr<T> service = found->service;
    std::erase_if(*s_entries, [&](const Entry& p_entry) { return p_entry.id == p_id; });
    for (const Entry& entry : *s_entries) {
      if (entry.service == service) return;
    }
    FrameLoop::Current().KeepForThisFrame(service);  // first: its end may fail
    service->End();
  }

 private:
  struct Entry {
    std::string id;
    std::shared_ptr<T> service;
    OptionsPtr options;
  };

  static const Entry* Find(std::string_view p_id) {
    for (const Entry& entry : *s_entries) {
      if (entry.id == p_id) return &entry;
    }
    return nullptr;
  }
  template <class TJ>
  static Ref<TJ> Cast(const Entry& p_entry) {
    TJ* service = dynamic_cast<TJ*>(p_entry.service.get());
    if (!service) {
      throw TypeMismatch("the service \"" + p_entry.id + "\" is a " + ClassNameOf(*p_entry.service) + ", not a " +
                         ClassNameOf(typeid(TJ)));
    }
    return Ref<TJ>(*service);
  }

  static inline ProcessWide<std::vector<Entry>, Ending::Services> s_entries;
};

}  // namespace orlax
