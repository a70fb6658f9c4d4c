#include "framework/ui/view/vf_surface_base.h"

#include <algorithm>

#include "framework/ui/view/vf_game_pad.h"
#include "library/app/forms/ui_component.h"
#include "library/types/errors.h"

namespace framework {

using library::TouchComponent;

// --- The table ----------------------------------------------------------------------------------------------

void TouchTable::Regist(TouchComponentData data) {
    const int32_t id = data.Id;
    if (!components_.try_emplace(id, std::move(data)).second) {
        throw library::ArgumentError("タッチコンポーネントIDが重複しています:" + std::to_string(id));
    }
}

int32_t TouchTable::FindFreeId() const {
    int32_t id = 0;
    while (components_.contains(id)) ++id;
    return id;
}

TouchTable::TouchComponentData* TouchTable::Find(int32_t id) {
    const auto found = components_.find(id);
    return found == components_.end() ? nullptr : &found->second;
}

int32_t TouchTable::CreateValue(std::string_view name) {
    valueNames_.emplace_back(name);
    return static_cast<int32_t>(valueNames_.size()) << 16;
}

std::string TouchTable::GetValueName(int32_t kind) const {
    const auto index = static_cast<std::size_t>((kind >> 16) - 1);
    return index < valueNames_.size() && !valueNames_[index].empty() ? valueNames_[index] : std::to_string(kind >> 16);
}

// --- Room beside the soft keys ------------------------------------------------------------------------------

namespace {

constexpr int32_t KEY_WIDTH = 62, TINY_KEY_WIDTH = 44;
constexpr int32_t WINDOW_WIDTH = 220;  // that the keys try to leave between them
constexpr int32_t SMALLEST_KEYS = 60;  // per cent; smaller ones can be neither read nor hit

}  // namespace

int32_t VfSurface::GetSideSoftScale() {
    const VfGamePad& pad = VfGamePad::GetInstance();
    if (pad.Style() != VfGamePad::Styles::Overlap) return 100;
    const int32_t width = library::ToInt(static_cast<float>(pad.GetWidth()) * 100 / pad.GetScaleRatio() + 0.01f);
    return std::clamp((width - WINDOW_WIDTH) * 100 / (2 * KEY_WIDTH), SMALLEST_KEYS, 100);
}

int32_t VfSurface::GetSoftKeyWidth() {
    switch (VfGamePad::GetInstance().Style()) {
    case VfGamePad::Styles::Overlap: return GetSideSoftScale() * KEY_WIDTH / 100;
    case VfGamePad::Styles::Tiny: return TINY_KEY_WIDTH;
    default: return 0;
    }
}

void VfSurface::GetBottomSize(int32_t& x, int32_t& width) const {
    x = GetSoftKeyWidth();
    width = GetGameWidth() - 2 * x;
}

namespace {

template <class T>
void CutToBottom(const VfSurface& surface, T& x, T& width) {
    int32_t left = 0, free = 0;
    surface.GetBottomSize(left, free);
    const T right = std::min(static_cast<T>(left + free), x + width);
    x = std::max(x, static_cast<T>(left));
    width = right - x;
}

}  // namespace

void VfSurface::AdjustBottomSize(int32_t& x, int32_t& width) const { CutToBottom(*this, x, width); }

void VfSurface::AdjustBottomSize(float& x, float& width) const { CutToBottom(*this, x, width); }

// --- Areas that overlap -------------------------------------------------------------------------------------

namespace {

uint32_t BitOf(const TouchComponent& area) { return 1U << (area.id & 31); }

// The kinds of areas with which it shares.
uint32_t CollisionBits(const TouchComponent& area, TouchTable& table) {
    const auto* const data = table.Find(area.id);
    const auto asked = static_cast<uint32_t>(area.option ? area.option->collisionBits : 0);
    return (data && data->IsCollision ? BitOf(area) : 0) | asked;
}

// An area along one axis.
struct Span {
    int32_t &start, &length;

    int32_t Middle() const { return start + length / 2; }
    int32_t Reach(const Span& later) const { return start + length - later.start; }
};

// From the later start to the end of the one that starts first.
int32_t Overlap(const Span& a, const Span& b) {
    return std::pair(a.start, a.Middle()) < std::pair(b.start, b.Middle()) ? a.Reach(b) : b.Reach(a);
}

// Each keeps the half of the overlap that lies on its side. Their middles tell the sides: where margins are wider than
// the buttons, a new area begins before the neighbour that has already given way. Of equal ones `a` is the first.
void Share(const Span& a, const Span& b) {
    if (std::pair(b.Middle(), b.start) < std::pair(a.Middle(), a.start)) return Share(b, a);
    const int32_t overlap = a.Reach(b);
    a.length -= overlap / 2;
    b.start += overlap - overlap / 2;
    b.length -= overlap - overlap / 2;
}

// Across the way in which they overlap less; those of one row always side by side.
void Split(TouchComponent& rival, TouchComponent& added) {
    const Span rival_x{rival.x, rival.width}, added_x{added.x, added.width};
    const Span rival_y{rival.y, rival.height}, added_y{added.y, added.height};
    const bool one_column = rival.x == added.x && rival.width == added.width;
    const bool one_row = rival.y == added.y && rival.height == added.height;
    if (one_row || (!one_column && Overlap(rival_x, added_x) < Overlap(rival_y, added_y))) {
        Share(rival_x, added_x);
    } else {
        Share(added_y, rival_y);
    }
}

}  // namespace

// The nearest rival is the last to be dealt with.
void VfSurface::SplitOverlaps(TouchComponent& added, TouchTable& table) {
    const uint32_t bits = CollisionBits(added, table);
    rivals_.clear();
    for (const Area& area : components_) {
        TouchComponent& other = *area;
        if (&other == &added ||
            !CheckHitRect(other.x, other.y, other.width, other.height, added.x, added.y, added.width, added.height) ||
            !other.IsOf(library::UIComponent::Current()) || other.GetPriority() != added.GetPriority() ||
            ((bits & BitOf(other)) == 0 && (CollisionBits(other, table) & BitOf(added)) == 0)) {
            continue;
        }
        const int32_t dx = other.x + other.width / 2 - (added.x + added.width / 2);
        const int32_t dy = other.y + other.height / 2 - (added.y + added.height / 2);
        const Rival rival{&other, dx * dx + dy * dy};
        rivals_.insert(std::ranges::upper_bound(rivals_, rival.distance, std::greater(), &Rival::distance), rival);
    }
    for (const Rival& rival : rivals_) Split(*rival.area, added);
}

}  // namespace framework
