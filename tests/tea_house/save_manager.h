// Keeps only the system save.
#pragma once

#include "framework/core/vf_save_manager.h"
#include "framework/core/vf_system_data.h"
#include "library/io/byte_array_stream.h"
#include "library/io/record_store.h"
#include "library/io/stream_util.h"

namespace tea_house {

class SaveManager : public framework::VfSaveManager {
public:
    // The manager stays the owner. The pointer is null until NewSystem or LoadSystem has run, and
    // each of them replaces the object, so a pointer from before must not be kept.
    framework::VfSystemData* system() const override { return system_.get(); }
    void NewSystem() override { system_ = std::make_unique<framework::VfSystemData>(); }
    void LoadSystem() override {
        // Read before NewSystem, so a read that throws leaves the current data in place. The
        // fields have no names in the record: their order must match SaveSystem.
        library::ByteArrayInputStream stream(library::RecordStore::ReadRecord(0, 0));
        NewSystem();
        system_->Version = library::StreamUtil::ReadInt(stream);
        system_->RegistWait = library::StreamUtil::ReadInt(stream);
    }
    void SaveSystem() override {
        library::ByteArrayOutputStream stream;
        library::StreamUtil::WriteInt(stream, static_cast<int32_t>(system_->Version));
        library::StreamUtil::WriteInt(stream, static_cast<int32_t>(system_->RegistWait));
        library::RecordStore::WriteRecord(0, 0, stream.ToByteArray());
    }
    // Games are not kept: these calls return as if done, and nothing is written.
    void NewGame(int32_t, const std::vector<std::any>&) override {}
    void LoadGame(int32_t) override {}
    void SaveGame(bool) override {}
    void AutoSave() override {}
    void Lock() override {}
    void Unlock(bool) override {}

private:
    std::unique_ptr<framework::VfSystemData> system_;
};

}  // namespace tea_house
