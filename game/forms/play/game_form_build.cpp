// The states in which the player builds, lays roads, moves and removes.
#include <algorithm>

#include "framework/world/world_component.h"
#include "game/data/chip_model.h"
#include "game/data/event_data.h"
#include "game/data/item_data.h"
#include "game/data/specialty_town_data.h"
#include "game/forms/play/building/town_works.h"
#include "game/forms/play/game_form.h"
#include "game/forms/screens/openers.h"
#include "game/forms/screens/sub_form.h"
#include "game/save/s.h"
#include "game/shared/popup_message.h"
#include "game/state/app_data.h"
#include "game/state/settlers.h"
#include "game/state/town.h"
#include "game/town/buildings/building.h"
#include "game/town/map/game_map.h"
#include "game/town/map/map_chip.h"
#include "library/app/canvas.h"
#include "library/media/text_layout.h"

namespace game {

using library::Canvas;
using library::Location;

namespace {

constexpr int32_t BUILD_EFFECT_TICKS = 40;
constexpr int32_t GOOD_MARKER_HEIGHT = 10;

// Keys of messages on the ticker.
constexpr std::string_view BUILD_HINT = "100";

}  // namespace

// --- Entering -----------------------------------------------------------------------------------------------

void GameForm::BeginCommand(const Setting& state, ChipModel* model) {
    // Coming from the town, the cursor starts afresh; a change from one command to another leaves
    // it where it is. Without a model, as in moving or removing, or with a garden, the map shows
    // levels.
    if (state_ == STATE_MAIN) {
        world_->ResetCursor();
        if (!model || model->Check(ChipModel::FLAG_GARDEN)) mcInfo_ = MCINFO_LEVEL;
    }
    // Replaces the held model and wipes the corner and the picked-up cell, so ReplaceMode sets its
    // own afterwards. buildFrame_ is left alone, which lets BuildMode set it first.
    command_.buildModel_ = model;
    command_.buildRoadStart_ = command_.replaceFrom_ = Location::Null;
    display_.constructBlinkWait_ = display_.moodCircleFrame_ = 0;
    glide_.catchHuman_ = nullptr;
    pointing_.onTouchChip_ = nullptr;
    glide_.isBuildTrack_ = false;
    ChangeState(state);
    world_->Refresh();
}

bool GameForm::BuildMode(ChipModel* model, int32_t buildFrame) {
    const ChipModel& held = library::Deref(model);
    command_.buildFrame_ = buildFrame == -1 ? held.frame_ : buildFrame;
    BeginCommand(held.Check(ChipModel::FLAG_CONTINUE) ? STATE_BUILD_RANGE : STATE_BUILD, model);
    UpdateBuildPermission();
    return true;
}

// Serves both steps of a move: null empties the hand and waits for a pick, a chip takes its
// building up. Any cell of the building will do, since model, frame and cell are read from the
// anchor.
bool GameForm::ReplaceMode(MapChip* from) {
    BeginCommand(STATE_REPLACE, nullptr);
    if (!from) return true;
    const MapChip& anchor = GetAnchorChip(*from);
    command_.buildModel_ = anchor.Model();
    command_.buildFrame_ = anchor.Frame();
    command_.replaceFrom_ = GetCell(anchor);
    world_->ResetCursor();
    UpdateBuildPermission();
    return true;
}

bool GameForm::DestructMode() {
    BeginCommand(STATE_DESTRUCT, nullptr);
    return true;
}

// The button below the cursor leads to the menu that the command came from.
void GameForm::ReturnToMenu() {
    if (state_ == STATE_SUMMON || (state_ == STATE_BUILD && command_.buildModel_->Check(ChipModel::FLAG_AMULET))) {
        ChangeState(STATE_BATTLE);
        Push(screens::MakeSummon());
        return;
    }
    SpecialtyTownData* const street = command_.buildSpecialty_;
    // True only while a building from the street's own combination is held. The state is asked
    // before the model, because in other states the model may be null.
    const bool builds_street = street && state_ == STATE_BUILD && street->ContainsCombination(*command_.buildModel_);
    Push(street ? screens::MakeStreetBuildMenu(*street, !builds_street) : screens::MakeBuildMenu());
    ChangeBack();
}

// --- What is allowed ----------------------------------------------------------------------------------------

Placement GameForm::GetPlacement() const {
    return {library::Deref(command_.buildModel_), command_.buildFrame_, command_.replaceFrom_};
}

// Answers for one cell by the rule of the present state. The order matters: the cases that need no
// model come first, then a missing model refuses, and only then is GetPlacement reached, which
// must have one.
bool GameForm::CheckBuildPermission(const Location& cell) const {
    GameMap& map = apdat_->Map();
    const MapChip* const chip = map.GetMapChipFromLocation(cell);
    if (!chip) return false;
    if (state_ == STATE_DEVELOP) return CanDevelop(map, cell) && chip->ModelId() != ChipModel::ID_WALL;
    if (state_ == STATE_DESTRUCT) return CanDestructNow(chip);
    if (state_ == STATE_GUIDE) return CanInvite(chip);
    if (state_ == STATE_SUMMON) return CheckSummon(cell);
    if (state_ == STATE_REPLACE && !command_.replaceFrom_) return CanReplace(chip);
    if (!command_.buildModel_) return false;
    // The first corner of a range has a rule of its own. Once it is set, the cell is judged like
    // that of a single building.
    if (state_ == STATE_BUILD_RANGE && !command_.buildRoadStart_)
        return map.CheckLot(cell.Xi, cell.Yi) && CanBeginRange(map, GetPlacement(), cell);
    return IsPlaceFor(map, GetPlacement(), cell);
}

// For the marks that cover the whole map. The cursor's own cell is asked anew each time.
void GameForm::UpdateBuildPermission() {
    // The marks hold for one model, frame and town, so this has to run again when one of them
    // changes: on entering, on turning and after a change of the map.
    if (!IsPlacing()) return;
    const GameMap& map = apdat_->Map();
    hints_.buildPermissions_ = {map.Height(), map.Width()};
    map.ForEachChip(map.WholeArea(), [&](const MapChip& chip) {
        hints_.buildPermissions_[chip.Yi()][chip.Xi()] = IsBuildPossible(map, GetPlacement(), GetCell(chip));
    });
    // Emptied before the flag is asked, so that without the guide nothing is left over from an
    // earlier model and ShowsGoodPlaces says no.
    hints_.buildGoodMap_ = {};
    hints_.buildGoodMarkers_.clear();
    if (!apdat_->Check(SaveData::FLAG_BUILDGUIDE)) return;

    hints_.buildGoodMap_ = FindGoodPlaces(map, *command_.buildModel_);
    map.ForEachChip(map.WholeArea(), [&](const MapChip& chip) {
        const library::Point center = chip.GetCenter();
        if (const int32_t value = hints_.buildGoodMap_[chip.Yi()][chip.Xi()])
            hints_.buildGoodMarkers_.push_back({{center.X, center.Y, GOOD_MARKER_HEIGHT}, value});
    });
    std::ranges::stable_sort(hints_.buildGoodMarkers_, {},
                             [](const BuildHints::GoodMarker& marker) { return marker.position.Y; });
}

bool GameForm::ShowsGoodPlaces() const { return IsPlacing() && !hints_.buildGoodMap_.IsEmpty(); }

void GameForm::ExplainGoodPlaces() {
    // The story may begin to show them while a building is in hand.
    if (IsPlacing() && !ShowsGoodPlaces() && apdat_->Check(SaveData::FLAG_BUILDGUIDE)) UpdateBuildPermission();
    if (state_ == STATE_BUILD && ShowsGoodPlaces() && !hints_.buildGoodMarkers_.empty())
        apdat_->TryExecEvent(EventData::ID_BUILDGUIDE_EXPLAIN, command_.buildModel_->name_);
}

library::Rect GameForm::GetBuildRange() const {
    // Laying goes through GetRange, which takes the placement into account; removal holds no model
    // and gets the plain span between the corners.
    if (!command_.buildRoadStart_) return library::Rect::Null;
    const Location cursor = GetCursorLocation();
    return command_.buildModel_ ? GetRange(GetPlacement(), command_.buildRoadStart_, cursor)
                                : GetSpan(command_.buildRoadStart_, cursor);
}

library::Rect GameForm::GetReplaceRangeArea() const {
    return GetSpan(command_.replaceRangeBegin_, GetCursorLocation());
}

int64_t GameForm::GetBuildPrice() const {
    if (!command_.buildRoadStart_) return library::Deref(command_.buildModel_).GetBuildPrice();
    return TownWorks(apdat_->Map()).QuoteLay(GetPlacement(), GetBuildRange()).price;
}

// IsPlacing is asked first, since other states may hold no model to dereference.
bool GameForm::CanRotate() const { return IsPlacing() && library::Deref(command_.buildModel_->Core()).CheckRotate(); }

// Keys need no buttons for deciding and going back.
std::span<const int32_t> GameForm::GetBuildCommand() const {
    // Static, because the returned span only points at them and they have to outlive the call.
    // BUILDCMD_NONE keeps the middle place empty between deciding and going back.
    static constexpr std::array OK = {BUILDCMD_OK};
    static constexpr std::array OK_BACK = {BUILDCMD_OK, BUILDCMD_BACK};
    static constexpr std::array FIXED = {BUILDCMD_OK, BUILDCMD_NONE, BUILDCMD_BACK};
    static constexpr std::array TURNING = {BUILDCMD_OK, BUILDCMD_ROT, BUILDCMD_BACK};
    static constexpr std::array CHANGING = {BUILDCMD_OK, BUILDCMD_SHIKIGAMI, BUILDCMD_BACK};
    using Commands = std::span<const int32_t>;
    // Cuts a row of three to its middle entry: {OK, ROT, BACK} becomes {ROT} when keys are in use.
    // That entry must remain, as UpdateCommandKeys reads this list to learn which keys act.
    const auto with_middle = [](Commands all) { return IsKeyMode() ? all.subspan(1, 1) : all; };

    if (!IsCursorState() || state_ == STATE_GUIDE) return {};
    if (CanRotate()) return with_middle(TURNING);
    if (state_ == STATE_SUMMON && lesson_.battleTutorial_ != RaidLesson::TUTORIAL_NONE) return OK;
    if (state_ == STATE_SUMMON && summoning_.summonList_.size() > 1) return with_middle(CHANGING);
    if (IsKeyMode()) return {};
    return state_ == STATE_SUMMON || state_ == STATE_DESTRUCT || state_ == STATE_DEVELOP ? Commands(OK_BACK) : FIXED;
}

// Looks for the next rotation that has a frame, wrapping round. With four directions and rotation
// 2 it tries 3, 0, 1 and at last 2 itself, so a model with a single rotation stays in it. A frame
// without a rotation gives -1 and skips the loop.
void GameForm::Rotate() {
    if (!CanRotate()) return;
    const framework::ModelCore& core = *command_.buildModel_->Core();
    const int32_t rotation = core.GetRotation(command_.buildFrame_);
    for (int32_t turns = 1; rotation != -1 && turns <= library::Dir::END; ++turns) {
        const int32_t frame = core.GetRotationFrame((rotation + turns) % library::Dir::END);
        if (frame == -1) continue;
        command_.buildFrame_ = frame;
        break;
    }
    display_.constructBlinkWait_ = 0;
    UpdateBuildPermission();
}

// --- Ticks --------------------------------------------------------------------------------------------------

void GameForm::UpdateCommand(bool is_first) {
    // The effect counts down while the cursor stays on the cell just built and drops to 0 once it
    // leaves.
    if (display_.buildEffectWait_ > 0)
        display_.buildEffectWait_ = IsBuildEffectCell(GetCursorLocation()) ? display_.buildEffectWait_ - 1 : 0;
    // The lesson is updated in the second tick of double speed too, because it stands first in the
    // condition. Keys act in the first tick alone.
    if (!UpdateTutorial() || !is_first) return;
    if (GetCanvas().CheckKeyPulse(Canvas::KEY_SELECT)) {
        if (MapChip* const chip = GetCursorChip()) Decide(*chip);
    } else if (state_ == STATE_SUMMON) {
        UpdateSummonKeys();
    } else if (state_ == STATE_REPLACE) {
        UpdateReplaceKeys();
    } else if (Soft::MODORU) {
        PopupMessage::Remove(BUILD_HINT);
        ChangeBack();
    } else if (Soft::CANCEL) {
        PopupMessage::Remove(BUILD_HINT);
        command_.buildRoadStart_ = Location::Null;
    }
    UpdateCommandKeys();
}

// Moving and summoning depend on a second choice: a corner or a building, picking up or putting
// down. A state that is not named here falls through to clearing land.
void GameForm::Decide(MapChip& chip) {
    const Location cell = GetCell(chip);
    if (state_ == STATE_BUILD) BuildAt(cell);
    else if (state_ == STATE_BUILD_RANGE) LayAt(cell);
    else if (state_ == STATE_DESTRUCT) DestructAt(chip);
    else if (state_ == STATE_REPLACE) command_.replaceRangeMode_ ? ChooseReplaceCorner(cell) : ReplaceAt(chip);
    else if (state_ == STATE_SUMMON) summoning_.selectSummonId_ == Summoning::PICK_UP ? PickUpAt(cell) : SummonAt(cell);
    else if (state_ == STATE_GUIDE) GuideTo(chip);
    else DevelopAt(cell);
}

void GameForm::UpdateCommandKeys() {
    Canvas& canvas = GetCanvas();
    if (Soft::ROTATE) Rotate();
    else if (Soft::DICTIONARY) Push(screens::MakeSpecialtyDictionaryFor(command_.buildModel_));
    for (const int32_t command : GetBuildCommand()) {
        if (command == BUILDCMD_ROT && (canvas.CheckKeyRepeat(Canvas::KEY_ZL) || canvas.CheckKeyRepeat(Canvas::KEY_1)))
            Rotate();
        if (command == BUILDCMD_SHIKIGAMI &&
            (canvas.CheckKeyRepeat(Canvas::KEY_ZR) || canvas.CheckKeyRepeat(Canvas::KEY_2)))
            ChangeShikigami();
    }
}

// Tells the player why not.
bool GameForm::Accept(const Quote& quote) {
    // Turns a refusal into its message and returns false; true lets the caller go on. The amulet's
    // case reads the held model, so that refusal may come only for a command that has one.
    switch (quote.refusal) {
    case Quote::Refusal::None: return true;
    case Quote::Refusal::Place: apdat_->AbortDialog(LT("そこには建てられません")); break;
    case Quote::Refusal::Money: apdat_->LackMoney(quote.price, LT("資金が足りません")); break;
    case Quote::Refusal::Amulet:
        apdat_->AbortDialog(LT("<0>が足りません", library::Deref(command_.buildModel_->GetAmuletItem()).name_));
        break;
    case Quote::Refusal::LastGate: Push(LT("<0>は最低でも一つは必要です", apdat_->town_->GetGateModel().name_)); break;
    }
    return false;
}

// --- Building -----------------------------------------------------------------------------------------------

void GameForm::BuildAt(const Location& cell) {
    TownWorks works(apdat_->Map());
    const Placement placement = GetPlacement();
    const Quote quote = works.QuoteBuild(placement, cell);
    // Asked before Accept: on a site of the same model that is still under construction the press
    // opens its screen, where Accept would only say that nothing can be built there.
    if (quote.refusal == Quote::Refusal::Place && SelectSite(cell)) return;
    if (!Accept(quote)) return;

    if (placement.model.id_ == ChipModel::ID_IMMIGRANT) settlers::HideLack();
    BuildBefore();
    works.Build(placement, cell);
    display_.buildEffectCell_ = cell;
    display_.buildEffectWait_ = BUILD_EFFECT_TICKS;
    BuildAfter();
    const ChipModel& model = placement.model;
    // Looked up after Build, when the stock shows what is left. With the last one gone there is
    // nothing more to place, so the state ends; otherwise the player can go on building.
    const bool was_last_one = model.Check(ChipModel::FLAG_UNIQUE) && model.stocks_.empty();
    const bool was_last_amulet =
        model.Check(ChipModel::FLAG_AMULET) && library::Deref(model.GetAmuletItem()).GetStock() < 1;
    if (was_last_one || was_last_amulet) ChangeBack();
}

// A second press on what has just been begun opens its screen. False: there is no such site.
bool GameForm::SelectSite(const Location& cell) {
    // Searches the whole footprint of the held building, not just the cursor's cell, so a site
    // that overlaps partly is found as well. If its screen does not open, BuildAt goes on to the
    // refusal.
    MapChip* site = nullptr;
    apdat_->Map().ForEachChip(GetFootprint(cell, command_.buildModel_->GetSize(command_.buildFrame_)),
                              [&](MapChip& chip) {
                                  if (chip.Model() == command_.buildModel_ && chip.IsConstructing()) site = &chip;
                              });
    return site && SelectChip(*site);
}

void GameForm::LayAt(const Location& cell) {
    // The first press sets a corner, the second lays the range. One check serves both, as its rule
    // changes once the corner is set.
    if (!CheckBuildPermission(cell)) return;
    if (!command_.buildRoadStart_) {
        command_.buildRoadStart_ = cell;
        return;
    }
    TownWorks works(apdat_->Map());
    const library::Rect range = GetBuildRange();
    if (!Accept(works.QuoteLay(GetPlacement(), range))) return;
    BuildBefore();
    works.Lay(GetPlacement(), range);
    command_.buildRoadStart_ = Location::Null;
    BuildAfter();
}

// Begins the reckoning of land value, so it has to come before the change, and BuildAfter after
// it.
void GameForm::BuildBefore() { apdat_->Map().BeginLandValue(); }

void GameForm::BuildAfter() {
    apdat_->NoteDeed();
    display_.constructBlinkWait_ = BLINK_FRAMES / 2;
    // Null after a removal, and after a move, where ReplaceAt has already emptied the hand; no
    // model is marked as built then.
    if (command_.buildModel_) {
        command_.buildModel_->new_ = false;
        command_.buildModel_->builded_ = true;
        if (command_.buildModel_->Check(ChipModel::FLAG_GATE)) S::GateNew = 0;
    }
    UpdateBuildPermission();
    world_->Refresh();
    if (apdat_->IsBattleScene()) return;
    GameMap& map = apdat_->Map();
    map.RoadCheck();
    map.EndLandValue(/*ignoreDown=*/false, /*sparkles=*/false);
    map.UpdateEntryPoints();
}

void GameForm::Fill(library::Grid<uint8_t>& map, int32_t xi, int32_t yi, bool replace) {
    // Spreads from a stack of cells. A cell is marked before it is pushed, so none is pushed twice
    // and the loop ends. The start must lie inside the grid, as it is written without a test. In
    // the row 0 0 1 0, filling with 1 from the left gives 1 1 1 0: the cell that already held 1
    // stops the spread.
    std::vector<Location> reached = {{xi, yi}};
    map[yi][xi] = replace;
    while (!reached.empty()) {
        const Location cell = reached.back();
        reached.pop_back();
        for (int32_t dir = 0; dir < library::Dir::END; ++dir) {
            const Location next = cell + library::Dir::GetCellOffset(dir);
            if (!library::Rect(0, 0, map.Columns(), map.Rows()).Contains(next.Xi, next.Yi)) continue;
            if (uint8_t& value = map[next.Yi][next.Xi]; value != replace) {
                value = replace;
                reached.push_back(next);
            }
        }
    }
}

// --- Moving -------------------------------------------------------------------------------------------------

bool GameForm::IsPutBack(const MapChip& chip) const {
    // Only the cell where the building was picked up counts. Rotations are compared as well, so a
    // building turned on its own place is a move and not a putting back.
    if (GetCell(chip) != command_.replaceFrom_) return false;
    const framework::ModelCore& core = library::Deref(command_.buildModel_->Core());
    return core.GetRotation(chip.Frame()) == core.GetRotation(command_.buildFrame_);
}

void GameForm::ReplaceAt(MapChip& chip) {
    // The first press picks up; the next one puts the building back without a quote, or moves it.
    if (!command_.replaceFrom_) {
        if (CanReplace(&chip)) ReplaceMode(&chip);
        return;
    }
    if (IsPutBack(chip)) {
        ReplaceMode(nullptr);
        return;
    }
    TownWorks works(apdat_->Map());
    if (!Accept(works.QuoteMove(GetPlacement(), GetCell(chip)))) return;
    BuildBefore();
    works.Move(GetPlacement(), GetCell(chip));
    ReplaceMode(nullptr);
    BuildAfter();
}

void GameForm::ChooseReplaceCorner(const Location& cell) {
    if (!apdat_->Map().CheckLot(cell.Xi, cell.Yi)) return;
    // The second press opens the screen for the range; its callback forgets the corner, so that
    // another range can begin.
    if (!command_.replaceRangeBegin_) command_.replaceRangeBegin_ = cell;
    else
        Push(screens::MakeReplaceRange(GetReplaceRangeArea()),
             [this](VfFormBase&) { command_.replaceRangeBegin_ = Location::Null; });
}

// Back first lets go of the corner or the building.
void GameForm::UpdateReplaceKeys() {
    if (Soft::MODORU) {
        PopupMessage::Remove(BUILD_HINT);
        if (command_.replaceRangeMode_ && command_.replaceRangeBegin_) command_.replaceRangeBegin_ = Location::Null;
        else if (command_.replaceFrom_) ReplaceMode(nullptr);
        else ChangeBack();
    } else if (Soft::RANGE || Soft::REPLACE) {
        // Both keys flip between moving one building and choosing a rectangle; a corner already
        // chosen does not carry over.
        command_.replaceRangeMode_ = !command_.replaceRangeMode_;
        command_.replaceRangeBegin_ = Location::Null;
    }
}

// --- Removing -----------------------------------------------------------------------------------------------

void GameForm::DestructAt(MapChip& chip) {
    GameMap& map = apdat_->Map();
    TownWorks works(map);
    if (command_.buildRoadStart_) {
        // The second corner may be a cell of the lot or something removable elsewhere; otherwise
        // the press is ignored and the first corner stays.
        if (!map.CheckLot(chip.Xi(), chip.Yi()) && !CanDestruct(&chip)) return;
        BuildBefore();
        works.RemoveRange(destructRoadModel_, GetBuildRange());
        command_.buildRoadStart_ = Location::Null;
        return BuildAfter();
    }
    const Quote quote = works.QuoteRemove(chip);
    // A refusal of the place is passed over in silence; the others are explained by Accept.
    if (quote.refusal == Quote::Refusal::Place || !Accept(quote)) return;
    if (chip.Check(ChipModel::FLAG_CONTINUE)) {
        // A piece of road is not removed at once. It becomes the first corner, and its model
        // limits what the rectangle takes away.
        destructRoadModel_ = chip.ModelId();
        command_.buildRoadStart_ = GetCell(chip);
        return;
    }
    if (!chip.Building() || !IsDear(*chip.Building())) return RemoveAt(chip);
    const std::string name = library::TextLayout::PlainText(chip.Building()->GetModelName());
    // The answer arrives after this method has returned, and the lambda holds the chip by
    // reference, so the chip has to outlive the question.
    Push(LT("<0>を撤去しますか？", name), YES_NO, NO, [this, &chip](const VfFormBase& answer) {
        if (answer.result_ == YES) RemoveAt(chip);
    });
}

void GameForm::RemoveAt(MapChip& chip) {
    BuildBefore();
    TownWorks(apdat_->Map()).Remove(chip);
    BuildAfter();
}

}  // namespace game
