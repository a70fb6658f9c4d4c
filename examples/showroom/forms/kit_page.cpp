/*
 * Puts a form of the framework on the FormManager's stack and leaves drawing and updating to the
 * application while that form is there. Once a KitFloor is the one form left, the page shrinks to
 * a line of text, and a press inside it opens a fresh form from the same maker. Opening either
 * pushes onto the stack or replaces the current form, as was settled when the page was made.
 */
#include "examples/showroom/forms/kit_page.h"

#include <utility>

#include "framework/core/forms/form_manager.h"
#include "examples/showroom/forms/application_page.h"
#include "examples/showroom/forms/kit_application.h"
#include "examples/showroom/palette.h"

namespace showroom {

namespace {

using framework::FormManager;
using MakeForm = std::function<std::shared_ptr<framework::VfFormBase>()>;

class KitPage : public ApplicationPage {
public:
    KitPage(MakeForm make, bool debug, bool alone)
        : ApplicationPage([debug](const PagePlace&) { return std::make_unique<KitApplication>(debug); }),
          make_(std::move(make)),
          alone_(alone) {
        Open();
    }

    bool FillsWindow() const override {
        const FormManager& forms = FormManager::GetInstance();
        // The number alone cannot tell that the exhibit has ended, since a form opened alone also
        // counts one; so the type of the top form is asked too.
        return forms.GetFormsNum() != 1 || !dynamic_cast<KitFloor*>(forms.GetTopForm());
    }
    bool TakesKeys() const override { return FillsWindow(); }
    void DrawWindow() override { Program().OnDraw(); }

    void Update(const Pointer& pointer) override {
        if (FillsWindow()) return ApplicationPage::Update(pointer);
        // Not before the press has ended, which the form would take for its own.
        if (pointer.pressed) isAsked_ = 0 <= pointer.y && pointer.y < height_;
        // The exchange clears the request as it reads it, so one press opens one form.
        if (!pointer.held && std::exchange(isAsked_, false)) Open();
    }

    void Draw(Sheet& sheet, Box page) override {
        height_ = page.height;
        sheet.LabelCentred("タッチすると もう一度ひらきます  Touch to open it again", page, INK);
    }

private:
    void Open() const {
        if (alone_) {
            FormManager::GetInstance().ChangeCurrentForm(make_());
        } else {
            FormManager::GetInstance().Push(make_());
        }
    }

    const MakeForm make_;
    const bool alone_;
    float height_ = 0;
    bool isAsked_ = false;
};

}  // namespace

std::unique_ptr<Page> MakeKitPage(MakeForm make, bool debug) {
    return std::make_unique<KitPage>(std::move(make), debug, false);
}

std::unique_ptr<Page> MakeMainKitPage(MakeForm make) { return std::make_unique<KitPage>(std::move(make), false, true); }

bool LeaveMainKitPage() { return FormManager::GetInstance().ChangeCurrentForm(std::make_shared<KitFloor>()); }

}  // namespace showroom
