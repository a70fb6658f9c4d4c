// A request that somebody puts to the player: to invest, to beat off a raid, or to invite a traveller.
#pragma once

#include <type_traits>

#include "framework/world/live_ref.h"
#include "game/data/row.h"
#include "library/types/geometry/point.h"

namespace library {
class Graphics;
}

namespace game {

class Building;
class Character;
class ChipModel;
class DataPack;
class Human;
class JobData;

class QuestData : public FindableRow<QuestData> {
public:
    enum class Types : int32_t { Invest, Battle, Invite, Special };
    enum class InviteVehicles : int32_t { None = -1, Horse, Cow };
    enum class DataType : int32_t { Data, Random };  // of the file, or added in a play

    static constexpr int64_t FLAG_INIT_FIND = 1;  // there as soon as requests are
    static constexpr int64_t FLAG_INFINITY = 2;   // it can be done again
    static constexpr int64_t FLAG_IMPORTANT = 4;  // an investment of twice the cost
    static constexpr int64_t FLAG_FEED = 8;
    static constexpr int64_t FLAG_VELMO = 16;
    static constexpr int64_t FLAG_DELETE = 32;

    static constexpr int32_t STATE_COMPLETED = 2;
    static constexpr int32_t STATE_CHALLENGE = 3;  // being carried out

    enum : int32_t {
        CLIENTIDX_MALE,
        CLIENTIDX_FEMALE,
        CLIENTIDX_YOUNG,
        CLIENTIDX_MIDDLE,
        CLIENTIDX_OLD,
        CLIENTIDX_IMMIGRATION,  // above 0: somebody who does not live here yet
    };

    // Added to an id, where one number names rows of several tables.
    static constexpr int32_t REWARD_MODEL = 1000;
    static constexpr int32_t TARGET_CHARACTER = 1000, TARGET_NUMBER = 2000, TARGET_END = 3000;

    // --- Columns ------------------------------------------------------------------------------------------------

    int32_t icon_ = 0;     // a frame of R::Game::IconQuest
    int32_t groupId_ = 0;  // those of a group come one after another; −1: none
    Types type_ = Types::Invest;
    InviteVehicles inviteVehicle_ = InviteVehicles::Horse;
    int32_t cost_ = 0;         // −1: see GetCost
    int32_t investTime_ = 0;   // in 20 ticks; −1: the usual
    int32_t appearWait_ = 0;   // ticks after its terms are met; 0: the usual
    int32_t battleLevel_ = 0;  // −1: see GetBattleLevel
    IntList monsterTypes_;
    IntTable battleEnemies_;  // monster, count
    int32_t battleBoss_ = -1;
    int32_t battleTarget_ = -1;  // the model that the raiders are after
    int32_t battleTargetNum_ = 0;
    bool battleTimeLimit_ = false;
    int32_t battleDestructHouse_ = 0;
    int32_t conditionTarget_ = 0;  // a model, or see TARGET_…; −1: none
    int64_t conditionValue_ = -1, conditionValueSub1_ = -1, conditionValueSub2_ = -1;
    std::string conditionText_;
    int32_t rewardItem_ = 0;  // an item, or see REWARD_MODEL; −1: completeScript_ rewards
    int32_t rewardNum_ = 0;
    std::string rewardText_;
    IntList termsCulture_;      // points by Culture; −1: any
    int32_t termsDevelop_ = 0;  // the same
    ScriptPtr termsScript_;
    ScriptPtr findScript_, executeScript_, reportScript_, completeScript_;  // as it appears, begins, ends, pays
    ScriptPtr inviteSucceed_, inviteFailed_;
    ScriptPtr battleStart_, battleWin_;
    int32_t firstClient_ = 0;  // −1: chosen when it appears
    IntList clientAuto_;       // percent, by CLIENTIDX_…
    std::string explain_;

    // --- In a play ----------------------------------------------------------------------------------------------

    int32_t client_ = 0;                          // a character; −1: none
    int64_t findedTime_ = 0, completedTime_ = 0;  // milliseconds of the wall clock
    int64_t postPeriod_ = -1;
    int32_t progress_ = 0;             // percent
    int32_t completeWait_ = 0;         // ticks until it ends
    framework::LiveRef<Human> human_;  // the invited traveller
    int32_t charaId_ = -1;
    int32_t randomValue_ = 0;
    int32_t delayAppear_ = 0;  // ticks until it appears
    int32_t findInvestNo_ = 0, findInviteNo_ = 0, findAutoInviteNo_ = 0;
    int32_t completeCount_ = 0;
    int64_t beginInvestTime_ = 0, endInvestTime_ = 0;  // game time; also of a traveller's way here
    int32_t usePoints_ = 0;
    int32_t useAura_ = -1;
    int32_t inviteFailedCount_ = 0;
    int32_t costRatio_ = 0;     // percent; 0: the plain cost
    int32_t rescueChara_ = -1;  // who moves in after the battle
    DataType dataType_ = DataType::Data;

    JobData* relatedJob_ = nullptr;  // that it opens

    static inline std::vector<QuestData*> invests;

    static const framework::DataFormat& GetFormat();
    static void OnLoadAll();
    void OnNewGame() override;
    void OnJoinPlay() override;
    void OnSerialize(library::OutputStream& stream) override;
    void OnDeserialize(library::InputStream& stream) override;

    static bool IsRandomId(int32_t id);
    bool IsRandomQuest() const { return dataType_ == DataType::Random; }
    bool IsDummy() const { return id_ == -1; }  // it stands in for a training battle
    bool IsOpen() const { return state_ == STATE_FINDED || state_ == STATE_CHALLENGE; }

    // --- From appearing to the end ------------------------------------------------------------------------------

    bool HasTerms() const;
    bool CheckTerm() override;
    void ChangeState(int32_t state);
    int32_t CalcClientId() const;                           // −1: nobody could bring it
    int32_t GetGenderWeight(const Character& chara) const;  // as its client, in percent
    int32_t GetAgeWeight(const Character& chara) const;
    void Appear(bool notice);
    void Start();                 // its cost is paid by then
    bool BringsResident() const;  // when it is done
    int32_t GetProgress(bool& complete) const;
    void Complete();
    void RunCompleteScript();  // with whom it is about; after its reward item, if it has one
    void Cancel(bool popup);
    void End();

    // --- What it takes and gives --------------------------------------------------------------------------------

    int32_t GetCost() const;        // −1: none
    int64_t GetInvestTime() const;  // game milliseconds
    int32_t GetBattleLevel() const;
    Building* GetInviteInn() const;  // null: no inn expects its guest

    std::shared_ptr<DataPack> GetRewardItem() const;       // null: none
    std::shared_ptr<DataPack> GetConditionTarget() const;  // null: none
    template <class T>
    T* GetConditionTarget() const {  // a ChipModel or a Character; null: it is something else
        const int32_t first = std::is_same_v<T, Character> ? TARGET_CHARACTER : 0;
        const int32_t id = conditionTarget_ - first;
        return id >= 0 && id < TARGET_CHARACTER ? T::FromId(id) : nullptr;
    }

    // --- As it is shown, in the player's language ---------------------------------------------------------------

    std::string GetName() const;
    std::string GetProgressText() const;
    std::string GetConditionText() const;
    std::string GetExplain() const;
    std::string GetArguments() const;  // for those two, between tabs
    std::string GetRewardText(bool num) const;
    void DrawImage(library::Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height, float scale,
                   library::Point offset) const;

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    bool IsNew() const { return new_; }
    void ChangeMonth() { progress_ = 0; }
    float GetDifficulty() const;
    static QuestData& AddRandomQuest();  // for the caller to fill
    void SetRewardItem(const DataPack& data);
    void SetConditionTarget(const ChipModel& model);
    void SetConditionTarget(const Character& chara);
    void SetConditionTarget(int32_t number) { conditionTarget_ = TARGET_NUMBER + number; }

private:
    void RecordFirstAppearance();
    void ChooseRescueChara();
    void Report();
    int32_t GetTimeProgress() const;
};

}  // namespace game
