// What the view and the pad have in common: a table of the kinds of touch areas that they know, and areas that share
// what they overlap instead of covering each other.
#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "library/app/touch/surface_base.h"

namespace library {
class IComponentContainer;
}

namespace framework {

class TouchTable {
public:
    // `sender` is the component that added the area, else the top form; perhaps neither.
    using OnTouchEventDelegate = std::function<void(library::IComponentContainer* sender, library::SurfaceBase& surface,
                                                    int32_t id, int32_t type, int32_t v, const library::TouchEvent& e)>;

    struct TouchComponentData {
        int32_t Id;
        std::array<int32_t, 4> Margin;  // left, right, top, bottom: by so much the area is larger than what is drawn
        bool IsCollision;               // areas of this kind share what they overlap
        bool IsLimitedView;             // they end at the edge of the surface
        OnTouchEventDelegate Method;    // in place of the surface's own; may be none
    };

    void Regist(TouchComponentData data);  // an ArgumentError when the id is taken
    int32_t FindFreeId() const;
    TouchComponentData* Find(int32_t id);  // null: not known

    int32_t CreateValue(std::string_view name);
    std::string GetValueName(int32_t kind) const;  // its number when it has none

private:
    std::map<int32_t, TouchComponentData> components_;
    std::vector<std::string> valueNames_;  // of the kinds from 1 on
};

class VfSurface : public library::SurfaceBase {
public:
    // Per cent at which the soft keys and the view's small controls are drawn: less than 100 where the keys lie on a
    // view that is too narrow to have them beside its windows.
    static int32_t GetSideSoftScale();

    // The part of the lower edge that the soft keys leave free, and a span cut to it.
    void GetBottomSize(int32_t& x, int32_t& width) const;
    void AdjustBottomSize(int32_t& x, int32_t& width) const;
    void AdjustBottomSize(float& x, float& width) const;

    // They overlap, or their edges meet.
    static constexpr bool CheckHitRect(int32_t x1, int32_t y1, int32_t w1, int32_t h1, int32_t x2, int32_t y2,
                                       int32_t w2, int32_t h2) {
        return x1 + w1 >= x2 && x2 + w2 >= x1 && y2 + h2 >= y1 && y1 + h1 >= y2;
    }

protected:
    static int32_t GetSoftKeyWidth();  // of what one key covers at a side; 0 when they lie below the view
    void SplitOverlaps(library::TouchComponent& added, TouchTable& table);

private:
    struct Rival {
        library::TouchComponent* area;
        int32_t distance;  // squared, between the middles
    };
    std::vector<Rival> rivals_;  // kept for its room
};

// T is VfGameView or VfGamePad; the game's own classes share their tables. Kinds are added at the start of the program.
template <class T>
class VfSurfaceBase : public VfSurface {
public:
    using OnTouchEventDelegate = TouchTable::OnTouchEventDelegate;

    // A kind of area with the lowest id that is free, which is returned.
    static int32_t CreateTouchComponent(int32_t marginLeft, int32_t marginRight, int32_t marginTop,
                                        int32_t marginBottom, bool isCollision, bool isLimitedView,
                                        OnTouchEventDelegate method = {}) {
        const int32_t id = Table().FindFreeId();
        RegistTouchComponent(id, marginLeft, marginRight, marginTop, marginBottom, isCollision, isLimitedView,
                             std::move(method));
        return id;
    }
    static void RegistTouchComponent(int32_t id, int32_t marginLeft, int32_t marginRight, int32_t marginTop,
                                     int32_t marginBottom, bool isCollision, bool isLimitedView,
                                     OnTouchEventDelegate method = {}) {
        Table().Regist(
            {id, {marginLeft, marginRight, marginTop, marginBottom}, isCollision, isLimitedView, std::move(method)});
    }
    static void RegistTouchMethod(int32_t id, OnTouchEventDelegate method) {  // nothing for an unknown id
        if (auto* const data = Table().Find(id)) data->Method = std::move(method);
    }

    // A new kind of touch values: the next multiple of 0x10000. The name is for the log.
    static int32_t CreateTouchValue(std::string_view name = {}) { return Table().CreateValue(name); }
    static std::string GetTouchValueName(int32_t kind) { return Table().GetValueName(kind); }

protected:
    static TouchTable& Table() {
        static TouchTable table = T::MakeTouchTable();
        return table;
    }
};

}  // namespace framework
