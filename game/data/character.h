// A person of the game: one who may move into the town, a traveller who visits it, or somebody who speaks in events.
#pragma once

#include <array>
#include <string_view>

#include "game/data/item_uses.h"
#include "framework/world/live_ref.h"
#include "game/data/row.h"
#include "library/types/fixed_float.h"

namespace library {
class Graphics;
}

namespace game {

class Human;
class ItemData;
class JobData;

class Character : public FindableRow<Character> {
public:
    static constexpr int32_t ID_ADVISOR = 0;  // speaks the notices
    static constexpr int32_t ID_QUORRIN = 1;  // keeps the shop
    static constexpr int32_t ID_COWHERD = 3;
    static constexpr int32_t ID_SERVANT = 4;
    static constexpr int32_t ID_ZUMBEL = 7;  // trains the shikigami
    static constexpr int32_t ID_JUDGE = 8;
    static constexpr int32_t ID_MESSENGER = 9;

    static constexpr int64_t FLAG_INIT_FIND = 1;
    static constexpr int64_t FLAG_RESIDENTS = 2;  // may move in
    static constexpr int64_t FLAG_TRAVELLER = 4;
    static constexpr int64_t FLAG_FIRST_TRAVELLER = 8;
    static constexpr int64_t FLAG_BACKPACK = 16;
    static constexpr int64_t FLAG_VELMO = 32;  // never wears a job's clothes

    static constexpr int32_t STATE_IMMIGRATED = 2;
    static constexpr int32_t REPEATER_MAX = 100;

    enum : int32_t { GENDER_MALE, GENDER_FEMALE, GENDER_END };
    enum : int32_t { AGE_YOUNG, AGE_MIDDLE, AGE_OLD, AGE_END };
    enum : int32_t { STATUS_VIT, STATUS_INT, STATUS_DEX, STATUS_SENSE, STATUS_END };
    static constexpr std::array<std::string_view, GENDER_END> GENDERNAMES = {"男性", "女性"};
    static constexpr std::array<std::string_view, AGE_END> AGENAMES = {"若者", "中年", "年配"};
    static constexpr std::array<std::string_view, STATUS_END> STATUSNAMES = {"体力", "知力", "器用", "感性"};

    enum class Physiques : int32_t { Normal, Child, Old };
    enum class JobRanks : int32_t { None, Beginner, Master };

    // What one use of an item would add.
    struct ItemGain {
        int32_t command;  // ItemData::CMDID_…
        int32_t value;
    };

    // --- Columns ------------------------------------------------------------------------------------------------

    int32_t calcPower_ = 0;  // the budget of CalcStatus
    IntList calcStatus_;     // and its weights; 0 stands for 100
    int32_t age_ = 0;
    int32_t gender_ = 0;  // −1 is drawn as a man
    Physiques physique_ = Physiques::Normal;
    int32_t head_ = 0;  // −1: none
    int32_t cap_ = 0;   // −1: the job's hat
    IntList bodies_;    // by costume; −1: the job's clothes
    int32_t talk_ = 0;  // a sheet of R::Resident; −1: the figure is drawn
    int32_t height_ = 0;
    IntList firstStatus_;
    int32_t firstMove_ = 0;
    int32_t speed_ = 0;               // percent
    int32_t firstJob_ = 0;            // −1: none
    library::FixedFloat difficulty_;  // how hard a traveller is to please; 0: by the order in which they were found
    int32_t satisfactionMax_ = 0;     // for the first step as a repeater
    IntTable travellerItems_;         // gifts: repeater level, item, count
    int32_t migDevelop_ = 0;          // develop points at which the person wants to move in; −1: never
    bool migLetter_ = false;          // may be called by a letter
    bool migQuest_ = false;           // may come through a request
    ScriptPtr migScript_;             // in place of migDevelop_
    std::string explain_;

    // --- In a play ----------------------------------------------------------------------------------------------

    int32_t customerZone_ = -1;
    int32_t residentsNo_ = 0;          // in the order of moving in
    framework::LiveRef<Human> human_;  // on the map
    int32_t findNo_ = -1;              // in the order of being found
    int32_t job_ = -1;
    IntList status_;  // without the rites' bonuses
    ItemUses itemUseNum_;
    IntList jobExp_;                 // by job, for residents
    std::vector<JobRanks> jobRank_;  // the same
    int32_t move_ = 0;               // how far the person walks, in cells
    bool payImmigrant_ = false;      // the fee for moving in has been paid
    static constexpr int32_t MOUNT_NOT_OWNED = -1;
    IntList vehicleRideCount_;       // by vehicle, for residents
    int32_t travellerOutCount_ = 0;  // times that a traveller has left the town
    int32_t repeater_ = 0;
    int32_t satisfaction_ = 0;                    // towards the next step as a repeater
    framework::LiveRef<Human> dispSatisfaction_;  // the walker who shows it
    IntList acquireTravellersGift_;

    static inline std::vector<Character*> travellers_;

    static Character& Advisor() { return Get(ID_ADVISOR); }
    static std::vector<Character*> SelectInvitable();  // whom a letter still brings, in the order of their coming

    static const framework::DataFormat& GetFormat();
    static void OnLoadAll();
    void OnNewGame() override;
    void OnJoinPlay() override;
    void OnSerialize(library::OutputStream& stream) override;
    void OnDeserialize(library::InputStream& stream) override;
    bool CheckTerm() override;  // the person wants to move in

    // --- Abilities and work -------------------------------------------------------------------------------------

    JobData* GetJob() const;  // null: none
    float GetMoveSpeed() const;
    int32_t GetStatus(int32_t statusId) const;  // with the rites' bonuses
    int32_t GetStaminaMax() const;
    int32_t GetWage() const;
    int32_t GetWage(const JobData& job) const;
    // Percent. `rank` is 1 for a sure thing, −1 for a long shot, else 0.
    int32_t GetJobChangeRatio(const JobData& job, int32_t* rank = nullptr) const;
    int32_t GetJobChangeRatio(const JobData& job, int32_t statusId) const;  // as far as that status goes, up to 120

    // --- As a guest ---------------------------------------------------------------------------------------------

    int32_t GetSatisfactionMax() const;  // −1: there is no further step
    void AddSatisfaction(int32_t value);
    library::FixedFloat GetDifficulty() const;
    bool CheckAcquireTravellerGift(int32_t value) const;
    void SetAcquireTravellerGift(int32_t value);

    // --- Items --------------------------------------------------------------------------------------------------

    int32_t GetItemCommandValue(int32_t cmdId) const;  // the value that such an item raises
    ItemUseEffects GetItemUseEffect(const ItemData& item, std::vector<ItemGain>* values = nullptr) const;
    int32_t GetItemUseNum(const ItemData& item) const;
    void AddItemUseNum(const ItemData& item, int32_t add);

    // --- Looks; −1: no picture ----------------------------------------------------------------------------------

    int32_t GetBodyImage(int32_t costume) const;
    int32_t GetHatImage() const;
    int32_t GetBodyBackImage(int32_t costume) const;
    void DrawBustup(library::Graphics& g, int32_t x, int32_t y) const;

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    int32_t GetMoveDistance() const { return move_; }
    int32_t GetHeight() const { return 0; }
    static void CalcStatus();  // for authors: logs statuses that would suit each row's budget
};

}  // namespace game
