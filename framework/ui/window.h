// The standard window: a frame with a title and a box in it, and the rows, buttons and bars that go into it. Nothing
// is kept; a form draws its window anew in every frame and lays its content out by the answer:
//
//     const WindowInfo window = Window::Draw2(g, Language::LT("住民"), {.taller = -40, .page = page_, .pages = pages});
//     window.DrawSelectBox(name, {window.Area.X, window.Area.Y}, window.Area.Width,
//                          {.active = row == select_, .touch = VfGameView::VALUE_SELECT | row});
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string_view>

#include "library/types/geometry/point.h"
#include "library/types/geometry/rect.h"

namespace library {
class Graphics;
class TouchOption;
}  // namespace library

namespace framework {

class ScrollComponent;
struct WindowInfo;
struct WindowShape;

class Window {
public:
    enum Flags : int32_t {
        Default = 0,
        HidePage = 1,  // no arrows
        HideWnd = 2,   // no frame, title or arrows
        HideBox = 4,
        HideAll = 7,
        LowPage = 16,           // for the caller's own use
        InvalidPageToKey = 32,  // the arrows press no keys
        InvalidTouchClose = 64  // a touch beside the window does not lead back
    };
    friend constexpr Flags operator|(Flags a, Flags b) { return Flags(int32_t{a} | int32_t{b}); }

    using Title = std::optional<std::string_view>;  // none: no title bar
    using Option = std::shared_ptr<library::TouchOption>;
    using TextRenderDelegate = std::function<void(library::Graphics& g, int32_t x, int32_t y, int32_t width)>;
    static constexpr int32_t NO_TOUCH = -1;  // in the place of a touch value

    // --- Windows ----------------------------------------------------------------------------------------------

    // With several pages there are arrows in the title. A touch beside the window presses the back key.
    static WindowInfo Draw(library::Graphics& g, Title title, const WindowShape& shape);
    // The margins are added to those of the usual window.
    static WindowInfo Draw2(library::Graphics& g, Title title, const WindowShape& shape);
    // What Draw would answer, in the coordinates of the view, for whoever has nothing to draw into.
    static WindowInfo Measure(Title title, const WindowShape& shape);

    static int32_t PageChange();  // by how many pages the player turns the current form's window in this frame

    // --- Their parts ------------------------------------------------------------------------------------------

    // The answer is the title bar; empty without one.
    static library::Rect DrawWindow(library::Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height,
                                    Title title);
    static void DrawBox(library::Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height);
    // A box of speech, with a tail towards the speaker unless that is inside.
    static void DrawTalk(library::Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height);
    static void DrawTalk(library::Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height,
                         const library::Point& fukiPosition);

    // Commands are buttons, selects are rows of a list; both are as high as the font. Grey (128, 128, 128) or red as
    // the present colour stays that of the text.
    struct Row {
        bool active = true;   // it has a bar
        bool cursor = true;   // an active one also has the finger
        int32_t margin = 10;  // beside the text of a row that is as wide as that
        int32_t touch = NO_TOUCH;
        Option option = nullptr;
    };
    // These two are as wide as the text and its margins; `top` is the middle of their upper edge.
    static library::Rect DrawCommand(library::Graphics& g, std::string_view text, const library::Point& top,
                                     const Row& row);
    static library::Rect DrawSelect(library::Graphics& g, std::string_view text, const library::Point& top,
                                    const Row& row);
    static library::Rect DrawCommandBox(library::Graphics& g, std::string_view text, const library::Point& corner,
                                        int32_t width, const Row& row);
    static library::Rect DrawCommandBox(library::Graphics& g, const TextRenderDelegate& render,
                                        const library::Point& corner, int32_t width, const Row& row);
    static library::Rect DrawSelectBox(library::Graphics& g, std::string_view text, const library::Point& corner,
                                       int32_t width, const Row& row);
    static library::Rect DrawSelectBox(library::Graphics& g, const TextRenderDelegate& render,
                                       const library::Point& corner, int32_t width, const Row& row);

    // --- Colours, which are those of the pictures -------------------------------------------------------------

    static uint32_t SelectBackColor();
    static uint32_t SelectTextColor();
    static uint32_t TextColor();  // in the box
    static uint32_t CommandBackColor();
    static uint32_t CommandTextColor();
    static uint32_t BorderColor();
    static uint32_t WindowTextColor();  // beside the box

    // --- Settings of all windows ------------------------------------------------------------------------------

    static inline int32_t ScrollExpand = 0;  // room for a scroll bar at the right
    static inline int32_t ScrollOffset = 0;  // moves the bar to the right
    static inline library::Point WindowOffset{0, 0};
    static inline int32_t DefaultSide = 8, DefaultHeader = 24, DefaultFooter = 21;  // of Draw2
    static inline bool PageToKey = true;  // the arrows also press the left and the right key

    static inline library::Rect LastFrame;  // of the window that was drawn last, in the view

    uint32_t TitleColor = 0;  // for the caller's own use
};

// What a window is to be like. It lies in the middle of the view.
struct WindowShape {
    static constexpr int32_t NARROW = -1;  // of Draw2: a header or a footer without a line of text

    int32_t width = 218, height = 186;         // the title bar adds to the height
    int32_t wider = 0, taller = 0;             // than that
    int32_t side = 0, header = 0, footer = 0;  // between frame and box
    int32_t page = 0, pages = 0;               // the title counts them; from two on it has arrows
    Window::Flags flags = Window::Default;
    library::Point offset{0, 0};  // from there
};

// Where a window and its parts came to lie.
struct WindowInfo {
    struct BoxInfo {
        int32_t Left = 0, Top = 0, Right = 0, Bottom = 0;

        int32_t Width() const { return Right - Left; }
        int32_t Height() const { return Bottom - Top; }
        void SetWidth(int32_t width) { Right = Left + width; }
        void SetHeight(int32_t height) { Bottom = Top + height; }
        operator library::Rect() const { return {Left, Top, Width(), Height()}; }
    };

    library::Graphics* g_ = nullptr;  // that it was drawn into, until the end of that frame
    int32_t Left = 0, Top = 0, Right = 0, Bottom = 0;
    library::Point Header;  // where a line above the box is centred
    library::Point Footer;  // where a line below it is
    library::Rect Title;
    library::Rect Area;  // of the content, inside the box
    BoxInfo Box;

    int32_t Width() const { return Right - Left; }
    int32_t Height() const { return Bottom - Top; }
    void SetWidth(int32_t width) { Right = Left + width; }
    void SetHeight(int32_t height) { Bottom = Top + height; }
    int32_t Center() const { return Left + Width() / 2; }

    // As those of Window.
    library::Rect DrawCommand(std::string_view text, const library::Point& top, const Window::Row& row) const;
    library::Rect DrawSelect(std::string_view text, const library::Point& top, const Window::Row& row) const;
    template <class Content>  // a text or a TextRenderDelegate
    library::Rect DrawCommandBox(const Content& content, const library::Point& corner, int32_t width,
                                 const Window::Row& row) const {
        return Window::DrawCommandBox(Target(), content, corner, width, row);
    }
    template <class Content>
    library::Rect DrawSelectBox(const Content& content, const library::Point& corner, int32_t width,
                                const Window::Row& row) const {
        return Window::DrawSelectBox(Target(), content, corner, width, row);
    }
    void DrawBox(int32_t x, int32_t y, int32_t width, int32_t height) const;
    void DrawTalk(int32_t x, int32_t y, int32_t width, int32_t height) const;
    void DrawTalk(int32_t x, int32_t y, int32_t width, int32_t height, const library::Point& fukiPosition) const;

    void SetTextColor(bool selected) const;
    // At the right side of the box. It belongs to the form that draws.
    ScrollComponent& DrawScrollBar(int32_t minimum, int32_t maximum, int32_t largeChange) const;

private:
    library::Graphics& Target() const;  // an error for a window that was only measured
};

}  // namespace framework
