/*
 * Reads a placement of up to four comma-separated fields and applies it to the coordinates and
 * anchor of a drawing call. Init turns the fields for x and y into an operator with a number in
 * tenths; the getters later run these against the caller's values, and an empty field passes them
 * through unchanged.
 */
#include "library/graphics/text_format.h"

#include "library/graphics/graphics.h"
#include "library/types/jnumbers.h"
#include "library/types/numbers.h"
#include "library/types/text.h"

namespace library {

void TextFormat::Init(std::string_view format) {
    *this = {};
    const std::vector<std::string> fields = SplitAll(format, ",");
    const auto field = [&fields](std::size_t i) { return i < fields.size() ? Trim(fields[i]) : std::string_view(); };
    if (const auto size = field(0); !size.empty()) font_ = JInteger::ParseInt(size);
    x_ = Place::Read(field(1));
    y_ = Place::Read(field(2));
    if (const auto anchor = field(3); !anchor.empty()) anchor_ = JInteger::ParseInt(anchor);
}

const TextFormat* TextFormat::Create(std::string_view format) {
    static TextFormat shared;
    shared.Init(format);
    return &shared;
}

TextFormat::Place TextFormat::Place::Read(std::string_view field) {
    if (field.empty()) return {};
    Place place{Set};
    constexpr std::string_view SIGNS = "+-*/";
    if (const std::size_t sign = SIGNS.find(field[0]); sign != std::string_view::npos) {
        // Relies on the enum listing Add to Divide in the order of SIGNS: '*' is at 2, and Add + 2
        // is Multiply.
        place.op = static_cast<Operator>(Add + sign);
        field.remove_prefix(1);
    }
    place.tenths = ToInt(JFloat::ParseFloat(field) * 10);
    return place;
}

float TextFormat::Place::Apply(float basis) const {
    const float value = static_cast<float>(tenths) / 10;
    switch (op) {
    case Set: return value;
    case Add: return basis + value;
    case Subtract: return basis - value;
    case Multiply: return basis * value;
    // "/0" leaves the coordinate alone instead of dividing.
    case Divide: return tenths == 0 ? basis : basis / value;
    default: return basis;
    }
}

int TextFormat::GetAnchor(int anchor) const {
    constexpr int HORIZONTAL = Graphics::ANCHOR_LEFT | Graphics::ANCHOR_CENTER | Graphics::ANCHOR_RIGHT;
    constexpr int VERTICAL = Graphics::ANCHOR_TOP | Graphics::ANCHOR_MIDDLE | Graphics::ANCHOR_BOTTOM;
    // Comes first because −1 has all bits set and would pass for both directions.
    if (anchor_ == NONE) return anchor;
    if (anchor_ & HORIZONTAL) anchor &= ~HORIZONTAL;
    if (anchor_ & VERTICAL) anchor &= ~VERTICAL;
    return anchor | anchor_;
}

}  // namespace library
