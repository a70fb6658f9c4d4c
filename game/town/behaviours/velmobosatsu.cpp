/*
 * Runs the statue through a raid as a state machine. Fight advances the counters and passes
 * control to the step for the current state: it waits seated, rises, aims and throws until its
 * energy is spent, then sits and charges before it looks for raiders again. The steps set pattern_
 * and dir_, which GetSebFrame turns into the picture to draw. Init has to come before the first
 * Fight, since energy_ is 0 until then.
 */
#include "game/town/behaviours/velmobosatsu.h"

#include <algorithm>

#include "game/battle/combat/bullet.h"
#include "game/battle/combat/field.h"
#include "game/data/bullet_data.h"
#include "game/data/chip_model.h"
#include "game/resources/r.h"
#include "game/shared/draw_scopes.h"
#include "game/state/app_data.h"
#include "game/state/chance.h"
#include "library/media/seb.h"

namespace game {

using library::Dir;

namespace {
constexpr int32_t STATUE_ENERGY = 100, ENERGY_PER_THROW = 25;
constexpr int32_t STATUE_HAND = 1;  // a layer of its picture; while it sits, that and the next mark its eyes
}  // namespace

Behaviour::Definition Velmobosatsu::GetDefinition() const { return Models({ChipModel::ID_VELMO_BOSATSU}); }

void Velmobosatsu::Init() {
    dir_ = GetBuilding().GetRotation();
    pattern_ = PATTERN_SIT;
    energy_ = STATUE_ENERGY;
    wait_ = flashfFrame_ = attackAfterFrame_ = 0;
    ChangeState(STATE_INIT);
}

void Velmobosatsu::ChangeState(int32_t state) {
    state_ = state;
    frame_ = 0;
}

void Velmobosatsu::StandDown() {
    // Also restarts the count of a statue still in STATE_INIT; one in any other state, even
    // charging, stands ready with the energy it has.
    frame_ = wait_ = 0;
    if (state_ == STATE_INIT) return;
    pattern_ = PATTERN_STAND;
    ChangeState(STATE_READY);
}

std::vector<Human*> Velmobosatsu::GetTargetList() const {
    std::vector<Human*> raiders = GetRaidersInRange(GetBuilding());
    std::erase_if(raiders, [&](const Human* raider) {
        return !GetMap().CheckLot(raider->GetLocation().Xi, raider->GetLocation().Yi);
    });
    return raiders;
}

int32_t Velmobosatsu::GetDirectionTo(const Human& target) const {
    const library::PointF way = target.Position - GetBuilding().GetCenter();
    return Human::GetHumanDirect(way.X, way.Y);
}

// --- Fighting. The numbers are ticks in a state -----------------------------------------------------------------

void Velmobosatsu::Fight() {
    // This counter and the flash below rest at 0 and run before the wait check, so a pause does
    // not hold them up. The sound comes 14 ticks after the counter was set to 1.
    if (attackAfterFrame_ > 0 && ++attackAfterFrame_ == 15) {
        AppData::GetInstance().PlaySe(R::Sound::TAIKO);
        attackAfterFrame_ = 0;
    }
    if (flashfFrame_ > 0) flashfFrame_ = (flashfFrame_ + 1) % 20;
    // A pause freezes frame_, so the state goes on afterwards from where it was.
    if (wait_ > 0) {
        --wait_;
        return;
    }
    ++frame_;
    switch (state_) {
    case STATE_INIT:
        // Ticks 5, 15, 25 and so on, so the search for raiders runs once in ten ticks.
        if (frame_ % 10 == 5 && !GetTargetList().empty()) ChangeState(STATE_BOOT);
        return;
    case STATE_BOOT: return Rise();
    case STATE_READY: return Aim();
    case STATE_ATTACK: return Attack();
    case STATE_SIT: return SitDown();
    case STATE_CHARGE:
        // One point every two ticks: from 0 a full charge takes 200 ticks, and no targets are
        // looked for meanwhile.
        if (frame_ % 2 == 0 && ++energy_ >= STATUE_ENERGY) ChangeState(STATE_INIT);
        return;
    }
}

void Velmobosatsu::Rise() {
    if (frame_ == 1) {
        AppData::GetInstance().PlaySe(R::Sound::TAIKO);
        flashfFrame_ = 1;
    }
    if (frame_ == 20) pattern_ = PATTERN_BOOT;
    if (frame_ == 30) pattern_ = PATTERN_STAND;
    if (frame_ >= 40) ChangeState(STATE_READY);
}

void Velmobosatsu::Aim() {
    constexpr int32_t TURN = 5, LIFT_BOMB = 20;
    // Looks for targets at tick 5 to turn and at tick 20 to lift the bomb; finding none at either
    // starts the count over.
    if (frame_ != TURN && frame_ < LIFT_BOMB) return;
    const std::vector<Human*> targets = GetTargetList();
    if (targets.empty()) {
        frame_ = 0;
    } else if (frame_ == TURN) {
        dir_ = GetDirectionTo(*PickOne(targets));
    } else {
        pattern_ = PATTERN_THROW_READY;
        ChangeState(STATE_ATTACK);
    }
}

void Velmobosatsu::Attack() {
    constexpr int32_t THROW = 20, END = 30, PAUSE = 20;
    if (frame_ == THROW) {
        // Throw does not change the state, so its pose holds until tick 30. With nobody left at
        // tick 20 the statue stands again and spends no energy.
        if (std::vector<Human*> targets = GetTargetList(); !targets.empty()) return Throw(std::move(targets));
        pattern_ = PATTERN_STAND;
        ChangeState(STATE_READY);
    } else if (frame_ == END) {
        pattern_ = PATTERN_STAND;
        if (energy_ > 0) wait_ = PAUSE;
        ChangeState(energy_ > 0 ? STATE_READY : STATE_SIT);
    }
}

// At somebody before it, if there is anybody.
void Velmobosatsu::Throw(std::vector<Human*> targets) {
    const auto is_aside = [&](const Human* raider) { return GetDirectionTo(*raider) != dir_; };
    // Raiders in the direction it already faces are preferred. When all are aside the list stays
    // whole, so PickOne still has somebody to choose from; the caller must not pass an empty list.
    if (!std::ranges::all_of(targets, is_aside)) std::erase_if(targets, is_aside);
    Human* const target = PickOne(targets);
    // Direction and pattern are set before GetSebFrame is used below, so the bomb starts from the
    // hand in the throwing picture.
    dir_ = GetDirectionTo(*target);
    pattern_ = PATTERN_THROW;
    energy_ -= ENERGY_PER_THROW;

    const library::Sprite hand = R::Chip::Velmobosatsu().GetSprite(GetSebFrame(), STATUE_HAND);
    const MapChip& chip = *GetBuilding().Mapchip();
    const library::Point from(chip.X() + hand.X, chip.Y() + hand.Y + 30, 40);
    AppData::GetInstance().ShotBullet(&GetBuilding(), target, from, BulletData::Get(BulletData::ID_DORAVURE)).dir_ =
        dir_;
}

void Velmobosatsu::SitDown() {
    if (frame_ == 20) {
        dir_ = GetBuilding().GetRotation();
        pattern_ = PATTERN_BOOT;
    }
    if (frame_ < 30) return;
    pattern_ = PATTERN_SIT;
    ChangeState(STATE_CHARGE);
}

// --- Drawing ----------------------------------------------------------------------------------------------------

// It never sits with its back to the player.
int32_t Velmobosatsu::GetSebFrame() const {
    int32_t facing = dir_;
    if (pattern_ < PATTERN_STAND) facing = dir_ == Dir::LEFT ? Dir::DOWN : dir_ == Dir::UP ? Dir::RIGHT : dir_;
    // Ten pictures to a facing, from 10 on: facing 2 with pattern 3 gives 43.
    return 10 + 10 * facing + pattern_;
}

void Velmobosatsu::Draw(library::Graphics& g) const {
    constexpr int32_t GLOW = 0x808080, BOMB_FRAMES = 5, FLASH_END = 6;
    const MapChip& chip = *GetBuilding().Mapchip();
    const float depth = chip.GetDepth(framework::DepthLayer::Normal) + 1;
    const library::Point origin(chip.X(), chip.Y());
    library::Seb& statue = R::Chip::Velmobosatsu();
    const auto mark = [&](int32_t layer) {
        const library::Sprite piece = statue.GetSprite(GetSebFrame(), layer);
        return origin + library::Point(piece.X, piece.Y);
    };

    const BlendScope lit(g, library::Graphics::BLEND_LIGHT, static_cast<uint32_t>(chip.GetLightingColor(GLOW)));
    statue.Render(g, origin, depth, GetSebFrame());
    if (pattern_ == PATTERN_THROW_READY) {
        const bool faces_away = dir_ == Dir::UP || dir_ == Dir::LEFT;
        R::Bullet::Velmobomb().Render(g, mark(STATUE_HAND), depth + (faces_away ? 1.0f : -1.0f), BOMB_FRAMES * dir_);
    }
    // Of the 19 counts of a flash only 1 to 6 are drawn: frame 1, then frame 0 at 3 and 4, then
    // frame 1 again.
    if (pattern_ != PATTERN_SIT || flashfFrame_ < 1 || flashfFrame_ > FLASH_END) return;
    for (const int32_t eye : {STATUE_HAND, STATUE_HAND + 1}) {
        const int32_t frame = flashfFrame_ == 3 || flashfFrame_ == 4 ? 0 : 1;
        R::Effect::VelmobosatsuEffect().Render(g, mark(eye) - library::Point(0, 1), depth + 1, frame);
    }
}

}  // namespace game
