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

void VfGameView::Draw(library::Graphics& g) {
    const library::ScopeExit end([&] { g.Scale(100); });
    g.Scale(GetScaleRatio());
    FormManager::GetInstance().Draw(g);
}

void VfGameView::OnTouchEvent(const library::TouchEvent& event) {
    if (auto* const form = dynamic_cast<VfFormBase*>(FormManager::GetInstance().GetTopForm()))
        form->DoTouchEvent(event);
}

}  // namespace framework
