/*
 * Paints small packages in memory, writes them as archives and reads them back with the library's
 * own readers, so the round trip is judged by what a program would load. A list text gives images
 * and sets their numbers and needs; painting on an image yields pieces, and a set arranges these
 * into frames and layers. Sheets and nine-part boxes are tested without an archive. A mistake has
 * to surface as a SourceError that names its place, in the list or at the painting call.
 */
#include "tools/packer/package.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/gpu/picture_codec.h"
#include "engine/testing/test_host.h"
#include "library/io/codecs/jar_inflater.h"
#include "library/language/language.h"
#include "library/media/resource_list.h"
#include "library/media/seb_data.h"
#include "library/types/text/jstring.h"
#include "library/types/text.h"
#include "tools/packer/parts.h"

namespace pack {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::ThrowsMessage;

constexpr uint32_t RED = 0xFFFF0000, BLUE = 0xFF0000FF;

// The number before a name is its index in the archive's lists. "frames 2" is a minimum: a set may
// have more, as the first test does with nine.
Package MakePackage(std::string_view list = "set 3 Walk frames 2\nimage 1 Walk") {
    return Package("people", PackageList::Parse("list.txt", list));
}

// The file that a list of the archive has at that number.
std::vector<uint8_t> Listed(const Package& package, const char* list, std::size_t number) {
    const engine::TestHost host;  // an archive asks it for the language
    library::JarInflater archive(package.Write().at("people.dat"));
    // Images and sets are listed in the same format, so ImageEntry also reads seb.inf. After
    // Arrange an entry can be fetched by its number.
    const auto entries =
        library::ResourceList::Arrange(library::SplitAll(library::JString::New(archive.GetData(list).value()), "\n"));
    return archive.GetData(library::ImageEntry::Parse(entries.at(number)).file).value();
}

TEST(PackageTest, EveryFrameComesBackAsItWasPainted) {
    Package package = MakePackage();
    // The second piece shows the same pixels moved and mirrored, so position and flip have to
    // survive as well as the image.
    const Piece a = package.Image("Walk").Add(Bitmap({-2, -6, 4, 6}, RED)), b = a.Moved({30, 9}).Mirrored();
    // Holds, jumps, a gap, and a layer that begins late: nothing may glide or linger.
    const Frames frames = {{a}, {a}, {a}, {a, b}, {b, b}, {b, {}}, {b, a}, {}, {a}};
    package.Set("Walk", frames);

    const auto seb = library::SebData::Read(Listed(package, "seb.inf", 3));
    ASSERT_EQ(seb->Frames(), std::ssize(frames));
    for (std::size_t frame = 0; frame < frames.size(); ++frame) {
        for (std::size_t layer = 0; layer < 2; ++layer) {
            // A layer that the frame lacks is compared with an empty Piece, so the reader must
            // report nothing there and not repeat the last sprite.
            const Piece piece = layer < frames[frame].size() ? frames[frame][layer] : Piece{};
            const library::Sprite sprite =
                seb->GetSprite(static_cast<int>(frame), static_cast<int>(layer), false, false);
            EXPECT_EQ(std::tuple(sprite.TexId, sprite.X, sprite.Y, sprite.W, sprite.ReverseU),
                      std::tuple(piece.image, piece.at.x, piece.at.y, piece.source.w, piece.flip_x))
                << "frame " << frame << ", layer " << layer;
        }
    }
}

TEST(PackageTest, PiecesOfASheetDoNotCoverEachOther) {
    Sheet sheet(0);
    std::vector<std::pair<Piece, uint32_t>> pieces;
    for (int i = 0; i < 200; ++i) {
        const uint32_t argb = 0xFF000000 + static_cast<uint32_t>(i);
        // Widths run from 1 to 50 and heights from 1 to 29, with one strip of 300 among them. Each
        // bitmap has its own colour, so a pixel of another piece is noticed.
        const Bitmap bitmap({-3, -5, i == 77 ? 300 : 1 + i * 37 % 50, 1 + i * 11 % 29}, argb);
        // Piece 100 goes to a fixed place below everything added so far, and later pieces must
        // keep clear of it.
        pieces.emplace_back(i == 100 ? sheet.Put(bitmap, {200, sheet.Area().h}) : sheet.Add(bitmap), argb);
    }
    const Bitmap picture = sheet.Render();
    for (const auto& piece : pieces) {
        int wrong = 0;
        art::EachPixel(piece.first.source, [&](int x, int y) { wrong += picture.At(x, y) != piece.second; });
        EXPECT_EQ(wrong, 0) << std::hex << piece.second;
    }
    // Piece 0 is also 1x1 in this colour. The different origin does not matter: equal pixels are
    // found again and shared.
    EXPECT_EQ(sheet.Add(Bitmap({0, 0, 1, 1}, 0xFF000000)).source.x, pieces[0].first.source.x);  // it has that one
}

TEST(PackageTest, ALanguageGetsItsOwnPictureAndOthersThePlainOne) {
    const Bitmap plain({0, 0, 4, 6}, RED), translated({0, 0, 4, 6}, BLUE);
    const auto read = [&](const std::string& folder) {
        Package package = MakePackage("image 1 Walk");
        package.Image("Walk").Add(plain);
        package.Translate("Walk", folder, translated);
        // One pixel wider than the plain picture, so it is refused. The earlier translation must
        // stay in place, as the comparison with its bytes shows.
        EXPECT_THROW(package.Translate("Walk", folder, Bitmap({0, 0, 5, 6}, BLUE)), SourceError);
        return Listed(package, "img.inf", 1);
    };
    // This host lives just for the question. Listed sets up its own later and has to arrive at the
    // same folder.
    const std::string spoken = [] {
        const engine::TestHost host;
        return library::Language::GetFolder();
    }();
    EXPECT_EQ(read(spoken), translated.ToPng());
    EXPECT_EQ(read("Other.lproj"), plain.ToPng());
}

TEST(PackageTest, NinePartsLieRowByRowAndKeepTheirPixels) {
    const Piece box{0, {100, 50, 20, 30}, {-4, -4}};
    std::vector<std::array<int, 4>> areas;
    // The margins are 5 on the left and right, 8 above and 9 below, so of 20x30 the middle keeps
    // 20 - 5 - 5 = 10 by 30 - 8 - 9 = 13.
    for (const Piece& part : NineParts(box, 5, 8, 9)) {
        areas.push_back({part.at.x, part.at.y, part.source.w, part.source.h});
        // Source and position must shift together: 100 + 4 and 50 + 4 hold for each part, or the
        // box would be torn apart.
        EXPECT_EQ((Point{part.source.x, part.source.y} - part.at), (Point{104, 54}));
    }
    const std::vector<std::array<int, 4>> expected = {{-4, -4, 5, 8}, {1, -4, 10, 8}, {11, -4, 5, 8},
                                                      {-4, 4, 5, 13}, {1, 4, 10, 13}, {11, 4, 5, 13},
                                                      {-4, 17, 5, 9}, {1, 17, 10, 9}, {11, 17, 5, 9}};
    EXPECT_EQ(areas, expected);
}

TEST(PackageTest, SeasonsShareTheirSpriteSets) {
    Package package = MakePackage("seasons\nimage 1 Tree\nimage 2 Rock");
    const Bitmap bare({0, 0, 2, 2}, RED), snowy({0, -1, 2, 3}, BLUE);
    const Piece tree = package.Image("Tree").Add(Seasonal{bare, bare, bare, snowy});
    package.Image("Rock").Add(bare);

    // The piece spans all four seasons. The snowy one begins a row higher, so the shared area does
    // too, and a single sprite set fits each season's picture.
    EXPECT_EQ(tree.at, (Point{0, -1}));
    // Byte 3 is the alpha of the top left pixel: a tree without snow leaves the extra row
    // transparent.
    EXPECT_EQ(engine::DecodePicture(Listed(package, "img.inf", 1))->rgba[3], 0);  // no snow yet
    EXPECT_EQ(engine::DecodePicture(Listed(package, "img3.inf", 1))->rgba[2], 255);
    EXPECT_EQ(Listed(package, "img3.inf", 2), Listed(package, "img0.inf", 2));
}

TEST(PackageTest, PlaceholdersHaveTheFramesAndSizeThatTheCodeDraws) {
    Package package = MakePackage("set 3 Walk frames 5 layers 2 size 20x30  # soon\nimage 1 Walk\nimage 4 Hat");
    package.Image("Hat").Add(Bitmap({0, 0, 1, 1}, RED));
    // The answer names only what was filled in; Hat has its picture already.
    EXPECT_THAT(package.FillGaps(), ElementsAre("people image 1 Walk", "people set 3 Walk"));
    const auto seb = library::SebData::Read(Listed(package, "seb.inf", 3));
    EXPECT_EQ(std::tuple(seb->Frames(), seb->Layers(), seb->Box(4)), std::tuple(5, 2, library::SebRect{0, 0, 20, 30}));
}

TEST(PackageTest, FramesThatTheGameDrawsHoldSomethingOfTheRightSize) {
    const auto paint = [](const std::string& needs) -> std::string {
        Package package = MakePackage("image 1 Walk\nset 3 Walk " + needs);
        const Piece a = package.Image("Walk").Add(Bitmap({0, 0, 4, 4}, RED));
        // A marker counts neither as content nor in the measure: frame 1 holds nothing else and is
        // empty, and frame 0 still measures 4x4 although the marker lies at 20,20.
        const Piece depth = Piece::Marker(Piece::DEPTH, {20, 20, 1, 1});
        try {
            package.Set("Walk", {{a, depth}, {depth}, {a}, {a, a.Moved({2, 0})}});
        } catch (const SourceError& error) { return error.what(); }
        return "fits";
    };
    // Frame 3 holds two copies 2 apart, hence 6x4. Only the frames named after "shows" are judged,
    // so "0,2" passes over the empty frame 1, while "0,4" needs five frames. "size" does not bind
    // a painted set.
    const std::pair<const char*, const char*> cases[] = {
        {"shows 0,2-3", "fits"},
        {"frames 2", "frame 1 of Walk is empty"},
        {"shows 0,4", "Walk has 4 frames, the game draws 5"},
        {"shows 0,2 exactly 4x4", "fits"},
        {"shows 2-3 exactly 4x4", "frame 3 of Walk measures 6x4, its place in the game 4x4"},
        {"exactly 4x5", "frame 0 of Walk measures 4x4"},
        {"shows 2-3 within 6x5", "fits"},
        {"shows 2-3 within 5x5", "frame 3 of Walk measures 6x4"},
        {"size 1x1", "fits"},
    };
    for (const auto& [needs, answer] : cases) EXPECT_THAT(paint(needs), HasSubstr(answer)) << needs;
}

TEST(PackageTest, NamesTheLineOfAMistake) {
    using Painter = void (*)(Package&, Piece);
    // Number 3 is taken by Walk, so the advice for Run is 4. The part that starts at 2 with width
    // 4 would end at 6, in a picture only 4 wide.
    const std::pair<Painter, const char*> cases[] = {
        {[](Package& p, Piece a) { p.Set("Run", {{a}}); }, "list.txt needs a line \"set 4 Run\""},
        {[](Package& p, Piece a) { p.Set("Walk", {{a}}); }, "Walk has 1 frames, the game draws 2"},
        {[](Package& p, Piece a) {
             p.Set(3, "Run", {{a}, {a}});
         },
         "gives number 3 to Walk"},
        {[](Package& p, Piece a) { p.Set(4, "Run", {{a}}), p.Set(4, "Run", {{a}}); }, "painted twice"},
        {[](Package& p, Piece a) {
             p.Set("Walk", {{a}, {a.Part({2, 0, 4, 4})}});
         },
         "frame 1 of Walk reaches beyond"},
        {[](Package& p, Piece a) {
             p.Set("Walk", {{a}, {Piece{9, {0, 0, 1, 1}}}});
         },
         "shows image 9, which is not there"},
        {[](Package& p, Piece) { p.Image(2, "Hat"); }, "nothing is painted on Hat"},
    };
    for (const auto& [paint, message] : cases) {
        // Write is part of the attempt, because an image that stays unpainted can be noticed only
        // once the painting is over.
        const auto pack = [paint = paint] {
            Package package = MakePackage();
            paint(package, package.Image("Walk").Add(Bitmap({0, 0, 4, 4}, RED)));
            package.Write();
        };
        // The place is in this file, since the fault lies with the code that paints and not with
        // the list.
        EXPECT_THAT(pack,
                    ThrowsMessage<SourceError>(testing::AllOf(HasSubstr("package_test.cpp:"), HasSubstr(message))));
    }
    for (const char* line : {"set 1 A shows", "set 1 A shows 3-1", "set 1 A shows 2,2", "set 1 A shows 1;2", "sets 1 A",
                             "set A", "set 1 A size 3", "set 1 A frames 0", "set 0 B", "set 1 Walk"}) {
        EXPECT_THAT([&] { MakePackage("set 0 Walk\n" + std::string(line)); },
                    ThrowsMessage<SourceError>(HasSubstr("list.txt:2: ")))
            << line;
    }
}

}  // namespace
}  // namespace pack
