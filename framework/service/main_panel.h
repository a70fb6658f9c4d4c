// Asks for a name or a code, and again until the answer can be used.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "library/app/canvas.h"
#include "library/native/fep_panel.h"

namespace framework {

class MainPanel : public library::FepPanel {
public:
    using Result = std::optional<std::string>;  // none when the player went back
    using OnFinishMethod = std::function<void(const Result& result)>;

    // `maxLength` counts half-width characters as 1 and others as 2; up to 3 it counts characters. Other
    // modes than Kana trim the answer and leave its end mark away. Panels live in a shared_ptr.
    MainPanel(const std::string& label, const std::string& defaultText, int32_t maxLength,
              InputMode inputMode = InputMode::Kana, const std::string& itemName = "名前");

    void Show(OnFinishMethod onFinishMethod);
    Result Show();  // waits for the answer

    static int32_t GetStringWidth(const std::string& text);  // pixels
    static bool IsSupportsLanguage();                        // one console cannot show Thai on its panel

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    void ReStart() { Start(); }
    void SetProhibition(std::u32string words) { prohibition_ = std::move(words); }
    void SetItemName(const std::string& itemName) { itemName_ = itemName; }
    void SetEndMark(bool endMark) { endMark_ = endMark; }
    void SetTrim(bool trim) { trim_ = trim; }

protected:
    void OnButton(PanelButton button) override;

private:
    std::string FitDefaultText(const std::string& text) const;
    bool IsTooLong(const std::string& text) const;
    std::optional<std::string> FindFault(const std::string& text) const;  // the message for the player
    void Accept(const std::string& text);
    void Finish(const Result& result);

    library::Canvas::SoftLabels softLabels_;  // as they were below
    OnFinishMethod onFinishMethod_;
    int32_t maxLength_;
    int32_t maxWidth_;  // pixels
    std::u32string prohibition_ = U"/|<>";
    std::string itemName_;
    bool endMark_;
    bool trim_;
    bool waits_ = false;  // the caller of Show does
    bool end_ = false;
    Result result_;
    std::string originalText_;
    std::string defaultText_;  // as the text box shows it
};

}  // namespace framework
