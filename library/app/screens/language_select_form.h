// The list of languages, one of which the player picks. What follows from it is up to the caller. A developer can
// also write the list of texts for translators here, and try a translation from a spreadsheet.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/system/network.h"
#include "library/app/screens/library_form_base.h"

namespace library {

class DialogForm;

class LanguageSelectForm : public LibraryFormBase {
public:
    static constexpr int32_t FRAME_MAX = 128;
    static constexpr int32_t STATE_SELECT = 0;
    static constexpr int32_t STATE_SHEET_SELECT = 1;
    static constexpr int32_t STATE_LOADING = 2;

    // `index` is the language in use.
    LanguageSelectForm(std::vector<std::string> languages, int32_t index, std::string customPackLocation);
    ~LanguageSelectForm() override;
    const char* ClassName() const override { return "LanguageSelectForm"; }

    // The index of the chosen language, none when the player went back; the second is always none.
    const std::vector<std::optional<std::string>>& GetResults() const { return results_; }

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool OnTouchEvent(const TouchEvent& event) override;
    int32_t GetTouchValue(int32_t type, int32_t index) override;
    void SetTouchValue(int32_t type, int32_t value) override;

    static inline std::string SpreadsheetAddress = "https://sheets.miyako.invalid";
    static std::string GetSpreadsheetURL(const std::string& deployId, const std::string& sheetName);

private:
    // The list on the screen.
    struct Layout {
        int32_t columns, width, cell_width, row_height, height;
        float scale;
    };
    Layout GetLayout() const;
    int32_t Count() const { return static_cast<int32_t>(langs_.size()); }

    void ChangeState(int32_t state);
    bool UpdateSelect();
    void UpdateSheetSelect();
    bool UpdateLoading();
    void MoveSelection();
    bool Close(std::optional<std::string> result);
    bool TakeAnswer();  // of the dialog above this form

    bool CheckSpreadsheetSetting() const;
    void LoadLangPack();
    bool HasReceived() const { return download_ && download_->IsDone() && download_->Error().empty(); }
    void InstallLangPack();
    void CreateLangPack() const;
    void ShowDialog(std::string_view title, const std::string& text, int32_t number);

    void DrawList(Graphics& g);
    void DrawEntry(Graphics& g, int32_t index, int32_t x, int32_t y, int32_t width) const;
    void DrawSheets(Graphics& g);
    void DrawLoading(Graphics& g) const;
    void DrawPreview(Graphics& g) const;
    static void DrawLanguageTitle(Graphics& g, const std::string& title, int32_t x, int32_t y, int32_t width,
                                  int32_t height, uint32_t color);

    const std::vector<std::string> langs_;
    const int32_t index_;
    const std::string location_;
    std::vector<std::optional<std::string>> results_ = {std::nullopt, std::nullopt};
    int32_t frame_ = 0;
    int32_t state_ = STATE_SELECT;

    std::vector<std::string> sheets_;
    int32_t sheetSelect_ = 0;
    std::unique_ptr<engine::Download> download_;
    std::shared_ptr<DialogForm> dialogForm_;
};

}  // namespace library
