// No roof hides who decides a raid, wherever in a dense town he stands, by day and by night.
#include <cstdlib>

#include "framework/world/world_component.h"
#include "tests/game/battle/raided_town.h"
#include "tests/support/kept_saves.h"

namespace game {
namespace {

// Painted by the real GPU.
class FightersBehindRoofs : public RaidedTown, public testing::WithParamInterface<MonsterData::Types> {
protected:
    static constexpr int32_t WIDTH = 640, HEIGHT = 360;

    // Painting stays off through the long set-up; the test turns it on just before it counts
    // pixels.
    FightersBehindRoofs() : RaidedTown({.width = WIDTH, .height = HEIGHT, .shots = GetFolder()}) { SetPainting(false); }

    static std::string GetFolder() {
        const char* const wanted = std::getenv("MIYAKO_SHOTS");
        return wanted ? wanted : testing::TempDir();
    }

    // The new raider copies the kind of the first one on the map, so at least one must still be
    // there: front() of an empty list is undefined.
    static Human& Post(const MapChip& chip) {
        const int32_t kind = FightersOf(Human::TYPE_MONSTER).front()->charaId_;
        const auto raider = std::make_shared<Human>(&Map(), Human::TYPE_MONSTER, kind);
        raider->Position = chip.GetCenter();
        raider->dir_ = library::Dir::DOWN;
        raider->fighter_->life_ = raider->GetLifeMax();
        raider->ChangeState(Human::STATE_NORMAL);
        return *App().World().Add(raider);
    }

    std::vector<uint8_t> Paint() {
        Draw();
        return Host().host.gpu->ReadPixels(0, {0, 0, WIDTH, HEIGHT});
    }

    // Pixels in which the picture shows him, with the view on him.
    int32_t CountPixels(Human& raider) {
        // A pixel that goes from (200, 100, 50) to (180, 85, 25) differs by 20 + 15 + 25 = 60 and
        // just counts.
        constexpr int32_t NOTICEABLE = 60;  // of three channels together
        App().World().Camera.SetCenter(raider.Position.X, raider.Position.Y);
        Frames();
        // Both pictures are taken with no frame run in between, so that his visibility is the one
        // thing changed here and the difference is his.
        const std::vector<uint8_t> with = Paint();
        raider.SetVisible(false);
        const std::vector<uint8_t> without = Paint();
        raider.SetVisible(true);
        int32_t count = 0;
        // A pixel takes four bytes; the fourth is left out of the sum.
        for (std::size_t i = 0; i < with.size(); i += 4) {
            int32_t difference = 0;
            for (std::size_t k = i; k < i + 3; ++k) difference += std::abs(with[k] - without[k]);
            count += difference >= NOTICEABLE;
        }
        return count;
    }
};

TEST_P(FightersBehindRoofs, AreSeenWhereverTheyStand) {
    constexpr int32_t PITCH = 4, LEAST = 350;  // cells; pixels, of some 750 where nothing hides him
    LoadKeptSave(*this, KeptSave::TwelfthYear);
    for (EventData* const event : EventData::data()) event->Kill();
    ASSERT_TRUE(TickUntil([] { return !App().DoCheckBattleMode(nullptr, nullptr); }, 5000));
    StartTraining(3, {static_cast<int32_t>(GetParam())});
    ASSERT_TRUE(TickUntilFighting());
    Play().raid_.battlePause_ = true;
    Play().Follow(nullptr);
    // Listed before anybody is posted, so that the later Dispose() takes these and spares the
    // posted ones. They must stay until then, as Post() reads its kind from them.
    const std::vector<Human*> first = FightersOf(Human::TYPE_MONSTER);
    std::vector<Human*> posted;
    Map().ForEachChip(Map().Lot.Range(), [&](const MapChip& chip) {
        // One cell of sixteen: (8, 12) is due, (8, 13) is not.
        const bool is_due = chip.Xi() % PITCH == 0 && chip.Yi() % PITCH == 0;
        if (is_due && chip.Check(ChipModel::FLAG_SUMMON)) posted.push_back(&Post(chip));
    });
    for (Human* const raider : first) raider->Dispose();
    Frames(2);
    SetPainting(true);
    for (Human* const raider : posted) {
        EXPECT_GE(CountPixels(*raider), LEAST) << raider->GetLocation().Xi << ", " << raider->GetLocation().Yi;
    }
    // Without this, a town with no free cell would pass, the loop above having nothing to check.
    EXPECT_GT(posted.size(), 20U);
}

INSTANTIATE_TEST_SUITE_P(DayAndNight, FightersBehindRoofs,
                         testing::Values(MonsterData::Types::Animal, MonsterData::Types::Yokai));

}  // namespace
}  // namespace game
