// The four things that the town hall does, and what the advisor says of each.
#include <algorithm>

#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/event_data.h"
#include "game/data/item_product_data.h"
#include "game/data/quest_data.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/screens/hall/hall.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/forms/screens/shared/screen.h"
#include "game/resources/r.h"
#include "game/save/save_data.h"
#include "game/shared/app_draw.h"
#include "game/shared/fukidashi.h"
#include "game/shared/touch_guide.h"
#include "game/state/app_data.h"
#include "game/state/town.h"
#include "game/town/map/game_map.h"

namespace game {

namespace {

// `select_` is one of the entries. `IsLocked`, `IsAtTop` and `IsHallBusy` are asked anew by the
// input, the rows and the advisor's comment, with no copy of the state kept here, so a change in
// the town shows at the next drawing.
class TownHall final : public Screen {
public:
    TownHall() : Screen(TYPE_TOWN_HALL) {}

private:
    // The values are also the row numbers and the indices of NAMES and GUIDES in `DrawEntry`. All
    // of these have to change together.
    enum : int32_t { ENTRY_REQUESTS, ENTRY_PRODUCTS, ENTRY_SHIKIGAMI, ENTRY_UPGRADE, ENTRY_END };

    // Only these two entries depend on a flag. The requests and the upgrade are never locked.
    bool IsLocked(int32_t entry) const {
        return (entry == ENTRY_PRODUCTS && !apdat_->Check(SaveData::FLAG_ITEM_PRODUCT)) ||
               (entry == ENTRY_SHIKIGAMI && !apdat_->Check(SaveData::FLAG_SHIKIGAMI_UP));
    }
    // A cost of -1 means that there is no further level. This must be asked before the cost is
    // used as a price.
    bool IsAtTop() const { return apdat_->town_->GetTownHallLevelUpCost() == -1; }

    void OnUpdate() override {
        StepUpDown(select_, ENTRY_END);
        if (!Decided()) return;
        // Comes before the switch, so that a locked entry leads to an event and never to its
        // screen.
        if (IsLocked(select_)) return apdat_->ExecEvent(EventData::ID_TOWHALL_SEALED);
        // The first three entries return from here. ENTRY_UPGRADE has no case and goes on to the
        // checks below.
        switch (select_) {
        case ENTRY_REQUESTS: return LeadTo(screens::MakeQuestList());
        case ENTRY_PRODUCTS: return LeadTo(screens::MakeTownHallProduct());
        case ENTRY_SHIKIGAMI: return LeadTo(screens::MakeShikigamiList());
        }
        // The first obstacle found is the one told: no hall, then no higher level, then work in
        // progress. Only a hall that is idle and can still rise leads to the upgrade.
        if (!apdat_->GetTownHall()) Tell("政務殿がありません");
        else if (IsAtTop()) Tell("最大レベルに達したため、\nアップグレード出来ません");
        else if (IsHallBusy()) apdat_->ExecEvent(EventData::ID_TOWNHALL_WORKING);
        else LeadTo(screens::MakeTownHallUpgrade());
    }

    // --- Drawing ------------------------------------------------------------------------------------------------

    void OnDraw(Graphics& g) override {
        const WindowInfo window = DrawWindow(g, "政務殿", {.taller = -55});
        const library::Rect box = window.Box;
        const int32_t menu = box.X + 92, right = window.Area.Right();
        Pen(g, Ink::HEADING).Left("発展度", menu, window.Header.Y, 60);
        DrawNumber(g, R::Num::Develop(), apdat_->town_->developPoints_, right, window.Header.Y, anchor::RIGHT);
        // At least 1 is shown, even if the town reports a lower level.
        DrawLevel(g, std::max(apdat_->town_->GetTownHallLevel(), 1), box.X + 8, window.Header.Y + 1);
        DrawHall(g, {box.X + 5, box.Y + 5, 76, box.Height - 10});

        const FontScope font(g, SMALL_FONT);
        for (int32_t entry = 0; entry < ENTRY_END; ++entry) {
            DrawEntry(g, entry, {menu - 1, window.Area.Y - 1 + 16 * entry, right - menu + 4, 14});
        }
        AppDraw::DrawChara(g, box.X + 8, window.Footer.Y + 14, R::Body::BUSTUP, 1, &Character::Advisor());
        g.SetColor(Ink::HEADING);
        Fukidashi::ShowSideFukidashi(g, box.X + 20, window.Footer.Y, box.Width - 20, GetComment());
    }

    void DrawHall(Graphics& g, const library::Rect& area) const {
        constexpr int32_t SCAFFOLDS = 3;
        const Building* const hall = apdat_->GetTownHall();
        // Without a hall the model is still drawn, at frame 0. The code below may rely on there
        // being one that is being worked on.
        if (!hall || !IsHallBusy()) {
            return AppDraw::DrawModelInBox(g, ChipModel::Get(ChipModel::ID_TOWN_HALL), area, hall ? hall->frame_ : 0);
        }
        const library::Size cells = hall->GetSize();
        // The share of the work time in thirds: 45 of 90 gives 1. The full 90 of 90 gives 3, one
        // more than the last frame, so it is held to 2 where it is drawn.
        const auto scaffold = static_cast<int32_t>(library::Div(hall->WorkingTime * SCAFFOLDS, hall->WorkingTimeMax));
        // In the slanted view a site is as wide as its two sides together: 2 by 3 cells take 5 *
        // STEP_X. The scale fits that into the width of the area.
        const float scale = static_cast<float>(area.Width) / ((cells.Width + cells.Height) * GameMap::STEP_X);
        int32_t x = area.X, y = area.Bottom() - 10;
        const ScaleScope small(g, scale);
        const LocalScope local(g, x, y);
        const auto cover_site = [&](library::Seb& picture, int32_t frame) {
            // Runs up to cell (0, 0), which is drawn last, so that each picture may overlap those
            // before it. A site of 2 by 3 cells has `yi` from -2 to 0 and `xi` from -1 to 0.
            for (int32_t yi = 1 - cells.Height; yi <= 0; ++yi) {
                for (int32_t xi = 1 - cells.Width; xi <= 0; ++xi) {
                    const library::Point cell = apdat_->Map().GetCellPosition(xi, yi);
                    picture.Draw(g, x + cell.X + (cells.Width - 1) * GameMap::STEP_X, y + cell.Y - GameMap::SIZE_H,
                                 frame, -1);
                }
            }
        };
        // The ground of the whole site goes down before any scaffold. In a single pass the ground
        // of one cell could cover the scaffold of the one before.
        cover_site(R::SeasonChip::FacilityGround(), 0);
        cover_site(R::Build::Kouzi(), std::min(scaffold, SCAFFOLDS - 1));
    }

    void DrawEntry(Graphics& g, int32_t entry, const library::Rect& band) {
        constexpr std::array<std::string_view, ENTRY_END> NAMES = {"要望書", "アイテム作成", "式神を育てる",
                                                                   "アップグレード"};
        constexpr std::array<int32_t, ENTRY_END> GUIDES = {TouchGuide::ID_QUEST, TouchGuide::ID_ITEM_PRODUCT,
                                                           TouchGuide::ID_SHIKIGAMI_UP, -1};
        // Work on the hall greys all entries but the requests. This changes only the colour; what
        // a choice does is decided in `OnUpdate`.
        const bool is_selected = entry == select_,
                   is_off = IsLocked(entry) || (entry != ENTRY_REQUESTS && IsHallBusy());
        if (is_selected) g.FillRect(band.X, band.Y, band.Width, band.Height, framework::Window::SelectBackColor());
        if (is_selected) DrawFinger(g, band.X - 7, band.Y + 6);  // below the row's tag
        const Pen pen(g, is_off ? Ink::GREYED : is_selected ? framework::Window::SelectTextColor() : Ink::BODY);

        // The name is drawn last because the count comes first and takes its width, plus 2, off
        // the room. In a band of 150, a count 20 wide leaves 146 - 22 = 124 for the name.
        int32_t room = band.Width - 4;
        const auto draw_count = [&](std::string_view format, const auto& rows) {
            room -= pen.Right(LT(format, Count(rows)), band.Right() - 2, band.Y + 2, 26) + 2;
            // One new row is enough for the tag, and an empty list gets none.
            if (std::ranges::any_of(rows, &framework::IBaseData::new_))
                AppDraw::DrawNew(g, band.X - 3, band.Y - 2, 0, 0.3f);
        };
        if (entry == ENTRY_REQUESTS) draw_count("<0>件", QuestData::Select(std::mem_fn(&QuestData::IsOpen)));
        // The count waits for the lock to be lifted, as does the name, which is replaced by
        // question marks until then.
        if (entry == ENTRY_PRODUCTS && !IsLocked(entry)) draw_count("<0>種", GetProducts());
        pen.Left(IsLocked(entry) ? "？？？？" : library::At(NAMES, entry), band.X + 2, band.Y + 2, room);

        // Set during drawing, since the band of the row is at hand here.
        if (apdat_->TouchGuide()->IsShow(library::At(GUIDES, entry))) touchGuide_ = TouchGuide::RightOf(band);
        // The row number lies in the low bits of the value, so the flag must leave those free.
        GameView::AddTouch(g, GameView::ID_DLGSEL, band.X, band.Y, band.Width, band.Height,
                           GameView::VALUE_SELECT | entry);
    }

    // The order decides what is said. Requests come first, as work on the hall does not concern
    // them; work comes before the lock, so a locked entry also reports the work. Past the
    // shikigami only the upgrade is left, and there the top level must be ruled out before a cost
    // is named, which would be -1.
    std::string GetComment() const {
        if (select_ == ENTRY_REQUESTS) return LT("住民から届いた要望書を確認します");
        if (IsHallBusy()) return LT("政務殿の工事中です");
        if (IsLocked(select_)) return LT("その項目はまだ選べないようです");
        if (select_ == ENTRY_PRODUCTS) return LT("作れるｱｲﾃﾑはｱｯﾌﾟｸﾞﾚｰﾄﾞで増えます");
        if (select_ == ENTRY_SHIKIGAMI) return LT("研究ﾎﾟｲﾝﾄを使って式神を強くします");
        if (IsAtTop()) return LT("最大レベルです");
        const Town& town = *apdat_->town_;
        const int32_t needed = town.GetTownHallLevelUpDevelop();
        // Reaching the number is enough: if 100 are needed, 99 points bring this answer and 100
        // the price.
        if (town.developPoints_ < needed) return LT("都の発展度が<0>以上必要です", needed);
        return LT("費用 <0>でｱｯﾌﾟｸﾞﾚｰﾄﾞします", YEN(town.GetTownHallLevelUpCost()));
    }
};

}  // namespace

screens::ScreenPtr screens::MakeTownHall() { return std::make_shared<TownHall>(); }

}  // namespace game
