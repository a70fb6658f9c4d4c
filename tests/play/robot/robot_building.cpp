// What the robot builds, and how it puts it there.
#include <algorithm>

#include "framework/world/world_component.h"
#include "game/data/build_category.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/item_data.h"
#include "game/data/job_data.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/play/game_form.h"
#include "game/forms/screens/sub_form.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/state/town.h"
#include "game/town/buildings/building.h"
#include "game/town/map/game_map.h"
#include "tests/play/robot/robot.h"

namespace robot {

using game::ChipModel;
using game::GameForm;
using game::GameView;
using game::RunningGame;
using game::ScreenType;
using library::Location;

namespace {

constexpr int64_t ROAD_MONEY = 100;
constexpr int64_t WEALTH = 100000;  // from here on it builds for the exams rather than for the purse

int32_t CountBuilt(int32_t modelId) { return RunningGame::Map().BuildingsOf(modelId).size(); }

bool IsOnOffer(const ChipModel& model) {
    if (model.id_ == ChipModel::ID_IMMIGRANT) return true;
    return model.IsBuildPossible() && !(model.Check(ChipModel::FLAG_UNIQUE) && model.stocks_.empty());
}

int32_t CountWorkers(int32_t workshopId) {
    return static_cast<int32_t>(
        std::ranges::count_if(RunningGame::App().GetResidentsList(), [&](const game::Character* chara) {
            return chara->GetJob() && std::ranges::count(chara->GetJob()->workshops_, workshopId) > 0;
        }));
}

// How many of a model a good town of this size has.
int32_t GetWantedCount(const ChipModel& model) {
    const int32_t people = RunningGame::App().GetResidentsNum();
    const bool is_rich = game::S::Money > WEALTH;
    switch (model.id_) {
    case ChipModel::ID_IMMIGRANT: return 1;
    case ChipModel::ID_FARM:
    case ChipModel::ID_FIELD: {
        const int32_t other = model.id_ == ChipModel::ID_FARM ? ChipModel::ID_FIELD : ChipModel::ID_FARM;
        return (CountWorkers(model.id_) + 1) / 2 - CountBuilt(other);
    }
    case ChipModel::ID_YASHIKI: return 1 + CountWorkers(model.id_) / 8;
    case ChipModel::ID_INN1: return 1 + people / 25;
    case ChipModel::ID_ARCHER:
    case ChipModel::ID_LIGHT: return 1 + people / 8;
    case ChipModel::ID_KIDO:
    case ChipModel::ID_BRIDGE: return 0;
    default: break;
    }
    if (!model.Check(ChipModel::FLAG_BUILDING) || model.Check(ChipModel::FLAG_AMULET | ChipModel::FLAG_GATE)) return 0;
    if (model.Check(ChipModel::FLAG_GARDEN)) return people / (is_rich ? 4 : 6);
    if (model.Check(ChipModel::FLAG_UNIQUE)) return CountBuilt(model.id_) + model.GetStockNum();
    return is_rich && model.Check(ChipModel::FLAG_VISIT) && model.GetBuildPrice() > WEALTH / 20 ? 2 : 1;
}

// Homes and the hall before all else, ornaments last, and otherwise the cheapest.
int64_t GetUrgency(const ChipModel* model) {
    if (model->id_ == ChipModel::ID_IMMIGRANT || model->id_ == ChipModel::ID_TOWN_HALL) return -1;
    return model->GetBuildPrice() * (model->Check(ChipModel::FLAG_GARDEN) ? 12 : 1);
}

}  // namespace

void Robot::BuildWhatIsNeeded() {
    std::vector<ChipModel*> wanted = ChipModel::Select([&](const ChipModel& model) {
        const bool is_whim = temper_ == Temper::Careless && model.Check(ChipModel::FLAG_VISIT) && Chance(20);
        return IsOnOffer(model) && (is_whim || CountBuilt(model.id_) < GetWantedCount(model));
    });
    std::ranges::stable_sort(wanted, {}, GetUrgency);
    lacks_room_ = false;
    saving_for_ = 0;
    for (ChipModel* model : wanted) {
        if (!CanSpend(model->GetBuildPrice() + ROAD_MONEY)) {
            saving_for_ = model->GetBuildPrice();
            return;
        }
        const auto whim = [&](const Location&) {
            return temper_ == Temper::Careless ? static_cast<int32_t>(whims_() % 40) : 0;
        };
        std::optional<Site> site = plan_->FindSite(*model, whim);
        lacks_room_ |= !site;
        if (!site) continue;
        if (temper_ == Temper::Careful || Chance(70)) Pave(site->road);
        return Build(*model, *site);
    }
}

void Robot::BuildGate() {
    ChipModel& gate = RunningGame::App().town_->GetGateModel();
    if (!RunningGame::App().Check(game::SaveData::FLAG_BUILD_GATE) || RunningGame::Map().GetGates().size() > 1) return;
    if (!IsOnOffer(gate) || !CanSpend(2 * gate.GetBuildPrice())) return;
    if (const std::optional<Site> site = plan_->FindGateSite(gate)) Build(gate, *site);
}

void Robot::TakeFromBuildMenu(std::string_view name, int32_t tab) {
    OpenMenu({"建築"}, ScreenType::TYPE_BUILD);
    hands_.Wait(4);
    hands_.Tap(game::BuildCategory::Get(tab).name_);
    hands_.Choose(name);
    for (int32_t i = 0; !RunningGame::IsPlayOnTop(); ++i) {
        if (i == 200 || game::SubForm::IsOnTop(ScreenType::TYPE_BUILD))
            hands_.Fail("was not given " + std::string(name));
        ReadAway();
    }
}

// The cursor has a button for it, unless the keys are in use.
void Robot::Confirm() {
    while (!RunningGame::IsPlayOnTop()) ReadAway();
    if (!GameView::GetInstance().GetComponent(GameView::ID_BUILDCMD, GameForm::BUILDCMD_OK) || Chance(50))
        hands_.Decide();
    else hands_.TapButton(GameView::ID_BUILDCMD, GameForm::BUILDCMD_OK);
}

void Robot::Build(ChipModel& model, const Site& site) {
    const bool is_plot = model.id_ == ChipModel::ID_IMMIGRANT;
    TakeFromBuildMenu(is_plot ? "住民募集" : model.name_, is_plot ? 0 : model.buildCategory_);
    const GameForm& play = RunningGame::Play();
    if (play.buildModel_ != &model) hands_.Fail("holds something else than " + model.name_);
    for (int32_t turns = 0; play.buildFrame_ != site.frame && turns < library::Dir::END; ++turns) hands_.Tap("回転");
    hands_.PointAt(site.anchor);
    const int32_t before = CountBuilt(model.id_);
    Confirm();
    if (CountBuilt(model.id_) == before) hands_.Fail("could not build " + model.name_);
}

// A straight piece at a time.
void Robot::Pave(const std::vector<Location>& cells) {
    if (cells.empty()) return;
    const ChipModel& road = ChipModel::Get(RunningGame::App().GetRoadModelId());
    TakeFromBuildMenu(road.name_, road.buildCategory_);
    for (auto first = cells.begin(); first != cells.end();) {
        const auto end = std::find_if(
            first, cells.end(), [&](const Location& cell) { return cell.Xi != first->Xi && cell.Yi != first->Yi; });
        for (const Location& corner : {*first, *(end - 1)}) {
            hands_.PointAt(corner);
            Confirm();
        }
        first = end;
    }
    BackToTown();
}

void Robot::OpenLand() {
    const game::LandArea* area = plan_->FindLandToOpen();
    bool has_ticket = game::ItemData::LandTicket().GetStock() > 0;
    for (const std::vector<game::LandArea>& row : RunningGame::Map().areaMap_) {
        for (const game::LandArea& other : row) {
            if (other.developNow_) return;
            if (GameForm::IsInterrupted(other)) area = &other, has_ticket = true;
        }
    }
    if (!area || !has_ticket || !RunningGame::App().Check(game::SaveData::FLAG_DEVELOP)) return;
    if (area->occurEnemy_) pauses_["land"] = game::HotelTime::Time() + 3 * game::GameCalender::TIME_MONTH;

    constexpr int32_t DEVELOP_CELL = 2;  // it has no name
    OpenMenu({"建築"}, ScreenType::TYPE_BUILD);
    hands_.Wait(4);
    hands_.Tap(game::BuildCategory::Get(0).name_);
    hands_.TapButton(GameView::ID_SLIST, GameView::VALUE_SELECT | DEVELOP_CELL);
    if (!RunningGame::IsPlayOnTop()) hands_.Decide();
    hands_.WaitFor([] { return RunningGame::Play().state_ == GameForm::STATE_DEVELOP; }, "the land to choose");
    hands_.PointAt({area->mapXi_ + 1, area->mapYi_ + 1});
    Confirm();
    Agree();
}

void Robot::PickTips() {
    for (const game::Building* building : RunningGame::Map().AllBuildings()) {
        if (building->CheckTip()) return hands_.TapPlace(library::Point(building->GetFukidashiPosition()));
    }
}

}  // namespace robot
