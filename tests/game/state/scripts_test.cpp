/*
 * Runs script commands and formulas against a quiet town and checks what they leave in money,
 * stock, screens and people. A command is a list of integers, its code first and its arguments
 * after it, handed to App().ExecuteScript; a formula goes to CustomFormula and comes back as a
 * number or a truth value. Both work on shared state, namely App(), the S values and the data
 * rows, so a test sets what it depends on before it runs a command.
 */
#include "framework/script/script_engine.h"
#include "game/battle/battle_info.h"
#include "game/data/specialty_town_data.h"
#include "game/people/human.h"
#include "game/shared/touch_guide.h"
#include "game/state/scripts/script_call.h"
#include "library/io/streams/byte_array_stream.h"
#include "tests/game/state/quiet_town.h"

namespace game {
namespace {

using F = CustomFormula;

class Scripts : public QuietTown {
protected:
    static void Call(std::vector<int32_t> code) { App().ExecuteScript(code); }
    static void CallSpecial(F::Special step) { Call({F::SPECIAL, static_cast<int32_t>(step)}); }
    static int64_t Read(std::string_view formula) { return F::Calculate(formula).ToLong(); }
};

TEST_F(Scripts, ReadTheStateOfThePlay) {
    // Time is counted in seconds: this date lies 65 days of 86400 seconds after zero and in month
    // 4, so 月(4) holds and 月(5) does not.
    HotelTime::SetTime(AppData::GetGameTime(1, 4, 1));
    S::Money = 5000000000;
    EXPECT_EQ(Read("時刻"), 65 * 86400);
    EXPECT_EQ(Read("お金"), 5000000000);
    EXPECT_EQ(Read("住民数"), App().GetResidentsNum());
    EXPECT_TRUE(F::Calculate("月(4)"));
    EXPECT_FALSE(F::Calculate("月(5)"));
    EXPECT_FALSE(F::Calculate("特殊(1)"));
    CallSpecial(F::Special::OpenItemProduct);
    EXPECT_TRUE(F::Calculate("特殊(1)"));
}

TEST_F(Scripts, PayAndTakeMoneyUnderTheKindThatTheyName) {
    // Without a kind the sum is booked under REPORT_ETC. The sign picks the side of the report, so
    // -500 appears as 500 paid out.
    Call({F::MONEY, -500});
    Call({F::MONEY, 300, AppData::REPORT_PRIZE});
    const auto& month = App().recordReports_[AppData::REPORTTERM_MONTH];
    EXPECT_EQ(month[AppData::REPORTTYPE_OUT][AppData::REPORT_ETC], 500);
    EXPECT_EQ(month[AppData::REPORTTYPE_IN][AppData::REPORT_PRIZE], 300);
}

TEST_F(Scripts, GiveItemsAndModelsWithOrWithoutAWord) {
    ItemData& item = ItemData::Get(ItemData::ID_SPORTSDRINK);
    Call({F::ITEM, item.id_, 3, 0});
    EXPECT_EQ(item.GetStock(), 3);
    EXPECT_EQ(PopupMessage::Count(), 0);
    Call({F::ITEM, item.id_});
    EXPECT_EQ(PopupMessage::Count(), 1);
    CloseScreens();

    ChipModel& statue = ChipModel::Get(ChipModel::ID_VELMO_BOSATSU);
    // MODEL_BASE shifts the id so that one argument can name an item or a building model. The
    // first gift brings up a screen while the stock still reads 0, so the figure to compare with
    // is taken after the screens have been read.
    Call({F::ITEM, F::MODEL_BASE + statue.id_});
    EXPECT_EQ(statue.GetStockNum(), 0);
    EXPECT_THAT(ReadScreens(), testing::ElementsAre("TYPE_NEW_BUILD"));
    const int32_t stock = statue.GetStockNum();
    Call({F::ITEM, F::MODEL_BASE + statue.id_});
    EXPECT_EQ(statue.GetStockNum(), stock + 1);
    EXPECT_THAT(ReadScreens(), testing::IsEmpty());
}

TEST_F(Scripts, WhoGreetedAReturningPlayerDoesNotIntroduceHerself) {
    constexpr int32_t HALL_INTRO = 126, MIRROR_REMEMBERS = 280;
    for (const auto& [greeted, words] :
         {std::pair(false, "紅葉の局と申します。"), {true, "また、お会いしましたね。"}}) {
        EventData::Get(MIRROR_REMEMBERS).executed_ = greeted;
        App().ExecuteScript(EventData::Get(HALL_INTRO).execsScript_);
        EXPECT_TRUE(RunUntil([this, words = words] { return Shows(words); }, 100)) << words;
        CloseScreens();
    }
}

TEST_F(Scripts, RaiseTheManaBySteps) {
    Call({F::MANA, 0});
    EXPECT_EQ(std::pair(BattleInfo::GetMPMax(), BattleInfo::GetMPHeal()), std::pair(10, 100));
    Call({F::MANA, 6});
    EXPECT_EQ(std::pair(BattleInfo::GetMPMax(), BattleInfo::GetMPHeal()), std::pair(14, 105));
}

TEST_F(Scripts, TakeInWhoHasArrivedRatherThanTheNextOnTheList) {
    BuildNear(ChipModel::ID_IMMIGRANT);
    Character& last = *Character::Select([](const Character& c) { return c.migLetter_; }).back();
    S::UsingLetter = last.id_;
    Call({F::ARRIVE, last.id_});
    ASSERT_NE(App().SearchHuman(last), nullptr);
    EXPECT_EQ(App().SearchHuman(last)->bag_, Human::Bag::Box);

    // -1 names nobody, so the command has to settle the one in UsingLetter. The last of those with
    // letters was chosen above, so taking the first on the list would show.
    Call({F::EMIGRATION, -1});
    Ticks(1);
    EXPECT_EQ(last.state_, Character::STATE_IMMIGRATED);
    EXPECT_EQ(S::UsingLetter, -1);
}

TEST_F(Scripts, WhoIsTakenInWithoutAPlotIsStillTold) {
    // Destruct changes the map's buildings while the loop runs, hence the copy of the list.
    for (const Building* const plot : Map().BuildingsOf(ChipModel::ID_IMMIGRANT).Copy())
        Map().Destruct(*plot->Mapchip());
    Call({F::EMIGRATION, Character::Select([](const Character& c) { return c.migQuest_; }).front()->id_});
    EXPECT_EQ(TopName(), "TYPE_NEW_RESIDENTS");
}

TEST_F(Scripts, ThatLackAnArgumentOrNameNoRowFailWithTheirKeyword) {
    const std::vector<int32_t> cases[] = {
        {F::SPECIAL, static_cast<int32_t>(F::Special::HoldCompetition)}, {F::JOB, 9999}, {F::GIFT, 2500}};
    for (const auto& code : cases) {
        EXPECT_THAT([&] { Call(code); },
                    testing::ThrowsMessage<ScriptError>(testing::HasSubstr(F::GetPropertyName(code[0]))));
    }
    EXPECT_THROW(Call({F::DATE}), library::Error);
    // Ids without a row are passed over here; an exception would fail the test.
    App().ExecEvent(-1);
    App().ExecEvent(100000);
}

// It had only just been asked for when an older version saved the town.
TEST_F(Scripts, ATalkThatIsToldNoMoreKeepsNothingBack) {
    constexpr int32_t TRAVELLERS_PARCEL = 1240, TICKS = 30;
    const IntTable lines = {{F::TALK, TRAVELLERS_PARCEL}, {F::FLAG_ON, SaveData::FLAG_ORB}};
    // The run is put off by 30 ticks, so the save catches it still waiting. The flag comes after
    // the talk in the script, so seeing it set after 31 ticks proves that the run was restored and
    // did not stop at the talk.
    App().ExecuteScript(std::make_shared<framework::ScriptData>(lines), {}, {}, 0, TICKS);
    SaveAndLoad();
    Ticks(TICKS + 1);
    EXPECT_TRUE(App().Check(SaveData::FLAG_ORB));
}

TEST_F(Scripts, TheBuildGuidePointsAtWhatTheMostNearlyFinishedStreetLacks) {
    for (SpecialtyTownData* const street : SpecialtyTownData::data())
        street->state_ = SpecialtyTownData::STATE_UNFINDED;
    const auto offer = [](int32_t id, IntList models) {
        for (const int32_t model : models) ChipModel::Get(model).state_ = ChipModel::STATE_FINDED;
        SpecialtyTownData::Get(id).state_ = SpecialtyTownData::STATE_FINDED;
        SpecialtyTownData::Get(id).combination_ = std::move(models);
    };
    offer(0, {ChipModel::ID_CHAYA, ChipModel::ID_SOBA, ChipModel::ID_MANJU});
    offer(1, {ChipModel::ID_CHAYA, ChipModel::ID_FISH_STORE, ChipModel::ID_SAKAYA});
    offer(2, {ChipModel::ID_CHAYA, ChipModel::ID_FISH_STORE, ChipModel::ID_YUYA});
    // This has to follow offer, which marks its models as found. With two buildings up, street 0
    // has one of its three, while streets 1 and 2 have two; street 2 lacks a model that is not
    // found yet, which leaves the SAKAYA of street 1.
    ChipModel::Get(ChipModel::ID_YUYA).state_ = ChipModel::STATE_UNFINDED;
    BuildNear(ChipModel::ID_CHAYA);
    BuildNear(ChipModel::ID_FISH_STORE);
    for (int32_t i = 0; i < 10; ++i) {
        App().TouchGuide()->Remove(TouchGuide::ID_BUILD);
        CallSpecial(F::Special::BuildGuide);
        EXPECT_EQ(App().TouchGuide()->GetArgs(TouchGuide::ID_BUILD), std::vector<int32_t>{ChipModel::ID_SAKAYA});
    }
}

TEST(CustomArgs, AreSavedWithARunThatIsPutOff) {
    library::ByteArrayOutputStream saved;
    CustomArgs("one\ttwo", 3, 77).Serialize(saved);
    library::ByteArrayInputStream stream(saved.ToByteArray());
    CustomArgs args;
    args.Deserialize(stream);
    EXPECT_EQ(std::tuple(args.Replace, args.Character, args.HumanId, args.LastCharacter),
              std::tuple("one\ttwo", 3, 77, -1));
    // Nothing may be left over: Deserialize has to take exactly the bytes that Serialize wrote, or
    // whatever follows in a save would be read out of step.
    EXPECT_EQ(stream.Available(), 0);
}

}  // namespace
}  // namespace game
