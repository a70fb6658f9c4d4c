// One game. Its tables and the game's own state are in the blocks, which are filled only when it is saved. The game
// derives its own from it, as from VfSystemData.
#pragma once

#include <cstdint>
#include <string>
#include <utility>

#include "framework/core/save/save_data_base.h"

namespace framework {

class VfSaveData : public SaveDataBase {
public:
    static constexpr int32_t SYSBIN_DATAPACK = 0;
    static constexpr int32_t SYSBIN_TEXTTABLE = 1;
    static constexpr int32_t SYSBIN_VELMO_SERVICE = 2;
    static constexpr int32_t SYSBIN_END = 3;
    static constexpr int32_t SERIALIZE_CODE = 0;

    enum class States : int32_t { None, NewGame, LoadGame, OK };

    VfSaveData();

    static int32_t Int(int32_t value) { return slots_.Int(value); }
    static int32_t Long(int64_t value) { return slots_.Long(value); }
    static int32_t String(std::string value) { return slots_.String(std::move(value)); }
    static int32_t Binary() { return slots_.Binary(); }

    static VfSaveData* Current() { return current_; }  // null: there is no game
    static void SetCurrent(VfSaveData* data) { current_ = data; }
    static inline States State = States::None;

    // The id of the zone in which the game's clock runs.
    std::string TimeZone() const { return timezone_; }
    void SetTimeZone(const std::string& id);

protected:
    void OnInnerSerialize(library::OutputStream& stream) override;
    void OnInnerDeserialize(library::InputStream& stream) override;

private:
    static inline SaveSlots slots_;
    static inline VfSaveData* current_ = nullptr;

    library::XString timezone_;
};

}  // namespace framework
