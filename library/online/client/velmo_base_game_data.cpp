// Writing, reading, searching and ranking the players' records on the server.
#include <algorithm>

#include "library/io/config.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/stream_util.h"
#include "library/io/string_util.h"
#include "library/online/client/velmo_base.h"

namespace library {

namespace {

using GameRecords = VelmoBase::Records;

// Turns lists of records into requests to the game data script and its binary replies back into
// records. ConnectGameData writes and reads in one request: PackRequest groups the records by
// mode, and TakeStoredRecord puts what comes back into copies of the caller's records. Search and
// ranking send columns and conditions and build new records from values that follow in the order
// of those columns. In offline mode nothing is sent: ConnectGameData gives the records back
// unchanged, and the other requests give empty results.
constexpr std::string_view USUAL_COLUMNS = "friendid,number,v0";

std::string LivingPlayers() { return "pid=" + std::to_string(Config::PID) + ",ban=0,is_alive=1"; }

// The modes that have anything to do, and their records in the order of their keys.
std::pair<std::string, Bytes> PackRequest(GameRecords records) {
    // Widened first, as the key can overflow 32 bits: friend 3,000,000 with number 2 gives
    // 3,000,000,002. Being stable, the sort leaves records with equal keys in the order given.
    std::ranges::stable_sort(records, {},
                             [](const auto& r) { return int64_t{r.GetFriendId()} * 1000 + r.GetNumber(); });
    std::string modes;
    ByteArrayOutputStream body;
    for (const std::string_view mode : {"set", "upd", "get"}) {
        GameRecords group;
        for (const GameDataRecord& record : records) {
            GameDataRecord part = record.Copy(mode != "get");
            // A record can be in two groups, once to be written under set or upd and once to be
            // read under get; a part with nothing in it is left out.
            if (!part.IsEmpty() && (mode == "get" || record.IsInsert() == (mode == "set")))
                group.push_back(std::move(part));
        }
        if (group.empty()) continue;
        // Modes and groups run in the same order, so "set,get" goes with a body of a count, the
        // records to set, a second count and the records to read.
        modes.append(modes.empty() ? "" : ",").append(mode);
        StreamUtil::WriteInt(body, static_cast<int32_t>(group.size()));
        for (const GameDataRecord& record : group) record.Pack(body);
    }
    return {modes, std::move(body).ToByteArray()};
}

void TakeStoredRecord(const Bytes& block, GameRecords& records) {
    ByteArrayInputStream stream(block);
    const int32_t user = StreamUtil::ReadInt(stream);
    const int32_t owner = StreamUtil::ReadInt(stream);
    const int32_t number = StreamUtil::ReadInt(stream);
    const auto record = std::ranges::find_if(records, [&](const GameDataRecord& r) {
        // A user of -1 rules out a match by user id, so such a block is found by its friend id
        // alone; the number must fit in both cases.
        return ((user != -1 && r.GetUserId() == user) || r.GetFriendId() == owner) && r.GetNumber() == number;
    });
    if (record == records.end()) throw FormatError("a record that nobody asked for");
    record->SetExist(true);
    for (int32_t left = StreamUtil::ReadCount(stream, 8); left > 0; --left) {
        const std::string name = ReplyText(StreamUtil::Read(stream, true).value_or(Bytes()));
        record->Acquire(name, GameDataRecord::FromDBValue(GameDataRecord::TABLE, name, StreamUtil::Read(stream, true)));
    }
}

GameDataRecord ReadFoundRecord(InputStream& stream, const std::string& columns, bool ranked) {
    // Read in a statement of its own, as C++ leaves the order of arguments open and the owner
    // comes before the number in the stream.
    const int32_t owner = StreamUtil::ReadInt(stream);
    GameDataRecord record(owner, StreamUtil::ReadInt(stream), "", true);
    if (ranked) record.Add("_rank", int64_t{StreamUtil::ReadInt(stream)});
    for (const std::string& name : StringUtil::Split(columns, ",")) record.Add(name, StreamUtil::Read(stream, true));
    return record;
}

// A text is quoted, as the server compares it so.
std::string CorrectCondition(const std::string& condition) {
    // The plain = is tried last: tried first, it would cut name!=x into the column name! and the
    // value x.
    for (const std::string_view sign : {"<=>", "<>", "!=", "="}) {
        const std::size_t at = condition.find(sign);
        if (at == std::string::npos || at == 0 || at + 1 == condition.size()) continue;
        const std::string column = condition.substr(0, at);
        if (GameDataRecord::GetColumnType(GameDataRecord::TABLE, column) != GameDataRecord::ColumnType::Text) continue;
        const auto value =
            GameDataRecord::ToDBValue(GameDataRecord::TABLE, column, ToBytes(condition.substr(at + sign.size())));
        return column + std::string(sign) + ReplyText(*value);
    }
    return condition;
}

}  // namespace

GameDataRecord VelmoBase::ConnectGameData(const GameDataRecord& record, const std::string& tbname) {
    // The result has one entry for each record passed in, so front() has something to give.
    return ConnectGameData(Records{record}, tbname).front();
}

VelmoBase::Records VelmoBase::ConnectGameData(const Records& records, const std::string& tbname) {
    const auto [modes, body] = PackRequest(records);
    if (OfflineMode || modes.empty()) return records;
    Records results = records;
    // What the server does not send back counts as not existing; TakeStoredRecord sets the mark
    // again for the rest.
    for (GameDataRecord& result : results) result.SetExist(false);
    for (const Bytes& block :
         Connect("gamedata.php" + MakeQuery("mode", modes) + MakeQuery("tbname", tbname), body, Reply::Split)) {
        if (!block.empty()) TakeStoredRecord(block, results);
    }
    return results;
}

std::vector<int32_t> VelmoBase::ConnectGameDataNumbers(const std::string& tbname) {
    if (OfflineMode) return {};
    return StringUtil::SplitIntegers(
        ReplyText(Connect("gamedata.php" + MakeQuery("mode", "num") + MakeQuery("tbname", tbname))), ",");
}

VelmoBase::Records VelmoBase::ConnectGameDataSearch(Search search) {
    if (OfflineMode) return {};
    // The same list goes to the server and to ReadFoundRecord, as the reply holds values without
    // names.
    const std::string get = CorrectGetGameData(search.get.empty() ? USUAL_COLUMNS : search.get);
    const std::string where =
        CorrectWhereGameData(search.where.empty() ? LivingPlayers() + ",reg_friend=1" : search.where);
    std::string cgi = "gamedata.php" + MakeQuery("tbname", search.tbname) + MakeQuery("mode", "search") +
                      MakeQuery("get", get) + MakeQuery("where", where) + MakeQuery("order", search.order);
    if (!search.column.empty()) {
        if (search.value == NO_VALUE && (search.logic == 1 || search.logic == 2) && search.high - search.low >= 1) {
            // Without a value the middle of the range is taken: low 10 and high 21 give 15. Adding
            // half the distance to low avoids the sum of both ends, which could overflow.
            search.value = search.low + (search.high - search.low) / 2;
        }
        // Without a value the column stands alone; with one it is sent in the form level,15.
        cgi += MakeQuery("value", search.column + (search.value == NO_VALUE ? "" : "," + std::to_string(search.value)));
        cgi += MakeQuery("low", search.low) + MakeQuery("high", search.high);
    }
    cgi += MakeQuery("count", search.count) + MakeQuery("logic", std::max(search.logic, 0));
    Records found;
    for (const Bytes& block : Connect(cgi, std::nullopt, Reply::Split)) {
        ByteArrayInputStream stream(block);
        found.push_back(ReadFoundRecord(stream, get, false));
    }
    return found;
}

std::array<VelmoBase::Records, 2> VelmoBase::ConnectGameDataRanking(const Ranking& ranking) {
    if (OfflineMode) return {};
    const std::string get = CorrectGetGameData(ranking.get.empty() ? USUAL_COLUMNS : ranking.get);
    const std::string where = CorrectWhereGameData(ranking.where.empty() ? LivingPlayers() : ranking.where);
    const Blocks blocks =
        Connect("gamedata.php" + MakeQuery("tbname", ranking.tbname) + MakeQuery("mode", "rank") +
                    MakeQuery("friendid", ranking.friendId) + MakeQuery("get", get) + MakeQuery("where", where) +
                    MakeQuery("column", ranking.column) + MakeQuery("top", ranking.top) +
                    MakeQuery("self", ranking.self ? 1 : 0) + MakeQuery("order", ranking.order),
                std::nullopt, Reply::Split);
    std::array<Records, 2> lists;
    // There is room for two lists and no more; with fewer blocks the remaining lists stay empty.
    if (blocks.size() > lists.size()) throw FormatError("more rankings than were asked for");
    for (std::size_t i = 0; i < blocks.size(); ++i) {
        ByteArrayInputStream stream(blocks[i]);
        for (int32_t left = StreamUtil::ReadCount(stream, 12); left > 0; --left)
            lists[i].push_back(ReadFoundRecord(stream, get, true));
    }
    return lists;
}

// Offline there is no value at all, which a caller can tell from a reply that is empty.
Body VelmoBase::ConnectRegistScore(const std::string& m, const std::string& s, const std::string& r,
                                   const std::string& all) {
    if (OfflineMode) return std::nullopt;
    return Connect("regist_score.php" + MakeQuery("m", m) + MakeQuery("s", s) + MakeQuery("r", r) +
                   MakeQuery("all", all));
}

Body VelmoBase::ConnectGetScore(const std::string& m) {
    if (OfflineMode) return std::nullopt;
    return Connect("get_score.php" + MakeQuery("m", m));
}

Body VelmoBase::ConnectRanking(const std::string& m, const std::string& r, const std::string& p) {
    if (OfflineMode) return std::nullopt;
    return Connect("ranking.php" + MakeQuery("m", m) + MakeQuery("r", r) + MakeQuery("p", p));
}

std::string VelmoBase::CorrectGetGameData(std::string_view get) {
    return StringUtil::Join(",", StringUtil::Split(get, ","));
}

std::string VelmoBase::CorrectWhereGameData(std::string_view where) {
    std::vector<std::string> conditions = StringUtil::Split(where, ",");
    // Corrected one by one and in place, so that quotes go around the text value of a single
    // condition and not around the whole list.
    std::ranges::transform(conditions, conditions.begin(), CorrectCondition);
    return StringUtil::Join(",", conditions);
}

}  // namespace library
