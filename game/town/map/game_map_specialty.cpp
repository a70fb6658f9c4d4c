// Specialty streets. One forms where all its models touch one building or cell of the town, and everything that
// touches one of those members stands on it.
#include <algorithm>
#include <cstdlib>
#include <functional>

#include "framework/world/world_component.h"
#include "game/data/chip_model.h"
#include "game/data/event_data.h"
#include "game/data/specialty_town_data.h"
#include "game/shared/fukidashi.h"
#include "game/state/app_data.h"
#include "game/town/effects/my_effect.h"
#include "game/town/map/game_map.h"

namespace game {

namespace {

// Looks for complete streets around one place at a time and enters them in the buildings nearby.
// It only adds, so the old entries have to be wiped before the first call.
class StreetFinder {
public:
    explicit StreetFinder(GameMap& map) : map_(map) {}

    // The chip need not belong to the street itself: it is enough that all the models lie on it or
    // in the ring around it. The same street is often found again from a neighbouring place, so
    // entering it twice must do no harm.
    void LookAround(const MapChip& chip) {
        const library::Rect around = GameMap::WithRing(chip.GetFootprint());
        ListMembers(around);
        if (members_.empty()) return;
        for (SpecialtyTownData* const street : SpecialtyTownData::data()) {
            if (!IsComplete(*street)) continue;
            // Each member passes the street on to its own neighbours, so it reaches buildings that
            // lie outside the ring searched here.
            map_.ForEachChip(around, [&](const MapChip& member) {
                if (!member.IsConstructing() && CountIn(*street, member.ModelId()) > 0) Apply(*street, member);
            });
        }
    }

private:
    void ListMembers(const library::Rect& around) {
        members_.clear();
        map_.ForEachChip(around, [this](const MapChip& chip) {
            const ChipModel* const model = chip.Model();
            if (!model || model->relativeSpecialtyTowns_.empty()) return;
            // One entry for each cell, not for each building: a member two cells large within the
            // ring is listed twice and can fill both places of a street that names its model
            // twice.
            if (map_.CheckLot(chip.Xi(), chip.Yi()) && !chip.IsConstructing()) members_.push_back(model->id_);
        });
    }

    static int32_t CountIn(const SpecialtyTownData& street, int32_t modelId) {
        int32_t count = 0;
        for (int32_t k = 0; k < std::ssize(street.combination_); ++k) count += street.GetCombinationModel(k) == modelId;
        return count;
    }

    // A model that the street names twice needs two cells.
    bool IsComplete(const SpecialtyTownData& street) const {
        // For a street of models 7, 7 and 9, the list 7, 9 fails because one cell is fewer than
        // the two named, while 7, 9, 7 passes.
        for (int32_t k = 0; k < std::ssize(street.combination_); ++k) {
            const int32_t model = street.GetCombinationModel(k);
            const auto cells = std::ranges::count(members_, model);
            if (cells == 0 || cells < CountIn(street, model)) return false;
        }
        // The loop finds nothing missing in a street without models, which would then form
        // everywhere.
        return !street.combination_.empty();
    }

    // The ring takes in the member itself, so it stands on its own street too. Buildings under
    // construction are left out and join at a later update.
    void Apply(SpecialtyTownData& street, const MapChip& member) {
        map_.ForEachChip(GameMap::WithRing(member.GetFootprint()), [&](const MapChip& chip) {
            if (chip.Building() && !chip.IsConstructing()) chip.Building()->RegistSpecialtyTown(street.id_);
        });
        if (street.state_ == SpecialtyTownData::STATE_UNFINDED) street.ChangeState(SpecialtyTownData::STATE_FINDED);
        // The flag is set and its old value read in one step, so a street is announced for the
        // first member found and not again, however many others follow in this pass or a later
        // one.
        if (!std::exchange(street.appeard_, true)) Announce(street, member);
    }

    void Announce(const SpecialtyTownData& street, const MapChip& member) const {
        constexpr int32_t PAN_FRAMES = 6;
        const library::PointF center = member.GetCenter();
        if (map_.World) map_.World->Camera.SetTrackPoint(center.X, center.Y, PAN_FRAMES, 0);
        AppData& apdat = AppData::GetInstance();
        // Asked before the event is run, so the answer is about earlier streets and not this one.
        const bool is_first = !apdat.CheckAlreadyEvent(EventData::ID_SPECIALITY_APPEAR);
        apdat.ExecEvent(EventData::ID_SPECIALITY_APPEAR, street.name_, {is_first});
    }

    GameMap& map_;
    std::vector<int32_t> members_;  // a model id for each cell
};

// Its buildings stand side by side. From the foremost on, each balloon rises above those in its way.
void ShowNewStreet(std::vector<Building*> members) {
    constexpr int32_t BALLOON_TICKS = 40, BALLOON_WIDTH = 58, BALLOON_HEIGHT = 15;
    const auto get_place = [](const Building* b) {
        const library::Point place(b->GetFukidashiPosition());
        return library::Point(place.X, place.Y - place.H);
    };
    // Larger Y is nearer the front, so the foremost balloons are placed first and keep their spot.
    // Those further back give way upwards.
    std::ranges::stable_sort(members, std::greater(), [&](const Building* b) { return get_place(b).Y; });
    std::vector<library::Point> taken;
    for (Building* const b : members) {
        library::Point place = get_place(b);
        const auto find_in_way = [&] {
            return std::ranges::find_if(taken, [&](const library::Point& other) {
                return std::abs(other.X - place.X) < BALLOON_WIDTH && std::abs(other.Y - place.Y) < BALLOON_HEIGHT;
            });
        };
        // Each move ends exactly 15 above the balloon in the way, which no longer counts as
        // touching, and always goes up, so the loop comes to an end. With balloons at 100 and 80,
        // one at 95 goes to 85, meets the second and ends at 65.
        for (auto other = find_in_way(); other != taken.end(); other = find_in_way())
            place.Y = other->Y - BALLOON_HEIGHT;
        taken.push_back(place);
        // The third number is how far the balloon was lifted from its usual place: 95 - 65 = 30 in
        // that case, 0 for one that was free.
        b->SetFukidashi(library::Point(0, 0, get_place(b).Y - place.Y), Fukidashi::SPECIALTY_TOWN, BALLOON_TICKS, 0);
        MyEffect::AddSpecialty(*b);
    }
}

}  // namespace

// Works all streets out afresh and compares with the state before, so that balloons rise only
// where something was gained.
void GameMap::UpdateSpecialtyTowns() {
    std::vector<std::pair<Building*, uint32_t>> before;
    before.reserve(buildings_.size());
    // All buildings are wiped before the search begins, because a find also enters the street in
    // neighbours. Wiping one by one during the search would lose what an earlier place had given
    // them.
    for (Building* const b : AllBuildings()) {
        before.emplace_back(b, b->specialtyTownBits_);
        b->ResetSpecailtyTowns();
    }

    StreetFinder finder(*this);
    ForEachChip(Lot.Range(), [&](const MapChip& chip) {
        if (!CheckLot(chip.Xi(), chip.Yi())) return;
        const Building* const b = chip.Building();  // all its cells would find the same
        // A building is searched from its first cell alone, an empty cell from itself.
        if (!b || b->mapchips_.front().front() == &chip) finder.LookAround(chip);
    });

    std::vector<Building*> joined;
    for (const auto& [b, bits] : before) {
        const bool is_marked = b->IsFrequented() || b->ModelId() == ChipModel::ID_PARK;
        // Keeps the bits that are set now and were not before: from 01 to 11 leaves 10 and the
        // building joins, from 11 to 01 leaves nothing.
        if ((b->specialtyTownBits_ & ~bits) != 0 && is_marked) joined.push_back(b);
    }
    // Without a world the streets still count; only the balloons are left out.
    if (World) ShowNewStreet(std::move(joined));
}

}  // namespace game
