// The packs that a screen lists. T is the game's class of packs.
#pragma once

#include <algorithm>
#include <cstdint>
#include <memory>
#include <utility>
#include <vector>

#include "library/types/errors.h"

namespace framework {

template <class T>
class VfDataList {
public:
    using Pack = std::shared_ptr<T>;

    explicit VfDataList(int32_t id = 0, std::vector<Pack> list = {}) : Id(id), List(std::move(list)) {}

    int32_t Count() const { return static_cast<int32_t>(List.size()); }
    int32_t Length() const { return Count(); }
    Pack& operator[](int32_t index) { return library::At(List, index); }
    const Pack& operator[](int32_t index) const { return library::At(List, index); }

    // Adds the counts of packs about the same thing, and copies of the others.
    void Merge(const VfDataList& list) {
        for (int32_t i = 0, count = list.Count(); i < count; ++i) {
            const T& other = library::Deref(list[i]);
            const auto same = std::ranges::find_if(List, [&](const Pack& pack) {
                return library::Deref(pack).Type() == other.Type() && pack->Data() == other.Data();
            });
            if (same == List.end()) {
                List.push_back(std::static_pointer_cast<T>(other.Clone()));
            } else {
                (*same)->SetNum((*same)->Num() + other.Num());
            }
        }
    }

    // By their Sort; equal ones keep their order.
    void Sort(bool ascend) {
        std::ranges::stable_sort(List, [ascend](const Pack& a, const Pack& b) {
            const int64_t first = library::Deref(a).Sort, second = library::Deref(b).Sort;
            return ascend ? first < second : first > second;
        });
    }

    int32_t Id;
    std::vector<Pack> List;
};

}  // namespace framework
