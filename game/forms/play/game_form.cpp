// The screen's life, its states, and what every tick does.
#include "game/forms/play/game_form.h"

#include <algorithm>
#include <climits>

#include "framework/core/forms/form_manager.h"
#include "framework/script/script_engine.h"
#include "framework/world/world_component.h"
#include "game/battle/battle_info.h"
#include "game/data/chip_model.h"
#include "game/data/event_data.h"
#include "game/data/item_data.h"
#include "game/data/monster_data.h"
#include "game/forms/parts/game_pad.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/play/drawing/map_overlay.h"
#include "game/people/human.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/shared/popup_message.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"
#include "game/state/town.h"
#include "game/town/map/game_cursor.h"
#include "game/town/map/game_map.h"
#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/io/config.h"
#include "library/io/system/jsystem.h"
#include "library/media/sound_base.h"
#include "library/media/text_layout.h"
#include "library/types/scope_exit.h"

namespace game {

using framework::SoftButton;
using library::Canvas;

namespace {

// Runs the play screen: it ties the shared world to this form, advances the game and switches
// between states. Update is called for each frame and runs one Tick, or two at double speed; the
// first carries is_first, which guards what must not run faster. A Tick moves the world's
// components and then hands over to the part that belongs to state_. OnChangeState resets what one
// state must not leave to the next. World, town and raid live in AppData, and the settings in S
// are shared with the rest of the game.
constexpr int32_t GAME_SPEED_DOUBLE = 1;
// Fast runs a second tick in each frame, slow lets the world move in every other tick.
constexpr int32_t BATTLE_SPEED_FAST = 0, BATTLE_SPEED_NORMAL = 1, BATTLE_SPEED_SLOW = 2;

constexpr int32_t BATTLE_TUNE_FRAME = 30;  // of the first wave's opening
constexpr int32_t BOSS_TUNE_FRAME = 5;     // of a boss's entrance
constexpr int32_t LAST_CARD_HALL_LEVEL = 8;

// What needs no shop is known without a notice when a play begins.
void FindFirstItems() {
    for (ItemData* item : ItemData::data()) {
        if (item->state_ != ItemData::STATE_UNFINDED || item->saleShop_ != ItemData::SHOP_NONE) continue;
        if (!item->CheckAppear()) continue;
        item->ChangeState(ItemData::STATE_FINDED);
        // Cleared after the change of state, so that these items do not count as new whatever
        // ChangeState has set.
        item->new_ = false;
    }
}

void FindStandingHouses(const GameMap& map) {
    for (ChipModel* house : ChipModel::houses_) {
        if (house->state_ == ChipModel::STATE_UNFINDED && !map.BuildingsOf(house->id_).empty())
            house->ChangeState(ChipModel::STATE_FINDED);
    }
}

// A town that has come so far is not to miss a shikigami for want of a card.
void GiveMissingCard(AppData& apdat) {
    ItemData& card = ItemData::Get(ItemData::ID_SHIKIFUDA);
    const auto is_owned = [](const MonsterData* shikigami) { return shikigami->state_ == MonsterData::STATE_OPEN; };
    if (apdat.town_->GetTownHallLevel() < LAST_CARD_HALL_LEVEL || card.GetStock() > 0) return;
    if (std::ranges::all_of(MonsterData::GetList(MonsterData::Types::Shikigami), is_owned)) return;
    card.AddStock(1);
    apdat.Announce(Macro::LT("<co=60,100,200><0></co>を<co=60,100,200><1></co>手に入れました",
                             card.name_ + "\t" + card.GetNumText(1)));
}

bool IsNoticeJinglePlaying() {
    const auto is_playing = [](const auto& jingle) {
        return jingle && jingle->GetState() == library::SoundBase::PLAYING;
    };
    return is_playing(R::Sound::Happy()) || is_playing(R::Sound::Sad());
}

void NoteRealTime() {
    // Lasttime has to be tested before it is set below. WakeupNow thus survives the call that
    // finds Lasttime at 0 and is cleared by the next one.
    if (S::Lasttime != 0 && S::WakeupNow == 1) S::WakeupNow = 0;
    S::Lasttime = library::JSystem::CurrentTimeMillis();
}

// Takes the state as an argument because OnChangeState also asks about the state that was left.
bool NeedsCursor(const GameForm::Setting& state) {
    return state == GameForm::STATE_BUILD || state == GameForm::STATE_BUILD_RANGE ||
           state == GameForm::STATE_DESTRUCT || state == GameForm::STATE_REPLACE || state == GameForm::STATE_DEVELOP ||
           state == GameForm::STATE_SUMMON || state == GameForm::STATE_GUIDE;
}

bool LetsWorldPlay(const GameForm::Setting& state) {
    return state == GameForm::STATE_MAIN || state == GameForm::STATE_BATTLE;
}

SoftButton GetSpeedLabel() {
    if (S::BattleSpeed == BATTLE_SPEED_FAST) return Soft::SPEED_FAST;
    return S::BattleSpeed == BATTLE_SPEED_NORMAL ? Soft::SPEED_NORMAL : Soft::SPEED_SLOW;
}

}  // namespace

GameForm::GameForm() = default;
GameForm::~GameForm() = default;

// The world is attached first, since the cursor needs world_. The counters of the notices are
// reset here because the drawing code and the ticks carry on from them.
bool GameForm::Init() {
    MyFormBase::Init();
    AttachWorld();
    // The flag is set right after, so this happens once in a play and not each time the screen
    // opens.
    if (S::Initialized == 0) FindFirstItems();
    S::Initialized = 1;
    S::RoadCheck = 0;

    GameMap& map = apdat_->Map();
    world_->ResetCursor();
    map.SetCursorObject(std::make_unique<GameCursor>(map));
    notices_.cloudShow_ = true;
    notices_.cloudFrame_ = 0;
    apdat_->town_->UpdateDevelopPoints();
    notices_.townDevUpShow_ = false;
    // Taken after the points are recalculated; otherwise WatchDevelopPoints would announce the
    // difference as a gain on the first tick.
    townDevelop_ = apdat_->town_->developPoints_;
    FindStandingHouses(map);
    GiveMissingCard(*apdat_);
    return true;
}

void GameForm::AttachWorld() {
    initializing_ = true;
    // Resets the flag on every way out of the function.
    const library::ScopeExit done([] { initializing_ = false; });
    library::TextLayout::SetReplaceWord("<name>", S::strName.Value());
    world_ = AddComponent(apdat_->world_).get();
    // This callback and the camera's below hold `this`, so Finish has to take them off the world
    // again.
    world_->SetDynamicRender([this](library::Graphics& g) { RenderMapOverlay(*this, g); });
    if (Resource::loadedChipResourceSeason_ != apdat_->GetSeason()) apdat_->LoadSeasonResource();
    Resource::PreparePictures();
    // STATE_MAIN is the fallback for when StateSetting has not set up a state.
    if (!StateSetting()) ChangeState(STATE_MAIN);
    SetTouchValue(GameView::VALUE_QUALITY, GetTouchValue(GameView::VALUE_QUALITY, 0));
    world_->Camera.TouchEventHandler = [this](int32_t type, int32_t, const library::TouchEvent& e) {
        OnTouchCamera(type, e);
    };
    AddComponent(apdat_->popup_, library::DisplayModes::Form);
    choice_.touchChoiceOn_ = false;
}

// The world may outlive this screen.
bool GameForm::Finish() {
    // world_ is a plain pointer. If AppData holds another world by now, the old one may be gone,
    // so the pointer is compared before it is used.
    if (world_ && world_ == apdat_->world_.get()) {
        world_->SetDynamicRender({});
        world_->Camera.TouchEventHandler = {};
    }
    return MyFormBase::Finish();
}

void GameForm::ResetOffscreen() {
    if (world_ && IsAlive()) world_->Refresh();
}

// --- Frames and ticks ---------------------------------------------------------------------------------------

bool GameForm::Update() {
    // -1 means that no grade is waiting; the value is put back so that a grade is applied once.
    if (S::TownGradeReserve != -1) {
        apdat_->SetTownGrade(S::TownGradeReserve);
        S::TownGradeReserve = -1;
    }
    if (state_ == STATE_MAIN && IsNoticeJinglePlaying()) apdat_->PlayJingle(SILENCE);
    if (library::Config::DEBUG && LetsWorldPlay(state_) && GetCanvas().CheckKeyPulse(Canvas::KEY_0))
        return Push(std::make_shared<DebugForm>());

    // Read before the first tick, so that a change of state within it does not alter the pace of
    // this frame.
    const bool is_double = IsDoubleSpeed();
    NoteRealTime();
    apdat_->TryExecEvent(EventData::ID_NEWGAME);
    Tick(true);
    if (is_double && IsActive()) {
        formMan_->ProcWait();
        // The wait may have changed which form is active, so that is asked again. Tick clears
        // dialog_ at its start, so a second one would wipe out a dialog that the first had just
        // set.
        if (IsActive() && !dialog_) Tick(false);
    }

    if (drag_.touchBuildDragEnd_ && drag_.touchBuildDragEnd_ != world_->Cursor())
        drag_.touchBuildDragEnd_ = library::Point::Null;
    // Everything from here on runs once per frame, after the ticks, and so keeps its pace at
    // double speed.
    lastCursorLocation_ = GetCursorLocation();
    if (drag_.touchDisableWait_ > 0) --drag_.touchDisableWait_;
    UpdateMarks();
    if (library::Config::DEBUG && GetCanvas().CheckKeyPulse(Canvas::KEY_8))
        apdat_->ExecEvent(EventData::ID_GET_SHIKIFUDA);
    return true;
}

// Raid and town have their own speed settings; no other state is doubled.
bool GameForm::IsDoubleSpeed() const {
    if (state_ == STATE_BATTLE) return S::BattleSpeed == BATTLE_SPEED_FAST;
    return state_ == STATE_MAIN && S::GameSpeed == GAME_SPEED_DOUBLE;
}

// The order matters: the view is measured first, the raid counters advance before DoesWorldMove
// reads them, and the script may end the tick before anything in the world moves.
void GameForm::Tick(bool is_first) {
    FitView();
    ComUpdate();
    dialog_ = nullptr;
    // Wraps to 0 on reaching INT_MAX, so the addition cannot overflow.
    frame_ = (frame_ + 1) % INT_MAX;
    WatchFollowedHuman();
    // A form on top halts the town, while the other states go on.
    if (state_ == STATE_MAIN && !IsActive()) return;

    world_->IsPlaying = LetsWorldPlay(state_);
    ++raid_.battleProcess_;
    ++raid_.battleFrame_;
    const bool world_moves = DoesWorldMove();
    if (state_ == STATE_MAIN) {
        // A reserved sound is played once and then dropped; -1 stands for none.
        if (S::ReserveSe != -1) apdat_->PlaySe(S::ReserveSe);
        S::ReserveSe = -1;
        if (!framework::ScriptEngine::Update()) return;
    }
    if (world_moves) UpdateComponents();
    UpdateManaPointPiece();
    // A glide that returns false takes up the whole tick: neither the cursor nor the state is
    // updated.
    if (!UpdateGlide(is_first)) return;

    ExplainGoodPlaces();
    if (IsCursorState()) ScrollAtEdge();
    if (state_ != STATE_CATCH && state_ != STATE_ARRIVED) UpdateKeyCursor();
    // In other states the points are not watched. townDevelop_ keeps its old value there, so a
    // gain is announced after the return.
    if (state_ == STATE_MAIN || IsBuildState()) WatchDevelopPoints(is_first);
    UpdateState(is_first, world_moves);
}

void GameForm::FitView() const {
    VIEW_W = view_->GetGameWidth() - VIEW_X;
    VIEW_H = view_->GetGameHeight() - VIEW_Y;
}

bool GameForm::DoesWorldMove() const {
    if (state_ != STATE_BATTLE) return true;
    if (raid_.battlePause_ || (apdat_->battleInfo_ && apdat_->battleInfo_->isCountUp_)) return false;
    // At slow speed the world moves when the counter is even: not at 1, but at 2, not at 3, and so
    // on.
    return S::BattleSpeed != BATTLE_SPEED_SLOW || raid_.battleProcess_ % 2 == 0;
}

void GameForm::WatchDevelopPoints(bool is_first) {
    // Counted on the first tick only, so that double speed does not shorten the notice.
    if (is_first && notices_.townDevUpShow_ && ++notices_.townDevUpFrame_ >= TOWNDEVUP_SHOW)
        notices_.townDevUpShow_ = false;
    const int32_t points = apdat_->town_->developPoints_;
    // A new gain restarts the notice and shows just its own difference: 100 to 130 shows 30, and
    // 130 to 135 after that shows 5. A loss is taken over without a notice, so winning the points
    // back counts as a gain.
    if (points > townDevelop_) {
        notices_.townDevUpValue_ = points - townDevelop_;
        notices_.townDevUpShow_ = true;
        notices_.townDevUpFrame_ = 0;
    }
    townDevelop_ = points;
}

void GameForm::UpdateState(bool is_first, bool world_moves) {
    if (state_ == STATE_MAIN) {
        // GameUpdate runs in both ticks, UpdateMain in the first alone. The state is asked again
        // because GameUpdate may have left STATE_MAIN.
        if (!GameUpdate() && is_first && state_ == STATE_MAIN) UpdateMain();
    } else if (state_ == STATE_BATTLE) {
        UpdateBattle(world_moves);
    } else if (IsCursorState()) {
        UpdateCommand(is_first);
    }
}

// What hangs at the cursor blinks, the arrows around a dragged building fade, and the balloons of a choice give up.
void GameForm::UpdateMarks() {
    if (IsCursorState()) display_.constructBlinkWait_ = (display_.constructBlinkWait_ + 1) % BLINK_FRAMES;
    if (IsDraggingCursor()) ++drag_.touchBuildDragFrame_;
    ForgetStaleSelection();
    CloseStaleChoice();
}

// The checks go by rank: the silence of the result comes before a boss's entrance, and that before
// the battle tune. In the first frames of the result the tune still plays on.
int32_t GameForm::ChooseBgm() const {
    const BattleInfo* const raid = apdat_->battleInfo_.get();
    if (!raid) return apdat_->GetMainBGM();
    if (raid_.mode_ == BattleModes::Result && frame_ > 1) return SILENCE;
    if (raid->showBoss_ && raid->bossFrame_ >= BOSS_TUNE_FRAME) return R::Sound::BOSS;

    // The opening of the first wave keeps the town's tune until frame 30; with waveIndex_ above 0
    // the battle tune plays from the start.
    const bool has_begun = raid_.mode_ == BattleModes::Start
                               ? frame_ >= BATTLE_TUNE_FRAME || raid->waveIndex_ > 0
                               : raid_.mode_ == BattleModes::Battle || raid_.mode_ == BattleModes::Result ||
                                     raid_.mode_ == BattleModes::Wave;
    if (!has_begun) return apdat_->GetMainBGM();
    return raid->CheckGreetingBoss() ? R::Sound::BOSS : R::Sound::BATTLE;
}

// --- States -------------------------------------------------------------------------------------------------

void GameForm::ChangeBack() {
    // Half-finished roads and ranges are dropped first, so that the next command does not start
    // from an old corner.
    command_.buildRoadStart_ = command_.replaceRangeBegin_ = library::Location::Null;
    ChangeState(apdat_->IsBattleScene() ? STATE_BATTLE : STATE_MAIN);
}

bool GameForm::IsCursorState() const { return NeedsCursor(state_); }

bool GameForm::IsBuildState() const { return IsCursorState() && state_ != STATE_SUMMON && state_ != STATE_GUIDE; }

// STATE_REPLACE has two stages: until a model is chosen the player is still picking what to
// replace, and nothing is being placed.
bool GameForm::IsPlacing() const { return command_.buildModel_ && (state_ == STATE_BUILD || state_ == STATE_REPLACE); }

// state_ is already the new state here and `before` is the one that was left.
void GameForm::OnChangeState(const Setting& before) {
    apdat_->World().WakeAll();
    GameMap& map = apdat_->Map();
    const bool has_cursor = IsCursorState();
    map.showBlindChip_ = has_cursor;
    world_->Camera.MoveToTouchEnable = has_cursor;
    world_->Camera.CursorToTouchEnable = !has_cursor;
    world_->Refresh();
    // The light is renewed on the way between playing and a cursor state, in both directions. Main
    // to build does it; build to build range, or main to battle, does not.
    if (has_cursor ? LetsWorldPlay(before) : LetsWorldPlay(state_) && NeedsCursor(before)) map.UpdateLighting();
    map.SetGrid(IsBuildState());

    if (state_ == STATE_MAIN) mcInfo_ = MCINFO_NONE;
    frame_ = 0;
    dialog_ = nullptr;
    pointing_.drawSelectFrame_ = false;
    glide_.isBuildTrack_ = false;
}

void GameForm::OnUpdateSoftLabel(SoftButton& softL, SoftButton& softR, SoftButton& softM) {
    if (state_ == STATE_MAIN) {
        // On an overlapping pad the labels stay as they came in. Otherwise just the unset ones are
        // replaced, and a label set elsewhere is kept.
        if (pad_->IsOverlapStyle()) return;
        if (softL == Soft::NONE) softL = Soft::EMPTY;
        if (softR == Soft::NONE) softR = Soft::EMPTY;
    } else if (IsPlacing()) {
        if (CanRotate()) softL = Soft::ROTATE;
        if (!apdat_->IsBattleScene()) softM = Soft::DICTIONARY;
    } else if (state_ == STATE_REPLACE) {
        softL = command_.replaceRangeMode_ ? Soft::REPLACE : Soft::RANGE;
    } else if (state_ == STATE_BATTLE && raid_.mode_ == BattleModes::Battle) {
        softL = Soft::SUMMON;
        softR = Soft::MENU;
        softM = GetSpeedLabel();
    } else if (state_ == STATE_SUMMON) {
        softL = summoning_.selectSummonId_ == Summoning::PICK_UP ? Soft::SUMMON : Soft::PICK;
    }
}

bool GameForm::AskForTermination() {
    // The question goes on top of whatever form is open, not on this one. The cast gives null when
    // there is no top form or it is of another kind, and then nothing is asked.
    auto* const top = dynamic_cast<MyFormBase*>(formMan_->GetTopForm());
    if (!top || screens::IsTownWhole()) return false;
    return top->Push(screens::GetQuitQuestion(), YES_NO, NO, [](const VfFormBase& answer) {
        if (answer.result_ == YES) library::IApplication::GetCurrentApp().Gameover();
    });
}

// --- Touch values -------------------------------------------------------------------------------------------

int32_t* GameForm::FindTouchValue(int32_t type) {
    // The low 16 bits are masked off, so a type with a number added there still finds the same
    // field. Null sends the getter and the setter on to the base class.
    switch (type & ~0xFFFF) {
    case GameView::VALUE_SELECT: return &select_;
    case GameView::VALUE_SCROLL: return &scrollValue_;
    case GameView::VALUE_PAGE: return &page_;
    default: return nullptr;
    }
}

int32_t GameForm::GetTouchValue(int32_t type, int32_t index) {
    const int32_t* const own = FindTouchValue(type);
    // For the form's own three values the index plays no part.
    return own ? *own : MyFormBase::GetTouchValue(type, index);
}

void GameForm::SetTouchValue(int32_t type, int32_t value) {
    if (int32_t* const own = FindTouchValue(type)) *own = value;
    else MyFormBase::SetTouchValue(type, value);
}

}  // namespace game
