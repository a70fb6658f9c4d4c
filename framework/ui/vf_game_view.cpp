/*
 * Draws the forms scaled into the view's rectangle and turns touches into values and key presses.
 * A form adds areas through AddTouch with an id and a value; OnTouchEvent offers each event to the
 * top form first, then picks a handler by the id, which may pass the value on through Set and
 * press a key on Canvas. A value keeps its kind in the upper 16 bits and an index in the lower 16.
 */
#include "framework/ui/vf_game_view.h"

#include "framework/core/form_manager.h"
#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/graphics/graphics.h"
#include "library/types/errors.h"
#include "library/types/scope_exit.h"

namespace framework {

using library::Canvas;
using library::TouchEvent;

VfGameView::~VfGameView() {
    // A newer view takes over instance_ in its constructor, so an older one that dies later must
    // leave it alone.
    if (instance_ == this) instance_ = nullptr;
}

VfGameView& VfGameView::GetInstance() {
    if (!instance_) throw library::StateError("there is no game view yet");
    return *instance_;
}

library::TouchComponent* VfGameView::AddTouch(library::Graphics& g, int32_t id, int32_t x, int32_t y, int32_t w,
                                              int32_t h, int32_t value, std::shared_ptr<library::TouchOption> option) {
    // The origin of g is added because areas are kept in the view's coordinates, not in those of
    // the form that draws.
    return GetInstance().AddTouchComponent(id, x + g.GetOriginX(), y + g.GetOriginY(), w, h, value, std::move(option));
}

library::TouchComponent* VfGameView::AddTouch(int32_t id) {
    constexpr int32_t INSET = 5;
    VfGameView& view = GetInstance();
    return view.AddTouchComponent(id, INSET, INSET, view.GetGameWidth() - 2 * INSET, view.GetGameHeight() - 2 * INSET,
                                  0);
}

void VfGameView::DrawArrow(library::Graphics& g, int32_t x, int32_t y, bool is_right, uint32_t argb) {
    // Changes between 0 and 1 every 5 frames. With x = 100 to the right, the arrow spans 97 to
    // 103, then 98 to 104; to the left it is mirrored.
    const auto step = static_cast<float>(library::IApplication::TotalFrames() / 5 % 2);
    const float way = is_right ? 1 : -1, middle = static_cast<float>(y);
    const float base = static_cast<float>(x) + way * (step - 3), tip = base + way * 6;
    g.FillTriangle(base, middle - 5, base, middle + 5, tip, middle, argb);
}

void VfGameView::Draw(library::Graphics& g) {
    // Runs on the way out even if a form throws, so the scale and the clip do not leak into what
    // is drawn next.
    const library::ScopeExit end([&] {
        g.Scale(100);
        g.ClearRenderRect();
    });
    g.SetRenderRect(GetX(), GetY(), GetWidth(), GetHeight());
    g.Scale(GetScaleRatio());
    FormManager::GetInstance().Draw(g);
}

// --- Touches ------------------------------------------------------------------------------------------------

namespace {

constexpr int32_t KIND = ~0xFFFF;  // of a touch value

library::FormBase* FindLivingForm() {
    const FormManager& forms = FormManager::GetInstance();
    // The last form in the list is the topmost, hence the walk from the end.
    for (int32_t i = forms.GetFormsNum() - 1; i >= 0; --i) {
        if (forms.GetForm(i)->IsAlive()) return forms.GetForm(i);
    }
    return nullptr;
}

}  // namespace

int32_t VfGameView::Get(int32_t type) {
    library::FormBase* const form = FindLivingForm();
    return form ? form->DoGetTouchValue(type & KIND, 0) : 0;
}

void VfGameView::Set(int32_t value) {
    library::FormBase* const form = FindLivingForm();
    // 0x20003 becomes kind 0x20000 and index 3. The cast keeps the sign, so 0x2FFFF carries index
    // -1. A value without a kind is dropped.
    if (form && (value & KIND) != 0) form->DoSetTouchValue(value & KIND, static_cast<int16_t>(value));
}

void VfGameView::OnTouchEvent(const TouchEvent& event) {
    auto* const form = dynamic_cast<VfFormBase*>(FormManager::GetInstance().GetTopForm());
    // A form that returns false has used up the event, and the handlers below do not see it.
    if ((form && !form->DoTouchEvent(event)) || !event.component) return;
    switch (event.component->id) {
    case ID_DLGCMD:
    case ID_DLGSEL:
    case ID_LIST:
    case ID_SLIST: OnTouchChoice(event); break;
    case ID_ARROWPRESS_L:
    case ID_ARROWPRESS_R: OnTouchArrowPress(event); break;
    case ID_BACK: OnTouchBack(event); break;
    default: break;
    }
}

void VfGameView::OnTouchChoice(const TouchEvent& event) {
    if (event.type != TouchEvent::TYPE_UP && event.type != TouchEvent::TYPE_ENTER) return;
    Set(event.component->value);
    // The row is set before the key is clicked, so that the key acts on the touched row.
    // TYPE_ENTER only moves the choice.
    if (event.type == TouchEvent::TYPE_UP) Canvas::GetInstance().KeyClick(Canvas::KEY_SELECT);
}

void VfGameView::OnTouchArrowPress(const TouchEvent& event) {
    const int32_t key = event.component->id == ID_ARROWPRESS_R ? Canvas::KEY_RIGHT : Canvas::KEY_LEFT;
    if (event.type == TouchEvent::TYPE_DOWN) {
        Set(event.component->value);
        Canvas::GetInstance().KeyDown(key, true);
    } else if (event.type == TouchEvent::TYPE_LOST || event.type == TouchEvent::TYPE_CANCEL) {
        Canvas::GetInstance().KeyUp(key);
    }
}

void VfGameView::OnTouchBack(const TouchEvent& event) {
    Canvas& canvas = Canvas::GetInstance();
    const int32_t key = canvas.GetShowBackSoftKey();
    if (event.type == TouchEvent::TYPE_CLICK && key != -1) canvas.KeyClick(key);
}

}  // namespace framework
