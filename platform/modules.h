// Operations that scene data, the console and play scripts call by name. C++ that knows whom it
// calls calls the typed function.
#pragma once

#include <cmath>
#include <functional>
#include <limits>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "platform/value.h"

namespace engine {

using Arguments = std::vector<Value>;

struct Operation {
  std::string name;
  size_t required = 0, allowed = 0;  // arguments
  /// What is wrong with these arguments, or "".
  std::function<std::string(const Arguments&)> check;
  std::function<Value(const Arguments&)> call;
};

class Modules;

/// Something that has a name and operations. It is in the registry as long as it lives; a later one
/// of the same name hides it.
class Module {
 public:
  Module(Modules& modules, std::string name);
  virtual ~Module();
  Module(const Module&) = delete;

  const std::string& module_name() const { return name_; }
  const Operation* FindOperation(std::string_view name) const;
  void AddOperation(Operation operation);  // replaces one of the same name

 private:
  Modules& modules_;
  std::string name_;
  std::map<std::string, Operation, std::less<>> operations_;
};

class Modules {
 public:
  Module* Find(std::string_view name) const;

  /// A short name for several modules: an operation is that of the first of them that has it.
  void Alias(const std::string& name, std::vector<std::string> modules);
  /// The module of this name, or those that it is short for.
  std::vector<const Module*> Behind(std::string_view name) const;
  std::vector<std::string> Names() const;  // the short ones too; sorted

 private:
  friend class Module;
  std::map<std::string, std::vector<Module*>, std::less<>> modules_;  // the last one counts
  std::map<std::string, std::vector<std::string>, std::less<>> aliases_;
};

// --- from a typed function to an operation

namespace detail {

template <typename T>
struct Argument {  // a value as a parameter of type T; nothing: it has the wrong type
  static std::optional<T> From(const Value& value) {
    if constexpr (std::is_same_v<T, Value>) {
      return value;
    } else if constexpr (std::is_same_v<T, bool>) {
      if (value.is_boolean()) return value.get<bool>();
      if (value.is_number()) return value.get<double>() != 0;
      return std::nullopt;
    } else if constexpr (std::is_arithmetic_v<T>) {
      if (!value.is_number()) return std::nullopt;
      const double number = value.get<double>();
      if constexpr (std::is_integral_v<T>) {
        if (number != std::trunc(number) || std::abs(number) > std::numeric_limits<T>::max()) {
          return std::nullopt;
        }
      }
      return static_cast<T>(number);
    } else {
      if (value.is_string()) return T(value.get_ref<const std::string&>());
      return std::nullopt;
    }
  }
  static constexpr bool kRequired = !std::is_same_v<T, Value>;
  static constexpr const char* kName = std::is_same_v<T, bool>   ? "true or false"
                                       : std::is_integral_v<T>   ? "a whole number"
                                       : std::is_arithmetic_v<T> ? "a number"
                                                                 : "a text";
};

template <typename T>
struct Argument<std::optional<T>> {
  static std::optional<std::optional<T>> From(const Value& value) {
    if (value.is_null()) return std::optional<T>();
    auto inner = Argument<T>::From(value);
    if (!inner) return std::nullopt;
    return std::optional<std::optional<T>>(std::move(inner));
  }
  static constexpr bool kRequired = false;
  static constexpr const char* kName = Argument<T>::kName;
};

template <typename R>
Value Result(R&& result) {
  using T = std::decay_t<R>;
  if constexpr (std::is_constructible_v<Value, T>) {
    return Value(std::forward<R>(result));
  } else {  // an optional
    return result ? Result(*result) : Value();
  }
}

template <typename R, typename... A, size_t... I>
Operation MakeOperation(std::string name, std::function<R(A...)> function,
                        std::index_sequence<I...>) {
  Operation op;
  op.name = std::move(name);
  op.allowed = sizeof...(A);
  // Everything up to the last required parameter has to be given.
  ((op.required = Argument<std::decay_t<A>>::kRequired ? I + 1 : op.required), ...);
  op.check = [](const Arguments& args) {
    std::string wrong;
    static const Value nothing;
    (void)args;
    ((wrong.empty() && !Argument<std::decay_t<A>>::From(I < args.size() ? args[I] : nothing)
          ? void(wrong = "argument " + std::to_string(I + 1) + " must be " +
                         Argument<std::decay_t<A>>::kName)
          : void()),
     ...);
    return wrong;
  };
  op.call = [function = std::move(function)](const Arguments& args) -> Value {
    static const Value nothing;
    (void)args;
    if constexpr (std::is_void_v<R>) {
      function(*Argument<std::decay_t<A>>::From(I < args.size() ? args[I] : nothing)...);
      return Value();
    } else {
      return Result(
          function(*Argument<std::decay_t<A>>::From(I < args.size() ? args[I] : nothing)...));
    }
  };
  return op;
}

}  // namespace detail

template <typename R, typename... A>
Operation MakeOperation(std::string name, std::function<R(A...)> function) {
  return detail::MakeOperation(std::move(name), std::move(function),
                               std::index_sequence_for<A...>());
}

/// A name and the function behind it, as written in a list for RegisterOperations.
template <typename M>
struct Named {
  template <typename R, typename C, typename... A>
  Named(const char* name, R (C::*function)(A...))
      : make([=](M& self) {
          return MakeOperation(name, std::function<R(A...)>([&self, function](A... args) {
                                 return (self.*function)(std::forward<A>(args)...);
                               }));
        }) {}
  template <typename R, typename C, typename... A>
  Named(const char* name, R (C::*function)(A...) const)
      : make([=](M& self) {
          return MakeOperation(name, std::function<R(A...)>([&self, function](A... args) {
                                 return (self.*function)(std::forward<A>(args)...);
                               }));
        }) {}
  template <typename F, typename = decltype(&F::operator())>
  Named(const char* name, F function)
      : make([=](M&) { return MakeOperation(name, std::function(function)); }) {}

  std::function<Operation(M&)> make;
};

/// RegisterOperations(*this, {{"GotoRoom", &Common::GotoRoom}, ...});
template <typename M>
void RegisterOperations(M& module,
                        std::initializer_list<Named<std::type_identity_t<M>>> operations) {
  for (const auto& named : operations) module.AddOperation(named.make(module));
}

}  // namespace engine
