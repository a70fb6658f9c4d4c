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
    if (!first_) return;
    OnBeginTask();
    while (const std::shared_ptr<Task> running = first_) {
        if (!Update(running)) break;
        if (first_ == running) first_ = running->Next;  // else it has put others in its place
    }
    OnEndTask();
}

bool TaskController::Update(const std::shared_ptr<Task>& task) {
    do { UpdateChilds(*task); } while (task->Id != Id::Empty && Run(task));
    return task->Id == Id::Empty && task->Childs.empty();
}

void TaskController::UpdateChilds(Task& task) {
    std::vector<std::shared_ptr<Task>>& childs = task.Childs;
    for (std::size_t i = 0; i < childs.size();) {
        const std::shared_ptr<Task> child = childs[i];
        if (!Update(child)) {
            ++i;
        } else if (i < childs.size() && childs[i] == child) {  // else the list has changed meanwhile
            if (child->Next) childs[i] = child->Next;
            else childs.erase(childs.begin() + static_cast<std::ptrdiff_t>(i));
        }
    }
}

// True when it has got its first children: they run at once, and then it runs again.
bool TaskController::Run(const std::shared_ptr<Task>& task) {
    const ScopeExit end([this] { pointer_ = nullptr; });
    pointer_ = task;
    ++task->Frame;
    ++task->Count;
    if (task->Paint && task->Paint->AutoReset) task->Paint->Reset();
    const bool had_childs = !task->Childs.empty();
    bool finish = !doTask_;
    if (doTask_) {
        task->FrameChecker.Init(*task);
        try {
            doTask_(*this, *task, finish);
        } catch (const std::exception& error) {
            Log::Info("タスクの実行に失敗しました:" + task->ToString() + " : " + error.what());
            throw;
        }
    }
    if (finish) task->Id = Id::Empty;
    return !finish && !had_childs && !task->Childs.empty();
}

// --- The tree -----------------------------------------------------------------------------------------------

std::shared_ptr<Task> TaskController::Last() const {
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
    const bool is_first = std::exchange(beginInsert_, false);
    if (!first_ || is_first) {
        if (first_) added.Next = first_;
        first_ = add;
    } else if (pointer_) {
        added.Next = std::exchange(pointer_->Next, add);
    } else {
        Last()->Next = add;
    }
    pointer_ = std::move(add);
    return added;
}

void TaskController::BeginInsert() { beginInsert_ = true; }

// A place holder becomes the head of the new chain; it hands over to the first real task.
void TaskController::BeginChilds() {
    if (!first_) Add(std::make_shared<Task>());
    if (!pointer_) pointer_ = first_;
    stack_.push_back(pointer_);
    pointer_->Childs.push_back(std::make_shared<Task>());
    pointer_ = stack_.back()->Childs.back();
}

void TaskController::EndChilds() {
    if (stack_.empty()) return;
    pointer_ = std::move(stack_.back());
    stack_.pop_back();
}

void TaskController::Clear() { first_ = pointer_ = nullptr; }

Task* TaskController::Search(int32_t id) const {
    Task* found = nullptr;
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
    first_ = std::make_shared<Task>();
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
