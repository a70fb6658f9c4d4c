/*
 * Turns the state of the play into a table of scored rows. Init goes through the rows in the order
 * of the enum, and its local `add` fills three arrays under the same index: the row's description,
 * its translated texts and its points. The two totals are summed from points already stored, so a
 * row must be added before the total that covers it. The helpers above Init count over whole data
 * tables.
 */
#include "game/state/clearpoint.h"

#include <algorithm>
#include <numeric>

#include "game/data/character.h"
#include "game/data/competition_data.h"
#include "game/data/gyoji_data.h"
#include "game/data/quest_data.h"
#include "game/data/specialty_town_data.h"
#include "game/save/s.h"
#include "game/shared/macro.h"
#include "game/state/app_data.h"
#include "game/state/town.h"
#include "game/town/map/game_map.h"
#include "library/types/numbers.h"

namespace game {

namespace {

template <class Row, class Count>
int64_t SumOverRows(Count count) {
    int64_t sum = 0;
    for (const Row* const row : Row::data()) sum += count(*row);
    return sum;
}

template <class Row>
int64_t CountInState(int32_t state) {
    return SumOverRows<Row>([&](const Row& row) { return row.state_ == state; });
}

// A traveller who has been found contributes his whole repeater_ count, not 1; anyone else
// contributes 0.
int32_t CountFans(const Character& chara) {
    return chara.Check(Character::FLAG_TRAVELLER) && chara.state_ == Character::STATE_FINDED ? chara.repeater_ : 0;
}

// Counts jobs, not people: a resident with three jobs at Master adds 3. Those who have not moved
// in add nothing.
int64_t CountMasteredJobs(const Character& chara) {
    const bool lives_here = chara.Check(Character::FLAG_RESIDENTS) && chara.state_ == Character::STATE_IMMIGRATED;
    return lives_here ? std::ranges::count(chara.jobRank_, Character::JobRanks::Master) : 0;
}

// Each level that was left behind has been won, and perhaps the present one.
int32_t CountWins(const CompetitionData& competition) { return competition.level_ - 1 + (competition.highRank_ == 1); }

}  // namespace

void Clearpoint::AddData(int32_t id, std::string name, std::string value, float score, int32_t count, int32_t lines) {
    library::At(pointTable_, id) = {std::move(name), std::move(value), score, count, lines};
}

void Clearpoint::Init() {
    constexpr int32_t SLOWLY = 500, AT_ONCE = 1000000;
    const auto add = [&](int32_t id, const char* name, const char* value, float score, int64_t achieved,
                         int32_t lines = 1) {
        // For a total, `achieved` is already in points, so it is stored as it is and nearly at
        // once counted up on the screen.
        const bool is_sum = id == POINT_TOTAL1 || id == POINT_TOTAL2;
        AddData(id, name, value, score, is_sum ? AT_ONCE : SLOWLY, lines);
        // Money of 12345 at 0.03 gives 370.35 + 0.1, stored as 370. Totals bypass the float, which
        // holds whole numbers exactly only up to 16777216.
        library::At(edPoints_, id) = is_sum ? achieved : library::ToInt(score * static_cast<float>(achieved) + 0.1f);
        const std::string amount = id == POINT_MONEY ? Macro::YEN(achieved) : AppData::CommaSeparate(achieved);
        library::At(edItems_, id) = {Macro::LT(name), Macro::LT(value, amount)};
    };
    // `end` is excluded, so a total can pass its own index without counting itself.
    const auto sum_of_rows = [&](int32_t begin, int32_t end) {
        return std::accumulate(edPoints_.begin() + begin, edPoints_.begin() + end, int64_t{0});
    };

    const AppData& apdat = AppData::GetInstance();
    Building* const best =
        Town::FindBestLand([](const Building& b) { return !b.IsConstructing() && b.Map()->CheckLot(b.xi_, b.yi_); });
    // Shared ownership keeps the building alive for as long as the table refers to it.
    bestLand_ = best ? best->Shared() : nullptr;
    edEffectPoints_ = {};

    add(POINT_MONEY, "最終資金", "<0>", 0.03f, S::Money, 2);
    add(POINT_DEVELOP, "発展度", "<0>  ", 25, library::Deref(apdat.town_).developPoints_);
    add(POINT_RESIDENTS, "住民数", "<0>人", 250, apdat.GetResidentsNum());
    add(POINT_CULTURE, "評価", "<0>点", 7, S::GreatestScore);
    add(POINT_FANS, "常連数", "<0>  ", 8, SumOverRows<Character>(CountFans));
    add(POINT_JOBS, "極めた職業", "<0>  ", 24, SumOverRows<Character>(CountMasteredJobs));
    add(POINT_TOTAL1, "小計", "<0>P", 1, sum_of_rows(POINT_MONEY, POINT_TOTAL1));

    add(POINT_GYOJI, "行事", "<0>種", 1000, CountInState<GyojiData>(GyojiData::STATE_FINDED));
    add(POINT_QUEST, "要望", "<0>種", 150, CountInState<QuestData>(QuestData::STATE_COMPLETED));
    // A competition at level 3 counts 3 wins if its highRank_ is 1, otherwise 2.
    add(POINT_COMPETITION, "大会勝利", "<0>回", 700, SumOverRows<CompetitionData>(CountWins));
    add(POINT_COMBAT_LEVEL, "戦闘演習", "Lv.<0>", 400, S::CombatLevel);
    add(POINT_COMBINATION, "小路図鑑", "<0>種", 500, CountInState<SpecialtyTownData>(SpecialtyTownData::STATE_FINDED));
    add(POINT_LANDVALUE, "最高地価", "<0>", 20, best ? best->GetLandValue() : 0, 2);
    // Starts at the first total, which carries the whole first page: a subtotal of 5000 and two
    // rites at 1000 make 7000.
    add(POINT_TOTAL2, "合計", "<0>P !!", 1, sum_of_rows(POINT_TOTAL1, POINT_TOTAL2));
}

}  // namespace game
