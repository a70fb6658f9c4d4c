// Work of a form or of its engine that takes long: a purchase, a request to the server, an upload. It runs on a
// worker, and the outcome reaches the owner on the main thread, in the next frame.
//
//     class SaveForm : public MyFormBase, public ThreadInterface {
//         static constexpr ModeSetting UPLOAD{0, "UPLOAD", ModeSetting::DRAW | ModeSetting::INTERRUPTION};
//         …
//         SetThread(std::make_shared<ThreadController>(*this));
//         Thread()->Start(UPLOAD, {slot_});
#pragma once

#include <any>
#include <cstdint>
#include <exception>
#include <memory>
#include <string_view>
#include <vector>

#include "library/app/tasks/id.h"

namespace framework {

// A kind of work, and how its form behaves meanwhile.
class ModeSetting : public library::Id {
public:
    static constexpr int32_t DRAW = 1;          // the connecting sign turns
    static constexpr int32_t BACKGROUND = 2;    // the form goes on
    static constexpr int32_t INTERRUPTION = 4;  // the right soft key shows the back label

    constexpr ModeSetting() = default;  // none
    constexpr ModeSetting(int32_t value, std::string_view name, int32_t flags) : Id(value, {}, name), flags_(flags) {}

    constexpr bool Draw() const { return (flags_ & DRAW) != 0; }
    constexpr bool Background() const { return (flags_ & BACKGROUND) != 0; }
    constexpr bool Interruption() const { return (flags_ & INTERRUPTION) != 0; }

private:
    int32_t flags_ = 0;
};

class ThreadInterface {
public:
    using ThreadArgs = std::vector<std::any>;

    virtual ~ThreadInterface() = default;
    virtual std::any OnThreadExecute(const ModeSetting& mode, const ThreadArgs& args) = 0;  // on the worker
    virtual void OnThreadSuccess(const ModeSetting& mode, const ThreadArgs& args, const std::any& result) = 0;
    // False: the player is told of it in the usual way.
    virtual bool OnThreadFailure(const ModeSetting& mode, const ThreadArgs& args, const std::exception_ptr& error) = 0;
};

class ThreadController {
public:
    enum class States : int32_t { None, Running, Succeed, Failed };

    // `owner` is a form or a form engine that holds the controller. Its form lives until the work has ended.
    explicit ThreadController(ThreadInterface& owner) : threadInterface_(owner) {}

    void Start(const ModeSetting& mode, ThreadInterface::ThreadArgs args = {});  // of earlier work nothing is heard

    // Once a frame: hands over the outcome. False: the owner's update must wait.
    bool Update();

    States State() const;
    const ModeSetting& Mode() const { return mode_; }
    bool IsDrawing() const { return State() == States::Running && mode_.Draw(); }

    static void DefaultFailure(const ModeSetting& mode, const std::exception_ptr& error);

private:
    struct Work;  // of one start

    ThreadInterface& threadInterface_;
    ModeSetting mode_;
    std::shared_ptr<Work> work_;  // null: idle
};

}  // namespace framework
