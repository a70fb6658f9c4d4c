// The classes that a save may name, for one base class: each with its stored name, which never changes. Nothing
// else is ever made of a name.
//
//     ClassTable<WorldObject>::Regist<GameMap>("game.GameMap");  // at the start of the program
//     const std::shared_ptr<WorldObject> object = ClassTable<WorldObject>::Create(name);
//
// `Arguments` are what the constructors of that family take.
#pragma once

#include <algorithm>
#include <concepts>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "library/types/errors.h"

namespace framework {

template <class Base, class... Arguments>
class ClassTable {
public:
    ClassTable() = delete;

    template <std::derived_from<Base> Class>
    static void Regist(std::string_view name) {
        if (const Entry* const known = Find(name)) {
            if (*known->type == typeid(Class)) return;  // a program may start again in the same process
            throw library::ArgumentError("two classes named " + std::string(name));
        }
        entries_.push_back({std::string(name), &typeid(Class), [](Arguments... arguments) -> std::shared_ptr<Base> {
                                return std::make_shared<Class>(arguments...);
                            }});
    }

    static std::shared_ptr<Base> Create(std::string_view name,
                                        Arguments... arguments) {  // null: there is no such class
        const Entry* const entry = Find(name);
        return entry ? entry->create(arguments...) : nullptr;
    }

    static std::string GetName(const std::type_info& type) {  // empty: that very class is not here
        const auto found = std::ranges::find_if(entries_, [&](const Entry& entry) { return *entry.type == type; });
        return found == entries_.end() ? "" : found->name;
    }

private:
    struct Entry {
        std::string name;
        const std::type_info* type;
        std::shared_ptr<Base> (*create)(Arguments...);
    };

    static const Entry* Find(std::string_view name) {
        const auto found = std::ranges::find(entries_, name, &Entry::name);
        return found == entries_.end() ? nullptr : &*found;
    }

    static inline std::vector<Entry> entries_;
};

}  // namespace framework
