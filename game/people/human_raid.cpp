// A fighter's tick in a raid, around the fighting itself, which is in game/battle.
#include <algorithm>
#include <cstdlib>

#include "framework/world/world_component.h"
#include "game/battle/battle_info.h"
#include "game/battle/combat/field.h"
#include "game/data/chip_model.h"
#include "game/data/monster_data.h"
#include "game/people/duties.h"
#include "game/people/fighter.h"
#include "game/people/human.h"
#include "game/resources/r.h"
#include "game/state/app_data.h"
#include "game/state/chance.h"
#include "game/state/play_screen.h"
#include "game/state/town.h"
#include "game/town/effects/my_effect.h"
#include "game/town/map/game_map.h"
#include "library/media/seb.h"
#include "library/types/color.h"

namespace game {

using framework::ChipObject;
using library::At;
using library::Color;
using library::Deref;
using library::Dir;
using library::Location;
using library::Point;
using library::PointF;
using library::Seb;

namespace {

// --- A shikigami with nobody to fight ---------------------------------------------------------------------------

bool IsPlaceFree(const BattleInfo::GridObjects& occupants, const Location& place) {
    // The range test must come first, because PaceAbout also offers places beyond the edge of the
    // cell and those would index outside the grid. The grid is read row first, Yi before Xi.
    const bool is_in_cell = place.Xi >= 0 && place.Xi < Place::PER_CELL && place.Yi >= 0 && place.Yi < Place::PER_CELL;
    return is_in_cell && !occupants[place.Yi][place.Xi];
}

// The middle of one of these places of a cell that no shikigami has or is making for.
std::optional<PointF> DrawFreePlace(const GameMap& map, const Location& cell, std::vector<Location> places) {
    const auto occupants = BattleInfo::GetGridObject(cell, Human::TYPE_SHIKIGAMI, true, nullptr);
    std::erase_if(places, [&](const Location& place) { return !IsPlaceFree(occupants, place); });
    // PickOne is only reached with something to pick from; an empty result tells the caller that
    // the cell is full.
    if (places.empty()) return std::nullopt;
    return map.GetGridCenter(cell, PickOne(places));
}

// True only if a route was queued. Without a post, when already in its cell, or when the post is
// full, the answer is false and DecideAsDefender goes on to look for raiders.
bool ReturnToPost(Human& shikigami, const Place& footing) {
    const MapChip* const post = shikigami.fighter_->summonChip_;
    if (!post || footing.Cell() == Location(post->Xi(), post->Yi())) return false;
    std::vector<Location> places;
    // Counts through the cell row by row: with three places to a side, 5 becomes column 2 of row
    // 1.
    for (int32_t i = 0; i < Place::PER_CELL * Place::PER_CELL; ++i)
        places.emplace_back(i % Place::PER_CELL, i / Place::PER_CELL);
    const std::optional<PointF> place = DrawFreePlace(*shikigami.map_, {post->Xi(), post->Yi()}, std::move(places));
    if (place) shikigami.task_->AddRoute(Point(*place), true);
    return place.has_value();
}

// The one that it already faces, or else the nearest of those about to come within its reach.
const Human* FindRaiderToWatch(const Human& shikigami, const Location& cell) {
    // Counted in cells along both axes together: with a range of 1 the sight is 4, so a raider 3
    // cells across and 1 down is noticed, one 3 across and 2 down is not.
    const int32_t sight = Deref(shikigami.GetMonster()).GetAttackRange(0) + 3;
    const Human* nearest = nullptr;
    float least = 0;
    for (const Human* const raider : Deref(shikigami.World).GetObjects<Human>()) {
        // The type is tested before the life, since fighter_ can be null for other people in the
        // world.
        if (raider->type_ != Human::TYPE_MONSTER || raider->fighter_->life_ < 1 ||
            raider->state_ == Human::STATE_ESCAPE)
            continue;
        const Location cells = raider->GetLocation() - cell;
        if (std::abs(cells.Xi) + std::abs(cells.Yi) > sight) continue;
        const PointF way = raider->Position - shikigami.Position;
        // The bearing goes into a local, so looking around does not turn the shikigami.
        int32_t bearing = 0;
        Human::GetHumanDirect(way.X, way.Y, bearing);
        // Ends the search even if somebody nearer stands elsewhere, so it does not turn away from
        // a raider that it already faces.
        if (bearing == shikigami.rotate_) return raider;
        // Vertical distance counts double: a raider 30 pixels across (900) is nearer than one 20
        // pixels down (1600). Squares are enough for comparing.
        const float distance2 = PointF(way.X, 2 * way.Y).Length2();
        if (!nearest || distance2 < least) nearest = raider, least = distance2;
    }
    return nearest;
}

// One step to a free neighbouring place of the same cell. Neighbours across the border are dropped
// by IsPlaceFree, so pacing does not lead out of the cell; if none is free, nothing is queued.
void PaceAbout(Human& shikigami, const Place& footing) {
    std::vector<Location> beside;
    for (int32_t dir = 0; dir < Dir::END; ++dir) beside.push_back(footing.Slot() + Dir::GetCellOffset(dir));
    const std::optional<PointF> place = DrawFreePlace(*shikigami.map_, footing.Cell(), std::move(beside));
    if (!place) return;
    shikigami.task_->AddWait(20);
    shikigami.task_->AddMove(place->X, place->Y, 100);
}

// Moves to the best free place of its own cell by formation rank, and returns true only if a route
// was queued.
bool TakeBetterPlace(Human& shikigami, const Place& footing) {
    const AppData& app = AppData::GetInstance();
    const Location cell = footing.Cell();
    const int32_t own_rank = At(At(app.GetBattleFormation(cell.Xi, cell.Yi), footing.Slot().Yi), footing.Slot().Xi);
    const auto occupants = BattleInfo::GetGridObject(cell, -1, true, &shikigami);
    for (const AppData::FormationPlace& better : app.GetBattleFormationList(cell.Xi, cell.Yi)) {
        // Relies on the list running from the highest rank down. With a rank of 3 and a list of 5,
        // 4, 3, it tries the first two and stops; an equal rank is no reason to move.
        if (better.rank <= own_rank) break;
        const Location place(better.x, better.y);
        if (!IsPlaceFree(occupants, place)) continue;
        shikigami.task_->AddRoute(Point(shikigami.map_->GetGridCenter(cell, place)), true);
        return true;
    }
    return false;
}

// The order is the priority: fighting, going back to the post, then watching a raider or pacing
// about. It turns towards the raider only when no better place is free, because a queued route has
// to be walked first.
void DecideAsDefender(Human& shikigami) {
    if (shikigami.DoAttackTarget() || shikigami.GetAttackersNum() > 0) return;
    const Place footing = Place::At(*shikigami.map_, shikigami.Position);
    if (ReturnToPost(shikigami, footing)) return;
    const Human* const raider = FindRaiderToWatch(shikigami, footing.Cell());
    if (!raider) return PaceAbout(shikigami, footing);
    if (TakeBetterPlace(shikigami, footing)) return;
    const PointF way = raider->Position - shikigami.Position;
    // GetHumanDirect returns the direction and writes the finer bearing into rotate_, so both
    // change together; FindRaiderToWatch compares with that bearing on the next decision.
    shikigami.dir_ = Human::GetHumanDirect(way.X, way.Y, shikigami.rotate_);
}

void DecideAsRaider(Human& raider) {
    // The attempts run from left to right and the first that succeeds ends the decision. Only a
    // raider that could attack nothing looks for a new building to target.
    if (raider.pauseWait_ > 0 || raider.DoAttackTarget() || raider.DoAttackBonfire() || raider.DoAttackBuild()) return;
    raider.UpdateAttackTargetBuild();
}

// --- Its clocks -------------------------------------------------------------------------------------------------

void CountDown(int32_t& ticks) {
    if (ticks > 0) --ticks;
}

void PlayOnce(int32_t& frame, int32_t length) {
    // Zero means at rest, so an animation is started by setting its frame to 1. With a length of 8
    // it runs from 1 to 7 and then falls back to 0.
    if (frame > 0) frame = (frame + 1) % length;
}

void UpdateReactions(Human& fighter) {
    PlayOnce(fighter.fighter_->damageFrame_, Deref(fighter.GetMonster()).guardRatio_ < 1 ? 8 : 20);
    PlayOnce(fighter.fighter_->shockFrame_, 21);
    PlayOnce(fighter.fighter_->boundFrame_, 5);
    if (fighter.fighter_->blowFrame_ > 0) ++fighter.fighter_->blowFrame_;
    // The counter advances only while there is a balloon, as the right side is not evaluated
    // without one.
    if (fighter.fighter_->battleFukidashi_ && ++fighter.fighter_->battleFukidashiFrame_ >= BALLOON_SHORT)
        fighter.fighter_->battleFukidashi_.reset();
}

void Burn(Human& fighter) {
    constexpr int32_t INTERVAL = 20;
    // Hurts whenever the remaining time reaches a multiple of 20, zero included: a fire of 60
    // ticks hurts at 40, 20 and 0. The caller must check that burning_ is positive, or the count
    // would run on below zero.
    if (--fighter.fighter_->burning_ % INTERVAL != 0) return;
    // One point more for every two levels of the town hall: 1 at levels 1 and 2, 2 at levels 3 and
    // 4, 3 at level 5.
    const int32_t damage = (Deref(AppData::GetInstance().town_).GetTownHallLevel() - 1) / 2 + 1;
    fighter.Damage(damage, false, nullptr, nullptr);
    const Point at(fighter.Position);
    MyEffect::AddDamage(at.X, at.Y, Deref(fighter.GetMonster()).height_ * 70 / 100 + 8, damage, &fighter, false);
}

void UpdateAilments(Human& fighter) {
    // The strength of a curse lasts as long as its time and is then cleared, so curseValue_ alone
    // tells whether one is active.
    if (fighter.fighter_->curseValue_ > 0) {
        CountDown(fighter.fighter_->curseTime_);
        if (fighter.fighter_->curseTime_ <= 0) fighter.fighter_->curseValue_ = 0;
    }
    CountDown(fighter.pauseWait_);
    CountDown(fighter.paralysis_);
    if (fighter.fighter_->burning_ > 0) Burn(fighter);
}

// --- What stands in a raider's way ------------------------------------------------------------------------------

// Straight pieces run through the middle of their cell; a corner fills one quarter.
bool TouchesWall(int32_t wallFrame, const Location& place) {
    const int32_t x = place.Xi, y = place.Yi;
    // The place (1, 1) touches every piece listed here, so nobody crosses the middle of a wall
    // cell unhindered. Frames from 12 on block nothing.
    switch (wallFrame) {
    case 0:
    case 2: return y == 1;
    case 1:
    case 3: return x == 1;
    case 4:
    case 8: return x <= 1 && y <= 1;
    case 5:
    case 9: return x >= 1 && y >= 1;
    case 6:
    case 10: return x <= 1 && y >= 1;
    case 7:
    case 11: return x >= 1 && y <= 1;
    default: return false;
    }
}

void ShowBlowOnDoors(const Building& gate) {
    const Point doors = gate.GetCenter() + Dir::GetIsometricOffset(gate.GetRotation()) * 2;
    MyEffect::AddHitNormal(doors.X, doors.Y, 4, true);
    AppData::GetInstance().PlaySe(R::Sound::LANDING);
}

void FlattenGate(Building& gate) {
    gate.Map()->ForEachChip(gate.GetFootprint(),
                            [](const MapChip& chip) { MyEffect::AddDestruct(chip.X(), chip.Y(), 0); });
    gate.life_ = 0;
    for (ChipObject& object : gate.Objects) object.Show = false;
    // Comes after the life and the objects have changed, so that the world is refreshed with the
    // gate already down.
    Deref(gate.Map()->World).Refresh();
    AppData::GetInstance().PlaySe(R::Sound::BOMB);
}

// A big monster flattens the whole gate, any other only removes its first object, the doors. A
// broken gate is left alone, so the effects are not repeated while the raider stands in it.
void ForceGate(const Human& raider, Building& gate) {
    if (gate.IsBroken()) return;
    if (Deref(raider.GetMonster()).Check(MonsterData::FLAG_BIG)) return FlattenGate(gate);
    // The exchange hides the doors and tells whether they were still shown, so the blow is seen
    // and heard once.
    if (!gate.Objects.empty() && std::exchange(gate.Objects.front().Show, false)) ShowBlowOnDoors(gate);
}

void ForceWardGate(Building& gate) {
    constexpr int32_t OPEN = 0, SHUT = 1;
    // The flip is taken off for the comparison and put back below, so a mirrored gate opens
    // mirrored. Once open, it fails this test and makes no more noise.
    if (Seb::GetRemoveFlipFrame(gate.frame_) != SHUT) return;
    ShowBlowOnDoors(gate);
    gate.SetFrame(Seb::GetFlipFrame(OPEN, Seb::IsFlipFrame(gate.frame_)), true);
}

}  // namespace

void DecideInRaid(Human& human) {
    if (!human.fighter_) return;
    // Taken out of the fighter, so it is acted on once. This comes before the test for a running
    // fight, so that a shikigami can also leave when there is none.
    if (const auto effect = std::exchange(human.fighter_->summonEffect_, std::nullopt)) {
        if (effect->kind == Fighter::SummonEffect::LEAVE) return human.Dispose();
    }
    if (!play_screen::IsRaidFought() || human.state_ != Human::STATE_NORMAL) return;
    if (human.type_ == Human::TYPE_MONSTER) DecideAsRaider(human);
    if (human.type_ == Human::TYPE_SHIKIGAMI) DecideAsDefender(human);
}

// Advances the clocks by one tick; fighter_ must be set. The result is false for the dead, whose
// clocks still run but whose summonFrame_ stands still.
bool UpdateInRaid(Human& fighter) {
    constexpr int32_t TICKS_ON_THE_GROUND = 20;
    ++fighter.frame_;
    for (int32_t& wait : fighter.fighter_->attackWait_) CountDown(wait);
    UpdateReactions(fighter);
    UpdateAilments(fighter);
    if (fighter.state_ == Human::STATE_DEAD) {
        // A fallen boss is not disposed of here, however long it lies.
        if (fighter.frame_ >= TICKS_ON_THE_GROUND && !fighter.fighter_->boss_) fighter.Dispose();
        return false;
    }
    ++fighter.fighter_->summonFrame_;
    return true;
}

void BreakObstacles(Human& raider) {
    MapChip* const chip = raider.GetMapchip();
    if (!chip) return;
    const Location place = Place::At(*raider.map_, raider.Position).Slot();
    if (chip->ModelId() == ChipModel::ID_WALL) {
        constexpr int32_t FRAMES_OF_A_GRADE = 20;
        // The remainder strips the grade: frame 44 is piece 4, a corner that is touched from
        // places with x and y up to 1.
        if (!TouchesWall(chip->Frame() % FRAMES_OF_A_GRADE, place)) return;
        raider.map_->Destruct(*chip, true);
        AppData::GetInstance().PlaySe(R::Sound::LANDING);
    } else if (Building* const building = chip->Building(); building && place.Yi == 1) {
        // Only the middle row of a building's cell gets here, so a raider at the edge of a gate
        // does not force it yet.
        if (building->Check(ChipModel::FLAG_GATE)) ForceGate(raider, *building);
        else if (building->ModelId() == ChipModel::ID_KIDO) ForceWardGate(*building);
    }
}

void Human::ResetAttackTarget() {
    fighter_->attackTargetBuild_ = nullptr;
    fighter_->attackTargetObject_ = nullptr;
}

int32_t Human::GetStatus(int32_t statusId) const {
    return Deref(GetMonster()).GetStatus(static_cast<MonsterData::Status>(statusId));
}

// Only a shikigami with a post gains from the land; everybody else passes null and gets the
// neutral 100 percent.
int32_t Human::GetLandBonus() const { return GetLandBonus(type_ == TYPE_SHIKIGAMI ? fighter_->summonChip_ : nullptr); }

// Five percent for each twentieth of full light by which the cell is brighter than the night around it.
int32_t Human::GetLandBonus(const MapChip* mc) {
    if (!mc) return 100;
    const auto brightness = [](const Color& color) { return (color.R() + color.G() + color.B()) / 3; };
    const int32_t lit = brightness(mc->GetLightingColor(0)) - brightness(mc->Map()->GetAmbientColor());
    // The inner division drops fractions before the five percent are applied: 51 brighter gives 4
    // steps and 120 percent, 12 brighter gives none. A cell darker than the night costs nothing,
    // and the highest result is 200.
    return 100 + 5 * (std::max(lit, 0) * 20 / 255);
}

int32_t Human::GetLifeMax(const MapChip* mc, const MonsterData& monster) {
    // The bonus is a percentage, multiplied before dividing to keep precision: 120 percent of 55
    // is 66.
    return GetLandBonus(mc) * monster.GetStatus(MonsterData::Status::Life) / 100;
}

}  // namespace game
