/*
 * Keeps the registered games, the switch from one to another, and the access of one game to the
 * saves and plugins of the others. One shared State holds the list, the running game, the keys and
 * the saved static members, so the games must be registered before they are looked up. Boot only
 * prepares a function; the program fetches it with TakeNextApplication, and calling it changes the
 * folder and creates the game. Work on another game's data goes through the UI thread and switches
 * folder and key for its duration, because both are global.
 */
#include "library/app/application_manager.h"

#include <algorithm>
#include <deque>
#include <utility>

#include "library/app/application.h"
#include "library/graphics/image.h"
#include "library/graphics/offscreen.h"
#include "library/io/storage/asset_reader.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/codecs/encrypter.h"
#include "library/io/exceptions.h"
#include "library/io/log.h"
#include "library/io/storage/record_store.h"
#include "library/io/reflection_util.h"
#include "library/io/streams/stream_util.h"
#include "library/media/resource_manager.h"
#include "library/media/sound_player.h"
#include "library/types/scope_exit.h"
#include "library/types/text.h"

namespace library {

namespace {

constexpr int32_t SYSTEM_STORE = 0;

struct State {
    // A deque, because appending to it leaves existing elements where they are: `current`,
    // FindModule's results and the function in `next` point into it.
    std::deque<ApplicationModule> modules;       // the root application first
    const ApplicationModule* current = nullptr;  // none: the root application
    int32_t arg = 0;
    BootFlags flags = BootFlags::None;
    // Filled by Boot and emptied by TakeNextApplication; empty means that no change is wanted.
    std::function<std::unique_ptr<IApplication>()> next;
    std::unique_ptr<IRootPlugin> root_plugin;
    // Kept in the order of registration, which is also the order in which ReadWithAnyKey tries
    // them.
    std::vector<std::pair<std::string, SecureByteArray>> keys;
    std::map<std::string, std::vector<Restore>, std::less<>> static_fields;
};

State& TheState() {
    static State state;
    return state;
}

// Modules are compared, not names, so the root application gets the empty folder also when it is
// asked for by its own name. Another game called "puzzle" gets "puzzle/".
std::string FolderOf(const std::string& name) {
    const bool is_root =
        Trim(name).empty() || ApplicationManager::FindModule(name) == ApplicationManager::FindModule("");
    return is_root ? "" : name + '/';
}

// While it lives, saves are those of another game.
class FolderScope {
public:
    // The new folder must be in place before RecordStore::Setup. The key is backed up here because
    // InContainer sets another one while the scope lives.
    explicit FolderScope(const std::string& folder) : before_(std::exchange(Config::ROOT_FOLDER, folder)) {
        Encrypter::BackupKey();
        RecordStore::Setup();
    }
    // Restores the folder before setting up the store again, then the key. As a destructor it also
    // does so when the work inside throws.
    ~FolderScope() {
        Config::ROOT_FOLDER = before_;
        RecordStore::Setup();
        Encrypter::RestoreKey();
    }
    // A copy would restore the folder and key a second time.
    FolderScope(const FolderScope&) = delete;
    FolderScope& operator=(const FolderScope&) = delete;

private:
    const std::string before_;
};

void LogFailure(std::string_view operation, std::string_view name, std::string_view failure) {
    Log::Info("[ApplicationManager." + std::string(operation) + "] " + std::string(name) + std::string(failure));
}

// Makes a new plugin at each call, owned by the caller. An unknown game, a module without a
// factory and a factory that returns null end alike: a log entry and null.
std::unique_ptr<IContainerPlugin> MakeContainerPlugin(const std::string& name) {
    const ApplicationModule* const module = ApplicationManager::FindModule(name);
    auto plugin = module && module->container_plugin ? module->container_plugin() : nullptr;
    if (!plugin) LogFailure("GetContainerPlugin", name, " に IContainerPlugin を実装したクラスが見つかりません。");
    return plugin;
}

// Calls `work` with the plugin, in the other game's folder and with its key.
template <class Work>
auto InContainer(const std::string& name, Work work) -> std::optional<std::invoke_result_t<Work, IContainerPlugin&>> {
    return IApplication::RunOnUiThread([&]() -> std::optional<std::invoke_result_t<Work, IContainerPlugin&>> {
        const std::unique_ptr<IContainerPlugin> plugin = MakeContainerPlugin(name);
        // Returns before the folder scope begins, so a missing plugin changes neither folder nor
        // key.
        if (!plugin) return std::nullopt;
        const FolderScope folder(FolderOf(name));
        const std::optional<SecureByteArray> key = ApplicationManager::GetEncryptionKey(name);
        // A registered key takes precedence; the plugin is asked only when there is none.
        Encrypter::SetEncryptionKey(std::make_shared<const Bytes>((key ? *key : plugin->GetEncryptionKey()).ToArray()));
        return work(*plugin);
    });
}

std::shared_ptr<RecordStore> OpenSystemStore(const std::string& name, const std::optional<SecureByteArray>& key) {
    return RecordStore::OpenRecordStore(SYSTEM_STORE, name, key ? std::optional(key->ToArray()) : std::nullopt);
}

// A record may be enciphered with the key of another game that wrote it.
Bytes ReadWithAnyKey(const std::string& name, int32_t record) {
    for (const auto& [owner, key] : TheState().keys) {
        try {
            // Opening stands inside the try as well, so a key that already fails there just leads
            // to the next one.
            Bytes data = OpenSystemStore(name, key)->ReadRecord(record);
            LogFailure("ReadSystemRecord", name, "「" + owner + "」の暗号化キーが適用されていました。");
            return data;
        } catch (const IllegalFileException&) {}  // not this one
    }
    // Reached when no registered key fits, also when none is registered.
    throw IllegalFileException("no key fits record " + std::to_string(record) + " of " + name);
}

}  // namespace

// --- Games --------------------------------------------------------------------------------------------------

void ApplicationManager::Regist(ApplicationModule module) { TheState().modules.push_back(std::move(module)); }

// An empty name gives the first registered module, or null while the list is empty; other names
// must match exactly.
const ApplicationModule* ApplicationManager::FindModule(std::string_view name) {
    const std::deque<ApplicationModule>& modules = TheState().modules;
    if (name.empty()) return modules.empty() ? nullptr : &modules.front();
    const auto found = std::ranges::find(modules, name, &ApplicationModule::name);
    return found == modules.end() ? nullptr : &*found;
}

bool ApplicationManager::IsRootApplication() { return !TheState().current; }

const ApplicationModule* ApplicationManager::Current() { return TheState().current; }

std::string ApplicationManager::CurrentAssemblyName() {
    // While the root application runs `current` is null, so its name is looked up and returned
    // instead of an empty one.
    const ApplicationModule* const module = TheState().current ? TheState().current : FindModule("");
    return module ? module->name : "";
}

int32_t ApplicationManager::BootArg() { return TheState().arg; }

library::BootFlags ApplicationManager::BootFlag() { return TheState().flags; }

void ApplicationManager::ResetBootFlag() { TheState().flags = BootFlags::Default; }

// The game that runs goes on until its frame has ended.
void ApplicationManager::Boot(const std::string& assemblyName, int32_t arg, BootFlags bootFlags) {
    IApplication::RunOnUiThread([&] {
        State& state = TheState();
        const bool is_root = assemblyName.empty();
        state.arg = arg;
        // A return to the root is marked for the game to see: Default (1) becomes 1 | 32 = 33.
        state.flags = is_root ? bootFlags | BootFlags::BackToRoot : bootFlags;
        Offscreen::DisposeAll();
        // The root application is already running, so only the argument, the flags and the
        // offscreens were affected.
        if (is_root && IsRootApplication()) return;
        const ApplicationModule* const module = FindModule(assemblyName);
        if (!module) throw Error("「" + assemblyName + "」のDLLが見つかりません。");
        if (!module->create) throw Error("「" + assemblyName + "」の Main クラスが見つかりません。");
        // Module and flag are captured by value, since Boot has returned by the time this runs.
        // Folder and `current` change in here and not earlier, because the old game still needs
        // its own until its frame has ended.
        state.next = [module, is_root] {
            State& now = TheState();
            // Set before `create`, so that the new game's constructor already works in its own
            // folder.
            Config::ROOT_FOLDER = is_root ? "" : module->name + '/';
            now.current = is_root ? nullptr : module;
            if (!is_root) Config::ADMOB_ENABLE = HasFlag(now.flags, BootFlags::AdMob);
            AssetReader::ClearFileList();
            return module->create();
        };
    });
}

std::function<std::unique_ptr<IApplication>()> ApplicationManager::TakeNextApplication() {
    // Hands the function out once; a second call gets an empty one until Boot is called again.
    return std::exchange(TheState().next, nullptr);
}

void ApplicationManager::ReleaseAllResource() {
    // Sounds are stopped first, so that none is playing while the packages are disposed.
    SoundPlayer::GetInstance().StopAll();
    for (const auto& package : ResourceManager::All()) package->Dispose();
    for (const auto& image : Image::All()) image->Dispose();
}

// --- Data of other games --------------------------------------------------------------------------------------

std::optional<IContainerPlugin::PlayData> ApplicationManager::GetGamePlayData(const std::string& assemblyName,
                                                                              const std::vector<std::string>& args) {
    return InContainer(assemblyName, [&](IContainerPlugin& plugin) { return plugin.GetGamePlayData(args); });
}

std::optional<Bytes> ApplicationManager::ReadSystemRecord(const std::string& assemblyName) {
    // Packs the store into one block: the number of records, then the records from 0 upwards, in
    // the form that WriteSystemRecord reads. Without a plugin the result is none, which differs
    // from a store with no records, whose block holds the count 0.
    return InContainer(assemblyName, [&](IContainerPlugin&) {
        const std::shared_ptr<RecordStore> store = OpenSystemStore(assemblyName, GetEncryptionKey(assemblyName));
        ByteArrayOutputStream stream;
        const int32_t count = store->GetNumRecords();
        StreamUtil::WriteInt(stream, count);
        for (int32_t i = 0; i < count; ++i) {
            Bytes record;
            try {
                record = store->ReadRecord(i);
            } catch (const IllegalFileException&) { record = ReadWithAnyKey(assemblyName, i); }
            // Only the record that failed is tried with the other keys; the next one starts again
            // with the store's own.
            StreamUtil::Write(stream, record, true);
        }
        return stream.ToByteArray();
    });
}

void ApplicationManager::WriteSystemRecord(const std::string& assemblyName, const Bytes& data) {
    InContainer(assemblyName, [&](IContainerPlugin&) {
        ByteArrayInputStream stream(data);
        std::vector<Bytes> records;  // all of them first: damaged data changes nothing
        for (int32_t left = StreamUtil::ReadInt(stream); left > 0; --left) {
            // A record that reads as none is kept as an empty one, so that those behind it keep
            // their numbers.
            records.push_back(StreamUtil::Read(stream, true).value_or(Bytes{}));
        }
        const std::shared_ptr<RecordStore> store = OpenSystemStore(assemblyName, GetEncryptionKey(assemblyName));
        for (std::size_t i = 0; i < records.size(); ++i) store->WriteRecord(static_cast<int32_t>(i), records[i]);
        // InContainer wraps the result in an optional, which cannot hold void, so some value has
        // to be returned.
        return true;
    });
}

void ApplicationManager::DoInvokeRootPlugin(const std::function<void(IRootPlugin&)>& func) {
    IApplication::RunOnUiThread([&] {
        // Opened before the plugin is created, so its constructor too runs in the root's folder.
        const FolderScope folder("");
        State& state = TheState();
        const ApplicationModule* const root = FindModule("");
        // Created at the first use and then kept, so later calls meet the same plugin with
        // whatever state it holds.
        if (!state.root_plugin && root && root->root_plugin) state.root_plugin = root->root_plugin();
        if (!state.root_plugin) {
            LogFailure("GetRootPlugin", root ? root->name : "", " に IRootPlugin を実装したクラスが見つかりません。");
            // Throwing keeps InvokeRootPlugin from returning its default value, such as 0 coins,
            // as if the plugin had answered.
            throw NullError("there is no root plugin");
        }
        func(*state.root_plugin);
    });
}

// --- Keys -------------------------------------------------------------------------------------------------------

void ApplicationManager::RegisterEncryptionKey(const std::string& assemblyName) {
    // Checked first, so that no plugin is built for a blank name or for a game whose key is
    // already known.
    if (Trim(assemblyName).empty() || GetEncryptionKey(assemblyName)) return;
    const std::unique_ptr<IContainerPlugin> plugin = MakeContainerPlugin(assemblyName);
    // Without a plugin nothing is registered, and a later call tries again.
    if (plugin) TheState().keys.emplace_back(assemblyName, plugin->GetEncryptionKey());
}

void ApplicationManager::RegisterEncryptionKey(const std::string& assemblyName, SecureByteArray key) {
    if (Trim(assemblyName).empty() || GetEncryptionKey(assemblyName)) return;
    TheState().keys.emplace_back(assemblyName, std::move(key));
}

std::optional<SecureByteArray> ApplicationManager::GetEncryptionKey(const std::string& assemblyName) {
    for (const auto& [name, key] : TheState().keys) {
        if (name == assemblyName) return key;
    }
    return std::nullopt;
}

std::string ApplicationManager::SearchKeyAssembly(const SecureByteArray& key) {
    for (const auto& [name, other] : TheState().keys) {
        // Compares the bytes, not the objects. If two games share a key, the one registered first
        // is named.
        if (other.ToArray() == key.ToArray()) return name;
    }
    return {};
}

// --- Static members -----------------------------------------------------------------------------------------------

bool ApplicationManager::CheckBackupedStaticFields(const std::string& assemblyName) {
    // True after a backup that found no fields too, since BackupStaticFields creates the entry
    // before it looks for them.
    return TheState().static_fields.contains(assemblyName);
}

void ApplicationManager::BackupStaticFields(const std::string& assemblyName) {
    std::vector<Restore>& fields = TheState().static_fields[assemblyName];
    // A repeated backup replaces the earlier one, so calling it after the game has run would keep
    // the changed values as the starting state.
    fields.clear();
    for (const ReflectionUtil::Type* const type : ReflectionUtil::GetTypes()) {
        if (type->module != assemblyName) continue;
        for (const ReflectedValue& field : type->members.fields) {
            // Fields without a backup function, and those whose function returns an empty Restore,
            // are left out, so RestoreStaticFields can call its entries without a test.
            if (Restore restore = field.back_up ? field.back_up() : Restore()) fields.push_back(std::move(restore));
        }
    }
}

void ApplicationManager::RestoreStaticFields(const std::string& assemblyName) {
    const auto found = TheState().static_fields.find(assemblyName);
    if (found == TheState().static_fields.end()) return;
    // The entries stay stored, so the same state can be restored before each further start.
    for (const Restore& restore : found->second) restore();
}

}  // namespace library
