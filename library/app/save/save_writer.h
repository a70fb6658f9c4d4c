// Writes saves on a worker, one after another in the order in which they came.
#pragma once

#include <exception>
#include <functional>
#include <memory>

namespace library {

class SaveWriter {
public:
    using Write = std::function<void()>;  // on any thread: it reads nothing of the game
    using Written =
        std::function<void(const std::exception_ptr& error)>;  // on the main thread; null: it is on the disk

    SaveWriter();
    ~SaveWriter();  // what waits to be told is not told any more
    SaveWriter(const SaveWriter&) = delete;
    SaveWriter& operator=(const SaveWriter&) = delete;

    void Start(Write write, Written written);

    // Main thread. Afterwards everything is written, and told.
    void Finish();

private:
    struct Queue;
    std::shared_ptr<Queue> queue_;  // the worker holds it as well
};

}  // namespace library
