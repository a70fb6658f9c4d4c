// A map comes from its file or from a save. Both ways end with Setup.
#include <deque>

#include "framework/core/boot/tool_versions.h"
#include "framework/map/light_map.h"
#include "framework/map/merge_chip_set.h"
#include "framework/map/vf_map.h"
#include "framework/mapobjects/vf_building.h"
#include "library/io/config.h"
#include "library/io/codecs/jar_inflater.h"
#include "library/io/log.h"
#include "library/io/storage/storage.h"
#include "library/io/streams/stream_util.h"
#include "library/types/jnumbers.h"
#include "library/types/scope_exit.h"
#include "library/types/text.h"
#include "library/types/text/jstring.h"

namespace framework {

using library::At;
using library::FormatError;
using library::InputStream;
using library::JarInflater;
using library::OutputStream;
using library::ScopeExit;
using library::StreamUtil;

namespace {

constexpr int32_t MAP_SAVE_VERSION = 1;  // 0 had no doors

JarInflater OpenArchive(const std::string& folder) {
    using library::Storage;
    std::optional<library::Bytes> data = Storage::Read(Storage::MEDIA_RESOURCE, false, folder + ".dat");
    // Without a .dat among the resources, the folder's name itself is handed to the inflater.
    return data ? JarInflater(std::move(*data)) : JarInflater(std::string_view(folder));
}

void WriteCount(OutputStream& stream, const auto& list) {
    StreamUtil::WriteInt(stream, static_cast<int32_t>(list.size()));
}

bool Covers(const VfBuilding& b, const VfMapChip* chip) {
    // Compares pointers, so it asks for this very cell and not for one at the same place on
    // another floor.
    return std::ranges::any_of(b.mapchips_, [chip](const auto& row) { return std::ranges::count(row, chip) > 0; });
}

// A saved cell names its own place and its building. A building that goes tells only the cells that it covers: any
// other would be left pointing at nothing.
void CheckCells(const VfFloor& floor) {
    const ChipGrid& cells = floor.Mapchips();
    for (int32_t yi = 0; yi < std::ssize(cells); ++yi) {
        for (int32_t xi = 0; xi < std::ssize(cells[yi]); ++xi) {
            const VfMapChip* const chip = cells[yi][xi];
            // A floor may have gaps, and those have nothing to check.
            if (!chip) continue;
            // Runs after the buildings have fetched their cells, since Covers looks through their
            // mapchips_.
            if (chip->Xi() != xi || chip->Yi() != yi || (chip->Building() && !Covers(*chip->Building(), chip))) {
                throw FormatError("the saved cell " + chip->ToString() + " is out of place");
            }
        }
    }
}

}  // namespace

void VfMap::CheckSize(int32_t width, int32_t height) {
    // Both sides are limited before AddFloor multiplies them, which also keeps a negative size out
    // of the product.
    if (width < 0 || width > MAX_SIDE || height < 0 || height > MAX_SIDE) {
        throw library::EOFException("a map of " + std::to_string(width) + " x " + std::to_string(height) + " cells");
    }
}

void VfMap::CheckSetting() const {
    // The geometry divides by both parts of the steps. This is asked after each reading of the
    // setting, from the folder and from the save.
    if (!GetViewMode().HasSteps()) throw FormatError("the view of " + folder_ + " has a step of 0");
}

// Lets go of the map that it held, and takes the tables of its folder.
void VfMap::BeginLoad(const JarInflater& archive) {
    ClearDoors();
    ClearRenderChips();
    // ForgetFooting takes a missing Route to mean that there are no steps to forget. Setup makes
    // the new one.
    Route.reset();
    for (Buildings* list : {&buildings_, &updateBuildings_, &influenceBuildings_}) list->clear();
    ClearFloors();

    models_ = &ModelCore::Data(folder_);
    // The tables belong to the folder, not to the map, and are read only if they are still empty.
    // Another map from the same folder finds them there.
    if (MergeChipSet::Data(folder_).empty()) MergeChipSet::LoadAll(folder_, archive);
    if (ChipStructure::Data(folder_).empty()) ChipStructure::LoadAll(folder_, archive);
    Setting = std::make_unique<MapSetting>();
    Setting->Load(archive);
    CheckSetting();
    OnSettingLoaded();
}

// Each cell takes at least a byte of the stream.
VfFloor& VfMap::AddFloor(InputStream& stream, const library::Size& size) {
    CheckSize(size.Width, size.Height);
    StreamUtil::CheckCount(stream, size.Width * size.Height, 1);
    VfFloor& floor = *floors_.emplace_back(MakeFloor());
    // The floor is already in the list, so its number is the new size less 1: the first floor is
    // 0.
    floor.Init(this, static_cast<int32_t>(floors_.size()) - 1, size.Width, size.Height);
    // The first floor stands for the map: the grid and the size come from it, and later floors
    // leave them alone.
    if (floors_.size() == 1) {
        mapchips_ = &floor.Mapchips();
        // A map without rows has no columns either, whatever width was read.
        width_ = size.Height > 0 ? size.Width : 0;
        height_ = size.Height;
    }
    return floor;
}

// --- From its file ------------------------------------------------------------------------------------------

void VfMap::Load(const std::string& folder, const std::string& file) {
    folder_ = folder;
    file_ = file;
    // While IsLoading is set, Build keeps the frames from the file instead of drawing them.
    IsLoading = IsUpdating = true;
    IsLoaded = IsSetuped = false;
    // Runs on an error too. IsLoaded then stays false, which marks the map as not usable yet.
    const ScopeExit end([this] { IsLoading = IsUpdating = false; });

    const JarInflater archive = OpenArchive(folder_);
    BeginLoad(archive);
    if (const auto stream = ToolVersions::MapEditor.OpenRead(archive, file_)) {
        ReadMapFile(*stream);
    } else {
        throw library::IoError("there is no map " + folder_ + "/" + file_);
    }
    Lot.Clear();
    // Merging looks at the neighbours, so it waits until all cells are there. It comes before the
    // route costs, because those are read from the table of the frame that merging chose.
    ForEachCell(WholeArea(), [](VfMapChip& chip) { chip.Merge(); });
    UpdateNeighborRouteCost();
    OnInitialLoad();
    OnLoaded();
    IsLoaded = true;
    WarningSetup = false;
    Setup(0);
}

void VfMap::ReadMapFile(InputStream& stream) {
    const library::Size size = StreamUtil::ReadSize(stream);
    // The count is a single byte, and it is checked against the stream at 4 bytes a stage before
    // the list grows.
    stages_.resize(StreamUtil::CheckCount(stream, StreamUtil::ReadByte(stream), 4));
    for (auto& stage : stages_) (stage = MakeStage())->Load(stream);

    // The file has a building as the top layer of its anchor. It is built when all its cells are there.
    struct Planned {
        int32_t modelId, xi, yi, frame;
    };
    std::deque<Planned> plan;
    VfFloor& floor = AddFloor(stream, size);
    for (int32_t yi = 0; yi < height_; ++yi) {
        for (int32_t xi = 0; xi < width_; ++xi) {
            VfMapChip& chip = floor.AddCell(xi, yi);
            chip.Load(stream);
            const ModelCore* const top = chip.Core();
            // A model of two cells or more is put off as well, even without the Building flag,
            // since its other cells may not exist yet.
            if (top && (top->Check(ModelCore::Flags::Building) || top->size_.Width * top->size_.Height >= 2)) {
                plan.push_back({chip.ModelId(), xi, yi, chip.Frame()});
                // Build will put it back, so it mustn't stay as a layer. It has to go before the
                // ground is looked at, as the cell may be empty without it.
                chip.PopLayer();
            }
            const int32_t ground = chip.Length() == 0 ? GetDefaultGround(xi, yi) : -1;
            // Ground goes to the front and buildings to the back, so all the ground lies before
            // the first building is placed. The frame -1 marks ground, whose frame is left to
            // Build.
            if (ground != -1) plan.push_front({ground, xi, yi, -1});
        }
    }
    for (const auto& [modelId, xi, yi, frame] : plan) {
        if (frame == -1) {
            Build(modelId, xi, yi, true);
        } else {
            Build(modelId, xi, yi, frame, true);
        }
    }
}

void VfMap::Setup(int32_t stage) {
    IsSetuped = false;
    IgnoreFukidashi = true;
    StageNo = stage;
    // Made anew before the costs are worked out, since each cell tells Route to forget its steps
    // as it is updated.
    Route = std::make_unique<RouteMap>(*this);
    Light = std::make_unique<LightMap>(*this);
    UpdateModelTable();
    // Goes through every floor, and not only the first, which mapchips_ stands for.
    for (const auto& floor : floors_) {
        for (const std::vector<VfMapChip*>& row : floor->Mapchips()) {
            for (VfMapChip* chip : row) {
                if (chip) chip->UpdateNeighborCost();
            }
        }
    }
    ResetMapchipBorder();
    UpdateFloorHeight();
    OnSetup(stage);
    UpdateDepthMap();
    ClearRenderChips();
    IgnoreFukidashi = false;
    IsSetuped = true;

    // Other objects of a save name buildings by their index.
    if (WarningSetup && library::Config::NEXA_EDITOR && GetBuildingListHash(buildings_) != deserializedBuildingHash_) {
        // Only a map from a save gets here, as Load clears WarningSetup. The hash was taken right
        // after the buildings were read, so a difference means that the list changed between then
        // and the end of Setup.
        library::Log::Info("Map.Steup で buildings_ のリストが変化しました。バグが発生する可能性が高くなります。");
    }
}

std::optional<VfMap::TextMap> VfMap::LoadText(const std::string& folder, const std::string& file) {
    using library::JInteger;
    using library::SplitAll;
    // An error anywhere drops the whole text: the caller gets nothing rather than the lines read
    // so far.
    try {
        const std::optional<library::Bytes> data = OpenArchive(folder).GetData(file);
        const std::string text = library::JString::New(library::Deref(data));
        TextMap lines;
        for (const std::string& line : SplitAll(text, "\n")) {
            auto& groups = lines.emplace_back();
            for (const std::string& group : SplitAll(line, "@")) {
                auto& items = groups.emplace_back();
                // The line "1,2&3,4@5,6" has two groups, the first with the pairs (1, 2) and (3,
                // 4), the second with (5, 6). Numbers after the second of an item are ignored.
                for (const std::string& item : SplitAll(group, "&")) {
                    const std::vector<std::string> numbers = SplitAll(item, ",");
                    items.push_back({JInteger::ParseInt(At(numbers, 0)), JInteger::ParseInt(At(numbers, 1))});
                }
            }
        }
        return lines;
    } catch (const library::Error& error) {
        library::Log::Info(error);
        return std::nullopt;
    }
}

// --- In a save ----------------------------------------------------------------------------------------------

void VfMap::SerializeLocal(OutputStream& stream) const {
    WorldObject::SerializeLocal(stream);
    // The indexes serve only while this save is written, and are dropped even if writing fails.
    const ScopeExit forget([this] { saveIndexes_.clear(); });
    // Buildings are named in the stream by their place in buildings_, so the table must be full
    // before anything asks IndexOf.
    for (int32_t i = 0; i < std::ssize(buildings_); ++i) saveIndexes_.emplace(buildings_[i].get(), i);

    // From here on the order is that of DeserializeLocal. A change needs both sides and a higher
    // version.
    StreamUtil::WriteVersion(stream, MAP_SAVE_VERSION);
    StreamUtil::WriteString(stream, std::string_view(folder_));
    StreamUtil::WriteString(stream, std::string_view(file_));
    library::Deref(Setting).Serialize(stream);
    StreamUtil::WriteSize(stream, {width_, height_});
    Lot.Serialize(stream);
    StreamUtil::WriteInt(stream, StageNo);
    StreamUtil::WriteLong(stream, doorId_);
    WriteCount(stream, doors_);
    for (const auto& door : doors_) door->Serialize(stream);
    WriteCount(stream, buildings_);
    for (const auto& b : buildings_) b->Serialize(stream);
    for (const Buildings* list : {&updateBuildings_, &influenceBuildings_}) {
        WriteCount(stream, *list);
        // These lists hold buildings that are already in buildings_, so the index is enough, and
        // loading finds the same object again.
        for (const auto& b : *list) StreamUtil::WriteInt(stream, IndexOf(b.get()));
    }
    WriteCount(stream, floors_);
    for (const auto& floor : floors_) floor->Serialize(stream);
}

void VfMap::DeserializeLocal(InputStream& stream) {
    WorldObject::DeserializeLocal(stream);
    if (IsDisposed) throw FormatError("the saved map is disposed");  // it would be freed under its movers
    IsLoading = true;
    IsLoaded = IsSetuped = false;
    // Clears the flag on an error as well. The setup of a save runs later, when IsLoading is
    // already false.
    const ScopeExit end([this] { IsLoading = false; });

    const auto version = StreamUtil::ReadVersion(stream);
    folder_ = StreamUtil::ReadString(stream).value_or("");
    file_ = StreamUtil::ReadString(stream).value_or("");
    // The folder must be known by now, as its tables are needed to read the buildings and the
    // cells that follow.
    BeginLoad(OpenArchive(folder_));
    // The saved setting goes over the one just read from the folder, so its steps are checked once
    // more.
    Setting->Deserialize(stream);
    CheckSetting();
    const library::Size size = StreamUtil::ReadSize(stream);
    Lot.Deserialize(stream);
    StageNo = StreamUtil::ReadInt(stream);
    if (stream.Version() >= 1) {
        doorId_ = StreamUtil::ReadLong(stream);
        for (auto count = StreamUtil::ReadCount(stream, 1); count > 0; --count) {
            doors_.emplace_back(std::make_shared<Door>(*this))->Deserialize(stream);
        }
    }
    // Buildings come before the floors, in the order they were written, and get their cells only
    // when the floors exist.
    ReadBuildings(stream);
    for (auto count = StreamUtil::ReadCount(stream, 1); count > 0; --count) AddFloor(stream, size).Deserialize(stream);
    // The cells of a building aren't read from the save but worked out from its footprint. A
    // footprint that leaves the map is refused by GetCells.
    for (const auto& b : buildings_) b->mapchips_ = GetCells(b->GetFootprint());
    for (const auto& floor : floors_) CheckCells(*floor);
    OnLoaded();
    IsLoaded = true;

    // A load that fails later leaves this step behind, and the map may be gone when it runs.
    StreamUtil::AddFinalDeserialize([this, alive = weak_from_this(), shared = !weak_from_this().expired()] {
        // A map that no shared pointer owned at the time of loading can't be watched this way, so
        // the step runs for it regardless.
        if (shared && alive.expired()) return;
        WarningSetup = true;
        // Put off to the end of the whole load, so that it works on objects that have all been
        // read.
        Setup(StageNo);
    });
}

void VfMap::ReadBuildings(InputStream& stream) {
    for (auto count = StreamUtil::ReadCount(stream, 1); count > 0; --count) {
        const std::shared_ptr<VfBuilding> b = MakeBuilding();
        // The place (0, 0) only stands in until Deserialize has read the building.
        b->Init(this, 0, 0);
        b->Deserialize(stream);
        buildings_.push_back(b);
    }
    // Taken before Setup can change the list, for the comparison at its end.
    deserializedBuildingHash_ = GetBuildingListHash(buildings_);
    for (Buildings* list : {&updateBuildings_, &influenceBuildings_}) {
        for (auto count = StreamUtil::ReadCount(stream, 4); count > 0; --count) {
            // An index that leads to no building is passed over, and the rest of the list is still
            // read.
            if (const auto b = GetBuilding(StreamUtil::ReadInt(stream))) list->push_back(b);
        }
    }
}

}  // namespace framework
