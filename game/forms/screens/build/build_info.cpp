// All about one building, or about a model before it is built. The first page scrolls through several views; the
// second shows whom it pleases, and a third can show what was used on its kind.
#include <algorithm>
#include <cstdlib>
#include <optional>
#include <utility>
#include <vector>

#include "framework/core/vf_util.h"
#include "framework/world/live_ref.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/culture.h"
#include "game/data/customer_zone.h"
#include "game/data/item_data.h"
#include "game/data/job_data.h"
#include "game/data/specialty_town_data.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/parts/soft.h"
#include "game/forms/screens/build/facilities.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/forms/screens/shared/screen.h"
#include "game/online/main_panel.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/shared/app_draw.h"
#include "game/shared/g_util.h"
#include "game/shared/touch_guide.h"
#include "game/state/app_data.h"
#include "game/town/behaviours/house.h"
#include "game/town/map/game_map.h"
#include "library/app/canvas.h"

namespace game {

namespace {

// Shows a building, or a bare model when `building_` is null, and starts what can be done with it.
// `page_` picks the page, `scrollValue_` the view within the first page and `select_` one of the
// two buttons in its main view. OnUpdate() settles these three before it looks at a decision, and
// OnDraw() picks the drawing method by them. Decide() then closes the screen, opens the resident
// or the items, or asks about a renovation. Methods that serve both cases test `building_` and
// fall back to the model's own values.
class BuildInfo final : public Screen {
public:
    using Items = std::optional<std::vector<ItemData*>>;

    BuildInfo(ChipModel& model, Building* building, int32_t frame, Items items = {})
        : Screen(TYPE_BUILD_INFO), model_(model), building_(building), modelFrame_(frame), items_(std::move(items)) {
        // Starts on the lower button, so that a first decision doesn't ask for a renovation.
        select_ = BUTTON_ITEM;
    }

private:
    using Rect = library::Rect;

    // The values double as page counts: without the item page there are BUILDINFOPAGE_ITEM = 2
    // pages, with it BUILDINFOPAGE_END = 3. The optional page must therefore stay last.
    enum : int32_t { BUILDINFOPAGE_DEFAULT, BUILDINFOPAGE_AFFINITY, BUILDINFOPAGE_ITEM, BUILDINFOPAGE_END };
    enum : int32_t { VIEW_MAIN, VIEW_EFFECTS, VIEW_STREETS };  // `scrollValue_`; further streets follow
    enum : int32_t { BUTTON_UPGRADE, BUTTON_ITEM };            // `select_`
    static constexpr int32_t STREETS_IN_VIEW = 6;

    int32_t CountPages() const { return items_ ? BUILDINFOPAGE_END : BUILDINFOPAGE_ITEM; }
    bool IsHouse() const { return model_.Check(ChipModel::FLAG_HOUSE); }
    bool IsMainView() const { return page_ == BUILDINFOPAGE_DEFAULT && scrollValue_ == VIEW_MAIN; }
    // Work of whatever kind blocks the upgrade, even if the building has earned it.
    bool CanUpgrade() const { return building_ && !building_->IsWorking() && building_->CanUpgrade(); }
    int32_t CountStreets() const { return building_ ? Count(building_->specialtyTowns_) : 0; }
    int32_t CountViews() const {
        const bool is_used = TakesGuests(model_) || model_.Check(ChipModel::FLAG_WORKSHOP | ChipModel::FLAG_HOUSE);
        // The main view, the effects and at least one view of streets. Without streets, -1 / 6 is
        // cut to 0 and makes 3 views; 6 streets also make 3, and 7 make 4. Models and buildings of
        // other kinds have the main view alone.
        return building_ && is_used ? VIEW_STREETS + 1 + (CountStreets() - 1) / STREETS_IN_VIEW : 1;
    }
    Character* GetResident() const {
        // Null comes back for a bare model and for a building without a House extension, so
        // callers must test the answer.
        const House* const house = building_ ? building_->FindExtension<House>() : nullptr;
        return house ? Character::FromId(house->charaId_) : nullptr;
    }

    // --- What the player does -----------------------------------------------------------------------------------

    void OnUpdateSoftLabel(SoftButton& softL, SoftButton& /*softR*/, SoftButton& /*softM*/) override {
        // Offered on the first page, the one on which OnUpdate() gets as far as Rename().
        if (building_ && TakesGuests(model_) && page_ == BUILDINFOPAGE_DEFAULT) softL = Soft::KAIMEI;
    }

    void OnUpdate() override {
        // A turned page starts from the top, so returning to the first page shows its main view.
        if (TurnPage(CountPages())) scrollValue_ = VIEW_MAIN;
        if (page_ != BUILDINFOPAGE_DEFAULT) return;
        // Has to run before Decide(): it puts `select_` back on the item button once an upgrade is
        // no longer offered.
        StepThroughViews();
        if (Decided()) Decide();
        else if (Soft::KAIMEI) Rename();
    }

    // The upgrade button is one more place, above the main view's own button.
    void StepThroughViews() {
        // A place is a single number for button and view together. With an upgrade on offer, 0 is
        // the upgrade button, 1 the main view's own button and 2 the effects; without one, 0 is
        // the main view.
        const int32_t above = CanUpgrade() && model_.chargeHigh_ > 0 ? 1 : 0;
        // Turns the present state into a place. In the main view the upgrade button is place 0
        // even if the offer has just ended, and the lines below then make it the item button.
        int32_t place = IsMainView() && select_ == BUTTON_UPGRADE ? 0 : scrollValue_ + above;
        StepUpDown(place, CountViews() + above);
        select_ = place < above ? BUTTON_UPGRADE : BUTTON_ITEM;
        // Places 0 and 1 both belong to the main view when there is an upgrade button: 0 - 1 is
        // raised to 0.
        scrollValue_ = std::max(place - above, 0);
    }

    void Decide() {
        // This branch comes first, because the later ones lead to methods that dereference
        // `building_`.
        if (!building_) Pop();
        else if (IsHouse()) OpenResident();
        else if (model_.chargeHigh_ > 0 && IsMainView()) select_ == BUTTON_UPGRADE ? Renovate() : OpenItems();
    }

    void OpenResident() {
        if (Character* const resident = GetResident()) Push(screens::MakeCharaInfo(*resident));
        else Tell("人が住んでいません");
    }

    void OpenItems() {
        const auto is_held = [](const ItemData& item) {
            // Having an item isn't enough, it must also be meant for facilities. If none passes,
            // the selection isn't opened at all.
            return item.Check(ItemData::FLAG_USE_FACILITY) && item.stock_ > 0;
        };
        if (ItemData::Select(is_held).empty()) Refuse("アイテムを持っていません");
        else Push(screens::MakeUseItemSelect(*building_));
    }

    void Renovate() {
        // Research capacity is tested before the money, so with both lacking the player is told
        // about the research.
        if (IsResearchFull()) return Tell("研究が終わるまでお待ちください");
        if (!apdat_->CheckMoney(building_->GetUpgradeCost())) return Tell("費用が不足しています");
        Confirm(AskRenovation(*building_), [this] {
            // The work is started before this screen closes.
            StartRenovation(*building_);
            Pop();
        });
    }

    void Rename() const {
        constexpr int32_t NAME_LENGTH = 20;  // ten full-width characters
        const auto panel = std::make_shared<MainPanel>(LT("施設の名前変更"), building_->GetModelName(), NAME_LENGTH);
        // The panel may answer after this screen has gone. The lambda therefore captures a copy of
        // the live reference and not `this`, and reaches the application through GetInstance().
        panel->Show([building = building_](MainPanel::Result name) {
            // The answer may hold no name, and the building may have gone while the panel was
            // open.
            if (!name || !building) return;
            // An unchanged name is dropped here, so that NoteDeed() is called for a real change.
            if (*name == building->GetModelName()) return;
            building->name_ = *name;
            AppData::GetInstance().NoteDeed();
        });
    }

    // --- Drawing ------------------------------------------------------------------------------------------------

    void OnDraw(Graphics& g) override {
        const WindowInfo window =
            DrawWindow(g, "建物情報", {.height = WindowSize::WINDOW10_HEIGHT, .pages = CountPages()});
        // With a single view there is nothing to scroll, and the bar is left out.
        if (page_ == BUILDINFOPAGE_DEFAULT && CountViews() > 1) DrawScroll(g, window, CountViews(), 1, NO_CURSOR);
        {
            // Sets the small font up to the end of this block, so the command below is in the
            // normal one. The views that return from here write a hint or a line of their own at
            // the foot; the shop and the house go on to the command.
            const FontScope font(g, SMALL_FONT);
            // Must come before DrawNameLine(), since the streets write column headings in the same
            // header.
            if (page_ == BUILDINFOPAGE_DEFAULT && scrollValue_ >= VIEW_STREETS) return DrawStreets(g, window);
            // `items_` has a value here, because CountPages() doesn't count this page without one.
            if (page_ == BUILDINFOPAGE_ITEM) return DrawItems(g, window, *items_);
            DrawNameLine(g, window);
            if (page_ == BUILDINFOPAGE_AFFINITY) return DrawAffinities(g, window);
            if (scrollValue_ == VIEW_EFFECTS) return DrawEffects(g, window);
            if (model_.chargeHigh_ > 0) DrawShop(g, window);
            else if (IsHouse()) DrawHouse(g, window);
            else return DrawPlain(g, window);
        }
        const std::string_view command = !building_ ? "閉じる" : IsHouse() ? "住民ﾌﾟﾛﾌｨｰﾙを表示" : "アイテムを使う";
        const bool is_chosen = select_ == BUTTON_ITEM;
        g.SetColor(Graphics::BLACK);
        // The touch value carries BUTTON_ITEM, as the upgrade button's carries BUTTON_UPGRADE, so
        // the two areas can be told apart.
        window.DrawCommand(LT(command), window.Footer,
                           {.active = is_chosen, .touch = GameView::VALUE_SELECT | BUTTON_ITEM});
    }

    int32_t GetLandValue() const { return building_ ? building_->GetLandValue() : 0; }
    void DrawModel(Graphics& g, const Rect& area) const { AppDraw::DrawModelInBox(g, model_, area, modelFrame_); }

    void DrawNameLine(Graphics& g, const WindowInfo& window) const {
        const Pen heading(g, Ink::HEADING);
        const int32_t y = window.Header.Y + 2, right = window.Area.Right();
        const std::string name = building_ ? building_->GetModelName() : model_.name_;
        // With neither land value nor upkeep to show, the name has the whole line and is centred.
        if (!IsHouse() && model_.upkeep_ < 1) {
            heading.Center(name, window.Header.X, y, window.Area.Width);
            return;
        }
        // The figure takes 42 pixels and its label 44, together 86, so the 90 kept free leave a
        // gap of 4.
        heading.Left(name, window.Area.X, y, window.Area.Width - 90);
        heading.Right(IsHouse() ? "地価" : "維持費", right - 42, y, 44);
        if (IsHouse()) GUtil::DrawNumLandValue(g, GetLandValue(), right, y, anchor::RIGHT);
        else Pen(g, Ink::BODY).Money(building_ ? building_->GetUpkeep() : model_.upkeep_, right, y, 40);
    }

    void DrawPlain(Graphics& g, const WindowInfo& window) const {
        const Rect& area = window.Area;
        // Eight pixels less than the area's height leave the bottom line free for the land value.
        DrawModel(g, {area.X, window.Box.Top + 4, area.Width, area.Height - 8});
        Pen(g, Ink::HEADING).Right("地価", area.Center().X - 4, area.Bottom() - 8, 60);
        GUtil::DrawNumLandValue(g, GetLandValue(), area.Center().X + 4, area.Bottom() - 8, anchor::LEFT);
        DrawHint(g, window, model_.explain_, Graphics::BLACK);
    }

    void DrawHouse(Graphics& g, const WindowInfo& window) const {
        const Rect& area = window.Area;
        const Character* const resident = GetResident();
        // A resident may have no job, so the two lines fall back to dashes independently.
        const JobData* const job = resident ? resident->GetJob() : nullptr;
        DrawModel(g, {area.X, window.Box.Top + 4, area.Width, area.Height - 24});
        if (resident) DrawHouseResidents(g, window.Center() - 36, area.Bottom() - 30, frame_, *resident);
        // Label and value meet around the middle: the label ends 14 pixels left of it and the
        // value starts on it.
        const auto draw_line = [&](std::string_view label, std::string_view value, int32_t y) {
            Pen(g, Ink::HEADING).Right(label, area.Center().X - 14, y, 60);
            Pen(g, Ink::BODY).Left(value, area.Center().X, y, area.Width / 2);
        };
        draw_line("住民", resident ? resident->name_ : "----", area.Bottom() - 23);
        draw_line("職業", job ? job->name_ : "----", area.Bottom() - 8);
    }

    // Not const, because DrawProgress() clears a flag of the building.
    void DrawShop(Graphics& g, const WindowInfo& window) {
        const Rect box = window.Box;
        const int32_t half = box.Center().X - 6, right = window.Area.Right(), line = box.Y + 68;
        const Pen heading(g, Ink::HEADING), body(g, Ink::BODY);
        // A building needs its line at 68 for the land value, so its picture ends at 64. A bare
        // model has no such line and gets 14 pixels more.
        DrawModel(g, {box.X + 6, box.Y + 5, half - box.X - 12, building_ ? 59 : 73});
        if (building_) {
            if (model_.HasLevel()) DrawLevel(g, building_->level_, box.X + 6, box.Y + 6);
            heading.Left("地価", box.X + 8, line, 42);
            GUtil::DrawNumLandValue(g, GetLandValue(), half - 8, line, anchor::RIGHT);
            DrawProgress(g, {half, box.Y + 10, right - half, 26});
        } else {
            heading.Left("都に", half, box.Y + 18, 44);
            // For a bare model the place of the progress goes to the number of buildings of its
            // kind on the map.
            body.Right(LT("<0>個存在", apdat_->Map().BuildingsOf(model_.id_).size()), right, box.Y + 18, 46);
        }
        heading.Left("商品価格", half, line - 16, 56);
        body.Left(building_ ? GetChargeText(*building_) : GetChargeText(model_), half, line, right - half - 30);
        heading.Right("人気", right, line - 16, 32);
        GUtil::DrawNumQuality(g, building_ ? building_->GetQuality() : model_.GetQuality(), right, line, anchor::RIGHT,
                              0.82f);
        heading.Center(model_.explain_, box.Center().X, box.Bottom() - 17, box.Width - 10);
    }

    // Towards its next level.
    void DrawProgress(Graphics& g, const Rect& area) {
        // At most one of three states is drawn: work under way, the button, or the visitors still
        // lacking. A building that has earned its upgrade but is busy with other work shows none
        // of them.
        if (!building_->IsUpgradePossible()) return;
        if (building_->IsUpgrading()) {
            Pen(g, Ink::HEADING).Center("改装中", area.Center().X, area.Y, area.Width);
            // Flattens the gauge to three quarters of its height and leaves its width alone.
            const ScaleScope flat(g, 1, 0.75f);
            AppDraw::DrawBuildGauge(g, area.X, area.Y + 14, building_->WorkingTime, building_->WorkingTimeMax, 0,
                                    area.Width);
        } else if (CanUpgrade()) {
            DrawUpgradeButton(g, area);
            // Drawing the button counts as having seen it, so the mark for a new upgrade ends
            // here.
            building_->upgradeNew_ = false;
        } else if (!building_->CanUpgrade()) {
            Pen(g, Ink::HEADING).Left("次のLvまで", area.X, area.Y + 6, area.Width - 36);
            // What is still lacking: 120 needed and 85 reached give 35.
            Pen(g, Ink::BODY)
                .Right(LT("<0>人", building_->GetNextExp() - building_->exp_), area.Right(), area.Y + 6, 34);
        }
    }

    void DrawUpgradeButton(Graphics& g, const Rect& area) {
        constexpr int32_t ENABLED = 2, VALUE = GameView::VALUE_SELECT | BUTTON_UPGRADE;
        const auto draw_face = [&] {
            R::Game::Button().DrawHorizontalRectLayer(g, area.X, area.Y, area.Width, area.Height, ENABLED, 0);
        };
        draw_face();
        // While touched, the face is drawn a second time over the first, under the pressed effect.
        // The texts come after both, so they stay readable.
        if (view_->CheckTouch(GameView::ID_BUTTON, VALUE)) {
            const PressedScope pressed(g);
            draw_face();
        }
        Pen(g, Ink::HEADING).Left("改装", area.X + 7, area.Center().Y - 5, 34);
        Pen(g, Ink::BODY).Price(building_->GetUpgradeCost(), area.Right() - 7, area.Center().Y - 5, area.Width - 50);
        GameView::AddTouch(g, GameView::ID_BUTTON, area.X, area.Y, area.Width, area.Height, VALUE);
        if (select_ == BUTTON_UPGRADE) DrawFinger(g, area.X - 4, area.Center().Y);
        // Points the guide at the button's area while the saved guide state is 1.
        if (S::TouchguideUpgrade == 1) touchGuide_ = TouchGuide::RightOf(area);
    }

    void DrawEffects(Graphics& g, const WindowInfo& window) const {
        constexpr int32_t PITCH = 18, PLUS = 11;  // a frame of the digits
        const Pen heading(g, Ink::HEADING);
        const int32_t width = window.Box.Width() / 2 - 8, top = window.Box.Top + 22;
        const int32_t left = window.Box.Left + 6, right = window.Box.Right - 6 - width;
        const auto draw_marks = [&](int32_t value, int32_t x, int32_t room, int32_t y) {
            // Marks stand 9 pixels apart and move closer when they would overrun the room. In a
            // room of 45, 3 marks keep 9, while 6 get 37 / 5 = 7. A single mark makes the divisor
            // 0, which is left to library::Div(); its pitch doesn't matter, as it stands at `x`.
            const int32_t count = std::abs(value), pitch = std::min(9, library::Div(room - 8, count - 1));
            for (int32_t i = 0; i < count; ++i) R::Com::Num18().Draw(g, x + i * pitch, y + 3, PLUS, -1);
        };
        heading.Center("住民への影響", left + width / 2, top - 14, width);
        for (int32_t status = 0; status < Character::STATUS_END; ++status) {
            const int32_t y = top + status * PITCH;
            g.DrawRect2(left, y, width, PITCH - 1, framework::Window::BorderColor());
            heading.Left(library::At(Character::STATUSNAMES, status), left + 5, y + 4, 34);
            // The model's list may be shorter than the list of statuses. The row is drawn all the
            // same, without marks.
            if (status < Count(model_.statusUp_))
                draw_marks(library::At(model_.statusUp_, status), left + 42, width - 45, y);
        }
        heading.Center("文化貢献度", right + width / 2, top - 14, width);
        // The ground has a fixed height of four rows, and each culture's id is its row, so ids
        // outside 0 to 3 would fall off it.
        g.FillRect(right, top, width, 4 * PITCH - 1, Rgb(128, 255, 128, 32));
        for (const Culture* const culture : Culture::data()) {
            const int32_t y = top + culture->id_ * PITCH;
            AppDraw::DrawIcon(g, right + 2, y + 1, culture->icon_);
            heading.Left(culture->name_, right + 20, y + 4, 32);
            if (culture->id_ < Count(model_.culture_))
                draw_marks(library::At(model_.culture_, culture->id_), right + 54, width - 55, y);
        }
        DrawKindAndPoints(g, window);
    }

    void DrawKindAndPoints(Graphics& g, const WindowInfo& window) const {
        const Pen heading(g, Ink::HEADING);
        const int32_t y = window.Footer.Y + 2, right = window.Box.Right - 5;
        // -1 stands for no type. Icons and names share the index, so both tables must keep the
        // same order.
        if (const auto type = static_cast<int32_t>(model_.facilityType_); type != -1) {
            AppDraw::DrawIcon(g, window.Box.Left + 1, y - 3, library::At(ChipModel::FACILITY_ICONS, type));
            heading.Left(LT("<0>系", library::At(ChipModel::FACILITY_NAMES, type)), window.Box.Left + 21, y, 60);
        }
        // A building answers with its own points, a bare model with those of its kind.
        const int32_t points = building_ ? building_->GetPoints() : model_.GetPoints();
        R::Com::Point().Draw(g, window.Center() + 8, y - 4, 0, -1);
        heading.Left("獲得ﾎﾟｲﾝﾄ", window.Center() + 25, y, 46);
        // The icon and the label stay even when there are no points; only the number is left out.
        if (points > 0) GUtil::DrawNumPoint(g, points, right, y - 1, anchor::RIGHT, false, 0.8f, 0.67f);
    }

    void DrawStreets(Graphics& g, const WindowInfo& window) const {
        const Rect& area = window.Area;
        const auto draw_line = [&](const Pen& pen, std::string_view name, std::string_view land,
                                   std::string_view charge, int32_t y) {
            pen.Left(name, area.X, y, area.Width - 98);
            pen.Right(land, area.Right() - 50, y, 46);
            pen.Right(charge, area.Right(), y, 46);
        };
        const Pen body(g, Ink::BODY);
        draw_line(Pen(g, Ink::HEADING), "名称", "地価", "商品価格", window.Header.Y + 2);
        // CountViews() gives a used building this view even without streets, so the empty case can
        // be reached.
        if (CountStreets() == 0) {
            body.Center("小路の指定はありません", area.Center().X, area.Center().Y - 5, area.Width);
            return;
        }
        // The first street of this view: a `scrollValue_` of 3 gives (3 - 2) * 6 = 6, the seventh.
        const int32_t first = (scrollValue_ - VIEW_STREETS) * STREETS_IN_VIEW;
        for (int32_t i = first; i < std::min(first + STREETS_IN_VIEW, CountStreets()); ++i) {
            const SpecialtyTownData& street = SpecialtyTownData::Get(library::At(building_->specialtyTowns_, i));
            // Rows are placed by `i - first`, so that each view starts at the top again.
            draw_line(body, street.name_, LT("<0>%ｱｯﾌﾟ", street.landBonus_), LT("<0>%ｱｯﾌﾟ", street.chargeBonus_),
                      area.Y - 3 + 16 * (i - first));
        }
        DrawHint(g, window, LT("<0>個の小路に指定されています", CountStreets()), Graphics::BLACK);
    }

    void DrawAffinities(Graphics& g, const WindowInfo& window) const {
        const Rect box = window.Box;
        const int32_t left = box.X + 44, right = box.Right() - 10;
        DrawModel(g, {left + 34, box.Y + 4, right - left - 68, 48});
        Pen(g, GAIN_INK).Left("男性", left + 2, box.Y + 42, 34);
        Pen(g, Graphics::RED).Right("女性", right - 3, box.Y + 42, 34);
        int32_t y = box.Y + 56;
        for (const auto& zones : CustomerZone::GENDER_SEPARATE_LIST) {
            // The first zone gives the age for the whole row, so the zones of a row must share it
            // and differ by gender.
            Pen(g, Ink::BODY)
                .Center(library::At(Character::AGENAMES, CustomerZone::Get(zones[0]).age_), box.X + 24, y, 34);
            for (int32_t gender = 0; gender < Count(zones); ++gender) {
                // Divides the width between `left` and `right` by the number of zones in this row.
                const auto column = framework::VfUtil::GetDivisionArea(left, right, -1, gender, Count(zones));
                g.DrawRect2(column.Left - 1, y - 2, column.Width(), 15, framework::Window::BorderColor());
                DrawAffinity(g, library::At(zones, gender), column.Left + 2, y);
            }
            y += 14;
        }
        DrawHint(g, window, "相性によって旅人の満足度がアップ");
    }

    // Two points make a token.
    void DrawAffinity(Graphics& g, int32_t zone, int32_t x, int32_t y) const {
        constexpr int32_t EMPTY = 0, LEFT_HALF = 2, RIGHT_HALF = 3;
        // A zone past the end of the model's list has no points and leaves its box empty.
        const int32_t points = zone < Count(model_.affinities_) ? library::At(model_.affinities_, zone) : 0;
        for (int32_t point = 0; point < std::min(points, ChipModel::AFFINITY_MAX); ++point) {
            // Integer division puts two points into one slot: points 0 and 1 at `x`, 2 and 3 at
            // `x` + 14.
            const int32_t slot = x + point / 2 * 14;
            // The empty token goes down with the first point of a pair and the halves are laid
            // over it. Five points thus make two full tokens and one half.
            if (point % 2 == 0) R::Com::Affinity().Draw(g, slot, y, EMPTY, -1);
            R::Com::Affinity().Draw(g, slot, y, point % 2 == 0 ? LEFT_HALF : RIGHT_HALF, -1);
        }
    }

    void DrawItems(Graphics& g, const WindowInfo& window, const std::vector<ItemData*>& items) const {
        constexpr int32_t ROWS = 6;
        const int32_t left = window.Area.X, right = window.Area.Right();
        const Pen heading(g, Ink::HEADING);
        heading.Left("使用アイテム", left + 20, window.Header.Y + 2, 100);
        heading.Right("回数", right, window.Header.Y + 2, 40);
        // A history to read, so the list has no cursor.
        DrawList(g, window, {.count = Count(items), .rows = ROWS, .cursor = false}, [&](int32_t row, int32_t y) {
            const ItemData& item = *library::At(items, row);
            const Pen pen(g);
            AppDraw::DrawIcon(g, left, y - 3, item);
            pen.Left(item.name_, left + 20, y, window.Area.Width - 60);
            // The number is kept by the model, so it covers its whole kind and not this building
            // alone.
            pen.Right(LT("<0>回", model_.GetItemUseNum(item)), right, y, 36);
        });
        DrawHint(g, window, "この施設に使用したアイテムの履歴");
    }

    // A reference, so the model must outlive the screen.
    ChipModel& model_;
    const framework::LiveRef<Building> building_;  // null: only the model is shown
    const int32_t modelFrame_;
    const Items items_;  // on a page of their own; null: there is none
};

}  // namespace

// Without a list of items there is no third page.
screens::ScreenPtr screens::MakeBuildInfo(MapChip& chip) { return MakeBuildInfo(chip, std::nullopt); }

screens::ScreenPtr screens::MakeBuildInfo(MapChip& chip, std::optional<std::vector<ItemData*>> items) {
    Building* const building = chip.Building();
    // The chip must have a model, but it needn't have a building. Without one, the chip's own
    // frame chooses the picture.
    return std::make_shared<BuildInfo>(library::Deref(chip.Model()), building,
                                       building ? building->frame_ : chip.Frame(), std::move(items));
}

screens::ScreenPtr screens::MakeModelInfo(ChipModel& model) {
    // The null building makes the whole screen a preview, in which a decision closes it.
    return std::make_shared<BuildInfo>(model, nullptr, AppDraw::MODEL_FRAME);
}

}  // namespace game
