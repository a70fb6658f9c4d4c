/*
 * Builds speech balloons from a text, a picture or a registered kind, and either draws them at
 * once or hands them to a world. The overloads of Show and Add turn their arguments into a Kind
 * and meet in ShowKind or AddKind; both go through Make, where the instance's hook can change the
 * balloon before it is used. Registered kinds sit in one list, and their place in it is their id.
 * InitClass empties the list and drops the instance, so ids from before it no longer hold.
 */
#include "framework/ui/vf_fukidashi.h"

#include <deque>
#include <utility>

#include "framework/core/types.h"
#include "framework/ui/r.h"
#include "framework/world/world_component.h"
#include "library/graphics/graphics.h"

namespace framework {

using library::Balloon;
using library::Graphics;
using Kind = VfFukidashi::FukidashiData;

namespace {

constexpr int32_t NO_KIND = -1;

// A deque leaves its elements in place when one is added at the end, so a reference from GetData
// outlasts later calls of Regist, though not InitClass.
std::deque<Kind>& Kinds() {
    static auto& kinds = *new std::deque<Kind>;  // no sprite set ends after the program
    return kinds;
}

int32_t Append(Kind kind) {
    // The size before adding is the index the kind will get: with three kinds the next id is 3.
    kind.Id = VfFukidashi::GetSize();
    return Kinds().emplace_back(std::move(kind)).Id;
}

Kind OfText(std::string_view text, Balloon::Colors color, BalloonStyles style, int32_t priority = 0) {
    return {NO_KIND, std::string(text), color, nullptr, 0, priority, style};
}

// The text is absent rather than empty, so GetText reports none for such a kind. Make turns it
// into an empty string for the balloon.
Kind OfPicture(std::shared_ptr<library::Seb> seb, int32_t frame, BalloonStyles style, int32_t priority = 0) {
    return {NO_KIND, std::nullopt, Balloon::Blue, std::move(seb), frame, priority, style};
}

// The id for the hook comes separately from the kind, because ShowKind withholds it even for a
// registered one.
Balloon Make(const Kind& kind, int32_t told_id, const std::any& arg) {
    Balloon balloon(kind.Text.value_or(""), kind.Color);
    if (kind.Seb) balloon.SetSpace(kind.Seb, kind.Frame, nullptr, 0);
    VfFukidashi::GetInstance().OnMakeBalloon(balloon, told_id, arg);
    return balloon;
}

Balloon ShowKind(Graphics& g, const library::Point& at, const Kind& kind, int32_t time, const std::any& arg) {
    Balloon balloon = Make(kind, NO_KIND, arg);
    BalloonObject::Show(g, at.X, at.Y, at.H, balloon, kind.Style, time);
    return balloon;
}

std::shared_ptr<BalloonObject> AddKind(WorldComponent& world, const Kind& kind, int32_t length, int32_t delay,
                                       const std::any& arg) {
    auto object = std::make_shared<BalloonObject>(Make(kind, kind.Id, arg), length, delay, kind.Style);
    // Taken once, when the balloon is made; a later change of IsPlaying does not reach it from
    // here. It has to come before Add, which moves the pointer away.
    object->playingOnly_ = world.IsPlaying;
    return world.Add(std::move(object));
}

std::shared_ptr<VfFukidashi> the_instance;

}  // namespace

// References from GetInstance and GetData must not be kept past this call. The next GetInstance
// creates a new instance through Types::Fukidashi.
void VfFukidashi::InitClass() {
    the_instance = nullptr;
    Kinds().clear();
}

VfFukidashi& VfFukidashi::GetInstance() {
    if (!the_instance) the_instance = Types::Fukidashi.Create();
    return *the_instance;
}

// --- Kinds --------------------------------------------------------------------------------------------------

int32_t VfFukidashi::Regist(std::string_view text, Colors color, Styles style, int32_t priority) {
    return Append(OfText(text, color, style, priority));
}

int32_t VfFukidashi::Regist(std::shared_ptr<library::Seb> seb, int32_t frame, Styles style, int32_t priority) {
    return Append(OfPicture(std::move(seb), frame, style, priority));
}

// With a null picture Make sets no space, and the hook gets a balloon with empty text.
int32_t VfFukidashi::Regist(Styles style, int32_t priority) { return Regist(nullptr, 0, style, priority); }

int32_t VfFukidashi::GetSize() { return static_cast<int32_t>(Kinds().size()); }

const Kind& VfFukidashi::GetData(int32_t id) { return library::At(Kinds(), id); }

std::optional<std::string> VfFukidashi::GetText(int32_t id) {
    // The range is checked first, so that an id such as −1 gives no text instead of the error from
    // GetData.
    return id >= 0 && id < GetSize() ? GetData(id).Text : std::nullopt;
}

// --- Balloons -----------------------------------------------------------------------------------------------

Balloon VfFukidashi::Show(Graphics& g, const library::Point& at, std::string_view text, Colors color, Styles style,
                          int32_t time, const std::any& arg) {
    return ShowKind(g, at, OfText(text, color, style), time, arg);
}

Balloon VfFukidashi::Show(Graphics& g, const library::Point& at, std::shared_ptr<library::Seb> seb, int32_t sebFrame,
                          Styles style, int32_t time, const std::any& arg) {
    return ShowKind(g, at, OfPicture(std::move(seb), sebFrame, style), time, arg);
}

Balloon VfFukidashi::Show(Graphics& g, const library::Point& at, int32_t id, int32_t time, const std::any& arg) {
    // The kind is passed by reference while the hook runs, so a hook may register kinds but must
    // not call InitClass.
    return ShowKind(g, at, GetData(id), time, arg);
}

std::shared_ptr<BalloonObject> VfFukidashi::Add(WorldComponent& world, std::string_view text, int32_t length,
                                                int32_t delay, Colors color, Styles style, const std::any& arg) {
    return AddKind(world, OfText(text, color, style), length, delay, arg);
}

std::shared_ptr<BalloonObject> VfFukidashi::Add(WorldComponent& world, std::shared_ptr<library::Seb> seb,
                                                int32_t sebFrame, int32_t length, int32_t delay, Styles style,
                                                const std::any& arg) {
    return AddKind(world, OfPicture(std::move(seb), sebFrame, style), length, delay, arg);
}

// Does not look at the kind's Priority; whether it may replace another balloon is for the caller
// to settle.
std::shared_ptr<BalloonObject> VfFukidashi::Add(WorldComponent& world, int32_t id, int32_t length, int32_t delay,
                                                const std::any& arg) {
    return AddKind(world, GetData(id), length, delay, arg);
}

void VfFukidashi::ShowSideFukidashi(Graphics& g, int32_t x, int32_t y, int32_t width, std::string_view text) {
    R::Component::SideFukidashi().DrawHorizontalLayer(g, x, y - 3, width, 0, 0);
    // Centres the line in a band 12 high from y: a font of height 9 starts at y + 1.5, one of 16
    // at y − 2. For a width of 100 the text gets 85, from 9 to 94, which leaves 6 at the right.
    g.DrawText(text, x + 9, y + (12 - g.GetFont().GetHeight()) * 0.5F, width - 15, Graphics::ANCHOR_LEFT);
}

void VfFukidashi::SetBorder(float left, float right, float top, float bottom) {
    Balloon::SetBorder(left, right, top, bottom);
}

}  // namespace framework
