// The piece in which all saves travel to the support and back: "save", a 0, the kind of application and 0xFF, then each
// record in its order with its length before it.
#include <algorithm>
#include <array>
#include <utility>
#include <vector>

#include "framework/core/save/vf_save_manager.h"
#include "framework/core/screens/vf_sp_form_engine.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/config.h"
#include "library/io/exceptions.h"
#include "library/io/log.h"
#include "library/io/storage/record_store.h"
#include "library/io/streams/stream_util.h"
#include "library/types/errors.h"

namespace framework {

using library::Bytes;
using library::RecordStore;
using library::StreamUtil;

namespace {

constexpr std::array<uint8_t, 4> TAG = {'s', 'a', 'v', 'e'};
constexpr int64_t HEADER = 7;
constexpr int32_t STORE = 0;

// Of a damaged save its copy is sent. Without one it must not keep the others from the support.
Bytes ReadRecord(int32_t record) {
    const auto try_to = [=](Bytes (*read)(int32_t, int32_t)) -> Bytes {
        try {
            return read(STORE, record);
        } catch (const library::IllegalFileException& error) {
            library::Log::Info("SendSave", error);
            return {};
        }
    };
    const Bytes data = try_to(&RecordStore::ReadRecord);
    return data.empty() ? try_to(&RecordStore::ReadBackup) : data;
}

}  // namespace

Bytes VfSpFormEngine::SendSave() {
    library::ByteArrayOutputStream stream;
    stream.Write(TAG);
    StreamUtil::WriteByte(stream, '0');
    StreamUtil::WriteByte(stream, library::Config::APPLI_TYPE);
    StreamUtil::WriteByte(stream, 0xFF);
    int32_t count = RecordStore::OpenRecordStore(STORE)->GetNumRecords();
    for (int32_t record = count; record < RecordStore::RECORDS_MAX; ++record) {
        if (RecordStore::ExistBackup(STORE, record)) count = record + 1;  // of one that is lost
    }
    for (int32_t record = 0; record < count; ++record) StreamUtil::Write(stream, ReadRecord(record), true);
    return std::move(stream).ToByteArray();
}

void VfSpFormEngine::RecvData(std::span<const uint8_t> data) {
    if (data.size() < TAG.size() || !std::equal(TAG.begin(), TAG.end(), data.begin())) return;
    library::ByteArrayInputStream stream(data);
    stream.Skip(HEADER);
    std::vector<RecordStore::NumberedRecord> records;
    for (int32_t number = 0; stream.Available() > 0; ++number) {
        std::optional<Bytes> record = StreamUtil::Read(stream, true);
        if (!record || number == RecordStore::RECORDS_MAX) throw library::FormatError("support save");
        if (!record->empty()) records.emplace_back(number, std::move(*record));  // else there was none
    }
    if (records.empty()) throw library::FormatError("support save");
    // A save that is still being written must not come after these.
    VfSaveManager* const saves = VfSaveManager::GetInstance();
    if (saves) saves->CancelAutoSave();
    if (auto& [number, record] = records.front(); saves && number == 0) record = saves->AddDebts(record);
    RecordStore::ReplaceRecords(records);
    if (saves) saves->OnRecordsReplaced();
}

}  // namespace framework
