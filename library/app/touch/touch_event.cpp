/*
 * Builds touch events, sorts their types into those that hold an area and the rest, and writes an
 * event as text.
 */
#include "library/app/touch/touch_event.h"

#include <utility>

namespace library {

TouchEvent::TouchEvent(int32_t type, std::shared_ptr<TouchComponent> component)
    : type(type), component(std::move(component)) {}

// TYPE_ON is not among them although it is sent for a held area; nor are the pinch types, which
// may come without an area.
bool TouchEvent::IsPositive(int32_t type) {
    switch (type) {
    case TYPE_DOWN:
    case TYPE_ENTER:
    case TYPE_MOVE:
    case TYPE_DRAG:
    case TYPE_GRID_DRAG:
    case TYPE_CELL_DRAG: return true;
    default: return false;
    }
}

std::string TouchEvent::ToString() const {
    const auto name = [this]() -> std::string {
        switch (type) {
        case TYPE_DOWN: return "TYPE_DOWN";
        case TYPE_UP: return "TYPE_UP";
        case TYPE_ENTER: return "TYPE_ENTER";
        case TYPE_LEAVE: return "TYPE_LEAVE";
        case TYPE_MOVE: return "TYPE_MOVE";
        case TYPE_CLICK: return "TYPE_CLICK";
        case TYPE_LOST: return "TYPE_LOST";
        case TYPE_DRAG: return "TYPE_DRAG";
        case TYPE_GRID_DRAG: return "TYPE_GRID_DRAG";
        case TYPE_CELL_DRAG: return "TYPE_CELL_DRAG";
        case TYPE_CANCEL: return "TYPE_CANCEL";
        case TYPE_ON: return "TYPE_ON";
        // The pinch types end up here too: TYPE_PINCH reads "NONE[12]".
        default: return "NONE[" + std::to_string(type) + "]";
        }
    };
    const std::string text = "TouchEvent:" + name();
    // An event may have no area, so id and value are read only after this check.
    if (!component) return text + ":component=";
    return text + " (" + std::to_string(component->id) + "," + std::to_string(component->value) + ")";
}

}  // namespace library
