/*
 * Runs a request on a worker thread and brings its outcome back to the main loop. Init starts the
 * worker on a Work block that both sides hold, Update polls that block's flag, and once it is set
 * the form pops and calls either ShowError or the result method.
 */
#include "framework/service/http_form.h"

#include <utility>

#include "framework/ui/view/vf_game_view.h"
#include "library/app/application.h"
#include "library/app/dialog.h"
#include "library/graphics/graphics.h"
#include "library/io/log.h"
#include "library/io/system/jthread.h"
#include "library/media/dedazive.h"
#include "library/online/transport/http.h"

namespace framework {

void ShowErrorDialog(const std::string& text) {
    library::Dialog dialog(library::Dialog::DIALOG_ERROR, "ｴﾗｰ");
    dialog.SetText(text);
    dialog.Show([](int32_t) {});
}

HttpForm::HttpForm(HttpMethod connectMethod, HttpMethod resultMethod, int32_t id)
    : VfFormBase(id, FormStyles::Dialog),
      ShowError(ShowErrorDialog),
      connectMethod_(std::move(connectMethod)),
      resultMethod_(std::move(resultMethod)) {}

bool HttpForm::Init() {
    work_ = std::make_shared<Work>();
    // Captures copies of the shared pointer and the method rather than `this`, so the worker has
    // valid data even after the form is destroyed.
    library::JThread([work = work_, connect = connectMethod_] {
        try {
            if (connect) connect(work->data);
            work->data.Succeed = true;
        } catch (const std::exception& error) {
            library::Log::Info("HttpForm", error);
            work->data.Error = library::Http::PopErrorText();
            if (work->data.Error.empty()) work->data.Error = "通信エラーが発生しました";
            work->data.Exception = std::current_exception();
        }
        // Set last: the atomic store publishes `data` to the main thread, which reads it only
        // after seeing true.
        work->has_ended = true;
    }).Start();
    return true;
}

bool HttpForm::Update() {
    if (!work_->has_ended) return true;
    Pop();
    // With ProcessError off, a failure goes to the result method too, which must then look at
    // Succeed itself.
    if (!work_->data.Succeed && ProcessError) {
        ShowError(work_->data.Error);
    } else if (resultMethod_) {
        resultMethod_(work_->data);
    }
    return true;
}

void HttpForm::DrawConnect(library::Graphics& g) {
    constexpr std::string_view WORD = "Transmission";
    const VfGameView& view = VfGameView::GetInstance();
    const int32_t x = view.GetGameWidth() / 2, y = view.GetGameHeight() / 2;
    g.PushOrigin(0, 0, false);
    library::Dedazive::DrawConnectingAnim(g, x, y, true);
    g.PushFont(10);
    g.SetColor(255, 255, 255);
    // Adds a dot every 4 frames: none in frames 0 to 3, three in 12 to 15, none again from 16.
    const auto dots = static_cast<std::size_t>(library::IApplication::TotalFrames() / 4 % 4);
    // Centred by the width of the bare word, so the text does not shift as dots come and go.
    g.DrawString(std::string(WORD) + std::string(dots, '.'), x - g.GetFont().StringWidth(WORD) / 2 - 7, y - 42);
    g.PopFont();
    g.PopOrigin();
}

}  // namespace framework
