/*
 * Carries rows of named values to and from the device's tables. Writing packs a row into one block
 * of bytes and sends it off with the table's name. Reading goes through SelectRows, whose reply is
 * cut into rows that UnpackRow turns back into names and values. Outside an Android run, writing
 * does nothing and reading finds no reply.
 */
#include "library/native/key_records.h"

#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/stream_util.h"
#include "library/native/plugin_call.h"

namespace library {

namespace {

// The byte that stands between a key and its value. PackRecords writes the variant's index there,
// so this order and that of the types in KeyRecords::Value must change together.
enum KeyRecordType { RECORD_INT, RECORD_TEXT, RECORD_BYTES, RECORD_NULL };

std::optional<Bytes> SelectRows(const std::string& table, const KeyRecords::Text& get, const KeyRecords::Text& where) {
    // A text that is not given goes over as an empty JValue, which keeps it apart from an empty
    // string.
    const auto argument = [](const KeyRecords::Text& text) { return text ? JValue(*text) : JValue(); };
    return AskUtility<std::optional<Bytes>>("SelectSQL", {table, argument(get), argument(where)}, std::nullopt);
}

// Reads key, type and value in turn until the block is used up, so the block must hold exactly one
// row.
KeyRecords::Row UnpackRow(const Bytes& block) {
    KeyRecords::Row row;
    for (ByteArrayInputStream stream(block); stream.Available() > 0;) {
        const std::string key = StreamUtil::ReadString(stream).value_or("");
        KeyRecords::Value value = std::monostate();
        switch (StreamUtil::ReadByte(stream)) {
        case RECORD_INT: value = StreamUtil::ReadInt(stream); break;
        case RECORD_TEXT: value = StreamUtil::ReadString(stream).value_or(""); break;
        case RECORD_BYTES: value = StreamUtil::Read(stream, true).value_or(Bytes()); break;
        case RECORD_NULL: break;
        default: continue;
        }
        // A key that comes again replaces the earlier entry and moves to the end: a=1, b=2, a=3
        // becomes b=2, a=3.
        std::erase_if(row, [&](const auto& entry) { return entry.first == key; });
        row.emplace_back(key, std::move(value));
    }
    return row;
}

}  // namespace

void KeyRecords::InsertSQL(const std::string& table, const Row& records) {
    TellUtility("InsertSQL", {table, PackRecords(records)});
}

void KeyRecords::UpdateSQL(const std::string& table, const Row& records, const std::string& where,
                           const std::vector<std::string>& whereArgs) {
    TellUtility("UpdateSQL", {table, PackRecords(records), where, whereArgs});
}

void KeyRecords::DeleteSQL(const std::string& table, const std::string& where,
                           const std::vector<std::string>& whereArgs) {
    TellUtility("DeleteSQL", {table, where, whereArgs});
}

bool KeyRecords::ExistsSQL(const std::string& table, const Text& where) {
    if (where && where->find('=') == std::string::npos) throw ArgumentError("a condition without \"=\"");
    // The column to select is what stands before the first "=", so "id=5" asks for "id". The
    // reply's rows are not read: that there is a reply is enough for true.
    return SelectRows(table, where ? Text(where->substr(0, where->find('='))) : std::nullopt, where).has_value();
}

std::optional<std::vector<KeyRecords::Row>> KeyRecords::SelectSQL(const std::string& table, const Text& get,
                                                                  const Text& where) {
    const std::optional<Bytes> reply = SelectRows(table, get, where);
    if (!reply) return std::nullopt;
    std::vector<Row> rows;
    for (ByteArrayInputStream stream(*reply); stream.Available() > 0;) {
        // Each row comes after its own length, which gives UnpackRow a block with a clear end. A
        // reply without bytes gives an empty list, unlike no reply, which gives none.
        rows.push_back(UnpackRow(*StreamUtil::Read(stream, StreamUtil::ReadCount(stream, 1))));
    }
    return rows;
}

Bytes KeyRecords::PackRecords(const Row& records) {
    ByteArrayOutputStream stream;
    for (const auto& [key, value] : records) {
        StreamUtil::WriteString(stream, std::string_view(key));
        StreamUtil::WriteByte(stream, static_cast<int32_t>(value.index()));
        // At most one of these three tests holds. An entry of std::monostate passes none of them
        // and ends after its type byte, just as UnpackRow reads it.
        if (const auto* number = std::get_if<int32_t>(&value)) StreamUtil::WriteInt(stream, *number);
        if (const auto* text = std::get_if<std::string>(&value))
            StreamUtil::WriteString(stream, std::string_view(*text));
        if (const auto* bytes = std::get_if<Bytes>(&value)) StreamUtil::Write(stream, *bytes, true);
    }
    return std::move(stream).ToByteArray();
}

}  // namespace library
