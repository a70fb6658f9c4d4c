// How to play, page by page. The last page tells about the game itself; its text only makes room.
//
//     form.SetEngine(std::make_shared<VfManualFormEngine>(pages));
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "framework/core/forms/form_engine.h"
#include "framework/ui/window.h"
#include "library/media/text_layout.h"

namespace framework {

class VfManualFormEngine : public FormEngine {
public:
    explicit VfManualFormEngine(std::vector<std::string> manual);  // one page or more, else an ArgumentError

    bool IsLastPage() const { return page_ + 1 == PageCount(); }
    const WindowInfo& WndInfo() const { return wndInfo_; }  // as it was drawn last

    // Of the window. They hold when they are set before the form begins.
    int32_t Width, Height = 170;
    int32_t LineSpace;

    void PostInit() override;
    void PostUpdate() override;
    bool PreDraw(library::Graphics& g) override;

private:
    int32_t PageCount() const { return static_cast<int32_t>(manual_.size()); }
    void ShowPage();

    std::vector<std::string> manual_;
    int32_t page_ = 0;
    library::TextLayout textLay_;
    WindowInfo wndInfo_{};
};

}  // namespace framework
