// The keywords of scripts, and what reading them gives.
#include "game/state/scripts/custom_formula.h"

#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/competition_data.h"
#include "game/data/gyoji_data.h"
#include "game/data/item_data.h"
#include "game/data/quest_data.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/state/scripts/script_call.h"
#include "game/state/town.h"
#include "library/io/streams/stream_util.h"

namespace game {

using framework::FormulaValue;
using library::StreamUtil;

namespace {

// Defines the vocabulary of the scripts and answers what they ask about the game. The constructor
// registers the keyword table with the formula base, and GetProperty later maps a keyword's id to
// a value taken from the save, the town or a data row. It reads its arguments through ScriptCall,
// whose checks turn a missing argument into an error that names the keyword. The arguments of a
// run are written to and read from a stream here as well.
struct Keyword {
    int32_t id;
    const char* name;
    const char* call_arguments = nullptr;  // see FormulaBase::AddProperty; "?" takes its value as name=value
    const char* read_arguments = nullptr;
};

using F = CustomFormula;
// After the name come the arguments for calling, then those for reading. ITEM lists an item for
// both, CULTURE only something to read. A keyword also needs a case in CallProperty or
// GetProperty, or using it throws.
constexpr Keyword KEYWORDS[] = {
    {F::NG, "NG"},
    {F::MONEY, "お金", "i"},
    {F::EVENT, "イベント", "Event", "Event"},
    {F::DATE, "時刻"},
    {F::BUILD, "建築", "?", "ChipModel"},
    {F::FIND_CHARACTER, "キャラクタ", nullptr, "Character"},
    {F::SPECIAL, "特殊"},
    {F::TALK, "会話", "Talk,s..."},
    {F::NEWS, "ﾆｭｰｽ", "Biwa"},
    {F::EVTMSG, "ｲﾍﾞﾝﾄﾒｯｾｰｼﾞ", "EventMessage,s..."},
    {F::DELAY, "遅延", "i"},
    {F::ITEM, "アイテム", "Item", "Item"},
    {F::RESEARCH_ITEM, "研究", "Item"},
    {F::WAIT, "ウェイト", "i"},
    {F::FLAG_ON, "フラグON", "i"},
    {F::FLAG_OFF, "フラグOFF", "i"},
    {F::SALE, "販売", "ItemData"},
    {F::GIFT, "贈り物", "?"},
    {F::JOB, "職業", "Job"},
    {F::POPULATION, "住民数"},
    {F::JOBCHANGE, "転職", "Job,Character"},
    {F::SHIKIGAMI, "式神", "Monster"},
    {F::QUEST, "クエスト", "Quest", "Quest"},
    {F::GYOJI, "行事", "Gyoji"},
    {F::COMPETITION, "競技会", "Competition"},
    {F::DEVELOP, "発展度"},
    {F::CULTURE, "文化度", nullptr, "Culture"},
    {F::REPEATER, "人気", nullptr, "Character"},
    {F::TRAVELLER, "旅人", "Character"},
    {F::LETTER, "紹介", "Character"},
    {F::GYOJI_NUM, "行事数"},
    {F::MONTH, "月"},
    {F::JOB_MASTERS, "職業ﾏｽﾀｰ", nullptr, "Job"},
    {F::EMIGRATION, "移住", "?"},
    {F::ARRIVE, "到着", "?"},
    {F::PRODUCT, "ｱｲﾃﾑ生産", "ItemProduct"},
    {F::MANA, "呪力ｱｯﾌﾟ", "i"},
    {F::BATTLE_COUNT, "戦闘回数"},
    {F::LAND_EXPAND, "開拓数"},
    {F::ARRIVE_UP, "入荷量"},
    {F::SHOPPING, "購入回数"},
    {F::REVIEW, "レビュー"},
    {F::BUILD_NUM, "建築数", nullptr, "ChipModel"},
};

// Seconds, with years, months and weeks counted as they are called: year 1, month 4, week 1 is 65 weeks.
int64_t GetDateValue() {
    const GameCalender now = HotelTime::Calender();
    // The 64-bit 12 widens the whole sum. A week counts as 24 hours, so 65 weeks at hour 0 give 65
    // * 86,400 = 5,616,000 seconds, and 32 bits would hold only about 24,855 weeks.
    const int64_t weeks = (now.Year() * int64_t{12} + now.Month()) * 4 + now.Week();
    return ((weeks * 24 + now.Hour()) * 60 + now.Minute()) * 60;
}

template <class Row>
bool IsFound(const ScriptCall& call) {
    // Compares with one exact state, so a character who has gone on to STATE_IMMIGRATED no longer
    // reads as found.
    return call.Row<Row>(0).state_ == Row::STATE_FINDED;
}

bool IsMastered(const CompetitionData& competition) {
    // Reaching the top level is not enough; the prize must have been handed over too, which
    // AwardCompetitionPrize records.
    return competition.acquiredPrize_ && competition.level_ >= competition.GetLevelMax();
}

int32_t CountRitesHeld() {
    int32_t count = 0;
    // The comparison adds 1 or 0. Every state but unfound counts, which is wider than the test
    // GYOJI makes for a single rite.
    for (const GyojiData* const rite : GyojiData::data()) count += rite->state_ != GyojiData::STATE_UNFINDED;
    return count;
}

int32_t CountMasters(int32_t jobId) {
    int32_t count = 0;
    for (const Character* const chara : Character::data()) {
        // Travellers and people not yet taken in are left out, even if they have mastered the job.
        if (chara->state_ != Character::STATE_IMMIGRATED || !chara->Check(Character::FLAG_RESIDENTS)) continue;
        count += library::At(chara->jobRank_, jobId) == Character::JobRanks::Master;
    }
    return count;
}

}  // namespace

CustomFormula::CustomFormula() {
    // popup is static, so making another CustomFormula switches it on again for all of them.
    popup = true;
    for (const Keyword& keyword : KEYWORDS) {
        AddProperty(keyword.id, keyword.name, keyword.call_arguments, keyword.read_arguments);
    }
}

bool CustomFormula::IsNotice(int32_t property) const {
    constexpr std::array NOTICES = {TALK, EVTMSG, GIFT, BUILD, JOB, SHIKIGAMI, GYOJI, TRAVELLER};
    return std::ranges::count(NOTICES, property) > 0;
}

FormulaValue CustomFormula::GetProperty(int32_t id, Values values, CustomArgs* args) {
    const ScriptCall call(id, values, args);
    const AppData& apdat = AppData::GetInstance();
    switch (id) {
    case NG: return false;
    case MONEY: return S::Money.Value();
    case EVENT: return apdat.CheckAlreadyEvent(call.Int(0));
    case DATE: return GetDateValue();
    case BUILD: return IsFound<ChipModel>(call);
    case FIND_CHARACTER: return IsFound<Character>(call);
    case SPECIAL: return ReadSpecial(call);
    // Only the presence of a second argument matters, not its value: with it the answer is the
    // stock as a number, without it whether the item is found.
    case ITEM: return call.Count() > 1 ? FormulaValue(call.Row<ItemData>(0).stock_) : IsFound<ItemData>(call);
    case POPULATION: return apdat.GetResidentsNum();
    case QUEST: return call.Row<QuestData>(0).state_ == QuestData::STATE_COMPLETED;
    case GYOJI: return IsFound<GyojiData>(call);
    case COMPETITION: return IsMastered(call.Row<CompetitionData>(0));
    case DEVELOP: return library::Deref(apdat.town_).developPoints_;
    case CULTURE: return library::At(library::Deref(apdat.town_).culturePoints_, call.Int(0));
    case REPEATER: return call.Row<Character>(0).repeater_;
    case GYOJI_NUM: return CountRitesHeld();
    // A test, not a number: with 4 it is true in month 4 and false in every other.
    case MONTH: return HotelTime::Calender().Month() == call.Int(0);
    case JOB_MASTERS: return CountMasters(call.Int(0));
    case BATTLE_COUNT: return S::BattleCount.Value();
    case LAND_EXPAND: return S::DevelopCount.Value();
    case SHOPPING: return S::BuyCount.Value();
    case BUILD_NUM: return call.Row<ChipModel>(0).GetTotalStockNum();
    default: ThrowCannotGet(id);
    }
}

// --- Arguments --------------------------------------------------------------------------------------------------

void CustomArgs::OnSerialize(library::OutputStream& stream) {
    StreamUtil::WriteString(stream, std::optional<std::string_view>(Replace));
    // The order is the format: the text, these five numbers, then the 64-bit HumanId.
    // OnDeserialize has to read the same sequence, so a field added or moved here must change
    // there too, and older data would no longer line up.
    for (const int32_t number : {Character, Estimation, VisitMoney, VisitSatisfaction, LastCharacter}) {
        StreamUtil::WriteInt(stream, number);
    }
    StreamUtil::WriteLong(stream, HumanId);
}

void CustomArgs::OnDeserialize(library::InputStream& stream) {
    Replace = StreamUtil::ReadString(stream);
    for (int32_t* const number : {&Character, &Estimation, &VisitMoney, &VisitSatisfaction, &LastCharacter}) {
        *number = StreamUtil::ReadInt(stream);
    }
    HumanId = StreamUtil::ReadLong(stream);
}

const FormulaValue& ScriptCall::Value(int32_t index) const {
    // Indexes start at 0, so a call with two arguments fails at index 2. Optional arguments go
    // through IntOr or a look at Count() first.
    if (index >= Count()) Fail("it lacks argument " + std::to_string(index));
    return library::At(values_, index);
}

CustomArgs& ScriptCall::Args() const {
    // For commands that cannot work without a run's arguments; those that can should ask FindArgs
    // and handle null.
    if (!args_) Fail("the script was started without arguments");
    return *args_;
}

void ScriptCall::Fail(const std::string& reason) const {
    // Never returns, which is why RowById can end with it and Args can dereference right after it.
    throw ScriptError(CustomFormula::GetPropertyName(id_) + ": " + reason);
}

}  // namespace game
