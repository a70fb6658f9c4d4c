// What an object is to do, one thing after the other: a chain of tasks, each with numbers of its own and
// perhaps chains that run beside it. Saved with the object.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "library/app/tasks/id.h"
#include "library/types/errors.h"
#include "library/types/geometry/point.h"
#include "library/types/masked/x_int.h"
#include "library/types/pool.h"
#include "library/types/short_list.h"

namespace library {

class Graphics;
class Task;

// Divides a task into phases, by the frames that it has run:
//     if (frames.Check(10)) …        // frames 0 to 9
//     else if (frames.Check(20)) …   // frames 10 to 29, counted from 0
//     finish = frames.IsFinished();
// The script of a long stay asks dozens of times in every tick, so all of it is inline.
class TaskFrameChecker {
public:
    void Init(const Task& task);
    bool Check(int32_t length) {  // within this phase
        const bool is_reached = End(length);
        return is_reached && (length <= 0 || Frame < length);
    }
    bool End(int32_t length) {  // in it or behind it
        Frame = frame_;
        frame_ -= length;
        Length += length;
        return length > 0 ? Frame >= 0 : Frame == 0;
    }
    bool IsFinished() const;
    operator int32_t() const { return Frame; }

    int32_t Frame = 0;   // of the phase tested last
    int32_t Length = 0;  // of all phases tested so far

private:
    const Task* task_ = nullptr;
    int32_t frame_ = 0;
};

// An object of the game that goes with a task.
class TaskOption {
public:
    virtual ~TaskOption() = default;
    // The name that saves have for the class; none for one that is not saved.
    virtual std::string_view SavedClassName() const { return {}; }
    virtual void Serialize(OutputStream& /*stream*/) const {}
    virtual void Deserialize(InputStream& /*stream*/) {}

    using Factory = std::function<std::shared_ptr<TaskOption>()>;
    static void Regist(std::string_view savedClassName, Factory factory);        // at the start of the program
    static std::shared_ptr<TaskOption> Create(std::string_view savedClassName);  // a FormatError for others
};

class Task {
public:
    // How the object looks while the task runs.
    class PaintInfo {
    public:
        using RenderDelegate =
            std::function<void(Graphics& g, float x, float y, float h, int32_t sebId, int32_t frame)>;

        explicit PaintInfo(bool autoReset = false) : AutoReset(autoReset) {}
        void Reset();
        void SetSeb(int32_t seb, int32_t frame) { Seb = seb, Frame = frame; }
        PaintInfo& SetArgs(std::vector<int32_t> args);
        PaintInfo& SetRender(RenderDelegate render);
        void Serialize(OutputStream& stream) const;
        void Deserialize(InputStream& stream);

        PointF Pos;  // added to the object's own
        int32_t Seb = -1, Frame = -1, Dir = -1, State = -1;
        std::vector<int32_t> Args;
        bool AutoReset;  // before every run
        RenderDelegate Render;
    };

    Task() = default;  // empty: a place holder, or one that has finished
    explicit Task(const library::Id& id, std::span<const int32_t> ints = {});
    Task(const library::Id& id, std::span<const int32_t> ints, const std::vector<int64_t>& longs,
         std::span<const float> floats = {}, std::vector<std::string> strs = {},
         std::shared_ptr<TaskOption> option = nullptr);
    ~Task();  // also of long chains
    Task(const Task&) = delete;
    Task& operator=(const Task&) = delete;

    XInt& operator[](int32_t index) { return At(I, index); }
    const XInt& operator[](int32_t index) const { return At(I, index); }
    int32_t Length() const { return static_cast<int32_t>(I.size()); }
    std::string ToString() const;
    void Serialize(OutputStream& stream) const;  // with all behind and beside it
    void Deserialize(InputStream& stream) { Read(stream, 0); }

    // What every run looks at lies together, from the id's number to the first numbers of F: the tasks of a full town
    // do not fit into the processor's cache.
    library::Id Id;      // none: it has nothing to do
    int32_t Frame = -1;  // 0 in the first run
    int32_t Count = -1;
    std::vector<std::shared_ptr<Task>> Childs;  // heads of the chains beside it
    std::unique_ptr<PaintInfo> Paint;           // null: as the object looks by itself
    std::shared_ptr<Task> Next;
    TaskFrameChecker FrameChecker;
    ShortList<float, 3> F;
    std::vector<XInt> I;
    std::vector<XLong> L;
    std::vector<std::string> S;
    std::shared_ptr<TaskOption> Opt;

private:
    void WriteHead(OutputStream& stream) const;
    void WriteTail(OutputStream& stream) const;
    void Read(InputStream& stream, int32_t depth);
    void ReadHead(InputStream& stream);
    void ReadTail(InputStream& stream, int32_t depth);
};

inline void TaskFrameChecker::Init(const Task& task) {
    task_ = &task;
    frame_ = task.Frame;
    Length = 0;
}

inline bool TaskFrameChecker::IsFinished() const { return Deref(task_).Frame >= Length; }

}  // namespace library
