/*
 * Registers the game's touch areas with their margins and handlers, and turns touches into values
 * and key clicks. Most areas go through the framework's handling of a touch. Timed buttons are
 * also looked up directly from the raw event, and their values pile up in timedPresses_ until
 * TakeTimedPresses empties it.
 */
#include "game/forms/parts/game_view.h"

#include <algorithm>
#include <utility>

#include "framework/core/forms/form_manager.h"
#include "game/forms/screens/sub_form.h"
#include "game/forms/title/title_form.h"
#include "library/app/canvas.h"
#include "library/app/touch/touch_event.h"

namespace game {

using library::TouchEvent;

namespace {

void SetTouchedValue(const TouchEvent& e) {
    // Entering an area already sets its value, so a finger that slides onto an option selects it
    // before it is lifted.
    if (e.type != TouchEvent::TYPE_UP && e.type != TouchEvent::TYPE_ENTER) return;
    GameView::Set(e.component->value, e.component.get());
}

void PressTouchedButton(const TouchEvent& e) {
    // The value is set before the click, so that whoever handles the key finds the touched option.
    SetTouchedValue(e);
    if (e.type != TouchEvent::TYPE_UP) return;
    // Select is the fallback for a component that has no key of its own.
    library::Canvas::GetInstance().KeyClick(GameView::GetKey(e.component.get(), library::Canvas::KEY_SELECT));
}

void OpenMainMenu(const TouchEvent& e) {
    if (e.type != TouchEvent::TYPE_UP) return;
    framework::FormManager::GetInstance().Push(SubForm::Make(SubForm::TYPE_MAIN_MENU));
}

}  // namespace

void GameView::RegistTouchKinds() {
    static bool is_known = false;  // the view's table lasts as long as the process
    // Marks the table as known and tests the old state in one step, so a repeated call registers
    // nothing twice.
    if (std::exchange(is_known, true)) return;

    const auto regist = [](int32_t id, int32_t margin_x, int32_t margin_y, void (*on_touch)(const TouchEvent&)) {
        OnTouchEventDelegate method;
        if (on_touch)
            method = [on_touch](auto*, auto&, int32_t, int32_t, int32_t, const TouchEvent& e) { on_touch(e); };
        // Each margin is used on both sides: ID_SUBMENU with 40 and 10 reaches 80 further across
        // and 20 further down in total.
        RegistTouchComponent(id, margin_x, margin_x, margin_y, margin_y, true, true, std::move(method));
    };
    regist(ID_BUILDTAB, 0, 0, SetTouchedValue);
    regist(ID_MAINMENU, 0, 0, OpenMainMenu);
    regist(ID_SUBMENU, 40, 10, PressTouchedButton);
    regist(ID_BUTTON, 0, 0, PressTouchedButton);
    regist(ID_QUEST, 10, 5, PressTouchedButton);
    regist(ID_STAMINA, 5, 10, PressTouchedButton);
    regist(ID_AMENITY, 5, 5, PressTouchedButton);
    regist(ID_BUILDCMD, 0, 0, PressTouchedButton);
    // Relies on these ids being consecutive, 208 to 221. A new one must lie within that range, or
    // it stays unregistered.
    for (int32_t id = ID_CHOICE; id <= ID_TOP_BAR; ++id) regist(id, 0, 0, nullptr);

    for (const int32_t kind : {VALUE_SELECT2, VALUE_FOCUS, VALUE_HAT}) {
        // The framework hands out the numbers, while the constants are fixed in the header. A
        // mismatch stops the start instead of mixing up values later.
        if (CreateTouchValue() != kind) throw library::StateError("the kinds of touch values are out of order");
    }
}

void GameView::OnReceiveTouchEvent(const library::MotionEvent& event) {
    VfGameView::OnReceiveTouchEvent(event);
    // The low byte holds the kind of action; the bits above it tell which pointer it concerns.
    const int32_t kind = event.GetAction() & 0xFF;
    if (kind != event.ACTION_DOWN && kind != event.ACTION_POINTER_DOWN) return;
    // A mouse points exactly, so only fingers get the vertical offset.
    const auto offset = static_cast<float>(event.IsMousePointer() ? 0 : GetTouchOffset());
    for (const library::MotionEvent::Pointer& finger : event.Pointers()) {
        const auto button = std::ranges::find_if(GetComponents(), [&](const auto& area) {
            return area->id == ID_TIMED_BUTTON && CheckTouchComponent(*area, finger.x, finger.y + offset);
        });
        if (button != GetComponents().end()) timedPresses_.push_back((*button)->value);
    }
}

// On the title the wheel has nothing to zoom.
int32_t GameView::GetMouseWheelMode() const {
    constexpr int32_t SCROLLS = 1;
    // With no form on top the cast gives null, and the framework's mode applies.
    return dynamic_cast<TitleForm*>(framework::FormManager::FindTopForm()) ? SCROLLS : VfGameView::GetMouseWheelMode();
}

}  // namespace game
