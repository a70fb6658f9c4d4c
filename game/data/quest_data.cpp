/*
 * Leads a request through its life: its terms are checked, it appears with a client, is started,
 * and is completed or cancelled. Investments and invitations run against the game time, while
 * other types report a stored progress. Rewards and condition targets are packed into single
 * numbers, which the getters and setters here translate. Requests drawn at random have no line in
 * the file, so their columns travel with the save.
 */
#include "game/data/quest_data.h"

#include <algorithm>

#include "framework/core/data/data_fields.h"
#include "framework/core/vf_util.h"
#include "framework/script/script_data.h"
#include "framework/world/world_component.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/event_data.h"
#include "game/data/item_data.h"
#include "game/data/row_rules.h"
#include "game/people/human.h"
#include "game/save/s.h"
#include "game/shared/data_pack.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"
#include "game/state/scripts/custom_formula.h"
#include "game/town/behaviours/inn.h"
#include "game/town/map/game_map.h"
#include "library/io/system/time_util.h"
#include "library/types/graph.h"

namespace game {

using framework::ScriptData;
using framework::VfUtil;
using library::StreamUtil;

DATA_ENUM(QuestData::Types, Invest, Battle, Invite, Special);
DATA_ENUM(QuestData::InviteVehicles, None, Horse, Cow);
DATA_ENUM(QuestData::DataType, Data, Random);

namespace {

constexpr int32_t FIRST_RANDOM_QUEST = 1000;
constexpr int32_t TRAVEL_TICKS = 600;  // of an invited guest

void WriteOptionalScript(library::OutputStream& stream, const ScriptPtr& script) {
    // The flag in front tells the reader whether a script follows; ReadOptionalScript depends on
    // it.
    StreamUtil::WriteBoolean(stream, script != nullptr);
    if (script) script->Serialize(stream);
}

ScriptPtr ReadOptionalScript(library::InputStream& stream) {
    if (!StreamUtil::ReadBoolean(stream)) return nullptr;
    const auto script = std::make_shared<ScriptData>();
    script->Deserialize(stream);
    return script;
}

// What the file says of other rows, in the order of the save.
void ForEachSavedColumn(QuestData& quest, auto value, auto script) {
    // The comma fold visits the columns strictly from left to right. Writing and reading share
    // this function, so their order cannot drift apart, but moving, adding or dropping a column
    // changes the layout of the save.
    const auto values = [&](auto&... each) { (value(each), ...); };
    values(quest.name_, quest.icon_, quest.type_, quest.cost_, quest.conditionTarget_, quest.conditionValue_,
           quest.conditionValueSub1_, quest.conditionValueSub2_, quest.conditionText_, quest.rewardItem_,
           quest.rewardNum_, quest.rewardText_);
    for (ScriptPtr* each : {&quest.termsScript_, &quest.executeScript_, &quest.completeScript_}) script(*each);
    values(quest.client_, quest.explain_);
}

// The same in every play: most cost about what the curve says, one in eight half of it, one in eight twice.
int32_t DrawCostRatio(int32_t questId) {
    // Seeding with the id makes the draw repeatable, and the pop brings back the former seed, so
    // other random draws are not disturbed.
    VfUtil::PushRandomSeed(questId);
    const int32_t usual = 90 + VfUtil::Random(21);
    const int32_t luck = VfUtil::Random(8);
    VfUtil::PopRandomSeed();
    // Of the eight values 0 gives 50 percent, 1 gives 200, and the other six give 90 to 110.
    return luck == 0 ? 50 : luck == 1 ? 200 : usual;
}

}  // namespace

const framework::DataFormat& QuestData::GetFormat() {
    static const framework::DataFormat format{
        DATA_FIELDS(QuestData, icon_, groupId_, type_, inviteVehicle_, cost_, investTime_, appearWait_, battleLevel_,
                    monsterTypes_, battleEnemies_, battleBoss_, battleTarget_, battleTargetNum_, battleTimeLimit_,
                    battleDestructHouse_, conditionTarget_, conditionValue_, conditionValueSub1_, conditionValueSub2_,
                    conditionText_, rewardItem_, rewardNum_, rewardText_, termsCulture_, termsDevelop_, termsScript_,
                    findScript_, executeScript_, reportScript_, completeScript_, inviteSucceed_, inviteFailed_,
                    battleStart_, battleWin_, firstClient_, clientAuto_, explain_, state_, progress_, dataType_,
                    findedTime_, completedTime_, postPeriod_, completeWait_, randomValue_, delayAppear_, findInvestNo_,
                    findInviteNo_, findAutoInviteNo_, completeCount_, beginInvestTime_, endInvestTime_, charaId_,
                    usePoints_, useAura_, inviteFailedCount_, client_, costRatio_, rescueChara_),
        "quest.txt", framework::DataLoad::FieldOrder, SaveData::SAVEB_QUEST,
        SAVED_FIELDS(QuestData, state_, progress_, dataType_, findedTime_, completedTime_, postPeriod_, completeWait_,
                     randomValue_, delayAppear_, findInvestNo_, findInviteNo_, findAutoInviteNo_, completeCount_,
                     beginInvestTime_, endInvestTime_, charaId_, usePoints_, useAura_, inviteFailedCount_, client_,
                     costRatio_, rescueChara_)};
    return format;
}

void QuestData::OnLoadAll() {
    // The length of this list stretches the cost curve in GetCost.
    invests = Select([](const QuestData& quest) { return quest.type_ == Types::Invest; });
}

void QuestData::OnNewGame() {
    // The removal ends the work on this row, so nothing after it may touch its fields.
    if (IsRandomId(id_)) return Table().Remove(id_);  // it belonged to the play before
    // May be −1, in which case Appear chooses a client.
    client_ = firstClient_;
    human_ = nullptr;
}

// Those that are there from the start were all revealed at once.
void QuestData::OnJoinPlay() {
    if (Check(FLAG_INIT_FIND) && AppData::GetInstance().Check(SaveData::FLAG_QUEST)) Appear(/*notice=*/false);
}

void QuestData::OnSerialize(library::OutputStream& stream) {
    StreamUtil::WriteLong(stream, Human::GetId(human_));
    if (IsRandomQuest()) {
        ForEachSavedColumn(
            *this, [&](const auto& value) { StreamUtil::WriteObject(stream, value); },
            [&](const ScriptPtr& script) { WriteOptionalScript(stream, script); });
    }
    // A repeatable request may have another reward after its first completion than the file gives,
    // so it is saved from then on. The same test stands in OnDeserialize and needs completeCount_
    // restored before it; if the two differ, all that follows in the stream is read wrongly.
    if (Check(FLAG_INFINITY) && completeCount_ > 0) {
        StreamUtil::WriteInt(stream, rewardItem_);
        StreamUtil::WriteInt(stream, rewardNum_);
    }
}

void QuestData::OnDeserialize(library::InputStream& stream) {
    const int64_t guest = StreamUtil::ReadLong(stream);
    if (IsRandomQuest()) {
        groupId_ = -1;
        ForEachSavedColumn(
            *this, [&]<class T>(T& value) { value = StreamUtil::ReadObject<T>(stream); },
            [&](ScriptPtr& script) { script = ReadOptionalScript(stream); });
    } else if (firstClient_ != -1) {
        // A client fixed by the file takes precedence over the saved one.
        client_ = firstClient_;
    }
    if (Check(FLAG_INFINITY) && completeCount_ > 0) {
        rewardItem_ = StreamUtil::ReadInt(stream);
        rewardNum_ = StreamUtil::ReadInt(stream);
    }
    if (guest == -1) return;
    // The guest may not have been read yet, so the id is turned into a pointer only when loading
    // is finished.
    StreamUtil::AddFinalDeserialize([this, guest] { human_ = AppData::GetInstance().World().GetObject<Human>(guest); });
}

bool QuestData::IsRandomId(int32_t id) { return id >= FIRST_RANDOM_QUEST; }

QuestData& QuestData::AddRandomQuest() {
    // The id never falls below 1000, by which IsRandomId knows these rows: a table of 300 rows
    // gives 1000.
    QuestData& quest = Add(std::max(static_cast<int32_t>(data().size()), FIRST_RANDOM_QUEST));
    quest.groupId_ = -1;
    quest.dataType_ = DataType::Random;
    return quest;
}

// --- From appearing to the end ----------------------------------------------------------------------------------

bool QuestData::HasTerms() const { return TownTerms{termsScript_, termsCulture_, termsDevelop_}.IsAny(); }

bool QuestData::CheckTerm() {
    if (state_ != STATE_UNFINDED) return false;
    // Skips the terms, and for an invitation also the wait for the first traveller.
    if (Check(FLAG_INIT_FIND)) return true;
    if (!TownTerms{termsScript_, termsCulture_, termsDevelop_}.AreMet()) return false;
    return type_ != Types::Invite || AppData::GetInstance().CheckAlreadyEvent(EventData::ID_APPEAR_TRAVELLER);
}

void QuestData::ChangeState(int32_t state) {
    // Looks at the old state, so it has to come before the change. A cancelled request returns
    // from STATE_CHALLENGE and keeps its first time, number and cost ratio.
    if (state_ == STATE_UNFINDED && state == STATE_FINDED) RecordFirstAppearance();
    FindableRow::ChangeState(state);
}

void QuestData::RecordFirstAppearance() {
    constexpr GameCalender COSTS_VARY_FROM(1, 11, 1);
    findedTime_ = library::TimeUtil::GetTimeMillis();
    randomValue_ = VfUtil::Random(100);
    // Only investments are numbered, and one that already has a number keeps it, since its price
    // depends on it.
    if (type_ != Types::Invest || findInvestNo_ != 0) return;
    findInvestNo_ = S::FindInvestNo++;
    // Before that date costRatio_ is left alone, and at 0 GetCost takes the plain curve.
    if (HotelTime::Time() >= COSTS_VARY_FROM.GetTimeInMillis()) costRatio_ = DrawCostRatio(id_);
}

void QuestData::Appear(bool notice) {
    AppData& app = AppData::GetInstance();
    // Settled before the script below, which speaks as the client and is given its name. A client
    // already set is kept.
    if (client_ == -1) client_ = CalcClientId();
    if (type_ == Types::Battle) ChooseRescueChara();
    Character* const guest = type_ == Types::Invite ? GetConditionTarget<Character>() : nullptr;
    // A guest gets a number only on being found for the first time.
    if (guest && guest->findNo_ == -1) guest->findNo_ = S::CustomerFindNo++;

    if (notice && app.Check(SaveData::FLAG_QUEST)) {
        if (!ScriptData::CheckEmpty(findScript_)) {
            const Character* const client = Character::FromId(client_);
            S::TalkChara = client_;
            app.ExecuteScript(findScript_, client ? client->name_ : "");
        }
        AnnounceRow("要望『<co=60,100,200><0></co>』が追加", GetName(), Character::ID_ADVISOR);
    }
    // Outside the test for the notice, so that a silent appearance opens the request as well.
    ChangeState(STATE_FINDED);
}

void QuestData::Start() {
    AppData::GetInstance().NoteDeed();
    human_ = nullptr;
    progress_ = 0;
    // Set directly, without ChangeState.
    state_ = STATE_CHALLENGE;
    // A battle or a special request has no end time; its progress_ counts from 0 instead.
    if (type_ != Types::Invest && type_ != Types::Invite) return;
    beginInvestTime_ = S::Gametime;
    // A guest travels 600 frames, half of the 1200 that an investment takes by default.
    endInvestTime_ = beginInvestTime_ + (type_ == Types::Invest ? GetInvestTime() : AppData::FRAME_TIME * TRAVEL_TICKS);
    if (type_ == Types::Invite) {
        AnnounceRow("<0>さんが向かってます", library::Deref(GetConditionTarget<Character>()).name_,
                    Character::ID_ADVISOR);
    }
}

int32_t QuestData::GetTimeProgress() const {
    const int64_t length = endInvestTime_ - beginInvestTime_, passed = S::Gametime - beginInvestTime_;
    // Share of the time that has passed, on a scale from 0 to 100.
    return static_cast<int32_t>(library::Graph::Easing(int64_t{0}, int64_t{100}, length, passed, 0));
}

int32_t QuestData::GetProgress(bool& complete) const {
    // While completeWait_ runs, the request counts as complete although 0 is returned, so callers
    // must look at the flag first.
    complete = completeWait_ > 0;
    if (complete) return 0;
    // For these types the flag stays false, whatever progress_ says.
    if (type_ != Types::Invest) return progress_;
    const int32_t progress = state_ == STATE_CHALLENGE ? GetTimeProgress() : 0;
    complete = progress >= 100;
    return progress;
}

void QuestData::Complete() {
    const bool is_reported = type_ == Types::Invest || type_ == Types::Battle;
    // The report comes before the reward, so the client speaks before the screen of the reward
    // opens.
    if (is_reported) Report();
    if (type_ != Types::Special && rewardItem_ != -1) {  // that screen brings it to its end
        Goods reward{.count = rewardNum_};
        // Numbers below REWARD_MODEL are item ids; from there on they are models, and the
        // remainder is the id: REWARD_MODEL + 7 means model 7.
        if (rewardItem_ < REWARD_MODEL) reward.item = &ItemData::Get(rewardItem_);
        else reward.model = &ChipModel::Get(rewardItem_ % REWARD_MODEL);
        screens::ShowQuestAchieve(*this, Character::FromId(client_), reward);
    } else if (type_ != Types::Special) {
        // An invitation without a reward ends here without its completion script.
        if (is_reported) RunCompleteScript();
        state_ = STATE_COMPLETED;
    }
    // Counted for every type, also where the state is left to a screen.
    ++completeCount_;
    End();
}

void QuestData::Report() {
    AppData& app = AppData::GetInstance();
    S::TalkChara = client_;
    // A script of its own replaces the standard events, of which battles share one and investments
    // have two.
    if (!ScriptData::CheckEmpty(reportScript_)) return app.ExecuteScript(reportScript_, GetName());
    if (type_ == Types::Battle) return app.ExecEvent(EventData::ID_QUEST_COMPLETED, GetName());
    // A request without a client is reported by the advisor.
    const bool by_advisor = client_ == Character::ID_ADVISOR || client_ == -1;
    app.ExecEvent(by_advisor ? EventData::ID_ACHIVE_INVEST_ADVISOR : EventData::ID_ACHIVE_INVEST, GetName());
}

void QuestData::RunCompleteScript() {
    if (ScriptData::CheckEmpty(completeScript_)) return;
    AppData& app = AppData::GetInstance();
    if (!Calls(completeScript_, CustomFormula::EMIGRATION)) {
        // The client is passed on only where the script changes a job, since it is the one who
        // takes it up.
        return app.ExecuteScript(completeScript_, "", relatedJob_ ? IntList{client_} : IntList());
    }
    // Whoever was rescued moves in; without a rescue it is the client. The same person speaks,
    // gives the name and is passed to the script.
    const int32_t newcomer = rescueChara_ != -1 ? rescueChara_ : client_;
    const Character* const chara = Character::FromId(newcomer);
    S::TalkChara = newcomer;
    app.ExecuteScript(completeScript_, chara ? chara->name_ : "", {newcomer});
}

void QuestData::Cancel(bool popup) {
    if (state_ != STATE_CHALLENGE) return;
    ChangeState(STATE_FINDED);
    // Takes back the arrivals booked for this request, which would otherwise still refer to it.
    std::erase_if(AppData::GetInstance().reservers_,
                  [this](const Reserver& arrival) { return arrival.questId_ == id_; });
    while (Building* const inn = GetInviteInn()) inn->FindExtension<Inn>()->inviteQuestId_ = -1;
    End();
    if (popup) AnnounceRow("<co=60,100,200><0></co>がｷｬﾝｾﾙされました", name_, Character::ID_ADVISOR);
}

void QuestData::End() {
    // Another request may be the current challenge by now, and that one must stay.
    if (S::ChallengeQuest == id_) S::ChallengeQuest = -1;
    if (type_ == Types::Invite) human_ = nullptr;
}

// --- What it takes and gives ------------------------------------------------------------------------------------

// An investment costs the more, the later it was found.
int32_t QuestData::GetCost() const {
    // −1 stands for a computed price, but only for investments; other types return it as it is.
    if (cost_ != -1 || type_ != Types::Invest) return cost_;
    const auto last = static_cast<float>(std::ssize(invests) - 1);
    // Spreads the order of finding over 0 to 10, however many investments there are. With a single
    // one x is 0, which avoids a division by zero.
    const float x = last > 0 ? static_cast<float>(findInvestNo_) * 10 / last : 0;
    // With 21 investments and findInvestNo_ 10, x is 5 and the curve gives 8750 + 1350 + 1250 =
    // 11350. An ordinary one takes 75 percent of it, 8512, an important one 150 percent, 17025. A
    // ratio of 50 then halves the 8512 to 4256, before the final rounding.
    int32_t cost = library::ToInt(1750 * x + 1350 + 50 * x * x) * (Check(FLAG_IMPORTANT) ? 150 : 75) / 100;
    if (costRatio_ > 0) cost = costRatio_ * cost / 100;
    return VfUtil::GetRoundValue(cost);
}

int64_t QuestData::GetInvestTime() const {
    // The column counts in units of 20 frames: 30 gives 600, and −1 the same as 60.
    return int64_t{AppData::FRAME_TIME} * (investTime_ == -1 ? 1200 : investTime_ * 20);
}

int32_t QuestData::GetBattleLevel() const {
    if (battleLevel_ != -1) return battleLevel_;
    // The development asked for by the script goes before the column. A value of 66 gives level 66
    // / 22 + 3 = 6; without either there is no level, −1.
    const int32_t develop = GetFirstArgument(termsScript_, CustomFormula::DEVELOP).value_or(termsDevelop_);
    return develop == -1 ? -1 : develop / 22 + 3;
}

float QuestData::GetDifficulty() const { return type_ == Types::Battle ? static_cast<float>(GetBattleLevel()) : 0; }

Building* QuestData::GetInviteInn() const {
    if (IsDummy()) return nullptr;  // its id is that of no request
    for (const ChipModel* model : ChipModel::data()) {
        if (!model->Check(ChipModel::FLAG_INN)) continue;
        for (Building* building : AppData::GetInstance().Map().BuildingsOf(model->id_)) {
            const Inn* const inn = building->FindExtension<Inn>();
            // The first inn that holds this request; Cancel relies on that to clear them one by
            // one.
            if (inn && inn->inviteQuestId_ == id_) return building;
        }
    }
    return nullptr;
}

std::shared_ptr<DataPack> QuestData::GetRewardItem() const {
    if (rewardItem_ == -1) return nullptr;
    if (rewardItem_ < REWARD_MODEL) return DataPack::Make(&ItemData::Get(rewardItem_), rewardNum_);
    return DataPack::Make(&ChipModel::Get(rewardItem_ % REWARD_MODEL), rewardNum_);
}

void QuestData::SetRewardItem(const DataPack& data) {
    if (const ItemData* item = data.Get<ItemData>()) rewardItem_ = item->id_;
    // The shift by REWARD_MODEL is what GetRewardItem and Complete undo. A pack with neither an
    // item nor a model changes only the amount.
    if (const ChipModel* model = data.Get<ChipModel>()) rewardItem_ = REWARD_MODEL + model->id_;
    rewardNum_ = data.Num();
}

std::shared_ptr<DataPack> QuestData::GetConditionTarget() const {
    if (ChipModel* model = GetConditionTarget<ChipModel>()) return DataPack::Make(model);
    if (Character* chara = GetConditionTarget<Character>()) return DataPack::Make(chara);
    // One column holds a model, a character or a plain number, told apart by range. TARGET_NUMBER
    // + 5 gives the number 5, and what fits no range gives null.
    if (conditionTarget_ < TARGET_NUMBER || conditionTarget_ >= TARGET_END) return nullptr;
    return DataPack::Make(conditionTarget_ - TARGET_NUMBER);
}

void QuestData::SetConditionTarget(const ChipModel& model) { conditionTarget_ = model.id_; }
void QuestData::SetConditionTarget(const Character& chara) { conditionTarget_ = TARGET_CHARACTER + chara.id_; }

}  // namespace game
