#include "tools/art/scenes/sheets.h"

#include "tools/art/export/ground.h"
#include "tools/art/export/layers.h"
#include "tools/art/interface/icons.h"
#include "tools/art/interface/logo.h"
#include "tools/art/interface/widgets.h"
#include "tools/art/people/beasts.h"
#include "tools/art/people/cast.h"
#include "tools/art/people/portraits.h"
#include "tools/art/people/things.h"
#include "tools/art/town/catalogue.h"
#include "tools/art/town/painted.h"
#include "tools/art/scenes/page.h"

namespace art {
namespace {

constexpr Facing FACINGS[] = {Facing::Right, Facing::Down, Facing::Left, Facing::Up};

// ---- people -------------------------------------------------------------------------------------

Facing EitherFront(std::size_t i) { return i % 2 ? Facing::Down : Facing::Right; }

std::vector<Exhibit> Cast(std::span<const Person> people) {
    std::vector<Exhibit> all;
    for (std::size_t i = 0; i < people.size(); ++i) {
        Moment m = people[i].best;
        m.facing = EitherFront(i);
        all.push_back({DrawFigure(people[i].look, m).Trimmed(), std::string(people[i].name)});
    }
    return all;
}

std::vector<Exhibit> AllPoses() {
    Look carpenter = Dressed(Faces()[13], Garments()[13].look), porter = carpenter;
    carpenter.tool = &tool::mallet;
    carpenter.workOnly = true;
    porter.load = &load::crate;
    std::vector<Exhibit> all;
    for (Facing facing : FACINGS) {
        for (Pose pose : {Pose::Stand, Pose::Walk, Pose::Sit, Pose::Work, Pose::Wave, Pose::Laugh, Pose::Sleep})
            for (int frame = 0; frame < FrameCount(pose); ++frame)
                all.push_back({DrawFigure(carpenter, {pose, frame, facing}).Cropped({-17, -36, 36, 42})});
        all.push_back({DrawFigure(porter, {Pose::Walk, 1, facing}).Cropped({-17, -36, 36, 42})});
    }
    return all;
}

// The same figure drawn by the kit, put together by the game, and what differs.
std::vector<Exhibit> Comparison() {
    std::vector<Exhibit> all;
    for (std::size_t i = 0; i < 12; ++i) {
        const Person& p = Trades()[i * 2 + 1];
        const Moment m{i % 3 == 2 ? Pose::Work : Pose::Walk, int(i) & 1, FACINGS[i % 4]};
        const Picture whole = DrawFigure(p.look, m), game = Assembled(p.look, m);
        Picture row(132, 46, {22, 40});
        row.Draw(whole);
        row.Draw(game, {44, 0});
        EachPixel(whole.Area(), [&](int x, int y) {
            if (whole.At(x, y) || game.At(x, y)) row.Put(x + 88, y, whole.At(x, y) == game.At(x, y) ? Sand : Red);
        });
        all.push_back({row});
    }
    return all;
}

}  // namespace

Picture PeopleSheet() {
    Page page(640);
    std::vector<Exhibit> portraits, residents, riders;
    for (const Sitter& s : Sitters())
        portraits.push_back(Drawn(66, 74, s.name, [&](Picture& p) {
            DrawFrame(p, Frame::Portrait, p.Area());
            p.Draw(s.paint(), {9, 9});
        }));
    for (int i = 0; i < 80; ++i) {
        const Facing facing = i % 7 ? EitherFront(std::size_t(i)) : Facing::Up;
        residents.push_back({DrawFigure(Resident(i + 1), {Pose::Walk, i & 3, facing}).Trimmed()});
    }
    for (std::size_t i = 0; i < Mounts().size(); ++i)
        for (Facing facing : FACINGS) {
            const Look* rider = facing == Facing::Up ? nullptr : &Trades()[(i * 5 + 13) % 30].look;
            riders.push_back({DrawRider(Mounts()[i], rider, int(i), facing).Trimmed()});
        }
    page.Gallery("portraits", portraits);
    page.Gallery("trades", Cast(Trades()), Earth);
    page.Gallery("visitors of the night", Cast(NightVisitors()), Sand);
    page.Gallery("mounts", riders, Earth);
    page.Gallery("all poses and directions", AllPoses(), Earth);
    page.Gallery("residents by number", residents, Earth);
    page.Gallery(
        "for the game: head, clothes, hat and tool",
        {{LayerSheet(Faces()[13].look, Layer::Head, false), "head"},
         {LayerSheet(Trades()[5].look, Layer::Hat, false), "hat"},
         {LayerSheet(Trades()[5].look, Layer::Tool, false), "tool"},
         {LayerSheet(Garments()[13].look, Layer::Clothes, false).Cropped({0, 0, 600, 80}), "clothes, first columns"}},
        Earth);
    page.Gallery("drawn by the kit, put together by the game, and the difference", Comparison(), Earth);
    return page.Finished();
}

// ---- buildings ----------------------------------------------------------------------------------

namespace {

Picture OnGround(const Sprite& s) {  // with its shadow
    const Rect a = s.day.Area();
    Picture p(std::max(a.w, 140), std::max(a.h, 140), s.day.Width() ? s.day.Origin() : Point{70, 40});
    p.Draw(s.floor);
    p.Draw(s.shadow.Mapped([](Colour) { return Sand; }));
    p.Draw(s.day);
    return p.Trimmed();
}

std::vector<Exhibit> Models(Kind kind, bool turned) {
    std::vector<Exhibit> all;
    for (const Entry& e : Catalogue())
        if (e.model->kind == kind) all.push_back({OnGround(Thing(e.name, turned)), turned ? "" : e.name});
    return all;
}

}  // namespace

Light BuildingsSheet() {
    Page page(820);
    constexpr std::string_view examples[] = {"town_hall", "sake_house", "dyer",
                                             "tea_house", "shrine",     "street_lantern"};
    std::vector<Exhibit> stages, snow, night, lights, plants, pieces;
    for (std::string_view name : {"town_hall", "dyer", "tea_house", "shrine"})
        for (const Entry& e : Catalogue())
            if (e.name == name)
                for (Stage stage : {Stage::Scaffold, Stage::HalfBuilt, Stage::Done})
                    stages.push_back({OnGround(SpriteOf(AtStage(e.model->build(), stage)))});
    for (std::string_view name : examples) {
        const Sprite& s = Thing(name);
        Picture covered = s.day;
        covered.Draw(s.snow);
        snow.push_back({covered.Trimmed()});
        snow.push_back({s.snow.Trimmed()});
        night.push_back({OnGround(s).Padded(16)});
        lights.push_back({Picture(s.day.Trimmed().Width() + 34, s.day.Trimmed().Height() + 30,
                                  s.day.Trimmed().Origin() + Point{17, 10})});
    }
    for (const NamedPlant& plant : AllPlants())
        for (Season season : {Season::Spring, Season::Summer, Season::Autumn, Season::Winter})
            plants.push_back(
                {OnGround(plant.grow(season, 0)), season == Season::Spring ? std::string(plant.name) : ""});
    for (const NamedPiece& piece : AllPieces()) pieces.push_back({OnGround(piece.paint()), std::string(piece.name)});

    page.Gallery("buildings, towards the lower left street", Models(Kind::Building, false), Earth);
    page.Gallery("towards the lower right street", Models(Kind::Building, true), Earth);
    page.Gallery("under construction", stages, Earth);
    page.Gallery("in winter, and the layer of snow", snow, Sand);
    const std::vector<Point> lit = page.Gallery("by night: a tint over all, then the lights", night, Earth);
    const Rect dark = page.LastCard().Inset(2);
    const std::vector<Point> added = page.Gallery("the layers of light", lights, Ink);
    page.Gallery("small things", Models(Kind::Thing, false), Earth);
    page.Gallery("pieces of walls and hedges", Models(Kind::Row, false), Earth);
    page.Gallery("plants in four seasons", plants, Earth);
    page.Gallery("gardens, animals, banners", pieces, Earth);
    page.Gallery("cells of the ground", {{GroundSheet(Season::Spring)}}, Ink);

    Light sheet(page.Finished(), DAYLIGHT);
    EachPixel(dark, [&](int x, int y) { sheet.Set(x, y, sheet.At(x, y) * NIGHT); });
    for (std::size_t i = 0; i < std::size(examples); ++i)
        for (Point at : {lit[i], added[i]}) {
            sheet.Add(Thing(examples[i]).windows, at);
            sheet.Add(Thing(examples[i]).lamps, at);
        }
    return sheet;
}

// ---- interface ----------------------------------------------------------------------------------

namespace {

std::vector<Exhibit> Buttons() {
    constexpr std::string_view labels[] = {"建てる", "おした", "まだ"};
    std::vector<Exhibit> all;
    for (int press = 0; press < 3; ++press)
        for (int tone = 0; tone < 6; ++tone)
            all.push_back(
                Drawn(60, 30, "", [&](Picture& p) { Button(p, p.Area(), labels[press], Tone(tone), Press(press)); }));
    for (auto name : {"speed", "pause", "no", "back", "help", "settings"})
        for (Press press : {Press::Up, Press::Down, Press::Off})
            all.push_back(Drawn(22, 24, "", [&](Picture& p) { RoundButton(p, 0, 0, name, Tone::Indigo, press); }));
    for (bool open : {false, true, false})
        all.push_back(Drawn(34, 30, "", [&](Picture& p) { Tab(p, p.Area(), "shop", open); }));
    return all;
}

Exhibit Speech(std::string_view words, Talk talk, TextStyle style) {
    return Drawn(140, 52, "", [&](Picture& p) {
        const Rect r{6, 6, TextWidth(words, style.bold) + 26, 28};
        Balloon(p, r, 14, talk);
        TextCentred(p, r, words, style);
    });
}

std::vector<Exhibit> Messages() {
    struct Title {
        std::string_view words;
        Tone tone;
        Weave weave;
    };
    std::vector<Exhibit> all;
    for (const Title& t : {Title{"茶屋", Tone::Indigo, Weave::Waves},
                           {"研究", Tone::Green, Weave::Hemp},
                           {"祭り", Tone::Red, Weave::Arrows}})
        all.push_back(Drawn(150, 28, "", [&](Picture& p) { TitleBar(p, {0, 0, 150, 26}, t.words, t.tone, t.weave); }));
    all.push_back(Drawn(130, 30, "", [](Picture& p) { Ribbon(p, 65, 2, "祝 十周年", Tone::Red); }));
    all.push_back(Drawn(224, 34, "", [](Picture& p) {
        Handscroll(p, {0, 1, 224, 32});
        p.Draw(Icon("ball"), {16, 9});
        Text(p, 38, 9, "蹴鞠の会に 招かれた", {Ink});
    }));
    all.push_back(Speech("いらっしゃい", Talk::Say, {Ink}));
    all.push_back(Speech("鬼が出た！", Talk::Shout, {RedDark, Clear, Clear, true}));
    all.push_back(Speech("歌を よもう", Talk::Think, {PurpleDark}));
    for (auto name : {"heart", "dango"})
        all.push_back(Drawn(26, 32, "", [&](Picture& p) { ThoughtIcon(p, 1, 1, name); }));
    return all;
}

std::vector<Exhibit> Numbers() {
    std::vector<Exhibit> all;
    for (DigitSize size : {DigitSize::Large, DigitSize::Medium, DigitSize::Small})
        all.push_back(Drawn(DigitsWidth("0123456789", size) + 4, 18, "",
                            [&](Picture& p) { Digits(p, 2, 2, "0123456789", size, GOLD_DIGITS); }));
    for (DigitTone tone : {GOLD_DIGITS, WHITE_DIGITS, INK_DIGITS, GAIN_DIGITS, LOSS_DIGITS, POINT_DIGITS})
        all.push_back(Drawn(44, 18, "", [&](Picture& p) { Digits(p, 2, 2, "+128", DigitSize::Large, tone); }));
    for (bool affordable : {true, false})
        all.push_back(Drawn(44, 14, "", [&](Picture& p) { PriceTag(p, 42, 2, "1,200", affordable); }));
    for (int i = 0; i < 4; ++i)
        all.push_back(Drawn(86, 10, "", [&](Picture& p) { Gauge(p, p.Area(), 30 + i * 20, 100, Tone(i)); }));
    all.push_back(Drawn(46, 9, "", [](Picture& p) { Stars(p, 0, 0, 3, 5); }));
    all.push_back(Drawn(12, 12, "", [](Picture& p) { Notice(p, 0, 0, "2"); }));
    all.push_back(Drawn(9, 6, "", [](Picture& p) { NextMark(p, 0, 0); }));
    all.push_back(Drawn(120, 4, "", [](Picture& p) { Rule(p, 0, 1, 120); }));
    return all;
}

std::vector<Exhibit> Signs() {
    std::vector<Exhibit> all{{Logo(), "the name of the game"}};
    for (int i = 0; i < 4; ++i) all.push_back({SeasonBadge(Season(i))});
    for (int i = 0; i < 8; ++i) all.push_back({Spinner(i)});
    all.push_back({FingerCursor()});
    for (Tone tone : {Tone::Red, Tone::Indigo, Tone::Green}) all.push_back({Tassel(tone)});
    for (bool chosen : {false, true})
        all.push_back(Drawn(44, 56, "", [&](Picture& p) {
            HangingPlaque(p, {0, 4, 44, 52}, "build", "建築", chosen);
        }));
    all.push_back(Drawn(74, 34, "", [](Picture& p) { HangingPlaque(p, {0, 4, 74, 30}, "festival", "行事", false); }));
    all.push_back(Drawn(7, 56, "", [](Picture& p) { ScrollBar(p, p.Area(), 1, 2, 5); }));
    return all;
}

std::vector<Exhibit> PaletteCard() {
    std::vector<Exhibit> all;
    for (int i = 1; i < ColourCount; ++i)
        all.push_back(Drawn(15, 28, "", [&](Picture& p) {
            Plate(p, {0, 0, 15, 13}, Ink, 2);
            Plate(p, {1, 1, 13, 11}, Colour(i), 1);
            Text(p, 4, 12, std::string_view(&PALETTE[std::size_t(i)].letter, 1), {BarkDark});
        }));
    return all;
}

}  // namespace

Picture InterfaceSheet() {
    Page page(640);
    std::vector<Exhibit> icons, frames;
    for (const IconArt& art : AllIcons()) icons.push_back({Icon(art.name), std::string(art.name)});
    for (int i = 0; i < int(Frame::Count); ++i)
        frames.push_back(Drawn(94, 48, FRAME_NAMES[i], [&](Picture& p) { DrawFrame(p, Frame(i), p.Area()); }));
    for (Weave weave : {Weave::Waves, Weave::Hemp, Weave::Checks, Weave::Rings, Weave::Arrows})
        frames.push_back(Drawn(36, 24, "", [&](Picture& p) { p.Fill(p.Area(), Brocade(weave, WaterDeep, Blue)); }));
    page.Gallery("palette, with the letters of typed pictures", PaletteCard());
    page.Gallery("icons", icons);
    page.Gallery("frames and brocades", frames);
    page.Gallery("buttons, up, down and off; tabs", Buttons());
    page.Gallery("titles, messages, speech", Messages());
    page.Gallery("numbers", Numbers());
    page.Gallery("signs", Signs());
    return page.Finished();
}

}  // namespace art
