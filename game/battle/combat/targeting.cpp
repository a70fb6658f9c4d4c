// Whom a fighter attacks, with which of its two attacks, and from where.
#include <algorithm>
#include <optional>

#include "game/battle/combat/field.h"
#include "game/data/bullet_data.h"
#include "game/data/chip_model.h"
#include "game/data/monster_data.h"
#include "game/people/fighter.h"
#include "game/state/chance.h"
#include "library/io/log.h"
#include "library/types/geometry/pass_finder.h"
#include "library/types/graph.h"

namespace game {

using library::Dir;
using library::Location;
using library::PointF;

namespace {

constexpr int32_t MAIN_ATTACK = 0, SUB_ATTACK = 1;

bool FightsHandToHand(const Human& h) { return h.GetMonster()->GetAttackRange(MAIN_ATTACK) == 0; }

// Only the task at the head of the queue counts: a raider still walking to the wall is not hitting
// it yet.
bool IsHittingBuilding(const Human& h) {
    return h.task_->FirstId() == HumanTask::ID_ATTACK_BUILD || h.task_->FirstId() == HumanTask::ID_BONFIRE_ATTACK;
}

// Where its next move leads; none while it stays where it is.
std::optional<int32_t> GetMovingDirection(const Human& h) {
    // A move that ends exactly where the fighter stands has no direction and counts as none.
    const library::Task* const move = h.task_->Search(HumanTask::ID_MOVE);
    if (!move) return {};
    const PointF way = GetMoveTarget(*move) - h.Position;
    if (way.X == 0 && way.Y == 0) return {};
    return Human::GetHumanDirect(way.X, way.Y);
}

int32_t GetDirectionTo(const Human& target, const PointF& from) {
    return Human::GetHumanDirect(target.Position.X - from.X, target.Position.Y - from.Y);
}

// One decision of one fighter. Those of its steps that answer with a bool say whether an attack was queued.
class AttackChoice {
public:
    explicit AttackChoice(Human& self)
        : self_(self),
          kind_(*self.GetMonster()),
          map_(*self.map_),
          place_(Place::Of(self)),
          cell_(place_.Cell()),
          facing_(self.dir_) {}

    // Tries the second attack before the main one. With an ordinary bullet the first attack that
    // is ready settles the matter, even if it finds nobody; only a curse or a healing without a
    // taker lets the loop go on to the main attack. True at the end means that nothing was queued,
    // but the fighter is to stay put.
    bool Decide() {
        const bool is_disc = kind_.id_ == MonsterData::ID_ENBAN;  // its second attack is to ram who stands below it
        const bool wants_sub = WantsSubAttack() && !is_disc;
        // If nobody below can be rammed, the loop still offers the main attack, because wants_sub
        // is false for this kind.
        if (is_disc && IsReady(MAIN_ATTACK) && framework::VfUtil::Random(2) == 0) {
            Prepare(SUB_ATTACK, 0);
            if (Engage(GetEnemiesWithin(0))) return true;
        }
        for (const int32_t attack : {SUB_ATTACK, MAIN_ATTACK}) {
            if ((attack == SUB_ATTACK && !wants_sub) || !IsReady(attack)) continue;
            const int32_t range = kind_.GetAttackRange(attack);
            // Raiders shoot no farther than the next cell: a range of 4 becomes 1, while 0 stays
            // hand to hand.
            Prepare(attack, IsRaider() ? std::min(range, 1) : range);
            const int32_t bullet = library::At(kind_.attackBullet_, attack);
            if (bullet != BulletData::ID_CURSE && bullet != BulletData::ID_HEAL) {
                return Engage(IsRaider() ? FindDefenders() : FindRaiders());
            }
            if (Human* const target = bullet == BulletData::ID_CURSE ? ChooseUncursed() : ChooseWounded()) {
                // Curses and healing are cast from the spot, without a walk or a choice of place,
                // so the empty stand is passed on.
                self_.task_->Clear();
                QueueAttack(*target, GetDirectionTo(*target, self_.Position), {});
                return true;
            }
        }
        return true;  // it stands and catches its breath
    }

private:
    using Fighters = std::vector<Human*>;

    bool IsRaider() const { return self_.type_ == Human::TYPE_MONSTER; }
    bool IsReady(int32_t attack) const { return library::At(self_.fighter_->attackWait_, attack) <= 0; }
    // Takes null, so that the result of Occupancy::At and the targets in the hate list can be
    // passed straight in.
    bool IsEnemy(const Human* h) const { return h && h->IsFighter() && h->type_ != self_.type_ && IsInAction(*h); }

    // One without a time of its own comes by chance, and at the latest when it is overdue.
    bool WantsSubAttack() const {
        const int32_t percent = kind_.subAttackRatio_;
        // Returning here for a percentage below 1 also keeps the division below from dividing by
        // zero.
        if (percent < 1 || !IsReady(MAIN_ATTACK)) return kind_.HasSubAttack();
        // With 30 percent, each decision has a 30 in 100 chance, and since 100 / 30 is 3, the
        // attack is certain once the main one has been counted three times.
        return framework::VfUtil::Random(100) < percent || self_.fighter_->attackMainCount_ >= 100 / percent ||
               kind_.HasSubAttack();
    }

    // Has to run before anything that reads range_ or Field(). The occupancy depends on the range,
    // so the one built for the previous attack is thrown away.
    void Prepare(int32_t attack, int32_t range) {
        attack_ = attack;
        range_ = range;
        field_.reset();
    }

    // Hand to hand, the others count where they are going. Most decisions find nobody before they need it.
    const Occupancy& Field() {
        // Built at the first use and kept until the next Prepare, which also ends the life of the
        // reference handed out.
        if (!field_) field_.emplace(self_, range_ < 1);
        return *field_;
    }

    // --- Who comes into question --------------------------------------------------------------------------------

    template <class Test>
    static Fighters Select(Test test) {
        Fighters found;
        for (Human* const h : AllWalkers()) {
            if (test(*h)) found.push_back(h);
        }
        return found;
    }

    Fighters GetEnemiesWithin(int32_t cells, const Location& around) const {
        return Select([&](const Human& h) { return IsEnemy(&h) && CellDistance(h.GetLocation(), around) <= cells; });
    }
    Fighters GetEnemiesWithin(int32_t cells) const { return GetEnemiesWithin(cells, cell_); }

    Human* ChooseUncursed() const {
        Fighters enemies = GetEnemiesWithin(range_);
        // Those already cursed are left out, so with everybody cursed the answer is null and the
        // main attack gets its turn.
        std::erase_if(enemies, [](const Human* h) { return h->fighter_->curseValue_ > 0; });
        return enemies.empty() ? nullptr : PickOne(enemies);
    }

    // The more of the healing somebody can use, the likelier.
    Human* ChooseWounded() const {
        Fighters wounded = Select([&](const Human& h) {
            return h.type_ == self_.type_ && IsInAction(h) && h.fighter_->life_ < h.GetLifeMax() &&
                   CellDistance(h.GetLocation(), cell_) <= range_;
        });
        if (wounded.empty()) return nullptr;
        // Sorted by the share of life left, lowest first: 45 of 60 counts as 75. The order matters
        // for the fallback below, which takes the front one, the worst hurt, when the draw yields
        // nobody.
        std::ranges::stable_sort(wounded, {},
                                 [](const Human* h) { return h->fighter_->life_ * 100 / h->GetLifeMax(); });
        const int32_t power = kind_.GetStatus(MonsterData::Status::Offense);
        Human** const drawn = PickByWeight(wounded, [&](const Human* h) {
            return library::Graph::Easing(0, 100, power, h->GetLifeMax() - h->fighter_->life_, 0);
        });
        return drawn ? *drawn : wounded.front();
    }

    // A shikigami turns first to those right beside it.
    Fighters FindRaiders() {
        Fighters assailants, bystanders;
        for (int32_t dir = 0; dir < Dir::END; ++dir) {
            // Looks only at the places that share an edge with its own. Hand to hand, these
            // include raiders who are just about to arrive there.
            Human* const next = Field().At(place_.Next(dir));
            if (IsEnemy(next))
                (next->fighter_->attackTargetObject_ == &self_ ? assailants : bystanders).push_back(next);
        }
        if (!assailants.empty()) return assailants;
        const auto is_closing_in = [](const Human* h) { return FightsHandToHand(*h); };
        // An empty answer makes Engage fail, so it does not run off while brawlers who have picked
        // it are on their way. Assailants already beside it were returned above, before this wait
        // could apply.
        if (range_ == 0 && std::ranges::any_of(self_.GetAttackers(), is_closing_in)) return {};  // it awaits them
        if (!bystanders.empty()) return bystanders;

        Fighters found;
        if (range_ > 0) found = GetEnemiesWithin(range_);
        else if (!IsSomebodyComing()) found = FindBusyAroundCell();
        // If somebody is coming, nothing was looked for in the cell, yet one that may move can
        // still be sent next door.
        return found.empty() && kind_.Check(MonsterData::FLAG_MOVE) ? FindEngagedNextToPost() : found;
    }

    // A raider in this cell is walking straight at it.
    bool IsSomebodyComing() const {
        for (const Human* const raider : GetEnemiesWithin(0)) {
            // Raiders that already have a fighter as target are skipped; only those just passing
            // through are checked.
            const std::optional<int32_t> dir =
                raider->fighter_->attackTargetObject_ ? std::nullopt : GetMovingDirection(*raider);
            if (!dir) continue;
            // Follows the raider's line place by place, starting with its own, until it leaves the
            // cell. From slot (0, 1) to the right that is (0, 1), (1, 1) and (2, 1).
            for (Place step = Place::Of(*raider); step.IsIn(cell_); step = step.Next(*dir)) {
                if (step == place_) return true;
            }
        }
        return false;
    }

    // Raiders who are hitting something in this cell, or just outside it where there is room to face them.
    Fighters FindBusyAroundCell() {
        Fighters found;
        for (const auto& [place, fighter] : Field().All()) {
            // Several fighters can be listed for one place; only the one that At reports is taken.
            if (!IsEnemy(fighter) || Field().At(place) != fighter) continue;
            if (fighter->task_->FirstId() != HumanTask::ID_ATTACK && !IsHittingBuilding(*fighter)) continue;
            bool is_in_reach = place.IsIn(cell_);
            for (int32_t dir = 0; dir < Dir::END && !is_in_reach; ++dir) {
                // For a raider outside the cell, a free place inside it must touch the raider's,
                // or the shikigami would have to leave its cell to strike.
                is_in_reach = place.Next(dir).IsIn(cell_) && Field().IsFree(place.Next(dir));
            }
            if (is_in_reach) found.push_back(fighter);
        }
        return found;
    }

    // One that may leave its post helps next door, against those who shoot only when no others are near.
    Fighters FindEngagedNextToPost() {
        const auto has_brawler = [&](const Location& cell) {
            return std::ranges::any_of(Field().All(), [&](const Occupancy::Occupant& one) {
                return one.place.IsIn(cell) && IsEnemy(one.fighter) && FightsHandToHand(*one.fighter);
            });
        };
        Fighters found;
        for (const auto& [place, fighter] : Field().All()) {
            // Distance is measured from the cell of the summoning, not from where it stands now,
            // so it can't wander on from one neighbour to the next. The chip is there, because
            // DoAttackTarget turns away shikigami without one.
            if (!IsEnemy(fighter) || CellDistance(place.Cell(), CellOf(*self_.fighter_->summonChip_)) != 1) continue;
            // Engaged means having a fighter as target, hitting a building or pausing. Raiders who
            // merely march past are let go.
            if (!fighter->fighter_->attackTargetObject_ && !IsHittingBuilding(*fighter) && fighter->pauseWait_ < 1)
                continue;
            if (FightsHandToHand(*fighter) || (!has_brawler(place.Cell()) && !has_brawler(cell_)))
                found.push_back(fighter);
        }
        return found;
    }

    // A raider takes who is in reach, or else who has hurt it enough, or else who stands in its way.
    Fighters FindDefenders() {
        const std::optional<int32_t> moving = GetMovingDirection(self_);
        // LookAhead uses this direction later, so it has to be set before Engage picks among the
        // candidates.
        if (moving) facing_ = *moving;
        if (Fighters in_reach = GetEnemiesWithin(range_); !in_reach.empty()) return in_reach;
        if (Human* const hated = FindHated()) return {hated};
        const Place ahead = place_.Next(facing_);
        // Whoever stands in the cell ahead is in the way only when the very next step crosses the
        // border. From the middle of its cell the raider walks on.
        return moving && !ahead.IsIn(cell_) ? GetEnemiesWithin(0, ahead.Cell()) : Fighters();
    }

    // The more hits it has taken from all, the fewer it takes from one.
    Human* FindHated() const {
        float hits = 0;
        for (const Fighter::Hate& hate : self_.fighter_->hateList_) hits += IsEnemy(hate.target_) ? hate.value_ : 0;
        // Patience starts at 2 and loses half a point per hit, down to 0.1. One enemy alone must
        // reach about 1.34, as 2 − 0.67 is 1.33; with 3 hits from several, 0.5 from one is enough.
        // The first in the list to reach it is taken, not the most hated.
        const float patience = std::max(2 - 0.5f * hits, 0.1f);
        for (const Fighter::Hate& hate : self_.fighter_->hateList_) {
            if (IsEnemy(hate.target_) && hate.value_ >= patience) return hate.target_;
        }
        return nullptr;
    }

    // --- Which of them ------------------------------------------------------------------------------------------

    bool Engage(Fighters candidates) {
        // Those without a free place beside them go before the choice, or the best score could
        // fall to somebody who can't be reached. If CloseIn fails for the chosen one all the same,
        // no second candidate is tried.
        if (range_ < 1) std::erase_if(candidates, [&](const Human* h) { return !HasRoomBeside(*h); });
        if (candidates.empty()) return false;
        const Human* const ahead = IsRaider() ? LookAhead() : nullptr;
        Human& target = **PickBest(candidates, [&](const Human* h) { return Score(*h) + (h == ahead ? 2000 : 0); });
        if (range_ < 1) return CloseIn(target);
        TakeAim(target);
        return true;
    }

    // The tiers are far enough apart to rank the reasons. An enemy in the same cell outweighs
    // everything else together, which is at most 10001 + 5000 + 100 and the 2000 for the one
    // ahead. Below that, one who attacks this fighter beats a guard who doesn't, 10001 to 5101.
    int32_t Score(const Human& enemy) const {
        int32_t score = enemy.fighter_->attackTargetObject_ == &self_ ? 10001
                        : enemy.fighter_->attackTargetObject_         ? 1001
                                                                      : 1;
        if (enemy.GetMonster()->guardRatio_ > 0) score += 5000;  // a guard draws the blows
        if (enemy.GetAttackersNum() == 0) score += 100;
        if (CellDistance(enemy.GetLocation(), cell_) == 0) score += 100000;
        return score;
    }

    const Human* LookAhead() {
        Place step = place_;
        for (int32_t i = 0; i < 2 * Place::PER_CELL; ++i) {
            step = step.Next(facing_);
            // Stops at the first fighter of either side. A comrade in front hides the enemy behind
            // him, and as he is no candidate, nobody gets the bonus.
            if (const Human* const first = Field().At(step)) return first;
        }
        return nullptr;
    }

    // --- From where ---------------------------------------------------------------------------------------------

    bool IsBlocked(const Location& cell) const {  // a lamp is no obstacle
        const Building* const b = map_.GetBuildingFromLocation(cell.Xi, cell.Yi);
        return b && b->ModelId() != ChipModel::ID_LIGHT;
    }
    // The range of 0 holds a shikigami to its own cell, or to the next as well if it may move;
    // raiders pass this part freely.
    bool MayStandOn(const Place& place) { return Field().IsFree(place) && self_.CheckAttackRange(place.Cell(), 0); }

    bool HasRoomBeside(const Human& enemy) {
        // The place it is heading for counts, just as in CloseIn, so both judge the same
        // surroundings.
        const Place its = Place::Of(enemy, /*searchTask=*/true);
        for (int32_t dir = 0; dir < Dir::END; ++dir) {
            const Place beside = its.Next(dir);
            if (!MayStandOn(beside)) continue;
            if (beside.IsIn(its.Cell()) || beside.IsIn(cell_) || !IsBlocked(beside.Cell())) return true;
        }
        return false;
    }

    // What each step costs on the cells around the two. It is hardly ever worth going through a third cell.
    library::PassFinder MakeApproach(const library::Rect& cells, const Location& goal) {
        // The grid starts at this corner, so field places must have it subtracted before they
        // index the costs, row first.
        const Place corner = Place::In({cells.X, cells.Y}, 0, 0);
        library::Grid<int32_t> costs(cells.Height * Place::PER_CELL, cells.Width * Place::PER_CELL);
        for (int32_t y = 0; y < costs.Rows(); ++y) {
            for (int32_t x = 0; x < costs.Columns(); x += Place::PER_CELL) {
                const Location cell = Place{corner.x + x, corner.y + y}.Cell();
                // A step costs 1 in its own cell, 6 in the target's and 101 in any other. The 1000
                // added for forbidden or absent cells reaches the limit in ChooseSide by itself,
                // so no way through them is accepted.
                int32_t cost = 1 + (CellDistance(cell, cell_) == 0 ? 0 : CellDistance(cell, goal) == 0 ? 5 : 100);
                if (IsBlocked(cell)) cost += 10;
                if (!self_.CheckAttackRange(cell, 0) || !map_.GetMapChipFromLocation(cell)) cost += 1000;
                std::fill_n(&costs[y][x], Place::PER_CELL, cost);
            }
        }
        for (const auto& [place, fighter] : Field().All()) {
            if (!cells.Contains(place.Cell().Xi, place.Cell().Yi) || Field().At(place) != fighter) continue;
            // Occupied places can be crossed, but a detour of a few steps is cheaper, above all
            // around an enemy.
            costs[place.y - corner.y][place.x - corner.x] += fighter->type_ == self_.type_ ? 2 : 9;
        }
        library::PassFinder finder;
        finder.Init(std::move(costs));
        return finder;
    }

    // The side of the target that is easiest to reach; −1: none is near enough.
    int32_t ChooseSide(const Place& target) {
        constexpr int32_t TOO_FAR = 1000, FARTHEST_CELL = 3;
        // If it already stands beside the target, it stays, and the costly search is spared.
        for (int32_t dir = 0; dir < Dir::END; ++dir) {
            if (target.Next(dir) == place_ && MayStandOn(place_)) return dir;
        }
        const Location goal = target.Cell();
        if (CellDistance(goal, cell_) > FARTHEST_CELL) return -1;
        // Spans both cells and a margin of one around them. With the target in column 5 and itself
        // in column 3, it starts at 2 and is 2 + 3 = 5 wide, thus columns 2 to 6.
        const library::Rect cells(std::min(goal.Xi, cell_.Xi) - 1, std::min(goal.Yi, cell_.Yi) - 1,
                                  std::abs(goal.Xi - cell_.Xi) + 3, std::abs(goal.Yi - cell_.Yi) + 3);
        const Place corner = Place::In({cells.X, cells.Y}, 0, 0);
        library::PassFinder finder = MakeApproach(cells, goal);

        struct Side {
            int32_t dir, value;
        };
        std::vector<Side> sides;
        for (int32_t dir = 0; dir < Dir::END; ++dir) {
            const Place beside = target.Next(dir);
            if (!MayStandOn(beside)) continue;
            const MapChip& chip = *map_.GetMapChipFromLocation(beside.Cell());
            // A third cell with a building on it is no place to stand unless shikigami can be
            // summoned there. The cells of the two fighters are exempt, since they are there
            // already.
            if (!beside.IsIn(goal) && !beside.IsIn(cell_) && chip.Building() && !chip.Check(ChipModel::FLAG_SUMMON))
                continue;
            int32_t cost = -1;
            finder.Search(place_.x - corner.x, place_.y - corner.y, beside.x - corner.x, beside.y - corner.y, -1,
                          &cost);
            if (cost < 0 || cost >= TOO_FAR) continue;
            // A big one prefers the middle of a cell at almost any price. Accepted costs stay
            // below 1000, so such a side scores at least 1000 − 999 = 1, while the others get 0 at
            // best.
            const bool fills_cell = kind_.Check(MonsterData::FLAG_BIG) && beside == Place::In(beside.Cell(), 1, 1);
            sides.push_back({dir, (fills_cell ? TOO_FAR : 0) - cost});
        }
        const Side* const best = PickBest(sides, &Side::value);
        return best ? best->dir : -1;
    }

    bool CloseIn(Human& target) {
        const Place its = Place::Of(target, /*searchTask=*/true);
        const int32_t side = ChooseSide(its);
        // Gives up before the queue is cleared, so a failed approach leaves the current tasks as
        // they were.
        if (side == -1) return false;
        const Place stand = its.Next(side);
        self_.task_->Clear();
        if (stand != place_) self_.task_->AddRoute(library::Point(stand.Center(map_)), /*strict=*/true);
        // The side points from the target to the stand, hence the fighter has to face the opposite
        // way.
        QueueAttack(target, Opposite(side), stand);
        return true;
    }

    // How much it likes a column or row of its cell, when the target lies that way (−1, 0, 1). Raiders press forward,
    // big ones fill the middle, and shikigami keep to the middle or behind it.
    int32_t WeighLine(int32_t line, int32_t towards) const {
        constexpr int32_t LOW = 1, PLAIN = 2, HIGH = 4;
        if (IsRaider() && kind_.Check(MonsterData::FLAG_BIG)) return line == 1 ? HIGH : LOW;
        if (towards == 0) return PLAIN;
        const int32_t forward = (line - 1) * towards;
        if (IsRaider()) return forward > 0 ? HIGH : forward == 0 ? PLAIN : LOW;
        return forward > 0 ? LOW : forward == 0 ? HIGH : PLAIN;
    }

    void TakeAim(Human& target) {
        const Location way = target.GetLocation() - cell_;
        // A fresh occupancy, because Field() at a distance holds where the others stand now, and
        // here the places they are moving to must be kept free.
        const Occupancy others(self_, /*searchTask=*/true);
        std::vector<Place> free;
        for (int32_t slot = 0; slot < Place::PER_CELL * Place::PER_CELL; ++slot) {
            const Place place = Place::In(cell_, slot % Place::PER_CELL, slot / Place::PER_CELL);
            if (!others.At(place)) free.push_back(place);
        }
        // Doubling the product leaves room for a 1 that only breaks ties in favour of staying. For
        // an ordinary raider with its target straight to the right, the right column gives 2 * 4 *
        // 2 = 16, or 17 if it is already there, and the middle one 8.
        const Place* const best = PickBest(free, [&](const Place& place) {
            return 2 * WeighLine(place.Slot().Xi, std::clamp(way.Xi, -1, 1)) *
                       WeighLine(place.Slot().Yi, std::clamp(way.Yi, -1, 1)) +
                   (place == place_);
        });
        // Holds good if no place is free or the best is its own; then it shoots from exactly where
        // it is.
        PointF stand = self_.Position;
        self_.task_->Clear();
        if (best && *best != place_) {
            stand = best->Center(map_);
            self_.task_->AddMove(stand.X, stand.Y, 100);
        }
        // The direction is taken from the new stand, as the turn comes after the move.
        QueueAttack(target, GetDirectionTo(target, stand), {});
        if (kind_.id_ == MonsterData::ID_ENBAN) library::Log::Info("円盤ビーム");
    }

    // Only appends, so callers must clear the queue and add any walk first. The target is recorded
    // at once, before the blow falls, so that the next fighters to decide already count this one
    // among its attackers.
    void QueueAttack(Human& target, int32_t facing, const Place& stand) {
        self_.task_->AddDir(facing);
        self_.task_->AddAttack(target, attack_);
        self_.SetAttackTarget(&target, stand.Cell(), stand.Slot());
    }

    Human& self_;
    const MonsterData& kind_;
    const GameMap& map_;
    // Must stay declared ahead of cell_, which is initialised from it; members are set up in the
    // order of declaration.
    const Place place_;
    const Location cell_;
    int32_t facing_;

    int32_t attack_ = MAIN_ATTACK;  // that is being tried
    int32_t range_ = 0;             // cells; 0: hand to hand
    std::optional<Occupancy> field_;
};

}  // namespace

bool Human::DoAttackTarget() {
    // A target that has dropped out of action is forgotten first, otherwise this fighter would go
    // on counting as its attacker and as engaged.
    if (fighter_->attackTargetObject_ && !IsInAction(*fighter_->attackTargetObject_))
        fighter_->attackTargetObject_ = nullptr;
    if (type_ == TYPE_SHIKIGAMI && !fighter_->summonChip_) return false;
    return AttackChoice(*this).Decide();
}

// Gathered anew from all walkers on each call, so there is no list to keep in step when targets
// change. Score asks for the number per candidate, which means one full pass for each.
std::vector<Human*> Human::GetAttackers() const {
    std::vector<Human*> attackers;
    for (Human* const other : AllWalkers()) {
        if (IsInAction(*other) && other->fighter_->attackTargetObject_ == this) attackers.push_back(other);
    }
    return attackers;
}

int32_t Human::GetAttackersNum() const { return static_cast<int32_t>(GetAttackers().size()); }

// Both overloads clear the other kind of target, so a fighter never has a building and a fighter
// as target at once. Setting either field directly would break that.
void Human::SetAttackTarget(Building* target) {
    fighter_->attackTargetBuild_ = target;
    fighter_->attackTargetObject_ = nullptr;
}

void Human::SetAttackTarget(Human* target, const Location& loc, const Location& grid) {
    fighter_->attackTargetBuild_ = nullptr;
    fighter_->attackTargetObject_ = target;
    fighter_->attackTargetLoc_ = loc;
    fighter_->attackTargetGrid_ = grid;
}

// A shikigami is bound to the cell on which it was summoned; some may step to the next.
bool Human::CheckAttackRange(const Location& target, int32_t attackRange) const {
    if (type_ != TYPE_SHIKIGAMI) return true;
    // The extra cell is granted only for a range of 0: one that may move reaches 1 instead of 0,
    // but a range of 3 remains 3. Distance counts from the cell of the summoning, and without one
    // nothing is in range.
    const int32_t reach = attackRange == 0 && GetMonster()->Check(MonsterData::FLAG_MOVE) ? 1 : attackRange;
    return fighter_->summonChip_ && CellDistance(CellOf(*fighter_->summonChip_), target) <= reach;
}

bool Human::CheckAttackRange(const Human& target, int32_t attackRange) const {
    return CheckAttackRange(target.GetLocation(), attackRange);
}

}  // namespace game
