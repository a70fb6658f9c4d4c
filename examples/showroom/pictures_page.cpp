// Pictures in every position and size, and shapes made of triangles.

#include <array>
#include <cmath>
#include <numbers>
#include <vector>

#include "engine/host.h"
#include "examples/showroom/page.h"
#include "examples/showroom/palette.h"

namespace showroom {

namespace {

using engine::GetHost;
using engine::Matrix4;
using engine::Vertex;

// Exchanges red and blue and leaves alpha and green in place, since vertices hold their colour in
// the other order. VERMILION, 0xFFEC5B3F, becomes 0xFF3F5BEC.
uint32_t Rgba(uint32_t argb) { return (argb & 0xFF00FF00) | (argb & 0xFF) << 16 | (argb >> 16 & 0xFF); }

// A disc or a star: its points lie on two circles in turn.
void DrawFan(float x, float y, float radius, float inner, int points, uint32_t centre, uint32_t edge) {
    // The centre is vertex 0, so point i of the rim is vertex i + 1.
    std::vector<Vertex> vertices = {{x, y, 0, 0, 0, Rgba(centre)}};
    std::vector<uint32_t> indices;
    for (int i = 0; i < points; ++i) {
        // The first point stands straight above the centre and the rest follow clockwise, as y
        // grows downwards and the cosine is subtracted.
        const float turn = static_cast<float>(i) / static_cast<float>(points) * 2 * std::numbers::pi_v<float>;
        // Even points take the outer circle and odd ones the inner. Ten points thus give a star of
        // five spikes, and two equal radii give a plain polygon. A star needs an even count, or
        // two outer points meet where the rim closes.
        const float r = i % 2 == 0 ? radius : inner;
        vertices.push_back({x + r * std::sin(turn), y - r * std::cos(turn), 0, 0, 0, Rgba(edge)});
        // The last triangle closes the rim by going back to vertex 1: with 6 points, i = 5 gives
        // 0, 6, 1.
        const uint32_t next = i + 1 == points ? 1 : static_cast<uint32_t>(i) + 2;
        indices.insert(indices.end(), {0, static_cast<uint32_t>(i) + 1, next});
    }
    GetHost().gpu->Draw({}, vertices, indices, Matrix4::Identity());
}

// Owns three textures and a mesh from its making to its end, so the GPU must be there for both.
class PicturesPage : public Page {
public:
    ~PicturesPage() override {
        GetHost().gpu->DeleteTexture(horse_);
        GetHost().gpu->DeleteTexture(smooth_);
        GetHost().gpu->DeleteTexture(flower_);
        GetHost().gpu->DeleteMesh(mesh_);
    }

    // The members below are already initialised when this body runs, so the ids it sets up exist.
    PicturesPage() {
        engine::Gpu& gpu = *GetHost().gpu;
        gpu.SetSampling(smooth_, engine::TextureFilter::Bilinear, engine::TextureWrap::Clamp);
        // DrawSizes asks for fifteen flowers in one picture, which works only if the texture
        // repeats.
        gpu.SetSampling(flower_, engine::TextureFilter::Point, engine::TextureWrap::Repeat);
        // A square of 28 dots around the origin, so that a rotation turns it about its middle. The
        // upper corners have v = 1 because MakePicture stores the bottom row first.
        const std::array<Vertex, 4> corners = {
            {{-14, -14, 0, 0, 1}, {14, -14, 0, 1, 1}, {14, 14, 0, 1, 0}, {-14, 14, 0, 0, 0}}};
        gpu.UpdateMesh(mesh_, corners, std::array<uint32_t, 6>{0, 1, 2, 0, 2, 3});
    }

    // Counts updates rather than time. DrawTurns divides by 40 to get radians, so a full turn
    // takes about 251 updates.
    void Update(const Pointer&) override { ++frame_; }

    void Draw(Sheet& sheet, Box page) override {
        DrawSizes(sheet);
        DrawTurns(sheet);
        DrawShapes(sheet, {10, 104, page.width - 20, 62});
    }

private:
    void DrawSizes(Sheet& sheet) const {
        sheet.Label("大きさと向き  Sizes and flips", 10, 6, RED_DARK);
        sheet.Picture(horse_, {10, 52, 14, 14});
        sheet.Picture(horse_, {28, 38, 28, 28});
        sheet.Picture(horse_, {60, 24, 42, 42});
        // A source that starts at the far edge with a negative size mirrors the picture: first
        // left to right, then top to bottom.
        sheet.Picture(horse_, {110, 38, 28, 28}, {1, 0, -1, 1});
        sheet.Picture(horse_, {142, 38, 28, 28}, {0, 1, 1, -1});
        sheet.Picture(smooth_, {178, 24, 42, 42});
        // 210 dots for 15 repeats leave 14 to a flower, its typed width, and the height of 13
        // matches too, so each is shown at its own size.
        sheet.Picture(flower_, {10, 73, 210, 13}, {0, 0, 15, 1});
    }

    void DrawTurns(Sheet& sheet) const {
        sheet.Label("回転と染め  Turned and dyed", 236, 6, RED_DARK);
        const Box box = {236, 22, 160, 66};
        sheet.Fill(box, FROST);
        // From here on positions count from the corner of the box, not of the page.
        sheet.UseGpu(box);
        engine::PassState state;
        state.texture = horse_;
        for (int i = 0; i < 4; ++i) {
            const float turn = static_cast<float>(frame_) / 40 + static_cast<float>(i) * 0.7f;
            Matrix4 rotation = Matrix4::Identity();
            rotation.cells[0] = rotation.cells[5] = std::cos(turn);
            rotation.cells[1] = std::sin(turn);
            rotation.cells[4] = -std::sin(turn);
            // One dye for each turn of the loop; a fifth horse would need a fifth entry.
            static constexpr std::array<engine::Colour, 4> DYES = {
                {{}, {0.78f, 0.22f, 0.24f, 0.5f}, {0.16f, 0.48f, 0.45f, 0.7f}, {1, 0.99f, 0.95f, 1}}};
            state.tint = DYES[static_cast<std::size_t>(i)];
            // The centres lie at 22, 61, 100 and 139 dots, halfway down the box of 66.
            const Matrix4 place = Matrix4::Translation(22 + 39 * static_cast<float>(i), 33, 0);
            GetHost().gpu->DrawMesh(state, mesh_, place * rotation);
        }
    }

    static void DrawShapes(Sheet& sheet, Box box) {
        sheet.Label("形  Shapes", box.x, box.y - 14, RED_DARK);
        sheet.Fill(box, TILE_DEEP);
        sheet.UseGpu(box);
        // Equal radii with 48 points pass for a disc; the same function draws the stars and the
        // hexagon after it.
        DrawFan(32, 31, 24, 24, 48, GOLD_PALE, GOLD);
        DrawFan(88, 31, 26, 11, 10, CORAL, RED);
        DrawFan(144, 31, 25, 25, 6, WATER_LIGHT, BLUE);
        DrawFan(200, 31, 27, 16, 16, WHITE, ROSE);
        DrawSunset({236, 6, 62, 50});
        // A view of its own for the waves: positions start again at 0, and the rings that reach
        // past its 76 by 50 dots are cut off.
        sheet.UseGpu({box.x + 308, box.y + 6, 76, 50});
        DrawWaves();
    }

    // Two bands share the middle pair of corners, so the colour runs from NIGHT through PURPLE to
    // CORAL without a break.
    static void DrawSunset(Box box) {
        const float right = box.x + box.width, middle = box.y + box.height / 2, bottom = box.y + box.height;
        const std::array<Vertex, 6> corners = {{{box.x, box.y, 0, 0, 0, Rgba(NIGHT)},
                                                {right, box.y, 0, 0, 0, Rgba(NIGHT)},
                                                {box.x, middle, 0, 0, 0, Rgba(PURPLE)},
                                                {right, middle, 0, 0, 0, Rgba(PURPLE)},
                                                {box.x, bottom, 0, 0, 0, Rgba(CORAL)},
                                                {right, bottom, 0, 0, 0, Rgba(CORAL)}}};
        static constexpr std::array<uint32_t, 12> INDICES = {0, 1, 2, 1, 3, 2, 2, 3, 4, 3, 5, 4};
        GetHost().gpu->Draw({}, corners, INDICES, Matrix4::Identity());
    }

    // The old pattern of the blue sea: rows of rings, each before the one above.
    static void DrawWaves() {
        // Rows go from top to bottom so that each covers the lower part of the one above. Odd rows
        // are shifted by 12, half the distance between neighbours.
        for (int row = 0; row < 9; ++row) {
            for (int i = 0; i < 4; ++i) {
                const float x = static_cast<float>(24 * i + row % 2 * 12);
                const float y = static_cast<float>(6 * row + 6);
                // Largest first: each smaller disc covers the middle of the one before and leaves
                // a ring of it in view.
                DrawFan(x, y, 12, 12, 40, WATER, WATER);
                DrawFan(x, y, 10, 10, 40, FROST, FROST);
                DrawFan(x, y, 7, 7, 40, WATER, WATER);
                DrawFan(x, y, 4, 4, 40, FROST, FROST);
            }
        }
    }

    // Sampling is set for a texture as a whole, so the sharp and the smooth horse need a texture
    // each, though the picture is the same.
    engine::TextureId horse_ = MakePicture(HORSE), smooth_ = MakePicture(HORSE), flower_ = MakePicture(FLOWER);
    engine::MeshId mesh_ = GetHost().gpu->CreateMesh();
    int frame_ = 0;
};

}  // namespace

std::unique_ptr<Page> MakePicturesPage() { return std::make_unique<PicturesPage>(); }

}  // namespace showroom
