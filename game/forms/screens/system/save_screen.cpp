// Saves the play, and says how that went.
#include "framework/ui/view/touch_effect_manager.h"
#include "framework/ui/widgets/message_dialog_component.h"
#include "game/forms/screens/shared/screen.h"
#include "game/state/app_data.h"
#include "library/io/log.h"

namespace game {

using framework::MessageDialogComponent;
using framework::TouchEffectManager;

namespace {

// Shows a notice that saving is under way, saves a moment later, and then turns the notice into a
// message with the outcome. The order hangs on frame_: OnInit hides the buttons, the update at
// SAVE_FRAME saves and shows them, and a decision in a later update pops the screen.
class SaveScreen final : public Screen {
public:
    SaveScreen() : Screen(TYPE_SAVE) {}

private:
    static constexpr int32_t SAVE_FRAME = 2;  // by then the player has seen that it is saving

    void OnInit() override {
        box_ = AddComponent(std::make_shared<MessageDialogComponent>("dialog"));
        box_->SetText(LT("ゲームセーブ中"));
        box_->ShowButtons = false;
        TouchEffectManager::GetInstance().Clear();
    }

    void OnUpdate() override {
        if (frame_ == SAVE_FRAME) {
            box_->SetText(LT(TrySave() ? "ゲームセーブ完了" : "セーブに失敗しました"));
            box_->ShowButtons = true;
        } else if (box_->DecidedIndex != -1) {
            Pop();
        }
    }

    // Turns a standard exception into a log entry and false, so that a failed save still reaches
    // the message and the buttons in OnUpdate.
    bool TrySave() {
        try {
            apdat_->SaveGame(false);
            return true;
        } catch (const std::exception& error) {
            library::Log::Swallowed("saving the play", error);
            return false;
        }
    }

    std::shared_ptr<MessageDialogComponent> box_;
};

}  // namespace

screens::ScreenPtr screens::MakeSave() { return std::make_shared<SaveScreen>(); }

}  // namespace game
