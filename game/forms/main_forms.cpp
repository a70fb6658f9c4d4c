// How the rules reach the screens that are not sub-screens: those that it starts with, and the play screen.
#include "framework/core/boot/velmo_engine.h"
#include "framework/core/forms/form_manager.h"
#include "game/forms/play/building/town_works.h"
#include "game/forms/play/game_form.h"
#include "game/forms/title/boot_form.h"
#include "game/forms/title/title_form.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"

namespace game::screens {

namespace {
// Requires that Start has already made the play screen; the functions below that go through here
// have no fallback.
GameForm& PlayScreen() { return library::Deref(AppData::GetInstance().frmGame_); }
}  // namespace

void Start() {
    // The three screens are stored before the engine starts, so the boot screen can already find
    // the other two.
    AppData& apdat = AppData::GetInstance();
    apdat.frmBoot_ = std::make_shared<BootForm>();
    apdat.frmTitle_ = std::make_shared<TitleForm>();
    apdat.frmGame_ = std::make_shared<GameForm>();
    framework::VelmoEngine::GetInstance().Start(apdat.frmBoot_);
}

void Ask(const std::string& question, std::function<void(bool yes)> answer) {
    // The form on top must be a MyFormBase, or the cast throws std::bad_cast.
    auto& asker = dynamic_cast<MyFormBase&>(library::Deref(framework::FormManager::GetInstance().GetTopForm()));
    // Ask returns at once. The answer is moved into the callback because it has to outlive this
    // call, and a result other than YES counts as no.
    asker.Push(question, Macro::LT(MyFormBase::YES_NO), [answer = std::move(answer)](framework::VfFormBase& dialog) {
        answer(dialog.result_ == MyFormBase::YES);
    });
}

std::string GetQuitQuestion() {
    return Macro::LT(IsTownWhole() ? "ゲームを終了します" : "終了すると最後の\n自動セーブに戻ります");
}

void RedrawTown() { PlayScreen().ResetOffscreen(); }

void LayBuildGround(const library::Location& anchor, ChipModel& model, int32_t frame) {
    TownWorks(AppData::GetInstance().Map()).UpdateBuildGround(anchor, model, frame);
}

void ShowArrival(Human& newcomer) { PlayScreen().ArriveMode(newcomer); }
void ShowWalker(Human& newcomer) { PlayScreen().Follow(&newcomer); }
void ShowRaid() { PlayScreen().BeginRaid(); }

int32_t GetManaInFlight() {
    // Adds up pieces still on their way: two of 3 and 5 points give 8, an empty list 0.
    int32_t points = 0;
    for (const ManaPointPiece& piece : PlayScreen().mana_.manaPointList_) points += piece.points_;
    return points;
}

std::optional<int32_t> GetTickerFloor() {
    constexpr int32_t WALKER_BAR = 18;
    // Another form on top, or none, makes the cast null, and the ticker then has no floor.
    const auto* const play = dynamic_cast<GameForm*>(framework::FormManager::GetInstance().GetTopForm());
    if (!play || !play->IsActive()) return {};
    if (play->state_ != GameForm::STATE_MAIN && play->state_ != GameForm::STATE_CATCH) return {};
    // A travel scene 40 high gives 40, or 58 while somebody is followed, because the bar of 18
    // lies below it.
    return play->GetTravelSceneHeight() + (play->GetFollowedHuman() ? WALKER_BAR : 0);
}

}  // namespace game::screens
