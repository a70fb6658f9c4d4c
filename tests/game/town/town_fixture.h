// A new game in the Capital Basin. Its town has the cells 15 to 30 each way, of which the rows 15 to 22 are nearly empty.
// A road runs down column 22 to the gate, and another along row 24.
#pragma once

#include <algorithm>

#include "framework/world/world_component.h"
#include "game/data/chip_model.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/town/effects/my_effect.h"
#include "game/town/map/game_map.h"
#include "library/io/streams/byte_array_stream.h"
#include "tests/support/running_game.h"

namespace game {

class TownTest : public GameTest {
protected:
    static constexpr int32_t PINE = 10;

    TownTest() {
        NewGame();
        S::SavedataVersion = SaveData::VERSION;
    }

    // Finished, with its anchor there.
    static Building& Put(int32_t model, int32_t xi, int32_t yi, int32_t frame = 0) {
        return library::Deref(Map().Build(model, xi, yi, frame, /*skip=*/true)->Building());
    }
    static MapChip& Cell(int32_t xi, int32_t yi) { return *Map().GetMapchip(xi, yi); }

    static int64_t CountEffects(MyEffect::Types type) {
        return std::ranges::count(App().World().GetObjects<MyEffect>(), type, &MyEffect::Type);
    }

    template <class Saved>
    static library::Bytes Save(Saved& saved) {
        library::ByteArrayOutputStream out;
        saved.Serialize(out);
        return std::move(out).ToByteArray();
    }
    template <class Saved>
    static void Load(Saved& saved, const library::Bytes& bytes) {
        library::ByteArrayInputStream in(bytes);
        saved.Deserialize(in);
        EXPECT_EQ(in.Available(), 0);
    }
};

}  // namespace game
