/*
 * Keeps the components of a container and searches them by exact type, by name or by both. The
 * searches run through Visit, which goes in the order of the list and stops at the first component
 * its callback accepts. Containers and components point at each other, so both sides must be
 * updated together.
 */
#include "library/app/forms/component_container.h"

#include "library/app/forms/ui_component.h"
#include "library/types/errors.h"

namespace library {

IComponentContainer::~IComponentContainer() {
    // A shared component may live on after the container, and must not keep a pointer to it.
    for (const auto& component : components_) std::erase(component->parentContainers_, this);
}

void IComponentContainer::DoAddComponent(const std::shared_ptr<UIComponent>& component) {
    DoAddComponent(component, Deref(component).DefaultDisplayMode(), component->DefaultLayer());
}

void IComponentContainer::RemoveComponent(UIComponent& component) { component.InvokeRemoveComponent(*this); }

bool IComponentContainer::HasName(const UIComponent& component, std::string_view name) {
    return component.Name() == name;
}

// By index: what is asked may add or remove.
bool IComponentContainer::Visit(const Visitor& stop) const {
    // The size is read anew at each step, so a component added at the end meanwhile is visited as
    // well.
    for (std::size_t i = 0; i < components_.size(); ++i) {
        if (stop(*components_[i])) return true;
    }
    return false;
}

UIComponent* IComponentContainer::GetComponent(const std::type_info& type) const {
    UIComponent* found = nullptr;
    // The assignment gives a non-null pointer, so a match also stops the visit. A class derived
    // from the type does not match.
    Visit([&](UIComponent& component) { return typeid(component) == type && (found = &component); });
    return found;
}

UIComponent* IComponentContainer::GetComponent(const std::type_info& type, std::string_view name) const {
    UIComponent* found = nullptr;
    Visit([&](UIComponent& component) {
        return typeid(component) == type && component.Name() == name && (found = &component);
    });
    return found;
}

UIComponent* IComponentContainer::GetComponent(std::string_view name) const {
    UIComponent* found = nullptr;
    Visit([&](UIComponent& component) { return component.Name() == name && (found = &component); });
    return found;
}

std::vector<UIComponent*> IComponentContainer::GetComponents(const std::type_info& type) const {
    std::vector<UIComponent*> found;
    Visit([&](UIComponent& component) {
        if (typeid(component) == type) found.push_back(&component);
        return false;
    });
    return found;
}

}  // namespace library
