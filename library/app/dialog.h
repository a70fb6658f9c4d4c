// A question or a note that the player must answer:
//
//     Dialog dialog(Dialog::DIALOG_YESNO, "確認");
//     dialog.SetText("ゲームを終了します");
//     if (dialog.ShowSelection() == Dialog::BUTTON_YES) …
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace library {

class Dialog {
public:
    static constexpr int32_t DIALOG_INFO = 0;
    static constexpr int32_t DIALOG_WARNING = 1;
    static constexpr int32_t DIALOG_ERROR = 2;
    static constexpr int32_t DIALOG_YESNO = 3;
    static constexpr int32_t DIALOG_YESNOCANCEL = 4;

    static constexpr int32_t BUTTON_OK = 1;
    static constexpr int32_t BUTTON_CANCEL = 2;
    static constexpr int32_t BUTTON_YES = 4;
    static constexpr int32_t BUTTON_NO = 8;

    using OnFinishMethod = std::function<void(int32_t result)>;

    Dialog(int32_t type, std::string_view title);
    // Translated. What follows a tab is the address of a page, opened when the player agrees.
    void SetText(std::string_view text);
    void SetButtons(std::vector<std::string> labels) { cmds_ = std::move(labels); }  // in place of the usual ones
    void SetFocus(int32_t button) { focus_ = button; }  // that the decide key presses; else the first

    // Waits for the answer, also on the main thread, and returns the button. With Config::GUI_DIALOG it
    // returns −1 at once.
    int32_t ShowSelection() const;
    int32_t Show() const { return ShowSelection(); }
    void Show(OnFinishMethod onFinishMethod) const;  // tells the answer later, or before it returns

    static bool IsOpen();  // one shows inside the application

private:
    std::string GetLabels() const;
    int32_t Ask() const;
    void Start(OnFinishMethod onFinishMethod) const;
    static void OpenPage(const std::string& url, int32_t result);

    int32_t type_, focus_ = 0;
    std::string title_, msg_, url_;
    std::vector<std::string> cmds_;
};

}  // namespace library
