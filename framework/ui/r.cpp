/*
 * Loads two embedded packages of pictures and looks up their sprite sets by index, falling back to
 * the shared empty set where a package is absent. The drawing helpers take their motion from the
 * total frame count and keep no state, so all arrows on the screen move in step.
 */
#include "framework/ui/r.h"

#include "library/app/application.h"
#include "library/graphics/graphics.h"
#include "library/io/log.h"
#include "library/io/storage/storage.h"
#include "library/types/geometry/dir.h"

namespace framework {

using library::Dir;
using library::IApplication;
using library::Storage;

namespace {

using Package = std::shared_ptr<library::ResourceManager>;

// A program may come without these packages. It then shows nothing in their place.
void LoadPackage(Package& package, std::string_view name) {
    if (package || !Storage::Exists(Storage::MEDIA_RESOURCE, name)) return;
    try {
        // The package is stored only after it has loaded. A failure is logged and leaves the
        // pointer null, so that a later Load tries again.
        const Package loaded = library::ResourceManager::Create();
        loaded->LoadEmbedded(name);
        package = loaded;
    } catch (const std::exception& error) { library::Log::Swallowed(name, error); }
}

library::Seb& FindSeb(const Package& package, int32_t index) {
    return package ? *package->GetSeb(index) : *library::Seb::Empty();
}

}  // namespace

void R::Component::Load() { LoadPackage(resource, "component"); }

library::Seb& R::Component::Find(SebIndex index) { return FindSeb(resource, index); }

void R::Component::DrawFinger(library::Graphics& g, int32_t x, int32_t y, int32_t dir) {
    const int32_t frame = IApplication::TotalFrames();
    // Integer division makes this 0 for three frames and 2 for the next three: frame 4 gives 2 -
    // 0, frame 7 gives 4 - 4.
    const int32_t reach = frame / 3 * 2 - frame / 6 * 4;
    const auto& way = library::At(Dir::VECTOR, dir);
    Finger().Draw(g, static_cast<float>(x + way[0] * reach), static_cast<float>(y + way[1] * reach), dir, -1);
}

void R::Component::DrawPush(library::Graphics& g, int32_t x, int32_t y) {
    Push().Draw(g, static_cast<float>(x), static_cast<float>(y), IApplication::TotalFrames(), -1);
}

void R::System::Load() { LoadPackage(resource, "system"); }

library::Seb& R::System::Find(SebIndex index) { return FindSeb(resource, index); }

void R::System::DrawArrow(library::Graphics& g, float cx, float cy, int32_t dir, bool animation) {
    // The frames that are not held, in the order up, right, down, left. A direction out of range
    // shows frame 0 and stands still.
    constexpr std::array<int32_t, Dir::END> FRAMES = {4, 2, 5, 0};
    int32_t frame = 0;
    if (0 <= dir && dir < Dir::END) {
        // Grows by one every five frames from 0 to 3, then starts again: frame 17 gives 3, frame
        // 20 gives 0.
        const int32_t reach = animation ? IApplication::TotalFrames() / 5 % 4 : 0;
        const auto& way = library::At(Dir::VECTOR, dir);
        cx += static_cast<float>(way[0] * reach);
        cy += static_cast<float>(way[1] * reach);
        frame = library::At(FRAMES, dir);
    }
    Arrow().DrawAnchor(g, cx, cy, frame, library::Graphics::ANCHOR_CENTER | library::Graphics::ANCHOR_MIDDLE);
}

}  // namespace framework
