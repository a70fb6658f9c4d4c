// What the game's scripts can read and do. The keywords and their arguments are listed in custom_formula.cpp.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <utility>

#include "framework/script/formula_base.h"

namespace game {

class MapChip;

// Whom and what a run of a script is about.
class CustomArgs : public framework::FormulaArgs {
public:
    static constexpr const char* CLASS_NAME = "formula.CustomArgs";
    const char* ClassName() const override { return CLASS_NAME; }

    CustomArgs() = default;
    CustomArgs(std::optional<std::string> replace, int32_t chara, int64_t humanId)
        : Replace(std::move(replace)), Character(chara), HumanId(humanId) {}

    std::optional<std::string> Replace;  // for "<0>", "<1>" … of its texts, with tabs between the parts
    int32_t Character = -1;              // who speaks
    int64_t HumanId = -1;                // and who that is on the map
    game::MapChip* MapChip = nullptr;    // not saved
    int32_t Estimation = 0, VisitMoney = -1, VisitSatisfaction = -1;
    int32_t LastCharacter = -1;  // who spoke last in this run

protected:
    void OnSerialize(library::OutputStream& stream) override;
    void OnDeserialize(library::InputStream& stream) override;
};

class CustomFormula : public framework::FormulaFront<CustomFormula, CustomArgs> {
public:
    // Compiled scripts store these numbers.
    enum : int32_t {
        NG,
        MONEY,
        EVENT,
        DATE,
        BUILD,
        FIND_CHARACTER,
        SPECIAL,
        TALK,
        NEWS,
        EVTMSG,
        DELAY,
        ITEM,
        RESEARCH_ITEM,
        WAIT,
        FLAG_ON,
        FLAG_OFF,
        SALE,
        GIFT,
        JOB,
        POPULATION,
        JOBCHANGE,
        SHIKIGAMI,
        QUEST,
        GYOJI,
        COMPETITION,
        DEVELOP,
        CULTURE,
        REPEATER,
        TRAVELLER,
        LETTER,
        GYOJI_NUM,
        MONTH,
        JOB_MASTERS,
        EMIGRATION,
        ARRIVE,
        PRODUCT,
        MANA,
        BATTLE_COUNT,
        LAND_EXPAND,
        ARRIVE_UP,
        SHOPPING,
        REVIEW,
        BUILD_NUM
    };

    // The first argument of SPECIAL: steps of the story.
    enum class Special : int32_t {
        GuidePlot = 1,
        OpenShop = 2,
        OpenQuests = 3,
        GuideTownHall = 5,
        ResumeImmigration = 6,
        OpenJobChange = 7,
        OpenShikigami = 8,
        OpenShikigamiTraining = 9,
        HoldCompetition = 11,  // competition
        OpenCompetitions = 12,
        OpenDevelop = 13,
        OpenUpgrades = 14,
        GuideInn = 15,
        CompetitionPrize = 16,  // competition
        OpenCombatTraining = 17,
        Ranking = 18,
        FinishUpgrade = 19,  // column, row, model
        FirstTraveller = 20,
        GuideLetter = 21,
        WaitForMessenger = 22,
        GuideMansion = 23,
        GuideShikifuda = 24,
        OpenShikigamiWork = 25,
        DevelopPrizes = 26,
        OpenGates = 27,
        OpenItemProduct = 28,
        BuildGuide = 29,
        GetBosatsu = 30,
        AskReview = 31,
        Reviewed = 32,
        NewVehicle = 33,  // vehicle, character
        MoreInvestments = 34,
        MoreResearch = 35
    };

    static constexpr int32_t MODEL_BASE = 1000;  // where ITEM and GIFT name a model, it is this plus its id

    // The tables must be known (DataManager::SetTables), though not loaded.
    CustomFormula();

    // Points the player to a building that a specialty street lacks.
    static void SetBuildGuide();

    bool IsNotice(int32_t property) const override;

    static inline bool popup = true;  // false: BUILD and ITEM give without showing it

protected:
    void CallProperty(int32_t id, Values values, CustomArgs* args) override;
    framework::FormulaValue GetProperty(int32_t id, Values values, CustomArgs* args) override;
};

}  // namespace game
