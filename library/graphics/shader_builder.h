// Reduces the state of a drawing context to a variant: a key of some bits, from which follow its name and
// the way it draws.
#pragma once

#include <cstdint>
#include <string>

#include "library/graphics/shader_manager.h"

namespace library {

class Graphics;
class Image;

class ShaderBuilder {
public:
    static constexpr int NAMEBIT_GUI = 1;       // at once, on the screen
    static constexpr int NAMEBIT_SETCLIP = 2;   // writes the stencil instead of colours
    static constexpr int NAMEBIT_USECLIP = 4;   // shows only inside the clip
    static constexpr int NAMEBIT_MASKMODE = 8;  // cuts out of the stencil
    static constexpr int NAMEBIT_TEXTURE = 16;
    static constexpr int NAMEBIT_BLEND = 32;  // moves the texture towards a colour
    static constexpr int NAMEBIT_ADD = 64;
    static constexpr int NAMEBIT_SUB = 128;
    static constexpr int NAMEBIT_OPAQUE = 256;
    static constexpr int NAMEBIT_TRANSPARENT = 512;
    static constexpr int NAMEBIT_ALPHATEST = 1024;
    static constexpr int NAMEBIT_OPATRANS1 = 2048;   // the opaque pixels of a mixed picture
    static constexpr int NAMEBIT_OPATRANS2 = 4096;   // the others
    static constexpr int NAMEBIT_INDEX0 = 8192;      // weights of figure and background sum up to 255
    static constexpr int NAMEBIT_INDEX1 = 16384;     // the background keeps its full weight
    static constexpr int NAMEBIT_INDEX2 = 32768;     // only weakens the background
    static constexpr int NAMEBIT_UNTICOLOR = 65536;  // the texture as it is, without vertex colours
    static constexpr int NAMEBIT_CLEAR_COLOR = 131072;
    static constexpr int NAMEBIT_CLEAR_DEPTH = 262144;
    static constexpr int NAMEBIT_CLEAR_STENCIL = 524288;
    static constexpr int NAMEBIT_CLEAR = NAMEBIT_CLEAR_COLOR | NAMEBIT_CLEAR_DEPTH | NAMEBIT_CLEAR_STENCIL;

    // `white`: no vertex is darker than the texture. `alpha`: of the figure as a whole, 0..1.
    // `opaTransOrder`: 1 or 2 for the passes of a mixed picture, else −1.
    ShaderBuilder(const Graphics& g, Image* image, float alpha, bool white = true, bool clipRegion = false,
                  int opaTransOrder = -1);

    int GetNameId() const;
    bool IsUntiColor() const { return untiColor_; }

    static const std::string& GetName(int nameId);
    static Shader ToShader(int nameId);  // every combination of bits has one

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    static std::string GetCode(int nameId);  // what ToShader makes of it, to read
    static void OutputShaders();             // writes that of every variant below "shader/" in the data folder

private:
    static Shader MakeShader(int nameId);

    bool setClip_ = false, maskMode_ = false, useBlendColor_ = false, untiColor_ = false;
    const bool useClip_, useTexture_, isGUI_;
    int renderOperator_;
    const int renderSrcAlpha_, renderDstAlpha_;
    int alphaType_ = -1;
    const int opaTransOrder_;
};

}  // namespace library
