// The state in which the player posts shikigami for mana, or picks them up for some of it back. The raid stands still.
#include <algorithm>
#include <optional>

#include "framework/core/vf_util.h"
#include "framework/world/world_component.h"
#include "game/battle/battle_info.h"
#include "game/data/event_data.h"
#include "game/data/monster_data.h"
#include "game/forms/play/game_form.h"
#include "game/people/fighter.h"
#include "game/people/human.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/town/map/game_map.h"
#include "game/town/map/map_chip.h"

namespace game {

using library::Location;

namespace {

constexpr int32_t SUMMON_EFFECT_TICKS = 20;
constexpr int32_t TUTOR_WAIT = 20;  // ticks after the first summoning

// Ids keep the order of the monster data, and ChangeShikigami steps through them in that order. A
// shikigami in a state other than STATE_OPEN is left out.
std::vector<int32_t> ListOwnShikigamis() {
    std::vector<int32_t> ids;
    for (const MonsterData* shikigami : MonsterData::GetList(MonsterData::Types::Shikigami)) {
        if (shikigami->state_ == MonsterData::STATE_OPEN) ids.push_back(shikigami->id_);
    }
    return ids;
}

// A snapshot, not a live view. SummonMode builds it anew on each call, while SummonAt and PickUpAt
// correct their own cell by hand. Rows come first, so a cell is read as [Yi][Xi].
library::Grid<SummonChip> MakeSummonMap(const GameMap& map) {
    library::Grid<SummonChip> cells(map.Height(), map.Width());
    map.ForEachChip(map.WholeArea(), [&](const MapChip& chip) {
        SummonChip& cell = cells[chip.Yi()][chip.Xi()];
        cell.xi_ = chip.Xi();
        cell.yi_ = chip.Yi();
    });
    for (Human* human : map.GetObjects<Human>()) {
        // A shikigami counts at its post, wherever it stands now. One that has been picked up has
        // no post any more and is passed over. Raiders count where they are at this moment.
        if (const MapChip* const post = human->type_ == Human::TYPE_SHIKIGAMI ? human->fighter_->summonChip_ : nullptr)
            cells[post->Yi()][post->Xi()].AddShikigami(*human);
        if (const MapChip* const place = human->type_ == Human::TYPE_MONSTER ? human->GetMapchip() : nullptr)
            cells[place->Yi()][place->Xi()].AddMonster(*human);
    }
    return cells;
}

// Of the cell's 3 × 3 places: the middle, else a free one, else a raider's.
std::optional<Location> ChooseSummonPlace(const Location& cell) {
    // The grid is read as [y][x], but a Location is built as (x, y). Mixing the two would put the
    // newcomer on the wrong side of the cell.
    const BattleInfo::GridObjects taken = BattleInfo::GetGridObject(cell, -1, true, nullptr);
    if (!taken[1][1]) return Location(1, 1);
    std::vector<Location> free, contested;
    for (int32_t y = 0; y < 3; ++y) {
        for (int32_t x = 0; x < 3; ++x) {
            const Human* const there = library::At(library::At(taken, y), x);
            if (!there) free.emplace_back(x, y);
            else if (there->type_ != Human::TYPE_SHIKIGAMI) contested.emplace_back(x, y);
        }
    }
    // Places held by raiders serve only when none is free. If shikigami hold all nine, both lists
    // are empty and there is no place at all.
    const std::vector<Location>& places = free.empty() ? contested : free;
    if (places.empty()) return std::nullopt;
    return library::At(places, framework::VfUtil::Random(static_cast<int32_t>(places.size())));
}

// The caller has already checked cost and room. The post must be set here, because MakeSummonMap
// and PickUpAt know a shikigami's cell by it alone.
Human& PostShikigami(GameMap& map, const MonsterData& shikigami, const Location& cell, const Location& place) {
    const auto human = std::make_shared<Human>(&map, Human::TYPE_SHIKIGAMI, shikigami.id_);
    human->Position = map.GetGridCenter(cell, place);
    human->dir_ = library::Dir::DOWN;
    human->routeGroup_ = framework::RouteGroup({0});
    human->fighter_->summonChip_ = map.GetMapChipFromLocation(cell);
    human->fighter_->life_ = human->GetLifeMax();
    human->ChangeState(Human::STATE_NORMAL);
    AppData::GetInstance().World().Add(human);
    human->fighter_->summonEffect_ = {Fighter::SummonEffect::APPEAR};
    return *human;
}

}  // namespace

// A null shikigami means picking up. The old state is looked at before BeginCommand changes it:
// coming from elsewhere forgets the remembered choice, while switching within the state keeps what
// the PICK key has just stored.
bool GameForm::SummonMode(MonsterData* shikigami) {
    if (state_ != STATE_SUMMON) selectSummonBackup_ = Summoning::PICK_UP;
    summoning_.selectSummonId_ = shikigami ? shikigami->id_ : Summoning::PICK_UP;
    // Empty while picking up, which makes ChangeShikigami do nothing.
    summoning_.summonList_ = shikigami ? ListOwnShikigamis() : std::vector<int32_t>();
    summoning_.summonMap_ = MakeSummonMap(apdat_->Map());
    BeginCommand(STATE_SUMMON, nullptr);
    if (lesson_.battleTutorial_ == RaidLesson::TUTORIAL_SUMMON && lesson_.battleTutorialSummon_) {
        Follow(nullptr);
        const library::PointF center = apdat_->Map().GetCellCenter(lesson_.battleTutorialSummon_);
        world_->Camera.SetCenter(center.X, center.Y);
    }
    return true;
}

void GameForm::ChangeShikigami() {
    if (summoning_.summonList_.empty()) return;
    // Wraps round, and starts at the front if the present id is not in the list. With ids 4, 7 and
    // 9, a 7 gives 9 and a 9 gives 4. The increment sits in the condition, so it is not reached
    // when the search has already ended at end().
    auto next = std::ranges::find(summoning_.summonList_, summoning_.selectSummonId_);
    if (next == summoning_.summonList_.end() || ++next == summoning_.summonList_.end())
        next = summoning_.summonList_.begin();
    summoning_.selectSummonId_ = *next;
}

bool GameForm::CheckSummon(const Location& cell) const {
    // Must come first: the indexing below relies on the cell lying on the lot.
    if (!apdat_->Map().CheckLot(cell.Xi, cell.Yi)) return false;
    const SummonChip& chip = summoning_.summonMap_[cell.Yi][cell.Xi];
    return summoning_.selectSummonId_ == Summoning::PICK_UP
               ? chip.CheckPickup()
               : chip.CheckSummon(MonsterData::Get(summoning_.selectSummonId_));
}

// False: the player waits for the tutor's next word.
bool GameForm::UpdateTutorial() {
    // SummonAt sets frame_ to 0 along with TUTORIAL_SUMMONED, so the wait is counted from the
    // first posting. The tick on which the tutor speaks still returns false; the next one finds
    // TUTORIAL_LEAVE and lets the player go on.
    if (state_ != STATE_SUMMON || lesson_.battleTutorial_ != RaidLesson::TUTORIAL_SUMMONED) return true;
    if (frame_ >= TUTOR_WAIT) {
        apdat_->ExecEvent(EventData::ID_SUMMON_EXPLAIN2, "2");
        lesson_.battleTutorial_ = RaidLesson::TUTORIAL_LEAVE;
    }
    return false;
}

void GameForm::UpdateSummonKeys() {
    if (Soft::MODORU) {
        ChangeState(STATE_BATTLE);
        if (lesson_.battleTutorial_ != RaidLesson::TUTORIAL_LEAVE) return;
        apdat_->ExecEvent(EventData::ID_SUMMON_EXPLAIN3);
        lesson_.battleTutorial_ = RaidLesson::TUTORIAL_NONE;
    } else if (Soft::SHIKI_CHANGE) {
        ChangeShikigami();
    } else if (Soft::SUMMON) {
        const std::vector<int32_t> own = ListOwnShikigamis();
        if (own.empty()) return;
        // Back from picking up, the shikigami chosen before is taken again, or the first of the
        // player's own if none was remembered.
        SummonMode(&MonsterData::Get(selectSummonBackup_ != Summoning::PICK_UP ? selectSummonBackup_ : own.front()));
    } else if (Soft::PICK) {
        selectSummonBackup_ = summoning_.selectSummonId_;
        SummonMode(nullptr);
    }
}

// Refusal, mana and place are all checked before anything changes, so a failed attempt costs
// nothing. Of the refusals, only a full cell is explained to the player.
void GameForm::SummonAt(const Location& cell) {
    SummonChip& chip = summoning_.summonMap_[cell.Yi][cell.Xi];
    const MonsterData& shikigami = MonsterData::Get(summoning_.selectSummonId_);
    const SummonChip::Refusal refusal = chip.GetRefusal(shikigami);
    if (refusal == SummonChip::Refusal::Full) apdat_->AbortDialog(LT("式神が満員です"));
    if (refusal != SummonChip::Refusal::None) return;
    if (S::MagicPoint < shikigami.summonCost_) {
        apdat_->AbortDialog(LT("呪力が不足してます"));
        return;
    }
    const std::optional<Location> place = ChooseSummonPlace(cell);
    if (!place) return;

    chip.AddShikigami(PostShikigami(apdat_->Map(), shikigami, cell, *place));
    S::MagicPoint -= shikigami.summonCost_;
    display_.buildEffectCell_ = cell;
    display_.buildEffectWait_ = SUMMON_EFFECT_TICKS;
    if (lesson_.battleTutorial_ != RaidLesson::TUTORIAL_SUMMON) return;
    // Starts the wait that UpdateTutorial measures. The pause set by RaidFlow::Explain ends here
    // too.
    frame_ = 0;
    lesson_.battleTutorial_ = RaidLesson::TUTORIAL_SUMMONED;
    raid_.battlePause_ = false;
}

void GameForm::PickUpAt(const Location& cell) {
    SummonChip& chip = summoning_.summonMap_[cell.Yi][cell.Xi];
    const std::vector<Human*> living = chip.GetLivingShikigamis();
    if (living.empty()) return;
    // The list is a separate vector, so erasing from the cell's own list below does not disturb
    // this loop. Those already escaping give nothing back.
    for (auto it = living.rbegin(); it != living.rend(); ++it) {
        Human& shikigami = **it;
        if (shikigami.state_ == Human::STATE_ESCAPE) continue;
        // Whole points fly to the counter and the remainder stays in the gauge. Were
        // GAUGE_PER_POINT 100, a gauge of 30 and 250 for the shikigami would make 280: two points,
        // with 80 left over. At full mana the remainder is dropped.
        const int32_t gauge = S::MagicPointGague + library::Deref(shikigami.GetMonster()).GetPickPoints();
        AddManaPointPiece(gauge / BattleInfo::GAUGE_PER_POINT,
                          library::Point(world_->GetScreenPosition(shikigami.Position.X, shikigami.Position.Y)));
        S::MagicPointGague = apdat_->CheckMPMax() ? 0 : gauge % BattleInfo::GAUGE_PER_POINT;
        shikigami.fighter_->summonChip_ = nullptr;
        shikigami.fighter_->summonEffect_ = {Fighter::SummonEffect::LEAVE};
        std::erase(chip.shikigamis_, &shikigami);
    }
    display_.buildEffectCell_ = cell;
    display_.buildEffectWait_ = SUMMON_EFFECT_TICKS;
}

}  // namespace game
