/*
 * Holds the parts of Color that need the engine's colour or the streams, which its header only
 * declares.
 */
#include "library/types/color.h"

#include "library/graphics/graphics.h"
#include "library/io/streams/stream_util.h"

namespace library {

Color::Color(const engine::Colour& color) : Color(Graphics::ColorToArgb(color)) {}

Color::operator engine::Colour() const { return GetColor(); }

engine::Colour Color::GetColor() const { return Graphics::ArgbToColor(static_cast<uint32_t>(color_)); }

std::string Color::ToString() const {
    return "ARGB(" + std::to_string(A()) + "," + std::to_string(R()) + "," + std::to_string(G()) + "," +
           std::to_string(B()) + ")";
}

// All four channels travel as one int; Deserialize must read the same width.
void Color::Serialize(OutputStream& stream) const { StreamUtil::WriteInt(stream, color_); }

void Color::Deserialize(InputStream& stream) { color_ = StreamUtil::ReadInt(stream); }

}  // namespace library
