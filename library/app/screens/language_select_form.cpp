/*
 * Lets the user pick a language and, for developers, writes translation tables or loads one from a
 * spreadsheet. Each Update first deals with a dialog that was shown, then acts by state_, which
 * leads from the languages to the sheets and on to the download. ChangeState sets the labels for
 * each state, and the drawing code follows the same state_, select_, sheetSelect_ and download_.
 * The screen ends through Close, which leaves the chosen index or nothing in results_.
 */
#include "library/app/screens/language_select_form.h"

#include <algorithm>
#include <utility>

#include "engine/host.h"
#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/app/dialog.h"
#include "library/app/screens/dialog_form.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/io/storage/storage.h"
#include "library/io/string_util.h"
#include "library/language/language.h"
#include "library/types/jcalendar.h"
#include "library/types/numbers.h"
#include "library/types/text/string_ex.h"
#include "library/types/text.h"
#include "library/types/text/url_encoder.h"

namespace library {

namespace {

// These are compared as well as shown: a press is recognised by its label, so SetSoftLabel and
// IsPushSoftLabel must use the same text.
constexpr std::string_view BACK_LABEL = "戻る", CANCEL = "ｷｬﾝｾﾙ", WRITE_TEXTS = "CSV出力", READ_TEXTS = "CSV入力";
constexpr int32_t ENTRIES_IN_ONE_COLUMN = 6;

// What a dialog was about.
constexpr int32_t NUMBER_NONE = 0, NUMBER_INSTALLED = 39, NUMBER_FAILED = 99;

// One spelling of Hindi has no picture.
std::vector<std::string> WithKnownTitles(std::vector<std::string> languages) {
    // DrawLanguageTitle finds the picture by exact comparison, so the other spelling would be
    // written as text.
    std::ranges::replace(languages, "हिंदी", "हिन्दी");
    return languages;
}

// The language that translators start from, and how their file is told apart.
struct Source {
    // True for Japanese and the three languages whose tables start from the Japanese texts.
    bool is_japanese;
    std::string_view file_ending;
};
// An ending replaces "_ja" in the file name, so that Chinese and Korean tables do not overwrite
// the Japanese one. An empty ending leaves the name as it is.
Source GetSource(std::string_view title) {
    if (title == "日本語") return {true, ""};
    if (title == "中文(简体)") return {true, "_SC"};
    if (title == "中文(繁體)") return {true, "_TC"};
    if (title == "한국어") return {true, "_ko"};
    return {false, ""};
}

// For spreadsheets of other systems. Translators find it in the program's data folder.
void WriteFile(const std::string& name, const std::string& text) {
    const std::string file = "Localize/" + name;
    // The text must have bare line feeds, as an existing carriage return would be doubled.
    Storage::Write(Storage::MEDIA_DATAFOLDER, false, file, StringEx::GetBytes(ReplaceAll(text, "\n", "\r\n")));
    Log::Info("outputCSV[" + file + "]");
}

}  // namespace

LanguageSelectForm::LanguageSelectForm(std::vector<std::string> languages, int32_t index,
                                       std::string customPackLocation)
    : LibraryFormBase(FORMID_LANGUAGESELECT),
      langs_(WithKnownTitles(std::move(languages))),
      index_(index),
      location_(std::move(customPackLocation)) {
    // The selection starts on the language in use. From then on select_ moves while index_ stays.
    select_ = index_;
}

LanguageSelectForm::~LanguageSelectForm() = default;

bool LanguageSelectForm::Init() {
    LibraryFormBase::Init();
    // Drops what an earlier run left behind, so that an old dialog is not taken for a new answer.
    dialogForm_.reset();
    download_.reset();
    // The slash separates the names, so a sheet's name cannot contain one.
    sheets_ = StringUtil::Split(Config::CSV_NAMES, "/");
    sheetSelect_ = 0;
    ChangeState(STATE_SELECT);
    return true;
}

void LanguageSelectForm::ChangeState(int32_t state) {
    // The buttons for writing and reading tables appear only on the list of languages and only in
    // debug mode.
    const bool develops = state == STATE_SELECT && Config::DEBUG;
    if (develops) SetSoftLabel(std::string(WRITE_TEXTS), std::string(BACK_LABEL), std::string(READ_TEXTS));
    else SetSoftLabel("", std::string(state == STATE_LOADING ? CANCEL : BACK_LABEL));
    frame_ = 0;
    state_ = state;
}

bool LanguageSelectForm::Close(std::optional<std::string> result) {
    // Stored before Pop leaves the screen. An empty result means that the user went back without
    // choosing.
    results_ = {std::move(result), std::nullopt};
    return Pop();
}

// --- Updates ------------------------------------------------------------------------------------------------

bool LanguageSelectForm::Update() {
    LibraryFormBase::Update();
    // After an answer the frame ends here, and the keys are not looked at until the next one.
    if (TakeAnswer()) return true;
    frame_ = (frame_ + 1) % FRAME_MAX;
    switch (state_) {
    case STATE_SELECT: return UpdateSelect();
    case STATE_SHEET_SELECT: UpdateSheetSelect(); return true;
    default: return UpdateLoading();
    }
}

bool LanguageSelectForm::TakeAnswer() {
    // Empties dialogForm_, so each dialog is answered once. A dialog still held when Update runs
    // again counts as closed.
    const std::shared_ptr<DialogForm> dialog = std::exchange(dialogForm_, nullptr);
    if (!dialog) return false;
    if (dialog->number_ == NUMBER_INSTALLED) app_->Gameover();  // the next start has the new texts
    // Leaves the loading state, or UpdateLoading would find the same failed download and report it
    // again. NUMBER_NONE changes nothing.
    if (dialog->number_ == NUMBER_FAILED) ChangeState(STATE_SELECT);
    return true;
}

bool LanguageSelectForm::UpdateSelect() {
    // Comes before the check for the select key, so if both happen in one frame the newly reached
    // entry is chosen.
    MoveSelection();
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) return Close(std::to_string(select_));
    if (IsPushSoftLabel(BACK_LABEL, 0)) return Close(std::nullopt);
    if (IsPushSoftLabel(WRITE_TEXTS, 0)) CreateLangPack();
    if (!IsPushSoftLabel(READ_TEXTS, 0)) return true;
    // Without an id or sheet names there is nothing to load, so the dialog shows both settings and
    // the list stays.
    if (CheckSpreadsheetSetting()) {
        ChangeState(STATE_SHEET_SELECT);
    } else {
        ShowDialog("CSV ERROR",
                   "下記の設定を見直してください。\nConfig.CSV_ID = \"" + Config::CSV_ID + "\"\nConfig.CSV_NAMES = \"" +
                       Config::CSV_NAMES + "\"",
                   NUMBER_NONE);
    }
    return true;
}

void LanguageSelectForm::MoveSelection() {
    if (Count() <= ENTRIES_IN_ONE_COLUMN) return SelectByKeys(Canvas::KEY_UP, Canvas::KEY_DOWN, Count());
    // With two columns side by side, the entry above or below is two away and the one beside it is
    // one away.
    constexpr std::pair<int32_t, int32_t> STEPS[] = {
        {Canvas::KEY_UP, -2}, {Canvas::KEY_DOWN, 2}, {Canvas::KEY_LEFT, -1}, {Canvas::KEY_RIGHT, 1}};
    for (const auto& [key, step] : STEPS) {
        if (!canvas_->CheckKeyRepeat(key)) continue;
        // Adding the count keeps the sum from going negative: of 7 languages, up from 1 gives 1 -
        // 2 + 7 = 6. The return lets only one key count per frame.
        select_ = Mod(select_ + step + Count(), Count());
        return;
    }
}

void LanguageSelectForm::UpdateSheetSelect() {
    const auto count = static_cast<int32_t>(sheets_.size());
    // A single sheet leaves nothing to move to. Adding count - 1 steps back by one without going
    // below 0.
    if (count > 1 && canvas_->CheckKeyRepeat(Canvas::KEY_UP)) sheetSelect_ = Mod(sheetSelect_ + count - 1, count);
    if (count > 1 && canvas_->CheckKeyRepeat(Canvas::KEY_DOWN)) sheetSelect_ = Mod(sheetSelect_ + 1, count);
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
        // Both calls belong to the same frame, as the loading state uses download_ without
        // checking that it is set.
        ChangeState(STATE_LOADING);
        LoadLangPack();
    } else if (IsPushSoftLabel(BACK_LABEL, 0)) {
        ChangeState(STATE_SELECT);
    }
}

bool LanguageSelectForm::UpdateLoading() {
    // While the download runs, the form stays open unless it is cancelled, which closes the whole
    // screen rather than going back to the sheets.
    if (!download_->IsDone()) return !IsPushSoftLabel(CANCEL, 0) || Close(std::nullopt);
    // Once the download is done there is nothing left to cancel, so the label changes to going
    // back.
    SetSoftLabel("", std::string(BACK_LABEL));
    if (!HasReceived()) {
        Dialog dialog(Dialog::DIALOG_INFO, "ｴﾗｰ");
        // The cause of the error is added only in debug mode.
        dialog.SetText("エラーが発生しました。" + (Config::DEBUG ? "\n" + download_->Error() : ""));
        dialog.Show();
        ShowDialog("CSV ERROR", "CSV読込に失敗しました。", NUMBER_FAILED);
    } else if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
        InstallLangPack();
    } else if (IsPushSoftLabel(BACK_LABEL, 0)) {
        ChangeState(STATE_SELECT);
    }
    return true;
}

void LanguageSelectForm::ShowDialog(std::string_view title, const std::string& text, int32_t number) {
    // The form keeps its own hold on the dialog, so TakeAnswer can still read the number after the
    // dialog has left the screen.
    dialogForm_ = std::make_shared<DialogForm>(Dialog::DIALOG_INFO, title, text);
    dialogForm_->SetDrawBG(false);
    dialogForm_->number_ = number;
    Push(dialogForm_);
}

// --- Translations from a spreadsheet ------------------------------------------------------------------------

bool LanguageSelectForm::CheckSpreadsheetSetting() const { return !Config::CSV_ID.empty() && !sheets_.empty(); }

std::string LanguageSelectForm::GetSpreadsheetURL(const std::string& deployId, const std::string& sheetName) {
    // Only the sheet's name is encoded. The id goes in as it stands and must already fit an
    // address.
    return SpreadsheetAddress + "/macros/s/" + deployId + "/exec?sheetName=" + URLEncoder::Encode(sheetName);
}

void LanguageSelectForm::LoadLangPack() {
    // The result is not awaited here: UpdateLoading asks in each frame whether it is done.
    download_ = engine::GetHost().network->Get(GetSpreadsheetURL(Config::CSV_ID, At(sheets_, sheetSelect_)));
}

void LanguageSelectForm::InstallLangPack() {
    // If the pack is not accepted, the preview stays open and no dialog appears.
    if (!Language::SetLanguagePack("CustomCsv", download_->Bytes(), true)) return;
    // The number makes TakeAnswer end the game once this dialog is closed.
    ShowDialog("CSV OK", "CSV読込が完了しました。", NUMBER_INSTALLED);
}

void LanguageSelectForm::CreateLangPack() const {
    // Goes by the language in use, not by the one highlighted in the list.
    const Source source = GetSource(At(langs_, index_));
    const JCalendar now = JCalendar::GetInstance();
    // Puts year and month into one number, with the last two digits left for the month.
    const int32_t version = now.Get(JCalendar::YEAR) * 100 + now.Get(JCalendar::MONTH);
    const Language::PackTemplate texts = Language::MakeLangPackTemplate(source.is_japanese, version, true);
    const std::string file =
        source.file_ending.empty() ? texts.file : ReplaceAll(texts.file, "_ja", source.file_ending);
    // Without copy data a single file under the plain name is enough. Otherwise the two parts get
    // names of their own so that neither overwrites the other.
    if (texts.copyData.empty()) return WriteFile(file, texts.orgData);
    // Cuts at the last dot; a name without one stays whole.
    const std::string name = file.substr(0, file.rfind('.'));
    WriteFile(name + "(org).csv", texts.orgData);
    WriteFile(name + "(cpy).csv", texts.copyData);
}

// --- Touches ------------------------------------------------------------------------------------------------

bool LanguageSelectForm::OnTouchEvent(const TouchEvent& event) {
    // A touch may hit no component, so that is checked before its id is read.
    if (event.component && event.component->id == ID_DLGCMD) OnTouchDlgCmd(event.type, event.component->value, event);
    return false;
}

int32_t LanguageSelectForm::GetTouchValue(int32_t type, int32_t index) {
    // The mask removes the row number in the low 16 bits, so a value such as VALUE_SELMENU | 3 is
    // still known as one for sheets. Other kinds are left to the base class.
    return (type & ~0xFFFF) == VALUE_SELMENU ? sheetSelect_ : LibraryFormBase::GetTouchValue(type, index);
}

void LanguageSelectForm::SetTouchValue(int32_t type, int32_t value) {
    // Must test the kind in the same way as GetTouchValue, or a touch would read one selection and
    // change another.
    if ((type & ~0xFFFF) == VALUE_SELMENU) {
        sheetSelect_ = value;
    } else {
        LibraryFormBase::SetTouchValue(type, value);
    }
}

}  // namespace library
