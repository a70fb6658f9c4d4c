/*
 * Sizes each new widget to the game view and finds the container that FindDrawn and FindOrAdd work
 * on: the component being drawn if there is one, otherwise the current form.
 */
#include "framework/ui/component_base.h"

#include <utility>

#include "framework/core/form_manager.h"
#include "framework/ui/vf_game_view.h"

namespace framework {

ComponentBase::ComponentBase(std::string name) : UIComponent(std::move(name)) {
    const VfGameView& view = VfGameView::GetInstance();
    size_ = library::Size(view.GetGameWidth(), view.GetGameHeight());
    SetEnable(true);
}

library::IComponentContainer* ComponentBase::CurrentContainer() {
    if (UIComponent* const component = Current()) return component;
    return FormManager::GetInstance().GetCurrentForm();
}

}  // namespace framework
