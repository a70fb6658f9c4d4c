// The shared values of the stream format, field by field.
#include "library/io/streams/stream_util.h"
#include "library/types/geometry/cylinder.h"
#include "library/types/fixed_float.h"
#include "library/types/geometry/location.h"
#include "library/types/geometry/rect.h"
#include "library/types/geometry/size.h"
#include "library/types/geometry/vector_3d.h"
#include "library/types/masked/x_string.h"

namespace library {

namespace {

// The unnamed parameter only picks the overload: the type of the field about to be filled decides
// between ReadInt and ReadFloat.
int32_t ReadField(InputStream& stream, int32_t) { return StreamUtil::ReadInt(stream); }
float ReadField(InputStream& stream, float) { return StreamUtil::ReadFloat(stream); }

// Fills a fresh value through the pointers that Fields() lists. The order of that list is the
// stored order, so changing it changes the format.
template <class Value>
Value ReadFields(InputStream& stream) {
    Value value;
    for (auto* const field : value.Fields()) *field = ReadField(stream, *field);
    return value;
}

template <class Value>
void WriteFields(OutputStream& stream, const Value& value) {
    // WriteObject chooses the form by the number's C++ type. Numbers() must therefore keep the
    // order and the number types of Fields(), or ReadFields picks up the wrong bytes.
    for (const auto number : value.Numbers()) StreamUtil::WriteObject(stream, number);
}

}  // namespace

// Each use defines one pair of members: Circle gives ReadCircle and WriteCircle. The type needs
// both Fields() and Numbers().
#define LIBRARY_VALUE_STREAMS(Value)                                                         \
    Value StreamUtil::Read##Value(InputStream& stream) { return ReadFields<Value>(stream); } \
    void StreamUtil::Write##Value(OutputStream& stream, const Value& value) { WriteFields(stream, value); }

LIBRARY_VALUE_STREAMS(Circle)
LIBRARY_VALUE_STREAMS(CircleF)
LIBRARY_VALUE_STREAMS(Cylinder)
LIBRARY_VALUE_STREAMS(CylinderF)
LIBRARY_VALUE_STREAMS(Location)
LIBRARY_VALUE_STREAMS(Point)
LIBRARY_VALUE_STREAMS(PointF)
LIBRARY_VALUE_STREAMS(Rect)
LIBRARY_VALUE_STREAMS(RectF)
LIBRARY_VALUE_STREAMS(Size)
LIBRARY_VALUE_STREAMS(SizeF)
LIBRARY_VALUE_STREAMS(Vector3D)

Vector3D StreamUtil::ReadVector3D_iOS_OLD(InputStream& stream) {
    Vector3D vector;
    // Same field order as ReadVector3D, but each float is decoded by ReadFloat_iOS_OLD.
    for (float* const field : vector.Fields()) *field = ReadFloat_iOS_OLD(stream);
    return vector;
}

FixedFloat StreamUtil::ReadFixedFloat(InputStream& stream) {
    FixedFloat value;
    value.Deserialize(stream);
    return value;
}

void StreamUtil::WriteString(OutputStream& stream, const XString& text) { WriteString(stream, text.Value()); }

void StreamUtil::WriteFixedFloat(OutputStream& stream, const FixedFloat& value) { value.Serialize(stream); }

}  // namespace library
