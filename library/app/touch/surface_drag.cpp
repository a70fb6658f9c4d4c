// Drags over touch areas: free, in steps of a grid or over cells; and the jump of a list to where the track of
// its scroll bar is pressed.
#include <algorithm>
#include <cmath>

#include "library/app/forms/form_base.h"
#include "library/app/forms/form_manager_base.h"
#include "library/app/touch/surface_base.h"
#include "library/app/forms/ui_component.h"
#include "library/types/numbers.h"

namespace library {

namespace {

// Leaves out the lower 16 bits and the sign: 0x00030005 becomes 0x00030000.
constexpr int32_t KIND = 0x7FFF0000;  // of a touch value

// Of the component to which the area belongs, else of the top form.
template <class AskForm>
int32_t GetValue(const TouchComponent& area, int32_t kind, AskForm ask) {
    if (const auto component = area.component.lock()) {
        // A component that has no such value lets the question go on to the top form. Without a
        // form the answer is 0.
        if (const TouchValue value = component->DoGetTouchValue(kind, 0)) return value.Value;
    }
    FormBase* const form = FormManagerBase::FindTopForm();
    return form ? (form->*ask)(kind, 0) : 0;
}

void SetValue(const TouchComponent& area, int32_t kind, int32_t value) {
    const auto component = area.component.lock();
    // The form is told only if the component is gone or does not take the value, so just one of
    // them stores it.
    if (component && component->DoSetTouchValue(kind, value)) return;
    if (FormBase* const form = FormManagerBase::FindTopForm()) form->DoSetTouchValue(kind, value);
}

// From the first entry to the last one that can be scrolled to.
struct Limits {
    float begin, end;
};
// The extra pixel on either side makes sure that the last step is still reached when the way is
// divided by the step. With 10 entries, 4 visible, position 2, base 200 and step 20 the limits are
// 159 and 281: two steps back and four on.
Limits FindLimits(const TouchOption::Numbers& args, float base, float step, int32_t position) {
    const auto rest = static_cast<float>(args[0] - position - args[1]);
    return {std::trunc(base - step * static_cast<float>(position) - 1), std::trunc(base + step * rest + 1)};
}

int32_t Limit(int32_t value, float begin, float end) {
    // NaN stands for no limit on that side.
    if (!std::isnan(begin) && static_cast<float>(value) < begin) value = ToInt(begin);
    if (!std::isnan(end) && end < static_cast<float>(value)) value = ToInt(end);
    return value;
}

int32_t FindCell(int32_t position, int32_t begin, int32_t length, int32_t cells) {
    if (cells <= 1) return 0;
    // With 4 cells over 120 pixels, 65 pixels in are 65 / 30, so cell 2. Positions outside give
    // numbers outside the range, which the caller has to limit.
    return ToInt(static_cast<float>(position - begin) / (static_cast<float>(length) / static_cast<float>(cells)));
}

}  // namespace

void SurfaceBase::Drag(TouchPoint& point, const Area& area) {
    // Steps come first. An area with a grid whose pointer has not come a full step falls through
    // to the other kinds, so it still gets a drag event.
    if (DragInSteps(point, area)) return;
    if (area->option && area->option->dragCell.size() >= 6) return DragOverCells(area);
    // The whole way from where the area was taken, not just the part since the last event.
    AddDrag(TouchEvent::TYPE_DRAG, area, ToInt(static_cast<float>(lastTouchX) - point.x),
            ToInt(static_cast<float>(lastTouchY) - point.y));
}

// False when the pointer has not come as far as a step.
bool SurfaceBase::DragInSteps(TouchPoint& point, const Area& area) {
    TouchOption* const option = area->option.get();
    if (!option || (option->dragGridW <= 0 && option->dragGridH <= 0)) return false;

    const int32_t value = area->value;
    // Limits are worked out only while neither top nor left is set, so those given or found
    // earlier stay. They need a touch value to ask for the position, and the total and visible
    // counts in args. With steps both ways only the vertical limits are found.
    if (std::isnan(option->dragTop) && std::isnan(option->dragLeft) && value != 0 && value != -1 &&
        option->args.size() >= 2) {
        const int32_t position = GetValue(*area, value & KIND, &FormBase::GetTouchValue);
        if (option->dragGridH > 0) {
            const Limits limits = FindLimits(option->args, point.drag_y, option->dragGridH, position);
            option->dragTop = limits.begin, option->dragBottom = limits.end;
        } else {
            const Limits limits = FindLimits(option->args, point.drag_x, option->dragGridW, position);
            option->dragLeft = limits.begin, option->dragRight = limits.end;
        }
    }
    const auto count_steps = [](int32_t to, float from, float step) {
        // An axis without a step size counts 0 steps, which also avoids dividing by zero.
        return step > 0 ? ToInt((static_cast<float>(to) - from) / step) : 0;
    };
    const int32_t dx =
        count_steps(Limit(lastTouchX, option->dragLeft, option->dragRight), point.drag_x, option->dragGridW);
    const int32_t dy =
        count_steps(Limit(lastTouchY, option->dragTop, option->dragBottom), point.drag_y, option->dragGridH);
    if (dx == 0 && dy == 0) return false;
    // Moves on by whole steps only, so the rest counts next time: from 200 with a step of 20, a
    // pointer at 245 makes 2 steps, and the next count starts at 240.
    point.drag_x += option->dragGridW * static_cast<float>(dx);
    point.drag_y += option->dragGridH * static_cast<float>(dy);
    AddDrag(TouchEvent::TYPE_GRID_DRAG, area, dx, dy);
    return true;
}

void SurfaceBase::DragOverCells(const Area& area) {
    const TouchOption::Numbers& cells = area->option->dragCell;
    // The numbers are x, y, width, height, columns and rows, then optionally the first merged cell
    // and how many are merged.
    const int32_t columns = cells[4], rows = cells[5];
    // Some cells that follow each other may count as one.
    const auto merge = [&](int32_t cell) {
        if (cells.size() < 8) return cell;
        // With first 2 and count 3, cells 2 to 4 all become 2, and cell 5 becomes 3 so that no gap
        // is left.
        const int32_t first = cells[6], count = cells[7];
        if (first < cell && cell < first + count) return first;
        return cell >= first + count ? cell - count + 1 : cell;
    };
    // A pointer beyond the area stays on the first or last cell. The events carry the number of a
    // cell where other drags carry a way.
    const auto hold = [&](int32_t cell, int32_t count) { return std::max(std::min(merge(cell), count - 1), 0); };
    AddDrag(TouchEvent::TYPE_CELL_DRAG, area, hold(FindCell(lastTouchX, cells[0], cells[2], columns), columns),
            hold(FindCell(lastTouchY, cells[1], cells[3], rows), rows));
}

void SurfaceBase::OnScrollBg(const TouchEvent& event) {
    const TouchComponent* const bar = GetScrollBarComponent();
    if (event.type != TouchEvent::TYPE_DOWN || !bar || !bar->option || bar->option->args.size() < 3) return;
    const TouchComponent& track = *event.component;
    const int32_t per_line = At(track.option->args, 0);
    const bool is_horizontal = At(track.option->args, 1) != 0;
    const int32_t total = bar->option->args[0], visible = bar->option->args[1], selection = bar->option->args[2];
    // Everything is visible, so there is nowhere to jump. This also keeps the upper bound of the
    // clamp below from being negative.
    if (visible >= total) return;

    const int32_t way = is_horizontal ? event.x - track.x : event.y - track.y;
    const int32_t length = is_horizontal ? track.width : track.height;
    const int32_t top = std::clamp(Div(total * way, length) - visible / 2, 0, total - visible);
    if (selection != -1) {
        const int32_t kind = selection & ~0xFFFF;
        const int32_t selected = GetValue(*bar, kind, &FormBase::DoGetTouchValue);
        // A selection that would be out of sight moves to the new top line but keeps its place
        // within the line. With 3 entries a line and a top of 15, entries 45 to 104 are visible,
        // so entry 10 becomes 45 + 1. The last entry is the limit.
        if (selected < per_line * top || selected >= per_line * (visible + top)) {
            const int32_t last = per_line * total - 1;
            SetValue(*bar, kind, std::min(std::min(per_line * top, last) + Mod(selected, per_line), last));
        }
    }
    SetValue(*bar, bar->value & ~0xFFFF, top);
    // The next frame presses the bar by itself, so the same press goes on as a drag of the bar.
    // AddTouchComponent keeps the track out of the way for as long as the pointer is down.
    TouchDown(bar->id);
}

}  // namespace library
