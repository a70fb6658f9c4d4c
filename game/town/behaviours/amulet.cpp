/*
 * Runs a charm through rest, charging and strike. During a battle, Update begins to charge as soon
 * as someone the charm affects is there, gathers targets in each tick of the charge, and calls
 * Strike on the twelfth. Strike goes through targets_ until num_ is spent, then sets wait_, the
 * pause before the next charge. Burning and paralysing cost one strike for each raider; healing
 * costs the points of life it gives.
 */
#include "game/town/behaviours/amulet.h"

#include <algorithm>

#include "game/battle/combat/field.h"
#include "game/data/chip_model.h"
#include "game/people/fighter.h"
#include "game/resources/r.h"
#include "game/shared/draw_scopes.h"
#include "game/state/app_data.h"
#include "game/state/town.h"
#include "game/town/effects/my_effect.h"
#include "library/media/seb.h"

namespace game {

namespace {

constexpr int32_t CHARM_STRIKE_FRAME = 12;
enum : int32_t { CHARM_STRIKES, CHARM_LEAST_WOUND };  // in the model's data

// Charms grow stronger with the town hall.
int32_t GetCharmLevel() { return library::Deref(AppData::GetInstance().town_).GetTownHallLevel(); }

void Jolt(Human& raider) {
    raider.fighter_->damageFrame_ = raider.fighter_->boundFrame_ = raider.fighter_->shockFrame_ = 1;
}

void Burn(Human& raider) {
    // Without a town hall the level is 0 and the damage 2; at level 3 it is 5.
    const int32_t damage = GetCharmLevel() + 2;
    const library::Point number = AboveChest(raider, 20);
    raider.Damage(damage, /*shock=*/true, nullptr, nullptr);
    MyEffect::AddDamage(number.X, number.Y, number.H, damage, &raider, /*critical=*/false);
    raider.fighter_->burning_ = 200;
    Jolt(raider);
}

void Paralyse(Human& raider) {
    raider.pauseWait_ = 100;
    // At level 3 this makes 25 * 3 + 175 = 250.
    raider.paralysis_ = 25 * GetCharmLevel() + 175;
    raider.ResetAttackTarget();
    raider.task_->Clear();
    Jolt(raider);
}

}  // namespace

Behaviour::Definition Amulet::GetDefinition() const {
    return Models({ChipModel::ID_AMULET_HEAL, ChipModel::ID_AMULET_FIRE, ChipModel::ID_AMULET_PARALYZE});
}

void Amulet::Init(framework::VfBuilding& b) {
    Behaviour::Init(b);
    // Burning and paralysing charms take their number of strikes from the model's data. A healing
    // one gets points by the town hall: at level 3, 15 * 3 + 15 = 60.
    if (b.ModelId() != ChipModel::ID_AMULET_HEAL) num_ = library::At(GetBuilding().Model()->data_, CHARM_STRIKES);
    else if (GetMap().IsSetuped)
        num_ = 15 * GetCharmLevel() + 15;  // one that is being loaded gets it when the raid starts
}

bool Amulet::Affects(const Human& human) const {
    const game::Building& charm = GetBuilding();
    if (!human.IsFighter() || !IsInAction(human)) return false;
    if (human.fighter_->summonChip_ != charm.Mapchip() && human.GetMapchip() != charm.Mapchip()) return false;
    if (charm.ModelId() == ChipModel::ID_AMULET_HEAL) {
        // With a least wound of 10 and a full life of 100, an ally is caught at 90 or below.
        const int32_t least_wound = library::At(charm.Model()->data_, CHARM_LEAST_WOUND);
        return human.type_ == Human::TYPE_SHIKIGAMI && human.fighter_->life_ + least_wound <= human.GetLifeMax();
    }
    // A raider who still burns, or is still paralysed, does not set off a new charge of the same
    // kind.
    const int32_t struck_for =
        charm.ModelId() == ChipModel::ID_AMULET_FIRE ? human.fighter_->burning_ : human.paralysis_;
    return human.type_ == Human::TYPE_MONSTER && struck_for < 1;
}

std::vector<Human*> Amulet::GetTargetList() const {
    std::vector<Human*> list;
    for (Human* const human : AllWalkers()) {
        if (Affects(*human)) list.push_back(human);
    }
    return list;
}

void Amulet::UpdateTargets() {
    for (Human* const human : GetTargetList()) {
        // Each human is listed once, or one Strike would hit him several times.
        if (std::ranges::count(targets_, human, &framework::LiveRef<Human>::get) == 0) targets_.emplace_back(human);
    }
}

void Amulet::Update() {
    if (!AppData::GetInstance().IsBattleScene()) return;
    if (wait_ > 0) --wait_;
    // A charge once begun runs to its end, even if everyone has walked away.
    if (frame_ > 0 || (wait_ == 0 && num_ > 0 && !GetTargetList().empty())) {
        UpdateTargets();
        if (++frame_ >= CHARM_STRIKE_FRAME) Strike();
    }
    GetBuilding().SetFrame(frame_ / 2 % 3, /*refresh=*/false);
}

void Amulet::Strike() {
    const int32_t model = GetBuilding().ModelId();
    for (Human* const target : targets_) {
        if (num_ < 1) break;
        // Affects is not asked again, so a target that has left the charm is still struck. Null
        // references and those out of action are passed over at no cost.
        if (!target || !IsInAction(*target)) continue;
        if (model == ChipModel::ID_AMULET_HEAL) {
            Heal(*target);
        } else {
            (model == ChipModel::ID_AMULET_FIRE ? Burn : Paralyse)(*target);
            // Heal takes its points off num_ itself.
            --num_;
        }
    }
    // Update counts down before it looks for targets, so after a wait of 2 the next charge can
    // start on the second tick from now.
    wait_ = model == ChipModel::ID_AMULET_HEAL ? 20 : 2;
    frame_ = 0;
}

// It saves its power for those who are badly hurt.
void Amulet::Heal(Human& ally) {
    if (ally.fighter_->life_ >= ally.GetLifeMax() * 70 / 100) return;
    // An ally at 60 of 100 life needs 40; with 25 points left he gets 25, and the charm is spent.
    const int32_t points = std::min(ally.GetLifeMax() - ally.fighter_->life_, num_);
    ally.fighter_->life_ += points;
    num_ -= points;
    ShowHealing(ally, points);
}

void Amulet::Render(library::Graphics& g, framework::VfMapChip& mc, library::Point /*pos*/, int32_t /*frame*/) {
    if (frame_ < 1 || !AppData::GetInstance().IsBattleScene()) return;
    const int32_t model = GetBuilding().ModelId();
    library::Seb& glow = model == ChipModel::ID_AMULET_FIRE   ? R::Effect::AmuletR()
                         : model == ChipModel::ID_AMULET_HEAL ? R::Effect::AmuletG()
                                                              : R::Effect::AmuletY();
    // Each picture lasts two ticks: frame_ 1 and 2 show picture 0, 3 and 4 picture 1.
    const int32_t frame = (frame_ - 1) / 2;
    if (frame >= glow.Length()) return;
    const BlendScope unlit(g, library::Graphics::BLEND_NONE, 0);
    const library::Point center = GetBuilding().GetCenter();
    glow.Render(g, library::Point(center.X, center.Y, 5), mc.GetDepth(framework::DepthLayer::Top), frame);
}

}  // namespace game
