/*
 * Fills in how a balloon looks and what it has to avoid; drawing reads these settings later.
 * Nearly all of them are in look_, which a copy takes over whole. The longer forms of SetSpace
 * build on the plain one, which resets sides and callbacks, so at most one callback is set at a
 * time.
 */
#include "library/media/balloon.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "library/graphics/graphics.h"
#include "library/language/language.h"
#include "library/media/dedazive.h"
#include "library/types/errors.h"

namespace library {

// The lower bound is applied last and wins if the bounds cross: Clamp(5, 10, 3) gives 10.
float Balloon::Clamp(float val, float min, float max) { return std::max(std::min(val, max), min); }
float Balloon::ClampMin(float val, float min) { return std::max(val, min); }
float Balloon::ClampMax(float val, float max) { return std::min(val, max); }

Balloon::Balloon(std::string_view text, uint32_t color) { Init(text, color); }
Balloon::Balloon(const Balloon& balloon) { Init(balloon); }

// Masks, clip, sides and callbacks are reset too, but widthMax_ stays. Without the resource there
// is no frame picture, and the text is drawn alone.
void Balloon::Init(std::string_view text, uint32_t color) {
    look_ = {};
    scale2_ = 1;
    SetText(text);
    look_.textColor = color;
    if (Dedazive::resource) look_.seb = Dedazive::resource->GetSeb(Dedazive::BALLOON);
}

// widthMax_ is left out: a new copy starts with 0, and an existing balloon keeps its own.
void Balloon::Init(const Balloon& from) {
    look_ = from.look_;
    scale2_ = from.scale2_;
}

void Balloon::SetText(std::string_view text) { look_.text = Language::LT(text); }

void Balloon::SetShadow(bool show, uint32_t color) {
    look_.isShadow = show;
    look_.shadowColor = color;
}

// --- Room around the text --------------------------------------------------------------------------------------

void Balloon::SetSpace(int left, int right, int top, int bottom) {
    look_.left = {left, nullptr, 0};
    look_.right = {right, nullptr, 0};
    look_.topSpace = top;
    look_.bottomSpace = bottom;
    look_.render = nullptr;
    look_.render2 = nullptr;
}

void Balloon::SetSpace(int left, int right, int top, int bottom, BalloonRender render) {
    SetSpace(left, right, top, bottom);
    look_.render = std::move(render);
}

void Balloon::SetSpace(int left, int right, int top, int bottom, BalloonRender2 render) {
    SetSpace(left, right, top, bottom);
    look_.render2 = std::move(render);
}

Balloon::Side Balloon::MakeSide(std::shared_ptr<library::Seb> seb, int frame) {
    // One unit more than the picture is wide, as a gap to the text: 12 gives 13. It is worked out
    // before the pointer is moved away.
    const int space = seb ? seb->GetBoundingRect(frame).Width + 1 : 0;
    return {space, std::move(seb), frame};
}

void Balloon::SetSpace(std::shared_ptr<library::Seb> leftSeb, int leftFrame, std::shared_ptr<library::Seb> rightSeb,
                       int rightFrame, int top, int bottom) {
    // Has to come first, as it overwrites both sides.
    SetSpace(0, 0, top, bottom);
    look_.left = MakeSide(std::move(leftSeb), leftFrame);
    look_.right = MakeSide(std::move(rightSeb), rightFrame);
}

void Balloon::SetSpace(std::shared_ptr<library::Seb> leftSeb, int leftFrame, std::shared_ptr<library::Seb> rightSeb,
                       int rightFrame, int top, int bottom, BalloonRender render) {
    SetSpace(std::move(leftSeb), leftFrame, std::move(rightSeb), rightFrame, top, bottom);
    look_.render = std::move(render);
}

void Balloon::SetSpace(std::shared_ptr<library::Seb> leftSeb, int leftFrame, std::shared_ptr<library::Seb> rightSeb,
                       int rightFrame, int top, int bottom, BalloonRender2 render) {
    SetSpace(std::move(leftSeb), leftFrame, std::move(rightSeb), rightFrame, top, bottom);
    look_.render2 = std::move(render);
}

// --- What it keeps clear of --------------------------------------------------------------------------------------

void Balloon::AddMask(int x, int y, int width, int height) { look_.masks.push_back({x, y, x + width, y + height}); }

void Balloon::SetClip(int x, int y, int width, int height) {
    // Kept as edges, not as a size: 10, 20, 30, 40 becomes 10, 20, 40, 60. A second call replaces
    // the clip, whereas masks add up.
    look_.clip = RectangleF(Rectangle{x, y, x + width, y + height});
}

}  // namespace library
