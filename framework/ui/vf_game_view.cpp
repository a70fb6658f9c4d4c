#include "framework/ui/vf_game_view.h"

#include "framework/core/form_manager.h"
#include "library/graphics/graphics.h"
#include "library/types/errors.h"
#include "library/types/scope_exit.h"

namespace framework {

VfGameView::~VfGameView() {
    if (instance_ == this) instance_ = nullptr;
}

VfGameView& VfGameView::GetInstance() {
    if (!instance_) throw library::StateError("there is no game view yet");
    return *instance_;
}

library::TouchComponent* VfGameView::AddTouch(library::Graphics& g, int32_t id, int32_t x, int32_t y, int32_t w,
                                              int32_t h, int32_t value, std::shared_ptr<library::TouchOption> option) {
    return GetInstance().AddTouchComponent(id, x + g.GetOriginX(), y + g.GetOriginY(), w, h, value, std::move(option));
}

void VfGameView::Draw(library::Graphics& g) {
    const library::ScopeExit end([&] {
        g.Scale(100);
        g.ClearRenderRect();
    });
    g.SetRenderRect(GetX(), GetY(), GetWidth(), GetHeight());
    g.Scale(GetScaleRatio());
    FormManager::GetInstance().Draw(g);
}

void VfGameView::OnTouchEvent(const library::TouchEvent& event) {
    if (auto* const form = dynamic_cast<VfFormBase*>(FormManager::GetInstance().GetTopForm()))
        form->DoTouchEvent(event);
}

}  // namespace framework
