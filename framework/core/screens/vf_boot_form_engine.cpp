/*
 * Runs the loading tasks of a start on a thread of their own and reports back on the main thread
 * when they are through. PreInit clears what an earlier start left and queues the system tasks;
 * PostInit weighs those and hands a copy of the list to the thread. Thread and form share one
 * Load, whose atomic index and flag are read by LoadingProgress and PostDraw while Run works. Once
 * the flag is set, a draw and the updates after it lead to the completion callback. An exception
 * in a task ends the run and brings up the error dialog instead.
 */
#include "framework/core/screens/vf_boot_form_engine.h"

#include <algorithm>
#include <atomic>
#include <utility>

#include "engine/host.h"
#include "framework/core/forms/form_manager.h"
#include "framework/core/vf_app_data.h"
#include "framework/core/save/vf_save_manager.h"
#include "framework/core/save/vf_system_data.h"
#include "framework/core/forms/worker_keep.h"
#include "framework/service/vf_velmo_service.h"
#include "framework/ui/macro.h"
#include "library/app/application.h"
#include "library/app/dialog.h"
#include "library/app/forms/ui_component.h"
#include "library/io/config.h"
#include "library/io/exceptions.h"
#include "library/io/system/jthread.h"
#include "library/io/log.h"
#include "library/io/storage/record_store.h"
#include "library/language/language.h"
#include "library/media/resource_manager.h"
#include "library/types/numbers.h"

namespace framework {

using library::Config;
using library::RecordStore;

// The tasks of one start. The loading thread has them for itself.
struct VfBootFormEngine::Load {
    // A copy of the queue, so a change to task_ after the start does not reach the thread.
    std::vector<LoadTask> tasks;
    std::atomic<int32_t> index = 0;  // of the task that runs
    // Set after the last task and the save. A task that throws leaves it false, and the completion
    // callback then does not come.
    std::atomic<bool> done = false;
};

namespace {

constexpr int32_t RESOURCE_STORE = 1;
// System tasks run behind those of order 0. A task of order 1 that is queued after them runs after
// them.
constexpr int32_t SYSTEM_ORDER = 1;
constexpr int32_t REGIST_WEIGHT = 2;

VfSystemData& SystemData() { return library::Deref(library::Deref(VfSaveManager::GetInstance()).system()); }

void SaveSystem() { library::Deref(VfAppData::GetInstance()).SaveSystem(); }

// Tells the server that this installation was started.
void Regist() {
    // Offline the request is left out, but the wait below starts again all the same. An exception
    // from Connect skips the reset, so RegistWait stays below 1 and the next start queues the task
    // again.
    if (!VfVelmoService::OfflineMode) {
        const std::string url = VfVelmoService::GetInstance().MakeUrl("regist.php");
        library::HttpObject(true).Connect(url, std::nullopt, library::Reply::Checked);
    }
    Macro::Run([] { SystemData().RegistWait = Config::REGIST_WAIT; });
    SaveSystem();
}

// The package lies in a record, else in the folder that is registered for the record's number.
void LoadRecord(library::ResourceManager& resource, int32_t record, std::string& name) {
    // The name goes back to the caller through the reference, so that LoadPackage can log which
    // package failed.
    if (library::Bytes data = RecordStore::ReadRecord(RESOURCE_STORE, record); !data.empty()) {
        name = RecordStore::GetFileName(RESOURCE_STORE, record);
        resource.SetFolderName(name);
        resource.Load(std::move(data));
        return;
    }
    const std::optional<std::string> file = RecordStore::GetResourceFile(record);
    if (!file) throw library::IoError("no package " + std::to_string(record));
    // The folder is the file name without its extension: "title.bin" gives "title". Without a dot
    // rfind returns npos, and the whole name stays.
    name = file->substr(0, file->rfind('.'));
    resource.Load(name);
}

void LoadPackage(const VfBootFormEngine::LoadTask& task) {
    // The package is loaded into a new manager, so the field keeps its old one if anything below
    // throws.
    const std::shared_ptr<library::ResourceManager> resource = library::ResourceManager::Create();
    std::string name = task.ResDirectory;
    try {
        if (task.ResRecord == -1) {
            resource->Load(name);
        } else {
            LoadRecord(*resource, task.ResRecord, name);
        }
        const bool is_empty = resource->img.empty() && resource->seb.empty() && resource->sound.empty();
        if (is_empty) throw library::IoError("nothing in the package " + name);  // its folder is missing
    } catch (const std::exception& error) {
        library::Log::Info(name, error);
        // Goes on to Run, which then leaves out the remaining tasks.
        throw;
    }
    // The main thread draws with the old one until now.
    Macro::Run([&] {
        // The field changes before the old package is disposed of, so it does not point to a
        // disposed one. The lambda holds locals by reference and therefore has to run before
        // LoadPackage returns.
        const std::shared_ptr<library::ResourceManager> old = std::exchange(*task.Field, resource);
        if (old) old->Dispose();
    });
}

// The first kind that fits decides: a system task, then a package, then a method. A task with both
// Field and Method just loads the package, and one with none of them does nothing but still counts
// in the progress.
void Execute(const VfBootFormEngine::LoadTask& task) {
    if (task.UseSystemLoading) {
        if (task.SystemLoading == VfBootFormEngine::SystemLoadings::Regist) {
            Regist();
        } else {
            VfVelmoService::GetInstance().Start();
        }
    } else if (task.Field) {
        LoadPackage(task);
    } else if (task.Method) {
        task.Method(task.Name);
    }
}

// Nothing can go on without what was to be loaded.
void ShowLoadingError(const std::exception& error) {
    library::Log::Swallowed("Loading", error);
    engine::GetHost().has_failed = true;
    // A VelmoException brings its own text for the player; other errors get the general one.
    const auto* const failure = dynamic_cast<const library::VelmoException*>(&error);
    library::Dialog dialog(library::Dialog::DIALOG_INFO, "エラー");
    dialog.SetText(failure ? failure->DisplayMessage() : library::Language::LT("エラーが発生しました。"));
    dialog.Show([](int32_t) { library::IApplication::GetCurrentApp().Gameover(); });
}

}  // namespace

// --- Tasks --------------------------------------------------------------------------------------------------

void VfBootFormEngine::AddLoading(TaskMethod method, std::string name, int32_t order) {
    LoadTask task;
    task.Method = std::move(method);
    task.Name = std::move(name);
    task.Order = order;
    AddLoading(std::move(task));
}

// The address of the field is kept and written to from the loading later, so the field has to
// outlive the run.
void VfBootFormEngine::AddLoading(ResourceField& field, int32_t resRecord, int32_t order) {
    LoadTask task;
    task.Field = &field;
    task.ResRecord = resRecord;
    task.Order = order;
    AddLoading(std::move(task));
}

void VfBootFormEngine::AddLoading(ResourceField& field, std::string resName, int32_t order) {
    LoadTask task;
    task.Field = &field;
    task.ResDirectory = std::move(resName);
    task.Order = order;
    AddLoading(std::move(task));
}

void VfBootFormEngine::AddLoading(SystemLoadings load, int32_t order) {
    // Queuing a system task again replaces the earlier one, which also lets a form move it to
    // another order.
    RemoveLoading(load);
    LoadTask task;
    task.UseSystemLoading = true;
    task.SystemLoading = load;
    task.Order = order;
    AddLoading(std::move(task));
}

void VfBootFormEngine::AddLoading(LoadTask task) {
    // upper_bound finds the place behind the tasks of the same order: with orders 0, 1, 1 a new 0
    // goes to position 1 and a new 1 to the end.
    const auto place = std::ranges::upper_bound(task_, task.Order, {}, &LoadTask::Order);
    task_.insert(place, std::move(task));
}

void VfBootFormEngine::RemoveLoading(SystemLoadings load) {
    std::erase_if(task_, [&](const LoadTask& task) { return task.UseSystemLoading && task.SystemLoading == load; });
}

bool VfBootFormEngine::ContainsLoading(SystemLoadings load) const {
    return std::ranges::any_of(
        task_, [&](const LoadTask& task) { return task.UseSystemLoading && task.SystemLoading == load; });
}

// --- A start ------------------------------------------------------------------------------------------------

void VfBootFormEngine::PreInit() {
    // A thread of an earlier start holds its own reference to its Load and can run on, but this
    // start no longer looks at it.
    load_ = nullptr;
    completion_ = Completion::Loading;
    afterLoadCount_ = 0;
    std::erase_if(task_, [](const LoadTask& task) { return !task.UseSystemLoading; });  // of an earlier start
    library::UIComponent::RemoveKeepComponents();

    VfSystemData& system = SystemData();
    VfVelmoService& service = VfVelmoService::GetInstance();
    service.Init(Config::APPLI_VERSION, VfVelmoService::DefaultDevHost, VfVelmoService::DefaultPubHost,
                 library::At(system.sysBins(), VfSystemData::SYSBIN_VELMO_SERVICE),
                 VfVelmoService::DefaultNetworkLevel);
    if (system.Version < Config::APPLI_VERSION) system.Version = Config::APPLI_VERSION;
    if (Config::REGIST_ENABLE && !ContainsLoading(SystemLoadings::Regist)) {
        // Counts the starts between two registrations. From a RegistWait of 3 the next starts make
        // it 2, 1 and 0, and the third queues the task. Run saves the count at its end. If the
        // task is already queued, the count is left alone.
        if (system.RegistWait > 0) --system.RegistWait;
        if (system.RegistWait < 1) AddLoading(SystemLoadings::Regist, SYSTEM_ORDER);
    }
    if (VfVelmoService::AutoConnect && !ContainsLoading(SystemLoadings::VelmoService)) {
        AddLoading(SystemLoadings::VelmoService, SYSTEM_ORDER);
    }
}

void VfBootFormEngine::PostInit() {
    int32_t weight = 0;
    for (const LoadTask& task : task_) weight += task.UseSystemLoading ? 0 : task.Weight;
    for (LoadTask& task : task_) {
        if (!task.UseSystemLoading) continue;
        const bool is_regist = task.SystemLoading == SystemLoadings::Regist;
        // Signing in weighs as much as all tasks of the game together. With game weights 1, 1 and
        // 2 it gets 4 and registration 2, which makes a total of 10. Offline there is little to
        // wait for, so it counts 1.
        task.Weight = is_regist ? REGIST_WEIGHT : VfVelmoService::OfflineMode ? 1 : weight;
    }
    if (task_.empty()) return;
    load_ = std::make_shared<Load>();
    // Has to come after the weights are set, as LoadingProgress counts with this copy from now on.
    load_->tasks = task_;
    // The lambda shares the Load and does not use the engine itself, which is why Run is static.
    // The keep moves into a local and is given up when the thread's work ends.
    library::JThread([load = load_, keep = std::make_shared<WorkerKeep>(Form()->shared_from_this())]() mutable {
        const std::shared_ptr<WorkerKeep> until_the_end = std::move(keep);  // its tasks may use the form
        Run(*load);
    }).Start();
}

void VfBootFormEngine::Run(Load& load) {
    try {
        for (const LoadTask& task : load.tasks) {
            Execute(task);
            // Moves on after the task has finished. After an exception it stays at the failed
            // task, and so does the bar.
            ++load.index;
        }
        // Saved before done is set, so the completion callback finds the system data already
        // written.
        SaveSystem();
        load.done = true;
    } catch (const std::exception& error) { ShowLoadingError(error); }
}

int32_t VfBootFormEngine::LoadingProgress() const {
    // Before PostInit has made a Load, the queue itself is counted, with nothing done yet.
    const std::vector<LoadTask>& tasks = load_ ? load_->tasks : task_;
    const int32_t index = load_ ? load_->index.load() : 0;
    int32_t total = 0, done = 0;
    for (int32_t i = 0; i < static_cast<int32_t>(tasks.size()); ++i) {
        const LoadTask& task = tasks[static_cast<std::size_t>(i)];
        total += task.Weight;
        if (i < index) done += task.Weight;
        // The sign-in reports its own progress, so the bar moves within this task. With weights 1,
        // 1, 2 and 4 and the sign-in running last at 50 per cent, done is 4 + 2 = 6 of 8, which
        // gives 75.
        if (i == index && task.UseSystemLoading && task.SystemLoading == SystemLoadings::VelmoService) {
            done += VfVelmoService::GetInstance().GetStartProgress() * task.Weight / 100;
        }
    }
    return total < 1 ? 100 : done * 100 / total;
}

// The player sees the full bar before anything else happens.
void VfBootFormEngine::PostDraw(library::Graphics& /*g*/) {
    if (completion_ == Completion::Loading && load_ && load_->done) completion_ = Completion::Drawn;
}

bool VfBootFormEngine::PreUpdate() {
    if (completion_ != Completion::Drawn) return true;
    // With a wait of 2, two updates pass here and the third one calls back.
    if (afterLoadCount_ < afterLoadWait_) {
        ++afterLoadCount_;
        return true;
    }
    // Set before the call, so that an update reached from within the callback, or one after it,
    // does not call it again.
    completion_ = Completion::Told;
    if (onLoadComplete_) onLoadComplete_();
    // The callback may have opened another form or closed this one, so the place of the form is
    // looked up afresh.
    return Form() && Form()->IsTop();
}

}  // namespace framework
