#include "library/io/system/profiler.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "engine/host.h"
#include "library/io/extensions.h"
#include "library/types/jnumbers.h"
#include "library/types/numbers.h"

namespace library {

namespace {

// Adds up the time that it runs, in ticks of the device's clock: nanoseconds.
class Stopwatch {
public:
    void Start() {
        if (!running_) started_ = Now();
        running_ = true;
    }
    void Stop() {
        if (running_) ticks_ += Now() - started_;
        running_ = false;
    }
    bool IsRunning() const { return running_; }
    int64_t Take() {  // what there is so far; it runs on from zero
        const bool running = running_;
        Stop();
        if (running) Start();
        return std::exchange(ticks_, 0);
    }

private:
    static int64_t Now() { return engine::GetHost().clock->Ticks(); }

    int64_t started_ = 0;
    int64_t ticks_ = 0;
    bool running_ = false;
};

struct Record {
    std::string name;
    int32_t rank;  // how deep it lies
    std::vector<std::unique_ptr<Record>> children{};
    Stopwatch timer{};
    // Since the last second.
    int32_t calls = 0;
    int64_t ticks = 0;
    int32_t frames = 0;
};

using TimerRecords = std::vector<std::unique_ptr<Record>>;

struct Samples {
    TimerRecords records;
    std::vector<Record*> open;  // innermost last
    std::vector<Profiler::Row> rows;
};

Samples& TheSamples() {
    static Samples samples;
    return samples;
}

void CloseFrame(TimerRecords& records) {
    for (const auto& record : records) {
        record->timer.Stop();
        record->ticks += record->timer.Take();
        ++record->frames;
        CloseFrame(record->children);
    }
}

Profiler::Row MakeRow(const Record& record, double time, int32_t count) {
    std::string indent;
    for (int32_t i = 0; i < record.rank; ++i) indent += "　";
    const std::string text = Extensions::ToString(time, 3, 2);
    return {indent, indent + record.name + " (" + std::to_string(count) + ")", text + " ms ", record.name, text};
}

void MakeRows(TimerRecords& records, std::vector<Profiler::Row>& rows) {
    for (const auto& record : records) {
        if (record->calls == 0) continue;
        record->ticks += record->timer.Take();
        const double time = static_cast<double>(Div(record->ticks, record->frames)) / 1e6;  // milliseconds a frame
        const int32_t count = Div(record->calls, record->frames);
        record->ticks = 0;
        record->frames = record->calls = 0;
        if (count >= 1 || time >= 1.0) rows.push_back(MakeRow(*record, time, count));
        MakeRows(record->children, rows);
    }
}

}  // namespace

void Profiler::Begin(std::string_view name) {
    if (!engine::MainThread::IsCurrent()) return;  // the frame is what counts
    Samples& samples = TheSamples();
    Record* const outer = samples.open.empty() ? nullptr : samples.open.back();
    const bool nests = outer && mode_ != Modes::Flat;
    TimerRecords& records = nests ? outer->children : samples.records;
    auto found = std::find_if(records.begin(), records.end(), [&](const auto& record) { return record->name == name; });
    if (found == records.end()) {
        records.push_back(std::make_unique<Record>(Record{std::string(name), nests ? outer->rank + 1 : 0}));
        found = records.end() - 1;
    }
    Record* const record = found->get();
    if (outer && mode_ != Modes::Normal) outer->timer.Stop();
    record->timer.Start();
    ++record->calls;
    samples.open.push_back(record);
}

void Profiler::End() {
    if (!engine::MainThread::IsCurrent()) return;
    std::vector<Record*>& open = TheSamples().open;
    if (open.empty()) return;
    open.back()->timer.Stop();
    open.pop_back();
    if (!open.empty() && mode_ != Modes::Normal) open.back()->timer.Start();
}

void Profiler::SetVisible(bool visible) {
    visible_ = visible;
    if (visible) Reset();
}

void Profiler::SetEnabled(bool enabled) {
    enabled_ = enabled;
    if (enabled) Reset();
}

void Profiler::SetMode(Modes mode) {
    mode_ = mode;
    Reset();
}

void Profiler::Reset() { TheSamples() = Samples(); }

void Profiler::ChangePattern() {
    if (!visible_) {
        SetVisible(true);
        SetEnabled(true);
        SetMode(Modes::Normal);
    } else if (enabled_) {
        SetEnabled(false);
    } else if (mode_ == Modes::Flat) {
        SetMode(Modes::Normal);
        SetVisible(false);
    } else {
        SetMode(mode_ == Modes::Normal ? Modes::Unit : Modes::Flat);
        SetEnabled(true);
    }
}

void Profiler::FrameUpdate() {
    if (!enabled_) return;
    CloseFrame(TheSamples().records);
    TheSamples().open.clear();
}

void Profiler::SecondUpdate() {
    if (!enabled_) return;
    Samples& samples = TheSamples();
    samples.rows.clear();
    MakeRows(samples.records, samples.rows);
}

const std::vector<Profiler::Row>& Profiler::Logs() { return TheSamples().rows; }

double Profiler::GetSampleTime(std::string_view name) {
    double time = 0;
    for (const Row& row : Logs()) {
        if (row[3] == name) time += JDouble::ParseDouble(row[4]);
    }
    return time;
}

bool Profiler::Pause() {
    const std::vector<Record*>& open = TheSamples().open;
    if (open.empty() || !open.back()->timer.IsRunning()) return false;
    open.back()->timer.Stop();
    return true;
}

void Profiler::Resume() { TheSamples().open.back()->timer.Start(); }

}  // namespace library
