/*
 * Moves a play between the live game state and the binary blocks of its save, and keeps a summary
 * of each slot in the system save. When saving, the string table is emptied in OnPrePack, OnPack
 * writes one block at a time, and OnPostPack stores the table last. Loading goes through
 * GAME_BLOCKS instead, where the table comes first. Both new and loaded plays end in WakeUp, which
 * sets up what a running play needs.
 */
#include "game/save/save_manager.h"

#include "framework/core/vf_util.h"
#include "framework/script/script_engine.h"
#include "framework/ui/view/vf_touch_guide.h"
#include "framework/world/world_component.h"
#include "game/save/new_play.h"
#include "game/save/play_check.h"
#include "game/save/s.h"
#include "game/save/save_info.h"
#include "game/save/take_data.h"
#include "game/shared/popup_message.h"
#include "game/state/app_data.h"
#include "library/io/log.h"
#include "library/io/storage/record_store.h"
#include "library/io/storage/storage.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/stream_util.h"
#include "library/io/system/jsystem.h"

namespace game {

using library::Bytes;
using library::Deref;
using library::RecordStore;
using library::StreamUtil;

namespace {

// In the order in which they are read.
constexpr std::array GAME_BLOCKS = {
    SaveData::SAVEB_STRTBLE,          SaveData::SAVEB_RESERVERS,  SaveData::SAVEB_RECORD,
    SaveData::SAVEB_SCRIPT_ENGINE,    SaveData::SAVEB_WORLD,      SaveData::SAVEB_POPUP,
    SaveData::SAVEB_TOUCH_GUIDE,      SaveData::SAVEB_STORE,      SaveData::SAVEB_TOWN_INFO,
    SaveData::SAVEB_CHALLENGE_BATTLE, SaveData::SAVEB_JOBMASTERS, SaveData::SAVEB_TOWNDEV_PRIZE,
    SaveData::SAVEB_PRODUCT_TASK};

// A slot that nobody owns stays empty.
void WriteGameBlock(int32_t slot, library::OutputStream& stream) {
    AppData& app = AppData::GetInstance();
    switch (slot) {
    case SaveData::SAVEB_SCRIPT_ENGINE: return framework::ScriptEngine::Serialize(stream);
    case SaveData::SAVEB_WORLD: return app.World().Serialize(stream);
    case SaveData::SAVEB_POPUP: return Deref(app.popup_).Serialize(stream);
    case SaveData::SAVEB_TOUCH_GUIDE: return Deref(app.TouchGuide()).Serialize(stream);
    // Blocks without an owner in this switch are left to AppData, here and in ReadGameBlock. A
    // block that moves into one switch has to move in the other too.
    default: app.WriteBlock(slot, stream);
    }
}

void ReadGameBlock(int32_t slot, library::InputStream& stream) {
    AppData& app = AppData::GetInstance();
    switch (slot) {
    case SaveData::SAVEB_STRTBLE:
        // An empty block leaves the table as it is, which after OnInitGame means empty.
        if (stream.Available() > 0)
            app.strTable_ = StreamUtil::ReadArray<std::vector<std::string>>(stream, sizeof(int32_t));
        return;
    case SaveData::SAVEB_SCRIPT_ENGINE:
        if (stream.Available() > 0) framework::ScriptEngine::Deserialize(stream);
        return;
    case SaveData::SAVEB_WORLD: return app.World().Deserialize(stream);
    case SaveData::SAVEB_POPUP: return Deref(app.popup_).Deserialize(stream);
    case SaveData::SAVEB_TOUCH_GUIDE: return Deref(app.TouchGuide()).Deserialize(stream);
    default: app.ReadBlock(slot, stream);
    }
}

}  // namespace

// The cast is unchecked: the framework's instance must have been made as a SaveManager.
SaveManager& SaveManager::GetInstance() { return Deref(static_cast<SaveManager*>(VfSaveManager::GetInstance())); }

bool SaveManager::ExistsGame(int32_t slot) const {
    try {
        const int32_t record = AppData::RSSYS_SAVE1 + slot;
        // Content beyond the checksum, or a backup, proves a game. A size from 0 to CRC_SIZE
        // without a backup gives false even if a summary is left; only a negative size lets the
        // summary decide.
        const int32_t size = RecordStore::OpenRecordStore(AppData::RS_SYSTEM)->GetRecordSize(record);
        if (size > RecordStore::CRC_SIZE || RecordStore::ExistBackup(AppData::RS_SYSTEM, record)) return true;
        // An empty record only fills a gap.
        return size < 0 && !S::System::binSaveInfo(slot).Value().empty();
    } catch (const library::Error& error) {  // what cannot be examined is no free place
        library::Log::Info("ExistsGame", error);
        return true;
    }
}

// A damaged record counts as its copy, which is the town that can be got back.
std::optional<SavedTown> SaveManager::ReadTown(int32_t slot) const {
    const int32_t record = AppData::RSSYS_SAVE1 + slot;
    try {
        // Three results are kept apart: a SavedTown with its defaults when neither record nor
        // backup is there, a filled one when either can be read, and nullopt when something is
        // there but both reads fail.
        const bool is_gone = !RecordStore::OpenRecordStore(AppData::RS_SYSTEM)->ExistRecord(record) &&
                             !RecordStore::ExistBackup(AppData::RS_SYSTEM, record);
        if (is_gone) return SavedTown();
        return SavedTown::Read(RecordStore::ReadRecord(AppData::RS_SYSTEM, record), slot);
    } catch (const std::exception& error) { library::Log::Info("ReadTown", error); }
    // Reached only when the first attempt threw, be it while opening, reading or parsing.
    try {
        return SavedTown::Read(RecordStore::ReadBackup(AppData::RS_SYSTEM, record), slot);
    } catch (const std::exception& error) { library::Log::Info("ReadTown", error); }
    return std::nullopt;
}

void SaveManager::DeleteGame(int32_t slot) {
    const int32_t record = AppData::RSSYS_SAVE1 + slot;
    // The backup has to go as well, since ExistsGame and ReadTown would still count it as a town.
    // It goes first, so that a stop between the two leaves the record itself and not its copy.
    for (const std::string& file : {RecordStore::GetBackupFileName(AppData::RS_SYSTEM, record),
                                    RecordStore::GetFileName(AppData::RS_SYSTEM, record)}) {
        library::Storage::Delete(library::Storage::MEDIA_RECORDSTORE, file);
    }
    // Value() gives a reference into the system save, so this empties the stored summary. It has
    // to happen before SaveSystem, or the list would still show the town.
    S::System::binSaveInfo(slot).Value().clear();
    SaveSystem();
}

std::vector<SaveManager::SaveSlotInfo> SaveManager::GetSaveSlotInfo() const {
    std::vector<SaveSlotInfo> slots;
    // Gives play 0 and 1 by hand, then play 0 and 1 as automatic: slot 3 becomes {1, true}.
    for (int32_t slot = 0; slot < SLOT_END; ++slot) slots.push_back({slot % PLAYS, slot >= SLOT_AUTO1});
    return slots;
}

void SaveManager::OnSaveSystem() {
    const AppData& app = AppData::GetInstance();
    // Without a running play and its map there is nothing to collect, and binTake keeps the bytes
    // it had.
    if (!IsInitialized || !app.take_ || !app.FindMap()) return;
    app.take_->Update(app.Map());
    library::ByteArrayOutputStream stream;
    app.take_->Serialize(stream);
    S::System::binTake = std::move(stream).ToByteArray();
}

// --- Beginning and loading a play -------------------------------------------------------------------------------

void SaveManager::OnInitGame() {
    AppData& app = AppData::GetInstance();
    app.ClearPlay();
    app.strTable_.clear();
    app.ResetTouchGuide();
    // World and popup are replaced by new objects, not cleaned. They must exist before OnLoadGame,
    // since ReadGameBlock reads into them.
    app.world_ = std::make_shared<framework::WorldComponent>("world");
    app.popup_ = std::make_shared<PopupMessage>();
}

void SaveManager::OnNewGame(const std::vector<std::any>& args) {
    // The first argument must hold exactly a NewPlay; with another type any_cast throws.
    SetUpPlay(std::any_cast<const NewPlay&>(library::At(args, 0)));
    // Set before WakeUp, which hands this seed to the random generator. A loaded play keeps the
    // seed from its save instead.
    S::RandomSeed = library::JSystem::CurrentTimeMillis();
    WakeUp();
}

void SaveManager::OnLoadGame() {
    // Each block gets a stream of its own, so bytes that a reader leaves over cannot shift the
    // next block.
    for (const int32_t slot : GAME_BLOCKS) {
        library::ByteArrayInputStream stream(S::Bin(slot).Value());
        ReadGameBlock(slot, stream);
    }
    S::LackHouseNotice = 0;
    WakeUp();
}

void SaveManager::OnCheckGame() { CheckLoadedPlay(); }

// Its summary may have been another game's, or older.
void SaveManager::OnGameLoaded() { S::System::binSaveInfo(Slot) = OnPackSummary(Slot); }

void SaveManager::WakeUp() const {
    S::System::CurrentSave = Slot % PLAYS;
    // An id is given once and then kept, so that SavedTown can tell whether two records are of the
    // same play. A loaded save that still has 0 gets its id here.
    if (S::DataId == 0) S::DataId = library::JSystem::CurrentTimeMillis();
    S::WakeupNow = 1;
    framework::VfUtil::SetRandomSeed(S::RandomSeed);
}

// --- Saving -----------------------------------------------------------------------------------------------------

void SaveManager::OnPrePack() {
    S::SavedataVersion = SaveData::VERSION;
    // Emptied before the blocks are written, so that OnPostPack stores only what was added since
    // and no entries from an earlier save.
    AppData::GetInstance().strTable_.clear();
}

std::optional<Bytes> SaveManager::OnPack(int32_t id) {
    try {
        library::ByteArrayOutputStream stream;
        WriteGameBlock(id, stream);
        return std::move(stream).ToByteArray();
    } catch (const std::exception& error) {  // for the support screen
        S::System::strError = "OnPack:" + std::to_string(id) + "\nException:" + error.what();
        SaveSystem();
        // Thrown on after the text is stored, so that the caller still learns that packing failed.
        throw;
    }
}

void SaveManager::OnPostPack(framework::SaveDataBase::Bins& bins) {
    library::ByteArrayOutputStream stream;
    StreamUtil::WriteArray(stream, AppData::GetInstance().strTable_, sizeof(int32_t));
    // Replaces whatever OnPack returned for this block, because the table is complete only when
    // the other blocks are written.
    library::At(bins, int32_t{SaveData::SAVEB_STRTBLE}) = std::move(stream).ToByteArray();
    // The value 1 lasts only until the first finished packing; other values stay.
    if (S::IsClear == 1) S::IsClear = 2;
}

Bytes SaveManager::OnPackSummary(int32_t slot) { return SaveInfo::OfCurrentPlay(slot).ToBytes(); }
void SaveManager::OnPostSaveGame(int32_t slot, const Bytes& summary) { S::System::binSaveInfo(slot) = summary; }

}  // namespace game
