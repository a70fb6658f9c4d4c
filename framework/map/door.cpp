/*
 * Describes a line on the map with the zone and the circle around it, and saves and loads them.
 * SetLine derives centre, radius and corners; these are saved too, so loading does not compute
 * them again. The building is saved as its index on the map.
 */
#include "framework/map/door.h"

#include <algorithm>

#include "framework/map/vf_map.h"
#include "library/io/streams/stream_util.h"

namespace framework {

using library::PointF;
using library::StreamUtil;

void Door::SetLine(const PointF& p1, const PointF& p2, float range) {
    p1_ = p1;
    p2_ = p2;
    range_ = range;
    const PointF line = p2 - p1;
    const float length = line.Length();
    center_ = p1 + line / 2.0f;
    radius_ = std::max(10.0f, 1.5f * std::max(length, range));
    // At a right angle on the ground, which the isometric picture shows twice as wide as high.
    const PointF side = PointF(-line.Y / length * 2, line.X / length * 0.5f) * range;
    // The two ends must differ, since the line is divided by its length. From (0, 0) to (40, 0)
    // with range 8, `side` is (0, 4), the corners lie 4 above and below the line, and the radius
    // is 60.
    area_ = {p1 - side, p1 + side, p2 + side, p2 - side};
}

void Door::Serialize(library::OutputStream& stream) const {
    StreamUtil::WriteLong(stream, id_);
    StreamUtil::WritePointF(stream, p1_);
    StreamUtil::WritePointF(stream, p2_);
    StreamUtil::WriteString(stream, std::string_view(arg_));
    StreamUtil::WriteFloat(stream, range_);
    StreamUtil::WritePointF(stream, center_);
    StreamUtil::WriteFloat(stream, radius_);
    StreamUtil::WriteBoolean(stream, IsDispose);
    for (const PointF& corner : area_) StreamUtil::WritePointF(stream, corner);
    StreamUtil::WriteInt(stream, map_->IndexOf(build_.lock().get()));
}

void Door::Deserialize(library::InputStream& stream) {
    id_ = StreamUtil::ReadLong(stream);
    p1_ = StreamUtil::ReadPointF(stream);
    p2_ = StreamUtil::ReadPointF(stream);
    arg_ = StreamUtil::ReadString(stream).value_or("");
    range_ = StreamUtil::ReadFloat(stream);
    center_ = StreamUtil::ReadPointF(stream);
    radius_ = StreamUtil::ReadFloat(stream);
    IsDispose = StreamUtil::ReadBoolean(stream);
    for (PointF& corner : area_) corner = StreamUtil::ReadPointF(stream);
    build_.reset();
    const int32_t index = StreamUtil::ReadInt(stream);
    // The lookup is put off, and the weak pointer allows for the door being gone by then.
    StreamUtil::AddFinalDeserialize([weak = weak_from_this(), index] {
        if (const auto door = weak.lock()) door->build_ = door->map_->GetBuilding(index);
    });
}

}  // namespace framework
