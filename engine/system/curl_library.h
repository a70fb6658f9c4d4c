// libcurl, loaded when a request first needs it: it brings twenty-five libraries along, which would cost
// every start of the game time and 8 MB of memory.
#pragma once

#include <curl/curl.h>

namespace engine {

struct CurlLibrary {
    CurlLibrary();  // throws std::runtime_error when it cannot be loaded

    decltype(&curl_global_init) global_init;
    decltype(&curl_free) free;
    decltype(&curl_easy_init) easy_init;
    decltype(&curl_easy_cleanup) easy_cleanup;
    decltype(&curl_easy_escape) easy_escape;
    decltype(&curl_easy_setopt) easy_setopt;
    decltype(&curl_easy_strerror) easy_strerror;
    decltype(&curl_multi_init) multi_init;
    decltype(&curl_multi_cleanup) multi_cleanup;
    decltype(&curl_multi_add_handle) multi_add_handle;
    decltype(&curl_multi_remove_handle) multi_remove_handle;
    decltype(&curl_multi_perform) multi_perform;
    decltype(&curl_multi_poll) multi_poll;
    decltype(&curl_multi_wakeup) multi_wakeup;
    decltype(&curl_multi_info_read) multi_info_read;
};

// Loads it at the first call; it stays until the process ends.
const CurlLibrary& Curl();

}  // namespace engine
