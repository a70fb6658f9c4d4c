/*
 * Defines the settings, reaches them by name and looks up single values in a developer's text
 * file. The key list is expanded once into the static members and once into the KEYS table, so a
 * new key appears in both. Set and Get use FindKey to get a typed pointer from that table, and so
 * work on the very members that other code reads directly.
 */
#include "library/io/config.h"

#include <algorithm>

#include "engine/host.h"
#include "library/io/string_util.h"
#include "library/types/errors.h"
#include "library/types/text.h"

namespace library {

#define LIBRARY_CONFIG_DEFINE(type, name, value) type Config::name = value;
LIBRARY_CONFIG_KEYS(LIBRARY_CONFIG_DEFINE)
#undef LIBRARY_CONFIG_DEFINE

namespace {

struct Key {
    std::string_view name;
    // The kind of pointer also records the type of the setting, which Set compares with the value.
    std::variant<bool*, int32_t*, std::string*> place;
};

constexpr Key KEYS[] = {
#define LIBRARY_CONFIG_KEY(type, name, value) {#name, &Config::name},
    LIBRARY_CONFIG_KEYS(LIBRARY_CONFIG_KEY)
#undef LIBRARY_CONFIG_KEY
};

const Key* FindKey(std::string_view name) {
    const auto key = std::find_if(std::begin(KEYS), std::end(KEYS), [&](const Key& k) { return k.name == name; });
    return key == std::end(KEYS) ? nullptr : key;
}

}  // namespace

bool Config::Set(std::string_view name, const ConfigValue::Value& value) {
    const Key* key = FindKey(name);
    if (!key) return false;
    std::visit(
        [&](auto* place) {
            // The types must match exactly: an int32_t for a bool setting is not converted but
            // throws.
            const auto* fitting = std::get_if<std::remove_pointer_t<decltype(place)>>(&value);
            if (!fitting) throw CastError("another type than the setting has: " + std::string(name));
            *place = *fitting;
        },
        key->place);
    return true;
}

std::optional<ConfigValue::Value> Config::Get(std::string_view name) {
    const Key* key = FindKey(name);
    if (!key) return std::nullopt;
    return std::visit([](const auto* place) { return ConfigValue::Value(*place); }, key->place);
}

std::string Config::ConvertExtension(std::string_view file) {
    if (!IsModernDevice()) return std::string(file);
    return StringUtil::Replace(StringUtil::Replace(file, ".gif", ".png"), ".mld", ".ogg");
}

std::optional<std::string> Config::GetConfigValue(std::string_view key) {
    const auto file = engine::GetHost().files->Read("config.inf");
    return file ? FindConfigValue(StringUtil::GetString(*file), key) : std::nullopt;
}

std::optional<std::string> Config::FindConfigValue(std::string_view text, std::string_view key) {
    const auto is_plain = [](char c) {
        return (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z');
    };
    while (!text.empty()) {
        // The last line may lack a line break; find then gives npos, and the end of the text is
        // used instead.
        const std::size_t end = std::min(text.find('\n'), text.size());
        std::string_view line = Trim(text.substr(0, end));
        text.remove_prefix(std::min(end + 1, text.size()));
        if (!line.starts_with(key)) continue;
        line = Trim(line.substr(key.size()));
        // The key was only compared as a prefix. For "lang", the line "language = en" leaves "uage
        // = en" and is passed over here.
        if (!line.starts_with('=')) continue;
        line = Trim(line.substr(1));
        // An empty value, or one with anything but ASCII letters and digits, does not end the
        // search; a later line with the same key can still match.
        if (!line.empty() && std::all_of(line.begin(), line.end(), is_plain)) return std::string(line);
    }
    return std::nullopt;
}

}  // namespace library
