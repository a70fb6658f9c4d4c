// What the frame pays in which a capital that fills its walls saves by itself.
#include <benchmark/benchmark.h>

#include "framework/world/world_component.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/people/human.h"
#include "game/save/save_manager.h"
#include "game/state/app_data.h"
#include "game/town/map/game_map.h"
#include "tests/support/running_game.h"

namespace game {
namespace {

// Streets on every third line, shops between them, and everybody there is.
void FillTown(AppData& app) {
    GameMap& map = app.Map();
    for (std::vector<LandArea>& row : map.areaMap_) {
        for (LandArea& area : row) {
            // Only areas whose first cell lies above the wall's bottom and left of its right edge
            // are opened; an area that is already open is left alone.
            if (area.state_ != LandArea::STATE_OPEND && area.mapYi_ < map.wallBottom_ && area.mapXi_ < map.wallRight_)
                map.OpenArea(area, true, true);
        }
    }
    // Single-cell models only, so that any of them fits on any free cell. The list must not be
    // empty, since its size is the divisor when a shop is picked below.
    const std::vector<ChipModel*> shops = ChipModel::Select([](const ChipModel& model) {
        return model.Check(ChipModel::FLAG_VISIT) && model.sizeWidth_ == 1 && model.sizeHeight_ == 1;
    });
    const auto inside = map.GetWallMap();
    map.ChangeAtOnce([&] {
        for (int32_t yi = 0; yi < map.wallBottom_; ++yi) {
            for (int32_t xi = 0; xi < map.wallRight_; ++xi) {
                const int32_t ground = map.GetMapchip(xi, yi)->ModelId();
                // A cell outside the walls, or one that holds something other than bare ground or
                // wasteland, keeps what it has.
                if (inside[yi][xi] == 0 || (ground != ChipModel::ID_GROUND && ground != ChipModel::ID_WASTELAND))
                    continue;
                // Roads on each third column and each sixth row leave blocks of 2 x 5 cells. Cell
                // (4, 7) is no street and gets shop number (4 + 7 * 7) % size, so neighbours in a
                // row differ once there are two models or more.
                const bool isStreet = xi % 3 == 0 || yi % 6 == 0;
                map.Build(isStreet ? ChipModel::ID_ROAD : shops[(xi + 7 * yi) % shops.size()]->id_, xi, yi, true);
            }
        }
    });
    for (Character* chara : Character::data()) {
        if (app.SearchHuman(*chara)) continue;
        if (chara->Check(Character::FLAG_RESIDENTS)) app.ImmigrationResidents(*chara, nullptr);
        else if (chara->Check(Character::FLAG_TRAVELLER)) app.AppearCustomer(*chara);
    }
}

void PackLargeTown(benchmark::State& state) {
    // The using declaration makes the inherited member nameable here, yet the pointer taken from
    // it still has the type of a SaveManager member. So it can be called on the real instance,
    // which is no Access.
    struct Access : SaveManager {
        using SaveManager::MakeAutoSave;
    };
    constexpr auto makeAutoSave = &Access::MakeAutoSave;

    RunningGame game;
    game.NewGame();
    FillTown(game.App());
    game.Ticks(300);
    SaveManager& saves = SaveManager::GetInstance();
    // Only the making of the save is timed. The results of the loop are dropped, and a single one
    // is written afterwards, which must happen before the file size is read.
    for (auto _ : state) benchmark::DoNotOptimize((saves.*makeAutoSave)());
    (saves.*makeAutoSave)().write();
    state.counters["save_bytes"] = static_cast<double>(game.Host().files.Size("rs/0003"));
    state.counters["buildings"] = game.Map().AllBuildings().size();
    state.counters["walkers"] = static_cast<double>(std::ranges::distance(game.App().World().GetObjects<Human>()));
}
BENCHMARK(PackLargeTown)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace game
