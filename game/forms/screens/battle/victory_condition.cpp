// The card before a raid: who has come, how the player wins it, and how it is lost.
#include "game/battle/battle_info.h"
#include "game/data/chip_model.h"
#include "game/data/monster_data.h"
#include "game/forms/screens/shared/screen.h"
#include "game/resources/r.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"
#include "library/media/seb.h"
#include "library/types/graph.h"

namespace game {

using library::Deref;
using library::Graph;
using library::Rect;
using library::Seb;

namespace {

// Puts the terms of a raid on a paper card and waits for a tap. The constructor turns the raid's
// data into lines of text, and the raid itself isn't kept. For each drawing GetStrips() stacks
// those lines between headings and edges, and OnDraw() adds up the strips' heights to centre the
// card before it draws them downwards. Input and the tap mark wait for the same FADE_FRAMES.
class VictoryCondition final : public Screen {
public:
    VictoryCondition(const BattleInfo& raid, std::string alarm)
        : Screen(TYPE_VICTORY_CONDITION), alarm_(std::move(alarm)) {
        victory_.push_back(raid.boss_ ? LT("<0>を倒す", raid.boss_->name_) : LT("全ての敵を倒す"));

        // A raid without a target of its own is aimed at the town hall.
        const ChipModel& model = raid.targetModel_ ? *raid.targetModel_ : ChipModel::Get(ChipModel::ID_TOWN_HALL);
        // House models share one general word, so the player doesn't read the name of a single
        // house model.
        const std::string target = model.Check(ChipModel::FLAG_HOUSE) ? "住宅" : model.name_;
        // A count is written from 2 upwards; 0 and 1 both give the plain sentence.
        defeat_.push_back(raid.targetNum_ < 2 ? LT("<0>が壊される", target)
                                              : LT("<0>が <1>個壊される", Words(target, raid.targetNum_)));
        // For this limit and the time limit, 0 means that there is none, and no line is added.
        if (raid.destructHouseLimit_ > 0) defeat_.push_back(LT("住宅が <0>個壊される", raid.destructHouseLimit_));
        if (raid.timelimit_ > 0) defeat_.push_back(LT("時間切れ"));
    }

private:
    static constexpr int32_t FADE_FRAMES = 8, MIDDLE = 120;
    // The values serve twice, as frames of the paper and as the kind of a strip. The four corners
    // are frames 10 to 13, clockwise from the top left.
    enum : int32_t { TOP, VICTORY_HEADING, VICTORY_LINE, DEFEAT_HEADING, DEFEAT_LINE, BOTTOM, CORNERS = 10 };  // frames

    // The card is a pile of these.
    struct Strip {
        int32_t frame;
        // Only a view of the text in `victory_` or `defeat_`, so a strip must not outlive the
        // screen.
        std::string_view text = {};
    };

    std::vector<Strip> GetStrips() const {
        std::vector<Strip> strips = {{TOP}, {VICTORY_HEADING, "勝利条件"}};
        for (const std::string& line : victory_) strips.push_back({VICTORY_LINE, line});
        strips.push_back({DEFEAT_HEADING, "敗北条件"});
        for (const std::string& line : defeat_) strips.push_back({DEFEAT_LINE, line});
        strips.push_back({BOTTOM});
        return strips;
    }

    void OnUpdate() override {
        if (frame_ >= FADE_FRAMES && Decided()) Pop();
    }

    void OnDraw(Graphics& g) override {
        Seb& paper = R::Battle::Condition();
        const std::vector<Strip> strips = GetStrips();
        Rect card(0, 0, paper.GetBRect(TOP).Width, 0);
        // DrawStrip() takes its heights from the same frames, so the last strip ends exactly at
        // the card's bottom.
        for (const Strip& strip : strips) card.Height += paper.GetBRect(strip.frame).Height;
        card.X = MIDDLE - card.Width / 2;
        card.Y = MIDDLE - card.Height / 2;

        const OpacityScope fade(g, Graph::Easing(0, 255, FADE_FRAMES, frame_, 0));
        DrawAlarm(g, card);
        int32_t y = card.Y;
        for (const Strip& strip : strips) y += DrawStrip(g, strip, card, y);
        // The corners come after the strips, so that they lie over the edges.
        paper.DrawAnchor(g, card.X, card.Y, CORNERS, anchor::LEFT);
        paper.DrawAnchor(g, card.Right(), card.Y, CORNERS + 1, anchor::RIGHT);
        paper.DrawAnchor(g, card.Right(), card.Bottom(), CORNERS + 2, anchor::BOTTOM_RIGHT);
        paper.DrawAnchor(g, card.X, card.Bottom(), CORNERS + 3, anchor::BOTTOM_LEFT);
        if (frame_ < FADE_FRAMES) return;
        R::Com::Push().DrawAnchor(g, card.Right() - 10, card.Bottom() - 8, anchor::BOTTOM_RIGHT);
        DecideByAnyTap();
    }

    void DrawAlarm(Graphics& g, const Rect& card) const {
        constexpr int32_t SIZE = 14, GAP = 6;
        const FontScope font(g, SIZE);
        // The text starts 20 pixels above the card: 14 for its size and 6 for the gap.
        Pen(g, Graphics::WHITE).Outlined(Ink::BODY).Center(alarm_, MIDDLE, card.Y - GAP - SIZE, card.Width);
    }

    // The answer is its height.
    static int32_t DrawStrip(Graphics& g, const Strip& strip, const Rect& card, int32_t y) {
        Seb& paper = R::Battle::Condition();
        const int32_t height = paper.GetBRect(strip.frame).Height;
        paper.DrawAnchor(g, card.X, y, strip.frame, anchor::LEFT);
        const bool is_heading = strip.frame == VICTORY_HEADING || strip.frame == DEFEAT_HEADING;
        const int32_t size = is_heading ? 14 : 12;
        const FontScope font(g, size);
        const Pen pen = is_heading ? Pen(g, Rgb(240, 230, 80)).Outlined(Ink::BODY) : Pen(g, Rgb(117, 99, 96));
        // Centred in the strip's height: size 12 in a strip of 20 starts 4 pixels down. The top
        // and bottom strips have an empty text.
        pen.Center(strip.text, MIDDLE, y + (height - size) / 2, card.Width - 24);
        return height;
    }

    const std::string alarm_;
    std::vector<std::string> victory_, defeat_;
};

}  // namespace

void screens::ShowVictoryCondition(const std::string& alarm) {
    AppData& app = AppData::GetInstance();
    // Deref() makes the current raid a precondition: `battleInfo_` must be set before this is
    // called.
    app.Push(std::make_shared<VictoryCondition>(Deref(app.battleInfo_), alarm));
}

}  // namespace game
