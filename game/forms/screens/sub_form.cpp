/*
 * Runs the steps that the sub-screens share and answers questions about the form stack. Init,
 * Update, Draw and Finish are final and call the hooks OnInit, OnUpdate, OnBack, OnDraw and
 * OnFinish at fixed points, so a screen fills in only its own part. Touch values are led to the
 * same cursor fields that OnUpdate moves with the keys. Searches go from the top of the stack down
 * and pass over screens that are already closed, even if these are still on it.
 */
#include "game/forms/screens/sub_form.h"

#include <algorithm>
#include <array>

#include "framework/core/forms/form_manager.h"
#include "framework/core/forms/form_styles.h"
#include "framework/ui/window.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/parts/soft.h"
#include "game/forms/play/game_form.h"
#include "game/forms/screens/screen_table.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"
#include "library/app/canvas.h"
#include "library/types/geometry/point.h"
#include "library/types/scope_exit.h"

namespace game {

using framework::FormManager;
using framework::FormStyles;
using framework::Window;
using library::Canvas;
using library::Graphics;
using library::Point;
using library::ScopeExit;

namespace {

// The bar along the top of the play screen takes room from the windows.
constexpr int32_t BELOW_TOP_BAR = 9;

framework::VfFormBase::Setting MakeSetting(ScreenType type) {
    const ScreenEntry& entry = ScreenEntry::Of(type);
    // The number is kept in type_, and Type() casts it back, so a screen needs no second field for
    // its type.
    return {static_cast<int32_t>(type), entry.name, entry.keys.left, entry.keys.right};
}

template <class Test>
SubForm* FindOpenScreen(Test test) {
    const FormManager& forms = FormManager::GetInstance();
    for (int32_t i = forms.GetFormsNum() - 1; i >= 0; --i) {
        // The stack also holds forms that are not sub-screens; for these the cast gives null and
        // the search goes on.
        auto* const screen = dynamic_cast<SubForm*>(forms.GetForm(i));
        if (screen && screen->CheckUsable() && test(*screen)) return screen;
    }
    return nullptr;
}

// A thumb that rolls over two directions means neither.
void IgnoreDiagonalPress(Canvas& canvas) {
    constexpr std::array DIRECTIONS = {Canvas::KEY_LEFT, Canvas::KEY_UP, Canvas::KEY_RIGHT, Canvas::KEY_DOWN};
    // Update calls this before the components and OnUpdate, so neither sees the mixed press. A
    // single held direction passes untouched.
    if (std::ranges::count_if(DIRECTIONS, [&](int32_t key) { return canvas.CheckKeyState(key); }) > 1) {
        canvas.ClearKeyBuffer();
    }
}

}  // namespace

SubForm::SubForm(ScreenType type) : MyFormBase(FormStyles::Dialog) { type_ = MakeSetting(type); }

SubForm::Ptr SubForm::Make(ScreenType type) {
    const ScreenEntry& entry = ScreenEntry::Of(type);
    // A type without a maker in the table needs an argument, so it has to be opened by its own
    // function.
    if (!entry.make) throw library::ArgumentError(std::string(entry.name) + " has to be told what it is about");
    return entry.make();
}

// --- The stack --------------------------------------------------------------------------------------------------

SubForm* SubForm::Find(ScreenType type) {
    return FindOpenScreen([type](const SubForm& screen) { return screen.Type() == type; });
}

bool SubForm::IsOnTop(ScreenType type) {
    // If two screens of the type are open, the upper one is asked.
    const SubForm* const screen = Find(type);
    return screen && screen->IsTop();
}

bool SubForm::IsMenu() const {
    return Type() == TYPE_MAIN_MENU || Type() == TYPE_SORT_MENU || Type() == TYPE_COMMAND_MENU;
}

// No right soft key in the table means no way back, so the screen has to be seen to its end.
// IsTownWhole is false while such a form lies above the play screen.
bool SubForm::IsUnfinished() const { return ScreenEntry::Of(Type()).keys.right == Soft::NONE && !ComesAgain(); }

bool screens::IsAnyOpen() {
    return FindOpenScreen([](const SubForm&) { return true; }) != nullptr;
}

bool screens::IsTownWhole() {
    const FormManager& forms = FormManager::GetInstance();
    const int32_t town = forms.GetFormIndex(AppData::GetInstance().frmGame_.get());
    for (int32_t i = town + 1; i < forms.GetFormsNum(); ++i) {
        const auto* const form = dynamic_cast<const MyFormBase*>(forms.GetForm(i));
        if (form && form->IsUnfinished()) return false;
    }
    // An index of -1 means that there is no play screen; the loop has then looked at the whole
    // stack, but the answer is false in any case.
    return town != -1 && !AppData::GetInstance().IsBattleScene();
}

// Searches afresh after each Pop, as the stack may have changed. It ends because a popped menu no
// longer passes CheckUsable.
void screens::CloseMenus() {
    while (SubForm* const menu = FindOpenScreen([](const SubForm& screen) { return screen.IsMenu(); })) menu->Pop();
}

// --- The steps of a form ----------------------------------------------------------------------------------------

bool SubForm::Init() {
    // Has to come first: apdat_ is used below, and Finish takes a null one as the sign that the
    // form never began.
    MyFormBase::Init();
    const bool shows_people = Type() != TYPE_DIALOG && Type() != TYPE_TALK && Type() != TYPE_MAIN_MENU;
    if (shows_people && apdat_->FindMap()) apdat_->SetCharaHumans();
    OnInit();
    return true;
}

bool SubForm::Update() {
    constexpr int32_t SAVE_PITCH = 40;  // frames
    IgnoreDiagonalPress(GetCanvas());
    // Returns to 0 on reaching INT32_MAX, so the sum cannot overflow.
    loopCounter_ = (loopCounter_ + 1) % INT32_MAX;
    UpdateComponents();
    if (!CheckUsable()) return true;  // one of them has closed it
    ++frame_;
    OnUpdate();
    // Both tests are made again after OnUpdate, or a press that has just closed or covered the
    // screen could also count as going back.
    if (CheckUsable() && IsTop() && Soft::MODORU.IsPush()) OnBack();
    // Only the top screen asks, so a pile of them does not ask several times over.
    if (loopCounter_ % SAVE_PITCH == 0 && IsTop()) apdat_->MakeRequestedSave();  // the town's clock stands
    return true;
}

void SubForm::Draw(Graphics& g) {
    Window::WindowOffset = GetWindowOffset();
    // The offset is shared by all windows. Resetting it on leaving the scope, even by an
    // exception, keeps the next form from being shifted.
    const ScopeExit end([] { Window::WindowOffset = {0, 0}; });
    // The guide lasts for one drawing: OnDraw has to set it again in each frame in which it should
    // show.
    touchGuide_.reset();

    constexpr int32_t BEHIND = -1, FRONTMOST = 9;  // layers of components
    DrawComponents(g, BEHIND);
    OnDraw(g);
    DrawComponents(g, 0, FRONTMOST);
    if (touchGuide_) TouchGuide::Draw(g, *touchGuide_);
}

Point SubForm::GetWindowOffset() const {
    // The lowest form tells whether the play screen lies beneath. If it does, a shift of (0, -4)
    // becomes (0, 5).
    const bool is_over_town = dynamic_cast<const GameForm*>(formMan_->GetForm(0)) != nullptr;
    return GetWindowShift() + Point(0, is_over_town ? BELOW_TOP_BAR : 0);
}

bool SubForm::Finish() {
    if (!apdat_) return true;  // it was closed before it began
    MyFormBase::Finish();
    OnFinish();
    // Comes after OnFinish, so that a save requested there is made as well.
    apdat_->MakeRequestedSave();
    return true;
}

// --- Touches ----------------------------------------------------------------------------------------------------

int32_t* SubForm::FindTouchValue(int32_t type) {
    // Drops the lower 16 bits, which hold an index: VALUE_SELECT | 3 still finds select_. Kinds
    // not listed give null and are left to MyFormBase.
    switch (type & ~0xFFFF) {
    case GameView::VALUE_SELECT: return &select_;
    case GameView::VALUE_SELECT2: return &select2_;
    case GameView::VALUE_SCROLL: return &scrollValue_;
    case GameView::VALUE_PAGE: return &page_;
    case GameView::VALUE_CATEGORY:
    case GameView::VALUE_TAB: return &tab_;
    case GameView::VALUE_FOCUS: return &focus_;
    default: return nullptr;
    }
}

int32_t SubForm::GetTouchValue(int32_t type, int32_t index) {
    const int32_t* const field = FindTouchValue(type);
    return field ? *field : MyFormBase::GetTouchValue(type, index);
}

void SubForm::SetTouchValue(int32_t type, int32_t value) {
    int32_t* const field = FindTouchValue(type);
    if (!field) return MyFormBase::SetTouchValue(type, value);
    *field = value;
    // A tab shares the field tab_ with a category but leaves the cursor where it is. The mask is
    // needed again because type may carry an index.
    if ((type & ~0xFFFF) == GameView::VALUE_CATEGORY) select_ = scrollValue_ = 0;  // another list
}

}  // namespace game
