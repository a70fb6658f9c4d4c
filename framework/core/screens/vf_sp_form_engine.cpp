#include "framework/core/screens/vf_sp_form_engine.h"

#include <algorithm>
#include <functional>
#include <utility>

#include "framework/core/types.h"
#include "framework/core/boot/velmo_engine.h"
#include "framework/core/forms/vf_form_base.h"
#include "framework/service/main_panel.h"
#include "framework/service/vf_velmo_service.h"
#include "framework/ui/macro.h"
#include "framework/ui/r.h"
#include "framework/ui/view/vf_game_view.h"
#include "framework/ui/window.h"
#include "library/app/canvas.h"
#include "library/app/dialog.h"
#include "library/graphics/graphics.h"
#include "library/io/config.h"
#include "library/io/exceptions.h"
#include "library/io/system/jthread.h"
#include "library/io/log.h"
#include "library/io/storage/player_prefs.h"
#include "library/io/storage/record_store.h"
#include "library/language/language.h"
#include "library/types/class_name.h"
#include "library/types/geometry/dir.h"
#include "library/types/errors.h"
#include "library/types/text.h"

namespace framework {

using library::Bytes;
using library::Canvas;
using library::Config;
using library::Dialog;
using library::Graphics;
using library::Language;
using library::PlayerPrefs;
using library::Rect;
using Platforms = Config::Platforms;

namespace {

constexpr int32_t SUPPORT_ROWS = 2, ROW_HEIGHT = 29;

void Tell(
    const std::string& title, const std::string& text, const std::function<void()>& read = [] {}) {
    Dialog dialog(Dialog::DIALOG_INFO, title);
    dialog.SetText(text);
    dialog.Show([read](int32_t) { read(); });
}

void Ask(const std::string& title, const std::string& text, std::function<void(bool yes)> answered) {
    Dialog dialog(Dialog::DIALOG_YESNO, title);
    dialog.SetText(text);
    dialog.Show([answered = std::move(answered)](int32_t button) { answered(button == Dialog::BUTTON_YES); });
}

bool IsStorePlatform() {  // its maker asks for no confirmation
    return Config::Platform() == Platforms::NSwitch || Config::IsPS4() || Config::Platform() == Platforms::iOS;
}

struct ErrorTexts {
    std::string name, text;
};

ErrorTexts Describe(const std::exception_ptr& error) {
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& failure) { return {library::ClassName(typeid(failure)), failure.what()}; }
}

const char* WhyNotStored(const std::exception& error) {
    if (dynamic_cast<const library::NoSpaceError*>(&error)) return "空き容量が足りません。";
    return library::IsDeviceFailure(error) ? "データを保存できません。" : "データが壊れています。";
}

}  // namespace

void VfSpFormEngine::Show(const std::exception_ptr& error) {
    const std::shared_ptr<VfSpFormEngine> engine = Types::FormEngine::Sp.Create();
    engine->error_ = error;
    engine->ShowForm(FormStyles::Dialog);
}

void VfSpFormEngine::PostInit() {
    dataSize_ = 0;
    try {
        const auto store = library::RecordStore::OpenRecordStore(0);
        for (int32_t record = 0, count = store->GetNumRecords(); record < count; ++record) {
            dataSize_ += std::max(store->GetRecordSize(record), 0);
        }
    } catch (const library::Error& error) {  // perhaps the very one that the player has come to report
        library::Log::Info("VfSpFormEngine", error);
    }
    SetThread(std::make_shared<ThreadController>(*this));
}

void VfSpFormEngine::ThreadStart(const ModeSetting& mode, ThreadArgs args) {
    progress_ = std::make_shared<library::Progress>();
    Thread()->Start(mode, std::move(args));
}

// --- What the player does -----------------------------------------------------------------------------------

bool VfSpFormEngine::PreUpdate() {
    Canvas& canvas = Canvas::GetInstance();
    if (!error_ && (canvas.CheckKeyRepeat(Canvas::KEY_UP) || canvas.CheckKeyRepeat(Canvas::KEY_DOWN))) {
        select_ = SUPPORT_ROWS - 1 - select_;
    }
    if (canvas.CheckKeyPulse(Canvas::KEY_SELECT)) {
        Choose();
    } else if (VfSoftLabel::MODORU) {
        Form()->Pop();
        if (error_) VelmoEngine::App().Terminate();
    }
    return true;
}

void VfSpFormEngine::Choose() {
    const auto self = std::static_pointer_cast<VfSpFormEngine>(shared_from_this());
    if (select_ == 0 && error_ && Config::Platform() == Platforms::NSwitch) {
        Tell("エラー情報", Describe(error_).text);
    } else if (select_ == 0 && (error_ || IsStorePlatform())) {
        ThreadStart(THMODE_SEND);
    } else if (select_ == 0) {
        Ask("確認", "お問合せデータを送信します\n個人情報は送信されません", [self](bool yes) {
            if (yes) self->ThreadStart(THMODE_SEND);
        });
    } else if (!Config::DEBUG || Config::PTW) {
        AskForCode(recvId_);
    } else if (IsStorePlatform() || Config::Platform() == Platforms::x86) {
        AskForCode("save");
    } else {
        Ask("※デバッグ※", "'save.bin'をダウンロードしますか？", [self](bool yes) {
            if (yes) self->ThreadStart(THMODE_RECV, {std::string()});
            if (!yes && !Config::GUI_DIALOG) self->AskForCode(self->recvId_);
        });
    }
}

void VfSpFormEngine::AskForCode(const std::string& text) {
    constexpr int32_t MAX_LENGTH = 12;
    const auto panel =
        std::make_shared<MainPanel>(Language::LT("サポート専用\nお問合せｺｰﾄﾞを入力して下さい"), text, MAX_LENGTH,
                                    MainPanel::InputMode::Alpha, Language::LT("お問合せｺｰﾄﾞ"));
    panel->Show([self = std::static_pointer_cast<VfSpFormEngine>(shared_from_this())](const MainPanel::Result& code) {
        if (!code || code->empty()) return;
        const bool is_developers = *code == "save" && !Config::DEBUG && !IsStorePlatform();
        self->recvId_ = is_developers ? "sava" : *code;
        self->ThreadStart(THMODE_RECV, {self->recvId_});
    });
}

library::TouchValue VfSpFormEngine::GetTouchValue(int32_t type, int32_t /*index*/) {
    return type == VfGameView::VALUE_SELECT ? select_ : 0;
}

bool VfSpFormEngine::SetTouchValue(int32_t type, int32_t value) {
    if (type != VfGameView::VALUE_SELECT) return false;
    select_ = std::clamp(value, 0, SUPPORT_ROWS - 1);
    return true;
}

FormEngine::SoftLabels VfSpFormEngine::GetSoftLabels() { return {VfSoftLabel::NONE, VfSoftLabel::MODORU}; }

// --- The transfer -------------------------------------------------------------------------------------------

std::any VfSpFormEngine::OnThreadExecute(const ModeSetting& mode, const ThreadArgs& args) {
    VfVelmoService& service = VfVelmoService::GetInstance();
    std::any result;
    if (mode == THMODE_SEND) {
        const Bytes saves = SendSave();
        const auto [name, information] = Macro::Run([this] {
            std::string text = GetInfomation();
            const std::string crash = PlayerPrefs::GetString(VelmoEngine::PREF_ERROR);
            if (!crash.empty()) text += (text.empty() ? "error=" : "\nerror=") + crash;
            return std::pair(GetName(), text);
        });
        service.SpOut(*progress_, saves, name, information, error_);
        Macro::Run([] {
            PlayerPrefs::DeleteKey(VelmoEngine::PREF_ERROR);
            PlayerPrefs::Save();
        });
    } else if (mode == THMODE_RECV) {
        result = service.SpIn(*progress_, std::any_cast<std::string>(library::At(args, 0)));
    } else {
        progress_->SetValue(100);
        service.SpDelete(std::any_cast<std::string>(library::At(args, 0)));
    }
    library::JThread::Sleep(100);
    return result;
}

void VfSpFormEngine::OnThreadSuccess(const ModeSetting& mode, const ThreadArgs& args, const std::any& result) {
    if (mode == THMODE_SEND) {
        Tell("完了", "送信を完了しました。\nご協力ありがとうございます。\nサポートへのご連絡も\nお願い致します。");
    } else if (mode == THMODE_RECV) {
        if (StoreReceived(std::any_cast<const Bytes&>(result))) ThreadStart(THMODE_DELETE, args);
    } else {
        Tell("完了", "受信完了しました。", [self = std::static_pointer_cast<VfSpFormEngine>(shared_from_this())] {
            self->Form()->Pop();
            self->OnReceived();
        });
    }
}

// False: the player has been told why not.
bool VfSpFormEngine::StoreReceived(const Bytes& data) {
    constexpr std::size_t SHORTEST = 7;
    if (data.empty()) {
        Tell("失敗", "ファイルが見つかりません。");
        return false;
    }
    try {
        if (data.size() < SHORTEST || !std::string(data.begin(), data.end()).starts_with("save")) {
            throw library::FormatError("support save");
        }
        RecvData(data);
    } catch (const std::exception& error) {
        if (Config::DEBUG) library::Log::Info("StoreReceived", error);
        Tell("失敗", WhyNotStored(error));
        return false;
    }
    return true;
}

bool VfSpFormEngine::OnThreadFailure(const ModeSetting& mode, const ThreadArgs& args, const std::exception_ptr& error) {
    library::Log::Info("VfSpFormEngine: " + Describe(error).text);
    const auto self = std::static_pointer_cast<VfSpFormEngine>(shared_from_this());
    Ask("確認", "エラーが発生しました\nリトライしますか？", [self, mode, args](bool yes) {
        if (yes) self->ThreadStart(mode, args);
    });
    return true;
}

// --- What the player sees -----------------------------------------------------------------------------------

void VfSpFormEngine::PostDraw(Graphics& g) {
    constexpr float MIDDLE = 120;
    const WindowInfo window = Window::Draw2(g, "セーブデータの送信", {.taller = -85, .header = WindowShape::NARROW});
    if (ThreadState() == ThreadController::States::Running) return DrawProgress(g, window.Box);
    connectFrame_ = 0;

    const std::string size = std::to_string((dataSize_ + 1023) / 1024) + "k";
    const char* const report = Config::Platform() == Platforms::NSwitch ? "エラー情報を表示" : "エラー情報を送信";
    DrawRow(g, 0, window.Area, Language::LT(error_ ? report : "全てのデータを送信"));
    g.DrawString(size, static_cast<float>(window.Area.Right()), static_cast<float>(window.Area.Y),
                 Graphics::ANCHOR_RIGHT, Window::TextColor());
    DrawRow(g, 1, window.Area, error_ ? Describe(error_).name : Language::LT("お問合せコードを入力"));
    const Rect box = window.Box;
    g.FillRect(static_cast<float>(box.X + 1), static_cast<float>(window.Area.Y + ROW_HEIGHT - 9),
               static_cast<float>(box.Width - 2), 1, library::Graphics::GetColorOfRGB(206, 187, 153));
    g.DrawString(Language::LT("送る内容を選んでください"), MIDDLE, static_cast<float>(window.Footer.Y),
                 Graphics::ANCHOR_CENTER, Graphics::GetColorOfRGB(60, 100, 200));
}

void VfSpFormEngine::DrawRow(Graphics& g, int32_t row, const Rect& area, const std::string& text) {
    constexpr int32_t FINGER_TIP = 5;  // it would cover the first letter
    const int32_t x = area.X, y = area.Y + row * ROW_HEIGHT;
    const auto left = static_cast<float>(x), top = static_cast<float>(y);
    const bool is_selected = row == select_;
    if (is_selected) g.FillRect(left - 1, top - 2, static_cast<float>(area.Width + 2), 16, Window::SelectBackColor());
    g.DrawString(text, left, top, Graphics::ANCHOR_DEFAULT, Window::TextColor());
    if (is_selected) R::Component::DrawFinger(g, x - FINGER_TIP, y + 6, library::Dir::RIGHT);
    if (IsChoice(row)) {
        VfGameView::AddTouch(g, VfGameView::ID_DLGSEL, x - 1, y - 2, area.Width + 2, 16,
                             VfGameView::VALUE_SELECT | row);
    }
}

void VfSpFormEngine::DrawProgress(Graphics& g, const Rect& box) {
    constexpr uint32_t INK = 0xFF1E1E1E;
    constexpr float MIDDLE = 105, BLOCK = 28;
    const std::string& text = Language::LT(Thread()->Mode() == THMODE_SEND ? "データの送信中" : "データの受信中");
    const int32_t dots = connectFrame_++ / 4 % 4;
    const float y = static_cast<float>(box.Y) + (static_cast<float>(box.Height) - BLOCK) / 2;
    const float half = static_cast<float>(g.StringWidth(text)) / 2;
    g.DrawString(text + std::string(static_cast<std::size_t>(dots), '.'), MIDDLE - half, y, Graphics::ANCHOR_DEFAULT,
                 INK);
    g.DrawString(std::to_string(progress_->Value()) + "%", MIDDLE + half + 19, y, Graphics::ANCHOR_DEFAULT, INK);
    g.DrawString(Language::LT("電源キーを押さないでください。"), 120, y + 16, Graphics::ANCHOR_CENTER, INK);
}

}  // namespace framework
