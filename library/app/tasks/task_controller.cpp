/*
 * Runs a chain of tasks in which the first is the current one, and each may have further chains
 * beside it. A frame updates a task's children before the task itself, and one that is done makes
 * room for its Next within the same frame. A finished task is marked by an empty Id, but it stays
 * until its Childs are empty. pointer_ is the place where Add inserts: Run sets it to the running
 * task, so what a task adds follows directly behind it.
 */
#include "library/app/tasks/task_controller.h"

#include <utility>

#include "library/io/log.h"
#include "library/io/streams/stream_util.h"
#include "library/types/errors.h"
#include "library/types/scope_exit.h"

namespace library {

namespace {

// Each task comes before the chains beside it, and those before the next task. Ends when `stop` is true.
template <class Visitor>
bool Visit(Task* task, const Visitor& stop) {
    for (; task; task = task->Next.get()) {
        if (stop(*task)) return true;
        for (const std::shared_ptr<Task>& child : task->Childs) {
            if (Visit(child.get(), stop)) return true;
        }
    }
    return false;
}

}  // namespace

// --- A frame ------------------------------------------------------------------------------------------------

void TaskController::Update() {
    pointer_ = nullptr;
    isUpdating_ = true;
    // Also when a task throws. Until here cleared_ keeps alive tasks whose code may still be
    // running.
    const ScopeExit end([this] {
        isUpdating_ = false;
        cleared_.clear();
    });
    while (Task* const running = first_.get()) {
        if (!Update(*running)) break;
        // After a Clear the old task still lives in cleared_, so no new one can have its address
        // and pass for it here.
        if (first_.get() == running) first_ = running->Next;  // else it has put others in its place
    }
}

void TaskController::PassFrames(int32_t frames) {
    pointer_ = nullptr;
    // Needs a current task. The children beside it do not move on.
    first_->Frame += frames;
    first_->Count += frames;
}

bool TaskController::Update(Task& task) {
    do {
        // A new task that adds its first children runs with Frame 0, then they run, and it runs
        // again with Frame 1, all in one frame.
        if (!task.Childs.empty()) UpdateChilds(task);
    } while (task.Id != Id::Empty && Run(task));
    return task.Id == Id::Empty && task.Childs.empty();
}

void TaskController::UpdateChilds(Task& task) {
    std::vector<std::shared_ptr<Task>>& childs = task.Childs;
    // By index, since a child may change this very list while it runs. After a replacement or
    // removal i stays, so that whatever now stands there runs in this frame too.
    for (std::size_t i = 0; i < childs.size();) {
        Task* const child = childs[i].get();
        if (!Update(*child)) {
            ++i;
        } else if (i < childs.size() && childs[i].get() == child) {  // else the list has changed meanwhile
            if (child->Next) childs[i] = child->Next;
            else childs.erase(childs.begin() + static_cast<std::ptrdiff_t>(i));
        }
    }
}

// True when it has got its first children: they run at once, and then it runs again.
bool TaskController::Run(Task& task) {
    // Outside a run, Add then goes to the end again.
    const ScopeExit end([this] { pointer_ = nullptr; });
    pointer_ = &task;
    // Counted before the run: Frame starts at −1, so the first run sees 0. FrameChecker copies the
    // value and must be set after this.
    ++task.Frame;
    ++task.Count;
    if (task.Paint && task.Paint->AutoReset) task.Paint->Reset();
    const bool had_childs = !task.Childs.empty();
    bool finish = false;
    task.FrameChecker.Init(task);
    try {
        DoTask(task, finish);
    } catch (const std::exception& error) {
        Log::Info("タスクの実行に失敗しました:" + task.ToString() + " : " + error.what());
        throw;
    }
    // The same mark that Remove sets. The task is taken out later, by Update or UpdateChilds.
    if (finish) task.Id = Id::Empty;
    return !finish && !had_childs && !task.Childs.empty();
}

void TaskController::DoTask(Task& task, bool& finish) {
    if (doTask_) doTask_(*this, task, finish);
    else finish = true;
}

// --- The tree -----------------------------------------------------------------------------------------------

std::shared_ptr<Task> TaskController::Last() const {
    // Follows the links by address, so no reference is counted on the way.
    const std::shared_ptr<Task>* last = &first_;
    while (*last && (*last)->Next) last = &(*last)->Next;
    return *last;
}

int32_t TaskController::GetTotal() const {
    int32_t total = 0;
    for (const Task* task = first_.get(); task; task = task->Next.get()) ++total;
    return total;
}

Task& TaskController::Add(std::shared_ptr<Task> add) {
    Task& added = Deref(add);
    // Used up by this one call; tasks added after it follow it through pointer_.
    const bool is_first = std::exchange(beginInsert_, false);
    if (!first_ || is_first) {
        if (first_) added.Next = std::move(first_);
        first_ = std::move(add);
    } else if (pointer_) {
        // With A running before B, adding X and then Y gives A, X, Y, B, as pointer_ moves on to
        // each added task.
        std::swap(added.Next, pointer_->Next);
        pointer_->Next = std::move(add);
    } else {
        Last()->Next = std::move(add);
    }
    pointer_ = &added;
    return added;
}

void TaskController::BeginInsert() { beginInsert_ = true; }

// A place holder becomes the head of the new chain; it hands over to the first real task.
void TaskController::BeginChilds() {
    if (!first_) Add(MakePooled<Task>());
    // Without a place from an earlier Add or a run, the new chain goes beside the first task.
    if (!pointer_) pointer_ = first_.get();
    stack_.push_back(pointer_);
    pointer_->Childs.push_back(MakePooled<Task>());
    pointer_ = pointer_->Childs.back().get();
}

void TaskController::EndChilds() {
    if (stack_.empty()) return;
    // Back to the parent: after A, BeginChilds, B, C, EndChilds, a D comes behind A, not behind C.
    pointer_ = stack_.back();
    stack_.pop_back();
}

void TaskController::Clear() {
    // A task may clear the list from within its own run, so the chain is set aside instead of
    // being freed.
    if (first_ && isUpdating_) cleared_.push_back(std::move(first_));
    first_ = nullptr;
    pointer_ = nullptr;
    stack_.clear();
}

Task* TaskController::Search(int32_t id) const {
    Task* found = nullptr;
    // Stops at the first match in the order of Visit. The pointer does not keep the task alive.
    Visit(first_.get(), [&](Task& task) { return task.Id == id && (found = &task); });
    return found;
}

std::vector<Task*> TaskController::SearchAll(int32_t id) const {
    std::vector<Task*> found;
    Visit(first_.get(), [&](Task& task) {
        if (task.Id == id) found.push_back(&task);
        return false;
    });
    return found;
}

// --- Saves --------------------------------------------------------------------------------------------------

void TaskController::Serialize(OutputStream& stream) const { StreamUtil::WriteObject(stream, first_); }

void TaskController::Deserialize(InputStream& stream) {
    if (!StreamUtil::ReadBoolean(stream)) return;
    // Named in full, so that an override of Clear is not called.
    TaskController::Clear();
    first_ = MakePooled<Task>();
    first_->Deserialize(stream);
}

std::string TaskController::ToString() const {
    std::string text;
    int32_t index = 0;
    for (const Task* task = first_.get(); task; task = task->Next.get()) {
        if (index > 0) text += '\n';
        text += "[" + std::to_string(index++) + "] " + task->ToString();
    }
    return text;
}

}  // namespace library
