// How the cells of a map lie on the world's plane.
#pragma once

#include <cstdint>

#include "library/types/geometry/location.h"
#include "library/types/geometry/size.h"

namespace framework {

struct ViewMode {
    enum class Modes : int32_t { Isometric, Diagonal, Top };

    static ViewMode MakeIsometricView(const library::Size& chipSize, int32_t chipPadding);
    static ViewMode MakeDiagonalView(const library::Size& chipSize, int32_t upperSideX, int32_t upperSideWidth);
    static ViewMode MakeTopView(const library::Size& chipSize);  // a diagonal view without a slant

    // Places can be turned into cells only when each step leads somewhere along its own axis.
    bool HasSteps() const { return XStep.X != 0 && YStep.Y != 0; }

    // The cell at a place on the ground. Inline, since every walker asks for his in every tick.
    library::Location GetCell(float x, float y) const {
        if (Mode != Modes::Isometric) return GetSlantedCell(x, y);
        const library::PointF cell = GetShiftedCell(x, y);
        return {library::ToInt(cell.X) - SHIFT, library::ToInt(cell.Y) - SHIFT};
    }
    // With its fraction, in an isometric view. Cutting that off rounds down only above 0, so columns and rows are
    // counted from so many before the origin.
    static constexpr int32_t SHIFT = 50;
    library::PointF GetShiftedCell(float x, float y) const;

    void Serialize(library::OutputStream& stream) const;
    void Deserialize(library::InputStream& stream);

    Modes Mode = Modes::Isometric;
    library::Size ChipSize;       // of one chip's picture
    library::Point XStep, YStep;  // to the next column and the next row, in pixels
    int32_t upperSideX_ = 0;      // these two are only saved
    int32_t upperSideWidth_ = 0;
    library::Point offset_;  // added to a place before it is turned into a cell

private:
    library::Location GetSlantedCell(float x, float y) const;
};

// The order of the operations decides on which side of an edge a walker is, and with it whole plays: leave it as it is.
inline library::PointF ViewMode::GetShiftedCell(float x, float y) const {
    const library::PointF x_step = XStep, y_step = YStep;
    x += static_cast<float>(offset_.X);
    y += static_cast<float>(offset_.Y);
    const float px = (x + 1) - (y + 1) * y_step.X / y_step.Y - x_step.X + 2 * SHIFT * x_step.X;
    const float py = (y + 1) - (x + 1) * x_step.Y / x_step.X + y_step.Y + 2 * SHIFT * y_step.Y;
    return {px / x_step.X * 0.5f, py / y_step.Y * 0.5f};
}

}  // namespace framework
