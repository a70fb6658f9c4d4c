/*
 * Keeps numbered records as enciphered blobs, one file or device preference each, and reads
 * packaged archives through the same interface. A write puts a CRC64 before the payload, enciphers
 * both and hands them to RawRecords, which picks files or preferences; a read goes the same way
 * back and throws when the check fails. Store 1 becomes a read-only view of packaged files once a
 * resource list exists. Names from GetFileName carry store and number, and counting and moving
 * parse them back. Backups and the undoing of a failed replacement work on the enciphered bytes as
 * stored.
 */
#include "library/io/storage/record_store.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <charconv>
#include <mutex>
#include <utility>

#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/byte_order.h"
#include "library/io/codecs/compressor.h"
#include "library/io/config.h"
#include "library/io/codecs/crc64.h"
#include "library/io/codecs/encrypter.h"
#include "library/io/exceptions.h"
#include "library/io/log.h"
#include "library/io/storage/storage.h"
#include "library/io/streams/stream_util.h"
#include "library/native/velmo_plugin.h"
#include "library/types/errors.h"

namespace library {

namespace {

constexpr int32_t STORE_SAVES = 0;
constexpr int32_t STORE_RESOURCES = 1;

// Read anew by the operations, so a switch also affects stores that are already open. It moves no
// records by itself.
std::atomic<bool> use_preference = false;

// The archives of store 1. While there is no list, it is a store like the others.
struct Resources {
    // Not recursive: IsResourceStore and ResourceFileName lock it themselves, so neither may be
    // called while it is held.
    std::mutex mutex;
    // An empty list is not the same as none: with an empty one store 1 is already read-only.
    std::optional<std::vector<std::string>> files;
};

Resources& GetResources() {
    static Resources* const resources = new Resources;  // workers may outlive the statics
    return *resources;
}

bool IsResourceStore(int32_t rsId) {
    Resources& resources = GetResources();
    const std::lock_guard lock(resources.mutex);
    return rsId == STORE_RESOURCES && resources.files;
}

std::string ResourceFileName(int32_t rcId) {
    Resources& resources = GetResources();
    const std::lock_guard lock(resources.mutex);
    // The reference points into the list, so the returned string is made while the lock is still
    // held.
    const std::string& name = At(Deref(resources.files), rcId);
    return name.ends_with(".dat") ? name : name + ".dat";
}

// The number that a file is named by; none for a backup or anything else.
std::optional<int32_t> ParseNumber(std::string_view name) {
    int32_t number = 0;
    const auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), number);
    // The whole name must be a number: "0012" gives 12, while "0012_backup" stops early and a
    // value too large for int32_t is an error. from_chars accepts a minus sign, hence the separate
    // test.
    if (error != std::errc() || end != name.data() + name.size() || name.starts_with('-')) return std::nullopt;
    return number;
}

std::shared_ptr<Storage> RecordFolder(std::string_view assemblyName = {}) {
    return Storage::Open(Storage::MEDIA_RECORDSTORE, true, assemblyName);
}

// The enciphered records by their names, in files or in the device's preferences.
class RawRecords {
public:
    // The storage is held by reference, so the caller must keep it alive. The side is fixed here,
    // and a later mode switch does not split a listing from the deletions that follow it.
    RawRecords(const Storage& files, bool in_preferences) : files_(files), in_preferences_(in_preferences) {}

    std::vector<std::string> Names() const {
        if (!in_preferences_) return files_.GetFiles();
        std::vector<std::string> names = VelmoPlugin::GetPreferenceKeys();
        // Cuts the length of the root folder off the front, so that names from either side can be
        // parsed alike.
        for (std::string& name : names) name.erase(0, Config::ROOT_FOLDER.size());
        return names;
    }
    std::optional<Bytes> Read(const std::string& name) const {
        return in_preferences_ ? VelmoPlugin::GetPreference(name) : files_.Read(name);
    }
    void Write(const std::string& name, std::span<const uint8_t> data) const {
        in_preferences_ ? VelmoPlugin::PutPreference(name, Bytes(data.begin(), data.end())) : files_.Write(name, data);
    }
    void Delete(const std::string& name) const {
        in_preferences_ ? VelmoPlugin::RemovePreference(name) : files_.Delete(name);
    }

private:
    const Storage& files_;
    bool in_preferences_;
};

// The first that is free, or whose file will do.
template <class Test>
std::string FindNameAside(const Storage& storage, const std::string& record, Test will_do) {
    // For "0003" the tries are "0003_replaced", "0003_replaced2", "0003_replaced3" and so on.
    const std::string first = record + "_replaced";
    std::string name = first;
    for (int32_t number = 2; storage.Exists(name) && !will_do(name); ++number) name = first + std::to_string(number);
    return name;
}

// Moves every record that the other side does not have yet. What fails stays where it is.
void MoveRecords(const RawRecords& from, const RawRecords& to) {
    for (const std::string& name : from.Names()) {
        const std::optional<int32_t> number = ParseNumber(name);
        if (!number) continue;
        try {
            // Undoes the numbering of GetFileName: 2045 is record 45 of store 2. Backups and
            // set-aside files have no plain number and were skipped above.
            const std::string target = RecordStore::GetFileName(*number / 1000, *number % 1000);
            const std::optional<Bytes> data = from.Read(name);
            // A record already on the other side wins. The source is deleted in that case too, and
            // so is an empty one, but a Write that throws skips the deletion.
            if (data && !data->empty() && !to.Read(target)) to.Write(target, *data);
            from.Delete(name);
        } catch (const std::exception& error) { Log::Info("RecordStore: " + name, error); }
    }
}

// The developer's saves, which a build for tests may come with.
void OfferTestData(RecordStore& store, const Storage& records) {
    static std::atomic<bool> offered = false;
    if (!Config::DEBUG || Config::NEXA_EDITOR || offered) return;
    // The records are counted first, so finding some does not use up the offer. The exchange lets
    // just one thread go on to ask.
    if (store.GetNumRecords() > 0 || offered.exchange(true)) return;
    constexpr std::string_view tag = "TEST";
    const std::optional<Bytes> file = Storage::Read(Storage::MEDIA_RESOURCE, false, "save.bin");
    if (!file || file->size() < tag.size() || !std::equal(tag.begin(), tag.end(), file->begin())) return;
    constexpr int32_t yes_no = 3, yes = 4;
    if (VelmoPlugin::ShowDialog(yes_no, "確認", "テストデータを使いますか？", "") != yes) return;

    ByteArrayInputStream stream(*file);
    stream.Skip(tag.size());
    const RawRecords target(records, use_preference);
    // After the tag come a count and that many pairs of name and data. The data is written as it
    // is, so it must already be in the enciphered form of a record.
    for (int32_t count = StreamUtil::ReadInt(stream); count > 0; --count) {
        const std::string name = StreamUtil::ReadString(stream).value_or("");
        const Bytes data = StreamUtil::Read(stream, true).value_or(Bytes());
        if (!name.empty() && !name.ends_with('/')) target.Write(name, data);
    }
}

}  // namespace

RecordStore::RecordStore(int32_t rsId, std::shared_ptr<Storage> storage, std::optional<Bytes> encryptionKey)
    : rsId_(rsId), storage_(std::move(storage)), encryptionKey_(std::move(encryptionKey)) {}

bool RecordStore::Setup() { return RecordFolder() != nullptr; }

std::shared_ptr<RecordStore> RecordStore::OpenRecordStore(int32_t rsId, std::string_view assemblyName,
                                                          std::optional<Bytes> encryptionKey) {
    const std::shared_ptr<Storage> storage = RecordFolder(assemblyName);
    // The constructor is private, which rules out make_shared. Each call makes a new object, and
    // objects for the same store share only what lies in the storage.
    const std::shared_ptr<RecordStore> store(new RecordStore(rsId, storage, std::move(encryptionKey)));
    if (rsId == STORE_SAVES) OfferTestData(*store, *storage);
    return store;
}

// Works in place and serves both directions: ReadFile calls it to undo what WriteRecord did, so
// the cipher must be its own inverse under the same key.
void RecordStore::Encipher(std::span<uint8_t> record) const {
    if (encryptionKey_) {
        Encrypter::Encode(record, *encryptionKey_);
    } else {
        Encrypter::Encode(record);
    }
}

// The check value covers the plain payload and is stored big-endian before it: 5 bytes of data
// make a record of 13. An empty payload still makes 8 bytes, unlike the zero bytes of Reserve,
// though both read back as empty. For the resource store the call does nothing.
void RecordStore::WriteRecord(int32_t rcId, std::span<const uint8_t> data) {
    if (IsResourceStore(rsId_)) return;
    Bytes record(CRC_SIZE + data.size());
    StoreBig(record.data(), static_cast<uint64_t>(CRC64::GetValue(data)));
    std::ranges::copy(data, record.begin() + CRC_SIZE);
    Encipher(record);
    RawRecords(*storage_, use_preference).Write(GetFileName(rsId_, rcId), record);
}

Bytes RecordStore::ReadRecord(int32_t rcId) {
    const std::string name = GetFileName(rsId_, rcId);
    // Packaged archives are returned as they come, with neither deciphering nor a check value.
    if (IsResourceStore(rsId_)) return Storage::Read(Storage::MEDIA_RESOURCE, false, name).value_or(Bytes());
    return ReadFile(name);
}

Bytes RecordStore::ReadFile(const std::string& name) const {
    Bytes record = RawRecords(*storage_, use_preference).Read(name).value_or(Bytes());
    // A missing record and a reserved one both end here as empty. From 1 to 7 bytes cannot hold
    // the check value and count as damage.
    if (record.empty()) return record;
    if (record.size() < CRC_SIZE) throw IllegalFileException(name);
    Encipher(record);
    const uint64_t check = LoadBig<uint64_t>(record.data());
    record.erase(record.begin(), record.begin() + CRC_SIZE);
    // Computed over the deciphered payload, so a record read with a different key fails here just
    // like a damaged one.
    if (static_cast<uint64_t>(CRC64::GetValue(record)) != check) throw IllegalFileException(name);
    return record;
}

int32_t RecordStore::AddRecord(std::span<const uint8_t> data) {
    // Takes the number first through the other overload. The resource store answers −1, and then
    // nothing is written.
    const int32_t rc_id = AddRecord(0);
    if (rc_id >= 0) WriteRecord(rc_id, data);
    return rc_id;
}

int32_t RecordStore::AddRecord(int32_t /*size*/) {
    if (IsResourceStore(rsId_)) return -1;
    const int32_t rc_id = GetNumRecords();
    // The count is also the next number, so 1000 would need a fourth digit and break the naming.
    if (rc_id >= RECORDS_MAX) throw StateError("store " + std::to_string(rsId_) + " is full");
    if (ExistRecord(rc_id)) throw StateError("record " + std::to_string(rc_id) + " is there already");
    Reserve(rc_id);
    return rc_id;
}

// Writes zero bytes without a check value. That is enough for ExistRecord and GetNumRecords to see
// the number as taken.
void RecordStore::Reserve(int32_t rcId) { RawRecords(*storage_, use_preference).Write(GetFileName(rsId_, rcId), {}); }

// A size of 0 counts as existing, which is how a reserved number is told from a free one.
bool RecordStore::ExistRecord(int32_t rcId) { return IsResourceStore(rsId_) || GetRecordSize(rcId) >= 0; }

int32_t RecordStore::GetRecordSize(int32_t rcId) {
    if (IsResourceStore(rsId_)) return 0;
    const std::string name = GetFileName(rsId_, rcId);
    if (!use_preference) return storage_->GetSize(name);
    const std::optional<Bytes> record = VelmoPlugin::GetPreference(name);
    // The size includes the 8 bytes of the check value, so it is not the length of the payload.
    return record ? static_cast<int32_t>(record->size()) : -1;
}

// Takes the highest number rather than counting files, so gaps are included: with "0004" and
// "0007" alone the result is 8.
int32_t RecordStore::GetNumRecords() {
    if (IsResourceStore(rsId_)) return 0;
    int32_t count = 0;
    for (const std::string& name : RawRecords(*storage_, use_preference).Names()) {
        // The first character of a name is the store, which holds for ids of one digit.
        if (!name.starts_with(static_cast<char>('0' + rsId_))) continue;
        // Cuts off an extension if there is one; without a dot rfind gives npos and the whole name
        // is parsed. Backups do not parse and are not counted.
        const std::optional<int32_t> number = ParseNumber(std::string_view(name).substr(0, name.rfind('.')));
        if (number) count = std::max(count, *number % RECORDS_MAX + 1);
    }
    return count;
}

void RecordStore::RemoveLastRecord() {
    const int32_t count = GetNumRecords();
    if (count > 0) RawRecords(*storage_, use_preference).Delete(GetFileName(rsId_, count - 1));
}

void RecordStore::RemoveAllRecord() {
    if (IsResourceStore(rsId_)) return;
    const RawRecords records(*storage_, use_preference);
    for (const std::string& name : records.Names()) records.Delete(name);
}

void RecordStore::WriteRecord(int32_t rsId, int32_t rcId, std::span<const uint8_t> data) {
    OpenRecordStore(rsId)->WriteRecord(rcId, data);
}

Bytes RecordStore::ReadRecord(int32_t rsId, int32_t rcId) { return OpenRecordStore(rsId)->ReadRecord(rcId); }

// Pads the number to three digits: store 0, record 7 is "0007", and store 2, record 45 is "2045".
// Parsing back by 1000 relies on record numbers from 0 to 999.
std::string RecordStore::GetFileName(int32_t rsId, int32_t rcId) {
    if (IsResourceStore(rsId)) return ResourceFileName(rcId);
    const std::string number = std::to_string(rcId);
    return std::to_string(rsId) + std::string(number.size() < 3 ? 3 - number.size() : 0, '0') + number;
}

std::string RecordStore::GetBackupFileName(int32_t rsId, int32_t rcId) {
    std::string name = GetFileName(rsId, rcId);
    // Goes before the extension, or at the end where there is none: "0007" becomes "0007_backup"
    // and "map.dat" becomes "map_backup.dat".
    return name.insert(std::min(name.rfind('.'), name.size()), "_backup");
}

bool RecordStore::IsSupportsBackup() {
    // The backup methods copy through Storage directly, so they have nothing to work on while
    // records are in preferences.
    return !use_preference &&
           (Config::APPLI_TYPE == Config::APPLITYPE_ANDROID || Config::APPLI_TYPE == Config::APPLITYPE_IPHONE);
}

bool RecordStore::Backup(int32_t rsId, int32_t rcId) {
    if (!IsSupportsBackup()) return false;
    const std::shared_ptr<Storage> storage = OpenRecordStore(rsId)->storage_;
    const std::optional<Bytes> record = storage->Read(GetFileName(rsId, rcId));
    // Leaves an earlier backup alone when the record is missing or only reserved. The bytes are
    // copied without a check, so the caller must know that the record is good.
    if (!record || record->empty()) return false;
    storage->Write(GetBackupFileName(rsId, rcId), *record);
    return true;
}

bool RecordStore::ExistBackup(int32_t rsId, int32_t rcId) {
    return IsSupportsBackup() && OpenRecordStore(rsId)->storage_->Exists(GetBackupFileName(rsId, rcId));
}

Bytes RecordStore::ReadBackup(int32_t rsId, int32_t rcId) {
    return OpenRecordStore(rsId)->ReadFile(GetBackupFileName(rsId, rcId));
}

bool RecordStore::Restore(int32_t rsId, int32_t rcId) {
    if (!IsSupportsBackup()) return false;
    const std::shared_ptr<Storage> storage = OpenRecordStore(rsId)->storage_;
    const std::string backup = GetBackupFileName(rsId, rcId);
    const std::optional<Bytes> record = storage->Read(backup);
    if (!record || record->empty()) return false;
    // The present record is copied away before it is overwritten, and the backup is deleted last,
    // so an error on the way leaves the backup in place.
    SetAside(rsId, rcId);
    storage->Write(GetFileName(rsId, rcId), *record);
    storage->Delete(backup);
    return true;
}

void RecordStore::SetAside(int32_t rsId, int32_t rcId) {
    if (!IsSupportsBackup()) return;
    const std::shared_ptr<Storage> storage = OpenRecordStore(rsId)->storage_;
    const std::string name = GetFileName(rsId, rcId);
    const std::optional<Bytes> record = storage->Read(name);
    if (!record) return;
    // Lets an aside file with the same bytes serve again, so repeated calls with one record do not
    // pile up copies.
    const auto is_same = [&](const std::string& aside) { return storage->Read(aside) == record; };
    const std::string aside = FindNameAside(*storage, name, is_same);
    if (!storage->Exists(aside)) storage->Write(aside, *record);
}

void RecordStore::SetAsideUnreadable(int32_t rsId, int32_t rcId) {
    if (!IsSupportsBackup()) return;
    const std::shared_ptr<RecordStore> store = OpenRecordStore(rsId);
    try {
        if (store->ExistRecord(rcId)) store->ReadRecord(rcId);
        // Reached when the record is missing or reads well. Only an exception leads past the catch
        // to the renaming.
        return;
    } catch (const std::exception& error) { Log::Info("RecordStore", error); }
    const std::string name = GetFileName(rsId, rcId);
    // The test accepts no existing file, so the search ends at a free name and the rename does not
    // hit an older set-aside save.
    store->storage_->Rename(name, FindNameAside(*store->storage_, name, [](const std::string&) { return false; }));
}

int32_t RecordStore::CreateResource(std::string_view file) {
    Resources& resources = GetResources();
    const std::lock_guard lock(resources.mutex);
    // Making the list is what turns store 1 into the resource store, from the first registration
    // on.
    if (!resources.files) resources.files.emplace();
    resources.files->emplace_back(file);
    return static_cast<int32_t>(resources.files->size()) - 1;
}

void RecordStore::RegistResource(int32_t id, std::string_view file) {
    Resources& resources = GetResources();
    const std::lock_guard lock(resources.mutex);
    // Tested before the cast, because −1 as a size_t would be a huge index.
    if (id < 0) ThrowOutOfRange(id, 0);
    if (!resources.files) resources.files.emplace();
    const auto place = static_cast<std::size_t>(id);
    // Numbers may arrive in any order: id 4 in a list of two makes it five long, with empty names
    // at 2 and 3 until they are registered.
    if (place >= resources.files->size()) resources.files->resize(place + 1);
    (*resources.files)[place] = file;
}

std::optional<std::string> RecordStore::GetResourceFile(int32_t id) {
    Resources& resources = GetResources();
    const std::lock_guard lock(resources.mutex);
    if (!resources.files || id >= static_cast<int32_t>(resources.files->size())) return std::nullopt;
    return At(*resources.files, id);
}

void RecordStore::SetResourceFiles(std::optional<std::vector<std::string>> files) {
    Resources& resources = GetResources();
    const std::lock_guard lock(resources.mutex);
    // Passing nullopt drops the list and makes store 1 an ordinary, writable store again.
    resources.files = std::move(files);
}

Bytes RecordStore::ReadAllRecords(std::span<const int32_t> exclude, bool compress) {
    const std::shared_ptr<RecordStore> store = OpenRecordStore(STORE_SAVES);
    ByteArrayOutputStream stream;
    for (int32_t rc_id = 0, count = store->GetNumRecords(); rc_id < count; ++rc_id) {
        if (std::ranges::count(exclude, rc_id) > 0) continue;
        StreamUtil::WriteInt(stream, rc_id);
        // The payload goes in deciphered, so the receiving side can encipher it with its own key.
        // A damaged record throws here and no transfer is made; a gap goes in as an empty record.
        StreamUtil::Write(stream, store->ReadRecord(rc_id), true);
    }
    Bytes data = std::move(stream).ToByteArray();
    if (data.empty()) throw StateError("no records");  // whoever keeps the transfer would lose the one before
    if (compress) data = Compressor::Compress(data);
    // The first byte tells WriteAllRecords whether the rest is compressed. It is added after the
    // test above, which would otherwise never find the data empty.
    data.insert(data.begin(), compress ? 1 : 0);
    return data;
}

void RecordStore::WriteAllRecords(std::span<const uint8_t> data) {
    if (data.empty()) throw EOFException("no records");
    const std::span<const uint8_t> body = data.subspan(1);
    ByteArrayInputStream stream(data.front() == 1 ? Compressor::Expand(body) : Bytes(body.begin(), body.end()));
    // All of it must be sound before the first save is replaced.
    std::vector<NumberedRecord> records;
    while (stream.Available() > 0) {
        const int32_t rc_id = StreamUtil::ReadInt(stream);
        // A number outside 0 to 999 would produce a file name that belongs to another store or to
        // none.
        if (rc_id < 0 || rc_id >= RECORDS_MAX) throw FormatError("record " + std::to_string(rc_id));
        std::optional<Bytes> payload = StreamUtil::Read(stream, true);
        if (!payload) throw FormatError("record " + std::to_string(rc_id) + " is none");
        records.emplace_back(rc_id, std::move(*payload));
    }
    if (records.empty()) throw FormatError("no records");
    ReplaceRecords(records);
}

// Saves the stored bytes of each record before touching it and puts them back if anything throws.
// Saves whose numbers are not in the list stay. The mode must not be switched meanwhile, since the
// undoing uses the side chosen at the start.
void RecordStore::ReplaceRecords(std::span<const NumberedRecord> records) {
    const std::shared_ptr<RecordStore> store = OpenRecordStore(STORE_SAVES);
    const RawRecords files(*store->storage_, use_preference);
    std::vector<std::pair<std::string, std::optional<Bytes>>> before;  // oldest first
    const auto keep = [&](int32_t rcId) {
        const std::string name = GetFileName(STORE_SAVES, rcId);
        before.emplace_back(name, files.Read(name));
    };
    try {
        int32_t count = store->GetNumRecords();
        for (const auto& [rcId, payload] : records) {
            // With two saves present and record 5 arriving, 2, 3 and 4 are reserved before 5 is
            // written, and the count becomes 6.
            for (; count < rcId; ++count) {  // the gaps become empty records
                keep(count);
                store->Reserve(count);
            }
            // Kept before the write, so the old bytes are known even if the write fails halfway.
            keep(rcId);
            store->WriteRecord(rcId, payload);
            count = std::max(count, rcId + 1);
        }
    } catch (...) {
        // Goes backwards so that a number listed twice ends with its oldest bytes. What did not
        // exist before is deleted, and a failure here is logged so that the others are still put
        // back.
        for (; !before.empty(); before.pop_back()) {
            const auto& [name, data] = before.back();
            try {
                data ? files.Write(name, *data) : files.Delete(name);
            } catch (const std::exception& error) { Log::Info("RecordStore: " + name, error); }
        }
        throw;
    }
}

void RecordStore::SetPreferenceMode(bool use) {
    // Anywhere but on Android outside the editor the request is ignored and records stay in files.
    use_preference = use && Config::APPLI_TYPE == Config::APPLITYPE_ANDROID && !Config::NEXA_EDITOR;
}

void RecordStore::PreferencesToFile() {
    const std::shared_ptr<Storage> storage = RecordFolder();
    // Call SetPreferenceMode(false) first: records move only toward the side in use, and otherwise
    // this does nothing.
    if (!use_preference) MoveRecords(RawRecords(*storage, true), RawRecords(*storage, false));
}

void RecordStore::FileToPreferences() {
    const std::shared_ptr<Storage> storage = RecordFolder();
    // The counterpart, which needs SetPreferenceMode(true) to have taken effect.
    if (use_preference) MoveRecords(RawRecords(*storage, false), RawRecords(*storage, true));
}

}  // namespace library
