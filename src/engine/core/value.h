// A value whose type is known only at run time: the body of a notification, an argument of a script, a member
// that may hold anything.
//
//   Value v = 5;  v.As<float>() == 5.0f;  v.As<EPlayerId>() == EPlayerId(5);  v.Is<std::string>() == false
//
// Numbers convert into one another like C++ casts, out-of-range ones held at the target's limits; nothing
// else converts on its own.
#pragma once

#include <functional>
#include <memory>
#include <span>
#include <string>
#include <variant>
#include <vector>

#include "engine/core/entity.h"
#include "engine/core/type.h"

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

// A C++ type without a description: scripts can hold it and pass it back.
class NativeType : public Type {
 public:
  using Type::Type;
  virtual void Throw(
      void* object) const = 0;  // throws a pointer, which finds any base class that is asked for
};
template <class T>
const Type& nativeType() {
  if constexpr (isDescribed<T>) {
    return typeOf<T>();
  } else {
    struct Native : TypeBase<T, NativeType> {
      Native() : TypeBase<T, NativeType>(Kind::Other, typeName<T>(), 0) {}
      void Throw(void* object) const override { throw static_cast<T*>(object); }
    };
    static const Native type;
    return type;
  }
}

}  // namespace detail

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
  // Something of a known type, shared with whoever else holds it.
  struct Boxed {
    const Type* type;
    std::shared_ptr<void> object;
  };

  Value() = default;
  Value(std::nullptr_t) {}                                    // NOLINT
  Value(const char* text) : data_(std::string(text)) {}       // NOLINT
  Value(std::string_view text) : data_(std::string(text)) {}  // NOLINT
  template <class T>
  requires(!std::is_same_v<std::decay_t<T>, Value>) Value(T&& value) {  // NOLINT: anything may be handed on
    Set(std::forward<T>(value));
  }

  // What is stored at that address. Lists, tables and records in place are shared when an owner is given,
  // else copied.
  static Value Read(const Type& type, const void* from, const std::shared_ptr<void>& owner = nullptr);
  // Converts into the type. False, and nothing changed, when that is impossible.
  bool Write(const Type& type, void* to) const;

  template <class T>
  bool To(T& to) const;
  // The neutral value, logged, when the content is of an unfitting type.
  template <class T>
  T As() const {
    if constexpr (!std::is_void_v<T>) {
      using Plain = std::remove_cvref_t<T>;
      if constexpr (std::is_lvalue_reference_v<T> && !std::is_const_v<std::remove_reference_t<T>>) {
        Plain* object = nullptr;
        if (!To(object) || !object)
          throw std::runtime_error("no " + typeName<Plain>() + " in a value of type " + TypeName());
        return *object;
      } else {
        Plain result{};
        if (!To(result)) Unfitting(typeName<Plain>());
        return result;
      }
    }
  }
  template <class T>
  bool Is() const {
    T ignored{};
    return !Empty() && To(ignored);
  }

  bool Empty() const { return data_.index() == 0; }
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
  void SetNumber(const Type& type, const void* from);
  void Unfitting(const std::string& wanted) const;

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
    data_ = std::forward<T>(value);
  } else if constexpr (std::is_pointer_v<P>) {
    using O = std::remove_const_t<std::remove_pointer_t<P>>;
    O* object = const_cast<O*>(value);
    if (!object) return;
    if constexpr (std::is_base_of_v<Entity, O>)
      data_ = Ref<Entity>(object);
    else if constexpr (std::is_base_of_v<Record, O>)
      data_ = std::shared_ptr<Record>(std::shared_ptr<void>(), object);  // the caller keeps it alive
    else
      data_ = Boxed{&detail::nativeType<O>(), std::shared_ptr<void>(std::shared_ptr<void>(), object)};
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
  } else {
    data_ = Boxed{&detail::nativeType<P>(), std::make_shared<P>(std::forward<T>(value))};
  }
}

template <class T>
bool Value::ToPointer(T*& to) const {
  if (Empty()) return true;
  if constexpr (std::is_base_of_v<Entity, T>) {
    if (!entity()) return false;
    Entity* target = entity()->get();
    to = dynamic_cast<T*>(target);
    return to || !target;
  } else if constexpr (std::is_base_of_v<Record, T>) {
    if (!record()) return false;
    to = dynamic_cast<T*>(record()->get());
    return to || !*record();
  } else {
    if (!boxed()) return false;
    if (boxed()->type == &detail::nativeType<T>()) {
      to = static_cast<T*>(boxed()->object.get());
      return true;
    }
    const auto* native = dynamic_cast<const detail::NativeType*>(boxed()->type);
    if (!native) return false;
    try {
      native->Throw(boxed()->object.get());
    } catch (T* base) {
      to = base;
      return true;
    } catch (...) {
    }
    return false;
  }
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
  } else if constexpr (std::is_copy_assignable_v<T>) {
    if (!boxed() || boxed()->type != &detail::nativeType<T>()) return false;
    to = *static_cast<T*>(boxed()->object.get());
    return true;
  } else {
    return false;
  }
}

}  // namespace engine
