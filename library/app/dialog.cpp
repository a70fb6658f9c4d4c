/*
 * Asks the player a question either with the platform's dialog, waiting for the answer, or with a
 * form inside the application that answers later through a callback. Config::GUI_DIALOG chooses
 * between them, in both ShowSelection and Show. Either way the answer reaches OpenPage, which
 * opens the page given in the text after a yes or an OK. The text and buttons must be set before
 * showing, since both ways read them at once.
 */
#include "library/app/dialog.h"

#include "library/app/canvas.h"
#include "library/app/screens/dialog_form.h"
#include "library/app/forms/form_manager_base.h"
#include "library/io/config.h"
#include "library/io/string_util.h"
#include "library/language/language.h"
#include "library/native/velmo_plugin.h"

namespace library {

Dialog::Dialog(int32_t type, std::string_view title) : type_(type), title_(Language::TranslateText(title)) {}

void Dialog::SetText(std::string_view text) {
    // "Hi\tpage\tmore" gives the message "Hi" and the page "page"; the rest is dropped. Without a
    // second tab the length comes out huge, and substr stops at the end. Translation sees the text
    // with its <br> still in place.
    const std::size_t end = text.find('\t');
    msg_ = StringUtil::Replace(Language::TranslateText(text.substr(0, end)), "<br>", "\n");
    url_ = end == std::string_view::npos ? "" : text.substr(end + 1, text.find('\t', end + 1) - end - 1);
}

std::string Dialog::GetLabels() const {
    std::string labels;
    for (const std::string& label : cmds_) labels += (labels.empty() ? "" : ",") + label;
    return labels;
}

int32_t Dialog::ShowSelection() const {
    if (!Config::GUI_DIALOG) return Ask();
    Start(nullptr);
    return DialogForm::RESULT_BACK;
}

void Dialog::Show(OnFinishMethod onFinishMethod) const {
    if (Config::GUI_DIALOG) return Start(std::move(onFinishMethod));
    const int32_t result = Ask();
    if (onFinishMethod) onFinishMethod(result);
}

// The key that closes it does nothing more.
int32_t Dialog::Ask() const {
    const int32_t result = VelmoPlugin::ShowDialog(type_, title_, msg_, GetLabels(), focus_);
    OpenPage(url_, result);
    Canvas::GetInstance().ClearKeyBuffer();
    return result;
}

void Dialog::Start(OnFinishMethod onFinishMethod) const {
    // The address is copied into the callback because the Dialog may be gone when the answer
    // comes.
    DialogForm::Start(type_, title_, msg_, GetLabels(), [onFinishMethod, url = url_](int32_t result) {
        if (onFinishMethod) onFinishMethod(result);
        OpenPage(url, result);
    });
}

void Dialog::OpenPage(const std::string& url, int32_t result) {
    if (!url.empty() && (result == BUTTON_YES || result == BUTTON_OK)) Canvas::OpenBrowser(url);
}

bool Dialog::IsOpen() {
    const FormManagerBase* const forms = FormManagerBase::FindInstance();
    for (int32_t i = 0; forms && i < forms->GetFormsNum(); ++i) {
        if (forms->GetForm(i)->IsMessageDialog()) return true;
    }
    return false;
}

}  // namespace library
