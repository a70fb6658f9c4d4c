/*
 * Checks the version comparison, the picture functions of NexaUtil and the sharing of text and
 * pictures. The picture tests use a TestHost with files in memory and a clipboard that can be read
 * back. Screenshots and shared pictures are finished later, so these tests have to run the main
 * thread's pending tasks before they look at the result.
 */
#include "library/io/nexa_util.h"

#include <gtest/gtest.h>

#include "engine/gpu/picture_codec.h"
#include "engine/testing/test_host.h"
#include "library/graphics/texture.h"
#include "library/io/system/jthread.h"
#include "library/io/system/sns_share_util.h"
#include "library/types/errors.h"

namespace library {
namespace {

TEST(NexaUtil, ComparesVersionsNumberByNumber) {
    const std::string before = NexaUtil::NexaVersion;
    // The leading blank and the "f2" do not count: this compares as 7, 3, 11.
    NexaUtil::NexaVersion = " 7.3.11f2";
    for (const char* version : {"6.1.0", "7.3.11", "7.3", "7", "7.3.9"}) {
        EXPECT_TRUE(NexaUtil::CheckNexaVersion(version)) << version;
    }
    // 7.10 is newer than 7.3 because 10 is greater than 3, although as text it would sort first.
    for (const char* version : {"7.3.12", "8.1", "7.10"}) EXPECT_FALSE(NexaUtil::CheckNexaVersion(version)) << version;
    EXPECT_THROW(NexaUtil::CheckNexaVersion("7..3"), FormatError);
    // The version is static, so it has to be put back for other tests.
    NexaUtil::NexaVersion = before;
}

class PictureServices : public testing::Test {
protected:
    engine::TestHost host_{4, 3};
};

TEST_F(PictureServices, TexturesBecomeFilesAndComeBack) {
    auto texture = std::make_shared<Texture>(2, 1, engine::PixelFormat::Argb32, engine::TextureFilter::Bilinear);
    // The rectangle is x, y, width, height: just the right one of the two pixels.
    texture->SetPixels({1, 0, 1, 1}, std::vector<uint32_t>{0xFF102030});
    const std::vector<uint8_t> file = NexaUtil::EncodeToPNG(*texture);
    ASSERT_TRUE(NexaUtil::Resize(texture, 5, 6));
    EXPECT_EQ(texture->Height(), 6);
    EXPECT_FALSE(NexaUtil::Resize(texture, 0, 6));
    // Refused sizes and unreadable files return false and do not throw.
    EXPECT_FALSE(NexaUtil::LoadImage(texture, std::vector<uint8_t>{1, 2, 3}));
    ASSERT_TRUE(NexaUtil::LoadImage(texture, file));
    // Size and pixels come from the file, while the filter stays that of the existing texture.
    EXPECT_EQ(texture->Width(), 2);
    EXPECT_EQ(texture->GetPixel(1, 0), 0xFF102030);
    EXPECT_EQ(texture->Filter(), engine::TextureFilter::Bilinear);
}

TEST_F(PictureServices, AScreenshotIsThereAfterTheFrame) {
    // "/memory/" stands for the root of the host's files. Nothing is written until the pending
    // tasks run, but a path elsewhere is refused at once, as the last line shows.
    NexaUtil::CaptureScreenshot("/memory/shots/a.png");
    EXPECT_TRUE(host_.files.files.empty());
    engine::MainThread::RunPending();
    const auto picture = engine::DecodePicture(host_.files.files.at("shots/a.png"));
    ASSERT_TRUE(picture);
    EXPECT_EQ(picture->width, 4);
    EXPECT_THROW(NexaUtil::CaptureScreenshot("/etc/a.png"), ArgumentError);
}

TEST_F(PictureServices, SharesAPictureOnceItIsWritten) {
    SNSShareUtil::ShareText("A<br>B", "");
    EXPECT_EQ(host_.screen.clipboard, "A\nB");

    SNSShareUtil::Share("look", "", "/memory/pictures/shot.png");
    EXPECT_EQ(host_.screen.clipboard, "A\nB");  // the picture is still to come
    host_.files.Write("pictures/shot.png", std::vector<uint8_t>{1});
    // Gives up after 5000 rounds of about a millisecond, so a picture that is not noticed fails
    // the test instead of hanging it.
    for (int i = 0; i < 5000 && host_.screen.clipboard != "look"; ++i) {
        engine::MainThread::RunPending();
        engine::MainThread::WaitForTask(1);
    }
    EXPECT_EQ(host_.screen.clipboard, "look");
    JThread::EndAll();
}

}  // namespace
}  // namespace library
