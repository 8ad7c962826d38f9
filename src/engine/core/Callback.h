#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <typeinfo>
#include <utility>

#include "engine/core/Ref.h"

namespace orlax {

/// A call to come, with an identity and an owner. Two callbacks made from the same object and the same operation are
/// equal; one made from a lambda equals only its own copies. Once the owner is gone, a callback does nothing.
///
///   Callback<int> changed(*this, &Panel::OnScoreChanged);
///   Callback<int> printed(*this, [this](int p_score) { Print(p_score); });
///   Callback<int> free([](int) {});
template <class... Args>
class Callback {
 public:
  Callback() = default;
  Callback(std::nullptr_t) {}

  /// An operation of an object. A `Referable` object is also the owner.
  template <class T, class Operation>
  requires std::is_member_function_pointer_v<Operation> && std::invocable<Operation, T&, Args...> Callback(
      T& p_object, Operation p_operation)
      : _body(std::make_shared<OperationBody<T, Operation>>(&p_object, p_operation)) {
    if constexpr (std::derived_from<T, Referable>) SetOwner(p_object);
  }

  /// Any function, which falls silent when the owner ends.
  template <class F>
  requires(!std::is_member_function_pointer_v<F>) && std::invocable<F&, Args...> Callback(const Referable& p_owner,
                                                                                          F p_function)
      : Callback(std::move(p_function)) {
    SetOwner(p_owner);
  }

  /// A function without an owner. Whoever keeps it takes care that what it captures lives long enough.
  template <class F>
  requires(!std::same_as<std::remove_cvref_t<F>, Callback> && std::invocable<F&, Args...>) Callback(F p_function)
      : _body(std::make_shared<FunctionBody<F>>(std::move(p_function))) {}

  /// Calls; does nothing when the callback is none or its owner is gone.
  void operator()(Args... p_args) const {
    if (!IsAlive()) return;
    const auto body = _body;  // the callee may drop the last copy of this callback
    body->Call(p_args...);
  }

  explicit operator bool() const { return _body != nullptr; }
  bool IsAlive() const { return _body && (!_hasOwner || _owner.IsAlive()); }
  const Referable* Owner() const { return _owner.Object(); }

  bool operator==(const Callback& p_other) const {
    if (_body == p_other._body) return true;
    return _body && p_other._body && _body->Equals(*p_other._body);
  }

 private:
  struct Body {
    virtual ~Body() = default;
    virtual void Call(Args... p_args) = 0;
    virtual bool Equals(const Body& p_other) const = 0;
  };

  template <class T, class Operation>
  struct OperationBody final : Body {
    OperationBody(T* p_object, Operation p_operation) : object(p_object), operation(p_operation) {}
    void Call(Args... p_args) override { std::invoke(operation, *object, p_args...); }
    bool Equals(const Body& p_other) const override {
      const auto* other = dynamic_cast<const OperationBody*>(&p_other);
      return other && other->object == object && other->operation == operation;
    }
    T* object;
    Operation operation;
  };

  template <class F>
  struct FunctionBody final : Body {
    explicit FunctionBody(F p_function) : function(std::move(p_function)) {}
    void Call(Args... p_args) override { std::invoke(function, p_args...); }
    bool Equals(const Body& p_other) const override {
      if constexpr (std::is_pointer_v<F>) {  // plain functions have an identity of their own
        const auto* other = dynamic_cast<const FunctionBody*>(&p_other);
        return other && other->function == function;
      } else {
        return this == &p_other;
      }
    }
    F function;
  };

  void SetOwner(const Referable& p_owner) {
    _owner = detail::LifeOf(p_owner);
    _hasOwner = true;
  }

  std::shared_ptr<Body> _body;
  detail::LifeHandle _owner;
  bool _hasOwner = false;
};

}  // namespace orlax
