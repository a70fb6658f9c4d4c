/*
 * Turns what the game's windows say into a dated log, and finds fault with talks that come too
 * late, speakers who do not live in the town and windows that open too often. Watch has to be
 * called again and again while the game runs, since it learns what is new by comparing the top
 * window, talk and page with those of its last call. A new page first lets NoteDeeds log what the
 * player has done so far, then goes to Tell. Faults come from CheckTalk and CountInterruption, and
 * Blame keeps them even when no on_line is set.
 */
#include "tests/play/robot/transcript.h"

#include <algorithm>
#include <functional>
#include <utility>

#include "framework/ui/widgets/event_dialog_component.h"
#include "framework/ui/widgets/message_dialog_component.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/event_data.h"
#include "game/data/item_data.h"
#include "game/data/specialty_town_data.h"
#include "game/data/talk_data.h"
#include "game/forms/parts/engines/talk_form_engine.h"
#include "game/forms/screens/sub_form.h"
#include "game/save/s.h"
#include "game/shared/data_pack.h"
#include "game/state/app_data.h"
#include "game/town/buildings/building.h"
#include "game/town/map/game_map.h"
#include "library/language/language.h"
#include "library/media/text_layout.h"
#include "tests/support/running_game.h"

namespace robot {

using game::Building;
using game::Character;
using game::ChipModel;
using game::GameCalender;
using game::HotelTime;
using game::ItemData;
using game::RunningGame;
using game::SpecialtyTownData;
using game::SubForm;
using game::TalkData;
using library::Language;
namespace S = game::S;

namespace {

// That interrupt the town in one week, which is some ten seconds. A busy player causes most of them himself.
constexpr std::size_t FEW_WINDOWS = 7;

bool AnyBuilding(const std::function<bool(const Building& building)>& test) {
    return std::ranges::any_of(RunningGame::Map().AllBuildings(), [&](const Building* b) { return test(*b); });
}

bool HasResearched() {
    return std::ranges::any_of(ItemData::researchItems_, [](const ItemData* item) {
        return item->state_ == ItemData::STATE_RESEARCH || item->state_ == ItemData::STATE_COMPLETE;
    });
}
bool HasRebuilt() {
    // Work on the town hall doesn't count: a town with nothing else above level 1 has not learnt
    // this yet.
    return AnyBuilding(
        [](const Building& b) { return b.ModelId() != ChipModel::ID_TOWN_HALL && (b.level_ > 1 || b.IsUpgrading()); });
}
bool HasStreet() {
    return !SpecialtyTownData::Select([](const SpecialtyTownData& street) { return street.appeard_; }).empty();
}
bool Has(int32_t model) { return !RunningGame::Map().BuildingsOf(model).empty(); }
bool HasTeaHouse() { return Has(ChipModel::ID_CHAYA); }
bool HasHall() { return Has(ChipModel::ID_TOWN_HALL); }
bool HasInn() { return Has(ChipModel::ID_INN1); }
bool HasClearedLand() { return S::DevelopCount > 0; }
bool HasWonRaid() { return S::BattleWins > 0; }

// The talks that teach something, and who needs no such lesson any more.
struct Lesson {
    int32_t talk;
    // Asked when the talk is shown, so the answer fits the town at that moment.
    bool (*is_known)();
};
constexpr Lesson LESSONS[] = {
    {1191, HasTeaHouse},    {1500, HasResearched},  {1511, HasResearched}, {2470, HasRebuilt}, {3000, HasRebuilt},
    {2520, HasStreet},      {1260, HasHall},        {2840, HasHall},       {2420, HasInn},     {2920, HasInn},
    {2430, HasClearedLand}, {1810, HasClearedLand}, {2440, HasWonRaid},    {2930, HasWonRaid},
};

std::string ToPlain(std::string text) {
    for (const std::string_view end : {"<br>", "\n"}) {
        // Each search starts at the front again and ends because the blank put in holds neither
        // mark: "a<br>b" becomes "a b".
        for (std::size_t at; (at = text.find(end)) != text.npos;) text.replace(at, end.size(), " ");
    }
    return library::TextLayout::RemoveTag(text);
}

}  // namespace

void Transcript::Watch() {
    if (!RunningGame::App().FindMap() || !RunningGame::Play().IsAlive()) return;
    const auto* const screen = dynamic_cast<const SubForm*>(RunningGame::Top());
    // Remembered before the returns below, so that windows which aren't logged still count as the
    // last one.
    const SubForm* const last = std::exchange(screen_, screen);
    if (last != screen) {
        // Forgotten with the window, or a new one with the same words would go unlogged.
        page_.clear();
        talk_ = nullptr;
    }
    if (!screen) return;
    const bool is_news = screen->IsUnfinished() || screen->ComesAgain() || screen->Type() == SubForm::TYPE_BIWA_NEWS;
    if (!is_news && screen->Type() != SubForm::TYPE_DIALOG) return;
    // Only a window that opens when none was there interrupts. One that follows another directly,
    // even a menu, is not counted.
    if (is_news && !last && !RunningGame::App().IsBattleScene()) CountInterruption();

    std::string speaker = RunningGame::TopName(), page = speaker;
    if (screen->Type() == SubForm::TYPE_TALK) {
        const auto& engine = screen->GetEngine<game::TalkFormEngine>();
        page = engine.GetPage();
        if (engine.Chara()) speaker = Language::LT(engine.Chara()->Name());
        const auto* const talk = static_cast<const TalkData*>(engine.TalkData());
        // Turning the pages of one talk keeps the pointer the same, so each talk is checked once
        // and not once per page.
        if (talk && std::exchange(talk_, talk) != talk) CheckTalk(*talk);
    } else if (const auto* const event = screen->GetComponent<framework::EventDialogComponent>()) {
        page = event->Text;
    } else if (const auto* const message = screen->GetComponent<framework::MessageDialogComponent>()) {
        page = message->Text;
    }
    // An empty page returns before the exchange and leaves page_ as it was, so the same words
    // after it are not logged twice.
    if (page.empty() || std::exchange(page_, page) == page) return;
    NoteDeeds();
    Tell(speaker, ToPlain(Language::LT(page)));
}

void Transcript::Tell(const std::string& speaker, const std::string& words) {
    const GameCalender now = HotelTime::Calender();
    const std::string date =
        std::to_string(now.Year()) + "/" + std::to_string(now.Month()) + "/" + std::to_string(now.Week());
    if (on_line) on_line(date + "  " + speaker + ": " + words);
}

void Transcript::NoteDeeds() {
    const auto note = [this](const std::string& deed) {
        // The text itself is the key: two buildings of one name give one line. A deed met without
        // on_line is also used up and won't be told later.
        if (deeds_.insert(deed).second && on_line) on_line("        (" + deed + ")");
    };
    for (const Building* const building : RunningGame::Map().AllBuildings()) {
        if (building->Check(ChipModel::FLAG_SELECT)) note("built: " + Language::LT(building->Model()->name_));
        if (building->level_ > 1 || building->IsUpgrading()) note("rebuilt: " + Language::LT(building->Model()->name_));
    }
    for (const ItemData* const item : ItemData::researchItems_) {
        if (item->state_ == ItemData::STATE_RESEARCH) note("researches: " + Language::LT(item->name_));
    }
    if (S::BuyCount > 0) note("has bought something");
    // The number makes each new total a deed of its own. If it goes from 1 to 3 between two pages,
    // 2 is never logged.
    if (S::BattleWins > 0) note("raids won: " + std::to_string(S::BattleWins));
    if (S::DevelopCount > 0) note("land cleared: " + std::to_string(S::DevelopCount));
}

void Transcript::CheckTalk(const TalkData& talk) {
    const std::string words = talk.text_.empty() ? "" : ToPlain(talk.text_.front());
    for (const Lesson& lesson : LESSONS) {
        if (lesson.talk == talk.id_ && lesson.is_known()) Blame("taught too late: " + words);
    }
    const Character* const speaker = Character::FromId(talk.chara_);
    // All three must hold: a resident by kind, without migQuest_, who has not moved in.
    const bool is_stranger = speaker && speaker->Check(Character::FLAG_RESIDENTS) && !speaker->migQuest_ &&
                             speaker->state_ != Character::STATE_IMMIGRATED;
    if (is_stranger) Blame(speaker->name_ + " speaks, who does not live here: " + words);
}

void Transcript::CountInterruption() {
    // Times a full week old go first, so the new one is counted with those less than a week back.
    // The eighth is the first to be blamed, and so is each further one while more than seven
    // remain.
    std::erase_if(interruptions_, [](int64_t time) { return S::Gametime - time >= GameCalender::TIME_WEEK; });
    interruptions_.push_back(S::Gametime);
    if (interruptions_.size() > FEW_WINDOWS) {
        Blame(std::to_string(interruptions_.size()) + " windows have opened within a week: " + RunningGame::TopName());
    }
}

void Transcript::Blame(const std::string& fault) {
    faults_.push_back(HotelTime::Calender().ToString() + " " + fault);
    if (on_line) on_line("!!! " + fault);
}

}  // namespace robot
