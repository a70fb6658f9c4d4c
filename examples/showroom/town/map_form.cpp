/*
 * Runs a town as a form: a WorldComponent holds the SceneMap and its strollers, and the form adds
 * the keys, the tools and what is lifted. Touches are first noted, a key in pressed_ and a cell in
 * tap_, and Update acts on them before it updates the components. map_ points into the current
 * world, so it is valid only between the making of a world and DropWorld, and loading, which
 * replaces the world, has to find it again. The map in turn reads scene_ through a pointer, so the
 * world has to go before the scene does.
 */
#include "examples/showroom/town/map_form.h"

#include "engine/host.h"
#include "engine/screen.h"
#include "framework/core/forms/vf_form_base.h"
#include "framework/mapobjects/vf_building.h"
#include "framework/ui/view/vf_game_view.h"
#include "framework/core/vf_util.h"
#include "framework/world/world_component.h"
#include "library/app/canvas.h"
#include "library/app/touch/touch_event.h"
#include "library/graphics/graphics.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/stream_util.h"
#include "examples/showroom/forms/kit_page.h"
#include "examples/showroom/palette.h"
#include "examples/showroom/town/scene_map.h"

namespace showroom {

using framework::DepthLayer;
using framework::FormStyles;
using framework::ModelCore;
using framework::VfBuilding;
using framework::VfFormBase;
using framework::VfGameView;
using framework::VfMapChip;
using framework::VfSoftLabel;
using framework::VfUtil;
using framework::WorldComponent;
using library::At;
using library::ByteArrayInputStream;
using library::ByteArrayOutputStream;
using library::Bytes;
using library::Canvas;
using library::Deref;
using library::Div;
using library::Graphics;
using library::Location;
using library::Point;
using library::PointF;
using library::Rect;
using library::RectF;
using library::Size;
using library::StreamUtil;
using library::ToInt;
using library::TouchEvent;

namespace {

class MapForm : public VfFormBase {
public:
    explicit MapForm(MapScene scene) : VfFormBase(FormStyles::Action), scene_(std::move(scene)) {}
    // Finish may have run already by then; a second run finds no world and an empty scene, and
    // changes nothing.
    ~MapForm() override { MapForm::Finish(); }
    const char* ClassName() const override { return "MapForm"; }

    bool Init() override;
    bool Update() override;
    bool Finish() override;
    void Draw(Graphics& g) override;
    // Only remembers the key. Update takes it when KEY_SELECT pulses.
    void SetTouchValue(int32_t, int32_t value) override { pressed_ = value; }

private:
    static constexpr Setting STATE_MAIN{0, "STATE_MAIN", VfSoftLabel::NONE, VfSoftLabel::MODORU};

    // The keys along the top, then the tools.
    enum Key : int32_t { SEASON, NIGHT_KEY, PAUSE, SAVE, LOAD, MOVE, DESTROY, FIRST_MODEL, NONE = -1 };

    void MakeWorld();
    void DropWorld();
    void Save();
    void Load();
    void Press(int32_t key);
    void OnTouchWorld(int32_t type, const TouchEvent& e);
    void UseTool(VfMapChip& chip);
    bool Fits(const ModelCore& core, int32_t frame, const VfMapChip& anchor) const;
    void DrawKey(Graphics& g, int32_t key, std::string_view name, bool on, const RectF& box) const;
    void DrawLifted(Graphics& g) const;

    MapScene scene_;
    std::shared_ptr<WorldComponent> world_;
    // Owned by world_; null from DropWorld until a map is added or loaded.
    SceneMap* map_ = nullptr;
    // Empty until the first save, and each save replaces the one before.
    std::optional<Bytes> save_;
    // pressed_ waits for the next select pulse; tool_ stays chosen between taps and is NONE or a
    // key from MOVE upward.
    int32_t pressed_ = NONE, tool_ = NONE;
    // Set by a drag or pinch and kept until the next touch goes down, so that the click at the end
    // of a drag is no tap.
    bool dragged_ = false;
    Location tap_ = Location::Null;     // a cell for the next update
    Location lifted_ = Location::Null;  // what is about to be moved
};

bool MapForm::Init() {
    ChangeState(STATE_MAIN);
    // Comes before the first DrawWay, so that the starting places follow from the host's seed.
    VfUtil::SetRandomSeed(static_cast<int64_t>(engine::GetHost().seed));  // whatever other pages have drawn
    SceneMap::RegistClasses();
    MakeWorld();
    map_ = world_->Add(std::make_shared<SceneMap>()).get();
    // The map keeps the address of scene_, not a copy. It is needed before setup, as OnSetup reads
    // the colours and lamps through it.
    map_->SetScene(scene_);
    map_->Load(scene_.folder, scene_.file);
    // The look is also the stroller's turn to speak and decides whether he is a rider. When
    // DrawWay finds no cell, that one is left out and the others still come.
    for (int32_t look = 0; look < scene_.people; ++look) {
        const VfMapChip* const start = map_->DrawWay();
        if (start) world_->Add(std::make_shared<Stroller>(map_, look))->Position = start->GetCenter();
    }
    // Runs the world before the first picture, so that the people are already spread over the
    // ways.
    for (int32_t tick = 0; tick < scene_.headStart; ++tick) world_->OnUpdate();
    const int32_t dots = Div(engine::GetHost().screen->Height(), VfGameView::GetInstance().GetGameHeight());
    // The share (dots - 1) / dots in hundredths, rounded by the added half: 3 dots give 201 / 3 =
    // 67, 4 dots give 302 / 4 = 75.
    if (scene_.standsBack && dots >= 3) world_->Camera.SetZoom((100 * (dots - 1) + dots / 2) / dots);
    world_->Camera.SetCenter(map_->GetCellCenter(scene_.middle));
    return true;
}

bool MapForm::Finish() {
    DropWorld();
    scene_ = {};  // its models go after the map
    return true;
}

// --- The world ----------------------------------------------------------------------------------------------

void MapForm::MakeWorld() {
    // Has to be read before DropWorld takes the old world away. A load thus hands the pause on to
    // the new world; the first world starts playing.
    const bool playing = !world_ || world_->IsPlaying;
    DropWorld();
    world_ = AddComponent(std::make_shared<WorldComponent>("world"));
    world_->SetKeep(false);
    world_->IsPlaying = playing;
    world_->Camera.ClickEnable = false;
    // This handler and the render callback below capture the form itself, so the world must be
    // disposed before the form ends. Finish sees to that.
    world_->Camera.TouchEventHandler = [this](int32_t type, int32_t, const TouchEvent& e) { OnTouchWorld(type, e); };
    world_->SetDynamicRender([this](Graphics& g) { DrawLifted(g); });
}

void MapForm::DropWorld() {
    // Resetting the pointer gives up only this form's share, so the world is ended explicitly
    // first.
    if (world_) world_->Dispose();
    world_.reset();
    map_ = nullptr;
    // The cell belonged to the map that has just gone.
    lifted_ = Location::Null;
}

// Writes the whole world into memory. The map and the strollers add their own values in their
// OnSerialize; the scene is not among them.
void MapForm::Save() {
    ByteArrayOutputStream stream;
    world_->Serialize(stream);
    save_ = std::move(stream).ToByteArray();
}

// Reads into a fresh world, so nothing of the current town is mixed with the saved one. The bytes
// are kept, and the same save can be loaded again.
void MapForm::Load() {
    if (!save_) return;
    MakeWorld();
    ByteArrayInputStream stream(*save_);
    world_->Deserialize(stream);
    // MakeWorld has set map_ to null; the map made by Deserialize takes its place.
    map_ = &Deref(world_->GetObject<SceneMap>());
    // The scene is not in the save. It is given back before the final step, so that whatever runs
    // there can already read it.
    map_->SetScene(scene_);
    StreamUtil::ExecuteFinalDeserialize();
}

// --- The player ---------------------------------------------------------------------------------------------

bool MapForm::Update() {
    if (VfSoftLabel::MODORU.IsPush()) return LeaveMainKitPage();
    // The exchange lets a key count once. A pulse without a key still calls Press with NONE, which
    // lets go of what is lifted.
    if (GetCanvas().CheckKeyPulse(Canvas::KEY_SELECT)) Press(std::exchange(pressed_, NONE));
    // Comes after the key, so a tool chosen in this update already applies to the tap, and after a
    // load map_ is the new map.
    if (const Location tap = std::exchange(tap_, Location::Null)) {
        if (VfMapChip* const chip = map_->GetChipFromLocation(tap.Xi, tap.Yi)) UseTool(*chip);
    }
    UpdateComponents();
    return true;
}

// Any key, even NONE, first gives up a move that is half done.
void MapForm::Press(int32_t key) {
    lifted_ = Location::Null;
    switch (key) {
    case NONE: break;
    case SEASON:
        // nextSeason may be empty, and calling it then would throw. Draw offers this key only when
        // it is set.
        scene_.nextSeason();
        world_->Refresh();
        break;
    case NIGHT_KEY: map_->SetNight(!map_->IsNight()); break;
    case PAUSE: world_->IsPlaying = !world_->IsPlaying; break;
    case SAVE: Save(); break;
    case LOAD: Load(); break;
    // From MOVE upward a key chooses a tool, and pressing the chosen one again puts it down: with
    // tool_ at 7, key 7 gives NONE.
    default: tool_ = tool_ == key ? NONE : key;
    }
}

// Only notes the cell and leaves the map alone. A second tap before the next update replaces the
// first.
void MapForm::OnTouchWorld(int32_t type, const TouchEvent& e) {
    if (type == TouchEvent::TYPE_DOWN) dragged_ = false;
    if (type == TouchEvent::TYPE_GRID_DRAG || type == TouchEvent::TYPE_PINCH) dragged_ = true;
    if (type == TouchEvent::TYPE_CLICK && !dragged_) tap_ = map_->GetCellLocation(Point(e.x, e.y), true);
}

// The anchor is the cell with the highest x and y, and the model reaches back from it. As the
// anchor is on the map, testing the opposite corner is enough: 2 by 3 cells at (5, 5) test (4, 3),
// while at (0, 0) they test (-1, -2) and fail. What stands there is not looked at.
bool MapForm::Fits(const ModelCore& core, int32_t frame, const VfMapChip& anchor) const {
    const Size size = core.GetSize(frame);
    return map_->CheckDataRange(anchor.Xi() - size.Width + 1, anchor.Yi() - size.Height + 1);
}

void MapForm::UseTool(VfMapChip& chip) {
    // A cell that shows the scene's ground has nothing to destroy or to lift.
    const bool bare = chip.ModelId() == scene_.ground;
    if (tool_ == DESTROY && !bare) {
        map_->Destruct(chip);
    } else if (tool_ == MOVE && !lifted_) {
        // The first tap only remembers the cell; the map stays as it is until the second.
        if (!bare) lifted_ = {chip.Xi(), chip.Yi()};
    } else if (tool_ == MOVE) {
        // Cleared before the checks, so a refused move also ends here and the thing has to be
        // lifted anew.
        const Location from = std::exchange(lifted_, Location::Null);
        const VfMapChip& source = *map_->GetMapchip(from.Xi, from.Yi);
        // A building may be moved onto a building, but something that is none, such as a tree, may
        // not.
        const bool free = source.Building() || !chip.Building();
        if (free && Fits(Deref(source.Core()), source.Frame(), chip)) {
            map_->Replace(from.Xi, from.Yi, chip.Xi(), chip.Yi(), -1);
        }
    } else if (tool_ >= FIRST_MODEL) {
        // Tool keys count from FIRST_MODEL, which is 7, so key 9 is tools[2].
        const ModelCore& core = map_->GetModel(At(scene_.tools, tool_ - FIRST_MODEL).model);
        // Building the same model again would only tear it down and raise it once more.
        if (chip.ModelId() == core.Id() || !Fits(core, core.frame_, chip)) return;
        // Encloses the removal and the new building, so that both belong to one update of the map.
        map_->BeginUpdate();
        if (chip.Building()) map_->Destruct(chip);
        map_->Build(core.Id(), chip.Xi(), chip.Yi(), !world_->IsPlaying);
        map_->EndUpdate();
    }
}

// --- Drawing ------------------------------------------------------------------------------------------------

void MapForm::Draw(Graphics& g) {
    // Draws from back to front: the sky if the scene has one, the world, then the keys over both.
    constexpr float GAP = 3, HEIGHT = 20, KEY_WIDTH = 36;
    const Size view(VfGameView::GetInstance().GetGameWidth(), VfGameView::GetInstance().GetGameHeight());
    const auto width = static_cast<float>(view.Width), bottom = static_cast<float>(view.Height) - GAP - HEIGHT;
    if (scene_.drawSky) scene_.drawSky(g, width, static_cast<float>(view.Height), map_->IsNight());
    DrawComponents(g);

    g.PushFont(10);
    const auto top = [&](int32_t key, std::string_view name, bool on) {
        // Counted from the right edge in steps of 39: LOAD, key 4, starts at width - 39 and
        // SEASON, key 0, at width - 195. Without a season its place stays empty and the others do
        // not shift.
        DrawKey(g, key, name, on, {width - static_cast<float>(MOVE - key) * (KEY_WIDTH + GAP), GAP, KEY_WIDTH, HEIGHT});
    };
    if (scene_.nextSeason) top(SEASON, "季節", false);
    top(NIGHT_KEY, "夜", map_->IsNight());
    top(PAUSE, "止める", !world_->IsPlaying);
    top(SAVE, "保存", false);
    top(LOAD, "読込", false);

    // The scene's tools and the two keys MOVE and DESTROY, so at least 2, and the division below
    // is never by zero. Eight tools make 10 keys.
    const auto tools = static_cast<int32_t>(scene_.tools.size()) + FIRST_MODEL - MOVE;
    const int32_t room = view.Width - 2 * VfGameView::GetInstance().GetSideSoftWidth() - ToInt(GAP);
    // The keys shrink when they would not fit between the soft labels: with 300 pixels of room, 10
    // keys get a pitch of 30 and are 27 wide.
    const int32_t pitch = std::min(ToInt(KEY_WIDTH + GAP), room / tools);
    for (int32_t i = 0; i < tools; ++i) {
        const int32_t key = MOVE + i;
        const std::string name = key == MOVE ? "移" : key == DESTROY ? "壊" : scene_.tools[key - FIRST_MODEL].name;
        // Centres the row without the gap after its last key: at width 400, 10 keys with a pitch
        // of 30 cover 297 pixels and start at (400 - 300 + 3) / 2 = 51.
        const auto left = static_cast<float>((view.Width - tools * pitch + ToInt(GAP)) / 2 + i * pitch);
        DrawKey(g, key, name, tool_ == key, {left, bottom, static_cast<float>(pitch) - GAP, HEIGHT});
    }
    g.PopFont();
}

void MapForm::DrawKey(Graphics& g, int32_t key, std::string_view name, bool on, const RectF& box) const {
    g.FillRect(box.X, box.Y, box.Width, box.Height, INK);
    // The face drawn next is two pixels shorter, which leaves this colour as a lower edge.
    g.FillRect(box.X + 1, box.Y + 1, box.Width - 2, box.Height - 2, on ? RED_DARK : WOOD);
    g.FillRect(box.X + 1, box.Y + 1, box.Width - 2, box.Height - 4, on ? VERMILION : PAPER);
    // One pixel up is the middle of the face: in a key 20 high the face covers 1 to 17, so its
    // middle is 9 and not 10.
    g.DrawString(name, box.Center().X, box.Center().Y - 1, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE,
                 on ? WHITE : INK);
    // The touch area is added along with the picture, so a key that is not drawn cannot be
    // pressed. The key shares its value with the VALUE_SELECT flag.
    VfGameView::AddTouch(g, VfGameView::ID_BUTTON, box.X, box.Y, box.Width, box.Height, VfGameView::VALUE_SELECT | key);
}

// An outline around its cells, before everything near it.
void MapForm::DrawLifted(Graphics& g) const {
    if (!lifted_) return;
    const VfBuilding* const b = map_->GetBuildingFromLocation(lifted_.Xi, lifted_.Yi);
    // A building is outlined with its whole footprint, whichever of its cells was tapped; anything
    // else with its one cell.
    const Rect cells = b ? b->GetFootprint() : Rect(lifted_.Xi, lifted_.Yi, 1, 1);
    const Location corners[] = {
        {cells.X, cells.Y}, {cells.Right(), cells.Y}, {cells.Right(), cells.Bottom()}, {cells.X, cells.Bottom()}};
    const auto place = [&](int32_t i) {
        // The remainder closes the outline: the fourth line ends at place(4), which is corner 0
        // again.
        return PointF(map_->GetCellPosition(corners[i % 4]) + Point(map_->GetViewMode().XStep.X, 0));
    };
    g.SetDepth(map_->GetDepthLocation(cells.Right() + 2, cells.Bottom() + 2, DepthLayer::Top));
    for (int32_t i = 0; i < 4; ++i) g.DrawLine(place(i).X, place(i).Y, place(i + 1).X, place(i + 1).Y, 2, GOLD_LIGHT);
}

}  // namespace

std::shared_ptr<VfFormBase> MakeSceneForm(MapScene scene) { return std::make_shared<MapForm>(std::move(scene)); }

std::unique_ptr<Page> MakeScenePage(std::function<MapScene()> makeScene) {
    // Captures a copy of makeScene, as the page calls it long after this function has returned.
    return MakeMainKitPage([makeScene] { return MakeSceneForm(makeScene()); });
}

}  // namespace showroom
