// What a building has of its surroundings: partners, streets and a road.
#include <algorithm>

#include "framework/ui/vf_data_pack.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/combination_data.h"
#include "game/data/event_data.h"
#include "game/resources/r.h"
#include "game/shared/fukidashi.h"
#include "game/shared/popup_message.h"
#include "game/state/app_data.h"
#include "game/town/map/game_map.h"
#include "library/language/language.h"
#include "library/types/geometry/dir.h"

namespace game {

namespace {

// `isNews`: the player has never seen this combination.
void TellOfPair(const CombinationData& row, const ChipModel& model, const ChipModel& partner, bool isNews) {
    constexpr int32_t NOTICE_DELAY = 10;
    AppData& apdat = AppData::GetInstance();
    const int32_t event = row.IsGood() ? EventData::ID_AFFINITY_UP : EventData::ID_AFFINITY_DOWN;
    // A new good pair gets a popup even if its event has run before. The others, bad ones
    // included, only try the event, and only while it has not run.
    const bool is_notice = isNews && row.IsGood();
    if (!is_notice && apdat.CheckAlreadyEvent(event)) return;

    const std::string names = model.name_ + "\t" + partner.name_;
    if (is_notice) {
        library::Deref(apdat.popup_)
            .Add(library::Language::LT("<co=60,100,200><0></co>と<co=60,100,200><1></co>の相性アップ!!", names),
                 framework::VfDataPack::From(&Character::Advisor()), nullptr, {}, {}, NOTICE_DELAY);
    }
    apdat.TryExecEvent(event, names);
}

void ShowAffinity(Building& b, int32_t landValueChange) {
    constexpr int32_t UP_TICKS = 30, DOWN_TICKS = 35;
    if (landValueChange < 0) b.SetFukidashi(Fukidashi::AFFINITY_DOWN, DOWN_TICKS, 0);
    // A fall has had its balloon by now and makes no sound; no change shows nothing.
    if (landValueChange <= 0) return;
    b.SetFukidashi(Fukidashi::AFFINITY_UP, UP_TICKS, 0);
    AppData::GetInstance().PlaySe(R::Sound::SE_PYUIPYUI_AM);
}

int32_t Opposite(int32_t dir) { return (dir + 2) % library::Dir::END; }

bool HasRoadBehind(const Building& gate) {
    const library::Location middle = gate.GetFootprint().Center();
    // Only the one cell next to the middle is asked, against the way the gate faces. Null counts
    // as no road.
    const MapChip* const behind =
        gate.Map()->GetMapChipFromLocation(middle + library::Dir::GetCellOffset(Opposite(gate.GetRotation())));
    return behind && behind->Check(ChipModel::FLAG_ROAD);
}

bool CanBeEntered(const Building& b) {
    const GameMap& map = *b.Map();
    const library::Rect site = b.GetFootprint();
    bool found = false;
    map.ForEachChip(site, [&](const MapChip& own) {
        // Cells between the first row and column and the anchor border only on the building
        // itself. With columns and rows 4 to 6 and the anchor at 6, 6, only the cell 5, 5 is
        // skipped.
        const bool is_inner = own.Xi() > site.X && own.Xi() < b.xi_ && own.Yi() > site.Y && own.Yi() < b.yi_;
        for (int32_t dir = 0; dir < library::Dir::END && !found && !is_inner; ++dir) {
            const library::Location at = library::Location(own.Xi(), own.Yi()) + library::Dir::GetCellOffset(dir);
            const MapChip* const next = map.CheckLot(at.Xi, at.Yi) ? map.GetMapChipFromLocation(at) : nullptr;
            // The neighbour must be open towards the building, hence the opposite direction, and
            // what stands on it must let people pass. One such cell is enough.
            found = next && next->CheckRoute(Opposite(dir)) && next->Core() && next->Core()->Passing();
        }
    });
    return found;
}

}  // namespace

void Building::UpdateCombinations() {
    const ChipModel& model = *Model();
    if (!model.Check(ChipModel::FLAG_VISIT) || !model.IsBuildEnable() || model.combinations_.empty()) return;
    GameMap& map = *Map();
    const bool is_shown = !map.IsUpdating;
    // Read while the old combinations still stand; the balloon at the end shows the difference.
    const int32_t value_before = is_shown ? GetLandValue() : 0;

    combinations_.assign(CombinationData::data().size(), 0);
    const std::vector<int32_t>& around = GetAroundChips(AROUND_RANGE);
    for (const ChipModel::Combination& part : model.combinations_) {
        const CombinationData& row = CombinationData::Get(part.id);
        // The flag chooses which of the row's two lists holds the partners.
        const IntList& partners = part.around ? row.facilities_ : row.aroundFacility_;
        // One partner is enough, and more of them count no further.
        const auto partner = std::ranges::find_if(partners, [&](int32_t id) { return library::At(around, id) > 0; });
        if (partner == partners.end()) continue;
        library::At(combinations_, row.id_) = 1;
        // Counted over the buildings of the map, and only upwards here: a second call for the same
        // building counts it again unless the map's counts were cleared in between.
        const bool is_first = ++library::At(map.combinations_, row.id_) == 1;
        // A loaded map finds the combinations anew that the player already knows.
        const bool is_news = is_first && row.state_ == CombinationData::STATE_UNFINDED && map.IsSetuped;
        TellOfPair(row, model, ChipModel::Get(*partner), is_news);
    }
    if (is_shown && map.IsSetuped) ShowAffinity(*this, GetLandValue() - value_before);
}

// List and bits describe the same streets and have to be emptied together.
void Building::ResetSpecailtyTowns() {
    specialtyTowns_.clear();
    specialtyTownBits_ = 0;
}

void Building::RegistSpecialtyTown(int32_t id) {
    // A street entered twice would raise the charge and the land value twice.
    if (std::ranges::find(specialtyTowns_, id) != specialtyTowns_.end()) return;
    specialtyTowns_.push_back(id);
    // The mask keeps the shift inside 32 bits: id 5 sets bit 5, id 33 sets bit 1.
    specialtyTownBits_ |= 1U << (id & 31);
}

bool Building::RoadCheck() {
    constexpr int32_t BALLOON_TICKS = 60, NO_BALLOON = -1;
    // A building under work is not judged, and its balloon stays as it is.
    if (IsWorking()) return true;
    const bool has_road = Check(ChipModel::FLAG_GATE) ? HasRoadBehind(*this) : CanBeEntered(*this);
    // Once there is a road, only this warning is taken down; another balloon is left alone.
    if (!has_road) SetFukidashi(Fukidashi::MICHIGANAI, BALLOON_TICKS, 0);
    else if (GetFukidashiId() == Fukidashi::MICHIGANAI) SetFukidashi(NO_BALLOON, 0, 0);
    return has_road;
}

}  // namespace game
