/*
 * Keeps at most one Offscreen for a component and replaces it whole when a setting really changes,
 * since order and density are handed over at its creation. The setters go through Set to
 * ResetOffscreen, which releases the old one before it decides whether there is to be another.
 */
#include "library/app/forms/ui_offscreen.h"

#include "library/app/forms/ui_component.h"
#include "library/graphics/offscreen.h"

namespace library {

UIOffscreen::~UIOffscreen() { Release(); }

void UIOffscreen::SetEnable(bool enable) { Set(enable_, enable); }

void UIOffscreen::SetDensity(int32_t density) { Set(density_, density); }

void UIOffscreen::SetOrder(int32_t order) { Set(order_, order); }

template <class T>
void UIOffscreen::Set(T& field, T value) {
    if (field == value) return;
    field = value;
    ResetOffscreen();
}

std::shared_ptr<Image> UIOffscreen::Image() const { return object_ ? object_->GetImage() : nullptr; }

void UIOffscreen::ResetOffscreen() {
    Release();
    if (!enable_ || com_.ParentContainers().empty()) return;
    // The callbacks hold this, so they may run only while this UIOffscreen lives.
    object_ = Offscreen::CreateOffscreen(
        [this](Graphics& g, Offscreen& offscreen) { return com_.DynamicRender(g, offscreen); },
        [this](Graphics& g, Offscreen& offscreen) { return com_.StaticRender(g, offscreen); },
        [this] { return com_.OffscreenLayout(); }, order_, density_);
    object_->useLowDepthScaling_ = false;
}

void UIOffscreen::Release() {
    // Object() hands out shared pointers, so dropping ours alone need not end it.
    if (object_) object_->Dispose();
    object_ = nullptr;
}

}  // namespace library
