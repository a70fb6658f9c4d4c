// The way to an install bonus: the list of the maker's apps in the browser, and then the day's bonus from the server.
#pragma once

#include <memory>
#include <string>

#include "game/forms/parts/my_form_base.h"
#include "library/online/web_box.h"

namespace game {

class InstallForm : public MyFormBase {
public:
    using Label = framework::VfSoftLabel;
    static constexpr int32_t FORMID_INSTALL_BONUS = 905;
    static constexpr Setting TYPE_INSTALL_BONUS{0, "TYPE_INSTALL_BONUS", Label::NONE, Label::MODORU};  // begins it
    static constexpr Setting TYPE_WEB_VIEW{1, "TYPE_WEB_VIEW", Label::NONE, Label::MODORU};
    static constexpr Setting TYPE_NO_INSTALL{2, "TYPE_NO_INSTALL", Label::NONE,
                                             Label::NONE};                                   // the companion app's page
    static constexpr Setting TYPE_BOOT_WAIT{3, "TYPE_BOOT_WAIT", Label::NONE, Label::NONE};  // fetches the bonus

    // `arg` is the address of a web view, or the one-time code with which the bonus is fetched.
    explicit InstallForm(const Setting& type, std::string arg = "");
    const char* ClassName() const override { return "InstallForm"; }
    bool Update() override;

private:
    void AskForCode();
    void ShowPage();
    void AskForBonus();
    void Post(const std::string& script, std::function<void(const std::string& reply)> then);

    const std::string arg_;
    std::unique_ptr<library::WebBox> web_;
    bool has_begun_ = false;
};

}  // namespace game
