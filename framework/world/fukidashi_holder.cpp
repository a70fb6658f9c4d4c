/*
 * Keeps one balloon at a time for a speaker and decides whether a new one may take its place.
 * SetFukidashi hands Replace a function that makes the balloon; Replace checks for a refusal, ends
 * the old balloon, makes the new one in the speaker's world and places it. The pointer may outlast
 * the balloon's end, so the id and priority checks go through FukidashiObject, which hides one
 * that is disposed.
 */
#include "framework/world/fukidashi_holder.h"

#include "framework/ui/vf_fukidashi.h"
#include "framework/world/balloon_object.h"
#include "library/types/errors.h"

namespace framework {

using library::Balloon;
using library::Point;
using library::PointF;
using library::Seb;
using library::StateError;

namespace {

// A text or a picture has the id −1, which is not looked up and ranks as 0.
int32_t GetPriority(int32_t id) { return id == -1 ? 0 : VfFukidashi::GetData(id).Priority; }

}  // namespace

template <class Add>
bool FukidashiHolder::Replace(const Point& offset, int32_t id, Add add) {
    try {
        // A refusal comes before anything is touched, so the present balloon stays.
        if (IsFukidashiIgnored() || !CheckFukidashiPriority(GetPriority(id))) return false;
        // From here on the old balloon is gone, even if there is no world or `add` throws.
        SetFukidashiObject(nullptr);
        CheckFukidashiError();
        fukidashi_ = add(*GetFukidashiWorld());
        fukidashi_->balloonId_ = id;
        fukidashiOffset_ = offset;
        OnFukidashi();
        PlaceFukidashi();
        return true;
    } catch (const std::exception&) {
        // The new balloon may already be in place when a hook or the placing throws, so a refusal
        // has to end that one too.
        if (!OnFukidashiError()) throw;
        SetFukidashiObject(nullptr);
        return false;
    }
}

bool FukidashiHolder::SetFukidashi(const Point& offset, std::string_view text, int32_t length, int32_t delay,
                                   uint32_t color, BalloonStyles style, const std::any& arg) {
    return Replace(offset, -1, [&](WorldComponent& world) {
        return VfFukidashi::Add(world, text, length, delay, static_cast<Balloon::Colors>(color), style, arg);
    });
}

bool FukidashiHolder::SetFukidashi(const Point& offset, const std::shared_ptr<Seb>& seb, int32_t sebFrame,
                                   int32_t length, int32_t delay, BalloonStyles style, const std::any& arg) {
    return Replace(offset, -1, [&](WorldComponent& world) {
        return VfFukidashi::Add(world, seb, sebFrame, length, delay, style, arg);
    });
}

bool FukidashiHolder::SetFukidashi(const Point& offset, int32_t id, int32_t length, int32_t delay,
                                   const std::any& arg) {
    // This goes past Replace, so it works even while new balloons are ignored or the present one
    // has a higher priority.
    if (id == -1) {
        SetFukidashiObject(nullptr);
        return true;
    }
    return Replace(offset, id, [&](WorldComponent& world) { return VfFukidashi::Add(world, id, length, delay, arg); });
}

bool FukidashiHolder::SetFukidashi(std::string_view text, int32_t length, int32_t delay, uint32_t color,
                                   BalloonStyles style, const std::any& arg) {
    return SetFukidashi(Point(), text, length, delay, color, style, arg);
}

bool FukidashiHolder::SetFukidashi(const std::shared_ptr<Seb>& seb, int32_t sebFrame, int32_t length, int32_t delay,
                                   BalloonStyles style, const std::any& arg) {
    return SetFukidashi(Point(), seb, sebFrame, length, delay, style, arg);
}

bool FukidashiHolder::SetFukidashi(int32_t id, int32_t length, int32_t delay, const std::any& arg) {
    return SetFukidashi(Point(), id, length, delay, arg);
}

BalloonObject* FukidashiHolder::FukidashiObject() const {
    return fukidashi_ && !fukidashi_->IsDisposed ? fukidashi_.get() : nullptr;
}

void FukidashiHolder::SetFukidashiObject(std::shared_ptr<BalloonObject> balloon) {
    // Only null disposes of the old balloon; a new pointer merely takes its place in the field.
    if (!balloon && fukidashi_) fukidashi_->Dispose();
    fukidashi_ = std::move(balloon);
}

int32_t FukidashiHolder::GetFukidashiId() const {
    const BalloonObject* const balloon = FukidashiObject();
    if (!balloon) return -1;
    // −1 is already the answer for no balloon, so one without a kind reports −2.
    return balloon->balloonId_ == -1 ? -2 : balloon->balloonId_;
}

bool FukidashiHolder::CheckFukidashiPriority(int32_t priority) const {
    const BalloonObject* const balloon = FukidashiObject();
    // Equal priority is enough: over a balloon of 5, another 5 is shown and a 4 is refused.
    return !balloon || priority >= GetPriority(balloon->balloonId_);
}

void FukidashiHolder::CheckFukidashiError() const {
    if (!GetFukidashiWorld()) throw StateError("ワールド空間へ出現前にフキダシが設定されました");
}

void FukidashiHolder::PlaceFukidashi() {
    // The position is worked out afresh on each call, from the speaker's place and the kept
    // offset. A balloon that has ended is let go here.
    if (FukidashiObject()) fukidashi_->Position = GetFukidashiPosition() + PointF(fukidashiOffset_);
    else fukidashi_ = nullptr;
}

}  // namespace framework
