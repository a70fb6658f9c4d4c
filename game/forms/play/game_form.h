// The play screen. It shows the town and lets it run, and in its other states the player builds, moves, removes,
// opens land and fights raids. Each play has its own.
//
// A frame has one tick, or two at double speed; keys and touches act in the first. What a command does to the town is
// in building/ and needs no screen; drawing/ shows the screen, and raid/ runs a raid on it.
#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <vector>

#include "game/forms/parts/soft.h"
#include "game/forms/play/build_command.h"
#include "game/forms/play/build_display.h"
#include "game/forms/play/build_hints.h"
#include "game/forms/play/building/placement.h"
#include "game/forms/play/cursor_drag.h"
#include "game/forms/play/cursor_glide.h"
#include "game/forms/play/game_form_base.h"
#include "game/forms/play/play_notices.h"
#include "game/forms/play/pointing.h"
#include "game/forms/play/raid/mana_flight.h"
#include "game/forms/play/raid/raid_lesson.h"
#include "game/forms/play/raid/raid_state.h"
#include "game/forms/play/raid/summoning.h"
#include "game/forms/play/touch_choice.h"

namespace framework {
class WorldComponent;
}

namespace game {

class Building;
class ChipModel;
class Human;
class LandArea;
class MapChip;
class MonsterData;
class QuestData;
struct Quote;

class GameForm : public GameFormBase {
    using Label = framework::VfSoftLabel;

public:
    static constexpr Setting STATE_MAIN{0, "STATE_MAIN", Soft::ITEM, Label::MENU};  // the town runs
    static constexpr Setting STATE_BUILD{1, "STATE_BUILD", Label::NONE, Label::MODORU};
    static constexpr Setting STATE_BUILD_RANGE{2, "STATE_BUILD_RANGE", Label::NONE, Label::MODORU};  // roads
    static constexpr Setting STATE_DESTRUCT{3, "STATE_DESTRUCT", Label::NONE, Label::MODORU};
    static constexpr Setting STATE_CATCH{4, "STATE_CATCH", Label::NONE, Label::NONE};  // the cursor glides to a cell
    static constexpr Setting STATE_REPLACE{5, "STATE_REPLACE", Label::NONE, Label::MODORU};
    static constexpr Setting STATE_BATTLE{6, "STATE_BATTLE", Label::NONE, Label::NONE};
    static constexpr Setting STATE_SUMMON{7, "STATE_SUMMON", Label::NONE, Label::MODORU};
    static constexpr Setting STATE_GUIDE{8, "STATE_GUIDE", Label::NONE, Label::MODORU};  // which inn takes a guest
    static constexpr Setting STATE_DEVELOP{9, "STATE_DEVELOP", Label::NONE, Label::MODORU};
    static constexpr Setting STATE_ARRIVED{10, "STATE_ARRIVED", Label::NONE, Label::NONE};  // a newcomer is shown

    using BattleModes = RaidState::BattleModes;
    using BattleResult = RaidState::BattleResult;

    static constexpr int32_t CURSOR_HIDE_WAIT = 40;  // ticks that the cursor of the keys stays
    static constexpr int32_t TOWNDEVUP_SHOW = 60;    // frames that a rise of the development points is shown
    static constexpr int32_t BLINK_FRAMES = 20;      // shown and hidden
    static constexpr int32_t JOB_MASTER_TEXT = 15, JOB_MASTER_BONUS = 60;  // frames at which its two pages begin

    // What the map tells about its buildings.
    static constexpr int32_t MCINFO_NONE = 0, MCINFO_LEVEL = 1, MCINFO_QUALITY = 2, MCINFO_END = 3;
    // The buttons below the cursor.
    static constexpr int32_t BUILDCMD_NONE = -1, BUILDCMD_OK = 0, BUILDCMD_ROT = 1, BUILDCMD_BACK = 2,
                             BUILDCMD_SHIKIGAMI = 3;

    GameForm();
    ~GameForm() override;
    const char* ClassName() const override { return "GameForm"; }

    bool Init() override;
    bool Update() override;
    bool Finish() override;
    void Draw(library::Graphics& g) override;
    bool AskForTermination() override;  // in a raid or a contest the usual question is answered too quickly
    void OnChangeState(const Setting& before) override;
    void OnUpdateSoftLabel(framework::SoftButton& softL, framework::SoftButton& softR,
                           framework::SoftButton& softM) override;
    int32_t GetTouchValue(int32_t type, int32_t index) override;
    void SetTouchValue(int32_t type, int32_t value) override;

    // --- States -----------------------------------------------------------------------------------------------

    void ChangeBack();           // to the raid if there is one, else to the town
    bool IsBuildState() const;   // the town itself is being changed
    bool IsCursorState() const;  // that, or another cell is being chosen: for a shikigami, for a guest
    bool IsPlacing() const;      // one building hangs at the cursor, a new or a moved one

    // These enter one. Always true.
    bool BuildMode(ChipModel* model, int32_t buildFrame);  // −1: the model's own frame
    bool ReplaceMode(MapChip* from);                       // null: the player is yet to pick a building up
    bool DestructMode();
    bool DevelopMode();
    bool SummonMode(MonsterData* shikigami);  // null: to pick them up
    void GuideMode(QuestData& invite);
    void ArriveMode(Human& h);

    void StartCatch(MapChip& mc);   // the cursor glides there
    void StartCatch(Human& human);  // the camera follows, and he is pointed out
    void Follow(Human* human);      // only the camera; null: it stays

    // --- The cursor -------------------------------------------------------------------------------------------

    library::Point GetCursorPoint() const;        // where a dragged building stands
    library::Location GetCursorLocation() const;  // may lie outside the map, as the next one
    library::Location GetPointedCell(const library::Point& place) const;
    MapChip* GetCursorChip() const;  // null there
    MapChip* GetFocusChip() const;   // the one that was touched last, or else that
    bool IsDraggingCursor() const;
    bool IsBlinkOn() const;                                       // what hangs at the cursor is shown in this frame
    bool IsBuildEffectCell(const library::Location& cell) const;  // something has just been built or summoned there
    Human* GetFollowedHuman() const;                              // by the camera; null: nobody

    std::vector<Human*> GetHumans(int32_t x, int32_t y) const;  // at a point of the world, the nearest first
    Human* GetHuman(int32_t x, int32_t y) const;
    MapChip* GetTouchCell(int32_t x, int32_t y) const;
    bool PickTip(int32_t x, int32_t y);  // true: there was one nearby

    bool SelectChip(MapChip& mc);  // opens the screen of its building; false: it has none
    void SelectHuman(Human& human);
    void Choose(const TouchChoice::Target& target);
    static bool IsInterrupted(const LandArea& area);  // raiders have stopped its development
    void DoContinueDevelop(LandArea& area);           // asks whether to go on clearing it
    void SkipJobMaster();

    // --- Building ---------------------------------------------------------------------------------------------

    Placement GetPlacement() const;                                  // of the command's model, which must be there
    bool CheckBuildPermission(const library::Location& cell) const;  // the present command may be given there
    bool ShowsGoodPlaces() const;
    bool IsPutBack(const MapChip& chip) const;  // the moved building would stand there as it stood
    library::Rect GetBuildRange() const;        // from the first corner to the cursor; Rect::Null without one
    library::Rect GetReplaceRangeArea() const;
    int64_t GetBuildPrice() const;  // of what the next command would build
    std::span<const int32_t> GetBuildCommand() const;
    void OnTouchCommand(const library::TouchEvent& e);  // of one of its buttons
    void Rotate();
    void ReturnToMenu();

    // Around every change of the town by the player: building/town_works.h makes the changes.
    void BuildBefore();
    void BuildAfter();
    void ResetOffscreen();                 // the map's picture is drawn anew
    int32_t GetTravelSceneHeight() const;  // of the strip on which contestants travel; 0: it is not shown

    // --- Summoning --------------------------------------------------------------------------------------------

    void ChangeShikigami();                                 // to the next one that the player has
    bool CheckSummon(const library::Location& cell) const;  // the chosen one fits there, or one can be picked up
    void SummonAt(const library::Location& cell);           // or says why not

    // --- Raids (raid/) ----------------------------------------------------------------------------------------

    void BeginRaid();  // that AppData has just started
    void ChangeMode(BattleModes mode);
    void Retire();
    void UpdateRaidRoute();
    void UpdateBattle(bool world_moves);  // a tick of the battle state
    void AddManaPointPiece(int32_t points, const library::Point& pos = library::Point::Null);
    void UpdateManaPointPiece();  // in every tick

    // Into the world, in every state. Each looks for itself whether it has something to show.
    void RenderSummonCursor(library::Graphics& g) const;  // the cell's outline and the chosen shikigami
    void RenderRaidActors(library::Graphics& g) const;    // flags on the targets, onmyoji and offering, the boss
    void RenderRaidMarks(library::Graphics& g) const;     // summon grid, posts, reach, route and statues
    // Over the top bar during a raid, and over everything in the battle state.
    void DrawManaPieces(library::Graphics& g) const;
    void DrawBattleOverlay(library::Graphics& g);

    // --- Fields -----------------------------------------------------------------------------------------------

    framework::WorldComponent* world_ = nullptr;  // one of the form's components, from Init on
    int32_t frame_ = 0;                           // ticks since the state or the battle mode changed

    BuildCommand command_;
    BuildHints hints_;
    BuildDisplay display_;
    CursorDrag drag_;
    Pointing pointing_;
    TouchChoice choice_;
    CursorGlide glide_;
    PlayNotices notices_;

    RaidState raid_;
    RaidLesson lesson_;
    ManaFlight mana_;
    Summoning summoning_;

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    void StartCatch2(MapChip& mc);  // the same, within the present state
    int32_t GetGameWidth() const;   // of the map's view, in pixels of the world
    int32_t GetGameHeight() const;
    void DeceideJobMaster();  // opens the screen of whom the notice praises
    // The cell, and all that can be reached from it over the sides of cells that differ, becomes `replace`.
    static void Fill(library::Grid<uint8_t>& map, int32_t xi, int32_t yi, bool replace);

private:
    int32_t ChooseBgm() const override;
    bool IsTownRunning() const override { return state_ == STATE_MAIN; }

    void AttachWorld();
    void FitView() const;
    bool IsDoubleSpeed() const;
    void Tick(bool is_first);
    bool DoesWorldMove() const;
    void WatchDevelopPoints(bool is_first);
    void UpdateState(bool is_first, bool world_moves);
    void UpdateMarks();
    int32_t* FindTouchValue(int32_t type);

    // drawing/hud.cpp
    void DrawMap(library::Graphics& g);
    void DrawTop(library::Graphics& g);

    // game_form_cursor.cpp
    library::Rect GetOpenScreen() const;  // between the bars
    void UpdateKeyCursor();
    bool FocusAtCursor();
    void ScrollAtEdge();
    void WatchFollowedHuman();
    void BeginGlide(MapChip* chip);
    bool UpdateGlide(bool is_first);  // false: the tick ends here
    void GlideCursor(const library::Point& target);
    void EndGlide();
    void ShowSelectFrame();
    void ForgetStaleSelection();

    // game_form_touch.cpp
    void OnTouchCamera(int32_t type, const library::TouchEvent& e);
    void ForgetTouched();
    void OnTouchDown(const library::Point& place);
    void ClickCommand(int32_t command);
    void TouchTown(const library::Point& place);
    void TouchHuman(Human& human);
    void CloseStaleChoice();
    void OpenChoice(const library::Point& place, MapChip* chip, std::span<Human* const> humans);
    void TouchCursor(const library::Point& place);
    bool IsWorthTapping(const library::Location& cell) const;
    void LetGoOfCursor();  // it stays where it was dragged
    void EndTouch();

    // game_form_main.cpp
    void UpdateMain();
    void SelectAtCursor();
    void UpdateJobMaster();

    // game_form_build.cpp
    void BeginCommand(const Setting& state, ChipModel* model);
    void UpdateBuildPermission();
    void ExplainGoodPlaces();
    bool CanRotate() const;
    void UpdateCommand(bool is_first);
    void UpdateCommandKeys();
    void Decide(MapChip& chip);
    bool Accept(const Quote& quote);
    void BuildAt(const library::Location& cell);
    bool SelectSite(const library::Location& cell);
    void LayAt(const library::Location& cell);
    void ReplaceAt(MapChip& chip);
    void ChooseReplaceCorner(const library::Location& cell);
    void UpdateReplaceKeys();
    void DestructAt(MapChip& chip);
    void RemoveAt(MapChip& chip);

    // game_form_land.cpp
    void DevelopAt(const library::Location& cell);
    void ShowDeveloping();
    void GuideTo(const MapChip& chip);

    // game_form_summon.cpp
    bool UpdateTutorial();
    void UpdateSummonKeys();
    void PickUpAt(const library::Location& cell);

    static inline bool initializing_ = false;  // Init is running

    int32_t mcInfo_ = MCINFO_NONE;
    int32_t destructRoadModel_ = 0;                    // what the removal of a rectangle takes away
    QuestData* inviteQuest_ = nullptr;                 // whose guest is led to an inn
    int32_t selectSummonBackup_ = Summoning::PICK_UP;  // the shikigami to come back to after picking up; or PICK_UP
    int32_t cursorPressCnt_ = 0;  // ticks for which a dragged cursor has been at an edge of the screen
    int32_t focusWait_ = 0;       // ticks until a walker whom the cursor has left loses the focus
    bool touchPickMode_ = false;  // drags collect tips
    library::Point touchDownPoint_ = library::Point::Null;  // of a finger on one of the command's buttons
    int32_t townDevelop_ = 0;                               // the development points as last seen
    int32_t select_ = 0, scrollValue_ = 0, page_ = 0;
};

}  // namespace game
