// The canvas itself and its painting.
#include "library/app/canvas.h"

#include <utility>

#include "library/app/input/finger_reader.h"
#include "library/app/input/keyboard_reader.h"
#include "library/app/input/mouse_reader.h"
#include "library/app/touch/surface_manager_base.h"
#include "library/graphics/font.h"
#include "library/graphics/graphics.h"
#include "library/graphics/offscreen.h"
#include "library/io/config.h"
#include "library/native/velmo_plugin.h"

namespace library {

namespace {
std::unique_ptr<Canvas> the_canvas;
}

Canvas& Canvas::GetInstance() {
    // After Release the next call makes a new canvas; code that must not do so uses FindInstance.
    if (!the_canvas) the_canvas.reset(new Canvas);
    return *the_canvas;
}

Canvas* Canvas::FindInstance() { return the_canvas.get(); }

void Canvas::Release() { the_canvas.reset(); }

Canvas::Canvas()
    : fingers_(std::make_unique<FingerReader>(*this)),
      mouse_(std::make_unique<MouseReader>(*this)),
      keyboard_(std::make_unique<KeyboardReader>(*this)),
      keypad_(std::make_unique<Keypad>()) {
    SetScreenCursor(static_cast<float>(GetWidth() / 2), static_cast<float>(GetHeight() / 2));
    for (const char* const label : {"戻る", "Back", "中止", "Cancel", "ｷｬﾝｾﾙ"}) RegistBackSoftLabel(label);
    for (const char* const label : {"メニュー", "ﾒﾆｭｰ", "Menu"}) RegistMenuSoftLabel(label);
    // 24 bits need both a device that supports them and the test switch off. Off-screen targets
    // get the same depth as the screen.
    Graphics::DepthBits = VelmoPlugin::SupportsDepth24() && !Config::LOWDEPTH_TEST ? 24 : 16;
    Offscreen::SetDepthBits(Graphics::DepthBits);
}

Canvas::~Canvas() = default;

Graphics& Canvas::BeginPaint() {
    if (!graphicsBuffer_) graphicsBuffer_ = std::make_unique<Graphics>();
    // graphics_ is null between paints, so Init runs once for each paint. A second BeginPaint
    // before EndPaint only resets the state.
    if (!graphics_) graphicsBuffer_->Init();
    graphics_ = graphicsBuffer_.get();
    graphics_->ResetRender();
    graphics_->SetFont(Font());
    Graphics::SetCurrent(graphics_);
    return *graphics_;
}

void Canvas::EndPaint() {
    // Emptied so that the next BeginPaint runs Init again. The object itself belongs to
    // graphicsBuffer_ and stays for the next frame.
    Graphics& g = Deref(std::exchange(graphics_, nullptr));
    Graphics::SetCurrent(nullptr);
    g.EndGLRender(true);
}

void Canvas::SetBackground(uint32_t argb) {
    // This copy only answers GetBackColor; the colour is also handed to Graphics.
    background_ = argb;
    Graphics::SetBackground(argb);
}

void Canvas::SetSurfaceManager(std::shared_ptr<SurfaceManagerBase> manager) { surfaceManager_ = std::move(manager); }

}  // namespace library
