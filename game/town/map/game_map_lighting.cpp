// The light on the town: deep blue with warm pools in a night raid, and grey but for the inns while one is chosen.
#include "framework/map/light_map.h"
#include "game/data/chip_model.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/state/play_screen.h"
#include "game/town/behaviours/house.h"
#include "game/town/map/game_map.h"
#include "library/types/graph.h"

namespace game {

namespace {

using library::Color;

constexpr Color DAYLIGHT(255, 255, 255), MOONLIGHT(64, 78, 133), GUIDE_GREY(128, 128, 128);
constexpr Color FIRE(48, 30, 7), PROTECTED_FIRE(49, 35, 28), HALL_FIRES(192, 120, 30);
constexpr int32_t FIRE_RADIUS = 90, HALL_RADIUS = 160;  // pixels
constexpr int32_t BONFIRE_BEFORE_HOUSE = 11;

// Damage counts only in a battle scene; at other times a broken building is lit like the rest.
bool IsRuin(const Building& b) { return AppData::GetInstance().IsBattleScene() && b.IsBroken(); }

// Sets the building's own cells to full white, so they show as by day whatever the colour around
// them.
void LightCells(framework::LightMap& light, const GameMap& map, const Building& b) {
    map.ForEachChip(b.GetFootprint(),
                    [&](const MapChip& chip) { light.SetSurfaceColor(chip.Xi(), chip.Yi(), DAYLIGHT); });
}

void AddLightsOf(framework::LightMap& light, const GameMap& map, const Building& b) {
    const ChipModel& model = *b.Model();
    const library::Rect cells = b.GetFootprint();
    // A colour of 0 stands for a model without a lamp of its own. The lights below are added
    // besides it, so one building can have several.
    if (model.lightPointColor_ != 0)
        light.AddPointLight(b.GetCenter(), model.lightPointColor_, model.lightPointRadius_);
    if (const House* const house = b.FindExtension<House>(); house && house->bonfire_ == House::BONFIRE_LIT) {
        // The fire burns 11 pixels below the middle of the house's own cell. A protected house
        // changes only the colour, not the radius.
        light.AddPointLight(map.GetCellCenter(b.xi_, b.yi_) + library::Point(0, BONFIRE_BEFORE_HOUSE),
                            house->protect_ ? PROTECTED_FIRE : FIRE, FIRE_RADIUS);
    }
    if (model.id_ == ChipModel::ID_TOWN_HALL) {
        // Counted back from the hall's own cell by half its width, rounded down: a hall 5 cells
        // wide has its light 2 cells before xi_, in the same row.
        light.AddPointLight(map.GetCellCenter(b.xi_ - cells.Width / 2, b.yi_), HALL_FIRES, HALL_RADIUS);
    }
    if (model.Check(ChipModel::FLAG_GATE)) {  // at its two posts
        light.AddPointLight(map.GetCellCenter(cells.X, cells.Y), FIRE, FIRE_RADIUS);
        light.AddPointLight(map.GetCellCenter(b.xi_, b.yi_), FIRE, FIRE_RADIUS);
    }
}

}  // namespace

// The dawn after a raid lifts the night towards day.
uint32_t GameMap::GetAmbientColor() const {
    if (!AppData::GetInstance().CheckLighting()) return static_cast<uint32_t>(DAYLIGHT.GetArgb());
    // Each channel climbs to 255 from its own start, so the blue tint fades as the light grows:
    // red has 191 to gain from 64, blue only 122 from 133.
    const auto lift = [](int32_t channel) { return library::Graph::Easing(channel, 255, 100, S::MapBrightness, 0); };
    return static_cast<uint32_t>(Color(lift(MOONLIGHT.R()), lift(MOONLIGHT.G()), lift(MOONLIGHT.B())).GetArgb());
}

// The base colour goes in first, then the lit cells and lamps, all before EndUpdate. Grey takes
// the place of the night's colour too while a guest is being guided, but the choice of lights
// still goes by the night.
void GameMap::UpdateLighting() {
    const bool is_night = AppData::GetInstance().CheckLighting(), is_guide = play_screen::IsGuidingGuest();
    framework::LightMap& light = library::Deref(Light);
    light.BeginUpdate(is_guide ? GUIDE_GREY : Color(GetAmbientColor()));
    for (const Building* const b : AllBuildings()) {
        // A ruin at night gets neither lit cells nor lamps, since the other branch is for the day
        // alone.
        if (is_night && !IsRuin(*b)) {
            if (b->Check(ChipModel::FLAG_INDOOR)) LightCells(light, *this, *b);
            if (!b->IsWorking()) AddLightsOf(light, *this, *b);
        } else if (!is_night && is_guide && b->Check(ChipModel::FLAG_INN) && !b->IsConstructing()) {
            LightCells(light, *this, *b);
        }
    }
    light.EndUpdate();
}

}  // namespace game
