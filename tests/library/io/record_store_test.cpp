/*
 * Drives the numbered record store on an in-memory host, looking both at what the calls return and
 * at the raw files under "rs/". A record file holds an eight-byte check value and then the
 * payload, both enciphered. Store 1 answers from registered resource files instead, and preference
 * mode moves the records of store 0 out of the files. Mode, resource list, platform and key are
 * static settings, so the fixture sets them again after each test.
 */
#include "library/io/storage/record_store.h"

#include <gtest/gtest.h>

#include "engine/testing/test_host.h"
#include "library/io/config.h"
#include "library/io/codecs/encrypter.h"
#include "library/io/exceptions.h"
#include "library/io/storage/storage.h"
#include "library/types/errors.h"
#include "tests/library/io/hex.h"

namespace library {
namespace {

class RecordStoreTest : public testing::Test {
protected:
    // These settings outlive the fixture's host. A test that left one changed would alter the
    // tests that run after it in the same process.
    void TearDown() override {
        RecordStore::SetPreferenceMode(false);
        RecordStore::SetResourceFiles(std::nullopt);
        Config::APPLI_TYPE = Config::APPLITYPE_ANDROID;
        Encrypter::SetEncryptionKey(std::make_shared<Bytes>(1));
    }

    // Looking up a name that is missing creates an empty file. One test uses this to plant files,
    // and another compares an absent record with empty bytes.
    Bytes& File(const std::string& name) { return host.files.files["rs/" + name]; }

    engine::TestHost host;
};

TEST_F(RecordStoreTest, NamesItsFiles) {
    EXPECT_EQ(RecordStore::GetFileName(0, 1), "0001");
    // The name is the store number followed by the record number padded to three digits, so 0 and
    // 1 give "0001" while 1000 needs four digits and gives "01000".
    EXPECT_EQ(RecordStore::GetFileName(0, 1000), "01000");
    EXPECT_EQ(RecordStore::GetBackupFileName(0, 1), "0001_backup");
}

TEST_F(RecordStoreTest, EnciphersCheckValueAndPayload) {
    RecordStore::WriteRecord(0, 0, {});
    // An empty payload still leaves the eight bytes of the check value in the file.
    EXPECT_EQ(File("0000"), Bytes(8));
    EXPECT_EQ(RecordStore::ReadRecord(0, 0), Bytes());

    Encrypter::SetEncryptionKey(std::make_shared<Bytes>(Hex("01 02 03")));
    RecordStore::WriteRecord(0, 1, Ascii("abc"));
    // The key repeats over check value and payload without a restart. The payload begins at offset
    // 8, where the key byte is 03, so 61 62 63 is combined by exclusive or with 03 01 02 into 62
    // 63 61.
    EXPECT_EQ(File("0001"), Hex("01 02 03 01 37 99 66 D2 62 63 61"));
    EXPECT_EQ(RecordStore::ReadRecord(0, 1), Ascii("abc"));
    // The size is that of the whole file: 8 bytes of check value and 3 of payload.
    EXPECT_EQ(RecordStore::OpenRecordStore(0)->GetRecordSize(1), 11);

    const auto other_key = RecordStore::OpenRecordStore(0, "", Hex("07"));
    // Under a different key the check value no longer fits, so the read throws instead of
    // returning garbled bytes. Writing through the same store replaces the record with one that
    // its key can read.
    EXPECT_THROW(other_key->ReadRecord(1), IllegalFileException);
    other_key->WriteRecord(1, Ascii("abc"));
    EXPECT_EQ(other_key->ReadRecord(1), Ascii("abc"));
}

TEST_F(RecordStoreTest, RecognisesEveryDamage) {
    RecordStore::WriteRecord(0, 0, Ascii("the only save"));
    const Bytes good = File("0000");
    // Flips one bit in each byte, in the check value as well as in the payload, and cuts the file
    // to each shorter length except zero.
    for (std::size_t i = 0; i < good.size(); ++i) {
        File("0000") = good;
        File("0000")[i] ^= 0x10;
        EXPECT_THROW(RecordStore::ReadRecord(0, 0), IllegalFileException) << i;
        if (i == 0) continue;
        File("0000").assign(good.begin(), good.begin() + static_cast<std::ptrdiff_t>(i));
        EXPECT_THROW(RecordStore::ReadRecord(0, 0), IllegalFileException) << i;
    }
}

TEST_F(RecordStoreTest, CountsTheRecordsOfItsOwn) {
    const auto store = RecordStore::OpenRecordStore(0);
    EXPECT_EQ(store->GetNumRecords(), 0);
    store->WriteRecord(0, {});
    store->WriteRecord(5, {});
    // None of these names counts for store 0, whose number of records is its highest record number
    // plus one: record 5 gives 6, although only two records exist. For store 2, "2003" gives 4.
    for (const char* const name : {"0abc", "0009_backup", "2003", "sub/0040", "x"}) File(name);
    EXPECT_EQ(store->GetNumRecords(), 6);
    EXPECT_EQ(RecordStore::OpenRecordStore(2)->GetNumRecords(), 4);
    EXPECT_EQ(store->AddRecord(Ascii("new")), 6);
    EXPECT_EQ(store->ReadRecord(6), Ascii("new"));
    EXPECT_TRUE(store->ExistRecord(6));
    store->RemoveLastRecord();
    // A missing record reads as empty bytes, just as an empty one does. The size of -1 tells them
    // apart.
    EXPECT_EQ(store->GetRecordSize(6), -1);
    EXPECT_EQ(store->ReadRecord(6), Bytes());
    store->WriteRecord(999, {});
    // 999 is the last record number, so there is no next one to add.
    EXPECT_THROW(store->AddRecord(0), StateError);
    store->RemoveAllRecord();
    // Removing the records of store 0 leaves nothing in the folder, neither the record of store 2
    // nor the backup and the other planted names.
    EXPECT_TRUE(host.files.files.empty());
    EXPECT_THROW(RecordStore::ReadAllRecords({}, false), StateError) << "it would replace a good transfer";
}

TEST_F(RecordStoreTest, AnswersADamagedRecordByItsBackup) {
    EXPECT_FALSE(RecordStore::Backup(0, 1));
    EXPECT_TRUE(host.files.files.empty());
    RecordStore::WriteRecord(0, 1, Ascii("good"));
    EXPECT_TRUE(RecordStore::Backup(0, 1));
    // Leaves the check value and only one of the four payload bytes.
    File("0001").resize(9);
    EXPECT_THROW(RecordStore::ReadRecord(0, 1), IllegalFileException);
    EXPECT_TRUE(RecordStore::ExistBackup(0, 1));
    EXPECT_TRUE(RecordStore::Restore(0, 1));
    EXPECT_EQ(RecordStore::ReadRecord(0, 1), Ascii("good"));
    // Restoring uses the backup up, so a second Restore has nothing to work with and returns
    // false.
    EXPECT_FALSE(RecordStore::ExistBackup(0, 1));
    EXPECT_FALSE(RecordStore::Restore(0, 1));

    Config::APPLI_TYPE = Config::APPLITYPE_STEAM;
    EXPECT_FALSE(RecordStore::Backup(0, 1));
}

TEST_F(RecordStoreTest, ServesThePackagedArchives) {
    EXPECT_EQ(RecordStore::CreateResource("chip"), 0);
    EXPECT_EQ(RecordStore::CreateResource("xls.dat"), 1);
    RecordStore::RegistResource(3, "last");
    // Registering index 3 fills the gap at 2 with an empty name, while an index past the end has
    // no name at all.
    EXPECT_EQ(RecordStore::GetResourceFile(2), "");
    EXPECT_EQ(RecordStore::GetResourceFile(4), std::nullopt);
    host.assets.files = {{"chip.dat", Hex("01")}, {"xls.dat", Hex("02")}};
    // The record number is the index of the resource. "chip" was registered without an extension
    // and is found as "chip.dat". The bytes come back as they are, with no check value.
    EXPECT_EQ(RecordStore::ReadRecord(1, 0), Hex("01"));
    EXPECT_EQ(RecordStore::ReadRecord(1, 1), Hex("02"));
    EXPECT_THROW(RecordStore::ReadRecord(1, 4), RangeError);

    const auto store = RecordStore::OpenRecordStore(1);
    // Writing and removing in store 1 have no effect and raise no error. Only the -1 from
    // AddRecord shows that nothing was stored, and ExistRecord answers true even for an index that
    // was never registered.
    store->WriteRecord(0, Hex("03"));
    store->RemoveAllRecord();
    EXPECT_EQ(store->AddRecord(Hex("03")), -1);
    EXPECT_EQ(store->GetNumRecords(), 0);
    EXPECT_TRUE(store->ExistRecord(9));
    EXPECT_TRUE(host.files.files.empty());
}

TEST_F(RecordStoreTest, MovesAWholeStore) {
    RecordStore::WriteRecord(0, 0, Ascii("a"));
    RecordStore::WriteRecord(0, 2, Ascii("c"));
    const Bytes plain = RecordStore::ReadAllRecords({}, false);
    // After the leading 00 come number, length and deciphered payload of each record. Record 1
    // does not exist and is listed with length 0, so the numbers have no gaps.
    EXPECT_EQ(plain, Hex("00 00000000 00000001 61 00000001 00000000 00000002 00000001 63"));
    const std::vector<int32_t> exclude = {0};
    const Bytes packed = RecordStore::ReadAllRecords(exclude, true);
    RecordStore::OpenRecordStore(0)->RemoveAllRecord();

    RecordStore::WriteAllRecords(packed);
    EXPECT_EQ(RecordStore::ReadRecord(0, 2), Ascii("c"));
    // The excluded record was not written: even an empty record would have taken eight bytes.
    EXPECT_EQ(File("0000"), Bytes());
    RecordStore::WriteAllRecords(plain);
    EXPECT_EQ(RecordStore::ReadRecord(0, 0), Ascii("a"));
}

TEST_F(RecordStoreTest, TakesNothingFromADamagedTransfer) {
    RecordStore::WriteRecord(0, 0, Ascii("mine"));
    const auto before = host.files.files;
    // Several of these begin with a sound record 0 that would replace "mine". As the files stay
    // equal to the earlier copy, a transfer has to be checked to its end before the first record
    // is written.
    for (const std::string_view damaged :
         {"", "00", "00 00000000 00000001 61 00000001 00000005 61",  // ends within the second record
          "00 00000000 00000001 61 000003E8 00000000",               // numbers outside 0 to 999
          "00 00000000 00000001 61 FFFFFFFF 00000000", "00 00000000 FFFFFFFF", "01 00000024 00"}) {
        EXPECT_THROW(RecordStore::WriteAllRecords(Hex(damaged)), Error) << damaged;
        EXPECT_EQ(host.files.files, before);
    }
}

TEST_F(RecordStoreTest, KeepsRecordsInThePreferencesWhenAsked) {
    RecordStore::WriteRecord(0, 0, Ascii("a"));
    RecordStore::WriteRecord(0, 1, Ascii("b"));
    RecordStore::Backup(0, 1);
    RecordStore::FileToPreferences();  // not now
    const auto files = Storage::Open(Storage::MEDIA_RECORDSTORE);
    // Two records and one backup: outside preference mode the call moves nothing.
    EXPECT_EQ(files->GetFiles().size(), 3u);
    RecordStore::SetPreferenceMode(true);
    RecordStore::FileToPreferences();
    // Records move and their files disappear, but a backup stays where it is.
    EXPECT_EQ(files->GetFiles(), std::vector<std::string>{"0001_backup"});
    const auto store = RecordStore::OpenRecordStore(0);
    EXPECT_EQ(store->GetNumRecords(), 2);
    EXPECT_EQ(store->ReadRecord(1), Ascii("b"));
    EXPECT_FALSE(RecordStore::Backup(0, 1));
    store->WriteRecord(1, Ascii("c"));
    // Preferences hold a record in the same form as a file, so one payload byte again has eight
    // bytes before it.
    EXPECT_EQ(store->GetRecordSize(1), 9);

    RecordStore::SetPreferenceMode(false);
    RecordStore::WriteRecord(0, 0, Ascii("newer"));
    RecordStore::PreferencesToFile();
    // A file that exists wins over the preferences. Record 1 had no file any more, so its value
    // comes from there.
    EXPECT_EQ(RecordStore::ReadRecord(0, 0), Ascii("newer"));
    EXPECT_EQ(RecordStore::ReadRecord(0, 1), Ascii("c"));
}

}  // namespace
}  // namespace library
