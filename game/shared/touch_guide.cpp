#include "game/shared/touch_guide.h"

#include <algorithm>

#include "game/data/chip_model.h"
#include "game/data/monster_data.h"
#include "game/shared/draw_scopes.h"
#include "game/state/app_data.h"

namespace game {

namespace {

constexpr int32_t RING = 8;  // around the tip, in units

bool CanTrainShikigami(const AppData& app) {
    return std::ranges::any_of(MonsterData::GetList(MonsterData::Types::Shikigami), [&app](const MonsterData* one) {
        const int32_t cost = one->GetLevelupCost();
        return one->state_ == MonsterData::STATE_OPEN && cost > 0 && app.CheckPoint(cost);
    });
}

}  // namespace

bool TouchGuide::IsWaiting(int32_t id, const Args& args) const {
    const AppData& app = AppData::GetInstance();
    if (app.IsBattleScene()) return id != ID_SHIKIGAMI;
    if (id == ID_SHIKIGAMI_UP) return !CanTrainShikigami(app);
    const ChipModel* const model = id == ID_BUILD && !args.empty() ? ChipModel::FromId(args.front()) : nullptr;
    return model && !app.CheckMoney(model->GetBuildPrice());
}

TouchGuide::Hand TouchGuide::RightOf(const library::Rect& target) {
    return {.tip = {target.Right() + RING, target.Center().Y}};
}

TouchGuide::Hand TouchGuide::LeftOf(const library::Rect& target) {
    return {.tip = {target.X - RING, target.Center().Y}, .isLeft = true};
}

TouchGuide::Hand TouchGuide::Above(const library::Rect& target) {
    return {.tip = {target.Center().X, target.Y - RING}, .isLeft = true, .isAbove = true};
}

void TouchGuide::Draw(library::Graphics& g, const Hand& hand) {
    const ScaleScope turned(g, hand.isLeft ? -1.f : 1.f, hand.isAbove ? -1.f : 1.f);
    library::Deref(AppData::GetInstance().TouchGuide()).DrawTouchGuide(g, hand.tip.X, hand.tip.Y);
}

}  // namespace game
