/*
 * Runs the title from the fading logo to the loading of a game. Update counts frames, moves the
 * street and hands over to the shown or the hidden menu, while Draw puts the logo and the menu
 * above the street's offscreen image. A slot picked in SaveForm is kept in saveSlot_, which stops
 * the rest of the title. Draw then shows the loading box and sets loadingShown_, and the next
 * Update loads the game and changes to the play screen, or reports the failure and lets the title
 * go on.
 */
#include "game/forms/title/title_form.h"

#include <algorithm>
#include <utility>

#include "framework/core/forms/form_manager.h"
#include "framework/core/screens/vf_title_form_engine.h"
#include "framework/core/vf_util.h"
#include "framework/ui/graphics_util.h"
#include "game/forms/parts/game_pad.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/play/game_form.h"
#include "game/forms/title/rank_form.h"
#include "game/forms/title/save_form.h"
#include "game/forms/title/title_street.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/shared/draw_scopes.h"
#include "game/state/app_data.h"
#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/graphics/offscreen.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/media/sound_base.h"
#include "library/types/graph.h"

namespace game {

using framework::VfSoftLabel;
using framework::VfTitleFormEngine;
using library::Config;
using library::Graphics;
using library::Keys;

namespace {

// The menu comes up by itself at 40, when the logo is fully there. An input while the menu is
// hidden sets the count to 100, and from 140 on the shine runs.
constexpr int32_t LOGO_FADE = 40, LOGO_SETTLED = 100, LOGO_SHINES = 140;  // updates since the title began
constexpr int32_t CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

// Whoever has finished a play sometimes sees the street by night.
TitleStreet::TitleModes ChooseTitleMode() {
    // Random(3) gives 0 to 2, so the chance is one in three.
    const bool by_chance = S::System::OpenHighspeed == 1 && framework::VfUtil::Random(3) == 0;
    return by_chance || S::System::TitleMode == 1 ? TitleStreet::TitleModes::Yokai : TitleStreet::TitleModes::Normal;
}

}  // namespace

TitleForm::TitleForm() : MyFormBase(framework::FormStyles::Title) {}

// Defined here because the header merely declares TitleStreet, and the unique_ptr needs the whole
// type to destroy it.
TitleForm::~TitleForm() = default;

bool TitleForm::Init() {
    MyFormBase::Init();
    GetCanvas().SetBackground(Graphics::WHITE);
    if (!Resource::sound) R::Sound::Load();
    if (!Resource::title) R::Title::Load();
    ChangeState(STATE_MENU);
    frame_ = shineFrame_ = alphaMenu_ = 0;
    showMenu_ = false;
    saveSlot_.reset();

    ApplyVolumes();
    apdat_->SaveSystem();
    library::IApplication::SetScreenLimit(true);
    GetEngine<VfTitleFormEngine>().AllowReboot = true;

    street_ = std::make_unique<TitleStreet>(library::Deref(apdat_->take_), ChooseTitleMode());
    // Both callbacks keep this form and use its members when they are called, so street_ has to
    // exist before the offscreen does and has to outlive it.
    const auto render = [this](Graphics& g, library::Offscreen&) { return street_->Render(g), true; };
    const auto lay_out = [this] { return library::Offscreen::Layout{view_->GetGameWidth(), view_->GetGameHeight()}; };
    offscreen_ = library::Offscreen::CreateOffscreen(render, nullptr, lay_out, 0, 2);

    // Depends on the street's mode, so it has to follow the making of street_; the pitch is set
    // before the music starts.
    if (const auto& music = R::Sound::Title()) music->SetPitch(street_->IsNight() ? 0.9f : 1.0f);
    apdat_->PlayBgm(R::Sound::TITLE);
    return true;
}

bool TitleForm::Finish() {
    library::IApplication::SetScreenLimit(false);
    // The offscreen goes first because its callback renders street_, and the title images go last
    // because the street is drawn with them.
    if (offscreen_) std::exchange(offscreen_, nullptr)->Dispose();
    street_.reset();
    R::Title::Dispose();
    return MyFormBase::Finish();
}

void TitleForm::OnUpdateSoftLabel(framework::SoftButton& softL, framework::SoftButton& softR, framework::SoftButton&) {
    if (!HasSite()) softL = VfSoftLabel::EMPTY;
    // Update returns early while a load is pending and does not look at the soft keys, so their
    // labels are blanked too.
    if (saveSlot_) softL = softR = VfSoftLabel::EMPTY;
}

int32_t TitleForm::GetTouchValue(int32_t type, int32_t index) {
    if (type == GameView::VALUE_SELECT) return select_;
    return type == GameView::VALUE_PAGE ? page_ : MyFormBase::GetTouchValue(type, index);
}

void TitleForm::SetTouchValue(int32_t type, int32_t value) {
    switch (type) {
    case GameView::VALUE_SELECT: select_ = value; break;
    case GameView::VALUE_PAGE: page_ = value; break;
    default: MyFormBase::SetTouchValue(type, value);
    }
}

// --- The menu -----------------------------------------------------------------------------------------------

bool TitleForm::Update() {
    if (saveSlot_) return UpdateLoading(), true;
    ++frame_;
    if (frame_ >= LOGO_SHINES) ++shineFrame_;
    street_->Update();
    UpdateComponents();
    showMenu_ ? UpdateMenu() : UpdateHiddenMenu();

    if (VfSoftLabel::SYURYOU) {
        Push(LT("ゲームを終了します"), YES_NO, [this](VfFormBase& answer) {
            if (answer.result_ == YES) formMan_->RemoveAllForms();
        });
    } else if (VfSoftLabel::SITE) {
        library::Canvas::OpenBrowser(Config::URL_SITE);
    }
    return true;
}

void TitleForm::UpdateMenu() {
    constexpr int32_t FADE_STEP = 65;
    library::Canvas& canvas = GetCanvas();
    const bool has_input = canvas.IsAnyInput();
    // Any input shows the menu in full at once. Without one it fades in from 0 over four updates:
    // 65, 130, 195, 255.
    alphaMenu_ = has_input ? 255 : std::min(alphaMenu_ + FADE_STEP, 255);
    // An input leaves 149, and 149 quiet updates later the menu hides.
    hideMenuWait_ = (has_input ? HIDE_MENU_WAIT : hideMenuWait_) - 1;
    showMenu_ = hideMenuWait_ > 0;

    const bool is_row = IsHorizontalMenu();
    // Adding MENU_END - 1 steps back without going below zero: from 0 it gives (0 + 2 - 1) % 2 =
    // 1.
    if (canvas.CheckKeyRepeat(is_row ? Keys::Left : Keys::Up)) select_ = (select_ + MENU_END - 1) % MENU_END;
    if (canvas.CheckKeyRepeat(is_row ? Keys::Right : Keys::Down)) select_ = (select_ + 1) % MENU_END;
    if (!canvas.CheckKeyPulse(Keys::Select)) return;
    if (select_ == MENU_START) return OpenSlots();
    Push(std::make_shared<RankForm>());
}

void TitleForm::UpdateHiddenMenu() {
    constexpr int64_t INPUT_GUARD = 300;  // milliseconds: the touch that calls the menu chooses nothing in it
    if (GetCanvas().IsAnyInput()) {
        // This also winds back a count that is already higher: from 500 it returns to 100, and the
        // shine pauses until 140 is reached again.
        frame_ = LOGO_SETTLED;
        alphaMenu_ = 255;
        GetCanvas().SetInputGuard(INPUT_GUARD);
    } else if (frame_ != LOGO_FADE) {
        return;
    }
    showMenu_ = true;
    hideMenuWait_ = HIDE_MENU_WAIT;
}

void TitleForm::OpenSlots() {
    const auto slots = std::make_shared<SaveForm>();
    Push(slots, [this](VfFormBase& form) {
        if (form.result_ != SaveForm::RESULT_CONTINUE) return;
        // The cast holds because the form handed back is the SaveForm pushed here. The load is not
        // started yet; clearing loadingShown_ makes it wait until Draw has shown the box.
        saveSlot_ = static_cast<SaveForm&>(form).SaveSlot();
        loadingShown_ = false;
    });
}

// A load takes a moment in which nothing is drawn, so the box that says so is shown first.
void TitleForm::UpdateLoading() {
    if (!loadingShown_) return;
    try {
        // The slot is taken out before the load begins. If the load throws, saveSlot_ is already
        // empty, so the title runs on and its menu can be used again.
        ContinueGame(*std::exchange(saveSlot_, std::nullopt));
    } catch (const std::exception& error) {
        library::Log::Info("ContinueGame", error);
        Push(LT("ゲームの読み込みに失敗しました"));
    }
}

void TitleForm::ContinueGame(int32_t slot) {
    AppData& app = AppData::GetInstance();
    // Comes first, so that a load that throws leaves the current forms and frmGame_ as they were.
    app.LoadGame(slot);
    app.frmGame_ = std::make_shared<GameForm>();
    framework::FormManager::GetInstance().ChangeCurrentForm(app.frmGame_);
}

int32_t TitleForm::GetUsableWidth() const { return view_->GetGameWidth() - 2 * view_->GetSideSoftWidth(); }

bool TitleForm::IsHorizontalMenu() const { return GetUsableWidth() >= 230; }

// --- Drawing ------------------------------------------------------------------------------------------------

void TitleForm::Draw(Graphics& g) {
    g.DrawImage(offscreen_->GetImage().get(), 0, 0);
    DrawLogo(g);
    if (!showMenu_) GameView::AddTouch(GameView::ID_DLGCMD);
    if (showMenu_ && !saveSlot_ && IsActive()) DrawMenu(g);
    DrawComponents(g);
    if (saveSlot_) {
        DrawLoadingBox(g);
        // Set after the box is drawn; until then UpdateLoading returns without doing anything.
        loadingShown_ = true;
    }
    if (Config::DEBUG && Config::SHOW_DEBUG && !Config::PTW && !formMan_->IsPause()) DrawDeveloperInfo(g);
}

void TitleForm::DrawLogo(Graphics& g) {
    const int32_t opacity = library::Graph::Easing(0, 255, LOGO_FADE, frame_, 0);
    if (opacity < 1) return;
    const int32_t center = view_->GetGameWidth() / 2, height = view_->GetGameHeight();
    // The logo rests until frame 70, then alternates between 0 and 1 pixel up every 20 updates; at
    // frame 100 it is down again.
    const int32_t bob = frame_ < 50 ? 0 : (frame_ - 50) / 20 % 2;
    const OpacityScope fading(g, opacity);
    {
        // The block ends the half scale before the subtitles, while the fading still covers them.
        const ScaleScope half(g, 0.5f);
        const int32_t top = GetUsableWidth() < 240 ? 1 : height / 50;
        framework::GraphicsUtil::DrawShine(g, center, top - bob, R::Title::Title_(), 0,
                                           {.interval = 100, .step = shineFrame_});
    }
    GetEngine<VfTitleFormEngine>().DrawSubtitlesIfNeeded(g, center, height / 12 - bob + 130);
}

void TitleForm::DrawMenu(Graphics& g) {
    constexpr int32_t PITCH = 26;  // of entries above each other
    const int32_t width = view_->GetGameWidth(), height = view_->GetGameHeight(), keys = view_->GetSideSoftWidth();
    int32_t left = keys + (pad_->IsOverlapStyle() ? 20 : 0), right = width - left;
    // Narrow views get a strip of at most 240 around the middle, kept 5 clear of the soft keys.
    // With a width of 315 and keys of 40 it runs from 45 to 270. That usable width of 235 still
    // counts as horizontal, since the limit there is 230.
    if (GetUsableWidth() < 240) {
        left = std::max(width / 2 - 120, keys + 5);
        right = std::min(left + 240, width - keys - 5);
    }
    const library::Rect button = R::Title::Menu().GetBRect(0);
    const OpacityScope fading(g, alphaMenu_);
    for (int32_t entry = 0; entry < MENU_END; ++entry) {
        // Stacked entries are placed from the bottom up: with two of them, the offsets from height
        // - button.Height are -32 and -6.
        int32_t center = (left + right) / 2, y = height - button.Height + 20 + (entry - MENU_END) * PITCH;
        if (IsHorizontalMenu()) {
            center = framework::VfUtil::GetDivisionArea(left, right, 0, entry, MENU_END).Center();
            y = height - button.Height - view_->GetBezellessSafeArea().Bottom - 6;
        }
        DrawMenuEntry(g, entry, center - button.Width / 2, y);
    }
    GetEngine<VfTitleFormEngine>().DrawLanguageButtonIfNeeded(g, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_TOP);
}

void TitleForm::DrawMenuEntry(Graphics& g, int32_t entry, int32_t x, int32_t y) const {
    constexpr std::array<std::string_view, MENU_END> MENUNAMES = {"開始", "最高点数"};
    const library::Rect size = R::Title::Menu().GetBRect(0);
    const bool is_selected = entry == select_;
    const int32_t middle = y + size.Height / 2, value = GameView::VALUE_SELECT | entry;
    R::Title::Menu().Draw(g, x, y, is_selected ? 1 : 0, -1);
    if (is_selected) {
        R::Title::Cursor().DrawAnchor(g, x + 13, middle, 0, CENTERED);
        R::Title::Cursor().DrawAnchor(g, x + size.Width - 15, middle, 1, CENTERED);
    }
    g.SetColor(is_selected ? Rgb(255, 254, 240) : Rgb(209, 213, 223));
    const std::string_view label = library::At(MENUNAMES, entry);
    if (view_->CheckTouch(GameView::ID_DLGSEL, value)) {
        g.DrawStringBold(label, x + (size.Width - 1) / 2, middle, Rgb(177, 177, 186), CENTERED);
    } else {
        g.DrawString(label, x + (size.Width - 1) / 2, middle, CENTERED);
    }
    // Touch areas are added while drawing, so the entries take touches as long as DrawMenu is
    // called.
    GameView::AddTouch(g, GameView::ID_DLGSEL, x, y, size.Width, size.Height, value,
                       library::TouchOption::Create()->Margin(50, 50, 25, 25));
}

void TitleForm::DrawLoadingBox(Graphics& g) const {
    constexpr float SCALE_X = 0.9f, SCALE_Y = 0.8f;
    library::Seb& box = R::Com::LoadBox();
    // Measured after scaling, so that the box is centred: one 200 wide becomes 180 and starts at
    // 70 in a view of 320.
    const int32_t width = library::ToInt(box.GetBRect().Width * SCALE_X);
    const int32_t x = view_->GetGameWidth() / 2 - width / 2;
    const int32_t y = view_->GetGameHeight() * 60 / 100 - library::ToInt(box.GetBRect().Height * SCALE_Y / 2);
    {
        const ScaleScope smaller(g, SCALE_X, SCALE_Y);
        box.Draw(g, x, y, 0, -1);
    }
    // The dark text, one pixel lower, goes first and serves as the shadow of the light one.
    g.SetColor(63, 20, 120);
    g.DrawText("読み込み中", x + 30, y + 17, width - 60, Graphics::ANCHOR_CENTER);
    g.SetColor(240, 240, 240);
    g.DrawText("読み込み中", x + 30, y + 16, width - 60, Graphics::ANCHOR_CENTER);
}

void TitleForm::DrawDeveloperInfo(Graphics& g) const {
    const int32_t version = Config::APPLI_VERSION;
    g.SetColor(Graphics::RED);
    // Version 205 is shown as 2.05; the padding keeps the zero.
    g.DrawString("ver [" + std::to_string(version / 100) + "." + Format(version % 100, 2, U'0') + "]", 2, 2);
    g.DrawString("DEBUG MODE", view_->GetGameWidth() - 2, 2, Graphics::ANCHOR_RIGHT);
}

}  // namespace game
