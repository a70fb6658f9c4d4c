/*
 * Draws the soft keys and decides which marks go on them. The stock pad is drawn first, then a
 * hopping "new" badge and a pointing hand are laid over the menu key, and a hand over the summon
 * key. The static questions read the application's state, the menu entries and the item stock
 * afresh with each call, so nothing has to be reset here.
 */
#include "game/forms/parts/game_pad.h"

#include <algorithm>

#include "framework/core/forms/form_manager.h"
#include "framework/ui/r.h"
#include "game/data/item_data.h"
#include "game/forms/parts/menu_component.h"
#include "game/forms/parts/soft.h"
#include "game/forms/play/game_form.h"
#include "game/shared/app_draw.h"
#include "game/shared/draw_scopes.h"
#include "game/state/app_data.h"
#include "library/app/application.h"
#include "library/app/input/joystick.h"
#include "library/media/seb.h"

namespace game {

using library::Graphics;
using library::Rect;

namespace {

bool HasNewEntry(std::initializer_list<library::Id> entries) {
    // An entry that is new but still hidden does not count, or the badge would lead to something
    // the player cannot find.
    return std::ranges::any_of(entries,
                               [](library::Id id) { return MenuComponent::IsVisible(id) && MenuComponent::IsNew(id); });
}

bool HasUsableItem() {
    constexpr int64_t USABLE = ItemData::FLAG_USE_FACILITY | ItemData::FLAG_USE_RESIDENTS | ItemData::FLAG_USE;
    for (const ItemData* const item : ItemData::data()) {
        // One owned item with any of the three flags is enough; items out of stock are passed
        // over.
        if (item->stock_ > 0 && item->Check(USABLE)) return true;
    }
    return false;
}

}  // namespace

GamePad::GamePad() {
    DefaultStyle = Styles::Plain;
    SetGLRender(true);
}

bool GamePad::IsNew() {
    using Menu = MenuComponent;
    // In a battle only these two entries are asked about, so news elsewhere in the menu stays
    // unmarked until it ends.
    if (AppData::GetInstance().IsBattleScene()) return HasNewEntry({Menu::ID_BUILD, Menu::ID_SUMMON});
    return HasNewEntry({Menu::ID_BUILD, Menu::ID_SHOP, Menu::ID_LABO, Menu::ID_COMPETITION, Menu::ID_GYOJI,
                        Menu::ID_TOWN_HALL, Menu::ID_VEHICLE});
}

bool GamePad::IsGuide() {
    const AppData& app = AppData::GetInstance();
    return !app.IsBattleScene() && app.TouchGuide()->IsShowFlag(TouchGuide::FLAG_MENU);
}

bool GamePad::IsGameMain() {
    const GameForm* const play = AppData::GetInstance().frmGame_.get();
    // The play screen may not exist yet, which counts as no.
    return play && play->IsTop() && play->state_ == GameForm::STATE_MAIN;
}

void GamePad::Draw(Graphics& g, const Rect& rect) {
    // Must come first, or the keys would cover the marks.
    VfGamePad::Draw(g, rect);
    AppData& app = AppData::GetInstance();
    // An empty rectangle means there is no key to hang the marks on.
    if (Soft::MENU.IsShow() && !RightSoftRect().IsEmpty()) {
        const Rect& key = RightSoftRect();
        // Switches every 10 frames, so the badge stands one unit higher in frames 10 to 19 than in
        // 0 to 9.
        const int32_t hop = library::IApplication::TotalFrames() / 10 % 2;
        const int32_t x = library::Joystick::IsShown() ? key.X - 1 : key.Right() - 20;  // beside the button's badge
        if (IsNew()) AppDraw::DrawNew(g, x, key.Y + 1 - hop, 0, 0.3f);
        if (IsGuide()) PointAtKey(g, key, TouchGuide::LeftOf(key));
    }
    if (Soft::SUMMON.IsShow() && app.TouchGuide()->IsShow(TouchGuide::ID_SHIKIGAMI))
        PointAtKey(g, LeftSoftRect(), TouchGuide::RightOf(LeftSoftRect()));
}

// Between keys in the corners of the view somebody may be speaking.
void GamePad::PointAtKey(Graphics& g, const Rect& key, const TouchGuide::Hand& beside) const {
    // In the overlap style the hand therefore goes above the key, and `beside` is not used.
    TouchGuide::Draw(g, IsOverlapStyle() ? TouchGuide::Above(key) : beside);
}

void GamePad::DrawBackground(Graphics& g, const Rect& rect) {
    constexpr int32_t BACKGROUND = 1;  // a frame
    constexpr float OVERLAP = 0.9f;    // with the view, so that no seam shows
    library::Seb& keypad = framework::R::System::Keypad();
    const Rect picture = keypad.GetBRect(BACKGROUND);
    // Keeps the picture's proportions but never falls short of the area. A 240 by 120 picture over
    // a width of 480 is 240 high; if the area is 300 high, it is stretched to 300.9, which makes
    // up for the raised top edge.
    const float height =
        std::max<float>(library::Div(rect.Width * picture.Height, picture.Width), rect.Height + OVERLAP);
    keypad.DrawRect(g, rect.X, rect.Y - OVERLAP, rect.Width, height, BACKGROUND, library::Seb::WrapModes::Scale,
                    library::Seb::WrapModes::Scale);
}

uint32_t GamePad::GetLabelColor(std::string_view label) const {
    // Grey only tells that no item can be used; the key itself is not disabled here.
    if (label == Soft::ITEM.Name() && !HasUsableItem()) return Rgb(160, 160, 160);
    return VfGamePad::GetLabelColor(label);
}

}  // namespace game
