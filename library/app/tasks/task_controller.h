// Runs the tasks of one object, frame by frame.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "library/app/tasks/task.h"

namespace library {

class TaskController {
public:
    // Sets `finish` when the task is done.
    using DoTaskDelegate = std::function<bool(TaskController& controller, Task& task, bool& finish)>;

    explicit TaskController(DoTaskDelegate method = {}) : doTask_(std::move(method)) {}
    virtual ~TaskController() = default;
    TaskController(const TaskController&) = delete;
    TaskController& operator=(const TaskController&) = delete;
    void SetDoTaskMethod(DoTaskDelegate method) { doTask_ = std::move(method); }

    const std::shared_ptr<Task>& First() const { return first_; }  // the running one; null when there is none
    Id FirstId() const { return first_ ? first_->Id : Id::Empty; }
    bool Empty() const { return !first_; }
    std::shared_ptr<Task> Last() const;
    int32_t GetTotal() const;

    void Update();                    // one frame
    bool Update(Task& task);          // the same for one task; true: it and all beside it are done
    void PassFrames(int32_t frames);  // in which the running task has nothing to do

    // Behind the running task, or the one added before in the same run; else at the end.
    virtual Task& Add(std::shared_ptr<Task> add);
    template <class... Arguments>
    Task& Add(const Id& id, Arguments&&... arguments) {
        return Add(MakePooled<Task>(id, std::forward<Arguments>(arguments)...));
    }
    void BeginInsert();  // the next one comes first of all
    void BeginChilds();  // those that follow run beside the last one
    void EndChilds();
    void Remove(Task& task) { task.Id = Id::Empty; }
    virtual void Clear();
    Task* Search(int32_t id) const;  // null: there is none
    std::vector<Task*> SearchAll(int32_t id) const;

    virtual void Serialize(OutputStream& stream) const;
    virtual void Deserialize(InputStream& stream);
    virtual std::string ToString() const;

protected:
    virtual void DoTask(Task& task, bool& finish);  // one run of a task

private:
    void UpdateChilds(Task& task);
    bool Run(Task& task);

    std::shared_ptr<Task> first_;
    Task* pointer_ = nullptr;  // Add puts its task behind it
    bool beginInsert_ = false;
    bool isUpdating_ = false;
    std::vector<std::shared_ptr<Task>> cleared_;  // by a task that ran: it lives until the frame is over
    std::vector<Task*> stack_;                    // the places of pointer_ before each BeginChilds
    DoTaskDelegate doTask_;
};

}  // namespace library
