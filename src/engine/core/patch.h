// Operations that scripts can call and replace: all methods of the classes in QV and Lodra. The build adds a
// line to the beginning of each, and to the end of constructors (tools/expose.cpp), such as
//
//   PATCHABLE(PlayerService::AddExp, exp);
//   PATCHABLE(RoleCharacter::FaceToRole, maybe(target));                scripts may pass nil for target
//   PATCHABLE(UIDeal::ItemMove, &listFrom, &listTo, itemId, number);    fills both lists; a script can, too
//   PATCHABLE_NEW(Timer, second);                                       a script's addition runs after Timer's own
//
// Write the line by hand only in templates and headers, in constructors that move a parameter away, and where
// the build guesses wrong about null: it takes raw pointers as optional and shared ones as required.
//
// Without a replacement, the line costs one test of a pointer. When a script passes nil for a required
// argument, it gets an error, and the operation does not run.
#pragma once

#include <algorithm>
#include <span>
#include <string>
#include <vector>

#include "engine/core/routine.h"
#include "engine/core/value.h"

namespace engine {

// A script's replacement for an operation. Its first argument is the object, except for static operations.
class Patch {
 public:
  virtual ~Patch() = default;
  virtual Value Call(std::span<const Value> arguments) = 0;
  virtual Routine Run(std::vector<Value> arguments) = 0;
};

class Operation {
 public:
  const std::string name;                        // "QV.PlayerService.WeaponX"; a constructor is "QV.Bag.new"
  const std::size_t parameters;                  // including the object
  Value (*const thunk)(std::span<const Value>);  // null for constructors
  const bool replaceable;
  std::uint32_t needed;            // a bit for each parameter that must not be nil: objects, numbers, places
  const std::uint32_t references;  // a bit for each parameter that is used in place, and not kept
  // Checks what a replacement returns, and turns false into null. Returns null when the answer fits, else tells
  // what is wanted. Null when any result will do.
  using Accepts = const char*(Value& answer);
  Accepts* const accepts;
  const std::type_info* const owner;  // the class; null for static operations and constructors

  // The thunk runs exactly this operation, not an override of it. When an argument does not fit, it throws
  // Misfit instead.
  Operation(std::string name, std::size_t parameters, Value (*thunk)(std::span<const Value>),
            bool replaceable = true, std::uint32_t needed = 0, std::uint32_t references = 0,
            Accepts* accepts = nullptr, const std::type_info* owner = nullptr);
  Operation(const Operation&) = delete;

  // The patch to run instead of the operation, or null. Null once after CallOriginal, so that the original
  // runs.
  Patch* Current() {
    if (!patch_) [[likely]]
      return nullptr;
    return std::exchange(original_, false) ? nullptr : patch_.get();
  }
  void Replace(std::unique_ptr<Patch> patch);  // null restores the operation
  Value Call(std::span<const Value> arguments) { return thunk(arguments); }
  Value CallOriginal(std::span<const Value> arguments);

 private:
  Routine RunOriginal(Routine routine);
  std::shared_ptr<Patch> patch_;
  bool original_ = false;
};

// All operations with that full name: more than one when it is overloaded.
const std::vector<Operation*>& findOperations(std::string_view name);
// All operations with that short name that an object of the class has: its own, then those of its bases.
std::vector<Operation*> findOperations(const std::type_info& type, std::string_view name);
// The operations of that name in the class `owner` (its full name), or else in its nearest base class that
// has any.
std::vector<Operation*> nearestOperations(const std::string& owner, const std::string& name);
// The first operation of that short name with that number of parameters, or null.
Operation* findOperation(const std::type_info& type, std::string_view name, std::size_t parameters);
std::vector<const Operation*> allOperations();
// Restores every operation: before the script environment ends, and between tests.
void RestoreOperations();

// Marks an argument that may be null.
template <class T>
T& maybe(T& argument) {
  return argument;
}

// --- Behind the macros

namespace detail {

// Takes an argument list such as "a, maybe(b)" and returns a bit for each argument marked with maybe. The
// compiler evaluates it for every operation.
constexpr std::uint32_t maybeNull(const char* arguments) {
  std::uint32_t marked = 0, bit = 1;
  int depth = 0;
  for (const char* at = arguments; *at; ++at) {
    if (*at == ',' && depth == 0) bit <<= 1;
    if (*at == ')') --depth;
    if (*at == '(' && depth++ == 0 && at - arguments >= 5 && std::string_view(at - 5, 5) == "maybe")
      marked |= bit;
  }
  return marked;
}

// True for numbers and for what consists of numbers, such as places and colours.
template <class T>
inline constexpr bool isNumeric = std::is_enum_v<T> ||
                                  (std::is_arithmetic_v<T> && !std::is_same_v<T, bool>) ||
                                  (std::is_trivially_copyable_v<T> && requires { T::description(); });

constexpr std::uint32_t bits(std::initializer_list<bool> each) {
  std::uint32_t all = 0, bit = 1;
  for (const bool one : each) all |= one ? bit : 0, bit <<= 1;
  return all;
}

template <std::size_t N>
struct OperationText {
  char text[N];
  constexpr OperationText(const char (&source)[N]) { std::copy_n(source, N, text); }  // NOLINT
};

// Makes the operation for the function named in `prettyFunction`, behind "Function = &".
Operation makeOperation(std::string_view prettyFunction, std::size_t parameters,
                        Value (*thunk)(std::span<const Value>), std::uint32_t needed,
                        std::uint32_t references, Operation::Accepts* accepts, const std::type_info* owner);

// How Operation::accepts checks a result of type R. Callers use a returned object without a test, so a script
// must return one; to return none on purpose, it returns false.
template <class R>
constexpr Operation::Accepts* acceptsResult() {
  using Plain = std::remove_cvref_t<R>;
  if constexpr (std::is_void_v<R>)
    return nullptr;
  else if constexpr (isObjectReference<R>)
    return [](Value& answer) { return answer.Holds<R>() ? nullptr : "an object"; };
  else if constexpr (requires(const Plain& object) { object == nullptr, object ? 1 : 0; })
    return [](Value& answer) -> const char* {
      if (!answer.IsFalse()) return answer.Holds<R>() ? nullptr : "an object, or false for none";
      answer = nullptr;
      return nullptr;
    };
  else if constexpr (!std::is_copy_constructible_v<Plain>)
    return nullptr;  // a routine
  else
    return [](Value& answer) {
      Plain content{};
      return answer.To(content) ? nullptr : nativeType<Plain>().name.c_str();
    };
}

// Makes a Value for an argument or result; objects are passed by reference instead of copied.
template <class T>
Value handOver(T&& value) {
  if constexpr (std::is_lvalue_reference_v<T> && isObject<std::remove_cvref_t<T>>)
    return Value(&value);
  else
    return Value(std::forward<T>(value));
}

template <class F>
struct Callee;
template <class R, class... A>
struct Callee<R (*)(A...)> {
  static constexpr std::size_t kParameters = sizeof...(A);
  static constexpr std::uint32_t kNeeded =
      bits({(isObjectReference<A> || std::is_pointer_v<std::remove_cvref_t<A>> ||
             isShared<std::remove_cvref_t<A>> || isNumeric<std::remove_cvref_t<A>>)...});
  static constexpr std::uint32_t kReferences =
      bits({(isObjectReference<A> || std::is_pointer_v<std::remove_cvref_t<A>>)...});
  static constexpr const std::type_info* kOwner = nullptr;
  using Result = R;
  template <class Direct>
  static Value Call(std::span<const Value> arguments) {
    return [&]<std::size_t... I>(std::index_sequence<I...>) {
      const auto call = [&]() -> decltype(auto) { return Direct{}(arguments[I].template Expect<A>()...); };
      if constexpr (std::is_void_v<R>)
        return call(), Value();
      else
        return handOver(call());
    }
    (std::index_sequence_for<A...>{});
  }
};
template <class R, class C, class... A>
struct Callee<R (C::*)(A...)> : Callee<R (*)(C&, A...)> {  // the object comes first
  static constexpr const std::type_info* kOwner = &typeid(C);
};
template <class R, class C, class... A>
struct Callee<R (C::*)(A...) const> : Callee<R (C::*)(A...)> {};

// Holds the operation of one function. `Text` tells functions apart that the linker may have folded into one;
// `Direct` calls the function.
template <auto Function, OperationText Text, class Direct, std::uint32_t MaybeNull>
struct Slot {
  using Parts = Callee<decltype(Function)>;
  [[gnu::noinline]] static Operation Make() {
    return makeOperation(__PRETTY_FUNCTION__, Parts::kParameters, &Parts::template Call<Direct>,
                         Parts::kNeeded & ~MaybeNull, Parts::kReferences,
                         acceptsResult<typename Parts::Result>(), Parts::kOwner);
  }
  static inline Operation operation = Make();
};
template <class C, OperationText Text>
struct NewSlot {
  static inline Operation operation{typeName<C>() + ".new", 1, nullptr};
};

template <class R, class... A>
R callPatch(Patch& patch, A&&... arguments) {
  const Value values[sizeof...(A) + 1] = {handOver(arguments)...};
  const Value result = patch.Call({values, sizeof...(A)});
  if constexpr (std::is_reference_v<R> && !isObjectReference<R>) {
    static std::remove_cvref_t<R> last;  // keeps the result that is referred to, until the next call
    return last = result.As<R>();
  } else {
    return result.As<R>();
  }
}

template <class... A>
std::vector<Value> valueList(A&&... arguments) {
  std::vector<Value> values;
  (values.push_back(handOver(arguments)), ...);
  return values;
}

}  // namespace detail

// An operation that scripts can call but not replace; keep it in a static object. `arguments` marks those
// that may be null: "name, maybe(parent)".
template <auto Function>
Operation callable(std::string name, const char* arguments = "") {
  using Direct = decltype([](auto&&... arguments) -> decltype(auto) {
    return std::invoke(Function, std::forward<decltype(arguments)>(arguments)...);
  });
  using Parts = detail::Callee<decltype(Function)>;
  const std::uint32_t needed = Parts::kNeeded & ~detail::maybeNull(arguments);
  return Operation(std::move(name), Parts::kParameters, &Parts::template Call<Direct>, false, needed,
                   Parts::kReferences);
}

#define PATCHABLE(Function, ...) \
  ENGINE_PATCH(&Function, #Function, ENGINE_METHOD(Function), this __VA_OPT__(, ) __VA_ARGS__)
#define PATCHABLE_STATIC(Function, ...) \
  ENGINE_PATCH(&Function, #Function, ENGINE_STATIC(Function) __VA_OPT__(, ) __VA_ARGS__)
#define PATCHABLE_OVERLOAD(Signature, Function, ...)                                             \
  ENGINE_PATCH(static_cast<Signature>(&Function), #Signature #Function, ENGINE_METHOD(Function), \
               this __VA_OPT__(, ) __VA_ARGS__)
#define PATCHABLE_STATIC_OVERLOAD(Signature, Function, ...)             \
  ENGINE_PATCH(static_cast<Signature>(&Function), #Signature #Function, \
               ENGINE_STATIC(Function) __VA_OPT__(, ) __VA_ARGS__)
#define PATCHABLE_ROUTINE(Function, ...)                                                              \
  if (auto* patch_ =                                                                                  \
          ENGINE_SLOT(&Function, #Function, ENGINE_METHOD(Function), "this," #__VA_ARGS__).Current()) \
      [[unlikely]] {                                                                                  \
    co_await patch_->Run(::engine::detail::valueList(this __VA_OPT__(, ) __VA_ARGS__));               \
    co_return;                                                                                        \
  }
#define PATCHABLE_NEW(Class, ...)                                                                \
  if (auto* patch_ = ::engine::detail::NewSlot<Class, #Class>::operation.Current()) [[unlikely]] \
  ::engine::detail::callPatch<void>(*patch_, this __VA_OPT__(, ) __VA_ARGS__)

#define ENGINE_PATCH(Pointer, Text, Direct, ...)                                                    \
  if (auto* patch_ = ENGINE_SLOT(Pointer, Text, Direct, #__VA_ARGS__).Current()) [[unlikely]]       \
  return ::engine::detail::callPatch<typename ::engine::detail::Callee<decltype(Pointer)>::Result>( \
      *patch_ __VA_OPT__(, ) __VA_ARGS__)
#define ENGINE_SLOT(Pointer, Text, Direct, Arguments) \
  ::engine::detail::Slot<Pointer, Text, Direct, ::engine::detail::maybeNull(Arguments)>::operation
#define ENGINE_METHOD(Function)                                              \
  decltype([](auto& object, auto&&... arguments) -> decltype(auto) {         \
    return object.Function(std::forward<decltype(arguments)>(arguments)...); \
  })
#define ENGINE_STATIC(Function)                                       \
  decltype([](auto&&... arguments) -> decltype(auto) {                \
    return Function(std::forward<decltype(arguments)>(arguments)...); \
  })

}  // namespace engine
