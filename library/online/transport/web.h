// The old score server, whose addresses the configuration has. Requests hold up their caller.
#pragma once

#include <optional>
#include <string>

#include "library/types/bytes.h"

namespace library {

class Web {
public:
    using Value = std::optional<std::string>;

    Web() = delete;

    static std::string MakeQuery(const std::string& query, const Value& param);  // not encoded

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    static Bytes CgiRegistScore(const Value& m, const Value& s, const Value& r) {
        return Get(CgiRegistScoreURL(m, s, r));
    }
    static Bytes CgiGetScore(const Value& m) { return Get(CgiGetScoreURL(m)); }
    static Bytes CgiRanking(const Value& m, const Value& r, const Value& p) { return Get(CgiRankingURL(m, r, p)); }
    static std::string CgiRegistScoreURL(const Value& m, const Value& s, const Value& r);
    static std::string CgiGetScoreURL(const Value& m);
    static std::string CgiRankingURL(const Value& m, const Value& r, const Value& p);

private:
    static Bytes Get(const std::string& url);
};

}  // namespace library
