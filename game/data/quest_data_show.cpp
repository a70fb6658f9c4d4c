// The words and the picture of a request.
#include "game/data/quest_data.h"

#include <algorithm>

#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/item_data.h"
#include "game/data/job_data.h"
#include "game/data/monster_data.h"
#include "game/data/row_rules.h"
#include "game/people/human.h"
#include "game/resources/r.h"
#include "game/shared/app_draw.h"
#include "game/shared/draw_scopes.h"
#include "game/shared/macro.h"
#include "game/state/app_data.h"
#include "game/state/scripts/custom_formula.h"
#include "game/town/buildings/building.h"

namespace game {

namespace {

// The boss, or the least of those who will come. Null: no such raider lives in this land.
const MonsterData* GetPicturedRaider(const QuestData& quest) {
    if (quest.battleBoss_ != -1) return &MonsterData::Get(quest.battleBoss_);
    // Each row of battleEnemies_ begins with the monster's id; only the first row is pictured.
    if (!quest.battleEnemies_.empty()) return &MonsterData::Get(library::At(quest.battleEnemies_[0], 0));
    if (quest.monsterTypes_.empty()) return MonsterData::FromId(0);
    // Only the first listed kind is searched. If none of it passes CheckAutoAppearance, the result
    // is null and DrawImage leaves the raider out.
    const auto& raiders = MonsterData::GetList(static_cast<MonsterData::Types>(quest.monsterTypes_[0]));
    const auto raider = std::ranges::find_if(raiders, &MonsterData::CheckAutoAppearance);
    return raider == raiders.end() ? nullptr : *raider;
}

// The first match wins, so a script that both builds and brings a resident shows the building's
// name. A BUILD call without an argument, or with an id that has no row, falls through to the
// later tests.
std::string GetScriptRewardText(const QuestData& quest) {
    const ScriptPtr& script = quest.completeScript_;
    if (const ChipModel* model = FindNamedRow<ChipModel>(script, CustomFormula::BUILD)) return Macro::LT(model->name_);
    if (Calls(script, CustomFormula::JOBCHANGE)) return Macro::LT("新しい職業");
    // A traveller may also come from the script of a successful invitation, so both are asked.
    if (Calls(script, CustomFormula::TRAVELLER) || Calls(quest.inviteSucceed_, CustomFormula::TRAVELLER))
        return Macro::LT("新しい旅人");
    if (Calls(script, CustomFormula::EMIGRATION)) return Macro::LT("新しい住民");
    return Macro::LT("？？？？");
}

}  // namespace

std::string QuestData::GetName() const {
    const std::string name = Macro::LT(name_);
    // A repeatable request done twice shows its name with "+2"; before the first completion it
    // stays plain.
    return Check(FLAG_INFINITY) && completeCount_ > 0 ? name + "+" + std::to_string(completeCount_) : name;
}

// Completion is tested first and holds for every type. Until then a battle or a special request
// has no text here.
std::string QuestData::GetProgressText() const {
    bool complete = false;
    const int32_t progress = GetProgress(complete);
    if (complete) return Macro::LT("達成!!");
    if (type_ == Types::Invest) return Macro::Format(progress, 3) + "%";
    if (type_ != Types::Invite) return "";
    // Once the traveller exists, the time of the way here no longer counts: the arrival is shown
    // until human_ has a home, then nothing.
    if (human_) return human_->home_ ? "" : Macro::LT("到着");
    return Macro::LT("到着まで <0>%", Macro::Format(GetTimeProgress(), 2));
}

std::string QuestData::GetConditionText() const {
    // A text of the row's own replaces the standard one of its type, and is filled from the same
    // arguments.
    if (!conditionText_.empty()) return Macro::LT(conditionText_, GetArguments());
    switch (type_) {
    case Types::Invest: return Macro::LT("投資 <0>", GetArguments());
    case Types::Invite: return Macro::LT("満足させよう!!");
    // The level is passed directly, because GetArguments would give conditionValue_ for a battle.
    case Types::Battle: return Macro::LT("難易度 Lv.<0>", GetBattleLevel());
    default: return "";
    }
}

std::string QuestData::GetExplain() const { return Macro::LT(explain_, GetArguments()); }

// An investment gives its cost, in red while CheckMoney refuses it, and after a tab the job it
// opens. Without a related job there is no second argument, so a text may refer to one only where
// relatedJob_ is set.
std::string QuestData::GetArguments() const {
    if (type_ != Types::Invest) return std::to_string(conditionValue_);
    const int32_t cost = GetCost();
    const std::string money = Macro::YEN(cost);
    const std::string shown = AppData::GetInstance().CheckMoney(cost) ? money : "<co=255,0,0>" + money + "</co>";
    return relatedJob_ ? shown + "\t" + relatedJob_->name_ : shown;
}

// The row's own text goes first, then what the script gives if rewardItem_ is −1, then the item or
// model.
std::string QuestData::GetRewardText(bool num) const {
    if (!rewardText_.empty()) return Macro::LT(rewardText_);
    if (rewardItem_ == -1) return GetScriptRewardText(*this);
    // Ids from 1000 up name models: 1012 is model 12. A model's own id must therefore stay below
    // 1000, or the remainder would name another one.
    const ItemData* const item = rewardItem_ < REWARD_MODEL ? &ItemData::Get(rewardItem_) : nullptr;
    const std::string name = Macro::LT(item ? item->name_ : ChipModel::Get(rewardItem_ % REWARD_MODEL).name_);
    // A count of 1 or less is not written, even when the caller asks for numbers.
    if (!num || rewardNum_ <= 1) return name;
    return name + " " + (item ? item->GetNumText(rewardNum_) : Macro::LT("<0>個", rewardNum_));
}

void QuestData::DrawImage(library::Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height, float scale,
                          library::Point offset) const {
    const ScaleScope figures(g, 0.8f * scale);
    // Figures are placed by the middle of their feet, hence the bottom edge rather than the top.
    const int32_t centre = x + offset.X + width / 2, bottom = y + offset.Y + height;
    const Character* const client = Character::FromId(client_);

    // An invitation or an investment without a client matches no branch and draws nothing.
    if (type_ == Types::Invite && client) {
        if (client->talk_ == -1) AppDraw::DrawChara(g, centre, bottom, R::Body::STAND_D, 0, client);
        else AppDraw::DrawResident(g, centre, bottom, R::Resident::TALK, 0, *client);
    } else if (type_ == Types::Invest && client) {
        constexpr int32_t CENTRED = library::Graphics::ANCHOR_CENTER | library::Graphics::ANCHOR_MIDDLE;
        R::Game::IconQuest().DrawAnchor(g, centre - 5, y + offset.Y + height / 2 - 3, icon_, CENTRED);
        client->DrawBustup(g, x + offset.X + width - 4, bottom);
    } else if (type_ == Types::Battle) {
        constexpr int32_t IN_DISTRESS = FaceFlag::OpenEye | FaceFlag::OpenMouth | FaceFlag::Sweat;
        const Character* const captive = Character::FromId(rescueChara_);
        if (const MonsterData* const raider = GetPicturedRaider(*this)) {
            // With a captive and a scale above 1 the raider moves 8 to the left, as the captive
            // sits at the right edge: in a width of 100 it stands at 42 instead of 50.
            const int32_t raider_x = x + width / 2 - (captive && scale > 1 ? 8 : 0);
            const ScaleScope fitted(g, raider->Check(MonsterData::FLAG_BIG) ? 0.5f : 1);
            AppDraw::DrawMonster(g, raider_x, bottom + raider->imageOffset_ - 1, R::Monster::STAND_D, 0, raider);
        }
        // Drawn after the raider, so the captive lies on top where they overlap, and is drawn even
        // if no raider was found.
        if (captive)
            AppDraw::DrawChara(g, x + width - 2 * scale, y + height + 7 * scale, R::Body::SIT_D, 1, captive,
                               {.face = IN_DISTRESS});
    }
}

}  // namespace game
