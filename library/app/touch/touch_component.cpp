/*
 * Copies touch areas, ranks them by priority and tells which component an area was added for.
 */
#include "library/app/touch/touch_component.h"

#include "library/app/forms/ui_component.h"

namespace library {

// The option is cloned, so changing it in the copy leaves the original's alone. hasCount is not
// taken over: the copy starts at 0.
TouchComponent::TouchComponent(const TouchComponent& other)
    : surface_(other.surface_),
      id(other.id),
      x(other.x),
      y(other.y),
      width(other.width),
      height(other.height),
      value(other.value),
      option(other.option ? std::make_shared<TouchOption>(*other.option) : nullptr),
      paintX(other.paintX),
      paintY(other.paintY),
      paintFrame(other.paintFrame),
      component(other.component) {}

int32_t TouchComponent::GetPriority() const {
    // Flags win over hasCount, and the higher flag over the lower: TOP with MIN gives 3.
    constexpr int32_t HELD = -10, MIN = 0, NORMAL = 1, MAX = 2, TOP = 3;
    const int32_t flag = option ? option->flag : 0;  // also those that are denied
    if (flag & TouchOption::FLAG_TOP_PRIORITY) return TOP;
    if (flag & TouchOption::FLAG_MAX_PRIORITY) return MAX;
    if (flag & TouchOption::FLAG_MIN_PRIORITY) return MIN;
    return hasCount > 0 ? HELD : NORMAL;
}

// Ownership is compared because an expired component also locks to null, yet its area still had an
// owner.
bool TouchComponent::IsOf(const UIComponent* owner) const {
    const std::weak_ptr<UIComponent> none;
    const bool has_owner = component.owner_before(none) || none.owner_before(component);
    return owner ? component.lock().get() == owner : !has_owner;
}

}  // namespace library
