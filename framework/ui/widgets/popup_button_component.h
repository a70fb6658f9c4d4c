// A row of large buttons that rise from the bottom of its area, one after the other. A row that is wider than the view
// can be swiped.
#pragma once

#include <any>
#include <cstdint>
#include <deque>
#include <memory>
#include <string>

#include "framework/ui/widgets/component_base.h"
#include "library/media/text_contents.h"
#include "library/types/geometry/rect.h"

namespace framework {

class SwipeComponent;

class PopupButtonComponent : public ComponentBase {
public:
    enum class States : int32_t { Hide, Open, Close, Show };

    struct ButtonModel {
        int32_t Id;
        library::TextContents Text;
        int32_t Image;  // a frame of the sprite set
    };

    class Button {
    public:
        Button(PopupButtonComponent& parent, int32_t id) : Id(id), parent_(&parent) {}

        const ButtonModel* Model() const;  // null: the id is that of a frame
        int32_t Image() const { return Model() ? Model()->Image : Id; }
        bool Enable() const { return enable_; }
        void SetEnable(bool enable);

        int32_t Id;
        int32_t Frame = 0, Value = 0;  // the owner's

    private:
        PopupButtonComponent* parent_;
        bool enable_ = true;
    };

    static void InitClass();                                           // no models yet
    static int32_t Regist(library::TextContents text, int32_t image);  // a model; their ids count from 0
    static inline int32_t TOUCH_BACK = -1;

    explicit PopupButtonComponent(std::string name, std::any option = {});
    const char* ClassName() const override { return "PopupButtonComponent"; }

    Button& Add(int32_t id);
    void Clear();
    std::deque<Button>& Buttons() { return buttons_; }
    int32_t Count() const { return static_cast<int32_t>(buttons_.size()); }

    void Open(bool skip = false);  // skip: at once
    void Close(bool skip = false);
    States State() const;

    Button* DecidedButton();  // null: none
    void CancelDecide() { DecidedIndex = -1; }

    int32_t DecidedIndex = -1;
    library::Point TextOffset{8, 7};
    bool AutoClose = false;  // by a touch beside the buttons

protected:
    virtual void OnItemRender(library::Graphics& /*g*/, int32_t /*x*/, int32_t /*y*/, int32_t /*width*/,
                              int32_t /*height*/, Button& /*button*/) {}  // on top of it
    virtual bool OnDecided(Button& /*button*/) { return false; }          // true: the row closes

    void OnDraw(library::Graphics& g, float x, float y, float width, float height) override;

private:
    static constexpr int64_t OPEN_TIME = 650, CLOSE_TIME = 350;  // ms
    static constexpr int64_t SHIFT_TIME = 50;                    // from one button to the next

    void SetOpen(bool open);
    void MakeRow(int32_t margin);
    void AddToRow(const Button& button);
    void DropRow();
    void LiftButtons();
    void DrawButton(library::Graphics& g, const library::Rect& area, Button& button);
    void OnTouchBack(const library::TouchEvent& event);

    std::deque<Button> buttons_;
    std::shared_ptr<SwipeComponent> swipeBox_;  // while it is seen
    bool open_ = false;
    int64_t lastTime_ = 0;
    int64_t openTime_ = 0;  // runs backwards while it closes
};

}  // namespace framework
