// A shikigami, and its training for research points. The pages are all that the player has.
#include <algorithm>

#include "game/data/event_data.h"
#include "game/data/monster_data.h"
#include "game/forms/screens/battle/shikigami.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/forms/screens/shared/screen.h"
#include "game/resources/r.h"
#include "game/shared/app_draw.h"
#include "game/state/app_data.h"
#include "library/app/canvas.h"

namespace game {

using library::At;
using library::Canvas;
using library::Rect;

namespace {

// Shows one shikigami to a page and trains it for research points. `page_` picks an entry of
// `shikigami_`, and input and drawing both reach it through Shown(). A decision goes to Train(),
// which tests whether training can start and hands the payment to Confirm(). DrawTraining() makes
// most of the same tests while drawing, so the foot of the window tells why a decision would have
// no effect.
class ShikigamiInfo final : public Screen {
public:
    explicit ShikigamiInfo(MonsterData& shown) : Screen(TYPE_SHIKIGAMI_INFO) {
        // A shikigami missing from the list is appended, so the search below finds it and the list
        // has at least one page. The fourth of five opens with `page_` 3.
        if (std::ranges::count(shikigami_, &shown) == 0) shikigami_.push_back(&shown);
        page_ = static_cast<int32_t>(std::ranges::find(shikigami_, &shown) - shikigami_.begin());
    }

private:
    MonsterData& Shown() const { return *At(shikigami_, page_); }

    void OnUpdate() override {
        const int32_t pages = Count(shikigami_);
        // Adding `pages` first keeps the sum from going negative: from page 0 of 5, (0 + 5 - 1) %
        // 5 is 4.
        if (GetCanvas().CheckKeyPulse(Canvas::KEY_LEFT)) page_ = (page_ + pages - 1) % pages;
        if (GetCanvas().CheckKeyPulse(Canvas::KEY_RIGHT)) page_ = (page_ + 1) % pages;
        if (Decided()) Train(Shown());
    }

    void Train(MonsterData& shikigami) {
        if (shikigami.update_) return;
        if (IsHallBusy()) return apdat_->ExecEvent(EventData::ID_TOWNHALL_WORKING);
        const int32_t cost = shikigami.GetLevelupCost();
        // Both cases end without a message, because DrawTraining() already shows the reason in
        // place of the price.
        if (cost < 1 || NeedsHigherHall(shikigami)) return;
        if (!apdat_->CheckPoint(cost)) return Refuse("研究ポイントが不足しています");
        Confirm(LT("研究ポイントを<0>P使用し、<br><1>を育成します", Words(cost, shikigami.name_)),
                [this, &shikigami, cost] {
                    // `cost` was captured by value, so the points taken are the number that was
                    // checked and shown in the question.
                    apdat_->SubPoint(cost);
                    shikigami.StartUpdate();
                    Pop(RESULT_DONE);
                });
    }

    void OnDraw(Graphics& g) override {
        const MonsterData& shikigami = Shown();
        const WindowInfo window = DrawWindow(g, "式神", {.wider = -12, .taller = -40, .pages = Count(shikigami_)});
        const Rect box = window.Box;
        const FontScope font(g, SMALL_FONT);
        DrawNameLine(g, box, window.Header.Y);
        {
            const ScaleScope scale(g, 1.5f);  // clear of the figures, with all that it carries
            AppDraw::DrawMonster(g, box.X + 30, box.Y + 61, R::Monster::STAND_R, BlinkFrame(), &shikigami);
        }
        for (int32_t status = 0; status < Count(MonsterData::STATUSNAMES); ++status) {
            const int32_t y = box.Y + 12 + 16 * status, value = shikigami.GetStatus(MonsterData::Status{status});
            Pen(g, Ink::HEADING).Left(At(MonsterData::STATUSNAMES, status), box.X + 60, y, 36);
            DrawNumber(g, R::Com::Num17(), value, box.X + 120, y, anchor::RIGHT);
            // The gauge gets the current value and the last entry of this status's own row, which
            // must not be empty for back().
            AppDraw::DrawStatusGauge(g, box.X + 124, y, box.Width - 130, status, value,
                                     At(shikigami.status_, status).back());
        }
        Pen(g, Ink::BODY).Paragraph(shikigami.explain_, {box.X + 6, box.Bottom() - 32, box.Width - 12, 26});
        DrawTraining(g, window);
    }

    void DrawNameLine(Graphics& g, const Rect& box, int32_t y) const {
        DrawLevel(g, Shown().level_, box.X + 5, y);
        Pen(g, Ink::BODY).Center(Shown().name_, box.Center().X - 10, y + 1, 84);
        Pen(g, Ink::HEADING).Right("召喚", box.Right() - 22, y + 1, 38);
        // It holds until the method ends, so the cost is drawn last and the name and label keep
        // their full size.
        const ScaleScope scale(g, 0.5F);
        DrawNumber(g, R::Num::Mp(), Shown().summonCost_, box.Right() - 5, y, anchor::RIGHT);
    }

    void DrawTraining(Graphics& g, const WindowInfo& window) const {
        const MonsterData& shikigami = Shown();
        const int32_t cost = shikigami.GetLevelupCost();
        if (shikigami.update_) return DrawHint(g, window, LT("育成中...<0>%", GetTrainingPercent(shikigami)));
        if (cost < 1) return DrawHint(g, window, "最大レベルに達しています");
        if (NeedsHigherHall(shikigami)) {
            return DrawHint(g, window, LT("強化には政務殿Lv.<0>が必要です", shikigami.GetLevelupTownHall()));
        }
        std::string price = "<pic=pt>";
        for (const char digit : std::to_string(cost)) {
            // The braces build a string of two characters, the digit and the closing bracket. A
            // cost of 120 gives three pictures, for 1, 2 and 0, from the other digit set when the
            // points don't suffice.
            price += (apdat_->CheckPoint(cost) ? "<pic=num_pt," : "<pic=num_ptr,") + std::string{digit, '>'};
        }
        DrawCommand(g, window, LT("<0><pic=space,2>でレベルアップ!!", price));
    }

    // Filled before the constructor's body runs, which searches it. The pointers own nothing.
    std::vector<MonsterData*> shikigami_ = GetSummonable();
};

}  // namespace

screens::ScreenPtr screens::MakeShikigamiInfo(MonsterData& shikigami) {
    return std::make_shared<ShikigamiInfo>(shikigami);
}

}  // namespace game
