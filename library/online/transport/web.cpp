/*
 * Builds the score server's addresses from the configured ones, the version and the optional
 * parameters, and fetches them through Http as raw bytes.
 */
#include "library/online/transport/web.h"

#include "library/io/config.h"
#include "library/online/transport/http.h"

namespace library {

namespace {

// Begins with "&", so the configured address must already contain its "?".
std::string WithVersion(const std::string& address) {
    return address + "&ver=" + std::to_string(Config::APPLI_VERSION);
}

}  // namespace

// A value that is absent drops the whole parameter, while an empty one still leaves "&m=".
std::string Web::MakeQuery(const std::string& query, const Value& param) { return param ? query + *param : ""; }

std::string Web::CgiRegistScoreURL(const Value& m, const Value& s, const Value& r) {
    return WithVersion(Config::URL_REGIST_SCORE) + MakeQuery("&m=", m) + MakeQuery("&s=", s) + MakeQuery("&r=", r);
}

std::string Web::CgiGetScoreURL(const Value& m) { return WithVersion(Config::URL_GET_SCORE) + MakeQuery("&m=", m); }

std::string Web::CgiRankingURL(const Value& m, const Value& r, const Value& p) {
    return WithVersion(Config::URL_RANKING) + MakeQuery("&m=", m) + MakeQuery("&r=", r) + MakeQuery("&p=", p);
}

// Taking the front is valid because the Raw form yields exactly one block, even for an empty
// reply.
Bytes Web::Get(const std::string& url) { return Http::Connect(url, std::nullopt, Reply::Raw).front(); }

}  // namespace library
