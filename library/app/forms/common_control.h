// The hub of events that concern the whole application. The game puts its own subclass in place
// (IApplication::SetCommonControl) and hears every event there.
#pragma once

#include <any>
#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "library/app/tasks/id.h"

namespace library {

// Named values, in the order in which they were given.
class EventParams {
public:
    using Entry = std::pair<std::string, std::any>;

    EventParams() = default;
    EventParams(std::initializer_list<Entry> entries);  // a name given twice is an ArgumentError

    // Null when there is none of that name and type.
    template <class T>
    const T* Get(std::string_view key) const {
        return std::any_cast<T>(Find(key));
    }
    bool Has(std::string_view key) const { return Find(key) != nullptr; }

private:
    const std::any* Find(std::string_view key) const;
    std::vector<Entry> entries_;
};

class CommonControl {
public:
    static constexpr std::string_view TYPE = "velmo.nexa.ui.CommonControl";
    static constexpr Id EVT_HIDDEN{1, TYPE, "EVT_HIDDEN"};  // the application went to the background
    static constexpr Id EVT_SLEEP{2, TYPE, "EVT_SLEEP"};
    static constexpr Id EVT_BROWSER{3, TYPE, "EVT_BROWSER"};  // "url", a std::string, is about to be opened
    static constexpr Id EVT_EXIT{4, TYPE, "EVT_EXIT"};
    static constexpr Id EVT_RESUME{5, TYPE, "EVT_RESUME"};

    virtual ~CommonControl() = default;

    virtual void OnEvent(const Id& /*event*/, int32_t /*value*/, const EventParams& /*params*/) {}

    // The next free id for an event, from 6 on. At the start of the program, always in the same order.
    static Id RegistId();

    // Tells the application's common control:
    //     CommonControl::DoEvent(CommonControl::EVT_BROWSER, 0, {{"url", url}});
    static void DoEvent(const Id& event, int32_t value = 0, const EventParams& params = {});
};

}  // namespace library
