/*
 * Adds night, lamps, dust and strolling people to the framework's map, with what they look like
 * taken from a MapScene. SetNight and OnMapChanged both end in UpdateLight, which rebuilds the
 * light from the lamps and walls now standing, and drawing then shades models and people by it. A
 * stroller works through a task queue; when it is empty, Decide asks the map for a shop or a way
 * by chance and fills it again. The scene has to be set before the map is set up, and again after
 * a load, since it is not saved.
 */
#include "examples/showroom/town/scene_map.h"

#include "framework/core/class_table.h"
#include "framework/core/data/i_chip_model.h"
#include "framework/map/light_map.h"
#include "framework/mapobjects/vf_building.h"
#include "framework/core/vf_util.h"
#include "framework/world/effect.h"
#include "framework/world/world_component.h"
#include "library/graphics/graphics.h"
#include "library/io/streams/stream_util.h"
#include "library/media/balloon.h"
#include "library/types/scope_exit.h"

namespace showroom {

using framework::BalloonStyles;
using framework::ClassTable;
using framework::Effect;
using framework::IChipModel;
using framework::MapObject;
using framework::MapTaskController;
using framework::ModelCore;
using framework::ShadeStyles;
using framework::VfBuilding;
using framework::VfMap;
using framework::VfMapChip;
using framework::VfUtil;
using framework::WorldObject;
using library::At;
using library::Balloon;
using library::Div;
using library::Graphics;
using library::InputStream;
using library::OutputStream;
using library::Padding;
using library::Point;
using library::Rect;
using library::ScopeExit;
using library::StreamUtil;

namespace {

// Full light in each channel. UpdateLight uses it by day, when no lamps are added.
constexpr int32_t DAYLIGHT = 0xFFFFFF;

// Takes itself off the map once its destruction has run to the end.
class House : public VfBuilding {
    void OnDestructEnd() override { Map()->RemoveBuilding(this); }
};

// What is drawn while it lives has the light of the cell.
auto UseLightOf(Graphics& g, const VfMapChip* chip) {
    // Without a cell, or where the cell has no colour, this is -1 and nothing is tinted. A mode is
    // pushed even then, so that the pop at the end has its match.
    const int32_t light = chip ? chip->GetSurfaceColor(0) : -1;
    g.PushBlendMode(light == -1 ? Graphics::BLEND_NONE : Graphics::BLEND_LIGHT, static_cast<uint32_t>(light));
    // The caller must keep the result in a named variable; as a temporary it would pop the mode
    // before anything is drawn.
    return ScopeExit([&g] { g.PopBlendMode(); });
}

}  // namespace

void SceneMap::RegistClasses() {
    // Each form that opens calls this, so the classes are registered only the first time.
    if (!ClassTable<WorldObject>::GetName(typeid(SceneMap)).empty()) return;
    ClassTable<WorldObject>::Regist<SceneMap>("showroom.SceneMap");
    // A loaded stroller is made from the map alone, with look 0; OnDeserialize then puts in the
    // real one.
    ClassTable<MapObject, VfMap*>::Regist<Stroller>("showroom.Stroller");
}

std::shared_ptr<VfBuilding> SceneMap::MakeBuilding() { return std::make_shared<House>(); }

void SceneMap::OnSetup(int32_t) {
    SetViewRange(Lot, Padding(24, 48, 24, 64));
    // Gives the map its light before any change or nightfall has called for it.
    UpdateLight();
}

void SceneMap::OnUpdate() {
    VfMap::OnUpdate();
    ++ticks_;
}

void SceneMap::OnMapChanged(const Rect& area) {
    // A paused world gets no dust. Otherwise each cell of the area has its own, so 2 by 2 cells
    // raise four.
    if (Scene().dust && World->IsPlaying) {
        ForEachCell(area, [this](const VfMapChip& chip) { Effect::Make(*this, chip.GetCenter(), Scene().dust, 1, 0); });
    }
    UpdateLight();
    // With an empty queue a stroller decides anew in his next update, by the ways as they are
    // then.
    for (Stroller* person : GetObjects<Stroller>()) {
        if (!person->TargetBuild()) person->task_->Clear();  // the way may be gone; but nobody gives up his place
    }
}

// Tries cells at random instead of listing the ways, so it can miss: where 1 cell in 20 is a way,
// about 6 calls in 1000 return null. Callers must allow for that.
VfMapChip* SceneMap::DrawWay() {
    for (int32_t tries = 0; tries < 100; ++tries) {
        // Drawn in a statement of its own, because C++ leaves the order of arguments open and the
        // same seed could otherwise give other cells.
        const int32_t xi = VfUtil::Random(Width());
        VfMapChip* const chip = GetMapchip(xi, VfUtil::Random(Height()));
        if (chip && !chip->Building() && chip->GetFooting().Passing && chip->ModelId() != Scene().ground) return chip;
    }
    return nullptr;
}

// Gathers the buildings of all shop models first, so the chance is equal for each building and not
// for each model: three of one kind and one of another get a quarter each.
VfBuilding* SceneMap::DrawShop() {
    Buildings shops;
    for (const int32_t model : Scene().shops) std::ranges::copy(GetModelList(model, true), std::back_inserter(shops));
    return shops.empty() ? nullptr : At(shops, VfUtil::Random(static_cast<int32_t>(shops.size()))).get();
}

// --- Light --------------------------------------------------------------------------------------------------

void SceneMap::SetNight(bool night) {
    night_ = night;
    // The light comes first, so that what is drawn after the refresh already has it.
    UpdateLight();
    World->Refresh();
}

void SceneMap::UpdateLight() {
    World->SetBackColor(night_ ? Scene().nightSky : Scene().sky);
    // Starts again from the base light, so lamps that were moved or destroyed leave nothing
    // behind.
    Light->BeginUpdate(night_ ? Scene().moonlight : DAYLIGHT);
    if (night_) {
        Light->AddBorderLines(Scene().walls);
        ForEachCell(WholeArea(), [this](const VfMapChip& chip) {
            const VfBuilding* const b = chip.Building();
            // A house still being built gives no light. The second test keeps a house of several
            // cells from adding its lamp at the same centre once for each of them.
            if (b && (b->IsConstructing() || !chip.IsSubstantialBuilding())) return;
            const auto lamp = std::ranges::find(Scene().lamps, chip.ModelId(), &MapScene::Lamp::model);
            if (lamp == Scene().lamps.end()) return;
            // A building shines from the middle of its footprint, a single cell from its own.
            Light->AddPointLight(b ? b->GetCenter() : chip.GetCenter(), lamp->color, lamp->radius);
        });
    }
    Light->EndUpdate();
}

// --- Drawing ------------------------------------------------------------------------------------------------

void SceneMap::RenderModel(Graphics& g, const VfMapChip& chip, const ModelCore& core, int32_t frame,
                           int32_t height) const {
    // Only at night does light differ within the map; by day one colour for the surface is enough.
    const bool flat = night_ && std::ranges::count(Scene().flat, core.Id()) > 0;
    core.RenderShading(g, chip, height, frame, flat ? ShadeStyles::Point : ShadeStyles::Surface, 0, {}, false);
}

void SceneMap::OnStaticRenderMapChip(Graphics& g, VfMapChip& chip, IChipModel& model, int32_t frame,
                                     int32_t groundHeight, int32_t, VfBuilding*) {
    RenderModel(g, chip, GetModel(model.id_), frame, groundHeight);
}

void SceneMap::OnDynamicRenderMapChip(Graphics& g, VfMapChip& chip, IChipModel& model, int32_t frame,
                                      int32_t groundHeight, int32_t, VfBuilding* building) {
    const ModelCore& core = GetModel(model.id_);
    if (building && building->IsConstructing()) {  // it comes out of the mist
        // Goes from 0 to 160 as the work proceeds, and the two weights below always add up to 255:
        // 64 and 191 at the start, 144 and 111 halfway, 224 and 31 at the end.
        const auto done = static_cast<int32_t>(Div(building->WorkingTime * 160, building->WorkingTimeMax));
        g.PushRenderMode(Graphics::OP_ADD, 64 + done, 191 - done);
        const ScopeExit pop([&] { g.PopRenderMode(); });
        RenderModel(g, chip, core, frame, groundHeight);
        // Leaves out the objects and the glow until the building is finished.
        return;
    }
    // Models without this flag are left to the static pass, so they are not drawn a second time
    // here.
    if (core.Check(ModelCore::Flags::NonStatics)) RenderModel(g, chip, core, frame, groundHeight);
    if (building) {
        const auto light = UseLightOf(g, &chip);
        building->RenderObjects(g, groundHeight, frame);
    }
    // After the scope of the light above, so the glow is not dimmed by the night.
    if (building && night_ && Scene().drawGlow) Scene().drawGlow(g, chip, ticks_);
}

void SceneMap::OnPostStaticRender(Graphics& g) {
    if (!Scene().drawEdge) return;
    ForEachCell(WholeArea(), [&](const VfMapChip& chip) {
        // Skips cells that are in neither the last column nor the last row; the corner belongs to
        // both and is drawn once.
        if (chip.Xi() < Width() - 1 && chip.Yi() < Height() - 1) return;
        const auto light = UseLightOf(g, &chip);
        Scene().drawEdge(g, chip);
    });
}

// OnDeserialize reads these in the same order, so both must be changed together.
void SceneMap::OnSerialize(OutputStream& stream) const {
    StreamUtil::WriteBoolean(stream, night_);
    StreamUtil::WriteInt(stream, ticks_);
}

void SceneMap::OnDeserialize(InputStream& stream) {
    night_ = StreamUtil::ReadBoolean(stream);
    ticks_ = StreamUtil::ReadInt(stream);
}

// --- People -------------------------------------------------------------------------------------------------

Stroller::Stroller(VfMap* map, int32_t look) : MapObject(map, MapTaskController::Make<>, Flags::All), look_(look) {}

void Stroller::Decide() {
    // Has to be known before the queue is cleared: whoever still has a shop as his target has been
    // there and now takes a walk. Riders, whose looks are the lowest, never go to a shop.
    const bool strolls = TargetBuild() != nullptr || look_ < Town().Scene().riders;
    ClearQueue();
    if (const VfBuilding* const shop = strolls ? nullptr : Town().DrawShop()) {
        task_->AddQueue(shop, VfUtil::Random(shop->GetNodeGroupNum()), -1);
        // He stays 60 to 119 ticks.
        task_->AddWait(60 + VfUtil::Random(60));
        return;
    }
    // Reached for a walk, and also when there is no shop. If no way is found either, the wait
    // alone keeps the queue from being empty and he tries again later.
    if (const VfMapChip* const goal = Town().DrawWay()) task_->AddRoute(goal->GetCenter(), false);
    task_->AddWait(10 + VfUtil::Random(40));
}

void Stroller::OnUpdate() {
    // Decides before the update, so that a new task begins in the same tick.
    if (task_->Empty()) Decide();
    task_->Update();
    // Counts only an unbroken walk; one tick without movement starts it again from 0.
    steps_ = MoveDistance > 0 ? steps_ + 1 : 0;
    Chat();
}

// In turns, so that only a few speak at a time.
void Stroller::Chat() {
    // A new speaker every 12 ticks, each for 36, makes about three at a time.
    constexpr int32_t TURN = 12, LENGTH = 36;  // ticks
    const MapScene& scene = Town().Scene();
    // Look 2 speaks when his count is 24, and with 48 people again at 600. This relies on all
    // counts starting together, as they do on opening and after a load. The remainder needs people
    // above 0, without which no stroller is made.
    if (scene.words.empty() || ticks_++ % (scene.people * TURN) != look_ * TURN) return;
    const std::string& words = scene.words[static_cast<std::size_t>(look_) % scene.words.size()];
    SetFukidashi(Point(0, 0, 22), words, LENGTH, 0, Balloon::Blue, BalloonStyles::Up);
}

void Stroller::OnDynamicRender(Graphics& g) {
    const VfMapChip* const chip = GetMapchip();
    const auto light = UseLightOf(g, chip);
    // A shop counts as visited only once he has reached his place, not on the way there.
    const int32_t visits = TargetBuild() && targetNodeArrived_ ? TargetBuild()->ModelId() : -1;
    const Point feet(Position);
    // The look is added to the ticks so that the figures do not all move in step.
    Town().Scene().drawFigure(
        g, static_cast<float>(feet.X), static_cast<float>(feet.Y - GetFloorHeight()),
        {look_, dir_, steps_, Town().Ticks() + look_, chip ? chip->ModelId() : -1, visits, targetNodeGroup_});
}

// ticks_ is left out, so after a load the round of talk begins anew for everyone.
void Stroller::OnSerialize(OutputStream& stream) const {
    StreamUtil::WriteInt(stream, look_);
    StreamUtil::WriteInt(stream, steps_);
}

void Stroller::OnDeserialize(InputStream& stream) {
    look_ = StreamUtil::ReadInt(stream);
    steps_ = StreamUtil::ReadInt(stream);
}

}  // namespace showroom
