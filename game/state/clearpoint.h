// The final score of a play: what the player has achieved, row by row, and what that is worth.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>

namespace game {

class Building;

class Clearpoint {
public:
    enum : int32_t {
        POINT_MONEY,
        POINT_DEVELOP,
        POINT_RESIDENTS,
        POINT_CULTURE,
        POINT_FANS,
        POINT_JOBS,
        POINT_TOTAL1,  // of the first page
        POINT_GYOJI,
        POINT_QUEST,
        POINT_COMPETITION,
        POINT_COMBAT_LEVEL,
        POINT_COMBINATION,
        POINT_LANDVALUE,
        POINT_TOTAL2,  // of both: the score
        POINT_END
    };
    static constexpr std::array<int32_t, 2> POINT_PAGE = {POINT_TOTAL1 + 1, POINT_END};  // where each page ends

    struct PointData {
        std::string Name, Value;  // not translated; the achievement goes into the "<0>" of Value
        float Score = 0;          // points for each unit of it
        int32_t Count = 0;        // points a frame, while they are counted up
        int32_t Lines = 1;
    };

    void AddData(int32_t id, std::string name, std::string value, float score, int32_t count, int32_t lines);
    void Init();  // of the play as it stands

    std::array<PointData, POINT_END> pointTable_;
    std::array<std::array<std::string, 2>, POINT_END> edItems_;  // name and achievement, translated
    std::array<int64_t, POINT_END> edPoints_{};
    std::array<int64_t, POINT_END> edEffectPoints_{};  // as far as the screen has counted
    std::shared_ptr<Building> bestLand_;               // with the highest land value; null: none
};

}  // namespace game
