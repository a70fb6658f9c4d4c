// What happens to the application from outside. Forms hear of it from the top of the stack downwards, until
// one takes it.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace library {

enum class AppEventType : int32_t {
    Hidden,   // went to the background
    Sleep,    // never sent
    Browser,  // a page is about to be opened; its address is the only argument
    Exit,     // once
    Resume
};

struct AppEvent {
    AppEventType Type = AppEventType::Hidden;
    std::vector<std::string> Args = {};
};

}  // namespace library
