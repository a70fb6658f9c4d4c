/*
 * Lets worker threads run one at a time while the main thread stands still. RunWorkers takes
 * places from the ready queue and gives each a turn; the worker gives it back by ending, sleeping
 * or starting to wait for the main thread. Sleepers return to the queue through WakeSleepers,
 * waiting workers through Answer. One mutex guards both queues and the states of the places, and
 * one condition variable carries the signals in both directions.
 */
#include "engine/system/lockstep.h"

#include <atomic>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <utility>

#include "engine/host.h"
#include "engine/system/log.h"
#include "engine/system/main_thread.h"

namespace engine {

// Free is final: Leave keeps it and Answer passes over it. A place that WakeSleepers has queued
// still says Sleeping until RunWorkers makes it Running.
struct Lockstep::Place {
    enum class State { Ready, Running, Waiting, Sleeping, Free };  // free workers have left the line
    State state = State::Ready;
};

namespace {

using Place = Lockstep::Place;
using State = Place::State;
using PlaceRef = std::shared_ptr<Place>;

constexpr std::chrono::seconds LONGEST_TURN{30};

struct Line {
    std::mutex mutex;
    std::condition_variable changed;
    std::deque<std::weak_ptr<Place>> ready, sleeping;  // those whose thread could not start are gone
    std::atomic<bool> is_active = false;
};

// Never freed: workers may still come here while the process ends.
Line& TheLine() {
    static Line* const line = new Line;
    return *line;
}

thread_local PlaceRef current;

// Returns when the worker has its turn or is out of the line. After Stop nobody hands out turns,
// so the place frees itself here.
void AwaitTurn(Line& line, std::unique_lock<std::mutex>& lock) {
    line.changed.wait(
        lock, [&] { return !line.is_active || current->state == State::Running || current->state == State::Free; });
    if (!line.is_active) current->state = State::Free;
}

void Leave(Line& line, State state) {
    if (current->state != State::Free) current->state = state;
    line.changed.notify_all();
}

}  // namespace

void Lockstep::Start() { TheLine().is_active = true; }

void Lockstep::Stop() {
    Line& line = TheLine();
    const std::lock_guard lock(line.mutex);
    line.is_active = false;
    line.ready.clear();
    line.sleeping.clear();
    line.changed.notify_all();
}

bool Lockstep::RunWorkers() {
    Line& line = TheLine();
    if (!line.is_active) return false;
    bool any = false;
    std::unique_lock lock(line.mutex);
    while (!line.ready.empty()) {
        const PlaceRef worker = line.ready.front().lock();
        line.ready.pop_front();
        if (!worker) continue;
        any = true;
        worker->state = State::Running;
        line.changed.notify_all();
        // Waiting releases the mutex, which the worker needs to see its turn and later to give it
        // back.
        if (line.changed.wait_for(lock, LONGEST_TURN, [&] { return worker->state != State::Running; })) continue;
        // From here on the worker runs beside the main thread, and its next Pass returns false, so
        // it has to sleep by itself.
        worker->state = State::Free;
        LogLine("A worker takes too long to wait for; this run may not repeat");
    }
    return any;
}

void Lockstep::WakeSleepers() {
    Line& line = TheLine();
    const std::lock_guard lock(line.mutex);
    // Sleepers line up behind those already ready: ready A with sleeping B and C becomes A, B, C.
    line.ready.insert(line.ready.end(), line.sleeping.begin(), line.sleeping.end());
    line.sleeping.clear();
}

std::shared_ptr<Place> Lockstep::Join() {
    Line& line = TheLine();
    const std::lock_guard lock(line.mutex);
    if (!line.is_active) return nullptr;
    auto place = std::make_shared<Place>();
    line.ready.push_back(place);
    return place;
}

Lockstep::Turn::Turn(std::shared_ptr<Place> place) {
    current = std::move(place);
    // A new worker first waits for its turn here. Without a place this returns at once.
    EndWait();
}

Lockstep::Turn::~Turn() {
    if (!current) return;
    Line& line = TheLine();
    const std::lock_guard lock(line.mutex);
    Leave(line, State::Free);
    current = nullptr;
}

bool Lockstep::Pass(int64_t milliseconds) {
    Line& line = TheLine();
    if (!line.is_active) return false;
    if (MainThread::IsCurrent()) {
        GetHost().clock->AdvanceFrame(static_cast<int>(milliseconds));
        WakeSleepers();
        RunWorkers();
        return true;
    }
    if (!current) return false;
    std::unique_lock lock(line.mutex);
    if (current->state == State::Free) return false;
    // A worker's milliseconds are not counted; the next WakeSleepers queues it again.
    line.sleeping.push_back(current);
    Leave(line, State::Sleeping);
    AwaitTurn(line, lock);
    return true;
}

std::shared_ptr<Place> Lockstep::Current() { return current; }

void Lockstep::BeginWait() {
    if (!current) return;
    Line& line = TheLine();
    const std::lock_guard lock(line.mutex);
    // Otherwise RunWorkers would take the blocked worker for a running one and wait out
    // LONGEST_TURN.
    Leave(line, State::Waiting);
}

void Lockstep::Answer(const std::shared_ptr<Place>& place) {
    if (!place) return;
    Line& line = TheLine();
    const std::lock_guard lock(line.mutex);
    if (place->state == State::Free) return;
    place->state = State::Ready;
    line.ready.push_back(place);
}

void Lockstep::EndWait() {
    if (!current) return;
    Line& line = TheLine();
    std::unique_lock lock(line.mutex);
    AwaitTurn(line, lock);
}

}  // namespace engine
