/*
 * Brings a vector to length 1 and leaves its stored form to StreamUtil, through which both reading
 * and writing go.
 */
#include "library/types/geometry/vector_3d.h"

#include "library/io/streams/stream_util.h"
#include "library/types/errors.h"

namespace library {

void Vector3D::Normalize() {
    if (x_ == 0 && y_ == 0 && z_ == 0) throw ArithmeticError("the direction of nothing");
    const float length = FastMath::Sqrt(Dot(*this));
    // The squares of very small parts can sink to 0 though the parts are not 0. Such a vector
    // stays as it is, rather than being divided by 0.
    if (length != 0) *this = *this / length;
}

void Vector3D::Serialize(OutputStream& stream) const { StreamUtil::WriteVector3D(stream, *this); }

void Vector3D::Deserialize(InputStream& stream) { *this = StreamUtil::ReadVector3D(stream); }

}  // namespace library
