// When saves are made. A save of the player is made at once, on the main thread. A save that the game makes by itself
// costs the main thread only the copy of what is to be saved, at a moment at which no form is being updated and the
// screen that asked for it is on top; a worker writes it.
#pragma once

#include <array>
#include <condition_variable>
#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

#include "library/app/save/save_recorder_base.h"
#include "library/app/save/save_writer.h"

namespace library {

class FormBase;

class SaveScheduler : public SaveRecorderBase {
public:
    // Held by the main thread while forms are updated; others wait for the end of the frame. Counts.
    void Lock() override;
    void Unlock(bool forced) override;
    void Unlock() { Unlock(false); }

    bool IsAutoSaving() const;   // one was asked for and will be made when the forms rest
    bool CheckSaveForm() const;  // the screen that asked for it is on top
    void CancelAutoSave();       // forgets what was asked for. What was made before is written when this returns.

    // Main thread. The one that was asked for is made although a form is being updated: the caller knows that the game
    // is whole at this moment.
    void HurryAutoSave();

    // Main thread. Waits for the last save that the game has made by itself. False: it could not be written.
    bool HasKeptAutoSave();

    // The program ends: neither the end of a frame nor that of a dialog is waited for. Main thread.
    void MakeLastSaves();

protected:
    // Any thread. A reserved save is made at the end of the present frame; its errors are logged.
    void RequestSave(bool automatic, bool reserve);

    // Main thread.
    virtual void StartSaveGame(bool automatic, bool log) = 0;

    // What a worker writes, and what follows on the main thread when that was possible.
    struct BackgroundSave {
        std::function<void()> write;
        std::function<void()> written;
    };
    virtual BackgroundSave MakeAutoSave() = 0;  // main thread
    void StartAutoSave(bool log);  // main thread; a newer one takes the place of one that is still to be made

    SaveWriter writer_;

private:
    // What the developer is told about one.
    struct AutoSaveLogData {
        int64_t Begin = 0;     // when it was asked for
        int64_t LockTime = 0;  // milliseconds for which the forms stood still
        int32_t TryCount = 1;  // the forms stand still: the first try succeeds
    };

    void SaveNow(bool automatic);
    void MakeReservedSaves();
    void MakeRequestedAutoSave();
    void WriteAutoSave();
    bool IsSaveFormAlive() const;
    void TellFailure(const std::exception& error) const;
    static void WarnPlayer(const std::exception& error);
    void TellSuccess(const AutoSaveLogData& log) const;

    std::mutex mutex_;  // of the save lock
    std::condition_variable_any unlocked_;
    std::thread::id lockThread_;  // who holds it, while the count is above 0
    int32_t lockThreadCount_ = 0;

    // The rest belongs to the main thread.
    std::array<bool, 2> saveReserve_{};  // of the player, of the game
    bool asRequested_ = false;
    bool asLog_ = false;
    bool asFailed_ = false;  // the last one
    int64_t asBegin_ = 0;
    std::vector<std::weak_ptr<FormBase>> asForms_;  // any of them may be on top when the save is made
};

}  // namespace library
