/*
 * Draws a sprite frame and then calls a function over it, both under one blend mode. The size of a
 * sprite is read once, in the constructor, so changing Seb or Frame later leaves Rectangle() as it
 * was.
 */
#include "library/media/render_contents.h"

#include "library/graphics/graphics.h"
#include "library/types/errors.h"
#include "library/types/scope_exit.h"

namespace library {

RenderContents::RenderContents(std::shared_ptr<library::Seb> seb, int32_t frame, int32_t blendMode, uint32_t blendColor)
    : RenderContents(std::move(seb), frame, nullptr, blendMode, blendColor) {}

RenderContents::RenderContents(RenderMethodDelegate method, Rect rectangle, int32_t blendMode, uint32_t blendColor)
    : BlendMode(blendMode), BlendColor(blendColor), RenderMethod(std::move(method)), rectangle_(rectangle) {}

// `rectangle_` is declared last and so initialised last: it reads the member Seb, since the
// parameter has been moved from by then.
RenderContents::RenderContents(std::shared_ptr<library::Seb> seb, int32_t frame, RenderMethodDelegate method,
                               int32_t blendMode, uint32_t blendColor)
    : Seb(std::move(seb)),
      Frame(frame),
      BlendMode(blendMode),
      BlendColor(blendColor),
      RenderMethod(std::move(method)),
      rectangle_(Deref(Seb).GetBRect(frame)) {}

void RenderContents::Draw(Graphics& g, float x, float y) const {
    if (BlendMode != 0) g.PushBlendMode(BlendMode, BlendColor);
    // The guards run in reverse order, also when RenderMethod throws: local coordinates end first,
    // then the blend mode is popped.
    const ScopeExit pop_blend([&] {
        if (BlendMode != 0) g.PopBlendMode();
    });
    if (Seb) Seb->Draw(g, x, y, Frame, -1);
    if (!RenderMethod) return;
    g.BeginLocalCoordination(x, y);
    const ScopeExit end([&g] { g.EndLocalCoordination(); });
    RenderMethod(g, {x + static_cast<float>(rectangle_.X), y + static_cast<float>(rectangle_.Y),
                     static_cast<float>(rectangle_.Width), static_cast<float>(rectangle_.Height)});
}

std::string RenderContents::ToString() const { return Seb ? Seb->GetName() : "RenderContents"; }

}  // namespace library
