// How the cells of a map lie on the world's plane.
#pragma once

#include <cstdint>

#include "library/types/geometry/point.h"
#include "library/types/geometry/size.h"

namespace framework {

struct ViewMode {
    enum class Modes : int32_t { Isometric, Diagonal, Top };

    static ViewMode MakeIsometricView(const library::Size& chipSize, int32_t chipPadding);
    static ViewMode MakeDiagonalView(const library::Size& chipSize, int32_t upperSideX, int32_t upperSideWidth);
    static ViewMode MakeTopView(const library::Size& chipSize);  // a diagonal view without a slant

    // Places can be turned into cells only when each step leads somewhere along its own axis.
    bool HasSteps() const { return XStep.X != 0 && YStep.Y != 0; }

    void Serialize(library::OutputStream& stream) const;
    void Deserialize(library::InputStream& stream);

    Modes Mode = Modes::Isometric;
    library::Size ChipSize;       // of one chip's picture
    library::Point XStep, YStep;  // to the next column and the next row, in pixels
    int32_t upperSideX_ = 0;      // these two are only saved
    int32_t upperSideWidth_ = 0;
    library::Point offset_;  // added to a place before it is turned into a cell
};

}  // namespace framework
