// A chip model as the tile map knows and draws it.
#include "game/data/chip_model.h"

#include "framework/map/model_core.h"
#include "game/resources/r.h"
#include "game/state/app_data.h"
#include "game/town/map/game_map.h"
#include "library/graphics/graphics.h"

namespace game {

using framework::ModelCore;
using library::Graphics;

namespace {

constexpr int32_t TEXID_LAMP = -20;  // a piece of a frame that only marks where a lamp hangs

// Set numbers run through both packages: the first SEASONAL_SETS are in chip, the next in
// seasonChip. So SEASONAL_SETS + 3 is set 3 of seasonChip, and GetSeb takes the remainder to get
// that 3.
const Resource::Package& GetPackageOfSet(int32_t seb) {
    return seb / ChipModel::SEASONAL_SETS == 1 ? Resource::seasonChip : Resource::chip;
}

}  // namespace

// The cast relies on MakeCore, which gives each core a ChipModel; a core built around another kind
// of IChipModel must not come here.
ChipModel* ChipModel::FromCore(const ModelCore* core) {
    return core ? static_cast<ChipModel*>(&core->ChipModel()) : nullptr;
}

// The id doubles as the index in the MAPFOLDER list, so cores have to stand in id order. Past the
// end the answer is null, hence the tests before each use below.
ModelCore* ChipModel::Core() const {
    const ModelCore::List& cores = ModelCore::Data(MAPFOLDER);
    return id_ < std::ssize(cores) ? cores[id_].get() : nullptr;
}

const framework::ChipStructure* ChipModel::Structure() const { return Core() ? Core()->Structure() : nullptr; }

// ID_ROAD stands for the road model the town has now, looked up at each call.
int32_t ChipModel::Ground() const { return ground_ == ID_ROAD ? AppData::GetInstance().GetRoadModelId() : ground_; }

library::Size ChipModel::GetSize(int32_t frame) const { return Core() ? Core()->GetSize(frame) : library::Size(); }

// Fits the whole footprint into maxWidth. The outermost cells give the span and 2 * STEP_X adds
// the width of one cell: for a 1×1 model both are cell (0, 0), so the scale is maxWidth / (2 *
// STEP_X).
float ChipModel::GetScale(int32_t maxWidth) const {
    const GameMap& map = AppData::GetInstance().Map();
    const library::Size size = GetSize(frame_);
    const int32_t left = map.GetCellPosition(1 - size.Width, 0).X, right = map.GetCellPosition(0, 1 - size.Height).X;
    return static_cast<float>(maxWidth) / static_cast<float>(right + 2 * GameMap::STEP_X - left);
}

bool ChipModel::HasSet(int32_t seb) {
    const Resource::Package& package = GetPackageOfSet(seb);
    // The package is tested first because the last test reads through it; −1, which means no set,
    // gives false.
    return package && seb >= 0 && seb < 2 * SEASONAL_SETS && seb % SEASONAL_SETS < std::ssize(package->seb);
}

library::ResourceManager* ChipModel::GetResource(int32_t seb) {
    return seb == -1 ? nullptr : GetPackageOfSet(seb).get();
}

library::Seb* ChipModel::GetSeb() const {
    return seb_ == -1 ? nullptr : &Resource::GetSeb(GetPackageOfSet(seb_), seb_ % SEASONAL_SETS);
}

// Results are kept per frame, empty ones too, so a later change of seb_ does not alter a frame
// already asked for.
const std::vector<library::Point>& ChipModel::GetLampPoint(int32_t frame) const {
    if (const auto known = lampTable_.find(frame); known != lampTable_.end()) return known->second;
    std::vector<library::Point> lamps;
    if (const library::Seb* const seb = GetSeb()) {
        const int32_t shift = library::Seb::IsFlipFrame(frame) ? GameMap::SIZE_W : 0;
        for (const library::Sprite& piece : seb->GetSprites(frame)) {
            if (piece.TexId == TEXID_LAMP) lamps.emplace_back(piece.X + shift, piece.Y);
        }
    }
    return lampTable_[frame] = std::move(lamps);
}

std::shared_ptr<ModelCore> ChipModel::MakeCore() {
    using Flags = ModelCore::Flags;
    const auto rotation = rotation_ ? std::optional(*rotation_) : std::nullopt;
    const auto core = std::make_shared<ModelCore>(MAPFOLDER, *this, 0, seb_, IntList{frame_},
                                                  library::Size(sizeWidth_, sizeHeight_), spaces_, rotation);
    core->SetRoute(moveGroups_, moveCostOK_, moveCostNG_);
    core->SetEditor(frame_, random_, 1);
    core->SetFlag(Flags::Building, Check(FLAG_BUILDING));
    core->SetFlag(Flags::Destructible, Check(FLAG_DESTRUCT));
    core->SetFlag(Flags::Lowest, Check(FLAG_LOWEST));
    core->SetFlag(Flags::Underlayer, Check(FLAG_UNDER_LAYER));
    // The model's flags say what it has, the core's what it lacks, hence the negation here and for
    // dynamics.
    core->SetFlag(Flags::NonStatics, !Check(FLAG_STATICS));
    core->SetFlag(Flags::NonDynamics, !Check(FLAG_DYNAMICS));
    core->SetBuildInfo(buildTime_, false);
    return core;
}

void ChipModel::Draw(Graphics& g, int32_t x, int32_t y, int32_t h, int32_t frame, framework::VfMap* map, int32_t anchor,
                     IChipModel* ground) {
    // A ground given by the caller wins. The model's own is used only with FLAG_DRAW_GROUND set
    // and no local matrix on g; otherwise below stays null.
    if (!ground && Check(FLAG_DRAW_GROUND) && !g.CheckLocalMatrix()) ground = FromId(Ground());
    const ModelCore* const below = ground ? ModelCore::GetCore(ground) : nullptr;
    if (Core()) Core()->Draw(g, {x, y, h}, frame, library::Deref(map), anchor, below, true);
}

void ChipModel::Render(Graphics& g, int32_t x, int32_t y, int32_t h, int32_t frame, framework::VfMap* map) {
    Render(g, x, y, h, frame, map, false);
}

void ChipModel::Render(Graphics& g, int32_t x, int32_t y, int32_t h, int32_t frame, framework::VfMap* map,
                       bool renderObjects) const {
    if (const ModelCore* core = Core()) core->Render(g, {x, y, h}, frame, library::Deref(map), renderObjects);
}

// Like the other drawing calls, it does nothing while the model has no core.
void ChipModel::Render(Graphics& g, const framework::VfMapChip& mc, int32_t h, int32_t frame) const {
    if (const ModelCore* core = Core()) core->Render(g, mc, h, frame, {}, false);
}

void ChipModel::RenderShading(Graphics& g, const framework::VfMapChip& mc, int32_t h, int32_t frame,
                              framework::ShadeStyles shadeStyle, int32_t emissiveColor, library::Point offset) const {
    if (const ModelCore* core = Core()) core->RenderShading(g, mc, h, frame, shadeStyle, emissiveColor, offset, false);
}

void ChipModel::DrawShading(Graphics& g, const framework::VfMapChip& mc, int32_t h, int32_t frame,
                            framework::ShadeStyles shadeStyle, int32_t emissiveColor) const {
    if (const ModelCore* core = Core()) core->DrawShading(g, mc, h, frame, shadeStyle, emissiveColor);
}

}  // namespace game
