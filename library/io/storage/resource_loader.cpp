/*
 * Runs queued loading steps on one worker thread while the calling thread waits, then rethrows the
 * first failure to the caller. Add collects tasks, a task equal to a queued one taking over its
 * slot; StartLoading marks the incomplete ones, gives the worker its own list of them, and the
 * worker passes each to Run. The outcome comes back through the task's state_ and error_, and the
 * caller reads error_ only once the worker has ended.
 */
#include "library/io/storage/resource_loader.h"

#include <algorithm>
#include <utility>

#include "engine/system/main_thread.h"
#include "library/io/system/jthread.h"
#include "library/io/storage/record_store.h"
#include "library/media/resource_manager.h"

namespace library {

namespace {

constexpr int32_t RESOURCE_STORE = 1;

// Keeps the exception in the task, so the tasks behind a failed one still run. error_ is set
// before state_, so whoever sees Failure finds the error in place.
void Run(LoadTask& task) {
    try {
        task.Execute();
        task.state_ = LoadTask::States::Complete;
    } catch (const std::exception&) {
        task.error_ = std::current_exception();
        task.state_ = LoadTask::States::Failure;
    }
}

}  // namespace

LoadTask::LoadTask(Field field, int32_t resRecord, std::shared_ptr<ResourceManager> resource)
    : field_(field), resRecord_(resRecord), resource_(std::move(resource)) {}

LoadTask::LoadTask(Field field, std::string resDirectory, std::shared_ptr<ResourceManager> resource)
    : field_(field), resDirectory_(std::move(resDirectory)), resource_(std::move(resource)) {}

LoadTask::LoadTask(TaskMethod method, std::string name) : method_(std::move(method)), name_(std::move(name)) {}

void LoadTask::Execute() {
    if (!field_) {
        if (method_) method_(name_);
        return;
    }
    // A filled field needs no loading, and the task still ends as Complete.
    if (*field_) return;
    // The field is assigned only after Load returns; if Load throws, it stays null and a later
    // StartLoading can try again.
    const std::shared_ptr<ResourceManager> package = resource_ ? resource_ : ResourceManager::Create();
    // −1 is the default that the folder constructor leaves in place, so it selects the folder.
    if (resRecord_ == -1) {
        package->Load(resDirectory_);
    } else {
        package->Load(RecordStore::ReadRecord(RESOURCE_STORE, resRecord_));
    }
    *field_ = package;
}

// A task with neither a name nor a field equals no other, so Add appends it.
bool LoadTask::IsSameAs(const LoadTask& other) const {
    return name_.empty() ? field_ && field_ == other.field_ : name_ == other.name_;
}

void ResourceLoader::Add(std::shared_ptr<LoadTask> task) {
    const auto same =
        std::find_if(tasks_.begin(), tasks_.end(), [&](const auto& other) { return task->IsSameAs(*other); });
    if (same == tasks_.end()) {
        tasks_.push_back(std::move(task));
    } else {
        *same = std::move(task);
    }
}

void ResourceLoader::Add(LoadTask::TaskMethod method, const std::string& name) {
    Add(std::make_shared<LoadTask>(std::move(method), name));
}

void ResourceLoader::Add(LoadTask::Field field, const std::string& resName) {
    Add(std::make_shared<LoadTask>(field, resName));
}

void ResourceLoader::Add(LoadTask::Field field, int32_t resRecord, std::shared_ptr<ResourceManager> resource) {
    Add(std::make_shared<LoadTask>(field, resRecord, std::move(resource)));
}

int32_t ResourceLoader::Progress() const {
    if (tasks_.empty()) return 0;
    // Failed tasks do not count: one complete out of three gives 100 / 3 = 33.
    const auto complete = std::count_if(tasks_.begin(), tasks_.end(),
                                        [](const auto& task) { return task->state_ == LoadTask::States::Complete; });
    return static_cast<int32_t>(complete * 100 / static_cast<std::ptrdiff_t>(tasks_.size()));
}

void ResourceLoader::StartLoading() {
    // Shares ownership, so a task that Add replaces in tasks_ meanwhile stays alive for the
    // worker.
    std::vector<std::shared_ptr<LoadTask>> waiting;
    for (const auto& task : tasks_) {
        // Failed tasks pass this test and are run again, with their old error cleared.
        if (task->state_ == LoadTask::States::Complete) continue;
        task->state_ = LoadTask::States::Loading;
        task->error_ = nullptr;
        waiting.push_back(task);
    }
    JThread worker([waiting] {
        for (const auto& task : waiting) Run(*task);
    });
    worker.Start();
    while (worker.IsAlive()) {
        // The worker may need the main thread, which so keeps serving it.
        if (engine::MainThread::IsCurrent()) {
            engine::MainThread::RunPending();
            engine::MainThread::WaitForTask(10);
        } else {
            JThread::Sleep(10);
        }
    }
    // Goes in the order of adding; later errors stay in their tasks.
    for (const auto& task : waiting) {
        if (task->error_) std::rethrow_exception(task->error_);
    }
}

}  // namespace library
