/*
 * Carries a visitor through a stay at a building by running the building's script on each tick.
 * Run begins the visit, calls the script and turns its End into waiting, paying or leaving; Tick
 * then mirrors the pose if the building is turned. Scripts are written with the words in the
 * second half, which measure steps against the task's frame. What must outlast a tick is kept in
 * the human, the building and the task, so CallAway can make a fresh Stay merely to tidy up.
 */
#include "game/people/stays/stay.h"

#include "framework/core/vf_util.h"
#include "game/data/chip_model.h"
#include "game/data/event_data.h"
#include "game/people/fieldwork.h"
#include "game/people/group_play.h"
#include "game/people/stays/scripts.h"
#include "game/people/tasks/steps.h"
#include "game/shared/seb_sets.h"
#include "game/state/app_data.h"
#include "game/state/chance.h"
#include "game/state/game_calender.h"
#include "game/town/behaviours/performance.h"
#include "library/media/seb.h"

namespace game {

using framework::ChipObject;
using framework::VfUtil;
using library::At;
using library::Deref;
using library::Point;
using library::PointF;
using library::Seb;
using library::Task;

namespace {

constexpr int32_t TRAVELLER_LINGERS = 20;  // frames
constexpr int32_t TICKS_TO_SINK_IN = 10;   // before what was learnt shows
// Times the usual charge: a building that asks 30 takes 150.
constexpr int32_t MASS_PURCHASE_TIMES = 5;
// Slots of the human's gadget. The plate comes last because only some gadgets have one, and the
// length of the list tells which.
enum : int32_t { GADGET_PICTURE, GADGET_STATE, GADGET_PLATE };

}  // namespace

Stay::Stay(Human& visitor, Building& place, Task& task)
    : human(visitor), building(place), model(Deref(place.Model())), task_(task) {}

// --- What all stays share -----------------------------------------------------------------------------------

bool Stay::Tick() {
    // Mirroring has to wait for the script, which chooses the pose and may also ask to stay
    // unmirrored.
    const bool is_over = Run();
    if (mirrors_) MirrorPose();
    if (is_over) human.lastStayModelId_ = model.id_;
    return is_over;
}

// Tidies up before clearing, because the temporary Stay refers to the first task, which must still
// exist.
void Stay::CallAway(Human& human) {
    Building* const building = human.TargetBuild();
    if (building && human.task_->FirstId() == HumanTask::ID_STAY)
        Stay(human, *building, *human.task_->First()).TidyUp();
    human.task_->Clear();
    human.ClearQueue();
}

bool Stay::Run() {
    // Remains so when the building is being worked on, has no script, or is a workshop where this
    // human does not work.
    End end = End::Abandoned;
    if (!building.IsWorking()) {
        // Hold can bring frame 0 round again, so BeginVisit may be called more than once in a
        // visit and has to notice it.
        if (Frame() == 0) BeginVisit();
        const Script script = stays::Find(model);
        const bool is_stranger = model.Check(ChipModel::FLAG_WORKSHOP) && !WorksAt(human, building);
        if (script && !is_stranger) end = script(*this);
    }
    if (end == End::Abandoned) {
        // At frame 0 a visitor who is turned away leaves the building's objects as they are.
        if (Frame() > 0) TidyUp();
        human.ClearQueue();
    }
    if (end == End::Paused) return false;
    if (end == End::Abandoned || end == End::HandedOn) return true;

    // Comes before the sleep is worked out, because it may add a traveller's last step.
    const bool has_run_out = HasRunOut(end);
    PayByModel();
    // Wakes in time for the next change: at frame 12 with a change at 20 it sleeps 20 - 12 - 1 = 7
    // frames.
    if (end == End::BySteps && human.IsQuiet()) human.Sleep(FindNextChange() - Frame() - 1);
    if (!has_run_out || WaitsForMassPurchase()) return false;
    Leave();
    return true;
}

// From the counter to a seat it is one visit.
void Stay::BeginVisit() {
    human.rideOnVehicle_ = -1;
    // The same facility means a visit already begun, and everything below, from the stamina to the
    // visitor count, must happen once.
    if (human.stayPayFacility_ == &building) return;
    human.lastStayBuild_ = human.stayPayFacility_ = &building;
    human.stayPaySatisfaction_ = human.stayPayCharge_ = human.stayPayStatus_ = human.stayPaySpecial_ = false;
    human.stayGetVehicle_ = -1;
    human.massBuyCharge_.reset();
    // The cost is set to zero as it is taken, so it cannot be taken again.
    human.SubStamina(std::exchange(human.staminaCost_, 0));
    human.visitLog_.push_back({model.id_, HotelTime::Time()});
    ++building.visitors_;
    if (model.HasLevel()) building.AddExp();

    human.stayMassBuy_ = human.DoMassShopping(building);
    if (!human.stayMassBuy_) return;
    human.massBuyCharge_ = {.charge = MASS_PURCHASE_TIMES * building.GetCharge()};
    AppData::GetInstance().TryExecEvent(EventData::ID_MASS_BUY, *human.GetName() + '\t' + model.name_);
}

// Now and NotYet are answers in themselves. For the other two the steps decide, with 20 more
// frames for a traveller.
bool Stay::HasRunOut(End end) {
    if (end != End::ByLength && end != End::BySteps) return end == End::Now;
    if (human.type_ == Human::TYPE_TRAVELLER) Wait(TRAVELLER_LINGERS);
    return IsOver();
}

// Where the script does not pay, the model says at what percent of the stay.
void Stay::PayByModel() {
    // A percent of -1 means that the model does not pay. Otherwise it is due on one exact frame,
    // unless it has been paid already on this visit.
    const auto is_due = [this](int32_t percent, bool isPaid) {
        return percent != -1 && Frame() == GetFrameAt(percent) && !(isPaid && human.stayPayFacility_ == &building);
    };
    if (is_due(model.payChargeFrame_, human.stayPayCharge_)) {
        const bool is_at_work = human.type_ == Human::TYPE_RESIDENTS && !model.Check(ChipModel::FLAG_VISIT);
        // A resident at work has something to say about one time in three.
        if (is_at_work && !model.fukidashi_.empty() && VfUtil::Random(3) == 0) {
            human.Say(PickOne(model.fukidashi_), BALLOON_SHORT);
        }
        Charge();
    }
    if (is_due(model.paySatisfactionFrame_, human.stayPaySatisfaction_)) Satisfy();
}

// The payments count as changes too: they are due on one exact frame, and sleeping past it would
// skip them. With a step ending at 40, a beat at 25 and a charge due at 22, the answer at frame 20
// is 22.
int32_t Stay::FindNextChange() const {
    int32_t next = std::min(stepEnd_, beatEnd_);
    for (const int32_t percent : {model.payChargeFrame_, model.paySatisfactionFrame_}) {
        if (const int32_t due = GetFrameAt(percent); due > Frame()) next = std::min(next, due);
    }
    return next;
}

// One that has not begun, because the stay never came to its charge, begins now: nothing else would end it.
bool Stay::WaitsForMassPurchase() {
    // Keeps the visitor here until the purchase has been removed from the human, even if the steps
    // have run out.
    if (human.massBuyCharge_ && human.massBuyCharge_->frame == 0) human.massBuyCharge_->frame = 1;
    return human.massBuyCharge_.has_value();
}

// The tasks are added in the order in which they should follow the stay, the harvest first.
// Somebody who gets a mount is given no status here and keeps the place in the queue.
void Stay::Leave() {
    const bool buys_mount = human.stayGetVehicle_ != -1;  // then it keeps its seat a little longer
    if (IsRipe(building)) human.task_->AddHarvest();
    if (buys_mount) human.task_->AddGetVehicle(human.stayGetVehicle_);
    else human.PayStatus(building, TICKS_TO_SINK_IN);
    OfferJobQuest(human, building);
    TidyUp();
    if (!buys_mount) human.ClearQueue();
}

// But not under the feet of a show that goes on, or of the next players.
void Stay::TidyUp() {
    // A park is reset by its own script, when the meeting ends.
    if (model.id_ == ChipModel::ID_PARK) return;
    const Performance* const stage = building.FindExtension<Performance>();
    if (stage && stage->danceCount_ > 0) return;  // also one that begins in the next tick
    const std::optional<GroupGame> game = GroupGame::Of(building);
    // A game arranged for others is already using the objects, so somebody who is not in it must
    // not reset them.
    if (game && game->IsArranged() && !game->Includes(human)) return;
    building.ResetObjects();
}

void Stay::MirrorPose() {
    Task::PaintInfo* const paint = task_.Paint.get();
    // A frame below 0 is raised to 0 first, or the sum would fall just short of the mirrored
    // frames.
    if (paint && paint->Seb != -1 && building.IsTurned()) paint->Frame = std::max(paint->Frame, 0) + Seb::MIRRORED;
}

// --- The words of a script ----------------------------------------------------------------------------------

Stay::End Stay::Hold() {
    // Takes back this tick's advance, so the script meets the same frame again. Paused keeps Run
    // from paying or leaving meanwhile.
    --task_.Frame;
    return End::Paused;
}

// The number of the current beat, from 0. At frame 27, 7 frames into a step, beats of 5 give 1,
// and the next begins at 27 + 5 - 2 = 30. The nearest end is remembered, so a sleeper wakes for
// it. The length must not be 0.
int32_t Stay::Beat(int32_t frames) {
    const int32_t frame = FrameInStep();
    beatEnd_ = std::min(beatEnd_, Frame() + frames - frame % frames);
    return frame / frames;
}

Task::PaintInfo& Stay::Paint() { return steps::Paint(task_); }

void Stay::Pose(int32_t seb, int32_t frame) { Paint().SetSeb(seb, frame); }

void Stay::PoseAsFacing(int32_t seb, int32_t frame) { Pose(BodySet::GetSeb(seb, human.dir_), frame); }

void Stay::Play(int32_t frames, int32_t seb, int32_t frame) {
    if (For(frames)) Pose(seb, frame);
}

// The poses follow one another, so the whole takes the given frames times their number.
void Stay::PlayEach(int32_t frames, int32_t seb, std::initializer_list<int32_t> poses) {
    for (const int32_t frame : poses) Play(frames, seb, frame);
}

// The first pose has the even beats: 12 frames with a change every 2 make six beats and end on the
// second pose.
void Stay::Alternate(int32_t frames, int32_t each, int32_t seb, int32_t first, int32_t second) {
    if (For(frames)) Pose(seb, Beat(each) % 2 == 0 ? first : second);
}

void Stay::Face(int32_t face) { steps::SetFace(task_, face); }

void Stay::ClearFace() { Paint().Args.clear(); }

void Stay::TakeGadget(bool withPlate) {
    // Two slots, or three with a plate. Everything but the picture starts at 0.
    human.gadget_.assign(withPlate ? GADGET_PLATE + 1 : GADGET_STATE + 1, 0);
    human.gadget_[GADGET_PICTURE] = model.gadget_;
}

// A stay calls TakeGadget first. Only a damaged save may resume it after that frame with empty hands.
void Stay::SetGadget(int32_t state) {
    if (std::ssize(human.gadget_) <= GADGET_STATE) TakeGadget();
    human.gadget_[GADGET_STATE] = state;
}

void Stay::SetPlate(int32_t frame) {
    // Taking the gadget anew also puts its state back to 0.
    if (std::ssize(human.gadget_) <= GADGET_PLATE) TakeGadget(/*withPlate=*/true);
    human.gadget_[GADGET_PLATE] = frame;
}

// Counts from where the human is now, so a script calls it on a single frame; on every tick it
// would add up.
void Stay::MoveBy(int32_t x, int32_t y) { human.Position = human.Position + PointF(Point(x, y)); }

ChipObject& Stay::Object(int32_t index) const { return At(building.Objects, index); }

// Unlike a pose, the object's last frame stays after the steps are over, until something sets or
// resets it.
void Stay::Animate(int32_t frames, int32_t object, std::initializer_list<int32_t> objectFrames) {
    for (const int32_t frame : objectFrames) {
        if (For(frames)) Object(object).Frame = frame;
    }
}

// This and the next two differ only in the grade: here it is left to be worked out, there it is
// fixed as good or weak.
void Stay::Satisfy(int32_t balloon) { human.PaySatisfaction(building, 0, Human::SatisfactionTypes::Auto, balloon); }

void Stay::Delight(int32_t balloon) { human.PaySatisfaction(building, 0, Human::SatisfactionTypes::Good, balloon); }

void Stay::Disappoint(int32_t balloon) { human.PaySatisfaction(building, 0, Human::SatisfactionTypes::Weak, balloon); }

}  // namespace game
