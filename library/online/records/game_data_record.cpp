/*
 * Holds the columns of one record and converts them between program values, stored bytes and the
 * form the database takes. Columns are first added as reads or writes, then Acquire fills in the
 * answers to the reads, and the getters look at answers before pending writes. Pack converts
 * values by column type for the server, whereas Serialize and Deserialize keep them raw together
 * with their state. The column type follows from the table and the column name, so renaming a
 * column can change how its value is encoded.
 */
#include "library/online/records/game_data_record.h"

#include <algorithm>

#include "library/io/codecs/compressor.h"
#include "library/io/streams/stream_util.h"
#include "library/io/string_util.h"
#include "library/online/client/velmo_base.h"
#include "library/types/jnumbers.h"
#include "library/types/text.h"

namespace library {

namespace {

constexpr uint8_t COLUMN_PLAIN = 0, COLUMN_COMPRESSED = 1;

// "s", "str" and "s12" are of the kind 's'.
bool IsColumnOfKind(std::string_view head, char letter, std::string_view word) {
    // "s12" passes because "12" is a number; "score" fails because "core" is not. The size test
    // accepts a bare letter before an empty rest would reach the parser.
    return head == word || (head.starts_with(letter) && (head.size() == 1 || JInteger::TryParseInt(head.substr(1))));
}

}  // namespace

GameDataRecord::GameDataRecord(int32_t friendId, int32_t number, std::string_view list, bool insert)
    : friendId_(friendId), number_(number), isInsert_(insert) {
    // userId_ keeps its default of -1 here; only Deserialize gives it another value.
    AddList(list);
}

GameDataRecord::GameDataRecord(int32_t number, std::string_view list, bool insert)
    : GameDataRecord(VelmoBase::GetInstance().GetFriendIdInt(), number, list, insert) {}

// --- Columns ------------------------------------------------------------------------------------------------

void GameDataRecord::AddList(std::string_view list) {
    for (const std::string& piece : StringUtil::Split(list, ",")) {
        // Only the first '=' separates, so "s1=a=b" writes "a=b". A comma always ends a piece:
        // "s1=a,b" writes "a" to s1 and asks for column b. Pass values that contain commas to Add
        // directly.
        const std::size_t sign = piece.find('=');
        sign == std::string::npos ? Add(piece)
                                  : Add(std::string(Trim(piece.substr(0, sign))), ToBytes(piece.substr(sign + 1)));
    }
}

GameDataRecord::Data* GameDataRecord::FindEntry(const std::string& name, bool toset) {
    // Name and direction together identify an entry, so a column can be read and written in the
    // same record. The pointer returned is valid only until dataSet_ grows or is replaced.
    const auto found =
        std::ranges::find_if(dataSet_, [&](const Data& d) { return d.name_ == name && d.toset_ == toset; });
    return found == dataSet_.end() ? nullptr : &*found;
}

void GameDataRecord::Add(const std::string& name) {
    // Asking twice changes nothing, and an answer that has already arrived is kept.
    if (!FindEntry(name, false)) dataSet_.push_back({name, std::nullopt});
}

void GameDataRecord::Add(const std::string& name, Value value) {
    // A second write to the same column replaces the value in place and keeps its position.
    Data* const entry = FindEntry(name, true);
    (entry ? *entry : dataSet_.emplace_back()) = {name, std::move(value), true};
}

void GameDataRecord::Acquire(const std::string& name, Value value) {
    // A null answer also counts as acquired: Contains is then true although GetData gives no
    // value.
    if (Data* const entry = FindEntry(name, false)) *entry = {name, std::move(value), false, true};
}

const GameDataRecord::Data* GameDataRecord::Find(const std::string& name) const {
    // The first pass looks for answers, the second for writes. With v0 both asked for and set to
    // 5, GetData gives 5 until the server answers 3, and 3 after that. A read without an answer is
    // not found at all.
    for (const auto kind : {&Data::acquired_, &Data::toset_}) {
        const auto found = std::ranges::find_if(dataSet_, [&](const Data& d) { return d.name_ == name && d.*kind; });
        if (found != dataSet_.end()) return &*found;
    }
    return nullptr;
}

GameDataRecord::Value GameDataRecord::GetData(const std::string& name) const {
    const Data* const entry = Find(name);
    return entry ? entry->value_ : std::nullopt;
}

std::optional<std::string> GameDataRecord::GetString(const std::string& name) const {
    const Value value = GetData(name);
    return value ? std::optional(ReplyText(*value)) : std::nullopt;
}

std::optional<int32_t> GameDataRecord::TryGetInteger(const std::string& name) const {
    const std::optional<std::string> text = GetString(name);
    return text ? std::optional(JInteger::ParseInt(*text)) : std::nullopt;
}

std::optional<int64_t> GameDataRecord::TryGetValue(const std::string& name) const {
    const std::optional<std::string> text = GetString(name);
    return text ? std::optional(JLong::ParseLong(*text)) : std::nullopt;
}

std::vector<std::string> GameDataRecord::GetNames() const {
    std::vector<std::string> names;
    for (const Data& data : dataSet_) {
        // A column that is both read and written is listed once, at its first place.
        if (std::ranges::find(names, data.name_) == names.end()) names.push_back(data.name_);
    }
    return names;
}

std::string GameDataRecord::ToString() const {
    std::string text = "userId [" + std::to_string(userId_) + "] friendId [" + std::to_string(friendId_) +
                       "] number [" + std::to_string(number_) + "]";
    for (const Data& d : dataSet_)
        text += (d.toset_ ? "\nset:" : "\nget:") + d.name_ + ":" + (d.value_ ? ReplyText(*d.value_) : "null");
    return text;
}

// A name with a point is a column of another table, which can only be read.
GameDataRecord GameDataRecord::Copy(bool to_set) const {
    // Ids, number and the exist and insert flags come along; only columns are filtered out.
    GameDataRecord copy = *this;
    std::erase_if(copy.dataSet_, [=](const Data& d) {
        return d.toset_ != to_set || (to_set && d.name_.find('.') != std::string::npos);
    });
    return copy;
}

// --- Bytes --------------------------------------------------------------------------------------------------

void GameDataRecord::Pack(OutputStream& stream) const {
    // The direction of a column is not written, so reads and writes in one record cannot be told
    // apart from these bytes. Copy yields a record with just one kind.
    for (const int32_t number : {userId_, friendId_, number_, static_cast<int32_t>(dataSet_.size())})
        StreamUtil::WriteInt(stream, number);
    for (const Data& data : dataSet_) {
        StreamUtil::Write(stream, ToBytes(data.name_), true);
        StreamUtil::Write(stream, ToDBValue(TABLE, data.name_, data.value_), true);
    }
}

void GameDataRecord::Serialize(OutputStream& stream) const {
    // Deserialize reads these fields in exactly this order, so both methods must change together.
    // isInsert_ is not written, and reading leaves the target's own setting alone.
    for (const int32_t number : {userId_, friendId_, number_}) StreamUtil::WriteInt(stream, number);
    StreamUtil::WriteBoolean(stream, exist_);
    StreamUtil::WriteInt(stream, static_cast<int32_t>(dataSet_.size()));
    for (const Data& data : dataSet_) {
        StreamUtil::Write(stream, ToBytes(data.name_), true);
        StreamUtil::Write(stream, data.value_, true);
        StreamUtil::WriteBoolean(stream, data.toset_);
        StreamUtil::WriteBoolean(stream, data.acquired_);
    }
}

void GameDataRecord::Deserialize(InputStream& stream) {
    for (int32_t* const number : {&userId_, &friendId_, &number_}) *number = StreamUtil::ReadInt(stream);
    exist_ = StreamUtil::ReadBoolean(stream);
    // Replaces all earlier entries with empty ones, which the loop then fills.
    dataSet_.assign(static_cast<std::size_t>(StreamUtil::ReadCount(stream, 10)), {});
    for (Data& data : dataSet_) {
        data.name_ = ReplyText(StreamUtil::Read(stream, true).value_or(Bytes()));
        data.value_ = StreamUtil::Read(stream, true);
        data.toset_ = StreamUtil::ReadBoolean(stream);
        data.acquired_ = StreamUtil::ReadBoolean(stream);
    }
}

GameDataRecord::ColumnType GameDataRecord::GetColumnType(std::string_view table, std::string_view column) {
    column = Trim(column);
    if (table == "t_user" && column == "name") return ColumnType::Text;
    // In other tables a column is Unknown, and its values pass through both conversions unchanged.
    if (table != TABLE) return ColumnType::Unknown;
    if (column == "country" || column == "ins_date" || column == "login" || column == "upload") return ColumnType::Text;
    // The kind stands before the first underscore: "dat_x" is Data and "s3_x" is Text. Names that
    // match no rule are Number.
    const std::string_view head = column.substr(0, column.find('_'));
    if (IsColumnOfKind(head, 's', "str")) return ColumnType::Text;
    return IsColumnOfKind(head, 'd', "dat") ? ColumnType::Data : ColumnType::Number;
}

GameDataRecord::Value GameDataRecord::ToDBValue(std::string_view table, std::string_view name, Value value) {
    const ColumnType type = GetColumnType(table, name);
    if (value && type == ColumnType::Data) {
        Bytes packed = Compressor::Compress(*value);
        // Compression is kept only if it saves space, and the byte put in front records the
        // choice. 100 bytes that pack to 60 are stored as 61; if they pack to 100 or more, the
        // original is stored as 101. Empty data becomes the single plain marker.
        const bool is_shorter = packed.size() < value->size();
        if (is_shorter) value = std::move(packed);
        value->insert(value->begin(), is_shorter ? COLUMN_COMPRESSED : COLUMN_PLAIN);
    } else if (value && type == ColumnType::Text) {
        const std::string text(Trim(ReplyText(*value)));
        // Quotes inside the text are doubled, so O'Neil becomes 'O''Neil'. The timestamp call
        // stays unquoted, since quotes would turn it into ordinary text.
        value = ToBytes(text == "CURRENT_TIMESTAMP()" ? text : "'" + ReplaceAll(text, "'", "''") + "'");
    }
    return value;
}

GameDataRecord::Value GameDataRecord::FromDBValue(std::string_view table, std::string_view name, Value value) {
    // Null and empty values have no marker byte to take off. Other column types come back
    // unchanged, as only Data gets a marker.
    if (!value || value->empty() || GetColumnType(table, name) != ColumnType::Data) return value;
    const std::span<const uint8_t> rest = std::span(*value).subspan(1);
    return value->front() == COLUMN_COMPRESSED ? Compressor::Expand(rest) : Bytes(rest.begin(), rest.end());
}

}  // namespace library
