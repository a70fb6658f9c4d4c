#include "framework/service/language_form.h"

#include <algorithm>
#include <charconv>
#include <utility>

#include "framework/core/forms/form_manager.h"
#include "framework/ui/view/vf_game_view.h"
#include "library/app/touch/touch_event.h"
#include "library/graphics/graphics.h"
#include "library/media/dedazive.h"
#include "library/native/velmo_plugin.h"

namespace framework {

using library::Graphics;
using library::Language;
using library::VelmoPlugin;

namespace {

constexpr int32_t VALUE_BUTTON = 20160614;
constexpr int32_t MODE_CHOOSE = 2;  // packs are not made here

}  // namespace

bool LanguageForm::Update() {
    if (!std::exchange(start_, true)) {
        StartPanel();
    } else if (VelmoPlugin::IsLanguagePanelFinish()) {
        Pop();
        TakeResult();
    }
    return true;
}

void LanguageForm::StartPanel() {
    languages_ = Language::GetSystemLanguagePackFiles();
    VelmoPlugin::Texts titles;
    for (const auto& language : languages_) titles.push_back(language.title);
    const auto current = std::ranges::find(languages_, Language::GetLanguagePackFile(), &Language::PackEntry::file);
    const auto index = current == languages_.end() ? 0 : current - languages_.begin();
    VelmoPlugin::StartLanguagePanel(titles, static_cast<int32_t>(index),
                                    Language::GetCustomLanguagePackLocation().value_or(""), MODE_CHOOSE);
}

void LanguageForm::TakeResult() const {
    const VelmoPlugin::OptionalTexts result = VelmoPlugin::GetLanguagePanelResult();
    if (result.empty() || !result.front()) return;
    const std::string& number = *result.front();
    std::size_t index = languages_.size();
    std::from_chars(number.data(), number.data() + number.size(), index);
    if (index >= languages_.size() || languages_[index].file == Language::GetLanguagePackFile()) return;
    if (Language::SetLanguagePack(languages_[index].file, std::nullopt, true) && callback_) callback_();
}

void LanguageForm::DrawButton(Graphics& g, int32_t x, int32_t y, std::function<void()> callback) {
    if (!Language::IsLanguageSwitch()) return;
    callback_ = std::move(callback);
    library::Seb& button = library::Dedazive::ButtonLanguage();
    const bool is_held = VfGameView::GetInstance().CheckTouch(VfGameView::ID_DLGSEL, VALUE_BUTTON);
    const float scale = is_held ? 0.55F : 0.5F;
    is_held ? g.PushBlendMode(Graphics::BLEND_COLOR, 255, 255, 255, 128) : g.PushBlendMode();
    g.PushMatrix(library::Matrix::Scale(scale, scale));
    button.Draw(g, static_cast<float>(x), static_cast<float>(y), 0, -1);
    g.PopMatrix();
    g.PopBlendMode();
    const library::Rect area = button.GetBRect(0) / 2;
    VfGameView::AddTouch(g, VfGameView::ID_DLGSEL, x + area.X, y + area.Y, area.Width, area.Height, VALUE_BUTTON);
}

bool LanguageForm::OnTouchButton(const library::TouchEvent& event) {
    if (!event.component || event.component->id != VfGameView::ID_DLGSEL || event.component->value != VALUE_BUTTON) {
        return true;
    }
    if (event.type == library::TouchEvent::TYPE_UP) FormManager::GetInstance().Push(std::make_shared<LanguageForm>());
    return false;
}

}  // namespace framework
