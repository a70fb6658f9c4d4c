/*
 * Carries out the use of items and draws the parts that item screens share. UseItem branches on
 * the item's id, and the branches differ in when the stock goes down: at once for ordinary items,
 * after a confirmation for the letter, and on the result of another screen for the shikifuda. A
 * letter also sets saved state that blocks a second one and sends a messenger walking out of town.
 * DrawItemName and DrawUseButton must agree on the room at the end of a row, because the button
 * stands between the name and the count.
 */
#include "game/forms/screens/items/item_screen.h"

#include <algorithm>

#include "framework/world/world_component.h"
#include "game/data/character.h"
#include "game/data/event_data.h"
#include "game/data/item_data.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/play/game_form.h"
#include "game/people/human.h"
#include "game/people/tasks/human_task.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/shared/app_draw.h"
#include "game/shared/fukidashi.h"
#include "game/shared/touch_guide.h"
#include "game/state/app_data.h"
#include "game/town/map/game_map.h"
#include "library/types/geometry/dir.h"

namespace game {

namespace {

constexpr int32_t COUNT_ROOM = 34;  // at the end of a row

// He sets out from before the hall and leaves by the nearest gate.
void SendMessenger(AppData& app) {
    constexpr int32_t DOORSTEP = 35, FADE_IN = -1, PAUSE = 20, FAREWELL = 30;
    const Building* const hall = app.GetTownHall();
    if (!hall) return;
    // A negative rotation counts as 0, since the value is used as a direction both for the offset
    // and for the messenger.
    const int32_t dir = std::max(hall->GetRotation(), 0);
    const library::Point start = hall->GetCenter() + library::Dir::GetIsometricOffset(dir) * DOORSTEP;
    const MapChip* const cell = app.Map().GetMapChip(start.X, start.Y);
    // A starting point off the map has no cell and so no gate. Without a gate nobody sets out, but
    // the letter still counts as sent, because SendLetter has done the rest by then.
    const auto gate = cell ? app.Map().GetEntryPoint(library::Location(cell->Xi(), cell->Yi()), false) : nullptr;
    if (!gate) return;

    const auto messenger = std::make_shared<Human>(&app.Map(), Human::TYPE_MESSENGER, Character::ID_MESSENGER);
    messenger->Position = start;
    messenger->dir_ = dir;
    messenger->fade_ = FADE_IN;
    messenger->hat_ = Human::Hat::Kasa;
    messenger->routeGroup_ = {0};
    app.World().Add(messenger);
    // The tasks are queued in the order they should happen: a pause, the farewell, the walk to the
    // gate and the removal. Without the last one he would be left standing there.
    messenger->task_->AddWait(PAUSE);
    messenger->task_->AddFukidashi(Fukidashi::ITTEKIMASU, FAREWELL, 0);
    messenger->task_->AddRoute(AppData::GetCellCenter(gate->loc_.Xi, gate->loc_.Yi), false);
    messenger->task_->AddRemove();
}

}  // namespace

// --- Using --------------------------------------------------------------------------------------------------

bool ItemScreen::IsUsable(const ItemData& item) { return item.stock_ > 0 && item.Check(ItemData::FLAG_USE); }

void ItemScreen::UseItem(ItemData& item) {
    framework::VfTouchGuide& guide = library::Deref(apdat_->TouchGuide());
    switch (item.id_) {
    case ItemData::ID_LAND_TICKET:  // it is taken when the land has been chosen
        library::Deref(apdat_->frmGame_).DevelopMode();
        guide.Remove(TouchGuide::ID_DEVELOP);
        return ReturnToTown();
    case ItemData::ID_LETTER: guide.Remove(TouchGuide::ID_USE_LETTER); return UseLetter(item);
    case ItemData::ID_SHIKIFUDA:
        guide.Remove(TouchGuide::ID_USE_SHIKIFUDA);
        // The card is taken only when the draw closes with a result other than -1, so backing out
        // costs nothing. The callback refers to the item itself, which therefore has to outlive
        // the pushed screen.
        Push(screens::MakeShikigamiDraw(), [&item](VfFormBase& draw) {
            if (draw.result_ != -1) item.SubStock(1);
        });
        return;
    default: item.SubStock(1); apdat_->ExecuteScript(item.execsScript_);
    }
}

void ItemScreen::UseLetter(ItemData& letter) {
    // A value of -1 means that no letter is under way. SendLetter stores the addressee's id here,
    // so a second letter is refused until it is -1 again.
    if (S::UsingLetter != -1) return apdat_->ExecEvent(EventData::ID_USING_LETTER);
    const std::vector<Character*> strangers = Character::SelectInvitable();
    // With nobody to invite, nothing happens and the letter is kept.
    if (strangers.empty()) return;
    Confirm("紹介された人へ\n手紙を出します",
            [this, &letter, first = strangers.front()] { SendLetter(letter, *first); });
}

void ItemScreen::SendLetter(ItemData& letter, Character& addressee) {
    constexpr int32_t NEXT_IMMIGRANT = 80, NEXT_HOUSE_NOTICE = 390;  // ticks
    addressee.ChangeState(Character::STATE_FINDED);
    letter.SubStock(1);
    S::UsingLetter = addressee.id_;
    S::TalkChara = addressee.id_;
    apdat_->ExecEvent(EventData::ID_USE_LETTER, addressee.name_, {addressee.id_});
    apdat_->Announce(LT("手紙を送っています…"));
    // Both waits start afresh, whatever was left of them before.
    S::ImmigrantWait = NEXT_IMMIGRANT;
    S::LackHouseNotice = NEXT_HOUSE_NOTICE;
    SendMessenger(*apdat_);
    Pop();
}

// --- Drawing ------------------------------------------------------------------------------------------------

void ItemScreen::DrawItemName(Graphics& g, const WindowInfo& window, const ItemData& item, int32_t row, int32_t y) {
    const Pen pen(g, item.stock_ < 1 ? Ink::GREYED : g.GetColor());
    const int32_t left = window.Area.X + 20;
    int32_t right = window.Area.Right() - COUNT_ROOM;
    if (IsUsable(item)) {
        // The name gives way to the button. In an area from 0 to 200, the right edge is 166; a
        // button 30 wide moves it to 136, and the name gets 136 - 20 - 2 = 114.
        right -= R::Com::Use().GetBRect().Width;
        DrawUseButton(g, item, row, right, y - 2);
    }
    AppDraw::DrawIcon(g, window.Area.X, y - 3, item);
    pen.Left(item.name_, left, y, right - left - 2);
}

void ItemScreen::DrawUseButton(Graphics& g, const ItemData& item, int32_t row, int32_t x, int32_t y) {
    library::Seb& button = R::Com::Use();
    const library::Rect area(x, y, button.GetBRect().Width, button.GetBRect().Height);
    // The row is packed into the touch value, so each button answers for its own row. CheckTouch
    // has to ask for the same value that AddTouch registers below.
    const int32_t value = GameView::VALUE_SELECT | row;
    {
        const bool is_held = view_->CheckTouch(GameView::ID_DLGSEL, value);
        // The white blend ends with this block and touches nothing but the button.
        const BlendScope lit(g, is_held ? Graphics::BLEND_COLOR : Graphics::BLEND_NONE, Rgb(255, 255, 255, 128));
        button.Draw(g, x, y);
    }
    GameView::AddTouch(g, GameView::ID_DLGSEL, x, y, area.Width, area.Height, value,
                       library::TouchOption::Create()->Margin(10, 10, 3, 3));
    const framework::VfTouchGuide& guide = library::Deref(apdat_->TouchGuide());
    if ((item.id_ == ItemData::ID_LETTER && guide.IsShow(TouchGuide::ID_USE_LETTER)) ||
        (item.id_ == ItemData::ID_SHIKIFUDA && guide.IsShow(TouchGuide::ID_USE_SHIKIFUDA))) {
        // The area is widened by the room for the count, so the guide stands to the right of the
        // whole row end and does not cover the number.
        touchGuide_ = TouchGuide::RightOf({area.X, area.Y, area.Width + COUNT_ROOM, area.Height});
    }
}

void ItemScreen::DrawExplanation(Graphics& g, const WindowInfo& window, int32_t height, std::string_view text) {
    const library::Rect box = window.Box;
    const int32_t top = box.Bottom() - height;
    g.FillRect(box.X + 2, top, box.Width - 4, 1, framework::Window::BorderColor());
    const FontScope font(g, SMALL_FONT);
    Pen(g, Ink::BODY).Paragraph(text, {box.X + 5, top + 2, box.Width - 10, height - 5});
}

void DrawEffectMark(library::Graphics& g, bool isKnown, ItemUseEffects effect, int32_t center, int32_t y) {
    constexpr int32_t ROOM = 24;
    // The caller's colour is kept and set back at the end, so the red of an unknown effect does
    // not spread to what is drawn next.
    const uint32_t color = g.GetColor();
    Pen(g, isKnown ? color : Rgb(230, 0, 0))
        .Center(isKnown ? ItemData::GetItemUseEffectText(effect) : "初", center, y, ROOM);
    g.SetColor(color);
}

}  // namespace game
