// A row of the server's table of players' records: the columns that are to be written, and those that are to be read.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "library/types/bytes.h"

namespace library {

class InputStream;
class OutputStream;

class GameDataRecord {
public:
    using Value = std::optional<Bytes>;
    enum class ColumnType : int32_t { Unknown = -1, Number, Text, Data };
    static constexpr std::string_view TABLE = "t_gamedata";

    GameDataRecord() = default;
    // `insert`: what is written makes the record, and does not change one. `list` goes to AddList.
    GameDataRecord(int32_t friendId, int32_t number, std::string_view list, bool insert);
    GameDataRecord(int32_t number, std::string_view list, bool insert);  // of this player

    void AddList(std::string_view list);  // "v0=12,s1": writes one column and reads another
    void Add(const std::string& name);    // to be read
    void Add(const std::string& name, Value value);
    void Add(const std::string& name, std::string_view text) { Add(name, ToBytes(text)); }
    void Add(const std::string& name, int64_t number) { Add(name, ToBytes(std::to_string(number))); }
    void Acquire(const std::string& name, Value value);  // the server has told it; dropped unless it was asked for

    // What was read, else what is to be written.
    bool Contains(const std::string& name) const { return Find(name) != nullptr; }
    Value GetData(const std::string& name) const;
    std::optional<std::string> GetString(const std::string& name) const;
    std::optional<int32_t> TryGetInteger(const std::string& name) const;
    std::optional<int64_t> TryGetValue(const std::string& name) const;
    int32_t GetInteger(const std::string& name) const { return TryGetInteger(name).value_or(INT32_MIN); }
    int64_t GetValue(const std::string& name) const { return TryGetValue(name).value_or(INT64_MIN); }
    std::vector<std::string> GetNames() const;

    int32_t GetUserId() const { return userId_; }
    int32_t GetFriendId() const { return friendId_; }
    int32_t GetNumber() const { return number_; }
    bool Exist() const { return exist_; }
    void SetExist(bool exist) { exist_ = exist; }
    bool IsInsert() const { return isInsert_; }
    bool IsEmpty() const { return dataSet_.empty(); }
    std::string ToString() const;

    GameDataRecord Copy(bool to_set) const;  // only the columns to write, or only those to read
    void Pack(OutputStream& stream) const;   // for the server
    void Serialize(OutputStream& stream) const;
    void Deserialize(InputStream& stream);

    static ColumnType GetColumnType(std::string_view table, std::string_view column);
    static Value ToDBValue(std::string_view table, std::string_view name, Value value);
    static Value FromDBValue(std::string_view table, std::string_view name, Value value);

private:
    struct Data {
        std::string name_;
        Value value_;
        bool toset_ = false, acquired_ = false;
    };

    Data* FindEntry(const std::string& name, bool toset);
    const Data* Find(const std::string& name) const;

    int32_t userId_ = -1, friendId_ = -1, number_ = 0;
    std::vector<Data> dataSet_;
    bool exist_ = true, isInsert_ = true;
};

}  // namespace library
