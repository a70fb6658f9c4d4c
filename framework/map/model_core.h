// What the tile map knows of a kind of thing that stands on its cells: ground, a road, a tree, a building. Each row of
// the game's table of chip models makes one; they are kept by folder and id for as long as the program runs.
//
// Positions are those of the anchor cell, the model's frontmost. Their H lifts the picture. A frame from 10000 on is a
// mirror image.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "framework/map/chip_rotation.h"
#include "framework/map/chip_structure.h"
#include "framework/map/depth_layer.h"
#include "framework/map/render_contents.h"
#include "library/types/geometry/size.h"

namespace library {
class Graphics;
class Image;
class ResourceManager;
class Seb;
}  // namespace library

namespace framework {

class DataTable;
class IChipModel;
class VfBuildingExtension;
class VfMap;
class VfMapChip;

// Whose light a chip takes, and which halves of it are drawn.
struct ChipShade {
    const VfMapChip* chip = nullptr;
    ShadeStyles style = ShadeStyles::None;
    bool left = true, right = true;

    bool IsByCorners() const { return chip && (style == ShadeStyles::Point || style == ShadeStyles::Point2); }
};

class ModelCore {
public:
    enum class Flags : int32_t {
        Lowest = 1,  // flat: behind whoever stands on it
        Destructible = 2,
        Building = 4,
        NonStatics = 8,    // not in the world's static layer
        NonDynamics = 16,  // not in its dynamic layer
        Closed = 32,       // before whoever is inside
        Underlayer = 64,
        ShowConstructGround = 128,
    };
    friend constexpr Flags operator|(Flags a, Flags b) {
        return static_cast<Flags>(static_cast<int32_t>(a) | static_cast<int32_t>(b));
    }

    using ChipNode = ChipStructure::ChipNode;
    using ExtensionType = std::unique_ptr<VfBuildingExtension> (*)();

    static constexpr int32_t CHIP_ERASE = 1000;
    static inline bool RenderObject = false;  // RenderSeb mirrors as the structure does, not by the frame alone

    // --- The models of a folder -------------------------------------------------------------------------------

    // By id; null where the table has no row. The list of a folder stays where it is.
    using List = std::vector<std::shared_ptr<ModelCore>>;
    static List& Data(std::string_view folder);
    static ModelCore* GetCore(const IChipModel* model);  // null: it has none
    static void LoadAll(DataTable& table);               // nothing unless its rows are chip models
    static void Unload(std::string_view folder);         // with structures and merge sets; no map may be left

    // --- Made by its row --------------------------------------------------------------------------------------

    ModelCore(std::string folder, IChipModel& chipModel, int32_t type, int32_t seb, const std::vector<int32_t>& frames,
              const library::Size& size, std::vector<int32_t> spaces, std::optional<ChipRotation> rotation);
    ~ModelCore();
    ModelCore(const ModelCore&) = delete;
    ModelCore& operator=(const ModelCore&) = delete;

    void SetRoute(std::vector<int32_t> groups, int32_t costOK, int32_t costNG);
    // Pairs of a frame and its weight; without any, those from before stay.
    void SetEditor(int32_t displayFrame, const std::vector<std::vector<int32_t>>& randomFrames, int32_t fillInterval);
    void SetFlag(Flags flag, bool on);
    void SetBuildInfo(int64_t buildTime, bool realtime);

    std::string folder_;
    int32_t type_;
    int32_t editorFrame_ = 0;
    int32_t seb_;                                 // −1: it has no picture
    int32_t frame_;                               // with which it is built
    std::vector<std::array<int32_t, 2>> random_;  // or one of these frames, by their weights
    int32_t fillInterval_ = 0;
    std::optional<ChipRotation> rotation_;
    library::Size size_;  // cells, in its base rotation
    std::vector<int32_t> moveGroups_;
    int32_t moveCostOK_ = 0, moveCostNG_ = 0;
    int64_t buildTime_ = 0;
    bool isBuildRealtime_ = false;
    ExtensionType typeExtension_ = nullptr;

    // --- What it is -------------------------------------------------------------------------------------------

    IChipModel& ChipModel() const { return *chipModel_; }
    int32_t Id() const;
    const std::string& Name() const;
    bool Check(Flags flag) const { return (coreFlag_ & static_cast<int32_t>(flag)) != 0; }
    bool Check(int64_t bit) const;  // of its row
    DepthLayer GetDepthLayer() const;

    int32_t GetFrame() const { return frame_; }
    library::Size GetSize(int32_t frame) const;
    bool CheckSpace(int32_t frame) const;  // what lies below it still counts

    // Directions; −1: none.
    int32_t GetRotation(int32_t frame) const;
    int32_t GetRotationBase() const;
    int32_t GetRotationNum() const;
    bool CheckRotate() const { return GetRotationNum() > 1; }
    int32_t GetRotationFrame(int32_t dir) const;
    bool GetRotationFlip(int32_t dir) const { return GetRotationFrame(dir) > 999; }

    // Null for what is missing.
    library::Seb* GetSeb() const;
    library::Seb* GetSeb(int32_t seb) const;  // another of its row's sets; −1: its own
    library::ResourceManager* GetResource() const;
    const std::vector<std::shared_ptr<library::Image>>* GetImageList() const;

    // --- Its structure: 0, null or nothing before a map was loaded, and for a group that it lacks ---------------

    const ChipStructure* Structure() const;
    const ChipStructure::FrameSet* GetFrameSet(int32_t frame) const;
    bool Passing() const;
    int32_t GetNodeGroupNum(int32_t frame) const;
    std::span<const ChipNode> GetUsageNodes(int32_t frame, int32_t nodeGroup) const;
    std::span<const ChipNode> GetQueueNodes(int32_t frame, int32_t nodeGroup) const;
    int32_t GetUsageNodeNum(int32_t frame, int32_t nodeGroup) const;
    int32_t GetQueueNodeNum(int32_t frame, int32_t nodeGroup) const;
    const ChipNode* GetUsageNode(int32_t frame, int32_t nodeGroup, int32_t nodeId) const;
    const ChipNode* GetQueueNode(int32_t frame, int32_t nodeGroup, int32_t nodeId) const;
    int32_t GetUsageCapacity(int32_t frame, int32_t nodeGroup) const;
    const ChipStructure::QueueData* GetQueueData(int32_t frame, int32_t nodeGroup) const;

    // --- Its strips, along its two front edges or its back ones; null without a picture ---------------------------

    const RenderContents* GetRenderContents(const VfMap& map, int32_t frame, bool front) const;
    const RenderDepth* GetRenderDepth(const VfMap& map, int32_t frame, bool topMost) const;

    // --- Drawn at the present depth ---------------------------------------------------------------------------

    // With an anchor, `at` is that point of the box around its cells. `ground` is drawn below each of them.
    void Draw(library::Graphics& g, const library::Point& at, int32_t frame, const VfMap& map, int32_t anchor,
              const ModelCore* ground, bool drawObjects, const ChipShade& shade = {}) const;
    void Draw(library::Graphics& g, const library::Point& at, int32_t frame, const VfMap& map,
              const ChipShade& shade) const;
    void Draw(library::Graphics& g, const VfMapChip& mc, int32_t h, int32_t frame, ShadeStyles shadeStyle,
              int32_t emissiveColor) const;
    void DrawShading(library::Graphics& g, const VfMapChip& mc, int32_t h, int32_t frame, ShadeStyles shadeStyle,
                     int32_t emissiveColor) const {
        Draw(g, mc, h, frame, shadeStyle, emissiveColor);
    }
    // Lit by the corners of the cell. A layer of −1 stands for all.
    void DrawShadeChip(library::Graphics& g, float x, float y, int32_t frame, int32_t layer,
                       const ChipShade& shade) const;

    // --- Drawn into the map, each piece at its own depth --------------------------------------------------------

    void Render(library::Graphics& g, const VfMapChip& mc, int32_t h, int32_t frame, ShadeStyles shadeStyle,
                int32_t emissiveColor, library::Point offset, bool renderObjects) const;
    void Render(library::Graphics& g, const VfMapChip& mc, int32_t h, int32_t frame, library::Point offset,
                bool renderObjects) const {
        Render(g, mc, h, frame, ShadeStyles::None, 0, offset, renderObjects);
    }
    void RenderShading(library::Graphics& g, const VfMapChip& mc, int32_t h, int32_t frame, ShadeStyles shadeStyle,
                       int32_t emissiveColor, library::Point offset, bool renderObjects) const {
        Render(g, mc, h, frame, shadeStyle, emissiveColor, offset, renderObjects);
    }
    void Render(library::Graphics& g, const library::Point& at, int32_t frame, const VfMap& map, const ChipShade& shade,
                library::Point offset, bool renderObjects) const;
    void Render(library::Graphics& g, const library::Point& at, int32_t frame, const VfMap& map,
                bool renderObjects) const {
        Render(g, at, frame, map, {}, {}, renderObjects);
    }
    // Another sprite set as a part of the model, cut along its strips and just before them.
    void RenderSeb(library::Graphics& g, const library::Point& at, int32_t modelFrame, library::Seb& seb, int32_t frame,
                   const VfMap& map, DepthLayer depthLayer, float depthOffset) const;

private:
    struct Strips {
        RenderContents contents;
        RenderDepth depth;
    };

    bool IsTurned(int32_t frame) const;
    const Strips* GetStrips(const VfMap& map, const library::Seb* seb, int32_t frame, bool front) const;
    Strips MakeStrips(const VfMap& map, const library::Seb& seb, int32_t frame, bool front) const;
    void DrawWithObjects(library::Graphics& g, float x, float y, int32_t frame, const VfMap& map) const;

    IChipModel* chipModel_;
    const ChipStructure::List* structures_;  // of its folder
    std::vector<int32_t> spaceFrames_;       // a single −1: all
    int32_t coreFlag_ = 0;
    mutable std::vector<uint8_t> spaceTable_;
    mutable std::vector<std::unique_ptr<Strips>> strips_;  // four for each frame: by edge, and turned or not
};

}  // namespace framework
