// Touch areas as the game has them, in an application of their own: a map to drag, throw and pinch behind
// everything, a list that scrolls and is cut off, cards that overlap, and a corner at another scale.

#include <algorithm>
#include <array>
#include <cmath>
#include <deque>
#include <optional>
#include <string>

#include "engine/host.h"
#include "library/app/canvas.h"
#include "library/app/forms/form_base.h"
#include "library/app/forms/form_manager_base.h"
#include "library/app/touch/surface_base.h"
#include "library/app/touch/surface_manager_base.h"
#include "library/graphics/graphics.h"
#include "examples/showroom/forms/application_page.h"
#include "examples/showroom/palette.h"

namespace showroom {

namespace {

using library::Canvas;
using library::Graphics;
using library::SurfaceBase;
using library::TouchEvent;
using library::TouchOption;

// Lays touch areas over one another and shows which of them receive which events. HandsForm draws
// town, list, cards and notes, and in the same pass registers an area for what can be touched,
// marked with an Area and a value. HandsView and Corner hand their events to HandsForm::Touch,
// which sorts them by Area into the town, the scroll position, the selection or the counters.
// HandsApplication makes the form before the surfaces, because both keep a reference to it. The
// order of Area also indexes the names in Note, so the two must change together.
enum Area : int32_t { MAP, LIST, ROW, BAR, TRACK, CARD, CORNER };
constexpr int32_t SCROLL = 0x10000;  // the touch value of the list: its first row

// --- The town -------------------------------------------------------------------------------------------------

class Town {
public:
    void Touch(const TouchEvent& event) {
        switch (event.type) {
        // Clearing the speed is enough to stop a thrown map: is_thrown_ may stay set, but Update
        // then moves it by nothing.
        case TouchEvent::TYPE_DOWN: speed_x_ = speed_y_ = 0; break;
        case TouchEvent::TYPE_GRID_DRAG:
            Move(static_cast<float>(event.dx), static_cast<float>(event.dy));
            // The last step of the drag is kept as the speed of a throw. Until the finger lifts,
            // is_thrown_ stays false, so Update does not move the map a second time.
            speed_x_ = static_cast<float>(event.dx), speed_y_ = static_cast<float>(event.dy);
            is_thrown_ = false;
            break;
        // A touch without a drag comes here with speed 0, and the map stays where it is.
        case TouchEvent::TYPE_UP: is_thrown_ = true; break;
        case TouchEvent::TYPE_PINCH: Zoom(event.pinch); break;
        default: break;
        }
    }
    void Update() {
        if (!is_thrown_) return;
        Move(speed_x_, speed_y_);
        // The speed shrinks at each update and is never set to zero here. A last step of 10 moves
        // the map by 10, 8.5, 7.2 and so on, less than 67 in all.
        speed_x_ *= 0.85f, speed_y_ *= 0.85f;
    }
    void Draw(Graphics& g, float width, float height) const {
        constexpr std::array<uint32_t, 5> ROOFS = {VERMILION, TILE, GOLD, JADE_LIGHT, ROSE};
        const float block = 26 * zoom_, road = 5 * zoom_;
        g.FillRect(0, 0, width, height, SAND);
        // Only blocks that reach into the view are drawn, starting with the one cut by the left or
        // upper edge. The floor matters left of the origin: at x_ = -10 and a block of 26 it gives
        // -1, where a plain cast would give 0 and leave a gap of 10.
        const int first_x = static_cast<int>(std::floor(x_ / block)),
                  first_y = static_cast<int>(std::floor(y_ / block));
        for (int row = first_y; static_cast<float>(row) * block - y_ < height; ++row) {
            for (int column = first_x; static_cast<float>(column) * block - x_ < width; ++column) {
                const float left = static_cast<float>(column) * block - x_, top = static_cast<float>(row) * block - y_;
                // The look of a block is computed from its column and row, so the town has no edge
                // and needs no stored map, and a block looks the same when it comes back into
                // view. The unsigned casts let negative positions wrap around in a defined way.
                const uint32_t kind =
                    (static_cast<uint32_t>(column) * 2654435761u ^ static_cast<uint32_t>(row) * 40503u) >> 7;
                const float size = block - road;
                g.FillRect(left, top, size, size, kind % 4 == 0 ? LEAF : EARTH);
                // One remainder in four is a green without a house. As 4 and 5 share no divisor,
                // the houses can still get all five roofs.
                if (kind % 4 == 0) continue;
                g.FillRect(left + size * 0.2f, top + size * 0.2f, size * 0.6f, size * 0.6f, INK);
                // Roof and wall meet at 0.6 of the lot and leave 0.04 of the ink square free
                // around them as an outline.
                g.FillRect(left + size * 0.24f, top + size * 0.24f, size * 0.52f, size * 0.36f, ROOFS[kind % 5]);
                g.FillRect(left + size * 0.24f, top + size * 0.6f, size * 0.52f, size * 0.16f, PAPER);
            }
        }
    }

private:
    // x_ and y_ are the point of the town at the upper left corner, so they go against the finger:
    // a drag of 8 to the right takes 8 from x_, and the houses move right.
    void Move(float dx, float dy) { x_ -= dx, y_ -= dy; }
    void Zoom(int32_t way) {
        // The way counts as percent: 10 turns a zoom of 1 into 1.1. The exchange hands back the
        // old zoom, which the next line needs.
        const float before = std::exchange(zoom_, std::clamp(zoom_ * (1 + static_cast<float>(way) / 100), 0.5f, 3.0f));
        // Scaling the position too keeps the upper left point in place: from zoom 1 to 1.5, an x_
        // of 52 becomes 78, still the start of column 2. The ratio uses the clamped zoom, so at a
        // limit the map does not creep.
        x_ *= zoom_ / before, y_ *= zoom_ / before;
    }

    float x_ = 0, y_ = 0, zoom_ = 1, speed_x_ = 0, speed_y_ = 0;
    bool is_thrown_ = false;
};

// --- What lies above it ---------------------------------------------------------------------------------------

class HandsForm : public library::FormBase {
public:
    HandsForm() : FormBase(1) {}
    const char* ClassName() const override { return "HandsForm"; }
    // Takes the back key without popping anything; Update notes the press instead.
    bool ProcessBackKey() override { return true; }
    int32_t GetTouchValue(int32_t type, int32_t) override { return type == SCROLL ? scroll_ : 0; }
    void SetTouchValue(int32_t type, int32_t value) override {
        // The first row ends at 18, so that rows 18 to 23 still fill the list. Other types are
        // ignored.
        if (type == SCROLL) scroll_ = std::clamp(value, 0, ROWS - SHOWN);
    }

    bool Update() override {
        Canvas& canvas = Canvas::GetInstance();
        // Runs a throw on by one step for each update of the form, whether or not anything is
        // touched.
        town_.Update();
        // Going past either end is harmless, as Select clamps the row.
        if (canvas.CheckKeyRepeat(Canvas::KEY_UP)) Select(selected_ - 1);
        if (canvas.CheckKeyRepeat(Canvas::KEY_DOWN)) Select(selected_ + 1);
        if (canvas.CheckKeyPulse(Canvas::KEY_SELECT)) Note("決定 select");
        if (canvas.CheckKeyPulse(Canvas::KEY_BACK)) Note("戻る back");
        return true;
    }

    void Draw(Graphics& g) override {
        SurfaceBase& view = *library::SurfaceManagerBase::CurrentSurface();
        const auto width = static_cast<float>(view.GetGameWidth()), height = static_cast<float>(view.GetGameHeight());
        // The town fills the whole surface and must be drawn first, or it would cover the rest.
        town_.Draw(g, width, height);
        view.AddTouchComponent(MAP, -200, -200, 1000, 1000, 0, TouchOption::Drag(1, 1, TouchOption::FLAG_MIN_PRIORITY));
        DrawList(g, view);
        DrawCards(g, view);
        DrawNotes(g, width, height);
    }

    void Touch(const TouchEvent& event) {
        const int32_t value = event.component->value;
        switch (event.component->id) {
        case MAP: town_.Touch(event); break;
        case ROW:
            if (event.type == TouchEvent::TYPE_CLICK) Select(value);
            break;
        case LIST:
            // The rows follow the finger: dragging down by one grid step brings the first row back
            // by one.
            if (event.type == TouchEvent::TYPE_GRID_DRAG) SetTouchValue(SCROLL, scroll_ - event.dy);
            break;
        case BAR:
            // The sign is the opposite of the list's, because the bar itself goes down as the
            // first row grows.
            if (event.type == TouchEvent::TYPE_GRID_DRAG) SetTouchValue(SCROLL, scroll_ + event.dy);
            break;
        case CARD:
            // Counted when the finger comes down and not at the click, so a press that is dragged
            // away counts too.
            if (event.type == TouchEvent::TYPE_DOWN) ++presses_[static_cast<std::size_t>(value)];
            break;
        default: break;
        }
        // These notes are made for every area, also for the track and the corner, which have no
        // case of their own above.
        if (event.type == TouchEvent::TYPE_CLICK) Note("押", event);
        if (event.type == TouchEvent::TYPE_LOST) Note("離", event);
        if (event.type == TouchEvent::TYPE_PINCH_START) Note("摘", event);
    }
    void Note(const std::string& text) {
        notes_.push_front(text);
        // Seven lines from 14 on in steps of 13 end at 105, within the paper that reaches to 110.
        if (notes_.size() > 7) notes_.pop_back();
    }

private:
    static constexpr int32_t ROWS = 24, SHOWN = 6, STEP = 14, LEFT = 10, TOP = 12, WIDTH = 84;

    void Note(const std::string& what, const TouchEvent& event) {
        static constexpr std::array NAMES = {"map", "list", "row", "bar", "track", "card", "corner"};
        // The mask keeps the low 16 bits, so the bar, whose value is SCROLL, is noted with 0. The
        // id must be one of Area, as it is used as an index unchecked.
        Note(what + " " + NAMES[static_cast<std::size_t>(event.component->id)] + " " +
             std::to_string(event.component->value & 0xFFFF));
    }
    void Select(int32_t row) {
        selected_ = std::clamp(row, 0, ROWS - 1);
        // Scrolls only as far as needed to show the row. With the first row at 0, selecting 6
        // gives the range 1 to 6 and thus 1; with the first row at 10, selecting 3 gives 3. A row
        // already in view moves nothing.
        scroll_ = std::clamp(scroll_, selected_ - SHOWN + 1, selected_);
    }

    static void Paper(Graphics& g, float x, float y, float width, float height, uint32_t argb) {
        g.FillRect(x + 1, y + 2, width, height, 0x60000000);
        g.FillRect(x, y, width, height, INK);
        g.FillRect(x + 1, y + 1, width - 2, height - 2, argb);
    }

    void DrawList(Graphics& g, SurfaceBase& view) {
        // The bar is to the list as the shown rows are to all: 84 * 6 / 24 = 21. Multiplying first
        // keeps the whole-number division exact.
        constexpr int32_t HEIGHT = SHOWN * STEP, BAR_X = LEFT + WIDTH, BAR_HEIGHT = HEIGHT * SHOWN / ROWS;
        // The bar has 63 to travel for 18 positions, which makes 3.5 for a row.
        constexpr float BAR_STEP = static_cast<float>(HEIGHT - BAR_HEIGHT) / (ROWS - SHOWN);
        Paper(g, LEFT - 3, TOP - 3, WIDTH + 18, HEIGHT + 6, PAPER);
        view.AddTouchComponent(LIST, LEFT, TOP, WIDTH, HEIGHT, 0, TouchOption::Drag(0, STEP));
        g.PushFont(10);
        for (int32_t i = scroll_; i < scroll_ + SHOWN; ++i) {
            const int32_t y = TOP + (i - scroll_) * STEP;
            const bool is_held = view.CheckTouch(ROW, i);
            // A held row outranks the selected one, and that outranks the stripes.
            const uint32_t colour = is_held ? GOLD_LIGHT : i == selected_ ? CORAL : i % 2 ? SILK : PAPER;
            g.FillRect(LEFT, static_cast<float>(y), WIDTH, STEP, colour);
            g.DrawString(std::to_string(i + 1) + "条 street", LEFT + 4, static_cast<float>(y + 1),
                         Graphics::ANCHOR_DEFAULT, INK);
            // The value is the number of the row in the whole list and not its place on the
            // screen, so a click selects the right one after scrolling. Drags are handled through
            // the list's own area registered above.
            view.AddTouchComponent(ROW, LEFT, y, WIDTH, STEP, i, TouchOption::Create(TouchOption::FLAG_THROUGH));
        }
        g.PopFont();
        // At the last position, 18, the bar begins at 75 and ends at 96, exactly where the list
        // ends.
        const int32_t bar_y = TOP + static_cast<int32_t>(BAR_STEP * static_cast<float>(scroll_));
        g.FillRect(BAR_X + 2, TOP, 8, HEIGHT, WOOD_PALE);
        g.FillRect(BAR_X + 2, static_cast<float>(bar_y), 8, BAR_HEIGHT, view.CheckTouch(BAR, SCROLL) ? RED : WOOD);
        const auto bar = TouchOption::Create({ROWS, SHOWN, -1}, TouchOption::FLAG_MAX_PRIORITY);
        // One grid step of the bar is thus one row, and Touch can add the step to the scroll
        // position without converting it.
        bar->dragGridH = BAR_STEP;
        view.AddTouchComponent(BAR, BAR_X, bar_y, 12, BAR_HEIGHT, SCROLL, bar);
        view.AddTouchComponent(TRACK, BAR_X, TOP, 12, HEIGHT, 0, TouchOption::Create({1}));
    }

    void DrawCards(Graphics& g, SurfaceBase& view) {
        struct Card {
            int32_t x, y;
            uint32_t argb;
            int32_t flag;
            const char* text;
        };
        // Each card lies 30 to the right of and 20 below the one before, so neighbours share 36 by
        // 22. Later cards are painted over earlier ones, while the flags differ, which lets the
        // shared parts show who gets the touch.
        static constexpr std::array<Card, 3> CARDS = {
            {{130, 14, WATER_LIGHT, TouchOption::FLAG_MAX_PRIORITY, "先 first"},
             {160, 34, GOLD, 0, "下 under"},
             {190, 54, ROSE, TouchOption::FLAG_THROUGH, "通 through"}}};
        g.PushFont(10);
        for (std::size_t i = 0; i < CARDS.size(); ++i) {
            const Card& card = CARDS[i];
            const auto value = static_cast<int32_t>(i);
            const auto x = static_cast<float>(card.x), y = static_cast<float>(card.y);
            Paper(g, x, y, 66, 42, view.CheckTouch(CARD, value) ? WHITE : card.argb);
            g.DrawString(card.text, x + 4, y + 3, Graphics::ANCHOR_DEFAULT, INK);
            // Anchored at the lower right, so that a growing number extends to the left and stays
            // on the card.
            g.DrawString(std::to_string(presses_[i]), x + 60, y + 38, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_BOTTOM,
                         INK);
            view.AddTouchComponent(CARD, card.x, card.y, 66, 42, value, TouchOption::Create(card.flag));
        }
        g.PopFont();
    }

    void DrawNotes(Graphics& g, float width, float height) const {
        constexpr float WIDE = 76;
        Paper(g, width - WIDE - 8, 10, WIDE, 100, NIGHT);
        g.PushFont(10);
        float y = 14;
        for (const std::string& note : notes_) {
            g.DrawString(note, width - WIDE - 4, y, Graphics::ANCHOR_DEFAULT, y == 14 ? GOLD_PALE : MIST);
            y += 13;
        }
        static constexpr std::array DEVICES = {"−", "指 touch", "鍵 keys", "鼠 mouse", "手柄 pad"};
        // Used as an index unchecked: the names must follow the numbering of the input devices and
        // cover all of it.
        const auto device = static_cast<std::size_t>(Canvas::GetInstance().GetCurrentInputDevice());
        Paper(g, 10, height - 24, 70, 16, NIGHT);
        g.DrawString(DEVICES[device], 14, height - 22, Graphics::ANCHOR_DEFAULT, GOLD_PALE);
        g.PopFont();
    }

    Town town_;
    int32_t scroll_ = 0, selected_ = 0;
    std::array<int32_t, 3> presses_{};
    std::deque<std::string> notes_;
};

// --- The application around them ------------------------------------------------------------------------------

class HandsView : public SurfaceBase {
public:
    // Ties the track to the bar by their ids, so both must be registered under these in DrawList.
    explicit HandsView(HandsForm& form) : form_(form) { SetScrollComponent(TRACK, {BAR}); }
    const char* ClassName() const override { return "GameView"; }
    void Draw(Graphics& g) override {
        g.SetRenderRect(GetX(), GetY(), GetWidth(), GetHeight());
        g.Scale(GetScaleRatio());
        // The form is drawn through the manager inside this surface's clipping and scale, which is
        // why its touch areas end up on this surface.
        library::FormManagerBase::GetInstance().Draw(g);
        g.Scale(100);
        g.ClearRenderRect();
    }
    void OnTouchEvent(const TouchEvent& event) override { form_.Touch(event); }
    bool IsGameSurface() const override { return true; }
    void RotateClear() override {}
    int32_t GetMouseWheelMode() const override { return 2; }

private:
    HandsForm& form_;
};

// Half as large again, in the lower right corner.
class Corner : public SurfaceBase {
public:
    explicit Corner(HandsForm& form) : form_(form) {}
    const char* ClassName() const override { return "Corner"; }
    void Draw(Graphics& g) override {
        g.SetRenderRect(GetX(), GetY(), GetWidth(), GetHeight());
        g.Scale(GetScaleRatio());
        // Four fields of 20 by 14, two to a row: together 40 by 28, which at 150 percent fills the
        // 60 by 42 that the layout gives at scale 1.
        for (int32_t i = 0; i < 4; ++i) {
            const auto x = static_cast<float>(i % 2 * 20), y = static_cast<float>(i / 2 * 14);
            g.FillRect(x, y, 20, 14, INK);
            // Fields 0 and 3 are light, 1 and 2 dark, which gives a chequered pattern.
            g.FillRect(x + 1, y + 1, 18, 12, CheckTouch(CORNER, i) ? WHITE : i % 3 ? JADE : JADE_LIGHT);
            AddTouchComponent(CORNER, i % 2 * 20, i / 2 * 14, 20, 14, i);
        }
        g.Scale(100);
        g.ClearRenderRect();
    }
    void OnTouchEvent(const TouchEvent& event) override { form_.Touch(event); }
    bool IsGameSurface() const override { return false; }
    void RotateClear() override {}

private:
    HandsForm& form_;
};

class HandsSurfaces : public library::SurfaceManagerBase {
public:
    explicit HandsSurfaces(const PagePlace& place) : place_(place) {}
    void AdjustSurfaceLayout() override {
        // Relies on the order in the list, the view first and the corner second, and on both being
        // there.
        SurfaceBase &view = *surfaceList_[0], &corner = *surfaceList_[1];
        view.SetLocation(place_.x, place_.y);
        view.SetSize(place_.width, place_.height);
        view.SetScaleRatio(static_cast<float>(100 * place_.scale));
        // Sizes are in pixels and grow with the scale: at 2 the corner is 120 by 84 and keeps 16
        // from the right and lower edges.
        const int32_t width = 60 * place_.scale, height = 42 * place_.scale, margin = 8 * place_.scale;
        corner.SetLocation(place_.x + place_.width - width - margin, place_.y + place_.height - height - margin);
        corner.SetSize(width, height);
        corner.SetScaleRatio(static_cast<float>(150 * place_.scale));
    }
    void DrawComponents(Graphics&) override {}

private:
    const PagePlace& place_;
};

class HandsApplication : public library::IApplication {
public:
    explicit HandsApplication(const PagePlace& place) : surfaces_(std::make_shared<HandsSurfaces>(place)) {
        TerminateCheckEnable = false;
    }
    // Switches the check on again whatever it was before the application began.
    ~HandsApplication() override { TerminateCheckEnable = true; }

protected:
    void OnCreate() override {
        const auto form = std::make_shared<HandsForm>();
        // The surfaces hold plain references, so the push below is what keeps the form alive after
        // this method. The list is filled before the manager is handed to the canvas, because the
        // layout reads both entries.
        surfaces_->GetSurfaceList() = {std::make_shared<HandsView>(*form), std::make_shared<Corner>(*form)};
        Canvas::GetInstance().SetSurfaceManager(surfaces_);
        forms_.Push(form);
    }
    void OnUpdate() override { forms_.Execute(); }
    void OnDraw() override { forms_.OnDraw(); }

private:
    std::shared_ptr<HandsSurfaces> surfaces_;
    library::FormManagerBase forms_;
};

}  // namespace

std::unique_ptr<Page> MakeHandsPage() {
    return std::make_unique<ApplicationPage>(
        [](const PagePlace& place) { return std::make_unique<HandsApplication>(place); });
}

}  // namespace showroom
