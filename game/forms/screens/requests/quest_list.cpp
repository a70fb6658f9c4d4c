// The open requests, as cards that slide in over the blurred town.
#include <algorithm>
#include <tuple>

#include "framework/world/world_component.h"
#include "game/data/character.h"
#include "game/data/quest_data.h"
#include "game/forms/parts/game_pad.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/screens/requests/quest_card.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/forms/screens/shared/screen.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/shared/app_draw.h"
#include "game/shared/touch_guide.h"
#include "game/state/app_data.h"
#include "library/app/touch/touch_option.h"
#include "library/io/system/time_util.h"
#include "library/media/seb.h"
#include "library/types/graph.h"

namespace game {

using library::At;
using library::Graph;
using library::Rect;
using library::Seb;
using library::TimeUtil;
using library::TouchOption;

namespace {

// Takes the open requests once, when it is made, and keeps them in sorted order. The cards stand
// at the bottom of the view and show a window of rows that begins at scrollValue_. Choosing a row
// opens the request's page, which gets the same list and can set the cursor here.
class QuestList final : public Screen {
public:
    QuestList() : Screen(TYPE_QUEST_LIST) {
        std::ranges::stable_sort(quests_, {}, [](const QuestData* quest) {
            // False sorts before true, so requests under way come first. Type, sort_ and the time
            // of finding then decide in turn, smaller values first.
            return std::tuple(quest->state_ != QuestData::STATE_CHALLENGE, quest->type_, quest->sort_,
                              quest->findedTime_);
        });
    }

private:
    static constexpr int32_t SLIDE_FRAMES = 6, GAP = 5;

    // The card's picture sets the size, so the layout follows when the picture changes.
    static Rect GetCardSize() { return R::Game::QuestBox().GetBRect(); }

    // As many as fill three quarters of the view; on a low one the last may reach a little further.
    int32_t CountVisible() const {
        const int32_t room = view_->GetGameHeight() * 3 / 4, pitch = GetCardSize().Height + GAP;
        // With more than three whole cards the count is rounded down, otherwise to the nearest
        // number, and never below 1. With a pitch of 80, a room of 210 holds 2 whole cards, but
        // (210 + 40) / 80 gives 3, and the last one goes past the room.
        return std::max(room / pitch > 3 ? room / pitch : (room + pitch / 2) / pitch, 1);
    }

    void OnInit() override {
        apdat_->World().SetBlur(true);
        apdat_->TouchGuide()->Remove(TouchGuide::ID_QUEST);
    }

    // Takes back what OnInit set; otherwise the blur would outlast the list.
    void OnFinish() override { apdat_->World().SetBlur(false); }

    void OnUpdate() override {
        ScrollControlLR(Count(quests_), CountVisible());
        ScrollControl(Count(quests_), CountVisible());
        // Scrolling works from the start, but a choice counts only once the first card has had its
        // frames to slide in.
        if (frame_ <= SLIDE_FRAMES || !Chosen(quests_)) return;
        // The callback writes the row into select_, so the list comes back with the cursor on the
        // row last reported by the request's page.
        LeadTo(screens::MakeQuest(quests_, select_, [this](int32_t row) { select_ = row; }));
    }

    void OnDraw(Graphics& g) override {
        const ViewScope view(g);
        const Rect size = GetCardSize();
        const int32_t visible = CountVisible(), pitch = size.Height + GAP, middle = view_->GetGameWidth() / 2;
        const bool is_centred = pad_->IsOverlapStyle();  // else the view is hardly wider than a card
        // Measured up from the bottom of the view, where the last card leaves a space of GAP. With
        // a height of 400, a pitch of 50 and 6 cards, the top is 100 and the last card ends at
        // 395.
        const int32_t left = is_centred ? middle - size.Width / 2 : 10, top = view_->GetGameHeight() - pitch * visible;
        const int32_t bar = is_centred ? left + size.Width + 20 : view_->GetGameWidth() - 8;
        AddScrollBar(g, {bar, top + 1, 3, pitch * visible - GAP - 2}, Count(quests_), visible, GameView::VALUE_SELECT);
        R::Game::QuestTab().DrawRect(g, middle - 45, top - 32, 90, 28, 0, Seb::WrapModes::Scale, Seb::WrapModes::Scale);
        Pen(g, Rgb(243, 241, 203)).Center("要望書一覧", middle, top - 24, 80);
        if (quests_.empty()) {
            DrawPerson(g, Character::Advisor(), Pose::Standing, middle, top + 70);
            return DrawSpeech(g, "要望書はありません", middle, top + 70, 36);
        }
        // The second bound covers a list with fewer rows left than places: 4 requests scrolled by
        // 1 leave 3 cards.
        for (int32_t k = 0; k < std::min(visible, Count(quests_) - scrollValue_); ++k) {
            // Each card runs one frame behind the one above it, so they come in from the right
            // edge one after another.
            const int32_t x = Graph::Easing(view_->GetGameWidth(), left, SLIDE_FRAMES, frame_ - k, 80);
            DrawCard(g, scrollValue_ + k, {x, top + k * pitch, size.Width, size.Height});
        }
    }

    void DrawCard(Graphics& g, int32_t row, const Rect& card) const {
        enum : int32_t { INVITATION = 0, PLAIN = 2, BATTLE = 4 };  // each followed by its selected look
        QuestData& quest = *At(quests_, row);
        const bool is_battle = quest.type_ == QuestData::Types::Battle;
        const int32_t look = is_battle ? BATTLE : quest.type_ == QuestData::Types::Invite ? INVITATION : PLAIN;
        // Adding 1 picks the selected look: a selected battle uses sprite 5.
        DrawSprite(g, R::Game::QuestBox(), card.X, card.Y, look + (row == select_ ? 1 : 0));
        GameView::AddTouch(g, GameView::ID_SLIST, card.X - 1, card.Y - 1, card.Width + 2, card.Height + 2,
                           GameView::VALUE_SELECT | row, TouchOption::Create(TouchOption::FLAG_MIN_PRIORITY));
        DrawQuestPicture(g, quest, {card.X + 5, card.Y + 3, 31, card.Height - 7}, 1);

        const Rect text(card.X + 46, card.Y + 5, card.Width - 56, card.Height - 10);
        // The star and the corner both take width from the name so that the texts do not overlap:
        // of 150, a star of 18 and a corner of 36 leave 96. DrawCorner draws and measures in one
        // call, so it has to run before the name.
        const int32_t star = quest.Check(QuestData::FLAG_IMPORTANT) ? 18 : 0, corner = DrawCorner(g, quest, text);
        if (star > 0) DrawSprite(g, R::Game::QuestStar(), text.X, text.Y - 1, 1);
        Pen(g, is_battle ? Rgb(222, 240, 241) : Ink::HEADING)
            .Left(quest.GetName(), text.X + star, text.Y, text.Width - star - corner);
        const FontScope font(g, 9);
        // An investment under way shows a gauge in place of its condition; before that it is drawn
        // like the other types.
        if (quest.type_ == QuestData::Types::Invest && quest.state_ == QuestData::STATE_CHALLENGE) {
            DrawInvestment(g, quest, text);
        } else {
            Pen(g, is_battle ? Rgb(145, 230, 255) : Ink::BODY)
                .Left(quest.GetConditionText(), text.X, text.Y + 18, text.Width - corner);
        }
        DrawNewMark(g, quest, card.X - 2, card.Y - 2);
        // The finger waits until the slide is over for the first card, so it does not travel in
        // with it.
        if (row == select_ && frame_ > SLIDE_FRAMES) PointAt(g, card);
    }

    // The lowest card may reach down beside the keys in the corners.
    void PointAt(Graphics& g, const Rect& card) const {
        const int32_t finger = R::Com::FingerR().GetBRect(0).Width;
        int32_t key = 0, free = 0;
        view_->GetBottomSize(key, free);
        const bool is_beside_key = card.Bottom() > view_->GetGameHeight() - view_->GetSideSoftHeight();
        // Beside a key the finger moves right until it is clear of it. With a card at 10, a key 30
        // wide and a finger of 20, it goes to 50 instead of 12.
        DrawFinger(g, std::max(card.X + 2, is_beside_key ? key + finger : 0), card.Center().Y);
    }

    // That it is met, or for how long it stays posted. The answer is the width that this takes.
    static int32_t DrawCorner(Graphics& g, const QuestData& quest, const Rect& text) {
        constexpr int32_t WIDTH = 36;
        const bool is_met = IsQuestMet(quest);
        if (is_met) DrawMetMark(g, text.Right(), text.Y + 2);
        // No time is shown for a period of -1, nor for 0 on a request under way. The mark alone
        // may then need the width, and without it the name can use the full line.
        if (quest.postPeriod_ == -1 || (quest.postPeriod_ == 0 && quest.state_ == QuestData::STATE_CHALLENGE)) {
            return is_met ? WIDTH : 0;
        }
        const FontScope font(g, 9);
        const Pen pen(g, quest.type_ == QuestData::Types::Battle ? Rgb(255, 220, 184) : Rgb(96, 96, 128));
        // This word and the mark share the upper line, so it gives way once the request is met.
        // The time below it stays.
        if (!is_met) pen.Right("あと", text.Right(), text.Y + 2, WIDTH);
        pen.Right(TimeUtil::GetTimeTextUnit(quest.postPeriod_, false, 1, false, U' '), text.Right(), text.Y + 18,
                  WIDTH);
        return WIDTH;
    }

    static void DrawInvestment(Graphics& g, const QuestData& quest, const Rect& text) {
        // Sets the time passed since the start against the whole term: a start at 100, an end at
        // 300 and a present time of 150 make 50 of 200. The gauge thus shows time, while the text
        // beside it comes from the request.
        const int64_t percent = Graph::Easing(int64_t{0}, int64_t{100}, quest.endInvestTime_ - quest.beginInvestTime_,
                                              S::Gametime - quest.beginInvestTime_, 0);
        AppDraw::DrawGauge(g, text.X, text.Y + 18, text.Width - 70, percent, 0);
        Pen(g, Ink::BODY).Right(quest.GetProgressText(), text.Right() - 3, text.Y + 19, 62);
    }

    // Filled before the constructor's body runs, which then sorts it. Rows are positions in this
    // order, so it must not change while the list is open.
    std::vector<QuestData*> quests_ = QuestData::Select([](const QuestData& quest) { return quest.IsOpen(); });
};

}  // namespace

screens::ScreenPtr screens::MakeQuestList() { return std::make_shared<QuestList>(); }

}  // namespace game
