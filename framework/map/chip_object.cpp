/*
 * Plays a queue of tasks on one part of a building's picture, and loads and saves such parts. The
 * factories turn each step into a list of numbers with its id in front; RunTasks hands the front
 * one to Run, which reads the list and changes this object, another one in the building's Objects,
 * or the building. Reset and the first playing frame rest on original_, and tasks for others on
 * building_. Clone clears both pointers and Deserialize leaves them alone, so the owner must set
 * them before these work.
 */
#include "framework/map/chip_object.h"

#include <algorithm>

#include "framework/core/boot/tool_versions.h"
#include "framework/mapobjects/vf_building.h"
#include "library/app/application.h"
#include "library/io/streams/stream_util.h"
#include "library/media/seb.h"
#include "library/types/graph.h"

namespace framework {

using library::At;
using library::StreamUtil;

namespace {

// Deserialize expects the layer from version 1 and the offset from 2. Task ids are saved as bare
// numbers, so a new id belongs at the end of their enum.
constexpr int32_t SAVE_VERSION = 2;

// `ramp` points at the task's three numbers: from, to, length. Returns the length.
int32_t Fade(ChipObject& object, ChipObject::Task& task, int32_t ramp) {
    std::vector<int32_t>& param = task.param_;
    const int32_t length = At(param, ramp + 2);
    // The fade starts from the alpha at its first update, not from that at queueing, and writes it
    // over the 0 left by SetAlpha or SetObjectAlpha. As it stays in the list, a saved fade goes on
    // from the same start.
    if (task.frame_ == 0) At(param, ramp) = object.Alpha;
    object.Alpha = library::Graph::Easing(At(param, ramp), At(param, ramp + 1), length, task.frame_, 0);
    return length;
}

}  // namespace

ChipObject::Task ChipObject::Task::Wait(int32_t wait) { return Task({ID_WAIT, wait}); }
ChipObject::Task ChipObject::Task::SetSeb(int32_t seb) { return Task({ID_SEB, seb}); }
ChipObject::Task ChipObject::Task::SetFrame(int32_t frame) { return Task({ID_FRAME, frame}); }
ChipObject::Task ChipObject::Task::SetShow(bool show) { return Task({ID_SHOW, show}); }
ChipObject::Task ChipObject::Task::Reset() { return Task(std::vector<int32_t>{ID_RESET}); }
ChipObject::Task ChipObject::Task::SetAlpha(int32_t alpha, int32_t length) {
    return Task({ID_ALPHA, 0, alpha, length});
}
ChipObject::Task ChipObject::Task::ResetAll() { return Task(std::vector<int32_t>{ID_RESET_ALL}); }

ChipObject::Task ChipObject::Task::SetParameter(std::string key, int32_t value) {
    Task task({ID_PARAMETER, value});
    task.key_ = std::move(key);
    return task;
}

ChipObject::Task ChipObject::Task::SetObjectSeb(int32_t index, int32_t seb) {
    return Task({ID_OBJECT_SEB, index, seb});
}
ChipObject::Task ChipObject::Task::SetObjectFrame(int32_t index, int32_t frame) {
    return Task({ID_OBJECT_FRAME, index, frame});
}
ChipObject::Task ChipObject::Task::SetObjectShow(int32_t index, bool show) {
    return Task({ID_OBJECT_SHOW, index, show});
}
ChipObject::Task ChipObject::Task::ObjectReset(int32_t index) { return Task({ID_OBJECT_RESET, index}); }
ChipObject::Task ChipObject::Task::SetObjectAlpha(int32_t index, int32_t alpha, int32_t length) {
    return Task({ID_OBJECT_ALPHA, index, 0, alpha, length});
}
ChipObject::Task ChipObject::Task::SetOffset(int32_t x, int32_t y, int32_t h) { return Task({ID_OFFSET, x, y, h}); }
ChipObject::Task ChipObject::Task::SetObjectOffset(int32_t index, int32_t x, int32_t y, int32_t h) {
    return Task({ID_OBJECT_OFFSET, index, x, y, h});
}

int32_t ChipObject::PlayFrame() const {
    const library::Seb* const seb = Play && building_ && building_->core_ ? building_->core_->GetSeb(Seb) : nullptr;
    if (!seb) return Frame;
    const int32_t start = std::max(InitialFrame(), 0);
    int32_t count = seb->Length() - start;
    // PlayEnd itself is still played. With start 2, PlayEnd 5, 10 frames in the set and PlayWait
    // 2, count is 4 and each frame lasts 3 application frames; at application frame 17 that is
    // step 5, 5 % 4 = 1, so frame 3.
    if (PlayEnd != -1) count = std::min(PlayEnd - start + 1, count);
    // Also keeps the remainder below from dividing by 0.
    if (count < 1) return start;
    return start + library::Div(library::IApplication::TotalFrames(), PlayWait + 1) % count;
}

ChipObject ChipObject::Clone() const {
    ChipObject clone = *this;
    clone.original_ = nullptr;
    clone.building_ = nullptr;
    clone.KeepFlip = false;
    clone.task_.clear();
    return clone;
}

void ChipObject::Reset() {
    if (!original_) return;
    Seb = original_->Seb;
    Frame = original_->Frame;
    Show = original_->Show;
    Play = original_->Play;
    PlayEnd = original_->PlayEnd;
    PlayWait = original_->PlayWait;
    Alpha = 255;
    Offset = {};
    // Destroys the running task as well when Run called this, so its reference is dead afterwards.
    task_.clear();
}

void ChipObject::RunTasks() {
    // Tasks of length 0 all run in one update, until one needs time. Wait(1) returns in the first
    // update with frame_ at 1; in the second it is removed and the next task starts at once. A
    // fade of length 10 is thus applied 11 times, for frame_ 0 to 10.
    while (!task_.empty()) {
        const std::optional<int32_t> length = Run(task_.front());
        // The queue may be empty by now, so front() must not be touched.
        if (!length) return;
        if (task_.front().frame_ < *length) {
            ++task_.front().frame_;
            return;
        }
        task_.erase(task_.begin());
    }
}

// How many updates the task lasts; none when it has ended all tasks, itself too.
std::optional<int32_t> ChipObject::Run(Task& task) {
    const auto param = [&task](int32_t index) { return At(task.param_, index); };
    const int32_t id = param(0);
    switch (id) {
    case Task::ID_WAIT: return param(1);
    case Task::ID_SEB: Seb = param(1); return 0;
    case Task::ID_FRAME: Frame = param(1); return 0;
    case Task::ID_SHOW: Show = param(1) == 1; return 0;
    case Task::ID_ALPHA: return Fade(*this, task, 1);
    case Task::ID_OFFSET: Offset = {param(1), param(2), param(3)}; return 0;
    case Task::ID_RESET: Reset(); return std::nullopt;
    case Task::ID_RESET_ALL:
        if (building_) building_->ResetObjects();
        return std::nullopt;
    }
    // A task for the building or its objects counts as done when there is no building.
    if (!building_) return 0;

    const auto other = [&]() -> ChipObject& { return At(building_->Objects, param(1)); };
    switch (id) {
    case Task::ID_PARAMETER: building_->SetParameter(task.key_.value_or(""), param(1)); break;
    case Task::ID_OBJECT_SEB: other().Seb = param(2); break;
    case Task::ID_OBJECT_FRAME: other().Frame = param(2); break;
    case Task::ID_OBJECT_SHOW: other().Show = param(2) == 1; break;
    case Task::ID_OBJECT_ALPHA: return Fade(other(), task, 2);
    case Task::ID_OBJECT_OFFSET: other().Offset = {param(2), param(3), param(4)}; break;
    case Task::ID_OBJECT_RESET:
        other().Reset();
        // The index may name this object itself. Its Reset has then emptied task_, the running
        // task included; otherwise at least that task is still there.
        if (task_.empty()) return std::nullopt;
        break;
    }
    return 0;
}

void ChipObject::Load(library::InputStream& stream) {
    Id = StreamUtil::ReadInt(stream);
    Seb = StreamUtil::ReadInt(stream);
    Frame = StreamUtil::ReadInt(stream);
    Show = StreamUtil::ReadByte(stream) != 0;
    Play = StreamUtil::ReadByte(stream) != 0;
    // Older files have no layer, and the object keeps the one it has. Alpha and Offset are not
    // read from a template at all.
    if (ToolVersions::MapEditor.Version() > 1) Layer = static_cast<Layers>(StreamUtil::ReadUnsignedByte(stream));
    PlayEnd = StreamUtil::ReadInt(stream);
    PlayWait = StreamUtil::ReadInt(stream);
}

void ChipObject::Serialize(library::OutputStream& stream) const {
    // Order and widths must match Deserialize. The two pointers and KeepFlip are not saved.
    StreamUtil::WriteVersion(stream, SAVE_VERSION);
    for (const int32_t number : {Id, Seb, Frame}) StreamUtil::WriteInt(stream, number);
    StreamUtil::WriteBoolean(stream, Show);
    StreamUtil::WriteBoolean(stream, Play);
    StreamUtil::WriteByte(stream, static_cast<int32_t>(Layer));
    for (const int32_t number : {PlayEnd, PlayWait, Alpha}) StreamUtil::WriteInt(stream, number);
    StreamUtil::WritePoint(stream, Offset);
    StreamUtil::WriteInt(stream, GetTaskCount());
    for (const Task& task : task_) {
        StreamUtil::WriteString(stream, task.key_);
        StreamUtil::WriteInt(stream, task.frame_);
        StreamUtil::WriteArray(stream, task.param_, 4);
    }
}

void ChipObject::Deserialize(library::InputStream& stream) {
    const auto version = StreamUtil::ReadVersion(stream);
    for (int32_t* number : {&Id, &Seb, &Frame}) *number = StreamUtil::ReadInt(stream);
    Show = StreamUtil::ReadBoolean(stream);
    Play = StreamUtil::ReadBoolean(stream);
    // An older save leaves Layer, and further down Offset, as they were.
    if (stream.Version() > 0) Layer = static_cast<Layers>(StreamUtil::ReadUnsignedByte(stream));
    for (int32_t* number : {&PlayEnd, &PlayWait, &Alpha}) *number = StreamUtil::ReadInt(stream);
    if (stream.Version() > 1) Offset = StreamUtil::ReadPoint(stream);
    task_.clear();
    for (int32_t count = StreamUtil::ReadCount(stream, 12); count > 0; --count) {
        Task& task = task_.emplace_back(std::vector<int32_t>());
        task.key_ = StreamUtil::ReadString(stream);
        task.frame_ = StreamUtil::ReadInt(stream);
        task.param_ = library::wire::ReadElements<std::vector<int32_t>>(stream, 4);
    }
}

}  // namespace framework
