// A town with champions, and a player who knows the four games.
#pragma once

#include "game/competition/keiba/keiba_form.h"
#include "game/competition/kemari/kemari_form.h"
#include "game/competition/poem/poem_form.h"
#include "game/competition/sumo/sumo_form.h"
#include "game/data/character.h"
#include "game/data/competition_data.h"
#include "game/forms/parts/game_view.h"
#include "game/state/app_data.h"
#include "library/app/canvas.h"
#include "tests/support/running_game.h"

namespace game {

class ContestTest : public GameTest {
protected:
    using GameTest::GameTest;
    using Keys = library::Keys;
    using Scenes = CompetitionForm::Scenes;

    struct Move {
        Keys key;
        int32_t button;  // the touch area that stands for it
    };

    // There are enough of them for any team, and each has this power in every contest.
    static void MakeChampions(int32_t power) {
        for (Character* chara : Character::data()) {
            if (App().GetResidentsNum() >= KemariObject::KICKERS) break;
            if (chara->Check(Character::FLAG_RESIDENTS) && !chara->Check(Character::FLAG_VELMO) &&
                chara->state_ != Character::STATE_IMMIGRATED)
                App().ImmigrationResidents(*chara, nullptr);
        }
        for (Character* resident : App().GetResidentsList()) resident->status_.assign(Character::STATUS_END, power);
    }

    // In the middle of that button, or so many pixels beside it.
    void Touch(int finger, int32_t button, engine::TouchPhase phase, int32_t aside = 0) {
        GameView& view = GameView::GetInstance();
        const library::TouchComponent* const area =
            button >= LANE_ARROWS
                ? view.GetComponent(view.ID_DLGSEL, view.VALUE_DUMMY | (button - LANE_ARROWS))
                : view.GetComponent(dynamic_cast<KemariForm*>(Top()) ? view.ID_TIMED_BUTTON : view.ID_BUTTON,
                                    view.VALUE_SELECT | button);
        ASSERT_TRUE(area) << "no button " << button;
        const auto [x, y] = view.LocalTouchToScreen(area->x + area->width / 2, area->y + area->height / 2);
        Host().host.input.OnTouch(finger, phase, x + aside, Host().host.screen->Height() - y);
    }

    static std::optional<Move> ChooseMove(const CompetitionForm& form) {
        if (!form.IsIn(Scenes::Fight)) return std::nullopt;
        if (const auto* sumo = dynamic_cast<const SumoForm*>(&form)) return Wrestle(*sumo);
        if (const auto* kemari = dynamic_cast<const KemariForm*>(&form)) return Kick(*kemari);
        if (const auto* race = dynamic_cast<const KeibaForm*>(&form)) return Ride(*race);
        const auto& poetry = dynamic_cast<const PoemForm&>(form);
        const Poem& poem = poetry.poems_[PoemForm::LEFT];
        if (poetry.CanCheer() && poem.IsWriting() && poem.lines_[poem.currentIndex_].progress == 90) return SELECT;
        return std::nullopt;
    }

private:
    static constexpr int32_t LANE_ARROWS = 2;  // up and down, after the buttons
    static constexpr Move SELECT{Keys::Select, 0};

    static std::optional<Move> Wrestle(const SumoForm& form) {
        using Actions = SumoForm::Actions;
        if (!form.hit_) return std::nullopt;
        if (form.CanAct(Actions::Atack) && form.enemy_->action_ != Actions::Guard) return SELECT;
        if (form.CanAct(Actions::Guard) && form.enemy_->action_ == Actions::Atack)
            return Move{Keys::Select, SumoForm::BUTTON_GUARD};
        return std::nullopt;
    }

    // An ordinary player: of four balls one is met in time, two a little early and one not at all.
    static std::optional<Move> Kick(const KemariForm& form) {
        constexpr int32_t IN_TIME = 3, EARLY = 5;  // steps before the ball is down
        const int32_t ball = form.score_ % 4;
        if (ball == 3 || form.GetDropKemariTime() != (ball == 0 ? IN_TIME : EARLY)) return std::nullopt;
        const int32_t side = form.ball_->to_->spot_.column;
        return Move{side == KemariForm::LEFT ? Keys::Left : Keys::Right, side};
    }

    // It dashes when the way is clear, and makes way for that.
    static std::optional<Move> Ride(const KeibaForm& form) {
        const KeibaObject& my = *form.my_;
        if (my.IsGoal() || my.IsDashing() || my.IsChangingLine() || form.dashPoint_ == 0) return std::nullopt;
        const bool isBoxedIn = std::ranges::any_of(form.horses_, [&](const auto& other) {
            return other->line_ == my.line_ && other->pos_.X > my.pos_.X && other->pos_.X < my.pos_.X + 70;
        });
        if (!isBoxedIn) return SELECT;
        if (my.CheckMoveLine(KeibaObject::DOWN)) return Move{Keys::Down, LANE_ARROWS + 1};
        if (my.CheckMoveLine(KeibaObject::UP)) return Move{Keys::Up, LANE_ARROWS};
        return std::nullopt;
    }
};

}  // namespace game
