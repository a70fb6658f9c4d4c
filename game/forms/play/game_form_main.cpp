// What the player can do while the town runs.
#include <algorithm>

#include "framework/world/world_component.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/event_data.h"
#include "game/data/job_data.h"
#include "game/forms/play/game_form.h"
#include "game/forms/screens/openers.h"
#include "game/forms/screens/sub_form.h"
#include "game/people/human.h"
#include "game/resources/r.h"
#include "game/state/app_data.h"
#include "game/town/buildings/building.h"
#include "game/town/map/game_map.h"
#include "game/town/map/map_chip.h"
#include "library/app/canvas.h"
#include "library/media/text_layout.h"

namespace game {

namespace {

constexpr int32_t JOB_MASTER_CHEER = 20, JOB_MASTER_END = 140;  // frames of the notice
constexpr int32_t JOB_MASTER_LEAVE = 110;                       // at which a tap sends it off

void GrantMastery(AppData& apdat, const AppData::JobMasterTask& task) {
    Character& master = Character::Get(task.charaId);
    // Each entry is a pair of status index and amount: {2, 5} adds 5 to status 2. Entries with the
    // same index add up.
    const JobData& job = JobData::Get(task.jobId);
    for (const IntList& bonus : job.statusBonus_)
        library::At(master.status_, library::At(bonus, 0)) += library::At(bonus, 1);
    apdat.TryExecEvent(master, EventData::ID_JOB_MASTER, master.name_ + "\t" + job.name_);
}

}  // namespace

void GameForm::UpdateMain() {
    // The notice advances before any key is read, and the chain below carries out at most one
    // action per call, with the select key first.
    UpdateJobMaster();
    if (GetCanvas().CheckKeyPulse(library::Canvas::KEY_SELECT)) {
        SelectAtCursor();
    } else if (Soft::MENU) {
        Push(screens::MakeMainMenu());
    } else if (Soft::SAVE) {
        Push(screens::MakeSave());
    } else if (Soft::ITEM) {
        // A null screen means that there is nothing to list, and the player gets a message
        // instead.
        if (const screens::ScreenPtr items = screens::MakeItemList()) Push(items);
        else apdat_->AbortDialog(LT("アイテムがありません"));
    }
}

// The first press on somebody follows him, the second opens his screen.
void GameForm::SelectAtCursor() {
    // While somebody is followed, the press concerns him wherever the cursor is. If he cannot be
    // selected, the press is used up without effect.
    if (Human* const followed = GetFollowedHuman()) {
        if (followed->CanSelect()) SelectHuman(*followed);
        return;
    }
    // The chip has to be fetched before onTouchChip_ is cleared, since GetFocusChip prefers it to
    // the cursor's cell.
    MapChip* const chip = GetFocusChip();
    if (pointing_.onTouchChip_) world_->SetCursor(chip->GetCenter());  // a tap on a roof lies over another cell
    pointing_.onTouchChip_ = nullptr;
    // A touched person comes before the one in focus, and either comes before the chip.
    if (Human* const human = pointing_.onTouchHuman_ ? pointing_.onTouchHuman_ : pointing_.focus_) {
        Follow(human);
        pointing_.focus_ = pointing_.onTouchHuman_ = nullptr;
        return;
    }
    if (!chip) return;
    GameMap& map = apdat_->Map();
    // PickTip is tried first, and when it succeeds no screen opens. If neither it nor SelectChip
    // takes the press, the area below still gets its chance.
    if (map.CheckLot(chip->Xi(), chip->Yi()) &&
        ((chip->Building() && chip->Building()->PickTip()) || SelectChip(*chip)))
        return;
    if (LandArea* const area = map.GetArea(chip->Xi(), chip->Yi()); area && IsInterrupted(*area))
        DoContinueDevelop(*area);
}

bool GameForm::SelectChip(MapChip& mc) {
    if (!mc.Check(ChipModel::FLAG_SELECT)) return false;
    return Push(mc.ModelId() == ChipModel::ID_TOWN_HALL ? screens::MakeTownHall() : screens::MakeBuildInfo(mc));
}

void GameForm::SelectHuman(Human& human) {
    Character* const chara = human.GetCharacter();
    // The character is dereferenced only for the two types that need one; other types open
    // nothing.
    if (human.type_ == Human::TYPE_RESIDENTS) Push(screens::MakeCharaInfo(library::Deref(chara)));
    else if (human.type_ == Human::TYPE_TRAVELLER) Push(screens::MakeTravellerInfo(library::Deref(chara), &human));
}

// --- The notice of a job's master ---------------------------------------------------------------------------

void GameForm::UpdateJobMaster() {
    std::vector<AppData::JobMasterTask>& tasks = apdat_->jobMasterTask_;
    if (tasks.empty()) return;
    // Only the first task counts its frames, so several masters are announced one after another.
    const int32_t frame = ++tasks.front().frame;
    if (frame == JOB_MASTER_CHEER) apdat_->PlaySe(R::Sound::SE_01);
    // Tested for equality so that the bonus is granted once. Code that moves the frame forward
    // must stop short of this value or the bonus would be lost.
    if (frame == JOB_MASTER_BONUS) GrantMastery(*apdat_, tasks.front());
    if (frame < JOB_MASTER_END) return;
    tasks.erase(tasks.begin());
    // The text and page belong to the finished task and must not carry over to the next one.
    notices_.textJobMaster_.reset();
    notices_.jobMasterPage_ = 0;
}

// A tap shows the master and turns the page, but never past the frame that grants the bonus.
void GameForm::SkipJobMaster() {
    if (apdat_->jobMasterTask_.empty()) return;
    AppData::JobMasterTask& task = apdat_->jobMasterTask_.front();
    Human* const master = apdat_->SearchHuman(Character::Get(task.charaId));
    // Somebody already followed is not caught again, which would restart the glide and clear the
    // focus.
    if (master && master != GetFollowedHuman()) StartCatch(*master);

    if (notices_.textJobMaster_ && !notices_.textJobMaster_->IsEnd()) {
        // While the text is still being written, a tap only completes it; turning the page takes
        // another tap.
        notices_.textJobMaster_->Flush();
    } else if (task.frame < JOB_MASTER_BONUS) {
        // One less than the goal, because UpdateJobMaster raises the frame before comparing.
        // Stopping at JOB_MASTER_BONUS - 1 makes its next call hit the bonus frame exactly.
        task.frame = (task.frame < JOB_MASTER_TEXT - 1 ? JOB_MASTER_TEXT : JOB_MASTER_BONUS) - 1;
        notices_.jobMasterSkip_ = true;
    } else {
        // Jumps to 110, which leaves 30 frames until the end. A notice already at 125 stays there
        // instead of going back.
        task.frame = std::max(task.frame, JOB_MASTER_LEAVE);
    }
}

void GameForm::DeceideJobMaster() {
    if (apdat_->jobMasterTask_.empty()) return;
    // The task is only read, so the notice remains in the queue and runs its course.
    apdat_->Push(screens::MakeCharaInfo(Character::Get(apdat_->jobMasterTask_.front().charaId)));
}

}  // namespace game
