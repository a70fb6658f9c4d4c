// Two owners show their roosters off against each other, or one spends a while with his own.
#include "framework/core/vf_util.h"
#include "game/people/stays/scripts.h"
#include "game/town/behaviours/toukei.h"
#include "library/graphics/graphics.h"
#include "library/media/seb.h"

namespace game::stays {

using framework::VfUtil;
using library::At;
using library::Graphics;
using library::Seb;

namespace {

enum : int32_t { COCK_PECKS, COCK_CARRIED, COCK_READY, COCK_LEAPS, COCK_STRUTS, COCK_REELS, COCK_LOST, COCK_WON = 8 };
constexpr int32_t JUDGE = 0;
enum : int32_t { JUDGE_WATCHES = 2, JUDGE_LEANS, JUDGE_NAMES_SECOND, JUDGE_NAMES_FIRST };

// The two sides play the same, each with the sets that face the other.
struct Owner {
    // Also the index into OWNERS and into the pit's patterns_ and humanIds_, so the order of the
    // table matters.
    int32_t side;
    int32_t stand, hand, sit;
};
constexpr std::array<Owner, 2> OWNERS = {{
    {0, Body::STAND_L, Body::HAND_L, Body::SIT_L},
    {1, Body::STAND_R, Body::HAND_R, Body::SIT_R},
}};

void ToukeiRender(const Human& owner, Graphics& g, float x, float y, float h) {
    // The painter calls this while drawing, apart from the script, so it checks for itself that
    // the owner still has a pit as its target.
    const Building* const pit = owner.TargetBuild();
    if (!pit || !pit->FindExtension<Toukei>()) return;
    const bool is_first = owner.targetNodeGroup_ == 0;
    const float reach = is_first ? -7 : 6;
    // In a turned building the sideways offset changes sign and the picture is flipped: the first
    // owner's −7 becomes 7.
    R::SeasonChip::ToukeijouChicken().Render(g, x + (pit->IsTurned() ? -reach : reach), y - h - (is_first ? 11 : 13),
                                             g.GetDepth() + (is_first ? -1 : 2),
                                             Seb::GetFlipFrame(COCK_CARRIED, pit->IsTurned()));
}

// Ten frames with the bird in the hands.
void CarryCock(Stay& s, const Owner& owner) {
    if (s.Now()) {
        // The painter keeps this function for the ten frames until it is cleared below, so it
        // captures the human, not the Stay of this one call.
        s.Paint().SetRender([&human = s.human](Graphics& g, float x, float y, float h, int32_t, int32_t) {
            ToukeiRender(human, g, x, y, h);
        });
    }
    s.Play(10, owner.hand);
    if (s.Now()) s.Paint().SetRender({});
}

// The pattern is a reference into the pit. It is set at frame 20, just as the carried bird
// disappears, so the bird seems to be put down.
void BringCock(Stay& s, const Owner& owner, int32_t& pattern, int32_t pose) {
    s.Pose(owner.stand);
    s.Wait(10);
    if (s.Now()) s.Charge();
    CarryCock(s, owner);
    if (s.Now()) pattern = pose;
}

void FetchCock(Stay& s, const Owner& owner, int32_t& pattern) {
    // The bird leaves the pit in the same tick in which it appears in the hands, so it is never
    // drawn twice.
    if (s.Now()) pattern = Toukei::NO_PATTERN, s.ClearFace();
    CarryCock(s, owner);
    s.Wait(10);
}

// Bringing the bird takes 20 frames, watching it 50 and 30, and fetching it 20: 120 in all, with
// the satisfaction at 70.
End AdmireCock(Stay& s, Toukei& pit) {
    const Owner& owner = OWNERS.front();
    int32_t& pattern = At(pit.patterns_, s.human.targetNodeGroup_);
    BringCock(s, owner, pattern, COCK_PECKS);
    s.PlayEach(10, owner.sit, {0, 1, 2, 1, 2});
    if (s.Now()) s.Satisfy(Fukidashi::KAWAII);
    s.PlayEach(10, owner.sit, {1, 2, 0});
    FetchCock(s, owner, pattern);
    return End::ByLength;
}

// The first owner's script also moves both birds and the judge.
End Compete(Stay& s, Toukei& pit, const Owner& owner) {
    // Both owners run the same script, but just the first one's writes reach the birds and the
    // judge, so each change is made once. The winner's pattern goes to the side named by result_,
    // the loser's to the other.
    const auto direct = [&](int32_t winner, int32_t loser, int32_t judge) {
        if (owner.side != 0) return;
        At(pit.patterns_, pit.result_) = winner;
        At(pit.patterns_, 1 - pit.result_) = loser;
        s.Object(JUDGE).Frame = judge;
    };
    // Worked out again in every tick. The draw is made at frame 0 by the first owner, and the
    // answer is not used before frame 108.
    const bool wins = pit.result_ == owner.side;
    const int32_t verdict = pit.result_ == 0 ? JUDGE_NAMES_FIRST : JUDGE_NAMES_SECOND;

    BringCock(s, owner, At(pit.patterns_, owner.side), COCK_READY);
    if (s.Now() && owner.side == 0) s.Object(JUDGE).Frame = JUDGE_WATCHES;
    s.Play(10, owner.sit);
    s.Wait(10);
    // Six rounds of 10 frames, from frame 40 to 100. Both birds do the same throughout, so nothing
    // gives the result away.
    for (int32_t round = 0; round < 6; ++round) {
        if (s.Now()) direct(COCK_LEAPS, COCK_LEAPS, JUDGE_LEANS), s.Face(FaceFlag::OpenMouth);
        s.Play(5, owner.hand, 0);
        if (s.Now()) direct(COCK_STRUTS, COCK_STRUTS, JUDGE_WATCHES), s.ClearFace();
        s.Play(5, owner.hand, 2);
    }
    if (s.Now()) direct(COCK_LEAPS, COCK_LEAPS, JUDGE_LEANS);
    s.Play(5, owner.hand);
    if (s.Now()) direct(COCK_STRUTS, COCK_STRUTS, JUDGE_WATCHES);
    s.Play(3, owner.hand);

    // Frame 108: the loser reels while the winner is named. The final pictures and the loser's
    // disappointment follow 20 frames later.
    if (s.Now()) {
        direct(COCK_STRUTS, COCK_REELS, verdict);
        s.Face(wins ? JOYFUL : CRESTFALLEN);
        if (wins) s.Delight(Fukidashi::YATTA);
    }
    // For must come first in the condition. It moves the timeline on, and a loser who skipped it
    // would run 20 frames ahead of the rival.
    if (s.For(20) && wins) s.Pose(owner.hand, 2);
    if (s.Now()) {
        direct(COCK_WON, COCK_LOST, verdict);
        if (!wins) s.Disappoint();
    }
    s.Wait(20);
    if (s.Now() && owner.side == 0) s.building.ResetChipObjects();
    FetchCock(s, owner, At(pit.patterns_, owner.side));
    return End::ByLength;
}

}  // namespace

End CockPit(Stay& s) {
    Toukei& pit = s.Behaviour<Toukei>();
    const Owner& owner = At(OWNERS, s.human.targetNodeGroup_);
    // Who leaves first ends the match for both; the other has only its lingering left.
    const bool is_listed = At(pit.humanIds_, owner.side) == s.human.Id;
    if (!is_listed && s.human.stayPayCharge_) return End::Now;
    if (!is_listed || pit.mode_ == Toukei::MODE_ALONE) return AdmireCock(s, pit);

    const Human* const rival = FindPlayer(s, At(pit.humanIds_, 1 - owner.side));
    // Without a rival the match cannot go on, so the pit is cleared for the next visitors before
    // the stay is given up.
    if (!rival) {
        pit.OnResetObjects();
        return End::Abandoned;
    }
    // At frame 0 an owner holds until the rival's first task is a stay as well, so that the two
    // scripts start together. Only the first side draws the winner, since a second draw could
    // overturn the first.
    if (s.Frame() == 0) {
        if (rival->task_->FirstId() != HumanTask::ID_STAY) return s.Hold();
        if (owner.side == 0) pit.result_ = VfUtil::Random(2);
    }
    return Compete(s, pit, owner);
}

}  // namespace game::stays
