/*
 * Builds the grid of a map and turns places back into its columns and rows. The builders lay down
 * the steps from one column or row to the next, and GetSlantedCell solves them backwards for the
 * diagonal view, after adding the offset its builder chose. Saving and loading must keep the same
 * order of fields.
 */
#include "framework/map/view_mode.h"

#include "library/io/streams/stream_util.h"

namespace framework {

using library::Location;
using library::PointF;
using library::Size;
using library::StreamUtil;
using library::ToInt;

ViewMode ViewMode::MakeIsometricView(const Size& chipSize, int32_t chipPadding) {
    ViewMode view;
    view.ChipSize = chipSize;
    view.XStep = {chipSize.Width / 2 + 2 * chipPadding, chipPadding + (chipSize.Height + 1) / 2};
    view.YStep = {-view.XStep.X, view.XStep.Y};
    return view;
}

ViewMode ViewMode::MakeDiagonalView(const Size& chipSize, int32_t upperSideX, int32_t upperSideWidth) {
    ViewMode view;
    view.Mode = Modes::Diagonal;
    view.ChipSize = chipSize;
    view.XStep = {upperSideWidth, 0};
    view.YStep = {upperSideX != 0 ? -upperSideX : chipSize.Width - upperSideWidth, chipSize.Height};
    // For a chip 40 wide with an upper side of 30, an upperSideX of 0 moves each row 10 to the
    // right; an upperSideX of 10 moves it 10 to the left, and offset_.X becomes -10.
    if (view.YStep.X < 0) view.offset_ = {view.YStep.X, 0};
    return view;
}

ViewMode ViewMode::MakeTopView(const Size& chipSize) { return MakeDiagonalView(chipSize, 0, chipSize.Width); }

Location ViewMode::GetSlantedCell(float x, float y) const {
    if (Mode != Modes::Diagonal) return {};
    const PointF x_step = XStep, y_step = YStep;
    x += static_cast<float>(offset_.X);
    y += static_cast<float>(offset_.Y);
    const float px = x - y * y_step.X / y_step.Y, py = y - x * x_step.Y / x_step.X;
    // With 100 steps added, cutting off the fraction rounds down below 0 too: a px of -5 and a
    // step of 10 give 99.5, so 99 - 100 = -1.
    return {ToInt((px + 2 * SHIFT * x_step.X) / x_step.X - 2 * SHIFT),
            ToInt((py + 2 * SHIFT * y_step.Y) / y_step.Y - 2 * SHIFT)};
}

void ViewMode::Serialize(library::OutputStream& stream) const {
    StreamUtil::WriteInt(stream, static_cast<int32_t>(Mode));
    StreamUtil::WriteSize(stream, ChipSize);
    StreamUtil::WriteInt(stream, upperSideX_);
    StreamUtil::WriteInt(stream, upperSideWidth_);
    StreamUtil::WritePoint(stream, offset_);
    StreamUtil::WritePoint(stream, XStep);
    StreamUtil::WritePoint(stream, YStep);
}

void ViewMode::Deserialize(library::InputStream& stream) {
    Mode = static_cast<Modes>(StreamUtil::ReadInt(stream));
    ChipSize = StreamUtil::ReadSize(stream);
    upperSideX_ = StreamUtil::ReadInt(stream);
    upperSideWidth_ = StreamUtil::ReadInt(stream);
    offset_ = StreamUtil::ReadPoint(stream);
    XStep = StreamUtil::ReadPoint(stream);
    YStep = StreamUtil::ReadPoint(stream);
}

}  // namespace framework
