/*
 * Gives out texts by number from two tables that are shared by the whole program: fixed ones read
 * by Load, and registered ones that start at USERHEAD. Regist looks for the text under the tag
 * last set and reuses its slot or takes the lowest free one; Get goes the other way and picks the
 * table by the size of the number. SetTag decides what Regist and Clear work on. Serialize and
 * Deserialize carry the registered texts alone, so Load may come before or after them.
 */
#include "library/media/text_table.h"

#include <iterator>
#include <map>
#include <utility>

#include "library/io/codecs/jar_inflater.h"
#include "library/io/streams/stream_util.h"
#include "library/types/errors.h"
#include "library/types/jnumbers.h"
#include "library/types/text.h"

namespace library {

namespace {

struct TextData {
    std::string tag, text;
};

// Both by slot. `ids` finds the slot of a registered text.
struct Tables {
    std::map<int32_t, std::string> system;
    std::map<int32_t, TextData> user;
    std::map<std::pair<std::string, std::string>, int32_t> ids;
    int32_t first_free = 0;  // every slot of `user` below is taken
    std::string tag;
};

Tables& TheTables() {
    static Tables tables;
    return tables;
}

void Add(Tables& tables, int32_t slot, TextData data) {
    // try_emplace keeps the first slot when the same tag and text come twice, as Deserialize might
    // read them; both slots stay readable in `user`. It must run before data is moved away.
    tables.ids.try_emplace({data.tag, data.text}, slot);
    tables.user.insert_or_assign(slot, std::move(data));
}

// "id TAB tag TAB text". Lines of any other form count for nothing.
void ReadLine(std::map<int32_t, std::string>& table, std::string_view line) {
    const std::size_t first = line.find('\t');
    const std::size_t second = first == line.npos ? first : line.find('\t', first + 1);
    if (second == line.npos) return;
    int32_t id = -1;
    try {
        id = JInteger::ParseInt(line.substr(0, first));
    } catch (const Error&) { return; }
    if (id < 0 || id >= TextTable::USERHEAD) return;
    // The second field is dropped: "7 TAB name TAB Hello" stores Hello under 7. A later line with
    // the same number wins.
    table[id] = ReplaceAll(line.substr(second + 1), "\\n", "\n");
}

}  // namespace

void TextTable::SetTag(const std::string& tag) { TheTables().tag = tag; }

int32_t TextTable::Regist(const std::string& text) {
    Tables& tables = TheTables();
    const auto known = tables.ids.find({tables.tag, text});
    if (known != tables.ids.end()) return USERHEAD + known->second;
    while (tables.user.contains(tables.first_free)) ++tables.first_free;
    // first_free is left as it is, so the return below still names the new slot; the next call
    // steps past it.
    Add(tables, tables.first_free, {tables.tag, text});
    return USERHEAD + tables.first_free;
}

std::optional<std::string> TextTable::Get(int32_t id) {
    const Tables& tables = TheTables();
    if (id >= USERHEAD) {
        const auto found = tables.user.find(id - USERHEAD);
        return found == tables.user.end() ? std::nullopt : std::optional(found->second.text);
    }
    const auto found = tables.system.find(id);
    return found == tables.system.end() ? std::nullopt : std::optional(found->second);
}

void TextTable::Clear() {
    Tables& tables = TheTables();
    // Both maps must lose the same entries, or Regist would return a slot without a text.
    std::erase_if(tables.user, [&](const auto& entry) { return entry.second.tag == tables.tag; });
    std::erase_if(tables.ids, [&](const auto& entry) { return entry.first.first == tables.tag; });
    // Slots freed in the middle are found again from 0, so a number may later stand for another
    // text.
    tables.first_free = 0;
}

void TextTable::Load(JarInflater& jar) {
    std::map<int32_t, std::string>& table = TheTables().system;
    table.clear();
    if (!jar.Exist("strtbl.txt")) return;
    const std::optional<Bytes> file = jar.GetData("strtbl.txt");
    if (!file) return;
    const std::string text(file->begin(), file->end());
    for (const std::string& line : SplitAll(text, "\n")) ReadLine(table, line);
}

void TextTable::Serialize(OutputStream& stream) {
    const std::map<int32_t, TextData>& table = TheTables().user;
    StreamUtil::WriteInt(stream, static_cast<int32_t>(table.size()));
    for (const auto& [slot, data] : table) {
        // Slots are written out because Clear can leave gaps between them.
        StreamUtil::WriteInt(stream, slot);
        StreamUtil::WriteString(stream, data.tag);
        StreamUtil::WriteString(stream, data.text);
    }
}

void TextTable::Deserialize(InputStream& stream) {
    Tables& tables = TheTables();
    tables.user.clear();
    tables.ids.clear();
    tables.first_free = 0;
    if (stream.Available() <= 0) return;
    for (int32_t count = StreamUtil::ReadInt(stream); count > 0; --count) {
        const int32_t slot = StreamUtil::ReadInt(stream);
        if (slot < 0 || slot >= USERHEAD) throw FormatError("a text table with the slot " + std::to_string(slot));
        std::string tag = StreamUtil::ReadString(stream).value_or("");
        std::string text = StreamUtil::ReadString(stream).value_or("");
        Add(tables, slot, {std::move(tag), std::move(text)});
    }
}

}  // namespace library
