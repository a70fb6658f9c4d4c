// Who comes in a raid. Its level sets how many, and a budget that they may cost; each wave draws its roles, begins with
// the cheapest monsters of each, and spends what is left on better ones.
#include <algorithm>
#include <map>

#include "game/data/monster_data.h"
#include "game/data/quest_data.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/state/chance.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/types/graph.h"
#include "library/types/numbers.h"

namespace game {

namespace {

using MonsterList = std::vector<const MonsterData*>;

// Each row holds an id and a count: {7, 3} gives monster 7 three times, and a count of 0 or less
// adds nothing.
MonsterList ExpandEnemies(std::span<const std::vector<int32_t>> enemies) {
    MonsterList list;
    for (const auto& row : enemies) {
        for (int32_t n = 0; n < library::At(row, 1); ++n) list.push_back(&MonsterData::Get(row[0]));
    }
    return list;
}

// The constructor fixes the numbers for the whole raid, and Make draws from them without changing
// them. A wave is first a list of roles and costs; drawn places get their actual monsters only in
// LineUp.
class WaveMaker {
public:
    WaveMaker(bool is_velmo, int32_t level, std::span<const int32_t> types, const MonsterData* boss, MonsterList fixed)
        : fixed_(std::move(fixed)) {
        int32_t grade = level - 1;
        // Levels 1 to 4 give one wave, 5 to 10 two, 11 to 21 three, and higher ones four.
        waves_ = is_velmo ? 3 : grade < 4 ? 1 : grade <= 9 ? 2 : grade <= 20 ? 3 : 4;
        // This comes before a boss lowers the grade, so the roles and the number of waves follow
        // the full level, while size, budget and highest rank follow the lowered one.
        WeighRoles(is_velmo, grade);
        if (boss) grade = grade * 90 / 100 - 1;  // it brings a weaker following
        // At level 21 the grade is 20, which gives 10 monsters. With a boss it falls to 20 * 90 /
        // 100 - 1 = 17, which gives 9.
        size_ = level <= 2 ? level + 2 : grade / 4 + 5;
        if (types.size() == 1 && types[0] == static_cast<int32_t>(MonsterData::Types::Bandit)) size_ = size_ * 80 / 100;
        if (types.size() == 1 && types[0] == static_cast<int32_t>(MonsterData::Types::Animal))
            size_ = size_ * 130 / 100 + 1;
        budget_ = grade * 10 + 50;
        FindCandidates(types, boss, grade / 5 + 2);
    }

    AppData::Waves Make() const {
        AppData::Waves waves;
        for (int32_t i = 0; i < waves_; ++i) {
            // With size_ 10 and several waves, the first has 6 places and the last 10. The budget
            // is cut in the same proportion, so 250 becomes 150 for the first.
            const int32_t size = library::Graph::Easing(60, 100, waves_ - 1, i, 0) * size_ / 100;
            std::vector<Slot> slots = MakeSlots(size, i == waves_ - 1 ? fixed_ : MonsterList());
            FitToBudget(slots, library::Div(budget_ * size, size_));
            // A wave left without anyone is skipped, so there may be fewer than waves_, or none at
            // all.
            if (!slots.empty()) waves.push_back(LineUp(slots));
        }
        return waves;
    }

private:
    using Roles = MonsterData::Roles;

    // A place in a wave.
    struct Slot {
        Roles role;
        int32_t cost;
        const MonsterData* fixed = nullptr;  // null: any of that role and cost
    };

    const MonsterList& Candidates(Roles role) const { return candidates_[static_cast<std::size_t>(role)]; }

    // The roles come in one by one as the raids grow.
    void WeighRoles(bool is_velmo, int32_t grade) {
        // In the order of the role values. Grades are one less than levels, so the second role
        // opens at level 12 and the third at level 7; the first is open from the start.
        constexpr std::array<int32_t, MonsterData::ROLES> FROM_GRADE = {INT32_MIN, 11, 6, 21, 16};
        weights_ = is_velmo ? MonsterData::ROLE_RATIOS.back() : library::At(MonsterData::ROLE_RATIOS, S::Area.Value());
        for (std::size_t role = 0; role < MonsterData::ROLES; ++role) {
            if (grade < FROM_GRADE[role]) weights_[role] = 0;
        }
    }

    void AddCandidate(const MonsterData& monster) {
        MonsterList& list = library::At(candidates_, static_cast<int32_t>(monster.role_));
        if (std::ranges::count(list, &monster) == 0) list.push_back(&monster);
    }

    void FindCandidates(std::span<const int32_t> types, const MonsterData* boss, int32_t highest_rank) {
        const auto of_the_types = MonsterData::Select([&](const MonsterData& monster) {
            return !monster.name_.empty() && !monster.Check(MonsterData::FLAG_BOSS) && &monster != boss &&
                   std::ranges::count(types, static_cast<int32_t>(monster.type_)) > 0;
        });
        for (const MonsterData* const monster : of_the_types) {
            if (monster->rank_ <= highest_rank && monster->CheckAutoAppearance()) AddCandidate(*monster);
        }
        // Fixed monsters skip the tests of rank and type, and become candidates for the drawn
        // places of their role too, even in the earlier waves.
        for (const MonsterData* const monster : fixed_) AddCandidate(*monster);
        for (std::size_t role = 0; role < MonsterData::ROLES; ++role) {
            if (candidates_[role].empty()) weights_[role] = 0;
        }
        if (std::ranges::max(weights_) > 0 || of_the_types.empty()) return;

        // Nobody suits so small a raid: the cheapest of its kind will do.
        const MonsterData& cheapest = *std::ranges::min(of_the_types, {}, &MonsterData::GetCost);
        AddCandidate(cheapest);
        // This is now the only weight above 0, so every drawn place goes to this role, even if its
        // grade has not been reached.
        weights_[static_cast<std::size_t>(cheapest.role_)] = 1;
    }

    // The cheapest cost of a role above the given one; 0: there is none.
    int32_t GetNextCost(Roles role, int32_t above) const {
        // With candidates costing 5, 8 and 12, above 0 gives 5, above 5 gives 8, and above 12
        // gives 0.
        int32_t next = 0;
        for (const MonsterData* const monster : Candidates(role)) {
            if (monster->GetCost() > above && (next == 0 || monster->GetCost() < next)) next = monster->GetCost();
        }
        return next;
    }

    // By role. Each fixed monster takes the place of a drawn one, of its own role if there is one.
    std::vector<Slot> MakeSlots(int32_t size, const MonsterList& fixed) const {
        std::vector<Roles> drawn;
        for (int32_t i = 0; i < size; ++i) {
            const int32_t role = framework::VfUtil::RandomChoice(weights_);
            if (role != -1) drawn.push_back(static_cast<Roles>(role));
        }
        std::vector<Slot> slots;
        for (const MonsterData* const monster : fixed) {
            slots.push_back({monster->role_, monster->GetCost(), monster});
            // The fixed one is in already, so a wave exceeds its size when there are more of them
            // than drawn places.
            if (drawn.empty()) continue;
            const bool has_role = std::ranges::count(drawn, monster->role_) > 0;
            drawn.erase(std::ranges::find(drawn, has_role ? monster->role_ : Roles(PickOne(drawn))));
        }
        for (const Roles role : drawn) slots.push_back({role, GetNextCost(role, 0)});
        // LineUp relies on this order: fighters come first, so that the others find a line to be
        // put into. The sort is stable, so fixed monsters stay ahead of drawn ones of their role.
        std::ranges::stable_sort(slots, {}, &Slot::role);
        return slots;
    }

    void FitToBudget(std::vector<Slot>& slots, int32_t budget) const {
        for (const Slot& slot : slots) budget -= slot.cost;
        // Places are either upgraded or dropped, never both: what remains after a drop is not
        // spent.
        if (budget > 0) return Upgrade(slots, budget);
        while (budget < 0) {
            // Fixed monsters weigh nothing and cannot be dropped. When only they are left the draw
            // gives null, and the wave stays over its budget.
            const Slot* const dropped = PickByWeight(slots, [](const Slot& slot) { return slot.fixed ? 0 : 1; });
            if (!dropped) return;
            budget += dropped->cost;
            slots.erase(slots.begin() + (dropped - slots.data()));
        }
    }

    // Weak ones first, mostly.
    void Upgrade(std::vector<Slot>& slots, int32_t budget) const {
        const auto weigh = [&](const Slot& slot) {
            const int32_t next = GetNextCost(slot.role, slot.cost);
            // The budget is captured by reference, so a step that has become too dear since the
            // last round drops out here. The loop below ends when no slot weighs anything.
            if (slot.fixed || next == 0 || next - slot.cost > budget) return 0;
            // A cost below 20 weighs 100, one of 30 weighs 100 >> 2 = 25, and one of 70 weighs 1.
            // From 80 on the shift gives 0, so such a slot rises no further.
            return 100 >> std::clamp(slot.cost / 10 - 1, 0, 7);
        };
        while (Slot* const slot = PickByWeight(slots, weigh)) {
            const int32_t next = GetNextCost(slot->role, slot->cost);
            budget -= next - slot->cost;
            slot->cost = next;
        }
    }

    // Guards go anywhere among the fighters; those who act from a distance not in the very front.
    std::vector<int32_t> LineUp(const std::vector<Slot>& slots) const {
        std::vector<int32_t> line;
        for (const Slot& slot : slots) {
            MonsterList fitting = Candidates(slot.role);
            // This leaves somebody for every drawn slot, since its cost came from this same list.
            std::erase_if(fitting, [&](const MonsterData* monster) { return monster->GetCost() != slot.cost; });
            const MonsterData& monster = slot.fixed ? *slot.fixed : *PickOne(fitting);
            const auto length = static_cast<int32_t>(line.size());
            int32_t place = length;
            if (slot.role == Roles::Guard) place = framework::VfUtil::Random(length + 1);
            // With 10 in line, a factor of 20 to 109 percent gives places 2 to 10; the part above
            // 100 makes the very end likelier.
            if (slot.role > Roles::Guard) place = std::min(length * (framework::VfUtil::Random(90) + 20) / 100, length);
            line.insert(line.begin() + place, monster.id_);
        }
        return line;
    }

    MonsterList fixed_;  // they come in the last wave
    int32_t waves_ = 0;
    int32_t size_ = 0, budget_ = 0;  // of the last wave; the first has 60 %
    std::array<int32_t, MonsterData::ROLES> weights_{};
    std::array<MonsterList, MonsterData::ROLES> candidates_;
};

void LogWaves(const AppData::Waves& waves) {
    for (std::size_t i = 0; i < waves.size(); ++i) {
        std::map<int32_t, int32_t> counts;
        for (const int32_t id : waves[i]) ++counts[id];
        std::string line = "Wave" + std::to_string(i + 1) + " :";
        for (const auto& [id, count] : counts)
            line += " [" + MonsterData::Get(id).name_ + "x" + std::to_string(count) + "]";
        library::Log::Info(line);
    }
}

}  // namespace

AppData::Waves AppData::MakeMonsters(const QuestData* quest, int32_t level, std::span<const int32_t> types,
                                     const MonsterData* boss, std::span<const std::vector<int32_t>> enemies,
                                     bool test) {
    MonsterList fixed = ExpandEnemies(enemies);
    // A test raid is just the fixed monsters in one wave, whatever the level and types; with no
    // enemies it is one empty wave, not none.
    if (test) {
        Waves waves(1);
        for (const MonsterData* const monster : fixed) waves[0].push_back(monster->id_);
        return waves;
    }
    const bool is_velmo = quest && quest->Check(QuestData::FLAG_VELMO);
    Waves waves = WaveMaker(is_velmo, level, types, boss, std::move(fixed)).Make();
    if (library::Config::DEBUG) LogWaves(waves);
    return waves;
}

}  // namespace game
