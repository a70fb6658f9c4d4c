#include "examples/stage/stage.h"

#include "engine/frame_loop.h"
#include "library/app/application.h"
#include "library/app/application_program.h"
#include "library/app/canvas.h"
#include "library/app/forms/form_manager_base.h"
#include "library/app/touch/surface_base.h"
#include "library/app/touch/surface_manager_base.h"
#include "library/graphics/graphics.h"

namespace stage {

namespace {

using library::Canvas;
using library::Graphics;

// The whole window.
class GameView : public library::SurfaceBase {
public:
    const char* ClassName() const override { return "GameView"; }
    void Draw(Graphics& g) override {
        g.SetRenderRect(GetX(), GetY(), GetWidth(), GetHeight());
        g.Scale(GetScaleRatio());
        library::FormManagerBase::GetInstance().Draw(g);
        g.Scale(100);
        g.ClearRenderRect();
    }
    void OnTouchEvent(const library::TouchEvent&) override {}
    bool IsGameSurface() const override { return true; }
    void RotateClear() override {}
};

class Surfaces : public library::SurfaceManagerBase {
public:
    Surfaces() { surfaceList_.push_back(std::make_shared<GameView>()); }
    void AdjustSurfaceLayout() override {
        const library::IApplication& application = library::IApplication::GetCurrentApp();
        surfaceList_[0]->SetSize(application.GetWidth(), application.GetHeight());
        surfaceList_[0]->SetScaleRatio(application.GetScaleRatio());
    }
    void DrawComponents(Graphics&) override {}
};

class Application : public library::IApplication {
protected:
    void OnCreate() override {
        Canvas::GetInstance().SetSurfaceManager(std::make_shared<Surfaces>());
        forms_.SetTargetFps(20);
        forms_.Push(MakeMenu());
    }
    void OnUpdate() override { forms_.Execute(); }
    void OnDraw() override { forms_.OnDraw(); }

private:
    library::FormManagerBase forms_;
};

}  // namespace

int Run(const engine::Options& options) {
    library::ApplicationProgram program([] { return std::make_unique<Application>(); });
    return engine::Run(program, options);
}

}  // namespace stage
