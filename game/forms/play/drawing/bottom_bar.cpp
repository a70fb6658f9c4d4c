// The lower edge of the screen: what the present state asks of the player, whom the camera follows, and the contestants
// on their way.
#include <algorithm>

#include "framework/world/world_component.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/competition_data.h"
#include "game/data/job_data.h"
#include "game/data/monster_data.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/play/drawing/hud.h"
#include "game/forms/play/game_form.h"
#include "game/forms/screens/build/replace_range.h"
#include "game/people/human.h"
#include "game/resources/r.h"
#include "game/shared/app_draw.h"
#include "game/shared/data_pack.h"
#include "game/shared/draw_scopes.h"
#include "game/shared/macro.h"
#include "game/shared/popup_message.h"
#include "game/shared/seb_sets.h"
#include "game/shared/util.h"
#include "game/state/app_data.h"
#include "game/town/buildings/building.h"
#include "game/town/map/game_map.h"
#include "game/town/map/map_chip.h"
#include "library/app/application.h"
#include "library/io/config.h"
#include "library/media/seb.h"
#include "library/types/graph.h"
#include "library/types/scope_exit.h"

namespace game::hud {

using library::Graph;
using library::Graphics;
using library::Seb;

namespace {

constexpr int32_t BAR_WIDTH_MIN = 240;  // a narrower one is squeezed
constexpr float BAR_INSET = 8;

constexpr int32_t TRAVEL_STRIP_HEIGHT = 18;
constexpr int64_t TRAVEL_STRIP_TIME = 2400000;  // milliseconds of the game in which it rises, and sinks
constexpr int32_t TRAVELLER_PITCH = 10, TRAVEL_HOP_STEPS = 35;

constexpr int32_t BODY_BUST = 0, BODY_WALK = 8, MONSTER_SIDE = 1;

bool IsWatching(const GameForm& form) {
    return form.IsActive() && (form.state_ == GameForm::STATE_MAIN || form.state_ == GameForm::STATE_CATCH);
}

// Null: nobody is on the way.
const CompetitionData* FindTrip() {
    // The first one that is ready wins; a second one under way at the same time isn't shown.
    for (const CompetitionData* competition : CompetitionData::data()) {
        if (competition->state_ == CompetitionData::STATE_READY) return competition;
    }
    return nullptr;
}

std::string GetShownName(const MapChip& chip) {
    return chip.Building() ? chip.Building()->GetModelName() : chip.Model()->name_;
}

// The grid is seen turned by an eighth: its UP points to the upper right of the screen, RIGHT to
// the lower right, and so on round. Any other value stands for removing the selection.
std::string_view DescribeRangeMove(int32_t dir) {
    switch (dir) {
    case library::Dir::UP: return "選択範囲を右上に１つ移動します";
    case library::Dir::RIGHT: return "選択範囲を右下に１つ移動します";
    case library::Dir::DOWN: return "選択範囲を左下に１つ移動します";
    case library::Dir::LEFT: return "選択範囲を左上に１つ移動します";
    default: return "選択範囲をすべて削除します";
    }
}

// Made for a single drawing: the cursor's cell and chip are read once in the constructor. What is
// drawn piles up from bottom_, which DrawWatching raises by the height of the travel strip.
// DrawBar and DrawSummon set line_, so whatever writes on the bar has to come after one of them.
class BottomBar : Macro {
public:
    BottomBar(GameForm& form, Graphics& g, int32_t x, int32_t width)
        : form_(form),
          g_(g),
          cell_(form.GetCursorLocation()),
          chip_(form.GetCursorChip()),
          width_(width),
          left_(static_cast<float>(x)),
          right_(static_cast<float>(x + width)),
          bottom_(static_cast<float>(form.view_->GetGameHeight())) {}

    void Draw() {
        // At most one branch draws, and in a state that isn't listed nothing appears. The watching
        // test comes first and also wants the form to be active; the bars of the commands are
        // drawn without that.
        if (IsWatching(form_)) DrawWatching();
        else if (Is(GameForm::STATE_BUILD)) DrawBuild();
        else if (Is(GameForm::STATE_BUILD_RANGE)) DrawBuildRange();
        else if (Is(GameForm::STATE_REPLACE)) DrawBar(DescribeReplace());
        else if (Is(GameForm::STATE_DESTRUCT)) DrawDestruct();
        else if (Is(GameForm::STATE_SUMMON)) DrawSummon();
        else if (Is(GameForm::STATE_GUIDE)) Advise("宿を選んでください");
        else if (Is(GameForm::STATE_DEVELOP)) Advise("開拓先を選んでください");
    }

private:
    bool Is(const GameForm::Setting& state) const { return form_.state_ == state; }

    // The right text keeps its size, and the left one takes what is left.
    void DrawBar(std::string_view text, std::string_view right_text = "", uint32_t right_color = Graphics::WHITE) {
        Seb& bar = R::Com::Btmbar();
        const float top = bottom_ - static_cast<float>(bar.GetBRect(0).Height);
        bar.DrawHorizontal(g_, left_, top, width_, 0);
        line_ = top + 4.5f;
        // At a width of 240, a right text 50 wide takes 58 with its inset, and 240 - 16 - 58 = 166
        // remain for the left one.
        const float taken = right_text.empty() ? 0 : g_.StringWidthF(right_text) + BAR_INSET;
        g_.DrawString(right_text, right_ - BAR_INSET, line_, Graphics::ANCHOR_RIGHT, right_color);
        g_.SetColor(Graphics::WHITE);
        g_.DrawText(text, left_ + BAR_INSET, line_, right_ - left_ - 2 * BAR_INSET - taken, Graphics::ANCHOR_LEFT);
    }

    void DrawPricedBar(std::string_view text, int64_t price) {
        if (price < 1) return DrawBar(text);
        DrawBar(text, YEN(price), form_.apdat_->CheckMoney(price) ? Graphics::WHITE : Ink::LACKING);
    }

    void Advise(std::string_view text) const {
        if (!form_.IsActive()) return;
        PopupMessage::Show(g_, library::ToInt(left_), library::ToInt(bottom_), width_,
                           PopupMessage::PopupStyles::BottomUp, 0, LT(text),
                           DataPack::From(&Character::Advisor()).get());
    }

    // --- While the town runs ----------------------------------------------------------------------------------

    void DrawWatching() {
        // A height above 0 means that FindTrip has one, which the dereference below relies on.
        // bottom_ moves up first, so that the strip starts there and a bar for the followed person
        // lands on top of it.
        if (const int32_t height = GetTravelSceneHeight(form_); height > 0) {
            bottom_ -= static_cast<float>(height);
            DrawTravelScene(*FindTrip(), static_cast<float>(height));
        }
        const Human* const human = form_.GetFollowedHuman();
        if (human && human->GetCharacter()) DrawFollowed(*human, *human->GetCharacter());
    }

    void DrawTravelScene(const CompetitionData& trip, float height) const {
        const float width = right_ - left_;
        // Drawn at its full 18 even while it is rising. The part below the screen's edge is cut
        // off there, so the strip slides up instead of growing.
        R::Game::TravelMap().DrawRect(g_, left_, bottom_, width, TRAVEL_STRIP_HEIGHT, 0, Seb::WrapModes::Repeat,
                                      Seb::WrapModes::Scale);
        g_.FillRect(left_, bottom_, width, 1, Graphics::BLACK);
        const ClipScope clip(g_, left_, bottom_ + 1, width, height - 1);
        const ScaleScope half(g_, 0.5f);

        // The way ends a whole group's length past the left edge, so that the last one gets out of
        // sight too: 4 members on a screen from 0 to 240 go from 240 to -40.
        const int64_t from = library::ToInt(right_),
                      to = library::ToInt(left_) - TRAVELLER_PITCH * std::ssize(trip.member_);
        int64_t x = Graph::Easing(from, to, trip.endTime_ - trip.beginTime_, HotelTime::Time() - trip.beginTime_, 0);
        const int32_t frame = BodySet::GetFrame(BODY_WALK, library::IApplication::TotalFrames(), true);
        for (const int32_t member : trip.member_) {
            // The percentage of the way still ahead, counted in hops. On a way from 240 to -40, x
            // = 100 gives 140 * 100 / 280 = 50, and 50 % 35 = 15. Each member has its own x, so
            // they don't hop in step.
            const auto step = static_cast<int32_t>((x - to) * 100 / (from - to) % TRAVEL_HOP_STEPS);
            const auto hop = static_cast<float>(Util::Easing2(0, 3, TRAVEL_HOP_STEPS, step, 0));
            AppDraw::DrawChara(g_, static_cast<float>(x), bottom_ + 17 - hop, BODY_WALK, frame,
                               Character::FromId(member), {.costume = Costumes::Travel});
            x += TRAVELLER_PITCH;
        }
    }

    void DrawFollowed(const Human& human, const Character& chara) {
        const bool is_resident = human.type_ == Human::TYPE_RESIDENTS;
        DrawBar("");
        AppDraw::DrawChara(g_, left_ + 12, bottom_ - 2, BODY_BUST, 0, &chara);
        g_.SetColor(Graphics::WHITE);
        g_.DrawText(chara.name_, left_ + 24, line_, 60, Graphics::ANCHOR_LEFT);
        // Anyone but a resident with a job leaves the gap empty. At a width of 240 the job has 60,
        // from 90 to 150, and stays clear of the name, which ends at 84.
        if (const JobData* const job = is_resident ? chara.GetJob() : nullptr)
            g_.DrawText(job->name_, left_ + 90, line_, right_ - left_ - 180, Graphics::ANCHOR_LEFT);
        g_.DrawString(is_resident ? "貯銭" : "使った金額", right_ - 53, line_, Graphics::ANCHOR_RIGHT);
        AppDraw::DrawMoney(g_, right_ - BAR_INSET, line_ + 0.5f, is_resident ? human.Money() : human.consumeMoney_,
                           Graphics::ANCHOR_RIGHT, nullptr, true);
    }

    // --- Commands ---------------------------------------------------------------------------------------------

    std::string GetAddress() const { return std::to_string(cell_.Xi) + "\t" + std::to_string(cell_.Yi); }

    void DrawBuild() {
        const ChipModel& model = *form_.command_.buildModel_;
        const bool takes_time = model.buildTime_ > 0;
        // Asked first: while the effect runs, the cursor may rest on the new building, where the
        // check below could report that nothing can be built.
        if (form_.display_.buildEffectWait_ > 0)
            DrawBar(LT(takes_time ? "<0>を建築中です" : "<0>を作りました", model.name_));
        else if (form_.CheckBuildPermission(cell_)) DrawBar(model.name_, LT("住所(<0>,<1>)", GetAddress()));
        else DrawBar(model.name_, LT(takes_time ? "そこには建てられません" : "そこには作れません"));
    }

    void DrawBuildRange() {
        if (form_.command_.buildRoadStart_) DrawPricedBar("どこまで敷きますか？", form_.GetBuildPrice());
        else DrawBar(LT("どこから<0>を敷きますか？", form_.command_.buildModel_->name_));
    }

    std::string DescribeReplace() const {
        if (form_.command_.replaceRangeMode_) {
            if (const auto chosen = screens::FindReplaceRange()) return LT(DescribeRangeMove(chosen->direction));
            return LT(form_.command_.replaceRangeBegin_ ? "どの範囲まで配置換えしますか？"
                                                        : "範囲選択の開始地点を選んでください");
        }
        if (!form_.command_.replaceFrom_)
            return CanReplace(chip_) ? LT("『<0>』を配置替え", GetShownName(*chip_))
                                     : LT("どの施設を配置換えしますか？");
        // From here on something has been picked up. Past the next line the cursor is still on its
        // old cell, so chip_ is the picked-up one and not null.
        if (cell_ != form_.command_.replaceFrom_) return LT("どこに配置しますか？");
        return LT(form_.IsPutBack(*chip_) ? "どこに移動しますか？" : "その場で回転します");
    }

    void DrawDestruct() {
        if (form_.command_.buildRoadStart_) return DrawBar("どこまで撤去しますか？");
        // chip_ is used without a test from here on, so the check has to refuse a cell outside the
        // map.
        if (!form_.CheckBuildPermission(cell_)) return DrawBar("");
        const std::string text = LT("『<0>』を撤去", GetShownName(*chip_));
        const int32_t price = chip_->Model()->removal_;
        // A free removal shows the cell's address when Config::PRINT is on. The tab in GetAddress
        // parts the two values for the placeholders.
        if (price == 0 && library::Config::PRINT) DrawBar(text, Replace("(<0>,<1>)", GetAddress()));
        else DrawPricedBar(text, price);
    }

    // --- Summoning --------------------------------------------------------------------------------------------

    void DrawSummon() {
        Seb& bar = R::Battle::SummonBar();
        const auto height = static_cast<float>(bar.GetBRect(0).Height);
        const float top = bottom_ - height;
        bar.DrawRect(g_, left_, top, right_ - left_, height, 0, Seb::WrapModes::Scale, Seb::WrapModes::Scale);
        line_ = top + 8;
        const float text_x = left_ + BAR_INSET + static_cast<float>(width_ * 45 / BAR_WIDTH_MIN);
        // PICK_UP is a choice and no monster's id, so it must be dealt with before
        // MonsterData::Get.
        if (form_.summoning_.selectSummonId_ == Summoning::PICK_UP) return DrawPickUp(text_x);

        const MonsterData& shikigami = MonsterData::Get(form_.summoning_.selectSummonId_);
        DrawShikigami(shikigami, left_ + 20, 1.5f);
        g_.SetColor(Graphics::WHITE);
        g_.DrawText(shikigami.name_, text_x, line_, right_ - 86 - text_x, Graphics::ANCHOR_LEFT);
        DrawLandBonus(top, height);
    }

    void DrawShikigami(const MonsterData& shikigami, float x, float scale) const {
        const ScaleScope scaled(g_, scale * AppDraw::GetFitScale(shikigami));
        AppDraw::DrawMonster(g_, x, line_ + 12, MONSTER_SIDE, 0, &shikigami);
    }

    void DrawPickUp(float text_x) const {
        // summonMap_ is indexed by the cell without a test of its range, so CheckSummon must
        // refuse what lies outside it.
        if (!form_.CheckSummon(cell_))
            return g_.DrawString("回収する式神を選んでください", text_x, line_, Graphics::ANCHOR_LEFT, Graphics::WHITE);
        const std::vector<Human*> living = form_.summoning_.summonMap_[cell_.Yi][cell_.Xi].GetLivingShikigamis();
        // Keeps the row centred on left_ + 20: a single shikigami stands at 20, two at 11 and 29,
        // three at 2, 20 and 38.
        float x = left_ + 29 - 9 * static_cast<float>(living.size());
        for (const Human* shikigami : living) DrawShikigami(*shikigami->GetMonster(), std::exchange(x, x + 18), 1.5f);
        g_.DrawString(LT("式神を <0>体回収します", std::ssize(living)), text_x, line_, Graphics::ANCHOR_LEFT,
                      Graphics::WHITE);
    }

    // Shikigami are stronger where it is bright.
    void DrawLandBonus(float top, float height) const {
        {
            // The panel is 93 wide but clipped to 83, which cuts off its rounded corners on the
            // right and lets it run into the edge. The scope ends before the texts.
            const ClipScope clip(g_, right_ - 83, top, 83, height);
            g_.FillRoundRect(right_ - 83, top + 6, 93, height - 8, 6, Rgb(250, 250, 250));
        }
        g_.SetColor(Ink::HEADING);
        g_.DrawText("式神体力", right_ - 75, line_, 42, Graphics::ANCHOR_LEFT);
        // CheckLot goes first because chip_ is null outside the map. On a cell that takes no
        // shikigami the heading stands without a number.
        if (!form_.apdat_->Map().CheckLot(cell_.Xi, cell_.Yi) || !chip_->Check(ChipModel::FLAG_SUMMON)) return;
        // 100 is the normal strength: 120 shows +20%, while 100 or less shows nothing.
        if (const int32_t bonus = Human::GetLandBonus(chip_) - 100; bonus > 0)
            g_.DrawString("+" + std::to_string(bonus) + "%", right_ - BAR_INSET, line_, Graphics::ANCHOR_RIGHT,
                          Graphics::BLACK);
    }

    GameForm& form_;
    Graphics& g_;
    const library::Location cell_;  // of the cursor
    const MapChip* const chip_;     // null outside the map
    const int32_t width_;
    const float left_, right_;
    float bottom_;    // above what has been drawn
    float line_ = 0;  // of the bar's text
};

}  // namespace

void DrawBottomInfo(GameForm& form, Graphics& g) {
    int32_t x = 0, width = 0;
    form.view_->GetBottomSize(x, width);
    // The stretch has to be ended again, which ScopeExit does however the function is left.
    // FontScope is made later and so is undone before it.
    g.BeginStretchArea(x, width, BAR_WIDTH_MIN);
    const library::ScopeExit end([&g] { g.EndStretchArea(); });
    const FontScope font(g, 10);
    BottomBar(form, g, x, width).Draw();
}

int32_t GetTravelSceneHeight(const GameForm& form) {
    const CompetitionData* const trip = IsWatching(form) ? FindTrip() : nullptr;
    if (!trip) return 0;
    const int64_t now = HotelTime::Time(), full = TRAVEL_STRIP_HEIGHT, none = 0;
    // The lower of two curves: from beginTime_ one climbs from 0 to 18 within 40 minutes, and in
    // the last 40 before endTime_ the other falls back to 0. Easing has to hold its end values
    // outside that time. A trip of under 80 minutes turns down before it reaches 18.
    const int64_t rising = Graph::Easing(none, full, TRAVEL_STRIP_TIME, now - trip->beginTime_, 80);
    const int64_t sinking = Graph::Easing(full, none, TRAVEL_STRIP_TIME, now - trip->endTime_ + TRAVEL_STRIP_TIME, 80);
    return static_cast<int32_t>(std::min(rising, sinking));
}

}  // namespace game::hud
