// The play screen. It shows the town and lets it run, and in its other states the player builds, moves, removes,
// opens land and fights raids. Each play has its own.
//
// A frame has one tick, or two at double speed; keys and touches act in the first. What a command does to the town is
// in building/ and needs no screen; drawing/ shows the screen, and raid/ runs a raid on it.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <variant>
#include <vector>

#include "framework/world/live_ref.h"
#include "game/forms/parts/soft.h"
#include "game/forms/play/building/placement.h"
#include "game/forms/play/game_form_base.h"
#include "game/forms/play/raid/raid_state.h"
#include "game/forms/play/summon_chip.h"
#include "library/types/grid.h"

namespace library {
class TextLayout;
}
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
class SpecialtyTownData;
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

    enum class BattleModes : int32_t { StartOnmyoji, StartBoss, Start, Battle, Result, Wave, ResultOnmyoji };
    enum class BattleResult : int32_t { Lose, Win };

    // Steps of the first raid's lesson.
    static constexpr int32_t TUTORIAL_NONE = 0;
    static constexpr int32_t TUTORIAL_BEGUN = 1;
    static constexpr int32_t TUTORIAL_SUMMON = 2;    // the raid waits for the first shikigami
    static constexpr int32_t TUTORIAL_SUMMONED = 3;  // the tutor is about to speak
    static constexpr int32_t TUTORIAL_LEAVE = 4;     // it ends with the summon state

    static constexpr int32_t CURSOR_HIDE_WAIT = 40;  // ticks that the cursor of the keys stays
    static constexpr int32_t TOWNDEVUP_SHOW = 60;    // frames that a rise of the development points is shown
    static constexpr int32_t BLINK_FRAMES = 20;      // shown and hidden
    static constexpr int32_t JOB_MASTER_TEXT = 15, JOB_MASTER_BONUS = 60;  // frames at which its two pages begin
    static constexpr int32_t PICK_UP = -1;                                 // in place of a shikigami to summon

    // What the map tells about its buildings.
    static constexpr int32_t MCINFO_NONE = 0, MCINFO_LEVEL = 1, MCINFO_QUALITY = 2, MCINFO_END = 3;
    // The buttons below the cursor.
    static constexpr int32_t BUILDCMD_NONE = -1, BUILDCMD_OK = 0, BUILDCMD_ROT = 1, BUILDCMD_BACK = 2,
                             BUILDCMD_SHIKIGAMI = 3;

    // Mana on its way to the gauge. Points are on the screen.
    struct ManaPointPiece {
        library::Point begin_;
        library::Point to_;                            // from the gauge
        library::Point pivot_ = library::Point::Null;  // bends its way; chosen when it is first drawn
        int32_t frame_ = 0;
        int32_t points_ = 0;
        int32_t delay_ = 0;   // ticks until it starts
        int32_t length_ = 0;  // ticks of its flight; 0 until it is first drawn
    };

    // A place where the held model would help to make a street.
    struct GoodMarker {
        library::Point position;
        int32_t value = 0;
    };

    using TouchTarget = std::variant<MapChip*, framework::LiveRef<Human>>;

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
    void Choose(const TouchTarget& target);
    static bool IsInterrupted(const LandArea& area);  // raiders have stopped its development
    void DoContinueDevelop(LandArea& area);           // asks whether to go on clearing it
    void SkipJobMaster();

    // --- Building ---------------------------------------------------------------------------------------------

    Placement GetPlacement() const;                                  // of `buildModel_`, which must be there
    bool CheckBuildPermission(const library::Location& cell) const;  // the present command may be given there
    bool ShowsGoodPlaces() const;
    bool IsPutBack(const MapChip& chip) const;  // the moved building would stand there as it stood
    library::Rect GetBuildRange() const;        // from `buildRoadStart_` to the cursor; Rect::Null without a start
    library::Rect GetReplaceRangeArea() const;
    int64_t GetBuildPrice() const;  // of what the next command would build
    std::span<const int32_t> GetBuildCommand() const;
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
    void RenderSummonCursor(library::Graphics& g);  // the cell's outline and the chosen shikigami
    void RenderRaidActors(library::Graphics& g);    // flags on the targets, onmyoji and offering, the boss
    void RenderRaidMarks(library::Graphics& g);     // summon grid, posts, reach, route and statues
    // Over the top bar during a raid, and over everything in the battle state.
    void DrawManaPieces(library::Graphics& g);
    void DrawBattleOverlay(library::Graphics& g);

    // --- Fields -----------------------------------------------------------------------------------------------

    static inline bool initializing_ = false;  // Init is running

    framework::WorldComponent* world_ = nullptr;  // one of the form's components, from Init on
    int32_t frame_ = 0;                           // ticks since the state or the battle mode changed
    int32_t mcInfo_ = MCINFO_NONE;

    // The command.
    ChipModel* buildModel_ = nullptr;                             // being placed or moved
    int32_t buildFrame_ = 0;                                      // says its rotation
    SpecialtyTownData* buildSpecialty_ = nullptr;                 // the street that the build menu showed
    library::Location buildRoadStart_ = library::Location::Null;  // first corner of what is laid or removed
    int32_t destructRoadModel_ = 0;                               // what that removal takes away
    library::Location replaceFrom_ = library::Location::Null;     // anchor of the building that was picked up
    bool replaceRangeMode_ = false;                               // a whole rectangle is moved
    library::Location replaceRangeBegin_ = library::Location::Null;
    QuestData* inviteQuest_ = nullptr;
    library::Grid<uint8_t> buildPermissions_;
    library::Grid<int32_t> buildGoodMap_;       // empty until the story shows good places
    std::vector<GoodMarker> buildGoodMarkers_;  // from the top down

    // How it is shown.
    int32_t constructBlinkWait_ = 0;
    int32_t moodCircleFrame_ = 0;
    library::Location buildEffectCell_;
    int32_t buildEffectWait_ = 0;                            // ticks
    library::Location builtCell_ = library::Location::Null;  // of the last building, until the cursor leaves it

    // A finger that drags the cursor.
    bool touchBuildDrag_ = false;
    int32_t touchBuildDragFrame_ = 0;
    library::Point touchBuildDragEnd_ =
        library::Point::Null;                               // the world's cursor, while it rests where the drag ended
    library::Point buildDragOffset_;                        // from the finger to the building
    library::Point touchDownPoint_ = library::Point::Null;  // on one of the buttons
    bool forceTouch_ = false;                               // it slid off that and moves the view
    bool touchPickMode_ = false;                            // drags collect tips
    int32_t touchDisableWait_ = 0;                          // frames
    int32_t cursorPressCnt_ = 0;                            // ticks at an edge of the screen

    // What the player points at.
    framework::LiveRef<Human> focus_;  // under the cursor
    int32_t focusWait_ = 0;
    framework::LiveRef<Human> onTouchHuman_;
    MapChip* onTouchChip_ = nullptr;
    int64_t onTouchTime_ = 0;  // milliseconds
    bool drawSelectFrame_ = false;
    library::PointF selectTouchCamera_;  // the frame goes when the camera leaves this position
    int32_t cursorHideWait_ = 0;
    bool touchChoiceOn_ = false;  // a touch has hit several things, and balloons ask which
    std::vector<TouchTarget> touchChoiceTargets_;
    int32_t touchChoiceFrame_ = 0;
    library::Point touchChoicePoint_;  // on the screen

    // Where the cursor glides.
    framework::LiveRef<Human> catchHuman_, arrivedHuman_;
    MapChip* catchMapChip_ = nullptr;
    library::Point catchStartCursor_;
    int32_t catchFrame_ = 0;
    bool isBuildTrack_ = false;
    framework::LiveRef<Human> cursorHuman_;  // whom the camera has just begun to follow
    int32_t cursorHumanFrame_ = 0;

    // Notices.
    bool cloudShow_ = false;  // they part when the screen opens
    int32_t cloudFrame_ = 0;
    int32_t townDevelop_ = 0;  // the development points as last seen
    bool townDevUpShow_ = false;
    int32_t townDevUpValue_ = 0, townDevUpFrame_ = 0;
    std::unique_ptr<library::TextLayout> textJobMaster_;
    int32_t jobMasterPage_ = 0;  // the frame at which the one in it began
    bool jobMasterSkip_ = false;

    // A raid.
    BattleModes mode_ = BattleModes::StartOnmyoji;
    BattleResult battleResult_ = BattleResult::Lose;
    int32_t battleProcess_ = 0, battleFrame_ = 0;  // ticks; the start of a raid resets them
    int32_t battleTimeFrame_ = 0;                  // ticks of fighting
    bool battlePause_ = false;
    int32_t battleTutorial_ = TUTORIAL_NONE;
    library::Location battleTutorialSummon_ = library::Location::Null;  // the cell that the lesson proposes
    framework::LiveRef<Building> brokenHouse_;
    int32_t brokenHouseFrame_ = 0;
    std::vector<ManaPointPiece> manaPointList_;
    int32_t mpHealFrame_ = 0;  // the gauge flashes from 1 on
    RaidState raid_;

    int32_t selectSummonId_ = 0;  // a row of the monsters, or PICK_UP
    int32_t selectSummonBackup_ = PICK_UP;
    std::vector<int32_t> summonList_;  // those that the player has
    library::Grid<SummonChip> summonMap_;

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    void StartCatch2(MapChip& mc);  // the same, within the present state
    int32_t GetGameWidth() const;   // of the map's view, in pixels of the world
    int32_t GetGameHeight() const;
    void DeceideJobMaster();  // opens the screen of whom the notice praises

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
    int32_t* FindTouchValue(int32_t type);

    // drawing/hud.cpp
    void DrawMap(library::Graphics& g);
    void DrawTop(library::Graphics& g);

    // game_form_cursor.cpp
    void UpdateKeyCursor();
    bool FocusAtCursor();
    void ScrollAtEdge();
    void WatchFollowedHuman();
    void BeginGlide(MapChip* chip);
    bool UpdateGlide(bool is_first);  // false: the tick ends here
    void GlideCursor(const library::Point& target);
    void EndGlide();
    void ShowSelectFrame();

    // game_form_touch.cpp
    void OnTouchCamera(int32_t type, const library::TouchEvent& e);
    void ForgetTouched();
    void OnTouchDown(const library::Point& place);
    void TouchTown(const library::Point& place);
    void TouchHuman(Human& human);
    void OpenChoice(const library::Point& place, MapChip* chip, std::span<Human* const> humans);
    void TouchCursor(const library::Point& place);
    bool IsWorthTapping(const library::Location& cell) const;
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

    // game_form_land.cpp
    void DevelopAt(const library::Location& cell);
    void ShowDeveloping();
    void GuideTo(const MapChip& chip);

    // game_form_summon.cpp
    bool UpdateTutorial();
    void UpdateSummonKeys();
    void PickUpAt(const library::Location& cell);

    bool wasTop_ = false;  // in the last frame that was drawn
    int32_t select_ = 0, scrollValue_ = 0, page_ = 0;
};

}  // namespace game
