#include "framework/ui/r.h"

#include "library/app/application.h"
#include "library/types/dir.h"

namespace framework {

using library::IApplication;

library::Seb& R::Component::Find(SebIndex index) {
    return resource ? *resource->GetSeb(index) : *library::Seb::Empty();
}

void R::Component::DrawFinger(library::Graphics& g, int32_t x, int32_t y, int32_t dir) {
    const int32_t frame = IApplication::TotalFrames();
    const int32_t reach = frame / 3 * 2 - frame / 6 * 4;
    const auto& way = library::Dir::VECTOR.at(static_cast<std::size_t>(dir));
    Finger().Draw(g, static_cast<float>(x + way[0] * reach), static_cast<float>(y + way[1] * reach), dir, -1);
}

void R::Component::DrawPush(library::Graphics& g, int32_t x, int32_t y) {
    Push().Draw(g, static_cast<float>(x), static_cast<float>(y), IApplication::TotalFrames(), -1);
}

}  // namespace framework
