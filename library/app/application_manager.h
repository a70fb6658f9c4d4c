// Several games in one program: the root application and others that it can start in its place, each with its
// own folder and its own key for its saves. Whatever is known about a game is in the list that main gives.
#pragma once

#include <any>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "library/io/config.h"
#include "library/types/bytes.h"
#include "library/types/masked/secure_byte_array.h"

namespace library {

class IApplication;
class ResourceManager;

enum class BootFlags : int32_t {
    None = 0,
    Default = 1,
    AdMob = 4,  // the game shows advertisements
    OpenAppliPurchasing = 8,
    OpenPointPurchasing = 16,
    BackToRoot = 32,
    OpenMonthlyPurchasing = 64
};
constexpr BootFlags operator|(BootFlags a, BootFlags b) {
    return static_cast<BootFlags>(static_cast<int32_t>(a) | static_cast<int32_t>(b));
}
constexpr bool HasFlag(BootFlags source, BootFlags flag) {
    return (static_cast<int32_t>(source) & static_cast<int32_t>(flag)) == static_cast<int32_t>(flag);
}

// What another game tells about itself.
class IContainerPlugin {
public:
    using PlayData = std::map<std::string, std::any>;
    virtual ~IContainerPlugin() = default;
    virtual PlayData GetGamePlayData(const std::vector<std::string>& args) = 0;
    virtual SecureByteArray GetEncryptionKey() = 0;  // of its saves
};

// The purse that the games share.
class IRootPlugin {
public:
    virtual ~IRootPlugin() = default;
    virtual int32_t GetCoin() = 0;
    virtual bool CheckCoin(int32_t num) = 0;  // it holds as many
    virtual bool UseCoin(int32_t num) = 0;
};

// One game, as main registers it.
struct ApplicationModule {
    std::string name;  // of its classes too: those with members in ReflectionUtil are registered under it
    std::function<std::unique_ptr<IApplication>()> create;
    std::vector<ConfigValue> config;                    // laid over the library's configuration
    std::vector<std::function<void()>> configurations;  // the framework's parts that set it up, in order
    struct Package {
        std::string name;  // of an embedded package
        std::shared_ptr<ResourceManager>* resource;
    };
    std::vector<Package> packages;
    std::function<std::unique_ptr<IContainerPlugin>()> container_plugin;  // none: it answers nothing
    std::function<std::unique_ptr<IRootPlugin>()> root_plugin;
};

class ApplicationManager {
public:
    ApplicationManager() = delete;

    // At the start of the program. The first one is the root application.
    static void Regist(ApplicationModule module);
    static const ApplicationModule* FindModule(std::string_view name);  // "" is the root; null: not known

    static bool IsRootApplication();
    static const ApplicationModule* Current();  // null while the root application runs

    // Puts that game in place of the one that runs; no name brings the root application back.
    static void Boot(const std::string& assemblyName, BootFlags bootFlags) { Boot(assemblyName, 0, bootFlags); }
    static void Boot(const std::string& assemblyName, int32_t arg, BootFlags bootFlags);

    // Another game's data. None when it has no plugin.
    static std::optional<IContainerPlugin::PlayData> GetGamePlayData(const std::string& assemblyName,
                                                                     const std::vector<std::string>& args);

    // In the root application's folder: InvokeRootPlugin<int32_t>([](IRootPlugin& root) { return root.GetCoin(); })
    template <class T, class Function>
    static T InvokeRootPlugin(Function func) {
        T result{};
        DoInvokeRootPlugin([&](IRootPlugin& plugin) { result = func(plugin); });
        return result;
    }

    // Keys of the games' saves. The first one for a name stays.
    static void RegisterEncryptionKey(const std::string& assemblyName);  // the plugin's
    static std::optional<SecureByteArray> GetEncryptionKey(const std::string& assemblyName);

    // The static members of a game's registered classes, so that it starts a second time like the first.
    static bool CheckBackupedStaticFields(const std::string& assemblyName);
    static void BackupStaticFields(const std::string& assemblyName);
    static void RestoreStaticFields(const std::string& assemblyName);

    static void ReleaseAllResource();

    // For the program: what Boot wants to run from the next frame on; none when nothing changes.
    static std::function<std::unique_ptr<IApplication>()> TakeNextApplication();

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    static std::string CurrentAssemblyName();  // the name of the game that runs
    static int32_t BootArg();
    static library::BootFlags BootFlag();
    static void ResetBootFlag();
    static std::optional<Bytes> ReadSystemRecord(const std::string& assemblyName);
    static void WriteSystemRecord(const std::string& assemblyName, const Bytes& data);
    static void RegisterEncryptionKey(const std::string& assemblyName, SecureByteArray key);
    static std::string SearchKeyAssembly(const SecureByteArray& key);  // "": nobody's

private:
    static void DoInvokeRootPlugin(const std::function<void(IRootPlugin&)>& func);
};

}  // namespace library
