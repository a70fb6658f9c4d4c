// The base of the framework's widgets. A new one is enabled and as large as the game view, which must be there.
#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "library/app/ui_component.h"
#include "library/types/errors.h"

namespace framework {

class ComponentBase : public library::UIComponent {
public:
    explicit ComponentBase(std::string name);

protected:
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

private:
    static library::IComponentContainer* CurrentContainer();
};

}  // namespace framework
