// The view as a surface, and how a touch area comes to be.
#include "framework/ui/view/vf_game_view.h"

#include <algorithm>
#include <utility>

#include "framework/core/forms/form_manager.h"
#include "framework/ui/view/touch_effect_manager.h"
#include "framework/ui/view/vf_game_pad.h"
#include "framework/world/world_component.h"
#include "library/app/application.h"
#include "library/graphics/graphics.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/media/seb.h"
#include "library/types/errors.h"
#include "library/types/jmath.h"
#include "library/types/scope_exit.h"

namespace framework {

using library::Config;
using library::Graphics;
using library::Point;
using library::Rect;
using library::RectF;
using library::ToInt;
using library::TouchComponent;
using library::TouchOption;

namespace {

// A mouse needs less room around what it hits than a finger.
constexpr bool IS_DESKTOP = Config::Platform() == Config::Platforms::x86;

// The index is read without its sign here, so an index of −1 counts as 65535 and sorts behind
// every real row.
int32_t IndexOf(const TouchComponent& area) { return area.value & 0xFFFF; }
int32_t BottomOf(const TouchComponent& area) { return area.y + area.height; }

// The picture of the controller's button that presses an area. Without an anchor it stands at the upper right.
void DrawPadButton(Graphics& g, const TouchOption::PadButton& button, const RectF& box) {
    // With several anchor bits set, right wins over centre and centre over left, while bottom wins
    // over middle. An anchor of only ANCHOR_BOTTOM therefore puts the button at the lower right.
    const int32_t anchor = button.anchor;
    float x = box.Right(), y = box.Y;
    if (!(anchor & Graphics::ANCHOR_RIGHT) && (anchor & (Graphics::ANCHOR_CENTER | Graphics::ANCHOR_LEFT))) {
        x = anchor & Graphics::ANCHOR_CENTER ? box.Center().X : box.X;
    }
    if (anchor & (Graphics::ANCHOR_BOTTOM | Graphics::ANCHOR_MIDDLE)) {
        y = anchor & Graphics::ANCHOR_BOTTOM ? box.Bottom() : box.Center().Y;
    }
    const Graphics::StretchArea* const stretch = Graphics::GetStretchArea();
    // Within a stretch area the horizontal scale is divided by the stretch's own, so the button
    // keeps its proportions. The pop after drawing hangs on the same condition; the two must stay
    // paired.
    if (stretch) g.PushMatrix(library::Matrix::Scale(1 / stretch->scale, 1));
    library::Joystick::ShowButton(g, button.button, x + static_cast<float>(button.x), y + static_cast<float>(button.y),
                                  button.scale);
    if (stretch) g.PopMatrix();
}

}  // namespace

// Add looks up every id in this table and throws for one that is missing, so a new ID_ constant
// needs a row here before an AddTouch can use it.
TouchTable VfGameView::MakeTouchTable() {
    constexpr int32_t BAR_LEFT = IS_DESKTOP ? 2 : 20;
    struct Kind {
        int32_t id;
        bool is_collision, is_limited;
        // In the order left, right, top, bottom, as Shape unpacks them. The margin widens the box
        // that was asked for; a negative number, like the −10 of ID_SLIST for fingers, pulls that
        // edge inwards.
        std::array<int32_t, 4> margin = {};
    };
    constexpr Kind KINDS[] = {
        {ID_DLGPAGE, true, true, {80, 80, 120, 20}},
        {ID_DLGCMD, true, true, {31, 31, 18, 18}},
        {ID_DLGSEL, true, true, {16, 16, 8, 8}},
        {ID_KEYCLICK, false, true},
        {ID_KEYPRESS, true, true},
        {ID_KEYDOWN, true, true},
        {ID_KEYUP, true, true},
        {ID_LIST, true, true, {240, 240, 10, 10}},
        {ID_SLIST, true, true, {80, IS_DESKTOP ? 5 : -10, 3, 3}},
        {ID_VSCROLLBAR, false, true, {BAR_LEFT, 40, 0, 0}},
        {ID_VSCROLLBTN, false, false},
        {ID_VSCROLLBAR2, false, true, {BAR_LEFT, 40, 0, 0}},
        {ID_VSCROLLBAR3, false, true, {BAR_LEFT, 40, 0, 0}},
        {ID_UNMARKER, false, true},
        {ID_CAMERA, false, true},
        {ID_ARROW, true, true},
        {ID_TRACKBAR, false, false},
        {ID_PLUS, true, true},
        {ID_MINUS, true, true},
        {ID_OVER, true, true},
        {ID_ARROWPRESS, true, true},
        {ID_ARROWPRESS_L, true, true},
        {ID_ARROWPRESS_R, true, true},
        {ID_PAGE_L, true, true},
        {ID_PAGE_R, true, true},
        {ID_NOTES, true, true},
        {ID_BUTTON, true, true},
        {ID_CHAT, true, true},
        {ID_SHARE_BUTTON, false, false, {5, 5, 5, 5}},
        {ID_APPLINK, false, false},
        {ID_TAB, true, true},
        {ID_BACK, false, false},
        {ID_SCROLLBG, true, true},
    };
    TouchTable table;
    for (const Kind& kind : KINDS) table.Regist({kind.id, kind.margin, kind.is_collision, kind.is_limited, {}});
    // The names follow the order of the VALUE_ constants, from 0x10000 to 0xF0000. CreateValue is
    // given no number, so a new kind belongs in the same place in both lists.
    for (const char* name :
         {"VALUE_KEY", "VALUE_SELECT", "VALUE_SELECT2", "VALUE_SELECT3", "VALUE_SCROLL", "VALUE_CATEGORY",
          "VALUE_QUALITY", "VALUE_GAMESPEED", "VALUE_BGM_VOLUME", "VALUE_SE_VOLUME", "VALUE_CURRENCY",
          "VALUE_ORIENTATION", "VALUE_PAGE", "VALUE_TAB", "VALUE_DUMMY"}) {
        table.CreateValue(name);
    }
    return table;
}

VfGameView::VfGameView() {
    instance_ = this;
    SetScaleRatio(library::IApplication::GetCurrentApp().GetScaleRatio());
    SetScrollComponent(ID_SCROLLBG, {ID_VSCROLLBAR, ID_VSCROLLBAR2, ID_VSCROLLBAR3});
}

VfGameView::~VfGameView() {
    // When a newer view has already taken the place, the end of the older one must not clear it.
    if (instance_ == this) instance_ = nullptr;
}

VfGameView& VfGameView::GetInstance() {
    if (!instance_) throw library::StateError("there is no game view yet");
    return *instance_;
}

void VfGameView::Load() { VfGamePad::Load(); }

int32_t VfGameView::GetSideSoftHeight() const {
    if (GetSoftKeyWidth() == 0) return 0;
    // The ratio of the two scales turns the pad's 39 units into the view's: with a pad at 200 and
    // a view at 100 that is 78, of which a side scale of 50 leaves 39. The 0.01 lifts a quotient
    // such as 77.9999 over the whole number before it is converted.
    const int32_t height = ToInt(VfGamePad::GetInstance().GetScaleRatio() * 39 / scaleRatio_ + 0.01f);
    return GetSideSoftScale() * height / 100;
}

VfTouchEffect& VfGameView::AddEffect(int32_t id, int32_t x, int32_t y, library::Seb* seb, int32_t frame,
                                     const Area* c) {
    return TouchEffectManager::GetInstance().AddEffect(*this, id, static_cast<float>(x), static_cast<float>(y), c,
                                                       {seb, frame, 0.75f, 0.75f});
}

// --- Drawing ------------------------------------------------------------------------------------------------

void VfGameView::Draw(Graphics& g) {
    FormManager& forms = FormManager::GetInstance();
    {
        // Runs when the inner block ends, also if a form throws. The developer's lines come after
        // it because they reckon in pixels and need the scale back at 100 and no clipping to the
        // view.
        const library::ScopeExit end([&, font = g.GetFont()] {
            g.SetFont(font);
            g.Scale(100);
            g.ClearRenderRect();
        });
        g.SetRenderRect(x_, y_, width_, height_);
        g.Scale(scaleRatio_);
        g.SetFont(font_);
        forms.Draw(g);
    }
    if (forms.IsPause() || forms.IsCapturing()) return;
    // The overlay's own draw calls are kept out of the log; the old setting comes back on leaving
    // the function.
    const bool was_logging = std::exchange(library::Log::IsLoggingDrawCall, false);
    const library::ScopeExit end([&] { library::Log::IsLoggingDrawCall = was_logging; });
    DrawDeveloperInfo(g);
}

// Where the view was touched last, the frame rate, and how near the camera is.
void VfGameView::DrawDeveloperInfo(Graphics& g) const {
    const VfGamePad& pad = VfGamePad::GetInstance();
    const RectF view = Rect(x_, y_, width_, height_);
    // The scale ratio is a percentage: at 200, a length of 50 units is 100 pixels.
    const auto to_pixels = [&](int32_t length) { return scaleRatio_ * static_cast<float>(length) / 100; };
    if (pad.IsTouchRangeVisible()) {
        const float x = view.X + to_pixels(lastTouchX), y = view.Y + to_pixels(lastTouchY);
        g.DrawLine(view.X, y, view.Right(), y, 1, Graphics::RED);
        g.DrawLine(x, view.Y, x, view.Bottom(), 1, Graphics::RED);
    }
    if (!Config::SHOW_FPS) return;

    // The size of the text follows the view: at a ratio of 180 a dot is one pixel, so the dark
    // plate behind the text is 14 pixels high.
    const float dot = scaleRatio_ / 100 / 1.8f;
    const library::Padding safe = IsBezelless() ? GetBezellessSafeArea() : library::Padding();
    const float left = view.X + to_pixels(safe.Left), top = view.Y + to_pixels(safe.Top);
    const auto draw = [&](const std::string& text, float x, float y, float width) {
        g.FillRect(left + x * dot, top + y * dot, width * dot, 14 * dot, Graphics::GetColorOfRGB(0, 0, 0, 128));
        g.PushFont(ToInt(12 * dot));
        g.DrawString(text, left + (x + 1) * dot, top + dot, Graphics::ANCHOR_DEFAULT, Graphics::WHITE);
        g.PopFont();
    };
    const FormManager& forms = FormManager::GetInstance();
    draw(std::to_string(forms.GetFps()), 0, 0, 15);
    // The zoom is shown only if the lowest form has a WorldComponent; a missing form and a missing
    // component both end as null and skip the line.
    const library::FormBase* const lowest = pad.ShowDebug() && !Config::PTW ? forms.GetDownForm() : nullptr;
    if (const auto* const world = lowest ? lowest->GetComponent<WorldComponent>() : nullptr) {
        draw("[" + std::to_string(world->Camera.Zoom()) + "%]", 18, 1, 38);
    }
}

// --- Touch areas --------------------------------------------------------------------------------------------

auto VfGameView::AddTouch(int32_t id, int32_t value, Option opt) -> Area* {
    constexpr int32_t RIM = 5;
    VfGameView& view = GetInstance();
    // In a view of 480 by 320 the box is 470 by 310 and begins at 5, 5. Margins from the table or
    // the option are still added to that by Shape.
    const Rect box(RIM, RIM, view.GetGameWidth() - 2 * RIM, view.GetGameHeight() - 2 * RIM);
    return view.Add(nullptr, {id, value, box, std::move(opt)});
}

auto VfGameView::AddTouch(Graphics& g, int32_t id, float x, float y, float w, float h, int32_t value, Option opt)
    -> Area* {
    return GetInstance().Add(&g, {id, value, {x, y, w, h}, std::move(opt)});
}

auto VfGameView::AddTouch(std::nullptr_t, int32_t id, float x, float y, float w, float h, int32_t value, Option opt)
    -> Area* {
    // Without a Graphics nothing is drawn, neither control nor cue, and the numbers are taken as
    // view units with no origin added.
    return GetInstance().Add(nullptr, {id, value, {x, y, w, h}, std::move(opt)});
}

auto VfGameView::AddTouch(Graphics& g, int32_t id, library::Image* img, const RectF& area, const Point& source,
                          int32_t value, Option opt) -> Area* {
    const auto box = static_cast<Rect>(area);
    // The picture is drawn before Add, so the cues that Add draws lie on top of it.
    g.DrawImage(img, area.X, area.Y, source.X, source.Y, box.Width, box.Height);
    Area* const added = GetInstance().Add(&g, {id, value, box, std::move(opt)});
    if (added) added->SetPaint(box.X + g.GetOriginX(), box.Y + g.GetOriginY());
    return added;
}

auto VfGameView::AddTouch(Graphics& g, int32_t id, float x, float y, int32_t value, Option opt) -> Area* {
    return AddTouch(g, id, x, y, *library::Seb::Empty(), 0, value, std::move(opt));
}

auto VfGameView::AddTouch(Graphics& g, int32_t id, float x, float y, const library::Seb& seb, int32_t frame,
                          int32_t value, Option opt) -> Area* {
    VfGameView& view = GetInstance();
    const Rect sprite = seb.GetBRect(frame);
    RectF box = sprite;
    box.X += x, box.Y += y;
    // The range test covers ID_ARROWPRESS, its two sided forms and both page ids, and relies on
    // those numbers staying consecutive.
    if (id == ID_DLGPAGE || id == ID_ARROW || (ID_ARROWPRESS <= id && id <= ID_PAGE_R)) {
        // An arrow is placed by the middle of its sprite: one that spans 0 to 20 moves an x of 100
        // to 110. PlaceArrow then draws it and its box replaces that of the sprite; the moved
        // point also becomes the paint position below.
        const library::PointF middle = sprite.Center();
        x += middle.X, y += middle.Y;
        box = view.PlaceArrow(g, id, x, y, frame, value);
    }
    Area* const area = view.Add(&g, {id, value, box, std::move(opt)});
    // Replaces the paint position that Add has set in the units of the drawing by one in view
    // units. With a drawing scale of 200, a view at 100, place 30 and origin 10 the result is 80.
    const auto to_view = [&](float place, int32_t origin) {
        return ToInt(g.GetScale() * (place + static_cast<float>(origin)) / view.scaleRatio_);
    };
    if (area) area->SetPaint(to_view(x, g.GetOriginX()), to_view(y, g.GetOriginY()), frame);
    return area;
}

void VfGameView::AddFlag(Option& opt, int32_t flag) {
    // Most areas come without an option, so one is made on demand; callers can set a flag without
    // asking first.
    if (!opt) opt = TouchOption::Create();
    opt->flag |= flag;
}

// Every AddTouch ends here. The order matters: controls and cues are drawn before the later exits,
// so a null result does not mean that nothing was drawn. Only then is the box moved by the origin,
// widened, clipped and converted to view units.
auto VfGameView::Add(Graphics* g, Request request) -> Area* {
    auto& [id, value, box, opt] = request;
    const TouchTable::TouchComponentData* const kind = Table().Find(id);
    if (!kind) throw library::ArgumentError("the view knows no touch area " + std::to_string(id));
    // These flags are set before any drawing because DrawCues reads them, and they guarantee that
    // a button or command has an option.
    if (id == ID_BUTTON) AddFlag(opt, TouchOption::FLAG_SAME_ID);
    if (id == ID_DLGCMD) AddFlag(opt, TouchOption::FLAG_SAME_ID | TouchOption::FLAG_TOUCH_LIGHT);
    // The request is passed by reference, so whatever the control changes in box or option holds
    // for the area that is added below.
    if (g) DrawControl(*g, request);
    if (opt && opt->Check(TouchOption::FLAG_CANCEL_COMPONENT)) return nullptr;
    if (value < 0 && Config::PRINT) {
        library::Log::Error("GameTouch._addTouch: valueの値が不正です(value=" + std::to_string(value) + ")");
        return nullptr;
    }

    // Without a Graphics the origin is zero and the scale is the view's own, which makes the
    // conversion factor further down exactly 1.
    const Point origin = g ? Point(g->GetOriginX(), g->GetOriginY()) : Point();
    const float scale = g ? g->GetScale() : scaleRatio_;
    const Point paint(ToInt(box.X + static_cast<float>(origin.X)), ToInt(box.Y + static_cast<float>(origin.Y)));
    if (g && opt) DrawCues(*g, request, paint);
    // Asked only after the cues, so they stay visible in a frame that takes no areas.
    if (!RegistTouch()) return nullptr;

    box.X += static_cast<float>(origin.X), box.Y += static_cast<float>(origin.Y);
    // A margin in the option replaces the one of the table entirely; the two are not added. Shape
    // may also set a flag in the option, so the option must not be moved away before this call.
    Edges edges = Shape(request, opt && opt->margin ? *opt->margin : kind->Margin);
    const bool is_free = (opt && opt->Check(TouchOption::FLAG_CANCEL_SCREEN_LIMIT)) || (g && g->IsStretchArea());
    if (kind->IsLimitedView && !is_free) {
        // The view's size is in pixels, the edges are in units of the drawing: 960 pixels at a
        // scale of 200 are 480 units. Clipping therefore has to happen before the factor is
        // applied.
        const auto to_units = [&](int32_t pixels) { return ToInt(static_cast<float>(pixels) * 100 / scale + 0.01f); };
        edges = {std::max(edges.left, 0), std::max(edges.top, 0), std::min(edges.right, to_units(width_)),
                 std::min(edges.bottom, to_units(height_))};
    }

    // From the units of the drawing to those of the view.
    const double factor = static_cast<double>(scale) / static_cast<double>(scaleRatio_);
    // With a drawing scale of 150 in a view at 100, edges from 20 to 60 become an x of 30 and a
    // width of 60.
    Area* const area = AddTouchComponent(id, ToInt(factor * edges.left), ToInt(factor * edges.top),
                                         ToInt(factor * (edges.right - edges.left)),
                                         ToInt(factor * (edges.bottom - edges.top)), value, std::move(opt));
    if (!area) return nullptr;
    area->SetPaint(paint.X, paint.Y);
    SplitOverlaps(*area, Table());
    return area;
}

// What the option shows of an area. The request is in the coordinates of `g`, `paint` from the corner of the view.
void VfGameView::DrawCues(Graphics& g, const Request& request, const Point& paint) {
    const auto& [id, value, box, opt] = request;
    const Rect drawn(paint.X, paint.Y, ToInt(box.Width), ToInt(box.Height));
    // The marker is only queued here and painted once all forms are drawn, so a form drawn later
    // cannot cover it.
    if (opt->Check(TouchOption::FLAG_MARKER) && CheckMarker(id, value) && !touch_) {
        AddDelayPaintBuffer(g, MarkerKinds::Rectangle, drawn);
    }
    // An area with value 0 pulses all the time, another only while it is not the current choice: a
    // row with VALUE_SELECT | 3 stops as soon as Get returns 3.
    const bool pulses = opt->Check(TouchOption::FLAG_TOUCH_F_RECT) && (value == 0 || Get(value) != (value & 0xFFFF));
    const bool has_outline = opt->Check(TouchOption::FLAG_TOUCH_RECT);
    const bool is_lit = opt->Check(TouchOption::FLAG_TOUCH_LIGHT) && CheckTouch(id, value);
    const bool has_button = opt->button && opt->button->button != library::Joystick::None;
    if (!pulses && !has_outline && !is_lit && !has_button) return;

    const TouchOption::Numbers& args = opt->args;
    const RectF whole(static_cast<float>(paint.X), static_cast<float>(paint.Y), box.Width, box.Height);
    // Four args or more give a different rectangle to light up, as x, y, width and height in the
    // coordinates of `g`. It serves the pulse and the touch light; the outline and the pad button
    // keep to the area itself.
    const RectF lit =
        args.size() >= 4 ? RectF(Rect(args[0] + g.GetOriginX(), args[1] + g.GetOriginY(), args[2], args[3])) : whole;
    // The rectangles above already contain the origin. It is set to zero for the drawing, or it
    // would be added twice, so they must be worked out before this line.
    g.PushOrigin(0, 0, false);
    const library::ScopeExit end([&] { g.PopOrigin(); });
    const auto fill = [&](uint32_t color, int32_t source, int32_t destination) {
        g.PushRenderMode(Graphics::OP_ADD, source, destination);
        g.FillRect(lit.X, lit.Y, lit.Width, lit.Height, color);
        g.PopRenderMode();
    };
    if (pulses) {
        // Half a sine wave over 45 pictures, 4 degrees each: picture 0 gives 0, picture 22 gives
        // 88 degrees and nearly the peak of 96, and after picture 44 it starts again near zero,
        // without a visible jump.
        const int32_t alpha = ToInt(library::JMath::Sin(library::JMath::ToRadians(loopFrame_ % 45 * 4)) * 96);
        fill(TOUCH_RECT_COLOR, alpha, 255 - alpha);
    }
    if (has_outline) {
        // Every 12 pictures the outline switches between its full size and one unit less on each
        // side, so a width of 40 turns into 38 and back.
        const int32_t step = loopFrame_ / 12 % 2;
        const RectF line = Rect(drawn.X + step, drawn.Y + step, drawn.Width - 2 * step, drawn.Height - 2 * step);
        g.DrawRect(line.X, line.Y, line.Width, line.Height, TOUCH_RECT_COLOR);
    }
    if (is_lit) fill(Graphics::WHITE, 64, 255);
    if (has_button) DrawPadButton(g, *opt->button, whole);
}

auto VfGameView::Shape(Request& request, const std::array<int32_t, 4>& margin) const -> Edges {
    auto& [id, value, box, opt] = request;
    const auto [left, right, top, bottom] = margin;
    // A row of ID_DLGSEL at 100, 50 with a size of 200 by 16 and margins of 16, 16, 8 and 8 gets
    // the edges 84, 42, 316 and 74.
    Edges edges = {ToInt(box.X - static_cast<float>(left)), ToInt(box.Y - static_cast<float>(top)),
                   ToInt(box.Right() + static_cast<float>(right)), ToInt(box.Bottom() + static_cast<float>(bottom))};
    // Read at the moment the row is added, so the bar that sets it has to come before its rows.
    if (id == ID_SLIST && addScrollMargin_) edges.right += 120;
    if ((IsScrollBar(id) || id == ID_TRACKBAR) && CheckFirstTouch(id, value)) {
        // What is being dragged keeps the finger, wherever that goes.
        AddFlag(opt, TouchOption::FLAG_TOP_PRIORITY);
        // A scroll bar that is dragged keeps its edges and relies on the priority alone; the track
        // bar also takes the whole view.
        if (id == ID_TRACKBAR) edges = {0, 0, GetGameWidth(), GetGameHeight()};
    } else if (IsScrollBar(id) && !IS_DESKTOP) {
        edges.top -= 20, edges.bottom += 20;
    } else if (id == ID_VSCROLLBTN) {
        // The button gives way to commands and choices it would overlap, but only those already
        // added. Index 1 lies below the list and ends where the other begins; index 0 lies above
        // and starts where the other ends. A lower button from 300 to 540 with a command at 400
        // stops at 400. Those from AddScrollButton do not pass through here.
        for (const auto& other : components_) {
            if ((other->id != ID_DLGCMD && other->id != ID_DLGSEL) ||
                !CheckHitRect(other->x, other->y, other->width, other->height, edges.left, edges.top,
                              edges.right - edges.left, edges.bottom - edges.top)) {
                continue;
            }
            if ((value & 0xFFFF) == 1) edges.bottom = other->y;
            if ((value & 0xFFFF) == 0) edges.top = BottomOf(*other);
        }
    }
    return edges;
}

// --- When all forms are drawn -------------------------------------------------------------------------------

void VfGameView::EndTouchRegist(Graphics& g) {
    // Needs all rows and the bar of this picture, so it cannot run while forms are still adding
    // areas.
    ShapeScrollList();
    // As the last area it is the first to hear of a touch, while the events of the others are still waiting.
    if (std::ranges::any_of(components_, [](const auto& area) { return area->Check(TouchOption::FLAG_MARKER); })) {
        AddTouchComponent(ID_UNMARKER, 0, 0, GetGameWidth(), GetGameHeight(), 0,
                          TouchOption::Create(TouchOption::FLAG_THROUGH));
    }
    DrawMarkers(g);
    // The remainder brings the counter back to 0 before the addition could overflow.
    loopFrame_ = (loopFrame_ + 1) % INT32_MAX;
    SurfaceBase::EndTouchRegist(g);
}

// The first and the last row of a list are easier to hit, and a finger that leaves the list over them moves it.
void VfGameView::ShapeScrollList() {
    constexpr int32_t REACH = 10, BAR_ROOM = 20, BELOW = 240;
    Area *bar = nullptr, *first = nullptr, *last = nullptr;
    for (const auto& area : components_) {
        // If there are several bars, the last one added counts. Rows are ranked by index, not by
        // place or order of arrival.
        if (IsScrollBar(area->id)) bar = area.get();
        if (area->id != ID_SLIST) continue;
        if (!first || IndexOf(*area) < IndexOf(*first)) first = area.get();
        if (!last || IndexOf(*area) > IndexOf(*last)) last = area.get();
    }
    // The args are all rows and visible rows; a bar without both gives neither buttons nor room.
    const bool has_bar = bar && bar->option && bar->option->args.size() >= 2;

    if (first) {
        // Kept as numbers because the loop below moves the very rows they come from. Comparing
        // with them also finds the neighbours in a list of several columns, which share the same
        // top or bottom.
        const int32_t top = first->y, bottom = BottomOf(*last);
        int32_t left = INT32_MAX, right = INT32_MIN;
        // A finger already on a scroll button keeps that button in the next picture, although it
        // no longer touches a row. The upper button has the bar's value, the lower one the same
        // value with bit 0 set.
        bool goes_up = has_bar && CheckTouch(ID_VSCROLLBTN, bar->value);
        bool goes_down = has_bar && CheckTouch(ID_VSCROLLBTN, bar->value | 1);
        for (const auto& row : components_) {
            const bool is_top = row->y == top, is_bottom = BottomOf(*row) == bottom;
            if (row->id != ID_SLIST || !(is_top || is_bottom)) continue;
            // A row at 100 with height 16 becomes 90 with height 26. If it is the only row, it is
            // both first and last and reaches a height of 36.
            if (is_top) row->y -= REACH, row->height += REACH;
            if (is_bottom) row->height += REACH;
            left = std::min(left, row->x), right = std::max(right, row->x + row->width);
            // The button appears only once the finger is on an outermost row, and on the side of
            // that row.
            if (CheckTouch(ID_SLIST, row->value)) goes_up |= is_top, goes_down |= is_bottom;
        }
        // Added after the loop, since components_ must not grow while it is walked. By now the
        // rows have their extra reach, so the upper button fills the space from the view's top to
        // the first row, and the lower one starts right below the last.
        if (has_bar && goes_up) AddScrollButton(*bar, 0, {left, 0, right - left, first->y});
        if (has_bar && goes_down) AddScrollButton(*bar, 1, {left, BottomOf(*last), right - left, BELOW});
    }

    // With args of 5 rows and 8 visible there is nothing to scroll; with 20 and 8 the bar stays as
    // it is.
    if (!has_bar || bar->option->args[1] < bar->option->args[0]) return;
    // All rows are seen: the bar gives its room to them.
    AddFlag(bar->option, TouchOption::FLAG_MIN_PRIORITY);
    // The bar moves by as much as the rows grow: a row 200 wide becomes 220, and the distance
    // between the two stays the same.
    bar->x += BAR_ROOM;
    for (const auto& row : components_) {
        if (row->id == ID_SLIST) row->width += BAR_ROOM;
    }
}

void VfGameView::AddScrollButton(const Area& bar, int32_t index, const Rect& box) {
    // The box is taken as view units, without margin or clipping. The bar's args go along so that
    // the button knows the row counts too, and the caller must make sure that the bar has an
    // option.
    Area* const button = AddTouchComponent(ID_VSCROLLBTN, box.X, box.Y, box.Width, box.Height, bar.value | index,
                                           TouchOption::Create(bar.option->args, TouchOption::FLAG_MAX_PRIORITY));
    if (button) button->component = bar.component;  // which has the list's place
}

}  // namespace framework
