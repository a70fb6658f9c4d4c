/*
 * Checks in which order and in which frame a controller runs its tasks, and that a saved
 * controller goes on where it stopped. Script wraps a controller and writes down a letter and a
 * frame number for each task that runs, so an Update is compared as a short text such as "A1B0".
 * Tasks may add others while they run, put them in front or start chains of children beside
 * themselves. Save and Load pass a controller through bytes; an option of a task is found again by
 * the name of its class, which must be registered before loading.
 */
#include "library/app/tasks/task.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "library/app/tasks/task_controller.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/media/text_table.h"

namespace library {
namespace {

// The numbers 1 to 4 matter: Script turns them into the letters A to D.
constexpr Id ID_A{1, "test.Tasks", "ID_A"}, ID_B{2, "test.Tasks", "ID_B"}, ID_C{3, "test.Tasks", "ID_C"},
    ID_D{4, "test.Tasks", "ID_D"};

// Notes what runs in which frame of its task. A task ends after as many frames as its number says.
class Script {
public:
    // The handler keeps a pointer to this object, so a Script must stay where it was made.
    Script()
        : controller([this](TaskController& self, Task& task, bool& finish) {
              ran += static_cast<char>('A' + task.Id - 1);
              ran += std::to_string(task.Frame);
              // Runs before the end is decided. For a task with numbers the next line overwrites
              // finish, so on_run can end only a task without any; if it throws, finish is not set
              // at all.
              if (on_run) on_run(self, task, finish);
              // With the number 2, frame 0 gives 1 >= 2 and goes on, and frame 1 gives 2 >= 2 and
              // ends.
              if (task.Length() > 0) finish = task.Frame + 1 >= task[0];
              return true;
          }) {}

    std::string Update() {
        ran.clear();
        controller.Update();
        return ran;
    }

    std::string ran;
    std::function<void(TaskController& self, Task& task, bool& finish)> on_run;
    // Declared last and so destroyed first, while the members that its handler uses still exist.
    TaskController controller;
};

TEST(TaskFrameChecker, DividesFramesIntoPhases) {
    std::string phases;
    for (int32_t frame = -1; frame < 7; ++frame) {
        Task task;
        task.Frame = frame;
        // A new checker for each frame, because its calls walk through the phases in order and
        // count the frames of the earlier ones.
        TaskFrameChecker frames;
        frames.Init(task);
        if (frames.Check(2)) phases += "a" + std::to_string(frames);
        if (frames.Check(0)) phases += "!";
        if (frames.Check(3)) phases += "b" + std::to_string(frames);
        if (frames.End(1)) phases += "c" + std::to_string(frames);
        if (frames.IsFinished()) phases += ".";
        phases += ' ';
    }
    // Frame -1 is before all phases. Check(2) holds in frames 0 and 1, Check(0) once in frame 2,
    // Check(3) in 2 to 4, each counting from 0 again. End(1) holds from 5 on, and in frame 6 it
    // has reached 1 and all is finished.
    EXPECT_EQ(phases, " a0 a1 !b0 b1 b2 c0 c1. ");
}

TEST(TaskController, RunsTheNextTaskInTheFrameInWhichOneEnds) {
    Script script;
    script.controller.Add(ID_A, std::vector{2});
    script.controller.Add(ID_B, std::vector{1});
    script.controller.Add(ID_C, std::vector{2});
    EXPECT_EQ(script.Update(), "A0");
    // A ends in its second frame, B starts and ends at once, and so C starts as well, all in one
    // Update.
    EXPECT_EQ(script.Update(), "A1B0C0");
    EXPECT_EQ(script.controller.FirstId(), ID_C);
    EXPECT_EQ(script.Update(), "C1");
    EXPECT_TRUE(script.controller.Empty());
    EXPECT_EQ(script.controller.FirstId(), Id::Empty);
}

TEST(TaskController, PutsNewTasksWhereTheyAreMeantToRun) {
    Script script;
    script.controller.Add(ID_A, std::vector{1});
    script.controller.Add(ID_D, std::vector{1});
    script.on_run = [](TaskController& self, Task& task, bool&) {
        if (task.Id != ID_A) return;
        // Tasks added by a running task go behind it in the order of the calls and before D, which
        // was waiting already.
        self.Add(ID_B, std::vector{1});
        self.Add(ID_C, std::vector{1});
    };
    EXPECT_EQ(script.Update(), "A0B0C0D0");

    script.on_run = nullptr;
    script.controller.Add(ID_A, std::vector{1});
    // The next task goes to the front, so A waits until the two frames of B are over.
    script.controller.BeginInsert();
    script.controller.Add(ID_B, std::vector{2});
    EXPECT_EQ(script.Update(), "B0");
    EXPECT_EQ(script.Update(), "B1A0");
}

// A task that ends takes only itself away.
TEST(TaskController, KeepsWhatATaskPutsInItsOwnPlace) {
    Script script;
    script.controller.Add(ID_A, std::vector{1});
    script.controller.Add(ID_D, std::vector{1});
    script.on_run = [](TaskController& self, Task& task, bool&) {
        if (task.Id != ID_A) return;
        // Puts B in the place of A while A is running. The end of A must then remove A itself and
        // not whatever stands first.
        self.BeginInsert();
        self.Add(ID_B, std::vector{2});
    };
    EXPECT_EQ(script.Update(), "A0B0");
    EXPECT_EQ(script.Update(), "B1D0");

    script.controller.Add(ID_A, std::vector{1});
    script.on_run = [](TaskController& self, Task& task, bool&) {
        if (task.Id != ID_A) return;
        // Removes the running task too. Script still reads it after on_run returns, so it has to
        // live until its handler is done.
        self.Clear();
        self.Add(ID_C, std::vector{1});
    };
    EXPECT_EQ(script.Update(), "A0C0");
}

TEST(TaskController, RunsChainsBesideATask) {
    Script script;
    TaskController& controller = script.controller;
    controller.Add(ID_A, std::vector{1});
    // What is added up to EndChilds forms a chain beside A, the task added last; the second pair
    // starts another chain that runs at the same time.
    controller.BeginChilds();
    controller.Add(ID_B, std::vector{2});
    controller.Add(ID_C, std::vector{1});
    controller.EndChilds();
    controller.BeginChilds();
    controller.Add(ID_D, std::vector{1});
    controller.EndChilds();
    // Only the main chain is counted, while Search also finds children.
    EXPECT_EQ(controller.GetTotal(), 1);
    EXPECT_EQ(controller.Search(ID_C)->Id, ID_C);
    EXPECT_EQ(controller.Search(9), nullptr);
    // The first task of each chain runs, then the task itself. C follows B in the same chain and
    // has to wait.
    EXPECT_EQ(script.Update(), "B0D0A0");
    EXPECT_EQ(script.Update(), "B1C0") << "the task itself has ended and waits for them";
    EXPECT_TRUE(controller.Empty());

    // Its first children run in the same frame, and then the task once more.
    controller.Add(ID_A);
    script.on_run = [](TaskController& self, Task& task, bool& finish) {
        if (task.Id != ID_A) return;
        // This task has no numbers, so finish is decided here: it starts its child in frame 0 and
        // ends in frame 1.
        finish = task.Frame > 0;
        if (finish) return;
        self.BeginChilds();
        self.Add(ID_B, std::vector{1});
        self.EndChilds();
    };
    EXPECT_EQ(script.Update(), "A0B0A1");
}

TEST(TaskController, GoesOnAfterAnError) {
    Script script;
    script.controller.Add(ID_A, std::vector{1});
    script.on_run = [](TaskController&, Task&, bool&) { throw StateError("no way"); };
    EXPECT_THROW(script.Update(), StateError);
    script.on_run = nullptr;
    script.controller.Add(ID_B, std::vector{1});
    // The failed task stayed in place with its frame counted, so it goes on with frame 1, ends
    // there and lets B run.
    EXPECT_EQ(script.Update(), "A1B0");
}

TEST(TaskController, EndsTasksThatNobodyHandles) {
    TaskController controller;
    controller.Add(ID_A);
    controller.Add(ID_B);
    controller.Update();
    EXPECT_TRUE(controller.Empty());
}

// --- Saves --------------------------------------------------------------------------------------------------

struct Luggage : TaskOption {
    int32_t weight = 0;

    // Loading finds the class by this name, so it must equal the one given to Regist.
    std::string_view SavedClassName() const override { return "test.Luggage"; }
    // Deserialize must read the same fields in the same order.
    void Serialize(OutputStream& stream) const override { stream.Write(weight); }
    void Deserialize(InputStream& stream) override { weight = stream.Read(); }
};

Bytes Save(const TaskController& controller) {
    ByteArrayOutputStream stream;
    controller.Serialize(stream);
    return stream.ToByteArray();
}

void Load(TaskController& controller, const Bytes& data) {
    ByteArrayInputStream stream(data);
    controller.Deserialize(stream);
}

TEST(Task, SavesAbsentRegistersWithTheCountOfMinusOne) {
    Task task(ID_A);
    task.Paint = std::make_unique<Task::PaintInfo>();
    // Fields that hold -1 would add bytes of 0xFF of their own; with zeros only the counts are
    // found.
    task.Paint->Seb = task.Paint->Frame = task.Paint->Dir = task.Paint->State = task.Frame = task.Count = 0;
    ByteArrayOutputStream stream;
    task.Serialize(stream);
    const Bytes saved = stream.ToByteArray();
    constexpr int COUNTS = 5;  // I, L, F, S and the arguments of its looks
    // A count of -1 takes four bytes of 0xFF, so five absent lists give 20.
    EXPECT_EQ(std::ranges::count(saved, 0xFF), COUNTS * 4);
}

TEST(TaskController, ReadsBackWhatItSaved) {
    TaskOption::Regist("test.Luggage", [] { return std::make_shared<Luggage>(); });
    const auto luggage = std::make_shared<Luggage>();
    luggage->weight = 23;

    Script script;
    TaskController& controller = script.controller;
    // Values that a careless format would spoil: a negative number, one that needs more than 32
    // bits, and text outside ASCII.
    controller.Add(ID_A, std::vector{1, -2}, std::vector<int64_t>{int64_t{1} << 40}, std::vector{0.5f},
                   std::vector<std::string>{"都"}, luggage);
    controller.BeginChilds();
    // The child is saved in the middle of its run and must go on with frame 2 after loading.
    controller.Add(ID_B, std::vector{3}).Frame = 1;
    controller.EndChilds();
    Task& last = controller.Add(ID_C, std::vector{9}, std::vector<int64_t>{}, std::vector<float>{},
                                std::vector<std::string>{}, std::make_shared<TaskOption>());
    last.Paint = std::make_unique<Task::PaintInfo>();
    last.Paint->Pos = {1, 2, 3};
    last.Paint->SetArgs({0, 7}).SetSeb(4, 5);

    const Bytes data = Save(controller);
    Script loaded;
    Load(loaded.controller, data);
    // Saving again must give the same bytes, which also covers fields not compared one by one
    // below.
    EXPECT_EQ(Save(loaded.controller), data);
    EXPECT_EQ(loaded.controller.ToString(), "[0] [Tasks.ID_A(1),Frame=-1] \n[1] [Tasks.ID_C(3),Frame=-1] ");
    const Task& first = *loaded.controller.First();
    EXPECT_EQ(first[1], -2);
    EXPECT_EQ(first.L[0], int64_t{1} << 40);
    EXPECT_EQ(first.S[0], "都");
    EXPECT_EQ(std::dynamic_pointer_cast<Luggage>(first.Opt)->weight, 23);
    EXPECT_EQ(first.Next->Opt, nullptr) << "an option without a name is not saved";
    EXPECT_EQ(first.Next->Paint->Args, (std::vector{0, 7}));
    // B ends with its third frame, A with its only one, and C starts in the same Update.
    EXPECT_EQ(loaded.Update(), "B2A0C0");

    // Data cut off at any of these lengths must be refused with an error; steps of 7 keep the
    // number of trials small.
    for (std::size_t length = 0; length < data.size(); length += 7) {
        TaskController other;
        EXPECT_THROW(Load(other, Bytes(data.begin(), data.begin() + static_cast<int64_t>(length))), Error);
    }
    TextTable::Clear();
    EXPECT_THROW(Load(loaded.controller, data), FormatError) << "the name of the option's class is gone";
}

TEST(TaskController, SavesChainsOfAnyLength) {
    TaskController controller;
    // Long enough that one nested call for each task could use up the stack when saving, loading
    // or destroying the chain.
    for (int32_t i = 0; i < 100'000; ++i) controller.Add(ID_A, std::vector{i});
    TaskController loaded;
    Load(loaded, Save(controller));
    EXPECT_EQ(loaded.GetTotal(), 100'000);
    EXPECT_EQ((*loaded.Last())[0], 99'999);
}

}  // namespace
}  // namespace library
