// The states in which the player builds, lays roads, moves and removes.
#include <algorithm>
#include <cstdlib>

#include "framework/world/world_component.h"
#include "game/data/chip_model.h"
#include "game/data/event_data.h"
#include "game/data/item_data.h"
#include "game/data/monster_data.h"
#include "game/data/specialty_town_data.h"
#include "game/forms/play/building/losses.h"
#include "game/forms/play/building/site_judge.h"
#include "game/forms/play/building/town_works.h"
#include "game/forms/play/game_form.h"
#include "game/forms/play/raid/raid_flow.h"
#include "game/forms/screens/openers.h"
#include "game/forms/screens/sub_form.h"
#include "game/save/s.h"
#include "game/shared/popup_message.h"
#include "game/shared/touch_guide.h"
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
constexpr int32_t GLIDE_TO_PLACE = 5;  // frames
constexpr int32_t NUMBERS_SEEN = 25;   // ticks, before somebody speaks of them
constexpr int32_t GOOD_MARKER_HEIGHT = 10;

// Keys of messages on the ticker.
constexpr std::string_view BUILD_HINT = "100";

}  // namespace

// --- Entering -----------------------------------------------------------------------------------------------

void GameForm::BeginCommand(const Setting& state, ChipModel* model) {
    if (state_ == STATE_MAIN) {
        world_->ResetCursor();
        if (!model || model->Check(ChipModel::FLAG_GARDEN)) mcInfo_ = MCINFO_LEVEL;
    }
    command_.buildModel_ = model;
    command_.buildRoadStart_ = command_.replaceFrom_ = Location::Null;
    display_.builtCell_ = display_.refusedCell_ = Location::Null;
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
    const bool has_just_begun = !IsCursorState();
    BeginCommand(held.Check(ChipModel::FLAG_CONTINUE) ? STATE_BUILD_RANGE : STATE_BUILD, model);
    UpdateBuildPermission();
    const bool is_led = apdat_->TouchGuide()->IsShow(TouchGuide::ID_BUILD, held.id_);
    // Who changes over from another building may have just built that here.
    if (state_ == STATE_BUILD && (has_just_begun || !CheckBuildPermission(GetCursorLocation()))) ProposePlace();
    hints_.lacksPlace_ = is_led && ShowsGoodPlaces() && hints_.buildGoodMarkers_.empty();
    if (held.Check(ChipModel::FLAG_AMULET)) ProposeCorner();
    return true;
}

// Where the town has no good place, nothing is shown until the player asks for it. A tower begins near the Hall, unless
// he is fighting elsewhere.
void GameForm::ProposePlace() {
    const GameMap& map = apdat_->Map();
    world_->ResetCursor();
    const Location start = GetCursorLocation();
    const bool is_guard = command_.buildModel_->id_ == ChipModel::ID_ARCHER && !apdat_->IsBattleScene();
    const Building* const hall = is_guard ? apdat_->GetTownHall() : nullptr;
    const Location near = hall ? hall->RightBottom() : start;
    const auto is_seen = [&](const Location& cell) {
        if (hall) return true;
        const library::Point center = map.GetCellCenter(cell);
        const library::PointF at = world_->GetScreenPosition(center.X, center.Y);
        return library::RectF(GetOpenScreen()).Contains(at.X, at.Y);
    };
    // Whoever was led to the building, or is about to hear of the marks, begins on one.
    const bool is_led = apdat_->TouchGuide()->IsShow(TouchGuide::ID_BUILD, command_.buildModel_->id_) ||
                        !apdat_->CheckAlreadyEvent(EventData::ID_BUILDGUIDE_EXPLAIN);
    const Marks marks = !apdat_->Check(SaveData::FLAG_BUILDGUIDE) ? Marks::Unknown
                        : is_led                                  ? Marks::Anywhere
                                                                  : Marks::InView;
    const std::optional<Site> site = SiteJudge(map, GetPlacement()).Choose(near, is_seen, marks);
    if (!site) {
        display_.refusedCell_ = start;
        return;
    }
    if (std::exchange(command_.buildFrame_, site->frame) != site->frame) UpdateBuildPermission();
    if (site->anchor == start) return;
    const library::PointF center = map.GetCellCenter(site->anchor);
    world_->Camera.SetTrackPoint(center.X, center.Y, GLIDE_TO_PLACE, 80);
}

// An amulet begins at the nearest place that takes it, on the raiders' path if there is one.
void GameForm::ProposeCorner() {
    const GameMap& map = apdat_->Map();
    const Location start = GetCursorLocation();
    const library::Grid<int32_t> path = FindRaidersPath(map, raid_);
    const auto rank = [&](const Location& cell) {
        return std::pair(path[cell.Yi][cell.Xi] == 0, std::abs(cell.Xi - start.Xi) + std::abs(cell.Yi - start.Yi));
    };
    Location nearest = Location::Null;
    map.ForEachChip(map.WholeArea(), [&](const MapChip& chip) {
        const Location cell = GetCell(chip);
        const bool is_allowed = hints_.buildPermissions_[cell.Yi][cell.Xi] != 0;
        if (is_allowed && (nearest.IsEmpty() || rank(cell) < rank(nearest))) nearest = cell;
    });
    if (nearest.IsEmpty() || nearest == start) return;
    const library::PointF center = map.GetCellCenter(nearest);
    Follow(nullptr);
    world_->Camera.SetTrackPoint(center.X, center.Y, GLIDE_TO_PLACE, 80);
}

bool GameForm::ReplaceMode(MapChip* from) {
    BeginCommand(STATE_REPLACE, nullptr);
    if (!from) return true;
    const MapChip& anchor = GetAnchorChip(*from);
    command_.buildModel_ = anchor.Model();
    command_.buildFrame_ = anchor.Frame();
    command_.replaceFrom_ = GetCell(anchor);
    // It is lifted where it stands.
    drag_.touchBuildDragEnd_ = apdat_->Map().GetCellCenter(command_.replaceFrom_);
    world_->SetCursor(drag_.touchBuildDragEnd_);
    UpdateBuildPermission();
    return true;
}

bool GameForm::DestructMode() {
    BeginCommand(STATE_DESTRUCT, nullptr);
    return true;
}

// To the menu that the command came from. A guest is led from no menu.
void GameForm::ReturnToMenu() {
    PopupMessage::Remove(BUILD_HINT);
    if (state_ == STATE_GUIDE) return ChangeBack();
    if (state_ == STATE_SUMMON || (state_ == STATE_BUILD && command_.buildModel_->Check(ChipModel::FLAG_AMULET))) {
        ChangeState(STATE_BATTLE);
        Push(screens::MakeSummon());
        return;
    }
    SpecialtyTownData* const street = command_.buildSpecialty_;
    const bool builds_street = street && state_ == STATE_BUILD && street->ContainsCombination(*command_.buildModel_);
    Push(street ? screens::MakeStreetBuildMenu(*street, !builds_street) : screens::MakeBuildMenu());
    ChangeBack();
}

// --- What is allowed ----------------------------------------------------------------------------------------

Placement GameForm::GetPlacement() const {
    return {library::Deref(command_.buildModel_), command_.buildFrame_, command_.replaceFrom_};
}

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
    if (state_ == STATE_BUILD_RANGE && !command_.buildRoadStart_)
        return map.CheckLot(cell.Xi, cell.Yi) && CanBeginRange(map, GetPlacement(), cell);
    return SiteJudge(map, GetPlacement()).Judge({cell, command_.buildFrame_}) > Drawback::ClosesTown;
}

// For the marks that cover the whole map. The cursor's own cell is asked anew each time.
void GameForm::UpdateBuildPermission() {
    if (!IsPlacing()) return;
    const GameMap& map = apdat_->Map();
    hints_.buildPermissions_ = {map.Height(), map.Width()};
    map.ForEachChip(map.WholeArea(), [&](const MapChip& chip) {
        hints_.buildPermissions_[chip.Yi()][chip.Xi()] = IsBuildPossible(map, GetPlacement(), GetCell(chip));
    });
    hints_.buildGoodMap_ = {};
    hints_.buildGoodMarkers_.clear();
    if (!apdat_->Check(SaveData::FLAG_BUILDGUIDE)) return;

    hints_.buildGoodMap_ = {map.Height(), map.Width()};
    for (const Location& cell : SiteJudge(map, GetPlacement()).FindStreetPlaces(command_.buildFrame_)) {
        const library::Point center = map.GetCellCenter(cell);
        hints_.buildGoodMap_[cell.Yi][cell.Xi] = BuildHints::GOOD_STREET;
        hints_.buildGoodMarkers_.push_back({{center.X, center.Y, GOOD_MARKER_HEIGHT}, BuildHints::GOOD_STREET});
    }
    std::ranges::stable_sort(hints_.buildGoodMarkers_, {},
                             [](const BuildHints::GoodMarker& marker) { return marker.position.Y; });
}

bool GameForm::ShowsGoodPlaces() const { return IsPlacing() && !hints_.buildGoodMap_.IsEmpty(); }

Drawback GameForm::GetDrawback() const {
    const MapChip* const chip = GetCursorChip();
    if (chip && IsPutBack(*chip)) return Drawback::None;
    return SiteJudge(apdat_->Map(), GetPlacement()).Judge({GetCursorLocation(), command_.buildFrame_});
}

std::vector<NeighbourPair> GameForm::GetPairs() const {
    return SiteJudge(apdat_->Map(), GetPlacement()).FindPairs({GetCursorLocation(), command_.buildFrame_});
}

void GameForm::ExplainGoodPlaces() {
    // The story may begin to show them while a building is in hand.
    if (IsPlacing() && !ShowsGoodPlaces() && apdat_->Check(SaveData::FLAG_BUILDGUIDE)) UpdateBuildPermission();
    if (state_ != STATE_BUILD || !ShowsGoodPlaces() || world_->Camera.IsTracking()) return;
    if (std::exchange(hints_.lacksPlace_, false)) return ExplainStreet();
    const Location cell = GetCursorLocation();
    if (apdat_->Map().CheckDataRange(cell.Xi, cell.Yi) && hints_.buildGoodMap_[cell.Yi][cell.Xi])
        apdat_->TryExecEvent(EventData::ID_BUILDGUIDE_EXPLAIN, command_.buildModel_->name_);
}

// Its shops stand apart, or have no room beside them.
void GameForm::ExplainStreet() {
    const auto& streets = command_.buildModel_->relativeSpecialtyTowns_;
    const auto street = std::ranges::find(streets, SpecialtyTownData::STATE_FINDED, &SpecialtyTownData::state_);
    if (street == streets.end()) return;
    std::string words = (*street)->name_;
    for (int32_t i = 0; i < std::ssize((*street)->combination_); ++i)
        words += "\t" + ChipModel::Get((*street)->GetCombinationModel(i)).name_;
    Push(LT("『<0>』は<1>、<2>、<3>が\n隣どうしに並ぶとできます\n離れた店は配置換えで寄せられます", words));
}

library::Rect GameForm::GetBuildRange() const {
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

bool GameForm::CanRotate() const { return IsPlacing() && library::Deref(command_.buildModel_->Core()).CheckRotate(); }

// Keys need no buttons for deciding and going back.
std::span<const int32_t> GameForm::GetBuildCommand() const {
    static constexpr std::array OK = {BUILDCMD_OK};
    static constexpr std::array OK_BACK = {BUILDCMD_OK, BUILDCMD_BACK};
    static constexpr std::array FIXED = {BUILDCMD_OK, BUILDCMD_NONE, BUILDCMD_BACK};
    static constexpr std::array TURNING = {BUILDCMD_OK, BUILDCMD_ROT, BUILDCMD_BACK};
    static constexpr std::array CHANGING = {BUILDCMD_OK, BUILDCMD_SHIKIGAMI, BUILDCMD_BACK};
    using Commands = std::span<const int32_t>;
    const auto with_middle = [](Commands all) { return IsKeyMode() ? all.subspan(1, 1) : all; };

    if (!IsCursorState() || state_ == STATE_GUIDE) return {};
    if (CanRotate()) return with_middle(TURNING);
    if (state_ == STATE_SUMMON && lesson_.battleTutorial_ != RaidLesson::TUTORIAL_NONE) return OK;
    if (state_ == STATE_SUMMON && summoning_.summonList_.size() > 1) return with_middle(CHANGING);
    if (IsKeyMode()) return {};
    return state_ == STATE_SUMMON || state_ == STATE_DESTRUCT || state_ == STATE_DEVELOP ? Commands(OK_BACK) : FIXED;
}

// Building says itself why it refuses a place.
std::string_view GameForm::GetCommandRefusal(const Location& cell) const {
    const GameMap& map = apdat_->Map();
    const bool is_on_lot = map.CheckLot(cell.Xi, cell.Yi);
    if (state_ == STATE_DEVELOP) return CanDevelop(map, cell) ? "" : "そこは開拓できません";
    if (state_ == STATE_DESTRUCT) {
        const MapChip* const chip = map.GetMapChipFromLocation(cell);
        const bool is_put_away = cell == display_.refusedCell_;
        if (command_.buildRoadStart_ ? is_on_lot : !is_put_away && CanDestructNow(chip)) return "";
        if (is_put_away || !is_on_lot || !chip || !chip->Building()) return "そこには撤去できるものがありません";
        return chip->Check(ChipModel::FLAG_HOUSE) ? "住民の家は撤去できません" : "その建物は撤去できません";
    }
    if (state_ == STATE_BUILD && command_.buildModel_->Check(ChipModel::FLAG_AMULET))
        return CheckBuildPermission(cell) ? "" : "お守りは道の角に立てます";
    if (state_ != STATE_SUMMON || CheckSummon(cell)) return "";
    if (summoning_.selectSummonId_ == Summoning::PICK_UP) return "そこに式神はいません";
    if (!is_on_lot) return "城壁の外には召喚できません";
    const MonsterData& shikigami = MonsterData::Get(summoning_.selectSummonId_);
    const bool is_full = summoning_.summonMap_[cell.Yi][cell.Xi].GetRefusal(shikigami) == SummonChip::Refusal::Full;
    return is_full ? "ここは式神が満員です" : "そこには召喚できません";
}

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
    display_.builtCell_ = display_.refusedCell_ = Location::Null;
    UpdateBuildPermission();
}

// --- Ticks --------------------------------------------------------------------------------------------------

void GameForm::UpdateCommand(bool is_first) {
    if (display_.buildEffectWait_ > 0)
        display_.buildEffectWait_ = IsBuildEffectCell(GetCursorLocation()) ? display_.buildEffectWait_ - 1 : 0;
    if (!display_.IsPutAway(GetCursorLocation())) display_.builtCell_ = display_.refusedCell_ = Location::Null;
    if (!UpdateTutorial() || !is_first) return;
    if (GetCanvas().CheckKeyPulse(Canvas::KEY_SELECT)) {
        if (MapChip* const chip = GetCursorChip()) Decide(*chip);
    } else if (state_ == STATE_SUMMON) {
        UpdateSummonKeys();
    } else if (state_ == STATE_REPLACE) {
        UpdateReplaceKeys();
    } else if (Soft::MODORU) {
        ReturnToMenu();
    } else if (Soft::CANCEL) {
        PopupMessage::Remove(BUILD_HINT);
        command_.buildRoadStart_ = Location::Null;
    }
    UpdateCommandKeys();
}

void GameForm::Decide(MapChip& chip) {
    const Location cell = GetCell(chip);
    if (cell == display_.refusedCell_) {
        display_.refusedCell_ = Location::Null;
        display_.constructBlinkWait_ = 0;
        return;
    }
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
    switch (quote.refusal) {
    case Quote::Refusal::None: return true;
    case Quote::Refusal::Place: apdat_->AbortDialog(LT("そこには建てられません")); break;
    case Quote::Refusal::WayIn: apdat_->AbortDialog(LT("都の入口をふさいでしまいます")); break;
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
    if (quote.refusal == Quote::Refusal::Place && SelectSite(cell)) return;
    if (!Accept(quote)) return;

    if (placement.model.id_ == ChipModel::ID_IMMIGRANT) settlers::HideLack();
    BuildBefore();
    const std::vector<Building*> reachable = apdat_->IsBattleScene() ? FindReachable(cell) : std::vector<Building*>();
    works.Build(placement, cell);
    for (Building* const neighbour : reachable) {  // after a raid their balloons say so
        if (!neighbour->RoadCheck())
            apdat_->AbortDialog(
                LT("<0>への道がふさがりました", library::TextLayout::PlainText(neighbour->GetModelName())));
    }
    if (placement.model.id_ == ChipModel::ID_IMMIGRANT) apdat_->ExplainSettlingPause();
    display_.buildEffectCell_ = display_.builtCell_ = cell;
    display_.buildEffectWait_ = BUILD_EFFECT_TICKS;
    BuildAfter();
    const ChipModel& model = placement.model;
    if (model.id_ == ChipModel::ID_IMMIGRANT) settlers::AnnounceNews();
    const bool was_last_one = model.Check(ChipModel::FLAG_UNIQUE) && model.stocks_.empty();
    const bool was_last_amulet =
        model.Check(ChipModel::FLAG_AMULET) && library::Deref(model.GetAmuletItem()).GetStock() < 1;
    if (was_last_one || was_last_amulet) ChangeBack();
}

// Who lives or works beside the building that is being placed.
std::vector<Building*> GameForm::FindReachable(const Location& cell) const {
    std::vector<Building*> found;
    const library::Rect site = GetFootprint(cell, command_.buildModel_->GetSize(command_.buildFrame_));
    apdat_->Map().ForEachChip(GameMap::WithRing(site), [&](const MapChip& chip) {
        Building* const b = chip.Building();
        const bool is_new = b && std::ranges::find(found, b) == found.end();
        if (is_new && b->Check(ChipModel::FLAG_ROAD_CHECK) && b->RoadCheck()) found.push_back(b);
    });
    return found;
}

// A second press on what has just been begun opens its screen. False: there is no such site.
bool GameForm::SelectSite(const Location& cell) {
    MapChip* site = nullptr;
    apdat_->Map().ForEachChip(GetFootprint(cell, command_.buildModel_->GetSize(command_.buildFrame_)),
                              [&](MapChip& chip) {
                                  if (chip.Model() == command_.buildModel_ && chip.IsConstructing()) site = &chip;
                              });
    return site && SelectChip(*site);
}

void GameForm::LayAt(const Location& cell) {
    if (!CheckBuildPermission(cell)) {
        apdat_->AbortDialog(LT("そこには建てられません"));
        return;
    }
    if (!command_.buildRoadStart_) {
        command_.buildRoadStart_ = cell;
        display_.builtCell_ = Location::Null;
        return;
    }
    TownWorks works(apdat_->Map());
    const library::Rect range = GetBuildRange();
    if (!Accept(works.QuoteLay(GetPlacement(), range))) return;
    BuildBefore();
    works.Lay(GetPlacement(), range);
    command_.buildRoadStart_ = Location::Null;
    display_.builtCell_ = cell;
    BuildAfter();
}

void GameForm::BuildBefore() { apdat_->Map().BeginLandValue(); }

void GameForm::BuildAfter() {
    apdat_->NoteDeed();
    display_.constructBlinkWait_ = BLINK_FRAMES / 2;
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
    const bool has_risen = map.EndLandValue(/*ignoreDown=*/false, /*sparkles=*/false);
    const bool is_garden = command_.buildModel_ && command_.buildModel_->Check(ChipModel::FLAG_GARDEN);
    if (has_risen && is_garden) apdat_->TryExecEvent(EventData::ID_LAND_VALUE_UP, {}, {}, NUMBERS_SEEN);
    map.UpdateEntryPoints();
}

// --- Moving -------------------------------------------------------------------------------------------------

bool GameForm::IsPutBack(const MapChip& chip) const {
    if (GetCell(chip) != command_.replaceFrom_) return false;
    const framework::ModelCore& core = library::Deref(command_.buildModel_->Core());
    return core.GetRotation(chip.Frame()) == core.GetRotation(command_.buildFrame_);
}

void GameForm::ReplaceAt(MapChip& chip) {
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
        else ReturnToMenu();
    } else if (Soft::RANGE || Soft::REPLACE) {
        command_.replaceRangeMode_ = !command_.replaceRangeMode_;
        command_.replaceRangeBegin_ = Location::Null;
    }
}

// --- Removing -----------------------------------------------------------------------------------------------

void GameForm::DestructAt(MapChip& chip) {
    GameMap& map = apdat_->Map();
    TownWorks works(map);
    if (command_.buildRoadStart_) {
        if (!map.CheckLot(chip.Xi(), chip.Yi()) && !CanDestruct(&chip)) return;
        BuildBefore();
        works.RemoveRange(destructRoadModel_, GetBuildRange());
        command_.buildRoadStart_ = Location::Null;
        return BuildAfter();
    }
    const Quote quote = works.QuoteRemove(chip);
    if (quote.refusal == Quote::Refusal::Place) {
        apdat_->AbortDialog(LT(GetCommandRefusal()));
        return;
    }
    if (!Accept(quote)) return;
    if (chip.Check(ChipModel::FLAG_CONTINUE)) {
        destructRoadModel_ = chip.ModelId();
        command_.buildRoadStart_ = GetCell(chip);
        return;
    }
    if (!chip.Building() || !IsDear(*chip.Building())) return RemoveAt(chip);
    Push(AskToRemove(*chip.Building()), YES_NO, NO, [this, &chip](const VfFormBase& answer) {
        if (answer.result_ == YES) RemoveAt(chip);
    });
}

void GameForm::RemoveAt(MapChip& chip) {
    BuildBefore();
    TownWorks(apdat_->Map()).Remove(chip);
    BuildAfter();
}

}  // namespace game
