/*
 * Holds what the map needs to know of each chip model and answers questions about its frames.
 * LoadAll lets every row of a table make its core and puts the list in place of the folder's old
 * one; the constructor registers the core under its row, where GetCore finds it. Names, ids and
 * resources are still asked of the row, so the row must outlive the core's use. Structures are
 * looked up by the model's id in a list of the same folder, and the node getters all go through
 * GetFrameSet.
 */
#include "framework/map/model_core.h"

#include <algorithm>
#include <unordered_map>

#include "framework/core/data/i_chip_model.h"
#include "framework/map/folder_lists.h"
#include "framework/map/merge_chip_set.h"
#include "framework/mapobjects/vf_building_extension.h"
#include "library/io/log.h"
#include "library/media/resource_manager.h"

namespace framework {

using library::At;
using library::Seb;

namespace {

// The number of a set modulo this is its place within its package: 2005 is place 5. The row finds
// the package from the whole number.
constexpr int32_t SETS_PER_PACKAGE = 1000;

// What the cores of all folders share. by_row owns nothing; constructor and destructor of
// ModelCore keep it in step.
struct Store {
    std::unordered_map<const IChipModel*, ModelCore*> by_row;
    ModelCore::List replaced;  // of tables that were loaded again; buildings and structures still point at them
};

Store& GetStore() {
    // It is not destroyed at exit, so a core that ends late still finds it in its destructor.
    static Store* const store = new Store;
    return *store;
}

}  // namespace

// --- The models of a folder -------------------------------------------------------------------------------

ModelCore::List& ModelCore::Data(std::string_view folder) { return GetFolderList<List>(folder); }

// Null for a row that has no core at present.
ModelCore* ModelCore::GetCore(const IChipModel* model) {
    const auto& by_row = GetStore().by_row;
    const auto found = by_row.find(model);
    return found == by_row.end() ? nullptr : found->second;
}

// The new list is built aside, and the folder's list is touched only when the whole table has
// proved to hold models.
void ModelCore::LoadAll(DataTable& table) {
    List cores;
    for (IBaseData* row : table.GetRows()) {
        auto* const model = dynamic_cast<IChipModel*>(row);
        // A single row of another type means that this is no table of models; the cores made so
        // far are dropped with the list.
        if (row && !model) return;
        // A null row keeps its place as a null core, so the places in the list are those of the
        // table.
        cores.push_back(model ? model->MakeCore() : nullptr);
    }
    const auto first = std::ranges::find_if(cores, [](const auto& core) { return core != nullptr; });
    // Without any core there is no folder to be known, and nothing is replaced.
    if (first == cores.end()) return;
    const std::string folder = (*first)->folder_;
    List& list = Data(folder);
    // Must come before the assignment below, which lets go of the old cores.
    std::ranges::copy_if(list, std::back_inserter(GetStore().replaced), [](auto& core) { return core != nullptr; });
    list = std::move(cores);
    // Comes last, when Data already gives the new cores.
    VfBuildingExtension::Bind(folder);
}

// Empties the lists but does not remove them, so the structures_ pointers of cores stay valid.
// Replaced cores of the folder go too, so nothing may use a plain pointer to one of them after
// this.
void ModelCore::Unload(std::string_view folder) {
    MergeChipSet::Data(folder).clear();
    ChipStructure::Data(folder).clear();
    Data(folder).clear();
    std::erase_if(GetStore().replaced, [&](const auto& core) { return core->folder_ == folder; });
}

// --- Made by its row --------------------------------------------------------------------------------------

ModelCore::ModelCore(std::string folder, IChipModel& chipModel, int32_t type, int32_t seb,
                     const std::vector<int32_t>& frames, const library::Size& size, std::vector<int32_t> spaces,
                     std::optional<ChipRotation> rotation)
    : folder_(std::move(folder)),
      type_(type),
      seb_(seb),
      frame_(frames.empty() ? 0 : frames[0]),
      rotation_(rotation),
      size_(size),
      chipModel_(&chipModel),
      structures_(&ChipStructure::Data(folder_)),
      spaceFrames_(std::move(spaces)) {
    // More than one cell in either direction makes a building, 2 × 1 as well.
    SetFlag(Flags::Building, size.Width > 1 || size.Height > 1);
    // A later core for the same row takes over the entry.
    GetStore().by_row[chipModel_] = this;
}

ModelCore::~ModelCore() {
    // The entry may already belong to a newer core of the same row; erasing it unasked would hide
    // that one from GetCore.
    if (GetCore(chipModel_) == this) GetStore().by_row.erase(chipModel_);
}

void ModelCore::SetRoute(std::vector<int32_t> groups, int32_t costOK, int32_t costNG) {
    moveGroups_ = std::move(groups);
    moveCostOK_ = costOK;
    moveCostNG_ = costNG;
}

void ModelCore::SetEditor(int32_t displayFrame, const std::vector<std::vector<int32_t>>& randomFrames,
                          int32_t fillInterval) {
    editorFrame_ = displayFrame;
    fillInterval_ = fillInterval;
    // An empty list leaves the random frames as they are; a filled one replaces them all. Of each
    // inner list the first two values are used.
    if (randomFrames.empty()) return;
    random_.clear();
    for (const std::vector<int32_t>& pair : randomFrames) random_.push_back({At(pair, 0), At(pair, 1)});
}

void ModelCore::SetFlag(Flags flag, bool on) {
    const auto bits = static_cast<int32_t>(flag);
    coreFlag_ = on ? coreFlag_ | bits : coreFlag_ & ~bits;
}

void ModelCore::SetBuildInfo(int64_t buildTime, bool realtime) {
    buildTime_ = buildTime;
    isBuildRealtime_ = realtime;
}

// --- What it is -------------------------------------------------------------------------------------------

int32_t ModelCore::Id() const { return chipModel_->id_; }
const std::string& ModelCore::Name() const { return chipModel_->name_; }
bool ModelCore::Check(int64_t bit) const { return chipModel_->Check(bit); }

// The order decides when several flags are set: Underlayer goes before Closed, and Closed before
// Lowest.
DepthLayer ModelCore::GetDepthLayer() const {
    if (Check(Flags::Underlayer)) return DepthLayer::Under;
    if (Check(Flags::Closed)) return DepthLayer::Top;
    return Check(Flags::Lowest) ? DepthLayer::Back : DepthLayer::Normal;
}

// A frame is turned either by its flip mark or because the rotation says so in relation to the
// base frame.
bool ModelCore::IsTurned(int32_t frame) const {
    return Seb::IsFlipFrame(frame) || (rotation_ && rotation_->IsTurned(frame, frame_));
}

// A turned 3 × 2 model covers 2 × 3 cells. A square one stays the same, so the frame need not be
// asked.
library::Size ModelCore::GetSize(int32_t frame) const {
    return size_.Width != size_.Height && IsTurned(frame) ? library::Size(size_.Height, size_.Width) : size_;
}

bool ModelCore::CheckSpace(int32_t frame) const {
    // The table is made at the first question. GetSeb gives no Seb without frames, so a finished
    // table is not empty and an empty one means that it is still to be made.
    if (spaceTable_.empty()) {
        const Seb* const seb = GetSeb();
        // Without pictures everything counts as space. This answer is not stored, so the next call
        // looks again.
        if (!seb) return true;
        // A single −1 stands for all frames.
        const bool all = spaceFrames_.size() == 1 && spaceFrames_[0] == -1;
        std::vector<uint8_t> table(static_cast<std::size_t>(seb->Length()), all);
        if (!all) {
            for (const int32_t space : spaceFrames_) At(table, space) = true;
        }
        spaceTable_ = std::move(table);
    }
    // A flipped frame shares the entry of its plain one. Frames outside the table are no space.
    frame = Seb::GetRemoveFlipFrame(frame);
    return frame >= 0 && frame < std::ssize(spaceTable_) && At(spaceTable_, frame);
}

int32_t ModelCore::GetRotation(int32_t frame) const { return rotation_ ? rotation_->GetRotation(frame) : -1; }
int32_t ModelCore::GetRotationBase() const { return rotation_ ? rotation_->GetBase(frame_) : -1; }

int32_t ModelCore::GetRotationNum() const {
    // Counts the directions that have a frame, as −1 marks one without; 0 if the model has no
    // rotation.
    return rotation_ ? library::Dir::END - static_cast<int32_t>(std::ranges::count(rotation_->Frames, -1)) : 0;
}

int32_t ModelCore::GetRotationFrame(int32_t dir) const { return rotation_ ? At(rotation_->Frames, dir) : -1; }

library::ResourceManager* ModelCore::GetResource() const { return chipModel_->GetResource(seb_); }

const library::ImageList* ModelCore::GetImageList() const {
    const library::ResourceManager* const package = GetResource();
    return package ? &package->img : nullptr;
}

Seb* ModelCore::GetSeb() const {
    if (seb_ == -1) return nullptr;
    // Declared outside the try block, so that the handler can name the package, or report null if
    // it was not found.
    const library::ResourceManager* package = nullptr;
    try {
        package = GetResource();
        Seb* const seb = At(library::Deref(package).seb, seb_ % SETS_PER_PACKAGE).get();
        // A Seb without frames is treated like none, so callers may rely on at least one frame.
        return seb && seb->Length() > 0 ? seb : nullptr;
    } catch (const library::Error&) {
        std::string line = "GetSeb() に失敗:" + Name() + ":" + std::to_string(seb_) + " / res [" +
                           (package ? package->GetFolderName() : "null") + "] ";
        if (package) {
            line += "seb [" + std::to_string(seb_ % SETS_PER_PACKAGE) + "/" + std::to_string(package->seb.size()) + "]";
        }
        library::Log::Info(line);
        // The error is only logged here with the model's name and goes on to the caller.
        throw;
    }
}

// For a set other than the model's own; −1 falls back to its own. Unlike GetSeb() it answers null,
// without a log entry, when there is no package.
Seb* ModelCore::GetSeb(int32_t seb) const {
    if (seb == -1) return GetSeb();
    const library::ResourceManager* const package = chipModel_->GetResource(seb);
    Seb* const found = package ? package->GetSeb(seb % SETS_PER_PACKAGE).get() : nullptr;
    return found && found->Length() > 0 ? found : nullptr;
}

// --- Its structure ----------------------------------------------------------------------------------------

const ChipStructure* ModelCore::Structure() const {
    // A negative id becomes a huge number here and fails the test of the size. The list is asked
    // at each call, so structures loaded after the core are found.
    const auto id = static_cast<std::size_t>(Id());
    return id < structures_->size() ? (*structures_)[id].get() : nullptr;
}

// Null if the model has no structure or the structure gives no set for the frame. The getters
// below turn that into 0, an empty span or null, so their callers need not ask first.
const ChipStructure::FrameSet* ModelCore::GetFrameSet(int32_t frame) const {
    const ChipStructure* const structure = Structure();
    return structure ? structure->GetFrameSet(frame) : nullptr;
}

bool ModelCore::Passing() const { return Structure() && Structure()->Passing; }

int32_t ModelCore::GetNodeGroupNum(int32_t frame) const {
    const ChipStructure::FrameSet* const set = GetFrameSet(frame);
    return set ? static_cast<int32_t>(set->UsageNodes().size()) : 0;
}

std::span<const ModelCore::ChipNode> ModelCore::GetUsageNodes(int32_t frame, int32_t nodeGroup) const {
    const ChipStructure::FrameSet* const set = GetFrameSet(frame);
    return set ? set->GetUsageNodes(nodeGroup) : std::span<const ChipNode>();
}

std::span<const ModelCore::ChipNode> ModelCore::GetQueueNodes(int32_t frame, int32_t nodeGroup) const {
    const ChipStructure::FrameSet* const set = GetFrameSet(frame);
    return set ? set->GetQueueNodes(nodeGroup) : std::span<const ChipNode>();
}

int32_t ModelCore::GetUsageNodeNum(int32_t frame, int32_t nodeGroup) const {
    // The number comes from the span itself, so it agrees with what GetUsageNodes gives for the
    // same frame and group.
    return static_cast<int32_t>(GetUsageNodes(frame, nodeGroup).size());
}

int32_t ModelCore::GetQueueNodeNum(int32_t frame, int32_t nodeGroup) const {
    return static_cast<int32_t>(GetQueueNodes(frame, nodeGroup).size());
}

const ModelCore::ChipNode* ModelCore::GetUsageNode(int32_t frame, int32_t nodeGroup, int32_t nodeId) const {
    const ChipStructure::FrameSet* const set = GetFrameSet(frame);
    return set ? set->GetUsageNode(nodeGroup, nodeId) : nullptr;
}

const ModelCore::ChipNode* ModelCore::GetQueueNode(int32_t frame, int32_t nodeGroup, int32_t nodeId) const {
    const ChipStructure::FrameSet* const set = GetFrameSet(frame);
    return set ? set->GetQueueNode(nodeGroup, nodeId) : nullptr;
}

int32_t ModelCore::GetUsageCapacity(int32_t frame, int32_t nodeGroup) const {
    const ChipStructure::FrameSet* const set = GetFrameSet(frame);
    return set ? set->GetUsageCapacity(nodeGroup) : 0;
}

const ChipStructure::QueueData* ModelCore::GetQueueData(int32_t frame, int32_t nodeGroup) const {
    const ChipStructure::FrameSet* const set = GetFrameSet(frame);
    return set ? set->GetQueueData(nodeGroup) : nullptr;
}

}  // namespace framework
