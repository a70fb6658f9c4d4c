// The end of a raid, and what follows from it.
#include <algorithm>
#include <cstdlib>

#include "framework/script/script_data.h"
#include "game/battle/challenge_battle.h"
#include "game/battle/combat/field.h"
#include "game/data/chip_model.h"
#include "game/data/event_data.h"
#include "game/data/item_data.h"
#include "game/data/monster_data.h"
#include "game/data/quest_data.h"
#include "game/data/talk_data.h"
#include "game/forms/play/raid/raid_flow.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"
#include "game/town/effects/my_effect.h"
#include "library/types/graph.h"

namespace game {

namespace {

// The monster who speaks for the beaten.
int32_t GetSpokesman(const QuestData& quest) {
    // A boss of -1 means none. The choice then falls to the first entry of the first enemy group,
    // then to the first monster of the first type that passes CheckAutoAppearance, and to 0 if
    // nothing fits.
    if (quest.battleBoss_ != -1) return quest.battleBoss_;
    if (!quest.battleEnemies_.empty()) return library::At(quest.battleEnemies_.front(), 0);
    if (quest.monsterTypes_.empty()) return 0;
    for (const MonsterData* const monster :
         MonsterData::GetList(static_cast<MonsterData::Types>(quest.monsterTypes_.front()))) {
        if (monster->CheckAutoAppearance()) return monster->id_;
    }
    return 0;
}

// Needs a raid with a quest: quest_ is dereferenced without a test, so ShowResult checks it before
// the call.
void AdmitDefeat(AppData& apdat, const BattleInfo& raid) {
    S::TalkChara = TalkData::CHARA_MONSTER + GetSpokesman(*raid.quest_);
    // The quest's own script takes precedence; the raid's event runs only when that script is
    // empty.
    if (!framework::ScriptData::CheckEmpty(raid.quest_->battleWin_)) apdat.ExecuteScript(raid.quest_->battleWin_);
    else apdat.ExecEvent(raid.battleWinEventId_, {}, {raid.battleWinEventArg_});
}

void CollectPoints(AppData& apdat, int32_t points) {
    const ItemData& item = ItemData::Get(ItemData::ID_POINT);
    apdat.PlaySe(R::Sound::ITEMDATA);
    apdat.AddPoint(points);
    // The tab separates the two values: the item's name fills <0> and the number text fills <1>.
    apdat.Announce(Macro::LT("<co=60,100,200><0></co>を<co=60,100,200><1></co>手に入れました",
                             item.name_ + "\t" + item.GetNumText(points)));
}

void ShowTrainingPrize(const ChallengeBattle& ladder) {
    std::vector<Goods> prizes;
    for (const auto [item, amount] : ladder.prizeList_)
        prizes.push_back({.item = &ItemData::Get(item), .count = amount});
    screens::ShowCombatPrize(std::move(prizes));
}

// They last for one raid, spent or not.
void RemoveCharms(GameMap& map) {
    // A copy of the list, so that thinning it out here does not touch the map's own.
    std::vector<Building*> charms = map.AllBuildings().Copy();
    std::erase_if(charms, [](const Building* b) { return !b->Check(ChipModel::FLAG_AMULET); });
    if (charms.empty()) return;
    map.ChangeAtOnce([&] {
        for (const Building* const charm : charms) map.Destruct(*charm->Mapchip());
    });
}

}  // namespace

void RaidFlow::Decide(GameForm::BattleResult result) {
    // Stored before the mode changes, because ShowResult and Close read it to tell a win from a
    // loss.
    form_.raid_.battleResult_ = result;
    form_.ChangeMode(Modes::Result);
}

// Barriers spread from where the onmyoji stands, ring by ring, and the night gives way to day.
void RaidFlow::SpreadBarriers() {
    constexpr int32_t FIRST_RING = 20, RING_TIME = 4, DAWN = 40, LENGTH = 60;
    const int32_t frame = form_.frame_;
    // Frame 20 shows radius 0, frame 24 radius 1, and so on to radius 10 on frame 60. The sum
    // comes out even because FIRST_RING is a multiple of RING_TIME.
    if (frame >= FIRST_RING && frame % RING_TIME == 0) ShowBarriers((frame - FIRST_RING) / RING_TIME);
    if (frame >= DAWN) {
        // Brightness starts at 0 on frame 40 and reaches 100 on frame 60, the same frame on which
        // the mode changes below.
        S::MapBrightness = library::Graph::Easing(0, 100, LENGTH - DAWN, frame - DAWN, 0);
        map_.UpdateLighting();
        apdat_.World().Refresh();
    }
    if (frame < LENGTH) return;
    form_.ChangeMode(Modes::Result);
    apdat_.TryExecEvent(EventData::ID_FIRST_BATTLE_FINISH);
}

// On the cells that are `radius` away.
void RaidFlow::ShowBarriers(int32_t radius) {
    const library::Location middle = map_.GetCellLocation(raid_.GetOnmyojiPosition());
    const int32_t width = 2 * radius + 1;
    map_.ForEachChip({middle.Xi - radius, middle.Yi - radius, width, width}, [&](const MapChip& chip) {
        // Skips the inside of the square, so only its rim gets barriers. Radius 1 covers 3 by 3
        // cells and marks the outer 8; radius 0 marks the middle cell alone.
        if (std::max(std::abs(chip.Xi() - middle.Xi), std::abs(chip.Yi() - middle.Yi)) < radius) return;
        const library::Point at = chip.GetCenter();
        MyEffect::AddBarrier(at.X, at.Y, 0);
    });
}

void RaidFlow::ShowResult() {
    const int32_t frame = form_.frame_;
    // A loss has its own, shorter timetable: the jingle on frame 20 and the end from frame 80,
    // with neither the speech of the beaten nor the event.
    if (form_.raid_.battleResult_ == GameForm::BattleResult::Lose) {
        if (frame == 20) apdat_.PlayJingle(R::Sound::SAD);
        if (frame >= 80) Close();
        return;
    }
    // The exact frame tests here make each step happen once as the counter passes. Raids without a
    // quest have no battleWin_ to run, and training is left out as well.
    if (frame == 1 && raid_.quest_ && !raid_.IsTraining()) AdmitDefeat(apdat_, raid_);
    if (frame == 2) apdat_.PlayJingle(R::Sound::WIN);
    if (frame < 100) return;
    apdat_.TryExecEvent(EventData::ID_FIRST_BATTLE_FINISH);
    Close();
}

void RaidFlow::Close() {
    // Read once at the top, so that the steps below all go by the same outcome.
    const bool is_won = form_.raid_.battleResult_ == GameForm::BattleResult::Win;
    apdat_.EndBattleMode();
    form_.ChangeState(GameForm::STATE_MAIN);
    form_.lesson_.battleTutorial_ = RaidLesson::TUTORIAL_NONE;
    form_.raid_.battlePause_ = false;
    form_.mana_.manaPointList_.clear();

    ++S::BattleCount;
    if (raid_.getPoints_ > 0) CollectPoints(apdat_, raid_.getPoints_);
    // Has to come before the training branch below, which resets the challengeBattle_ whose prizes
    // CountWin shows.
    if (is_won) CountWin();
    // An area takes precedence over training. Whatever is neither must have a quest, since the
    // last branch dereferences quest_ untested.
    if (raid_.area_) {
        SettleArea(*raid_.area_, is_won);
    } else if (raid_.IsTraining()) {
        apdat_.challengeBattle_.reset();
    } else {
        if (is_won) raid_.quest_->Complete();
        else raid_.quest_->Cancel(/*popup=*/false);
        // Cleared after a win and a loss alike, so the quest is no longer the one being
        // challenged.
        S::ChallengeQuest = -1;
    }
    RemoveCharms(map_);

    // Stays below the last use of raid_ in this method, as the points, the area and the quest are
    // all read from it.
    apdat_.battleInfo_.reset();
    S::MapBrightness = -1;
    map_.UpdateLighting();
    apdat_.World().Refresh();
    apdat_.World().Camera.TouchEnable = true;
    apdat_.PlayJingle(-1);
}

void RaidFlow::CountWin() {
    // Counts this win before the tests, so the second win is the first to try ID_SHIKIGAMI_UP and
    // the sixth the first to try ID_COMBAT_TRAINING_APPEAR. Later wins try them again.
    const int32_t wins = ++S::BattleWins;
    if (wins > 5) apdat_.TryExecEvent(EventData::ID_COMBAT_TRAINING_APPEAR);
    if (wins > 1) apdat_.TryExecEvent(EventData::ID_SHIKIGAMI_UP);
    if (!raid_.IsTraining()) return;
    ++S::CombatLevel;
    if (apdat_.challengeBattle_) ShowTrainingPrize(*apdat_.challengeBattle_);
}

// The woodcutter finishes his work, or gives it up until the player sends him again.
void RaidFlow::SettleArea(LandArea& area, bool is_won) {
    if (!is_won) {
        // Only the work is stopped here; progress_ keeps its value.
        area.developNow_ = false;
        return apdat_.ExecRepeatingEvent(EventData::ID_DEVELOP_RAID_FAILED);
    }
    area.sleep_ = area.occurEnemy_ = false;
    // Progress is set rather than added to: however far the work had come, exactly
    // DEVELOP_TICKS_AFTER_RAID are left of developTime_.
    area.progress_ = area.developTime_ - AppData::DEVELOP_TICKS_AFTER_RAID;
    form_.StartCatch(library::Deref(map_.GetMapChipFromLocation(area.GetRect().Center())));
}

}  // namespace game
