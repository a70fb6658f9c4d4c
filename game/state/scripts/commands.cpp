// What calling a keyword does. A screen that is opened here holds the rest of the script back until it closes.
#include <array>

#include "framework/core/forms/form_manager.h"
#include "framework/script/script_engine.h"
#include "framework/ui/vf_data_pack.h"
#include "framework/world/world_component.h"
#include "game/battle/battle_info.h"
#include "game/data/category_data.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/competition_data.h"
#include "game/data/event_data.h"
#include "game/data/event_message_data.h"
#include "game/data/gyoji_data.h"
#include "game/data/item_data.h"
#include "game/data/item_product_data.h"
#include "game/data/job_data.h"
#include "game/data/monster_data.h"
#include "game/data/quest_data.h"
#include "game/data/talk_data.h"
#include "game/people/human.h"
#include "game/save/s.h"
#include "game/shared/macro.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"
#include "game/state/scripts/script_call.h"
#include "game/town/map/game_map.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/io/string_util.h"
#include "library/types/jnumbers.h"

namespace game {

using framework::ScriptEngine;

namespace {

// Carries out the keywords that a script uses as commands. CallProperty wraps the id, values and
// run arguments in a ScriptCall and picks a handler, which reads its arguments from there, so a
// missing one or an unknown row ends in a ScriptError. The handlers then change the saved counters
// and data rows directly or open a screen. Commands of one run are linked through CustomArgs: a
// talk records who spoke, and a later gift can come from that character.
constexpr int32_t MODEL_BASE = CustomFormula::MODEL_BASE;

// --- Money and goods --------------------------------------------------------------------------------------------

// amount, kind in the accounts
void PayMoney(const ScriptCall& call) {
    // Read as 64 bits, unlike most arguments. The sign picks the direction: −300 becomes
    // SubMoney(300), so neither call is given a negative amount, and 0 counts as income.
    const int64_t amount = call.Value(0).ToLong();
    const int32_t report = call.IntOr(1, AppData::REPORT_ETC);
    if (amount < 0) AppData::GetInstance().SubMoney(-amount, report);
    else AppData::GetInstance().AddMoney(amount, report);
}

void GiveModel(ChipModel& model) {
    // A model already known gains one stock. One met for the first time is shown and marked as
    // found instead, and this branch itself pushes no stock. Both ways end with acquired_ set.
    if (model.state_ != ChipModel::STATE_UNFINDED) {
        model.PushNewStock();
    } else {
        screens::ShowNewBuild(model);
        model.ChangeState(ChipModel::STATE_FINDED);
    }
    model.acquired_ = true;
}

// The building for which an item stands is named by the item's own script.
ChipModel& GetModelOf(const ItemData& item, const ScriptCall& call) {
    // An item without a script and one whose script lacks BUILD end alike, in an error that names
    // the item. Otherwise the entry at index 1 of what BUILD holds is the model id.
    const auto build = item.execsScript_ ? item.execsScript_->GetProperty(CustomFormula::BUILD) : std::nullopt;
    if (!build) call.Fail(item.name_ + " names no building");
    return call.RowById<ChipModel>(library::At(*build, 1));
}

// item or model, count, 0 to say nothing
void GiveItem(const ScriptCall& call) {
    // 1012 means model 12. This returns before the count and the silence argument are read, so
    // neither has an effect on a model.
    if (call.Int(0) >= MODEL_BASE) return GiveModel(call.RowById<ChipModel>(call.Int(0) % MODEL_BASE));
    ItemData& item = call.Row<ItemData>(0);
    const int32_t count = call.IntOr(1, 1);
    // An item of this category is only a stand for its model: the model's stock grows by count and
    // the item's own stay as they are, though the announcement below still names the item.
    if (item.category_ == CategoryData::ID_BUILD) {
        ChipModel& model = GetModelOf(item, call);
        for (int32_t i = 0; i < count; ++i) model.PushNewStock();
    } else {
        item.AddStock(count);
    }
    // Announced only if popup is on and the third argument is left out or exactly 1. The tab in
    // the text parts what fills <0> from what fills <1>.
    if (!CustomFormula::popup || call.IntOr(2, 1) != 1) return;
    AppData::GetInstance().Announce(
        Macro::LT("『<co=000080><0></co>』を<1>個入手", item.name_ + "\t" + std::to_string(count)));
}

// item, count
void PutOnSale(const ScriptCall& call) {
    // Numbers from 1000 up, or −1000 down, are in the range of models and are passed over without
    // an error.
    if (std::abs(call.Value(0).ToLong()) >= MODEL_BASE) return;
    ItemData& item = call.Row<ItemData>(0);
    // Research items get no sale count. They are found instead, and only once, since a later call
    // sees another state.
    if (item.category_ != CategoryData::ID_RESEARCH) item.AddSale(call.IntOr(1, 1), /*notice=*/true);
    else if (item.state_ == ItemData::STATE_UNFINDED) item.Find();
}

void RaiseDeliveries() {
    ++S::ArrivalMax;
    ++S::ArrivalSpeed;
}

void OpenProduct(ItemProductData& product) {
    product.saleNum_ = -1;  // without limit
    product.ChangeState(ItemProductData::STATE_FINDED);
    const std::string names = ChipModel::Get(ChipModel::ID_TOWN_HALL).name_ + "\t" + product.GetName();
    AppData::GetInstance().Announce(Macro::LT("<0>で『<co=60,100,200><1></co>』が作成可能", names));
}

// model, count
void OpenModel(const ScriptCall& call) {
    ChipModel& model = call.Row<ChipModel>(0);
    // With popup on, the screen gets the model whatever its state, and the count matters only
    // there. With popup off, only an unfound model changes, so a later state is never set back.
    if (CustomFormula::popup) screens::ShowNewBuild(model, call.IntOr(1, 1));
    else if (model.state_ == ChipModel::STATE_UNFINDED) model.ChangeState(ChipModel::STATE_FINDED);
}

// Unless somebody is named, it comes from who spoke last.
int32_t GetGiver(const ScriptCall& call) {
    const CustomArgs* const args = call.FindArgs();
    // The first id that is not −1 wins: the script's third argument, then the last speaker, then
    // the character of the run. After a talk by character 7, a gift that names no giver comes from
    // 7. The advisor steps in when all three are −1.
    for (const int32_t id : {call.IntOr(2, -1), args ? args->LastCharacter : -1, args ? args->Character : -1}) {
        if (id != -1) return id;
    }
    return Character::ID_ADVISOR;
}

// item or model, count, giver, Receipt
void MakeGift(const ScriptCall& call) {
    const int32_t id = call.Int(0);
    // Goods gets either an item or a model, never both: 12 is item 12, while 1012 is model 12.
    Goods goods{.count = call.IntOr(1, 1)};
    if (id < MODEL_BASE) goods.item = &call.RowById<ItemData>(id);
    else goods.model = &call.RowById<ChipModel>(id - MODEL_BASE);
    screens::ShowGift(goods, Character::FromId(GetGiver(call)), static_cast<Receipt>(call.IntOr(3, 0)));
}

// step
void RaiseMana(const ScriptCall& call) {
    struct Gain {
        int32_t limit, recovery;
    };
    // These are increments, not totals: taking step 0 and then step 1 adds 2 to MpmaxUp and 5 to
    // MphealUp. Running the same step twice adds it twice.
    constexpr std::array<Gain, 7> STEPS = {{{1, 0}, {1, 5}, {2, 5}, {2, 5}, {3, 5}, {3, 5}, {4, 5}}};
    const Gain& gain = library::At(STEPS, call.Int(0));
    // Must be read before the counters below rise, because the screen is given the maximum from
    // before and after the change.
    const int32_t before = BattleInfo::GetMPMax();
    S::MpmaxUp += gain.limit;
    S::MphealUp += gain.recovery;
    screens::ShowManaUp(before, BattleInfo::GetMPMax());
}

// --- Words ------------------------------------------------------------------------------------------------------

// For the "<0>", "<1>" … of a screen: the arguments behind the first, or else what the script was started with.
std::string GetTextArguments(const ScriptCall& call) {
    const std::string given = call.FindArgs() ? call.Args().Replace.value_or("") : "";
    std::string joined;
    for (int32_t i = 1; i < call.Count(); ++i) {
        if (i > 1) joined += '\t';
        // The script's own arguments may hold placeholders too, so each is filled from the run's
        // text before it is joined. Two arguments "a" and "b" behind the first become "a", a tab
        // and "b".
        joined += library::StringUtil::Replace(call.Value(i).ToString(), given);
    }
    // Falls back to the run's text also when the only further argument is an empty string.
    return joined.empty() ? given : joined;
}

// talk, TalkMode, further texts. A run in an older save may come to a talk that is told no more.
void Talk(const ScriptCall& call) {
    // FromId instead of Row, because Row would throw on an unknown id and stop the script; here it
    // is logged and the script goes on.
    const TalkData* const talk = TalkData::FromId(call.Int(0));
    if (!talk) {
        library::Log::Info("There is no talk " + std::to_string(call.Int(0)));
        return;
    }
    const auto mode =
        static_cast<TalkMode>(call.Count() > 1 ? library::JInteger::ParseInt(call.Value(1).ToString()) : 0);
    CustomArgs* const args = call.FindArgs();
    if (!args) return screens::ShowTalk(*talk, "", nullptr, mode);

    // Without a character in the run, TalkChara keeps the value of an earlier talk.
    if (args->Character != -1) S::TalkChara = args->Character;
    const auto speaker = talk->GetChara();
    // A speaker named by the talk itself goes before the character of the run. If there is
    // neither, LastCharacter stays, and GetGiver still finds the previous speaker.
    if (const Character* const chara = speaker ? speaker->Get<Character>() : nullptr) args->LastCharacter = chara->id_;
    else if (args->Character != -1) args->LastCharacter = args->Character;
    Human* const walker = AppData::GetInstance().World().GetObject<Human>(args->HumanId);
    screens::ShowTalk(*talk, GetTextArguments(call), walker, mode);
}

void TellNews(const ScriptCall& call) {
    screens::ShowMessage(Macro::LT("琵琶法師が辻に現れました"));
    // A run without arguments gives an empty text here, not an error.
    screens::ShowNews(call.Int(0), call.FindArgs() ? call.Args().Replace.value_or("") : "");
}

void AskForReview() {
    using library::Config;
    const bool has_store = Config::Platform() == Config::Platforms::Android ||
                           Config::Platform() == Config::Platforms::iOS || Config::IsXbox();
    // ReviewState becomes 1 in NoteReview, and from then on this does nothing.
    if (has_store && S::System::ReviewState != 1) AppData::GetInstance().ExecEvent(EventData::ID_REVIEW_REQUEST);
}

// --- People -----------------------------------------------------------------------------------------------------

// job, resident
void GrantJobChange(const ScriptCall& call) {
    const auto& script = ScriptEngine::Current.script_;
    // Null when the running script belongs to something other than a quest; the job change is then
    // shown without one.
    auto* const quest = script ? dynamic_cast<QuestData*>(script->BelongData) : nullptr;
    screens::ShowGrantedJobChange(call.Row<Character>(1), call.Row<JobData>(0), quest);
}

void IntroduceTraveller(Character& traveller) {
    // −1 means not yet numbered. With the counter at 5, the traveller gets 5 and the counter moves
    // to 6; a second introduction keeps the 5. OpenRoadToTravellers draws from the same counter,
    // so numbers are not given twice.
    if (traveller.findNo_ == -1) traveller.findNo_ = S::CustomerFindNo++;
    screens::ShowNewTraveller(traveller);
}

// Null: all have come.
Character* FindLetterCandidate() {
    const std::vector<Character*> candidates = Character::SelectInvitable();
    return candidates.empty() ? nullptr : candidates.front();
}

// Somebody who has come and has not been taken in yet, or else the next to come.
Character* FindImmigrant() {
    for (const Human* const human : AppData::GetInstance().World().GetObjects<Human>()) {
        if (human->type_ != Human::TYPE_RESIDENTS || human->home_) continue;
        if (human->GetCharacter()->state_ != Character::STATE_IMMIGRATED) return human->GetCharacter();
    }
    return FindLetterCandidate();
}

// character or −1
void TakeIn(const ScriptCall& call) {
    Character* const chara = call.IntOr(0, -1) != -1 ? Character::FromId(call.Int(0)) : FindImmigrant();
    if (!chara) return;
    // Done before the payImmigrant_ check, so the letter is freed even if this character needs
    // nothing more. Past that check, repeating the command for the same character has no effect.
    if (S::UsingLetter == chara->id_) S::UsingLetter = -1;
    if (chara->payImmigrant_) return;
    // With no such building on the map, the character goes straight to the screen for new
    // residents, and LackHouseNotice is left as it was.
    if (AppData::GetInstance().Map().BuildingsOf(ChipModel::ID_IMMIGRANT).empty())
        return screens::ShowNewResidents(*chara);
    screens::ShowImmigration(*chara);
    S::LackHouseNotice = 0;
}

// character or −1
void Arrive(const ScriptCall& call) {
    // Unlike TakeIn, this does not look among people already on the map, since its purpose is to
    // make somebody appear there. Whoever has immigrated is skipped.
    Character* const chara = call.IntOr(0, -1) != -1 ? Character::FromId(call.Int(0)) : FindLetterCandidate();
    if (!chara || chara->state_ == Character::STATE_IMMIGRATED) return;
    screens::ShowArrival(AppData::GetInstance().AppearImmigrant(*chara));
}

void OpenCompetition(CompetitionData& competition) {
    // A hidden competition only changes its state, without a screen from here; in any other state
    // the screen is opened.
    if (competition.state_ == CompetitionData::STATE_HIDE) competition.ChangeState(CompetitionData::STATE_FINDED);
    else screens::ShowNewCompetition(competition);
}

}  // namespace

void CustomFormula::CallProperty(int32_t id, Values values, CustomArgs* args) {
    const ScriptCall call(id, values, args);
    AppData& apdat = AppData::GetInstance();
    switch (id) {
    case MONEY: return PayMoney(call);
    // EVENT needs a run with arguments: Args() throws on null, whereas TALK, NEWS and EVTMSG do
    // without.
    case EVENT: return apdat.ExecEvent(call.Int(0), call.Args().Replace, AppData::Argi(ScriptEngine::Current.argi_));
    case BUILD: return OpenModel(call);
    case SPECIAL: return CallSpecial(call);
    case TALK: return Talk(call);
    case NEWS: return TellNews(call);
    case EVTMSG: return screens::ShowEvent(call.Row<EventMessageData>(0), GetTextArguments(call));
    // DELAY pauses this script through the engine, while WAIT below sets a wait on the form
    // manager.
    case DELAY: ScriptEngine::Controller::Pause(call.Int(0)); return;
    case ITEM: return GiveItem(call);
    case RESEARCH_ITEM: return call.Row<ItemData>(0).Find();
    case WAIT: return framework::FormManager::GetInstance().SetWait(call.Int(0));
    case FLAG_ON: return apdat.On(call.Int(0));
    case FLAG_OFF: return apdat.Off(call.Int(0));
    case SALE: return PutOnSale(call);
    case GIFT: return MakeGift(call);
    case JOB: return screens::ShowNewJob(call.Row<JobData>(0));
    case JOBCHANGE: return GrantJobChange(call);
    case SHIKIGAMI: return screens::ShowNewShikigami(call.Row<MonsterData>(0));
    case QUEST: return call.Row<QuestData>(0).Appear(/*notice=*/true);
    case GYOJI: return screens::ShowGyojiOpen(call.Row<GyojiData>(0));
    case COMPETITION: return OpenCompetition(call.Row<CompetitionData>(0));
    case TRAVELLER: return IntroduceTraveller(call.Row<Character>(0));
    case LETTER: return screens::ShowImmigration(call.Row<Character>(0));
    case EMIGRATION: return TakeIn(call);
    case ARRIVE: return Arrive(call);
    case PRODUCT: return OpenProduct(call.Row<ItemProductData>(0));
    case MANA: return RaiseMana(call);
    case ARRIVE_UP: return RaiseDeliveries();
    case REVIEW: return AskForReview();
    // Keywords that can only be read, such as POPULATION or MONTH, end here when a script calls
    // them.
    default: ThrowCannotCall(id);
    }
}

}  // namespace game
