/*
 * Gives widgets their starting size, the container they are looked up in and the bridge from touch
 * areas to their handlers. A name is found again when the call sees the same container as the draw
 * that added it.
 */
#include "framework/ui/widgets/component_base.h"

#include <utility>

#include "framework/core/forms/form_manager.h"
#include "framework/ui/view/vf_game_view.h"

namespace framework {

ComponentBase::ComponentBase(std::string name) : UIComponent(std::move(name)) {
    const VfGameView& view = VfGameView::GetInstance();
    size_ = library::Size(view.GetGameWidth(), view.GetGameHeight());
    SetEnable(true);
}

int32_t ComponentBase::CreateTouchArea(OnTouch on_touch) {
    // Of what the view passes, the handler gets just the sender and the event; the template in the
    // header casts that sender to its widget type.
    return VfGameView::CreateTouchComponent(
        0, 0, 0, 0, false, true,
        [on_touch = std::move(on_touch)](library::IComponentContainer* sender, library::SurfaceBase& /*surface*/,
                                         int32_t /*id*/, int32_t /*type*/, int32_t /*v*/,
                                         const library::TouchEvent& event) { on_touch(sender, event); });
}

library::IComponentContainer* ComponentBase::CurrentContainer() {
    if (UIComponent* const component = Current()) return component;
    return FormManager::GetInstance().GetCurrentForm();
}

}  // namespace framework
