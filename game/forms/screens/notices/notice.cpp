/*
 * Drives the event dialog that the notices share. The constructor builds the dialog and hands the
 * kind of event to SetEvent, which turns it into a background, a jingle and people by way of a
 * table. In each update Animate runs first, and OnRead follows once the dialog is finished, so a
 * notice supplies those two hooks and leaves the update itself alone.
 */
#include "game/forms/screens/notices/notice.h"

#include <array>
#include <utility>

#include "framework/ui/widgets/event_dialog_component.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "library/app/application.h"
#include "library/media/seb.h"

namespace game {

using framework::EventDialogComponent;
using library::At;
using library::IApplication;
using library::Point;
using library::Rect;
using library::Seb;

namespace {

// The last two members have defaults, so a row of the table may stop after the jingle.
struct EventLook {
    static constexpr int32_t NONE = -1;
    static constexpr int32_t TOWN = 0, GLOOM = 1, RITE = 2, VILLAGE = 3;  // the village is the town of the first grade

    int32_t background, jingle;
    int32_t people = NONE;  // a set of the package "event"
    EventDialogComponent::CharaStyles style = EventDialogComponent::CharaStyles::Play;
};

// By EventKind.
constexpr std::array<EventLook, 9> EVENTPARAMS{{
    {EventLook::TOWN, R::Sound::HAPPY, R::Event::CHARA0, EventDialogComponent::CharaStyles::LargeHappy},
    {EventLook::GLOOM, R::Sound::SAD, R::Event::CHARA1, EventDialogComponent::CharaStyles::LargeSad},
    {EventLook::TOWN, R::Sound::HAPPY, R::Event::MINI_HAPPY},
    {EventLook::VILLAGE, R::Sound::HAPPY},
    {EventLook::TOWN, EventLook::NONE},
    {EventLook::TOWN, EventLook::NONE},
    {EventLook::RITE, R::Sound::HAPPY},
    {EventLook::TOWN, R::Sound::HAPPY, R::Event::MINI_HAPPY},
    {EventLook::TOWN, EventLook::NONE},
}};

}  // namespace

Notice::Notice(ScreenType type, EventKind kind, std::string_view title, std::string text)
    : Screen(type), page_box_(AddComponent(std::make_shared<EventDialogComponent>("event"))) {
    page_box_->Title = LT(title);
    SetEvent(kind, std::move(text));
}

void Notice::Raise(Ptr notice) { AppData::GetInstance().Push(std::move(notice)); }

void Notice::SetEvent(EventKind kind, std::string text) {
    // The kind's number is the index, so the rows must keep the order of the enum, and a new kind
    // needs a row of its own.
    const EventLook& look = At(EVENTPARAMS, static_cast<int32_t>(kind));
    // With no game loaded the grade is not read, since the test stops at S::Current(). TOWN then
    // becomes VILLAGE, as it does at grade 0, while GLOOM and RITE stay as they are.
    const bool is_village = look.background == EventLook::TOWN && (!S::Current() || S::TownGrade == 0);
    page_box_->Init(At(R::Event::seb(), R::Event::BG), is_village ? EventLook::VILLAGE : look.background,
                    look.jingle == EventLook::NONE ? nullptr : R::Sound::GetSound(look.jingle));
    if (look.people != EventLook::NONE) page_box_->SetChara(At(R::Event::seb(), look.people), look.style);
    page_box_->SetText(std::move(text));
}

// The offset and the input mode change together, so Hold(false) undoes both halves of Hold(true).
void Notice::Hold(bool hold) {
    page_box_->PushOffset = hold ? Point::Null : Point(0, 0);
    page_box_->SetKeyInputMode(hold ? library::KeyInputModes::Modeless : library::KeyInputModes::Modal);
}

void Notice::OnUpdate() {
    Animate();
    // An OnRead that does not pop can be called again in a later update. QuestAchieve counts on
    // this for its second step.
    if (CheckUsable() && page_box_->IsFinished()) OnRead();
}

Rect Notice::DrawShowcase(Graphics& g) const {
    constexpr int32_t RIM = 4;
    Seb& box = R::Event::Box();
    const Point middle = Stage().Center();
    box.DrawAnchor(g, middle.X, middle.Y, IApplication::TotalFrames() / 2 % 3, anchor::MIDDLE);
    const Rect size = box.GetBRect();
    // The frame is taken off on both sides. A box of 80 by 60 around (100, 70) gives an inside at
    // (64, 44) of 72 by 52.
    return {middle.X - size.Width / 2 + RIM, middle.Y - size.Height / 2 + RIM, size.Width - 2 * RIM,
            size.Height - 2 * RIM};
}

}  // namespace game
