// Where a text goes in languages other than Japanese: "size, x, y, anchor", any of them empty. x and y replace
// those of the drawing call, or change them with a sign in front: "+2.5", "-3", "*1.5", "/2".
#pragma once

#include <string_view>

namespace library {

class TextFormat {
public:
    TextFormat() = default;
    explicit TextFormat(std::string_view format) { Init(format); }
    void Init(std::string_view format);

    // Fills the one shared format: use it before the next call.
    static const TextFormat* Create(std::string_view format);

    static constexpr int NONE = -1;
    int GetFont() const { return font_; }  // for Font::SetSize with presets; NONE: that of the context
    float GetX(float x) const { return x_.Apply(x); }
    float GetY(float y) const { return y_.Apply(y); }
    int GetAnchor(int anchor) const;  // its bits replace those of the same direction

private:
    struct Place {
        enum Operator { Keep, Set, Add, Subtract, Multiply, Divide };
        Operator op = Keep;
        int tenths = 0;

        static Place Read(std::string_view field);
        float Apply(float basis) const;
    };

    int font_ = NONE;
    int anchor_ = NONE;
    Place x_, y_;
};

}  // namespace library
