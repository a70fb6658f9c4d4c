// Short texts that somebody drew by hand: pictures of the package, a folder for each language
// ("graphics_font/ja-jp/dai.png"), twice as large as they are shown.
#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/gpu/gpu.h"

namespace library {

class Graphics;
class Image;

class GraphicsFont {
public:
    using Colour = engine::Colour;

    // One text and, for the tool that makes its picture, its look.
    class Data {
    public:
        Data();
        Data(std::string_view file, std::string_view text, int32_t fontSize, int32_t wideSize,
             const std::vector<uint32_t>& fontColors, std::vector<int32_t> fontColorEasing, uint32_t shadowColor,
             const std::vector<uint32_t>& outlineColors);
        Data(std::string_view file, std::string_view text, int32_t fontSize, int32_t wideSize,
             std::vector<Colour> fontColors, std::vector<int32_t> fontColorEasing, Colour shadowColor,
             std::vector<Colour> outlineColors);
        // Colours as GetColor reads them, with "|" between them; easing as GetInts reads it.
        Data(std::string_view file, std::string_view text, int32_t fontSize, int32_t wideSize,
             std::string_view fontColors, std::string_view fontColorEasing, std::string_view shadowColor,
             std::string_view outlineColors);
        void Init(std::string_view file, std::string_view text, int32_t fontSize, int32_t wideSize,
                  std::vector<Colour> fontColors, std::vector<int32_t> fontColorEasing, Colour shadowColor,
                  std::vector<Colour> outlineColors);
        void Dispose();
        int32_t GetHashCode() const;  // the one stored with the picture, else that of the look

        std::string File, Text;
        int32_t FontSize = 12, WideSize = 0;
        std::vector<Colour> FontColors;
        std::vector<int32_t> FontColorEasing;
        std::vector<Colour> OutlineColors;
        Colour ShadowColor{0, 0, 0, 0};
        std::shared_ptr<Image> image_;  // null until the tool has made it
        std::string langCode_;
        int32_t hashCode_ = 0;
    };

    GraphicsFont() = delete;

    static std::string GetFolder();                                                    // of the present language
    static std::shared_ptr<Data> Search(std::string_view file, int32_t hashCode = 0);  // 0: any
    // False when there is no such picture. widthMax −1: any width.
    static bool Draw(Graphics& g, std::string_view file, float x, float y, int32_t widthMax, int32_t anchor);
    static void Create(std::shared_ptr<Data> data, bool enforce);  // in the editor: has its picture made
    static void DisposeAll();                                      // when the application ends

    static Colour GetColor(std::string_view s);  // "255,0,0" or "255,0,0,128"
    static std::vector<int32_t> GetInts(std::string_view s);

    static inline std::deque<std::shared_ptr<Data>> taskList_;  // waiting for the tool
};

}  // namespace library
