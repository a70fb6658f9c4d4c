// Where people buy, eat and drink.
#include "game/data/chip_model.h"
#include "game/people/stays/scripts.h"

namespace game::stays {

namespace {

constexpr int32_t SHOPKEEPER = 0;  // the object

// Frames of those who sit.
enum : int32_t { SITS, REACHES, HOLDS_BOWL, CHEWS = 4, EATS, HOLDS_SWEET, BITES, HOLDS_CUP, SIPS };
// TakeGadget fills the state with 0, so a bowl starts out full without being set.
enum : int32_t { FULL, HALF, EMPTY };  // states of a bowl

// The waiter comes, puts it down and goes. It takes 30 frames.
void BeServed(Stay& s, int32_t receiving, int32_t holding) {
    // Three steps of 10 frames. The gadget is taken at the first join, before the poses that hold
    // it, and the waiter is hidden at the end of the third.
    constexpr int32_t SERVES = 2;
    s.Pose(Body::SIT_D, SITS);
    s.Wait(10);
    if (s.Now()) s.Object(SHOPKEEPER).Show = true, s.TakeGadget();
    s.Play(10, Body::SIT_D, receiving);
    if (s.Now()) s.Object(SHOPKEEPER).Frame = SERVES;
    s.Play(10, Body::SIT_D, holding);
    if (s.Now()) s.Object(SHOPKEEPER).Show = false;
}

// One pays first, and then looks for a seat.
End BuyAtCounter(Stay& s) {
    // Paused keeps Run from paying by the model or leaving while the 25 frames at the counter
    // last, so the charge has to be made here.
    constexpr int32_t WAITS = 1, HANDS_OVER = 2, SEATS = 1;
    s.Pose(Body::STAND_U);
    s.Wait(10);
    if (s.Now()) s.Charge(), s.Object(SHOPKEEPER).Frame = HANDS_OVER;
    s.Play(10, Body::HAND_U);
    if (s.Now()) s.Object(SHOPKEEPER).Frame = WAITS;
    s.Wait(5);
    if (!s.IsOver()) return End::Paused;
    // The seat is a second stay at the same building. HandedOn ends this one without Leave, so the
    // objects are not reset and the queue just joined is kept, and BeginVisit does not count the
    // visitor twice.
    s.human.task_->AddQueue(&s.building, SEATS, -1);
    s.human.task_->AddStay(SEATS, 0, 0);
    return End::HandedOn;
}

}  // namespace

// The cup's number is the gadget's state: 0 upright, 1 tilted, 2 drained. Only a tilted cup is
// drunk from; the others are just held.
void Drink(Stay& s, int32_t seb, int32_t frames, Cup cup) {
    if (s.Now()) s.SetGadget(static_cast<int32_t>(cup));
    s.Play(frames, seb, cup == Cup::Tilted ? SIPS : HOLDS_CUP);
}

// The goods are paid for after 10 + 30 + 10 + 20 + 10 = 80 frames, and handed over during the next
// 10.
End Store(Stay& s) {
    constexpr int32_t HANDS_OVER = 3;
    s.Pose(Body::STAND_U);
    s.Wait(10);
    s.Play(30, Body::SIT_U, SITS);
    if (s.Now()) s.Satisfy(Fukidashi::KORENISIYOU);
    s.Play(10, Body::SIT_U, REACHES);
    s.Play(20, Body::SIT_U, SITS);
    s.Wait(10);
    if (s.Now()) s.Charge(), s.Object(SHOPKEEPER).Frame = HANDS_OVER;
    s.Play(10, Body::HAND_U);
    if (s.Now()) {
        // A visitor who already carries something keeps it.
        if (s.human.bag_ == Human::Bag::None) s.human.bag_ = Human::Bag::Bag;
        s.building.ResetChipObjects();
    }
    s.Wait(10);
    return End::BySteps;
}

End Eatery(Stay& s) {
    // In one of the shops the bowl is in the hands from the start, so both poses are the same.
    BeServed(s, s.model.id_ == ChipModel::ID_KORIYA ? HOLDS_BOWL : REACHES, HOLDS_BOWL);
    // Six beats of 5 frames, eating first. The bowl is half empty at frame 60 and empty at 90,
    // counting the 30 of the service.
    s.Alternate(30, 5, Body::SIT_D, EATS, CHEWS);
    if (s.Now()) s.SetGadget(HALF);
    s.Alternate(30, 5, Body::SIT_D, EATS, CHEWS);
    if (s.Now()) s.SetGadget(EMPTY);
    s.Play(5, Body::SIT_D, EATS);
    s.Play(20, Body::SIT_D, HOLDS_BOWL);
    return End::BySteps;
}

// Neither this nor BeServed makes the charge, so it is left to PayByModel.
End TeaHouse(Stay& s) {
    BeServed(s, REACHES, HOLDS_CUP);
    Drink(s, Body::SIT_D, 10, Cup::Upright);
    if (s.Now()) s.Satisfy(), s.Face(FaceFlag::LineEye);
    Drink(s, Body::SIT_D, 20, Cup::Tilted);
    Drink(s, Body::SIT_D, 10, Cup::Upright);
    Drink(s, Body::SIT_D, 20, Cup::Tilted);
    Drink(s, Body::SIT_D, 20, Cup::Drained);
    return End::BySteps;
}

End SakeHouse(Stay& s) {
    BeServed(s, REACHES, HOLDS_CUP);
    Drink(s, Body::SIT_D, 10, Cup::Upright);
    if (s.Now()) s.Face(FaceFlag::LineEye | FaceFlag::OpenMouth | FaceFlag::Hot);
    Drink(s, Body::SIT_D, 10, Cup::Tilted);
    if (s.Now()) s.Satisfy();
    // The cup stays tilted as before; the drink is in two steps only so that the satisfaction
    // falls between them.
    Drink(s, Body::SIT_D, 40, Cup::Tilted);
    Drink(s, Body::SIT_D, 20, Cup::Drained);
    return End::BySteps;
}

// Three sweets from a plate, in two bites each.
End Confectioner(Stay& s) {
    constexpr int32_t WHOLE = 0, BITTEN = 1;
    // Group 0 is the counter. The same script serves again when the visitor has reached a seat.
    if (s.human.targetNodeGroup_ == 0) return BuyAtCounter(s);
    s.Pose(Body::SIT_R, HOLDS_SWEET);
    if (s.Now()) s.TakeGadget(true);
    s.Wait(10);
    // Every tick runs through the whole loop, but only the step of the current frame acts. A sweet
    // takes four poses of 5 frames, 20 in all, so the second one, and the satisfaction, comes at
    // frame 30. The number taken is also the frame of the plate.
    for (int32_t taken = 1; taken <= 3; ++taken) {
        if (s.Now()) {
            s.SetGadget(WHOLE), s.SetPlate(taken);
            if (taken == 2) s.Satisfy();
        }
        s.PlayEach(5, Body::SIT_R, {BITES, HOLDS_SWEET});
        if (s.Now()) s.SetGadget(BITTEN);
        s.PlayEach(5, Body::SIT_R, {BITES, HOLDS_SWEET});
    }
    if (s.Now()) s.SetGadget(WHOLE);
    s.Wait(5);
    return End::BySteps;
}

// At the seat the satisfaction comes at frame 20, the half bowl at 30 and the empty one at 50.
End SobaShop(Stay& s) {
    if (s.human.targetNodeGroup_ == 0) return BuyAtCounter(s);
    s.Pose(Body::SIT_R, HOLDS_BOWL);
    if (s.Now()) s.TakeGadget();
    s.Wait(10);
    s.PlayEach(5, Body::SIT_R, {EATS, CHEWS});
    if (s.Now()) s.Satisfy();
    s.PlayEach(5, Body::SIT_R, {EATS, CHEWS});
    if (s.Now()) s.SetGadget(HALF);
    s.Alternate(20, 5, Body::SIT_R, EATS, CHEWS);
    if (s.Now()) s.SetGadget(EMPTY);
    s.Play(5, Body::SIT_R, EATS);
    s.Wait(10);
    return End::BySteps;
}

}  // namespace game::stays
