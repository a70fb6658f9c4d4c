// Numbered records, each in a file of its own: the saves (store 0), and the packaged resource archives,
// which are read-only records of store 1.
//
// A record file is an 8-byte check value and the payload, the whole enciphered.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "library/types/bytes.h"

namespace library {

class DataOutputStream;
class Storage;

// For stores that write a record in pieces and may go on after an error. Here a record is written whole or not at
// all, and the error reaches the caller: the listener is kept, and never asked.
class RecordStoreListener {
public:
    virtual ~RecordStoreListener() = default;
    virtual bool OnWriteRecordError(DataOutputStream& dos, const std::exception& err) = 0;
};

class RecordStore {
public:
    static constexpr int32_t CRC_SIZE = 8;
    static constexpr int32_t RECORDS_MAX = 1000;  // of one store: numbers 0 to 999

    // Opens the record folder, again whenever Config::ROOT_FOLDER changes.
    static bool Setup();
    static bool CreateRecordStore() { return Setup(); }
    // Without a key of its own a store uses the current one of Encrypter.
    static std::shared_ptr<RecordStore> OpenRecordStore(int32_t rsId, std::string_view assemblyName = {},
                                                        std::optional<Bytes> encryptionKey = std::nullopt);

    void WriteRecord(int32_t rcId, std::span<const uint8_t> data);
    // Empty when there is none. A damaged record is an IllegalFileException; its file stays as it is.
    Bytes ReadRecord(int32_t rcId);
    int32_t AddRecord(std::span<const uint8_t> data);  // behind the last one; returns its number
    int32_t AddRecord(int32_t size);                   // keeps the number for a later WriteRecord; any size
    bool ExistRecord(int32_t rcId);
    int32_t GetRecordSize(int32_t rcId);  // as stored; −1 when there is none
    int32_t GetNumRecords();              // one more than the highest number in use
    void RemoveAllRecord();               // of all stores in the folder, backups too

    static void WriteRecord(int32_t rsId, int32_t rcId, std::span<const uint8_t> data);
    static Bytes ReadRecord(int32_t rsId, int32_t rcId);
    static std::string GetFileName(int32_t rsId, int32_t rcId);
    static std::string GetBackupFileName(int32_t rsId, int32_t rcId);

    // One copy beside the record, made when the record was known to be good.
    static bool IsSupportsBackup();
    static bool Backup(int32_t rsId, int32_t rcId);
    static Bytes ReadBackup(int32_t rsId, int32_t rcId);  // like ReadRecord
    static bool Restore(int32_t rsId, int32_t rcId);      // uses the backup up, and sets the record aside
    // What cannot be used may still be somebody's save, and is never written over. The first is NAME_replaced, others
    // have a number behind that.
    static void SetAside(int32_t rsId, int32_t rcId);            // a copy; what is not there needs none
    static void SetAsideUnreadable(int32_t rsId, int32_t rcId);  // the file itself, unless it can be read

    // The archives of store 1, by number.
    static int32_t CreateResource(std::string_view file);
    static void RegistResource(int32_t id, std::string_view file);
    static std::optional<std::string> GetResourceFile(int32_t id);

    // These saves in place of the present ones with their numbers. After an error all are as they were.
    using NumberedRecord = std::pair<int32_t, Bytes>;
    static void ReplaceRecords(std::span<const NumberedRecord> records);

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    static constexpr int32_t RINFO_SIZE = 25, RSINFO_SIZE = 8, ADDR_NUM_RECORDS = -8, ADDR_EXIST_FLAG = -4;
    static constexpr int32_t RSTORE_MAX = 5;
    void CloseRecordStore() {}
    static void SetListener(std::shared_ptr<RecordStoreListener> listener) { listener_ = std::move(listener); }
    // Nothing limits the size on this device.
    int32_t GetSizeAvailable() const { return 1 << 20; }
    int32_t GetCapacity() const { return 1 << 20; }
    int32_t GetSize() const { return 0; }
    int32_t GetRecordInfoSize() const { return 33; }
    int32_t GetDataWriteSize(int32_t size) const { return size + 9; }
    void RemoveLastRecord();
    static bool ExistBackup(int32_t rsId, int32_t rcId);
    static void SetResourceFiles(std::optional<std::vector<std::string>> files);
    // All records of store 0 in one piece, for a transfer. A damaged piece changes nothing, and one without a record is
    // neither made nor taken.
    static Bytes ReadAllRecords(std::span<const int32_t> exclude, bool compress);
    static void WriteAllRecords(std::span<const uint8_t> data);
    // Records in the device's preferences instead of files.
    static void SetPreferenceMode(bool use);
    static void PreferencesToFile();
    static void FileToPreferences();

private:
    RecordStore(int32_t rsId, std::shared_ptr<Storage> storage, std::optional<Bytes> encryptionKey);

    Bytes ReadFile(const std::string& name) const;
    void Encipher(std::span<uint8_t> record) const;  // or decipher
    void Reserve(int32_t rcId);                      // makes an empty record

    static inline std::shared_ptr<RecordStoreListener> listener_;

    int32_t rsId_;
    std::shared_ptr<Storage> storage_;
    std::optional<Bytes> encryptionKey_;
};

}  // namespace library
