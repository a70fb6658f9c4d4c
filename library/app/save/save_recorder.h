// Saves for an application that packs its property tree by its own methods:
//
//     class Recorder : public SaveRecorder {
//         void OnSaveGame(bool automatic) override { Record(automatic, tree_, {.Pack = …, .Write = …}); }
//         void OnSaveSystem() override { … }
//     };
#pragma once

#include <cstdint>
#include <functional>

#include "library/app/save/save_scheduler.h"
#include "library/io/property_block.h"
#include "library/types/bytes.h"

namespace library {

class SaveRecorder : public SaveScheduler {
public:
    struct Methods {
        std::function<Bytes(int32_t id)> Pack;             // a block of the tree
        std::function<void(Bytes save)> Write;             // on a worker for a save that the game makes by itself
        std::function<void()> PreSave = {}, PrePack = {};  // may be missing, like the last one
        std::function<void(PropertyBase::Bins&)> PostPack = {};
    };

    // At once, or when the update of this frame has ended. Any thread.
    void SaveGame(bool automatic, bool immediate) { RequestSave(automatic, !immediate); }
    void SaveSystem();

protected:
    virtual void OnSaveGame(bool automatic) = 0;  // calls Record
    virtual void OnSaveSystem() = 0;
    virtual void PreSaveGame() {}
    virtual void PostSaveGame() {}

    void Record(bool automatic, const PropertyBase& property, Methods methods);  // the tree outlives the recorder

private:
    void StartSaveGame(bool automatic, bool log) override;
    BackgroundSave MakeAutoSave() override;
    Bytes Pack() const;

    const PropertyBase* property_ = nullptr;
    Methods methods_;
    bool log_ = false;
};

}  // namespace library
