// Time for the whole program. With a fixed clock it advances by whole frames, so that runs repeat.
// Any thread.
#pragma once

#include <atomic>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

class Preferences;

class Clock {
public:
    virtual ~Clock() = default;
    virtual int64_t UtcMilliseconds() const = 0;      // since 1970-01-01
    virtual int64_t Ticks() const = 0;                // steady nanoseconds, also while the machine sleeps
    virtual void AdvanceFrame(int milliseconds) = 0;  // does nothing on a real clock
};

class RealClock final : public Clock {
public:
    int64_t UtcMilliseconds() const override;
    int64_t Ticks() const override;
    void AdvanceFrame(int) override {}
};

// Stands still until it is moved.
class FixedClock final : public Clock {
public:
    explicit FixedClock(int64_t utc_milliseconds = 1704067200000) : start_(utc_milliseconds) {}  // 2024-01-01
    int64_t UtcMilliseconds() const override { return start_ + passed_; }
    int64_t Ticks() const override { return passed_ * 1000000; }
    void AdvanceFrame(int milliseconds) override { passed_ += milliseconds; }

private:
    const int64_t start_;
    std::atomic<int64_t> passed_ = 0;  // milliseconds
};

// Device settings that the texts and the calendar ask for.
struct Locale {
    static Locale Of(const std::string& language) { return {language, language == "ja" ? "JP" : "US"}; }

    std::string language = "ja";
    std::string country = "JP";
    std::string time_zone = "Asia/Tokyo";
    std::optional<int32_t> utc_offset = {};  // of that zone in milliseconds; none: as its name says
};

// As the settings "host.language", "host.country" and "host.time_zone" say.
Locale ReadLocale(const Preferences& preferences);
void TakeMachinesZone(Locale& locale);  // with summer time

// Milliseconds from UTC, without summer time; 0 for a zone that nobody knows.
int32_t GetStandardOffset(std::string_view time_zone);

}  // namespace engine
