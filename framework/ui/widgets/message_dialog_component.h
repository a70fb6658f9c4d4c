// A window with a message above a row of buttons; it grows until its text can be read. The owner looks at
// DecidedIndex in every update. The back key pops the owner's form.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "framework/ui/widgets/component_base.h"
#include "framework/ui/window.h"

namespace library {
class TextLayout;
}

namespace framework {

class MessageDialogComponent : public ComponentBase {
public:
    using Captions = std::optional<std::vector<std::string>>;  // none: "了解"
    static inline library::Size DefaultWindowSize{217, 104};   // the smallest

    explicit MessageDialogComponent(std::string name);
    ~MessageDialogComponent() override;
    const char* ClassName() const override { return "MessageDialogComponent"; }

    // The first button is selected, whatever the index; set SelectionIndex afterwards for another.
    void SetText(std::string text, Captions buttons = {}, int32_t selectionIndex = 0);
    void SetButton(Captions buttons, int32_t selectionIndex = 0);

    std::string Title = "メッセージ";
    std::string Text;
    std::vector<std::string> Buttons;
    int32_t SelectionIndex = 0;
    int32_t DecidedIndex = -1;  // until the player has answered
    int32_t HeaderSize = 8, FooterSize = 27;
    bool ShowButtons = true;           // else it is a notice that cannot be answered
    bool AutoScaleFont = true;         // from the next SetText on
    framework::WindowInfo WindowInfo;  // as it was drawn last

protected:
    void OnDraw(library::Graphics& g, float x, float y, float width, float height) override;
    void OnUpdate() override;
    library::TouchValue GetTouchValue(int32_t type, int32_t index) override;
    bool SetTouchValue(int32_t type, int32_t value) override;

private:
    int32_t GetButtonCount() const { return static_cast<int32_t>(Buttons.size()); }
    void DrawButtons(library::Graphics& g) const;

    std::unique_ptr<library::TextLayout> textLay_;
};

}  // namespace framework
