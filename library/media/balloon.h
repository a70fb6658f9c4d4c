// A speech balloon: a line of text, with room or a picture at either side, in a frame with a tail. The point it
// is drawn at is the tip of its tail. It stays within the borders of the screen and gives way to masks.
//
// Drawn into a picture or an off-screen target, it appears on the screen, above that picture.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/gpu/matrix4.h"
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

    const std::string& Text() const { return look_.text; }
    void SetText(std::string_view text);  // is translated
    uint32_t TextColor() const { return look_.textColor; }
    void SetTextColor(uint32_t color) { look_.textColor = color; }
    float Scale() const { return look_.scale; }
    void SetScale(float scale) { look_.scale = scale; }
    const std::shared_ptr<library::Seb>& Seb() const { return look_.seb; }  // of the frame; null: none is drawn
    void SetSeb(std::shared_ptr<library::Seb> seb) { look_.seb = std::move(seb); }
    int FontSize() const { return look_.fontSize; }
    void SetFontSize(int size) { look_.fontSize = size; }
    int WidthMax() const { return widthMax_; }  // wider texts are drawn smaller; 0: any width
    void SetWidthMax(int width) { widthMax_ = width; }
    int Frame() const { return look_.frame; }
    void SetFrame(int frame) { look_.frame = frame; }

    void SetTail(bool show) { look_.isTail = show; }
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
    // Covers an area with a piece of a frame. A width or height of −1 is the piece's own.
    static void DrawRepeat(Graphics& g, float x, float y, int width, int height, const library::Seb& seb, int frame);

    static float Clamp(float val, float min, float max);  // max holds before min
    static float ClampMin(float val, float min);
    static float ClampMax(float val, float max);

    float scale2_ = 1;  // another factor, of the picture that it was drawn into

private:
    struct Side {
        int space = 0;
        std::shared_ptr<library::Seb> seb;
        int frame = 0;
    };
    struct Look {  // all that a copy takes over
        std::string text;
        uint32_t textColor = COLOR_BLACK;
        float scale = 1;
        std::shared_ptr<library::Seb> seb;
        int fontSize = 9;
        int frame = 0;
        bool isTail = true;
        bool isShadow = true;
        uint32_t shadowColor = COLOR_SHADOW;
        Side left, right;
        int topSpace = 0, bottomSpace = 0;
        BalloonRender render;
        BalloonRender2 render2;
        std::vector<Rectangle> masks;
        std::optional<RectangleF> clip;
    };
    struct Mapping;
    class Painting;

    static Side MakeSide(std::shared_ptr<library::Seb> seb, int frame);
    void DrawOnScreen(Graphics& g, float x, float y, const engine::Matrix4& matrix) const;
    int GetFittingFont(const Graphics& g) const;
    void AddToImage(Image& image, const Graphics& g, float x, float y) const;

    Look look_;
    int widthMax_ = 0;
};

}  // namespace library
