// Operations that scripts can replace, and call. Each begins with one line that names it and passes its
// arguments:
//
//   void PlayerService::WeaponX(int button) {
//     PATCHABLE(PlayerService::WeaponX, button);
//
//   PATCHABLE_STATIC(QVHelper::Format, text);                   a static operation
//   PATCHABLE_OVERLOAD(void (Bag::*)(int), Bag::Add, id);       one of several of that name; static ones too
//   PATCHABLE_ROUTINE(FlipService::Fade, seconds);              a Routine: waits for the script's, then ends
//   PATCHABLE_NEW(Bag);                                         the last line of a constructor: runs after it
//
// While nothing is replaced, the line costs one test of a pointer.
#pragma once

#include <algorithm>
#include <span>
#include <string>
#include <vector>

#include "engine/core/routine.h"
#include "engine/core/value.h"

namespace engine {

// What a script puts in the place of an operation. The object comes first, except for static operations.
class Patch {
 public:
  virtual ~Patch() = default;
  virtual Value Call(std::span<const Value> arguments) = 0;
  virtual Routine Run(std::vector<Value> arguments) = 0;
};

class Operation {
 public:
  const std::string name;                        // "QV.PlayerService.WeaponX"; a constructor is "QV.Bag.new"
  const std::size_t parameters;                  // with the object
  Value (*const thunk)(std::span<const Value>);  // null for constructors

  Operation(std::string name, std::size_t parameters, Value (*thunk)(std::span<const Value>));
  Operation(const Operation&) = delete;

  // The patch to run, or null. A call of the original passes once.
  Patch* Current() {
    if (!patch_) [[likely]]
      return nullptr;
    return std::exchange(original_, false) ? nullptr : patch_.get();
  }
  void Replace(std::unique_ptr<Patch> patch);  // null restores the operation
  Value Call(std::span<const Value> arguments) { return thunk(arguments); }
  Value CallOriginal(std::span<const Value> arguments);

 private:
  std::shared_ptr<Patch> patch_;
  bool original_ = false;
};

// Every operation of that full name: more than one when it is overloaded.
const std::vector<Operation*>& findOperations(std::string_view name);
// The operation of that name for an object of the class, looked for in the class and then in its bases.
Operation* findOperation(const RecordType& type, std::string_view name, std::size_t parameters);
std::vector<const Operation*> allOperations();
// Restores every operation: before the script environment ends, and between tests.
void RestoreOperations();

// --- Behind the macros

namespace detail {

template <std::size_t N>
struct OperationText {
  char text[N];
  constexpr OperationText(const char (&source)[N]) { std::copy_n(source, N, text); }  // NOLINT
};

std::string operationName(std::string_view prettyFunction);

template <class F>
struct Callee;
template <class R, class... A>
struct Callee<R (*)(A...)> {
  static constexpr std::size_t kParameters = sizeof...(A);
  using Result = R;
  template <auto Function>
  static Value Call(std::span<const Value> arguments) {
    return [&]<std::size_t... I>(std::index_sequence<I...>) {
      const auto call = [&]() -> decltype(auto) { return Function(arguments[I].template As<A>()...); };
      if constexpr (std::is_void_v<R>)
        return call(), Value();
      else
        return Value(call());
    }
    (std::index_sequence_for<A...>{});
  }
};
template <class R, class C, class... A>
struct Callee<R (C::*)(A...)> {
  static constexpr std::size_t kParameters = sizeof...(A) + 1;
  using Result = R;
  template <auto Function>
  static Value Call(std::span<const Value> arguments) {
    return [&]<std::size_t... I>(std::index_sequence<I...>) {
      C& object = arguments[0].template As<C&>();
      const auto call = [&]() -> decltype(auto) {
        return (object.*Function)(arguments[I + 1].template As<A>()...);
      };
      if constexpr (std::is_void_v<R>)
        return call(), Value();
      else
        return Value(call());
    }
    (std::index_sequence_for<A...>{});
  }
};
template <class R, class C, class... A>
struct Callee<R (C::*)(A...) const> : Callee<R (C::*)(A...)> {};

// The text tells apart functions that the linker may have folded into one.
template <auto Function, OperationText Text>
struct Slot {
  using Parts = Callee<decltype(Function)>;
  static std::string Name() { return operationName(__PRETTY_FUNCTION__); }
  static inline Operation operation{Name(), Parts::kParameters, &Parts::template Call<Function>};
};
template <class C, OperationText Text>
struct NewSlot {
  static inline Operation operation{typeName<C>() + ".new", 1, nullptr};
};

template <class R, class... A>
R callPatch(Patch& patch, A&&... arguments) {
  const Value values[sizeof...(A) + 1] = {Value(arguments)...};
  return patch.Call({values, sizeof...(A)}).template As<R>();
}

template <class... A>
std::vector<Value> valueList(A&&... arguments) {
  return {Value(arguments)...};
}

}  // namespace detail

#define PATCHABLE(Function, ...) ENGINE_PATCH(&Function, #Function, this __VA_OPT__(, ) __VA_ARGS__)
#define PATCHABLE_STATIC(Function, ...) ENGINE_PATCH(&Function, #Function __VA_OPT__(, ) __VA_ARGS__)
#define PATCHABLE_OVERLOAD(Signature, Function, ...) \
  ENGINE_PATCH(static_cast<Signature>(&Function), #Signature #Function, this __VA_OPT__(, ) __VA_ARGS__)
#define PATCHABLE_STATIC_OVERLOAD(Signature, Function, ...) \
  ENGINE_PATCH(static_cast<Signature>(&Function), #Signature #Function __VA_OPT__(, ) __VA_ARGS__)
#define ENGINE_PATCH(Pointer, Text, ...)                                                            \
  if (auto* patch_ = ::engine::detail::Slot<Pointer, Text>::operation.Current()) [[unlikely]]       \
  return ::engine::detail::callPatch<typename ::engine::detail::Callee<decltype(Pointer)>::Result>( \
      *patch_ __VA_OPT__(, ) __VA_ARGS__)
#define PATCHABLE_ROUTINE(Function, ...)                                                               \
  if (auto* patch_ = ::engine::detail::Slot<&Function, #Function>::operation.Current()) [[unlikely]] { \
    co_await patch_->Run(::engine::detail::valueList(this __VA_OPT__(, ) __VA_ARGS__));                \
    co_return;                                                                                         \
  }
#define PATCHABLE_NEW(Class)                                                                     \
  if (auto* patch_ = ::engine::detail::NewSlot<Class, #Class>::operation.Current()) [[unlikely]] \
  ::engine::detail::callPatch<void>(*patch_, this)

}  // namespace engine
