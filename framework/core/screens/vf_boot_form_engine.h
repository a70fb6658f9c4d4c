// Loads the game behind the progress bar of the boot form, which queues its tasks in Init:
//
//     auto& engine = GetEngine<VfBootFormEngine>();
//     engine.AddLoading([](const std::string&) { DataManager::LoadAllData(…); }, "tables", 0);
//     engine.AddLoading(Resource::title, RSRES_TITLE, 0);
//     engine.SetOnLoadComplete([] { … the title … });
//
// They run one after another on a thread of their own.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "framework/core/forms/form_engine.h"

namespace library {
class ResourceManager;
}

namespace framework {

class VfBootFormEngine : public FormEngine {
public:
    enum class SystemLoadings : int32_t { Regist, VelmoService };  // tells the server of the start; signs in there
    using TaskMethod = std::function<void(const std::string& name)>;
    using ResourceField = std::shared_ptr<library::ResourceManager>;

    struct LoadTask {
        bool UseSystemLoading = false;
        SystemLoadings SystemLoading = SystemLoadings::Regist;
        std::string Name;
        TaskMethod Method;
        ResourceField* Field = nullptr;  // gets the package
        int32_t ResRecord = -1;          // the package's record, or …
        std::string ResDirectory;        // … its folder
        int32_t Weight = 1;              // share of the progress
        int32_t Order = 0;
    };

    // Tasks run by their order, those of the same order as they came.
    void AddLoading(TaskMethod method, std::string name, int32_t order);
    void AddLoading(ResourceField& field, int32_t resRecord, int32_t order);
    void AddLoading(ResourceField& field, std::string resName, int32_t order);
    void AddLoading(SystemLoadings load, int32_t order);  // at most one of each
    void AddLoading(LoadTask task);
    void RemoveLoading(SystemLoadings load);
    bool ContainsLoading(SystemLoadings load) const;

    int32_t LoadingProgress() const;  // per cent

    // Runs on the main thread when all is loaded and was drawn so, after `AfterLoadWait` more frames.
    using OnLoadCompleteDelegate = std::function<void()>;
    void SetOnLoadComplete(OnLoadCompleteDelegate method) { onLoadComplete_ = std::move(method); }
    void SetAfterLoadWait(int32_t frames) { afterLoadWait_ = frames; }

    void PreInit() override;
    void PostInit() override;
    bool PreUpdate() override;
    void PostDraw(library::Graphics& g) override;

private:
    struct Load;
    enum class Completion { Loading, Drawn, Told };

    static void Run(Load& load);  // on the loading thread

    std::vector<LoadTask> task_;
    std::shared_ptr<Load> load_;  // of this start; null: it has not begun
    Completion completion_ = Completion::Loading;
    int32_t afterLoadCount_ = 0, afterLoadWait_ = 0;  // frames
    OnLoadCompleteDelegate onLoadComplete_;
};

}  // namespace framework
