// Where the maker's servers are. As the game is shipped every host is empty and nothing is ever sent; docs/ONLINE.md
// says how to set them. They are set before the first request and do not change afterwards.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "library/types/bytes.h"

namespace library {

struct ServiceSettings {
    // A server for the players, and one for developers' builds and recorded plays. Addresses end in "/".
    struct Hosts {
        std::string production, development;
        const std::string& Current() const { return IsDevelopmentRun() ? development : production; }
    };

    static ServiceSettings& Get();
    static bool IsDevelopmentRun();

    // Takes lines of "name = value"; "#" begins a comment. A name that is unknown is a FormatError.
    void Load(std::string_view text);

    std::vector<std::string> Addresses() const;  // all that are set

    // Folders of the account server; without that setting, those that the build names.
    std::string AccountScripts() const;
    std::string AccountPages() const;

    Hosts game, common, payment, backup;
    std::string coin_log, transfer, notification, account, portal, analytics;
    std::string install_tracking_id, language_tracking_id;
    std::string rental_domain;                                     // developers are warned of hosts below it
    std::vector<std::pair<std::string, std::string>> https_hosts;  // old and new names of those that moved
    std::vector<int32_t> second_id_products;                       // back up under the second user id
    std::vector<int32_t> request_id_products;                      // show the user id when an account is deleted

    // These only disguise what is sent or stored, and protect nothing: every copy of the game has them.
    Bytes query_key = {0x4D, 0x79, 0x6B};
    Bytes text_key = {0x12, 0x5A, 0x33, 0x6C};
    Bytes body_trailer = {0x4D, 0x59, 0x4B, 0x4F};
    Bytes receipt_key = {0x68, 0x65, 0x69, 0x61, 0x6E, 0x21};
    Bytes intent_key = ToBytes("Miyako, the capital of flowers and the moon.");
    std::string transfer_path = "Qm4rWz8e";
};

}  // namespace library
