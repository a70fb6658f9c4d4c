// What a request sends and gets back, and the ways in which it fails.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "library/io/exceptions.h"
#include "library/types/bytes.h"

namespace library {

using Body = std::optional<Bytes>;  // none makes a request a GET
using Blocks = std::vector<Bytes>;

enum class Reply : uint8_t {
    Raw,      // one block, as it came
    Checked,  // begins with "OK"; what follows is one block
    Split,    // begins with "OK"; blocks follow, each behind its length
};

// What the game service says has gone wrong.
enum ErrorCode : int32_t {
    HTTP_NG = -98,  // a failure without a code of its own
    HTTP_OK = 0,
    ERROR_NG = 1,
    ERROR_MAINTENANCE = 2,
    ERROR_CHECK_SUM = 3,
    ERROR_VERSIONUP = 4,
    ERROR_PARAM_MISSING = 5,
    ERROR_PARAM_NG = 6,
    ERROR_USER_AGENT = 7,
    ERROR_WRITE_FILE = 9,
    ERROR_READ_FILE = 10,
    ERROR_MAKE_DIR = 11,
    ERROR_DB_CONNECT = 100,
    ERROR_DB_TRANSACTION = 101,
    ERROR_DB_COMMIT = 102,
    ERROR_DB_ROLLBACK = 103,
    ERROR_DB_QUERY = 104,
    ERROR_FRIEND_FULL = 200,
    ERROR_FRIEND_APPLY_FULL = 201,
    ERROR_FRIEND_ALREADY_APPLY = 202,
    ERROR_FRIEND_ALREADY_FRIEND = 203,
    ERROR_FRIEND_SEARCH_NOT_FOUND = 204,
    ERROR_FRIEND_FAILE_APPROBE = 205,
    ERROR_FRIEND_CONNECTION = 206,
    ERROR_GIFT_NOT_FOUND = 210,
};

// The service has answered, with a refusal. Its text is for the player.
class ServiceError : public VelmoException {
public:
    ServiceError(int32_t code, std::string text) : VelmoException("http error", std::move(text)), code_(code) {}
    int32_t Code() const { return code_; }

private:
    int32_t code_;
};

// No answer came: the network is down, or too slow. The player may be asked to try again.
class ConnectionException : public IoError {
public:
    using IoError::IoError;
    const char* Name() const override { return "ConnectionException"; }
    int32_t GetStatus() const { return -1; }
};

// There is always a block, unless the form is Split. Throws a ServiceError, or an IoError when the bytes make no sense.
Blocks ParseReply(std::span<const uint8_t> reply, Reply form);

bool HasErrorCode(const std::exception& error, ErrorCode code);
std::string ReplyText(std::span<const uint8_t> block);  // UTF-8; what is none becomes a replacement character

}  // namespace library
