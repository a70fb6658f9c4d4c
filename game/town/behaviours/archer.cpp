/*
 * Lets a tower look for raiders, aim and shoot. Each call of Fight does one step: it counts down
 * wait_, or picks a raider if frame_ is 0, or goes on aiming until the shot. The facing in rot_ is
 * fixed when the aim begins, and the arrow goes to a raider found in that facing, not necessarily
 * the one first picked. TakePost and StandDown put the tower at rest.
 */
#include "game/town/behaviours/archer.h"

#include "game/battle/combat/field.h"
#include "game/data/bullet_data.h"
#include "game/data/chip_model.h"
#include "game/shared/util.h"
#include "game/state/app_data.h"
#include "game/state/chance.h"

namespace game {

namespace {

constexpr int32_t ARCHER_FRAMES = 5;  // of each facing
enum : int32_t { ARCHER_IDLE = 0, ARCHER_AIMING = 2, ARCHER_SHOOTING = 3 };
constexpr int32_t ARCHER_AIM_TIME = 15, ARCHER_RELOAD_TIME = 15, ARCHER_LOOK_TIME = 5;  // ticks
constexpr int32_t TOWER_ARROW = 0;                                                      // a row of the projectiles
constexpr int32_t TOWER_HEIGHT = 28;

int32_t GetFacingFrom(const Building& tower, const Human& raider) {
    const library::PointF way = raider.Position - tower.GetCenter();
    return Util::GetDirect8(way.X, way.Y);
}

}  // namespace

Behaviour::Definition Archer::GetDefinition() const { return Models({ChipModel::ID_ARCHER}); }

// A tower that is drawn as a mirror image shows the mirrored facing.
int32_t Archer::GetArcherFrame() const {
    // Facings 0 to 6 are swapped around 3: a turned tower with rot_ 1 shows facing 5, whose
    // pictures start at 25. Facing 7 stays as it is.
    constexpr int32_t LAST_MIRRORED = 6;
    return ARCHER_FRAMES * (GetBuilding().IsTurned() && rot_ <= LAST_MIRRORED ? LAST_MIRRORED - rot_ : rot_);
}

void Archer::ShowPose(int32_t pose) { library::At(GetBuilding().Objects, 0).Frame = GetArcherFrame() + pose; }

void Archer::TakePost() {
    // Doubles the rotation to get a facing, so 1 becomes 2; a negative rotation counts as 0.
    rot_ = 2 * std::max(GetBuilding().GetRotation(), 0);
    StandDown();
}

void Archer::StandDown() {
    frame_ = wait_ = 0;
    ShowPose(ARCHER_IDLE);
}

void Archer::Fight() {
    if (wait_ > 0) --wait_;
    else if (frame_ == 0) ChooseTarget();
    else if (++frame_ >= ARCHER_AIM_TIME) Shoot();
}

void Archer::ChooseTarget() {
    std::vector<Human*> raiders = GetRaidersInRange(GetBuilding());
    // A raider without a direction (-1) has to go, since rot_ later serves as an index.
    std::erase_if(raiders, [&](const Human* raider) { return GetFacingFrom(GetBuilding(), *raider) == -1; });
    if (raiders.empty()) {
        wait_ = ARCHER_LOOK_TIME;
        return ShowPose(ARCHER_IDLE);
    }
    rot_ = GetFacingFrom(GetBuilding(), *PickOne(raiders));
    // No longer 0, so Fight goes on aiming from its next call and shoots on the fourteenth.
    frame_ = 1;
    ShowPose(ARCHER_AIMING);
}

// At whoever is in that direction by now.
void Archer::Shoot() {
    game::Building& tower = GetBuilding();
    std::vector<Human*> raiders = GetRaidersInRange(tower);
    std::erase_if(raiders, [&](const Human* raider) { return GetFacingFrom(tower, *raider) != rot_; });
    frame_ = 0;
    // With nobody left in that direction no arrow flies, the aiming pose stays, and the tower
    // looks again sooner.
    wait_ = raiders.empty() ? ARCHER_LOOK_TIME : ARCHER_RELOAD_TIME;
    if (raiders.empty()) return;
    const Shot& bow = library::At(SHOT_OFFSET, rot_);
    const library::Point muzzle(tower.GetCenter().X + bow.x, tower.GetCenter().Y + bow.y, TOWER_HEIGHT);
    AppData::GetInstance().ShotBullet(&tower, PickOne(raiders), muzzle, BulletData::Get(TOWER_ARROW));
    ShowPose(ARCHER_SHOOTING);
}

}  // namespace game
