// Times named parts of a frame and shows them as a table over the screen. While it is off, a sample
// costs one test of a flag, so samples stay in the drawing code. Main thread only; samples of others are
// passed over.
#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace library {

class Graphics;

class Profiler {
public:
    Profiler() = delete;

    enum class Modes : int32_t {
        Normal,  // a part's time holds the parts inside it
        Unit,    // its own time only
        Flat,    // the same, without nesting
    };

    // Indent, name with its calls per frame, time with its unit, bare name, bare time in milliseconds.
    using Row = std::array<std::string, 5>;

    // Each Begin needs its End, also when an error passes: prefer a SampleScope.
    static void BeginSample(std::string_view name) {
        if (enabled_) Begin(name);
    }
    static void EndSample() {
        if (enabled_) End();
    }

    static bool Visible() { return visible_; }
    static void SetVisible(bool visible);
    static bool Enabled() { return enabled_; }
    static void SetEnabled(bool enabled);
    static Modes Mode() { return mode_; }
    static void SetMode(Modes mode);
    static void Reset();
    static void ChangePattern();  // the next view: each mode running and stopped, then hidden

    static void FrameUpdate();   // once a frame
    static void SecondUpdate();  // once a second: makes the rows
    static const std::vector<Row>& Logs();
    static double GetSampleTime(std::string_view name);  // milliseconds a frame, all rows of that name
    static void Draw(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height);

private:
    static void Begin(std::string_view name);
    static void End();
    static bool Pause();  // the innermost sample; tells whether it ran
    static void Resume();

    static inline bool visible_ = false;
    static inline bool enabled_ = false;
    static inline Modes mode_ = Modes::Normal;
};

// A sample as long as the scope: SampleScope sample("DrawImage");
class [[nodiscard]] SampleScope {
public:
    explicit SampleScope(std::string_view name) : enabled_(Profiler::Enabled()) { Profiler::BeginSample(name); }
    ~SampleScope() {
        if (enabled_) Profiler::EndSample();
    }
    SampleScope(const SampleScope&) = delete;
    SampleScope& operator=(const SampleScope&) = delete;

private:
    bool enabled_;
};

}  // namespace library
