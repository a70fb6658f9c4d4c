#include "examples/tea_house/evening.h"

#include <array>

#include "framework/script/script_engine.h"
#include "framework/ui/view/vf_game_view.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/stream_util.h"
#include "library/app/touch/touch_event.h"
#include "library/graphics/graphics.h"
#include "library/io/log.h"
#include "library/types/errors.h"
#include "examples/tea_house/game.h"

namespace tea_house {

using framework::ScriptEngine;
using framework::VfGameView;
using library::Graphics;

namespace {

constexpr uint32_t NIGHT = 0xFF26304A, PAPER = 0xFFF2E8D2, LAMP = 0xFFE8B04A;
constexpr const char* TALE =
    "[語る]むかし、都に狐がいた\n"
    "[間]40\n"
    "[語る]狐は茶を飲んで帰った\n"
    "[お代]50";

struct Button {
    int32_t id;
    const char* text;
};
constexpr std::array<Button, 3> BUTTONS = {
    {{EveningForm::ID_TELL, "語る"}, {EveningForm::ID_SAVE, "記す"}, {EveningForm::ID_LOAD, "続き"}}};

}  // namespace

// --- Saves --------------------------------------------------------------------------------------------------

void SaveData::RegisterSlots() {
    SAVEI_SUM = Int(0);
    SAVEI_NIGHT = Int(0);
    SAVES_TALE = String("");
    SAVEB_LEDGER = Binary();
    SystemData::SYSSAVEI_NIGHTS = SystemData::Int(0);
    for (int32_t slot = 1; slot < SLOTS; ++slot) SystemData::Int(0);
}

void SaveManager::OnInitGame() {
    ledger_.clear();
    AppData::GetInstance().sum_ = 0;
}

void SaveManager::OnLoadGame() {
    AppData::GetInstance().sum_ = Save().ints()[SaveData::SAVEI_SUM];
    ledger_ = library::Deref(Save().bins()[SaveData::SAVEB_LEDGER]);
}

void SaveManager::OnPreSaveGame() { Save().ints()[SaveData::SAVEI_SUM] = AppData::GetInstance().sum_; }

library::Bytes SaveManager::OnPackSummary(int32_t /*slot*/) {
    library::ByteArrayOutputStream stream;
    library::StreamUtil::WriteInt(stream, Save().ints()[SaveData::SAVEI_NIGHT]);
    return std::move(stream).ToByteArray();
}

void SaveManager::OnPostSaveGame(int32_t slot, const library::Bytes& summary) {
    library::ByteArrayInputStream stream(summary);
    System().ints()[SystemData::SYSSAVEI_NIGHTS + slot] = library::StreamUtil::ReadInt(stream);
}

std::optional<library::Bytes> SaveManager::OnPack(int32_t id) {
    if (id == SaveData::SAVEB_LEDGER) return ledger_;
    return std::nullopt;
}

// --- The tale -----------------------------------------------------------------------------------------------

EveningFormula::EveningFormula() {
    AddProperty(TELL, "語る", "s", nullptr);
    AddProperty(PAUSE, "間", "i", nullptr);
    AddProperty(PAY, "お代", "i", nullptr);
}

void EveningFormula::CallProperty(int32_t id, Values value, framework::FormulaArgs* args) {
    switch (id) {
    case TELL:
        SaveManager::GetInstance().Save().strs()[SaveData::SAVES_TALE] = value[0].ToString();
        library::Log::Info(value[0].ToString());
        break;
    case PAUSE: ScriptEngine::Controller::Pause(value[0].ToInt()); break;
    case PAY: AppData::GetInstance().sum_ += value[0].ToInt(); break;
    default: FormulaFront::CallProperty(id, value, args);
    }
}

// --- The evening --------------------------------------------------------------------------------------------

bool EveningForm::Init() {
    SaveManager& saves = SaveManager::GetInstance();
    if (!saves.save()) saves.NewGame(0, {});
    return true;
}

bool EveningForm::Update() {
    ScriptEngine::Update();
    return true;
}

void EveningForm::Tell() { ScriptEngine::Execute(TALE); }

void EveningForm::Draw(Graphics& g) {
    const VfGameView& view = VfGameView::GetInstance();
    const int32_t width = view.GetGameWidth();
    const auto middle = static_cast<float>(width / 2);
    g.FillRect(0, 0, static_cast<float>(width), static_cast<float>(view.GetGameHeight()), NIGHT);
    g.FillRect(middle - 14, 30, 28, 34, LAMP);
    if (auto* const save = SaveManager::GetInstance().save()) {
        g.DrawString(save->strs()[SaveData::SAVES_TALE].Value(), middle, 90, Graphics::ANCHOR_CENTER, PAPER);
    }
    g.DrawString("お代 " + std::to_string(AppData::GetInstance().sum_) + "文", middle, 120, Graphics::ANCHOR_CENTER,
                 LAMP);
    g.DrawString(note_, middle, 140, Graphics::ANCHOR_CENTER, LAMP);
    int32_t x = width / 2 - 100;
    for (const Button& button : BUTTONS) {
        g.FillRect(static_cast<float>(x), 170, 60, 24, PAPER);
        g.DrawString(button.text, static_cast<float>(x + 30), 176, Graphics::ANCHOR_CENTER, NIGHT);
        VfGameView::AddTouch(g, button.id, x, 170, 60, 24, 0);
        x += 70;
    }
}

bool EveningForm::OnTouchEvent(const library::TouchEvent& event) {
    if (event.type != library::TouchEvent::TYPE_CLICK || !event.component) return true;
    try {
        switch (event.component->id) {
        case ID_TELL: Tell(); break;
        case ID_SAVE:
            SaveManager::GetInstance().SaveGame(false);
            note_ = "記しました";
            break;
        case ID_LOAD:
            SaveManager::GetInstance().LoadGame(0);
            note_ = "続きです";
            break;
        default: return true;
        }
    } catch (const std::exception& error) {
        library::Log::Info("EveningForm", error);
        note_ = "できませんでした";
    }
    return false;
}

}  // namespace tea_house
