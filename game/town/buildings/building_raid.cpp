// A building under attack.
#include <algorithm>

#include "framework/core/vf_util.h"
#include "framework/world/world_component.h"
#include "game/battle/battle_info.h"
#include "game/data/chip_model.h"
#include "game/people/human.h"
#include "game/resources/r.h"
#include "game/state/app_data.h"
#include "game/state/play_screen.h"
#include "game/town/effects/my_effect.h"
#include "game/town/map/game_map.h"

namespace game {

namespace {

// Takes a building from hit to ruin. Damage lowers its life, and the hit that brings it to zero
// runs Collapse, which hides its objects, pays back an upgrade, counts the loss for the raid and,
// for a house, resets destructHomeCount_ of each person who lives there. A ruin takes no more
// damage, so this happens once until its life is restored.
void TellOfLostHouse(Building& house) {
    play_screen::NoteBrokenHouse(house);
    for (Human* const h : library::Deref(house.Map()->World).GetObjects<Human>()) {
        if (h->home_ == &house) h->destructHomeCount_ = 0;
    }
}

void Collapse(Building& b) {
    GameMap& map = *b.Map();
    map.ForEachChip(b.GetFootprint(), [](const MapChip& chip) {
        const library::Point center = chip.GetCenter();
        MyEffect::AddExplosion(center.X, center.Y, 0);
    });
    // They are hidden, not removed, and this comes before the map is lit and drawn again below.
    for (framework::ChipObject& object : b.Objects) object.Show = false;
    b.repair_ = 0;
    b.AbandonUpgrade();
    map.UpdateLighting();
    map.Redraw();

    const bool is_house = b.Check(ChipModel::FLAG_HOUSE);
    // Without a raid there is no tally, but a lost house is still told of below.
    if (BattleInfo* const raid = AppData::GetInstance().battleInfo_.get()) {
        ++raid->brokens_;
        if (is_house) ++raid->destructHouseNum_;
    }
    if (is_house) TellOfLostHouse(b);
}

}  // namespace

int32_t Building::GetLifeMax() const {
    switch (ModelId()) {
    // 100 at level 1 and 25 more with each further level: 175 at level 4.
    case ChipModel::ID_TOWN_HALL: return 75 + 25 * level_;
    case ChipModel::ID_YASHIKI: return 100;
    default: return 20;
    }
}

void Building::Damage(int32_t damage, int32_t se) {
    if (IsBroken()) return;
    life_ = std::max(life_ - damage, 0);
    if (IsBroken()) Collapse(*this);
    // Asked again after the blow: the fall has its own sound, whatever `se` was.
    AppData::GetInstance().PlaySe(IsBroken() ? R::Sound::BOMB : se == DEFAULT_HIT_SOUND ? R::Sound::DAMAGE : se);
}

void Building::AddBlackSmoke() {
    constexpr int32_t HEIGHT = 10;
    // In tenths of a cell, and not quite at the edge.
    const auto somewhere = [](int32_t first, int32_t cells) {
        // One cell leaves 10 − 4 = 6 values to draw from, and the 2 moves them away from the near
        // edge.
        return static_cast<float>(first) + static_cast<float>(framework::VfUtil::Random(cells * 10 - 4) + 2) / 10;
    };
    const library::Rect site = GetFootprint();
    const float xi = somewhere(site.X, site.Width);
    const float yi = somewhere(site.Y, site.Height);
    const library::Point at(Map()->GetCellPositionF(xi, yi));
    MyEffect::AddBlackSmoke(at.X + GameMap::STEP_X / 2, at.Y + GameMap::STEP_Y / 2, HEIGHT,
                            library::ToInt(Mapchip()->GetDepth(framework::DepthLayer::Top)));
}

}  // namespace game
