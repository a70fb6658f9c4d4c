/*
 * Opens the platform's language panel and carries out the answer that comes back. The first Update
 * starts the panel, later ones poll it, and when it has finished TakeResult acts on the answer and
 * the form pops. Uploads and downloads go on in an HttpForm pushed from there, while a change of
 * language ends in Apply. The callback and the download address are static, because the button is
 * drawn before any form exists and the address has to outlast the form that asked for it.
 */
#include "framework/service/language_form.h"

#include <utility>

#include "framework/core/forms/form_manager.h"
#include "framework/ui/view/vf_game_view.h"
#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/app/touch/touch_event.h"
#include "library/graphics/graphics.h"
#include "library/io/config.h"
#include "library/io/storage/storage.h"
#include "library/media/dedazive.h"
#include "library/native/velmo_plugin.h"
#include "library/online/client/velmo_base.h"
#include "library/online/service_settings.h"
#include "library/online/transport/http.h"
#include "library/types/jnumbers.h"

namespace framework {

using library::Graphics;
using library::Language;
using library::VelmoPlugin;

namespace {

// DrawButton registers the touch area under this value and OnTouchButton recognises it by the same
// one.
constexpr int32_t VALUE_BUTTON = 20160614;
constexpr int32_t PAD_BUTTON_LANGUAGE = 9;

// The pack that the player has fetched before, if it can still be read.
std::optional<Language::PackEntry> FindCustomPack() {
    const std::optional<std::string> location = Language::GetCustomLanguagePackLocation();
    try {
        const auto data = library::Storage::Read(library::Storage::MEDIA_DATAFOLDER, false, Language::CUSTOM_LANG_FILE);
        if (!location || !data) return std::nullopt;
        const Language::LanguagePackInfo info = Language::GetLanguagePackInfo(data);
        // Title "Foo" and author "Ann" give "Foo@Ann"; without an author there is no "@".
        return Language::PackEntry{info.Title.value_or("") + (info.Author ? "@" + *info.Author : ""), *location, ""};
    } catch (const library::Error&) { return std::nullopt; }
}

// The server only compares it with the one it has, so it must be the same in every build.
int32_t HashOfPack(const std::string& text) {
    // FNV-1a in 32 bits. The arithmetic is unsigned so that overflow wraps, and bytes are read as
    // unsigned char so that text beyond ASCII hashes alike whatever the sign of plain char. The
    // result may be negative: an empty text gives -2128831035.
    uint32_t hash = 2166136261;
    for (const unsigned char byte : text) hash = (hash ^ byte) * 16777619;
    return static_cast<int32_t>(hash);
}

void UploadPack(const std::string& file, const std::string& text) {
    library::VelmoBase& client = library::VelmoBase::GetInstance();
    const int32_t version = library::Config::APPLI_VERSION, hash = HashOfPack(text);
    // The check sends only the hash; the whole text follows only if the check returns true.
    if (client.ConnectLangPackCheck(file, version, hash)) client.ConnectLangPackSet(file, version, hash, text);
}

}  // namespace

bool LanguageForm::Update() {
    // exchange returns the old flag while setting it, so the panel is started in the first Update
    // only and polled from the second on.
    if (!std::exchange(start_, true)) {
        StartPanel();
    } else if (VelmoPlugin::IsLanguagePanelFinish()) {
        TakeResult();
        Pop();
    }
    return true;
}

void LanguageForm::StartPanel() {
    languages_ = Language::GetSystemLanguagePackFiles();
    if (const auto custom = FindCustomPack()) languages_.push_back(*custom);
    VelmoPlugin::Texts titles;
    int32_t current = 0;
    for (const auto& language : languages_) {
        // The size before push_back is the row this title is about to get. If no entry matches the
        // pack in use, row 0 stays selected.
        if (language.file == Language::GetLanguagePackFile()) current = static_cast<int32_t>(titles.size());
        titles.push_back(language.title);
    }
    // An address entered earlier in this run takes precedence over the stored one.
    if (langDownloadUrl_.empty()) langDownloadUrl_ = Language::GetCustomLanguagePackLocation().value_or("");
    // Only the full mode is reduced here; a form reopened after a failed download keeps its own
    // mode.
    if (mode_ == MODE_FULL && !Language::IsLanguageCreate()) mode_ = MODE_CHOOSE;
    VelmoPlugin::StartLanguagePanel(titles, current, langDownloadUrl_, mode_);
}

void LanguageForm::TakeResult() {
    const VelmoPlugin::OptionalTexts result = VelmoPlugin::GetLanguagePanelResult();
    // Without a first text there is no answer, and the language stays as it is.
    if (result.empty() || !result.front()) return;
    // Negative numbers are commands, from -3 for help to -1 for a download; 0 and above index
    // languages_, which must therefore keep the order of the titles given to the panel.
    const int32_t answer = library::JInteger::ParseInt(*result.front());
    const std::string text = result.size() > 1 ? result[1].value_or("") : "";
    if (answer == ANSWER_HELP) {
        library::Canvas::OpenBrowser(library::ServiceSettings::Get().portal + "language_pack_en.html");
    } else if (answer == ANSWER_TEMPLATE) {
        UploadTemplate(text == "ja");
    } else if (answer == ANSWER_DOWNLOAD) {
        langDownloadUrl_ = text;
        Download();
    } else if (const std::string& file = library::At(languages_, answer).file;
               file != Language::GetLanguagePackFile()) {
        // Reached only if the row differs from the pack in use, so choosing the same language
        // again does not run the callback.
        Apply(file, std::nullopt);
    }
}

void LanguageForm::Apply(const std::string& file, const std::optional<library::Bytes>& data) {
    // The callback runs only after the pack has been set successfully, so it can rebuild texts in
    // the new language.
    if (Language::SetLanguagePack(file, data, true) && callback_) callback_();
}

void LanguageForm::UploadTemplate(bool japanese) {
    // The template is made in the capture, on the calling thread; the worker only sends the
    // finished copy.
    const auto upload = [pack = Language::MakeLangPackTemplate(japanese, library::Config::APPLI_VERSION, true)](
                            HttpForm::ResultData& result) {
        // With a copy, "text.csv" is sent as "text(org).csv" and "text(cpy).csv"; without one it
        // keeps its name.
        const std::string stem = pack.file.substr(0, pack.file.rfind('.'));
        const bool has_copy = !pack.copyData.empty();
        // The assignment stores the name in Values for the result method and passes the same
        // string on to the upload.
        UploadPack(result.Values["orgFile"] = has_copy ? stem + "(org).csv" : pack.file, pack.orgData);
        if (has_copy) UploadPack(result.Values["copyFile"] = stem + "(cpy).csv", pack.copyData);
    };
    const auto form = std::make_shared<HttpForm>(upload, [](HttpForm::ResultData& result) {
        // Runs only after success, as ProcessError stays on. If no copy was sent, the lookup of
        // "copyFile" yields an empty string.
        library::VelmoBase::GetInstance().ConnectLangPackWeb(result.Values["orgFile"], result.Values["copyFile"]);
    });
    form->ShowError = showError_;
    Push(form);
}

void LanguageForm::Download() {
    // Shared by both lambdas: the worker fills it, and the result method reads it after the worker
    // has ended.
    const auto pack = std::make_shared<library::Bytes>();
    const auto fetch = [pack, url = langDownloadUrl_](HttpForm::ResultData&) {
        *pack = library::Http::Connect(url, std::nullopt, library::Reply::Raw).front();
    };
    // The language form may be gone by the time this runs, so showError_ is copied and only static
    // members are used otherwise.
    const auto form = std::make_shared<HttpForm>(fetch, [pack, show_error = showError_](HttpForm::ResultData& result) {
        if (result.Succeed) return Apply(langDownloadUrl_, *pack);
        const auto again = std::make_shared<LanguageForm>(show_error);
        again->mode_ = MODE_AFTER_FAILURE;
        FormManager::GetInstance().Push(again);
        show_error(result.Error);
    });
    // Otherwise a failure would only show the error, and the lambda above could not reopen the
    // panel.
    form->ProcessError = false;
    Push(form);
}

// --- The button ---------------------------------------------------------------------------------------------

void DrawHalfSizeButton(Graphics& g, library::Seb& picture, int32_t x, int32_t y, int32_t value) {
    const bool is_held = VfGameView::GetInstance().CheckTouch(VfGameView::ID_DLGSEL, value);
    const float scale = is_held ? 0.55F : 0.5F;
    is_held ? g.PushBlendMode(Graphics::BLEND_COLOR, 255, 255, 255, 128) : g.PushBlendMode();
    g.PushMatrix(library::Matrix::Scale(scale, scale));
    picture.Draw(g, static_cast<float>(x), static_cast<float>(y), 0, -1);
    g.PopMatrix();
    g.PopBlendMode();
    // Halved whether or not the button is held, so the touch area stays put while the picture
    // grows from 0.5 to 0.55.
    const library::Rect area = picture.GetBRect(0) / 2;
    VfGameView::AddTouch(g, VfGameView::ID_DLGSEL, x + area.X, y + area.Y, area.Width, area.Height, value);
}

void LanguageForm::DrawButton(Graphics& g, int32_t x, int32_t y, std::function<void()> callback) {
    if (!Language::IsLanguageSwitch()) return;
    // There is one callback for all buttons: the one drawn last decides what runs after a change.
    callback_ = std::move(callback);
    DrawHalfSizeButton(g, library::Dedazive::ButtonLanguage(), x, y, VALUE_BUTTON);
    // The scale ratio is a percentage: at 150, 40 units become 60 pixels.
    const auto pixels = [](int32_t units) {
        return library::ToInt(App().GetScaleRatio() * static_cast<float>(units) / 100);
    };
    GetCanvas().SetJoystickButtonDraw(PAD_BUTTON_LANGUAGE, pixels(x + 10), pixels(y - 10), -1, 100);

    static bool has_warned = false;
    // The exchange stands last, so the flag is set only when the toast is really shown, and then
    // once per run.
    if (!library::Config::DEBUG || Graphics::IsAutoTextLayout() || std::exchange(has_warned, true)) return;
    library::VelmoPlugin::ShowToast(
        "自動テキストレイアウトが無効になっています。\n"
        "Graphics.SetAutoTextLayout() を使って有効にする事を推奨します。",
        0);
}

void LanguageForm::DrawButton(Graphics& g, std::function<void()> callback, int32_t anchor) {
    constexpr int32_t MARGIN = 20;
    // Middle is tested before end, and neither means the near edge. For a length of 240 the
    // results are 120, 220 and 20.
    const auto place = [anchor](int32_t length, int32_t middle, int32_t end) {
        return anchor & middle ? length / 2 : anchor & end ? length - MARGIN : MARGIN;
    };
    const VfGameView& view = VfGameView::GetInstance();
    DrawButton(g, place(view.GetGameWidth(), Graphics::ANCHOR_CENTER, Graphics::ANCHOR_RIGHT),
               place(view.GetGameHeight(), Graphics::ANCHOR_MIDDLE, Graphics::ANCHOR_BOTTOM), std::move(callback));
}

bool LanguageForm::OnTouchButton(const library::TouchEvent& event, ErrorMethod showError) {
    if (!event.component || event.component->id != VfGameView::ID_DLGSEL || event.component->value != VALUE_BUTTON) {
        return true;
    }
    // Only the release opens the form, but the button's other events are claimed as well, so they
    // do not reach what lies below.
    if (event.type == library::TouchEvent::TYPE_UP)
        FormManager::GetInstance().Push(std::make_shared<LanguageForm>(showError));
    return false;
}

}  // namespace framework
