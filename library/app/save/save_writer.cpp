/*
 * Moves each save through two queues: one of jobs to be written, one of jobs whose result is still
 * to be told. Start adds a job and a thread that writes until nothing waits and posts one call to
 * the main thread for each job. Finish does both steps on the calling thread.
 */
#include "library/app/save/save_writer.h"

#include <deque>
#include <mutex>
#include <utility>

#include "engine/system/main_thread.h"
#include "library/io/system/jthread.h"

namespace library {

struct SaveWriter::Queue {
    struct Job {
        Write write;
        Written written;
        std::exception_ptr error = nullptr;
    };

    static bool Take(std::deque<Job>& jobs, Job& job) {
        if (jobs.empty()) return false;
        job = std::move(jobs.front());
        jobs.pop_front();
        return true;
    }

    // The turn is kept while a job is written, so that no older save comes after a newer one.
    bool WriteNext() {
        // Finish waits here for a job that a worker is still writing, and then finds it in done.
        const std::lock_guard turn(writing);
        Job job;
        {
            const std::lock_guard lock(mutex);
            if (!Take(waiting, job)) return false;
        }
        try {
            // The mutex is free meanwhile, so Start can add jobs during a long write.
            job.write();
        } catch (const std::exception&) { job.error = std::current_exception(); }
        const std::lock_guard lock(mutex);
        done.push_back(std::move(job));
        return true;
    }

    bool TellNext() {
        Job job;
        {
            const std::lock_guard lock(mutex);
            if (is_closed || !Take(done, job)) return false;
        }
        job.written(job.error);
        return true;
    }

    std::mutex writing;  // taken before the other one
    std::mutex mutex;
    std::deque<Job> waiting, done;
    bool is_closed = false;
};

SaveWriter::SaveWriter() : queue_(std::make_shared<Queue>()) {}

SaveWriter::~SaveWriter() {
    const std::lock_guard lock(queue_->mutex);
    queue_->is_closed = true;
}

void SaveWriter::Start(Write write, Written written) {
    {
        const std::lock_guard lock(queue_->mutex);
        queue_->waiting.push_back({std::move(write), std::move(written)});
    }
    const auto tell = [queue = std::weak_ptr(queue_)] {
        // A call that arrives after Finish finds done empty and does nothing.
        if (const auto living = queue.lock()) living->TellNext();
    };
    JThread([queue = queue_, tell] {
        while (queue->WriteNext()) engine::MainThread::Post(tell);
    }).Start();
}

void SaveWriter::Finish() {
    while (queue_->WriteNext() || queue_->TellNext()) {}
}

}  // namespace library
