#include "tests/support/careless_hand.h"

#include <algorithm>
#include <array>
#include <functional>
#include <map>

#include "game/battle/battle_info.h"
#include "game/data/category_data.h"
#include "game/data/chip_model.h"
#include "game/data/item_data.h"
#include "game/forms/parts/game_pad.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/play/game_form.h"
#include "game/forms/screens/openers.h"
#include "game/forms/screens/sub_form.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/town/buildings/building.h"
#include "game/town/map/game_map.h"
#include "framework/world/world_component.h"

namespace game {

namespace {

constexpr int64_t CHEAP = 400;       // mon: less may go at once
constexpr int32_t DEAR_GIFT = 1000;  // what it gives to somebody is not lost altogether

struct Holding {
    int64_t count = 0, price = 0;
    bool is_cheap = false;  // as what goes without a question
};

struct Worth {
    std::map<std::string, Holding> holdings;
    int64_t money = 0, running_costs = 0;
};

int64_t CountRunningCosts() {
    int64_t sum = 0;
    const auto& booked =
        library::At(library::At(RunningGame::App().recordReports_, AppData::REPORTTERM_YEAR), AppData::REPORTTYPE_OUT);
    for (int32_t kind = 0; kind < AppData::REPORT_END; ++kind) {
        if (kind != AppData::REPORT_FACILITY && kind != AppData::REPORT_SHOP) sum += library::At(booked, kind);
    }
    return sum;
}

int64_t GetPriceOfLevels(const ChipModel& model, int32_t level) {
    int64_t sum = 0;
    while (--level > 0) sum += model.GetUpgradeCost(level);
    return sum;
}

int64_t GetKitPrice(const ChipModel& model) {
    for (const ItemData* const item : ItemData::data()) {
        if (item->category_ == CategoryData::ID_BUILD && item->relativeModel_ == &model) return item->salePriceInit_;
    }
    return 0;
}

Worth Appraise() {
    Worth worth{.holdings = {}, .money = S::Money, .running_costs = CountRunningCosts()};
    const GameMap& map = RunningGame::Map();
    map.ForEachChip(map.Lot.Range(), [&](const MapChip& chip) {
        if (!chip.Check(ChipModel::FLAG_ROAD)) return;
        Holding& road = worth.holdings[chip.Model()->name_];
        road = {road.count + 1, chip.Model()->GetBuildPrice(), true};
    });
    for (ChipModel* const model : ChipModel::data()) {
        if (model->Check(ChipModel::FLAG_HOUSE | ChipModel::FLAG_AMULET)) continue;  // of the residents; for one raid
        const std::vector<Building*> standing = map.BuildingsOf(model->id_).Copy();
        const std::string name = model->name_ + " " + std::to_string(model->id_);  // a kit may have its name
        if (model->Check(ChipModel::FLAG_BUILDING)) {
            const bool is_plant = model->Check(ChipModel::FLAG_GARDEN | ChipModel::FLAG_LOWEST);
            worth.holdings[name] = {std::ssize(standing), model->GetBuildPrice(), is_plant};
        }
        // The first kit of a model makes it known, and those of some give a building each.
        const int64_t pieces = model->Check(ChipModel::FLAG_UNIQUE) ? std::ssize(standing) + model->GetStockNum() : 0;
        const bool is_known = model->state_ != ChipModel::STATE_UNFINDED;
        worth.holdings["kit of " + name] = {pieces + is_known, GetKitPrice(*model)};
        int64_t levels = 0;
        for (const Building* const b : standing) levels += GetPriceOfLevels(*model, b->level_ + b->IsUpgrading());
        for (const ChipModel::Stock& stock : model->stocks_) levels += GetPriceOfLevels(*model, stock.Level);
        worth.holdings["levels of " + name] = {levels, 1};
    }
    for (const ItemData* const item : ItemData::data()) {
        if (item->id_ <= ItemData::ID_POINT) continue;
        // Tablets, letters, spirit cards and amulets are used up for what has no price: land, residents, spirits, a raid.
        const bool is_kept = item->category_ == CategoryData::ID_ITEM && item->GetPrice() >= DEAR_GIFT;
        worth.holdings[item->name_] = {item->stock_, item->GetPrice(), !is_kept};
    }
    return worth;
}

// Empty: nothing dear has gone. Prices are those of before, as what was bought is dearer now.
std::string FindLoss(const Worth& before, const Worth& after) {
    const int64_t booked = after.running_costs - before.running_costs;
    int64_t change =
        after.money - before.money + (booked < 0 ? after.running_costs : booked);  // a new year may have begun
    std::string gone;
    for (const auto& [name, now] : after.holdings) {
        const auto then = before.holdings.find(name);
        const Holding held = then == before.holdings.end() ? Holding{0, now.price, now.is_cheap} : then->second;
        const int64_t gained = now.count - held.count;
        if (gained < 0 && !held.is_cheap) gone += " " + name;
        if (gained > 0 || !held.is_cheap) change += gained * held.price;
    }
    return change > -CHEAP ? "" : std::to_string(-change) + " mon:" + gone;
}

// To a fight that may close the Hall. Those for new land come by themselves.
bool HasChallenged() {
    const auto& raid = RunningGame::App().battleInfo_;
    return raid && raid->quest_;
}

}  // namespace

void CarelessHand::Play(int32_t steps) {
    for (int32_t i = 0; i < steps && !game_.Host().host.quit_requested; ++i) {
        if (!S::Current() || !RunningGame::App().frmGame_) return;  // it has left the town
        if (RunningGame::IsPlayOnTop()) {
            if (RunningGame::Play().state_ == GameForm::STATE_MAIN && Draw(2) == 0) Begin();
            else if (Draw(20) == 0) RunningGame::Play().ChangeBack();
        }
        const bool is_about_to_quit = game_.Shows("ゲームを終了") || game_.Shows("終了すると最後の");
        Watch(is_about_to_quit ? "key escape" : ChooseStep());
    }
}

void CarelessHand::Watch(const std::string& step) {
    library::FormBase* const top = RunningGame::Top();
    const bool asks = SubForm::IsOnTop(SubForm::TYPE_DIALOG) && game_.Shows(Macro::LT("いいえ"));
    if (!asks) question_.reset();
    else if (question_.get() != top)
        question_ = std::static_pointer_cast<SubForm>(top->shared_from_this()), has_moved_ = false;

    steps_.push_back(step);
    const Worth before = Appraise();
    const bool had_challenged = HasChallenged();
    game_.Do(step);
    if (game_.Host().host.quit_requested || !S::Current() || !RunningGame::App().frmGame_) return;
    const bool is_meant = question_ && question_->result_ == MyFormBase::YES && (has_moved_ || step[0] != 'k');
    has_moved_ |= step != "key return" && step != "key space";
    const std::string loss = is_meant                             ? ""
                             : !had_challenged && HasChallenged() ? "the peace"
                                                                  : FindLoss(before, Appraise());
    if (loss.empty()) return;
    std::string way;
    for (std::size_t i = steps_.size() - std::min<std::size_t>(steps_.size(), 12); i < steps_.size(); ++i)
        way += (way.empty() ? "" : ", ") + steps_[i];
    losses_.push_back(loss + " (" + way + ")");
}

void CarelessHand::Begin() {
    GameForm& play = RunningGame::Play();
    const std::vector<Building*> buildings = RunningGame::Map().AllBuildings().Copy();
    Building* const building =
        buildings.empty() ? nullptr : buildings[static_cast<std::size_t>(Draw(std::ssize(buildings)))];
    if (building && Draw(4) > 0) RunningGame::App().World().SetCursor(building->GetCenter());
    const std::vector<ChipModel*> models = ChipModel::Select([](const ChipModel& m) { return m.IsBuildPossible(); });
    const std::array<std::pair<const char*, std::function<void()>>, 11> begun = {{
        {"Remove", [&] { play.DestructMode(); }},
        {"Move", [&] { play.command_.replaceRangeMode_ = false, play.ReplaceMode(nullptr); }},
        {"Move an area", [&] { play.command_.replaceRangeMode_ = true, play.ReplaceMode(nullptr); }},
        {"Build", [&] { play.BuildMode(models[static_cast<std::size_t>(Draw(std::ssize(models)))], -1); }},
        {"Training", [&] { game_.Open(screens::MakeCombatTraining()); }},
        {"Requests", [&] { game_.Open(screens::MakeQuestList()); }},
        {"Hall", [&] { game_.Open(screens::MakeTownHall()); }},
        {"Upgrades", [&] { game_.Open(screens::MakeUpgradeList()); }},
        {"Items",
         [&] {
             if (auto items = screens::MakeItemList()) game_.Open(items);
         }},
        {"Residents", [&] { game_.Open(screens::MakeResidentsList()); }},
        {"Building",
         [&] {
             if (building && building->Check(ChipModel::FLAG_SELECT)) play.SelectChip(*building->Mapchip());
         }},
    }};
    const auto& [name, begin] = begun[static_cast<std::size_t>(Draw(begun.size()))];
    steps_.push_back(name);
    begin();
    game_.Frames(5);
}

std::string CarelessHand::ChooseStep() {
    constexpr std::array KEYS = {"return", "return", "return", "return", "return", "return", "space",
                                 "escape", "up",     "down",   "left",   "right",  "tab",    "lshift",
                                 "rshift", "1",      "2",      "3",      "c",      "r"};
    const auto point = [this] {
        const int32_t x = Draw(game_.Host().host.screen->Width());
        return std::to_string(x) + " " + std::to_string(Draw(game_.Host().host.screen->Height()));
    };
    switch (Draw(8)) {
    case 0: return "tap " + point();
    case 1: {
        const std::string from = point();
        return "drag " + from + " " + point() + " 4";
    }
    case 2: return "wait 10";
    case 3:
    case 4: return TapSomewhere();
    default: return "key " + std::string(KEYS[static_cast<std::size_t>(Draw(KEYS.size()))]);
    }
}

// On something that can be pressed.
std::string CarelessHand::TapSomewhere() {
    const bool on_keys = Draw(6) == 0;
    const library::SurfaceBase& surface = on_keys ? static_cast<library::SurfaceBase&>(GamePad::GetInstance())
                                                  : static_cast<library::SurfaceBase&>(GameView::GetInstance());
    const auto& areas = surface.GetComponents();
    if (areas.empty()) return "wait 1";
    const library::TouchComponent& area = *areas[static_cast<std::size_t>(Draw(std::ssize(areas)))];
    const auto [x, y] = surface.LocalTouchToScreen(area.x + area.width / 2, area.y + area.height / 2);
    return "tap " + std::to_string(std::max(x, 0)) + " " + std::to_string(std::max(y, 0));
}

}  // namespace game
