// Runs that repeat, in spite of workers. With a fixed clock the workers take turns: one goes on until it
// ends, sleeps or waits for the main thread, which waits meanwhile. So what happens in which frame never
// depends on how fast the machine is. With a real clock nothing here has any effect.
//
// Lockstep begins with the frame loop of such a run and ends when the main thread takes no more tasks.
#pragma once

#include <cstdint>
#include <memory>

namespace engine {

class Lockstep {
public:
    struct Place;  // of a worker in the line

    static void Start();
    static void Stop();  // all workers run freely again

    // Main thread. Every worker that can go on does; false when there was none.
    static bool RunWorkers();
    static void WakeSleepers();  // a frame has passed

    // Who starts a worker takes its place in the line, and the worker holds a Turn all its life.
    static std::shared_ptr<Place> Join();
    class Turn {
    public:
        explicit Turn(std::shared_ptr<Place> place);
        ~Turn();
        Turn(const Turn&) = delete;
        Turn& operator=(const Turn&) = delete;
    };

    // Instead of sleeping; false when the caller has to sleep by itself. On a worker one frame passes, on
    // the main thread so many milliseconds.
    static bool Pass(int64_t milliseconds);

    // Around a worker's wait for the main thread, which calls Answer when the worker may go on.
    static std::shared_ptr<Place> Current();
    static void BeginWait();
    static void Answer(const std::shared_ptr<Place>& place);
    static void EndWait();
};

}  // namespace engine
