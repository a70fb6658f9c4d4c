/*
 * Runs the life of the system save and of the one game in play: it makes or reads them, falls back
 * to a copy when a record does not load, and writes them again. A game passes through OpenGame,
 * then NewGame or LoadGame, and counts as complete only once IsInitialized is set; any failure
 * before that ends in CloseGame. Saving first takes a snapshot of the game, then writes it at once
 * or hands it over as a background save. The current system and game are plain pointers to objects
 * owned here, so they are cleared before their owner lets go.
 */
#include "framework/core/save/vf_save_manager.h"

#include <algorithm>
#include <string>
#include <utility>

#include "framework/core/data/data_format.h"
#include "framework/core/data/data_manager.h"
#include "framework/core/save/vf_save_data.h"
#include "framework/core/save/vf_system_data.h"
#include "framework/script/script_engine.h"
#include "framework/service/billing/vf_billing.h"
#include "framework/service/vf_velmo_service.h"
#include "framework/ui/vf_data_pack.h"
#include "framework/ui/widgets/vf_popup_message_component.h"
#include "library/app/application.h"
#include "library/app/dialog.h"
#include "library/io/exceptions.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/io/storage/record_store.h"
#include "library/io/streams/stream_util.h"
#include "library/media/text_table.h"
#include "library/types/errors.h"
#include "library/types/scope_exit.h"

namespace framework {

using library::Bytes;
using library::Config;
using library::Deref;
using library::Dialog;
using library::IApplication;
using library::RecordStore;
using library::StreamUtil;
using library::TextTable;
using States = VfSaveData::States;

namespace {

constexpr int32_t SAVE_STORE = 0;
constexpr int32_t SYSTEM_RECORD = 0;
// Record 0 is the system save, so slot 0 is record 1 and slot 2 is record 3.
constexpr int32_t GameRecord(int32_t slot) { return slot + 1; }

// What was loaded is good, even if there is no room for its copy.
void Backup(int32_t record) {
    if (!VfSaveManager::UseBackup) return;
    try {
        RecordStore::Backup(SAVE_STORE, record);
    } catch (const std::exception& error) { library::Log::Info("Backup", error); }
}

bool HasBackup(int32_t record) { return VfSaveManager::UseBackup && RecordStore::ExistBackup(SAVE_STORE, record); }

// Needs nothing but its arguments, so a background save can run it while the game goes on. The
// bytes are put together only here.
void WriteGame(int32_t slot, const SaveSnapshot& snapshot) {
    RecordStore::SetAsideUnreadable(SAVE_STORE, GameRecord(slot));
    RecordStore::WriteRecord(SAVE_STORE, GameRecord(slot), snapshot.ToByteArray());
}

// The player may go on with another save, which then takes its place.
void KeepRefused(int32_t slot) {
    // A failure is only logged, so that LoadGame still gets to try the copy.
    try {
        RecordStore::SetAside(SAVE_STORE, GameRecord(slot));
    } catch (const std::exception& error) { library::Log::Info("SetAside", error); }
}

// Whatever keeps the copy from being read too is no fault of the record, and no reason to go back to an older one.
template <class Read>
bool IsCopySound(int32_t record, Read read) {
    // The read is a full trial that leaves its results in the manager, even when it fails halfway.
    // Callers clear them afterwards.
    if (!HasBackup(record)) return false;
    try {
        read(RecordStore::ReadBackup(SAVE_STORE, record));
        return true;
    } catch (const std::exception& error) { library::Log::Info("The copy", error); }
    return false;
}

void CheckTables() {
    for (const DataTable* const table : DataManager::GetTables()) {
        const DataFormat& format = table->GetFormat();
        // Pack and ReadGame find a table by its BinId. One with fields but without an id would be
        // left out of the save unnoticed.
        if (format.Fields.empty() || format.BinId != -1) continue;
        throw library::StateError(std::string(format.Members.row_class) +
                                  " に SerializeField が登録されていますが、保存先の binId が未設定です。");
    }
}

}  // namespace

VfSaveManager::VfSaveManager() = default;

VfSaveManager::~VfSaveManager() {
    // Another manager may have set its own object by now; only a pointer to ours is cleared.
    if (VfSystemData::Current() == system_.get()) VfSystemData::SetCurrent(nullptr);
    if (VfSaveData::Current() == save_.get()) VfSaveData::SetCurrent(nullptr);
}

VfSaveManager* VfSaveManager::GetInstance() { return dynamic_cast<VfSaveManager*>(SaveRecorderBase::GetInstance()); }

std::shared_ptr<VfSystemData> VfSaveManager::MakeSystem() const { return std::make_shared<VfSystemData>(); }
std::shared_ptr<VfSaveData> VfSaveManager::MakeSave() const { return std::make_shared<VfSaveData>(); }

// --- The system save ----------------------------------------------------------------------------------------

// Where it has gone, its copy is loaded.
bool VfSaveManager::ExistsSystem() const {
    return RecordStore::OpenRecordStore(SAVE_STORE)->ExistRecord(SYSTEM_RECORD) || HasBackup(SYSTEM_RECORD);
}

void VfSaveManager::ReplaceSystem() {
    // Must come first, as SaveSystem writes the new one to the same record.
    RecordStore::SetAside(SAVE_STORE, SYSTEM_RECORD);
    NewSystem();
    SaveSystem();
}

void VfSaveManager::NewSystem() {
    try {
        system_ = MakeSystem();
        // Set before the hook, so that OnNewSystem can already reach the new save.
        VfSystemData::SetCurrent(system_.get());
        OnNewSystem();
    } catch (...) {
        VfSystemData::SetCurrent(nullptr);
        system_ = nullptr;
        throw;
    }
}

void VfSaveManager::ReadSystem(const Bytes& record) {
    const std::shared_ptr<VfSystemData> system = MakeSystem();
    // Loaded into a local first: if the bytes are refused, the system save in use stays.
    // OnRecordsReplaced relies on this.
    system->Load(record);
    system_ = system;
    VfSystemData::SetCurrent(system_.get());
    OnLoadSystem();
}

void VfSaveManager::LoadSystem() {
    const auto forget = [this] {
        VfSystemData::SetCurrent(nullptr);
        system_ = nullptr;
    };
    try {
        ReadSystem(RecordStore::ReadRecord(SAVE_STORE, SYSTEM_RECORD));
    } catch (const std::exception& error) {
        // ReadSystem can also fail in OnLoadSystem, when the new object is already in place.
        forget();
        const bool is_damaged = !library::IsDeviceFailure(error) &&
                                IsCopySound(SYSTEM_RECORD, [this](const Bytes& copy) { ReadSystem(copy); });
        // Even a good trial is thrown away. The copy is put in place of the record and loaded from
        // the start; if that cannot be done, the first error goes on to the caller.
        forget();
        if (!is_damaged || !RecordStore::Restore(SAVE_STORE, SYSTEM_RECORD)) throw;
        return LoadSystem();  // the copy is used up: this ends
    }
    // Reached only after the record has loaded, so a damaged one does not replace the good copy.
    Backup(SYSTEM_RECORD);
}

Bytes VfSaveManager::AddDebts(const Bytes& system) const {
    VfVelmoService& service = VfVelmoService::GetInstance();
    const Bytes debts = service.Billing().WriteDebts();
    if (debts.empty()) return system;
    // A separate object, so the system save in use is not touched.
    const std::shared_ptr<VfSystemData> received = MakeSystem();
    received->Load(system);
    Bytes& state = received->sysBins()[VfSystemData::SYSBIN_VELMO_SERVICE];
    // Without a state there is nothing the debts could follow, so the whole state of the service
    // goes in.
    if (state.empty()) state = service.Write();
    else state.insert(state.end(), debts.begin(), debts.end());
    return received->Save();
}

void VfSaveManager::OnRecordsReplaced() {
    // The game in play no longer matches the records. Until one is begun or loaded, StartSaveGame
    // refuses to save and OnGameRuns makes no copy.
    IsInitialized = false;
    try {
        ReadSystem(RecordStore::ReadRecord(SAVE_STORE, SYSTEM_RECORD));
        library::VelmoBase::GetInstance().Reboot();  // or its next save would put this device's player over the new one
    } catch (const std::exception& error) { library::Log::Info("OnRecordsReplaced", error); }  // the old one does
}

void VfSaveManager::SaveSystem() {
    const auto save = [this] {
        writer_.Finish();  // an older one must not come after this
        RecordStore::WriteRecord(SAVE_STORE, SYSTEM_RECORD, PackSystem());
    };
    IApplication::RunOnUiThread(save, true);
}

void VfSaveManager::SaveSystemLater() {
    // Packed now, on the calling thread. The writer gets finished bytes, so later changes cannot
    // get into them halfway.
    const auto write = [bytes = PackSystem()] { RecordStore::WriteRecord(SAVE_STORE, SYSTEM_RECORD, bytes); };
    writer_.Start(write, [](const std::exception_ptr& error) {
        try {
            if (error) std::rethrow_exception(error);
        } catch (const std::exception& failure) { library::Log::Info("SaveSystem", failure); }
    });
}

Bytes VfSaveManager::PackSystem() {
    // Before packing, so that what the hook changes is in the record.
    OnSaveSystem();
    VfSystemData& system = Deref(system_);
    // Until the service is ready, the block stays as it was loaded and is written back unchanged.
    if (VfVelmoService& service = VfVelmoService::GetInstance(); service.IsInit())
        system.sysBins()[VfSystemData::SYSBIN_VELMO_SERVICE] = service.Write();
    return system.Save();
}

// --- Beginning and loading a game ---------------------------------------------------------------------------

void VfSaveManager::InitGame() {
    // Serves new and loaded games alike. ReadGame calls it before it fills the tables, so the
    // record has the last word over what OnInitGame puts there.
    DataManager::NewGame();
    OnInitGame();
    VfPopupMessageComponent::ClearMessages();
}

// What is still to be saved or to run belongs to the game before, and nothing is saved until the new one is complete.
void VfSaveManager::OpenGame(int32_t slot, bool is_new) {
    const auto open = [=, this] {
        CancelAutoSave();
        ScriptEngine::NewGame();
        // A copy still due for the game before would otherwise be made of the new slot, since
        // OnGameRuns goes by Slot.
        IsInitialized = isBackupDue_ = false;
        VfSaveData::State = is_new ? States::NewGame : States::LoadGame;
        Slot = slot;
    };
    IApplication::RunOnUiThread(open, true);
}

void VfSaveManager::CloseGame() {
    IsInitialized = false;
    VfSaveData::SetCurrent(nullptr);
    VfSaveData::State = States::None;
    save_ = nullptr;
    Slot = -1;
}

void VfSaveManager::NewGame(int32_t slot, const std::vector<std::any>& args) {
    OpenGame(slot, true);
    try {
        save_ = MakeSave();
        // Current before InitGame, so that the hooks find the new game.
        VfSaveData::SetCurrent(save_.get());
        InitGame();
        VfVelmoService::GetInstance().NewGame(false);
        OnNewGame(args);
        IsInitialized = true;
        Deref(system_).LastSaveSlot = slot;
        // Only the system save is written; the game has no record of its own until it is first
        // saved. If this fails, the new game is closed again, whereas LoadGame goes on.
        SaveSystem();
        VfSaveData::State = States::OK;
    } catch (...) {
        CloseGame();
        throw;
    }
}

void VfSaveManager::LoadGame(int32_t slot) {
    OpenGame(slot, false);
    try {
        ReadGame(RecordStore::ReadRecord(SAVE_STORE, GameRecord(slot)));
        OnGameLoaded();
    } catch (const std::exception& error) {
        CloseGame();
        // If the device failed, the record itself may be good: it is neither set aside nor
        // replaced.
        if (library::IsDeviceFailure(error)) throw;
        KeepRefused(slot);
        // The copy is tried before the player is asked, so only one that loads is offered.
        // Otherwise, or if it is not restored, the error of the record goes on.
        if (!IsCopyOfGameSound(slot) || !OfferBackup(slot)) throw;
        return LoadGame(slot);  // the copy is used up: this ends
    }
    IsInitialized = true;
    Deref(system_).LastSaveSlot = slot;
    try {
        SaveSystem();
    } catch (const std::exception& error) { library::Log::Info("SaveSystem", error); }  // a full disk spoils no game
    // The copy is only marked as due. Until OnGameRuns makes it, the older one is still there.
    isBackupDue_ = true;
    VfSaveData::State = States::OK;
}

void VfSaveManager::OnGameRuns() {
    // The exchange allows one copy for each load, whether the running game or the next save gets
    // here first.
    if (IsInitialized && isBackupDue_.exchange(false)) Backup(GameRecord(Slot));
}

bool VfSaveManager::IsCopyOfGameSound(int32_t slot) {
    // Declared before OpenGame, so the trial game is closed on every way out, a good result
    // included.
    const library::ScopeExit close([this] { CloseGame(); });
    OpenGame(slot, false);
    return IsCopySound(GameRecord(slot), [this](const Bytes& copy) { ReadGame(copy); });
}

void VfSaveManager::ReadGame(const Bytes& record) {
    // A load that broke off may have left steps that belong to objects of that game.
    StreamUtil::ClearFinalDeserialize();
    save_ = MakeSave();
    save_->Load(record);
    // Only after Load, so a save whose bytes are refused does not become the current one.
    VfSaveData::SetCurrent(save_.get());

    library::ByteArrayInputStream texts(save_->sysBins()[VfSaveData::SYSBIN_TEXTTABLE]);
    TextTable::Deserialize(texts);
    // The pack stays open while the tables and OnLoadGame read, just as MakeSnapshot keeps it open
    // while they are written.
    VfDataPack::BeginDeserialize(save_->sysBins()[VfSaveData::SYSBIN_DATAPACK]);
    VfVelmoService::GetInstance().LoadGame(save_->sysBins()[VfSaveData::SYSBIN_VELMO_SERVICE]);

    InitGame();
    for (DataTable* const table : DataManager::GetTables()) {
        const int32_t id = table->GetFormat().BinId;
        // A table whose block is not in the record gets empty bytes instead of stopping the load.
        if (id != -1) table->DeserializeAll(library::At(save_->bins(), id).value_or(Bytes()));
    }
    OnLoadGame();
    VfDataPack::EndDeserialize();
    StreamUtil::ExecuteFinalDeserialize();
    // A pass of its own: by now all tables are filled and the final steps have run, so a table can
    // rely on the others.
    for (DataTable* const table : DataManager::GetTables()) table->JoinPlay();
    OnCheckGame();
    // Frees the bytes but keeps the number of blocks, from which MakeSnapshot learns how many to
    // pack.
    save_->DisposeBin();
}

// True: the copy is in place of the record.
bool VfSaveManager::OfferBackup(int32_t slot) const {
    const int32_t record = GameRecord(slot);
    Dialog dialog(Dialog::DIALOG_YESNO, "ｴﾗｰ");
    dialog.SetText("ロードに失敗しました\n１つ前のデータへ戻しますか？");
    if (Config::Platform() != Config::Platforms::x86 && !Config::GUI_DIALOG) {
        return dialog.ShowSelection() == Dialog::BUTTON_YES && RecordStore::Restore(SAVE_STORE, record);
    }
    // Here nobody can wait for the answer: the player loads the game again.
    dialog.Show([record](int32_t button) {
        if (button == Dialog::BUTTON_YES) RecordStore::Restore(SAVE_STORE, record);
    });
    // LoadGame now reports its error. A later yes puts the copy in place for the next attempt.
    return false;
}

// --- Saving a game ------------------------------------------------------------------------------------------

int32_t VfSaveManager::GetSaveSlot(bool automatic) const {
    const std::vector<SaveSlotInfo> slots = GetSaveSlotInfo();
    if (Slot < 0 || static_cast<std::size_t>(Slot) >= slots.size()) return Slot;
    const int32_t index = slots[static_cast<std::size_t>(Slot)].Index;
    // With slots of Index 0, 0, 1, 1, the second of each pair automatic, Slot 2 has index 1 and
    // its automatic save goes to slot 3. Without a match the game stays in its own slot.
    const auto found = std::ranges::find_if(
        slots, [=](const SaveSlotInfo& slot) { return slot.Index == index && slot.Auto == automatic; });
    return found == slots.end() ? Slot : static_cast<int32_t>(found - slots.begin());
}

int32_t VfSaveManager::GetPlay() const {
    const std::vector<SaveSlotInfo> slots = GetSaveSlotInfo();
    // Several slots can share one Index, which is the number of the play. Without a list of slots,
    // each slot is its own play.
    return Slot >= 0 && Slot < std::ssize(slots) ? library::At(slots, Slot).Index : Slot;
}

bool VfSaveManager::ExistsPlay(int32_t play) const {
    const std::vector<SaveSlotInfo> slots = GetSaveSlotInfo();
    if (slots.empty()) return ExistsGame(play);
    for (int32_t slot = 0; slot < std::ssize(slots); ++slot) {
        if (library::At(slots, slot).Index == play && ExistsGame(slot)) return true;
    }
    return false;
}

void VfSaveManager::StartSaveGame(bool automatic, bool log) {
    CheckTables();
    if (!IsInitialized) {  // half a game would take the place of a whole one
        if (!automatic) throw library::StateError("there is no game to save");
        library::Log::Info("AutoSave: there is no game to save");
        return;
    }
    OnGameRuns();  // or the loaded record would be gone without its copy
    const IApplication* const application = IApplication::FindCurrentApp();
    const bool is_ending = application && application->IsTermination();
    // While the application is ending, an automatic save is written here, before the method
    // returns, rather than left to the background.
    if (automatic && !is_ending) return StartAutoSave(log);

    // A background save begun earlier must not put its older state over this one.
    CancelAutoSave();
    const int32_t slot = GetSaveSlot(automatic);
    const SaveSnapshot snapshot = MakeSnapshot();
    // Taken before the write, so that the summary and the snapshot show the same moment.
    const Bytes summary = OnPackSummary(slot);
    WriteGame(slot, snapshot);
    FinishSave(slot, summary);
    SaveSystem();
}

VfSaveManager::BackgroundSave VfSaveManager::MakeAutoSave() {
    const int32_t slot = GetSaveSlot(true);
    // The slot and the state are fixed now. The snapshot is shared, so copying the function does
    // not copy its bytes.
    auto write = [slot, snapshot = std::make_shared<const SaveSnapshot>(MakeSnapshot())] {
        WriteGame(slot, *snapshot);
    };
    // Touches the manager and its hooks, which the write does not; it is for the time after the
    // write.
    auto written = [this, slot, summary = OnPackSummary(slot)] {
        FinishSave(slot, summary);
        SaveSystemLater();
    };
    return {std::move(write), std::move(written)};
}

void VfSaveManager::FinishSave(int32_t slot, const Bytes& summary) {
    OnPostSaveGame(slot, summary);
    VfVelmoService::GetInstance().OnSaveGameEnd();
}

// The blocks go into the snapshot only: the game keeps none of them.
SaveSnapshot VfSaveManager::MakeSnapshot() {
    VfSaveData& save = Deref(save_);
    VfVelmoService& service = VfVelmoService::GetInstance();
    service.OnSaveGameBegin();
    // Before anything is packed, so its changes still get into this save.
    OnPreSaveGame();

    TextTable::SetTag("save");
    // Resets the tag even if a block cannot be packed.
    const library::ScopeExit reset_tag([] { TextTable::SetTag(""); });
    TextTable::Clear();
    VfDataPack::BeginSerialize();
    OnPrePack();
    SaveDataBase::Bins bins(save.bins().size());
    for (std::size_t id = 0; id < bins.size(); ++id) bins[id] = Pack(static_cast<int32_t>(id));

    // The pack and the texts are closed only after the last block, so what packing adds to them is
    // included. These blocks go into the save itself, because its MakeSnapshot writes them from
    // there.
    save.sysBins()[VfSaveData::SYSBIN_DATAPACK] = VfDataPack::EndSerialize();
    library::ByteArrayOutputStream texts;
    TextTable::Serialize(texts);
    save.sysBins()[VfSaveData::SYSBIN_TEXTTABLE] = std::move(texts).ToByteArray();
    save.sysBins()[VfSaveData::SYSBIN_VELMO_SERVICE] = service.WriteGame();
    OnPostPack(bins);
    return save.MakeSnapshot(std::move(bins));
}

Bytes VfSaveManager::Pack(int32_t id) {
    for (const DataTable* const table : DataManager::GetTables()) {
        if (table->GetFormat().BinId == id) return table->SerializeAll();
    }
    // No table claims this number, so the game has to supply the block. It may be empty, but null
    // means that nobody knows the number, and the save stops before a record is touched.
    std::optional<Bytes> block = OnPack(id);
    if (!block) throw library::StateError("OnPack で null が返されました。ID : " + std::to_string(id));
    return std::move(*block);
}

}  // namespace framework
