// What can be seen, and what came of it.
#include <array>

#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/app/screens/controller_form.h"
#include "library/app/dialog.h"
#include "library/app/screens/dialog_form.h"
#include "library/app/forms/form_manager_base.h"
#include "library/app/screens/gameover_form.h"
#include "library/app/screens/library_form_base.h"
#include "library/app/screens/review_form.h"
#include "library/app/screens/social_form.h"
#include "library/app/screens/splash_form.h"
#include "library/app/screens/trophy_management_form.h"
#include "library/graphics/graphics.h"
#include "library/io/system/jthread.h"
#include "library/language/language.h"
#include "library/native/fep_panel.h"
#include "library/native/trophy.h"
#include "examples/showroom/palette.h"
#include "examples/stage/stage.h"

namespace stage {

namespace {

using library::Canvas;
using library::Dialog;
using library::DialogForm;
using library::Graphics;
using library::Language;
using showroom::GOLD_PALE;
using showroom::INK;
using showroom::PAPER;
using showroom::TILE_DARK;
using showroom::VERMILION;
using showroom::WHITE;

std::string note = "選んでください";

void Push(std::shared_ptr<library::FormBase> form) { library::FormManagerBase::GetInstance().Push(std::move(form)); }

void Ask(int32_t type, std::string_view text, std::string_view labels, bool vertical) {
    const auto form = std::make_shared<DialogForm>(type, "都の相談", text, labels, vertical);
    form->SetOnFinish([](int32_t result) { Note("答え " + std::to_string(result)); });
    Push(form);
}

class NamePanel : public library::FepPanel {
public:
    NamePanel() {
        labels = {"都の名前", "決定", "やめる"};
        textBox = {"平安京", InputMode::Kana, 16};
    }
    void OnButton(PanelButton button) override {
        Note(button == PanelButton::First ? "名前 " + textBox.text : "名前はそのまま");
    }
};

// Takes three seconds to begin, on a worker, and then brings the menu back.
class SlowForm : public library::FormBase {
public:
    SlowForm() : FormBase(2) {}
    const char* ClassName() const override { return "SlowForm"; }
    bool Init() override {
        library::JThread::Sleep(3000);
        return true;
    }
    bool Update() override {
        Note("読み込みました");
        return library::FormManagerBase::GetInstance().ChangeCurrentForm(MakeMenu());
    }
    void Draw(Graphics& /*g*/) override {}
};

void AskLanguage(std::vector<std::string> languages) {
    const int32_t present = Language::English() ? 1 : 0;
    library::IApplication::GetCurrentApp().StartLanguageSelectForm(std::move(languages), present, "");
}

// After the list of languages has closed.
void TakeLanguage() {
    const auto results = library::IApplication::GetCurrentApp().TakeLanguageSelectResults();
    if (!results[0]) return;
    Note("言語 " + *results[0]);
    if (*results[0] == "0") Language::SetLanguagePack(std::string(Language::VELMO_JAPANESE), std::nullopt, false);
    if (*results[0] == "1") Language::SetLanguagePack(std::string(Language::VELMO_ENGLISH), std::nullopt, false);
}

constexpr std::array<Act, 16> ACTS = {{
    {"質問", [] { Ask(4, "橋を架けますか？<br>費用は三百貫です。", "", false); }},
    {"縦の質問",
     [] {
         Ask(7, "次の祭りの日に、どの催しを開くか決めてください。都の人々が楽しみに待っています。",
             "蹴鞠の会,歌合わせ,相撲の節会", true);
     }},
    {"長いお知らせ",
     [] {
         std::string text = "村からの便り";
         for (int i = 1; i < 14; ++i) text += "<br>" + std::to_string(i) + "番目の村は豊作でした。";
         Ask(0, text, "", false);
     }},
    {"名前", [] { std::make_shared<NamePanel>()->Start(); }},
    {"部品と仕事", [] { Push(MakeTown()); }},
    {"カーソル",
     [] {
         Canvas& canvas = Canvas::GetInstance();
         while (!canvas.IsScreenCursor()) canvas.ChangeControllerType();
         Push(std::make_shared<library::ControllerForm>());
     }},
    {"レビュー", [] { Push(std::make_shared<library::ReviewForm>(426, 240)); }},
    {"準備中", [] { Push(std::make_shared<library::SplashForm>()); }},
    {"ゲームセンター", [] { Push(std::make_shared<library::SocialForm>()); }},
    {"実績",
     [] {
         std::vector<std::string> ids;
         for (int i = 0; i < 20; ++i) ids.push_back("TOWN_" + std::to_string(i * i));
         library::Trophy::StartAchievementSystem(ids);
         Push(std::make_shared<library::TrophyManagementForm>());
     }},
    {"端末の質問",
     [] {
         Dialog dialog(Dialog::DIALOG_YESNO, "確認");
         dialog.SetText("ゲームを終了します");
         Note("答え " + std::to_string(dialog.ShowSelection()));
     }},
    {"再起動", [] { Push(std::make_shared<library::GameoverForm>()); }},
    {"文章", [] { Push(MakeTexts()); }},
    {"言語",
     [] {
         AskLanguage({"日本語", "English"});
     }},
    {"多くの言語",
     [] {
         AskLanguage({"日本語", "English", "中文(简体)", "中文(繁體)", "한국어", "ไทย", "हिंदी", "Français", "Deutsch",
                      "Italiano", "Español", "Português", "Русский"});
     }},
    {"読み込み", [] { library::FormManagerBase::GetInstance().ChangeCurrentForm(std::make_shared<SlowForm>(), true); }},
}};

class MenuForm : public library::LibraryFormBase {
public:
    MenuForm() : LibraryFormBase(1) {}
    const char* ClassName() const override { return "MenuForm"; }

    bool Update() override {
        LibraryFormBase::Update();
        TakeLanguage();
        SelectByKeys(Canvas::KEY_UP, Canvas::KEY_DOWN, static_cast<int32_t>(ACTS.size()));
        if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) library::At(ACTS, select_).play();
        return true;
    }

    void Draw(Graphics& g) override {
        constexpr int32_t TOP = 24, ROW = 28, WIDTH = 120;
        g.FillRect(0, 0, 1000, 1000, TILE_DARK);
        g.DrawString(note, 10, 6, Graphics::ANCHOR_DEFAULT, GOLD_PALE);
        for (int32_t i = 0; i < static_cast<int32_t>(ACTS.size()); ++i) {
            const int32_t x = 10 + i % 3 * (WIDTH + 10), y = TOP + i / 3 * ROW;
            const auto left = static_cast<float>(x), top = static_cast<float>(y);
            g.FillRect(left, top, WIDTH, ROW - 6, i == select_ ? VERMILION : PAPER);
            g.DrawString(library::At(ACTS, i).title, left + WIDTH / 2, top + 5,
                         Graphics::ANCHOR_CENTER | Graphics::ANCHOR_TOP, i == select_ ? WHITE : INK);
            AddTouch(ID_DLGCMD, x, y, WIDTH, ROW - 6, VALUE_SELECT + i);
        }
    }
};

}  // namespace

void Note(std::string text) { note = std::move(text); }

std::shared_ptr<library::FormBase> MakeMenu() { return std::make_shared<MenuForm>(); }

}  // namespace stage
