// What one edit costs in a full town, with all that the rules make of it.
#include <benchmark/benchmark.h>

#include "game/data/chip_model.h"
#include "game/town/map/game_map.h"
#include "tests/support/running_game.h"

namespace game {
namespace {

// All land is open, and every third row is a road between two rows of shops, houses and gardens.
void FillTown(GameMap& map) {
    for (auto row = map.areaMap_.rbegin(); row != map.areaMap_.rend(); ++row) {
        for (auto area = row->rbegin(); area != row->rend(); ++area) {
            if (area->CanOpen()) map.OpenArea(*area, /*develop=*/true, /*debug=*/true);
        }
    }
    const std::vector<ChipModel*> models = ChipModel::Select([](const ChipModel& model) {
        return model.Check(ChipModel::FLAG_VISIT | ChipModel::FLAG_HOUSE | ChipModel::FLAG_GARDEN) &&
               model.Check(ChipModel::FLAG_BUILDING) && model.sizeWidth_ * model.sizeHeight_ == 1;
    });
    std::size_t next = 0;
    map.ChangeAtOnce([&] {
        map.ForEachChip(map.Lot.Range(), [&](const MapChip& chip) {
            const int32_t id = chip.Yi() % 3 == 0 ? ChipModel::ID_ROAD : models[next++ % models.size()]->id_;
            if (!chip.Building()) map.Build(id, chip.Xi(), chip.Yi(), /*skip=*/true);
        });
    });
}

// Aim: under 2 ms for each of the two.
void Town_BuildAndRemoveOneShop(benchmark::State& state) {
    RunningGame game;
    game.NewGame();
    GameMap& map = game.Map();
    FillTown(map);
    map.Destruct(*map.GetMapchip(16, 17));
    for (auto _ : state) {
        map.Destruct(*map.Build(ChipModel::ID_CHAYA, 16, 17, /*skip=*/true), /*destructDust=*/false);
    }
    using Counter = benchmark::Counter;
    state.counters["edit"] = Counter(2, Counter::kIsIterationInvariantRate | Counter::kInvert);
    state.counters["buildings"] = map.AllBuildings().size();
}
BENCHMARK(Town_BuildAndRemoveOneShop)->Unit(benchmark::kMicrosecond)->Iterations(200);

}  // namespace
}  // namespace game
