// The device's store of small values, and files.
#include "engine/host.h"
#include "library/native/data_path.h"
#include "library/native/native_string_util.h"
#include "library/native/plugin_call.h"
#include "library/native/velmo_plugin.h"
#include "library/types/scope_exit.h"

namespace library {

namespace {

// Keeps small values in the device's store, and checks, reads and copies files. Keys get
// Config::ROOT_FOLDER in front, which parts them from those of other programs. To check or read a
// file, Android's side is asked by path, while other runs first turn the path into a name within
// the engine's data folder. Copying a folder uses the engine's files in every run; a folder is
// known by its negative size.
bool IsFolder(std::string_view name) {
    engine::Files& files = *engine::GetHost().files;
    return files.Exists(name) && files.Size(name) < 0;
}

std::string RequireNameInDataFolder(const std::string& path) {
    if (auto name = NameInDataFolder(path)) return *name;
    throw ArgumentError(path + " lies outside the data folder");
}

}  // namespace

// With the data folder "/data/app", "/data/app/save/a" gives "save/a" and "/data/app" itself gives
// "". "/data/apple" gives none, since a '/' must follow the folder. A path without a leading '/'
// counts as a name already.
std::optional<std::string> NameInDataFolder(std::string_view path) {
    if (!path.starts_with('/')) return std::string(path);
    const std::string folder = engine::GetHost().files->Folder();
    if (!path.starts_with(folder)) return std::nullopt;
    path.remove_prefix(folder.size());
    if (!path.empty() && !path.starts_with('/')) return std::nullopt;
    return std::string(path.substr(path.empty() ? 0 : 1));
}

void VelmoPlugin::PutPreference(const std::string& key, const Bytes& data) {
    TellUtility("putPreference", {Config::ROOT_FOLDER + key, data});
}

std::optional<VelmoPlugin::Bytes> VelmoPlugin::GetPreference(const std::string& key) {
    const std::string full_key = Config::ROOT_FOLDER + key;
    // Asked first, so that a missing key is none, whatever getPreference would answer for it.
    if (!AskUtility("existPreference", {full_key}, false)) return std::nullopt;
    return AskUtility<std::optional<Bytes>>("getPreference", {full_key}, std::nullopt);
}

void VelmoPlugin::RemovePreference(const std::string& key) {
    TellUtility("removePreference", {Config::ROOT_FOLDER + key});
}

// Other programs on the same library keep theirs behind a "/".
VelmoPlugin::Texts VelmoPlugin::GetPreferenceKeys() {
    const auto list = AskUtility<std::optional<std::string>>("getPreferenceKeys", {}, std::nullopt);
    const std::string& root = Config::ROOT_FOLDER;
    Texts keys;
    for (const auto& key : NativeStringUtil::GetStrArray(list)) {
        // With the root "abc/", "abc/volume" is ours and "volume" is not; with an empty root it is
        // the other way round. Entries that are none are left out.
        if (key && (root.empty() ? key->find('/') == std::string::npos : key->starts_with(root))) keys.push_back(*key);
    }
    return keys;
}

bool VelmoPlugin::FileExists(const std::string& path) {
    if (IsAndroidRun()) return PluginBase::CallStatic<bool>(PLUGIN_UTILITY, "fileExists", {path});
    const auto name = NameInDataFolder(path);
    // An empty file, of size 0, exists; a folder, with its negative size, does not count as a
    // file.
    return name && engine::GetHost().files->Size(*name) >= 0;
}

std::optional<VelmoPlugin::Bytes> VelmoPlugin::ReadFile(const std::string& path) {
    if (!FileExists(path)) return std::nullopt;
    if (IsAndroidRun()) return PluginBase::CallStatic<std::optional<Bytes>>(PLUGIN_UTILITY, "readFile", {path});
    // FileExists has found a name for this path, so value() has one to give.
    return engine::GetHost().files->Read(NameInDataFolder(path).value());
}

bool VelmoPlugin::ExistsSaveDirectory(const std::string& dirName) { return IsFolder(dirName); }

// The copy is made beside the target and takes its place when it is complete.
void VelmoPlugin::CopyDirectory(const std::string& src, const std::string& dst) {
    engine::Files& files = *engine::GetHost().files;
    const std::string from = engine::CheckedName(RequireNameInDataFolder(src));
    const std::string to = engine::CheckedName(RequireNameInDataFolder(dst));
    if (!IsFolder(from)) return;
    // The added '/' keeps neighbours apart: "save" may go to "save2", but not to "save/a" or to
    // itself. An empty name is the data folder, which holds the others.
    if ((from + '/').starts_with(to + '/') || (to + '/').starts_with(from + '/') || from.empty() || to.empty()) {
        throw ArgumentError("cannot copy " + src + " to " + dst + ", since one lies in the other");
    }
    const std::string copy = to + ".copy", replaced = to + ".replaced";
    // However this copy or one before it ended, the old folder only goes when another has taken its place.
    const auto tidy_up = [&] {
        // This state arises when a copy ended between the two renames below: the target is gone
        // and its old content waits in `replaced`.
        if (!files.Exists(to) && files.Exists(replaced)) files.Rename(replaced, to);
        files.Delete(replaced);
        files.Delete(copy);
    };
    // Clears what a broken-off copy left, so its files do not mix with the new ones. Here an error
    // still reaches the caller.
    tidy_up();
    const ScopeExit clean_up([&] {
        try {
            tidy_up();
        } catch (const engine::FileError&) {}  // what is left goes with the next copy
    });
    const std::vector<std::string> names = files.List(from);
    // Without names nothing would be written to `copy`, and there would be nothing to rename.
    // Deleting the target makes it match the empty source.
    if (names.empty()) {
        files.Delete(to);
        return;
    }
    for (const std::string& name : names) {
        const auto bytes = files.Read(from + '/' + name);
        files.Write(copy + '/' + name, bytes.value_or(Bytes()));
    }
    if (files.Exists(to)) files.Rename(to, replaced);
    files.Rename(copy, to);
}

int32_t VelmoPlugin::CopySaveDirectory(const std::string& /*src*/, const std::string& /*dst*/) { return 0; }

}  // namespace library
