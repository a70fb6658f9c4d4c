// Deletes the player's account and all his saves, after he has said three times that he means it. Then the program ends.
#pragma once

#include <array>
#include <atomic>
#include <functional>
#include <memory>
#include <string>

#include "library/app/screens/library_form_base.h"

namespace library {

class DialogForm;

class AccountDeleteForm : public LibraryFormBase {
public:
    enum Page : int32_t { PAGE_WARNING, PAGE_LOCKS, PAGE_LAST_QUESTION, PAGE_DELETING, PAGE_DONE };

    // The texts go to the service with the request; the ids are those of the game's touch areas.
    AccountDeleteForm(std::string operation_mode, std::string other, int32_t touchDlgCmd, int32_t touchSwitch);
    const char* ClassName() const override { return "AccountDeleteForm"; }

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    int32_t GetTouchValue(int32_t type, int32_t index) override;
    void SetTouchValue(int32_t type, int32_t value) override;
    bool OnTouchEvent(const TouchEvent& event) override;

    Page GetPage() const { return page_; }
    static std::string MakePassword();  // with which the player can ask the support to delete the account

    std::function<void()> deleteFunc_;  // on the worker, when the saves are gone

private:
    enum Button : int32_t { SELECT_YES, SELECT_NO };
    enum class Outcome { Running, Deleted, Failed };

    void ChangePage(int32_t page);
    void StartDeleting();
    void FollowDeleting();
    bool AreLocksOpen() const;
    void DrawLocks(Graphics& g, int32_t x, int32_t y) const;
    void DrawButtons(Graphics& g, int32_t x, int32_t y) const;

    const std::string operationMode_, other_;
    const int32_t touchDlgCmd_, touchSwitch_;
    Page page_ = PAGE_WARNING;
    std::array<bool, 4> lock_{};
    std::shared_ptr<std::atomic<Outcome>> outcome_;  // the worker may outlive the form
    std::shared_ptr<DialogForm> dialogForm_;         // asks whether to try again
};

}  // namespace library
