// What a sprite set is made of. It never changes once it is read; sets made of the same file share it.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "library/media/sprite.h"

namespace library {

class DataInputStream;

struct SebRect {
    int16_t x = 0, y = 0, width = 0, height = 0;
    constexpr bool operator==(const SebRect&) const = default;
};

class SebData {
public:
    // A sprite set to be written: for each layer its key pieces by ascending frame number. Between two
    // keys the position moves evenly; before the first and after the last one the layer is empty.
    struct Source {
        int32_t frames = 0;
        std::vector<std::vector<Sprite>> layers;
        std::vector<SebRect> pixel_rects;  // exact boxes of the first frames; may be empty
    };

    // Both throw a FormatError for what the format cannot hold, Read an EOFException for a file cut short.
    static std::shared_ptr<const SebData> Read(std::span<const uint8_t> file);
    static std::vector<uint8_t> Write(const Source& source);

    int32_t Frames() const { return frames_; }
    int32_t Layers() const { return static_cast<int32_t>(heads_.size()) - 1; }

    // What a layer shows, mirrored about the origin as asked. Empty when it shows nothing at that frame.
    Sprite GetSprite(int32_t frame, int32_t layer, bool mirror_u, bool mirror_v) const;

    // Unmirrored boxes of what is drawn. One outside the set is empty.
    const SebRect& Box() const { return box_; }
    SebRect Box(int32_t frame) const;
    // The same without clear borders, when the file has them; else none.
    const std::vector<SebRect>& PixelBoxes() const { return pixel_boxes_; }
    const SebRect& PixelBox() const { return pixel_box_; }

private:
    struct Line {
        int16_t frame = 0, texture = 0, u = 0, v = 0, w = 0, h = 0, x = 0, y = 0;
        uint32_t color = 0xFFFFFFFF;
        uint8_t blend = 0;
        bool reverse_u = false, reverse_v = false;
    };

    static Line ReadLine0(DataInputStream& stream);
    static Line ReadLine1(DataInputStream& stream);
    static Sprite Unpack(const Line& line, bool mirror_u, bool mirror_v);
    void MakeBoxes();
    void ReadBlocks(DataInputStream& stream);

    int32_t frames_ = 0;
    std::vector<int32_t> heads_{0};  // first line of each layer, and the end
    std::vector<Line> lines_;
    std::vector<SebRect> boxes_;
    std::vector<SebRect> pixel_boxes_;
    SebRect box_, pixel_box_;
};

}  // namespace library
