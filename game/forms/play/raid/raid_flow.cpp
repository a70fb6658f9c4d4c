/*
 * Runs a raid tick by tick, from the alarm through waves and rests to the result.
 * GameForm::UpdateBattle makes a RaidFlow for each tick, so whatever must last is kept in the
 * form's raid_ or in the BattleInfo. Update lets the present mode act, then judges the fight and
 * reads the keys if it is still a battle. Changes of mode go through ChangeMode, which restarts
 * frame_, the clock by which the modes measure their steps. Giving up skips the judging and goes
 * straight to the result.
 */
#include "game/forms/play/raid/raid_flow.h"

#include <algorithm>

#include "game/battle/combat/bullet.h"
#include "game/battle/combat/field.h"
#include "game/data/chip_model.h"
#include "game/data/event_data.h"
#include "game/data/monster_data.h"
#include "game/forms/screens/sub_form.h"
#include "game/people/fighter.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/town/behaviours/archer.h"
#include "game/town/behaviours/velmobosatsu.h"
#include "game/town/effects/my_effect.h"
#include "library/types/graph.h"

namespace game {

namespace {

// The worse the damage and the larger the building, the more smoke.
void LetDamageSmoke(const GameMap& map) {
    for (Building* const b : map.AllBuildings()) {
        // Smoke begins below 70 per cent of full life: with 200, at 139 and less.
        const int32_t burning_below = b->GetLifeMax() * 70 / 100;
        if (b->IsWorking() || b->life_ >= burning_below) continue;
        const library::Size size = b->GetSize();
        // The area divides the interval, so a building of 2 × 2 cells smokes four times as often
        // as one of a single cell in the same condition.
        const int32_t interval =
            library::Graph::Easing(1, 20, burning_below, b->life_, 0) * 4 / (size.Width * size.Height);
        if (++b->smokeFrame_ < interval) continue;
        b->AddBlackSmoke();
        b->smokeFrame_ = 0;
    }
}

// Towers and statues have different extension types, so the action must be generic and fit both.
// Those no longer standing are left out.
template <class Action>
void ForEachDefence(const GameMap& map, Action action) {
    for (const Building* const tower : map.BuildingsOf(ChipModel::ID_ARCHER)) {
        if (IsStanding(*tower)) action(library::Deref(tower->GetExtension<Archer>()));
    }
    for (const Building* const statue : map.BuildingsOf(ChipModel::ID_VELMO_BOSATSU)) {
        if (IsStanding(*statue)) action(library::Deref(statue->GetExtension<Velmobosatsu>()));
    }
}

// Those who wait, march or batter a wall look up from it, should there be something better to do.
void Reconsider(Human& fighter) {
    const library::Id doing = fighter.task_->FirstId();
    if (!fighter.IsFighter() || !IsInAction(fighter)) return;
    // Whoever is already striking or laying a bomb is not interrupted.
    if (HasTask(fighter, HumanTask::ID_ATTACK) || HasTask(fighter, HumanTask::ID_BUILD_BOMB)) return;
    if (fighter.type_ == Human::TYPE_SHIKIGAMI) {
        // Shikigami look for a target only while they wait; a march of theirs goes on undisturbed.
        if (doing == HumanTask::ID_WAIT) fighter.DoAttackTarget();
    } else if (doing == HumanTask::ID_MOVE || doing == HumanTask::ID_ATTACK_BUILD) {
        // Tried in this order, and the first that succeeds ends it. Only a raider without a
        // building to attack is then sent to one, so the wall he is battering is not exchanged
        // each tick.
        if (fighter.DoAttackTarget() || fighter.DoAttackBonfire()) return;
        if (!HasTask(fighter, HumanTask::ID_ATTACK_BUILD)) fighter.DoAttackBuild();
    }
}

void CeaseFire(const AppData& apdat) {
    for (Human* const human : AllWalkers()) {
        if (human->IsFighter() && IsInAction(*human)) StopFighter(*human);
    }
    for (Bullet* const bullet : apdat.World().GetObjects<Bullet>()) {
        // Bullets in another state are left to finish by themselves.
        if (bullet->state_ == Bullet::STATE_NORMAL) bullet->Dispose();
    }
    ForEachDefence(apdat.Map(), [](auto& defence) { defence.StandDown(); });
}

}  // namespace

void GameForm::UpdateBattle(bool world_moves) { RaidFlow(*this).Update(world_moves); }

void GameForm::ChangeMode(BattleModes mode) {
    raid_.mode_ = mode;
    frame_ = 0;
    framework::Camera& camera = apdat_->World().Camera;
    // The map can be moved by touch only while the fight is on.
    camera.TouchEnable = mode == BattleModes::Battle;
    if (mode == BattleModes::StartOnmyoji) {
        raid_.onmyojiFrame_ = 0;
        camera.SetCenter(library::Deref(apdat_->GetTownHall()).GetCenter());
    } else if (mode == BattleModes::Battle) {
        raid_.brokenHouseFrame_ = 0;
        // Directions left from the wave before would mislead, so each battle starts with a clean
        // map.
        apdat_->Map().ForEachChip(apdat_->Map().WholeArea(), [](MapChip& chip) { chip.raidDir_ = 0; });
    } else if (mode > BattleModes::Battle) {
        raid_.raidRoute_ = {};
    }
}

// What the raiders came for is theirs.
void GameForm::Retire() {
    // Works outside RaidFlow and does itself what Judge and CeaseFire otherwise would. Unlike
    // CeaseFire it removes bullets in whatever state they are.
    BattleInfo& raid = library::Deref(apdat_->battleInfo_);
    for (Bullet* const bullet : apdat_->World().GetObjects<Bullet>()) bullet->Dispose();
    for (Human* const human : AllWalkers()) {
        if (human->state_ != Human::STATE_COMPETITION) StopFighter(*human);
    }
    // Damage equal to all the life that is left brings each target down.
    for (const auto& target : raid.targets_) target->Damage(target->life_);
    raid.isCountUp_ = raid_.battlePause_ = false;
    raid_.battleResult_ = BattleResult::Lose;
    ChangeMode(BattleModes::Result);
}

RaidFlow::RaidFlow(GameForm& form)
    : form_(form),
      apdat_(AppData::GetInstance()),
      map_(apdat_.Map()),
      keep_(apdat_.battleInfo_),
      raid_(library::Deref(keep_)) {}

void RaidFlow::Update(bool world_moves) {
    constexpr int32_t FADE_FRAMES = 20;
    if (world_moves) LetDamageSmoke(map_);
    if (raid_.showBoss_) ++raid_.bossFrame_;
    RaidState& stage = form_.raid_;
    ++stage.onmyojiFrame_;
    // 0 means no fade. Once set to 1 it runs up to 19 and falls back to 0 by itself.
    if (stage.onmyojiFadeFrame_ > 0) stage.onmyojiFadeFrame_ = (stage.onmyojiFadeFrame_ + 1) % FADE_FRAMES;

    switch (form_.raid_.mode_) {
    case Modes::StartOnmyoji: OfferBait(); break;
    case Modes::StartBoss: GreetAsBoss(); break;
    case Modes::Start: StartWave(); break;
    case Modes::Battle: Fight(); break;
    case Modes::Wave: Rest(); break;
    case Modes::Result: ShowResult(); break;
    case Modes::ResultOnmyoji: SpreadBarriers(); break;
    }
    // The mode is read afresh both times. A step above may have begun the battle, which is then
    // judged in the same tick, and Judge may have ended it, after which the keys no longer count.
    if (form_.raid_.mode_ == Modes::Battle) Judge();
    if (form_.raid_.mode_ == Modes::Battle) UpdateKeys();
}

// --- Fighting ---------------------------------------------------------------------------------------------------

void RaidFlow::Fight() {
    // Neither the countdown nor the tutor's pause uses up battle time. The marks of the route fade
    // by one a tick and stop at 0.
    if (!raid_.isCountUp_ && !form_.raid_.battlePause_) {
        ++form_.raid_.battleTimeFrame_;
        for (int32_t& mark : form_.raid_.raidRoute_) mark -= mark > 0;
    }
    // These three go on during a pause as well; the fighting below does not.
    Explain();
    MournBrokenHouse();
    UpdateRaidDirections(map_);
    if (form_.raid_.battlePause_) return;
    if (raid_.isCountUp_) return CountDown();

    FillGauge(BattleInfo::GetMPHeal());
    // The time that Judge holds against the limit. It is reached only when neither a pause nor the
    // countdown is on.
    ++raid_.time_;
    ReleaseDue();
    for (Human* const human : AllWalkers()) Reconsider(*human);
    ForEachDefence(map_, [](auto& defence) { defence.Fight(); });
}

// The tutor speaks up in the first raids of each kind.
void RaidFlow::Explain() {
    const bool has_bait = raid_.feed_ != BattleInfo::Feeds::None;
    if (has_bait && form_.frame_ >= 5 && apdat_.TryExecEvent(EventData::ID_FEED_EXPLAIN)) {
        // Only the guided battle stops here, and it stays paused until SummonAt has posted the
        // first shikigami.
        form_.raid_.battlePause_ = form_.lesson_.battleTutorial_ == RaidLesson::TUTORIAL_BEGUN;
        if (form_.raid_.battlePause_) form_.lesson_.battleTutorial_ = RaidLesson::TUTORIAL_SUMMON;
    }
    if (has_bait && form_.frame_ >= 20 && S::BattleWins > 0) apdat_.TryExecEvent(EventData::ID_SECOND_SHIKIGAMI);
    if (raid_.area_ && form_.frame_ >= 40 && apdat_.TryExecEvent(EventData::ID_BATTLE_EXPLAIN)) {
        // Tops the money up to the price of one tower. At a price of 500 and 320 in hand, 180 are
        // given; whoever has enough gets nothing.
        const int64_t lacking = ChipModel::Get(ChipModel::ID_ARCHER).GetBuildPrice() - S::Money;  // for a tower
        if (lacking > 0) apdat_.AddMoney(lacking, AppData::REPORT_ETC);
    }
}

// The first time that a house falls, its resident has something to say once the dust has settled.
void RaidFlow::MournBrokenHouse() {
    constexpr int32_t DUST_FRAMES = 15;
    if (form_.raid_.brokenHouseFrame_ < 1 || !form_.raid_.brokenHouse_) return;
    form_.raid_.brokenHouseFrame_ = (form_.raid_.brokenHouseFrame_ + 1) % DUST_FRAMES;
    // From 1 the count reaches 14 after 13 ticks, and the resident speaks then. The next tick
    // wraps to 0, which ends it. Only the first resident found speaks.
    if (form_.raid_.brokenHouseFrame_ != DUST_FRAMES - 1) return;
    for (const Human* const human : AllWalkers()) {
        if (human->type_ != Human::TYPE_RESIDENTS || human->home_.get() != form_.raid_.brokenHouse_.get()) continue;
        apdat_.TryExecEvent(EventData::ID_BROKEN_HOUSE, human->GetName());
        return;
    }
}

void RaidFlow::CountDown() {
    constexpr std::array<const char*, 4> CALLS = {"３", "２", "１", "GO!!"};
    constexpr int32_t FIRST_CALL = 6, BEAT = 30, CALL_TIME = 20, LENGTH = 116;
    const int32_t frame = ++raid_.countUpFrame_;
    // Calls fall on frames 6, 36, 66 and 96, and dividing by 30 gives 0 to 3 as the index.
    if (frame % BEAT == FIRST_CALL) {
        const char* const call = library::At(CALLS, frame / BEAT);
        if (raid_.countUpTarget_) raid_.countUpTarget_->Say(call, CALL_TIME);
        apdat_.PlaySe(call == CALLS.back() ? R::Sound::HORAGAI : R::Sound::KEMARI1);
    }
    // The last call at 96 is shown for 20 ticks, hence 116. Ending before 126 also keeps the index
    // within the four calls.
    if (frame >= LENGTH) raid_.isCountUp_ = false;
}

// When the field is empty, the next one does not keep the player waiting.
void RaidFlow::ReleaseDue() {
    std::vector<BattleInfo::Task>& tasks = raid_.CurrentEntry().taskList_;
    if (tasks.empty()) return;
    // With no raider about, the first task's remaining time is skipped for all of them, so the
    // gaps between them stay. Times of 50 and 80 become 0 and 30: one comes now, the other 30
    // ticks later. At least one tick passes in any case.
    const int32_t passed = FightersOf(Human::TYPE_MONSTER).empty() ? std::max(tasks.front().time_, 1) : 1;
    for (BattleInfo::Task& task : tasks) {
        task.time_ -= passed;
        if (task.time_ > 0) continue;
        if (!task.enterPoint_.IsEmpty() && BreakWall(task.enterPoint_)) apdat_.PlaySe(R::Sound::BOMB);
        Release(task);
    }
    // Removed only after the loop, which would otherwise walk over a changing vector.
    std::erase_if(tasks, [](const BattleInfo::Task& task) { return task.time_ <= 0; });
}

Human& RaidFlow::Release(const BattleInfo::Task& task) {
    const BattleInfo::Entry& entry = raid_.CurrentEntry();
    const auto raider = std::make_shared<Human>(&map_, Human::TYPE_MONSTER, task.monsterId_);
    if (task.boss_ && raid_.showBoss_) {  // it has been waiting there
        raider->Position = raid_.bossPosition_;
        raider->dir_ = raid_.bossDir_;
        raid_.showBoss_ = false;
    } else {
        raider->Position = raid_.GetAppearPoint(entry, MonsterData::Get(task.monsterId_), task.enterPoint_);
        // A direction of -1 leaves the raider facing as he was made.
        if (entry.dir_ != -1) raider->dir_ = entry.dir_;
        const library::Point at(raider->Position);
        MyEffect::AddSmoke2(at.X, at.Y, 0);
    }
    raider->fighter_->boss_ = task.boss_;
    raider->routeGroup_ = {0};
    raider->fighter_->life_ = raider->GetLifeMax();
    raider->ChangeState(Human::STATE_NORMAL);
    ++raid_.appearCount_;
    return *apdat_.World().Add(raider);
}

bool RaidFlow::BreakWall(const library::Location& cell) {
    MapChip* const wall = map_.GetMapChipFromLocation(cell);
    // False for anything but a wall, so ReleaseDue plays the bang only if one has really burst.
    if (!wall || wall->ModelId() != ChipModel::ID_WALL) return false;
    map_.Destruct(*wall, /*destructDust=*/true);
    return true;
}

// --- Winning and losing -----------------------------------------------------------------------------------------

void RaidFlow::Judge() {
    constexpr int32_t SHAKE_FRAMES = 4, BOSS_LIES = 40, SHOCK = 10;  // ticks
    const std::vector<Human*> raiders = FightersOf(Human::TYPE_MONSTER);
    const bool all_have_come = raid_.CurrentEntry().taskList_.empty();
    const auto fallen_boss =
        std::ranges::find_if(raiders, [](Human* h) { return h->fighter_->boss_ && h->state_ == Human::STATE_DEAD; });
    // A fallen boss matters only once all raiders of the wave have come. Until then his fall
    // neither clears the wave nor holds off the time limit.
    Human* const boss = all_have_come && fallen_boss != raiders.end() ? *fallen_boss : nullptr;
    // A limit of 0 means none. Time runs out only if a raider is still in action and no boss lies
    // fallen.
    const bool is_time_up = raid_.timelimit_ > 0 && raid_.time_ > raid_.timelimit_ && !boss &&
                            std::ranges::any_of(raiders, [](Human* h) { return IsInAction(*h); });

    // Winning is looked at first, so a wave cleared in the same tick as the town is lost still
    // counts. A fallen boss lies for 40 ticks before the wave ends, even if other raiders are
    // left.
    if (all_have_come && (raiders.empty() || (boss && boss->frame_ >= BOSS_LIES))) ClearWave();
    else if (is_time_up || IsTownLost()) Decide(GameForm::BattleResult::Lose);

    for (Building* const b : map_.AllBuildings()) {
        if (b->shakeFrame_ > 0) b->shakeFrame_ = (b->shakeFrame_ + 1) % SHAKE_FRAMES;
    }
    // The decision above may have left the battle, and then all weapons rest at once.
    if (form_.raid_.mode_ != Modes::Battle) CeaseFire(apdat_);
    // True for one tick only, so he cries out once. The others stand shocked for 10 ticks and then
    // run.
    if (boss && boss->frame_ == 1) {
        boss->fighter_->battleFukidashi_ = "きゅ～";
        boss->fighter_->battleFukidashiFrame_ = 0;
        Flee(SHOCK);
    } else if (is_time_up) {
        Flee(0);
    }
}

bool RaidFlow::IsTownLost() const {
    const auto fallen = std::ranges::count_if(raid_.targets_, &Building::IsBroken);
    // Either enough of the targets are broken, or too many houses are. A house limit of 0 switches
    // the second rule off.
    return fallen >= raid_.targetNum_ ||
           (raid_.destructHouseLimit_ > 0 && raid_.destructHouseNum_ >= raid_.destructHouseLimit_);
}

void RaidFlow::ClearWave() {
    // With three waves, index 2 is the last, and clearing it wins the raid. Otherwise the index
    // moves on before the rest, so Rest leads into the next wave.
    if (raid_.waveIndex_ + 1 == std::ssize(raid_.waveList_)) return Decide(GameForm::BattleResult::Win);
    ++raid_.waveIndex_;
    form_.ChangeMode(Modes::Wave);
}

// Back to where they came in.
void RaidFlow::Flee(int32_t wait) {
    constexpr float RUNNING = 3;  // times their speed
    for (Human* const raider : FightersOf(Human::TYPE_MONSTER)) {
        if (!IsInAction(*raider)) continue;
        // The old tasks go first, then the new ones queue up: an optional wait, the way back, and
        // removal on arrival. Big monsters keep their usual speed.
        StopFighter(*raider);
        if (wait > 0) raider->task_->AddWait(wait);
        raider->task_->AddRoute(map_.GetCellCenter(raid_.CurrentEntry().enterPoint_), /*strict=*/false);
        raider->task_->AddRemove();
        raider->ResetAttackTarget();
        raider->ChangeState(Human::STATE_ESCAPE);
        if (!raider->GetMonster()->Check(MonsterData::FLAG_BIG)) raider->moveRapid_ = RUNNING;
    }
}

// Between two waves the shikigami are healed, and some mana comes back.
void RaidFlow::Rest() {
    constexpr int32_t HEAL = 20, REGAIN_TIME = 20, LENGTH = 60;
    if (form_.frame_ == HEAL) {
        apdat_.PlaySe(R::Sound::HORAGAI);
        for (Human* const shikigami : FightersOf(Human::TYPE_SHIKIGAMI)) {
            if (!IsInAction(*shikigami)) continue;
            shikigami->fighter_->life_ = shikigami->GetLifeMax();
            MyEffect::AddHeal(*shikigami);
        }
    }
    // Mana comes back in 20 equal portions, on frames 20 to 39. The remaining ticks up to 60 are a
    // pause before the next wave starts.
    if (form_.frame_ >= HEAL && form_.frame_ < HEAL + REGAIN_TIME) {
        FillGauge(BattleInfo::GetMPHealWave() * BattleInfo::GAUGE_PER_POINT / REGAIN_TIME);
    }
    if (form_.frame_ >= LENGTH) form_.ChangeMode(Modes::Start);
}

// The key of the speed shows the present one.
void RaidFlow::UpdateKeys() {
    // One key counts per tick, in this order. The speed goes round from normal to slow, to fast
    // and back to normal.
    if (Soft::MENU) form_.Push(SubForm::Make(SubForm::TYPE_MAIN_MENU));
    else if (Soft::SUMMON) form_.Push(SubForm::Make(SubForm::TYPE_SUMMON));
    else if (Soft::SPEED_NORMAL) S::BattleSpeed = BattleInfo::SPEED_SLOW;
    else if (Soft::SPEED_SLOW) S::BattleSpeed = BattleInfo::SPEED_FAST;
    else if (Soft::SPEED_FAST) S::BattleSpeed = BattleInfo::SPEED_NORMAL;
}

}  // namespace game
