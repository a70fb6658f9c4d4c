// The menu of the play screen. Most of its entries open their screen by themselves.
#include <algorithm>
#include <utility>

#include "game/data/chip_model.h"
#include "game/data/competition_data.h"
#include "game/data/gyoji_data.h"
#include "game/data/vehicle_data.h"
#include "game/forms/parts/game_pad.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/parts/menu_component.h"
#include "game/forms/parts/soft.h"
#include "game/forms/play/game_form.h"
#include "game/forms/screens/shared/screen.h"
#include "game/forms/screens/system/main_menu_board.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "library/app/canvas.h"
#include "library/app/forms/ui_component.h"
#include "library/app/touch/touch_option.h"
#include "library/io/config.h"

namespace game {

using library::Canvas;
using library::Config;
using library::DisplayModes;
using library::TouchOption;

namespace {

// Builds one of two menus when it opens, for a raid or for the town, and acts on what the player
// picks. OnUpdate takes up the shop, competition and retire entries and the soft keys; OnDraw
// places the menu anew on each call and, in town, draws the boards of main_menu_board around it.
// The entries are chosen once in OnInit, whereas drawing and soft labels ask IsInRaid again each
// time.
class MainMenu final : public Screen {
public:
    MainMenu() : Screen(TYPE_MAIN_MENU) {}

private:
    using Menu = MenuComponent;

    bool IsInRaid() const { return apdat_->frmGame_->state_ == GameForm::STATE_BATTLE; }

    void OnInit() override {
        // Manual display leaves the drawing to OnDraw, which needs the menu to come after the
        // culture box and before the work bars.
        menu_ = AddComponent(std::make_shared<Menu>("menu", Menu::Styles::Classic), DisplayModes::Manual);
        IsInRaid() ? AddRaidEntries() : AddTownEntries();
        // Both branches have added ID_SYSTEM by now, so these can go below it; in town they follow
        // ID_SAVE, which AddTownEntries put there first.
        for (const library::Id& id : {Menu::ID_CONFIG, Menu::ID_TUTORIAL, Menu::ID_RANKING, Menu::ID_EXIT}) {
            menu_->AddMenu(Menu::ID_SYSTEM, id);
        }
    }

    void AddRaidEntries() {
        const auto defends = [](const ChipModel* m) {
            return m->Check(ChipModel::FLAG_BATTLE) && m->IsBuildPossible();
        };
        menu_->AddMenu(Menu::ID_SUMMON);
        if (std::ranges::any_of(ChipModel::data(), defends)) menu_->AddMenu(Menu::ID_BUILD);
        menu_->AddMenu(Menu::ID_SYSTEM);
        // The entry is added in every mode; the flag passed with it is true only while the raid's
        // mode is Battle.
        menu_->AddMenu(Menu::ID_RETIRE, apdat_->frmGame_->raid_.mode_ == GameForm::BattleModes::Battle);
    }

    void AddTownEntries() {
        menu_->AddMenu(Menu::ID_BUILD);
        if (apdat_->Check(SaveData::FLAG_SHOP)) menu_->AddMenu(Menu::ID_SHOP);
        if (apdat_->Check(SaveData::FLAG_QUEST)) menu_->AddMenu(Menu::ID_TOWN_HALL);
        for (const library::Id& id : {Menu::ID_LABO, Menu::ID_ACTION, Menu::ID_INFO, Menu::ID_SYSTEM}) {
            menu_->AddMenu(id);
        }

        menu_->AddMenu(Menu::ID_ACTION, Menu::ID_RESIDENTS);
        menu_->AddMenu(Menu::ID_ACTION, Menu::ID_STOCK);
        if (apdat_->Check(SaveData::FLAG_COMPETITION)) {
            menu_->AddMenu(Menu::ID_ACTION, Menu::ID_COMPETITION,
                           HasRowIn<CompetitionData>(CompetitionData::STATE_FINDED) ||
                               HasRowIn<CompetitionData>(CompetitionData::STATE_READY));
        }
        if (apdat_->Check(SaveData::FLAG_COMBAT_TRAINING)) menu_->AddMenu(Menu::ID_ACTION, Menu::ID_COMBAT_TRAINING);

        for (const library::Id& id : {Menu::ID_HOTEL_INFO, Menu::ID_TRAVELLER_LIST, Menu::ID_FACILITY_LIST}) {
            menu_->AddMenu(Menu::ID_INFO, id);
        }
        if (HasRowIn<VehicleData>(VehicleData::STATE_FINDED)) menu_->AddMenu(Menu::ID_INFO, Menu::ID_VEHICLE);
        menu_->AddMenu(Menu::ID_INFO, Menu::ID_SPECIALTY);
        menu_->AddMenu(Menu::ID_INFO, Menu::ID_GYOJI, HasRowIn<GyojiData>(GyojiData::STATE_FINDED));

        menu_->AddMenu(Menu::ID_SYSTEM, Menu::ID_SAVE);
    }

    // The state must match exactly, so a caller that accepts two states asks twice. An empty table
    // gives false.
    template <class Row>
    static bool HasRowIn(int32_t state) {
        return std::ranges::any_of(Row::data(), [state](const Row* row) { return row->state_ == state; });
    }

    void OnUpdate() override {
        if (const Menu::MenuItem* const decided = menu_->DecidedItem()) {
            // Taken back before anything opens, so that one decision is acted on once. The item is
            // still read afterwards, so CancelDecide must leave it in place.
            menu_->CancelDecide();
            if (decided->Id == Menu::ID_SHOP) ReplaceWith(screens::MakeShop());
            if (decided->Id == Menu::ID_COMPETITION) ReplaceWith(screens::MakeCompetitionSelect());
            if (decided->Id == Menu::ID_RETIRE) AskToRetire();
        } else if (Soft::SAVE.IsPush()) {
            ReplaceWith(screens::MakeSave());
        } else if (Soft::SITE.IsPush()) {
            Canvas::OpenBrowser(Config::URL_SITE);
        }
    }

    // Only YES retires. NO leaves the menu open, and any other result closes it without retiring.
    void AskToRetire() {
        Push("リタイアしますか？", YES_NO, [this](VfFormBase& question) {
            if (question.result_ == YES) apdat_->frmGame_->Retire();
            if (question.result_ != NO) Pop();
        });
    }

    // Going back takes two steps when the focus is elsewhere: the first call finds false, sets it
    // to true and stays, and the second finds true and pops.
    void OnBack() override {
        if (std::exchange(menu_->Focused, true)) Pop();
    }

    void OnUpdateSoftLabel(SoftButton& softL, SoftButton& /*softR*/, SoftButton& softM) override {
        if (!menu_) return;
        if (!IsInRaid()) softL = Soft::SAVE;
        if (!HasSite()) return;
        if (!pad_->IsOverlapStyle()) {
            softM = Soft::SITE;
        } else if (menu_->IsExpand(Menu::ID_SYSTEM)) {
            // With overlapping pads the site is offered only while ID_SYSTEM is expanded, and in
            // town it then replaces the save label set above.
            softL = Soft::SITE;
        }
    }

    void OnDraw(Graphics& g) override {
        const ViewScope view(g);
        // The side with the sensor housing keeps 20 clear and the other 5: with the housing on the
        // left and a view 400 wide, the menu runs from 20 to 395 and is 375 wide.
        const int32_t left = GetSensorHousing() == library::Alignment::Left ? 20 : 5;
        const int32_t right = view_->GetGameWidth() - (GetSensorHousing() == library::Alignment::Right ? 20 : 5);
        menu_->SetPosition(left, pad_->IsOverlapStyle() ? 17 : 25, right - left, view_->GetGameHeight() - 65);
        GameView::AddTouch(GameView::ID_KEYCLICK, GameView::KEYID_SOFT2,
                           TouchOption::Create(TouchOption::FLAG_MIN_PRIORITY));  // beside it a tap goes back
        if (!IsInRaid()) DrawMenuBottomBar(g);
        const bool shows_town = !IsInRaid() && !menu_->IsExpand();
        if (shows_town) DrawCultureBox(g);
        menu_->Draw(g);
        // The bars are laid out from the entries' present rectangles, so they wait until the menu
        // has come to rest.
        if (shows_town && !menu_->IsMoving()) DrawWorkBars(g, *menu_);
    }

    std::shared_ptr<Menu> menu_;
};

}  // namespace

screens::ScreenPtr screens::MakeMainMenu() { return std::make_shared<MainMenu>(); }

}  // namespace game
