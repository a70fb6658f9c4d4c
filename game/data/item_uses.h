// How often each item was used on a person or on a kind of building, and how much good it does.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace library {
class InputStream;
class OutputStream;
}  // namespace library

namespace game {

enum class ItemUseEffects : int32_t { None, Weak, Good, Great };

class ItemUses {
public:
    struct Entry {
        int32_t item = 0;
        int32_t times = 0;  // 0: only in an earlier play, so its effect is known
    };

    bool Contains(int32_t item) const;
    int32_t GetTimes(int32_t item) const;
    void Add(int32_t item, int32_t times);

    auto begin() const { return entries_.begin(); }
    auto end() const { return entries_.end(); }

    void Serialize(library::OutputStream& stream) const;
    void Deserialize(library::InputStream& stream);

private:
    std::vector<Entry> entries_;  // in the order of their first use
};

}  // namespace game
