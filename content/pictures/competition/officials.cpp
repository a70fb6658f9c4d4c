// Who judges the contests, and who watches the wrestlers.
#include "content/pictures/competition/competition.h"
#include "tools/art/interface/extras.h"
#include "tools/art/interface/shapes.h"
#include "tools/art/people/folk.h"
#include "tools/art/people/things.h"
#include "tools/packer/family.h"
#include "tools/packer/parts.h"

namespace art::content {

namespace {

// The cloth hangs to the left of its pole, which is the last column.
constexpr Art FLAG{0, 0, R"(
rRRRRRRW
jrrrrrRw
jrrPPrrw
.jrPPrrw
.jrrrrrw
..jjjjjw
.......w
.......w
.......w
.......@
.......v
)"};

constexpr Expression CALM{}, CALLING{Eyes::Open, true}, GLAD{Eyes::Smiling, true}, GRIEVING{Eyes::Closed, false};
// Rows count downward, so -16 is the highest. HIGH and LEVEL reach equally far out.
constexpr Limb HIGH{-11, -16}, LEVEL{-11, -10}, LOW{-8, -6};  // the near hand

// Starts from a courtier and changes a copy, so other courtiers keep their clothes. Only a pointer
// to the art is stored: it must outlive the look, as FLAG does by being a constant of the file.
Look Official(const Ramp& robe, const Art* in_hand) {
    Look look = LookOfTrade("courtier");
    look.dyes.a = robe;
    look.dyes.skin = ramp::skin;
    look.other = nullptr;
    look.around = nullptr;
    look.tool = in_hand;
    return look;
}

// The near hand is on the left of somebody who faces right, so he signals to the side that he turns his back on.
Picture Signalling(const Look& look, Facing facing, Legs legs, Limb hand, Expression face) {
    // The far hand keeps its default. Poses that need both hands, or a tool held otherwise, call
    // DrawFigure themselves.
    return DrawFigure(look, {facing, legs, {}, hand, {}, {}, Tools::Lifted}, face);
}

// One shadow is added to the sheet and shared by all the frames, as the first piece of each. The
// place of a pose in the list becomes its frame number, so new poses belong at the end.
void SetOfficial(pack::Package& package, std::string_view name, const std::vector<Picture>& poses) {
    pack::Sheet& sheet = package.Image(name);
    const pack::Piece shadow = sheet.Add(pack::Mirrorable({GroundShadow(), SHADOW_ALPHA}));
    pack::Frames frames;
    for (const Picture& pose : poses) frames.push_back({shadow, sheet.Add(pack::Mirrorable(pose.Trimmed()))});
    package.Set(name, frames);
}

// Three in a box. They watch, cheer in two beats, or hang their heads.
std::vector<Picture> Supporters(Facing facing, std::array<std::string_view, 3> trades) {
    // The two at the back come first and the one in front last, since later figures are drawn over
    // earlier ones.
    constexpr Point SEATS[] = {{-7, -10}, {7, -11}, {0, 0}};
    std::vector<Picture> moods;
    for (int mood = 0; mood < 4; ++mood) {
        Picture box(48, 48, {24, 44});
        for (int i = 0; i < 3; ++i) {
            // In mood 1 the sum is odd for the first and third, who rise while the second stays
            // down; in mood 2 only the second rises. Rising lifts the figure by one pixel and
            // raises the far hand as well, while the near hand stays up in both beats.
            const bool cheers = mood == 1 || mood == 2, is_up = cheers && (mood + i) % 2;
            Posture posture{facing, Legs::Standing};
            if (cheers) posture.near = Raise, posture.far = is_up ? Raise : Hang;
            if (mood == 3) posture.nod = {0, 1};
            box.Draw(DrawFigure(LookOfTrade(trades[i]), posture, cheers ? GLAD : mood == 3 ? GRIEVING : CALM), SEATS[i] - Point{0, is_up});
        }
        moods.push_back(box.Trimmed());
    }
    return moods;
}

}  // namespace

void PaintOfficials(pack::Package& package) {
    using enum Facing;
    using enum Legs;

    const Look gyoji = Official(ramp::purple, &tool::fan);
    // Frame 2 faces right and so points left; frame 3 raises the fan toward the viewer.
    SetOfficial(package, "SumoReferee",
                {Signalling(gyoji, Down, Standing, LOW, CALM), Signalling(gyoji, Down, NearAhead, LEVEL, CALLING),
                 Signalling(gyoji, Right, Standing, HIGH, CALLING), Signalling(gyoji, Down, Standing, HIGH, CALLING)});

    const Look arbiter = Official(ramp::indigo, &tool::fan);
    // While he waits, the grieving face serves for its closed eyes, and the fan is not lifted.
    SetOfficial(package, "PoemReferee",
                {DrawFigure(arbiter, {Down, Sitting}, GRIEVING), Signalling(arbiter, Right, Sitting, HIGH, CALLING),
                 Signalling(arbiter, Down, Sitting, HIGH, CALLING)});

    // Nothing in his hands, as he signals with both arms.
    const Look umpire = Official(ramp::jade, nullptr);
    // Drawn once, for frames 0 and 3.
    const Picture watching = DrawFigure(umpire, {Down, Standing}, CALM);
    SetOfficial(package, "KemariReferee",
                {watching, DrawFigure(umpire, {Down, Standing, {}, Reach, Reach}, CALM), DrawFigure(umpire, {Down, NearAhead, {}, Raise, Raise}, CALLING),
                 watching, DrawFigure(umpire, {Down, Standing, {}, Raise}, CALLING)});

    const Look starter = Official(ramp::white, &FLAG);
    // In frame 2 the flag is swung instead of lifted, and the starter leans into it with his head.
    SetOfficial(package, "KeibaReferee",
                {Signalling(starter, Down, Standing, LOW, CALM), Signalling(starter, Down, Standing, LEVEL, CALLING),
                 DrawFigure(starter, {Down, NearAhead, {1, 1}, Reach, {}, {}, Tools::Swung}, CALLING), Signalling(starter, Down, Standing, HIGH, CALLING)});

    pack::Sheet& crowd = package.Image("SumoAudience");
    // Both groups share one sheet. Those who face right take frames 0 to 3, the empty frame added
    // below is 4, and those who face the viewer take 5 to 8, so a mood in the second group is its
    // number plus 5.
    pack::Frames frames = FramesOf(crowd, Supporters(Right, {"farmer", "carpenter", "tea_girl"}));
    frames.emplace_back();
    for (const pack::Frame& frame : FramesOf(crowd, Supporters(Down, {"fisher", "dancer", "monk"}))) frames.push_back(frame);
    package.Set("SumoAudience", frames);
}

}  // namespace art::content
