/*
 * Gives the canvas one surface manager that holds the game view, and lays each of its surfaces
 * over the whole canvas at the application's scale.
 */
#include "framework/ui/surface_manager.h"

#include "framework/core/types.h"
#include "framework/ui/vf_game_view.h"
#include "library/app/application.h"
#include "library/app/canvas.h"

namespace framework {

void SurfaceManager::Setup() {
    library::Canvas& canvas = library::Canvas::GetInstance();
    // The canvas keeps the manager, so a second call finds it there and adds no second view.
    if (canvas.GetSurfaceManager()) return;
    const auto manager = std::make_shared<SurfaceManager>();
    manager->GetSurfaceList().push_back(Types::GameView.Create());
    canvas.SetSurfaceManager(manager);
}

// The whole window is the view.
void SurfaceManager::AdjustSurfaceLayout() {
    const library::Canvas& canvas = library::Canvas::GetInstance();
    for (const auto& surface : GetSurfaceList()) {
        surface->SetScaleRatio(library::IApplication::GetCurrentApp().GetScaleRatio());
        surface->SetLocation(0, 0);
        surface->SetSize(canvas.GetWidth(), canvas.GetHeight());
    }
}

}  // namespace framework
