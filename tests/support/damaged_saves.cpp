#include "tests/support/damaged_saves.h"

#include <array>
#include <random>
#include <utility>

#include "engine/system/swallowed_errors.h"
#include "framework/core/forms/form_manager.h"
#include "game/forms/title/title_form.h"
#include "game/save/save_data.h"
#include "game/save/save_manager.h"
#include "game/state/app_data.h"
#include "library/io/property.h"
#include "library/io/storage/record_store.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/byte_order.h"
#include "library/types/scope_exit.h"
#include "tests/support/running_game.h"

namespace game {

using library::Bytes;

namespace {

// Just outside a list, far outside, and as floats: huge, infinite and not a number.
constexpr std::array<int32_t, 12> AWKWARD_NUMBERS = {0,       1,         -1,        -2,         99,         999,
                                                     100'000, INT32_MAX, INT32_MIN, 0x7149F2CA, 0x7F800000, 0x7FC00000};

class Vandal {
public:
    explicit Vandal(uint32_t seed) : random_(seed) {}

    std::size_t Pick(std::size_t count) { return random_() % count; }
    int32_t PickNumber() { return AWKWARD_NUMBERS[Pick(AWKWARD_NUMBERS.size())]; }

    std::string Strike(Bytes& bytes) {
        const std::size_t at = Pick(bytes.size()), way = Pick(20);
        const std::string place = " at " + std::to_string(at);
        if (way == 0) return bytes.resize(at), "cut" + place;
        if (way < 6) return bytes[at] ^= static_cast<uint8_t>(1 << Pick(8)), "a bit" + place;
        if (way < 12 || at + sizeof(int32_t) > bytes.size()) {
            return bytes[at] = static_cast<uint8_t>(random_()), "a byte" + place;
        }
        const int32_t number = PickNumber();
        library::StoreBig(&bytes[at], static_cast<uint32_t>(number));
        return std::to_string(number) + place;
    }

    std::string StrikeBlock(library::Property::Bins& blocks, std::size_t id) {
        while (!blocks[id] || blocks[id]->empty()) id = Pick(blocks.size());
        return "block " + std::to_string(id) + ": " + Strike(*blocks[id]);
    }

    std::string StrikeNumber(auto& numbers, const std::string& kind) {
        const std::size_t slot = Pick(numbers.size());
        numbers[slot] = PickNumber();
        return kind + " " + std::to_string(slot) + ": " + std::to_string(numbers[slot]);
    }

private:
    std::mt19937 random_;
};

// Stands in for the title, whose pictures would take most of a trial's time.
class EmptyForm : public MyFormBase {
public:
    EmptyForm() : MyFormBase(framework::FormStyles::Title) {}

    bool Update() override { return true; }
    void Draw(library::Graphics&) override {}
};

void LeaveScreen(RunningGame& game) {
    framework::FormManager::GetInstance().ChangeCurrentForm(std::make_shared<EmptyForm>());
    game.Frames();
}

Fate Load() {
    try {
        TitleForm::ContinueGame(SaveManager::SLOT_SAVE1);
    } catch (const library::Error& error) {
        if (SaveManager::GetInstance().IsInitialized) return {Fate::Fails, std::string("half loaded: ") + error.what()};
        return {Fate::Refused, error.what()};
    }
    return {Fate::Plays};
}

Fate LoadAndPlay(RunningGame& game, int32_t ticks) {
    if (!dynamic_cast<EmptyForm*>(game.Top())) LeaveScreen(game);
    const Fate fate = Load();
    game.Frames(2);
    if (fate.kind != Fate::Plays) return fate;
    game.Ticks(ticks);
    game.Frames();
    game.App().SaveGame(false);
    LeaveScreen(game);
    return fate;
}

}  // namespace

DamagedSave Damage(const Bytes& record, uint32_t seed) {
    library::ByteArrayInputStream stream(record);
    library::Property slots;
    slots.Load(stream);
    Bytes rest(record.end() - stream.Available(), record.end());

    Vandal vandal(seed);
    DamagedSave save;
    const std::size_t part = vandal.Pick(20);
    if (part < 10) save.damage = vandal.StrikeBlock(*slots.bins, SaveData::SAVEB_WORLD);
    else if (part < 16) save.damage = vandal.StrikeBlock(*slots.bins, vandal.Pick(slots.bins->size()));
    else if (part < 18) save.damage = "behind the slots: " + vandal.Strike(rest);
    else if (vandal.Pick(8) > 0) save.damage = vandal.StrikeNumber(*slots.ints, "int");
    else save.damage = vandal.StrikeNumber(*slots.lngs, "long");
    save.record = slots.ToByteArray();
    save.record.insert(save.record.end(), rest.begin(), rest.end());
    return save;
}

Fate TryToPlay(RunningGame& game, const Bytes& record, int32_t ticks) {
    const library::ScopeExit restore(
        [before = std::exchange(SaveManager::UseBackup, false)] { SaveManager::UseBackup = before; });
    library::RecordStore::WriteRecord(AppData::RS_SYSTEM, AppData::RSSYS_SAVE1, record);
    Fate fate;
    try {
        fate = LoadAndPlay(game, ticks);
    } catch (const std::exception& error) {
        fate = {Fate::Fails, error.what()};
        game.Restart();
    }
    const std::vector<std::string> swallowed = engine::SwallowedErrors::Take();
    return swallowed.empty() || fate.kind == Fate::Fails ? fate : Fate{Fate::Fails, swallowed.front()};
}

}  // namespace game
