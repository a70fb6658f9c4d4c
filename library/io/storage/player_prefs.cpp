/*
 * Passes small typed settings on to the host's preferences, with a prefix for the package before
 * the key. Reading, writing, testing and deleting a key go through GetKey, so a value is found
 * again only while Config still gives the same prefix.
 */
#include "library/io/storage/player_prefs.h"

#include "engine/host.h"
#include "library/io/config.h"
#include "library/types/errors.h"
#include "library/types/text.h"

namespace library {

namespace {

engine::Preferences& Store() { return Deref(engine::GetHost().preferences); }

}  // namespace

// With the root folder "a/b/" the key "vol" becomes "a_b_vol". Without a folder it is "root_vol"
// where there are several packages, and plain "vol" otherwise.
std::string PlayerPrefs::GetKey(std::string_view key) {
    if (!Config::ROOT_FOLDER.empty()) return ReplaceAll(Config::ROOT_FOLDER, "/", "_").append(key);
    return (Config::MULTIPLE_PACKAGE ? "root_" : "") + std::string(key);
}

int32_t PlayerPrefs::GetInt(std::string_view key, int32_t defaultValue) {
    return Store().GetInt(GetKey(key), defaultValue);
}

float PlayerPrefs::GetFloat(std::string_view key, float defaultValue) {
    return Store().GetFloat(GetKey(key), defaultValue);
}

std::string PlayerPrefs::GetString(std::string_view key, std::string_view defaultValue) {
    return Store().GetString(GetKey(key), defaultValue);
}

void PlayerPrefs::SetInt(std::string_view key, int32_t value) { Store().Set(GetKey(key), value); }

void PlayerPrefs::SetFloat(std::string_view key, float value) { Store().Set(GetKey(key), value); }

void PlayerPrefs::SetString(std::string_view key, std::string_view value) {
    Store().Set(GetKey(key), std::string(value));
}

bool PlayerPrefs::HasKey(std::string_view key) { return Store().Has(GetKey(key)); }

void PlayerPrefs::DeleteKey(std::string_view key) { Store().Delete(GetKey(key)); }

void PlayerPrefs::DeleteAll() {
    // The call below is given no prefix, so it could not spare the keys of the other packages.
    if (Config::MULTIPLE_PACKAGE) throw StateError("DeleteAll は使えません。");
    Store().DeleteAll();
}

void PlayerPrefs::Save() { Store().Save(); }

}  // namespace library
