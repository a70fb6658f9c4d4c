// Fills members with resource packages, and runs other loading steps, on a worker while the caller waits.
#pragma once

#include <atomic>
#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "library/types/errors.h"

namespace library {

class ResourceManager;

class LoadTask {
public:
    enum class States : int32_t { None, Loading, Complete, Failure };
    using TaskMethod = std::function<void(const std::string& name)>;
    using Field = std::shared_ptr<ResourceManager>*;  // outlives the task

    // Loads the record of the resource store, or the folder, into `resource` or into a new package. A field
    // that holds one already stays as it is.
    LoadTask(Field field, int32_t resRecord, std::shared_ptr<ResourceManager> resource = nullptr);
    LoadTask(Field field, std::string resDirectory, std::shared_ptr<ResourceManager> resource = nullptr);
    LoadTask(TaskMethod method, std::string name);

    void Execute();
    bool IsSameAs(const LoadTask& other) const;  // by its name, else by its field

    std::atomic<States> state_ = States::None;
    std::exception_ptr error_;

private:
    Field field_ = nullptr;
    int32_t resRecord_ = -1;
    std::string resDirectory_;
    std::shared_ptr<ResourceManager> resource_;
    TaskMethod method_;
    std::string name_;
};

class ResourceLoader {
public:
    // Of an object that outlives the task.
    template <class T>
    static LoadTask::Field GetField(T* obj, std::shared_ptr<ResourceManager> T::*member) {
        if (!member) throw ArgumentError("見つかりません");
        if (!obj) throw NullError("this を引数 obj に渡して下さい。");
        return &(obj->*member);
    }

    void Add(std::shared_ptr<LoadTask> task);  // in place of the same task, if there is one
    void Add(LoadTask::TaskMethod method, const std::string& name);
    void Add(LoadTask::Field field, const std::string& resName);
    void Add(LoadTask::Field field, int32_t resRecord, std::shared_ptr<ResourceManager> resource = nullptr);

    int32_t Progress() const;  // per cent
    // Runs what is not complete, one after the other. The first error is thrown here, when all have ended.
    void StartLoading();

private:
    std::vector<std::shared_ptr<LoadTask>> tasks_;
};

}  // namespace library
