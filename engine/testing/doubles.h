// Plain doubles of the device for tests: nothing leaves the process, and time moves by hand.
#pragma once

#include <map>
#include <mutex>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "engine/system/clock.h"
#include "engine/system/files.h"
#include "engine/system/network.h"
#include "engine/screen.h"
#include "engine/sound/sound.h"

namespace engine {

// Stands still until a test or a frame moves it. Advance moves both times together, while setting
// a field moves one alone, as when the player changes the device's clock.
class TestClock : public Clock {
public:
    int64_t utc_milliseconds = 1'600'000'000'000;
    int64_t ticks = 0;

    int64_t UtcMilliseconds() const override { return utc_milliseconds; }
    int64_t Ticks() const override { return ticks; }
    void AdvanceFrame(int milliseconds) override { Advance(milliseconds); }
    void Advance(int64_t milliseconds) {
        utc_milliseconds += milliseconds;
        // A millisecond is 1'000'000 ticks, so a frame of 16 adds 16'000'000.
        ticks += milliseconds * 1'000'000;
    }
};

// A screen without a window. Tests set its fields to play the device and read them to see what the
// program asked for.
class TestScreen : public Screen {
public:
    int width = 1280, height = 720;
    bool focused = true, visible = true, closed = false, text_input = false;
    std::string composition;
    int presented = 0;  // frames shown
    std::string clipboard;

    int Width() const override { return width; }
    int Height() const override { return height; }
    void SetSize(int new_width, int new_height) override {
        width = new_width;
        height = new_height;
    }
    Orientation GetOrientation() const override {
        // Only two orientations occur, and a square screen counts as Portrait.
        return width > height ? Orientation::LandscapeLeft : Orientation::Portrait;
    }
    bool IsFocused() const override { return focused; }
    void SetTextInput(bool enabled, int, int, int) override { text_input = enabled; }
    void SetClipboard(const std::string& text) override { clipboard = text; }
    std::string Clipboard() const override { return clipboard; }
    std::string Composition() const override { return composition; }
    // Setting closed asks the program to end once: this call returns false and clears the field,
    // and the next returns true again. No input is added.
    bool PollEvents(Input&) override { return !std::exchange(closed, false); }
    bool IsVisible() const override { return visible; }
    void Present() override { ++presented; }
};

// Files in memory, for the writable ones and for those that come with the program.
class MemoryFiles : public Files {
public:
    std::map<std::string, std::vector<uint8_t>, std::less<>> files;  // a name that ends in "/" is a made folder
    std::optional<FileError::Reason> refusal;                        // every change fails with it while it is set
    // Concerns Read alone, which clears it as it fails. Exists, Size and List take no notice of
    // it.
    bool is_next_read_refused = false;
    // Holds names as CheckedName returns them, since they are compared after that check.
    std::set<std::string, std::less<>> closed;  // files that cannot be read or examined, folders that cannot be listed

    std::string Folder() const override { return "/memory"; }
    std::optional<std::vector<uint8_t>> Read(std::string_view name) override;
    void Write(std::string_view name, std::span<const uint8_t> bytes) override;
    void MakeFolder(std::string_view name) override;
    bool Exists(std::string_view name) override;
    int64_t Size(std::string_view name) override;
    bool Delete(std::string_view name) override;
    void Rename(std::string_view from, std::string_view to) override;
    std::vector<std::string> List(std::string_view folder) override;

private:
    std::string NameToChange(std::string_view name) const;
    std::string NameToRead(std::string_view name) const;

    // Taken by the public methods that use the map; the two private helpers expect it to be held.
    // It cannot be locked twice by one thread, so these methods must not call each other. A test
    // that touches the public fields directly goes around it.
    std::mutex mutex_;
};

// Has no lock, so a test must not change the files while another thread reads them.
class MemoryAssets : public Assets {
public:
    std::map<std::string, std::vector<uint8_t>, std::less<>> files;

    std::optional<std::vector<uint8_t>> Read(std::string_view name) override;
    // Goes through Read so that both agree on which names match, at the price of copying the
    // bytes.
    bool Exists(std::string_view name) override { return Read(name).has_value(); }
};

// No clip loads, and nothing plays.
class SilentSound : public Sound {
public:
    std::shared_ptr<const Clip> Load(std::string_view) override { return nullptr; }
    // Numbers start at 1 and are not used again, so sources can be told apart and 0 is never one
    // of them.
    SourceId CreateSource() override { return ++sources_; }
    void SetClip(SourceId, std::shared_ptr<const Clip>) override {}
    void SetLoop(SourceId, bool) override {}
    void SetPitch(SourceId, float) override {}
    void SetVolume(SourceId, float) override {}
    void Play(SourceId) override {}
    void Stop(SourceId) override {}
    // False even right after Play, so code that waits for a sound to end goes on at once.
    bool IsPlaying(SourceId) const override { return false; }
    float GetPosition(SourceId) const override { return 0; }
    void SetPosition(SourceId, float) override {}
    void SuspendAll(bool) override {}

private:
    int sources_ = 0;
};

// Gives every request the same refusal, so tests can follow the paths taken without a connection.
// Only addresses meant for the browser leave a trace.
class OfflineNetwork : public Network {
public:
    std::vector<std::string> opened;  // addresses that went to the browser

    bool IsReachable() const override { return false; }
    std::unique_ptr<Download> Get(const std::string& address) override;
    std::unique_ptr<Download> Post(const std::string& address, const Form& form) override;
    std::unique_ptr<Download> PostBytes(const std::string& address, std::span<const uint8_t> body) override;
    bool OpenAddress(const std::string& address) override;
};

}  // namespace engine
