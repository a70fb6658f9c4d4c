// The base of the framework's widgets. A new one is enabled and as large as the game view, which must be there.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "library/app/forms/ui_component.h"
#include "library/types/errors.h"

namespace framework {

class ComponentBase : public library::UIComponent {
public:
    explicit ComponentBase(std::string name);

protected:
    // No answer: the form's values hold for a widget that has none of its own.
    library::TouchValue GetTouchValue(int32_t /*type*/, int32_t /*index*/) override { return {}; }

    // Some widgets need no owner: a form draws them by name in every frame, and the first draw makes them. They
    // belong to the component that is being drawn, or else to the current form.
    template <class T>
    static T* FindDrawn(std::string_view name) {  // null: it was never drawn
        const library::IComponentContainer* const container = CurrentContainer();
        return container ? container->GetComponent<T>(name) : nullptr;
    }
    template <class T, class Make>
    static T& FindOrAdd(std::string_view name, Make make) {
        if (T* const found = FindDrawn<T>(name)) return *found;
        return *library::Deref(CurrentContainer()).AddComponent(make(), library::DisplayModes::Manual);
    }

    // A kind of touch areas whose events go to the widget that added them. Unless `id` names one already (not −1).
    template <class T>
    static void CreateTouchArea(int32_t& id, void (T::*on_touch)(const library::TouchEvent& event)) {
        if (id != -1) return;
        id = CreateTouchArea([on_touch](library::IComponentContainer* owner, const library::TouchEvent& event) {
            if (T* const widget = dynamic_cast<T*>(owner)) (widget->*on_touch)(event);
        });
    }

private:
    using OnTouch = std::function<void(library::IComponentContainer* owner, const library::TouchEvent& event)>;
    static int32_t CreateTouchArea(OnTouch on_touch);
    static library::IComponentContainer* CurrentContainer();
};

}  // namespace framework
