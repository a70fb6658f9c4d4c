// What holds components: a form, or a component with parts of its own.
#pragma once

#include <concepts>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <utility>
#include <vector>

namespace library {

class UIComponent;

enum class DisplayModes : int32_t {
    Form,   // its container draws and updates it
    Float,  // belongs to a form, but lies above all forms and goes on while others cover its own
    Manual  // its container updates it; its owner draws it
};

class IComponentContainer {
public:
    using ComponentList = std::vector<std::shared_ptr<UIComponent>>;

    IComponentContainer() = default;
    virtual ~IComponentContainer();  // those that somebody else holds stay, without it
    IComponentContainer(const IComponentContainer&) = delete;
    IComponentContainer& operator=(const IComponentContainer&) = delete;

    const ComponentList& Components() const { return components_; }  // in the order in which they were added

    // Returns what was added: menu_ = AddComponent(std::make_shared<MenuComponent>("menu"));
    // Without a mode the component's own default counts.
    template <std::derived_from<UIComponent> T>
    std::shared_ptr<T> AddComponent(std::shared_ptr<T> component) {
        DoAddComponent(component);
        return component;
    }
    template <std::derived_from<UIComponent> T>
    std::shared_ptr<T> AddComponent(std::shared_ptr<T> component, DisplayModes mode, int32_t layer = 0) {
        DoAddComponent(component, mode, layer);
        return component;
    }
    void RemoveComponent(UIComponent& component);  // ends it when nobody else holds it

    // The first that is a T or derived from it; null when there is none. A form also finds the floating
    // components of the other forms on the stack.
    template <class T>
    T* GetComponent() const {
        T* found = nullptr;
        Visit([&](UIComponent& component) { return (found = dynamic_cast<T*>(&component)) != nullptr; });
        return found;
    }
    template <class T>
    T* GetComponent(std::string_view name) const {
        T* found = nullptr;
        Visit([&](UIComponent& component) {
            return HasName(component, name) && (found = dynamic_cast<T*>(&component)) != nullptr;
        });
        return found;
    }
    template <class T>
    std::vector<T*> GetComponents() const {
        std::vector<T*> found;
        Visit([&](UIComponent& component) {
            if (T* const match = dynamic_cast<T*>(&component)) found.push_back(match);
            return false;
        });
        return found;
    }

    // Of exactly this class: GetComponent(typeid(MenuComponent)).
    UIComponent* GetComponent(const std::type_info& type) const;
    UIComponent* GetComponent(const std::type_info& type, std::string_view name) const;
    UIComponent* GetComponent(std::string_view name) const;
    std::vector<UIComponent*> GetComponents(const std::type_info& type) const;

protected:
    friend class UIComponent;

    // What the look-ups see, one by one until `stop` answers true; true when it did.
    using Visitor = std::function<bool(UIComponent& component)>;
    virtual bool Visit(const Visitor& stop) const;

    virtual void DoAddComponent(const std::shared_ptr<UIComponent>& component, DisplayModes mode, int32_t layer) = 0;

    ComponentList components_;

private:
    void DoAddComponent(const std::shared_ptr<UIComponent>& component);
    static bool HasName(const UIComponent& component, std::string_view name);
};

}  // namespace library
