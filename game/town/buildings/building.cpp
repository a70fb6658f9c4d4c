// A building's name, the moments of its life and its save.
#include "game/town/buildings/building.h"

#include <algorithm>

#include "framework/world/world_component.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/combination_data.h"
#include "game/data/event_data.h"
#include "game/data/item_data.h"
#include "game/data/specialty_town_data.h"
#include "game/people/human.h"
#include "game/resources/r.h"
#include "game/shared/fukidashi.h"
#include "game/state/app_data.h"
#include "game/town/map/game_map.h"
#include "game/town/save_versions.h"
#include "library/io/streams/stream_util.h"
#include "library/io/string_util.h"
#include "library/language/language.h"
#include "library/media/seb.h"
#include "library/types/scope_exit.h"

namespace game {

using library::Deref;
using library::Language;
using library::StreamUtil;

namespace {

constexpr int32_t ROAD_CHECK_SOON = 50;  // ticks; the play screen counts S::RoadCheck
constexpr int32_t NO_TIPS = -1;          // in a save, in place of their count

// With five households the settlers stop coming, until the story has asked for the town hall.
void StopImmigrationIfCrowded(const GameMap& map) {
    // Once the palace event has happened the stop is not set here again, however many houses
    // follow.
    if (!map.World || S::ImmigrantStop != 0 || AppData::GetInstance().CheckAlreadyEvent(EventData::ID_PALACE_INTRO)) {
        return;
    }
    // Counts residents, not houses: each must have immigrated and have a home that is no longer
    // under construction.
    const auto housed = std::ranges::count_if(map.World->GetObjects<Human>(), [](const Human* h) {
        return h->type_ == Human::TYPE_RESIDENTS && Deref(h->GetCharacter()).state_ == Character::STATE_IMMIGRATED &&
               h->home_ && !h->home_->IsConstructing();
    });
    if (housed >= AppData::PALACE_POPULATION) S::ImmigrantStop = 1;
}

void TellStoryOf(const Building& finished) {
    const ChipModel& model = *finished.Model();
    AppData& apdat = AppData::GetInstance();
    if (model.Check(ChipModel::FLAG_INN)) apdat.TryExecEvent(EventData::ID_INN_FINISHED);
    if (model.id_ == ChipModel::ID_HOUSE1) StopImmigrationIfCrowded(*finished.Map());
    if (model.id_ == ChipModel::ID_TOWN_HALL) {
        apdat.TryExecEvent(EventData::ID_PALACE_COMPLETED, model.name_);
        if (S::TownGrade < 1) S::TownGradeReserve = 1;  // one that rises from its ruins changes nothing
    }
}

// A gate in the right wall has frames of its own for its doors, as many further on as its own frame is.
void TurnGateObjects(Building& gate) {
    if (gate.frame_ != Building::TURNED_GATE_FRAME || gate.Objects.empty()) return;
    framework::ChipObject& doors = gate.Objects.front();
    // Counted from the initial frame and not the current one, so that repeated calls do not add
    // up: OnBuildEnd and ReplaceEnd both come here.
    doors.Frame = doors.InitialFrame() + gate.frame_;
}

// OnSerialize and OnDeserialize both ask this whether the visitor fields are in the stream, so the
// answer has to be the same at saving and at loading, or everything behind those fields is read
// from the wrong place.
bool HasVisitorRecord(const ChipModel* model) {
    return model && model->Check(ChipModel::FLAG_VISIT) && model->IsBuildEnable();
}

}  // namespace

GameMap* Building::Map() const { return static_cast<GameMap*>(VfBuilding::Map()); }
MapChip* Building::Mapchip() const { return static_cast<MapChip*>(VfBuilding::Mapchip()); }
ChipModel* Building::Model() const { return ChipModel::FromCore(core_); }

bool Building::IsFrequented() const {
    return Check(ChipModel::FLAG_HOUSE | ChipModel::FLAG_INN | ChipModel::FLAG_WORKSHOP | ChipModel::FLAG_VISIT);
}

// Searches the humans of the world at each call and returns the first worker whose building is
// this one, or null if there is none. The map must have a world.
Human* Building::GetStaff() const {
    for (Human* const h : Deref(Map()->World).GetObjects<Human>()) {
        if (h->type_ == Human::TYPE_WORKER && h->GetBuilding() == this) return h;
    }
    return nullptr;
}

// --- Its name -----------------------------------------------------------------------------------------------

std::string Building::GetName() const {
    const ChipModel& model = Deref(Model());
    // A given name goes first. A garden without one returns the empty string and does not fall
    // back on its number.
    if (!name_.empty() || model.Check(ChipModel::FLAG_GARDEN)) return name_;
    if (!Language::Japanese() || model.namingFormat_.empty()) return Language::LT("その<0>", number_);
    return library::StringUtil::Replace(model.namingFormat_, std::to_string(number_));
}

std::string Building::GetModelName() const {
    if (!name_.empty()) return name_;
    const ChipModel& model = Deref(Model());
    // Gardens, gates, the town hall and models in build category -1 go by the bare model name.
    // Others get GetName() behind it, which yields the numbered form because name_ is empty here.
    const bool is_numbered = !model.Check(ChipModel::FLAG_GARDEN | ChipModel::FLAG_GATE) &&
                             model.id_ != ChipModel::ID_TOWN_HALL && model.buildCategory_ != -1;
    return is_numbered ? Language::LT(model.name_) + " " + GetName() : model.name_;
}

// --- Its life -----------------------------------------------------------------------------------------------

// One that is only turned keeps its behaviour: an inn its guests, a house its resident.
bool Building::SetModelId(int32_t id, int32_t frame) {
    // Taken before the base call, while ModelId() still gives the old model and extension_ is
    // still the old behaviour.
    const auto kept = id == ModelId() ? extension_ : nullptr;
    if (!VfBuilding::SetModelId(id, frame)) return false;
    if (kept) extension_ = kept;
    // One entry per row of the combination table. A mere turn clears them as well. OnDeserialize
    // fills them by row without resizing, so it relies on this size.
    if (Check(ChipModel::FLAG_VISIT)) combinations_.assign(CombinationData::data().size(), 0);
    if (!Map()->IsUpdating) Map()->Redraw();
    return true;
}

void Building::OnBuildEnd() {
    constexpr int32_t BALLOON_TICKS = 20;
    ChipModel* const model = Model();
    if (!model) return;
    life_ = GetLifeMax();
    if (model->Check(ChipModel::FLAG_ROAD_CHECK)) S::RoadCheck = ROAD_CHECK_SOON;
    if (model->Check(ChipModel::FLAG_GATE)) TurnGateObjects(*this);
    TellStoryOf(*this);
    // While the map is updating, life, road check, gate doors and story are still dealt with, but
    // combinations, balloon, sound and the model's finished mark are not.
    if (Map()->IsUpdating) return;

    // The change that follows looks at combinations too, but only here do new neighbours say what they have gained.
    Map()->UpdateAroundCombination();
    if (model->buildPrice_ > 0) showBuildEnd_ = 0;
    if (model->buildTime_ > 0) {
        SetFukidashi(Fukidashi::KANRYOU, BALLOON_TICKS, 0);
        AppData::GetInstance().PlaySe(R::Sound::SE_ATTACK01_MF);
    }
    // Set on the model, so it holds for every building of this kind.
    model->buildFinished_ = true;
}

void Building::ReplaceEnd() {
    ResetObjects();
    // After the reset, so that the turned frame is the last one the doors get.
    if (Check(ChipModel::FLAG_GATE)) TurnGateObjects(*this);
    carpenter_.reset();
}

void Building::ResetChipObjects() {
    for (framework::ChipObject& object : Objects) object.Reset();
}

void Building::OnDestructEnd() { Map()->RemoveBuilding(this); }

// --- Its picture --------------------------------------------------------------------------------------------

bool Building::IsDynamicRender() const { return VfBuilding::IsDynamicRender() || IsUpgrading(); }

library::PointF Building::GetFukidashiPosition() const {
    return VfBuilding::GetFukidashiPosition() + library::PointF(0, 0, Check(ChipModel::FLAG_LOWEST) ? 15 : 20);
}

// The bun shop and the soba shop put their dish on the counter while the seller hands it over.
bool Building::OnRenderObject(library::Graphics& g, library::Point pos, library::Seb& /*seb*/, int32_t frame,
                              RenderObjectData& /*data*/) {
    constexpr int32_t HANDING_OVER = 2, ON_COUNTER = 2;
    const int32_t id = ModelId();
    // Returns true on every path; the dish is only an extra, drawn at frame 2 of these two shops.
    if (frame != HANDING_OVER || (id != ChipModel::ID_MANJU && id != ChipModel::ID_SOBA)) return true;

    library::Seb& dish = id == ChipModel::ID_MANJU ? R::Gadget::Plate2() : R::Gadget::Food();
    // The picture of the model's gadget stands in for the dish sprite's texture. CustomImages is
    // shared, so it is cleared on leaving, or the replacement would outlast this drawing.
    R::Gadget::CustomImages().Set(dish.GetSprite(0, 0).TexId, R::Gadget::GetImage(Model()->gadget_));
    const library::ScopeExit restore([] { R::Gadget::CustomImages().Clear(); });
    // Mirrored in a turned shop: an offset of 2 from the left becomes SIZE_W - 2.
    dish.Render(g, pos + library::Point(IsTurned() ? GameMap::SIZE_W - ON_COUNTER : ON_COUNTER, 10, 8), 0);
    return true;
}

// --- Its save -----------------------------------------------------------------------------------------------

void Building::OnSerialize(library::OutputStream& stream) {
    const auto write = [&](std::initializer_list<int32_t> numbers) {
        for (const int32_t number : numbers) StreamUtil::WriteInt(stream, number);
    };
    write({number_});
    if (HasVisitorRecord(Model())) {
        StreamUtil::WriteLong(stream, lastVisitorId_);
        StreamUtil::WriteByte(stream, lastVisitorMonth_);
        // The length goes along because the table may have another number of rows when the save is
        // loaded.
        write({static_cast<int32_t>(combinations_.size())});
        for (const int8_t holds : combinations_) StreamUtil::WriteByte(stream, holds);
    }
    write({showBuildEnd_});
    StreamUtil::WriteBoolean(stream, initialBuild_);
    write({profit_, visitors_, lastMonthProfit_, thisMonthProfit_, static_cast<int32_t>(specialtyTowns_.size())});
    for (const int32_t street : specialtyTowns_) write({street});
    write({static_cast<int32_t>(specialtyTownBits_), life_, repair_, level_, exp_, statusUpCount_});
    StreamUtil::WriteBoolean(stream, upgradeNew_);
    // No list and an empty list are kept apart: -1 for the first, 0 for the second.
    write({massBuyWait_, tip_ ? static_cast<int32_t>(tip_->size()) : NO_TIPS});
    if (!tip_) return;
    for (const Tip& tip : *tip_) write({tip.itemId, tip.num});
}

// What names a row that the tables no longer have is dropped.
void Building::OnDeserialize(library::InputStream& stream) {
    const auto read = [&](std::initializer_list<int32_t*> numbers) {
        for (int32_t* const number : numbers) *number = StreamUtil::ReadInt(stream);
    };
    read({&number_});
    // The model has to be set before loading, for it decides whether these fields are read.
    if (HasVisitorRecord(Model())) {
        lastVisitorId_ = StreamUtil::ReadLong(stream);
        lastVisitorMonth_ = StreamUtil::ReadByte(stream);
        // Each byte is read even if its row is gone, which keeps the stream in step. Rows that the
        // save does not reach keep the entry they had.
        for (int32_t row = 0, rows = StreamUtil::ReadCount(stream, 1); row < rows; ++row) {
            const int8_t holds = StreamUtil::ReadByte(stream);
            if (CombinationData::FromId(row)) library::At(combinations_, row) = holds;
        }
    }
    read({&showBuildEnd_});
    initialBuild_ = StreamUtil::ReadBoolean(stream);
    read({&profit_, &visitors_});
    // Saves without the monthly profits go straight on to the street count, so reading them
    // regardless would swallow the numbers that follow.
    if (SaveHas(TownRecord::MonthlyProfits)) read({&lastMonthProfit_, &thisMonthProfit_});
    specialtyTowns_.resize(StreamUtil::CheckCount(stream, std::max(StreamUtil::ReadInt(stream), 0), 4));
    for (int32_t& street : specialtyTowns_) read({&street});
    // Removed only once the whole list is read, so that dropping a street does not shift the
    // stream.
    std::erase_if(specialtyTowns_, [](int32_t street) { return !SpecialtyTownData::FromId(street); });
    specialtyTownBits_ = StreamUtil::ReadUnsignedInt(stream);
    read({&life_, &repair_, &level_, &exp_, &statusUpCount_});
    upgradeNew_ = StreamUtil::ReadBoolean(stream);
    read({&massBuyWait_});
    const int32_t tips = StreamUtil::ReadInt(stream);
    if (tips == NO_TIPS) return;
    // Each tip takes 8 bytes, two ints. emplace makes the list present even for a count of 0.
    for (Tip& tip : tip_.emplace(StreamUtil::CheckCount(stream, tips, 8))) read({&tip.itemId, &tip.num});
    // A list that loses all its tips here stays present, so it is next saved with a count of 0 and
    // not as NO_TIPS.
    std::erase_if(*tip_, [](const Tip& tip) { return !ItemData::FromId(tip.itemId); });
}

}  // namespace game
