// A value whose type is known only at run time: the body of a notification, an argument of a script, a member
// that may hold anything.
//
//   Value v = 5;  v.As<float>() == 5.0f;  v.As<EPlayerId>() == EPlayerId(5);  v.Is<std::string>() == false
//
// Numbers convert into one another like C++ casts, but a real number outside an integer type's range becomes
// its nearest limit. Numbers and texts never convert into one another, except for the names of enumeration
// members.
#pragma once

#include <functional>
#include <memory>
#include <span>
#include <stdexcept>
#include <string>
#include <typeinfo>
#include <variant>
#include <vector>

#include "engine/core/entity.h"
#include "engine/types/lent.h"
#include "engine/types/type.h"

namespace engine {

class Asset;

namespace detail {

template <class T>
inline constexpr bool isDescribed = std::is_arithmetic_v<T> || std::is_enum_v<T> || requires {
  T::description();
};
template <>
inline constexpr bool isDescribed<std::string> = true;
template <>
inline constexpr bool isDescribed<Flag> = true;
template <>
inline constexpr bool isDescribed<DateTime> = true;
template <>
inline constexpr bool isDescribed<TimeSpan> = true;
template <>
inline constexpr bool isDescribed<Decimal> = true;
template <>
inline constexpr bool isDescribed<Value> = true;
template <>
inline constexpr bool isDescribed<Record> = true;
template <class T>
inline constexpr bool isDescribed<std::vector<T>> = isDescribed<T> && !std::is_same_v<T, bool>;
template <class T>
inline constexpr bool isDescribed<Array<T>> = isDescribed<T>;
template <class T>
inline constexpr bool isDescribed<OrderedSet<T>> = isDescribed<T>;
template <class T>
inline constexpr bool isDescribed<std::optional<T>> = isDescribed<T>;
template <class T>
inline constexpr bool isDescribed<std::shared_ptr<T>> = isDescribed<T> || std::is_base_of_v<Asset, T>;
template <class K, class V>
inline constexpr bool isDescribed<Dictionary<K, V>> = isDescribed<K>&& isDescribed<V>;
template <class T>
inline constexpr bool isDescribed<Ref<T>> = true;

template <class T>
struct FunctionParts;

// A C++ type without a description: scripts can hold it, call its operations and pass it back.
class NativeType : public Type {
 public:
  using Type::Type;
  // Returns the object's real class, and makes `object` point to the beginning of the whole object.
  virtual const std::type_info& Whole(void*& object) const = 0;
};
template <class T>
const Type& nativeType() {
  if constexpr (isDescribed<T>) {
    return typeOf<T>();
  } else {
    struct Native : TypeBase<T, NativeType> {
      Native() : TypeBase<T, NativeType>(Kind::Other, typeName<T>(), 0) {}
      const std::type_info& Whole(void*& object) const override {
        if constexpr (std::is_polymorphic_v<T>) {
          T& part = *static_cast<T*>(object);
          object = dynamic_cast<void*>(&part);
          return typeid(part);
        }
        return typeid(T);
      }
    };
    static const Native type;
    return type;
  }
}

// For messages: "text", "list of int".
template <class T>
std::string nameOf() {
  if constexpr (isDescribed<T>)
    return typeOf<T>().name;
  else
    return typeName<T>();
}

// True for types that are passed by reference; all others are copied.
template <class T>
inline constexpr bool isObject =
    std::is_base_of_v<Entity, T> || std::is_base_of_v<Record, T> || !std::is_copy_constructible_v<T>;
template <class T>
inline constexpr bool isObjectReference = std::is_lvalue_reference_v<T> &&
                                          (!std::is_const_v<std::remove_reference_t<T>> ||
                                           isObject<std::remove_cvref_t<T>>);

template <class T>
inline constexpr bool isList = false;
template <class T>
inline constexpr bool isList<std::vector<T>> = !std::is_same_v<T, bool>;
template <class T>
inline constexpr bool isShared = false;
template <class T>
inline constexpr bool isShared<std::shared_ptr<T>> = true;
template <class T>
inline constexpr bool isUnique = false;
template <class T>
inline constexpr bool isUnique<std::unique_ptr<T>> = true;

}  // namespace detail

// Thrown when a value does not fit the wanted type.
struct Misfit : std::runtime_error {
  using std::runtime_error::runtime_error;
};

class Value {
 public:
  using List = std::vector<Value>;
  using Function = std::function<Value(std::span<const Value>)>;
  using Fields = Dictionary<std::string, Value>;  // members by name; fills a record or a dictionary

  // One number with the type it came from.
  struct Number {
    const Type* type;
    std::int64_t whole;  // unsigned 64-bit values as their bits
    double real;
    bool isReal() const { return type->kind == Kind::Float || type->kind == Kind::Double; }
    double AsReal() const;
  };
  // An object of a known type, with shared ownership.
  struct Boxed {
    const Type* type;
    std::shared_ptr<void> object;
  };

  Value() = default;
  Value(std::nullptr_t) {}       // NOLINT
  Value(const char* text);       // NOLINT
  Value(std::string_view text);  // NOLINT
  // These, and the private setters, are defined in the .cpp: nearly every source copies values.
  Value(const Value& other);
  Value(Value&& other) noexcept;
  Value& operator=(const Value& other);
  Value& operator=(Value&& other) noexcept;
  ~Value();
  template <class T>
  requires(!std::is_same_v<std::decay_t<T>, Value>) Value(T&& value) {  // NOLINT: any type converts
    Set(std::forward<T>(value));
  }

  // Reads the value stored at an address. Lists, tables and records are shared when `owner` keeps them alive,
  // else copied.
  static Value Read(const Type& type, const void* from, const std::shared_ptr<void>& owner = nullptr);
  // Converts the value to that type and stores it. False when that is impossible; an optional is then empty,
  // and a record given by its members may be partly filled.
  bool Write(const Type& type, void* to) const;

  template <class T>
  bool To(T& to) const;
  // T itself for references to objects, else a copy.
  template <class T>
  using Taken = std::conditional_t<detail::isObjectReference<T>, T, std::remove_cvref_t<T>>;
  // Returns the content as T. When it does not fit, logs an error and returns T's default value; references
  // to objects have no default and throw Misfit instead.
  template <class T>
  Taken<T> As() const {
    if constexpr (detail::isObjectReference<T>) {
      return Expect<T>();
    } else if constexpr (!std::is_void_v<T>) {
      Taken<T> result{};
      if (!To(result)) LogMisfit(detail::nameOf<Taken<T>>());
      return result;
    }
  }
  // Like As, but always throws Misfit when the content does not fit. An empty value still gives T's default.
  template <class T>
  [[gnu::noinline]] Taken<T> Expect() const {  // one copy for each type, not one in each operation
    using Plain = std::remove_cvref_t<T>;
    if constexpr (detail::isObjectReference<T>) {
      if (Plain* object = Part<Plain>()) return *object;
      ThrowMisfit(typeName<Plain>());
    } else {
      Plain result{};
      if (!Empty() && !To(result)) ThrowMisfit(detail::nameOf<Plain>());
      return result;
    }
  }
  template <class T>
  bool Is() const {
    T ignored{};
    return !Empty() && To(ignored);
  }

  // True when the value gives an object for that pointer or reference type, not null.
  template <class T>
  bool Holds() const {
    using Plain = std::remove_cvref_t<T>;
    if constexpr (detail::isObjectReference<T>) {
      return Part<Plain>();
    } else if constexpr (detail::isUnique<Plain>) {  // converting would move the object out of this value
      const Plain* held = Part<Plain>();
      return held && *held;
    } else {
      Plain object{};
      return To(object) && object;
    }
  }

  bool Empty() const { return data_.index() == 0; }
  bool IsFalse() const { return number() && number()->type->kind == Kind::Bool && number()->whole == 0; }
  // The object held, with its real class; {} when there is none. A destroyed object counts until its memory
  // is freed, since a method may finish after destroying its own object.
  struct Whole {
    const std::type_info* type = nullptr;
    void* address = nullptr;
  };
  Whole whole() const;
  bool Gone() const;  // true when it held an object that has been freed
  std::string TypeName() const;
  std::string ToText() const;  // for logs and text formats

  // The content when it is of that kind, else null.
  const Number* number() const { return std::get_if<Number>(&data_); }
  const std::string* text() const { return std::get_if<std::string>(&data_); }
  const Ref<Entity>* entity() const { return std::get_if<Ref<Entity>>(&data_); }
  const std::shared_ptr<Record>* record() const { return std::get_if<std::shared_ptr<Record>>(&data_); }
  const std::shared_ptr<List>* list() const { return std::get_if<std::shared_ptr<List>>(&data_); }
  const std::shared_ptr<Fields>* fields() const { return std::get_if<std::shared_ptr<Fields>>(&data_); }
  const std::shared_ptr<Function>* function() const { return std::get_if<std::shared_ptr<Function>>(&data_); }
  const std::shared_ptr<Asset>* asset() const { return std::get_if<std::shared_ptr<Asset>>(&data_); }
  const Boxed* boxed() const { return std::get_if<Boxed>(&data_); }

 private:
  template <class T>
  void Set(T&& value);
  template <class T>
  bool ToPointer(T*& to) const;
  template <class T>
  T* Part() const {
    return static_cast<T*>(Part(typeid(T), detail::nativeType<T>()));
  }
  void* Part(const std::type_info& wanted, const Type& type) const;
  void SetNumber(const Type& type, const void* from);
  void SetText(std::string text);
  void SetEntity(Entity* entity);
  void SetRecord(Record* record);
  void SetBoxed(const Type& type, std::shared_ptr<void> object);
  void LogMisfit(const std::string& wanted) const;
  [[noreturn]] void ThrowMisfit(const std::string& wanted) const;

  std::variant<std::monostate, Number, std::string, Ref<Entity>, std::shared_ptr<Record>,
               std::shared_ptr<List>, std::shared_ptr<Fields>, std::shared_ptr<Function>,
               std::shared_ptr<Asset>, Boxed>
      data_;
};

// --- Conversions

namespace detail {

template <class R, class... A>
struct FunctionParts<std::function<R(A...)>> {
  static Value::Function Wrap(std::function<R(A...)> function) {
    return [function = std::move(function)](std::span<const Value> arguments) {
      return Call(function, arguments, std::index_sequence_for<A...>{});
    };
  }
  static std::function<R(A...)> Unwrap(std::shared_ptr<Value::Function> function) {
    return [function = std::move(function)](A... arguments) -> R {
      const Value values[sizeof...(A) + 1] = {Value(arguments)...};
      return (*function)({values, sizeof...(A)}).template As<R>();
    };
  }

 private:
  template <std::size_t... I>
  static Value Call(const std::function<R(A...)>& function, std::span<const Value> arguments,
                    std::index_sequence<I...>) {
    const auto at = [&](std::size_t i) { return i < arguments.size() ? arguments[i] : Value(); };
    if constexpr (std::is_void_v<R>) {
      function(at(I).template As<A>()...);
      return {};
    } else {
      return Value(function(at(I).template As<A>()...));
    }
  }
};

}  // namespace detail

template <class T>
void Value::Set(T&& value) {
  using P = std::decay_t<T>;
  if constexpr (std::is_arithmetic_v<P> || std::is_enum_v<P>) {
    const P plain = value;
    SetNumber(typeOf<P>(), &plain);
  } else if constexpr (std::is_same_v<P, std::string>) {
    SetText(std::forward<T>(value));
  } else if constexpr (std::is_pointer_v<P>) {
    using O = std::remove_const_t<std::remove_pointer_t<P>>;
    O* object = const_cast<O*>(value);
    if (!object) return;
    if constexpr (std::is_base_of_v<Entity, O>)
      SetEntity(object);
    else if constexpr (std::is_base_of_v<Record, O>)
      SetRecord(object);
    else if constexpr (std::is_base_of_v<Lent, O>)
      SetBoxed(detail::nativeType<O>(), std::shared_ptr<void>(object->life(), object));
    else  // the caller keeps it alive
      SetBoxed(detail::nativeType<O>(), std::shared_ptr<void>(std::shared_ptr<void>(), object));
  } else if constexpr (std::is_base_of_v<Entity, P>) {
    Set(&value);
  } else if constexpr (std::is_same_v<P, List>) {
    data_ = std::make_shared<List>(std::forward<T>(value));
  } else if constexpr (std::is_same_v<P, Fields>) {
    data_ = std::make_shared<Fields>(std::forward<T>(value));
  } else if constexpr (std::is_same_v<P, Function>) {
    data_ = std::make_shared<Function>(std::forward<T>(value));
  } else if constexpr (requires { &detail::FunctionParts<P>::Wrap; }) {
    if (value) data_ = std::make_shared<Function>(detail::FunctionParts<P>::Wrap(std::forward<T>(value)));
  } else if constexpr (detail::isDescribed<P>) {
    *this = Read(typeOf<P>(), &value);
  } else if constexpr (detail::isList<P>) {
    data_ = std::make_shared<List>(value.begin(), value.end());
  } else if constexpr (detail::isShared<P>) {
    if (value) SetBoxed(detail::nativeType<typename P::element_type>(), value);
  } else if constexpr (detail::isUnique<P> && std::is_lvalue_reference_v<T>) {
    Set(value.get());
  } else {
    SetBoxed(detail::nativeType<P>(), std::make_shared<P>(std::forward<T>(value)));
  }
}

template <class T>
bool Value::ToPointer(T*& to) const {
  if (Empty() || Gone()) return true;  // a freed object counts as null
  to = Part<T>();
  return to;
}

template <class T>
bool Value::To(T& to) const {
  if constexpr (std::is_same_v<T, Value>) {
    to = *this;
    return true;
  } else if constexpr (std::is_same_v<T, std::string_view>) {
    if (text()) to = *text();
    return text();
  } else if constexpr (std::is_pointer_v<T>) {
    std::remove_const_t<std::remove_pointer_t<T>>* object = nullptr;
    const bool fits = ToPointer(object);
    to = object;
    return fits;
  } else if constexpr (std::is_same_v<T, List>) {
    if (list()) to = **list();
    return list() || Empty();
  } else if constexpr (std::is_same_v<T, Function>) {
    if (function()) to = **function();
    return function() || Empty();
  } else if constexpr (requires { &detail::FunctionParts<T>::Unwrap; }) {
    if (function()) to = detail::FunctionParts<T>::Unwrap(*function());
    return function() || Empty();
  } else if constexpr (detail::isDescribed<T>) {
    return Write(typeOf<T>(), &to);
  } else if constexpr (detail::isList<T>) {
    if (!list()) return false;
    for (const Value& element : **list())
      if (!element.To(to.emplace_back())) return false;
    return true;
  } else if constexpr (detail::isShared<T>) {
    if (auto* object = Part<typename T::element_type>()) to = {boxed()->object, object};
    return to || Empty();
  } else if constexpr (std::is_move_assignable_v<T>) {
    T* object = Part<T>();
    if constexpr (std::is_copy_assignable_v<T>) {
      if (object) to = *object;
    } else {
      if (object) to = std::move(*object);  // it cannot be copied, so this value loses it
    }
    return object || (detail::isUnique<T> && Empty());
  } else {
    return false;
  }
}

}  // namespace engine
