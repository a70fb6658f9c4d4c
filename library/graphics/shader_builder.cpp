/*
 * Turns a drawing context and a figure into an integer key, and a key into a name and a complete
 * shader state. The constructor takes a snapshot of the context and settles the alpha type,
 * GetNameId packs this into bits, and ToShader works from the bits alone, so whatever is to change
 * the drawing needs its bit in the key. GetNameId sets no clear bits. Where kinds meet in one key,
 * clear goes before clip and clip before figure, in the name as in the state.
 */
#include "library/graphics/shader_builder.h"

#include <unordered_map>

#include "library/graphics/graphics.h"
#include "library/graphics/image.h"
#include "library/io/log.h"

namespace library {

ShaderBuilder::ShaderBuilder(const Graphics& g, Image* image, float alpha, bool white, bool clipRegion,
                             int opaTransOrder)
    : useClip_(g.IsClipEnable()),
      useTexture_(image != nullptr),
      isGUI_(g.IsRenderGUIMode()),
      renderOperator_(g.GetRenderModeOperator()),
      renderSrcAlpha_(g.GetRenderModeSrcRatio()),
      renderDstAlpha_(g.GetRenderModeDstRatio()),
      opaTransOrder_(opaTransOrder) {
    // The full figure without background is plain replacement. This must be folded before the
    // tests below, which treat every operator but OP_REPL as transparent and deny it the unticolor
    // variant.
    if (renderOperator_ == Graphics::OP_ADD && renderSrcAlpha_ >= 255 && renderDstAlpha_ == 0) {
        renderOperator_ = Graphics::OP_REPL;
    }
    if (clipRegion || g.IsFigureClipRecording()) {
        setClip_ = true;
        maskMode_ = g.IsFigureClipRecording() && g.IsFigureClipMask();
    } else {
        useBlendColor_ = g.GetBlendMode() == Graphics::BLEND_COLOR;
        // Vertex colours may be left out only if they would change nothing: full alpha and weight,
        // white vertices, no blending colour. A shape without a texture needs them, as they are
        // its only colour.
        untiColor_ = alpha >= 0.99f && useTexture_ && white && renderOperator_ == Graphics::OP_REPL &&
                     renderSrcAlpha_ > 254 && g.GetBlendMode() == Graphics::BLEND_NONE;
    }

    // The pass number is itself taken as the alpha type, so the values of the Image constants
    // matter here. With neither pass nor image the type stays −1, which sets none of the alpha
    // bits.
    if (opaTransOrder == 1 || opaTransOrder == 2) alphaType_ = opaTransOrder;
    else if (image) alphaType_ = image->GetAlphaType();
    if (renderOperator_ != Graphics::OP_REPL) alphaType_ = Image::ALPHATYPE_TRANSPARENT;
    // An all but invisible figure must not count as opaque, or it would be drawn with blending off
    // and cover what is behind it. From 0.01 to 0.99 any type becomes transparent.
    if (alpha < 0.01f) {
        if (alphaType_ == Image::ALPHATYPE_OPAQUE) alphaType_ = Image::ALPHATYPE_ALPHATEST;
    } else if (alpha <= 0.99f) {
        alphaType_ = Image::ALPHATYPE_TRANSPARENT;
    }
}

int ShaderBuilder::GetNameId() const {
    int id = 0;
    if (isGUI_) id |= NAMEBIT_GUI;
    if (useTexture_) id |= NAMEBIT_TEXTURE;
    // Writing the stencil depends on no colour, operator or alpha type, so leaving here keeps the
    // number of clip variants small.
    if (setClip_) return id | NAMEBIT_SETCLIP | (maskMode_ ? NAMEBIT_MASKMODE : 0);
    if (useClip_) id |= NAMEBIT_USECLIP;
    if (useBlendColor_) id |= NAMEBIT_BLEND;
    if (untiColor_) id |= NAMEBIT_UNTICOLOR;

    // Example: OP_ADD with weights 128 and 127, textured, outside the GUI, with no clip, blending
    // colour or pass, gives 16 + 64 + 8192 + 512 = 8784, named Velmo/Texture-Add0-Trans. With
    // weights 128 and 255 it takes INDEX1 instead.
    const bool crossfade = renderSrcAlpha_ + renderDstAlpha_ == 255;
    if (renderOperator_ == Graphics::OP_SUB) {
        id |= NAMEBIT_SUB | (crossfade ? NAMEBIT_INDEX0 : renderSrcAlpha_ < 1 ? NAMEBIT_INDEX2 : NAMEBIT_INDEX1);
    } else if (renderOperator_ == Graphics::OP_ADD) {
        id |= NAMEBIT_ADD | (crossfade ? NAMEBIT_INDEX0 : renderDstAlpha_ == 255 ? NAMEBIT_INDEX1 : NAMEBIT_INDEX2);
    } else if (alphaType_ == Image::ALPHATYPE_OPAQUE) {
        id |= NAMEBIT_OPAQUE;
    }
    // GUI figures have one queue, no alpha test and no depth writing, so the bits below would only
    // multiply equal variants.
    if (isGUI_) return id;
    if (alphaType_ == Image::ALPHATYPE_TRANSPARENT) id |= NAMEBIT_TRANSPARENT;
    else if (alphaType_ == Image::ALPHATYPE_ALPHATEST) id |= NAMEBIT_ALPHATEST;
    if (opaTransOrder_ == 1) id |= NAMEBIT_OPATRANS1;
    else if (opaTransOrder_ == 2) id |= NAMEBIT_OPATRANS2;
    return id;
}

const std::string& ShaderBuilder::GetName(int nameId) {
    static std::unordered_map<int, std::string> names;
    // An empty entry means not built yet, as a finished name has at least its prefix. References
    // handed out stay valid while the map grows, since unordered_map does not move its elements.
    std::string& name = names[nameId];
    if (!name.empty()) return name;

    const auto add = [&](int bits, const char* piece) {
        if (nameId & bits) name += piece;
    };
    name = "Velmo/";
    if (nameId & NAMEBIT_CLEAR) {
        name += "Clear/";
        add(NAMEBIT_CLEAR_COLOR, "Color");
        add(NAMEBIT_CLEAR_DEPTH, "Depth");
        add(NAMEBIT_CLEAR_STENCIL, "Stencil");
        return name;
    }
    add(NAMEBIT_GUI, "GUI/");
    add(NAMEBIT_SETCLIP, nameId & NAMEBIT_MASKMODE ? "Mask/" : "Clip/");
    add(NAMEBIT_UNTICOLOR, "Unc/");
    add(NAMEBIT_USECLIP, "Clipped");
    name += nameId & NAMEBIT_TEXTURE ? "Texture" : "Shape";
    add(NAMEBIT_BLEND, "Blend");
    add(NAMEBIT_ADD, "-Add");
    add(NAMEBIT_SUB, "-Sub");
    add(NAMEBIT_INDEX0, "0");
    add(NAMEBIT_INDEX1, "1");
    add(NAMEBIT_INDEX2, "2");
    add(NAMEBIT_OPAQUE, "-Opaque");
    add(NAMEBIT_TRANSPARENT, "-Trans");
    add(NAMEBIT_ALPHATEST, "-Alpha");
    add(NAMEBIT_OPATRANS1, "OT1");
    add(NAMEBIT_OPATRANS2, "OT2");
    return name;
}

namespace {

using engine::AlphaTest;
using engine::Blend;
using engine::DepthTest;
using engine::PassState;
using engine::StencilUse;
using Builder = ShaderBuilder;

PassState ClearState(int id) {
    PassState state;
    state.blend = Blend::Off;
    // A clear has to reach every pixel it covers, whatever depth is already there.
    state.depth_test = DepthTest::Always;
    state.depth_write = id & Builder::NAMEBIT_CLEAR_DEPTH;
    state.colour_write = id & Builder::NAMEBIT_CLEAR_COLOR;
    if (id & Builder::NAMEBIT_CLEAR_STENCIL) state.stencil = StencilUse::WriteZero;
    return state;
}

// A picture's own alpha decides where it writes, whatever colour it is drawn in.
PassState SetClipState(int id) {
    PassState state;
    state.blend = Blend::KeepDestination;
    state.alpha_test = AlphaTest::Visible;
    state.stencil = id & Builder::NAMEBIT_MASKMODE ? StencilUse::WriteZero : StencilUse::WriteOne;
    // A shape has no texture to take its alpha from, so it keeps the vertex colour.
    state.vertex_colour = !(id & Builder::NAMEBIT_TEXTURE);
    return state;
}

Blend FigureBlend(int id) {
    const bool add = id & Builder::NAMEBIT_ADD, sub = id & Builder::NAMEBIT_SUB;
    if (!add && !sub) return id & Builder::NAMEBIT_OPAQUE ? Blend::Off : Blend::Over;
    if (id & Builder::NAMEBIT_INDEX0) return add ? Blend::Over : Blend::Subtract;
    if (id & Builder::NAMEBIT_INDEX1) return add ? Blend::Add : Blend::Subtract;
    // Off is for a key with an operator but no index, which GetNameId does not produce but
    // ToShader must still answer.
    return id & Builder::NAMEBIT_INDEX2 ? Blend::FadeDestination : Blend::Off;
}

AlphaTest FigureAlphaTest(int id) {
    if (id & Builder::NAMEBIT_GUI) return AlphaTest::None;
    if (id & Builder::NAMEBIT_OPATRANS1) return AlphaTest::Opaque;
    if (id & Builder::NAMEBIT_OPATRANS2) return AlphaTest::Translucent;
    // With both bits set, transparent wins, here as in FigureQueue. The passes of a mixed picture
    // were decided above, whatever the alpha bits say.
    return id & Builder::NAMEBIT_ALPHATEST && !(id & Builder::NAMEBIT_TRANSPARENT) ? AlphaTest::Visible
                                                                                   : AlphaTest::None;
}

int FigureQueue(int id) {
    if (id & Builder::NAMEBIT_GUI) return ShaderManager::QUEUE_GEOMETRY;
    const int queue = id & Builder::NAMEBIT_TRANSPARENT ? ShaderManager::QUEUE_TRANSPARENT
                      : id & Builder::NAMEBIT_ALPHATEST ? ShaderManager::QUEUE_ALPHATEST
                                                        : ShaderManager::QUEUE_GEOMETRY;
    return id & Builder::NAMEBIT_INDEX2 ? queue - 1 : queue;  // weakens the background before others add to it
}

PassState FigureState(int id) {
    PassState state;
    state.blend = FigureBlend(id);
    state.alpha_test = FigureAlphaTest(id);
    // Transparent figures leave the depth alone, so that they do not hide figures behind them that
    // are drawn later.
    state.depth_write = !(id & (Builder::NAMEBIT_GUI | Builder::NAMEBIT_TRANSPARENT));
    state.vertex_colour = !(id & Builder::NAMEBIT_UNTICOLOR);
    if (id & Builder::NAMEBIT_USECLIP) state.stencil = StencilUse::InsideOnly;
    return state;
}

}  // namespace

Shader ShaderBuilder::ToShader(int nameId) {
    Log::Info("ｼｪｰﾀﾞｰのﾗﾝﾀｲﾑ生成:" + GetName(nameId));
    return MakeShader(nameId);
}

// Kept apart from ToShader so that GetCode can use it without a log entry for each variant.
Shader ShaderBuilder::MakeShader(int nameId) {
    if (nameId & NAMEBIT_CLEAR) return {GetName(nameId), ClearState(nameId), ShaderManager::QUEUE_GEOMETRY};
    if (nameId & NAMEBIT_SETCLIP) return {GetName(nameId), SetClipState(nameId), ShaderManager::QUEUE_TRANSPARENT};
    return {GetName(nameId), FigureState(nameId), FigureQueue(nameId)};
}

}  // namespace library
