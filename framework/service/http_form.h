// Does one piece of work with a server on a worker, under a turning sign; then it closes and tells the outcome.
#pragma once

#include <atomic>
#include <exception>
#include <functional>
#include <map>
#include <string>

#include "framework/core/forms/vf_form_base.h"

namespace framework {

class HttpForm : public VfFormBase {
public:
    static constexpr int32_t FORMID_HTTP = 909;

    struct ResultData {
        bool Succeed = false;
        std::string Error;  // for the player
        std::exception_ptr Exception;
        std::map<std::string, std::string> Values;  // from the one method for the other
    };
    using HttpMethod = std::function<void(ResultData& data)>;

    // The first runs on the worker, the second on the main thread. Either may be empty.
    HttpForm(HttpMethod connectMethod, HttpMethod resultMethod, int32_t id = FORMID_HTTP);
    const char* ClassName() const override { return "HttpForm"; }

    bool Init() override;
    bool Update() override;
    void Draw(library::Graphics& g) override { DrawConnect(g); }
    static void DrawConnect(library::Graphics& g);

    bool ProcessError = true;  // a failure is shown to the player, and the result method hears nothing of it
    std::function<void(const std::string& text)> ShowError;  // in a dialog of the device, unless it is replaced

private:
    struct Work {  // the worker may outlive the form
        ResultData data;
        std::atomic<bool> has_ended = false;
    };

    HttpMethod connectMethod_, resultMethod_;
    std::shared_ptr<Work> work_;
};

void ShowErrorDialog(const std::string& text);

}  // namespace framework
