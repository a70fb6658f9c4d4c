/*
 * Reads a sprite set from its binary form, finds the piece that a layer shows at a frame, and
 * writes sets out. Read collects the keys of all layers in one list, with heads_ marking where
 * each layer begins. MakeBoxes needs that list complete, because it goes through GetSprite, and
 * ReadBlocks comes last, as its boxes start from those of MakeBoxes. Two layouts are read, told
 * apart by the first byte; Write produces only the one marked −1, which ReadLine1 takes in again.
 */
#include "library/media/seb_data.h"

#include <algorithm>
#include <array>
#include <limits>
#include <string>

#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/data_stream.h"
#include "library/types/errors.h"
#include "library/types/numbers.h"

namespace library {

namespace {

constexpr uint32_t WHITE = 0xFFFFFFFF;
constexpr std::array<uint8_t, 4> PIXEL_BOXES = {'R', 'E', 'C', 'T'};  // tag of their block

bool IsShape(int32_t texture) { return texture <= -2 && texture >= -6; }  // whose lines always have a colour

// Grows box by box. The first one alone counts, whatever the box was before.
class Union {
public:
    // A box without size counts too: one at 0 joined with one from 5 to 15 gives 0 to 15.
    void Add(const SebRect& rect) { Add(rect.x, rect.y, rect.x + rect.width, rect.y + rect.height); }
    void Add(int32_t left, int32_t top, int32_t right, int32_t bottom) {
        left_ = std::min(left_, left);
        top_ = std::min(top_, top);
        right_ = std::max(right_, right);
        bottom_ = std::max(bottom_, bottom);
    }
    SebRect Get() const {
        if (left_ > right_) return {};
        return {static_cast<int16_t>(left_), static_cast<int16_t>(top_), static_cast<int16_t>(right_ - left_),
                static_cast<int16_t>(bottom_ - top_)};
    }

private:
    // The limits start reversed, so the first box replaces them all, and Get can tell when none
    // came. left_ must stay declared before top_, which copies it, and right_ before bottom_.
    int32_t left_ = std::numeric_limits<int32_t>::max(), top_ = left_;
    int32_t right_ = std::numeric_limits<int32_t>::min(), bottom_ = right_;
};

SebRect UnionOf(const std::vector<SebRect>& boxes) {
    Union all;
    for (const SebRect& box : boxes) all.Add(box);
    return all.Get();
}

}  // namespace

// --- Reading ----------------------------------------------------------------------------------------------

std::shared_ptr<const SebData> SebData::Read(std::span<const uint8_t> file) {
    ByteArrayInputStream bytes(file);
    DataInputStream stream(bytes);
    auto data = std::make_shared<SebData>();

    // The first byte is the upper one of the layer count, or the version as a negative number.
    const int32_t first = stream.ReadByte();
    if (first < -1) throw FormatError("sprite set of version " + std::to_string(-first));
    const int32_t layers = first == -1 ? stream.ReadShort() : first << 8 | stream.ReadUnsignedByte();
    data->frames_ = stream.ReadShort();
    if (layers < 0 || data->frames_ < 0) throw FormatError("sprite set with a negative size");

    for (int32_t layer = 0; layer < layers; ++layer) {
        const int32_t count = stream.ReadShort();
        // The layout without a version has one more short per layer, which must be taken out of
        // the stream though its value is not used.
        if (first >= 0) stream.ReadShort();
        for (int32_t i = 0; i < count; ++i) {
            Line line = first == -1 ? ReadLine1(stream) : ReadLine0(stream);
            // Blend 1 at full alpha is stored as no blend. This has to come before the next line:
            // a picture with blend 1 and colour 0xFFFF0000 ends up with blend 0 and white.
            if (line.blend == 1 && line.color >> 24 == 255) line.blend = 0;
            if (line.texture >= 0 && line.blend == 0) line.color = WHITE;
            data->lines_.push_back(line);
        }
        // The end of a layer is the head of the next: layers of 3 and 2 keys give 0, 3, 5, and a
        // layer without keys repeats a number.
        data->heads_.push_back(static_cast<int32_t>(data->lines_.size()));
    }
    data->lines_.shrink_to_fit();
    data->MakeBoxes();
    data->ReadBlocks(stream);
    return data;
}

SebData::Line SebData::ReadLine0(DataInputStream& stream) {
    Line line;
    for (int16_t* value : {&line.frame, &line.texture, &line.u, &line.v, &line.w, &line.h, &line.x, &line.y}) {
        *value = stream.ReadShort();
    }
    const int32_t ninth = stream.ReadUnsignedShort(), tenth = stream.ReadUnsignedShort();
    if (line.texture >= 0) {
        line.reverse_u = ninth != 0;
        line.reverse_v = tenth != 0;
        return line;
    }
    // Shapes have a colour there: how it is blended, red; green, blue.
    const int32_t blend = ninth >> 8;
    // The upper byte picks the blend, and all but three values mean none. A ninth of 0x20FF and a
    // tenth of 0x8040 give blend 1 and colour 0x80FF8040.
    line.blend = blend == 0x20 ? 1 : blend == 0x40 ? 2 : blend == 0x80 ? 3 : 0;
    const uint32_t alpha = line.blend == 0 ? 0xFF : 0x80;
    line.color = alpha << 24 | static_cast<uint32_t>(ninth & 0xFF) << 16 | static_cast<uint32_t>(tenth);
    return line;
}

SebData::Line SebData::ReadLine1(DataInputStream& stream) {
    Line line;
    for (int16_t* value : {&line.frame, &line.texture, &line.x, &line.y}) *value = stream.ReadShort();
    const bool is_textured = line.texture >= 0;
    // From here on the fields depend on texture and blend: the key of an unblended picture takes
    // 18 bytes, that of a blended one 22. A condition changed here shifts all that follows in the
    // file, and Write must change with it.
    line.blend = static_cast<uint8_t>(stream.ReadUnsignedByte() & 0x0F);
    if (IsShape(line.texture) || (is_textured && line.blend != 0)) {
        line.color = static_cast<uint32_t>(stream.ReadInt());
    }
    if (is_textured || line.texture == TEXID_HIDELINE) {
        line.u = stream.ReadShort();
        line.v = stream.ReadShort();
    }
    line.w = stream.ReadShort();
    line.h = stream.ReadShort();
    if (is_textured) {
        const int32_t reverse = stream.ReadUnsignedByte();
        line.reverse_u = reverse & 1;
        line.reverse_v = reverse & 2;
    }
    return line;
}

void SebData::MakeBoxes() {
    boxes_.reserve(static_cast<std::size_t>(frames_));
    for (int32_t frame = 0; frame < frames_; ++frame) {
        Union box;
        for (int32_t layer = 0; layer < Layers(); ++layer) {
            // Asked for by frame rather than by key, so places between two keys count as well. The
            // box stays unmirrored, and Seb::Mirror turns it when needed.
            const Sprite sprite = GetSprite(frame, layer, false, false);
            const bool is_seen = sprite && sprite.TexId != TEXID_NONE && sprite.TexId != TEXID_HIDELINE &&
                                 sprite.TexId != TEXID_HIDERECT;
            if (is_seen) box.Add(sprite.X, sprite.Y, sprite.X + sprite.W, sprite.Y + sprite.H);
        }
        boxes_.push_back(box.Get());
    }
    box_ = UnionOf(boxes_);
}

void SebData::ReadBlocks(DataInputStream& stream) {
    while (stream.Available() > 0) {
        const int32_t size = stream.ReadInt();
        // Checked before the block is allocated, so a damaged size cannot ask for more memory than
        // there are bytes left.
        if (size < 0 || size > stream.Available()) throw EOFException("sprite set with a block cut short");
        std::vector<uint8_t> block(static_cast<std::size_t>(size));
        stream.ReadFully(block);
        if (block.size() < 6 || !std::equal(PIXEL_BOXES.begin(), PIXEL_BOXES.end(), block.begin())) continue;

        ByteArrayInputStream bytes(std::span<const uint8_t>(block).subspan(PIXEL_BOXES.size()));
        DataInputStream boxes(bytes);
        const int32_t count = boxes.ReadShort();
        // Frames beyond the count keep the box of their pieces: with 5 frames and 3 boxes, frames
        // 3 and 4 do. Boxes beyond the last frame are read and dropped.
        pixel_boxes_ = boxes_;
        for (int32_t i = 0; i < count; ++i) {
            SebRect box;
            for (int16_t* value : {&box.x, &box.y, &box.width, &box.height}) *value = boxes.ReadShort();
            if (i < frames_) pixel_boxes_[static_cast<std::size_t>(i)] = box;
        }
        pixel_box_ = UnionOf(pixel_boxes_);
    }
}

// --- Looking up -------------------------------------------------------------------------------------------

SebRect SebData::Box(int32_t frame) const {
    return frame >= 0 && frame < frames_ ? boxes_[static_cast<std::size_t>(frame)] : SebRect{};
}

Sprite SebData::Unpack(const Line& line, bool mirror_u, bool mirror_v) {
    Sprite sprite{line.frame, line.texture, line.u,         line.v,         line.w,     line.h,
                  line.x,     line.y,       line.reverse_u, line.reverse_v, line.blend, line.color};
    const bool is_depth_line = line.texture == TEXID_HIDELINE;  // its U, V, W and H are distances
    if (mirror_u) {
        sprite.ReverseU = !sprite.ReverseU;
        // A depth line mirrors by changing signs: from X 10 with U 20 it ran to 30, and now it
        // runs from −10 to −30.
        if (is_depth_line) {
            sprite.X = -sprite.X;
            sprite.U = -sprite.U;
            sprite.W = -sprite.W;
        } else {
            // Halving and doubling rounds an odd width down to an even one: X 4 with width 9 gives
            // −4 − 8 = −12. A change here has to be made in Seb::Mirror too, or boxes and pieces
            // drift apart.
            sprite.X = -sprite.X - 2 * (sprite.W / 2);
        }
    }
    if (mirror_v) {
        sprite.ReverseV = !sprite.ReverseV;
        if (is_depth_line) {
            sprite.Y = -sprite.Y;
            sprite.V = -sprite.V;
            sprite.H = -sprite.H;
        } else {
            sprite.Y = -sprite.Y - 2 * (sprite.H / 2);
        }
    }
    return sprite;
}

Sprite SebData::GetSprite(int32_t frame, int32_t layer, bool mirror_u, bool mirror_v) const {
    if (layer < 0 || layer >= Layers()) return {};
    const auto begin = lines_.begin() + heads_[static_cast<std::size_t>(layer)];
    const auto end = lines_.begin() + heads_[static_cast<std::size_t>(layer) + 1];
    // A layer shows nothing before its first key or after its last. The test for no keys leads, as
    // the others look at a key.
    if (begin == end || frame < begin->frame || frame > (end - 1)->frame) return {};

    // Most layers have a key at every frame.
    const auto guess = begin + std::min<std::ptrdiff_t>(frame - begin->frame, end - begin - 1);
    // The guess holds only when it is the first key of this frame, which is also what the search
    // below would find.
    if (guess->frame == frame && (guess == begin || (guess - 1)->frame < frame))
        return Unpack(*guess, mirror_u, mirror_v);

    // Needs the keys in ascending order of frame. The result is never end, as the frame is at most
    // that of the last key.
    const auto next = std::lower_bound(begin, end, frame, [](const Line& line, int32_t f) { return line.frame < f; });
    Sprite sprite = Unpack(*(next->frame == frame || next == begin ? next : next - 1), mirror_u, mirror_v);
    if (next->frame == frame || next == begin) return sprite;

    // Between two keys the position moves evenly, in steps of 1/4096, and is cut towards 0.
    const Sprite target = Unpack(*next, mirror_u, mirror_v);
    const int32_t elapsed = frame - sprite.FrameNo, length = target.FrameNo - sprite.FrameNo;
    // length is above 0 here, since the frame lies strictly between the two keys. From 10 to 20
    // over 3 frames the step is 40960 / 3 = 13653, so the first frame after the key gives 10 + 3
    // and the second 10 + 6.
    const auto move = [&](int32_t from, int32_t to) { return from + Div((to - from) * 4096, length) * elapsed / 4096; };
    sprite.X = move(sprite.X, target.X);
    sprite.Y = move(sprite.Y, target.Y);
    sprite.FrameNo = frame;
    return sprite;
}

// --- Writing ----------------------------------------------------------------------------------------------

std::vector<uint8_t> SebData::Write(const Source& source) {
    ByteArrayOutputStream bytes;
    DataOutputStream stream(bytes);
    const auto write = [&](int64_t value, const char* what) {
        // These fields are 16 bits wide in the file; a value that does not fit is refused rather
        // than cut.
        if (value < INT16_MIN || value > INT16_MAX)
            throw FormatError("sprite set: " + std::string(what) + " too large");
        stream.WriteShort(static_cast<int32_t>(value));
    };
    const auto write_box = [&](const SebRect& box) {
        for (const int16_t value : {box.x, box.y, box.width, box.height}) stream.WriteShort(value);
    };

    stream.WriteByte(-1);
    write(static_cast<int64_t>(source.layers.size()), "number of layers");
    write(source.frames, "number of frames");
    for (const std::vector<Sprite>& layer : source.layers) {
        write(static_cast<int64_t>(layer.size()), "number of keys");
        int32_t last = -1;
        for (const Sprite& sprite : layer) {
            // GetSprite searches by frame, so the numbers must rise within a layer; starting from
            // −1 lets 0 through and refuses negative ones.
            if (sprite.FrameNo <= last) throw FormatError("sprite set: keys out of order");
            last = sprite.FrameNo;
            const bool is_textured = sprite.TexId >= 0;
            write(sprite.FrameNo, "frame");
            write(sprite.TexId, "picture");
            write(sprite.X, "x");
            write(sprite.Y, "y");
            stream.WriteByte(sprite.Blend);
            if (IsShape(sprite.TexId) || (is_textured && sprite.Blend != 0)) {
                stream.WriteInt(static_cast<int32_t>(sprite.Color));
            }
            if (is_textured || sprite.TexId == TEXID_HIDELINE) {
                write(sprite.U, "u");
                write(sprite.V, "v");
            }
            write(sprite.W, "width");
            write(sprite.H, "height");
            if (is_textured) stream.WriteByte((sprite.ReverseU ? 1 : 0) | (sprite.ReverseV ? 2 : 0));
        }
    }
    if (!source.pixel_rects.empty()) {
        // The size leaves out its own 4 bytes: 4 of tag, 2 of count and 8 for each box make 30 for
        // 3 boxes.
        stream.WriteInt(static_cast<int32_t>(PIXEL_BOXES.size() + 2 + source.pixel_rects.size() * 8));
        for (const uint8_t letter : PIXEL_BOXES) stream.WriteByte(letter);
        write(static_cast<int64_t>(source.pixel_rects.size()), "number of boxes");
        for (const SebRect& box : source.pixel_rects) write_box(box);
    }
    return std::move(bytes).ToByteArray();
}

}  // namespace library
