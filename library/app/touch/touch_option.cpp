/*
 * Hands out touch options from a shared pool, so that areas added again in each frame need few new
 * allocations. Create takes the next free option and clears it, and the chained setters fill it
 * in. BeginFrame starts the round again from the front; an option that somebody still holds is
 * passed over.
 */
#include "library/app/touch/touch_option.h"

#include <utility>

namespace library {

// With three options in the pool and the first still held, this gives the second and leaves next_
// at 2. An option let go later in the same frame is not given out again before BeginFrame.
TouchOption::Ptr TouchOption::Create(int32_t flag) {
    while (next_ < buffer_.size() && buffer_[next_].use_count() > 1) ++next_;
    if (next_ == buffer_.size()) buffer_.push_back(std::make_shared<TouchOption>());
    const Ptr& option = buffer_[next_++];
    // Needed even after BeginFrame, which leaves held options as they are: one released since then
    // still has its old values.
    option->Init();
    option->flag = flag;
    return option;
}

void TouchOption::BeginFrame() {
    for (const Ptr& option : buffer_) {
        // A count of 1 means that only the pool has it. Clearing it now frees what its
        // onTouchEvent captured, even if the option is not used again.
        if (option.use_count() == 1) option->Init();
    }
    next_ = 0;
}

// Lists keep their memory for the next owner. A method may hold its form: it goes at once.
void TouchOption::Init() {
    flag = denyFlag = 0;
    dragGridW = dragGridH = 0;
    dragTop = dragBottom = dragLeft = dragRight = NOT_SET;
    collisionBits = 0;
    for (Numbers* const list : {&dragCell, &args, &extendValues, &keys}) list->clear();
    margin.reset();
    button.reset();
    onTouchEvent = nullptr;
}

TouchOption::Ptr TouchOption::Create(Numbers args, int32_t flag) { return Create(flag)->Arg(std::move(args)); }

TouchOption::Ptr TouchOption::Drag(float gridX, float gridY, int32_t flag) {
    const Ptr option = Create(flag);
    option->dragGridW = gridX;
    option->dragGridH = gridY;
    return option;
}

TouchOption::Ptr TouchOption::Drag(int32_t x, int32_t y, int32_t w, int32_t h, int32_t xcells, int32_t ycells,
                                   int32_t flag) {
    const Ptr option = Create(flag);
    option->dragCell = {x, y, w, h, xcells, ycells};
    return option;
}

TouchOption::Ptr TouchOption::Arg(Numbers values) {
    args = std::move(values);
    // The chained setters need an option that a shared_ptr owns, as those from Create are;
    // shared_from_this throws for any other.
    return shared_from_this();
}

TouchOption::Ptr TouchOption::Flag(int32_t flags) {
    flag = flags;
    return shared_from_this();
}

TouchOption::Ptr TouchOption::DenyFlag(int32_t flags) {
    denyFlag = flags;
    return shared_from_this();
}

TouchOption::Ptr TouchOption::Margin(int32_t left, int32_t right, int32_t top, int32_t bottom) {
    margin = {left, right, top, bottom};
    return shared_from_this();
}

TouchOption::Ptr TouchOption::Collision(int32_t bits) {
    collisionBits |= bits;
    return shared_from_this();
}

TouchOption::Ptr TouchOption::ExtendValues(int32_t value) {
    extendValues.assign(1, value);
    return shared_from_this();
}

TouchOption::Ptr TouchOption::ExtendValues(Numbers values) {
    extendValues = std::move(values);
    return shared_from_this();
}

TouchOption::Ptr TouchOption::Keys(int32_t key) {
    keys.assign(1, key);
    return shared_from_this();
}

TouchOption::Ptr TouchOption::Keys(Numbers values) {
    keys = std::move(values);
    return shared_from_this();
}

TouchOption::Ptr TouchOption::Button(Joystick::Buttons btn, int32_t x, int32_t y, int32_t anchor, int32_t scale) {
    // Joystick::None thus takes away a button that was set before.
    button.reset();
    if (btn != Joystick::None) button = {btn, x, y, anchor, scale};
    return shared_from_this();
}

TouchOption::Ptr TouchOption::OnTouchEvent(OnTouchEventDelegate method) {
    onTouchEvent = std::move(method);
    return shared_from_this();
}

}  // namespace library
