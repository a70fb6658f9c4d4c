/*
 * Ends the process once the X server is gone, by two ways that meet in End: an error handler set
 * in Xlib, and a second connection whose socket Check polls. Under another video driver the
 * library stays null and Check returns at once.
 */
#include "engine/display_end.h"

#include <SDL.h>
#include <dlfcn.h>
#include <poll.h>

#include <cstdlib>
#include <string_view>

#include "engine/system/log.h"

namespace engine {

namespace {

[[noreturn]] void End() {
    LogLine("The display has gone.");
    std::_Exit(1);
}

void* FindLibrary() {
    const char* const driver = SDL_GetCurrentVideoDriver();
    // RTLD_NOLOAD gives a handle to a library that is already in the process and loads none
    // itself.
    return driver == std::string_view("x11") ? dlopen("libX11.so.6", RTLD_LAZY | RTLD_NOLOAD) : nullptr;
}

template <class Function>
Function* Find(void* library, const char* name) {
    return library ? reinterpret_cast<Function*>(dlsym(library, name)) : nullptr;
}

void* Connect(void* library) {
    auto* const open = Find<void*(const char*)>(library, "XOpenDisplay");
    return open ? open(nullptr) : nullptr;
}

}  // namespace

DisplayEnd::DisplayEnd() : library_(FindLibrary()), own_connection_(Connect(library_)) {
    if (own_connection_) socket_ = Find<int(void*)>(library_, "XConnectionNumber")(own_connection_);
    using Handler = int(void* display);
    if (auto* const set_handler = Find<Handler*(Handler*)>(library_, "XSetIOErrorHandler"))
        set_handler([](void*) -> int { End(); });
}

DisplayEnd::~DisplayEnd() {
    if (own_connection_) Find<int(void*)>(library_, "XCloseDisplay")(own_connection_);
    if (library_) dlclose(library_);
}

void DisplayEnd::Check() const {
    if (socket_ < 0) return;
    // Without any requested event poll still reports a hang-up or an error, so mere data does not
    // count.
    pollfd connection{.fd = socket_, .events = 0, .revents = 0};
    if (poll(&connection, 1, 0) > 0) End();
}

}  // namespace engine
