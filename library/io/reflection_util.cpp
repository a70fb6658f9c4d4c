/*
 * Finds classes, fields, properties and methods by name and reads or sets values through the
 * functions stored with them. Static members come from a list that Register fills, so a class has
 * to be registered before GetType can find it; members of an object are listed afresh for each
 * access. Both ways end in the same lookups on a Members list, and a failed lookup throws an Error
 * with the name in it.
 */
#include "library/io/reflection_util.h"

#include <algorithm>
#include <deque>
#include <utility>

#include "library/types/class_name.h"
#include "library/types/text.h"

namespace library {

namespace {

// A deque does not move its elements when it grows at the end, so pointers from GetTypes and
// references from GetType survive later calls of Register.
std::deque<ReflectionUtil::Type>& TheTypes() {
    static std::deque<ReflectionUtil::Type> types;  // their addresses stay
    return types;
}

// The module and the name of the class in it.
std::pair<std::string_view, std::string_view> SplitName(std::string_view typeFullName) {
    // "[game] ui.Pad" gives "game" and "ui.Pad", while "game.Pad" gives "game" and the whole
    // "game.Pad". Both results are views into the argument and must not outlive it.
    const std::size_t end = typeFullName.find(']');
    if (typeFullName.starts_with('[') && end != std::string_view::npos) {
        return {typeFullName.substr(1, end - 1), Trim(typeFullName.substr(end + 1))};
    }
    const std::size_t point = typeFullName.find('.');
    if (point == std::string_view::npos) throw RangeError("a class without a module: " + std::string(typeFullName));
    return {typeFullName.substr(0, point), typeFullName};
}

template <class List>
const auto& Find(const std::string& type, const List& list, std::string_view name, const char* message) {
    const auto found = std::find_if(list.begin(), list.end(), [&](const auto& member) { return member.name == name; });
    if (found == list.end()) throw Error(message + type + "." + std::string(name));
    // Refers into the caller's list, which has to live as long as the result is used.
    return *found;
}

bool Fits(const ReflectedMethod& method, const Arguments& args) {
    // With both ends given, std::equal also compares the lengths. Types must match exactly: an int
    // does not fit an int64_t parameter, and an empty value fits none.
    return std::equal(args.begin(), args.end(), method.parameters.begin(), method.parameters.end(),
                      [](const std::any& value, std::type_index type) { return value.type() == type; });
}

}  // namespace

void ReflectionUtil::Register(std::string_view typeFullName, Members members) {
    const auto [module, name] = SplitName(typeFullName);
    members.type = name;
    // Names are not checked for duplicates; GetType returns the one registered first.
    TheTypes().push_back({std::string(module), std::string(name), std::move(members)});
}

std::vector<const ReflectionUtil::Type*> ReflectionUtil::GetTypes() {
    std::vector<const Type*> types;
    for (const Type& type : TheTypes()) types.push_back(&type);
    return types;
}

std::string ReflectionUtil::GetAssembly(std::string_view typeFullName) {
    const std::string module(SplitName(typeFullName).first);
    for (const Type& type : TheTypes()) {
        if (type.module == module) return module;
    }
    throw Error("DLLが見つかりません:" + module);
}

const ReflectionUtil::Type& ReflectionUtil::GetType(std::string_view typeFullName) {
    const std::string module = GetAssembly(typeFullName);
    std::string name(SplitName(typeFullName).second);
    // The first pass tries the name unchanged, as point is its size. Each further pass turns the
    // last remaining point into a "+": "game.ui.Pad.Row" is followed by "game.ui.Pad+Row", then
    // "game.ui+Pad+Row". The search ends when no point is left.
    for (std::size_t point = name.size(); point != std::string::npos; point = name.rfind('.')) {
        if (point < name.size()) name[point] = '+';
        for (const Type& type : TheTypes()) {
            if (type.module == module && type.name == name) return type;
        }
    }
    throw Error("クラスが見つかりません:" + std::string(typeFullName));
}

const ReflectedValue& ReflectionUtil::GetField(const Members& members, std::string_view fieldName) {
    return Find(members.type, members.fields, fieldName, "フィールド名が見つかりません:");
}

const ReflectedValue& ReflectionUtil::GetProperty(const Members& members, std::string_view propertyName) {
    return Find(members.type, members.properties, propertyName, "プロパティ名が見つかりません:");
}

const ReflectedMethod& ReflectionUtil::GetMethod(const Members& members, std::string_view methodName,
                                                 const Arguments& args) {
    // "Hide(int)" becomes "Hide"; without a bracket rfind gives npos and the whole name stays.
    const std::string_view name = methodName.substr(0, methodName.rfind('('));
    for (const ReflectedMethod& method : members.methods) {
        if (method.name == name && Fits(method, args)) return method;
    }
    throw Error("メソッド名が見つかりません:" + members.type + "." + std::string(name));
}

void ReflectionUtil::SetValue(std::string_view typeFullName, std::string_view fieldName, const std::any& value) {
    SetValue(GetType(typeFullName).members, fieldName, value);
}

void ReflectionUtil::SetValue(Reflected& object, std::string_view fieldName, const std::any& value) {
    SetValue(ListMembers(object), fieldName, value);
}

Members ReflectionUtil::ListMembers(Reflected& object) {
    Members members = object.GetMembers();
    // typeid of a polymorphic object gives its actual class, so errors name the derived one.
    members.type = ClassName(typeid(object));
    return members;
}

void ReflectionUtil::SetValue(const Members& members, std::string_view name, const std::any& value) {
    // The try spans both the lookup and the set, so an Error from either leads to the property. If
    // that is missing too, the error that gets out is the one about the property.
    try {
        GetField(members, name).set(value);
    } catch (const Error&) { GetProperty(members, name).set(value); }
}

std::any ReflectionUtil::GetValue(const Members& members, std::string_view name) {
    try {
        return GetField(members, name).get();
    } catch (const Error&) { return GetProperty(members, name).get(); }
}

}  // namespace library
