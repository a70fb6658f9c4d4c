/*
 * Keeps the stop flag and reports a failed start. The calling thread only waits: the dialog is
 * started and asked for its end through RunOnUiThread, with a pause between the questions.
 */
#include "library/app/platforms/xbox_manager.h"

#include <array>
#include <charconv>
#include <string>

#include "library/app/application.h"
#include "library/app/screens/dialog_form.h"
#include "library/app/forms/form_manager_base.h"
#include "library/io/config.h"
#include "library/io/system/jthread.h"
#include "library/language/language.h"

namespace library {

void XboxManager::Finish() {
    // In the editor the flag is left alone, so IsStopped stays false there.
    if (!Config::NEXA_EDITOR) stopExecution_ = true;
}

void XboxManager::ShowErrorDialog(std::string_view title, int32_t code) {
    constexpr int64_t PAUSE = 50, REST = 1000;  // milliseconds
    // Eight digits hold any 32-bit value in base 16, and the cast avoids a minus sign: -1 becomes
    // ffffffff. to_chars writes no terminator, so the returned end bounds the text.
    std::array<char, 8> digits;
    char* const end = std::to_chars(digits.data(), digits.data() + digits.size(), static_cast<uint32_t>(code), 16).ptr;
    const std::string head = std::string(title) + " " + std::string(digits.data(), end);
    IApplication::RunOnUiThread([&] {
        const bool is_japanese = Language::Japanese();
        DialogForm::Start(0, head, is_japanese ? "起動に失敗しました" : "Startup failed.",
                          is_japanese ? "再試行" : "Retry");
    });
    while (!IApplication::RunOnUiThread([] { return DialogForm::IsEnd(); })) JThread::Sleep(PAUSE);
    JThread::Sleep(REST);
}

}  // namespace library
