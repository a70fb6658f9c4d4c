/*
 * Reads the common settings of a folder's maps and turns the stored view, chip size and padding
 * into a ViewMode. A save holds the finished ViewMode instead, so Load and Deserialize read
 * different layouts and cannot stand in for each other.
 */
#include "framework/map/map_setting.h"

#include "framework/core/boot/tool_versions.h"
#include "library/io/streams/stream_util.h"

namespace framework {

using library::StreamUtil;

namespace {

// −1000 has a meaning of its own in sprite sets: far behind.
int32_t ReadIgnoreDepth(library::InputStream& stream) {
    const int32_t depth = StreamUtil::ReadInt(stream);
    return depth == -1000 ? -999 : depth;
}

}  // namespace

void MapSetting::Load(const library::JarInflater& jar) {
    const auto stream = ToolVersions::MapEditor.OpenRead(jar, "setting.sys");
    if (!stream) throw library::IoError("setting.sys is missing");
    Load(*stream);
}

void MapSetting::Load(library::InputStream& stream) {
    const auto view = StreamUtil::ReadObject<ViewMode::Modes>(stream);
    DepthMode = StreamUtil::ReadObject<DepthModes>(stream);
    const library::Size chip = StreamUtil::ReadSize(stream);
    const int32_t padding = StreamUtil::ReadInt(stream);
    IgnoreDepth = ReadIgnoreDepth(stream);
    // The queue distances may be absent at the end of the stream; the fields then keep their
    // values, 4 by default.
    if (stream.Available() > 0) {
        QStriahgt = StreamUtil::ReadInt(stream);
        QMeandering = StreamUtil::ReadInt(stream);
    }
    // The view comes first in the stream but is made last, since it needs the chip size. Only the
    // isometric one uses the padding.
    switch (view) {
    case ViewMode::Modes::Isometric: ViewMode = ViewMode::MakeIsometricView(chip, padding); break;
    case ViewMode::Modes::Diagonal: ViewMode = ViewMode::MakeDiagonalView(chip, 0, 0); break;
    case ViewMode::Modes::Top: ViewMode = ViewMode::MakeTopView(chip); break;
    }
}

void MapSetting::Serialize(library::OutputStream& stream) const {
    // Deserialize reads in this same order; change both together.
    StreamUtil::WriteObject(stream, DepthMode);
    ViewMode.Serialize(stream);
    StreamUtil::WriteInt(stream, IgnoreDepth);
}

void MapSetting::Deserialize(library::InputStream& stream) {
    DepthMode = StreamUtil::ReadObject<DepthModes>(stream);
    // Nothing of an earlier view may remain.
    ViewMode = {};
    ViewMode.Deserialize(stream);
    IgnoreDepth = ReadIgnoreDepth(stream);
}

}  // namespace framework
