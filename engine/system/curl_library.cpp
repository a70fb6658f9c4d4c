/*
 * Loads libcurl at run time and fills a table with its functions, through which callers reach it.
 * Either the whole table is filled and the library initialised, or the constructor throws.
 */
#include "engine/system/curl_library.h"

#include <dlfcn.h>

#include <stdexcept>
#include <string>

namespace engine {

CurlLibrary::CurlLibrary() {
    // Not closed again, as the pointers lead into it.
    void* const library = dlopen("libcurl.so.4", RTLD_NOW);
    if (!library) throw std::runtime_error("the network cannot be used: libcurl is missing");
    // The type of each pointer comes from its field, so only the name must fit.
    const auto find = [&](auto& function, const char* name) {
        void* const symbol = dlsym(library, name);
        if (!symbol) throw std::runtime_error("the network cannot be used: libcurl has no " + std::string(name));
        function = reinterpret_cast<std::remove_reference_t<decltype(function)>>(symbol);
    };
    find(global_init, "curl_global_init");
    find(free, "curl_free");
    find(easy_init, "curl_easy_init");
    find(easy_cleanup, "curl_easy_cleanup");
    find(easy_escape, "curl_easy_escape");
    find(easy_setopt, "curl_easy_setopt");
    find(easy_strerror, "curl_easy_strerror");
    find(multi_init, "curl_multi_init");
    find(multi_cleanup, "curl_multi_cleanup");
    find(multi_add_handle, "curl_multi_add_handle");
    find(multi_remove_handle, "curl_multi_remove_handle");
    find(multi_perform, "curl_multi_perform");
    find(multi_poll, "curl_multi_poll");
    find(multi_wakeup, "curl_multi_wakeup");
    find(multi_info_read, "curl_multi_info_read");
    if (global_init(CURL_GLOBAL_DEFAULT) != CURLE_OK) throw std::runtime_error("the network cannot be used");
}

const CurlLibrary& Curl() {
    // Threads that come at the same time wait for the first. If the constructor throws, the next
    // call tries again.
    static const CurlLibrary curl;
    return curl;
}

}  // namespace engine
