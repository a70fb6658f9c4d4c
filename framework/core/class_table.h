// The classes that a save may name, for one base class: each with its stored name, which never changes. Nothing
// else is ever made of a name.
//
//     ClassTable<WorldObject>::Regist<Human>("people.Human");  // at the start of the program
//     const std::shared_ptr<WorldObject> object = ClassTable<WorldObject>::Create(name);
#pragma once

#include <algorithm>
#include <concepts>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "library/types/errors.h"

namespace framework {

template <class Base>
class ClassTable {
public:
    ClassTable() = delete;

    template <std::derived_from<Base> Class>
    static void Regist(std::string_view name) {
        if (Find(name)) throw library::ArgumentError("two classes named " + std::string(name));
        factories_.emplace_back(name, []() -> std::shared_ptr<Base> { return std::make_shared<Class>(); });
    }

    static std::shared_ptr<Base> Create(std::string_view name) {  // null: there is no such class
        const Factory factory = Find(name);
        return factory ? factory() : nullptr;
    }

private:
    using Factory = std::shared_ptr<Base> (*)();

    static Factory Find(std::string_view name) {
        const auto found = std::ranges::find(factories_, name, &std::pair<std::string, Factory>::first);
        return found == factories_.end() ? nullptr : found->second;
    }

    static inline std::vector<std::pair<std::string, Factory>> factories_;
};

}  // namespace framework
