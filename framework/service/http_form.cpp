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

HttpForm::HttpForm(HttpMethod connectMethod, HttpMethod resultMethod)
    : VfFormBase(FORMID_HTTP, FormStyles::Dialog),
      ShowError(ShowErrorDialog),
      connectMethod_(std::move(connectMethod)),
      resultMethod_(std::move(resultMethod)) {}

bool HttpForm::Init() {
    work_ = std::make_shared<Work>();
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
        work->has_ended = true;
    }).Start();
    return true;
}

bool HttpForm::Update() {
    if (!work_->has_ended) return true;
    Pop();
    if (!work_->data.Succeed && ProcessError) {
        ShowError(work_->data.Error);
    } else if (resultMethod_) {
        resultMethod_(work_->data);
    }
    return true;
}

void HttpForm::DrawConnect(library::Graphics& g) { library::Dedazive::DrawConnectingAnim(g, true); }

}  // namespace framework
