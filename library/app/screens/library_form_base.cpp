/*
 * Turns touches and key presses into a selection or a key click for the forms built on it, and
 * gives them shared text, size and window drawing. While drawing, a form lays areas with AddTouch,
 * each with a packed value, and the hook that Init puts on the game's surface brings touches back
 * to OnTouchEvent. From there Set splits the value into kind and index and hands it to
 * SetTouchValue of the top form, which changes select_ or clicks a key on the canvas. Init has to
 * run before anything that uses canvas_, and Finish takes the hook off again.
 */
#include "library/app/screens/library_form_base.h"

#include <algorithm>

#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/app/forms/form_manager_base.h"
#include "library/app/touch/surface_base.h"
#include "library/app/touch/surface_manager_base.h"
#include "library/graphics/graphics.h"
#include "library/io/string_util.h"
#include "library/language/language.h"
#include "library/media/dedazive.h"
#include "library/types/numbers.h"

namespace library {

namespace {

// A touch value holds its kind in the high 16 bits and an index in the low ones: 0x20003 is
// VALUE_SELECT with entry 3.
constexpr int32_t GetKind(int32_t value) { return value & ~0xFFFF; }
// The low half is read as signed, so an index of -1, which Tv packs as 0x2FFFF, comes back as -1
// and not as 65535.
constexpr int32_t GetIndex(int32_t value) { return static_cast<int16_t>(value); }
// Goes back to 0 where it would reach INT32_MAX, so the counters of a form that stays open don't
// overflow.
constexpr int32_t Count(int32_t times) { return (times + 1) % INT32_MAX; }

// A class name only has to contain GameView, and the first such surface in the list wins. Null
// without a manager or a match.
std::shared_ptr<SurfaceBase> FindGameView(SurfaceManagerBase* manager) {
    if (!manager) return nullptr;
    for (const std::shared_ptr<SurfaceBase>& surface : manager->GetSurfaceList()) {
        if (std::string_view(surface->ClassName()).find("GameView") != std::string_view::npos) return surface;
    }
    return nullptr;
}

// In the game's pixels. The last one may show in part.
SizeF GetExactScreenSize() {
    const IApplication& application = IApplication::GetCurrentApp();
    // The ratio is in percent: 1001 pixels at a ratio of 200 are 500.5 of the game's.
    const float scale = application.GetScaleRatio() / 100;
    return {static_cast<float>(application.GetWidth()) / scale, static_cast<float>(application.GetHeight()) / scale};
}

}  // namespace

// --- Hooks --------------------------------------------------------------------------------------------------

// Keys that the form before left pressed count no more.
bool LibraryFormBase::Init() {
    app_ = &IApplication::GetCurrentApp();
    canvas_ = &Canvas::GetInstance();
    update_ = draw_ = 0;
    canvas_->DecideKeyState();
    // The surface is held weakly, so the form doesn't keep it alive. The hook captures this form,
    // so it must be off before the form is destroyed.
    if (const std::shared_ptr<SurfaceBase> view = FindGameView(canvas_->GetSurfaceManager())) {
        view_ = view;
        view->UnregistTouchEventHook(*this);  // a form may begin again without an end
        view->RegistTouchEventHook(*this, [this](const TouchEvent& event) { return OnTouchEvent(event); });
    }
    return true;
}

bool LibraryFormBase::Update() {
    update_ = Count(update_);
    return true;
}

void LibraryFormBase::Draw(Graphics& /*g*/) { draw_ = Count(draw_); }

bool LibraryFormBase::Finish() {
    // If the surface is already gone, there is no hook left to take off.
    if (const std::shared_ptr<SurfaceBase> view = view_.lock()) view->UnregistTouchEventHook(*this);
    return true;
}

bool LibraryFormBase::IsPushSoftLabel(std::string_view softlabel, int32_t key) {
    // A soft key counts only while it shows the label, whereas `key` counts whatever the labels
    // say.
    const auto is_pushed = [&](int32_t index, int32_t soft_key) {
        return canvas_->GetSoftLabel(index) == softlabel && canvas_->CheckKeyPulse(soft_key);
    };
    return is_pushed(Canvas::SOFT_KEY_1, Canvas::KEY_SOFT1) || canvas_->CheckKeyPulse(key) ||
           is_pushed(Canvas::SOFT_KEY_2, Canvas::KEY_SOFT2) || is_pushed(Canvas::SOFT_KEY_3, Canvas::KEY_SOFT3);
}

void LibraryFormBase::SelectByKeys(int32_t previousKey, int32_t nextKey, int32_t count) {
    // Adding count first keeps the sum from going below zero: from entry 0 of 5 it gives 4, the
    // last one. If both keys repeat in one frame, the two steps cancel out.
    if (canvas_->CheckKeyRepeat(previousKey)) select_ = Mod(select_ + count - 1, count);
    if (canvas_->CheckKeyRepeat(nextKey)) select_ = Mod(select_ + 1, count);
}

// --- Touches ------------------------------------------------------------------------------------------------

bool LibraryFormBase::OnTouchEvent(const TouchEvent& event) {
    // Only the two kinds handled here are reported as taken. Other areas, and touches on no area,
    // give true, so a subclass can call this and still deal with its own kinds.
    if (!event.component) return true;
    const TouchComponent& area = *event.component;
    if (area.id == ID_ARROW) OnTouchArrow(event.type, area.value, event);
    if (area.id == ID_DLGCMD) OnTouchDlgCmd(event.type, area.value, event);
    return area.id != ID_ARROW && area.id != ID_DLGCMD;
}

void LibraryFormBase::OnTouchArrow(int32_t type, int32_t v, const TouchEvent& event) {
    if (type == TouchEvent::TYPE_CLICK) Set(v, *event.component);
}

// Entering the area only selects; letting go selects and then presses a key. The value is set
// before the click, so whoever reads the key finds the new selection in place.
void LibraryFormBase::OnTouchDlgCmd(int32_t type, int32_t v, const TouchEvent& event) {
    if (type != TouchEvent::TYPE_UP && type != TouchEvent::TYPE_ENTER) return;
    Set(v, *event.component);
    if (type == TouchEvent::TYPE_UP) canvas_->KeyClick(GetKey(*event.component, Canvas::KEY_SELECT));
}

// Of several keys in the option, the first is the one pressed.
int32_t LibraryFormBase::GetKey(const TouchComponent& c, int32_t defaultKey) {
    return c.option && !c.option->keys.empty() ? c.option->keys.front() : defaultKey;
}

void LibraryFormBase::AddTouch(int32_t ID, int32_t x, int32_t y, int32_t w, int32_t h, int32_t value,
                               TouchOptionPtr option) {
    const FormManagerBase& forms = FormManagerBase::GetInstance();
    SurfaceBase* const surface = SurfaceManagerBase::CurrentSurface();
    // A form drawn beneath another adds nothing, so its areas can't take touches from the form
    // above it.
    if (!surface || forms.GetCurrentForm() != forms.GetTopForm()) return;
    surface->AddTouchComponent(ID, x, y, w, h, value, std::move(option));
}

void LibraryFormBase::AddTouch(Graphics& g, int32_t ID, int32_t x, int32_t y, int32_t w, int32_t h, int32_t value,
                               TouchOptionPtr option) {
    // Areas are placed without regard to the origin, so it is added here: x = 10 under an origin
    // of 30 becomes 40.
    AddTouch(ID, x + g.GetOriginX(), y + g.GetOriginY(), w, h, value, std::move(option));
}

void LibraryFormBase::AddTouch(int32_t ID, TouchOptionPtr option) {
    const library::Size screen = GetScreenSize();
    AddTouch(ID, 0, 0, screen.Width, screen.Height, 0, std::move(option));
}

// --- Touch values -------------------------------------------------------------------------------------------

int32_t LibraryFormBase::GetTouchValue(int32_t type, int32_t index) {
    switch (GetKind(type)) {
    case VALUE_KEY: return 0;
    case VALUE_SELECT: return select_;
    default: return FormBase::GetTouchValue(type, index);
    }
}

void LibraryFormBase::SetTouchValue(int32_t type, int32_t value) {
    switch (GetKind(type)) {
    // The value is a bit number: 5 clicks the key 0x20. The mask keeps the shift below 32, and the
    // unsigned 1 makes bit 31 usable.
    case VALUE_KEY: canvas_->KeyClick(static_cast<int32_t>(uint32_t{1} << (value & 31))); break;
    case VALUE_SELECT: select_ = value; break;
    default: FormBase::SetTouchValue(type, value);
    }
}

TouchValueAccessor* LibraryFormBase::GetTouchValueAccessor() { return FormManagerBase::GetInstance().GetTopForm(); }

void LibraryFormBase::Set(int32_t value, const TouchComponent& c) { Set(GetKind(value), GetIndex(value), c); }

void LibraryFormBase::Set(int32_t type, int32_t value, const TouchComponent& c) {
    if (TouchValueAccessor* const accessor = GetTouchValueAccessor()) Set(*accessor, type, value, c);
}

void LibraryFormBase::Set(TouchValueAccessor& va, int32_t value, const TouchComponent& c) {
    Set(va, GetKind(value), GetIndex(value), c);
}

void LibraryFormBase::Set(TouchValueAccessor& va, int32_t type, int32_t value, const TouchComponent& c) {
    // A value without a kind, such as the 0 of a whole-screen area, sets nothing itself. The
    // option's extended values still follow, in their order.
    if (GetKind(type) != 0) va.SetTouchValue(GetKind(type), value);
    if (!c.option) return;
    for (const int32_t extended : c.option->extendValues) va.SetTouchValue(GetKind(extended), GetIndex(extended));
}

int32_t LibraryFormBase::Get(int32_t type) {
    TouchValueAccessor* const accessor = GetTouchValueAccessor();
    // The 0 for a missing form can't be told from a value that is 0.
    return accessor ? accessor->GetTouchValue(type, 0) : 0;
}

int32_t LibraryFormBase::Get(TouchValueAccessor& va, int32_t type) { return va.GetTouchValue(GetKind(type), 0); }

// --- Texts --------------------------------------------------------------------------------------------------

std::string LibraryFormBase::LT(std::string_view text) { return Language::TranslateText(text, true); }

// The argument goes in after translation, so the text looked up is the pattern and not one
// filled-in version of it.
std::string LibraryFormBase::LT(std::string_view text, std::string_view arg) { return Replace(LT(text), arg); }

std::string LibraryFormBase::LT(std::string_view text, int64_t arg) { return LT(text, std::to_string(arg)); }

std::string LibraryFormBase::Replace(std::string_view text, std::string_view arg) {
    return StringUtil::Replace(text, arg);
}

std::string LibraryFormBase::Replace(std::string_view text, std::string_view oldStr, std::string_view newStr) {
    return StringUtil::Replace(text, oldStr, newStr);
}

// --- The window ---------------------------------------------------------------------------------------------

Size LibraryFormBase::GetScreenSize() {
    const SizeF size = GetExactScreenSize();
    return {ToInt(size.Width), ToInt(size.Height)};
}

Size LibraryFormBase::GetViewSize() {
    const SurfaceBase* const surface = SurfaceManagerBase::CurrentSurface();
    return surface ? library::Size(surface->GetGameWidth(), surface->GetGameHeight()) : library::Size();
}

void LibraryFormBase::Darken(Graphics& g, int32_t alpha) {
    // The size with its fraction is used, so that a last pixel showing in part is darkened too.
    const SizeF screen = GetExactScreenSize();
    g.FillRect(0, 0, screen.Width, screen.Height, Graphics::GetColorOfRGB(0, 0, 0, alpha));
}

void LibraryFormBase::DrawWindow(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height,
                                 std::string_view title) {
    // x, y and the size describe the inside. The frame lies 8 beyond it on each side, so a width
    // of 200 takes up 216.
    constexpr int32_t BORDER = 8, TITLE_BAR = 9, TITLE_TOP = 5;
    const auto left = static_cast<float>(x), top = static_cast<float>(y);
    Dedazive::Window().DrawRectLayer(g, left - BORDER, top - BORDER, width + 2 * BORDER, height + 2 * BORDER, 0, 0);
    Dedazive::Window().DrawHorizontalLayer(g, left, top, width, 0, TITLE_BAR);
    g.DrawString(title, left + static_cast<float>(width / 2), top + TITLE_TOP,
                 Graphics::ANCHOR_CENTER | Graphics::ANCHOR_TOP, COLOR_TITLE);
}

}  // namespace library
