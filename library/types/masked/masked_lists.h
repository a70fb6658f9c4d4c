#pragma once

#include <concepts>
#include <optional>
#include <vector>

namespace library {

// Turns lists of plain values into lists of masked ones and back, as deep as they are nested. What is absent
// stays absent.
template <class Masked, class Plain>
class MaskedLists {
public:
    static Plain Convert(const Masked& value) { return value; }
    static Masked Convert(const Plain& value) { return Masked(value); }
    template <class T>
    static auto Convert(const std::optional<T>& value) {
        return value ? std::optional(Convert(*value)) : std::nullopt;
    }
    template <class T>
    static auto Convert(const std::vector<T>& list) {
        std::vector<decltype(Convert(list.front()))> result;
        result.reserve(list.size());
        for (const T& element : list) result.push_back(Convert(element));
        return result;
    }
};

}  // namespace library
