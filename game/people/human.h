// Everybody who walks the town: residents, travellers, the ox cart, messengers, shikigami and raiders.
//
// In a tick's control pass one who has no task decides what to do and queues tasks (tasks/); in the update pass the
// first of them runs. Inside a building that task plays the building's script (stays/).
//
//     const auto human = world.Add(std::make_shared<Human>(map, Human::TYPE_RESIDENTS, chara.id_));
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "framework/mapobjects/map_object.h"
#include "framework/mapobjects/route_map.h"
#include "framework/world/live_ref.h"
#include "game/people/figure_draw.h"
#include "game/people/position_trail.h"
#include "game/people/tasks/human_task.h"

namespace game {

class Building;
class Bullet;
class Character;
class ChipModel;
class GameMap;
class MapChip;
class MonsterData;
struct Fighter;

class Human final : public framework::MapObject {
public:
    using BuildingRef = framework::LiveRef<Building>;  // null once it is pulled down
    using HumanRef = framework::LiveRef<Human>;

    static constexpr int32_t TYPE_WORKER = 0;
    static constexpr int32_t TYPE_RESIDENTS = 1;
    static constexpr int32_t TYPE_SPECIAL = 2;
    static constexpr int32_t TYPE_MONSTER = 3;
    static constexpr int32_t TYPE_SHIKIGAMI = 4;  // summoned in a raid
    static constexpr int32_t TYPE_TRAVELLER = 5;  // also an invited guest
    static constexpr int32_t TYPE_VEHICLE = 6;    // the ox cart
    static constexpr int32_t TYPE_MESSENGER = 7;
    static constexpr int32_t TYPE_TOWN_SHIKIGAMI = 8;  // works the fields

    static constexpr int32_t STATE_NORMAL = 0;  // out of doors, or visiting
    static constexpr int32_t STATE_HIDE = 1;
    static constexpr int32_t STATE_WORKSHOP = 2;
    static constexpr int32_t STATE_VISIT = 3;
    static constexpr int32_t STATE_HOME = 4;  // a traveller's home is its inn
    static constexpr int32_t STATE_DEAD = 5;
    static constexpr int32_t STATE_RIDE = 6;  // in the ox cart
    static constexpr int32_t STATE_COMPETITION = 7;
    static constexpr int32_t STATE_ESCAPE = 8;
    static constexpr int32_t STATE_ARRIVE = 9;  // has just answered a letter

    static constexpr int32_t FLAG_CHECKOUT = 1;
    static constexpr int32_t FLAG_RACK_MONEY = 2;
    static constexpr int32_t FLAG_EXIT = 4;  // on its way out of the town
    static constexpr int32_t FLAG_CHECKIN = 8;

    enum class Bag : int32_t { None, Bag, Box };
    enum class Hat : int32_t { Auto, None, Kasa };
    using Costumes = game::Costumes;
    enum class CustomerTypes : int32_t { Passer, Guest };
    enum class Postures : int32_t { Normal, Sit };
    enum class SatisfactionTypes : int32_t { Auto, Good, Weak };  // special by chance, always, never

    // In place of a balloon's id, when somebody is specially pleased.
    static constexpr int32_t BALLOON_OF_BUILDING = -1, BALLOON_NONE = -2;

    static constexpr int32_t FLY_RISE_TICKS = 10;  // from mounting the eagle to its full height
    // Where a rider stands after getting off, by facing.
    static constexpr std::array<library::Point, 4> RIDE_OFFSET = {{{6, 3}, {-6, 3}, {6, 3}, {-3, 3}}};

    explicit Human(framework::VfMap* map);  // to be loaded. The map is a GameMap
    Human(framework::VfMap* map, int32_t type, int32_t charaIndex);
    ~Human() override;

    // --- Who it is ------------------------------------------------------------------------------------------------

    Character* GetCharacter() const { return chara_; }  // null for monsters and shikigami
    MonsterData* GetMonster() const;                    // null for all others
    int32_t GetGender() const;
    std::optional<std::string> GetName() const override;  // never none
    std::string ToString() const override;

    bool IsFighter() const { return type_ == TYPE_MONSTER || type_ == TYPE_SHIKIGAMI; }
    bool IsInvited() const { return inviteQuestId_ != -1; }
    using MapObject::Check;
    bool Check(int32_t bit) const { return (flag_ & bit) != 0; }
    bool CanSelect() const;
    bool Visible() const;
    void ChangeState(int32_t state);

    int32_t Money() const;  // a traveller's purse is always full
    void SetMoney(int32_t money);
    void SubStamina(int32_t sub);
    void Say(const std::string& text, int32_t length);  // in a plain balloon, which translates it

    // --- Where it is ----------------------------------------------------------------------------------------------

    MapChip* GetMapchip() const;                         // null outside the map
    Building* GetBuilding() const;                       // that it stands in
    Building* TargetBuild() const;                       // where it has a seat or a place in line
    library::PointF GetPosition(bool searchTask) const;  // with `searchTask` where its walk ends
    bool IsQuiet() const;                                // but for its tasks, it has nothing to do
    bool RecordPosition();                               // false: it has not moved since the last time

    // The facing of a velocity; `rot` gets one of eight directions.
    static int32_t GetHumanDirect(float vx, float vy);
    static int32_t GetHumanDirect(float vx, float vy, int32_t& rot);
    static int32_t Rotate(const Building* b, int32_t dir);  // a facing, mirrored if the building is; −1 stays

    // --- Where it goes --------------------------------------------------------------------------------------------

    bool Action();  // the next outing of a resident or traveller; false: there is none
    void ReturnHome();
    void ReturnExit(bool clearTask);  // out of the town for good
    void ReturnExitTask();            // only the walk to the gate
    void ClearQueue() override;

    float GetMoveSpeed() const override;
    int32_t GetMoveRange() const;                 // cells, on its best mount
    void SetRideVehicle(const Building& target);  // whether it rides there, and on what
    Human* GetRideVehicle() const;                // the cart that carries it; null: none

    // --- Money ----------------------------------------------------------------------------------------------------

    // With the number over its head. `report` is the kind in the town's account.
    void AddPoint(int32_t points, bool best);
    void AddMoney(int32_t money, bool best, int32_t report);
    void SubMoney(int32_t money, int32_t report);
    void AddWage(int32_t money);  // into its own purse

    // `delay` is in ticks.
    void PayCharge(Building& facility, int32_t delay);   // for a visit; at a workplace it gets its wage
    void PayCharge(int32_t charge, Building* facility);  // without a facility at most what it has
    int32_t GetCharge(const Building* build, int32_t baseCharge, int32_t maxCharge) const;
    bool PayStatus(Building& facility, int32_t delay);  // it may learn something there
    bool DoMassShopping(Building& building);            // whether this visit buys the shop empty
    void PutHarvest(bool evt);                          // without `evt` the money comes unseen
    static constexpr int32_t MoneyUp() { return 10; }

    // --- Satisfaction ---------------------------------------------------------------------------------------------

    void PaySatisfaction(Building& facility, int32_t delay, SatisfactionTypes satisfactionType, int32_t fukidashiId);
    int32_t GetSatisfaction(const Building& building) const;
    static int32_t GetSatisfaction(int32_t qualityBase, int32_t qualityBonus, int32_t affinityBonus,
                                   int32_t affinityRank);
    bool SpecialSatisfaction(const Building* building, bool force, int32_t fukidashiId);
    void AddSatisfaction(int32_t value, Building* facility);
    void RepeaterUpEvent(int32_t up);
    float GetClaimLevel() const;                    // how hard it is to please
    int32_t GetClaimValue(float claimLevel) const;  // what a stay must surpass
    int32_t GetInviteSatisfactionMax() const;
    void DoInviteResult();

    // --- Its picture ----------------------------------------------------------------------------------------------

    // What the place does to it: stairs and bridges lift it, the hot spring shows it bathing. −1: as it is.
    struct FloorInfo {
        int32_t body = -1, height = 0, frame = -1;
    };
    std::optional<FloorInfo> GetFloorInfo() const;
    int32_t GetHeadHeight() const;
    library::PointF GetFukidashiPosition() const override;
    void DrawChara(library::Graphics& g, float x, float y);  // as it was last drawn
    void DrawInfo(library::Graphics& g);                     // the gauges over its head

    // --- In a raid ------------------------------------------------------------------------------------------------

    int32_t GetLandBonus() const;  // percent: shikigami are stronger where it is bright
    static int32_t GetLandBonus(const MapChip* mc);
    static int32_t GetLifeMax(const MapChip* mc, const MonsterData& monster);
    bool IsGrieving() const;  // raiders have destroyed its house
    void ResetAttackTarget();

    // Combat; these are in game/battle.
    bool DoAttackTarget();
    bool DoAttackBonfire();
    bool DoAttackBuild();
    void UpdateAttackTargetBuild();
    std::vector<Human*> GetAttackers() const;
    int32_t GetAttackersNum() const;
    void SetAttackTarget(Building* target);
    void SetAttackTarget(Human* target, const library::Location& loc, const library::Location& grid);
    bool CheckAttackRange(const library::Location& target, int32_t attackRange) const;
    bool CheckAttackRange(const Human& target, int32_t attackRange) const;
    void DoDamage(Human* from, Building* build, Bullet* arrow, bool impact, int32_t atkFlag);
    void Damage(int32_t damage, bool shock, Human* from, Bullet* arrow);
    int32_t GetDamage(int32_t offence, int32_t bonus) const;
    void AddHate(Human* target);
    void AddHate(Building* target);
    int32_t GetLifeMax() const;

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    // Nobody else at the target has begun his stay. True only in every hundredth tick of a task: each tick may ask.
    bool CheckOtherStayCanceld() const;
    bool CheckMoveRange(int32_t distance) const { return GetMoveRange() >= distance; }
    int32_t GetStatus(int32_t statusId) const;  // of its monster

private:
    void FindCharacter();  // by type and id

    // From here on lies what every tick looks at: with the rest in between it would fill the processor's cache.
    int32_t errLine_ = -1;        // what ToString says of an error: 0 in a decision, 1000 in an update
    Character* chara_ = nullptr;  // its row

public:
    // --- What it is and has ---------------------------------------------------------------------------------------

    GameMap* const map_;
    HumanTask* const task_;

    int32_t type_ = TYPE_WORKER;
    int32_t state_ = STATE_NORMAL;
    int32_t fade_ = 0;                    // −1 starts to fade it in, 1 out
    int32_t rideOnVehicle_ = -1;          // a row of the vehicles; −1: on foot
    int32_t rideOnVehicleResearve_ = -1;  // it mounts this one at the next road
    int32_t flyRiseFrame_ = 0;
    int32_t moveFrame_ = 0, moveMotionFrame_ = 0, moveMotionWait_ = 0;
    int32_t faceFlagWait_ = 0;                            // ticks until its face is cleared
    int32_t addSatisfactionFrame_ = 0;                    // of the gauge; 0: nothing is counted into it
    int32_t addRepeaterFrame_ = 0, repeaterUpFrame_ = 0;  // likewise of its steps as a repeater
    float moveRapid_ = 1;                                 // times its speed
    int32_t pauseWait_ = 0, paralysis_ = 0;               // ticks left, in a raid
    int32_t stamina_ = 0;                                 // a cell walked costs one; it is full on leaving home
    library::PointF lastPosition_;
    library::Location lastCell_ = library::Location::Null;  // of that; null until its first step

    struct MassPurchase {
        int32_t frame = 0;  // 0 until it comes to pay
        int32_t charge = 0;
    };
    std::optional<MassPurchase> massBuyCharge_;

    // Due in `wait` ticks, if that model still stands on that cell.
    struct DelayedPayment {
        static DelayedPayment At(const Building& facility, int32_t wait);
        int32_t wait = 0, modelId = 0, xi = 0, yi = 0;
    };
    std::optional<DelayedPayment> payChargeDelay_, payStatusDelay_, addSatisfactionDelay_;

    PositionTrail positionRecord_;  // here that ends

    // Who it is.
    int32_t charaId_ = 0;  // a row of the characters, or of the monsters
    int32_t flag_ = 0;
    int32_t frame_ = 0;  // ticks of a raid in this state

    int32_t staminaCost_ = 0;    // due when the next stay begins
    int32_t workWill_ = 0;       // visits since it last worked
    int32_t interactWill_ = 10;  // outings since it last met somebody in a park
    int32_t visitTime_ = 0;      // ticks at home
    int32_t money_ = 0;
    int32_t consumeMoney_ = 0;  // spent in the town
    int64_t amountUntil_ = 0;   // of the game: until then an amount hangs right over its head
    BuildingRef home_, visit_;
    std::optional<int32_t> carry_;  // what the harvest on its back is worth

    struct VisitLog {
        int32_t modelId_ = 0;
        int64_t time_ = 0;  // of the game
    };
    std::vector<VisitLog> visitLog_;

    // Walking and riding.
    float vx_ = 0, vy_ = 0;
    int32_t rotate_ = 0;                // its facing among eight
    std::vector<HumanRef> passengers_;  // of the ox cart

    // Its looks.
    Bag bag_ = Bag::None;
    Hat hat_ = Hat::Auto;
    Costumes costume_ = Costumes::Plain;
    Postures posture_ = Postures::Normal;
    std::vector<int32_t> gadget_;  // in its hands: picture, state, and perhaps that of the plate; empty: nothing
    int32_t faceFlag_ = 0;         // of FaceFlag
    int32_t lastRenderSeb_ = -1, lastRenderFrame_ = 0;

    // The present or last stay, and what of it has been settled.
    BuildingRef stayPayFacility_, lastStayBuild_;
    int32_t lastStayModelId_ = -1;
    bool stayPayCharge_ = false, stayPaySatisfaction_ = false, stayPayStatus_ = false;
    bool stayPaySpecial_ = false;  // it was specially pleased
    bool stayMassBuy_ = false;
    int32_t stayGetVehicle_ = -1;  // it buys this mount when the stay ends

    // A traveller.
    CustomerTypes customerType_ = CustomerTypes::Passer;
    bool checkIn_ = false;
    int64_t appearTime_ = 0;      // of the game: when it came, and later when it checked in
    int32_t inviteQuestId_ = -1;  // the request that invited it
    int32_t inviteSatisfaction_ = 0;
    bool showInviteGague_ = true;

    // Its gauge, while a gain is counted into it.
    int32_t addSatisfactionValue_ = 0;  // still to come
    int32_t addSatisfactionNow_ = 0, addSatisfactionMax_ = 0;
    int32_t addSatisfactionFace_ = 0;
    BuildingRef addSatisfactionBuild_;
    int32_t addRepeaterNow_ = 0, addRepeaterUp_ = 0;

    // Of those who fight in a raid. For others it is null, and its use an error.
    struct FighterPart : std::unique_ptr<Fighter> {
        using unique_ptr::operator=;
        Fighter* operator->() const { return &library::Deref(get()); }
    };
    FighterPart fighter_;

    int32_t destructHomeCount_ = 0;  // frames since its house fell

    int32_t freeCount_ = 0, delaySleep_ = 0;  // only saved

protected:
    void OnControl() override;
    void OnWake(int32_t turns) override;
    bool Rest() override;  // at home and in line, most of the time
    void OnUpdate() override;
    bool DoTask(library::TaskController& controller, library::Task& task, bool& finish) override;
    void OnDynamicRender(library::Graphics& g) override;
    void OnDraw(library::Graphics& g) override;
    void OnDispose() override;
    void OnSerialize(library::OutputStream& stream) const override;
    void OnDeserialize(library::InputStream& stream) override;
};

}  // namespace game
