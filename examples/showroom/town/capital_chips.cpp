/*
 * Reads a table of chip models, turns each row into a model the map can draw, and finds the
 * pictures for it. The constructor loads the common pictures and the first season, fills the
 * static table of rows, and then has the cores made from them. When a core needs its pictures, its
 * row asks the one living CapitalChips through a pointer of this file. That object chooses between
 * the common package and that of the current season, so a change of season needs no change to the
 * rows.
 */
#include "examples/showroom/town/capital_chips.h"

#include <algorithm>
#include <sstream>

#include "framework/core/data/i_chip_model.h"
#include "framework/map/model_core.h"
#include "library/io/storage/asset_reader.h"
#include "library/media/resource_manager.h"

namespace showroom {

using framework::BaseData;
using framework::ChipRotation;
using framework::DataFormat;
using framework::IChipModel;
using framework::ModelCore;
using framework::VfMap;
using library::Deref;
using library::Graphics;
using library::ResourceManager;

namespace {

constexpr char TABLE[] = "showroom/chips.txt";
// Sets from 1000 on are taken from the season's package, so the avenue's 1041 changes with the
// seasons.
constexpr int32_t FIRST_SEASONAL_SET = 1000, PAVED_ROAD_SET = 1041;

const CapitalChips* the_chips = nullptr;

class ChipRow : public BaseData<ChipRow, IChipModel> {
public:
    static const DataFormat& GetFormat() {
        static const DataFormat format{{"ChipRow", {}}, ""};
        return format;
    }

    void Read(std::istream& line) {
        line >> set_ >> width_ >> height_ >> building_ >> space_;
        for (int32_t& frame : rotation_.Frames) line >> frame;
        // One check at the end is enough: once a read fails, the stream stays failed and so do all
        // reads after it. The two flags must be written as 0 or 1, as other numbers fail too.
        if (!(line >> rotation_.Priority)) throw library::FormatError(std::string(TABLE) + " is damaged");
        // Overrides the set that the table gives for the avenue.
        if (id_ == CapitalChips::AVENUE) set_ = PAVED_ROAD_SET;
    }

    std::shared_ptr<ModelCore> MakeCore() override {
        const auto core = std::make_shared<ModelCore>(
            CapitalChips::FOLDER, *this, 0, set_, std::vector{0}, library::Size(width_, height_),
            space_ ? std::vector{-1} : std::vector<int32_t>(),
            rotation_.Priority == -1 ? std::nullopt : std::optional(rotation_));
        core->SetRoute({}, GetStepCost(), 1000);
        core->SetFlag(ModelCore::Flags::Underlayer, std::ranges::count(CapitalChips::FLAT, id_) > 0);
        core->SetFlag(building_ ? ModelCore::Flags::Building : ModelCore::Flags::NonDynamics, true);
        core->SetBuildInfo(building_ ? 20 : 0, false);
        return core;
    }

    ResourceManager* GetResource(int32_t seb) override { return Deref(the_chips).GetPackage(seb); }
    void Draw(Graphics& g, int32_t x, int32_t y, int32_t h, int32_t frame, VfMap* map, int32_t anchor,
              IChipModel* ground) override {
        Deref(ModelCore::GetCore(this)).Draw(g, {x, y, h}, frame, *map, anchor, ModelCore::GetCore(ground), true);
    }
    void Render(Graphics& g, int32_t x, int32_t y, int32_t h, int32_t frame, VfMap* map) override {
        Deref(ModelCore::GetCore(this)).Render(g, {x, y, h}, frame, *map, false);
    }

private:
    int32_t GetStepCost() const {
        if (id_ == CapitalChips::ROAD || id_ == CapitalChips::AVENUE || id_ == CapitalChips::BRIDGE) return 10;
        // Roads, avenues and bridges cost 10 a step, other things that are no building 30, a
        // building with space 60 and one without 100.
        return !building_ ? 30 : space_ ? 60 : 100;
    }

    int32_t set_ = -1, width_ = 1, height_ = 1;
    bool building_ = false, space_ = false;
    ChipRotation rotation_;
};

}  // namespace

CapitalChips::CapitalChips() : chips_(ResourceManager::Create()) {
    chips_->Load("chip");
    LoadSeason();
    const std::optional<std::vector<uint8_t>> table = library::AssetReader::GetData(TABLE);
    if (!table) throw library::IoError(std::string(TABLE) + " is missing");
    std::istringstream lines(std::string(table->begin(), table->end()));
    // Ends at the first thing that is not a number, which is normally the end of the text. The id
    // is read here and the rest of the row by Read.
    for (int32_t id; lines >> id;) {
        ChipRow& row = ChipRow::Add(id);
        row.id_ = id;
        row.Read(lines);
    }
    // Must be set before LoadAll, since the rows reach their pictures only through this pointer.
    the_chips = this;
    ModelCore::LoadAll(ChipRow::Table());
}

CapitalChips::~CapitalChips() {
    // Taken down in reverse: the cores were made from the rows, so they go before the rows, and
    // the pointer that the rows use goes last.
    ModelCore::Unload(FOLDER);
    ChipRow::Table().Clear();
    the_chips = nullptr;
}

void CapitalChips::NextSeason() {
    season_ = (season_ + 1) % seasons_.size();
    LoadSeason();
}

void CapitalChips::LoadSeason() {
    // A season is loaded the first time it comes and then kept, so the second year loads nothing.
    if (seasons_[season_]) return;
    seasons_[season_] = ResourceManager::Create("img" + std::to_string(season_));
    seasons_[season_]->Load("season_chip");
}

ResourceManager* CapitalChips::GetPackage(int32_t set) const {
    // A seasonal set gives another package after NextSeason, so the pointer should be asked for
    // anew and not kept. Negative numbers mean no pictures.
    return set < 0 ? nullptr : set < FIRST_SEASONAL_SET ? chips_.get() : seasons_[season_].get();
}

}  // namespace showroom
