/*
 * Rates the town by its finished buildings. GetLandValues lists the land values of one kind, and
 * both ratings weigh them by their place in that list: GetFacilityPoints for the exams,
 * AddDevelopShare for the develop points. GetExamPoints for one exam gives the points of each
 * kind, and the version without an argument scales, caps and sums them. UpdateDevelopPoints stores
 * the results of both ratings and may set off the bonus, so the stored points are only as fresh as
 * its last call.
 */
#include "game/state/town.h"

#include <algorithm>
#include <functional>

#include "framework/core/vf_util.h"
#include "game/data/chip_model.h"
#include "game/data/culture.h"
#include "game/data/quest_data.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/town/map/game_map.h"
#include "library/io/streams/stream_util.h"
#include "library/types/numbers.h"

namespace game {

using framework::VfUtil;
using library::StreamUtil;

namespace {

constexpr int32_t VERSION_WITH_SCORES = 26;  // of saves

// Of a model's finished buildings, the highest first.
std::vector<int32_t> GetLandValues(const ChipModel& model) {
    std::vector<int32_t> values;
    for (const Building* const b : AppData::GetInstance().Map().BuildingsOf(model.id_)) {
        if (!b->IsConstructing()) values.push_back(b->GetLandValue());
    }
    // The callers take the place in this list as the number of earlier copies, so the best
    // building gets the full weight.
    std::ranges::sort(values, std::greater());
    return values;
}

// Percent. More of the same counts less: a town needs variety.
int32_t GetCopyWeight(std::size_t earlier_copies) {
    constexpr std::array<int32_t, 4> WEIGHTS = {100, 60, 30, 10};
    return WEIGHTS[std::min(earlier_copies, WEIGHTS.size() - 1)];
}

int32_t GetFacilityPoints(const ChipModel& model, const std::vector<int32_t>& land_values, int32_t culture) {
    constexpr int32_t HOUSE_BONUS = 2;  // in a house's data: steps of 20 %
    float sum = 0;
    for (std::size_t copy = 0; copy < land_values.size(); ++copy) {
        auto value = static_cast<float>(land_values[copy]);
        if (model.Check(ChipModel::FLAG_HOUSE)) {
            // A 2 in the house's data raises the value by 40 %.
            value += value * static_cast<float>(library::At(model.data_, HOUSE_BONUS) * 20) / 100;
        }
        const float worth = value * static_cast<float>(culture * 50 + 50) / 100;
        // Values of 100 and 50 with culture 1 and no house bonus: 100 at 100 % times 0.125 is
        // 12.5, 50 at 60 % times 0.125 is 3.75, together 16.25.
        sum += static_cast<float>(GetCopyWeight(copy)) * worth / 100 * 0.125f;
    }
    return library::ToInt(sum);
}

// One point for having the kind at all, and more for the land value of its buildings, each point dearer than the last.
void AddDevelopShare(float& sum, const std::vector<int32_t>& land_values) {
    if (land_values.empty()) return;
    int32_t surplus = 0;
    for (std::size_t copy = 0; copy < land_values.size(); ++copy) {
        // A building below the base lowers the surplus of its kind, but the point for having the
        // kind stays.
        surplus += (land_values[copy] - ChipModel::BASE_LANDVALUE) * GetCopyWeight(copy) / 100;
    }
    sum += 1;
    // Values of 40 and 30 above the base give a surplus of 40 + 18 = 58. That fills the steps of
    // 20 and 35 and leaves 3 of 80, so the kind is worth 1 + 1 + 1 + 0.0375 points.
    for (const int32_t step : Town::CULTURE_SUB) {
        if (surplus > 0) sum += static_cast<float>(std::min(surplus, step)) / static_cast<float>(step);
        surplus -= step;
    }
    // Beyond 20 + 35 + 80 = 135, each further 80 is worth another point, with no upper limit.
    if (surplus > 0) sum += static_cast<float>(surplus) / static_cast<float>(Town::CULTURE_SUB.back());
}

}  // namespace

Town::Town() : culturePoints_(static_cast<std::size_t>(game::Culture::data().size())) {
    // UpdateDevelopPoints copies one exam result for each culture, so more cultures than exams
    // would read past the end of the results.
    if (culturePoints_.size() > EXAM_NUM) throw library::FormatError("There are more cultures than exams");
}

std::vector<Town::ModelPoints> Town::GetExamPoints(int32_t exam) const {
    std::vector<ModelPoints> list;
    for (const ChipModel* const model : ChipModel::data()) {
        const int32_t culture = model->culture_.empty() ? 0 : library::At(model->culture_, exam);
        if (culture < 1) continue;
        const std::vector<int32_t> land_values = GetLandValues(*model);
        if (!land_values.empty()) list.push_back({model->id_, GetFacilityPoints(*model, land_values, culture)});
    }
    std::ranges::stable_sort(list, std::greater(), &ModelPoints::points);
    return list;
}

// The best kind counts in full, and each further one 15 % less, down to a tenth.
Town::ExamResult Town::GetExamPoints() const {
    ExamResult result;
    for (std::size_t exam = 0; exam < EXAM_NUM; ++exam) {
        int32_t& sum = result.examPoints[exam];
        int32_t percent = 100;
        for (const auto [model, points] : GetExamPoints(static_cast<int32_t>(exam))) {
            if (sum >= EXAM_POINT_MAX) break;
            // With 480 points so far, a kind of 100 points at 85 % would give 85, but only 20
            // still fit below 500. The next kind then ends the loop and is not listed.
            const int32_t counted = std::min(percent * points / 100, EXAM_POINT_MAX - sum);
            result.examList[exam].push_back({model, counted});
            sum += counted;
            percent = std::max(percent - 15, 10);
        }
        result.totalPoints += sum;
    }
    return result;
}

void Town::UpdateDevelopPoints() {
    std::copy_n(GetExamPoints().examPoints.begin(), culturePoints_.size(), culturePoints_.begin());

    float from_buildings = 0;
    for (const ChipModel* const model : ChipModel::data()) {
        if (model->Check(ChipModel::FLAG_DEVELOP)) AddDevelopShare(from_buildings, GetLandValues(*model));
    }
    // Fractions summed as floats can end a hair below a whole number; the 0.01 lifts them over it.
    // A combat level of 1 adds nothing.
    developPoints_ = library::ToInt(from_buildings + 0.01f) + (S::CombatLevel - 1) + S::TownDevelop;
    for (const QuestData* const quest : QuestData::data())
        developPoints_ += quest->state_ == QuestData::STATE_COMPLETED;

    AppData& apdat = AppData::GetInstance();
    if (developPoints_ >= apdat.GetNextTownDevelopBonus()) apdat.DoTownDevelopBonus();
}

int32_t Town::GetTownHallLevel() const {
    const Building* const hall = AppData::GetInstance().GetTownHall();
    return hall ? hall->level_ : 0;
}

int32_t Town::GetTownHallLevelUpCost(int32_t level) {
    return level < GetTownHallLevelMax() ? VfUtil::GetRoundValue(VfUtil::GetLevelValue(6000, 3000, 100, level)) : -1;
}

int32_t Town::GetTownHallLevelUpDevelop() const {
    const int32_t level = GetTownHallLevel();
    return level < GetTownHallLevelMax() ? VfUtil::GetLevelValue(30, 50, 5, level) / 5 * 5 : -1;
}

ChipModel& Town::GetGateModel() const {
    constexpr int32_t HIGHEST_GRADE = ChipModel::GATE_MODELS.size() - 1;
    // A grade outside the list gets the nearest gate instead of a bad index.
    return ChipModel::Get(library::At(ChipModel::GATE_MODELS, std::clamp(S::TownGrade.Value(), 0, HIGHEST_GRADE)));
}

Building* Town::FindBestLand(bool (*test)(const Building& b)) {
    Building* best = nullptr;
    int32_t highest = 0;
    for (Building* const b : AppData::GetInstance().Map().AllBuildings()) {
        // A building that fails the test counts as 0, which never beats highest, so null comes
        // back if none passes with a value above 0. Of equals, the first stays.
        const int32_t value = test(*b) ? b->GetLandValue() : 0;
        if (value <= highest) continue;
        best = b;
        highest = value;
    }
    return best;
}

void Town::Serialize(library::OutputStream& stream) const {
    // No count is written, so reading relies on the same number of cultures as when the save was
    // made.
    for (const int32_t points : culturePoints_) StreamUtil::WriteInt(stream, points);
    StreamUtil::WriteInt(stream, developPoints_);
    for (std::size_t exam = 0; exam < EXAM_NUM; ++exam) {
        StreamUtil::WriteInt(stream, greatestSectionScore_[exam]);
        StreamUtil::WriteInt(stream, latestSectionScore_[exam]);
    }
}

void Town::Deserialize(library::InputStream& stream) {
    if (stream.Available() < 1) return;
    for (int32_t& points : culturePoints_) points = StreamUtil::ReadInt(stream);
    developPoints_ = StreamUtil::ReadInt(stream);
    // Older saves hold no scores, so reading stops here and the score fields stay as they were.
    if (S::SavedataVersion < VERSION_WITH_SCORES) return;
    for (std::size_t exam = 0; exam < EXAM_NUM; ++exam) {
        greatestSectionScore_[exam] = StreamUtil::ReadInt(stream);
        latestSectionScore_[exam] = StreamUtil::ReadInt(stream);
    }
}

}  // namespace game
