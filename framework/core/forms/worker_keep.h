#pragma once

#include <memory>
#include <utility>

#include "engine/system/main_thread.h"

namespace framework {

// What a worker needs as long as it runs, such as its form. It ends on the main thread, like all others of its kind.
class WorkerKeep {
public:
    explicit WorkerKeep(std::shared_ptr<const void> first, std::shared_ptr<const void> second = nullptr)
        : first_(std::move(first)), second_(std::move(second)) {}
    ~WorkerKeep() {
        engine::MainThread::Post([first = std::move(first_), second = std::move(second_)] {});
    }
    WorkerKeep(const WorkerKeep&) = delete;
    WorkerKeep& operator=(const WorkerKeep&) = delete;

private:
    std::shared_ptr<const void> first_, second_;
};

}  // namespace framework
