// How content a traveller is. An invited guest is measured by this one visit.
#include "game/data/character.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/forms/screens/shared/screen.h"
#include "game/people/human.h"
#include "game/resources/r.h"

namespace game {

using library::Rect;

namespace {

// An invited guest with a walker is shown with the satisfaction and goal of the visit; without a
// walker, or uninvited, the traveller's own figures count. Both values are picked by the same
// test, so they belong together, and they stay fixed while the screen is open.
class TravellerInfo final : public Screen {
public:
    TravellerInfo(const Character& traveller, const Human* walker)
        : Screen(TYPE_TRAVELLER_INFO),
          traveller_(traveller),
          satisfaction_(walker && walker->IsInvited() ? walker->inviteSatisfaction_ : traveller.satisfaction_),
          goal_(walker && walker->IsInvited() ? walker->GetInviteSatisfactionMax() : traveller.GetSatisfactionMax()) {}

private:
    void OnUpdate() override {
        if (Decided()) Pop();
    }

    void OnDraw(Graphics& g) override {
        const WindowInfo window = DrawWindow(g, "旅人の情報", {.wider = -40, .taller = -50});
        const Rect inside = window.Area;
        Pen(g, Ink::BODY).Center(traveller_.name_, window.Header.X, window.Header.Y, window.Box.Width());
        DrawCommand(g, window, "閉じる");
        DrawPerson(g, traveller_, Pose::Walking, inside.X + 20, inside.Bottom() - 26);

        const FontScope font(g, SMALL_FONT);
        const int32_t left = inside.X + 46, right = inside.Right() - 2;
        Pen(g, Ink::HEADING).Left("常連度", left, inside.Y + 10, 56);
        DrawNumber(g, R::Com::NumLevel(), traveller_.repeater_, right, inside.Y + 9, anchor::RIGHT);
        Pen(g, Ink::HEADING).Left("満足度", left, inside.Y + 28, 52);
        // A goal of -1 means that there is none left to reach, and the text is then "---".
        // Otherwise 40 towards 100 reads "40/100". The gauge below receives the -1 unchanged.
        const bool is_won_over = goal_ == -1;
        Pen(g, Ink::BODY)
            .Right(is_won_over ? "---" : std::to_string(satisfaction_) + "/" + std::to_string(goal_), right,
                   inside.Y + 28, 40);
        DrawSatisfactionGauge(g, inside.X + 12, inside.Bottom() - 13, inside.Width - 12, satisfaction_, goal_);
    }

    // Held by reference, so the character must outlive the screen.
    const Character& traveller_;
    const int32_t satisfaction_, goal_;
};

}  // namespace

// The walker may be null. It is read during construction and not kept, so the screen does not
// depend on it afterwards.
screens::ScreenPtr screens::MakeTravellerInfo(Character& traveller, Human* walker) {
    return std::make_shared<TravellerInfo>(traveller, walker);
}

}  // namespace game
