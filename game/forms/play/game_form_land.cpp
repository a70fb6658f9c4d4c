// The states in which the player chooses land to open, or the inn for an invited guest.
#include <algorithm>

#include "framework/script/script_data.h"
#include "framework/world/world_component.h"
#include "game/data/character.h"
#include "game/data/event_data.h"
#include "game/data/item_data.h"
#include "game/data/quest_data.h"
#include "game/forms/play/game_form.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/town/behaviours/inn.h"
#include "game/town/buildings/building.h"
#include "game/town/map/game_map.h"
#include "game/town/map/map_chip.h"

namespace game {

namespace {

constexpr int32_t RAID_SETBACK = 60;  // ticks of work that the woodcutter has to do again

// Null: the town has grown as far as it can.
const LandArea* FindLastOpenableArea(const GameMap& map) {
    const LandArea* last = nullptr;
    for (const std::vector<LandArea>& row : map.areaMap_) {
        for (const LandArea& area : row) {
            // No early exit: later areas overwrite earlier ones, so the result is the last match
            // in row order.
            if (area.CanOpen()) last = &area;
        }
    }
    return last;
}

void Invite(AppData& apdat, QuestData& quest, Inn& inn) {
    // Only one invitation is held at a time; -1 stands for none. The former quest is cancelled
    // while its id is still known, before the new id replaces it below.
    if (S::ChallengeQuest != -1) QuestData::Get(S::ChallengeQuest).Cancel(true);
    inn.inviteQuestId_ = quest.id_;
    inn.reserveFrame_ = 1;
    // A cost of -1 means that nothing is booked.
    if (const int32_t cost = quest.GetCost(); cost != -1) apdat.SubMoney(cost, AppData::REPORT_QUEST);
    if (apdat.GetShowChallengeQuestId() == -1) S::ChallengeQuestFrame = 0;
    S::ChallengeQuest = quest.id_;
    // The quest's condition target has to be a Character, whose id is kept here.
    S::TalkChara = library::Deref(quest.GetConditionTarget<Character>()).id_;
    quest.Start();
    // A quest with a script of its own runs that; any other falls back on the common start event,
    // which receives the quest's name.
    if (framework::ScriptData::CheckEmpty(quest.executeScript_))
        apdat.ExecEvent(EventData::ID_INVITE_START, quest.GetName());
    else apdat.ExecuteScript(quest.executeScript_);
}

}  // namespace

bool GameForm::DevelopMode() {
    BeginCommand(STATE_DEVELOP, nullptr);
    // The first time the player is shown where such land lies.
    if (const LandArea* const area = S::DevelopCount == 0 ? FindLastOpenableArea(apdat_->Map()) : nullptr) {
        const library::PointF center = area->GetCenter();
        world_->Camera.SetTrackPoint(center.X, center.Y, 5, 80);
    }
    return true;
}

bool GameForm::IsInterrupted(const LandArea& area) {
    return area.state_ == LandArea::STATE_FINDED && area.occurEnemy_ && !area.developNow_;
}

void GameForm::DevelopAt(const library::Location& cell) {
    LandArea* const area = apdat_->Map().GetArea(cell.Xi, cell.Yi);
    if (!area || area->state_ != LandArea::STATE_FINDED) return;
    const int32_t cost = apdat_->GetDevelopCost(*area);
    ItemData& ticket = ItemData::LandTicket();
    // A cost below 1 never leads to the purchase question: work that was interrupted is offered
    // again, and otherwise the choice has no effect.
    if (cost < 1) {
        if (IsInterrupted(*area)) DoContinueDevelop(*area);
    } else if (ticket.GetStock() < cost) {
        apdat_->AbortDialog(LT("<0>が足りません", ticket.name_));
    } else if (CanDevelop(apdat_->Map(), cell)) {
        const std::string question =
            LT("<0>を<1>消費し、\n土地を開拓します", ticket.name_ + "\t" + ticket.GetNumText(cost));
        // The cost is captured by value, so the amount taken is the one named in the question.
        // Tickets and land change only on YES.
        Push(question, YES_NO, [this, area, cost, &ticket](const VfFormBase& answer) {
            if (answer.result_ != YES) return;
            ticket.SubStock(cost);
            // The count is passed before it is raised, so the first area gets 0.
            area->StartDevelop(S::DevelopCount++);
            ShowDeveloping();
        });
    }
}

void GameForm::DoContinueDevelop(LandArea& area) {
    Push(LT("開拓を再開します"), YES_NO, [this, &area](const VfFormBase& answer) {
        if (answer.result_ != YES) return;
        // With developNow_ set, IsInterrupted turns false and the area is not offered for
        // resumption again.
        area.developNow_ = area.enemyReserve_ = true;
        area.sleep_ = false;
        // Progress of 100 falls to 40, and 45 falls to 0 rather than below it.
        area.progress_ = std::max(area.progress_ - RAID_SETBACK, 0);
        ShowDeveloping();
    });
}

void GameForm::ShowDeveloping() {
    apdat_->NoteDeed();
    // Ends the choice of land when that led here. Resuming from SelectAtCursor arrives in the
    // running town and stays there.
    ChangeState(STATE_MAIN);
    apdat_->PlaySe(R::Sound::SE_HEAL);
    apdat_->Announce(LT("土地を開拓中…"));
}

void GameForm::GuideMode(QuestData& invite) {
    // Only the pointer is kept for GuideTo, so the quest has to outlive the choice.
    inviteQuest_ = &invite;
    BeginCommand(STATE_GUIDE, nullptr);
}

void GameForm::GuideTo(const MapChip& chip) {
    // A refused cell leaves the state unchanged, so the player can choose another. The line below
    // relies on this check, as it takes a building with an Inn extension for granted.
    if (!CanInvite(&chip)) return;
    Invite(*apdat_, library::Deref(inviteQuest_), library::Deref(library::Deref(chip.Building()).GetExtension<Inn>()));
    ChangeState(STATE_MAIN);
    apdat_->PlaySe(R::Sound::SE_HEAL);
}

}  // namespace game
