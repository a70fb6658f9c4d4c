// A speech balloon: a line of text, with room or a picture at either side, in a frame with a tail. The point it
// is drawn at is the tip of its tail. It stays within the borders of the screen and gives way to masks.
//
// Drawn into a picture or an off-screen target, it appears on the screen, above that picture.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/matrix4.h"
#include "library/graphics/font.h"
#include "library/graphics/rectangle.h"
#include "library/media/seb.h"

namespace library {

class Graphics;

class Balloon {
public:
    static constexpr uint32_t COLOR_BLUE = 0xFF0C45FB;
    static constexpr uint32_t COLOR_RED = 0xFFFF3838;
    static constexpr uint32_t COLOR_BLACK = 0xFF1E1E1E;
    static constexpr uint32_t COLOR_SHADOW = 0xFFACACAC;
    enum Colors : uint32_t { Blue = COLOR_BLUE, Red = COLOR_RED, Black = COLOR_BLACK, Shadow = COLOR_SHADOW };

    // Draw what stands at the sides. y is the top of the line of text, frame counts the draws.
    using BalloonRender = std::function<void(Graphics& g, float y, const RectangleF& left, const RectangleF& right)>;
    using BalloonRender2 =
        std::function<void(Graphics& g, float y, const RectangleF& left, const RectangleF& right, int frame)>;

    Balloon(std::string_view text, uint32_t color);
    Balloon(const Balloon& balloon);  // without its WidthMax
    Balloon& operator=(const Balloon&) = delete;
    void Init(std::string_view text, uint32_t color);
    void Init(const Balloon& from);

    const std::string& Text() const { return text_; }
    void SetText(std::string_view text);  // is translated
    uint32_t TextColor() const { return textColor_; }
    void SetTextColor(uint32_t color) { textColor_ = color; }
    float Scale() const { return scale_; }
    void SetScale(float scale) { scale_ = scale; }
    const std::shared_ptr<library::Seb>& Seb() const { return seb_; }  // of the frame; null: none is drawn
    void SetSeb(std::shared_ptr<library::Seb> seb) { seb_ = std::move(seb); }
    int FontSize() const { return fontSize_; }
    void SetFontSize(int size) { fontSize_ = size; }
    int WidthMax() const { return widthMax_; }  // wider texts are drawn smaller; 0: any width
    void SetWidthMax(int width) { widthMax_ = width; }
    int Frame() const { return frame_; }
    void SetFrame(int frame) { frame_ = frame; }

    void SetTail(bool show) { isTail_ = show; }
    void SetShadow(bool show, uint32_t color);

    // Room around the text, or pictures at its sides, for which there is room by themselves.
    void SetSpace(int left, int right, int top, int bottom);
    void SetSpace(int left, int right, int top, int bottom, BalloonRender render);
    void SetSpace(int left, int right, int top, int bottom, BalloonRender2 render);
    void SetSpace(std::shared_ptr<library::Seb> leftSeb, int leftFrame, std::shared_ptr<library::Seb> rightSeb,
                  int rightFrame, int top = 0, int bottom = 0);
    void SetSpace(std::shared_ptr<library::Seb> leftSeb, int leftFrame, std::shared_ptr<library::Seb> rightSeb,
                  int rightFrame, int top, int bottom, BalloonRender render);
    void SetSpace(std::shared_ptr<library::Seb> leftSeb, int leftFrame, std::shared_ptr<library::Seb> rightSeb,
                  int rightFrame, int top, int bottom, BalloonRender2 render);

    // Areas that it must not cover: it is cut off there, or hidden.
    void AddMask(int x, int y, int width, int height);
    void SetClip(int x, int y, int width, int height);
    static void SetBorder(float left, float right, float top, float bottom);  // of all balloons; NaN: none

    // The matrix maps borders, clip and masks to where the balloon is drawn.
    void Draw(Graphics& g, float x, float y, const engine::Matrix4& matrix = engine::Matrix4::Identity());
    void DrawRepeat(Graphics& g, float x, float y, int width, int height, const library::Seb& seb, int frame) const;

    static float Clamp(float val, float min, float max);  // max holds before min
    static float ClampMin(float val, float min);
    static float ClampMax(float val, float max);

    float scale2_ = 1;  // another factor, of the picture that it was drawn into

private:
    std::string text_;
    uint32_t textColor_ = COLOR_BLACK;
    float scale_ = 1;
    std::shared_ptr<library::Seb> seb_;
    int fontSize_ = 9;
    int widthMax_ = 0;
    int frame_ = 0;
    bool isTail_ = true;
    int leftSpace_ = 0, rightSpace_ = 0, topSpace_ = 0, bottomSpace_ = 0;
    bool isShadow_ = true;
    uint32_t shadowColor_ = COLOR_SHADOW;
    std::shared_ptr<library::Seb> leftSpaceSeb_, rightSpaceSeb_;
    int leftSpaceSebFrame_ = 0, rightSpaceSebFrame_ = 0;
    BalloonRender render_;
    BalloonRender2 render2_;
    std::vector<Rectangle> maskList_;
    bool isClip_ = false;
    RectangleF clip_;
};

}  // namespace library
