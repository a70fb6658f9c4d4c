/*
 * Stores named event values, hands out event ids by counting on from the built-in ones, and passes
 * events to the common control of the current application.
 */
#include "library/app/forms/common_control.h"

#include <algorithm>

#include "library/app/application.h"

namespace library {

namespace {
int32_t make_id = CommonControl::EVT_RESUME;  // the last one handed out
}

EventParams::EventParams(std::initializer_list<Entry> entries) {
    for (const Entry& entry : entries) {
        // Checked against the entries added so far; the throw leaves no half-filled object behind.
        if (Has(entry.first)) throw ArgumentError("two values of one name: " + entry.first);
        entries_.push_back(entry);
    }
}

const std::any* EventParams::Find(std::string_view key) const {
    const auto found = std::ranges::find(entries_, key, &Entry::first);
    return found == entries_.end() ? nullptr : &found->second;
}

Id CommonControl::RegistId() { return Id(++make_id, TYPE); }

void CommonControl::DoEvent(const Id& event, int32_t value, const EventParams& params) {
    // Without a current application the event is dropped silently.
    if (const IApplication* app = IApplication::FindCurrentApp()) app->GetCommonControl().OnEvent(event, value, params);
}

}  // namespace library
