// Every script of the tables runs in a real town, and what it shows is whole and in the player's language.
#include <set>
#include <stdexcept>

#include "framework/script/script_data.h"
#include "game/data/character.h"
#include "game/data/competition_data.h"
#include "game/data/event_data.h"
#include "game/data/item_data.h"
#include "game/data/quest_data.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "library/media/text_layout.h"
#include "tests/game/content/japanese.h"
#include "tests/support/running_game.h"

namespace game {
namespace {

// The raider's number is built as in OfRequests, 10000 and the boss: 10014 is boss 14.
constexpr int32_t A_RESIDENT = 10, A_LETTER_WRITER = 34, SOME_GOODS = 12, A_RAIDER = 10014;

// The numbers that the program gives to an event, once for each branch of its script.
std::vector<std::vector<int32_t>> GetNumbers(int32_t event) {
    // The outer list holds the runs and the inner one the numbers for a single run. An empty outer
    // list skips the event, while {{0}} runs it once with a zero.
    switch (event) {
    case EventData::ID_COMPETITION_START: return {};  // needs those who were sent; the contests' tests hold it
    case EventData::ID_USE_LETTER: return {{A_LETTER_WRITER}};
    case EventData::ID_GET_VEHICLE: return {{0, A_RESIDENT}};
    case EventData::ID_TRAVELLERS_LETTER: return {{ItemData::ID_LETTER, 1}};
    case EventData::ID_TRAVELLERS_LAND: return {{ItemData::ID_LAND_TICKET, 1}};
    case EventData::ID_TRAVELLERS_GIFT: return {{SOME_GOODS, 2}};
    case EventData::ID_GYOJI_FINISH: return {{1000}};
    case EventData::ID_COMPETITION_WIN: return {{3000, 0}};
    case EventData::ID_LAND_RANKING_RESULT: return {{1, 100}, {2, 100}, {-1, 100}};
    case EventData::ID_BATTLESTART_ETC:
    case EventData::ID_BATTLEWIN_ETC:
    case EventData::ID_BATTLESTART_BANDIT:
    case EventData::ID_BATTLEWIN_BANDIT: return {{0}, {1}, {2}};
    case EventData::ID_BUILD_OPERATION_EXPL:
    case EventData::ID_ED_HIGHSCORE:
    case EventData::ID_DEVELOP_RAID_FAILED:
    case EventData::ID_LAND_RANKING_PUBLISH:
    case EventData::ID_SPECIALITY_APPEAR:
    case EventData::ID_YEAR_EVALUATION:
    case EventData::ID_GETSTART5_GIFT:
    case EventData::ID_TOWNHALL_LEVELUP:
    case EventData::ID_TOWNDEV_BONUS: return {{0, 100}, {1, 100}};
    default: return {{0}};
    }
}

// Run starts a script and ReadAll reads it to its end, checking and painting its pages on the way.
// The parameter is the language, so every test here runs once in Japanese and once in English.
class ScriptsTest : public GameTest, public testing::WithParamInterface<const char*> {
protected:
    ScriptsTest() : GameTest({.language = GetParam()}) {
        NewGame();
        SetPainting(false);
        // The name is in Latin letters because ExpectWholeTexts accepts neither a leftover bracket
        // nor, in English, any Japanese.
        if (IsEnglish()) library::TextLayout::SetReplaceWord("<name>", "Hogaraka");
    }

    static bool IsEnglish() { return std::string_view(GetParam()) == "en"; }
    // Three words parted by tabs. They are Japanese in the English run too, so a script that shows
    // one of them untranslated fails there.
    static std::string Arguments() { return "八百屋\t太郎助\t田んぼ"; }

    void Run(const ScriptPtr& script, int32_t speaker, const std::string& name) {
        // Many rows may lack a script for some stage, so callers pass whatever the row holds and
        // an empty one is passed over.
        if (framework::ScriptData::CheckEmpty(script)) return;
        S::TalkChara = speaker;
        App().ExecuteScript(script, Arguments(), {A_RESIDENT});
        ReadAll(name);
    }

    // Turns page after page, until the town is back. Gives the words of the first.
    std::string ReadAll(const std::string& name) {
        SCOPED_TRACE(name);
        std::string first_page;
        Frames(2);
        for (int32_t presses = 0; IsReadable(); ++presses) {
            // A script that loops would hang the test, so the hundredth round throws instead of
            // pressing again.
            if (presses == 99) throw std::runtime_error(name + " does not end");
            Press(library::Keys::Select);  // shows the whole page, or turns it
            // The press may have closed the last page, or the text may still be changing. Neither
            // is checked: the loop ends in the first case and presses again in the second.
            if (!IsReadable() || !IsPageStill()) continue;
            ExpectWholeTexts();
            // Filled only once, from the first page that stood still with words on it.
            // TalksThatComeOftenChangeTheirWords compares these words.
            if (first_page.empty()) {
                for (const engine::DrawnText& drawn : Texts()) first_page += drawn.text;
            }
            // Starting from 100 keeps the number at three digits, so the pictures sort in the
            // order of the pages.
            Paint(std::string(GetParam()) + "_" + name + "_" + std::to_string(100 + presses));
        }
        CloseScreens();
        return first_page;
    }

private:
    static bool IsReadable() {
        return TopName() == "TYPE_TALK" || TopName() == "TYPE_EVENT" || TopName() == "TYPE_BIWA_NEWS" ||
               TopName() == "TYPE_DIALOG";
    }

    // Something is written, and no more is being typed.
    bool IsPageStill() {
        // Texts are taken before and after some frames. Equal lists mean that the typing is over,
        // and an empty list does not count as a page.
        const std::vector<engine::DrawnText> before = Texts();
        Frames();
        return !before.empty() && before == Texts();
    }

    void Paint(const std::string& name) {
        // Painting is off from the constructor on and is switched on just for the picture, with
        // two frames run before the shot is taken.
        SetPainting(true);
        Frames(2);
        Shot(name);
        SetPainting(false);
    }

    void ExpectWholeTexts() const {
        for (const engine::DrawnText& drawn : Texts()) {
            // A bracket that is still there when the text is drawn belongs to a tag that nothing
            // replaced.
            EXPECT_EQ(drawn.text.find_first_of("<>"), drawn.text.npos) << drawn.text;
            EXPECT_FALSE(IsEnglish() && HasJapanese(drawn.text)) << drawn.text;
        }
    }
};

// The letter after the event's number is the place of the run in GetNumbers, so the third run of a
// raid's start ends in c.
TEST_P(ScriptsTest, OfEvents) {
    for (EventData* const event : EventData::data()) {
        int32_t branch = 0;
        for (const std::vector<int32_t>& numbers : GetNumbers(event->id_)) {
            App().ExecEvent(Character::Get(A_RESIDENT), event->id_, Arguments(), numbers);
            ReadAll("event" + std::to_string(event->id_) + static_cast<char>('a' + branch++));
        }
    }
}

// Three turns must give three different first pages. Two alike would leave only two entries in the
// set.
TEST_P(ScriptsTest, TalksThatComeOftenChangeTheirWords) {
    constexpr int32_t WORDINGS = 3;
    for (EventData* const event : EventData::data()) event->executed_ = true;  // none comes by its date
    for (const int32_t event :
         {EventData::ID_DEVELOP_COMPLDETED, EventData::ID_LABO_START, EventData::ID_REFORM_START,
          EventData::ID_COMPETITION_LOSE, EventData::ID_RENT_INCOME2, EventData::ID_RANKING_PRIZE}) {
        std::set<std::string> heard;
        for (int32_t turn = 0; turn < WORDINGS; ++turn) {
            // The first and last parts of the date move with the turn, from (1, 4, 1) to (3, 4,
            // 3), and so does DevelopCount, so a script can choose its words by any of them.
            S::Gametime = AppData::GetGameTime(1 + turn, 4, 1 + turn);
            S::DevelopCount = turn;
            App().ExecEvent(event, Arguments(), {0});
            heard.insert(ReadAll("event" + std::to_string(event) + "turn" + std::to_string(turn)));
        }
        EXPECT_EQ(heard.size(), WORDINGS) << event;
    }
}

// The letters put the pictures in the order of a request's life, from a for its finding to e for
// its completion. Scripts that stand at the same stage share a letter.
TEST_P(ScriptsTest, OfRequests) {
    for (QuestData* const quest : QuestData::data()) {
        const std::string name = "request" + std::to_string(quest->id_);
        // -1 means that the row names no client or boss, and a fixed one then takes the part.
        const int32_t client = quest->firstClient_ != -1 ? quest->firstClient_ : A_RESIDENT;
        const int32_t raider = quest->battleBoss_ != -1 ? 10000 + quest->battleBoss_ : A_RAIDER;
        Run(quest->findScript_, client, name + "a");
        Run(quest->executeScript_, client, name + "b");
        Run(quest->battleStart_, raider, name + "b");
        Run(quest->battleWin_, raider, name + "c");
        Run(quest->inviteFailed_, client, name + "c");
        Run(quest->inviteSucceed_, client, name + "d");
        Run(quest->reportScript_, client, name + "d");
        Run(quest->completeScript_, client, name + "e");
    }
}

TEST_P(ScriptsTest, OfPlansAndContests) {
    for (ItemData* const item : ItemData::researchItems_) {
        Run(item->execsScript_, Character::ID_ADVISOR, "plan" + std::to_string(item->id_));
    }
    for (CompetitionData* const contest : CompetitionData::data()) {
        Run(contest->findsScript_, contest->organizer_, "contest" + std::to_string(contest->id_));
    }
}

// The generator makes the test names end in ja or en, so one language can be picked with a filter.
INSTANTIATE_TEST_SUITE_P(InBothLanguages, ScriptsTest, testing::Values("ja", "en"),
                         [](const auto& info) { return std::string(info.param); });

}  // namespace
}  // namespace game
