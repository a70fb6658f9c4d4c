// For the developer: all variants as texts, to read and to compare.
#include <array>
#include <set>
#include <vector>

#include "library/graphics/shader_builder.h"
#include "library/io/storage/storage.h"
#include "library/types/bytes.h"
#include "library/types/errors.h"

namespace library {

namespace {

using Variants = std::set<int>;  // their keys

// Each variant with each of the bits; 0 leaves it as it is.
Variants Combine(const Variants& variants, const std::vector<int>& bits) {
    Variants all;
    for (const int variant : variants) {
        // Without a 0 among the bits the plain variant drops out of the result. Keys reached in
        // two ways are merged by the set.
        for (const int bit : bits) all.insert(variant | bit);
    }
    return all;
}

Variants ListVariants() {
    using B = ShaderBuilder;
    const std::vector<int> clears = {B::NAMEBIT_CLEAR_COLOR, B::NAMEBIT_CLEAR_DEPTH, B::NAMEBIT_CLEAR_STENCIL};
    const std::vector<int> alphas = {0, B::NAMEBIT_TRANSPARENT, B::NAMEBIT_ALPHATEST};
    const std::vector<int> passes = {0, B::NAMEBIT_OPATRANS1, B::NAMEBIT_OPATRANS2};

    // Each round may add another bit or repeat one already there, so three rounds give the seven
    // combinations of one, two or three clear bits, and never 0.
    Variants all = Combine(Combine(Combine({0}, clears), clears), clears);
    for (const int mode : {B::NAMEBIT_GUI, 0}) {
        const Variants figures = Combine({mode}, {0, B::NAMEBIT_TEXTURE});
        const Variants clips = Combine(Combine(figures, {B::NAMEBIT_SETCLIP}), {0, B::NAMEBIT_MASKMODE});
        // Blending colour and unticolor are alternatives here, as the constructor allows unticolor
        // only without a blend mode.
        const Variants colours =
            Combine(Combine(figures, {0, B::NAMEBIT_USECLIP}), {0, B::NAMEBIT_BLEND, B::NAMEBIT_UNTICOLOR});
        Variants mixed = Combine(Combine(colours, {B::NAMEBIT_ADD, B::NAMEBIT_SUB}),
                                 {B::NAMEBIT_INDEX0, B::NAMEBIT_INDEX1, B::NAMEBIT_INDEX2});
        Variants plain = Combine(colours, {B::NAMEBIT_OPAQUE, 0});
        // GetNameId leaves these bits out for the GUI. Per mode there are 4 clips, 12 × 6 = 72
        // mixed and 12 × 2 = 24 plain variants; outside the GUI these become 72 × 9 = 648 and 24 ×
        // 4 × 3 = 288. With the clears that makes 7 + 100 + 940 = 1047.
        if (mode != B::NAMEBIT_GUI) {
            mixed = Combine(Combine(mixed, alphas), passes);
            // Applying the alphas twice also yields keys with both alpha bits, hence the factor 4.
            plain = Combine(Combine(Combine(plain, alphas), alphas), passes);
        }
        for (const Variants& some : {clips, mixed, plain}) all.insert(some.begin(), some.end());
    }
    return all;
}

// In the order of engine/gpu/gpu.h.
constexpr std::array BLENDS = {"Off", "Over", "Add", "Subtract", "FadeDestination", "KeepDestination"};
// GetCode picks the words by the number of the enum value, so a value inserted in the middle there
// shifts the words here without a compile error.
constexpr std::array ALPHA_TESTS = {"None", "Visible", "Opaque", "Translucent"};
constexpr std::array DEPTH_TESTS = {"NotFarther", "Always"};
constexpr std::array STENCIL_USES = {"Off", "InsideOnly", "WriteOne", "WriteZero"};

}  // namespace

// Reads the state from MakeShader, the same source as ToShader, so the text cannot drift from what
// is drawn. Key 272, texture and opaque, gives Velmo/Texture-Opaque with blend Off, alpha_test
// None and depth_write on.
std::string ShaderBuilder::GetCode(int nameId) {
    const Shader shader = MakeShader(nameId);
    std::string code = shader.name + " {";
    const auto add = [&](const char* field, const std::string& value) {
        code.append("\n\t").append(field).append(" ").append(value);
    };
    const auto add_switch = [&](const char* field, bool is_on) { add(field, is_on ? "on" : "off"); };
    const bool has_texture = nameId & NAMEBIT_TEXTURE;
    add("queue", std::to_string(shader.render_queue));
    add_switch("texture", has_texture);
    // A tint needs a texture: key 48 shows it on, key 32, a shape with the same blend bit, off.
    add_switch("tint", has_texture && nameId & NAMEBIT_BLEND);
    add_switch("vertex_colour", shader.state.vertex_colour);
    add("blend", At(BLENDS, static_cast<int>(shader.state.blend)));
    add("alpha_test", At(ALPHA_TESTS, static_cast<int>(shader.state.alpha_test)));
    add("depth_test", At(DEPTH_TESTS, static_cast<int>(shader.state.depth_test)));
    add_switch("depth_write", shader.state.depth_write);
    add_switch("colour_write", shader.state.colour_write);
    add("stencil", At(STENCIL_USES, static_cast<int>(shader.state.stencil)));
    return code + "\n}";
}

void ShaderBuilder::OutputShaders() {
    for (const int variant : ListVariants()) {
        // The slashes of the name stay in the path: key 19 goes to
        // shader/Velmo/GUI/Clip/Texture.shader.
        Storage::Write(Storage::MEDIA_DATAFOLDER, false, "shader/" + GetName(variant) + ".shader",
                       ToBytes(GetCode(variant)));
    }
}

}  // namespace library
