#include "library/media/resource_manager.h"

#include <gmock/gmock.h>

#include <thread>

#include "engine/system/log.h"
#include "engine/testing/test_host.h"
#include "library/graphics/image_atlas_manager.h"
#include "library/io/config.h"
#include "library/io/codecs/jar_deflater.h"
#include "library/io/codecs/jar_inflater.h"
#include "library/io/storage/record_store.h"
#include "library/media/package_writer.h"
#include "library/media/sound_base.h"
#include "library/types/errors.h"
#include "tests/library/graphics/test_pictures.h"
#include "tests/swallowed.h"

namespace library {
namespace {

using testing::ElementsAre;
using Lines = std::vector<std::string>;

constexpr uint32_t RED = 0xFFFF0000, GREEN = 0xFF00FF00;

SebData::Source StillPicture(int32_t texture) {
    return {1, {{{.FrameNo = 0, .TexId = texture, .W = 4, .H = 4, .X = 1, .Y = 2}}}, {}};
}

class ResourceManagerTest : public testing::Test {
protected:
    ResourceManagerTest() {
        before_ = engine::SetLogSink([this](std::string_view line) { log_.emplace_back(line); });
    }
    ~ResourceManagerTest() override {
        engine::SetLogSink(before_);
        ResourceManager::CloseJarCache();
        ImageAtlasManager::GetInstance().Dispose();
    }

    engine::TestHost host_;
    engine::LogSink before_;
    Lines log_;
    std::shared_ptr<ResourceManager> package_ = ResourceManager::Create();
};

TEST(ResourceList, PutsEntriesAtTheirPlaces) {
    EXPECT_THAT(ResourceList::Arrange({"3\ta.png", "b.png", "c.png"}), ElementsAre("b.png", "c.png", "", "a.png"));
    EXPECT_THAT(ResourceList::Arrange({"a", "", "1\tb", ""}), ElementsAre("a", "b", "", ""));
    EXPECT_THAT(ResourceList::Arrange({"0\ta", "0 \t b \tnote"}), ElementsAre("b", ""));
    EXPECT_THROW(ResourceList::Arrange({"-1\ta"}), FormatError);
    EXPECT_THROW(ResourceList::Arrange({"x\ta"}), FormatError);
    EXPECT_THROW(ResourceList::Arrange({"2000000000\ta"}), FormatError);

    Lines lines = {"1\tb-english"};
    ResourceList::Merge(lines, {"a", "b", "", "c"});
    EXPECT_THAT(ResourceList::Arrange(lines), ElementsAre("a", "b-english", "c"));
}

TEST(ResourceList, PictureOptions) {
    const ImageEntry entry = ImageEntry::Parse("ui/a.png, BIN, bi,@2,q-3,320x240 ,4444,Spring.pal");
    EXPECT_EQ(entry.file, "ui/a.png");
    EXPECT_TRUE(entry.bin);
    EXPECT_EQ(entry.filter, Image::Filter::Bilinear);
    EXPECT_EQ(entry.format, Image::Format::ARGB4444);
    EXPECT_EQ(entry.atlas, 2);
    EXPECT_EQ(entry.queue, -3);
    EXPECT_EQ(entry.width, 320);
    EXPECT_EQ(entry.height, 240);
    EXPECT_EQ(entry.palette, "Spring.pal");
    EXPECT_EQ(ImageEntry::Parse("a.png,e320x240").width, 0) << "only in English";
    EXPECT_EQ(ImageEntry::Parse(entry.ToString()).ToString(), entry.ToString());
    EXPECT_EQ(ImageEntry::Parse("../other/a.png").file, "a.png");
}

TEST_F(ResourceManagerTest, LoadsAWrittenPackageAndSurvivesABrokenPicture) {
    PackageWriter writer;
    std::vector<uint8_t> broken = MakePng(4, 4, RED);
    broken.resize(30);
    writer.AddFile("red.png", MakePng(4, 4, RED));
    writer.AddFile("broken.png", broken);
    writer.AddFile("green.png", MakePng(8, 4, GREEN));
    writer.AddFile("still.seb", StillPicture(2));
    writer.AddImage(0, {.file = "red.png", .bin = true});
    writer.AddImage(1, {.file = "broken.png"});
    writer.AddImage(2, {.file = "green.png", .width = 4, .height = 2, .queue = 5});
    writer.AddSeb(0, {.file = "still.seb"});
    writer.AddSeb(3, {.file = "still.seb", .reverse_u = true});
    writer.AddSound(0, "Bird.ogg");
    package_->Load(writer.ToByteArray());

    ASSERT_EQ(package_->img.size(), 3u);
    EXPECT_EQ(package_->img[0]->GetWidth(), 4);
    EXPECT_EQ(package_->img[0]->GetImage(), nullptr) << "made when it is drawn";
    EXPECT_EQ(package_->img[1], nullptr);
    EXPECT_EQ(package_->img[2]->GetARGBPixel(7, 3), GREEN);
    EXPECT_EQ(package_->img[2]->standardWidth_, 4);
    EXPECT_EQ(package_->img[2]->renderQueue_, 5);
    EXPECT_EQ(package_->img[2]->GetName(), "green.png");
    EXPECT_THAT(log_, testing::Contains(testing::HasSubstr("loadImageに失敗:broken.png")));
    EXPECT_THAT(engine::SwallowedErrors::Take(), testing::Contains(testing::HasSubstr("broken.png")));

    ASSERT_EQ(package_->seb.size(), 4u);
    EXPECT_EQ(&package_->seb[0]->Data(), &package_->seb[3]->Data()) << "one file, read once";
    EXPECT_EQ(package_->seb[0]->GetSprite(0, 0).X, 1);
    EXPECT_EQ(package_->seb[3]->GetSprite(0, 0).X, -5);
    EXPECT_EQ(package_->seb[0]->GetTextureColor(0, 0), GREEN);
    EXPECT_EQ(package_->GetSeb(1)->Length(), 0);
    EXPECT_EQ(package_->GetSeb(99)->Length(), 0);
    EXPECT_EQ(package_->GetImage(99), nullptr);
    EXPECT_EQ(package_->GetProgLevel(), 100);

    EXPECT_THAT(ResourceManager::All(), ElementsAre(package_));
    const std::shared_ptr<Image> kept = package_->img[0];
    package_->Dispose();
    EXPECT_TRUE(kept->IsDisposed());
    EXPECT_TRUE(package_->img.empty());
    EXPECT_TRUE(ResourceManager::All().empty());
    EXPECT_SWALLOWED("The ");
}

TEST_F(ResourceManagerTest, WorkerLoadsWhileTheMainThreadRuns) {
    PackageWriter writer;
    writer.AddFile("red.png", MakePng(4, 4, RED));
    writer.AddImage(0, {.file = "red.png"});
    writer.AddSound(0, "bird.ogg");
    std::atomic<bool> done = false;
    std::thread worker([&] {
        package_->Load(writer.ToByteArray());
        done = true;
    });
    while (!done) {
        engine::MainThread::WaitForTask(10);
        engine::MainThread::RunPending();
    }
    worker.join();
    EXPECT_EQ(package_->img.at(0)->GetARGBPixel(0, 0), RED);
    EXPECT_SWALLOWED("bird");
}

TEST_F(ResourceManagerTest, FolderHasItsArchiveAndItsSounds) {
    PackageWriter writer;
    writer.AddFile("a.png", MakePng(4, 4, RED));
    writer.AddImage(0, {.file = "a.png", .bin = true});
    writer.AddSound(0, "Bird.mld");
    host_.assets.files["ui.dat"] = writer.ToByteArray();
    package_->Load("ui.dat");
    ASSERT_EQ(package_->img.size(), 1u) << testing::PrintToString(log_);
    EXPECT_EQ(package_->GetFolderName(), "ui");
    EXPECT_EQ(package_->img[0]->GetFullName(), "ui/a.png");
    ASSERT_EQ(package_->sound.size(), 1u);
    EXPECT_SWALLOWED("bird");
}

TEST_F(ResourceManagerTest, OtherFoldersComeLaterFromTheirOwnArchive) {
    JarDeflater first;
    first.Add("img.inf", ToBytes("0\ta.png\n1\t../summer/b.png\n\xE3\x80\x80"));
    first.Add("a.png", MakePng(1, 1, RED));
    package_->Load(first.ToByteArray());
    ASSERT_EQ(package_->img.size(), 3u);
    EXPECT_EQ(package_->img[1], nullptr);
    JarDeflater second;
    second.Add("b.png", MakePng(2, 2, GREEN));
    const std::shared_ptr<Image> a = package_->img[0];
    package_->Load(second.ToByteArray());
    EXPECT_EQ(package_->img[0], a);
    ASSERT_NE(package_->img[1], nullptr);
    EXPECT_EQ(package_->img[1]->GetName(), "b.png");
    EXPECT_SWALLOWED("loadImage");  // the last line names no picture
}

TEST_F(ResourceManagerTest, PicturesOfARecordsArchiveAreReadFromItWhenDrawn) {
    PackageWriter writer;
    writer.AddFile("a.png", MakePng(5, 6, RED));
    writer.AddImage(0, {.file = "a.png", .bin = true});
    RecordStore::Setup();
    RecordStore::WriteRecord(0, 7, writer.ToByteArray());
    package_->Load(0, 7);
    ASSERT_EQ(package_->img.size(), 1u);
    const std::shared_ptr<Image> image = package_->img[0];
    EXPECT_EQ(image->GetWidth(), 240);
    ResourceManager::CloseJarCache();
    image->CheckUse();
    EXPECT_EQ(image->GetWidth(), 5);

    package_->DisposeJarImages();
    EXPECT_EQ(image->GetImage(), nullptr);
    package_->LoadJarImages();
    EXPECT_EQ(image->GetImage(), nullptr) << "only its bytes";
    image->Use();
    EXPECT_EQ(image->GetARGBPixel(4, 5), RED);
}

TEST_F(ResourceManagerTest, PicturesGoIntoTheirAtlas) {
    PackageWriter writer;
    writer.AddFile("a.png", MakePng(5, 6, RED));
    writer.AddFile("b.png", MakePng(5, 6, GREEN));
    writer.AddImage(0, {.file = "a.png", .atlas = 1});
    writer.AddImage(1, {.file = "b.png", .atlas = 1, .bin = true});
    package_->Load(writer.ToByteArray());
    for (const auto& image : package_->img) EXPECT_NE(image->GetValidRegion(), nullptr);
    EXPECT_EQ(package_->img[1]->GetARGBPixel(0, 0), GREEN);
}

TEST_F(ResourceManagerTest, StepsEndWithTheirTime) {
    std::vector<int64_t> starts;
    ResourceManager::StartAsyncTask(200, [&](int32_t index) {
        host_.clock.Advance(150);
        return index < 4;
    });
    EXPECT_EQ(host_.clock.utc_milliseconds, 1'600'000'000'000 + 5 * 150);
}

TEST(PackageWriter, RefusesWhatTheListsCannotHold) {
    PackageWriter writer;
    writer.AddImage(0, {.file = "a.png"});
    EXPECT_THROW(writer.AddImage(0, {.file = "b.png"}), ArgumentError);
    EXPECT_THROW(writer.AddImage(1, {.file = "b,c.png"}), ArgumentError);
    EXPECT_THROW(writer.AddImage(-1, {.file = "b.png"}), ArgumentError);
    EXPECT_THROW(writer.ToByteArray(), ArgumentError) << "a.png was never added";
}

}  // namespace
}  // namespace library
