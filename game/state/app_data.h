// The state of the play, and the rules that run the town by the clock. There is one, for all plays of a run: a new game
// or a load puts another world into it. Most numbers of a play live in the save's slots (S); this holds the rest.
//
// Each concern has its file: app_data_money.cpp, app_data_events.cpp and so on. app_data_calendar.cpp shows the order of
// a tick. What concerns raids is in game/battle. Main thread only.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "framework/core/vf_app_data.h"
#include "game/state/game_calender.h"
#include "game/state/reserver.h"
#include "library/types/errors.h"
#include "library/types/geometry/point.h"

namespace library {
class FormBase;
class Graphics;
class InputStream;
class OutputStream;
}  // namespace library

namespace framework {
class ScriptData;
class WorldComponent;
}  // namespace framework

namespace game {

class BattleInfo;
class BootForm;
class Building;
class Bullet;
class BulletData;
class ChallengeBattle;
class Character;
class ChipModel;
class CompetitionForm;
class GameForm;
class GameMap;
class Human;
class ItemProductData;
class LandArea;
class MapChip;
class MonsterData;
class PopupMessage;
class QuestData;
class SaveData;
class TakeData;
class TitleForm;
class Town;

class AppData : public framework::VfAppData {
public:
    static constexpr int32_t RS_SYSTEM = 0, RS_RESOURCE = 1;  // record stores
    static constexpr int32_t RSSYS_SYSSAVE = 0, RSSYS_SAVE1 = 1, RSSYS_SAVE2 = 2, RSSYS_AUTO1 = 3, RSSYS_AUTO2 = 4;

    static constexpr int32_t FRAME_TIME = 308571;  // milliseconds of the game in a tick: a week has 280 ticks
    static constexpr int32_t ENDING_YEAR = 12;
    static constexpr int32_t REVIEW_MONTH = 3;  // of each year
    static constexpr int32_t PALACE_POPULATION = 5;
    static constexpr int32_t DEVELOP_TICKS_AFTER_RAID = 20;  // of the work on new land
    enum : int32_t { SEASON_SPRING, SEASON_SUMMER, SEASON_AUTUMN, SEASON_WINTER };

    // The accounts: [term][type][kind].
    enum : int32_t { REPORTTERM_MONTH, REPORTTERM_YEAR, REPORTTERM_END };
    enum : int32_t { REPORTTYPE_IN, REPORTTYPE_OUT, REPORTTYPE_END };
    enum : int32_t {
        REPORT_SHOP,
        REPORT_FACILITY,
        REPORT_QUEST,
        REPORT_PRIZE,
        REPORT_COMBAT,
        REPORT_MAINTENANCE,
        REPORT_ETC,
        REPORT_CUSTOMER,
        REPORT_END
    };
    using Reports = std::array<std::array<std::array<int64_t, REPORT_END>, REPORTTYPE_END>, REPORTTERM_END>;
    static constexpr int32_t REPORTFLAG_IN = 1, REPORTFLAG_OUT = 2, REPORTFLAG_BOTH = REPORTFLAG_IN | REPORTFLAG_OUT;
    static constexpr std::array<std::string_view, REPORT_END> REPORTTEXT = {"買い物",   "施設",   "要望",   "大会賞金",
                                                                            "演習報酬", "維持費", "その他", "旅人数"};
    static constexpr std::array<int32_t, REPORT_END> REPORTFLAGS = {// on which sides a kind is shown
                                                                    REPORTFLAG_OUT,  REPORTFLAG_BOTH, REPORTFLAG_BOTH,
                                                                    REPORTFLAG_IN,   REPORTFLAG_IN,   REPORTFLAG_OUT,
                                                                    REPORTFLAG_BOTH, REPORTFLAG_BOTH};

    // Somebody has mastered a job, and the play screen is yet to say so.
    struct JobMasterTask {
        int32_t charaId = 0, jobId = 0, frame = 0;
    };
    struct Prize {
        int32_t itemId = 0, count = 0;
    };
    // Something that the town hall is making.
    struct ItemProductTask {
        enum : int32_t { MODE_PRODUCING, MODE_FINISHING };

        int32_t itemId_ = 0;  // a row of ItemProductData
        int32_t mode_ = MODE_PRODUCING;
        int32_t frame_ = 0;               // ticks in this mode
        int32_t time_ = 0, timeMax_ = 0;  // ticks of producing
    };

    using OptionalText = std::optional<std::string>;
    using Script = std::shared_ptr<framework::ScriptData>;
    using Argi = std::vector<int32_t>;

    AppData();
    ~AppData() override;
    static AppData& GetInstance() { return library::Deref(static_cast<AppData*>(VfAppData::GetInstance())); }
    void Init() override;

    // --- The play -----------------------------------------------------------------------------------------------

    framework::WorldComponent& World() const { return library::Deref(world_); }
    GameMap& Map() const { return library::Deref(FindMap()); }
    GameMap* FindMap() const;  // null outside a play

    // Forgets all that the last play left, before a new one is made or loaded. World and ticker are the caller's.
    void ClearPlay();
    // The player has built, moved, removed, named, decided or paid for something: a save of it is due.
    void NoteDeed();
    bool CanSave() const;      // the town is whole, and no error has befallen it
    void MakeRequestedSave();  // if one is due, and when it can
    void SaveAtOnce();         // by the game itself, although a form is being updated: nothing may be half done
    // The blocks of a save that are kept here, by their SaveData::SAVEB_ slot; nothing for any other.
    void WriteBlock(int32_t slot, library::OutputStream& stream) const;
    void ReadBlock(int32_t slot, library::InputStream& stream);  // after ClearPlay; an empty block changes nothing

    // The features that the story has opened: SaveData::FLAG_.
    bool Check(int32_t flag) const;
    void On(int32_t flag);
    void Off(int32_t flag);

    // --- Money and research points. Both may fall below 0 -------------------------------------------------------

    int64_t AddMoney(int64_t add, int32_t report);  // these return what there is afterwards
    int64_t SubMoney(int64_t sub, int32_t report);
    bool CheckMoney(int64_t price) const;
    void AddReport(int32_t type, int32_t index, int64_t add);
    int32_t GetTotalUpkeep() const;  // a month
    int64_t GetPoint() const;
    int64_t AddPoint(int64_t add);
    int64_t SubPoint(int64_t sub);
    bool CheckPoint(int64_t point) const;
    static std::string CommaSeparate(int64_t value);

    // Red toasts. Always true, for a caller that has thereby dealt with something.
    bool LackMoney(int64_t money = 0, const OptionalText& text = {});
    bool AbortDialog(std::string_view text);

    // --- The calendar -------------------------------------------------------------------------------------------

    void ProgressTime(int64_t add);  // once a tick, with FRAME_TIME
    GameCalender GetGameCalendar() const;
    static int64_t GetGameTime(int32_t year, int32_t month, int32_t week, int32_t hour = 0, int32_t minute = 0,
                               int32_t second = 0, int32_t milisecond = 0);
    int32_t GetSeason() const;
    static int32_t GetSeason(int32_t month);
    bool CheckOverTime(int32_t year, int32_t month) const;  // that month has begun
    // The clock has passed that hour since `oldTime`.
    bool CheckTime(int64_t oldTime, int32_t year, int32_t month, int32_t week, int32_t hour) const;
    bool CheckLighting() const;  // it is night
    void LoadSeasonResource();

    // --- Events and scripts -------------------------------------------------------------------------------------

    // `args` fills "<0>", "<1>" … of its texts, with tabs between the parts; none is the capital's name. `argi` are its
    // $0, $1 …. An id without a row does nothing.
    void ExecEvent(int32_t id, const OptionalText& args = {}, const Argi& argi = {}, int32_t delay = 0);
    void ExecEvent(const Character& chara, int32_t id, const OptionalText& args = {}, const Argi& argi = {},
                   int32_t delay = 0);
    // Unless it has run before. True: it ran now.
    bool TryExecEvent(int32_t id, const OptionalText& args = {}, const Argi& argi = {}, int32_t delay = 0);
    bool TryExecEvent(const Character& chara, int32_t id, const OptionalText& args = {}, const Argi& argi = {},
                      int32_t delay = 0);
    // For a notice that comes again: its $0 is 1 when it has run before, and `argi` follow.
    void ExecRepeatingEvent(int32_t id, const OptionalText& args = {}, Argi argi = {});
    bool CheckAlreadyEvent(int32_t id) const;
    bool CheckAlreadyEvent(int32_t id1, int32_t id2) const;  // either
    void KillEvent(int32_t id);

    void ExecuteScript(const Script& script, const OptionalText& args = {}, const Argi& argi = {}, int32_t line = 0,
                       int32_t delay = 0);
    void ExecuteScript(std::span<const int32_t> code, const OptionalText& args = {}, const Argi& argi = {},
                       int32_t delay = 0);
    void ExecuteScript(const Character& chara, const Script& script, const OptionalText& args = {},
                       const Argi& argi = {}, int32_t line = 0, int32_t delay = 0);

    // A line on the ticker with the face of a character, the advisor's unless another is named.
    void Announce(std::string text, int32_t charaId = 0);

    // --- Requests -----------------------------------------------------------------------------------------------

    bool UpdateQuest();            // true: one was completed
    int32_t GetInvestNum() const;  // under way
    int32_t GetInvestMax() const;
    // The investment that ends first, −1 for none; `num` counts them.
    int32_t GetChallengeInvestQuestId(int32_t& num, int32_t excludeQuestid = -1) const;
    int32_t GetShowChallengeQuestId() const;                     // for the play screen's panel; −1: none
    QuestData* GetImmigrantQuest(const Character& chara) const;  // that brings somebody to live here; null: none

    // --- Contests, the town's grade and its development ---------------------------------------------------------

    void UpdateCompetition();
    void SetTownGrade(int32_t grade);         // the gates are built anew to match
    int32_t GetNextTownDevelopBonus() const;  // the develop points at which it is paid
    void DoTownDevelopBonus();
    int32_t GetDevelopCost(const LandArea& area) const;  // land tickets
    int32_t GetRoadModelId() const;

    // --- The town hall and the laboratory -----------------------------------------------------------------------

    Building* GetTownHall() const;  // null: there is none
    void UpdateTownHall();
    void StartItemProduct(ItemProductData& item);
    int32_t GetProductItemNum() const { return static_cast<int32_t>(productItems_.size()); }
    int32_t GetResearchNum() const;  // with the upgrades, which take the same places
    int32_t GetResearchMax() const;
    bool DoUpgradeFinish(Building& b);  // true: a screen was opened

    // --- Residents and travellers -------------------------------------------------------------------------------

    void UpdateImmigration();  // once a tick: who wants to move in does so after a while
    void UpdateImmigrationList();
    int32_t GetResidentsNum() const;
    std::vector<Character*> GetResidentsList() const;
    Human* SearchHuman(const Character& chara) const;  // null: nobody on the map is that character
    void SetCharaHumans();
    Human* ImmigrationResidents(Character& chara);                   // into a new house on the first free plot
    Human* ImmigrationResidents(Character& chara, Building* house);  // without a house: in by a gate
    Human* AppearCustomer(Character& chara);                         // null: the town has no gate
    Human& AppearImmigrant(Character& chara);                        // with a box on the back, to look for a home

    // --- The shop -----------------------------------------------------------------------------------------------

    void UpdateShopArrival();
    bool ArrivalGoods(bool drop, bool notice);
    int32_t GetStock() const;  // how many things the player has in store

    // --- Sound. Numbers are those of R::Sound; −1 is silence ----------------------------------------------------

    void PlayBgm(int32_t bgm);
    void PlaySe(int32_t se);
    void PlaySe(int32_t se, float x, float y, float h);  // when that place is in view
    void PlaySe(int32_t se, const library::PointF& pos) { PlaySe(se, pos.X, pos.Y, pos.H); }
    void PlayJingle(int32_t jingle);
    int32_t GetMainBGM() const;
    bool IsInView(const library::PointF& pos) const;

    // --- Places and screens -------------------------------------------------------------------------------------

    static library::Point GetIsometric(int32_t xi, int32_t yi);
    static library::Point GetCellCenter(int32_t xi, int32_t yi, int32_t ofsx = 0, int32_t ofsy = 0);

    bool IsTopForm(const library::FormBase* form) const;
    bool Push(std::shared_ptr<library::FormBase> form);  // right above the form that is running
    bool IsSideSensorHousing() const;

    // --- Raids --------------------------------------------------------------------------------------------------

    bool IsBattleScene() const { return battleInfo_ != nullptr; }
    // Why no raid can start, translated; none when one can. Both are null for combat training.
    OptionalText DoCheckBattleMode(const QuestData* quest, const LandArea* area) const;
    // For a request or on new land. `test` sends exactly the request's own list of enemies.
    void StartBattleMode(QuestData* quest, LandArea* area, bool test);
    // For a request that is in no table, as in combat training: the raid keeps it.
    void StartBattleMode(std::shared_ptr<QuestData> dummyQuest, bool test);
    void EndBattleMode();
    std::vector<Building*> GetBattleTargets(const ChipModel* target) const;  // null: the town hall
    void DoDosojin(const Building& b);                                       // it protects the houses around it

    // Monster ids by wave, in the order in which they come. `enemies` are {monster id, count} that must be among them.
    using Waves = std::vector<std::vector<int32_t>>;
    static Waves MakeMonsters(const QuestData* quest, int32_t level, std::span<const int32_t> types,
                              const MonsterData* boss, std::span<const std::vector<int32_t>> enemies, bool test);

    // How much defenders like the 3 × 3 places of a cell, [y][x]; the list has the best first.
    using Formation = std::array<std::array<int32_t, 3>, 3>;
    struct FormationPlace {
        int32_t x = 0, y = 0, rank = 0;
    };
    Formation GetBattleFormation(int32_t xi, int32_t yi) const;
    std::vector<FormationPlace> GetBattleFormationList(int32_t xi, int32_t yi) const;

    using Combatant = std::variant<Human*, Building*>;
    Bullet& ShotBullet(Combatant shooter, Combatant target, const library::PointF& shotPosition,
                       const BulletData& bullet);

    int32_t GetNextMp() const;  // with what is still flying to the gauge
    bool CheckMPMax() const;

    // --- Fields -------------------------------------------------------------------------------------------------

    std::shared_ptr<BootForm> frmBoot_;
    std::shared_ptr<TitleForm> frmTitle_;
    std::shared_ptr<GameForm> frmGame_;
    std::shared_ptr<CompetitionForm> frmComp_;  // while a contest is held

    std::shared_ptr<framework::WorldComponent> world_;
    std::shared_ptr<PopupMessage> popup_;  // the ticker
    std::unique_ptr<Town> town_;
    std::shared_ptr<TakeData> take_;
    std::shared_ptr<ChallengeBattle> challengeBattle_;  // the training fight on offer; null: none
    std::shared_ptr<BattleInfo> battleInfo_;            // the raid in progress; null: none

    Reports recordReports_{};
    std::vector<std::string> strTable_;
    std::vector<Reserver> reservers_;
    std::vector<JobMasterTask> jobMasterTask_;
    std::vector<Prize> townDevelopPrize_;  // earned, and not yet handed out
    std::vector<ItemProductTask> productItems_;
    bool requestAutoSave_ = false;

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    SaveData* Save() const;  // null outside a play
    bool LackPoint(int64_t points = 0, const OptionalText& text = {});
    bool CheckRunningEvent(int32_t id) const;
    bool RemoveAllMenuForms();

private:
    mutable std::shared_ptr<GameMap> map_;  // that of `world_`, as last looked up
};

}  // namespace game
