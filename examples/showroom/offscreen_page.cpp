// Off-screen targets: a layer that is drawn once and then moved, one that is drawn anew, finer dots, blur.

#include <cmath>

#include "library/graphics/graphics.h"
#include "library/graphics/offscreen.h"
#include "examples/showroom/library_paint.h"
#include "examples/showroom/page.h"
#include "examples/showroom/palette.h"

namespace showroom {

namespace {

using library::Graphics;
using library::Image;
using library::Offscreen;

enum Picture { HORSE_PICTURE, FLOWER_PICTURE };

class OffscreenPage : public Page {
public:
    OffscreenPage() {
        PackageOfPictures pictures;
        pictures.AddPicture(HORSE);
        pictures.AddPicture(FLOWER);
        package_ = pictures.Load();
        Offscreen::Render(*snapshot_, [this](Graphics& g, Offscreen&) {
            DrawMeadow(g);
            DrawHorses(g, 0);
            return true;
        });
        blurred_->SetBlur(true);
    }
    ~OffscreenPage() override {
        for (const auto& target : {scene_, fine_, blurred_}) target->Dispose();
    }

    void Update(const Pointer&) override { ++frame_; }

    void Draw(Sheet& sheet, Box) override {
        Offscreen::RenderAll();
        DrawTarget(sheet, "動かす  Moved", {10, 22, 122, 62}, *scene_->GetImage());
        DrawTarget(sheet, "細かく  Finer", {142, 22, 122, 62}, *fine_->GetImage());
        DrawTarget(sheet, "ぼかし  Blurred", {274, 22, 122, 62}, *blurred_->GetImage());
        DrawTarget(sheet, "写し  Snapshot", {10, 106, 122, 62}, *snapshot_);

        sheet.Label("薄れる  Fading", 142, 90, RED_DARK);
        const Box box = {142, 106, 254, 62};
        sheet.Fill(box, NIGHT);
        const LibraryPaint paint(g_, sheet, box);
        for (int i = 0; i < 5; ++i) {
            g_.SetRenderMode(Graphics::OP_ADD, 255 - 45 * i, 45 * i);
            g_.DrawScaledImage(scene_->GetImage().get(), {4 + 50 * static_cast<float>(i), 4, 46, 54}, {12, 0, 46, 54});
        }
    }

private:
    std::shared_ptr<Offscreen> Make(int density) {
        return Offscreen::CreateOffscreen(
            [this](Graphics& g, Offscreen& target) {
                target.SetStaticsTransform(-static_cast<float>(frame_ % 20), 0, 0, 1, 1);
                DrawHorses(g, 3 * static_cast<float>(frame_ % 20));
                return true;
            },
            [this](Graphics& g, Offscreen&) {
                DrawMeadow(g);
                return true;
            },
            [] {
                return Offscreen::Layout{128, 64, Image::Format::RGB24, Image::Filter::Point};
            },
            0, density);
    }

    void DrawMeadow(Graphics& g) const {
        g.FillRect(0, 0, 160, 30, WATER_LIGHT);
        g.FillRect(0, 30, 160, 34, LEAF);
        for (int i = 0; i < 8; ++i) {
            const float x = static_cast<float>(20 * i), y = i % 2 == 0 ? 34.0f : 46.0f;
            g.DrawImage(package_->img[FLOWER_PICTURE].get(), x, y);
        }
    }

    void DrawHorses(Graphics& g, float x) const {
        g.SetDepth(10);
        g.DrawImage(package_->img[HORSE_PICTURE].get(), 20 + x, 24);
        g.PushMatrix(library::Matrix::Rotate(30));
        g.DrawImage(package_->img[HORSE_PICTURE].get(), 60 + x, 10);
        g.PopMatrix();
        g.DrawArc(90, 6, 24, 24, 0, 360, 2.5f);
    }

    void DrawTarget(Sheet& sheet, std::string_view label, Box box, Image& image) {
        sheet.Label(label, box.x, box.y - 16, RED_DARK);
        const LibraryPaint paint(g_, sheet, box);
        g_.DrawImage(&image, 0, 0);
    }

    Graphics g_;
    std::shared_ptr<library::ResourceManager> package_;
    std::shared_ptr<Offscreen> scene_ = Make(1), fine_ = Make(2), blurred_ = Make(1);
    std::shared_ptr<Image> snapshot_ = Image::CreateImage(122, 62, Image::Format::RGB24, Image::Filter::Point);
    int frame_ = 0;
};

}  // namespace

std::unique_ptr<Page> MakeOffscreenPage() { return std::make_unique<OffscreenPage>(); }

}  // namespace showroom
