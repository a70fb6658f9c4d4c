// A poet, as the contest and its line-up show one.
#pragma once

#include <cstdint>

namespace library {
class Graphics;
}

namespace game {

class Character;

class PoemObject {
public:
    PoemObject() = delete;

    enum Rank : int32_t {
        RANK_G,
        RANK_G_PLUS,
        RANK_F,
        RANK_F_PLUS,
        RANK_E,
        RANK_E_PLUS,
        RANK_D,
        RANK_D_PLUS,
        RANK_C,
        RANK_C_PLUS,
        RANK_B,
        RANK_B_PLUS,
        RANK_A,
        RANK_A_PLUS,
        RANK_S,
        RANK_SS,
        RANK_SSS,
        RANK_END
    };

    static int32_t GetRank(int32_t power);
    // In the robe of its side.
    static void DrawChara(library::Graphics& g, float x, float y, int32_t sebId, int32_t frame, const Character& chara,
                          int32_t faceFlag = 0);
};

}  // namespace game
