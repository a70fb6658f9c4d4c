// Which arguments each task of a walker takes, and which numbers they may be.
#include "game/people/tasks/task_arguments.h"

#include <algorithm>
#include <array>

#include "framework/ui/vf_fukidashi.h"
#include "game/data/character.h"
#include "game/data/vehicle_data.h"
#include "game/people/human.h"
#include "game/people/tasks/human_task.h"
#include "library/types/geometry/dir.h"

namespace game {

namespace {

using Test = bool (*)(int32_t number);

// Both ends count as inside. The limits are template arguments, so that each range is a plain
// function without state and fits into a Test pointer.
template <int32_t FIRST, int32_t LAST>
bool IsWithin(int32_t number) {
    return number >= FIRST && number <= LAST;
}

constexpr Test ANY = [](int32_t) { return true; };
// YES, NO and NONE each allow a single number. As the first int of a row they tell apart two forms
// of one task, such as the speaker's and the listener's talk.
constexpr Test FLAG = IsWithin<0, 1>, YES = IsWithin<1, 1>, NO = IsWithin<0, 0>, NONE = IsWithin<-1, -1>;
// END is one past the last direction, hence the 1 taken off. ABILITY below does the same with
// STATUS_END.
constexpr Test DIRECTION = IsWithin<0, library::Dir::END - 1>;
constexpr Test SEAT_GROUP = IsWithin<0, LAST_SEAT_GROUP>;
// Also used for the group in a stay, where −1 is filled in on arrival by steps::Visit.
constexpr Test SEAT = IsWithin<-1, MOST_SEATS - 1>;  // or its group; −1 leaves the choice
// Relies on STATE_NORMAL having the lowest number and STATE_ARRIVE the highest: a state added
// outside them would be refused here.
constexpr Test STATE = IsWithin<Human::STATE_NORMAL, Human::STATE_ARRIVE>;
// The listener of a talk uses this number as an index into its character's status_, so it must lie
// within that range before the task runs.
constexpr Test ABILITY = IsWithin<0, Character::STATUS_END - 1>;
// Looked up when a task is checked and not when the program is compiled, since it depends on the
// mounts' data. The mount steps take the number for a row and for an index into the ride counts.
constexpr Test MOUNT = [](int32_t id) { return VehicleData::FromId(id) != nullptr; };
constexpr Test BALLOON = [](int32_t id) { return id >= 0 && id < framework::VfFukidashi::GetSize(); };

// One accepted form of one task: a test for each int by its place, and plain counts for the other
// lists. The defaults stand for empty lists, so a row names only what its task carries.
struct Arguments {
    int32_t task;
    // Six is the length of the longest row, the second form of ID_ROUTE. A task with more tested
    // ints needs a larger array here.
    std::array<Test, 6> ints{};                    // those behind the last are null
    std::size_t longs = 0, floats = 0, texts = 0;  // how many
    bool goes_on = false;                          // with lists of more ints, which the task itself checks

    // Compares the number and the sizes of the lists first, then the value of each int. The
    // contents of longs, floats and texts are not looked at.
    bool Fit(const library::Task& given) const {
        if (given.Id != task || given.L.size() != longs || given.F.size() != floats || given.S.size() != texts)
            return false;
        // The first null ends the tests, so a row can have no gaps. If all six places are taken,
        // this is the array's end and the count is 6.
        const auto end = std::ranges::find(ints, nullptr);
        const std::ptrdiff_t count = end - ints.begin(), given_count = std::ssize(given.I);
        // The lengths must be compared before std::equal, which gets no end for the given ints and
        // would read past a shorter list. With goes_on, those behind the tested ones are let
        // through: a grid route with 4 tested ints may bring 10, but not 3.
        return (goes_on ? given_count >= count : given_count == count) &&
               std::equal(ints.begin(), end, given.I.begin(),
                          [](Test test, const library::XInt& number) { return test(number.Value()); });
    }
};

// A task that takes either of two forms has two rows. Cells may lie anywhere: outside the map there is no building.
constexpr std::array TASKS = {
    Arguments{.task = HumanTask::ID_MOVE, .floats = 3},
    Arguments{.task = HumanTask::ID_REMOVE},
    Arguments{.task = HumanTask::ID_WAIT, .ints = {ANY}},
    Arguments{.task = HumanTask::WorldTaskController::ID_FUKIDASHI, .ints = {BALLOON, ANY, ANY}},
    Arguments{.task = HumanTask::WorldTaskController::ID_FUKIDASHI, .ints = {NONE, ANY, ANY, ANY, ANY}, .texts = 1},
    Arguments{.task = HumanTask::ID_ROUTE, .ints = {ANY, ANY, FLAG}},
    Arguments{.task = HumanTask::ID_ROUTE, .ints = {ANY, ANY, FLAG, ANY, ANY, ANY}},
    Arguments{.task = HumanTask::ID_QUEUE, .ints = {ANY, ANY, ANY, SEAT_GROUP, SEAT}},
    Arguments{.task = HumanTask::ID_DIR, .ints = {DIRECTION}},
    Arguments{.task = HumanTask::ID_ROUTE_GRID, .ints = {ANY, ANY, ANY, ANY}, .longs = 1, .goes_on = true},
    Arguments{.task = HumanTask::ID_ROUTE_GROUP, .ints = {ANY}},
    Arguments{.task = HumanTask::ID_TRACE, .longs = 1},

    Arguments{.task = HumanTask::ID_STAY, .ints = {SEAT, SEAT, ANY}},
    Arguments{.task = HumanTask::ID_IDLE, .ints = {ANY}},
    Arguments{.task = HumanTask::ID_STATE, .ints = {STATE}},
    Arguments{.task = HumanTask::ID_FLAG_ON, .ints = {ANY}},
    Arguments{.task = HumanTask::ID_FLAG_OFF, .ints = {ANY}},
    Arguments{.task = HumanTask::ID_RETURN_EXIT},
    Arguments{.task = HumanTask::ID_FUKIDASHI, .ints = {BALLOON, ANY, ANY}},
    Arguments{.task = HumanTask::ID_EVENT, .longs = 1, .texts = 1, .goes_on = true},
    Arguments{.task = HumanTask::ID_ATTACK_BUILD, .ints = {ANY, ANY, ANY, ANY}},
    Arguments{.task = HumanTask::ID_SUMMON},
    Arguments{.task = HumanTask::ID_ATTACK, .ints = {ANY, ANY, FLAG}, .longs = 1},
    Arguments{.task = HumanTask::ID_BUILD_BOMB, .ints = {ANY, ANY}},
    Arguments{.task = HumanTask::ID_BONFIRE_ATTACK, .ints = {ANY, ANY}},
    Arguments{.task = HumanTask::ID_REPAIR, .ints = {ANY, ANY}},
    Arguments{.task = HumanTask::ID_HARVEST},
    Arguments{.task = HumanTask::ID_CHECKIN_READY, .ints = {ANY, ANY}},
    Arguments{.task = HumanTask::ID_CHECKIN, .ints = {ANY, ANY}},
    Arguments{.task = HumanTask::ID_LOOK_AROUND},
    Arguments{.task = HumanTask::ID_INVITE_RESULT},
    Arguments{.task = HumanTask::ID_FADE_OUT},
    Arguments{.task = HumanTask::ID_VEHICLE_READY, .ints = {ANY, ANY}, .longs = 1},
    Arguments{.task = HumanTask::ID_RIDEON, .longs = 1},
    Arguments{.task = HumanTask::ID_RETURN_HOME},
    Arguments{.task = HumanTask::ID_WORK},
    Arguments{.task = HumanTask::ID_GUARD},
    Arguments{.task = HumanTask::ID_TALK, .ints = {YES}, .longs = 1},
    Arguments{.task = HumanTask::ID_TALK, .ints = {NO, ABILITY, ANY}, .longs = 1},
    Arguments{.task = HumanTask::ID_GET_VEHICLE, .ints = {MOUNT}},
    Arguments{.task = HumanTask::ID_RIDE_ON, .ints = {MOUNT}},
    Arguments{.task = HumanTask::ID_RIDE_OFF},
};

// Asks only that each number from 0 to 28 has some row. TASKS is searched and not indexed, so its
// order is free, and it may hold second forms and the framework's tasks as well.
constexpr bool HasArgumentsOfEachTask() {
    for (int32_t task = 0; task < HumanTask::ID_END; ++task)
        if (std::ranges::find(TASKS, task, &Arguments::task) == TASKS.end()) return false;
    return true;
}
static_assert(HasArgumentsOfEachTask(), "Each task needs a row in TASKS: no save that holds one without would load");

}  // namespace

// An empty task passes without a look at its arguments; any other needs one row that fits, so an
// unknown number is refused. A talk with the ints {1} fits the speaker's row. With {1, 0, 5} it
// fits neither: it is too long for the speaker's, and the listener's wants a 0 first.
bool HasValidArguments(const library::Task& task) {
    return task.Id == library::Id::Empty ||
           std::ranges::any_of(TASKS, [&](const Arguments& arguments) { return arguments.Fit(task); });
}

}  // namespace game
