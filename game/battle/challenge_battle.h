// The next fight of combat training. It is saved, so that loading offers the same one again.
#pragma once

#include <array>
#include <cstdint>
#include <vector>

namespace library {
class InputStream;
class OutputStream;
}  // namespace library

namespace game {

class ChallengeBattle {
public:
    // The levels whose prize is a land ticket.
    static constexpr std::array<int32_t, 14> LAND_TICKET = {3, 6, 9, 12, 15, 18, 21, 24, 27, 30, 33, 36, 39, 42};

    struct Prize {
        int32_t itemId = 0, amount = 0;
        bool operator==(const Prize&) const = default;
    };

    void Init(int32_t level);  // from 1

    void Serialize(library::OutputStream& stream) const;
    void Deserialize(library::InputStream& stream);

    int32_t level_ = 0;
    int32_t waveNum_ = 0;
    std::vector<std::vector<int32_t>> monsters_;  // ids by wave, in the order in which they come
    std::vector<Prize> prizeList_;                // the money first
};

}  // namespace game
