#include "framework/core/boot/velmo_engine.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <string>
#include <utility>

#include "framework/core/data/data_manager.h"
#include "framework/core/forms/form_manager.h"
#include "framework/core/vf_app_data.h"
#include "framework/core/save/vf_save_manager.h"
#include "framework/script/script_engine.h"
#include "framework/service/vf_velmo_service.h"
#include "framework/ui/view/surface_manager.h"
#include "framework/ui/vf_fukidashi.h"
#include "framework/ui/vf_common_control.h"
#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/app/dialog.h"
#include "library/app/input/joystick.h"
#include "library/graphics/graphics.h"
#include "library/io/storage/asset_reader.h"
#include "library/io/config.h"
#include "library/io/codecs/encrypter.h"
#include "library/io/exceptions.h"
#include "library/io/log.h"
#include "library/io/storage/player_prefs.h"
#include "library/io/storage/record_store.h"
#include "library/io/storage/storage.h"
#include "library/language/language.h"
#include "library/media/sound_player.h"
#include "library/types/text/encodings.h"
#include "library/types/scope_exit.h"
#include "library/types/text.h"

namespace framework {

using library::Config;
using library::IApplication;
using library::PlayerPrefs;
using library::Storage;

namespace {

constexpr int32_t SERVICE_VERSION = 100;

std::unique_ptr<VelmoEngine> the_engine;

// Hexadecimal numbers with commas between them, the lowest byte of each first. One that is none stops the start.
library::Bytes ParseKey(std::string_view text) {
    library::Bytes key;
    for (std::size_t begin = 0; begin <= text.size();) {
        const std::size_t comma = std::min(text.find(',', begin), text.size());
        const std::string_view word = library::TrimWhiteSpace(text.substr(begin, comma - begin));
        uint32_t number = 0;
        const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number, 16);
        if (error != std::errc() || end != word.data() + word.size()) {
            throw library::FormatError("encrypt_key.inf: " + std::string(word));
        }
        for (int shift = 0; shift < 32; shift += 8) key.push_back(static_cast<uint8_t>(number >> shift));
        begin = comma + 1;
    }
    return key;
}

// Only an installation that must encipher its saves has the file.
void ReadEncryptionKey() {
    constexpr std::string_view FILE = "encrypt_key.inf";
    if (!Storage::Exists(Storage::MEDIA_RESOURCE, FILE)) return;
    const library::Bytes file = Storage::Read(Storage::MEDIA_RESOURCE, false, FILE).value_or(library::Bytes());
    const std::string text = library::DecodeText(library::WithoutByteOrderMark(file), library::Encoding::Utf8);
    library::Encrypter::SetEncryptionKey(std::make_shared<const library::Bytes>(ParseKey(text)));
}

void OpenRecordStore() {
    try {
        if (!library::RecordStore::Setup()) library::RecordStore::CreateRecordStore();
    } catch (const std::exception& error) { library::Log::Info("RecordStore", error); }
}

}  // namespace

VelmoEngine& VelmoEngine::GetInstance() {
    if (!the_engine) the_engine.reset(new VelmoEngine);
    return *the_engine;
}

void VelmoEngine::Release() { the_engine.reset(); }

IApplication& VelmoEngine::App() { return IApplication::GetCurrentApp(); }

library::SoundPlayer& VelmoEngine::Sound() { return library::SoundPlayer::GetInstance(); }

// --- Start --------------------------------------------------------------------------------------------------

// The mark of the last start is still there when that start never came to its end. The player may have chosen a
// rotation that this device cannot show.
void VelmoEngine::Awake() {
    if (PlayerPrefs::IsFileSystem()) return;
    if (PlayerPrefs::GetInt(PREF_STARTUP) == 1) {
        PlayerPrefs::DeleteKey(SurfaceManager::PREF_AUTO_ROTATION);
        PlayerPrefs::DeleteKey(PREF_STARTUP);
        PlayerPrefs::Save();
    }
    PlayerPrefs::SetInt(PREF_STARTUP, 1);
    PlayerPrefs::Save();
}

void VelmoEngine::Init() {
    DataManager::Init();
    saveManager_ = Types::SaveManager.Create();
    VfVelmoService::GetInstance();
    App().SetCommonControl(Types::CommonControl.Create());
    VfFukidashi::GetInstance();
    library::Canvas::GetInstance().SetJoystickKeyCode(0, 0);
    library::Joystick::AutoDisplayAssign = true;
    initialized_ = true;
    if (!VfAppData::GetInstance()) apdat_ = Types::AppData.Create();
    VfAppData::GetInstance()->Init();
    if (startReserved_) {
        startInitialized_ = false;
        Start(startBootForm_);
    }
}

void VelmoEngine::StartInitialize() {
    Config::FRAMEWORK = true;
    Config::ASIA_FONT_SCALE = true;
    library::Canvas& canvas = library::Canvas::GetInstance();
    canvas.SetBackground(library::Graphics::BLACK);
    OpenRecordStore();
    Storage::Setup(Storage::ACCESS_PLATFORM, Storage::SHARE_APPLICATION, "velmoworks/" + Config::APPLI_NAME);
    ReadEncryptionKey();
    library::AssetReader::SetSecurity(true);
    SurfaceManager::Setup();
    canvas.SetKeyRepeatInterval(10);
    canvas.SetKeyDoubleInterval(4);
    startInitialized_ = true;
}

void VelmoEngine::Start(std::shared_ptr<VfFormBase> boot) {
    startBootForm_ = std::move(boot);
    startReserved_ = !initialized_;
    if (startReserved_ || startingNow_) return;
    startingNow_ = true;
    const library::ScopeExit end([this] { startingNow_ = false; });
    if (!startInitialized_) StartInitialize();
    CopyInitialSaves();
    LoadSystemSave();
    library::Language::LoadTranslateTable();
    VfVelmoService& service = VfVelmoService::GetInstance();
    if (service.Enable) {
        service.Init(SERVICE_VERSION, VfVelmoService::DefaultDevHost, VfVelmoService::DefaultPubHost, {},
                     VfVelmoService::DefaultNetworkLevel);
    }
    if (Config::NEXA_EDITOR) Config::ADMOB_ENABLE = false;
    if (Config::TOUCH_EFFECT_FPS < 1) Config::TOUCH_EFFECT_FPS = 20;
    library::Graphics::SetAutoTextLayout(true);
    if (!loadError_) ShowBootForm();
    if (PlayerPrefs::IsFileSystem()) return;
    PlayerPrefs::DeleteKey(PREF_STARTUP);
    PlayerPrefs::Save();
}

// A package may bring the first records with it, without a gap in their numbers. Records that are there stay.
void VelmoEngine::CopyInitialSaves() {
    constexpr int MOST = 10;  // further names are no record's
    for (int i = 0; i < MOST; ++i) {
        const std::string record = "000" + std::to_string(i), asset = "save/" + record + ".dat";
        if (!library::AssetReader::Exist(asset)) return;
        if (Storage::Exists(Storage::MEDIA_RECORDSTORE, record)) continue;
        Storage::Write(Storage::MEDIA_RECORDSTORE, false, record, library::AssetReader::GetData(asset).value());
    }
}

void VelmoEngine::LoadSystemSave() {
    loadError_ = nullptr;
    try {
        Load_system();
    } catch (const std::exception& error) {
        if (library::IsDeviceFailure(error)) throw;  // nothing is damaged, so nothing is to be deleted
        library::Log::Info("LoadSystem", error);
        loadError_ = std::current_exception();
    }
}

void VelmoEngine::Load_system() {
    VfSaveManager& saves = library::Deref(saveManager_);
    if (saves.ExistsSystem()) {
        saves.LoadSystem();
    } else {
        saves.NewSystem();
    }
}

void VelmoEngine::ShowBootForm() {
    bootForm_ = startBootForm_;
    if (!bootForm_) return;
    bootForm_->SetBootForm(true);
    FormManager::GetInstance().ChangeCurrentForm(bootForm_);
}

// Without this question a damaged record would end every start.
void VelmoEngine::DoLoadError() {
    IApplication::TerminateCheckEnable = false;
    FormManager::GetInstance().RemoveAllForms();
    library::Dialog dialog(library::Dialog::DIALOG_YESNO, "エラー");
    dialog.SetText("破損したセーブデータを削除して<br>ゲームを開始しますか？");
    dialog.Show([this](int32_t button) {
        IApplication::TerminateCheckEnable = true;
        if (button != library::Dialog::BUTTON_YES) {
            App().Gameover();
            return;
        }
        loadError_ = nullptr;
        saveManager_->ReplaceSystem();
        ShowBootForm();
    });
}

// --- Later --------------------------------------------------------------------------------------------------

void VelmoEngine::Reboot() { FormManager::GetInstance().ChangeCurrentForm(bootForm_); }

void VelmoEngine::NewGame() { ScriptEngine::NewGame(); }

TypeWrapper<VfFormBase>& VelmoEngine::GetFormType(FormStyles style) {
    static std::array<TypeWrapper<VfFormBase>, 7> types;
    return library::At(types, static_cast<int32_t>(style));
}

}  // namespace framework
