// The message box inside the application. Most callers want Dialog, which chooses how to ask.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "library/app/library_form_base.h"

namespace library {

class DialogForm : public LibraryFormBase {
public:
    // `type` as in Dialog; `cmds` are labels with commas between them, empty for the usual ones.
    DialogForm(int32_t type, std::string_view title, std::string_view message, std::string_view cmds = {},
               bool cmdsVertical = false);
    const char* ClassName() const override { return "DialogForm"; }
    bool IsMessageDialog() const override { return true; }

    static void Start(int32_t type, std::string_view title, std::string_view message, std::string_view cmds = {});
    static bool IsEnd();
    static int32_t GetResult();  // of the last one: −99 while it is open, −1 after the back key

    void SetDrawBG(bool draw);
    void ResizeWindow(int32_t windowW, int32_t windowH, int32_t lineSpace);
    void Decide();
    void Back();
};

}  // namespace library
