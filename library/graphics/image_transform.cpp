#include "library/graphics/image_transform.h"

#include "library/types/fast_math.h"
#include "library/types/numbers.h"

namespace library {

namespace {
constexpr int32_t ONE = 4096;  // of the fixed-point numbers
}

std::array<int32_t, 6> ImageTransform::GetTransform() const {
    const float sin = FastMath::Sin(rotate), cos = FastMath::Cos(rotate);
    const float a = cos * scaleX, b = sin * scaleX, e = sin * scaleY, d = cos * scaleY;
    const auto local_x = static_cast<float>(localX), local_y = static_cast<float>(localY);
    const auto trans_x = static_cast<float>(imageTransX), trans_y = static_cast<float>(imageTransY);
    const float move_x = ((a * local_x + (a * trans_x - e * trans_y)) - e * local_y) + static_cast<float>(x);
    const float move_y = (((b * trans_x + d * trans_y) + b * local_x) + d * local_y) + static_cast<float>(y);
    return {ToInt(a * imageScaleX * ONE), ToInt(e * imageScaleY * -ONE), ToInt(move_x * ONE),
            ToInt(b * imageScaleX * ONE), ToInt(d * imageScaleY * ONE),  ToInt(move_y * ONE)};
}

std::array<int32_t, 2> ImageTransform::GetPoint() const {
    const std::array<int32_t, 6> transform = GetTransform();
    return {transform[2] / ONE, transform[5] / ONE};
}

}  // namespace library
