/*
 * Checks how drawing state becomes a shader variant, in three stages: the settings reduce to a
 * number of bits, the number gives a name, and the same number gives blend, alpha test, depth,
 * stencil and queue. A table of draws runs through one shared context and one shared image, so the
 * settings of a row are put in place anew before its number is taken. The last test writes the
 * variants to storage as text and reads some back under their names.
 */
#include "library/graphics/shader_builder.h"

#include <gtest/gtest.h>

#include <map>

#include "engine/testing/test_host.h"
#include "library/graphics/graphics.h"
#include "library/graphics/image.h"
#include "library/io/storage/storage.h"

namespace library {
namespace {

using engine::AlphaTest;
using engine::Blend;
using engine::StencilUse;
using B = ShaderBuilder;

TEST(ShaderBuilder, NamesVariantsByTheirBits) {
    // The plain numbers fix the values of the bits themselves: 65808 is 65536 + 256 + 16 and 528
    // is 512 + 16. If a constant got another value, rows built from NAMEBIT constants could still
    // agree with each other, but these would fail.
    const std::map<int, std::string> names = {
        {65808, "Velmo/Unc/Texture-Opaque"},
        {528, "Velmo/Texture-Trans"},
        {11, "Velmo/GUI/Mask/Shape"},
        {786432, "Velmo/Clear/DepthStencil"},
        {B::NAMEBIT_GUI | B::NAMEBIT_SETCLIP | B::NAMEBIT_TEXTURE, "Velmo/GUI/Clip/Texture"},
        {B::NAMEBIT_USECLIP | B::NAMEBIT_TEXTURE | B::NAMEBIT_BLEND | B::NAMEBIT_ADD | B::NAMEBIT_INDEX1 |
             B::NAMEBIT_TRANSPARENT,
         "Velmo/ClippedTextureBlend-Add1-Trans"},
        {B::NAMEBIT_SUB | B::NAMEBIT_INDEX2 | B::NAMEBIT_ALPHATEST | B::NAMEBIT_OPATRANS1, "Velmo/Shape-Sub2-AlphaOT1"},
        {B::NAMEBIT_CLEAR, "Velmo/Clear/ColorDepthStencil"},
    };
    for (const auto& [id, name] : names) EXPECT_EQ(B::GetName(id), name);
    // Compares addresses, not texts: asking twice for one id must give the same string object, so
    // GetName can't return a fresh copy.
    EXPECT_EQ(&B::GetName(528), &B::GetName(528));
}

// One row of settings with the results expected from them. The rows are filled by position, so a
// field that is moved or added here shifts the meaning of the values in the table.
struct Draw {
    const char* name;
    int alpha_type;
    float alpha;
    std::array<int, 3> mode;
    bool clipped, batch;
    int id;
    Blend blend;
    AlphaTest alpha_test;
    bool depth_write;
    int queue;
};

TEST(ShaderBuilder, ReducesTheContextToAVariant) {
    // Declared before the context and the image, so it is destroyed after both of them.
    engine::TestHost host;
    Graphics g;
    const auto image = Image::CreateImage(4, 4, Image::Format::ARGB32, Image::Filter::Point);
    const int picture = B::NAMEBIT_TEXTURE;
    const int unc = picture | B::NAMEBIT_UNTICOLOR, trans = picture | B::NAMEBIT_TRANSPARENT;
    // Rows differ in few settings, to show what tips the choice. Alpha 0.5 turns the opaque
    // picture from queue 2000 with depth writing into 528, Blend::Over at 3000 without it. In mode
    // 1, the pair 128 and 127, which adds up to 255, gives INDEX0 and Blend::Over; 128 with 255
    // gives INDEX1 and Blend::Add; 0 with 200 gives INDEX2 and Blend::FadeDestination, one queue
    // earlier at 2999. Mode 1 with 255 and 0 falls back to the plain opaque variant.
    const Draw draws[] = {
        {"opaque", 0, 1, {0, 255, 0}, false, true, 65808, Blend::Off, AlphaTest::None, true, 2000},
        {"opaque, at half alpha", 0, 0.5f, {0, 255, 0}, false, true, 528, Blend::Over, AlphaTest::None, false, 3000},
        {"opaque, invisible",
         0,
         0,
         {0, 255, 0},
         false,
         true,
         picture | B::NAMEBIT_ALPHATEST,
         Blend::Over,
         AlphaTest::Visible,
         true,
         2450},
        {"hard edges",
         1,
         1,
         {0, 255, 0},
         false,
         true,
         unc | B::NAMEBIT_ALPHATEST,
         Blend::Over,
         AlphaTest::Visible,
         true,
         2450},
        {"translucent",
         2,
         1,
         {0, 255, 0},
         false,
         true,
         unc | B::NAMEBIT_TRANSPARENT,
         Blend::Over,
         AlphaTest::None,
         false,
         3000},
        {"darkened",
         0,
         1,
         {0, 128, 0},
         false,
         true,
         picture | B::NAMEBIT_OPAQUE,
         Blend::Off,
         AlphaTest::None,
         true,
         2000},
        {"full addition of nothing else",
         0,
         1,
         {1, 255, 0},
         false,
         true,
         65808,
         Blend::Off,
         AlphaTest::None,
         true,
         2000},
        {"cross-fade",
         0,
         0.5f,
         {1, 128, 127},
         false,
         true,
         trans | B::NAMEBIT_ADD | B::NAMEBIT_INDEX0,
         Blend::Over,
         AlphaTest::None,
         false,
         3000},
        {"added light",
         0,
         0.5f,
         {1, 128, 255},
         false,
         true,
         trans | B::NAMEBIT_ADD | B::NAMEBIT_INDEX1,
         Blend::Add,
         AlphaTest::None,
         false,
         3000},
        {"weaker background",
         0,
         0.2f,
         {1, 0, 200},
         false,
         true,
         trans | B::NAMEBIT_ADD | B::NAMEBIT_INDEX2,
         Blend::FadeDestination,
         AlphaTest::None,
         false,
         2999},
        {"subtracted",
         0,
         0.5f,
         {2, 100, 255},
         false,
         true,
         trans | B::NAMEBIT_SUB | B::NAMEBIT_INDEX1,
         Blend::Subtract,
         AlphaTest::None,
         false,
         3000},
        {"clipped",
         2,
         1,
         {0, 255, 0},
         true,
         true,
         unc | B::NAMEBIT_TRANSPARENT | B::NAMEBIT_USECLIP,
         Blend::Over,
         AlphaTest::None,
         false,
         3000},
        {"at once",
         2,
         0.5f,
         {0, 255, 0},
         false,
         false,
         picture | B::NAMEBIT_GUI,
         Blend::Over,
         AlphaTest::None,
         false,
         2000},
    };
    for (const Draw& draw : draws) {
        // Clears what the row before has left. The row "at once" skips BeginGLRender, and its
        // expected variant has the GUI bit and queue 2000 although it blends.
        g.ResetRender();
        if (draw.batch) g.BeginGLRender(draw.clipped);
        g.SetClipEnable(draw.clipped);
        g.SetRenderMode(draw.mode[0], draw.mode[1], draw.mode[2]);
        image->SetAlphaType(draw.alpha_type);
        const int id = B(g, image.get(), draw.alpha).GetNameId();
        EXPECT_EQ(id, draw.id) << draw.name << " is " << B::GetName(id) << ", not " << B::GetName(draw.id);
        // Built from the number alone, without the context or the image, so the id has to carry
        // all that the state needs.
        const Shader shader = B::ToShader(id);
        EXPECT_EQ(shader.state.blend, draw.blend) << draw.name;
        EXPECT_EQ(shader.state.alpha_test, draw.alpha_test) << draw.name;
        EXPECT_EQ(shader.state.depth_write, draw.depth_write) << draw.name;
        EXPECT_EQ(shader.state.stencil, draw.clipped ? StencilUse::InsideOnly : StencilUse::Off) << draw.name;
        EXPECT_EQ(shader.render_queue, draw.queue) << draw.name;
        g.EndGLRender(true);
    }
    // The last row left alpha type 2 on the shared image, so mode and type are set back before the
    // final check.
    g.SetRenderMode();
    image->SetAlphaType(Image::ALPHATYPE_OPAQUE);
    EXPECT_FALSE(B(g, image.get(), 1, false).IsUntiColor());  // a vertex is darker than the texture
}

TEST(ShaderBuilder, WritesAllVariantsForTheDeveloper) {
    engine::TestHost host;
    B::OutputShaders();
    // The slashes in a variant's name become folders: "Velmo/GUI/Mask/Shape" is looked up as
    // "shader/Velmo/GUI/Mask/Shape.shader". An absent file reads as "missing", which shows up
    // plainly in a failed comparison.
    const auto read = [&](const std::string& name) {
        const auto file = Storage::Read(Storage::MEDIA_DATAFOLDER, false, "shader/" + name + ".shader");
        return file ? std::string(file->begin(), file->end()) : "missing";
    };
    // Compares the whole text, so tabs, the order of the lines and the lack of a line break after
    // the brace all count. Queue 2999 and FadeDestination agree with the "weaker background" row
    // above, and the clipped name brings InsideOnly.
    EXPECT_EQ(read("Velmo/ClippedTextureBlend-Add2-Trans"),
              "Velmo/ClippedTextureBlend-Add2-Trans {\n"
              "\tqueue 2999\n"
              "\ttexture on\n"
              "\ttint on\n"
              "\tvertex_colour on\n"
              "\tblend FadeDestination\n"
              "\talpha_test None\n"
              "\tdepth_test NotFarther\n"
              "\tdepth_write off\n"
              "\tcolour_write on\n"
              "\tstencil InsideOnly\n"
              "}");
    for (const char* const name : {"Velmo/Clear/DepthStencil", "Velmo/GUI/Mask/Shape", "Velmo/GUI/Unc/Texture-Opaque",
                                   "Velmo/Clip/Texture", "Velmo/Texture-Trans-AlphaOT2"}) {
        EXPECT_NE(read(name), "missing") << name;
    }
}

}  // namespace
}  // namespace library
