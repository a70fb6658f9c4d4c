// Refusing a sound save is far worse than loading a damaged one, so only what the game can never have written is
// refused here. `ordeal play` loads every autosave of a whole play to prove it.
#include "game/save/play_check.h"

#include <string>

#include "framework/world/world_component.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/competition_data.h"
#include "game/data/item_data.h"
#include "game/data/item_product_data.h"
#include "game/data/job_data.h"
#include "game/data/quest_data.h"
#include "game/data/area_data.h"
#include "game/data/vehicle_data.h"
#include "game/people/human.h"
#include "game/people/tasks/task_arguments.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/state/game_calender.h"
#include "game/town/behaviours/house.h"
#include "game/town/behaviours/inn.h"
#include "game/town/behaviours/park.h"
#include "game/town/buildings/building.h"
#include "game/town/map/game_map.h"
#include "game/town/map/map_chip.h"
#include "library/media/seb.h"

namespace game {

namespace {

using library::Seb;

// CheckWalker asks for a speed strictly below this. A speed that is not a number fails the
// comparison too, and is refused with the excessive ones.
constexpr float FASTEST = 1000;  // pixels a tick

// The first failure ends the whole check by exception. Callers whose message has to be put
// together test first and pass false, so that the text is built only for a failure.
void Require(bool holds, std::string_view what) {
    if (!holds) throw library::FormatError("the save is damaged: " + std::string(what));
}

// The end itself is refused, and so is anything negative. Callers shift the bounds: IsBelow(n, end
// + 1) lets the end through, and IsBelow(n + 1, end + 1) lets −1 through as well. The 64 bits take
// in milliseconds as well as 32-bit fields.
bool IsBelow(int64_t number, int64_t end) { return number >= 0 && number < end; }

// Makes no exception for −1, so it suits fields that must name something. The table's own name and
// the number go into the message.
template <class Row>
void RequireRow(int32_t id) {
    if (!Row::FromId(id)) Require(false, Row::Table().ClassName() + " " + std::to_string(id));
}

// Only −1 stands for none; −2 is looked up like any other number.
template <class Row>
void RequireRowOrNone(int32_t id) {
    if (id != -1) RequireRow<Row>(id);
}

// --- Slots, tables and lists ------------------------------------------------------------------------------------

void CheckSlots() {
    constexpr int32_t LAST_YEAR = 100'000;
    // The slot holds milliseconds, so the bound is a date turned into the same unit.
    Require(IsBelow(S::Gametime, GameCalender(LAST_YEAR, 1, 1).GetTimeInMillis()), "the date");
    // Unlike the two below, the land may not be −1: a play has to lie somewhere.
    RequireRow<AreaData>(S::Area);
    RequireRowOrNone<QuestData>(S::ChallengeQuest);
    RequireRowOrNone<Character>(S::UsingLetter);
    // An index into the list of sounds and not an id. With 40 sounds, −1 to 39 pass.
    Require(S::ReserveSe == -1 || IsBelow(S::ReserveSe, std::ssize(R::Sound::sound())), "the next sound");
}

// Rows of one table name rows of another by number, so these can be followed only once all tables
// are loaded.
void CheckRows() {
    for (const Character* const chara : Character::data()) {
        RequireRowOrNone<JobData>(chara->job_);
        // The size has to match exactly, because abilities are picked from the list by their
        // STATUS_ number.
        Require(chara->status_.size() == Character::STATUS_END, "a person's abilities");
    }
    for (const QuestData* const quest : QuestData::data()) {
        for (const int32_t chara : {quest->client_, quest->charaId_, quest->rescueChara_})
            RequireRowOrNone<Character>(chara);
    }
    for (const CompetitionData* const contest : CompetitionData::data()) {
        for (const int32_t member : contest->member_) RequireRowOrNone<Character>(member);
        // The loop above passes an empty team without a word. Only a contest that is ready needs
        // members; in other states the list may be empty.
        Require(contest->state_ != CompetitionData::STATE_READY || !contest->member_.empty(), "a contest's team");
    }
}

// What is absent from these lists simply has no entry, so −1 is not accepted in any of them.
void CheckLists(const AppData& app) {
    for (const AppData::JobMasterTask& notice : app.jobMasterTask_) {
        RequireRow<Character>(notice.charaId);
        RequireRow<JobData>(notice.jobId);
    }
    for (const AppData::Prize& prize : app.townDevelopPrize_) RequireRow<ItemData>(prize.itemId);
    for (const AppData::ItemProductTask& order : app.productItems_) RequireRow<ItemProductData>(order.itemId_);
}

// --- The town ---------------------------------------------------------------------------------------------------

void CheckFrame(const framework::ModelCore* model, int32_t frame) {
    constexpr int32_t FINER_WALLS = 40;  // frames that only the drawing adds, by the town's grade
    // A cell without a model, or a model without a set of frames, has nothing that the number
    // could miss, and passes.
    const Seb* const set = model ? model->GetSeb() : nullptr;
    const bool is_wall = model == ChipModel::Get(ChipModel::ID_WALL).Core();
    // The flip mark is taken off before the frame is compared. With a set of 100 frames, a wall
    // may have 0 to 59 and any other model 0 to 99.
    Require(!set || IsBelow(Seb::GetRemoveFlipFrame(frame), set->Length() - (is_wall ? FINER_WALLS : 0)),
            "the frame of a cell");
}

// FindExtension gives null for a building that is not of that kind, and its checks are then
// skipped.
void CheckBuilding(const Building& building) {
    CheckFrame(building.Core(), building.Frame());
    for (const framework::ChipObject& part : building.Objects) {
        Require(part.Seb == -1 || ChipModel::HasSet(part.Seb), "the picture of a building's part");
    }
    if (const House* const house = building.FindExtension<House>()) RequireRowOrNone<Character>(house->charaId_);
    if (const Inn* const inn = building.FindExtension<Inn>()) RequireRowOrNone<QuestData>(inn->inviteQuestId_);
    if (const Park* const park = building.FindExtension<Park>()) {
        for (const Park::Lesson& lesson : park->statusUp_) {
            // The learner is a position in humanIds_, not an id: with three people in the park, 0
            // to 2. The status is the number of an ability.
            Require(
                IsBelow(lesson.learner, std::ssize(park->humanIds_)) && IsBelow(lesson.status, Character::STATUS_END),
                "a lesson");
        }
    }
}

// The rules count on the steps that the land's own files name.
void CheckView(const framework::ViewMode& view) {
    // One column on adds to both x and y; one row on takes from x and adds to y. The two steps and
    // a zero offset fix where each cell lies.
    const library::Point to_column(GameMap::STEP_X, GameMap::STEP_Y), to_row(-GameMap::STEP_X, GameMap::STEP_Y);
    Require(view.XStep == to_column && view.YStep == to_row && view.offset_ == library::Point(), "how the cells lie");
}

void CheckTown(const GameMap& map) {
    CheckView(map.GetViewMode());
    for (int32_t yi = 0; yi < map.Height(); ++yi) {
        for (int32_t xi = 0; xi < map.Width(); ++xi) {
            for (const framework::Layer& layer : library::Deref(map.GetMapchip(xi, yi)).Layers())
                CheckFrame(layer.Core(), layer.Frame());
        }
    }
    for (const Building* const building : map.AllBuildings()) CheckBuilding(*building);

    // Both may equal the map's size: with a width of 60, 60 passes and 61 does not.
    Require(IsBelow(map.wallRight_, map.Width() + 1) && IsBelow(map.wallBottom_, map.Height() + 1), "the walls");
    for (const std::vector<LandArea>& row : map.areaMap_) {
        for (const LandArea& area : row) {
            // The block's first cell must be on the map. Its size may be anything from 0 up to and
            // including the default.
            Require(map.CheckDataRange(area.mapXi_, area.mapYi_) && IsBelow(area.width_, LandArea::DefaultWidth + 1) &&
                        IsBelow(area.height_, LandArea::DefaultHeight + 1),
                    "a block of land");
        }
    }
}

// --- Its people -------------------------------------------------------------------------------------------------

bool IsOnMap(const GameMap& map, const library::PointF& place) {
    // Positions are in pixels, so the place is turned into a cell before it is compared with the
    // map.
    const library::Location cell = map.GetCellLocation(place);
    return map.CheckDataRange(cell.Xi, cell.Yi);
}

// Only residents keep count of their rides.
void CheckMount(const Human& human, int32_t mount) {
    if (mount == -1) return;
    RequireRow<VehicleData>(mount);
    const Character* const rider = human.GetCharacter();
    // A monster has no character, and so fails here if it has a mount.
    Require(rider && rider->Check(Character::FLAG_RESIDENTS), "who rides");
}

// Walks the chain through Next and goes into the children of each task. A null task ends the loop
// at once.
void CheckTasks(const Human& human, const library::Task* task) {
    // Characters and monsters take their pictures from different lists, so the number of poses
    // depends on the walker.
    const std::size_t poses = human.GetCharacter() ? R::Body::seb().size() : R::Monster::seb().size();
    for (; task; task = task->Next.get()) {
        // Comes first, because the checks below read the task's arguments as a place or a vehicle.
        if (!HasValidArguments(*task)) Require(false, "the task " + task->ToString());
        if (task->Id == HumanTask::ID_MOVE)
            Require(IsOnMap(*human.map_, {task->F[0], task->F[1]}), "the goal of a step");
        if (task->Id == HumanTask::ID_GET_VEHICLE || task->Id == HumanTask::ID_RIDE_ON)
            CheckMount(human, HumanTask::GetVehicleId(*task));
        // The shift by one lets −1 through. With 10 poses, −1 to 9 pass: 9 + 1 is below 11, 10 + 1
        // is not.
        if (task->Paint) Require(IsBelow(task->Paint->Seb + 1, poses + 1), "a walker's pose");
        for (const auto& child : task->Childs) CheckTasks(human, child.get());
    }
}

void CheckWalker(const GameMap& map, const Human& human) {
    const Character* const chara = human.GetCharacter();
    Require(chara || human.GetMonster(), "who a walker is");
    Require(human.type_ != Human::TYPE_RESIDENTS || chara->Check(Character::FLAG_RESIDENTS), "who a resident is");
    Require(IsOnMap(map, human.Position), "a walker's place");
    Require(IsBelow(human.dir_, library::Dir::END), "a walker's facing");
    Require(human.Speed.Length() < FASTEST, "a walker's speed");
    // Each of the three may be −1 on its own; CheckMount returns at once for it.
    for (const int32_t mount : {human.rideOnVehicle_, human.rideOnVehicleResearve_, human.stayGetVehicle_})
        CheckMount(human, mount);
    RequireRowOrNone<QuestData>(human.inviteQuestId_);
    // A fighter must not have a home; for other walkers either is fine.
    Require(!human.IsFighter() || !human.home_, "a walker's type");
    Require(human.costume_ >= Costumes::Plain && human.costume_ <= Costumes::Travel, "a walker's costume");
    Require(human.targetNodeGroup_ >= -1 && human.targetNodeGroup_ <= LAST_SEAT_GROUP, "a group of seats");
    Require(IsBelow(human.targetNodeId_ + 1, MOST_SEATS), "a seat");
    for (const Human::VisitLog& visit : human.visitLog_) RequireRow<ChipModel>(visit.modelId_);
    // Starts from the first task of the chain, so that none before the current one is missed.
    CheckTasks(human, human.task_->First().get());
}

}  // namespace

// Expects the save to have been read into AppData already, and changes nothing in it. The town
// comes before its people, so the layout of the cells is confirmed before walkers' positions are
// turned into cells.
void CheckLoadedPlay() {
    AppData& app = AppData::GetInstance();
    CheckSlots();
    CheckRows();
    CheckLists(app);
    const GameMap& map = app.Map();
    CheckTown(map);
    for (const Human* const human : app.World().GetObjects<Human>()) CheckWalker(map, *human);
}

}  // namespace game
