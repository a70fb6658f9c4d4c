// The four slots, on two pages: each has the player's own save and, above it, the one that the game made by itself.
// The result is RESULT_CONTINUE when the chosen slot is to be loaded; a new game begins from here.
#pragma once

#include <array>
#include <cstdint>
#include <optional>

#include "game/forms/parts/my_form_base.h"
#include "game/save/saved_town.h"
#include "library/types/geometry/rect.h"

namespace framework {
struct WindowInfo;
}

namespace game {

class SaveForm : public MyFormBase {
public:
    static constexpr int32_t RESULT_CONTINUE = 1;
    static constexpr int32_t PAGE_MAX = 2;
    enum : int32_t { ROW_SUSPENDED, ROW_NORMAL, ROW_END };

    SaveForm() : MyFormBase(framework::FormStyles::Dialog) {}
    const char* ClassName() const override { return "SaveForm"; }

    static constexpr int32_t GetSaveSlot(int32_t page, int32_t select) {
        return page + (select == ROW_SUSPENDED ? PAGE_MAX : 0);
    }
    int32_t SaveSlot() const { return GetSaveSlot(page_, select_); }

    bool Init() override;
    bool Update() override;
    void Draw(library::Graphics& g) override;
    void OnUpdateSoftLabel(framework::SoftButton& softL, framework::SoftButton& softR,
                           framework::SoftButton& softM) override;
    int32_t GetTouchValue(int32_t type, int32_t index) override;
    void SetTouchValue(int32_t type, int32_t value) override;

private:
    struct Summary {
        bool used = false;
        std::optional<SavedTown> town;  // none for a used slot: it cannot be read
        std::optional<SaveInfo> info;   // none for a used slot: nobody knows what it holds
    };

    const Summary& GetSummary(int32_t row) const { return library::At(saveInfo_, GetSaveSlot(page_, row)); }
    int32_t GetNewerRow() const;
    void OpenMenu();
    void Continue();
    void UseEmptySlot();
    void NewGame();
    void Delete();

    void DrawRow(library::Graphics& g, const framework::WindowInfo& window, int32_t row,
                 const library::Rect& box) const;
    void DrawName(library::Graphics& g, int32_t row, const library::Rect& box, const std::string& name,
                  int32_t y) const;

    int32_t page_ = 0, select_ = ROW_NORMAL;
    int32_t lastPage_ = -1;  // in the last frame
    std::array<Summary, PAGE_MAX * ROW_END> saveInfo_;
};

}  // namespace game
