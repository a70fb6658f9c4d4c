// The link between this installation and an account on the maker's account server. The player signs in with his own
// browser; when he comes back, the game asks the server for the account that its key now belongs to.
#pragma once

#include <atomic>
#include <exception>
#include <functional>
#include <string>

namespace library {

class VelmoAccount {
public:
    VelmoAccount() = delete;

    static constexpr const char* PREF_KEY = "KEY";
    static constexpr const char* PREF_USROBJID = "USR_OBJ_ID";
    // What kind of value the server is to encipher: the product, the account, the friend id.
    static constexpr const char *ENC_KEY_0 = "0", *ENC_KEY_3 = "3", *ENC_KEY_4 = "4";
    // Which of them did not come back, for the login page and for the player's own page.
    static constexpr const char *ENC_PID_ERR_01 = "E101", *ENC_PID_ERR_02 = "E102", *ENC_USRID_ERR_01 = "E111",
                                *ENC_FRIID_ERR_01 = "E121", *ENC_FRIID_ERR_02 = "E122";

    static std::string Key();  // of this installation; made when it is first asked for
    static std::string UserObjectId();
    static bool IsLogined() { return !UserObjectId().empty(); }
    static void Unlink();

    static bool OpenLoginPage();  // on a worker, which waits until the player is back; true: he is signed in
    static inline std::atomic<bool> IsOpendLoginPage = false;

    // Main thread. The answers come some frames later; `enciphered` is empty when the server has failed.
    static void UpdateUserObjectId(std::function<void()> then = {});
    static void Encipher(const std::string& value, const char* kind,
                         std::function<void(const std::string& enciphered)> then);
    static std::string ErrorText(const char* code);
};

}  // namespace library
