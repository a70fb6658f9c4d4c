// A message, or a question with its buttons.
#include <utility>

#include "framework/ui/widgets/message_dialog_component.h"
#include "game/forms/screens/shared/screen.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"
#include "library/types/text.h"

namespace game {

using framework::MessageDialogComponent;

namespace {

// Shows a text with buttons until one is decided, then pops itself with the decided index as its
// result. MakeDialog takes the captions as one string with tabs between them; the constructor
// splits it and fills the box, and OnUpdate polls the box. ShowMessage pushes such a dialog with a
// text alone.
class DialogScreen final : public Screen {
public:
    DialogScreen(const std::string& text, const std::string& buttons, int32_t selected) : Screen(TYPE_DIALOG) {
        MessageDialogComponent::Captions captions;
        // An empty string is not split, so the box then gets an empty caption list; "A\tB" gives
        // two captions.
        if (!buttons.empty()) captions = library::SplitAll(buttons, "\t");
        box_->SetText(text, std::move(captions));
        box_->SelectionIndex = selected;
    }

private:
    void OnInit() override { AddComponent(box_); }
    void OnUpdate() override {
        if (box_->DecidedIndex != -1) Pop(box_->DecidedIndex);
    }

    const std::shared_ptr<MessageDialogComponent> box_ = std::make_shared<MessageDialogComponent>("dialog");
};

}  // namespace

SubForm::Ptr SubForm::MakeDialog(const std::string& text, const std::string& buttons, int32_t defaultSelect) {
    return std::make_shared<DialogScreen>(text, buttons, defaultSelect);
}

void screens::ShowMessage(const std::string& text) { AppData::GetInstance().Push(SubForm::MakeDialog(text)); }

}  // namespace game
