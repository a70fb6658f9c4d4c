// The town is drawn with every model on it, in every season and state, and asks for no picture that is missing.
#include "game/battle/battle_info.h"
#include "game/data/item_data.h"
#include "game/data/item_product_data.h"
#include "game/data/monster_data.h"
#include "game/data/quest_data.h"
#include "game/forms/play/game_form.h"
#include "game/shared/popup_message.h"
#include "game/town/behaviours/house.h"
#include "game/town/behaviours/inn.h"
#include "library/graphics/graphics.h"
#include "library/types/geometry/dir.h"
#include "tests/game/town/town_fixture.h"

namespace game {
namespace {

// The helpers build up a scene, move the camera over it and take named shots.
class PictureTest : public TownTest {
protected:
    PictureTest() {
        Frames(40);  // the clouds part
        CloseScreens();
    }
    // battleInfo_ points at the member ghosts_, so it has to go before the members are destroyed.
    ~PictureTest() override { App().battleInfo_.reset(); }

    static void OpenAllLand() {
        // From the lower right to the upper left, so that each area already has an opened
        // neighbour when its turn comes.
        for (auto row = Map().areaMap_.rbegin(); row != Map().areaMap_.rend(); ++row) {
            for (auto area = row->rbegin(); area != row->rend(); ++area) {
                if (area->CanOpen()) Map().OpenArea(*area, /*develop=*/true, /*debug=*/true);
            }
        }
    }

    // In streets across the whole town, the smallest in front. `turned` ones face the lower right.
    static void BuildEveryModel(bool turned) {
        std::vector<ChipModel*> models = ChipModel::Select([](const ChipModel& model) {
            return model.Check(ChipModel::FLAG_BUILDING) && !model.Check(ChipModel::FLAG_GATE);
        });
        // Ordered by height, which the street spacing below depends on. The stable sort keeps
        // models of equal height in table order.
        std::ranges::stable_sort(models, {}, &ChipModel::sizeHeight_);
        OpenAllLand();
        Map().ChangeAtOnce([&] {
            int32_t along = 4, street = 30;
            for (const ChipModel* const model : models) {
                // A model 3 wide at column 28 would reach 31, so it starts a new street. With
                // height 2, street 30 becomes 27, which leaves rows 28 and 29 to the buildings
                // before. They fit because no earlier model is higher than this one.
                if (along + model->sizeWidth_ > 30) along = 4, street -= model->sizeHeight_ + 1;
                // A model without a picture for that direction gives a negative frame, which
                // becomes 0.
                const int32_t frame = turned ? std::max(model->Core()->GetRotationFrame(library::Dir::RIGHT), 0) : 0;
                // Swapping the two coordinates turns a street along a row into one along a column.
                const auto place = [&](int32_t id, int32_t a, int32_t b, int32_t f) {
                    Map().Build(id, turned ? b : a, turned ? a : b, f, /*skip=*/true);
                };
                for (int32_t i = 0; i < model->sizeWidth_; ++i) place(ChipModel::ID_ROAD, along++, street, 0);
                // The loop has moved `along` past the model, so its anchor is the last road cell's
                // column: a model 2 wide from column 4 has its anchor at 5, one row behind the
                // road.
                place(model->id_, along - 1, street - 1, frame);
            }
        });
    }

    // Open screens and messages would cover the town, so they go first. The frames after the
    // camera's move let the new view be drawn before the shot.
    void Look(const std::string& name, int32_t xi, int32_t yi) {
        const library::PointF at = Map().GetCellCenter(xi, yi);
        CloseScreens();
        PopupMessage::ClearMessages();
        App().World().Camera.SetCenter(at.X, at.Y);
        Frames(2);
        Shot(name);
    }

    // Five stops, numbered from 0: "month4_" gives month4_0 to month4_4.
    void Tour(const std::string& name) {
        for (int32_t i = 0; const auto& [xi, yi] : {std::pair{8, 26}, {17, 26}, {26, 26}, {9, 13}, {22, 13}}) {
            Look(name + std::to_string(i++), xi, yi);
        }
    }

    // Sets up a ghost raid by hand. The bonfires must burn before UpdateLighting works out the
    // light, and Redraw then brings it into the picture.
    void BeginNight() {
        ghosts_.monsterTypes_ = {static_cast<int32_t>(MonsterData::Types::Ghost)};
        App().battleInfo_ = std::make_shared<BattleInfo>();
        App().battleInfo_->quest_ = &ghosts_;
        for (Building* const b : Map().AllBuildings()) {
            if (House* const house = b->FindExtension<House>()) house->bonfire_ = House::BONFIRE_LIT;
        }
        Map().UpdateLighting();
        Map().Redraw();
    }

    // Kept as a member because the battle info holds only its address beyond the end of
    // BeginNight.
    QuestData ghosts_;
};

TEST_F(PictureTest, TheFirstViewOfEachLand) {
    for (int32_t land = 0; land < 3; ++land) {
        NewGame(land);
        Frames(40);
        Look("land" + std::to_string(land), 22, 26);
        Look("land_edge" + std::to_string(land), 29, 32);
    }
}

TEST_F(PictureTest, EveryModelThroughTheYear) {
    BuildEveryModel(/*turned=*/false);
    Ticks(200);
    // One month for each season.
    for (const int32_t month : {4, 7, 10, 12}) {
        HotelTime::SetTime(AppData::GetGameTime(1, month, 2));
        Ticks(2);
        Tour("month" + std::to_string(month) + "_");
    }
}

TEST_F(PictureTest, EveryModelTurnedByDayAndByNight) {
    BuildEveryModel(/*turned=*/true);
    Ticks(200);
    Tour("turned");
    BeginNight();
    Tour("night");
}

TEST_F(PictureTest, SitesRuinsAndMarks) {
    Building& hall = Put(ChipModel::ID_TOWN_HALL, 20, 21);
    for (int32_t stage = 0; stage < 3; ++stage) {
        // Without `skip` the warehouse stays a building site. The times 100, 1100 and 2100 of 3000
        // put one site in each third of the work.
        Building& site = *Map().Build(ChipModel::ID_WAREHOUSE, 24 + 2 * stage, 21, 0, /*skip=*/false)->Building();
        site.WorkingTimeMax = 3000;
        site.WorkingTime = 1000 * stage + 100;
    }
    Put(ChipModel::ID_CHAYA, 21, 23).StartWorking(Building::WorkingModes::Upgrade, 1000, /*realtime=*/false);
    Put(ChipModel::ID_INN1, 24, 23).GetExtension<Inn>()->inviteQuestId_ = 1;
    Put(ChipModel::ID_FISH_STORE, 27, 23).AddTip(ItemData::Get(ItemData::ID_AMULET_FIRE), 1);
    Put(ChipModel::ID_UDONYA, 24, 28).life_ = 0;
    Map().GetArea(14, 20)->StartDevelop(0);
    App().StartItemProduct(**ItemProductData::data().begin());
    MonsterData::GetList(MonsterData::Types::Shikigami)[0]->StartUpdate();
    Frames(30);
    Look("sites", 21, 21);

    for (const int32_t model : {ChipModel::ID_LIGHT, ChipModel::ID_TOHROH, ChipModel::ID_ARCHER})
        Put(model, 23 + model % 5, 25);
    hall.life_ = 30;
    BeginNight();
    Map().BuildingsOf(ChipModel::ID_HOUSE1)[0]->GetExtension<House>()->protect_ = true;
    Look("raid", 21, 22);
    Look("raid_gate", 22, 29);
}

TEST_F(PictureTest, WhatGrowsFlickersOrShakesIsDrawnAnew) {
    for (const ChipModel* const model : ChipModel::data()) {
        // Reads the flags of the model table, with no picture taken: a model that changes its look
        // must not be marked as static.
        const bool changes = model->Check(ChipModel::FLAG_RAID | ChipModel::FLAG_AMULET | ChipModel::FLAG_WORKSHOP);
        EXPECT_FALSE(changes && model->Check(ChipModel::FLAG_STATICS)) << model->name_;
    }
}

TEST_F(PictureTest, NightIsBlueButForLampsAndWhatIsLitInside) {
    const auto light_at = [](int32_t xi, int32_t yi) { return library::Color(Cell(xi, yi).GetLightingColor(0)); };
    // Set before the teahouse is built, so it counts as lit from inside.
    ChipModel::Get(ChipModel::ID_CHAYA).flag_ |= ChipModel::FLAG_INDOOR;
    Building& tea = Put(ChipModel::ID_CHAYA, 28, 20);
    // As a colour, -1 has every bit set: full white, the untouched light of day.
    EXPECT_EQ(light_at(22, 30), -1);

    BeginNight();
    // Far from the town and its lamps, this is the plain night colour. Its red of 64 is the
    // measure for the checks of red that follow.
    EXPECT_EQ(light_at(5, 5), library::Color(64, 78, 133));
    EXPECT_GT(light_at(22, 30).R(), 100) << "inside the gate";
    EXPECT_EQ(light_at(28, 20), -1);
    tea.Damage(99);
    // Once badly damaged, the house loses the light from inside.
    EXPECT_LT(light_at(28, 20).R(), 128);

    // Lamps stand on even columns only, so (23, 19) holds none and gets its light from those
    // around it.
    for (int32_t xi = 16; xi < 30; xi += 2) {
        for (const int32_t yi : {17, 19, 21}) Put(ChipModel::ID_TOHROH, xi, yi);
    }
    EXPECT_GT(light_at(23, 19).R(), 170) << "among many lamps";

    S::MapBrightness = 50;
    // Halfway from the night colour to white, rounded down: (64 + 255) / 2 gives 159, 78 gives 166
    // and 133 gives 194.
    EXPECT_EQ(Map().GetAmbientColor(), library::Graphics::GetColorOfRGB(159, 166, 194));
    S::MapBrightness = 100;
    EXPECT_EQ(Map().GetAmbientColor(), library::Graphics::WHITE);
}

TEST_F(PictureTest, ThingsFadeOverTheOutermostCells) {
    const auto alpha_at = [](float xi, float yi) {
        const library::PointF at = Map().GetCellPositionF(xi, yi);
        return Map().GetFadeAlpha(at.X + static_cast<float>(GameMap::STEP_X), at.Y);
    };
    EXPECT_EQ(alpha_at(20, 20), 255);
    // Half a cell in from the edge, about half of 255 is left. The last row is 42, so 42.5 is the
    // same place on the opposite side.
    EXPECT_NEAR(alpha_at(0.5f, 20), 127, 20);
    EXPECT_NEAR(alpha_at(20, 42.5f), 127, 20);
    EXPECT_EQ(alpha_at(-1, 20), 0);
}

}  // namespace
}  // namespace game
