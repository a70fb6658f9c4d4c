// Texts by number, so that saves and scripts can refer to them: the fixed ones of "strtbl.txt", and from
// USERHEAD up those that a save registers while it is packed.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace library {

class InputStream;
class JarInflater;
class OutputStream;

class TextTable {
public:
    static constexpr int32_t USERHEAD = 1000000;

    TextTable() = delete;

    static void SetTag(const std::string& tag);      // for what follows
    static int32_t Regist(const std::string& text);  // the same text under the same tag has one number
    static std::optional<std::string> Get(int32_t id);
    static void Clear();  // forgets the registered texts of the current tag

    static void Load(JarInflater& jar);
    static void Serialize(OutputStream& stream);
    static void Deserialize(InputStream& stream);  // throws a FormatError when it is damaged
};

}  // namespace library
