// A list of sprites to be put into the order of their depth, for a game that draws without the world's depth buffer.
// This one does not: nothing here draws.
#pragma once

#include <algorithm>
#include <cstdint>
#include <vector>

namespace library {
class Graphics;
}

namespace framework {

struct ZObject {
    struct LayerInfo {
        LayerInfo() = default;
        LayerInfo(int32_t index, int32_t length)
            : enable_(true), index_(static_cast<int8_t>(index)), length_(static_cast<int8_t>(length)) {}
        bool enable_ = false;
        int8_t index_ = 0, length_ = 0;
    };
    struct AlphaInfo {
        AlphaInfo() = default;
        AlphaInfo(int32_t op, int32_t src, int32_t dst)
            : enable_(true),
              operator_(static_cast<uint8_t>(op)),
              srcAlpha_(static_cast<uint8_t>(std::min(src, 255))),
              dstAlpha_(static_cast<uint8_t>(std::min(dst, 255))) {}
        bool enable_ = false;
        uint8_t operator_ = 0, srcAlpha_ = 0, dstAlpha_ = 0;
    };
    struct BlendInfo {
        BlendInfo() = default;
        BlendInfo(int32_t mode, uint32_t color) : enable_(true), mode_(static_cast<uint8_t>(mode)), color_(color) {}
        bool enable_ = false;
        uint8_t mode_ = 0;
        uint32_t color_ = 0;
    };

    void Init() { Layer.enable_ = Alpha.enable_ = Blend.enable_ = false; }

    uint8_t Type = 0;
    int32_t Id = 0, Depth = 0, Seb = 0, Frame = 0;
    float X = 0, Y = 0;
    LayerInfo Layer;
    AlphaInfo Alpha;
    BlendInfo Blend;
};

class ZRender {
public:
    void Clear() { objects_.clear(); }
    void Zsort();  // the farthest first
    static int64_t Compare(const ZObject& x, const ZObject& y) { return int64_t{x.Depth} - y.Depth; }

    void Draw(const ZObject& /*object*/, int32_t /*dark*/ = 0) {}
    static void DrawZSortObjects(library::Graphics& /*g*/, int32_t /*typeBits*/ = -1) {}

    std::vector<ZObject> objects_;
};

}  // namespace framework
