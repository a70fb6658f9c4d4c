/*
 * Makes an OpenGL ES 3 context through Mesa's EGL with no surface behind it and leaves it current
 * on the calling thread. The destructor lets go of the context on its own calling thread, so build
 * and destroy the screen on the same one. The size is just two numbers: a change of it touches
 * nothing in EGL.
 */
#include "engine/headless_screen.h"

#include <EGL/egl.h>
#include <EGL/eglext.h>

#include <algorithm>
#include <array>
#include <cstdlib>
#include <stdexcept>

namespace engine {

HeadlessScreen::HeadlessScreen(int width, int height) : width_(width), height_(height) {
    // Pictures are the same on every machine only when no graphics card has a hand in them.
    setenv("LIBGL_ALWAYS_SOFTWARE", "1", 0);
    const EGLDisplay display = eglGetPlatformDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
    if (display == EGL_NO_DISPLAY || !eglInitialize(display, nullptr, nullptr)) {
        throw std::runtime_error("Cannot draw off screen: Mesa's drivers are missing.");
    }
    display_ = display;
    eglBindAPI(EGL_OPENGL_ES_API);
    constexpr std::array<EGLint, 5> WISHES = {EGL_SURFACE_TYPE, EGL_PBUFFER_BIT, EGL_RENDERABLE_TYPE,
                                              EGL_OPENGL_ES3_BIT, EGL_NONE};
    constexpr std::array<EGLint, 3> VERSION = {EGL_CONTEXT_CLIENT_VERSION, 3, EGL_NONE};
    EGLConfig config = nullptr;
    EGLint count = 0;
    eglChooseConfig(display, WISHES.data(), &config, 1, &count);
    // With no matching configuration `config` stays null, so no context is tried and both failures
    // end in the same throw.
    context_ = count > 0 ? eglCreateContext(display, config, EGL_NO_CONTEXT, VERSION.data()) : EGL_NO_CONTEXT;
    if (context_ == EGL_NO_CONTEXT || !eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, context_)) {
        // No destructor runs after a constructor that throws, so the display is closed here.
        eglTerminate(display);
        throw std::runtime_error("Cannot draw off screen: there is no OpenGL ES 3.");
    }
}

HeadlessScreen::~HeadlessScreen() {
    // A context that is still current would only be marked for deletion.
    eglMakeCurrent(display_, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
    eglDestroyContext(display_, context_);
    // The display stays until the process ends: its drivers leak when they are unloaded.
    eglReleaseThread();
}

void HeadlessScreen::SetSize(int width, int height) {
    width_ = std::max(width, 1);
    height_ = std::max(height, 1);
}

Orientation HeadlessScreen::GetOrientation() const {
    // A square screen counts as portrait.
    return width_ > height_ ? Orientation::LandscapeLeft : Orientation::Portrait;
}

}  // namespace engine
