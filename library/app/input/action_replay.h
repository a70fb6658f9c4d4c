// The developer's recorder of what the mouse does, frame by frame, and its playing back, each with the saves
// that it began from. The player's own saves stay as they are.
//
// Only in the editor. Three preferences switch it on: DEVCMD_REPLAY_RECORD and DEVCMD_REPLAY_CAPTURE ("on")
// and DEVCMD_REPLAY_PLAY, the name of a file below Assets/Resources/Replay. Main thread only.
#pragma once

#include <array>
#include <cstdint>
#include <deque>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "library/types/bytes.h"

namespace library {

class FormBase;
class InputStream;
class OutputStream;

class ActionReplay {
public:
    ActionReplay() = delete;

    enum class Modes : int32_t { None, Record, Play };
    static Modes Mode() { return chosenMode_; }  // from Create on: nothing is stored, the development servers are used

    // The input of one frame, as the host has it: y counts from the bottom of the screen.
    struct Record {
        std::array<float, 2> scrollDelta_{};
        std::array<float, 3> position_{};
        std::array<bool, 2> button_{}, buttonDown_{}, buttonUp_{};  // held, went down, was let go
        float wheel_ = 0;
        bool capture_ = false;  // a picture of the screen was taken
    };

    static void Create();                     // before any save is read
    static void Init();                       // the configuration stands
    static void Start(const FormBase& form);  // a form becomes the current one; from the first on it is at work
    static void Finish();                     // the program ends

    static bool IsRecording() { return mode_ == Modes::Record; }
    static bool IsAtWork() { return mode_ != Modes::None; }
    static void Push(bool capture);                           // notes the input of this frame
    static std::optional<Record> Pop();                       // what takes its place
    static bool IsOver();                                     // all has been played
    static bool IsCaptureEnable() { return captureEnable_; }  // pictures are taken where they were recorded

    static void Load(const Bytes& data);  // also puts the recorded saves in place of the player's
    static Bytes Save();
    static void Restore();  // the player's saves come back

private:
    using Records = std::deque<Record>;
    static bool CheckReplayFile();
    static void LoadRecords(InputStream& stream, int32_t count, int32_t version);
    static void LoadSaves(InputStream& stream);

    static inline Modes chosenMode_ = Modes::None, mode_ = Modes::None;  // by the preferences, and in force
    static inline bool captureEnable_ = false;
    static inline bool oldVersion_ = false;  // a file without saves
    static inline Records records_, replay_;
    static inline std::optional<Records> oldReplay_;  // waits for the first form behind the title
};

}  // namespace library
