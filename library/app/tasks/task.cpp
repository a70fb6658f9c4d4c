/*
 * Stores and restores whole trees of tasks, and makes the options that go with them by their saved
 * names. A task's record is a head, then the record of its Next, then a tail with the chains
 * beside it and its look. Writing and reading walk a chain with a loop and go deeper only for
 * Childs. Each write method has a read method that takes the same fields in the same order, so the
 * two must change together.
 */
#include "library/app/tasks/task.h"

#include <map>
#include <utility>

#include "library/io/streams/stream_util.h"
#include "library/media/text_table.h"

namespace library {

namespace {

// A register that is not used is stored as absent.
template <class Values>
void WriteRegister(OutputStream& stream, const Values& values) {
    if (values.empty()) return StreamUtil::WriteInt(stream, -1);
    StreamUtil::WriteArray(stream, values, 4);
}

}  // namespace

// --- Options ------------------------------------------------------------------------------------------------

namespace {

using OptionFactories = std::map<std::string, TaskOption::Factory, std::less<>>;

OptionFactories& GetOptionFactories() {
    // Made on first use, so that Regist also works while static objects of other files are still
    // being set up.
    static OptionFactories factories;
    return factories;
}

}  // namespace

void TaskOption::Regist(std::string_view savedClassName, Factory factory) {
    // A second factory under the same name replaces the first.
    GetOptionFactories().insert_or_assign(std::string(savedClassName), std::move(factory));
}

std::shared_ptr<TaskOption> TaskOption::Create(std::string_view savedClassName) {
    const auto found = GetOptionFactories().find(savedClassName);
    if (found == GetOptionFactories().end()) {
        throw FormatError("no option of a task: " + std::string(savedClassName));
    }
    return found->second();
}

// --- Looks --------------------------------------------------------------------------------------------------

void Task::PaintInfo::Reset() {
    // Only the place and the four numbers go back; Args, Render and AutoReset stay for the next
    // run.
    Pos = {};
    Seb = Frame = Dir = State = -1;
}

Task::PaintInfo& Task::PaintInfo::SetArgs(std::vector<int32_t> args) {
    Args = std::move(args);
    return *this;
}

Task::PaintInfo& Task::PaintInfo::SetRender(RenderDelegate render) {
    Render = std::move(render);
    return *this;
}

void Task::PaintInfo::Serialize(OutputStream& stream) const {
    // Render is left out, so reading does not bring it back.
    StreamUtil::WritePointF(stream, Pos);
    for (const int32_t number : {Seb, Frame, Dir, State}) StreamUtil::WriteInt(stream, number);
    WriteRegister(stream, Args);
    StreamUtil::WriteBoolean(stream, AutoReset);
}

void Task::PaintInfo::Deserialize(InputStream& stream) {
    Pos = StreamUtil::ReadPointF(stream);
    for (int32_t* const number : {&Seb, &Frame, &Dir, &State}) *number = StreamUtil::ReadInt(stream);
    Args = StreamUtil::ReadArray<std::vector<int32_t>>(stream, 4);
    AutoReset = StreamUtil::ReadBoolean(stream);
}

// --- Tasks --------------------------------------------------------------------------------------------------

Task::Task(const library::Id& id, std::span<const int32_t> ints) : Id(id), I(ints.begin(), ints.end()) {}

Task::Task(const library::Id& id, std::span<const int32_t> ints, const std::vector<int64_t>& longs,
           std::span<const float> floats, std::vector<std::string> strs, std::shared_ptr<TaskOption> option)
    : Id(id),
      F(floats),
      I(ints.begin(), ints.end()),
      L(XLong::ToArray(longs)),
      S(std::move(strs)),
      Opt(std::move(option)) {}

// One by one: a chain may be longer than the stack is deep.
Task::~Task() {
    // Next is taken out of each task before the task is released, so its own destructor finds none
    // and does not call on down the chain. The loop stops at a task that someone else holds too:
    // that one keeps the rest alive.
    std::shared_ptr<Task> next = std::move(Next);
    while (next && next.use_count() == 1) next = std::exchange(next->Next, nullptr);
}

std::string Task::ToString() const { return "[" + Id.ToString() + ",Frame=" + std::to_string(Frame) + "] "; }

// The record of a task holds that of the next one in its middle. So a chain is stored forwards up to there and
// then backwards, without a call for each task.
void Task::Serialize(OutputStream& stream) const {
    // For A, B, C the stream gets head A, head B, head C, tail C, tail B, tail A.
    std::vector<const Task*> chain;
    for (const Task* task = this; task; task = task->Next.get()) {
        task->WriteHead(stream);
        chain.push_back(task);
    }
    for (; !chain.empty(); chain.pop_back()) chain.back()->WriteTail(stream);
}

void Task::WriteHead(OutputStream& stream) const {
    StreamUtil::WriteObject(stream, Id);
    StreamUtil::WriteInt(stream, Frame);
    StreamUtil::WriteInt(stream, Count);
    WriteRegister(stream, I);
    WriteRegister(stream, L);
    // Copied, as F is a ShortList and the register is written from a vector; ReadHead turns it
    // back.
    WriteRegister(stream, std::vector<float>(F.begin(), F.end()));
    WriteRegister(stream, S);
    // An option without a saved name is left out, and the task is loaded without one.
    const std::string option(Opt ? Opt->SavedClassName() : std::string_view());
    StreamUtil::WriteBoolean(stream, !option.empty());
    if (!option.empty()) {
        // The name goes in as its number in TextTable, which ReadHead needs to find it again.
        StreamUtil::WriteInt(stream, TextTable::Regist(option));
        StreamUtil::WriteBoolean(stream, true);
        Opt->Serialize(stream);
    }
    // Tells the reader whether another head follows at once.
    StreamUtil::WriteBoolean(stream, Next != nullptr);
}

void Task::WriteTail(OutputStream& stream) const {
    StreamUtil::WriteInt(stream, static_cast<int32_t>(Childs.size()));
    for (const std::shared_ptr<Task>& child : Childs) child->Serialize(stream);
    StreamUtil::WriteObject(stream, Paint);
}

void Task::Read(InputStream& stream, int32_t depth) {
    constexpr int32_t DEEPEST = 1000;  // chains within chains; the game needs three
    // Counts nesting only: a long chain stays at one depth, while each step into Childs adds one.
    // Damaged data thus ends in a FormatError before it uses up the stack.
    if (depth > DEEPEST) throw FormatError("tasks within tasks without end");
    std::vector<Task*> chain;
    for (Task* task = this; task; task = task->Next.get()) {
        task->ReadHead(stream);
        chain.push_back(task);
    }
    // The last task read has its tail first, as Serialize wrote it.
    for (; !chain.empty(); chain.pop_back()) chain.back()->ReadTail(stream, depth);
}

void Task::ReadHead(InputStream& stream) {
    Id = StreamUtil::ReadObject<library::Id>(stream);
    Frame = StreamUtil::ReadInt(stream);
    Count = StreamUtil::ReadInt(stream);
    I = StreamUtil::ReadArray<std::vector<XInt>>(stream, 4);
    L = StreamUtil::ReadArray<std::vector<XLong>>(stream, 4);
    F = ShortList<float, 3>(StreamUtil::ReadArray<std::vector<float>>(stream, 4));
    S = StreamUtil::ReadArray<std::vector<std::string>>(stream, 4);
    Opt = nullptr;
    if (StreamUtil::ReadBoolean(stream)) {
        // Throws a FormatError for a name that has no factory, which ends the loading of the whole
        // tree.
        Opt = TaskOption::Create(TextTable::Get(StreamUtil::ReadInt(stream)).value_or(""));
        if (StreamUtil::ReadBoolean(stream)) Opt->Deserialize(stream);
    }
    // The empty task made here keeps the loop in Read going, and the next head fills it.
    Next = StreamUtil::ReadBoolean(stream) ? MakePooled<Task>() : nullptr;
}

void Task::ReadTail(InputStream& stream, int32_t depth) {
    Childs.clear();
    for (int32_t left = StreamUtil::ReadInt(stream); left > 0; --left) {
        // Only the head of each chain is added here; its Read brings in the tasks behind it.
        Childs.push_back(MakePooled<Task>());
        Childs.back()->Read(stream, depth + 1);
    }
    Paint = StreamUtil::ReadObject<std::unique_ptr<PaintInfo>>(stream);
}

}  // namespace library
