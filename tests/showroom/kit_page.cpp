#include "tests/showroom/kit_page.h"

#include <utility>

#include "framework/core/form_manager.h"
#include "tests/showroom/application_page.h"
#include "tests/showroom/kit_application.h"
#include "tests/showroom/palette.h"

namespace showroom {

namespace {

using framework::FormManager;
using MakeForm = std::function<std::shared_ptr<framework::VfFormBase>()>;

class KitPage : public ApplicationPage {
public:
    KitPage(MakeForm make, bool debug)
        : ApplicationPage([debug](const PagePlace&) { return std::make_unique<KitApplication>(debug); }),
          make_(std::move(make)) {
        FormManager::GetInstance().Push(make_());
    }

    bool FillsWindow() const override { return FormManager::GetInstance().GetFormsNum() != 1; }
    bool TakesKeys() const override { return FillsWindow(); }
    void DrawWindow() override { Program().OnDraw(); }

    void Update(const Pointer& pointer) override {
        if (FillsWindow()) return ApplicationPage::Update(pointer);
        // Not before the press has ended, which the form would take for its own.
        if (pointer.pressed) isAsked_ = 0 <= pointer.y && pointer.y < height_;
        if (!pointer.held && std::exchange(isAsked_, false)) FormManager::GetInstance().Push(make_());
    }

    void Draw(Sheet& sheet, Box page) override {
        height_ = page.height;
        sheet.LabelCentred("タッチすると もう一度ひらきます  Touch to open it again", page, INK);
    }

private:
    const MakeForm make_;
    float height_ = 0;
    bool isAsked_ = false;
};

}  // namespace

std::unique_ptr<Page> MakeKitPage(MakeForm make, bool debug) {
    return std::make_unique<KitPage>(std::move(make), debug);
}

}  // namespace showroom
