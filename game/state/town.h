// The town's standing: its points in the four exams, its develop points, and what the town hall's next level asks.
#pragma once

#include <array>
#include <cstdint>
#include <string_view>
#include <vector>

namespace library {
class InputStream;
class OutputStream;
}  // namespace library

namespace game {

class Building;
class ChipModel;

class Town {
public:
    enum Exams : int32_t { None = -1, Food, Service, Enterme, Culture };
    static constexpr int32_t EXAM_NUM = 4;
    template <class T>
    using PerExam = std::array<T, EXAM_NUM>;

    static constexpr PerExam<std::string_view> EXAM_NAMES = {"食事", "生活", "娯楽", "教養"};
    static constexpr PerExam<uint32_t> EXAM_COLORS = {0xFF678318, 0xFF44729D, 0xFF8E3A95, 0xFF187683};
    static constexpr int32_t EXAM_POINT_MAX = 500;
    static constexpr int32_t EXAM_MONTH = 12;

    // The town gets the first rank whose score is not below its own. Stars count in halves.
    static constexpr int32_t EXAM_RANK_MAX = 10;
    static constexpr int32_t RANKP_STAR = 0, RANKP_SCORE = 1;
    static constexpr std::array<std::array<int32_t, 2>, EXAM_RANK_MAX> RANKING_RANK_PARAM = {
        {{0, 99}, {2, 200}, {3, 300}, {4, 450}, {5, 600}, {6, 800}, {7, 1200}, {8, 1500}, {9, 1999}, {10, 2000}}};
    static constexpr std::array<int32_t, EXAM_RANK_MAX> RANKING_RANK_PRIZE = {3000,  4500,  6000,  7500,  9000,
                                                                              11000, 13000, 15000, 17000, 20000};
    // So much land value above the base makes a kind of building worth a second, third and fourth develop point.
    static constexpr std::array<int32_t, 3> CULTURE_SUB = {20, 35, 80};

    struct ModelPoints {
        int32_t modelId = 0, points = 0;
        bool operator==(const ModelPoints&) const = default;
    };
    struct ExamResult {
        PerExam<std::vector<ModelPoints>> examList;  // what each kind of building counts, the best first
        PerExam<int32_t> examPoints{};
        int32_t totalPoints = 0;
    };

    Town();

    void UpdateDevelopPoints();  // also pays the bonus, when the next one has been reached
    ExamResult GetExamPoints() const;
    std::vector<ModelPoints> GetExamPoints(int32_t exam) const;  // before they are weighed against each other

    int32_t GetTownHallLevel() const;  // 0: there is no town hall
    static constexpr int32_t GetTownHallLevelMax() { return 9; }
    static int32_t GetTownHallLevelUpCost(int32_t level);  // to leave it; −1 at the highest one
    int32_t GetTownHallLevelUpCost() const { return GetTownHallLevelUpCost(GetTownHallLevel()); }
    int32_t GetTownHallLevelUpDevelop() const;  // −1 at the highest level
    ChipModel& GetGateModel() const;            // of the town's grade

    // Of those that pass the test, the first with the highest land value above 0. Null: there is none.
    static Building* FindBestLand(bool (*test)(const Building& b));

    void Serialize(library::OutputStream& stream) const;
    void Deserialize(library::InputStream& stream);

    std::vector<int32_t> culturePoints_;  // by row of the cultures, which are the exams
    int32_t developPoints_ = 0;
    PerExam<int32_t> greatestSectionScore_{}, latestSectionScore_{};  // as published
};

}  // namespace game
