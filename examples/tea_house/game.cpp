#include "examples/tea_house/game.h"

#include "framework/core/data/data_fields.h"
#include "framework/core/data/data_manager.h"
#include "framework/core/forms/form_manager.h"
#include "framework/core/types.h"
#include "framework/core/boot/velmo_engine.h"
#include "framework/core/screens/vf_boot_form_engine.h"
#include "framework/core/boot/vf_main.h"
#include "framework/script/script_engine.h"
#include "framework/ui/view/vf_game_view.h"
#include "library/app/application_manager.h"
#include "library/app/application_program.h"
#include "library/app/touch/touch_event.h"
#include "library/graphics/graphics.h"
#include "library/io/storage/asset_reader.h"
#include "library/io/system/jthread.h"
#include "examples/tea_house/evening.h"
#include "examples/tea_house/tea_house.h"

namespace tea_house {

using framework::FormManager;
using framework::VfGameView;
using library::Graphics;
using library::TouchEvent;

namespace {

constexpr uint32_t GAME_PAPER = 0xFFF2E8D2, INK = 0xFF3A2A20, WOOD = 0xFF6B4630, RED = 0xFFB03A2E;
constexpr int32_t ROW = 44, LEFT = 16, TOP = 60;

void FillView(Graphics& g, uint32_t colour) {
    const VfGameView& view = VfGameView::GetInstance();
    g.FillRect(0, 0, static_cast<float>(view.GetGameWidth()), static_cast<float>(view.GetGameHeight()), colour);
}

void DrawBowl(Graphics& g, float x, float y, const Tea& tea) {
    g.FillRect(x + 2, y - 2, 28, 3, 0xFF000000U | static_cast<uint32_t>(tea.colour_));
    if (const auto bowl = AppData::GetInstance().bowls_->GetImage(0)) g.DrawImage(bowl.get(), x, y);
}

bool IsClick(const TouchEvent& event, int32_t id) {
    return event.type == TouchEvent::TYPE_CLICK && event.component && event.component->id == id;
}

}  // namespace

const framework::DataFormat& Tea::GetFormat() {
    static const framework::DataFormat format{DATA_FIELDS(Tea, price_, colour_), "teas.txt"};
    return format;
}

void AppData::Init() { framework::VelmoEngine::GetInstance().Start(std::make_shared<BootForm>()); }

// --- Boot ---------------------------------------------------------------------------------------------------

bool BootForm::Init() {
    auto& engine = GetEngine<framework::VfBootFormEngine>();
    const auto load_tables = [](const std::string& name) {
        framework::DataManager::LoadAllData(library::AssetReader::GetData(name).value());
    };
    const auto sweep = [](const std::string&) { library::JThread::Sleep(50); };
    engine.AddLoading(load_tables, "xls.dat", 0);
    engine.AddLoading(AppData::GetInstance().bowls_, "bowls", 0);
    for (int i = 0; i < 6; ++i) engine.AddLoading(sweep, "floor", 0);
    engine.SetOnLoadComplete([] { FormManager::GetInstance().ChangeCurrentForm(std::make_shared<MenuForm>()); });
    return true;
}

void BootForm::Draw(Graphics& g) {
    const VfGameView& view = VfGameView::GetInstance();
    const auto middle = static_cast<float>(view.GetGameWidth() / 2), height = static_cast<float>(view.GetGameHeight());
    const int32_t progress = GetEngine<framework::VfBootFormEngine>().LoadingProgress();
    FillView(g, WOOD);
    g.PushFont(20);
    g.DrawString("茶屋", middle, height / 2 - 20, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_BOTTOM, GAME_PAPER);
    g.PopFont();
    g.FillRect(middle - 81, height / 2 - 1, 162, 10, GAME_PAPER);
    g.FillRect(middle - 80, height / 2, 160, 8, WOOD);
    g.FillRect(middle - 80, height / 2, 1.6f * static_cast<float>(progress), 8, RED);
    g.DrawString(std::to_string(progress) + "%", middle, height / 2 + 14, Graphics::ANCHOR_CENTER, GAME_PAPER);
}

// --- Menu ---------------------------------------------------------------------------------------------------

void MenuForm::Draw(Graphics& g) {
    FillView(g, GAME_PAPER);
    g.PushFont(16);
    g.DrawString("お品書き", LEFT, 16, Graphics::ANCHOR_DEFAULT, INK);
    g.PopFont();
    int32_t y = TOP;
    for (const Tea* const tea : Tea::data()) {
        const auto row = static_cast<float>(y);
        DrawBowl(g, LEFT, row + 8, *tea);
        g.DrawString(tea->name_, LEFT + 44, row + 12, Graphics::ANCHOR_DEFAULT, INK);
        g.DrawString(std::to_string(tea->price_) + "文", 224, row + 12, Graphics::ANCHOR_RIGHT, INK);
        g.FillRect(LEFT, row + ROW - 4, 208, 1, WOOD);
        VfGameView::AddTouch(g, ID_TEA, LEFT, y, 208, ROW, tea->id_);
        y += ROW;
    }
    VfGameView::AddTouch(g, ID_EVENING, LEFT, y, 208, 30, 0);
    g.DrawString("お勘定 " + std::to_string(AppData::GetInstance().sum_) + "文", 224, static_cast<float>(y + 8),
                 Graphics::ANCHOR_RIGHT, RED);
}

bool MenuForm::OnTouchEvent(const TouchEvent& event) {
    if (IsClick(event, ID_EVENING)) return !Push(std::make_shared<EveningForm>());
    if (!IsClick(event, ID_TEA)) return true;
    const auto order = std::make_shared<OrderForm>(*Tea::FromId(event.component->value));
    Push(order, [](VfFormBase& form) { AppData::GetInstance().sum_ += form.result_; });
    return false;
}

// --- Order --------------------------------------------------------------------------------------------------

bool OrderForm::Init() {
    ChangeState(STATE_BOIL);
    SetThread(std::make_shared<framework::ThreadController>(*this));
    Thread()->Start(BOIL, {80});
    return true;
}

std::any OrderForm::OnThreadExecute(const framework::ModeSetting& /*mode*/, const ThreadArgs& args) {
    library::JThread::Sleep(500);
    return std::any_cast<int>(args[0]) + 5;
}

void OrderForm::OnThreadSuccess(const framework::ModeSetting&, const ThreadArgs&, const std::any& result) {
    degrees_ = std::any_cast<int>(result);
    ChangeState(STATE_SERVE);
}

bool OrderForm::OnThreadFailure(const framework::ModeSetting&, const ThreadArgs&, const std::exception_ptr&) {
    return false;
}

void OrderForm::Draw(Graphics& g) {
    g.FillRect(20, 60, 200, 120, WOOD);
    g.FillRect(22, 62, 196, 116, GAME_PAPER);
    const bool is_served = state_ == STATE_SERVE;
    const std::string text = is_served ? tea_.name_ + "、" + std::to_string(degrees_) + "度です" : "湯を沸かしています";
    g.DrawString(text, 120, 78, Graphics::ANCHOR_CENTER, INK);
    if (!is_served) return;
    DrawBowl(g, 104, 106, tea_);
    g.FillRect(80, 142, 80, 22, RED);
    g.DrawString("いただく", 120, 147, Graphics::ANCHOR_CENTER, GAME_PAPER);
    VfGameView::AddTouch(g, ID_DRINK, 80, 142, 80, 22, 0);
}

bool OrderForm::OnTouchEvent(const TouchEvent& event) { return !IsClick(event, ID_DRINK) || !Pop(tea_.price_); }

// --- The program --------------------------------------------------------------------------------------------

void Register() {
    framework::InitFramework();
    framework::Types::AppData.Set<AppData>();
    framework::Types::SaveManager.Set<SaveManager>();
    framework::ScriptEngine::SetFormulaEngine(EveningFormula::instance());
    framework::DataManager::SetTables<Tea>();
    static bool is_known = false;
    if (std::exchange(is_known, true)) return;
    SaveData::RegisterSlots();
    for (const int32_t id : {MenuForm::ID_TEA, MenuForm::ID_EVENING, OrderForm::ID_DRINK, EveningForm::ID_TELL,
                             EveningForm::ID_SAVE, EveningForm::ID_LOAD}) {
        VfGameView::RegistTouchComponent(id, 0, 0, 0, 0, false, true);
    }
    library::ApplicationModule module;
    module.name = "tea_house";
    module.create = [] { return std::make_unique<framework::VfMain>(); };
    module.config = {{"PID", 1},       {"APPLI_NAME", "tea_house"}, {"APPLI_TITLE", "茶屋"}, {"APPLI_VERSION", 102},
                     {"DEBUG", false}, {"SHOW_FPS", false},         {"LOWDEPTH_TEST", true}};
    library::ApplicationManager::Regist(std::move(module));
}

int Run(const engine::Options& options) {
    Register();
    library::ApplicationProgram program([] { return std::make_unique<framework::VfMain>(); });
    return engine::Run(program, options);
}

}  // namespace tea_house
