// What a touch on the view does: who hears of it, and the values and keys that the view's own areas make of it.
#include <algorithm>
#include <optional>
#include <vector>

#include "framework/core/forms/form_manager.h"
#include "framework/core/boot/velmo_engine.h"
#include "framework/ui/r.h"
#include "framework/ui/view/vf_game_view.h"
#include "framework/ui/view/vf_touch_effect.h"
#include "library/app/canvas.h"
#include "library/app/forms/ui_component.h"
#include "library/io/system/jsystem.h"
#include "library/types/geometry/dir.h"
#include "library/types/scope_exit.h"

namespace framework {

using library::Canvas;
using library::FormBase;
using library::TouchComponent;
using library::TouchEvent;
using library::TouchValueAccessor;
using library::UIComponent;
using View = VfGameView;

// --- Touch values -------------------------------------------------------------------------------------------

namespace {

// The upper 16 bits of a touch value name its kind and the lower 16 carry a number: 0x00050003 is
// kind 0x00050000 with number 3.
constexpr int32_t KIND = ~0xFFFF;

// A type without kind bits, or a negative one, is not written anywhere. Forms are reached through
// DoSetTouchValue, other accessors directly.
void SetOn(TouchValueAccessor& accessor, int32_t type, int32_t value) {
    if (type <= 0xFFFF) return;
    auto* const form = dynamic_cast<FormBase*>(&accessor);
    form ? form->DoSetTouchValue(type & KIND, value) : accessor.SetTouchValue(type & KIND, value);
}

}  // namespace

// Searches from the last form down for one that is alive, and returns null if there is none; Get
// and Set both accept that null.
TouchValueAccessor* VfGameView::GetTouchValueAccessor() {
    const FormManager& forms = FormManager::GetInstance();
    for (int32_t i = forms.GetFormsNum() - 1; i >= 0; --i) {
        if (forms.GetForm(i)->IsAlive()) return forms.GetForm(i);
    }
    return nullptr;
}

// The current component is asked first, and only without an answer from it the accessor; with
// neither, the result is 0. The number in the low bits is cut off, so the whole value of an area
// can be passed as it is.
int32_t VfGameView::Get(TouchValueAccessor* va, int32_t type) {
    type &= KIND;
    if (UIComponent* const component = UIComponent::Current()) {
        if (const library::TouchValue answer = component->DoGetTouchValue(type, 0)) return answer.Value;
    }
    if (auto* const form = dynamic_cast<FormBase*>(va)) return form->DoGetTouchValue(type, 0);
    return va ? va->GetTouchValue(type, 0) : 0;
}

void VfGameView::Set(TouchValueAccessor* va, int32_t value, const Area* c) {
    // The low half is read as signed: 0x0001FFFF sets kind 0x00010000 to -1.
    Set(va, value & KIND, static_cast<int16_t>(value), c);
}

void VfGameView::Set(TouchValueAccessor* va, int32_t type, int32_t value, const Area* c) {
    UIComponent* const component = UIComponent::Current();
    // A component that takes the value ends the matter: then neither the accessor nor the extended
    // values of the area are written.
    if ((component && component->DoSetTouchValue(type, value)) || !va) return;
    SetOn(*va, type, value);
    if (!c || !c->option) return;
    for (const int32_t further : c->option->extendValues) SetOn(*va, further & KIND, static_cast<int16_t>(further));
}

// The first key of the area's option replaces the default. Pressing and releasing both go through
// here, so the key that goes down is also the one that comes up.
int32_t VfGameView::GetKey(const Area* c, int32_t defaultKey) {
    return c && c->option && !c->option->keys.empty() ? c->option->keys.front() : defaultKey;
}

// --- The view's own areas -----------------------------------------------------------------------------------

namespace {

// TYPE_UP is not among these, so held keys are let go at TYPE_LOST or TYPE_CANCEL.
bool EndsPress(const TouchEvent& e) { return e.type == TouchEvent::TYPE_LOST || e.type == TouchEvent::TYPE_CANCEL; }
bool Chooses(const TouchEvent& e) { return e.type == TouchEvent::TYPE_UP || e.type == TouchEvent::TYPE_ENTER; }
bool HasKind(const TouchEvent& e) { return (e.component->value & KIND) != 0; }
// The mask keeps the shift below 32, and the unsigned 1 allows bit 31. Number 5 gives 32, and 33
// wraps round to bit 1.
int32_t KeyOfNumber(int32_t number) { return static_cast<int32_t>(1U << (number & 31)); }
int32_t KeyOfValue(const TouchEvent& e) {
    // An area with value 0 stands for the select key and not for bit 0.
    return KeyOfNumber(e.component->value == 0 ? View::KEYID_SELECT : e.component->value);
}

void SetValue(const TouchEvent& e) { View::Set(e.component->value, e.component.get()); }
void ClickKey(const TouchEvent& e, int32_t key) {
    Canvas::GetInstance().KeyClick(View::GetKey(e.component.get(), key));
}
void ReleaseKey(const TouchEvent& e, int32_t key) { Canvas::GetInstance().KeyUp(View::GetKey(e.component.get(), key)); }
void PressKey(const TouchEvent& e, int32_t key, bool pulse = true) {
    Canvas::GetInstance().KeyDown(View::GetKey(e.component.get(), key), pulse);
}

// The value is set as soon as the finger enters and again at its release, but the key is clicked
// only at the release. Apart from ID_DLGCMD, an area with a marker needs a second tap for that,
// since DoMarker spends the first on the mark.
void OnTouchChoice(const TouchEvent& e) {
    if (Chooses(e)) SetValue(e);
    if (e.type != TouchEvent::TYPE_UP) return;
    if (e.component->id == View::ID_DLGCMD || View::DoMarker(*e.component)) ClickKey(e, Canvas::KEY_SELECT);
}

// An area that sets its value or clicks its key at one kind of event.
void OnTouchKeyClick(const TouchEvent& e, int32_t type) {
    // A value with kind bits is stored as a touch value; a bare number is taken as a key, so 5
    // clicks the key with bit 5.
    if (e.type == type) HasKind(e) ? SetValue(e) : ClickKey(e, KeyOfValue(e));
}

// For a key the press and the release belong together, and both work it out from the same value. A
// value with kind bits is set once at the start and needs nothing at the end.
void OnTouchKeyPress(const TouchEvent& e, bool pulse) {
    if (e.type == TouchEvent::TYPE_DOWN) HasKind(e) ? SetValue(e) : PressKey(e, KeyOfValue(e), pulse);
    if (EndsPress(e) && !HasKind(e)) ReleaseKey(e, KeyOfValue(e));
}

// What the option of a scroll bar says about its list.
struct ScrollList {
    static constexpr int32_t NO_CURSOR = -1;
    // The order is that of the option's args. The cursor is not a position but the touch value
    // that holds it, and step is how far it counts for one row.
    int32_t rows, visible, cursor, step;

    static std::optional<ScrollList> Of(const TouchComponent& bar) {
        if (!bar.option || bar.option->args.size() < 2) return std::nullopt;
        const std::vector<int32_t>& args = bar.option->args;
        // The last two may be missing: args of 40 and 10 give a list without a cursor and with a
        // step of 1.
        return ScrollList{args[0], args[1], args.size() > 2 ? args[2] : NO_CURSOR, args.size() > 3 ? args[3] : 1};
    }
};

// The cursor stays where it is on the screen.
void OnTouchVScrollBar(const TouchEvent& e) {
    const TouchComponent& bar = *e.component;
    const std::optional<ScrollList> list = ScrollList::Of(bar);
    const bool is_cell = e.type == TouchEvent::TYPE_CELL_DRAG;
    if (!list || (!is_cell && e.type != TouchEvent::TYPE_GRID_DRAG)) return;
    // A cell drag brings the row itself, a grid drag the number of rows moved since the last
    // event.
    const int32_t before = View::Get(bar.value), wanted = is_cell ? e.dy : before + e.dy;
    // The lower limit is applied last, so a list shorter than its window stays at 0. With 40 rows
    // and 10 visible, a wanted 35 becomes 30.
    const int32_t top = std::max(std::min(wanted, list->rows - list->visible), 0);
    if (wanted == INT32_MAX || top == before) return;
    View::Set(bar.value, top, &bar);
    if (list->cursor == ScrollList::NO_CURSOR) return;
    // The cursor follows the rows really scrolled, not those wanted: going from 28 to a wanted 35
    // stops at 30 and moves it by 2 steps.
    const int32_t cursor = View::Get(list->cursor), moved = list->step * (top - before);
    // For ID_VSCROLLBAR2 the cursor moves twice as far and is held only at 0; for the others it
    // also stops at the last entry, step * rows - 1.
    View::Set(list->cursor,
              bar.id == View::ID_VSCROLLBAR2 ? std::max(cursor + 2 * moved, 0)
                                             : std::min(std::max(cursor + moved, 0), list->step * list->rows - 1),
              &bar);
}

// The cursor takes a step in each frame, and the list follows it.
void OnTouchVScrollButton(const TouchEvent& e) {
    const TouchComponent& button = *e.component;
    const std::optional<ScrollList> list = ScrollList::Of(button);
    if (e.type != TouchEvent::TYPE_ON || !list || list->cursor == ScrollList::NO_CURSOR) return;
    // Read anew at each call, because the cursor may have moved in between; the scrolling below
    // needs its new row.
    const auto row = [&] { return library::Div(View::Get(list->cursor), list->step); };
    // The low bits say which button it is, 1 for forward and 0 for back, and the upper ones name
    // the scroll position.
    const int32_t side = button.value & 0xFFFF, scroll = button.value & KIND;
    if (side == 1 && row() < list->rows - 1) View::Set(list->cursor, View::Get(list->cursor) + list->step, &button);
    if (side == 0 && row() > 0) View::Set(list->cursor, View::Get(list->cursor) - list->step, &button);

    const int32_t before = View::Get(scroll), at = row();
    // Scrolls no more than needed to show the cursor. With 10 visible from row 0, a cursor on row
    // 10 gives 1; from row 5, a cursor on row 4 gives 4.
    const int32_t showing = std::min(std::max(before, at - list->visible + 1), at);
    // Near the end the window stops at the last full page, and a list that fits stays at 0.
    const int32_t top = std::min(showing, std::max(list->rows - list->visible, 0));
    if (top != before) View::Set(scroll, top, &button);
}

void OnTouchChat(const TouchEvent& e) {
    if (e.type != TouchEvent::TYPE_UP) return;
    if (!View::ChatAddress.empty()) Canvas::OpenBrowser(View::ChatAddress);
    // Saves at each release, also when there is no address to open.
    VelmoEngine::GetInstance().SaveGame();
}

void OnTouchBack(const TouchEvent& e) {
    const int32_t key = Canvas::GetInstance().GetShowBackSoftKey();
    // A key of -1 means that there is no back key to click.
    if (e.type == TouchEvent::TYPE_CLICK && key != -1) ClickKey(e, key);
}

}  // namespace

// The component or the form may take the event; else it does what its kind of area does.
void VfGameView::OnTouchEvent(const TouchEvent& event) {
    const TouchComponent* const area = event.component.get();
    if (area && area->Check(library::TouchOption::FLAG_CANCEL_TOUCH)) return;
    // The shared pointer keeps the component alive until the event is dealt with, even if its own
    // handler removes it. If it is already gone, the event goes to the top form as if there had
    // been none.
    const std::shared_ptr<UIComponent> component = area ? area->component.lock() : nullptr;
    // Get, Set and the marker look at the current component, so it has to be in place before any
    // handler runs.
    const UIComponent::CurrentScope current(component.get());
    Canvas& canvas = Canvas::GetInstance();
    // Keys pressed by the handlers go to the component's keypad, or to none of its own if there is
    // no component. The one before comes back on every return below.
    const library::ScopeExit end(
        [&canvas, before = canvas.SetCurrentKeypad(component ? component->Keypad() : nullptr)] {
            canvas.SetCurrentKeypad(before);
        });

    library::IComponentContainer* sender = component.get();
    // Only one of them is asked: the form gets its turn when the area has no component. An answer
    // of false ends the event here.
    if (component) {
        if (!component->DoTouchEvent(event)) return;
    } else if (auto* const form = dynamic_cast<VfFormBase*>(FormManager::GetInstance().GetTopForm())) {
        if (!form->DoTouchEvent(event)) return;
        sender = form;
    }
    // An event outside all areas has been offered to the form and has nothing further to do;
    // Handle needs an area.
    if (!area) return;
    const TouchTable::TouchComponentData* const kind = Table().Find(area->id);
    // A method registered for the id replaces the built-in behaviour of Handle completely.
    if (kind && kind->Method) return kind->Method(sender, *this, area->id, event.type, area->value, event);
    Handle(event);
}

void VfGameView::Handle(const TouchEvent& e) {
    switch (e.component->id) {
    case ID_DLGPAGE:
    case ID_ARROW: return OnTouchDlgPage(e);
    case ID_DLGCMD:
    case ID_DLGSEL:
    case ID_LIST:
    case ID_SLIST:
    case ID_BUTTON: return OnTouchChoice(e);
    case ID_KEYCLICK: return OnTouchKeyClick(e, TouchEvent::TYPE_CLICK);
    case ID_KEYPRESS: return OnTouchKeyPress(e, false);
    case ID_KEYDOWN: return OnTouchKeyPress(e, true);
    case ID_KEYUP: return OnTouchKeyClick(e, TouchEvent::TYPE_UP);
    case ID_VSCROLLBAR:
    case ID_VSCROLLBAR2:
    case ID_VSCROLLBAR3: return OnTouchVScrollBar(e);
    case ID_VSCROLLBTN: return OnTouchVScrollButton(e);
    case ID_UNMARKER: return OnTouchUnMarker(e);
    case ID_TRACKBAR:
        // The column under the finger is the new number, from the cells that DrawTrackBar laid
        // out.
        if (e.type == TouchEvent::TYPE_CELL_DRAG) Set(e.component->value, e.dx, e.component.get());
        return;
    case ID_PLUS:
    case ID_MINUS:
        // The value is set on entering only, so the release just clicks the key and doesn't set it
        // a second time.
        if (e.type == TouchEvent::TYPE_ENTER) SetValue(e);
        if (e.type == TouchEvent::TYPE_UP) ClickKey(e, Canvas::KEY_SELECT);
        return;
    case ID_OVER:
        // Set again at every TYPE_ON, not just once when the finger arrives.
        if (e.type == TouchEvent::TYPE_ON) SetValue(e);
        return;
    case ID_ARROWPRESS:
    case ID_ARROWPRESS_L:
    case ID_ARROWPRESS_R: return OnTouchArrowPress(e);
    case ID_PAGE_L:
    case ID_PAGE_R: return OnTouchPagePress(e);
    case ID_CHAT: return OnTouchChat(e);
    case ID_TAB:
        if (Chooses(e)) SetValue(e);
        return;
    case ID_BACK: return OnTouchBack(e);
    default: return;
    }
}

// --- Arrows -------------------------------------------------------------------------------------------------

void VfGameView::AddArrowEffect(const Area& arrow, bool looks_left, bool moves_left) {
    // The look and the movement are separate because an arrow may look one way and send the effect
    // the other: a KEYID_LEFT arrow moves left even if it doesn't look left.
    constexpr int32_t HELD_LEFT = 1, HELD_RIGHT = 3;  // frames
    AddEffect(VfTouchEffect::ID_BUTTON, arrow.paintX, arrow.paintY, &R::System::Arrow(),
              looks_left ? HELD_LEFT : HELD_RIGHT, &arrow)
        .vx_ = moves_left ? -10 : 10;
}

void VfGameView::OnTouchDlgPage(const TouchEvent& e) {
    const Area& arrow = *e.component;
    // Comes before the test for TYPE_DOWN, which would otherwise return and leave the key held.
    if (EndsPress(e)) ReleaseKey(e, KeyOfNumber(arrow.value));
    if (e.type != TouchEvent::TYPE_DOWN) return;
    PressKey(e, KeyOfNumber(arrow.value));
    // For these arrows paintFrame holds the direction they were drawn with, and the value is the
    // number of their key.
    AddArrowEffect(arrow, arrow.paintFrame == library::Dir::LEFT, arrow.value == KEYID_LEFT);
}

void VfGameView::OnTouchArrowPress(const TouchEvent& e) {
    const Area& arrow = *e.component;
    const bool looks_left = LooksLeft(arrow.id, arrow.paintFrame);
    if (e.type == TouchEvent::TYPE_CLICK) AddArrowEffect(arrow, looks_left, looks_left || arrow.value == KEYID_LEFT);
    if (e.type == TouchEvent::TYPE_DOWN && HasKind(e)) SetValue(e);
    // With kind bits a plain ID_ARROWPRESS only sets its value. The L and R kinds go on and press
    // left or right as well.
    if (HasKind(e) && arrow.id == ID_ARROWPRESS) return;
    // Worked out afresh for each event from the area alone, so the release finds the same key as
    // the press.
    const int32_t key = !HasKind(e) ? KeyOfValue(e) : looks_left ? Canvas::KEY_LEFT : Canvas::KEY_RIGHT;
    if (e.type == TouchEvent::TYPE_DOWN) PressKey(e, key);
    if (EndsPress(e)) ReleaseKey(e, key);
}

void VfGameView::OnTouchPagePress(const TouchEvent& e) {
    constexpr int64_t REPEAT_AFTER = 500;  // ms
    const bool is_left = e.component->id == ID_PAGE_L;
    const int32_t key = is_left ? Canvas::KEY_LEFT : Canvas::KEY_RIGHT;
    const int64_t now = library::JSystem::CurrentTimeMillis();
    switch (e.type) {
    case TouchEvent::TYPE_DOWN:
        // The time also marks the press as active; 0 means that nothing is held.
        PagePressTime_ = now;
        SetValue(e);
        return PressKey(e, key);
    case TouchEvent::TYPE_LEAVE:
    case TouchEvent::TYPE_CANCEL: PagePressTime_ = 0; return ReleaseKey(e, key);
    // Only the effect is left for the click, since the value was already set when the finger came
    // down.
    case TouchEvent::TYPE_CLICK: return AddArrowEffect(*e.component, is_left, is_left);
    case TouchEvent::TYPE_ON:  // the first one comes before the press
        // A press held for more than 500 ms sets the value again at every TYPE_ON: one begun at
        // 1000 repeats from 1501 on.
        if (PagePressTime_ != 0 && now - PagePressTime_ > REPEAT_AFTER) SetValue(e);
        return;
    default: return;
    }
}

// --- The marker ---------------------------------------------------------------------------------------------

bool VfGameView::HasScrollBarEvent(int32_t type) const {
    // True if at least one of the three kinds of scroll bar has an event of this type.
    return GetTouchEventId(ID_VSCROLLBAR, type) || GetTouchEventId(ID_VSCROLLBAR2, type) ||
           GetTouchEventId(ID_VSCROLLBAR3, type);
}

// The mark goes when the finger is anywhere else, but for a tap on a scroll bar.
void VfGameView::OnTouchUnMarker(const TouchEvent& e) {
    const bool is_tap = e.type == TouchEvent::TYPE_DOWN || e.type == TouchEvent::TYPE_UP;
    // Every new touch starts the pulse of the marker from its brightest step, whether or not the
    // mark stays.
    if (e.type == TouchEvent::TYPE_DOWN) markComponentFrame_ = 0;
    // Taps count unless a scroll bar has them; of the other events only a drag goes on to the
    // check.
    if (is_tap ? HasScrollBarEvent(e.type) : e.type != TouchEvent::TYPE_DRAG) return;
    if (!GetTouchEventKey(markComponentKey_, e.type)) ClearMarker();
}

}  // namespace framework
