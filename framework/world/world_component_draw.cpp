// The world is drawn unzoomed into a picture of its own, and a part of that is stretched over the viewport.
#include <algorithm>
#include <utility>

#include "framework/map/vf_map.h"
#include "framework/ui/view/vf_game_view.h"
#include "framework/world/effect.h"
#include "framework/world/world_component.h"
#include "framework/world/world_snapshot.h"
#include "library/graphics/graphics.h"
#include "library/media/seb.h"
#include "library/types/scope_exit.h"

namespace framework {

using library::Graphics;
using library::Matrix;
using library::Offscreen;
using library::Point;
using library::PointF;
using library::Rect;
using library::RectF;
using library::ScopeExit;
using library::Seb;
using library::ToInt;
using library::TouchOption;

namespace {

using Flags = WorldObject::Flags;

// While it lives, sprite sets take their depth from their place in this world.
auto UseDepthOf(const WorldComponent& world) {
    Seb::DepthDelegate before =
        std::exchange(Seb::DepthMethod, [&world](float x, float y) { return world.DepthMethod(x, y); });
    return ScopeExit([before = std::move(before)] { Seb::DepthMethod = before; });
}

}  // namespace

int32_t WorldComponent::TID_CAMERA() {
    static const int32_t id =
        VfGameView::CreateTouchComponent(0, 0, 0, 0, false, true, framework::Camera::OnTouchCamera);
    return id;
}

void WorldComponent::FitViewport() {
    Camera.Viewport = Rect(RectF(position_.X, position_.Y, size_.Width, size_.Height));
}

// --- Its picture --------------------------------------------------------------------------------------------

// Large enough for the widest view, so that zooming needs no other.
void WorldComponent::OnOffscreenLayout(library::Offscreen::Layout& layout) {
    const int32_t zoom = std::min(Camera.GetZoomMin(), 50);
    layout.width = Camera.Viewport.Width * 100 / zoom + 1;
    layout.height = Camera.Viewport.Height * 100 / zoom + 1;
}

void WorldComponent::OnStaticRender(Graphics& g, library::Offscreen&) {
    const auto depth = UseDepthOf(*this);
    Snapshot(*this, objects_).ForEach(Flags::StaticRender, [&](WorldObject& obj) { obj.StaticRender(g); });
    if (staticRender_) staticRender_(g);
}

void WorldComponent::OnPreDynamicRender(Graphics&, library::Offscreen&) { Camera.CheckViewSizeChanging(); }

void WorldComponent::OnDynamicRender(Graphics& g, library::Offscreen& offscreen) {
    const PointF camera = Camera.Position();
    offscreen.SetDynamicsTransform(-camera.X, -camera.Y, 0, 1, 1);
    offscreen.SetStaticsTransform(-camera.X, -camera.Y, 0, 1, 1);
    const VfMap* const map = GetMap();
    const PointF middle = camera + PointF(Point(Camera.Viewport.Width / 2, Camera.Viewport.Height / 2));
    const bool by_cells = map && map->DepthMode() == DepthModes::Delux;
    g.SetCameraDepth(ToInt(by_cells ? map->GetDepthPosition(middle) : camera.Y));

    const auto depth = UseDepthOf(*this);
    g.PushCulling(camera.X, camera.Y, static_cast<float>(Camera.GetGameWidth()),
                  static_cast<float>(Camera.GetGameHeight()));
    const ScopeExit culling([&] { g.PopCulling(); });
    SortByDepth();
    Snapshot(*this, renderableDynamicObjects_).ForEach(Flags::DynamicRender, [&](WorldObject& obj) {
        obj.DynamicRender(g);
    });
    if (dynamicRender_) dynamicRender_(g);
}

// From the back, for what is translucent. The list keeps its order from the last frame, so few have to move, and those
// who are level never change places. Those within a pixel of each other could come in any order; but a sort that took
// them for level would leave a dense crowd unsorted, and a quick sort would be at its slowest here.
void WorldComponent::SortByDepth() {
    List& list = renderableDynamicObjects_;
    for (std::size_t next = 1; next < list.size(); ++next) {
        for (std::size_t i = next; i > 0 && list[i]->Position.Y < list[i - 1]->Position.Y; --i) {
            std::swap(list[i], list[i - 1]);
        }
    }
}

// --- The screen ---------------------------------------------------------------------------------------------

void WorldComponent::OnDraw(Graphics& g, float x, float y, float width, float height) {
    if (BackColor() >> 24 != 0) g.FillRect(x, y, width, height, BackColor());
    RectF view = Camera.Viewport;
    view.X += Offset.X, view.Y += Offset.Y;
    g.DrawScaledImage(Offscreen().Image().get(), view, {0, 0, Camera.GetGameWidth(), Camera.GetGameHeight()});
    if (!Blur()) DrawObjects(g, view);
    AddCameraTouch(g, Rect(view));
}

void WorldComponent::DrawObjects(Graphics& g, const RectF& view) {
    const Snapshot objects(*this, objects_);
    {
        const float scale = static_cast<float>(Camera.Zoom()) / 100;
        g.PushClip(view.X, view.Y, view.Width, view.Height);
        g.PushOrigin(static_cast<float>(ToInt(view.X)), static_cast<float>(ToInt(view.Y)));
        g.PushMatrix(Matrix::Scale(scale, scale));
        g.BeginLocalCoordination();
        g.PushMatrix(Matrix::Translate(-Camera.Position().X, -Camera.Position().Y));
        const ScopeExit restore([&] {
            g.PopMatrix();
            g.EndLocalCoordination();
            g.PopMatrix();
            g.PopOrigin();
            g.PopClip();
        });
        objects.ForEach(Flags::Draw, [&](WorldObject& obj) { obj.Draw(g); });
    }
    objects.ForEach(Flags::Draw, [&](WorldObject& obj) {
        if (auto* const effect = dynamic_cast<Effect*>(&obj)) effect->Draw2D(g);
    });
}

// A drag that began on the world goes on above whatever else is on the screen.
void WorldComponent::AddCameraTouch(Graphics& g, const Rect& view) {
    const bool is_held = VfGameView::GetInstance().CheckFirstTouch(TID_CAMERA());
    const Rect area = is_held ? Rect(-1000, -1000, 2000, 2000) : view;
    const int32_t flag = is_held ? TouchOption::FLAG_TOP_PRIORITY | TouchOption::FLAG_CANCEL_SCREEN_LIMIT : 0;
    VfGameView::AddTouch(g, TID_CAMERA(), area.X, area.Y, area.Width, area.Height, 0, TouchOption::Drag(1, 1, flag));
}

}  // namespace framework
