// Members by name, for classes that list them:
//
//     Members Pad::GetMembers() { return Members().Field("count", count_).Method("Hide", [this] { Hide(); }); }
//     ReflectionUtil::SetValue(pad, "count", 3);
//
// Static members are listed with ReflectionUtil::Register and reached by the name of their class. Its
// module is the part before the first point, or stands before the name in brackets: "[game] ui.Pad". A
// class inside another is registered with a "+" between them, and also found with a point.
#pragma once

#include <any>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeindex>
#include <utility>
#include <vector>

#include "library/io/member_backup.h"
#include "library/types/errors.h"

namespace library {

using Arguments = std::vector<std::any>;

// Nothing gives the empty value, another type than T is a CastError.
template <class T>
T TakeValue(const std::any& value) {
    if constexpr (!std::is_void_v<T>) {
        if (!value.has_value()) return T{};
        const T* taken = std::any_cast<T>(&value);
        if (!taken) throw CastError("a value of another type");
        return *taken;
    }
}

// A field or a property.
struct ReflectedValue {
    std::string name;
    std::function<std::any()> get;
    std::function<void(const std::any& value)> set;
    std::function<Restore()> back_up;  // fields only
};

struct ReflectedMethod {
    std::string name;
    std::vector<std::type_index> parameters;
    std::function<std::any(const Arguments& args)> call;
};

class Members {
public:
    std::string type;  // of the class, for errors
    std::vector<ReflectedValue> fields, properties;
    std::vector<ReflectedMethod> methods;

    template <class T>
    Members& Field(const std::string& name, T& place) {
        fields.push_back({name, [&place]() -> std::any { return place; },
                          [&place](const std::any& value) { place = TakeValue<T>(value); },
                          [name, &place] { return BackUp(name, place); }});
        return *this;
    }
    template <class Getter, class Setter>
    Members& Property(const std::string& name, Getter get, Setter set) {
        using T = std::decay_t<std::invoke_result_t<Getter>>;
        properties.push_back({name, get, [set](const std::any& value) { set(TakeValue<T>(value)); }, {}});
        return *this;
    }
    template <class Function>
    Members& Method(const std::string& name, Function function) {
        return AddMethod(name, std::function(std::move(function)));
    }

private:
    template <class Result, class... Parameters>
    Members& AddMethod(const std::string& name, std::function<Result(Parameters...)> function) {
        const auto call = [function]<std::size_t... I>([[maybe_unused]] const Arguments& args,
                                                       std::index_sequence<I...>)
                              ->std::any {
            if constexpr (std::is_void_v<Result>) {
                function(TakeValue<std::decay_t<Parameters>>(args[I])...);
                return {};
            } else {
                return function(TakeValue<std::decay_t<Parameters>>(args[I])...);
            }
        };
        methods.push_back({name, {std::type_index(typeid(std::decay_t<Parameters>))...}, [call](const Arguments& args) {
                               return call(args, std::index_sequence_for<Parameters...>());
                           }});
        return *this;
    }
};

// An object that lists its members. A derived class adds to the list of its base.
class Reflected {
public:
    virtual ~Reflected() = default;
    virtual Members GetMembers() = 0;
};

class ReflectionUtil {
public:
    ReflectionUtil() = delete;

    struct Type {
        std::string module, name;
        Members members;  // static ones
    };
    static void Register(std::string_view typeFullName, Members members);
    static std::vector<const Type*> GetTypes();  // as they were registered

    // What is not there is an Error that names it.
    static std::string GetAssembly(std::string_view typeFullName);
    static const Type& GetType(std::string_view typeFullName);
    static const ReflectedValue& GetField(const Members& members, std::string_view fieldName);
    static const ReflectedValue& GetProperty(const Members& members, std::string_view propertyName);
    // The one that takes such arguments. A list of parameters after the name is passed over.
    static const ReflectedMethod& GetMethod(const Members& members, std::string_view methodName, const Arguments& args);

    template <class Result = void>
    static Result Invoke(std::string_view typeFullName, std::string_view methodName, const Arguments& args = {}) {
        return TakeValue<Result>(GetMethod(GetType(typeFullName).members, methodName, args).call(args));
    }
    template <class Result = void>
    static Result Invoke(Reflected& object, std::string_view methodName, const Arguments& args = {}) {
        const Members members = ListMembers(object);
        return TakeValue<Result>(GetMethod(members, methodName, args).call(args));
    }

    // The property of that name when the field is missing or refuses.
    static void SetValue(std::string_view typeFullName, std::string_view fieldName, const std::any& value);
    static void SetValue(Reflected& object, std::string_view fieldName, const std::any& value);
    template <class T>
    static T GetValue(std::string_view typeFullName, std::string_view fieldName) {
        return TakeValue<T>(GetValue(GetType(typeFullName).members, fieldName));
    }
    template <class T>
    static T GetValue(Reflected& object, std::string_view fieldName) {
        return TakeValue<T>(GetValue(ListMembers(object), fieldName));
    }
    template <class Enum>
    static Enum GetEnum(int32_t value) {
        return static_cast<Enum>(value);
    }

private:
    static Members ListMembers(Reflected& object);
    static void SetValue(const Members& members, std::string_view name, const std::any& value);
    static std::any GetValue(const Members& members, std::string_view name);
};

}  // namespace library
