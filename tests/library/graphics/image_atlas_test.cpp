#include "library/graphics/image_atlas.h"

#include <gtest/gtest.h>

#include "engine/testing/test_host.h"
#include "library/graphics/image_atlas_manager.h"
#include "test_pictures.h"

namespace library {
namespace {

constexpr uint32_t RED = 0xFFFF0000, GREEN = 0xFF00FF00, BLUE = 0xFF0000FF;

class ImageAtlasTest : public testing::Test {
protected:
    ~ImageAtlasTest() override { atlases_.Dispose(); }

    std::shared_ptr<Image> Add(int width, int height, uint32_t color, const std::string& name = "") {
        std::shared_ptr<Image> image = Image::Create(MakePng(width, height, color));
        image->SetName(name);
        result_ = image->SetImageAtlasId(0);
        return image;
    }
    static std::array<int32_t, 2> Place(const Image& image) {
        const AtlasRegion* region = image.GetValidRegion();
        return region ? std::array{region->X, region->Y} : std::array{-1, -1};
    }
    using At = std::array<int32_t, 2>;

    engine::TestHost host_;
    ImageAtlasManager& atlases_ = ImageAtlasManager::GetInstance();
    Image::Result result_{};
};

TEST_F(ImageAtlasTest, PacksAlongTheSkylineWithABorder) {
    const auto first = Add(100, 50, RED), second = Add(100, 50, GREEN), wide = Add(512, 10, BLUE);
    EXPECT_EQ(Place(*first), (At{0, 0}));
    EXPECT_EQ(Place(*second), (At{101, 0}));
    EXPECT_EQ(Place(*wide), (At{0, 51}));
    EXPECT_EQ(first->GetImage(), nullptr) << "it has no texture of its own";
    EXPECT_EQ(second->GetARGBPixel(99, 49), GREEN);
    EXPECT_EQ(atlases_.GetAtlas(0)->GetImage()->GetARGBPixel(100, 0), 0u);

    const auto huge = Add(600, 10, RED);
    EXPECT_EQ(result_, Image::Result::Over);
    EXPECT_EQ(huge->GetARGBPixel(599, 9), RED);
}

TEST_F(ImageAtlasTest, LeavingGivesTheTextureBackAndFreesTheSpace) {
    const auto first = Add(40, 40, RED), second = Add(40, 40, GREEN);
    EXPECT_EQ(first->SetImageAtlasId(-1), Image::Result::Success);
    EXPECT_EQ(first->GetImageAtlasId(), -1);
    EXPECT_EQ(first->GetARGBPixel(39, 39), RED);
    EXPECT_EQ(atlases_.GetAtlas(0)->GetImage()->GetARGBPixel(0, 0), 0u);

    const auto loose = Add(37, 38, BLUE);  // leaves 3 x 2 pixels over: too much while there is other room
    EXPECT_NE(Place(*loose), (At{0, 0}));
    const auto close = Add(38, 38, BLUE);
    EXPECT_EQ(Place(*close), (At{0, 0}));
    EXPECT_EQ(second->GetARGBPixel(0, 0), GREEN);
}

TEST_F(ImageAtlasTest, CompactionKeepsThePictures) {
    const auto small = Add(10, 10, RED), gone = Add(30, 30, GREEN), large = Add(50, 60, BLUE);
    gone->Dispose();
    atlases_.Compaction(0);
    EXPECT_EQ(Place(*large), (At{0, 0}));
    EXPECT_EQ(Place(*small), (At{51, 0}));
    EXPECT_EQ(small->GetARGBPixel(9, 9), RED);
    EXPECT_EQ(large->GetARGBPixel(49, 59), BLUE);
    EXPECT_EQ(atlases_.GetAtlas(0)->GetAtlasInfo().fragmentPixels, 0);
}

TEST_F(ImageAtlasTest, BatchGoesOnInTheNextAtlas) {
    ImageList images;
    for (int i = 0; i < 5; ++i) images.push_back(Image::Create(MakePng(30, 30, RED)));
    atlases_.ImageToAtlas(0, 2, 64, images);  // four fit into one
    EXPECT_EQ(images[3]->GetImageAtlasId(), 0);
    EXPECT_EQ(images[4]->GetImageAtlasId(), 1);
    EXPECT_EQ(images[4]->GetARGBPixel(0, 0), RED);
}

TEST_F(ImageAtlasTest, HintPutsPicturesAtTheSamePlaces) {
    const auto a = Add(20, 20, RED, "a.png"), b = Add(30, 10, GREEN, "ui/b.png");
    const std::string hint = atlases_.GetAtlas(0)->GetHint();
    EXPECT_TRUE(hint.ends_with("\n2\na.png,0,0,20,20,0\nui/b.png,21,0,30,10,0")) << hint.substr(hint.size() - 60);
    atlases_.Dispose();

    const auto twin = Image::Create(MakePng(30, 10, BLUE));
    twin->SetName("ui/b.png");
    atlases_.ImageToAtlas(0, 1, 512, {twin}, hint);
    EXPECT_EQ(Place(*twin), (At{21, 0}));
    const auto other = Add(20, 20, GREEN, "other.png");
    EXPECT_NE(Place(*other), (At{0, 0})) << "kept for a.png";

    twin->SetImageAtlasId(-1);
    const auto thief = Add(30, 10, RED, "thief.png");
    EXPECT_NE(Place(*thief), (At{21, 0})) << "it may come back";

    atlases_.GetAtlas(0)->SetHint("3\n0,0");  // no such text
    EXPECT_EQ(other->GetARGBPixel(0, 0), GREEN) << "pictures survive another hint";
}

TEST_F(ImageAtlasTest, PrebuiltAtlasGivesItsPictures) {
    const auto a = Add(20, 20, RED, "a.png"), b = Add(30, 10, GREEN, "b.png");
    atlases_.SavePng();
    const std::vector<uint8_t> picture = host_.files.files.at("files/atlas/ImageAtlas0.png");
    const std::vector<uint8_t> text = host_.files.files.at("files/atlas/ImageAtlas0.txt");
    EXPECT_EQ(Image::GetAreaSize(picture), (std::array<int32_t, 2>{51, 20}));
    atlases_.Dispose();

    const std::string hint(text.begin(), text.end());
    atlases_.LoadImageAtlas(0, Image::Create(picture), hint, std::vector<std::string>{"b"});
    EXPECT_TRUE(atlases_.IsLoadAtlas());
    EXPECT_EQ(atlases_.LoadImageFromAtlas("b.png", MakePng(30, 10, GREEN)), nullptr) << "excluded";
    EXPECT_EQ(atlases_.LoadImageFromAtlas("a.png", MakePng(21, 20, RED)), nullptr) << "another size";
    std::shared_ptr<Image> image = atlases_.LoadImageFromAtlas("a.png", MakePng(20, 20, RED));
    ASSERT_NE(image, nullptr);
    EXPECT_EQ(image->GetWidth(), 20);
    EXPECT_EQ(image->GetARGBPixel(19, 19), RED);

    image = nullptr;  // a package that is loaded again finds its pictures again
    atlases_.Compaction(-1);
    image = atlases_.LoadImageFromAtlas("a.png", MakePng(20, 20, RED));
    EXPECT_EQ(image->GetARGBPixel(0, 0), RED);
    image->SetImageAtlasId(-1);
    EXPECT_EQ(image->GetImage()->Width(), 20);
    EXPECT_EQ(image->GetARGBPixel(0, 0), RED);
}

TEST_F(ImageAtlasTest, CellsCoverTheGrownArea) {
    const ImageAtlas atlas(0, 100, 128, Image::Format::Default, Image::Filter::Default, true);
    EXPECT_EQ(atlas.GetWidth(), 128);
    EXPECT_EQ(atlas.GetBspRect(0, 0, 32, 32), (ImageAtlas::CellRange{0, 0, 2, 2}));
    EXPECT_EQ(atlas.GetBspRect(33, 70, 90, 50), (ImageAtlas::CellRange{1, 2, 3, 3}));
}

}  // namespace
}  // namespace library
