/*
 * Turns the property tree into bytes and has them written, either at once or through the
 * scheduler. Record keeps the tree and the methods, because for an automatic save MakeAutoSave
 * uses them after Record has handed over.
 */
#include "library/app/save/save_recorder.h"

#include <memory>
#include <utility>

#include "library/app/application.h"
#include "library/io/property.h"
#include "library/types/errors.h"

namespace library {

void SaveRecorder::SaveSystem() {
    IApplication::RunOnUiThread([this] { OnSaveSystem(); }, true);
}

void SaveRecorder::StartSaveGame(bool automatic, bool log) {
    log_ = log;
    OnSaveGame(automatic);
}

void SaveRecorder::Record(bool automatic, const PropertyBase& property, Methods methods) {
    property_ = &property;
    methods_ = std::move(methods);
    const IApplication* const application = IApplication::FindCurrentApp();
    // When the application is terminating, even an automatic save is written within this call.
    if (automatic && !(application && application->IsTermination())) return StartAutoSave(log_);
    CancelAutoSave();
    const BackgroundSave save = MakeAutoSave();
    save.write();
    save.written();
}

SaveScheduler::BackgroundSave SaveRecorder::MakeAutoSave() {
    PreSaveGame();
    if (methods_.PreSave) methods_.PreSave();
    // Pack runs here, while the save is being made; the write step carries only the finished bytes
    // and its own copy of Write, not the tree.
    return {[write = methods_.Write, save = Pack()] { write(save); }, [this] { PostSaveGame(); }};
}

Bytes SaveRecorder::Pack() const {
    if (methods_.PrePack) methods_.PrePack();
    // The blocks are filled into a copy, so the tree itself stays unchanged.
    Property copy = Deref(property_).ToProperty();
    if (copy.bins) {
        for (std::size_t id = 0; id < copy.bins->size(); ++id) {
            (*copy.bins)[id] = methods_.Pack(static_cast<int32_t>(id));
        }
        if (methods_.PostPack) methods_.PostPack(*copy.bins);
    }
    return copy.ToByteArray();
}

}  // namespace library
