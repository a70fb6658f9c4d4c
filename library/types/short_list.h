// A list that cannot be changed, and takes no memory of its own while it has few items.
#pragma once

#include <algorithm>
#include <array>
#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

namespace library {

template <class T, std::size_t FEW>
class ShortList {
public:
    ShortList() = default;
    ShortList(std::span<const T> items) : size_(static_cast<uint32_t>(items.size())) {
        if (size_ > FEW) many_.assign(items.begin(), items.end());
        else std::ranges::copy(items, few_.begin());
    }

    std::size_t size() const { return size_; }
    bool empty() const { return size_ == 0; }
    const T* begin() const { return size_ > FEW ? many_.data() : few_.data(); }
    const T* end() const { return begin() + size_; }
    const T& operator[](std::size_t index) const { return begin()[index]; }

private:
    std::array<T, FEW> few_{};
    uint32_t size_ = 0;
    std::vector<T> many_;
};

}  // namespace library
