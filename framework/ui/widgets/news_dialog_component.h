// A window with a long text in pages. The arrows turn them round and round; the decide key and a tap go on to the end.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "framework/ui/widgets/component_base.h"
#include "framework/ui/window.h"

namespace library {
class TextLayout;
}

namespace framework {

class NewsDialogComponent : public ComponentBase {
public:
    static inline library::Size DefaultWindowSize{180, 166};
    static inline int32_t NEWS_LINES = 6;  // of a page

    explicit NewsDialogComponent(std::string name);
    ~NewsDialogComponent() override;
    const char* ClassName() const override { return "NewsDialogComponent"; }

    void SetText(std::string text) { Text = std::move(text); }  // before it is first drawn
    bool IsFinished() const { return finished_; }

    std::string Title = "メッセージ";
    std::string Text;
    int32_t HeaderSize = 26, FooterSize = 8;
    bool ShowButtons = true;           // for the owner
    framework::WindowInfo WindowInfo;  // as it was drawn last

protected:
    void OnDraw(library::Graphics& g, float x, float y, float width, float height) override;
    void OnUpdate() override;

private:
    void LayOut(int32_t width);

    std::unique_ptr<library::TextLayout> textLay_;
    int32_t page_ = 0, pagesNum_ = 0;
    bool finished_ = false;
};

}  // namespace framework
